// Lists of vouchers: the backlog, new rentals, what is being
// made, what was sold; and their sums by staff member.
#include "vouchers.h"

#include "analytics/menus/chosen_month.h"
#include "app/masters/chosen.h"
#include "app/masters/menu_tools.h"
#include "app/user_searches.h"
#include "purchasing/doors.h"
#include "purchasing/inspection/purchase_lists.h"
#include "rental/delivery/doors.h"
#include "rental/vouchers/doors.h"
#include "vouchers/codes.h"

// Of a voucher's header, beside its amounts
static const QString listed =
    "DEN_NO, KENMEI_F, NYURIXYOKU_DAY, KANRIXYOU_DAY, AKA_KURO_F, MITUMORI_F, NOUHIN_F, HON_CODE,"
    " KAIGOHOKEN_NO, NAME, FURIGANA, ADDRESS, GM_HO_SIKIXYUGAKU, RIYOU_GOUKEI, GM_RIEKISA, SAGAKU_RIYU,"
    " SYAIN, SYSETU_CODE, SYSSETU_NME, KEAMANENAME";

namespace analytics {

Wanted insuredVouchers(const Scope &scope, qint64 KENMEI_F) {
  return {"DEN_KANRYOU where KENMEI_F + 0 = :KIND and HOKEN_F = :INSURED and " + scope.in("KANRIXYOU_DAY"),
      scope.with({{"KIND", KENMEI_F}, {"INSURED", Cover::Insured}})};
}

Wanted profitShortfalls(const Scope &scope) {  // a red voucher takes its source's back
  return {
      "DEN_KANRYOU where KENMEI_F + 0 = :WORKS and iif(AKA_KURO_F = :RED, -GM_RIEKISA, GM_RIEKISA) < 0 and " +
          scope.in("KANRIXYOU_DAY"),
      scope.with()};
}

Wanted newRentals(const Scope &scope) {
  return {"DEN_KANRYOU where KENMEI_F + 0 = :RENTAL and " + scope.in("KANRIXYOU_DAY"), scope.with()};
}

Wanted vouchersBeingMade(std::optional<qint64> staff) {
  const Scope scope = Scope::thisMonth().of(staff);
  return {
      "DEN_MAIN where KENMEI_F in (:SALE, :WORKS) and MITUMORI_F = :MADE"
      " and (KANRIXYOU_DAY >= :FIRST or KANRIXYOU_DAY is null)" +
          scope.theirs(),
      scope.with()};
}

Wanted backlog(std::optional<qint64> staff, QDate dueBy) {
  const Scope scope{{}, dueBy, staff};
  const QString orders = dueBy.isValid() ? ordersDue("M.SYAINCODE, M.GM_SEIKYUGAKU, " + listed) : openOrders;
  return {orders + " where 1 = 1" + scope.theirs(), scope.with({{"DAY", Scope::thisMonth().last}})};
}

Command ifBacklog(std::optional<qint64> staff, QDate dueBy, Command open) {
  return [=](Screen &s) {
    needRows(backlog(staff, dueBy), "受注残が、ありません");
    Scope{}.of(staff).handStaff();
    dmdata.dmFIRSTDAY = dueBy;
    open(s);
  };
}

Tally tally(Transaction &t, const Wanted &w, const QString &condition) {
  return tally(t.row(
      "select count(*) KEN, sum(GM_URIAGEGOUKEI) URI, sum(GM_SOURIEKIGAKU) RI from " + w.rows + condition,
      w.with));
}

}  // namespace analytics

using namespace analytics;

