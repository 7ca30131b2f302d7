// The provisional month and term against the targets: by
// staff member, by kind of business, and of one staff member.
#include "provisional.h"

#include "platform/print/paper.h"

using namespace analytics;

namespace {
const Choices kindsAndTotal = [] {
  Choices all = businessNames();
  all << std::pair(Value(ByBusiness::All), QString("合計"));
  return all;
}();

Figures byKind(const QString &heads, const std::function<QList<Shown>(qint64 kind, Yen Figure::*)> &figures) {
  Figures all{heads, {}};
  for (const auto &[code, name] : kindsAndTotal) {
    const qint64 kind = get<qint64>(code);
    all.lines << BoardLine{name, figures(kind, &Figure::sales) + figures(kind, &Figure::profit),
        kind == ByBusiness::All ? Tone::Sum : Tone::Plain};
  }
  return all;
}

// Each figure is two columns, …URI for its sales and …RI for its profit.
Rows rowsOfStandings(const QList<Standing> &all, const QList<qint64> &kinds) {
  QList<Column> columns{{"STAFF", Kind::Integer}, {"SYAIN"}, {"KENMEI_F", Kind::Integer}};
  for (const QString figure : {"MONTH", "TARGET", "DUE", "BACKED", "TERM", "TERM_TARGET", "BACKLOG"})
    columns << Column{figure + "URI", Kind::Integer} << Column{figure + "RI", Kind::Integer};
  QList<QList<Value>> lines;
  for (const Standing &s : all)
    for (const qint64 kind : kinds) {
      lines << QList<Value>{s.staff, s.name, kind};
      for (const Figure f : {s.month.of(kind), s.target.of(kind), s.due.of(kind), s.backed(kind),
               s.term.of(kind), s.termTarget.of(kind), s.backlog})
        lines.last() << f.sales << f.profit;
    }
  return rowsOf(columns, lines);
}

// For sales, then for profit: these figures, and the rate of `part` to the first of them.
QList<Field> halves(const QStringList &figures, const QString &part, int width = 10) {
  QList<Field> all;
  for (const QString half : {"URI", "RI"}) {
    for (const QString &figure : figures) all << sumOf({}, figure + half, width);
    all << rateOf({{}, part + half + "_RATE", 7}, part + half, figures[0] + half);
  }
  return all;
}
QList<Field> monthAndTerm() {
  return halves({"TARGET", "MONTH"}, "MONTH", 9) + halves({"TERM_TARGET", "TERM"}, "TERM");
}
QList<Field> staffColumn() { return {{"担当", "SYAIN", 12}}; }

QStringList ratesAmong(const QList<Field> &fields) {
  QStringList names;
  for (const Field &f : fields)
    if (f.rate) names << f.name;
  return names;
}

// For a list whose sums and rates stand above it, where they say what they are of.
QList<Field> withoutFoot(QList<Field> fields) {
  for (Field &f : fields) f.rate.reset();
  return untotalled(fields);
}

List standingList(const QString &title, const QList<Standing> &all, const QList<qint64> &kinds,
    const QList<Field> &columns) {
  return {
      .title = title,
      .made = [=] { return rowsOfStandings(all, kinds); },
      .prepare = [columns](RowSet &rows) { computeRates(rows, columns); },
      .columns = columns,
      .only =
          [columns](const Row &r) {
            return std::any_of(columns.begin(), columns.end(),
                [&](auto &f) { return f.look != Look::Plain && r.integer(f.name); });
          },
  };
}

QString monthCaption() { return "当月集計　（期間" + Scope::thisMonth().days() + ")"; }
QString termCaption() { return "当期集計　（期間" + Scope::thisTerm().days() + ")"; }
const QString targetHeads = "売上目標 売上実績 達成率 利益目標 利益実績 達成率";

using Titled = QList<std::pair<QString, Figures>>;

Document paperWith(const QString &title, const QList<Fact> &facts, const Titled &boards) {
  Document d(title, A4Across);
  d.head("（社内用）", facts + QList<Fact>{{"", display(Clock::today())}});
  for (const auto &[corner, figures] : boards) {
    d.table(figures.onPaper(corner));
    d.y += 4;
  }
  return d;
}

// A block of rows for each staff member, below the firm's sums.
bool showByKind(QWidget *owner, const QString &title, const QList<Standing> &all, const QList<Field> &figures,
    const Titled &sums, const QList<Field> &onPaper) {
  QList<qint64> kinds;
  for (const auto &kind : kindsAndTotal) kinds << get<qint64>(kind.first);
  const QList<Field> who = staffColumn() + QList{oneOf({"件名", "KENMEI_F", 8}, kindsAndTotal)};
  List l = standingList(title, all, kinds, who + figures);
  l.columns = withoutFoot(l.columns);
  l.tone = [](const Row &r) { return r.integer("KENMEI_F") == ByBusiness::All ? Tone::Sum : Tone::Plain; };
  l.above = [=](Listing &s) {
    keepingOrder(ratesAmong(figures))(s);
    QList<QWidget *> cards;
    for (const auto &[caption, board] : sums) cards << card(s, caption, {new Board(&s, board)});
    return evenly(s, cards);
  };
  l.buttons = {{"印刷", [=](Listing &s) {
                  Document d = paperWith("件名別担当別売上進捗", {}, sums);
                  Table t{.columns = {}, .rows = s.rows.all(), .ruled = false, .tone = s.rows.tone};
                  for (const Field &f : untotalled(who + onPaper))
                    t.columns << TableColumn{f.caption,
                        f.name == "SYAIN" ? 26.
                        : f.rate          ? 14.
                                          : 0.,
                        {f.name}, f.look, {}, f.choices};
                  d.table(t);
                  preview(&s, d);
                }}};
  return showAnalysis(owner, l);
}

void printBreakdown(QWidget *owner, const QString &name, const Figures &month, const Figures &term) {
  Document d = paperWith("担当者売上詳細", {{"担当", name}}, {});
  for (const auto &[heading, figures] : Titled{{"当月売上　" + Scope::thisMonth().days(), month},
           {"累計売上　" + Scope::thisTerm().days(), term}}) {
    d.paragraph(heading, {.size = 10, .bold = true});
    d.table(figures.onPaper("件名"));
    d.y += 8;
  }
  preview(owner, d);
}

bool showBreakdown(QWidget *owner, bool withTerm) {
  const Standing member = handedStanding;
  const Figures month = againstTargets(member.month, member.target, targetHeads),
                term = againstTargets(member.term, member.termTarget, targetHeads);
  Screen s(owner, "担当者売上詳細内訳（暫定）");
  const auto vouchers = [member](Business::Code kind) -> Command {
    return [=](Screen &s) {
      Scope::thisMonth().of(member.staff).hand(Via::Sentaku);
      dmdata.dmKENMEI_F = kind;
      s.show<TdenzenitiranSYAINfrm>(&s);
    };
  };
  const Command rentals = [member](Screen &s) {
    handStaff(member.staff);
    s.show<Tservice_SYAmainFRM>(&s);
  };
  QList<QWidget *> all{s.note("担当　" + member.name),
      card(s, monthCaption(), {new Board(&s, month)},
          {{"レンタル 伝票詳細", rentals}, {"用品販売 伝票詳細", vouchers(Business::Sale)},
              {"住宅改修 伝票詳細", vouchers(Business::Renovation)}})};
  QList<QWidget *> foot{s.button("メール", [&] { mailAnybody(s); }), nullptr};
  if (withTerm) {
    all << card(s, termCaption(), {new Board(&s, term)});
    foot << s.button("印刷", [&] { printBreakdown(&s, member.name, month, term); });
  }
  s.arrange(s.column(all << s.row(foot << s.closeButton())));
  s.resize(720, 0);
  return s.exec() == QDialog::Accepted;
}
}  // namespace

