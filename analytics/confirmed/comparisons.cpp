// A confirmed month and its term by staff member and kind
// of business, against the targets or the year before.
#include "analytics/board.h"

using namespace analytics;

namespace {
using ByStaff = QHash<qint64, ByBusiness>;

ByStaff workTable(Transaction &t, const QString &table) {  // its columns are staff, kind, sales, profit
  ByStaff all;
  for (const Row &r : t.rows("select * from " + table))
    all[r.integer("SYAIN_CODE")].add(
        r.integer("KENMEI_F"), {r.integer((*r.columns)[2].name), r.integer((*r.columns)[3].name)});
  return all;
}

struct Comparison {
  ByStaff month, term, monthAgainst, termAgainst;

  // Two rows a kind, of which those without any figure are left out. The name stands on the first that stays.
  Rows rows() const {
    QList<QList<Value>> lines;
    const auto addPair = [&](QString &name, const Standing &s, qint64 kind, QStringList labels) {
      const bool once = labels[1].isEmpty();
      for (const auto part : {&Figure::sales, &Figure::profit}) {
        const QList<Yen> f{s.month.of(kind).*part, s.target.of(kind).*part, s.term.of(kind).*part,
            s.termTarget.of(kind).*part};
        const bool sales = part == &Figure::sales;
        if (f.count(0) == f.size()) continue;
        lines << QList<Value>{std::exchange(name, {}), std::exchange(labels[once || sales ? 0 : 1], {}),
            QString(sales ? "売上" : "利益"), kind, f[0], f[1], f[2], f[3]};
      }
    };
    Choices members = choices("select SYAINCODE, SYAIN from SYAIN order by SYAINCODE2, SYAINCODE");
    members << std::pair(Value(0), noStaff);
    for (const auto &member : std::as_const(members)) {
      const qint64 code = get<qint64>(member.first);
      const Standing s{code, {}, month[code], monthAgainst[code], term[code], termAgainst[code]};
      QString name = member.second;
      for (const auto &[kind, label] : businessNames()) addPair(name, s, get<qint64>(kind), {label, {}});
      addPair(name, s, ByBusiness::All, {"担当合計", {}});
    }
    QString name = "総合計";
    addPair(name, {0, {}, sum(month), sum(monthAgainst), sum(term), sum(termAgainst)}, ByBusiness::All,
        {"総売上合計", "総利益合計"});
    return rowsOf({{"SYAIN"}, {"KENMEI"}, {"KUBUN"}, {"KENMEI_F", Kind::Integer}, {"TOUGETU", Kind::Integer},
                      {"MOKUHIXYOU", Kind::Integer}, {"RUIKEI", Kind::Integer}, {"RUI_MOKU", Kind::Integer}},
        lines);
  }
  static ByBusiness sum(const ByStaff &all) {
    ByBusiness total;
    for (const ByBusiness &b : all) total += b;
    return total;
  }
};

Parameters daysFor(const Scope &scope) {
  const Month month(scope.first), yearBefore = month - 12;
  return scope.with(
      {{"TERM", termStart(month)}, {"Z_FIRST", yearBefore.first()}, {"Z_LAST", yearBefore.last()}});
}

Comparison againstTargets(const Scope &scope) {
  Transaction t;
  t.run("execute procedure URIAGE_SYUKEI2(:FIRST, :LAST, :TERM)", daysFor(scope));
  Comparison c{
      workTable(t, "TMP_TOUGETU"), workTable(t, "TMP_RUIKEI"), {}, workTable(t, "TMP_RUI_MOKUHIXYOU")};
  for (const Row &r : t.rows("select * from MOKUHIXYOU_SYAIN where FIRSTDAY = :FIRST", scope.with()))
    c.monthAgainst[r.integer("SYAIN_CODE")] = targetsIn(r);
  return c;
}

Comparison againstYearBefore(const Scope &scope) {
  Transaction t;
  t.run("execute procedure URIAGE_ZENNEN(:FIRST, :LAST, :TERM, :Z_FIRST, :Z_LAST, :LAST)", daysFor(scope));
  return {workTable(t, "TMP_TOUGETU"), workTable(t, "TMP_RUIKEI"), workTable(t, "TMP_ZEN_TOUGETU"),
      workTable(t, "TMP_ZEN_RUI")};
}

const QString who = "担当 件名 区分 ";
QList<Field> columns(const QString &captions) {
  const Catalogue all{{
      {"担当", "SYAIN", 14},
      {"件名", "KENMEI", 11},
      {"区分", "KUBUN", 5},
      {"当月実績", "TOUGETU", 12, Look::Amount},
      {"当月目標|前年同月", "MOKUHIXYOU", 12, Look::Amount},
      {"月率|同月比率", "RITU", 8, Look::Amount},
      {"当期実績|累計実績", "RUIKEI", 13, Look::Amount},
      {"当期目標|前年累計|前年前期", "RUI_MOKU", 13, Look::Amount},
      {"期率|累積比率", "RITU2", 8, Look::Amount},
  }};
  return all(who + captions);
}

List compared(const QString &title, const Scope &scope, const Comparison &c, const QList<Field> &shown) {
  return {
      .title = title,
      .period = scope.heading(),
      .made = [c] { return c.rows(); },
      .prepare =
          [](RowSet &rows) {
            rows.compute("RITU", Kind::Integer,
                [](const Row &r) { return achievement(r.integer("TOUGETU"), r.integer("MOKUHIXYOU")); });
            rows.compute("RITU2", Kind::Integer,
                [](const Row &r) { return achievement(r.integer("RUIKEI"), r.integer("RUI_MOKU")); });
          },
      .columns = shown,
      .tone = [](const Row &r) { return r.integer("KENMEI_F") == ByBusiness::All ? Tone::Sum : Tone::Plain; },
      .above = keepingOrder({"RITU", "RITU2"}),
  };
}
}  // namespace

SCREEN(TURIAGE_SYUKEI_TANTOU_FRM) {
  const Scope scope = Scope::handed(Via::Kikan);
  List l = compared("担当者別売上集計（確定）", scope, againstTargets(scope),
      recaptioned(columns("当月目標 当月実績 月率 当期目標 当期実績 期率"),
          {{"RITU", "達成率"}, {"RITU2", "達成率"}}));
  l.buttons = {{"前年同月比較", [scope](Listing &s) {
                  scope.hand(Via::Kikan);
                  s.show<TURIAGE_SYUKEI_ZENNEN_FRM>(&s);
                }}};
  printAs(l, "担　当　別　売　上　集　計", l.columns, A4);
  return showAnalysis(owner, l);
}

SCREEN(TURIAGE_SYUKEI_ZENNEN_FRM) {
  const Scope scope = Scope::handed(Via::Kikan);
  List l = compared("担当者別売上集計（前年対比）", scope, againstYearBefore(scope),
      columns("当月実績 前年同月 同月比率 累計実績 前年累計 累積比率"));
  printAs(l, "担　当　別　売　上　集　計（前年度対比）",
      recaptioned(columns("前年同月 当月実績 月率 前年前期 当期実績 期率"),
          {{"RITU", "比較率"}, {"RITU2", "比較率"}}),
      A4);
  return showAnalysis(owner, l);
}
