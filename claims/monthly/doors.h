// The monthly claim. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(Trentaru_kmainfrm);         // rental office menu
DOOR(TSERVISE_RIFRMDENWA2);      // the service record dmDEN_NO, read only; true when left to print
DOOR(Tservice_MASTER_JIGIXYOU);  // service records of one office's users in the current month
DOOR(Tservicefrm_k);             // service records of one office in a past month
DOOR(Tservicefrm_kZEN);          // all service records of a past month
DOOR(Tservicefrm_SEIKYUFRM);     // what was claimed for one user in a month
DOOR(Tservice_mainFRM);          // the month's running rentals
DOOR(Tservice_HENFRM);           // last month's service records, to correct
DOOR(TSAISEIKYUFRM);             // corrects last month's record of one user
