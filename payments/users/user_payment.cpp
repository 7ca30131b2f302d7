#include "user_payment.h"

#include "app/codes.h"
#include "claims/codes.h"

namespace Payments {

Rows debtors(const QString &condition, const Parameters &given) {
  return connection->rows(R"(
      select H.HON_CODE, H.NAME, H.FURIGANA, H.HIHOKENNNO, H.TEL, H.ADDRESS, H.TATEMONO, H.SNAME, H.STEL,
        H.SADDRESS, H.SYAIN, H.SYAINCODE, Y.SIHARAI_F, Y.NYUKIN_YO_DAY,
        coalesce(Y.NYUKIN_YOTEI_GAKU, 0) EXPECTED, P.V_NYUKIN PAID,
        coalesce(Y.NYUKIN_YOTEI_GAKU, 0) - P.V_NYUKIN OWED
      from HON_MASTER H
        left join KOKU_SYUKINYOTEI Y on Y.HON_CODE = H.HON_CODE and Y.KOKUHO_F = :USER_SHARE
        left join NYUKIN_RIYOUGOUKEI(:SINCE, :TODAY, H.HON_CODE) P on true
      where H.HON_CODE <> :FEDERATION and )" +
                              condition + " order by H.HON_CODE",
      given + Parameters{{"USER_SHARE", Share::User}, {"FEDERATION", Debtor::Federation},
                  {"SINCE", Cycle::read().serviceMonth().first()}});
}

Row debtor(qint64 HON_CODE) {
  const Rows found = debtors("H.HON_CODE = :USER", {{"USER", HON_CODE}});
  if (found.isEmpty()) throw Refused("入力されたコードの利用者は、見つかりません", "HON_CODE");
  return found[0];
}

void takeUser(Payment &p, const Row &debtor) {
  p.take(debtor, "HON_CODE NAME HIHOKENNNO TEL ADDRESS TATEMONO SNAME STEL SADDRESS SYAIN SYAINCODE");
  p.copy(debtor, {{"HON_CODE", "SHON_CODE"}, {"OWED", "GM_ZENSEIKIXYUZAN"}});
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

void finishUserPayment(Payment &p) {
  const Row r = p.row();
  // The addressee's code is set only by finding the user.
  const bool found = r.has("SHON_CODE") && r["SHON_CODE"] == r["HON_CODE"];
  refuseAny({{!found, "利用者が、検索されていません。", "HON_CODE"}, lacksReason(r), lacksDay(r),
      lacksStaff(r), lacksCollector(r), lacksAmount(r), lacksAccount(r),
      needs(r, "NYUKINSYURUI_F", "入金種類が選択、されていません。")});
  clearByKind(p);
  p.put({{"SNAME", r["NAME"]}, {"RIYOU_NYUKIN", r["M_NYUKINGOUKEI"]}, {"KENMEI_F", Business::Rental},
      {"AKAKURO_F", PaymentKind::Ordinary}, {"KOKUHO_F", Payer::User}, {"KEN", 1}});
}

QList<Row> bookUserPayments(Transaction &t, const QList<Row> &payments) {
  beginBooking(t, payments);
  QHash<qint64, Yen> owed;
  for (const QString &users : numberLists(payments, "HON_CODE"))
    for (const Row &user : debtors("H.HON_CODE in (" + users + ")"))
      owed[user.integer("HON_CODE")] = user.integer("OWED");
  return bookRun(t, payments, [&](Batch &, Payment &p) { return owed[p.integer("HON_CODE")]; });
}

}  // namespace Payments
