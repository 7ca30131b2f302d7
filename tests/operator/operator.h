// Works the program as a person does: each step is taken as soon as the screen on top allows it.
//   operate({choose("山田商店"), type("締日", "40"), press("保存"), reads("締日は"), press("OK")});
//   show<TSIIRE_LIST>(nullptr);
//   EXPECT_TRUE(allDone());
#pragma once
#include <QDate>
#include <QWidget>
#include <functional>
#include <ostream>

// The clock of every test stands on this day, for which the sample firm was made.
inline const QDate testDay = QDate::fromString(TEST_DAY, Qt::ISODate);

struct Step {
  QString what;
  std::function<std::function<void()>(QWidget *top)> find;  // gives what to do, or nothing yet
};

Step press(
    const QString &caption, int nth = 1);  // a button, also of a message box; the nth with this caption
Step type(const QString &caption, const QString &text);    // into the box with this caption
Step pickIn(const QString &caption, const QString &text);  // from the combo box with this caption
Step openPicker(const QString &caption);                   // of the box with this caption
Step tick(const QString &caption);                         // a check box or radio button
Step tab(const QString &caption);                          // turns to this tab
Step key(Qt::Key, Qt::KeyboardModifiers = {});
Step keys(const QString &text);  // typed where the cursor is
// Enter, or Tab, box after box, until the cursor stands in
// the one with this caption or a screen with this title opens
Step enterTo(const QString &caption);
Step tabTo(const QString &caption);
Step cursorOn(const QString &caption);  // the box or button with this caption has the cursor
Step choose(const QString &text);       // the row that shows this text, then Enter
Step mark(const QString &text);         // the row that shows this text, without Enter
Step cell(const QString &row, const QString &column, const QString &text);  // types into a table's cell
Step pressInCell(const QString &row, const QString &column);  // clicks the button in a table's cell
Step reads(const QString &text);  // a message, label, box, cell or page of the preview says this
Step within(const QString &panel, const Step &);  // where other panels have the same captions
Step closeWindow();                               // the window's own close button
Step check(std::function<void()>);                // looks at anything in between

void operate(const QList<Step> &);  // before the call that opens the first screen
bool allDone();                     // afterwards: every step was taken

inline void PrintTo(const QString &text, std::ostream *out) { *out << '"' << text.toStdString() << '"'; }
