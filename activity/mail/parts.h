// What the screens that write, read and list mail have in common.
#pragma once
#include "activity/mail.h"

Choices mailSubjects();

QWidget *addressingBoxes(Screen &, Record &mail);  // to everybody, a department or names

QWidget *deadlineBoxes(Screen &, Record &mail);  // with "期限取消"
void checkDeadline(Record &mail);

// With a button of this caption for the target's card
QWidget *targetPanel(Screen &, Record &mail, const QString &cardCaption);
