// The order of a voucher without windows: its lines as they
// are decided, and the deliveries that its save plans.
#pragma once
#include "app/codes.h"
#include "vouchers/codes.h"

struct OrderKind {
  QString title, dates;
  Stage::Code MITUMORI_F;  // the voucher's stage once it is ordered
};

class VoucherOrder {
public:
  explicit VoucherOrder(qint64 DEN_NO);

  Record voucher{"DEN_MAIN"};
  RowSet lines{"HAXTUTIXYU_T"};  // with "KAKUNIN": whether the line is decided
  OrderKind kind;
  bool demo = false;

  bool isRental() const { return voucher.integer("KENMEI_F") == Business::Rental; }
  bool isRenovation() const { return voucher.integer("KENMEI_F") == Business::Renovation; }
  QDate neededOn(const Row &line) const;  // the day of its own trip, else the voucher's

  void confirm(int line) {
    lines.set(line, "confirmed", 1);
  }  // its voucher's line will take what was decided
  // The first that nobody has decided, else -1. Before a sheet is printed also one whose supplier has to be
  // asked again.
  int openLine(bool printed) const;
  void write(Transaction &, bool printed);
  QList<qint64> suppliersToWrite() const;  // who has an order, or had one that is called off

private:
  QHash<qint64, QDate> trips;  // by the voucher's line
  bool isDecided(const Row &line) const;
  void noteSheets(Transaction &) const;
};
