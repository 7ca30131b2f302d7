// Delivery, pickup and rental documents. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(TRENTARU_KANRIXYOU_FRM);      // complete the delivery of the rental dmDEN_NO; true when it was done
DOOR(Thaisouyofrm3);               // delivery and pickup schedule of one staff member
DOOR(Thaisouyofrm2);               // company-wide delivery and pickup schedule
DOOR(Thaisouyo_KAKO_FRM);          // all schedule rows of a period, completed ones included
DOOR(THAISOU_MAINFRM);             // choose period and staff for delivery and construction schedules
DOOR(Tinsaturenfrm);               // print the documents of a rental voucher and mark it delivered
DOOR(TKEIYAKU_INFRM);              // reprint contract, terms, delivery note and receipt from the snapshot
DOOR(Trennoufrm2);                 // delivery note
DOOR(TRENTARU_JIXYURIXYOU_INFRM);  // delivery receipt
DOOR(Trentaru_keiyaku_infrm);      // rental contract
DOOR(Trendeninsatufrm);            // internal voucher sheet
DOOR(Trennouhin_infrm2);           // delivery note, reprint
DOOR(TRENTARU_JIXYURIXYOUIN22);    // delivery receipt, reprint
DOOR(TrentarukeiyakuINfrm2);       // rental contract, reprint
DOOR(TRIYOURIXYOUKINFRM);          // fee guide, care-manager report and pickup papers of the current month
DOOR(TREN_HIKI_MENU_FRm);          // pickup papers and change report of the previous month
DOOR(TRINJI_TEISEI_INMAINFRM);     // contents print and care-manager report of a corrected claim record
DOOR(TMONITARING_MASTER_FRM);      // create a monitoring report
DOOR(TMONITARING_MASTER_HEN_FRM);  // change a monitoring report
DOOR(TMONITARING_MASTER_DEN_FRM);  // view a monitoring report; true when left to print
DOOR(TMONITARING_KEN_FRM);         // monitoring reports of a period
DOOR(TMONITARING_KEN_SYAIFRM);     // the same, of the staff member dmSYAINCODE
DOOR(TMONITARING_INFRM);           // print a monitoring report on its template
DOOR(TSENTEI_HOUKOKU_FRM);         // create the equipment selection report of a voucher
DOOR(TSENTEI_HOUKOKU_HEN_FRM);     // change a selection report
DOOR(TSENTEI_HOUKOKU_DEN_FRM);     // view a selection report; true when left to print
DOOR(TNINTEI_HOUKOKU_KENFRM);      // selection reports of a period
DOOR(TSENTEI_IN_MENYU_FRM);        // print a selection report on its template
DOOR(THIKIAGE_KANRIXYOU);          // complete open pickups, all staff
DOOR(THIKIAGE_KANRIXYOU_TANFRM);   // complete open pickups of one staff member
DOOR(THIKIAGE_RIREKIZEN_FRM);      // completed pickups of a period, all staff
DOOR(THIKIAGE_KANRIXYOURIREKITANFRM);  // completed pickups of a period and staff member
DOOR(TDEMOTIXYU_ITIRAN_FRM);           // demo items still out, all staff
DOOR(TDEMOTIXYU_TAN_FRM);              // demo items still out of one staff member
DOOR(TDEMO_RENTARU_TIXYOUKAFRM);       // late pickups of a period
DOOR(TRENTARU_HOUKOKU_FRM);            // inspection reports of a period, printed per care manager
DOOR(Trentaru_tenken_rirekifrm);       // past inspections of one user
