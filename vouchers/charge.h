// What one line costs, lent for a month or sold, and who pays it.
//
// A finished renovation is billed as it was ordered, and costs what was used. Each column of its lines means
// one thing from the estimate to the last correction:
// - M_TANKA, M_KINGAKU, M_ZEIGAKU, M_SEIKYU: price, sales, tax and bill of what was ordered.
// - M_SUURIXYOU2, SYOKI_GENKA, SYOKI_RIEKI: from the completion on the quantity that was ordered, its
//   purchase and profit; nothing for an item that was added on site.
// - M_SURIXYOU, M_GENKA, M_SIIREGAKU, M_RIEKI: quantity, cost, purchase and profit, as ordered until the
//   completion, then of what was used. An unused item costs nothing.
//
// So whoever puts a quantity beside an amount, or copies a line, asks orderedQuantity and orderedCost;
// papers are printed asOrdered or asBuilt. Only another price, quantity or tax on a black voucher changes
// the bill.
#pragma once
#include "codes.h"
#include "platform/database/row_set.h"

// The columns of a voucher line that its charge reads and writes.
struct ChargedLine {
  qint64 RENTARU_KIKAN_F = Period::Full;
  qint64 HIYOU_F = CostClass::Insured;
  qint64 SEIKATUHOGO_F = Assistance::None;
  qint64 HENKOU_F = 0;  // a line that is taken off and has no charge loses its price too
  qint64 ZEI_F = TaxClass::None;
  Decimal ZEIRITU{};      // 0.1 is 10 %
  qint64 M_SURIXYOU = 1;  // quantity
  qint64 STANI = 0;       // care units of one piece in a month
  Yen M_TANKA = 0;        // price of one piece in a month
  Yen M_GENKA = 0;        // cost of one piece in a month

  qint64 TANI2 = 0;                                // care units of the line
  Yen M_KINGAKU = 0, M_ZEIGAKU = 0, M_SEIKYU = 0;  // sales without tax, tax, both
  Yen UTI_ZEI = 0, SOTO_ZEI = 0;                   // the tax again, as in the price or on top of it
  Yen M_SIIREGAKU = 0, M_RIEKI = 0;                // purchase, profit
  qint64 RIEKI_RITU = 0;                           // profit in percent
  Yen KOKUHO_SEIKYU = 0, KOUHI_SEIKYU = 0,
      RIYOUSA_SEIKYU = 0;  // M_SEIKYU is paid by insurance, public funds, user
  Yen UTI_URIAGE = 0, SOTO_URIAGE = 0, HIKAZEI_URIAGE = 0;  // M_KINGAKU by kind of tax

  bool operator==(const ChargedLine &) const = default;
};

ChargedLine chargedLine(const Row &);
QStringList chargedColumns();  // all that a charge reads and writes

constexpr Decimal TANI_TANKA = 10;  // yen for a care unit

// HOKEN_RITU is the insurance's share in percent. False when the line has no charge and keeps what it had.
bool MEISAI_KEISAN(ChargedLine &, qint64 HOKEN_RITU);
bool MEISAI_KEISAN(RowSet &lines, int row, qint64 HOKEN_RITU);  // of columns with these names
void waiveCharge(RowSet &lines, int row);  // all amounts are 0; price, cost and units of a piece stay
void chargeMonth(RowSet &lines, int row, qint64 HOKEN_RITU);  // of what is lent, by its period

// Of a line that is sold or built in: what was ordered, and is billed. From its completion on, a renovation
// keeps it beside the quantity used and the final cost. What was added on site isn't billed.
qint64 orderedQuantity(const Row &line);
Yen orderedCost(const Row &line);  // of one piece
bool wasOrdered(const Row &line);

// Such a line's amounts, the five tax columns, and its part of the insured total.
void chargeSale(RowSet &lines, int row);
void splitCover(RowSet &lines, int row);    // only the last
void reckonProfit(RowSet &lines, int row);  // of what was used, at its final cost

Yen taxIn(Yen price, Decimal ZEIRITU);    // of a price that includes it
Yen taxOn(Yen price, Decimal ZEIRITU);    // on top of a price, or of a purchase
void splitSales(ChargedLine &);           // fills the three ..._URIAGE
void splitSales(RowSet &lines, int row);  // these, UTI_ZEI and SOTO_ZEI
