// Product sales. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(Tyohin_denwa_frm);  // read-only product-sale voucher dmDEN_NO; true when left to print
DOOR(Thanmainfrm);   // sales staff's menu: new, copy, change, complete and find product-sale and renovation vouchers
DOOR(TYOUHIN_MAIN);  // office menu: cancel, delete, correct vouchers; invoices; payments and payment searches
DOOR(Tyouhin_nouhin_itiranFRM);  // completed unpaid vouchers awaiting their invoice; issues them all in one run
DOOR(Tinsatufrm);                // print menu of the sale dmDEN_NO
DOOR(Tyohindenfrm);              // a short look at the sale or renovation dmDEN_NO, with what is paid
