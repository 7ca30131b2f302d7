// The screens that correct a month's balances and bills.
// A list collects the corrections; its "閉じる" stores them.
#include "app/carried.h"
#include "app/masters/chosen.h"
#include "app/masters/menu_tools.h"
#include "app/user_searches.h"
#include "app/working_dates.h"
#include "balance_table.h"
#include "claims/monthly/by_hand.h"
#include "codes.h"
#include "customers/doors.h"
#include "doors.h"
#include "lists.h"

using namespace receivables;

namespace {

const QString noUser = "利用者を選択してください。", noReason = "修正理由を入力してください";

QWidget *ofUser(Screen &s, Record &r, const QString &caption, Command open) {
  return s.aside(caption, [&s, &r, open] {
    refuseAny({needs(r, "HON_CODE", noUser)});
    dmdata.dmHON_CODE = r.integer("HON_CODE");
    open(s);
  });
}

QWidget *userBoxes(Screen &s, Record &r, const std::function<void()> &search) {
  QList<QWidget *> all{
      s.captioned("コード", s.fixed(r, "HON_CODE", 8)), s.captioned("氏名", s.fixed(r, "NAME", 24)), nullptr};
  if (search) all.prepend(s.button("①利用者検索", search));
  return s.row(all);
}

void handBack(Screen &s, const Record &r, const QList<Carried> &results) {
  hand(r.row(), results + QList<Carried>{{"HON_CODE", &dmdata.dmHON_CODE}});
  s.accept();
}

// The next month's build carries on what it finds, and would miss the correction.
using Store = void (*)(Transaction &, RowSet &, Month);
bool collect(QWidget *owner, const List &l, Store store, Month month) {
  return listClosedBy(owner, l, [=, opened = Cycle::read()](Listing &s) {
    s.save([&](Transaction &t) {
      Cycle::locked(t).requireNoBuildSince(opened);
      store(t, s.rows, month);
    });
  });
}

// The accounts

const QList<Carried> typedBalance{{"SYAIN", &dmdata.dmSYAIN}, {"SYAIN_CODE", &dmdata.dmSYAINCODE},
    {"YOU_SYUSEI", &dmdata.dmYOU_SYUSEI}, {"REN_RIYOU_SYUSEI", &dmdata.dmRIYOUSA_SEIKYU},
    {"KOKU_SYUSEI", &dmdata.dmKOKU_SYUSEI}, {"KOU_SYUSEI", &dmdata.dmKOU_SYUSEI},
    {"SYUSEI_ZAN", &dmdata.dmSYUSEI_ZAN}, {"SYUSEIRIYU", &dmdata.dmBIKOU}};

Month handedMonth() { return Month(dmdata.dmSENTAKU_DAY1); }

enum class Purpose { Enter, Change, View };

bool balanceDialog(QWidget *owner, const QString &title, Purpose purpose) {
  const Month month = handedMonth();
  const bool entering = purpose == Purpose::Enter, viewing = purpose == Purpose::View;
  Record r("URIKAKE_SYUSEI");
  if (entering) {
    r.start();
    r.set("SYAIN", dmdata.dmKAKU_SYAIN);
    r.set("SYAIN_CODE", dmdata.dmKAKU_SYAIN_CODE);
  } else {
    r.load("select * from URIKAKE_SYUSEI where NO_ID = :NO", {{"NO", dmdata.dmMNO_ID}});
    if (!r.size()) throw Refused("修正内容は、ありません");
  }
  addBalanceRules(r);
  if (purpose == Purpose::Change)
    take(r, 0, typedBalance);  // the list may hold a change that is not stored yet
  Screen s(owner, title);
  const std::function<void()> search = [&] {
    if (!s.show<THONKENMAINSAKUFRM>(&s)) return;
    const Row balance = balanceToCorrect(dmdata.dmHON_CODE, month);
    takeBalance(r, 0, balance);
    for (const BalancePart &p : balanceParts()) r.set(p.corrected, balance[p.stored]);
    s.focus("YOU_SYUSEI");
  };
  const auto close = [&] {
    if (entering)
      refuseAny({
          needs(r, "SYAIN_CODE", "修正者を選択してください"),
          needs(r, "HON_CODE", noUser),
          needs(r, "SYUSEIRIYU", noReason),
      });
    handBack(s, r, typedBalance + QList<Carried>{{"NO_ID", &dmdata.dmMNO_ID}});
  };
  const QString moment =
      display(entering ? month.last() : Month(r.day("FIRSTDAY")).last()) + "日時点売掛残高";
  s.arrange(s.column({
      s.note(moment + (entering ? "　　①修正する利用者を選択、②修正残高を入力、③修正理由を登録" : "")),
      userBoxes(s, r, entering ? search : nullptr),
      balanceTable(s, r, viewing ? "用品・住改" : "用品・住宅",
          {{"前月残", "前月残合計", &BalancePart::carried}, {"売り上げ", "当月売上合計", &BalancePart::sold},
              {"当月入金", "当月入金合計", &BalancePart::paid},
              {"修正前残高", "修正前売掛残高", &BalancePart::before},
              {viewing ? "修正残高" : "②修正残高", "合計売掛残高", &BalancePart::corrected, true}}),
      s.panel("",
          {{viewing ? "修正理由" : "③修正理由", s.box(r, "SYUSEIRIYU", 80)},
              {"修正者", viewing ? s.fixed(r, "SYAIN", 16) : staffBox(s, r, "SYAIN", "SYAIN_CODE")}},
          1),
      s.row({nullptr, ofUser(s, r, "カード", opens<Thenkoufrm>),
          ofUser(s, r, "元帳", opens<TDEIRI_ITIRANN_frm>), s.button("閉じる", close)}),
  }));
  return s.exec() == QDialog::Accepted;
}

void takeBalanceCorrection(RowSet &rows, int row, const Row &balance) {
  takeBalance(rows, row, balance);
  take(rows, row, typedBalance);
}

const QString correctionsOfMonth = " * from URIKAKE_SYUSEI where FIRSTDAY = :FIRST order by HON_CODE";

List balanceCorrections(
    const QString &title, const QString &period, const QString &select, const QString &note) {
  return {.title = title,
      .period = display(handedMonth().last()) + period,
      .rows = select + correctionsOfMonth,
      .with = daysOf(handedMonth()),
      .prepare = addBalanceRules,
      .columns = {{"コード", "HON_CODE", 8}, {"氏名", "NAME", 18}, {"修正理由", "SYUSEIRIYU", 36},
          sumOf("用品･住改", "YOU_SYUSEI", 11), sumOf("レン利用者", "REN_RIYOU_SYUSEI", 11),
          sumOf("国保", "KOKU_SYUSEI", 11), sumOf("公費", "KOU_SYUSEI", 11),
          sumOf("残高合計", "SYUSEI_ZAN", 11)},
      .note = note,
      .table = "URIKAKE_SYUSEI"};
}

// The bills

const QList<Carried> typedBill{{"TEISEI_SYAIN", &dmdata.dmSYAIN}, {"TEISEI_SYAIN_CODE", &dmdata.dmSYAINCODE},
    {"ZAN_GAKU", &dmdata.dmSYUSEI_ZAN}, {"TEISEI_RIYU", &dmdata.dmBIKOU}};
const Carried numberOnBill{"TEISEI_NO", &dmdata.dmMNO_ID};
const QList<Carried> storedBill = typedBill + QList<Carried>{numberOnBill, {"MOTO_ZAN_GAKU", &dmdata.dmZAN},
                                                  {"NYURIXYOKU_DAY", &dmdata.dmNYURIXYOKU_DAY}};

// The same may have been corrected on a record, or written off by now.
QString correctedByRecords(qint64 user) {
  const Yen next = correctedOnNextBill(user);
  if (!next) return {};
  return QString(
      "実績の訂正・損金・値引で、次の請求が%1円%2ます。\n"
      "同じ内容を、ここで訂正する必要はありません。")
      .arg(display(qAbs(next), Look::Amount), next < 0 ? "減り" : "増え");
}

bool hasAnotherReason(Screen &s, const Row &before, const Row &typed) {
  if (!mayHaveAnotherReason(before, typed)) return false;
  const Yen more = before.integer("ZAN_GAKU") - before.integer("MOTO_ZAN_GAKU");
  return !s.asks(QString("この請求は、%1に、次の理由で%2円%3しています。\n理由：%4\n\n"
                         "今回は、その訂正を直しますか。別の理由の訂正を追加しますか。")
                     .arg(display(before["NYURIXYOKU_DAY"]), display(qAbs(more), Look::Amount),
                         more < 0 ? "減ら" : "増や", before.text("TEISEI_RIYU")),
      "前の訂正を直す", "別の訂正を追加");
}

bool billDialog(QWidget *owner, const QString &title, Purpose purpose, Month served) {
  const bool entering = purpose == Purpose::Enter, viewing = purpose == Purpose::View;
  Record r("RIYOU_SEIKYU_TEISEI");
  if (entering) {
    r.start();
    r.set("TEISEI_SYAIN", dmdata.dmKAKU_SYAIN);
    r.set("TEISEI_SYAIN_CODE", dmdata.dmKAKU_SYAIN_CODE);
  } else {
    r.load(
        "select first 1 * from RIYOU_SEIKYU_TEISEI where HON_CODE = :USER and FIRST_DAY = :FIRST"
        " and TEISEI_NO <= :NO order by TEISEI_NO desc",
        daysOf(served) + Parameters{{"USER", dmdata.dmHON_CODE}, {"NO", dmdata.dmMNO_ID}});
    if (!r.size()) throw Refused("期間中に修正は、ありません");
  }
  addBillRules(r);
  if (purpose == Purpose::Change) take(r, 0, storedBill);  // the list may hold what is not stored yet
  const Row before = r.row();
  Screen s(owner, title);
  s.onlyShows = viewing;
  const std::function<void()> search = [&] {
    if (!s.show<THONKENMAINSAKUFRM>(&s)) return;
    takeBill(r, 0, billToCorrect(dmdata.dmHON_CODE, served));
    s.focus("ZAN_GAKU");
    if (const QString corrected = correctedByRecords(dmdata.dmHON_CODE); !corrected.isEmpty())
      s.message(corrected);
  };
  const auto close = [&] {
    refuseAny({needs(r, "HON_CODE", noUser),
        {!r.has("ZAN_GAKU"), "請求額を入力してください。", "ZAN_GAKU"},  // 0 yen is one
        needs(r, "TEISEI_RIYU", noReason)});
    if (purpose == Purpose::Change && hasAnotherReason(s, before, r)) startNext(r, before);
    handBack(s, r, entering ? typedBill : storedBill);
  };
  const auto shown = [&](const QString &column) { return s.fixed(r, column, 11, Look::Amount); };
  const QString corrected = purpose == Purpose::Change ? correctedByRecords(r.integer("HON_CODE")) : "";
  s.arrange(s.column({
      s.note((served + 1).text() + "請求分" +
             (viewing ? "" : "　　①利用者を選択、②請求額を入力、③訂正理由を登録") +
             (corrected.isEmpty() ? "" : "\n" + corrected)),
      userBoxes(s, r, entering ? search : nullptr),
      s.panel("請求",
          {{"前月残", shown("ZEN_ZAN")}, {"当月分請求", shown("SEIKYU_GOUKEI")},
              {"当月入金", shown("NYUKIN_GOUKEI")}, {"②請求額", s.box(r, "ZAN_GAKU", 11, Look::Amount)},
              {"修正前請求額", shown("MOTO_ZAN_GAKU"), 2}, {"③訂正理由", s.box(r, "TEISEI_RIYU", 70), 3},
              {"訂正社員", staffBox(s, r, "TEISEI_SYAIN", "TEISEI_SYAIN_CODE"), 3}},
          3),
      s.row({nullptr, ofUser(s, r, "カード", opens<Thenkoufrm>),
          viewing ? s.closeButton() : s.button("閉じる", close)}),
  }));
  return s.exec() == QDialog::Accepted;
}

const QList<Field> &billColumns() {
  static const QList<Field> all{{"登録日", "NYURIXYOKU_DAY", 10}, {"コード", "HON_CODE", 8},
      {"氏名", "NAME", 18}, {"理由", "TEISEI_RIYU", 40}, {"訂正社員", "TEISEI_SYAIN"},
      {"修正者", "TEISEI_SYAIN"}, amount("修正前", "MOTO_ZAN_GAKU"), amount("残額", "ZAN_GAKU"),
      amount("請求額", "ZAN_GAKU")};
  return all;
}

List billCorrections(const QString &title, Month served, const QString &select = "select") {
  return {.title = title,
      .period = (served + 1).text() + "請求分",
      .rows = select + " * from RIYOU_SEIKYU_TEISEI where FIRST_DAY = :FIRST order by HON_CODE, TEISEI_NO",
      .with = daysOf(served),
      .prepare = addBillRules,
      .columns = fieldsCaptioned(billColumns(), "コード 氏名 理由 訂正社員 修正前 残額"),
      .table = "RIYOU_SEIKYU_TEISEI"};
}

Month billedMonth() { return Month(dmdata.dmTOUGETU_FIRSTDAY); }

}  // namespace

