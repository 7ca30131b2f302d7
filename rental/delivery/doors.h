// Delivery, pickup and rental documents.
#pragma once
#include "app/doors.h"

DOOR(TRENTARU_KANRIXYOU_FRM, takes(dmDEN_NO));  // complete the delivery of a rental; true when it was done
// Delivery and pickup schedule of one staff member
DOOR(Thaisouyofrm3, takes(dmSYAIN, dmSYAINCODE, dmKIKAN_DAY1, dmKIKAN_DAY2));
// Company-wide delivery and pickup schedule
DOOR(Thaisouyofrm2, takes(dmSYAINCODE, dmKIKAN_DAY1, dmKIKAN_DAY2));
// All schedule rows of a period, completed ones included
DOOR(Thaisouyo_KAKO_FRM, takes(dmSYAINCODE, dmKIKAN_DAY1, dmKIKAN_DAY2));
DOOR(THAISOU_MAINFRM);                 // choose period and staff for delivery and construction schedules
DOOR(Tinsaturenfrm, takes(dmDEN_NO));  // print the documents of a rental voucher and mark it delivered
// Reprint contract, terms, delivery note and receipt from the snapshot
DOOR(TKEIYAKU_INFRM, takes(dmDEN_NO));
DOOR(Trennoufrm2, takes(dmDEN_NO));                 // delivery note
DOOR(TRENTARU_JIXYURIXYOU_INFRM, takes(dmDEN_NO));  // delivery receipt
DOOR(Trentaru_keiyaku_infrm, takes(dmDEN_NO));      // rental contract
DOOR(Trendeninsatufrm, takes(dmDEN_NO));            // internal voucher sheet
DOOR(Trennouhin_infrm2, takes(dmDEN_NO));           // delivery note, reprint
DOOR(TRENTARU_JIXYURIXYOUIN22, takes(dmDEN_NO));    // delivery receipt, reprint
DOOR(TrentarukeiyakuINfrm2, takes(dmDEN_NO));       // rental contract, reprint
// Fee guide, care-manager report and pickup papers of the current month
DOOR(TRIYOURIXYOUKINFRM, takes(dmHON_CODE));
// Pickup papers and change report of the previous month
DOOR(TREN_HIKI_MENU_FRm, takes(dmHON_CODE, dmDEN_NO));
// Contents print and care-manager report of a corrected claim record
DOOR(TRINJI_TEISEI_INMAINFRM, takes(dmHON_CODE, dmDEN_NO));
DOOR(TMONITARING_MASTER_FRM, takes(dmHON_CODE),
    gives(dmDEN_NO));                               // create a monitoring report; true when left to print
DOOR(TMONITARING_MASTER_HEN_FRM, takes(dmDEN_NO));  // change a monitoring report
DOOR(TMONITARING_MASTER_DEN_FRM, takes(dmDEN_NO));  // view a monitoring report; true when left to print
DOOR(TMONITARING_KEN_FRM, takes(dmKIKAN_DAY2, dmFIRSTDAY));  // monitoring reports of a period
DOOR(TMONITARING_KEN_SYAIFRM, takes(dmSYAINCODE, dmKIKAN_DAY2, dmFIRSTDAY));  // the same, of a staff member
DOOR(TMONITARING_INFRM, takes(dmDEN_NO));  // print a monitoring report on its template
// Create the equipment selection report of a voucher; true when left to print
DOOR(TSENTEI_HOUKOKU_FRM, takes(dmDEN_NO));
DOOR(TSENTEI_HOUKOKU_HEN_FRM, takes(dmDEN_NO));  // change it
// View a selection report; true when left to print
DOOR(TSENTEI_HOUKOKU_DEN_FRM, takes(dmDEN_NO));
// Selection reports of a period
DOOR(TNINTEI_HOUKOKU_KENFRM, takes(dmKIKAN_DAY2, dmFIRSTDAY), gives(dmDEN_NO));
DOOR(TSENTEI_IN_MENYU_FRM, takes(dmDEN_NO));                    // print a selection report on its template
DOOR(THIKIAGE_KANRIXYOU);                                       // complete open pickups, all staff
DOOR(THIKIAGE_KANRIXYOU_TANFRM, takes(dmSYAINCODE));            // complete open pickups of one staff member
DOOR(THIKIAGE_RIREKIZEN_FRM, takes(dmKIKAN_DAY2, dmFIRSTDAY));  // completed pickups of a period, all staff
// Completed pickups of a period and staff member
DOOR(THIKIAGE_KANRIXYOURIREKITANFRM, takes(dmSYAINCODE, dmKIKAN_DAY2, dmFIRSTDAY));
DOOR(TDEMOTIXYU_ITIRAN_FRM);                                       // demo items still out, all staff
DOOR(TDEMOTIXYU_TAN_FRM, takes(dmSYAINCODE));                      // demo items still out of one staff member
DOOR(TDEMO_RENTARU_TIXYOUKAFRM, takes(dmKIKAN_DAY2, dmFIRSTDAY));  // late pickups of a period
// Inspection reports of a period, printed per care manager
DOOR(TRENTARU_HOUKOKU_FRM, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2));
DOOR(Trentaru_tenken_rirekifrm, takes(dmHON_CODE));  // past inspections of one user

class Transaction;
// Writes something that may change on which day the goods of these users come or go, and asks about exchanges
// that are put off into another month. Whoever found nobody says in a daily report when he comes again.
void moveExchanges(Transaction &, const QList<qint64> &users, const std::function<void()> &write);
// Writes what a staff member has changed among his visits. A delivery or a pickup goes along, unless he moves
// only his own entry: then a colleague drives.
void moveVisits(Transaction &, const QList<Edited> &visits, const std::function<void()> &write);

// What was completed for its papers, and has not come, is as it was ordered, and open until it is completed
// again. Of several goods, the missing ones get a voucher of their own. All of these ask first.
void takeDeliveryBack(Transaction &, const Value &DEN_NO);
bool canBeTakenBack(const Value &DEN_NO);                       // nothing has followed from it yet
void takeItemsBack(Transaction &, const QList<qint64> &lines);  // by their NO_ID
// What was completed for a visit (YOTEI_COUDOU_CODE) of that day, deliveries and pickups, where nobody was
// there or it is put off. What can't be taken back is told.
void takeVisitBack(Transaction &, const Value &HON_CODE, qint64 action, QDate);
