// The monthly claim.
#pragma once
#include "app/doors.h"

DOOR(Trentaru_kmainfrm);  // rental office menu
// A service record, read only; "閉じる" is told in dmSENTAKU_F
DOOR(TSERVISE_RIFRMDENWA2, takes(dmDEN_NO), gives(dmSENTAKU_F));
// Service records of one office's users in the current month
DOOR(Tservice_MASTER_JIGIXYOU, takes(dmSYSETU_CODE));
DOOR(Tservicefrm_k, takes(dmSYSETU_CODE, dmNEN, dmTUKI));  // service records of one office in a past month
DOOR(Tservicefrm_kZEN, takes(dmNEN, dmTUKI));              // all service records of a past month
// What was claimed for one user in a month
DOOR(Tservicefrm_SEIKYUFRM, takes(dmHON_CODE, dmM_NEN, dmM_TUKI));
DOOR(Tservice_mainFRM);                       // the month's running rentals
DOOR(Tservice_HENFRM, takes(dmNEN, dmTUKI));  // last month's service records, to correct

DOOR(Tservice_MASTERSAKU_FRM);                                // confirms the service month that is due
DOOR(Tkokuhofrm);                                             // checks and builds the claim month in progress
DOOR(Tservice_SAISEI_FRM);                                    // its temporary and re-claim records
DOOR(Tserviceyofrm, takes(dmDEN_NO));                         // a record, from the build's list
DOOR(TSERVISE_DEN_SAKU, takes(dmDEN_NO));                     // the same, to delete a temporary voucher
DOOR(Tservicefrm_k33, takes(dmHON_CODE, dmM_NEN, dmM_TUKI));  // lines of a user in a claim month
DOOR(TSERVICE_JIGIXYOUFRM, takes(dmSYSETU_CODE, dmNEN, dmTUKI));  // provision table of an office's month

// The review, which the office menu opens
DOOR(TKOKUHO_SINSA_MENYUFRM);                            // the review that is due
DOOR(TSINSA_KAKUNIN_FRM, takes(dmKIKAN2_DAY2));          // the review of a month
DOOR(TSINSA_KEXTUTEI_KENFRM, takes(dmM_NEN, dmM_TUKI));  // its decisions
DOOR(TKOKUHO_MIKETU_FRM);                                // claims that are not settled
