// A temporary voucher is deleted: without a trace until it is booked, afterwards by a red record.
#include "app/codes.h"
#include "by_hand.h"
#include "claims/balance.h"
#include "claims/codes.h"
#include "claims/review/review.h"
#include "payments/codes.h"
#include "payments/receivables/codes.h"
#include "platform/database/filling.h"
#include "platform/database/revision.h"
#include "purchasing/codes.h"
#include "purchasing/payables/ledger.h"
#include "records.h"
#include "rental/codes.h"
#include "rental/lines/decision.h"
#include "runs.h"
#include "vouchers/codes.h"

// Adds a copy of each row, with these amounts negated and these values set.
static void addReversed(Transaction &t, const QString &table, const Rows &rows, const QString &amounts,
    const Parameters &values) {
  RowSet red(table);
  red.clear();
  for (const Row &row : rows) {
    const int i = red.add();
    for (const Column &c : *row.columns) red.set(i, c.name, row[c.name]);
    for (const QString &amount : amounts.simplified().split(' ')) red.set(i, amount, -row.integer(amount));
    put(red, i, values);
  }
  red.apply(t);
}

qint64 addRedRecord(Transaction &t, qint64 NO_ID, const Parameters &withLines, const Parameters &alone) {
  const Parameters p{{"NO", NO_ID}}, both = withLines + Parameters{{"MUKOU_F", Validity::Superseded}};
  const QString taxes = " KOKUHO_SEIKYU KOUHI_SEIKYU SOTO_ZEI UTI_ZEI SOTO_URIAGE UTI_URIAGE HIKAZEI_URIAGE";
  const Rows record = t.rows("select * from SERVICE_MASTER where NO_ID = :NO", p);
  addReversed(t, "SERVICE_MASTER", record, "TANI URIAGE RIYOU_SEIKYU RIEKI ZEI SEIKYU" + taxes,
      both + alone + Parameters{{"AKA_KURO_F", RecordKind::Red}});
  const qint64 red = t.integer(
      "select max(NO_ID) from SERVICE_MASTER where HON_CODE = :USER", {{"USER", record[0]["HON_CODE"]}});
  addReversed(t, "SERVICE_TEIKYOU", t.rows("select * from SERVICE_TEIKYOU where D_N = :NO order by NO_ID", p),
      "TANI2 STANI M_TANKA M_GENKA M_KINGAKU M_RIEKI M_ZEIGAKU M_SEIKYU M_SIIREGAKU RIYOUSA_SEIKYU" + taxes,
      both +
          Parameters{{"D_N", red}, {"AKA_KURO_F", Colour::Red}, {"KOKUHO_SEIKYU_F", LineClaim::Withdrawn}});
  return red;
}

void refuseWrittenOff(Transaction &t, const Value &HON_CODE, Month served, Yen charge) {
  Yen writtenOff = 0;
  QStringList numbers, reasons;
  QString name;
  for (const Row &w : t.rows(R"(
          select NO_ID, NAME, M_URIAGE, RIYUU from SONKIN_MASTER
          where HON_CODE = :USER and NEN = :NEN and TUKI = :TUKI and SYOUNIN_F = :APPROVED and SAKU_F = :IN_FORCE
          order by NO_ID)",
           {{"USER", HON_CODE}, {"NEN", served.year}, {"TUKI", served.month},
               {"APPROVED", Approval::Approved}, {"IN_FORCE", WriteOff::InForce}})) {
    writtenOff += w.integer("M_URIAGE");
    name = w.text("NAME");
    numbers << display(w["NO_ID"]);
    reasons << w.text("RIYUU");
  }
  const QString known = QString("%1　%2提供分は、%3円が損金処理されています。")
                            .arg(name, served.text(), display(writtenOff, Look::Amount));
  if (writtenOff > charge || (writtenOff && t.asks(known + "\n理由：" + reasons.join("、") +
                                                       "\n\n今回の訂正は、これと同じ内容ですか。",
                                                "同じ内容", "別の内容")))
    throw Refused(known + "利用者の請求額を下げる場合は、先に「損金取り消し」で損金番号 " +
                  numbers.join("、") + " を取り消し、訂正後に改めて申請してください。");
}

