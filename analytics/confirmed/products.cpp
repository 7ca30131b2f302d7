// What each product earned in a confirmed month, and each supplier's goods, with the lines behind them.
#include "analytics/analysis.h"
#include "app/masters/doors.h"
#include "app/open_record.h"

using namespace analytics;

namespace {
// The lines of service records and of completed vouchers under the same names, for a further condition. A red
// line of a record has its amounts negated, but not its quantity. Its sales are what it bills less the tax,
// as on the sales row: a corrected temporary voucher leaves included tax in M_KINGAKU.
QString rentalLines(const Scope &scope) {
  return R"(
      select cast(:RENTAL as bigint) KENMEI_F, D_N DEN_NO, AKA_KURO_F, FIRST_DAY, NEN, TUKI, HON_CODE,
        HIHOKENNNO, NAME, TEL, ADDRESS, SYOHIN_CODE, TAISU_CODE, HINMEI, KATASIKI, SERVICE_NAME, SYAIN,
        M_SEIKYU - coalesce(M_ZEIGAKU, 0) M_KINGAKU, M_SIIREGAKU, M_RIEKI,
        iif(AKA_KURO_F = :RED, -abs(M_SURIXYOU), M_SURIXYOU) M_SURIXYOU
      from SERVICE_TEIKYOU L where )" +
         scope.in("FIRST_DAY");
}

QString soldCondition(const Scope &scope) {
  return scope.in("L.KANRIXYOU_DAY", "L.SYAINCODE") + " and L.KANRIXYOU_F = :COMPLETED";
}
const QString bothSoldKinds = " and L.KENMEI_F in (:SALE, :WORKS)";

QString soldLines(const Scope &scope) {
  return R"(
      select L.KENMEI_F, L.DEN_NO, M.AKA_KURO_F, L.KANRIXYOU_DAY FIRST_DAY, 0 NEN, 0 TUKI, M.HON_CODE,
        M.KAIGOHOKEN_NO HIHOKENNNO, M.NAME, M.TEL, M.ADDRESS, L.SYOHIN_CODE, L.TAISU_CODE, L.HINMEI,
        L.KATASIKI, L.SERVICE_NAME, L.SYAIN, L.M_KINGAKU, L.M_SIIREGAKU, L.M_RIEKI, L.M_SURIXYOU
      from DEN_SUB L left join DEN_MAIN M on M.DEN_NO = L.DEN_NO where )" +
         soldCondition(scope);
}

QList<Field> columns(const QString &captions) {
  const Catalogue all{{
      {"商品コード|商コード", "SYOHIN_CODE", 7},
      {"TAISUコード", "TAISU_CODE", 13},
      {"サービス名", "SERVICE_NAME", 20},
      {"項目", "KOUMOKU", 18},
      {"品名", "HINMEI", 28},
      {"型式", "KATASIKI", 12},
      {"単価", "TANKA", 7, Look::Amount},
      {"原価", "GENKA", 7, Look::Amount},
      sumOf("件数|数量", "M_SURIXYOU", 5),
      sumOf("売上合計|売上", "M_KINGAKU", 9),
      sumOf("仕入値|仕入合計|仕入額", "M_SIIREGAKU", 9),
      sumOf("利益|利益合計", "M_RIEKI", 9),
      rateOf({"利益率", "RATE", 5}, "M_RIEKI", "M_KINGAKU"),
      {"伝票番号", "DEN_NO", 7},
      oneOf({"件名", "KENMEI_F", 8}, businessNames()),
      oneOf({"備考|赤黒", "AKA_KURO_F", 4}, colourNames()),
      {"提供月", "SERVED", 10},
      {"完了日", "FIRST_DAY", 10},
      {"コード", "HON_CODE", 6},
      {"被保険番号|被保険者番号", "HIHOKENNNO", 11},
      {"氏名|利用者名", "NAME", 14},
      {"電話|TEL", "TEL", 12},
      {"住所", "ADDRESS", 28},
      {"担当", "SYAIN", 10},
  }};
  return all(captions);
}