namespace {
QList<Field> columns(const QString &captions) {
  const Catalogue all{{
      oneOf({"件名", "KENMEI_F", 8}, businessNames()),
      {"伝票番号", "DEN_NO", 7},
      {"入力日", "NYURIXYOKU_DAY", 10},
      {"完了日|完了予定日|納品予定日|納品完了日", "KANRIXYOU_DAY", 10},
      oneOf({"備考", "AKA_KURO_F", 4}, colourNames()),
      oneOf({"発注", "MITUMORI_F", 6},
          {{Stage::Ordered, "発注済"}, {Stage::Cancelled, "取消"}, {Stage::Made, ""}}),
      {"納品", "DELIVERED", 6},
      {"コード", "HON_CODE", 6},
      {"被保険者番号", "KAIGOHOKEN_NO", 11},
      {"利用者名|氏名", "NAME", 14},
      {"振り仮名", "FURIGANA", 16},
      {"住所", "ADDRESS", 26},
      sumOf("売上|売上合計|売上額", "GM_URIAGEGOUKEI", 9),
      sumOf("利益|利益合計|利益額", "GM_SOURIEKIGAKU", 9),
      sumOf("請求|請求合計", "GM_SEIKYUGAKU", 9),
      sumOf("保険支給額", "GM_HO_SIKIXYUGAKU", 9),
      sumOf("利用者負担額", "RIYOU_GOUKEI", 9),
      sumOf("利益差額", "GM_RIEKISA", 9),
      {"差額理由", "SAGAKU_RIYU", 30},
      {"担当", "SYAIN", 10},
      {"事業所|事業者名", "SYSSETU_NME", 24},
      {"ケアマネ名", "KEAMANENAME", 12},
  }};
  return all(captions);
}

List vouchers(const QString &title, const QString &heading, const Wanted &w, const QString &captions,
    const QString &order = "KANRIXYOU_DAY",
    const QString &amounts = "GM_URIAGEGOUKEI, GM_SOURIEKIGAKU, GM_SEIKYUGAKU") {
  return {
      .title = title,
      .period = heading,
      .rows = QString("select %1, %2 from %3 order by %4, DEN_NO").arg(listed, amounts, w.rows, order),
      .with = w.with,
      .columns = columns(captions),
      .open = openVoucher,
      .allCaption = "全体表示",
  };
}

QString summedByStaff(const Wanted &w) {
  return QString("select coalesce(SYAINCODE, 0) STAFF, %1 from %2 group by 1")
      .arg(sumsByKind("GM_URIAGEGOUKEI", "GM_SOURIEKIGAKU"), w.rows);
}

const QList<Field> staffColumn{{"担当", "SYAIN", 14}};

// Of each kind the count, the sales and the profit
QList<Field> figures(const QStringList &kinds, const QString &captions) {
  QList<Field> all;
  for (const QString &kind : kinds)
    all << countOf({}, kind + "KEN") << sumOf({}, kind + "URI") << sumOf({}, kind + "RI");
  return captioned(all, captions);
}

// The backlog

QString dueHeading(QDate day) { return day.isValid() ? "納品完了日" + display(day) + "日まで" : QString(); }

List backlogList(const QString &title, const QString &onPaper, std::optional<qint64> staff, QDate dueBy) {
  const QString who = " コード 被保険者番号 利用者名 住所 売上 利益";
  const QString heading = (dueHeading(dueBy) + "　　" + Scope{}.of(staff).heading()).trimmed();
  List l = vouchers(title, heading, backlog(staff, dueBy),
      QString("件名 伝票番号 入力日 ") + (staff && dueBy.isNull() ? "納品完了日 備考" : "納品予定日") + who +
          (staff ? " 事業者名" : " 担当 事業者名"),
      !staff && dueBy.isValid() ? "NYURIXYOKU_DAY" : "KANRIXYOU_DAY");
  l.searches = kindButtons();
  printAs(l, onPaper, columns("件名 伝票番号 入力日 納品完了日 備考" + who + " 担当"));
  if (dueBy.isValid()) return l;
  l.above = [day = DayBox(Month::current().last(), dmdata.dmFIRSTDAY), staff](Listing &s) {
    const auto open = [day, staff, &s] {
      day.give();
      Scope{}.of(staff).handStaff();
      if (staff)
        s.show<TJIXYUTIXYUZAN_RISTOSYAINKIKANFRM>(&s);
      else
        s.show<TJIXYUTIXYUZAN_RISTKIKANFRM>(&s);
    };
    QWidget *box = s.captioned("納品完了日", day.make(s));
    return s.row({box, s.button("完了日まで", open), nullptr});
  };
  return l;
}

const QList<Field> backlogFigures = figures({"REN", "YOU", "JIXYU", "GOU"},
    "レン件数 レンタル売上 レンタル利益 用品件数 用品売上 用品利益 "
    "住改件数 住改売上 住改利益 合計件数 合計売上 合計利益");

List backlogByStaff(const QString &grouped, const Parameters &with, QDate dueBy = {}) {
  List l{
      .title = QString("担 当 者 別 受 注 残 集 計") + (dueBy.isValid() ? "（期間）" : ""),
      .period = dueHeading(dueBy),
      .rows = byStaff(grouped),
      .with = with,
      .columns = staffColumn + backlogFigures,
      .open =
          [dueBy](Listing &s, const Row &r) {
            if (!r.integer("GOUKEN")) throw Refused("受注算は、ありません");
            handStaff(r.integer("STAFF"));
            dmdata.dmFIRSTDAY = dueBy;
            if (dueBy.isValid())
              s.show<TJIXYUTIXYUZAN_RISTOSYAINKIKANFRM>(&s);
            else
              s.show<TJIXYUTIXYUZAN_RISTOSYAINFRM>(&s);
          },
      .buttons = {{"メール送信", mailAnybody}},
  };
  printAs(l, "担　当　者　別　受　注　残　集　計",
      recaptioned(l.columns, {{"SYAIN", "担当名"}, {"RENKEN", "レンタル件数"}}));
  return l;
}

// What one staff member sold

bool saleHanded() { return dmdata.dmKENMEI_F == Business::Sale; }

List soldByStaff(List l) {
  l.nothing = saleHanded() ? "用品売上は、ありません" : "住宅改修売上は、ありません";
  Search office = searchByOffice();
  office.missing = "事業者氏名が、選択されていません";
  l.searches = {searchByCode(codeNotChosen), searchByInsuredNumber("KAIGOHOKEN_NO"), office};
  return l;
}

// A voucher that a red one took back is among them: its sales row stays, and the two cancel out.
Wanted completedOfKind(const Scope &scope) {
  return {"DEN_KANRYOU M where KENMEI_F + 0 = :KIND and " + scope.in("KANRIXYOU_DAY"),
      scope.with({{"KIND", dmdata.dmKENMEI_F}})};
}

List shortfalls(const Scope &scope) {
  List l = vouchers("住宅改利益差額一覧", scope.heading(), profitShortfalls(scope),
      "伝票番号 コード 氏名 住所 完了日 利益差額 差額理由 担当");
  l.columns[5].look = Look::Amount;
  l.sums = {{"利益差額合計", "GM_RIEKISA"}};
  l.closeCaption = "終了";
  printAs(l, "住宅改修利益差額集計", columns("伝票番号 コード 氏名 住所 完了日 担当 差額理由 利益差額"), A4);
  return l;
}
}  // namespace

