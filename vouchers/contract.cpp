#include "contract.h"

#include "charge.h"
#include "line_rules.h"

Value periodOfLine(const Row &header, QDate start) {
  const QDate first = header.day("REN_SYOU_KAISI_DAY");
  const Value period = header["RENTARU_KAISI_F"];
  const bool areApart = header.integer("MITUMORI_F") == Stage::Ordered;  // until then all start together
  if (!areApart || isEmpty(period) || !first.isValid() || !start.isValid()) return period;
  return followContract(std::get<qint64>(period), firstPeriod(first), firstPeriod(start));
}

// Of what was lent for trial, each line's period was decided when it was switched.
static Value periodSince(QDate start, const Row &line, const Row &header) {
  const bool isDecided = line.integer("HENKOU_F") == LineChange::Switched && line.integer("RENTARU_KIKAN_F");
  if (!isDecided) return periodOfLine(header, start);
  return followContract(
      line.integer("RENTARU_KIKAN_F"), firstPeriod(line.day("RENTARU_KAISIDAY")), firstPeriod(start));
}

bool chargeFromStart(RowSet &lines, int row, const Row &header, QDate start) {
  const Row line = lines[row];
  const qint64 before = line.integer("RENTARU_KIKAN_F");
  const bool isCharged = before && before != Period::NoCharge &&  // a demo that goes back unrented
                         line.integer("HIWARI_F") != Proration::ByDay;
  const Value period = periodSince(start, line, header);
  if (!isCharged || !start.isValid() || isEmpty(period) || period == line["RENTARU_KIKAN_F"]) return false;
  put(lines, row, {{"RENTARU_KIKAN_F", period}, {"RENTARU_KIKAN", periods.text(period)}});
  chargeMonth(lines, row, header.integer("HOKEN_RITU"));
  return true;
}

QString periodIs(Month month, qint64 period) {
  return QString("%1月分は、%2になります。").arg(month.month).arg(periods.text(period));
}

QString periodIs(const Row &line, QDate start) {
  return "「" + line.text("HINMEI") + "」の" + periodIs(Month(start), line.integer("RENTARU_KIKAN_F"));
}
