// What a rental voucher must hold before it is saved. The first case that holds refuses, in the order of the list.
#pragma once
#include "voucher.h"

QList<Case> orderChecks(const Voucher &);  // it is ordered, changed after the order, or completed
QList<Case> printChecks(const Voucher &);  // it is only kept and printed
