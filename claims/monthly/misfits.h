// What a month's lists name as 不備: until the confirmation by what a user rents and by his card as it holds
// for the month, afterwards by his record. The rules are the same, so nobody is named only afterwards.
#pragma once
#include "platform/database/month.h"
#include "vouchers/terms.h"

// Why the insurance would not pay what is claimed for a month, by its record or by its card; in words. What
// is billed below 0 stops the build.
QString uncertified(const Row &, Month, qint64 plannedUnits);
inline const QString noNumber = "被保険者番号なし";

QStringList misfitColumns();
QStringList misfitsOfLine(const Row &line, const Row &whose, Month, LineReckoning = nullptr);
// All words. Beside a month's values and sums stand what the card says today (IMA_…) and the month before
// (ZEN_…).
QString misfitsOf(const Row &whose, Month, qint64 plannedUnits, QStringList ofLines);

using Misfits = QHash<qint64, QStringList>;
Misfits misfitsOfRecords(const QString &where, const Parameters &given);  // of their lines; M is the record
