// What menus know of the firm: who is signed in, their rights,
// staff and suppliers to choose, periods to hand over.
#pragma once
#include "app/dm_data.h"
#include "platform/forms/menu.h"

QString menuHeading();          // today and the signed-in staff member
void focusSignedIn();           // who becomes the staff member in focus, whom the opened screens read
void writeMail(Screen &);       // as that staff member
extern const MenuBoxes myself;  // no box: the same, and :STAFF

enum class Right { Sales, Accounting, Management, Maintenance };
Command allowed(Right, Command open);

PickedBox staffChoice(const QString &missing);          // :STAFF; empty at first
PickedBox signedInStaffChoice(const QString &missing);  // the signed-in one at first
PickedBox supplierChoice(const QString &missing);       // :SUPPLIER

PeriodBoxes lastDays(int days, HandPeriod);  // up to today
PeriodBoxes monthUpToToday(HandPeriod);
void asTexts(QDate first, QDate last);  // dmDAY11, dmDAY22
