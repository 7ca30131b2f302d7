#include "staff.h"

#include "dm_data.h"
#include "platform/database/row_set.h"

QString staffName(qint64 code) { return choices("select SYAINCODE, SYAIN from SYAIN").text(code); }

void handStaff(qint64 code) {
  dmdata.dmSYAINCODE = code;
  dmdata.dmSYAIN = staffName(code);
}