SCREEN(TJIXYUTIXYUZAN_RISTOFRM) {
  return showAnalysis(owner, backlogList("受　注　残　リ　ス　ト", "受　注　算　リ　ス　ト", {}, {}));
}
SCREEN(TJIXYUTIXYUZAN_RISTKIKANFRM) {
  return showAnalysis(
      owner, backlogList("受注残リスト（期間）", "受　注　算　リ　ス　ト（期間）", {}, dmdata.dmFIRSTDAY));
}
SCREEN(TJIXYUTIXYUZAN_RISTOSYAINFRM) {
  return showAnalysis(owner, backlogList("受　注　残　リ　ス　ト（全受注残）",
                                 "受　注　算　リ　ス　ト（担当）", dmdata.dmSYAINCODE, {}));
}
SCREEN(TJIXYUTIXYUZAN_RISTOSYAINKIKANFRM) {
  return showAnalysis(
      owner, backlogList("受　注　残　リ　ス　ト（月末まで）", "受　注　算　リ　ス　ト（担当・期間）",
                 dmdata.dmSYAINCODE, dmdata.dmFIRSTDAY));
}

SCREEN(TJIXYUTIXYUUZAN_SYUKEIKIKIKANFRM) {
  const QDate dueBy = dmdata.dmFIRSTDAY;
  const Wanted due = backlog({}, dueBy);
  List l = backlogByStaff(summedByStaff(due), due.with, dueBy);
  l.buttons.prepend({"受注残リスト確認", ifBacklog({}, dueBy, opens<TJIXYUTIXYUZAN_RISTKIKANFRM>)});
  return showAnalysis(owner, l);
}

SCREEN(TJIXYUTIXYUUZAN_SYUKEIKIKIKANFRM2) {
  const Wanted all = backlog({});
  List l = backlogByStaff(summedByStaff(all), all.with);
  l.buttons.prepend({"全受注残リスト確認", opens<TJIXYUTIXYUZAN_RISTOFRM>});
  return showAnalysis(owner, l);
}

