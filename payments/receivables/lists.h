// What the lists of the receivables share.
#pragma once
#include "app/business_names.h"
#include "app/carried.h"
#include "app/dm_data.h"
#include "platform/forms/list_paper.h"
#include "platform/forms/menu.h"

namespace receivables {

struct Days {  // both included
  QDate first, last;
  static Days handed();  // dmDAY11, dmDAY22
  QString text() const { return fromTo(first, last); }
  Parameters with() const { return {{"FIRST", first}, {"LAST", last}}; }
  Command handing(Command open) const;  // whatever another list has left there meanwhile
};

inline Field amount(const QString &caption, const QString &name, int width = 9) {
  return {caption, name, width, Look::Amount};
}

// "2026年5月" and the ending, from NEN and TUKI behind this prefix; nothing without a month.
Value monthIn(const Row &, const QString &prefix, const QString &ending);
void addDaysOverdue(RowSet &, const QString &dueColumn);  // KEIKABI

// What a month's bills come to. The last two columns are reckoned from each user's records whenever something
// names them: a list asks for them once, and takes what follows from them from here.
inline const QString billed = "ZEN_ZAN, NYUKIN_GOUKEI, SEIKYU_GOUKEI, ZAN_GAKU, TOU_SEIKYU, M_TYOUSEI";
void addBilled(RowSet &);  // CARRIED from the last bill, LOWERED in older months, ADJUSTED in all, TOTAL

// What stands above a list
using Above = std::function<QWidget *(Listing &)>;
using Facts = QList<std::pair<QString, QString>>;
Above factBoxes(const QString &title, const Facts &);
QString inALine(const Facts &);
Above menuLine(const MenuLine &);
Above sideBySide(const QList<Above> &);

// Buttons that each show a part of the list, and a box that tells which. Copies share it.
class Modes {
public:
  struct Mode {
    QString button;
    Keep keep;               // none: all rows
    QString caption = {};    // where it is not the button's
    QString otherwise = {};  // refuses with this where no row is kept
  };
  explicit Modes(const QList<Mode> &, const QString &all = "全表示");
  QWidget *operator()(Listing &) const;
  QString caption() const { return shown->text("MODE"); }

private:
  QList<Mode> modes;
  QString all;
  std::shared_ptr<Record> shown;
};

Action doing(const QString &caption, Command);
Action closingAfter(const Action &);
Action ofUserInRow(const QString &caption, Command open);  // with the current row's HON_CODE in dmHON_CODE

// A list whose "閉じる" does this, and accepts the list where it succeeds.
bool listClosedBy(QWidget *owner, const List &, const std::function<void(Listing &)> &);

}  // namespace receivables
