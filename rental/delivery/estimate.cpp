// The estimate for a user: what the new rental and those already running cost this month and from the next one on.
#include "app/dm_data.h"
#include "documents.h"
#include "platform/database/month.h"
#include "platform/print/preview.h"
#include "vouchers/charge.h"
#include "vouchers/codes.h"
#include "vouchers/papers.h"

static QString stateOf(const Row &line) {
  if (line.integer("STOP_F") == Suspension::Resumed) return "当月再開";
  if (line.integer("STOP_F") == Suspension::Suspended) return "休止中";
  if (line.integer("END_F") == LineEnd::Ended) return "当月終了";
  const bool begun = line.has("RENTARU_KAISIDAY") && Month(line.day("RENTARU_KAISIDAY")) == Month::current();
  return begun ? "レンタル中（開始)" : "レンタル中（継続)";
}

static Yen fromNextMonth(const Row &line, qint64 HOKEN_RITU) {
  if (line.integer("RENTARU_KIKAN_F") == Period::NoCharge || line.integer("END_F") == LineEnd::Ended) return 0;
  return asFullMonth(line, HOKEN_RITU).integer("RIYOUSA_SEIKYU");
}

// A running line keeps the insurance's share of its own voucher, until it is charged anew by the user's card.
static qint64 shareOf(const Row &line) {
  const qint64 ordered = line.integer("VOUCHERS_SHARE");
  return isCharged(line, ordered) ? ordered : line.integer("CARDS_SHARE");
}

void printEstimate(QWidget *owner) {
  const Printed v = printedRental(dmdata.dmDEN_NO);
  dmdata.dmHON_CODE = v.header.integer("HON_CODE");
  const Month now = Month::current();
  const Rows others = connection->rows(
      R"(select R.*, M.HOKEN_RITU VOUCHERS_SHARE, H.HOKEN_RITU CARDS_SHARE
         from RENTARU_TYU R join DEN_MAIN M on M.DEN_NO = R.DEN_NO left join HON_MASTER H on H.HON_CODE = R.HON_CODE
         where R.HON_CODE = :USER and R.DEN_NO <> :NO and HAJIME <= :LAST and OWARI >= :FIRST
         order by R.RENTARU_KAISIDAY, R.NO_ID)",
      {{"USER", dmdata.dmHON_CODE}, {"NO", dmdata.dmDEN_NO}, {"FIRST", now.first()}, {"LAST", now.last()}});

  QList<Fee> fees;
  for (const Row &line : v.lines)
    fees << Fee{line, "レンタル新規", fromNextMonth(line, v.header.integer("HOKEN_RITU"))};
  for (const Row &line : others) fees << Fee{line, stateOf(line), fromNextMonth(line, shareOf(line))};
  preview(owner, feeEstimate(v, fees, Months::ThisAndLater));
}