SCREEN(TJIXYUTIXYUUZAN_SYUKEIFRM) {
  const Wanted undelivered{"DEN_MAIN where MITUMORI_F = :ORDERED and NOUHIN_F <> :ISSUED",
      Scope{}.with({{"ISSUED", DeliveryNote::Issued}})};
  QStringList columns, zeros, sums;
  for (const Field &f : backlogFigures) {
    columns << f.name;
    zeros << "0";
    sums << QString("sum(%1) %1").arg(f.name);
  }
  // Everybody has a row. Joined to the staff, the vouchers would be summed up anew for each.
  const QString rows =
      QString(R"(
          select STAFF, %1
          from (
            select STAFF, %2 from (%3)
            union all
            select SYAINCODE, %4 from SYAIN_ZAISYOKU)
          where STAFF in (select SYAINCODE from SYAIN_ZAISYOKU)
          group by 1)")
          .arg(sums.join(", "), columns.join(", "), summedByStaff(undelivered), zeros.join(", "));
  return showAnalysis(owner, backlogByStaff(rows, undelivered.with));
}

// New rentals

SCREEN(Trentaru_SINKI_UTIWAKEFRM) {
  const Wanted term = newRentals(Scope::thisTerm());
  return showAnalysis(owner,
      {
          .title = "レンタル新規発生内訳",
          .period = "※臨時伝票作成分及び前月レンタル商品追加分は、カウントされません。",
          .rows = byStaff(QString(R"(
              select STAFF, sum(NOW_) TKEN, sum(NOW_ * URI) TURI, sum(NOW_ * RI) TRI, count(*) RKEN,
                sum(URI) RURI, sum(RI) RRI
              from (
                select coalesce(SYAINCODE, 0) STAFF, iif(KANRIXYOU_DAY >= :MONTH, 1, 0) NOW_,
                  GM_URIAGEGOUKEI URI, GM_SOURIEKIGAKU RI
                from %1)
              group by 1)")
                              .arg(term.rows)),
          .with = term.with + Parameters{{"MONTH", Scope::thisMonth().first}},
          .columns =
              staffColumn + figures({"T", "R"}, "当月件数 当月売上 当月利益 累計件数 累計売上 累計利益"),
          .open = forRowsStaff(opens<TTUKI_TOUKI_KAKUNIN>),
          .note = "※ダブルクリックで、内訳確認",
      });
}

SCREEN(TTUKI_TOUKI_KAKUNIN) {
  const Scope member = Scope{}.ofHandedStaff();
  const auto since = [member](const Scope &period) -> Command {
    return [=](Screen &s) {
      member.handStaff();
      dmdata.dmFIRSTDAY = period.first;
      s.show<Trentaru_SINKI_ITIRAN_frm>(&s);
    };
  };
  const MenuGroup periods{
      "期間", {{"当月新規", since(Scope::thisMonth())}, {"当期新規", since(Scope::thisTerm())}}};
  return menu(
      owner, {.title = "レンタル新規作成期間選択", .heading = member.heading(), .pages = {{{}, {periods}}}});
}

SCREEN(Trentaru_SINKI_ITIRAN_frm) {
  const Scope scope{dmdata.dmFIRSTDAY, Scope::thisMonth().last, dmdata.dmSYAINCODE};
  List l = vouchers("レンタル新規発生分伝票一覧", scope.heading(), newRentals(scope),
      "伝票番号 完了日 コード 被保険者番号 氏名 振り仮名 売上額 利益額");
  l.open = [](Listing &s, const Row &r) {
    dmdata.dmDEN_NO = r.integer("DEN_NO");
    if (!s.show<TKEIYAKUDENWA>(&s)) return;
    dmdata.dmDEN_NO = r.integer("DEN_NO");
    s.show<TKEIYAKU_INFRM>(&s);
  };
  return showAnalysis(owner, l);
}

// Sales and renovations

SCREEN(TYOUHIN_JIXYUKAI_SAKU_FRM) {
  const Wanted made = vouchersBeingMade({});
  return showAnalysis(owner,
      {
          .title = "用品販売・住宅改修発注前伝票作成",
          .rows = byStaff(summedByStaff(made)),
          .with = made.with,
          .columns = staffColumn +
                     figures({"YOU", "JIXYU", "GOU"},
                         "用品件数 用品売上げ 用品利益 住改件 住改売上 住改利益 合計件 合計売上 合計利益"),
          .open = forRowsStaff(opens<TYOUHIN_JIXYUKAI_SAKU_ITIFRM>),
      });
}

