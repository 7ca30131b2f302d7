// A voucher as its papers print it: the header, the lines, and the texts that stand for their codes.
#pragma once
#include "platform/database/row_set.h"

struct Printed {
  Row header;  // of DEN_MAIN; or a user's card with SYSSETU_NME and KEAMANENAME for its office and care
               // manager
  Rows lines;
  Value paidOn = {};  // the voucher whose payments settle it

  QString text(const QString &column) const { return display(header[column]); }
  QString amount(const QString &column) const { return display(header.integer(column), Look::Amount); }
  QString percent(const QString &column) const;  // to a tenth
  QString sama(const QString &column) const;     // nothing without a name
  QString named(const QString &column, const Choices &names) const { return names.text(header[column]); }
  QString payday() const;  // of the month after
};

struct LineChoice {
  QString where = "true";
  Parameters with = {};
  QString order = "SUBINDEX";
  QString table = "DEN_SUB";
};
// Beside its own columns a line has PUBLIC, what insurance and public funds pay together, and PERIOD.
Printed printedVoucher(qint64 DEN_NO, const LineChoice & = {});
// In this order, with only these columns of the header beside
// DEN_NO: each memo that is read is a trip to the server.
QList<Printed> printedVouchers(const QList<qint64> &, const QString &columns, const LineChoice & = {});

// SQL: as what a line of DEN_SUB is charged, in the words of all papers, with periodCodes
extern const QString printedPeriod;
extern const Parameters periodCodes;

// The line as it costs with this share of the insurance
Row chargedAt(const Row &line, qint64 HOKEN_RITU);
// The lines as a full month costs, where they were charged for half, by
// the day or not at all. Doubling the half would double its rounding, too.
Rows asFullMonths(const Rows &lines, qint64 HOKEN_RITU);
