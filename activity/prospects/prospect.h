// Prospects (見込): sales that a staff member expects by the
// end of a month. One is open up to and including that day.
#pragma once
#include "activity/codes.h"
#include "platform/database/month.h"
#include "platform/forms/listing.h"

// Which prospects a list, a count or an analysis takes; what is left out doesn't narrow them.
struct Prospects {
  qint64 staff = 0;
  Month due = {};
  QDate from = {};  // due on this day or later
  qint64 target = 0;

  QString rows() const;  // what follows "from"; more conditions may follow it
  Parameters with() const;

  void hand()
      const;  // dmSYAINCODE, dmSYAIN, dmM_NEN, dmM_TUKI, dmKIKAN2_DAY1, and their scope in dmSYOUNIN_F
  static Prospects handed(qint64 scope);  // ProspectScope
};

List prospectList(
    const QString &title, const QString &heading, const Prospects &, const QStringList &captions);

Choices prospectItems();
QWidget *dueMonthBoxes(Screen &, Record &, int firstYear, const QString &ending);  // MIKOMI_NEN, MIKOMI_TUKI

void addProspectRules(RowSet &);  // where they are changed in a table: the month follows the deadline

void handProspect(Record &);  // a new one, due at the end of its month; refuses one that lacks something
int addProspect(RowSet &);    // the one that was handed; gives the new row