List lineList(const Scope &scope, const QString &title, const QString &lines, const Parameters &with,
    const QString &captions) {
  return {
      .title = title,
      .period = scope.heading(),
      .rows = lines,
      .with = scope.with(with),
      .prepare =
          [](RowSet &rows) { rows.compute("SERVED", Kind::Text, [](const Row &r) { return monthText(r); }); },
      .columns = columns(captions),
      .open = [](Listing &s, const Row &r) { openRecord(&s, salesLink(r)); },
  };
}

// Products. One that has left the master keeps the name that vouchers gave it.

List byProduct(
    const Scope &scope, qint64 kind, const QString &title, const QString &lines, const QString &captions) {
  List l{
      .title = title,
      .period = scope.heading(),
      .rows = QString(R"(
          select G.*, P.TAISU_CODE, P.SERVICE_CODE, P.SERVICE_NAME, P.KOUMOKU,
            coalesce(P.SYOHIN,
              (select max(HINMEI) from DEN_SUB where SYOHIN_CODE = G.SYOHIN_CODE)) HINMEI,
            coalesce(P.HINMEI,
              (select max(KATASIKI) from DEN_SUB where SYOHIN_CODE = G.SYOHIN_CODE)) KATASIKI,
            iif(cast(:KIND as bigint) = :RENTAL, P.M_TANKA, P.M_TANKA2) TANKA,
            iif(cast(:KIND as bigint) = :RENTAL, P.M_GENKA, P.M_GENKA2) GENKA
          from (
            select SYOHIN_CODE + 0 SYOHIN_CODE, sum(M_SURIXYOU) M_SURIXYOU, sum(M_KINGAKU) M_KINGAKU,
              sum(M_SIIREGAKU) M_SIIREGAKU, sum(M_RIEKI) M_RIEKI
            from (%1) group by 1
          ) G left join SYOHIN_T P on P.SYOCODE = G.SYOHIN_CODE)")
                  .arg(lines),
      .with = scope.with({{"KIND", kind}}),
      .prepare = ratesOnlyOfGains,
      .columns = columns("商品コード " + captions + " 品名 型式 単価 原価 件数 売上合計 仕入値 利益 利益率"),
      .searches = {{"商コード", "SYOHIN_CODE", "商品コードが、選択されていません"}},
      .closeCaption = "終了",
  };
  printAs(l, title,
      columns("商コード TAISUコード サービス名 品名 型式 単価 原価 数量 売上合計 仕入合計 利益合計 利益率"));
  return l;
}

List rentalsByProduct(const Scope &scope) {
  List l =
      byProduct(scope, Business::Rental, "レンタル商品別集計", rentalLines(scope), "TAISUコード サービス名");
  l.searches << Search{"TAISU_コード", "TAISU_CODE", "TAISIコードが、入力されていません"}
             << Search{"サービス名", "SERVICE_CODE", "サービス名が、入力されていません", [](Screen &s) {
                         return s.show<TserviceT2frm>(&s)
                                    ? Sought({dmdata.dmSERVISE_CODE, dmdata.dmSERVICE_NAME})
                                    : Sought();
                       }};
  l.open = [scope](Listing &s, const Row &r) {
    dmdata.dmSYOHIN_CODE = r.integer("SYOHIN_CODE");
    scope.open<TSYOUHIN_RENSYOUFRM, TSYOUHIN_RENSYOU_TANFRM>(s, Via::Sentaku);
  };
  return l;
}

QString soldTitle() { return dmdata.dmKENMEI_F == Business::Sale ? "用品販売商品詳細" : "住宅改修商品詳細"; }

List soldByProduct(const Scope &scope) {
  List l =
      byProduct(scope, dmdata.dmKENMEI_F, soldTitle(), soldLines(scope) + " and L.KENMEI_F = :KIND", "項目");
  l.open = [scope, kind = dmdata.dmKENMEI_F](Listing &s, const Row &r) {
    dmdata.dmKENMEI_F = kind;
    dmdata.dmSYOHIN_CODE = r.integer("SYOHIN_CODE");
    scope.open<TYOUHIN_SYOUSAIFRM, TYOUHIN_SYOUSAI_SYAIN_FRM>(s, Via::Sentaku);
  };
  return l;
}

