// The two reports on a visit that a care manager gets, as
// they begin: monitoring, and why the equipment was chosen.
#pragma once
#include "platform/database/row_set.h"

struct Monitoring {
  Record report{"MONITARING_MASTER"};
  RowSet items{"MONITARING_SUB"};

  Monitoring();
  void start(qint64 NO_ID, qint64 HON_CODE);  // with what the user rents in this month
  void open(qint64 NO_ID);
  void write(Transaction &);
};

void startSelection(Record &report, qint64 DEN_NO);  // of NINTEI_HOUKOKU
void openSelection(Record &report, qint64 DEN_NO);
Rows selectedProducts(qint64 DEN_NO);  // of the contract

class Screen;
void openInspectionReports(Screen &);  // from dmSENTAKU_DAY1 to dmSENTAKU_DAY2; refuses without any
