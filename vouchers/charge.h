// What one rental line costs in a month, and who pays it.
#pragma once
#include "platform/database/row_set.h"

// The columns of a voucher line that its charge reads and writes.
struct ChargedLine {
  qint64 RENTARU_KIKAN_F = 1;  // 1 full month, 2 half month, 3 no charge
  qint64 HIYOU_F = 1;          // 1 insurance, 2 insurance applied for, 3 self-pay
  qint64 SEIKATUHOGO_F = 1;    // public assistance: 1 none, 2 beside the insurance, 3 pays all
  qint64 HENKOU_F = 0;         // 3 takes the line off: without a charge all its amounts become 0
  qint64 ZEI_F = 3;            // tax: 1 in the price, 2 on top of it, 3 none
  Decimal ZEIRITU{};           // 0.1 is 10 %
  qint64 M_SURIXYOU = 1;       // quantity
  qint64 STANI = 0;            // care units of one piece in a month
  Yen M_TANKA = 0;             // price of one piece in a month
  Yen M_GENKA = 0;             // cost of one piece in a month

  qint64 TANI2 = 0;                                             // care units of the line
  Yen M_KINGAKU = 0, M_ZEIGAKU = 0, M_SEIKYU = 0;               // sales without tax, tax, both
  Yen UTI_ZEI = 0, SOTO_ZEI = 0;                                // the tax again, as in the price or on top of it
  Yen M_SIIREGAKU = 0, M_RIEKI = 0;                             // purchase, profit
  qint64 RIEKI_RITU = 0;                                        // profit in percent
  Yen KOKUHO_SEIKYU = 0, KOUHI_SEIKYU = 0, RIYOUSA_SEIKYU = 0;  // M_SEIKYU is paid by insurance, public funds, user
  Yen UTI_URIAGE = 0, SOTO_URIAGE = 0, HIKAZEI_URIAGE = 0;      // M_KINGAKU by kind of tax

  bool operator==(const ChargedLine &) const = default;
};

constexpr Decimal TANI_TANKA = 10;  // yen for a care unit

// HOKEN_RITU is the insurance's share in percent. False when the line has no charge and keeps what it had.
bool MEISAI_KEISAN(ChargedLine &, qint64 HOKEN_RITU);
bool MEISAI_KEISAN(RowSet &lines, int row, qint64 HOKEN_RITU);  // of columns with these names
bool isCharged(const Row &line, qint64 HOKEN_RITU);             // its amounts are what it would be charged now

Yen taxIn(Yen price, Decimal ZEIRITU);    // of a price that includes it
Yen taxOn(Yen price, Decimal ZEIRITU);    // on top of a price, or of a purchase
void splitTax(ChargedLine &);             // fills UTI_ZEI and SOTO_ZEI
void splitSales(ChargedLine &);           // fills the three ..._URIAGE
void splitSales(RowSet &lines, int row);  // all five
