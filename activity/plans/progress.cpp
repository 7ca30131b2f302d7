#include "progress.h"

#include "activity/standing.h"

Parameters salesProgress(Transaction &t, qint64 staffCode, Month month) {
  const Standing s = standingOf(t, staffCode, qBound(month.first(), Clock::today(), month.last()));
  const Figure target = s.target.total, sold = s.month.rental + s.month.sale + s.month.renovation,
               due = s.due.total;
  return {{"URI_MOKUHIXYOU", target.sales}, {"URI_URIAGE", sold.sales}, {"URI_KAKUTEI", due.sales},
      {"URI_TA", achievement(sold.sales + due.sales, target.sales)}, {"URI_RIMOKU", target.profit},
      {"URI_RIEKI", sold.profit}, {"URI_RIKAKUTEI", due.profit},
      {"RI_TA", achievement(sold.profit + due.profit, target.profit)}};
}

void decideOn(Transaction &t, Plan &plan, PlanStage::Code stage, PlanState::Code decision) {
  const bool frozen = stage != PlanStage::MonthStart && decision == PlanState::Approved;
  plan.decide(t, stage, decision, frozen ? salesProgress(t, plan.staffCode, plan.month) : Parameters());
}

Parameters planProgress(const RowSet &lines) {
  const auto sum = [&](const char *column) { return lines.total(column).rounded(); };
  const qint64 acted = sum("KATU_F");
  return {{"M_KEIKAKU", lines.size()}, {"M_JIXTUSI", acted ? Value(acted) : Value()},
      {"M_KOUDOUSINTIXYOKU", achievement(acted, lines.size())}, {"MIKOMI_GAKU", sum("MIKOMI_GAKU")},
      {"M_SEIYAKU", sum("SEIYAKU_GAKU")},
      {"M_TAXTUSEI", achievement(sum("SEIYAKU_GAKU"), sum("MIKOMI_GAKU"))}};
}