SCREEN(TZANTOU_FRM) { return balanceDialog(owner, "売掛残高修正登録", Purpose::Enter); }
SCREEN(TZANHENFRM) { return balanceDialog(owner, "売掛残高修正変更", Purpose::Change); }
SCREEN(TZANTOU_DENFRM) { return balanceDialog(owner, "売り掛け修正確認", Purpose::View); }

SCREEN(TZANSYUSEI_FRM) {
  const Month month = handedMonth();
  List l = balanceCorrections("売 掛 残 高 訂 正登 録", "時売掛残修正", "select first 0",
      "※訂正登録した場合、必ず閉じるで、終了してください。×で閉じると登録内容は、反映されません。");
  const auto enter = [=](Listing &s) {
    handMonth(month);  // the pickers leave a certification's period there
    if (!s.show<TZANTOU_FRM>(&s)) return;
    if (s.rows.find("NO_ID", dmdata.dmMNO_ID) >= 0) throw Refused(balanceCorrectedAlready);
    const Row balance = correctedBalance(dmdata.dmMNO_ID);
    takeBalanceCorrection(s.rows, s.rows.add(), balance);
  };
  l.buttons = {{"新規登録", enter}};
  return collect(owner, l, storeBalanceCorrections, month);
}

SCREEN(TZANSYUSEI_HENFRM) {
  const Month month = handedMonth();
  List l = balanceCorrections("売 掛 残 高訂正登録内容変更", "日残高", "select",
      "※内容を変更した場合、必ず閉じるで、終了してください。×で閉じると変更内容は、反映されません。");
  l.open = [=](Listing &s, const Row &r) {
    handMonth(month);
    hand(r, typedBalance + QList<Carried>{{"NO_ID", &dmdata.dmMNO_ID}});
    const Row balance = correctedBalance(dmdata.dmMNO_ID);
    if (s.show<TZANHENFRM>(&s)) takeBalanceCorrection(s.rows, s.grid->row(), balance);
  };
  l.searches = {searchByCode(codeNotChosen)};
  return collect(owner, l, storeBalanceCorrections, month);
}

