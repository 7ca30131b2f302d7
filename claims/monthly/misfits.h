// The words of misfit() for a list of records (不備).
#pragma once
#include "platform/database/database.h"

using Misfits = QHash<qint64, QString>;
Misfits misfitsOfRecords(const QString &where, const Parameters &given);  // by record; M is the record
