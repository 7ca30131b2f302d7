// The analyses of the daily reports as workbooks. Each row's
// column PLACE, counted from 1, fixes where it stands.
#pragma once
#include "scope.h"

struct Analysed {
  QList<Row> staff, kinds, actions;
};
QString saveStaffWorkbook(const ReportScope &, const Analysed &);
QString saveCompanyWorkbook(const ReportScope &, const Analysed &);
