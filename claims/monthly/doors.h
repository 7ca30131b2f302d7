// The monthly claim. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(Trentaru_kmainfrm);         // rental office menu
DOOR(TSERVISE_RIFRMDENWA2);      // the service record dmDEN_NO, read only; "閉じる" is told in dmSENTAKU_F
DOOR(Tservice_MASTER_JIGIXYOU);  // service records of one office's users in the current month
DOOR(Tservicefrm_k);             // service records of one office in a past month
DOOR(Tservicefrm_kZEN);          // all service records of a past month
DOOR(Tservicefrm_SEIKYUFRM);     // what was claimed for one user in a month
DOOR(Tservice_mainFRM);          // the month's running rentals
DOOR(Tservice_HENFRM);           // last month's service records, to correct

DOOR(Tservice_MASTERSAKU_FRM);  // confirms the service month that is due
DOOR(Tkokuhofrm);               // checks and builds the claim month in progress
DOOR(Tservice_SAISEI_FRM);      // its temporary and re-claim records
DOOR(Tserviceyofrm);            // the record dmDEN_NO, from the build's list
DOOR(TSERVISE_DEN_SAKU);        // the same, to delete a temporary voucher
DOOR(Tservicefrm_k33);          // lines of dmHON_CODE in the claim month dmM_NEN, dmM_TUKI
DOOR(TSERVICE_JIGIXYOUFRM);     // provision table of dmSYSETU_CODE in dmNEN, dmTUKI

// The review, which the office menu opens
DOOR(TKOKUHO_SINSA_MENYUFRM);  // the review that is due
DOOR(TSINSA_KAKUNIN_FRM);      // the review of dmM_NEN, dmM_TUKI
DOOR(TSINSA_KEXTUTEI_KENFRM);  // its decisions
DOOR(TKOKUHO_MIKETU_FRM);      // claims that are not settled
