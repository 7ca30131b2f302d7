// The ten corrections of a service record, and their doors.
#include "app/carried.h"
#include "correction_form.h"
#include "doors.h"
#include "platform/forms/families.h"
#include "rental/lines/doors.h"

namespace Correcting {
using C = RecordCorrection;

static const CorrectionWords ofVoucher{.close = "終了",
    .details = "",
    .money = "生活保護・支払",
    .rentalStart = "初回レンタル開始日",
    .added = "開始",
    .removeQuestion = "選択中の商品を削除します"};

static CorrectionWords untilCertified(const QString &wait) {
  CorrectionWords words = ofVoucher;
  words.untilCertified = wait;
  return words;
}

// In place, until the build

const CorrectionForm LastMonth{
    .title = "前月提供内容変更（%1提供分）",
    .of = {valid, unbooked, ofLastMonth},
    .rules = {showHold, voucherTerms},
    .words = ofVoucher,
    .buttons = {mail},
    .head = holdOfLastMonth,
    .money = {fundsAndRemarks, addressee, account},
    .toAdd = lineTwice,
    .suspend = {show<Tnyuinfrm>, endedOrWithoutPeriod},
    .resume = {show<Ttaiinfrm2>, voucherRuns},
    .refusals = voucherIncomplete,
    .write = {&C::reckon, &C::takeFromCard, &C::moveLines, &C::keepHold, &C::store, &C::storeCard,
        &C::changeRentals, &C::noteDifference},
    .noted = Noted{Difference::LastMonth, DifferenceSource::LastMonth},
    .results =
        [](const C &c) {
          dmdata.dmSENTAKU_F = c.endedRental ? Answer::Print : Answer::None;
          return true;
        },
};

const CorrectionForm NewTemporary{
    .title = "臨時伝票作成",
    .of = {confirmedMonth, monthWithoutRecord, sinceFirstRental},
    .rules = {voucherTerms},
    .words = untilCertified("認定後に作成してください。"),
    .buttons = {mail},
    .head = userAndMonth,
    .money = {fundsAndRemarks, addressee, account},
    .toAdd = lineTwiceOrTooEarly,
    .suspend = {show<Tnyuinfrm2>, endedOrWithoutPeriod},
    .resume = {show<Ttaiinfrm2>, voucherRuns},
    .refusals = newVoucherIncomplete,
    .write = {&C::replaceEmptied, &C::reckon, &C::takeFromCard, &C::moveLines, &C::store, &C::storeCard,
        &C::changeRentals, &C::noteDifference},
    .noted = Noted{Difference::Temporary, DifferenceSource::Temporary, true},
};

const CorrectionForm Temporary{
    .title = "臨時・再請求訂正（%1提供分）",
    .of = {valid, unbooked, temporary},
    .rules = {voucherTerms},
    .words = untilCertified("「臨時伝票削除」で削除し、認定後に作成してください。"),
    .buttons = {mail},
    .money = {fundsAndRemarks, addressee, account},
    .toAdd = lineTwice,
    .charge = chargeTemporaryLine,
    .suspend = {show<Tnyuinfrm2>, endedOrWithoutPeriod},
    .resume = {show<Ttaiinfrm2>, voucherRuns},
    .refusals = voucherIncomplete,
    .write = {&C::reckon, &C::takeFromCard, &C::moveLines, &C::store, &C::storeCard, &C::changeRentals,
        &C::noteDifference},
    .noted = Noted{Difference::TemporaryChanged, DifferenceSource::TemporaryChanged},
};

const CorrectionForm Reclaim{
    .title = "返戻・査定・保留・過誤再請求変更(%1提供分）",
    .of = {valid, unbooked, black},
    .rules = {reclaimWhilePending, reclaimTerms},
    .words = {.untilCertified = "「費用負担」を自己負担に戻してください。"},
    .buttons = {mail, runningRentals},
    .head = assessmentOrHold,
    .money = {funds, shownAddressee, paidInDetail},
    .suspend = {show<Tnyuinfrm2>},
    .resume = {show<Ttaiinfrm2>, recordRuns},
    .refusals = reclaimIncomplete,
    .write = {&C::reckon, &C::billAgain, &C::keepHold, &C::store, &C::storeCard, &C::changeRentals,
        &C::noteDifference, &C::noteReduction, &C::storeClaim, &C::answerVerdict},
    .noted = Noted{Difference::ReclaimChanged, DifferenceSource::ReclaimChanged, true},
    .results = [](const C &c) { return !c.reduces(); },
};

// The same record, from the list of holds
const CorrectionForm FreshHold = [] {
  CorrectionForm f = LastMonth;
  f.title = "保留内容再請求・保留期限変更（%1提供分）";
  f.of << held;
  f.words.close = "閉じる";
  f.words.hold = "保留";
  f.write.insert(f.write.indexOf(&C::keepHold) + 1, &C::claimHeld);
  f.results = [](const C &c) {
    dmdata.dmINSATU_KUBUN = c.holds() ? HoldResult::Kept : HoldResult::Claimed;
    dmdata.dmKAKUNIN = c.holds() ? "保留" : "当月請求";
    dmdata.dmKIGEN_NEN = c.typed.integer("KIGEN_NEN");
    dmdata.dmKIGEN_TUKI = c.typed.integer("KIGEN_TUKI");
    dmdata.dmKOUDOU_NAIYOU = c.typed.text("FB_MESSAGE");
    return true;
  };
  return f;
}();

// By a red and a black record

const CorrectionForm Returned{
    .title = "返戻・査定・保留(%1実績分）",
    .of = {valid, unanswered},
    .rules = {heldWhilePending, claimedTerms},
    .buttons = {mail, runningRentals},
    .head = assessment,
    .money = {funds, shownAddressee, paidInDetail},
    .suspend = {show<Tnyuinfrm2>},
    .resume = {show<Ttaiinfrm2>, recordRuns},
    .refusals = returnUnanswered,
    .write = {&C::reckon, &C::replace, &C::storeCard, &C::changeRentals, &C::storeClaim, &C::answerVerdict},
    .replaced = Replacement{.red = "実績分"},
};

const CorrectionForm Resent = [] {
  CorrectionForm f = Returned;
  f.answered = {.progress = "再請求登録済み", .done = "そのまま再請求"};
  return f;
}();

const CorrectionForm TakenBack{
    .title = "過 誤 再 請 求(%1提供分）",
    .of = {valid, withdrawn, unanswered},
    .rules = {heldWhilePending, claimedTerms},
    .buttons = {mail},
    .head = withdrawal,
    .money = {funds, shownAddressee, paid},
    .suspend = {show<Tnyuinfrm2>},
    .resume = {show<Ttaiinfrm2>, recordRuns},
    .refusals = withdrawalUnanswered,
    .write = {&C::reckon, &C::replace, &C::storeCard, &C::changeRentals, &C::storeClaim, &C::answerVerdict},
    .replaced = Replacement{.black = "提供分", .takesExpected = false},
    .answered = {"請求済み", VerdictState::Open},
};

const CorrectionForm HeldMonth{
    .title = "保留請求（赤黒）（%1提供分）",
    .of = {valid, held},
    .rules = {claimedTerms},
    .buttons = {mail},
    .head = claimOfHeldMonth,
    .money = {funds, shownAddressee},
    .suspend = {show<Tnyuinfrm2>},
    .resume = {show<Ttaiinfrm2>, recordRuns},
    .refusals = heldMonthUnconfirmed,
    .write = {&C::reckon, &C::replace, &C::storeCard, &C::changeRentals, &C::storeClaim},
    .replaced = Replacement{.ofRed = {{"SAI_GEN_F", Correction::HoldCancelled}},
        .ofBlack = {{"SAI_GEN_F", Correction::HoldClaimed}, {"HORIXYU_SEIKYU_F", HoldClaim::Claimed},
            {"SEIKIXYU_HORIXYU_F", HoldClaim::Claimed}}},
};

// No decision leads to it, and none would show that it waits for a certification.
const CorrectionForm PaidAlone = [] {
  CorrectionForm f = Returned;
  f.title = "自己負担分の訂正（%1提供分）";
  f.of = {valid, unclaimed};
  f.rules = {claimedTerms};
  f.head = nullptr;
  f.refusals = unclaimable;
  return f;
}();

static bool correct(QWidget *owner, const CorrectionForm &form, qint64 decisionLine = 0) {
  RecordCorrection c(form, &form == &NewTemporary ? 0 : dmdata.dmDEN_NO, decisionLine);
  if (decisionLine && dmdata.dmFUBI_GEN_CODE) c.verdict.set("FUBI_GEN_CODE", dmdata.dmFUBI_GEN_CODE);
  return CorrectionScreen(owner, c).exec() == QDialog::Accepted && (!form.results || form.results(c));
}
}  // namespace Correcting

