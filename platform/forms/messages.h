// What the program tells and asks a person. Each kind has its sign; a test tells them apart by
// QMessageBox::icon().
#pragma once
#include <QString>
class QMessageBox;
class QWidget;

void tellNotice(QWidget *owner, const QString &title, const QString &text);   // Information: good to know
void tellRefusal(QWidget *owner, const QString &title, const QString &text);  // Warning: not like this
// Critical: it went wrong, and not through the person. Technical words in `why` are only shown as the detail.
void tellFailure(QWidget *owner, const QString &title, const QString &why, const QString &heading = {});

// A question before what can't be taken back: its button says what it does. Esc and the other one leave all
// as it is.
bool agrees(QWidget *owner, const QString &title, const QString &question, const QString &button,
    const QString &other = "キャンセル");

int ask(QMessageBox &);  // as exec(), and a short text doesn't cut the title

bool forStaff(const QString &text);  // it begins in their language, not in that of a library or a programmer
