// Confirmed sales by the office and by the care manager who brought them, and the sales rows of each.
#include "analytics/lists/sales_rows.h"
#include "app/open_record.h"

using namespace analytics;

namespace {
// Sales without an office or a care manager are one group, whether they hold 0 or nothing.
List aggregate(const Scope &scope, const QString &title, const QString &key, const QString &columns,
    const QString &card) {
  return {
      .title = title,
      .period = scope.heading(),
      .rows =
          QString(R"(
              select G.*, %1
              from (select coalesce(%2, 0) CODE, %3 from RENTARU_URIAGE where %4 group by 1) G left join %5)")
              .arg(columns, key, sumsByKind("M_URIAGE", "M_RIEKI"), scope.in("FIRSTDAY", "SYAIN_CODE"), card),
      .with = scope.with(),
      .prepare = ratesOnlyOfGains,
      .columns = {},
  };
}

QList<Field> figures(const QString &captions) {
  QList<Field> all;
  for (const QString kind : {"REN", "YOU", "JIXYU", "SON", "GOU"}) {
    const int width = kind == "SON" ? 6 : 9;
    all << countOf({}, kind + "KEN") << sumOf({}, kind + "URI", width) << sumOf({}, kind + "RI", width);
  }
  return captioned(all, captions) << rateOf({"利益率", "RATE", 5}, "GOURI", "GOUURI");
}

QList<Field> figuresOnPaper() {
  return figures(
      "レン件数 レン売上 レン利益 用件数 用品売上 用品利益 住改件数 住改売上 住宅利益 損件 損売上 損利益 "
      "合件数 "
      "合計売上 合計利益");
}

List byOffice(const Scope &scope) {
  List l = aggregate(scope, "事　業　者　別　売　上　集　計", "SISETU_CODE", "O.RANK, O.SYSSETU_NME NAME",
      "SISETU_T O on O.SYSETU_CODE = G.CODE");
  const QList<Field> who{{"ﾗﾝｸ", "RANK", 3}, {"事業者名", "NAME", 28}};
  l.columns =
      who +
      figures(
          "レン件 レン売上 レン利益 用件 用売上 用利益 住改数 住売上 住利益 損件 損売上 損利益 合計件数 "
          "合計売上 合計利益");
  l.note = "※事業者別売上内訳は、対象となる事業者をダブルクリックしてください。";
  l.open = [scope](Listing &s, const Row &r) {
    dmdata.dmSYSETU_CODE = r.integer("CODE");
    scope.open<TURIAGESISETUFRM, TURIAGESISETU_SYAIN_FRM>(s, Via::Kikan);
  };
  printAs(l, l.title, who + figuresOnPaper());
  return l;
}

List byCareManager(const Scope &scope) {
  List l = aggregate(scope, "　ケ　ア　マ　ネ　別　売　上　集　計", "KEA_CODE",
      "K.KMANERANK, K.KEAMANENAME NAME, K.SYSETUNAME", "KEAMANETABLE K on K.KEAMANECODE = G.CODE");
  const QList<Field> who{{"事業所", "SYSETUNAME", 24}, {"ﾗﾝｸ", "KMANERANK", 3}, {"ケアマネ名", "NAME", 12}};
  l.columns = who + figures(
                        "レン件 レンタル売上 レンタル利益 用数 用品売上 用品利益 住改数 住改売上 住改利益 "
                        "損件数 損売上 損利益 "
                        "合件数 合計売上 合計利益");
  l.open = [scope](Listing &s, const Row &r) {
    dmdata.dmKEAMANECODE = r.integer("CODE");
    scope.open<TURIAGEKEAMANE, TURIAGEKEAMANE_SYAINFRM>(s, Via::Kikan);
  };
  l.closeCaption = "終了";
  printAs(
      l, l.title, recaptioned(without(who, {"KMANERANK"}), {{"SYSETUNAME", "事業者名"}}) + figuresOnPaper());
  return l;
}

// The office or the care manager that was handed over, with the days
struct Partner {
  SalesRows rows;
  qint64 office, manager;
  QString heading;
  qint64 *handedIn;

