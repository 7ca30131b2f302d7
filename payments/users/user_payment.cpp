#include "user_payment.h"

#include "app/codes.h"
#include "claims/codes.h"
#include "customers/billing.h"
#include "payments/invoices/debits.h"
#include "payments/receivables/write_off.h"

namespace Payments {

Rows debtors(const QString &condition, const Parameters &given) {
  return connection->rows(R"(
      select H.HON_CODE, H.NAME, H.FURIGANA, H.HIHOKENNNO, H.HOKENNO, H.TEL, H.ADDRESS, H.TATEMONO, H.SNAME, H.STEL,
        H.SADDRESS, H.SYAIN, H.SYAINCODE, B.SIHARAI_F, B.SYUKIN_DAY1, B.SNAME BILLED_TO, B.SADRESS BILLED_AT, B.STATEMONO BILLED_IN, Z.V_SEIKYU EXPECTED, Z.V_NYUKIN PAID,
        Z.V_ZAN OWED
      from HON_MASTER H
        left join RIYOU_SEIKYUWORK B on B.HON_CODE = H.HON_CODE
          and B.FIRST_DAY = (select dateadd(1 - extract(day from SIMEDAY) day to SIMEDAY) from SERVICEDAY)
        left join RIYOU_MISYUU(H.HON_CODE) Z on true
      where H.HON_CODE <> :FEDERATION and )" +
                              condition + " order by H.SAKUJIXYO_F, H.HON_CODE",
      given + Parameters{{"FEDERATION", Debtor::Federation}});
}

Row debtor(qint64 HON_CODE) {
  const Rows found = debtors("H.HON_CODE = :USER", {{"USER", HON_CODE}});
  if (found.isEmpty()) throw Refused("入力されたコードの利用者は、見つかりません", "HON_CODE");
  return found[0];
}

void takeUser(Payment &p, const Row &debtor) {
  p.take(debtor, "HON_CODE NAME HIHOKENNNO TEL ADDRESS TATEMONO SNAME STEL SADDRESS SYAIN SYAINCODE");
  p.copy(debtor, {{"HON_CODE", "SHON_CODE"}, {"OWED", "GM_ZENSEIKIXYUZAN"}});
  // His bill may have been left to whoever paid before.
  if (debtor.integer("OWED") > 0 && debtor.has("BILLED_TO") && debtor["BILLED_TO"] != debtor["SNAME"]) {
    p.copy(debtor, {{"BILLED_TO", "SNAME"}, {"BILLED_AT", "SADDRESS"}, {"BILLED_IN", "STATEMONO"}});
    p.set("STEL", {});
  }
  payBack(p, payersOf("HON_CODE = :USER and KENMEI_F = :RENTAL and KOKUHO_F = :BY_USER",
                 {{"USER", debtor["HON_CODE"]}, {"RENTAL", Business::Rental}, {"BY_USER", Payer::User}}));
}

void setKind(Payment &p, qint64 kind) {
  static const Choices kinds =
      choices("select CODE, SYURUI from NYUKIN_SYURUI_T2");  // no screen changes them
  if (p.integer("NYUKINSYURUI_F") != kind) p.set("NYUKINSYURUI_F", kind);
  p.set("NYUKINSYURUI", kind ? kinds.text(kind) : QString());
  if (kind != PaidBy::Otherwise) clearByKind(p);
}

void clearByKind(Payment &p) {
  if (p.integer("NYUKINSYURUI_F") != PaidBy::Transfer) return p.setAccount({});
  p.put({{"SYUKIN_SYAIN", {}}, {"SYUKIN_SYAIN_CODE", 0}, {"RIXYOUSIXYU_NO", {}}});
}

void requireUserPayment(const Row &p) {
  refuseAny({lacksReason(p), lacksDay(p), lacksStaff(p), lacksCollector(p), lacksAmount(p), lacksAccount(p),
      needs(p, "NYUKINSYURUI_F", "入金種類が選択、されていません。"), lacksPayer(p)});
}

void finishUserPayment(Payment &p) {
  const Row r = p.row();
  // The addressee's code is set only by finding the user.
  const bool found = r.has("SHON_CODE") && r["SHON_CODE"] == r["HON_CODE"];
  refuseAny({{!found, "利用者が、検索されていません。", "HON_CODE"}});
  requireUserPayment(r);
  clearByKind(p);
  p.put({{"RIYOU_NYUKIN", r["M_NYUKINGOUKEI"]}, {"KENMEI_F", Business::Rental},
      {"AKAKURO_F", PaymentKind::Ordinary}, {"KOKUHO_F", Payer::User}, {"KEN", 1}});
}

// What was written off may come in after all. It is owed again once that is cancelled.
static QString mayBeWrittenOff(const Row &p) {
  Transaction t;
  const QString all = writeOffsOf(t, p["HON_CODE"], Approval::Approved);
  return all.isEmpty() ? all : "\n損金にした分の入金の場合は、先に「損金取り消し」をしてください。\n" + all;
}

// What the federation takes back is below 0 like its claim.
QString doubtAbout(const Row &p) {
  const Yen amount = p.integer("M_NYUKINGOUKEI"), owed = p.integer("GM_ZENSEIKIXYUZAN");
  const bool ofFederation = p.integer("KOKUHO_F") == Payer::Federation;
  const Yen least = ofFederation ? qMin(owed, Yen(0)) : 0;
  if (const QString repeated = doubtAboutRepeated(p); !repeated.isEmpty()) return repeated;
  const QString both = QString("請求残　%1円\n入金合計　%2円\n\n")
                           .arg(display(owed, Look::Amount), display(amount, Look::Amount));
  if (amount < least) return both + "入金合計が、マイナスです。返金として登録しますか。";
  if (amount <= qMax(owed, Yen(0))) return {};
  if (ofFederation) return both + "入金合計が、請求残より大きくなっています。このまま登録しますか。";
  return both +
         "残高が、マイナスになります。用品・住宅改修の入金の可能性があります。"
         "その場合は、用品・住宅改修の入金画面で改めて入力してください。" +
         mayBeWrittenOff(p) + "\n\nこのまま登録しますか。";
}

QList<Row> bookUserPayments(Transaction &t, const QList<Row> &entered) {
  const QList<Row> payments = beginBooking(t, entered, finishUserPayment);
  QHash<qint64, Yen> owed;
  for (const QString &users : numberLists(payments, "HON_CODE"))
    for (const Row &user : debtors("H.HON_CODE in (" + users + ")"))
      owed[user.integer("HON_CODE")] = user.integer("OWED");
  const QList<Row> booked = bookRun(t, payments, [&](Batch &, Payment &p) {
    const Yen before = owed[p.integer("HON_CODE")];
    p.set("GM_ZENSEIKIXYUZAN", before);
    owed[p.integer("HON_CODE")] = p.integer("GM_SEIKXYUZAN");
    return before;
  });
  for (const Row &p : booked)  // what he gets back may have paid his bill
    if (p.integer("M_NYUKINGOUKEI") < 0) collectRentalsAgain(t, p["HON_CODE"]);
  tellOfDebits(t, booked);
  return booked;
}

}  // namespace Payments
