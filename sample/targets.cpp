// The targets of every month so far, set near what each staff member sells: some reach them, some don't.
#include "analytics/targets/targets.h"

#include "activity/standing.h"
#include "firm.h"

namespace sample {

void addTargets(const Firm &firm) {
  Transaction t;
  // A term that has just begun tells nothing yet.
  const QDate measured = firm.today.month() == 4 ? firm.month().first().addDays(-1) : firm.today;
  const QList<Standing> usual = standings(t, measured);
  const int monthsOfTerm = (measured.month() + 8) % 12 + 1;
  for (Month m = firm.firstMonth(); m <= firm.month(); m = m + 1) {
    Targets targets(m);
    for (const Standing &s : usual) {
      if (s.term.total.sales <= 0) continue;
      Dice dice(s.staff * 1000 + m.year * 12 + m.month);
      const int row = targets.add();
      targets.set(row, "SYAIN_CODE", s.staff);
      const auto aim = [&](const QString &kind, Figure ofTerm) {
        const int ambition = dice.roll(85, 115) + (m == firm.month() ? 35 : 0);
        const auto rounded = [&](Yen y) {
          return (qMax<Yen>(y, 0) / monthsOfTerm * ambition / 100 / 10000 + 1) * 10000;
        };
        targets.set(row, kind + "_URIAGE", rounded(ofTerm.sales));
        targets.set(row, kind + "_RIEKI", rounded(ofTerm.profit));
      };
      aim("RENTARU", s.term.rental + s.due.rental);
      aim("YOUHIN", s.term.sale + s.due.sale);
      aim("KOUJI", s.term.renovation + s.due.renovation);
      targets.set(row, "RIYOU_CARD", qint64(firm.large ? 30 : 1));
      targets.set(row, "JIGIXYOU_CARD", qint64((s.staff + m.month) % 4 == 0));
      targets.set(row, "KEA_CARD", qint64((s.staff + m.month) % 3 == 0));
    }
    targets.prepare();
    targets.store(t);
  }
  t.commit();
}

}  // namespace sample
