// What a correction refuses: a record that is not its to change, a typed value, and the save.
#include "claims/balance.h"
#include "claims/monthly/records.h"
#include "claims/review/review.h"
#include "correction_form.h"
#include "customers/certificate.h"
#include "customers/user.h"
#include "deadline.h"
#include "vouchers/line_rules.h"
#include "vouchers/terms.h"

namespace Correcting {
static const QString insurance = "介護保険を利用する場合は、";

static bool isPending(const Row &r) { return insuranceOf(r) == Insurance::AppliedFor; }
static bool isInsured(const Row &r) { return insuranceOf(r) != Insurance::None; }
// Nobody knows his number and his units while he waits.
static bool needsPapers(const Row &r) { return isInsured(r) && !isPending(r); }
static bool isClaimed(const Row &r) {
  return needsPapers(r) && r.integer("SEIKATUHOGO_F") != Assistance::Alone;
}
// Whether the insurance is asked for anything: who had died by then is charged nothing, and a hold may wait
// for its certification.
static bool needsCertification(const RecordCorrection &c) {
  const Row r = c.record.row();
  return isInsured(r) && !paysAllHimself(c.lines) && c.total("M_SEIKYU") > 0 && !(c.holds() && isPending(r));
}

static QList<Case> fundNumbersMissing(const Row &r) {
  return {
      needs(r, "JIXYUKIXYUUSYA_NO", "生活保護を利用する場合は、受給者番号を入力してください。", isFunded(r)),
      needs(r, "FUTANSYA_NO", "生活保護を利用する場合は、負担者番号を入力してください。", isFunded(r))};
}
static Case abovePlan(const RecordCorrection &c) {
  const Row r = c.record.row();
  return {!isPending(r) && r.integer("GENDOTANI") < c.total("TANI2"),
      QString("単位合計が、計画単位を超えています。単位数を調整してください。") +
          (c.holds() ? "\n計画単位の確認を待つ場合は、「区分」を申請中にしてください。" : ""),
      "GENDOTANI"};
}
static Case tooManyDays(const Row &r, Month month) {
  return {
      r.integer("SERVICE_DAY") > month.days(), "サービス日数が、月日数合計を超過しています", "SERVICE_DAY"};
}
static Case daysMissing(const RecordCorrection &c, const QString &message) {
  const qint64 days = c.record.integer("SERVICE_DAY");
  return {days < 0 || (!days && c.total("M_SEIKYU") > 0), message, "SERVICE_DAY"};
}
// In the words of all corrections, and more of its own
static QList<Case> uncertified(const RecordCorrection &c, const QList<OwnWords> &more) {
  const QString outside =
      QString("介護保険期間が、提供期間からはずれています。正しい介護認定期間を確認してください") +
      (c.holds() ? "\n認定を待つ場合は、「区分」を申請中にしてください。" : "");
  const QList<OwnWords> words{
      {Need::End, outside}, {Need::Coverage, outside}, {Need::Units, "計画単位を入力してください。"}};
  const Row r = c.record.row();
  return lacks(r, c.month(), needsPapers(r) && needsCertification(c), words + more)
         << certificationReversed(r);
}
static Case pendingClaim(const RecordCorrection &c) {
  const Row r = c.record.row();
  const QString wait = c.isOwnHold() ? "保留期限を選び、「" + c.form.words.hold + "」を押してください。"
                                     : c.form.words.untilCertified;
  return {needsCertification(c) && isPending(r),
      "申請中の場合作成できません\n提供月の認定が済んでいる場合は、「区分」を認定済にしてください。\n"
      "認定を待つ場合は、" +
          wait,
      "NIN_SINSEI_F"};
}
static Case reasonMissing(const RecordCorrection &c) {
  return needs(c.typed.row(), "RIYUU",
      "売上合計または、利益合計が変更しました。差額発生理由を選択してください。", c.totalsChanged());
}

// What it corrects

static bool exists(const RecordCorrection &c, Transaction &t, const QString &rows) {
  return t.integer("select count(*) from " + rows,
             {{"NO", c.record["NO_ID"]}, {"USER", c.record["HON_CODE"]}, {"NEN", c.record["NEN"]},
                 {"TUKI", c.record["TUKI"]}, {"VALID", Validity::Valid}}) > 0;
}

// Refuses with the door that is open instead.
static Case leadsOn(
    const RecordCorrection &c, Transaction &t, const QString &message, const QString &column = {}) {
  return {true, message + standingOf(t, c.record.row()).wayOn(), column};
}

Case confirmedMonth(const RecordCorrection &c, Transaction &) {
  return {c.month() > c.cycle.lastConfirmed(), "レンタル実績が確定していない月の臨時伝票は、作成できません。",
      "TUKI"};
}
Case sinceFirstRental(const RecordCorrection &c, Transaction &) {
  const QDate first = c.record.day("RENTARU_KAISI_DAY");
  return {first > c.month().last(),
      QString("初回レンタル開始日（%1）が、提供月より後になっています。開始日を訂正してください。")
          .arg(display(first)),
      "RENTARU_KAISI_DAY"};
}
Case monthWithoutRecord(const RecordCorrection &c, Transaction &t) {
  if (!exists(c, t, R"(SERVICE_MASTER M join SERVICE_TEIKYOU T on T.D_N = M.NO_ID + 0
          where M.HON_CODE = :USER and M.NEN + 0 = :NEN and M.TUKI = :TUKI and M.MUKOU_F = :VALID)"))
    return {};
  return leadsOn(c, t, "この利用者には、この提供月の実績がすでにあります。\n", "TUKI");
}
Case valid(const RecordCorrection &c, Transaction &t) {
  return {!exists(c, t, "SERVICE_MASTER where NO_ID = :NO and MUKOU_F = :VALID"),
      "この実績は、すでに訂正または削除されています。"};
}
Case unbooked(const RecordCorrection &c, Transaction &t) {
  if (exists(c, t, "SERVICE_MIKEIJOU where NO_ID = :NO")) return {};
  return leadsOn(c, t, "請求データ作成済みの実績は、変更できません。\n");
}
Case unclaimed(const RecordCorrection &c, Transaction &t) {
  if (standingOf(t, c.record.row()).mayBeClaimedAnew()) return {};
  return leadsOn(c, t, "この提供月は、「自己負担分の訂正」では訂正できません。\n");
}
Case held(const RecordCorrection &c, Transaction &t) {
  return {!exists(c, t, "HORIXYU_RIST where D_N = :NO"), "この実績は、保留中ではありません。"};
}
Case ofLastMonth(const RecordCorrection &c, Transaction &) {
  return {c.month() != c.cycle.serviceMonth(), "前月の実績ではありません。"};
}
Case temporary(const RecordCorrection &c, Transaction &) {
  return {c.record.integer("SAI_GEN_F") != Correction::Temporary, "臨時伝票ではありません。"};
}
Case black(const RecordCorrection &c, Transaction &) {
  return {c.record.integer("AKA_KURO_F") != RecordKind::Black, "再請求・減額の伝票ではありません。"};
}

// What the office may still answer: claims/balance.h
static QList<Case> notAsDecided(const RecordCorrection &c) {
  const bool accepted = c.reduces() && c.total("TANI2") > 0;  // nothing is claimed again
  return {{c.reduces() && c.total("TANI2") != c.verdict.integer("STANDING"),
              "増減の場合確定単位に修正するもしくは、再審査決定で差額が、入金されるか、"
              "どちらかしかできません"},
      {accepted && termsOf(c.record.row()) != termsOf(lastClaimed(c.record.integer("NO_ID"))),
          "決定された単位に修正する場合、費用負担・負担率・生活保護は、請求した内容から変更できません。\n"
          "変更する場合は、入金後に過誤申請をしてください。",
          "HOKEN_RITU"}};
}
Case unanswered(const RecordCorrection &c, Transaction &t) {
  if (!c.verdict.integer("NO_ID")) return {};
  const QString answered = whyAnswered(t, c.verdict.integer("NO_ID"), c.record["NO_ID"]);
  if (answered.isEmpty()) return {};
  return leadsOn(c, t, answered + "\n変更する場合は、");
}

// The re-claim forgets what was paid: were the decision removed after it, the month would be paid twice.
Case withdrawn(const RecordCorrection &c, Transaction &t) {
  return {!t.integer("select count(*) from SINSA_ZOUGEN_NAIYOU L where L.NO_ID = :LINE and " + isTakenBack(),
              {{"LINE", c.verdict["NO_ID"]}, {"TAKEN_BACK", Verdict::TakenBack}, {"DONE", CycleStep::Done}}),
      "過誤の再請求は、過誤決定を登録した月の審査結果を確定してからおこなってください。"};
}

// Its rules

void showHold(RecordCorrection &c) {
  const Rows hold =
      connection->rows("select * from HORIXYU_RIST where D_N = :NO", {{"NO", c.record["NO_ID"]}});
  if (hold.isEmpty()) return;
  c.typed.copy(
      hold[0], {{"KIGEN_NEN", "KIGEN_NEN"}, {"KIGEN_TUKI", "KIGEN_TUKI"}, {"FB_MESSAGE", "FB_MESSAGE"}});
  c.typed.set("chosen", Chosen::Hold);
}

void heldWhilePending(RecordCorrection &c) {
  const auto follow = [&c] {
    if (isPending(c.record.row())) return c.typed.set("chosen", Chosen::Hold);
    if (c.holds()) c.typed.set("chosen", {});
  };
  follow();
  c.record.rule("NIN_SINSEI_F", follow);
}

// Without a decision none would show that it waits.
void reclaimWhilePending(RecordCorrection &c) {
  if (!c.verdict.isNew(0) && !c.reduces()) heldWhilePending(c);
}

static void need(RecordCorrection &c, const QString &column, const Keep &when, const QString &message) {
  c.record.check(column, [=](const Row &r, const Value &v) {
    if (when(r) && isEmpty(v)) throw Refused(message, column);
  });
}

static void needInsurance(
    RecordCorrection &c, const Keep &claimed, const QString &units, const QString &insurer) {
  need(c, "GENDOTANI", claimed, insurance + units);
  need(c, "HIHOKENNNO", claimed, insurance + "被保険者番号を入力してください。");
  need(c, "HOKENNO", needsPapers, insurance + insurer);
  c.record.check("HIYOU_F", refuseSelfPayWithFunds);
  for (const auto &[column, length] :
      {std::pair{"HIHOKENNNO", 10}, {"JIXYUKIXYUUSYA_NO", 7}, {"FUTANSYA_NO", 8}})
    c.record.check(column, [column = column, length = length](const Row &, const Value &number) {
      if (display(number).size() > length)
        throw Unfit(QString("%1文字以内で入力してください").arg(length), column);
    });
  for (const char *part : {"NEN", "TUKI"})
    c.record.check(part, [&c, part](const Row &r, const Value &v) {
      if (v != r[part] && c.lines.size())
        throw Refused("提供月を変更する場合は、先に商品を削除してください。");
    });
}

void voucherTerms(RecordCorrection &c) {
  needInsurance(c, needsPapers, "限度単位を入力してください。", "保険者を入力してください。");
  need(
      c, "RENTARU_KAISI_DAY", [](const Row &) { return true; }, "レンタル開始日が、入力されていません。");
}
void reclaimTerms(RecordCorrection &c) {
  needInsurance(c, isClaimed, "限度単位を入力してください。", "被保険者を選択入力してください。");
}
void claimedTerms(RecordCorrection &c) {
  needInsurance(c, isClaimed, "計画単位を入力してください。", "被保険者を選択入力してください。");
}

// The save

// Of what the user's bill and his payment need.
static QList<Case> voucherRefusals(const RecordCorrection &c) {
  const Row r = c.record.row(), card = c.card.row();
  const bool insured = needsPapers(r) && !paysAllHimself(c.lines), billed = c.total("RIYOUSA_SEIKYU") > 0;
  const QList<Case> first{
      needs(r, "HON_CODE", "利用者を選択してください。").at("NAME"),
      {c.awaitingOk() >= 0, "商品の個別OK確認を実施していない商品があります。" + howToConfirm},
      needs(card, "ADDRESS", "住所が、入力されていません"),
      needs(r, "SYAIN_CODE", "担当が、入力されていません").at("SYAIN"),
      needs(card, "RANKU", "ﾗﾝｸが、入力されていません"),
      needs(card, "SEIBETU_F", "性別が、選択されていません"),
      {insured && card.day("BIRTHDAY") < QDate(1905, 3, 14), "生年月日が、入力されていません。", "BIRTHDAY"},
      needs(r, "RENTARU_KAISI_DAY", "初回レンタル開始日が、入力されていません"),
      lacks(r, Need::State),
      pendingClaim(c),
  };
  const QList<Case> second{
      lacks(r, Need::PlanMaker, insured),
      tooManyDays(r, c.month()),
      needs(card, "SNAME",
          "請求先名が、入力されていません。利用者と請求者が、同一の場合は同一ボタンを押してください", billed),
      needs(card, "SYUBIN", "請求先郵便番号名が、入力されていません", billed),
      needs(card, "SADDRESS", "請求先住所が、入力されていません", billed),
      needs(r, "GENDOTANI", "計画単位を入力してください。", needsPapers(r)),
      abovePlan(c),
      daysMissing(c, "レンタル日数が、入力されていません。"),
  };
  const QList<Case> payment{
      needs(card, "SIHARA_F", "支払方法が、選択されていません。", billed),
      needs(card, "SYUKIN", "集金・引落日が入力されていません。", billed),
  };
  const QList<Case> certificate = uncertified(c, {{Need::Insurer, insurance + "保険者を必ず選択してください"},
                                                     {Need::Begin, "介護保険開始日が、未入力です。"}});
  return first + certificate + second + fundNumbersMissing(r) + payment +
             accountMissing(card, !isFunded(r) || billed)
         << needs(card, "BIRTHDAY", "生年月日を入力してください。");
}

// A hold that waits for a certification is only claimed with one.
static Case stillPending(const RecordCorrection &c) {
  return {needsCertification(c) && isPending(c.record.row()),
      "介護認定区分が、申請中の場合請求は、できません", "NIN_SINSEI_F"};
}

QList<Case> voucherIncomplete(const RecordCorrection &c) {
  if (c.holds()) requireDeadline(c.typed.row());  // its boxes may have been emptied since
  QList<Case> all = voucherRefusals(c);
  if (!c.holds() && c.record.integer("HORIXYU_F") == Hold::Held) all << stillPending(c);
  return all << reasonMissing(c);
}

QList<Case> newVoucherIncomplete(const RecordCorrection &c) {
  return QList<Case>{{c.record.integer("HON_CODE") && !c.lines.size(), "商品が、入力されていません。"}} +
         voucherRefusals(c);
}

// Of what the federation needs.
static QList<Case> claimRefusals(const RecordCorrection &c, const QString &beginMissing) {
  const Row r = c.record.row();
  const bool insured = needsPapers(r);
  const QList<Case> certificate =
      uncertified(c, {{Need::Insurer, "介護保険を利用する場合は保険者を選択してください。"},
                         {Need::Number, "被保険者番号を入力してください。"}, {Need::Begin, beginMissing}});
  const QList<Case> days{tooManyDays(r, c.month()), daysMissing(c, "サービス日数が、入力されていません")};
  const QList<Case> last{
      abovePlan(c),
      {c.awaitingOk() >= 0, "商品の個別OK確認が、終了していません。" + howToConfirm},
      lacks(r, Need::Office, insured),
      lacks(r, Need::CareManager, insured),
  };
  return QList{lacks(r, Need::State, isInsured(r))} + certificate + days + fundNumbersMissing(r) + last;
}

static Case undecided(const RecordCorrection &c, const QString &message) {
  return needs(c.typed.row(), "chosen", message);
}

// Whoever only looks whether its certification has come claims nothing.
static Case unconfirmed(const RecordCorrection &c) {
  return {c.isWaitingReclaim() && !c.typed.has("chosen"), "請求確認をクリックしてください。"};
}

QList<Case> returnUnanswered(const RecordCorrection &c) {
  return QList{unconfirmed(c)} + claimRefusals(c, "介護認定開始日が、未入力です") + notAsDecided(c);
}

QList<Case> withdrawalUnanswered(const RecordCorrection &c) {
  return QList{undecided(c, "再請求もしくは、減額・保留を選択してください。")} +
         claimRefusals(c, "介護保険開始日を入力してください");
}

QList<Case> reclaimIncomplete(const RecordCorrection &c) {
  if (c.holds() && c.isOwnHold()) requireDeadline(c.typed.row());
  const Row r = c.record.row();
  const bool claimed = needsCertification(c),
             certified = claimed && isClaimed(r) && r.text("NINTEI_F").toInt() != CareLevel::None;
  return QList<Case>{
             unconfirmed(c),
             needs(r, "KAIGONINTEI_DAY1", "認定開始日が、入力されていません。", certified),
             {certified && endsBefore(r, c.month()),
                 "介護認定期限が、切れています。認定期間を確認してください."},
             needs(r, "NINTEI_F", "介護認定が選択されていません。", claimed),
             pendingClaim(c),
         } +
         claimRefusals(c, "介護保険開始日を入力してください") + notAsDecided(c) + QList{reasonMissing(c)};
}

QList<Case> unclaimable(const RecordCorrection &c) {
  return QList{stillPending(c)} + claimRefusals(c, "介護認定開始日が、未入力です") + notAsDecided(c);
}
QList<Case> heldMonthUnconfirmed(const RecordCorrection &c) {
  return QList{undecided(c, "請求確認をクリックしてください。")} + unclaimable(c);
}

// Before a line is added or the state of all lines changes

QList<Case> lineTwice(const RecordCorrection &c, const Row &line) {
  return {{c.lines.find("SYOHIN_CODE", line["SYOHIN_CODE"]) >= 0,
      "同じ商品が、すでに入力されています。同じ商品を複数入力する場合は、数量を変更してください。"}};
}
QList<Case> lineTwiceOrTooEarly(const RecordCorrection &c, const Row &line) {
  return lineTwice(c, line) << Case{line.day("RENTARU_KAISIDAY") < c.record.day("RENTARU_KAISI_DAY"),
             "レンタル開始日が、初回レンタル日より前の日付けになっています."};
}

QList<Case> endedOrWithoutPeriod(const RecordCorrection &c) {
  const auto endedFree = [](const Row &line) {  // else he may have been away before that end
    return line.integer("END_F") == LineEnd::Ended && line.integer("SYURIXYOU_KIKAN_F") == Period::NoCharge;
  };
  const auto unset = [](const Row &line) { return !line.has("RENTARU_KIKAN"); };
  const QList<Row> lines = c.lines.all();
  return {{!lines.isEmpty() && !c.wasAway() && std::ranges::all_of(lines, endedFree),
              "終了処理が、されております。"},
      {lines.isEmpty() || std::ranges::any_of(lines, unset), "請求期間を選択してください."}};
}
QList<Case> voucherRuns(const RecordCorrection &c) { return {{!c.wasAway(), "休止処理されていません。"}}; }
QList<Case> recordRuns(const RecordCorrection &c) { return {{!c.wasAway(), "休止されていません"}}; }
}  // namespace Correcting

void RecordCorrection::requireCorrectable(Transaction &t) const {
  for (const auto fits : form.of) refuseAny({fits(*this, t)});
}

void RecordCorrection::check() {
  refuseAny(form.refusals(*this));
  record.checkAll();
  checkLines(form.charge);
}
