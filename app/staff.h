// A staff member by code.
#pragma once
#include <QString>

QString staffName(qint64 code);
void handStaff(qint64 code);  // dmSYAINCODE, dmSYAIN