namespace analytics {

Figures backedMonth(const Standing &s, const QString &heads) {
  return byKind(heads, [&](qint64 kind, Yen Figure::*half) -> QList<Shown> {
    const Yen target = s.target.of(kind).*half, actual = s.month.of(kind).*half;
    if (kind == Business::WriteOff) return {{}, actual, {}, {}};
    return {target, actual, s.due.of(kind).*half, rate(s.backed(kind).*half, target)};
  });
}

Figures againstTargets(const ByBusiness &actual, const ByBusiness &target, const QString &heads) {
  return byKind(heads, [&](qint64 kind, Yen Figure::*half) -> QList<Shown> {
    if (kind == Business::WriteOff) return {{}, actual.of(kind).*half, {}};
    return {target.of(kind).*half, actual.of(kind).*half, rate(actual.of(kind).*half, target.of(kind).*half)};
  });
}

void loadMonthByStaff(RowSet &rows, const QList<Standing> &all) {
  const QList<Field> columns =
      staffColumn() + captioned(halves({"TARGET", "MONTH", "DUE", "BACKED"}, "BACKED", 12) +
                                    QList{sumOf({}, "BACKLOGURI", 11), sumOf({}, "BACKLOGRI", 11)},
                          "売上目標 売上合計 月末確定売 裏付売合計 裏付率 "
                          "利益目標 利益合計 月末確定利 裏付利合計 裏付率 確定売上合計 確定利益合計");
  const List l = standingList({}, all, {ByBusiness::All}, columns);
  rows.fields = roomy(columns);
  l.prepare(rows);
  rows.take(l.made());
  rows.filter(l.only);
}

void printMonthByStaff(QWidget *owner, const RowSet &rows) {
  const Captions onPaper{{"MONTHURI", "売上"}, {"DUEURI", "確定売上（月末）"}, {"TARGETRI", "当月利益目標"},
      {"MONTHRI", "当月利益"}, {"DUERI", "確定利益（月末）"}};
  preview(owner, Paper{.title = "当月･売上進捗（暫定）",
                     .period = Scope::thisMonth().heading(),
                     .rows = rows,
                     .paper = A4Across,
                     .columns = recaptioned(without(rows.fields, {"BACKEDURI", "BACKEDRI"}), onPaper)});
}

void handStanding(const QList<Standing> &all, const Row &r) {
  for (const Standing &member : all)
    if (member.staff == r.integer("STAFF")) handedStanding = member;
}

}  // namespace analytics