SCREEN(TURI_ZANDAKASYUSEI_ITIRANNFRM) {
  const QList<Field> columns{{"修正日", "NYURIXYOKU_DAY", 10}, {"コード", "HON_CODE", 7},
      {"氏名", "NAME", 16}, {"修正者", "SYAIN"}, amount("用品・住改", "YOU_SYUSEI", 10),
      amount("レン利用者残", "REN_RIYOU_SYUSEI", 12), amount("国保残", "KOKU_SYUSEI", 10),
      amount("公費残", "KOU_SYUSEI"), amount("修正残高", "SYUSEI_ZAN", 10), {"修正理由", "SYUSEIRIYU", 36}};
  const auto open = [](Listing &s, const Row &r) {
    hand(r, {{"HON_CODE", &dmdata.dmHON_CODE}, {"NO_ID", &dmdata.dmMNO_ID}});
    opens<TZANTOU_DENFRM>(s);
  };
  return list(owner,
      {.title = "売掛残高訂正一覧",
          .period = display(handedMonth().last()) + "時売掛残修正",
          .rows = "select" + correctionsOfMonth,
          .with = daysOf(handedMonth()),
          .columns = columns,
          .open = open,
          .buttons = {printing({"売り掛け残高修正一覧", {}, QList<Field>{{"残高日", "FIRSTDAY"}} + columns})},
          .searches = {searchByCode()},
          .note = "詳細を確認する場合は、ダブルクリックしてください。"});
}

