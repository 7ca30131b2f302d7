// Users, care-support offices and care managers. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

// A user travels as the user block, which handUser() fills.
DOOR(Thenkoufrm);   // the card of the user dmHON_CODE; when it was saved, the user block is his
DOOR(Ttourokufrm);  // registers a user for the staff member and the office in focus; then the user block is
                    // his
DOOR(ThonTfrm);     // pick a user of the office dmSYSETU_CODE: the user block
DOOR(THON_FURI_SEKIFRM);   // pick one of the users read as handUserReading() handed: the user block
DOOR(Thonzenkenfrm);       // pick from all active users, with searches: the user block and dmHOKENSYA2
DOOR(THONKENMAINFRM);      // pick a user by reading or from the whole list: the user block
DOOR(THON_FURI_FRM);       // users read as handUserReading() handed; a choice opens the card
DOOR(ThonzenkenITIFRM);    // list of users by the UserList in dmINSATU_KUBUN, with dmSYAINCODE or dmBI_CODE1
DOOR(Triyou_CARDMAINFRM);  // user card menu: register, find, list
DOOR(TBIKOU_TFRM);         // pick a remark: dmBI_CODE1 and its text dmKOUDOU_NAIYOU

// An office travels as dmSYSETU_CODE and dmSYSSETU_NME, a care manager as dmKEAMANECODE and dmKEAMANENAME.
DOOR(Tsysetuhenfrm);          // an office's card
DOOR(Tsysetusinkifrm);        // registers an office and gives it
DOOR(Tsysetutfrm);            // gives any office, deleted ones too, with dmSHISETUTEL
DOOR(Tsysetuitifrm);          // gives an active office, with dmJIGYOSHANO, dmSISETU_TEL, dmFAX
DOOR(TsysetuitiFURI_KENFRM);  // the same, of those read like dmFURIGANA
DOOR(TsysetuitiFURI_FRM);     // the same, and opens its card
DOOR(TJIGIXYOUKENFRM);        // the same, by a reading typed here or from the whole list
DOOR(TJIGIXYOU_ITIRANFRM);    // list of offices with address marks and sheet print
DOOR(TSISETU_CARDMAINFRM);    // office card menu
DOOR(Tkeahenkoufrm);          // a care manager's card
DOOR(Tkeasinkihonfrm);        // registers a care manager of an office in passing, and gives him
DOOR(Tkeasinkifrm);           // the same, from the office itself: takes dmSHISETUTEL and the staff member too
DOOR(Tkeasinki2frm);          // the same, from the menu: nothing is known yet
DOOR(Tkeathonfrm);            // gives an active care manager
DOOR(Tkeathontofrm);          // gives one of an office
DOOR(Tkeaitiranfrm);          // gives one with his office; narrowed by staff or office
DOOR(Tkeaitiranzenfrifrm);    // list of care managers read like dmFURIGANA
DOOR(Tkeaitiranzenfrm);       // list of care managers with greeting-card and address marks and sheet print
DOOR(Tkeamane_menuFRM);       // care-manager menu
