// The cards of the monitor and the dashboard. Each figure
// comes from the query of the list that its button opens.
#include "overview.h"

#include "activity/prospects/prospect.h"
#include "analytics/lists/vouchers.h"
#include "analytics/progress/day_sales.h"
#include "app/masters/menu_tools.h"
#include "platform/forms/messages.h"
#include "platform/forms/progress_window.h"
#include "purchasing/codes.h"
#include "purchasing/doors.h"
#include "purchasing/inspection/purchase_lists.h"
#include "rental/delivery/doors.h"

namespace analytics {

static QList<Shown> figuresOf(const Tally &n) { return {n.count, n.sales, n.profit}; }
static const QString tallyHeads = "件数 売上 利益";

Overview::Overview(QWidget *owner, const QString &title, std::optional<qint64> staff, QDate dayShown)
    : Screen(owner, title),
      staff(staff),
      month(Scope::thisMonth().of(staff)),
      term(Scope::thisTerm().of(staff)),
      day(dayShown),
      askedDay(dayShown, dmdata.dmSENTAKU_DAY1),
      monitoringDays(lastDays(7, into(dmdata.dmKIKAN_DAY2, dmdata.dmFIRSTDAY))) {}

bool Overview::read(const std::function<void(Transaction &)> &first) try {
  Transaction t;
  const auto cost = [&](const Scope &scope) {
    return t.integer("select sum(M_SIIRESAGAKU) from SIIRE_KENSYU_ZUMI where " + costsOtherwise + " and " +
                         scope.in("FIRST_DAY", "SYAIN_CODE"),
        scope.with({{"FOUND", PurchaseMark::Set}}));
  };
  const QList<std::function<void()>> steps{
      [&] { first(t); },
      [&] { ofDay = salesOfDay(t, day, staff); },
      [&] {
        rentedInMonth = tally(t, analytics::newRentals(month));
        rentedInTerm = tally(t, analytics::newRentals(term));
      },
      [&] { salesMade = tally(t, vouchersBeingMade(staff), " and KENMEI_F = :SALE"); },
      [&] { worksMade = tally(t, vouchersBeingMade(staff), " and KENMEI_F = :WORKS"); },
      [&] {
        inspection = inspections(t, staff);
        monitored = monitoringReports(t);
        overdue = overduePickups(t);
      },
      [&] {
        cards = {cardsOf(t, month), cardsOf(t, term)};
        if (staff) heldOnes = heldCards(t, staff);
      },
      [&] { readProspects(t); },
      [&] { deficiency = deficiencies(t, Month::current(), staff.value_or(0)); },
      [&] {
        costOfMonth = cost(month);
        costOfTerm = staff ? cost(term) : 0;
      },
  };
  const ProgressWindow window(parentWidget(), "処理中");
  for (int i = 0; i < steps.size(); ++i) {
    steps[i]();
    known << i;
    window.progress(i + 1, int(steps.size()));
  }
  t.commit();
  return true;
} catch (const std::exception &e) {
  tellFailure(parentWidget(), windowTitle(), e.what(), "エラーが、発生しました");
  return false;
}

Figures Overview::ifRead(Part part, Figures f) const {
  if (!known.contains(part))
    for (BoardLine &line : f.lines) line.figures.fill({});
  return f;
}

void Overview::needSome(Part part, bool some, const QString &none) const {
  if (known.contains(part) && !some) throw Refused(none);
}

void Overview::readProspects(Transaction &t) {
  const Prospects open{.staff = staff.value_or(0), .from = month.first};
  for (const Row &r :
      t.rows("select minvalue(datediff(month, cast(:FIRST as date), MIKOMI_KIGEN), 2) AHEAD, count(*) KEN,"
             " sum(MIKOMI_GAKU) URI, 0 RI from " +
                 open.rows() + " group by 1",
          open.with()))
    expected[r.integer("AHEAD")] = tally(r);
}

qint64 Overview::overduePickups(Transaction &t) const {
  return t.integer(
      "select count(*) from HIKIAGE_MATI where HIKIAGE_YODAY < :TODAY" + month.theirs("SYAIN_CODE"),
      month.with());
}

qint64 Overview::monitoringReports(Transaction &t) const {
  return t.integer("select count(*) from MONITARING_MASTER where " + month.in("NYURIXYOKU_DAY", "SYAIN_CODE"),
      monitoringDays.give() + Parameters{{"STAFF", staff.value_or(0)}});
}

QPushButton *Overview::command(const QString &caption, Command open) {
  return button(caption, [this, open] { open(*this); });
}

Command Overview::theirs(Command open) const {
  return [staff = staff, open](Screen &s) {
    if (staff) focusStaff(*staff);
    open(s);
  };
}

Command Overview::costDifferences(const Scope &scope) {
  return [=](Screen &s) { scope.open<TSIIRE_SAGAKU_FRM, TSIIRE_SAGAKU_TANFRM>(s, Via::Kikan); };
}

QWidget *Overview::headlines(const Standing &s, QWidget *beside) {
  const Figure target = s.target.total, actual = s.month.total, due = s.due.total;
  if (!known.contains(First)) return evenly(*this, {beside});
  return evenly(*this,
      {headline(*this, "売上合計", "売上目標 売上合計 月末確定額 裏付売合計", target.sales, actual.sales,
           due.sales),
          headline(*this, "利益合計", "利益目標 利益合計 月末確定額 裏付利益合計", target.profit,
              actual.profit, due.profit),
          beside},
      {1, 1});
}

QWidget *Overview::backlogNotes() {
  return footnote(*this,
      "※受注残リストで、売上漏れチェックを行なってください。"
      "　※確定売上・利益とは、発注は、されているが、納品もしくは、完了が、されていない状態です。");
}

QWidget *Overview::daysSales(const QString &title) {
  auto *board = new Board(this);
  auto *shown = new QLabel(this);
  const auto draw = [=, this] {
    shown->setText(display(day));
    board->show(ifRead(OfDay, {tallyHeads, {{{}, figuresOf(ofDay)}}}));
  };
  const auto choose = [=, this] {
    askedDay.give();
    Transaction t;
    ofDay = salesOfDay(t, day = askedDay.typed->day("DAY"), staff);
    known << OfDay;
    draw();
  };
  const Command open = [this](Screen &s) {
    needSome(OfDay, ofDay.count, "売上は、ありません。");
    Scope{day, day, staff}.open<THONJITU_ITIRANFRM, THONJITU_ITIRANSYAINFRM>(s, Via::Sentaku);
  };
  draw();
  auto *box = static_cast<QLineEdit *>(askedDay.make(*this));
  onEnter(box, choose);
  return card(*this, title,
      {shown, board, row({box, smallButton(*this, {"日付指定", [=](Screen &) { choose(); }}), nullptr})},
      {{title, open}});
}

QWidget *Overview::newRentals(const QString &title, const QList<MenuButton> &buttons, const QString &remark) {
  auto *board = new Board(this,
      ifRead(Rented, {tallyHeads, {{"当月", figuresOf(rentedInMonth)}, {"当期", figuresOf(rentedInTerm)}}}));
  return card(*this, title, {board, footnote(*this, remark)}, buttons);
}

QWidget *Overview::beingMade(const QString &title, Command open) {
  const Tally both{salesMade + worksMade, salesMade.count + worksMade.count};
  return card(*this, title,
      {new Board(
          this, ifRead(Built, {tallyHeads, {{"用品", figuresOf(salesMade)}, {"住改", figuresOf(worksMade)},
                                               {"合計", figuresOf(both), Tone::Sum}}}))},
      {{"内訳", theirs(open)}});
}

QWidget *Overview::newCards(
    const QString &title, const QString &termCaption, const QList<MenuButton> &buttons) {
  const auto line = [](const QString &caption, const CardCount &n) {
    return BoardLine{caption, {n.target, n.net(), rate(n.net(), n.target)}};
  };
  QList<QWidget *> body{new Board(this,
      ifRead(Created,
          {"目標 作成 進捗率", {line("月間", cards.month.all()), line(termCaption, cards.term.all())}}))};
  body << (staff ? new Board(this, ifRead(Created, heldOnes))
                 : footnote(*this, "利用者+事業者+ケアマネカード"));
  return card(*this, title, body, buttons);
}

QWidget *Overview::prospects(const QList<MenuButton> &buttons) {
  const QStringList months{"当月", "翌月", "翌月以降"};
  Figures stock{"件数 見込額", {}};
  Tally all;
  for (int i = 0; i < months.size(); ++i) {
    stock.lines << BoardLine{months[i], {expected[i].count, expected[i].sales}};
    all = {all + expected[i], all.count + expected[i].count};
  }
  stock.lines << BoardLine{"合計", {all.count, all.sales}, Tone::Sum};
  return card(*this, "見込ストック", {new Board(this, ifRead(Hoped, stock))}, buttons);
}

Command Overview::ifProspects(Command open) const {
  return [=, this](Screen &s) {
    needSome(Hoped, std::ranges::any_of(expected, &Tally::count), "見込情報は、ありません");
    open(s);
  };
}

QWidget *Overview::inspected(const QString &details) {
  auto *count = new QLabel(this);
  const auto draw = [=, this] {
    count->setText(known.contains(Inspected) ? QString("%1件").arg(monitored) : QString());
  };
  const auto recount = [=, this] {
    Transaction t;
    monitored = monitoringReports(t);
    known << Inspected;
    draw();
  };
  const Command reports = [=, this](Screen &s) {
    recount();
    if (!monitored) throw Refused("期間中のモニタリングは、ありません");
    if (staff)
      s.show<TMONITARING_KEN_SYAIFRM>(&s);
    else
      s.show<TMONITARING_KEN_FRM>(&s);
  };
  draw();
  QWidget *days = monitoringDays.make(*this);
  return card(*this, "レンタル点検進捗",
      {new Board(this, ifRead(Inspected, inspection.figures())),
          row({footnote(*this, "モニタリング"), days,
              smallButton(*this, {"期間", [=](Screen &) { recount(); }}), nullptr, count})},
      {{details, [this](Screen &s) { openInspections(s, staff); }}, {"モニタリング確認", theirs(reports)}});
}

QWidget *Overview::pickups(const QString &title, const QString &caption, Command open) {
  auto *board = new Board(this);
  const auto draw = [=, this] { board->show(ifRead(Inspected, {{}, {{"引上日超過", {waiting(overdue)}}}})); };
  draw();
  return card(*this, title, {board},
      {{caption, theirs([=, this](Screen &s) {
          needRows({"HIKIAGE_MATI where 1 = 1" + month.theirs("SYAIN_CODE"), month.with()},
              "担当者の引上処理予定は、ありません");
          open(s);
          Transaction t;
          overdue = overduePickups(t);
          known << Inspected;
          draw();
        })}});
}

QWidget *Overview::collections(Command planned, Command late) {
  return card(*this, "集金予定表", {}, {{"集金予定", theirs(planned)}, {"集金遅延", theirs(late)}});
}

QWidget *Overview::deficient(const QString &applied, const QString &caption, Command open) {
  auto *upper = new Board(this), *lower = new Board(this);
  const auto draw = [=, this] {
    const Deficiencies &d = deficiency;
    upper->show(
        ifRead(Deficient, {applied + " 認定期限 予防",
                              {{{}, {waiting(d.applications), waiting(d.expired), waiting(d.prevention)}}}}));
    lower->show(
        ifRead(Deficient, {"計画単位 休止 未完了", {{{}, {waiting(d.units), d.suspended, d.undelivered}}}}));
  };
  const auto recount = [=, this] {
    if (write([this](Transaction &t) { deficiency = deficiencies(t, Month::current(), staff.value_or(0)); }))
      known << Deficient;
    draw();
  };
  draw();
  return card(*this, "レンタル不備確認", {upper, lower}, {{caption, theirs([=, this](Screen &s) {
                                                             guarded([&] { open(s); });
                                                             recount();
                                                           })}});
}

}  // namespace analytics
