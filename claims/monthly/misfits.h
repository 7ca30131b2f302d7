// What a month's lists name as 不備.
#pragma once
#include "platform/database/month.h"

// Why the insurance would not pay what is claimed for a month, by its record or by its card; in words. What
// is billed below 0 stops the build.
QString uncertified(const Row &, Month, qint64 plannedUnits);
inline const QString noNumber = "被保険者番号なし";

// The words of misfit()
using Misfits = QHash<qint64, QString>;
Misfits misfitsOfRecords(const QString &where, const Parameters &given);  // by record; M is the record