using namespace Correcting;
SCREEN(TSAISEIKYUFRM) { return correct(owner, LastMonth); }
SCREEN(TRINJI_DENFRM) { return correct(owner, NewTemporary); }
SCREEN(TSAISEIKYU_TEISEIFRM) { return correct(owner, Temporary); }
SCREEN(TSAISEIKYUGENFRM) { return correct(owner, dmdata.dmMNO_ID ? Returned : PaidAlone, dmdata.dmMNO_ID); }
SCREEN(TSAISEIKYUGENKAGO_FRM) { return correct(owner, TakenBack, dmdata.dmMNO_ID); }
SCREEN(TSAISEIKYUGEN_TEISEIFRM) { return correct(owner, Reclaim); }
SCREEN(TSAISEIKYUFRM2) { return correct(owner, FreshHold); }
SCREEN(TSAISEIKYUHORIXYU_FUXTUKIFRM) { return correct(owner, HeldMonth); }

SCREEN(TTAISYO_FRM) {
  return pick(owner,
      {.title = "訂正内容",
          .rows = "select NAIYOU, TAIOU from TAISYO_NAIYOU_T order by CODE",
          .columns = {{"内容", "NAIYOU", 60}},
          .chosen = handing({{"NAIYOU", &dmdata.dmKOUDOU_NAIYOU}, {"TAIOU", &dmdata.dmMIKOMI_NAIYOU}})});
}