  static SalesRows rowsOf(const Scope &scope, const QString &key, qint64 code) {
    return {scope, " and coalesce(U." + key + ", 0) = :CODE", {{"CODE", code}},
        "損金のため内容確認は、できません"};
  }
  static Partner handedOffice(const Scope &scope = Scope::handed(Via::Kikan)) {
    const SalesRows rows = rowsOf(scope, "SISETU_CODE", dmdata.dmSYSETU_CODE);
    const Row card =
        connection->row("select max(SYSSETU_NME) NAME from SISETU_T where SYSETU_CODE = :CODE", rows.with);
    return {rows, dmdata.dmSYSETU_CODE, 0, "事業者名　" + card.text("NAME"), &dmdata.dmSYSETU_CODE};
  }
  static Partner handedManager(const Scope &scope = Scope::handed(Via::Kikan)) {
    const SalesRows rows = rowsOf(scope, "KEA_CODE", dmdata.dmKEAMANECODE);
    const Row card = connection->row(R"(
        select max(KEAMANENAME) NAME, max(SYSETU_CODE) OFFICE, max(SYSETUNAME) OFFICE_NAME
        from KEAMANETABLE where KEAMANECODE = :CODE)",
        rows.with);
    return {rows, card.integer("OFFICE"), dmdata.dmKEAMANECODE,
        "事業者名　" + card.text("OFFICE_NAME") + "　　ケアマネ名　" + card.text("NAME"),
        &dmdata.dmKEAMANECODE};
  }

  List list(const QString &only, const QString &title, const QString &captions) const {
    List l = rows.narrowed(only).list(title, captions);
    l.period = heading + "　　" + l.period;
    return l;
  }
  Action part(const QString &caption, const QString &only, Command open) const {
    return {caption, [p = *this, only, open](Listing &s) {
              p.rows.narrowed(only).need();
              p.rows.scope.hand(Via::Kikan);
              *p.handedIn = get<qint64>(p.rows.with[0].value);
              open(s);
            }};
  }
  static Action card(const QString &caption, Link link, const QString &missing) {
    return {caption, [=](Listing &s) {
              if (!link.number) throw Refused(missing);
              openRecord(&s, link);
            }};
  }
  Action officeCard(const QString &caption = "事業者情報") const {
    return card(caption, {Link::Office, office}, "事業者が、選択されていません");
  }
  Action managerCard(const QString &caption = "ケアマネ") const {
    return card(caption, {Link::CareManager, manager}, "ケアマネが、選択されていません");
  }
};

const QString amounts = salesAmounts + "請求額 仕入額 利益 ",
              amountsOnPaper = salesAmounts + "合計請求額 仕入額 利益額 ";
const QString allKinds = "備考 伝票番号 年 月 件名 完了日 コード 氏名 電話" + amounts + "利益率";
const QString soldKinds = "伝票番号 備考 件名 完了日 コード 氏名 電話 住所" + amounts + "利益率 担当";

List officeSales(const Partner &p) {
  List l = p.list({}, "事　業　者　売　上　一　覧", "担当 " + allKinds);
  if (!p.rows.scope.staff)
    l.buttons = {p.part("レンタル", onlyRentals, opens<TRENTARU_URIAGESISETU>),
        p.part("用品・住宅改修", onlySold, opens<TYOHIN_URIAGESISETUFRM>)};
  l.buttons << p.officeCard();
  l.closeCaption = "終了";
  printAs(l, "事　業　者　売  上  一  覧",
      salesColumns("備考 伝番 件名 年 月 完了日 コード 氏名 担当名" + amountsOnPaper + "利益率"));
  return l;
}

List managerSales(const Partner &p) {
  const bool twin = p.rows.scope.staff.has_value();
  List l = p.list({}, "　ケ　ア　マ　ネ　売　上　一　覧", (twin ? "" : "担当 ") + allKinds);
  if (!twin)
    l.buttons = {p.part("レンタル", onlyRentals, opens<TRENTARU_URIAGEKEAMANEFRM>),
        p.part("用品・住宅", onlySold, opens<TYOHIN_URIAGEKEAMANEFRM>)};
  l.buttons << p.managerCard() << p.officeCard("事業者");
  printAs(l, "ケ ア マ ネ 売 上 一  覧",
      salesColumns("備考 伝番 年 月 件名 完了日 コード 氏名 担当名" + amountsOnPaper + "利益率"));
  return l;
}