// What its suppliers have billed by now is owed.
static void dropPurchases(Transaction &t, const Value &NO_ID) {
  const Payables payables = Payables::locked(t);
  for (const Row &bought : t.rows("select NO_ID, SIIRESAKI_CODE2, FIRST_DAY from KAIGAKE_URIAGE_MASTER"
                                  " where DEN_NO = :NO and K_F = :CONTINUED and KENSYU_DAY + 0 is null",
           {{"NO", NO_ID}, {"CONTINUED", PurchaseCause::Continued}}))
    if (!payables.isClosed(bought.integer("SIIRESAKI_CODE2"), bought.day("FIRST_DAY")))
      t.run("delete from KAIGAKE_URIAGE_MASTER where NO_ID = :ID", {{"ID", bought["NO_ID"]}});
}

static void reverse(Transaction &t, const Row &voucher, QDate day, const Parameters &p) {
  const qint64 NO_ID = voucher.integer("NO_ID");
  if (t.integer(
          "select count(*) from SEIKYU_DATA where D_N = :NO and (KOKU_NYUKIN <> 0 or KOUHI_NYUKIN <> 0)", p))
    throw Refused("国保連からの入金があるため、削除できません。");
  // What a confirmed review expects will be paid, and nobody could apply to give it back.
  if (t.integer("select count(*) from SEIKYU_NYUKIN_HOKAN where D_N = :NO and NYUKIN_SYORI_DAY is null", p))
    throw Refused("国保連からの入金が決定しているため、削除できません。入金後に過誤申請をしてください。");
  // What was sent may still be paid, unless it has come back.
  const ClaimState now = standingOf(t, voucher);
  if (!now.held && !now.mayBeClaimedAnew() &&
      !t.integer("select count(*) from SINSA_ZOUGEN_NAIYOU"
                 " where D_N = :NO and HENREI_F = :RETURNED and KAKUNIN_F = :CONFIRMED",
          p))
    throw Refused("内容は、すでに国保連に伝送されています。削除は、返戻を確認後おこなってください。");
  t.run("delete from HORIXYU_RIST where D_N = :NO", p);
  t.run("update SERVICE_MASTER set MUKOU_F = :VOID where NO_ID = :NO", p);
  t.run("update SERVICE_TEIKYOU set MUKOU_F = :VOID where D_N = :NO", p);
  bookDeletion(t, addRedRecord(t, NO_ID, {{"FIRST_DAY", day}}));
  const Filling totals = alike("M",
      "NO_ID HON_CODE HIHOKENNNO SYAIN_CODE TANI URIAGE KOKUHO_SEIKYU KOUHI_SEIKYU RIYOU_SEIKYU ZEI SEIKYU "
      "RIEKI");
  t.run(inserting("\"SERVICE_MASTER_saku\"", totals + Filling{{"SAKU_DAY", ":TODAY"}},
            "from SERVICE_MASTER M where NO_ID = :NO"),
      p);
  t.run(
      R"(update SEIKYU_DATA set TANI2 = 0, GOUKEI_SEIKYU = 0, RIYOUSA_SEIKYU = 0, KOKUHO_SEIKYU = 0,
             KOUHI_SEIKYU = 0 where D_N = :NO)",
      p);
  restateClaims(t, "select HON_CODE, NEN, TUKI from SEIKYU_DATA where D_N = :NO", p);
  dropPurchases(t, NO_ID);
}

// The voucher may stand in place of a record that was corrected to nothing. That is valid again.
static void restoreEmptied(Transaction &t, const Row &voucher) {
  t.run(R"(
      update SERVICE_MASTER M set MUKOU_F = :VALID
      where HON_CODE = :USER and NEN + 0 = :NEN and TUKI = :TUKI and AKA_KURO_F <> :RED
        and not exists (select 1 from SERVICE_TEIKYOU where D_N = M.NO_ID)
      order by NO_ID desc rows 1)",
      {{"VALID", Validity::Valid}, {"RED", RecordKind::Red}, {"USER", voucher["HON_CODE"]},
          {"NEN", voucher["NEN"]}, {"TUKI", voucher["TUKI"]}});
}

