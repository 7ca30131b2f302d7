// A daily report's line on its way to a dialog and back, through the data module.
#pragma once
#include "platform/database/row_set.h"

void handReportLine(const Row &line);  // with its day
void takeReportLine(RowSet &, int row);
