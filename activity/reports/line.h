// A daily report's line
#pragma once
#include "platform/database/row_set.h"

void takeReportLine(RowSet &, int row);  // as its dialog gives it
