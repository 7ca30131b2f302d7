// Payments and receivables. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(TDEIRI_ITIRANN_frm);                // everything sold to and paid by one user
DOOR(TKOKUHO_NYUKINFRM);                 // book the month's federation payment per claim, show the rows
DOOR(TRIYOU_NYUKIN_FRM);                 // all payments of one user
DOOR(TJIMU_TIEXTUKUFUM);                 // office checks: collections, purchases, late pickups, ledger, payments
DOOR(TSONKIN_KENSAKU_FRM);               // approve or reject applications
DOOR(TSONKIN_SYOUNIN_ZUMI_KENSAKU_FRM);  // decided write-offs of a period
DOOR(Tnyukindenwafrm);                   // shows the payment dmNYUDEN_NO for a sale or a renovation
DOOR(TRENNYUFRM1);                       // shows a user's payment dmNYUDEN_NO for rentals
DOOR(TRENNYUKOKUHODENWA);                // shows the federation's payment dmNYUDEN_NO