static Rows endedBy(Transaction &t, const Row &voucher) {
  return t.rows(R"(
      select S.*, S.NO_ID SUBNO_ID from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID
      where R.HON_CODE = :USER and R.END_F = :ENDED and R.OWARI in (
        select RENTARU_SYURIXYOU_DAY from SERVICE_TEIKYOU where D_N = :NO and END_F = :ENDED)
      order by S.NO_ID)",
      {{"USER", voucher["HON_CODE"]}, {"NO", voucher["NO_ID"]}, {"ENDED", LineEnd::Ended}});
}

// What it said of his stays and ends, as it may have been made for the wrong user
static QList<Decision> takingBackStay(Transaction &t, const Row &voucher) {
  const QDate left = voucher.day("RENTARU_KIYUSI_DAY"), back = voucher.day("RENTARU_SAIKAI_DAY");
  const Month of = servedIn(voucher);
  for (const Stay &s : staysOf(t, voucher.integer("HON_CODE"))) {
    if (s.left != left) continue;
    if (Month(left) == of) return {{.what = Decision::Resume, .day = left, .of = of}};
    if (s.back == back && Month(back) == of)
      return {{.what = Decision::Suspend,
          .day = left,
          .reason = s.reason,
          .reasonCode = s.reasonCode,
          .leaving = Leaving::NeverBack,
          .of = of}};
  }
  return {};
}

static void askWhetherItWasTrue(Transaction &t, const Row &voucher) {
  const Rows ended = endedBy(t, voucher);
  const QList<Decision> stay = takingBackStay(t, voucher);
  QString said;
  if (!stay.isEmpty())
    said = "\n休止　" + fromTo(voucher.day("RENTARU_KIYUSI_DAY"), voucher.day("RENTARU_SAIKAI_DAY"));
  for (const Row &line : ended)
    said += "\n終了　" + display(line["RENTARU_SYURIXYOU_DAY"]) + "　" + line.text("HINMEI");
  if (said.isEmpty() || t.asks("この伝票に入力した次の内容は、この利用者のことですか。" + said,
                            "この利用者のこと（残す）", "まちがい（取り消す）", true))
    return;
  const qint64 user = voucher.integer("HON_CODE");
  const Terms terms = termsOf(t.row("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}}));
  recordDecisions(t, user, stay);
  for (const Row &line : ended) recordEnd(t, runningOn(line), servedIn(voucher), terms, {});
}

void deleteTemporaryVoucher(Transaction &t, const Row &read) {
  const Cycle c = Cycle::locked(t);
  const Parameters p{{"NO", read["NO_ID"]}, {"TEMPORARY", Correction::Temporary}, {"VALID", Validity::Valid},
      {"VOID", Validity::Superseded}, {"NOTHING", ClaimPayment::NothingClaimed},
      {"MADE", DifferenceSource::Temporary}, {"CHANGED", DifferenceSource::TemporaryChanged},
      {"RETURNED", Verdict::Returned}, {"CONFIRMED", VerdictState::Confirmed}};
  const Rows voucher = t.rows(
      "select * from SERVICE_MASTER where NO_ID = :NO and SAI_GEN_F = :TEMPORARY and MUKOU_F = :VALID", p);
  if (voucher.isEmpty()) throw Refused("削除できるのは、有効な臨時伝票だけです。");
  lockAsRead(t, "SERVICE_MASTER", read);
  t.confirm("削除確認", "この臨時伝票を削除します。");
  askWhetherItWasTrue(t, voucher[0]);
  if (!t.integer("select count(*) from SERVICE_MIKEIJOU where NO_ID = :NO", p)) {
    refuseWrittenOff(t, voucher[0]["HON_CODE"], servedIn(voucher[0]), 0);
    const auto same = saidByHand(t, voucher[0], -voucher[0].integer("RIYOU_SEIKYU"));
    reverse(t, voucher[0], c.correctionDay(), p);
    return counterByHand(t, voucher[0], same);
  }
  t.run("delete from RENTARU_SAGAKU where DEN_NO = :NO and DEN_SYURUI_F in (:MADE, :CHANGED)", p);
  t.run("delete from SERVICE_TEIKYOU where D_N = :NO", p);
  t.run("delete from HORIXYU_RIST where D_N = :NO", p);
  t.run("delete from SERVICE_MASTER where NO_ID = :NO", p);
  restoreEmptied(t, voucher[0]);
  counterByHand(t, voucher[0], {});
}
