#include "payment_rows.h"

#include "app/codes.h"
#include "app/open_record.h"
#include "payments/codes.h"
#include "payments/doors.h"

namespace receivables {

Parameters paymentCodes() {
  return {{"RENTAL", Business::Rental}, {"SALE", Business::Sale}, {"RENOVATION", Business::Renovation},
      {"FEDERATION", Payer::Federation}, {"BY_CARD", Credit::ByCard}, {"FROM_COMPANY", Credit::FromCompany},
      {"TRANSFER", PaidBy::Transfer}, {"OTHERWISE", PaidBy::Otherwise},
      {"REDUCTION", PaymentKind::Reduction}};
}

static const QString paymentRows = R"(
    select NYUDEN_NO, DEN_NO, KENMEI_F, KOKUHO_F, AKAKURO_F, CRE_F, N.HON_CODE, N.NAME, N.SNAME, N.SYAIN,
      NYUKIN_SYAIN, coalesce(H.HIHOKENNNO, N.HIHOKENNNO) HIHOKENNNO, NYUKIN_DAY2, N.NYURIXYOKU_DAY, NEN, TUKI,
      M_NEN, M_TUKI, NYUKINSYURUI_F, NYUKINSYURUI, GM_ZENSEIKIXYUZAN, GM_SEIKXYUZAN, KOKUHO_NYUKIN,
      KOUHI_NYUKIN, M_NYUKINGOUKEI STORED_TOTAL, iif(CRE_F = :BY_CARD, M_NYUKINGOUKEI, null) M_CREJIT,
      iif(CRE_F = :BY_CARD,
        (select GM_SEIKXYUZAN from "CREJIT-MASTER" C where C.NYUDEN_NO = N.NYUDEN_NO), null) CRE_ZAN,
      iif(CRE_F = :BY_CARD, 0, M_NYUKINGAKU) M_NYUKINGAKU,
      iif(CRE_F = :BY_CARD, 0, M_SYUKINNEBIKI) M_SYUKINNEBIKI,
      iif(CRE_F = :BY_CARD, 0, M_SYUKINNSOUSAI) M_SYUKINNSOUSAI,
      iif(CRE_F = :BY_CARD or AKAKURO_F = :REDUCTION, 0, M_NYUKINGOUKEI) M_NYUKINGOUKEI,
      iif(KOKUHO_F = :FEDERATION, null, M_NYUKINGOUKEI) RIYOUNYUKINGAKU, H.SISETU_NAME
    from "NYUKIN-MASTER" N left join HON_MASTER H on H.HON_CODE = N.HON_CODE where )";

static void addWords(RowSet &rows, const PaymentSearch &p) {
  static const Choices colours{{PaymentKind::Red, "赤伝"}, {PaymentKind::Black, "黒伝"},
      {PaymentKind::Cancelled, "国赤"}, {PaymentKind::Replacing, "国黒"}};
  const Keep federal = having("KOKUHO_F", Payer::Federation), rental = having("KENMEI_F", Business::Rental);
  const auto word = [&](const QString &name, std::function<Value(const Row &)> f) {
    rows.compute(name, Kind::Text, f);
  };
  word("KENMEI", [](const Row &r) { return businessNames().text(r["KENMEI_F"]); });
  word("KENMEI2", [=](const Row &r) {
    return r.text("KENMEI") + (!rental(r) ? "" : federal(r) ? "国保" : "利用者");
  });
  word("AKA", [](const Row &r) { return colours.text(r["AKAKURO_F"]); });
  word("AKA2", [=](const Row &r) { return federal(r) ? r.text("AKA") : r.text("AKA").replace("国", "利"); });
  word("KUBUN", [=](const Row &r) { return QString(!rental(r) ? "" : federal(r) ? "国保" : "個人"); });
  word("KIKAN", [=](const Row &r) {
    if (federal(r)) return monthIn(r, "", p.ofFederation);
    return rental(r) && !p.ofUser.isEmpty() ? monthIn(r, "M_", p.ofUser) : Value();
  });
}

QList<Field> paymentColumns(const QString &captions) {
  static const QList<Field> all{{"入金番号", "NYUDEN_NO", 8}, {"伝票番号", "DEN_NO", 8},
      {"件名", "KENMEI", 8}, {"件名と支払者", "KENMEI2", 14}, {"備考", "AKA", 4}, {"備考と支払者", "AKA2", 4},
      {"区分", "KUBUN", 4}, {"期間", "KIKAN", 14}, {"入金日", "NYUKIN_DAY2", 10},
      {"処理日", "NYURIXYOKU_DAY", 10}, {"コード", "HON_CODE", 6}, {"被保険者番号", "HIHOKENNNO", 11},
      {"氏名", "NAME", 14}, {"支払先", "SNAME", 14}, {"事業者名", "SISETU_NAME"},
      {"入金種類", "NYUKINSYURUI", 9}, {"担当", "SYAIN", 11}, {"入金者", "NYUKIN_SYAIN", 11},
      sumOf("入金額", "M_NYUKINGAKU", 9), sumOf("値引", "M_SYUKINNEBIKI", 6),
      sumOf("値引額", "M_SYUKINNEBIKI", 6), sumOf("相殺", "M_SYUKINNSOUSAI", 6),
      sumOf("入金合計", "M_NYUKINGOUKEI", 9), sumOf("クレジット売掛", "M_CREJIT", 13),
      sumOf("クレ売掛", "M_CREJIT", 9), sumOf("クレジット残", "CRE_ZAN", 11),
      amount("前請求残", "GM_ZENSEIKIXYUZAN"), amount("請求残", "GM_SEIKXYUZAN")};
  QList<Field> chosen;
  for (const QString &caption : captions.split(' ', Qt::SkipEmptyParts)) {
    chosen << fieldsCaptioned(all, caption.section('=', 0, 0));
    chosen.last().caption = caption.section('=', -1);
  }
  return chosen;
}

ListPaper paymentPaper(const QString &title, const QString &period, const QString &captions) {
  return {title, period, paymentColumns(captions)};
}

List paymentList(
    const QString &title, const QString &period, const PaymentSearch &p, const QString &captions) {
  return {
      .title = title,
      .period = period,
      .rows = paymentRows + p.condition,
      .with = p.with + paymentCodes(),
      .sortedBy = p.order,
      .prepare = [p](RowSet &rows) { addWords(rows, p); },
      .columns = paymentColumns(captions),
      .open = [](Listing &s, const Row &r) { openRecord(&s, paymentLink(r)); },
      .keeps = true,
  };
}

PickedBox kindChoice() {
  return {"KIND", show<Tnyukintfrm>, dmdata.dmNYUKINSYURUI_F, dmdata.dmNYUKINSYURUI,
      "入金種類が、選択されていません", 14};
}

}  // namespace receivables
