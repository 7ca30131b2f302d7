// What all analyses are made of: whose figures of which days,
// columns by their captions, sums by staff member and kind.
//
// A Scope is the days and the staff member of a list: a twin is the same list with a staff member in its
// scope. A row is left out only when all its figures are 0, and what has no office, supplier or staff member
// is a row of its own, so that every list adds up to the firm.
#pragma once
#include "activity/standing.h"
#include "app/business_names.h"
#include "app/dm_data.h"
#include "app/staff.h"
#include "doors.h"
#include "platform/forms/list_paper.h"
#include "platform/forms/menu.h"

namespace analytics {

// The variables in which a period travels: dmKIKAN_DAY1/2, dmKIKAN2_DAY1/2, dmSENTAKU_DAY1/2, dmDAY11/22
enum class Via { Kikan, Kikan2, Sentaku, Texts };
HandPeriod via(Via);

// A monitor may stand open over the month's end. Whatever it opens shows the month and term of its figures,
// which go up to this day.
inline QDate monitorsDay;

// A screen keeps its scope and hands it on afresh each time:
// whatever it opened before may have used the variables.
struct Scope {
  QDate first = {}, last = {};
  std::optional<qint64> staff = {};  // none: the whole firm; 0: what has no staff member

  static Scope handed(Via);
  static Scope thisMonth();  // up to today, or to monitorsDay
  static Scope thisTerm();
  Scope of(std::optional<qint64> member) const { return {first, last, member}; }
  Scope ofHandedStaff() const { return of(dmdata.dmSYAINCODE); }
  void hand(Via) const;
  void handStaff() const;

  QString theirs(const QString &column = "SYAINCODE") const;  // a further condition, or nothing
  QString in(const QString &dayColumn, const QString &staffColumn = "SYAINCODE") const;
  // :FIRST, :LAST, :STAFF, and the codes that analyses ask for
  Parameters with(const Parameters &more = {}) const;
  QString heading(const QString &period = "期間") const;
  QString days() const { return fromTo(first, last); }

  template <class Firm, class Twin>
  void open(Screen &s, Via v) const {
    hand(v);
    if (staff)
      s.show<Twin>(&s);
    else
      s.show<Firm>(&s);
  }
};

Choices colourNames();  // AKA_KURO_F of vouchers, lines and sales rows
QList<Search> kindButtons();
QString monthText(const Row &, const QString &year = "NEN", const QString &month = "TUKI");

// The columns of a family, each under all the captions that its members use: "伝票番号|伝番".
struct Catalogue {
  QList<Field> all;
  QList<Field> operator()(const QString &captions) const;  // in this order; blanks part them
};
QList<Field> captioned(QList<Field>, const QString &captions);  // one a column, for those made without
using Captions = QMap<QString, QString>;                        // by the columns' names
QList<Field> recaptioned(QList<Field>, const Captions &);
Field countOf(const QString &caption, const QString &name);

// For List::prepare: a row has a rate only where both its figures are above 0
void ratesOnlyOfGains(RowSet &);
void computeRates(RowSet &, const QList<Field> &);  // the same, of these columns
void printAs(List &, const QString &title, const QList<Field> &, QSizeF paper = A4Across);
bool showAnalysis(QWidget *owner, List);  // no caption is cut, and the rows are read only once
QList<Field> roomy(QList<Field>);         // wide enough for their captions

// For a grouped query: RENKEN, RENURI, RENRI, the same with YOU, JIXYU and SON, and with GOU for all kinds.
QString sumsByKind(const QString &sales, const QString &profit);
// Gives a query that is grouped by STAFF the name SYAIN and the order of the staff list.
QString byStaff(const QString &grouped);
using StaffOpener = std::function<void(Listing &, const Row &)>;
StaffOpener forRowsStaff(Command open);  // hands over the STAFF of such a row

void openVoucher(Listing &, const Row &);  // KENMEI_F, DEN_NO
void mailAnybody(Screen &);
void focusStaff(qint64 staff);  // into dmSYAINCODE and dmTANTOU_SYAINCODE, with their names

// How many, with their sales and profit
struct Tally : Figure {
  qint64 count = 0;
};
Tally tally(const Row &);  // of KEN, URI, RI

}  // namespace analytics