SCREEN(TRIYOU_ZAN_TEISEI_TOUROKUFRM) {
  return billDialog(owner, "利用者請求残高修正登録", Purpose::Enter, billedMonth());
}
SCREEN(TRIYOU_ZAN_TEISEI_HEN_FRM) {
  return billDialog(owner, "利用者請求残高訂正変更", Purpose::Change, billedMonth());
}
SCREEN(TRIYOU_ZAN_TEISEI_DEN_FRM) {
  return billDialog(owner, "利用者請求残高訂正確認", Purpose::View, Month(dmdata.dmKIKAN2_DAY1));
}

SCREEN(TRIYOU_SEIKYU_TEISEI_SINKI_FRM) {
  const Month served = billedMonth();
  List l = billCorrections("利用者請求残高修正登録", served, "select first 0");
  const auto enter = [=](Listing &s) {
    dmdata.dmTOUGETU_FIRSTDAY = served.first();
    if (!s.show<TRIYOU_ZAN_TEISEI_TOUROKUFRM>(&s)) return;
    if (s.rows.find("HON_CODE", dmdata.dmHON_CODE) >= 0) throw Refused(billCorrectedAlready);
    const Row bill = billToCorrect(dmdata.dmHON_CODE, served);
    const int row = s.rows.add();
    takeBill(s.rows, row, bill);
    take(s.rows, row, typedBill);
  };
  l.buttons = {{"新規登録", enter}};
  return collect(owner, l, storeBillCorrections, served);
}

