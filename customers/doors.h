// Users, care-support offices and care managers.
#pragma once
#include "app/doors.h"

DOOR(Thenkoufrm, takes(dmHON_CODE));  // the card of a user
// Registers a user for the staff member and the office in focus
DOOR(Ttourokufrm, takes(dmSYAIN, dmSYAINCODE, dmSYSSETU_NME, dmSYSETU_CODE, dmJIGYOSHANO),
    gives(dmHON_CODE, dmHON_NAME, dmHIHOKENNNO, dmFURIGANA));
DOOR(ThonTfrm, takes(dmSYSSETU_NME, dmSYSETU_CODE), gives(dmHON_CODE));  // pick a user of an office
// Pick one of the users read as handUserReading() handed
DOOR(THON_FURI_SEKIFRM, takes(dmFURIGANA), gives(dmHON_CODE, dmHON_NAME, dmHIHOKENNNO, dmSTOP_F));
// Pick from all active users, with searches
DOOR(Thonzenkenfrm, gives(dmHON_CODE, dmHON_NAME, dmADDRESS, dmTATEMONO, dmYUBIN, dmHIHOKENNNO));
// Pick a user by reading or from the whole list
DOOR(THONKENMAINFRM, gives(dmHON_CODE, dmHON_NAME, dmHIHOKENNNO));
DOOR(THON_FURI_FRM, takes(dmFURIGANA));  // users read as handUserReading() handed; a choice opens the card
// List of users by a UserList, of a staff member or with a remark
DOOR(ThonzenkenITIFRM, takes(dmSYAIN, dmSYAINCODE, dmBI_CODE1, dmINSATU_KUBUN, dmKOUDOU_NAIYOU));
DOOR(Triyou_CARDMAINFRM);                               // user card menu: register, find, list
DOOR(TBIKOU_TFRM, gives(dmBI_CODE1, dmKOUDOU_NAIYOU));  // pick a remark

DOOR(Tsysetuhenfrm, takes(dmSYSETU_CODE));  // an office's card
// Registers an office and gives it
DOOR(Tsysetusinkifrm, gives(dmSYSSETU_NME, dmSYSETU_CODE, dmJIGYOSHANO));
DOOR(Tsysetutfrm, gives(dmSHISETUTEL, dmSYSSETU_NME, dmSYSETU_CODE));  // any office, deleted ones too
// An active office
DOOR(Tsysetuitifrm, gives(dmSYSSETU_NME, dmSYSETU_CODE, dmJIGYOSHANO, dmSISETU_TEL, dmFAX));
// The same, of those read so
DOOR(TsysetuitiFURI_KENFRM, takes(dmFURIGANA), gives(dmSYSSETU_NME, dmSYSETU_CODE));
DOOR(TsysetuitiFURI_FRM, takes(dmFURIGANA));  // the same, and opens its card
// The same, by a reading typed here or from the whole list
DOOR(TJIGIXYOUKENFRM, gives(dmSYSSETU_NME, dmSYSETU_CODE));
DOOR(TJIGIXYOU_ITIRANFRM);                  // list of offices with address marks and sheet print
DOOR(TSISETU_CARDMAINFRM);                  // office card menu
DOOR(Tkeahenkoufrm, takes(dmKEAMANECODE));  // a care manager's card
// Registers a care manager of an office in passing, and gives him
DOOR(Tkeasinkihonfrm, takes(dmSYSSETU_NME, dmSYSETU_CODE), gives(dmKEAMANENAME, dmKEAMANECODE));
// The same, from the office itself
DOOR(Tkeasinkifrm, takes(dmSYAIN, dmSYAINCODE, dmSHISETUTEL, dmSYSSETU_NME, dmSYSETU_CODE),
    gives(dmKEAMANENAME, dmKEAMANECODE));
DOOR(Tkeasinki2frm);                                     // the same, from the menu: nothing is known yet
DOOR(Tkeathonfrm, gives(dmKEAMANENAME, dmKEAMANECODE));  // gives an active care manager
DOOR(Tkeathontofrm, takes(dmSYSETU_CODE), gives(dmKEAMANENAME, dmKEAMANECODE));  // gives one of an office
DOOR(Tkeaitiranfrm, gives(dmKEAMANENAME, dmKEAMANECODE));  // gives one, narrowed by staff or office
DOOR(Tkeaitiranzenfrifrm, takes(dmFURIGANA));              // list of care managers read so
DOOR(Tkeaitiranzenfrm);  // list of care managers with greeting-card and address marks and sheet print
DOOR(Tkeamane_menuFRM);  // care-manager menu
