// While it lives, a test works on the sample firm of twelve months.
#pragma once
#include "firm.h"
#include "platform/database/database.h"

class WholeYear {
public:
  WholeYear() { turnTo("year.fdb"); }
  ~WholeYear() { turnTo(usual); }

private:
  const QString usual = madeFirm;

  static void turnTo(const QString &firm) {
    madeFirm = firm;
    Transaction().commit();  // a firm in which nothing was written would be kept
    freshFirm();
  }
};