List ofProduct(const Scope &scope, const QString &title, const QString &lines, const QString &captions) {
  List l = lineList(scope, title, lines + " and coalesce(L.SYOHIN_CODE, 0) = :PRODUCT",
      {{"PRODUCT", dmdata.dmSYOHIN_CODE}, {"KIND", dmdata.dmKENMEI_F}}, captions);
  QStringList product;
  for (const Row &r : connection->rows(QString("select first 1 * from (%1)").arg(l.rows), l.with))
    for (const Field &f : columns("サービス名 商品コード TAISUコード 品名 型式"))
      if (r.has(f.name)) product << f.caption + "　" + display(r[f.name]);
  l.period += "\n" + product.join("　　");
  printAs(l, title, l.columns, A4);
  return l;
}

List rentalsOfProduct(const Scope &scope) {
  return ofProduct(scope, "レンタル商品集計詳細", rentalLines(scope),
      QString("伝票番号 備考 提供月 コード 被保険番号 氏名 数量 売上 仕入額 利益") +
          (scope.staff ? "" : " 担当"));
}

List soldOfProduct(const Scope &scope) {
  return ofProduct(scope, soldTitle(), soldLines(scope) + " and L.KENMEI_F = :KIND",
      "伝票番号 コード 氏名 電話 住所 数量 売上 仕入額 利益 担当");
}

// Suppliers. Lines without one are a group of their own, or the sum would not be the firm's sales.

QList<Field> costColumns(const QString &kind, const QString &sales, const QString &cost) {
  return {sumOf(sales, kind + "URI"), sumOf(cost, kind + "RI"),
      rateOf({"原価率", kind + "RATE", 5}, kind + "RI", kind + "URI")};
}

List bySupplier(const Scope &scope) {
  List l{
      .title = "仕入先別売上・仕入集計",
      .period = scope.heading(),
      .rows = QString(R"(
          select G.CODE, coalesce(S.SIIRESAKI_NAME, '仕入先なし') NAME, RENURI, RENRI, YOUURI, YOURI,
            JIXYUURI, JIXYURI, null SONKEN, null SONURI, GOUURI, GOURI
          from (
            select coalesce(SIIRESAKI_CODE, 0) CODE, %1
            from (
              select SIIRESAKI_CODE, cast(:RENTAL as bigint) KENMEI_F,
                sum(M_SEIKYU - coalesce(M_ZEIGAKU, 0)) SALES, sum(M_SIIREGAKU) COST
              from SERVICE_TEIKYOU where %2 group by 1
              union all
              select SIIRESAKI_CODE, KENMEI_F, M_KINGAKU, M_SIIREGAKU from DEN_SUB L where %3)
            group by 1
          ) G left join SIIRE_T S on S.SIIRESAKICODE = G.CODE
          where GOUURI <> 0 or GOURI <> 0
          union all
          select null, '損金合計', null, null, null, null, null, null, count(*), coalesce(sum(M_URIAGE), 0),
            coalesce(sum(M_URIAGE), 0), null
          from RENTARU_URIAGE where KENMEI_F = :WRITE_OFF and %4)")
                  .arg(sumsByKind("SALES", "COST"), scope.in("FIRST_DAY"),
                      soldCondition(scope) + bothSoldKinds, scope.in("FIRSTDAY", "SYAIN_CODE")),
      .with = scope.with(),
      .prepare = ratesOnlyOfGains,
      .columns = QList<Field>{{"仕入先名", "NAME", 26}} + costColumns("REN", "レンタル売上", "レンタル仕入") +
                 costColumns("YOU", "用品売上", "用品仕入") + costColumns("JIXYU", "住改売上", "住改仕入") +
                 QList<Field>{countOf("損件", "SONKEN"), sumOf("損売上", "SONURI", 7)} +
                 costColumns("GOU", "売上合計", "仕入合計"),
      .open =
          [scope](Listing &s, const Row &r) {
            if (!r.has("CODE")) throw Refused("損金合計です");
            dmdata.dmSIIRESAKI_CODE = r.integer("CODE");
            dmdata.dmSIIRESAKI_NAME = r.text("NAME");
            scope.open<TSIIRE_URISYOUSAIFRM, TSIIRE_URISYOUSAI_SYAINFRM>(s, Via::Kikan);
          },
  };
  printAs(l, "仕入先別・売上集計",
      recaptioned(l.columns, {{"RENURI", "レン売上"}, {"RENRI", "レン仕入額"}, {"YOURI", "用品仕入額"},
                                 {"JIXYUURI", "住宅売上"}, {"SONURI", "損金売上"}}));
  return l;
}

