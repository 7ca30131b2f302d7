// Sales and profit analyses. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(TTOUGETU_ZENSYA_SIN_FRM);  // company monitor: staff progress grid and activity boxes
DOOR(TURIAGERIYOUfrm);          // all sales rows of one user, from the user card
DOOR(Turiage_BUNSEKIMAINFRM);   // confirmed-sales analyses, company
DOOR(TURIAGESISETUFRM);         // sales rows of one office
DOOR(TURIAGEKEAMANE);           // sales rows of one care manager
DOOR(TRIEKI_BUNSEKIMAINFRM);    // confirmed-profit analyses, company, two modes
DOOR(TURIAGE_MOKU_MENTEFRM);    // choose the month whose targets are entered or changed
DOOR(TEIGIXYOU_MANEMENUFRM);    // staff sales-management menu
DOOR(TKEIRI_KIXYOUTU_FRM);      // accounting menu, three tabs
