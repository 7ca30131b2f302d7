// Schedule items as lists and cards hold them until they are stored.
#pragma once
#include "platform/forms/listing.h"

void computeScheduleColumns(RowSet &);  // "subject", "voucher" and "details"

// What a schedule dialog has confirmed, into a row
void takeScheduleItem(RowSet &, int row, qint64 staffCode, const QString &staff);
int addScheduleItem(RowSet &, qint64 staffCode, const QString &staff);  // gives the new row

// To be added to the question whether it is to be deleted: a colleague may drive there.
QString whatIsNotCalledOff(const Row &item);

bool changeScheduleItem(QWidget *owner, const Row &);  // in the dialog; true when it was confirmed
