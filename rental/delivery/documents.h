// The papers that go along with a rental contract.
#pragma once
#include "vouchers/printed.h"
class QWidget;

enum class From { Voucher, Contract };                       // the lines of today, or those of the delivery
Printed printedRental(qint64 DEN_NO, From = From::Voucher);  // its lines in the order of their services

Printed rentedToday(qint64 DEN_NO);  // the same to its user as his card is now

// What the rental dmDEN_NO and the user's other rentals cost this month and later
bool printEstimate(QWidget *owner);
bool printTerms(QWidget *owner);  // the contract's articles
