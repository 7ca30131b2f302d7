// A staff member's report of one day (営業日報), without windows, and all that its save writes elsewhere.
//
// The save compares the lines as they were stored with the lines as they are now. A line remembers the
// prospect and the next appointment that it made (MIKOMI_NOID, JIKAI_NOID), and only a line that changed
// takes them back and makes them anew. What it overwrote itself (a plan's goal, the day of a last visit)
// comes back when it goes. Visit days, the odometer and a plan line's result belong to the latest report,
// whichever is saved last; a plan's line adds up what its visits have won.
#pragma once
#include "platform/database/row_set.h"

struct TimeSpent {  // with one kind of target
  qint64 kind;
  QString name, column;  // of the header
};
const QList<TimeSpent> &timesSpent();

namespace ActionResult {  // KEXTUKA_T of a line; the firm names further ones
enum Code : qint64 { Continued = 2, Failed = 4, Absent = 5 };
}
bool isInVain(const Row &line);    // nobody was there, or what he came for failed all the same
bool comesAgain(const Row &line);  // and he says when he does the same
bool isInspection(qint64 KOUDOU_CODE);
Case inspectsNobody(const Row &line);  // it closes the appointment of the user whose code it has

class DailyReport {
public:
  explicit DailyReport(qint64 number);                  // as it is stored
  DailyReport(qint64 number, qint64 staffCode, QDate);  // a new one; it starts at the last odometer reading

  // Minutes, rate and distance follow the times and readings;
  // a line's minutes, visit mark and office follow too.
  Record header{"NIXTUPOU_HEADER"};
  RowSet lines{"NIXTUPOU_MASTER"};

  int addLine();  // gives the new row
  void removeLine(int row);
  Parameters figures() const;  // what the lines add up to, by the header's columns

  // Checks, then writes the report with its prospects, next actions,
  // inspections, visit days, plan results and the odometer. Nothing that a later
  // report has written is set back, and a second save changes nothing more.
  void write(Transaction &);
  void writeCheck(Transaction &);  // a superior's: only the header

private:
  void addRules();
  void reckonRate();
  void refuseBackwards() const;
  void takeBackInVain(Transaction &, const Rows &before) const;
};