SCREEN(TTOUGETU_ZENSYA_FRM) {
  const QList<Standing> all = standings(Scope::thisMonth().last);
  List l = standingList("担当者別･売上進捗（暫定当月・累計）", all, {ByBusiness::All},
      staffColumn() + captioned(monthAndTerm(),
                          "売上目標 売上合計 達成率 利益目標 利益合計 達成率 "
                          "累売上目標 累売上合計 達成率 累利益目標 累利益合計 達成率"));
  l.open = [all](Listing &s, const Row &r) {
    handStanding(all, r);
    s.show<TTANTOU_URIAGE_KANRIFRM>(&s);
  };
  l.note = openingHint;
  l.above = [firm = totalOf(all), rates = ratesAmong(l.columns)](Listing &s) {
    addBars(*s.grid, s.rows, rates);
    const auto sums = [&s](const QString &caption, const QString &heads, const ByBusiness &actual,
                          const ByBusiness &target) {
      const QList<Shown> total = againstTargets(actual, target, {}).lines.last().figures;
      return card(s, caption, {new Board(&s, {heads, {{{}, total}}})});
    };
    return evenly(s, {sums(monthCaption(), targetHeads, firm.month, firm.target),
                         sums(termCaption(), "累売上目標 累売上実績 達成率 累利益目標 累利益実績 達成率",
                             firm.term, firm.termTarget)});
  };
  l.buttons = {{"件名別", opens<TTANTOU_URIAGEKENMEIFRM>},
      printing({"当月･当期売上進捗（暫定）", Scope::thisMonth().heading(),
          recaptioned(l.columns,
              {{"TARGETURI", "当月売上目標"}, {"MONTHURI", "当月売上"}, {"TARGETRI", "当月利益目標"},
                  {"MONTHRI", "当月利益"}, {"TERM_TARGETURI", "累積売上目標"}, {"TERMURI", "累積売上"},
                  {"TERM_TARGETRI", "累積利益目標"}, {"TERMRI", "累積利益"}})})};
  l.columns = withoutFoot(l.columns);
  return showAnalysis(owner, l);
}

SCREEN(TTANTOU_URIAGESINTIXYOKUFRM) {
  const QList<Standing> all = standings(Scope::thisMonth().last);
  const QList<Field> figures = captioned(halves({"TARGET", "MONTH", "DUE"}, "BACKED", 11),
      "売上目標 売上 確定売上 裏付率 利益目標 利益 確定利益 裏付率");
  return showByKind(owner, "当　月　売　上　進　捗（　件名）", all, figures,
      {{"合計", backedMonth(totalOf(all),
                    "売上目標 売上合計 売上受注残 裏付率 利益目標 利益合計 利益受注残 裏付率")}},
      recaptioned(figures, {{"MONTHURI", "売上実績"}, {"MONTHRI", "利益実績"}}));
}

SCREEN(TTANTOU_URIAGEKENMEIFRM) {
  const QList<Standing> all = standings(Scope::thisMonth().last);
  const Standing firm = totalOf(all);
  QString onPaper;
  for (const QString period : {"当月\n", "当期\n"})
    for (const char *caption : {"売上目標", "売上", "達成率", "利益目標", "利益", "達成率"})
      onPaper += period + caption + " ";
  return showByKind(owner, "件名別売上進捗", all,
      captioned(monthAndTerm(),
          "目標 売上 達成率 利益目標 利益 利達成 累売上目標 累積売上 達成率 累利益目標 累積利益 達成率"),
      {{"当月合計", againstTargets(firm.month, firm.target, targetHeads)},
          {"累計合計", againstTargets(firm.term, firm.termTarget, targetHeads)}},
      captioned(monthAndTerm(), onPaper));
}

SCREEN(TTANTOU_URIAGE_KANRIFRM) { return showBreakdown(owner, true); }
SCREEN(TTANTOU_URIAGE_TANGETUFRM) { return showBreakdown(owner, false); }
