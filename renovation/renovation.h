// A renovation without its screens: the rules it follows,
// how it is opened, and what is written, stage by stage.
#pragma once
#include "vouchers/selling.h"

// Up to the order
extern const VoucherRules newWorksRules, copiedWorksRules, changedWorksRules;
void endMovesWithStart(Voucher &);
extern const Writing worksWriting;
void startWorks(Voucher &);
void copyWorks(Voucher &);  // a new one with the contents, the cover and the lines of dmDEN_NO
void changeOrderedWorks(Transaction &, Voucher &);

// The completion of dmDEN_NO. Each line awaits its check; one that is added costs, and sells for nothing.
extern const VoucherRules finishingRules;
void openToFinish(Voucher &);
void finishWorks(Transaction &, Voucher &);

// The office's correction in place, while the month of the completion is open
extern const VoucherRules correctionRules;
void correctWorks(Transaction &, Voucher &);

// Once it is closed the source stays: a red voucher reverses it, and a black one replaces it.
extern const VoucherRules blackVoucherRules;
struct RedAndBlack {
  Row source;
  qint64 red = 0;

  void open(Voucher &black);  // draws both numbers
  void write(Transaction &, Voucher &black) const;
};
