// The words of misfit() for whole lists (不備).
#pragma once
#include "platform/database/month.h"

using Misfits = QHash<qint64, QString>;
Misfits misfitsOfUsers(Month);  // by user, as the month would be confirmed
Misfits misfitsOfRecords(const QString &where, const Parameters &given);  // by record; M is the record
