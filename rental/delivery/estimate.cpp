// The estimate for a user: what the new rental and those
// already running cost this month and from the next one on.
#include "app/dm_data.h"
#include "customers/user.h"
#include "documents.h"
#include "platform/database/month.h"
#include "platform/print/preview.h"
#include "rental/lines/stays.h"
#include "rental/month_lines.h"
#include "vouchers/codes.h"
#include "vouchers/papers.h"

static QString stateOf(const Row &line) {
  if (line.integer("STOP_F") == Suspension::Resumed && line.day("TAIIN_DAY") >= Month::current().first())
    return "当月再開";
  if (line.integer("STOP_F") == Suspension::Suspended) return "休止中";
  if (line.integer("END_F") == LineEnd::Ended) return "当月終了";
  const bool begun = line.has("RENTARU_KAISIDAY") && Month(line.day("RENTARU_KAISIDAY")) == Month::current();
  return begun ? "レンタル中（開始)" : "レンタル中（継続)";
}

static Yen fromNextMonth(const Row &line, const Row &full) {
  const bool isFree = isFreeWhileAway(line) || line.integer("END_F") == LineEnd::Ended;
  return isFree ? 0 : full.integer("RIYOUSA_SEIKYU");
}

bool printEstimate(QWidget *owner) {
  const Printed v = rentedToday(dmdata.dmDEN_NO);
  dmdata.dmHON_CODE = v.header.integer("HON_CODE");
  const qint64 share = termsOf(userCard(dmdata.dmHON_CODE)).HOKEN_RITU;
  QList<Fee> fees;
  const auto isOver = [](const Row &line) {  // when it is printed again later
    return line.integer("END_F") == LineEnd::Ended &&
           line.day("RENTARU_SYURIXYOU_DAY") < Month::current().first();
  };
  const Rows newInFull = asFullMonths(v.lines, share);
  for (int i = 0; i < v.lines.size(); ++i)
    if (const Row &line = v.lines[i]; !isOver(line))
      fees << Fee{line, "レンタル新規", fromNextMonth(line, newInFull[i])};
  const Rows rented = linesOfThisMonth(dmdata.dmHON_CODE), inFull = asFullMonths(rented, share);
  RowSet running;
  running.take(rented);
  waiveSuspended(running);
  const Stays stays = staysOf(dmdata.dmHON_CODE);
  for (int i = 0; i < running.size(); ++i)
    if (const Row line = running[i]; line.integer("DEN_NO") != dmdata.dmDEN_NO)
      fees << Fee{line, stateOf(line),
          isAwayAll(line, stays, Month::current() + 1) ? 0 : fromNextMonth(line, inFull[i])};
  return preview(owner, feeEstimate(v, fees, Months::ThisAndLater));
}
