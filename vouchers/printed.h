// A rental as its documents print it.
#pragma once
#include "platform/database/row_set.h"

enum class From { Voucher, Contract };  // the lines of today, or those of the delivery

struct Printed {
  Row header;
  RowSet lines;  // in the order of their services

  explicit Printed(qint64 DEN_NO, From = From::Voucher);

  QString text(const QString &column) const { return display(header[column]); }
  QString sama(const QString &column) const {
    const QString name = text(column).trimmed();
    return name.isEmpty() ? name : name + "　様";
  }
  QString payday() const;  // of the month after
  QString named(const QString &column, const QString &sql) const { return choices(sql).text(header[column]); }
};

// Lines charged for half a month, as a full month costs. Doubling the half would double its rounding, too.
void countFullMonths(RowSet &lines, qint64 HOKEN_RITU);