SCREEN(TRIYOU_SEIKYU_TEISEI_HENKOU_FRM) {
  const Month served = billedMonth();
  List l = billCorrections("利用者請求残高訂正変更", served);
  l.open = [=](Listing &s, const Row &r) {
    const auto isLater = [&](const Row &other) {
      return other["HON_CODE"] == r["HON_CODE"] && other.integer("TEISEI_NO") > r.integer("TEISEI_NO");
    };
    if (std::ranges::any_of(s.rows.all(), isLater))
      throw Refused("この後に、別の訂正があります。最後の訂正を変更してください。");
    dmdata.dmTOUGETU_FIRSTDAY = served.first();
    hand(r, storedBill + QList<Carried>{{"HON_CODE", &dmdata.dmHON_CODE}});
    if (!s.show<TRIYOU_ZAN_TEISEI_HEN_FRM>(&s)) return;
    const bool another = dmdata.dmMNO_ID != r.integer("TEISEI_NO");
    const int row = another ? s.rows.add() : s.grid->row();
    if (another) takeBill(s.rows, row, r);
    take(s.rows, row, storedBill);
    s.rows.set(row, "NYURIXYOKU_DAY", Clock::today());
  };
  l.searches = {searchByCode()};
  return collect(owner, l, storeBillCorrections, served);
}

SCREEN(TRIYOU_SEIKYU_TEISEI_DEN_FRM) {
  List l = billCorrections("利用者請求残高訂正変更確認", Month(dmdata.dmKIKAN2_DAY1));
  l.table.clear();
  l.columns = fieldsCaptioned(billColumns(), "登録日 コード 氏名 理由 訂正社員 修正前 請求額");
  l.open = [](Listing &s, const Row &r) {
    hand(r, {{"HON_CODE", &dmdata.dmHON_CODE}, {"FIRST_DAY", &dmdata.dmKIKAN2_DAY1}, numberOnBill});
    opens<TRIYOU_ZAN_TEISEI_DEN_FRM>(s);
  };
  l.buttons = {printing({"利用者請求残高訂正一覧", l.period,
      fieldsCaptioned(billColumns(), "登録日 コード 氏名 請求額 修正前 修正者 理由"), A4})};
  l.searches = {searchByCode()};
  return list(owner, l);
}

SCREEN(TRIYOU_SEIKYU_ZANTEI_MENU) {
  const Month served = billedMonth();
  const MenuBoxes current{.give = [=, opened = Cycle::read()] {
    Cycle::read().requireNoBuildSince(opened);
    return Parameters{{"SERVED", dmdata.dmTOUGETU_FIRSTDAY = served.first()}};
  }};
  const MonthBoxes past(served + 1, [](Month m) {
    dmdata.dmFU_NEN = m.year;
    dmdata.dmFU_TUKI = m.month;
  });
  const MenuBoxes before{.give = [=] {
    return Parameters{{"SERVED", dmdata.dmKIKAN2_DAY1 = (past.month() - 1).first()}};
  }};
  const auto ifCorrected = [](const QList<MenuBoxes> &month, Command open) {
    return ifAny(
        month, {"RIYOU_SEIKYU_TEISEI where FIRST_DAY = :SERVED"}, "期間中に修正は、ありません", open);
  };
  const MenuGroup now{"当月請求変更",
      {{"新規登録", given({current}, opens<TRIYOU_SEIKYU_TEISEI_SINKI_FRM>)},
          {"登録変更", ifCorrected({current}, opens<TRIYOU_SEIKYU_TEISEI_HENKOU_FRM>)}},
      (served + 1).text() + "請求分"};
  const MenuGroup earlier{"過去の訂正",
      {{"請求月", past,
          {{"過去訂正検索", ifCorrected({past, before}, opens<TRIYOU_SEIKYU_TEISEI_DEN_FRM>)}}}},
      "※利用者請求残訂正は、会計の売り掛け残高訂正とリンクは、しません。"};
  return menu(
      owner, {.title = "利用者請求残高訂正", .heading = menuHeading(), .pages = {{"", {now, earlier}}}});
}
