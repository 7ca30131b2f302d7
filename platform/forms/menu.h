// Menus: buttons that open screens, the boxes that say for what, and the checks that come first.
//   const PeriodBoxes days(today.addDays(-3), today, asTexts);
//   {"期間", days, {{"検索", ifAny({days}, {"T where D between :FIRST and :LAST"}, "ありません",
//   opens<Tlist>)}}}
//
// A menu is pages of groups of lines, each line some boxes and their buttons. Boxes refuse while they are
// empty, hand their values to the data module and name them for the query. Commands wrap each other, and the
// outer one checks first: given, ifAny, ifCounted, filling, allowed (a right). Staff, suppliers, rights and
// the usual periods are in app/masters/menu_tools.h, users and offices in customers/menu_boxes.h, a
// voucher's call in vouchers/menu_calls.h.
#pragma once
#include "platform/database/month.h"
#include "screen.h"

using Command = std::function<void(Screen &)>;  // may refuse: the message is shown and nothing opens

template <class T>
void opens(Screen &s) {
  s.show<T>(&s);
}

// Boxes in front of a button. Copies share what is typed,
// so the same boxes can serve several buttons and tabs.
struct MenuBoxes {
  std::function<QWidget *(Screen &)> make = {};
  // Refuses while they are empty, hands their values to
  // the screen that will open, and names them for a query.
  std::function<Parameters()> give = {};
  std::shared_ptr<Record> typed = {};
};

struct NumberBox : MenuBoxes {  // :NUMBER. Enter in it presses the button beside it.
  NumberBox(qint64 &handedIn, const QString &missing);
  qint64 *handedIn;
};

using HandPeriod = std::function<void(QDate first, QDate last)>;
HandPeriod into(QDate &first, QDate &last);
struct PeriodBoxes : MenuBoxes {  // :FIRST, :LAST
  PeriodBoxes(QDate first, QDate last, HandPeriod);
  void set(QDate first, QDate last) const;
};

struct MonthBoxes : MenuBoxes {  // :NEN, :TUKI, :FIRST, :LAST
  MonthBoxes(Month, std::function<void(Month)> hand);
  Month month() const;
};
Parameters daysOf(Month);  // :FIRST, :LAST

// Filled by a picker that leaves its choice in two variables; they get it back when a button needs it.
struct PickedBox : MenuBoxes {
  PickedBox(const QString &parameter, bool (*picker)(QWidget *), qint64 &code, QString &name,
      const QString &missing, int width);
  void set(qint64 code, const QString &name) const;
  MenuBoxes fixed() const;  // the same, only to be read
};

struct Counter : MenuBoxes {  // of what waits; empty until it has counted
  explicit Counter(std::function<qint64()> count);
  std::function<void()> recount;
};

// Commands, each around the one that opens the screen

struct Wanted {
  QString rows;  // what follows "from"
  Parameters with = {};
};
void needRows(const Wanted &, const QString &otherwise);

Command given(const QList<MenuBoxes> &, Command open);
Command ifAny(const QList<MenuBoxes> &, const Wanted &, const QString &otherwise, Command open);
Command ifCounted(const Counter &, const QString &otherwise, Command open);  // counts again afterwards
Command filling(const QList<NumberBox> &, Command list);  // with the number that the list leaves

// A box with "検索" for the first row that has the typed value in this column.
struct Lookup {
  QString column, table;
  QString missing, none;
  std::function<void(const Row &)> found;
  QString order = {};
  // For what people type otherwise than it is stored: what is compared, in place of the column
  QString stored = {};
  std::function<QString(const QString &)> typed = {};
};
QWidget *lookupBox(Screen &, Record &, const Lookup &);

// The declaration

struct MenuButton {
  QString caption;
  Command open;
};
struct MenuLine {
  MenuLine(const QString &caption, Command open) : buttons{{caption, std::move(open)}} {}  // a button alone
  MenuLine(const QString &caption, const MenuBoxes &boxes, const QList<MenuButton> &buttons = {})
      : caption(caption), boxes(boxes), buttons(buttons) {}
  QString caption;
  MenuBoxes boxes;
  QList<MenuButton> buttons;
};
struct MenuGroup {
  QString title;
  QList<MenuLine> lines;  // buttons without any boxes among them are large
  QString note = {};
};
struct MenuPage {
  QString tab;
  QList<MenuGroup> groups = {};          // side by side
  QList<QList<MenuGroup>> columns = {};  // or one below the other
};
struct Menu {
  QString title;
  QString heading = {};           // the staff member, the day
  QList<MenuButton> corner = {};  // beside "閉じる"
  QList<MenuPage> pages;
  int firstPage = 0;
};
bool menu(QWidget *owner, const Menu &);

// For screens that are a menu and more
QWidget *menuGroup(Screen &, const MenuGroup &);
QWidget *menuPage(Screen &, const MenuPage &);
