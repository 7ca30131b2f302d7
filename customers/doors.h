// Users, care-support offices and care managers. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(Thenkoufrm);             // user card: seven tabs, prospects, schedules, door to all the user's records
DOOR(Ttourokufrm);            // register a new user
DOOR(ThonTfrm);               // users of one care-support office
DOOR(THON_FURI_SEKIFRM);      // users by reading
DOOR(Thonzenkenfrm);          // all active users with searches
DOOR(THONKENMAINFRM);         // small entry to the reading search or the user list
DOOR(THON_FURI_FRM);          // users by reading; a choice opens the card
DOOR(ThonzenkenITIFRM);       // user list: all, by staff or by remark; address marks, sheet print
DOOR(Triyou_CARDMAINFRM);     // user card menu: register, find, list
DOOR(TBIKOU_TFRM);            // pick a remark item
DOOR(Tsysetuhenfrm);          // care-support office card
DOOR(Tsysetusinkifrm);        // register a new office
DOOR(Tsysetutfrm);            // all offices, deleted ones included
DOOR(Tsysetuitifrm);          // active offices
DOOR(TsysetuitiFURI_KENFRM);  // active offices by reading
DOOR(TsysetuitiFURI_FRM);     // active offices by reading; a choice opens the card
DOOR(TJIGIXYOUKENFRM);        // small entry to the office searches
DOOR(TJIGIXYOU_ITIRANFRM);    // office list with address marks and sheet print
DOOR(TSISETU_CARDMAINFRM);    // office card menu
DOOR(Tkeahenkoufrm);          // care-manager card
DOOR(Tkeasinkihonfrm);        // quick care-manager registration from voucher and user screens
DOOR(Tkeasinkifrm);           // care-manager registration from office screens
DOOR(Tkeasinki2frm);          // new care-manager card from the menu
DOOR(Tkeathonfrm);            // all active care managers
DOOR(Tkeathontofrm);          // active care managers of one office
DOOR(Tkeaitiranfrm);          // care managers narrowed by staff or office
DOOR(Tkeaitiranzenfrifrm);    // care managers by reading; a choice opens the card
DOOR(Tkeaitiranzenfrm);       // care-manager list with greeting-card marks and sheet print
DOOR(Tkeamane_menuFRM);       // care-manager menu
DOOR(TfuusyokeainFRM);        // envelopes for care managers
DOOR(TPOSTCARDKEAFRM);        // postcards for care managers
DOOR(TLABERUKEAINFRM);        // address labels for care managers