Scope firm() { return Scope::handed(Via::Kikan); }
Scope twin() { return firm().ofHandedStaff(); }
}  // namespace

SCREEN(Tsysetu_uri_frm) { return showAnalysis(owner, byOffice(firm())); }
SCREEN(Tsysetu_uri_SYAIN_frm) { return showAnalysis(owner, byOffice(twin())); }
SCREEN(Tkeamane_uri_frm) { return showAnalysis(owner, byCareManager(firm())); }
SCREEN(Tkeamane_uri_SYAIN_frm) { return showAnalysis(owner, byCareManager(twin())); }

SCREEN(TURIAGESISETUFRM) { return showAnalysis(owner, officeSales(Partner::handedOffice())); }
SCREEN(TURIAGESISETU_SYAIN_FRM) { return showAnalysis(owner, officeSales(Partner::handedOffice(twin()))); }
SCREEN(TURIAGEKEAMANE) { return showAnalysis(owner, managerSales(Partner::handedManager())); }
SCREEN(TURIAGEKEAMANE_SYAINFRM) { return showAnalysis(owner, managerSales(Partner::handedManager(twin()))); }

SCREEN(TRENTARU_URIAGESISETU) {
  const Partner p = Partner::handedOffice();
  List l = p.list(onlyRentals, "事 業 者  レ ン タ ル 売  上  一 覧",
      "備考 コード 氏名 ケアマネ名 完了日" + amounts + "国保請求 公費請求 利用者請求 利益率 担当");
  l.buttons = {p.officeCard()};
  printAs(l, "事業者別レンタル売上一覧",
      salesColumns("伝番 備考 氏名 コード 被保険者番号 完了日" + salesAmounts +
                   "請求額 仕入額 利益額 国保請求 公費請求 利用請求 利益率"));
  return showAnalysis(owner, l);
}

SCREEN(TYOHIN_URIAGESISETUFRM) {
  const Partner p = Partner::handedOffice();
  List l = p.list(onlySold, "事　業　者　用　品　販　売・住　宅　改　修　売　上　一　覧", soldKinds);
  l.buttons = {p.officeCard()};
  l.closeCaption = "終了";
  printAs(l, l.title, salesColumns("伝番 件名 完了日 コード 氏名 電話 担当名" + amountsOnPaper + "利益率"));
  return showAnalysis(owner, l);
}

SCREEN(TRENTARU_URIAGEKEAMANEFRM) {
  const Partner p = Partner::handedManager();
  const QString shares = "国保請求 公費請求 利用者請求 利益率";
  List l = p.list(onlyRentals, "　ケ　ア　マ　ネ　売　上　一　覧（レンタル）",
      "備考 担当 コード 氏名 年 月 完了日" + amounts + shares);
  l.buttons = {p.managerCard("ケアマネ情報"), p.officeCard()};
  printAs(l, "ケ　ア　マ　ネ　レ　ン　タ　ル　売　上　一　覧",
      salesColumns("コード 氏名 年月 完了日 担当" + amountsOnPaper + shares));
  return showAnalysis(owner, l);
}

SCREEN(TYOHIN_URIAGEKEAMANEFRM) {
  const Partner p = Partner::handedManager();
  List l = p.list(onlySold, "　ケ　ア　マ　ネ　売　上　一　覧（用品・住改）", soldKinds);
  l.buttons = {p.managerCard(), p.officeCard()};
  printAs(l, "ケ　ア　マ　ネ　用　品　販　売・住　宅　改　修　売　上　一　覧",
      salesColumns("伝番 件名 完了日 コード 氏名 電話 担当" + amountsOnPaper + "利益率"));
  return showAnalysis(owner, l);
}