SCREEN(TYOUHIN_JIXYUKAI_SAKU_ITIFRM) {
  return showAnalysis(owner, vouchers("用品販売・住宅改修作成中一覧", Scope{}.ofHandedStaff().heading(),
                                 vouchersBeingMade(dmdata.dmSYAINCODE),
                                 "件名 伝票番号 コード 氏名 振り仮名 入力日 完了予定日 売上合計 利益合計"));
}

SCREEN(TyouJIXYUURISYAINFRM) {
  const Scope scope = Scope::handed(Via::Sentaku).ofHandedStaff();
  return showAnalysis(owner,
      soldByStaff(vouchers(saleHanded() ? "用　品　販　売　売　上　一　覧" : "住　宅　改　修　売　上　一　覧",
          scope.heading("期間選択"), completedOfKind(scope),
          "伝票番号 完了日 備考 発注 コード 被保険者番号 利用者名 振り仮名 売上合計 請求合計 利益合計 事業所 "
          "ケアマネ名")));
}

SCREEN(TdenzenitiranSYAINfrm) {
  const Scope scope{dmdata.dmSENTAKU_DAY1, Scope::thisMonth().last, dmdata.dmSYAINCODE};
  const QString ofLines = "(select sum(%1) from DEN_SUB L where L.DEN_NO = M.DEN_NO) %2";
  List l = vouchers(saleHanded() ? "用品販売伝票一覧" : "住宅改修伝票一覧", scope.heading("期間選択"),
      completedOfKind(scope),
      "伝票番号 完了日 備考 発注 納品 コード 被保険者番号 利用者名 振り仮名 売上 利益 請求 担当 事業所 "
      "ケアマネ名",
      "KANRIXYOU_DAY",
      ofLines.arg("M_KINGAKU", "GM_URIAGEGOUKEI,") + ofLines.arg("M_RIEKI", "GM_SOURIEKIGAKU,") +
          ofLines.arg("M_SEIKYU", "GM_SEIKYUGAKU"));
  l.prepare = [done = QString(saleHanded() ? "納品済" : "完了済")](RowSet &rows) {
    rows.compute("DELIVERED", Kind::Text,
        [done](const Row &r) { return r.integer("NOUHIN_F") == DeliveryNote::Issued ? done : QString(); });
  };
  return showAnalysis(owner, soldByStaff(l));
}

SCREEN(TyouJIXYUURHOKENTEKI) {
  const Scope scope = Scope::handed(Via::Kikan);
  List l = vouchers(saleHanded() ? "用 品 保 険 適 用 売 上 一 覧" : "住 改 保 険 適 用 売 上 一覧",
      scope.heading("期間選択"), insuredVouchers(scope, dmdata.dmKENMEI_F),
      "伝票番号 完了日 備考 コード 被保険者番号 利用者名 売上合計 利益合計 保険支給額 利用者負担額 請求合計 "
      "事業所 "
      "担当");
  l.searches = {searchByCode(codeNotChosen), searchByInsuredNumber("KAIGOHOKEN_NO")};
  return showAnalysis(owner, l);
}

// Where the profit came out otherwise

SCREEN(TRIEKI_SAGAKU_FRM) { return showAnalysis(owner, shortfalls(Scope::handed(Via::Sentaku))); }
SCREEN(TRIEKI_SAGAKU_TAN_FRM) {
  return showAnalysis(owner, shortfalls(Scope::handed(Via::Sentaku).ofHandedStaff()));
}

SCREEN(TSIIRE_SAGAKU_FRM) {
  const Scope scope = Scope::handed(Via::Kikan);
  const PickedBox member = staffChoice("担当が、選択されていません");
  List l = costDifferences(scope.first, scope.last);
  l.above = [=](Listing &s) {
    QWidget *box = member.make(s);
    return s.row({box,
        s.button("担当",
            [=, &s] {
              member.give();
              scope.hand(Via::Kikan);
              s.show<TSIIRE_SAGAKU_TANFRM>(&s);
            }),
        nullptr});
  };
  return list(owner, l);
}