List ofSupplier(const Scope &scope) {
  const QString his = " and coalesce(L.SIIRESAKI_CODE, 0) = :SUPPLIER",
                goods = " 商コード TAISUコード 品名 型式 数量 売上 仕入額";
  List l = lineList(scope, "仕入先別売上詳細",
      rentalLines(scope) + his + " union all " + soldLines(scope) + bothSoldKinds + his,
      {{"SUPPLIER", dmdata.dmSIIRESAKI_CODE}},
      scope.staff ? "伝票番号 件名 赤黒 被保険者番号 利用者名 完了日" + goods
                  : "伝票番号 件名 赤黒 コード 利用者名 完了日" + goods + " 担当");
  l.period += "　　仕入先名　" + dmdata.dmSIIRESAKI_NAME;
  l.prepare = {};
  const auto searched = std::make_shared<QString>("全");
  for (const auto &[kind, name] : tradeNames())
    l.searches << searchButton(name, [=, name = name, isOf = having("KENMEI_F", kind)](const Row &r) {
      *searched = name;
      return isOf(r);
    });
  const auto kindShown = [searched] { return "件名　" + *searched + "仕入"; };
  l.above = [=](Listing &s) {
    auto *shown = new QLabel(&s);
    s.clearing << [searched] { *searched = "全"; };
    s.follow(s.rows, shown, [=] { shown->setText(kindShown()); });
    return shown;
  };
  l.buttons = {{"印刷", [=, heading = l.period](Listing &s) {
                  preview(s, {"仕入先売上仕入詳細", heading + "　　" + kindShown(),
                                 columns("件名 赤黒 伝票番号 被保険者番号 利用者名" + goods + " 担当")});
                }}};
  return l;
}

Scope month() { return Scope::handed(Via::Sentaku); }
Scope period() { return Scope::handed(Via::Kikan); }
}  // namespace

SCREEN(TSYOUHIN_RENFRM) { return showAnalysis(owner, rentalsByProduct(month())); }
SCREEN(TSYOUHIN_REN_TAN_FRM) { return showAnalysis(owner, rentalsByProduct(month().ofHandedStaff())); }
SCREEN(TSYOUHIN_RENSYOUFRM) { return showAnalysis(owner, rentalsOfProduct(month())); }
SCREEN(TSYOUHIN_RENSYOU_TANFRM) { return showAnalysis(owner, rentalsOfProduct(month().ofHandedStaff())); }

SCREEN(TYOUHIN_SYOHINFRM) { return showAnalysis(owner, soldByProduct(month())); }
SCREEN(TYOUHIN_SYOHIN_SYAINFRM) { return showAnalysis(owner, soldByProduct(month().ofHandedStaff())); }
SCREEN(TYOUHIN_SYOUSAIFRM) { return showAnalysis(owner, soldOfProduct(month())); }
SCREEN(TYOUHIN_SYOUSAI_SYAIN_FRM) { return showAnalysis(owner, soldOfProduct(month().ofHandedStaff())); }

SCREEN(TSIIRESAKI_SYUKEI_FRM) { return showAnalysis(owner, bySupplier(period())); }
SCREEN(TSIIRESAKI_SYUKEI_TAN_FRM) { return showAnalysis(owner, bySupplier(period().ofHandedStaff())); }
SCREEN(TSIIRE_URISYOUSAIFRM) { return showAnalysis(owner, ofSupplier(period())); }
SCREEN(TSIIRE_URISYOUSAI_SYAINFRM) { return showAnalysis(owner, ofSupplier(period().ofHandedStaff())); }
