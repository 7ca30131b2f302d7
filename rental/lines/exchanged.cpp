#include "exchanged.h"

#include "app/goods.h"
#include "decision.h"
#include "vouchers/codes.h"

static const QString startDay = "RENTARU_KAISIDAY", endDay = "RENTARU_SYURIXYOU_DAY", said = "KOUKAN_F",
                     freeMonth = "KOUKAN_DAY";

static bool hasEnded(const Row &l) { return l.integer("END_F") == LineEnd::Ended; }

static bool cameLater(const Row &come, const Row &gone) {
  return come["SERVISE_CODE"] == gone["SERVISE_CODE"] && come.day(startDay) > gone.day(startDay);
}

// It came in that month, or at the end of the one before, and is still there when the former goes.
bool replaces(const Row &come, const Row &gone) {
  return cameLater(come, gone) && Month(come.day(startDay)) <= Month(gone.day(endDay)) &&
         Month(come.day(startDay).addDays(14)) >= Month(gone.day(endDay)) &&
         (!hasEnded(come) || come.day(endDay) > gone.day(endDay));
}

// By what was agreed for itself
static bool isCharged(const Row &l, const Stays &stays, Month m) {
  return !isDiscount(l) && l.integer("M_TANKA") > 0 && !isAwayAll(l, stays, m) &&
         agreedPeriod(l, stays, m) != Period::NoCharge;
}

static bool cameWith(const Row &discount, const Row &l) {
  return isDiscount(discount) && !isDiscount(l) && l["DEN_NO"] == discount["DEN_NO"];
}

// As long as any of the goods for which it came is charged. In the record of a month before their end these
// run on. A discount is free where all that it came with is.
static bool isFreeForFormer(const Row &come, const QList<Row> &lines, const Stays &stays, Month m) {
  const auto isFormer = [&](const Row &l) {
    return l.integer(said) && (!hasEnded(l) || Month(l.day(endDay)) >= m) && cameLater(come, l) &&
           isCharged(l, stays, m);
  };
  if (come.has(freeMonth)) return Month(come.day(freeMonth)) == m && std::ranges::any_of(lines, isFormer);
  bool isWithFree = false;
  for (const Row &l : lines) {
    if (!cameWith(come, l) || !isCharged(l, stays, m)) continue;
    if (!isFreeForFormer(l, lines, stays, m)) return false;
    isWithFree = true;
  }
  return isWithFree;
}

// What came is judged without his stays: who is away all month pays for neither.
static bool isFreeForNew(const Row &gone, const QList<Row> &lines, const Stays &stays, Month m) {
  return hasEnded(gone) && Month(gone.day(endDay)) == m && gone.integer(said) == Period::NoCharge &&
         std::ranges::any_of(lines, [&](const Row &come) {
           return replaces(come, gone) && isCharged(come, {}, m) && !isFreeForFormer(come, lines, stays, m);
         });
}

bool isFreeForOthers(const Row &line, const QList<Row> &lines, const Stays &stays, Month m) {
  return isFreeForNew(line, lines, stays, m) || isFreeForFormer(line, lines, stays, m);
}

// What else is free, others have decided.
static bool isExchanged(const Row &l, const QList<Row> &lines) {
  return l.integer(said) || l.has(freeMonth) || std::ranges::any_of(lines, [&](const Row &with) {
    return cameWith(l, with) && with.has(freeMonth);
  });
}

QList<int> chargeExchanged(RowSet &lines, const Stays &stays, Month month, qint64 HOKEN_RITU) {
  QList<int> changed;
  const QList<Row> all = lines.all();
  for (int i = 0; i < lines.size(); ++i) {
    const Row &l = all[i];
    const Month its = qMax(month, Month(l.day(startDay)));  // that its charge is for
    const qint64 own = agreedPeriod(l, stays, its);
    if (!isExchanged(l, all) || isAwayAll(l, stays, its) || own == Period::NoCharge) continue;
    const bool isFree = isFreeForOthers(l, all, stays, its);
    if (isFree == (l.integer("RENTARU_KIKAN_F") == Period::NoCharge)) continue;
    chargeAs(lines, i, isFree ? qint64(Period::NoCharge) : own, HOKEN_RITU);
    if (!isDiscount(l)) changed << i;
  }
  return changed;
}

QString isChargedNow(const Row &l, Month month) {
  const QString then = QString("%1月分").arg(qMax(month, Month(l.day(startDay))).month);
  return l.integer("RENTARU_KIKAN_F") == Period::NoCharge
             ? "「" + l.text("HINMEI") + "」は、交換のため、" + then + "を請求しません。"
             : "「" + l.text("HINMEI") + "」（" + display(l["M_SEIKYU"], Look::Amount) + "円）は、" + then +
                   "を請求します。";
}

void chargeBoth(RowSet &lines, int row, const Stays &stays, Month month) {
  if (!isFreeForOthers(lines[row], lines.all(), stays, month)) return;
  if (lines[row].integer(said)) lines.set(row, said, Period::Full);
  lines.set(row, freeMonth, {});
}
