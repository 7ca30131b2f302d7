// What the dialogs that end a line, or all of them, have in common.
#pragma once
#include "platform/forms/screen.h"

// 終了日, 引上日 and 引上時間 are typed in the record's columns of a voucher line.
QWidget *pickupTimeBox(Screen &, Record &line, const QString &waiting);  // typed or picked; or notFetched
Case endDayMissing(const Row &line);
QList<Case> pickupMissing(const Row &line);  // its day or its time

// What was confirmed holds for the days that were checked: another day takes `word` and `flag` back.
void withdrawWithDays(Record &line, const QStringList &days, const QString &word, const QString &flag);
