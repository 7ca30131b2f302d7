// A rented month on its way to the dialogs that change it (doors.h), through the data module, and back.
#pragma once
#include "rented_month.h"

class Grid;
class QWidget;

void handTerms(const RentedMonth &);  // what each of them reads: the month, who pays, the addresses
void handLine(const RentedMonth &, int line);
// For all lines at once. False when the dialog was left.
bool decideBy(bool (*dialog)(QWidget *owner), QWidget *owner, RentedMonth &, Decision::What);

void goToAwaitingOk(Grid &, const RentedMonth &);  // to the first line of its table that still awaits one
