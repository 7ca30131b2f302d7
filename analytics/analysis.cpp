// The tools of the analyses.
#include "analysis.h"

#include "activity/doors.h"
#include "app/masters/menu_tools.h"
#include "app/open_record.h"
#include "vouchers/codes.h"

namespace analytics {

HandPeriod via(Via v) {
  switch (v) {
    case Via::Kikan: return into(dmdata.dmKIKAN_DAY1, dmdata.dmKIKAN_DAY2);
    case Via::Kikan2: return into(dmdata.dmKIKAN2_DAY1, dmdata.dmKIKAN2_DAY2);
    case Via::Sentaku: return into(dmdata.dmSENTAKU_DAY1, dmdata.dmSENTAKU_DAY2);
    default: return asTexts;
  }
}

Scope Scope::handed(Via v) {
  const auto day = [](const QString &text) {
    return text.isEmpty() ? QDate() : get<QDate>(parse(text, Kind::Day));
  };
  switch (v) {
    case Via::Kikan: return {dmdata.dmKIKAN_DAY1, dmdata.dmKIKAN_DAY2};
    case Via::Kikan2: return {dmdata.dmKIKAN2_DAY1, dmdata.dmKIKAN2_DAY2};
    case Via::Sentaku: return {dmdata.dmSENTAKU_DAY1, dmdata.dmSENTAKU_DAY2};
    default: return {day(dmdata.dmDAY11), day(dmdata.dmDAY22)};
  }
}

static QDate lastShown() { return monitorsDay.isValid() ? monitorsDay : Clock::today(); }
Scope Scope::thisMonth() { return {Month(lastShown()).first(), lastShown()}; }
Scope Scope::thisTerm() { return {termStart(Month(lastShown())), lastShown()}; }

void Scope::hand(Via v) const {
  via(v)(first, last);
  handStaff();
}

void Scope::handStaff() const {
  if (staff) ::handStaff(*staff);
}

QString Scope::theirs(const QString &column) const {
  if (!staff) return {};
  return *staff ? " and " + column + " = :STAFF" : " and coalesce(" + column + ", 0) = 0";
}

QString Scope::in(const QString &dayColumn, const QString &staffColumn) const {
  return dayColumn + " between :FIRST and :LAST" + theirs(staffColumn);
}

Parameters Scope::with(const Parameters &more) const {
  return more + Parameters{{"FIRST", first}, {"LAST", last}, {"STAFF", staff.value_or(0)},
                    {"RENTAL", Business::Rental}, {"SALE", Business::Sale}, {"WORKS", Business::Renovation},
                    {"WRITE_OFF", Business::WriteOff}, {"MADE", Stage::Made}, {"ORDERED", Stage::Ordered},
                    {"COMPLETED", Progress::Completed}, {"RED", Colour::Red}, {"ACTIVE", Card::Active},
                    {"EMPLOYED", Employment::Employed}};
}

QString Scope::heading(const QString &period) const {
  QStringList parts;
  if (first.isValid()) parts << period + "　" + days();
  if (staff) parts << "担当　" + (*staff ? staffName(*staff) : "なし");
  return parts.join("　　");
}

Choices colourNames() { return {{Colour::Ordinary, ""}, {Colour::Black, "黒伝"}, {Colour::Red, "赤伝"}}; }

QList<Search> kindButtons() {
  QList<Search> all;
  for (const auto &[kind, name] : tradeNames()) all << searchButton(name, having("KENMEI_F", kind));
  return all;
}

QString monthText(const Row &r, const QString &year, const QString &month) {
  return r.integer(year) ? Month(int(r.integer(year)), int(r.integer(month))).text() : QString();
}

QList<Field> Catalogue::operator()(const QString &captions) const {
  QList<Field> spelt;
  for (Field f : all)
    for (const QString &caption : f.caption.split('|')) {
      f.caption = caption;
      spelt << f;
    }
  return fieldsCaptioned(spelt, captions);
}

QList<Field> captioned(QList<Field> fields, const QString &captions) {
  const QStringList words = captions.split(' ', Qt::SkipEmptyParts);
  if (words.size() != fields.size())
    throw std::logic_error(("one caption a column: " + captions).toStdString());
  for (int i = 0; i < words.size(); ++i) fields[i].caption = words[i];
  return fields;
}

QList<Field> recaptioned(QList<Field> fields, const Captions &captions) {
  for (const auto &[name, caption] : captions.asKeyValueRange()) {
    const auto found =
        std::find_if(fields.begin(), fields.end(), [&](const Field &f) { return f.name == name; });
    if (found == fields.end()) throw std::logic_error(("no column " + name).toStdString());
    found->caption = caption;
  }
  return fields;
}

Field countOf(const QString &caption, const QString &name) { return sumOf(caption, name, 4); }

void ratesOnlyOfGains(RowSet &rows) { computeRates(rows, rows.fields); }

void computeRates(RowSet &rows, const QList<Field> &fields) {
  for (const Field &f : fields)
    if (f.rate)
      rows.compute(f.name, Kind::Integer, [rate = *f.rate](const Row &r) {
        return achievement(r.integer(rate.part), r.integer(rate.whole));
      });
}

void printAs(List &l, const QString &title, const QList<Field> &columns, QSizeF paper) {
  l.buttons << printing({title, l.period, columns, paper});
}

QList<Field> roomy(QList<Field> fields) {
  for (Field &f : fields)
    for (const QString &line : f.caption.split('\n')) {
      int width = 0;
      for (QChar c : line) width += c.unicode() < 0x100 || c.unicode() > 0xFF60 ? 1 : 2;
      f.width = qMax(f.width, width);
    }
  return fields;
}

bool showAnalysis(QWidget *owner, List l) {
  l.columns = roomy(l.columns);
  l.keeps = true;
  return list(owner, l);
}

QString sumsByKind(const QString &sales, const QString &profit) {
  QString sql = "count(*) GOUKEN, coalesce(sum(%1), 0) GOUURI, coalesce(sum(%2), 0) GOURI";
  for (const auto &[name, kind] :
      {std::pair{"REN", "RENTAL"}, {"YOU", "SALE"}, {"JIXYU", "WORKS"}, {"SON", "WRITE_OFF"}})
    for (const auto &[figure, value] : {std::pair{"KEN", "1"}, {"URI", "%1"}, {"RI", "%2"}})
      sql += QString(", coalesce(sum(iif(KENMEI_F = :") + kind + ", " + value + ", 0)), 0) " + name + figure;
  return sql.arg(sales, profit);
}

QString byStaff(const QString &grouped) {
  return QString(R"(
      select G.*, coalesce(S.SYAIN, '担当なし') SYAIN
      from (%1) G left join SYAIN S on S.SYAINCODE = G.STAFF
      order by S.SYAINCODE2 nulls last, G.STAFF)")
      .arg(grouped);
}

StaffOpener forRowsStaff(Command open) {
  return [open](Listing &s, const Row &r) {
    handStaff(r.integer("STAFF"));
    open(s);
  };
}

void openVoucher(Listing &s, const Row &r) {
  openRecord(&s, voucherLink(r.integer("KENMEI_F"), r.integer("DEN_NO")));
}

void mailAnybody(Screen &s) {
  dmdata.dmSYAIN.clear();
  dmdata.dmSYAINCODE = 0;
  s.show<TMAIL_SOUFRM>(&s);
}

void focusStaff(qint64 staff) {
  handStaff(staff);
  dmdata.dmTANTOU_SYAINCODE = staff;
  dmdata.dmTANTOU_SYAIN = dmdata.dmSYAIN;
}

Tally tally(const Row &r) { return {{r.integer("URI"), r.integer("RI")}, r.integer("KEN")}; }

}  // namespace analytics
