// A balance by its parts: a column for each part and one for their sum.
#pragma once
#include "balances.h"
#include "platform/forms/screen.h"

struct BalanceLine {
  QString caption, sumCaption;
  QString BalancePart::*column;
  bool typed = false;
};
QWidget *balanceTable(Screen &, Record &, const QString &salesCaption, const QList<BalanceLine> &);
