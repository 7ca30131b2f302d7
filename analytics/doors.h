// Sales and profit analyses. They give nothing back. The twin beside a screen shows the same for one
// staff member.
#pragma once
#include "app/doors.h"

DOOR(TTOUGETU_ZENSYA_SIN_FRM);                                // the company monitor
DOOR(TTOUGETU_ZENSYA_SINTAN_FRM, takes(dmTANTOU_SYAINCODE));  // a staff member's dashboard
DOOR(TEIGIXYOU_MANEMENUFRM, takes(dmSYAINCODE));              // a staff member's sales-management menu
DOOR(TKEIRI_KIXYOUTU_FRM);                                    // the accounting menu
DOOR(TKANRI_MAIN_FRM);                                        // the management menu

DOOR(TURIAGE_MOKU_MENTEFRM);                           // chooses the month of the next two
DOOR(Tmokuhixyou_syain_frm, takes(dmNEN, dmTUKI));     // enters the targets of a month
DOOR(Tmokuhixyou_syain_HENFRM, takes(dmNEN, dmTUKI));  // changes them

// Of a period, as texts
DOOR(TGETU_URIAGE_FRM, takes(dmDAY11, dmDAY22));             // sales by user
DOOR(TNYUKIN_RIYOU_BETUFRM, takes(dmDAY11, dmDAY22));        // payments by user
DOOR(TURIAGEfrm, takes(dmDAY11, dmDAY22));                   // the sales rows of rentals
DOOR(TURIAGEYOUfrm, takes(dmKENMEI_F, dmDAY11, dmDAY22));    // of another kind
DOOR(TURIAGE_TANfrm, takes(dmSYAINCODE, dmDAY11, dmDAY22));  // of a staff member
DOOR(TURIAGE_TAN_FRM, takes(dmHON_CODE, dmDAY11, dmDAY22));  // of a user
DOOR(TRENTARU_URIAGEFRM, takes(dmDAY11, dmDAY22));           // of rentals, with their offices
DOOR(TYOHIN_URIAGEfrm, takes(dmDAY11, dmDAY22));             // of sales and renovations

// Of a user, at any time
DOOR(TURIAGERIYOUfrm, takes(dmHON_CODE));        // all sales rows
DOOR(TRENURI_RIYOU_FRM, takes(dmHON_CODE));      // rentals
DOOR(TYOHIN_URIAGERIYOUfrm, takes(dmHON_CODE));  // sales and renovations

DOOR(Turiage_BUNSEKIMAINFRM);                         // the menu of confirmed sales
DOOR(Turiage_BUNSEKI_TANMAIN, takes(dmSYAINCODE));    // twin
DOOR(TRIEKI_BUNSEKIMAINFRM, takes(dmSENTAKU_F));      // the menu of confirmed profit, in a ProfitMode
DOOR(TRIEKI_BUNSEKI_TANMAINFRM, takes(dmSYAINCODE));  // twin

// Of a period
// A month and its term against the targets
DOOR(TURIAGE_SYUKEI_TANTOU_FRM, takes(dmKIKAN_DAY1, dmKIKAN_DAY2));
DOOR(TURIAGE_SYUKEI_ZENNEN_FRM, takes(dmKIKAN_DAY1, dmKIKAN_DAY2));           // against the year before
DOOR(Tsysetu_uri_frm, takes(dmKIKAN_DAY1, dmKIKAN_DAY2));                     // sales by office
DOOR(Tsysetu_uri_SYAIN_frm, takes(dmSYAINCODE, dmKIKAN_DAY1, dmKIKAN_DAY2));  // twin
DOOR(TURIAGESISETUFRM, takes(dmSYSETU_CODE, dmKIKAN_DAY1, dmKIKAN_DAY2));     // the sales rows of an office
DOOR(TURIAGESISETU_SYAIN_FRM, takes(dmSYAINCODE, dmSYSETU_CODE, dmKIKAN_DAY1, dmKIKAN_DAY2));  // twin
DOOR(TRENTARU_URIAGESISETU, takes(dmSYSETU_CODE, dmKIKAN_DAY1, dmKIKAN_DAY2));                 // its rentals
DOOR(TYOHIN_URIAGESISETUFRM, takes(dmSYSETU_CODE, dmKIKAN_DAY1, dmKIKAN_DAY2));  // its sales and renovations
DOOR(Tkeamane_uri_frm, takes(dmKIKAN_DAY1, dmKIKAN_DAY2));                       // sales by care manager
DOOR(Tkeamane_uri_SYAIN_frm, takes(dmSYAINCODE, dmKIKAN_DAY1, dmKIKAN_DAY2));    // twin
DOOR(TURIAGEKEAMANE, takes(dmKEAMANECODE, dmKIKAN_DAY1, dmKIKAN_DAY2));  // the sales rows of a care manager
DOOR(TURIAGEKEAMANE_SYAINFRM, takes(dmSYAINCODE, dmKEAMANECODE, dmKIKAN_DAY1, dmKIKAN_DAY2));  // twin
DOOR(TRENTARU_URIAGEKEAMANEFRM, takes(dmKEAMANECODE, dmKIKAN_DAY1, dmKIKAN_DAY2));             // his rentals
// His sales and renovations
DOOR(TYOHIN_URIAGEKEAMANEFRM, takes(dmKEAMANECODE, dmKIKAN_DAY1, dmKIKAN_DAY2));
// Vouchers of a kind that the insurance pays for
DOOR(TyouJIXYUURHOKENTEKI, takes(dmKENMEI_F, dmKIKAN_DAY1, dmKIKAN_DAY2));
DOOR(TSIIRESAKI_SYUKEI_FRM, takes(dmKIKAN_DAY1, dmKIKAN_DAY2));  // sales and cost by supplier
DOOR(TSIIRESAKI_SYUKEI_TAN_FRM, takes(dmSYAINCODE, dmKIKAN_DAY1, dmKIKAN_DAY2));  // twin
// The lines of a supplier
DOOR(TSIIRE_URISYOUSAIFRM, takes(dmSIIRESAKI_CODE, dmSIIRESAKI_NAME, dmKIKAN_DAY1, dmKIKAN_DAY2));
DOOR(TSIIRE_URISYOUSAI_SYAINFRM,
    takes(dmSYAINCODE, dmSIIRESAKI_CODE, dmSIIRESAKI_NAME, dmKIKAN_DAY1, dmKIKAN_DAY2));
DOOR(TSIIRE_SAGAKU_FRM, takes(dmKIKAN_DAY1, dmKIKAN_DAY2));  // purchases that cost other than expected
DOOR(TCARDSAKUSEI_KIKAN_ZENFRM, takes(dmKIKAN_DAY1, dmKIKAN_DAY2));  // the cards that were registered
DOOR(TTANTOU_CARDSYOUSAI_KIKANFRM, takes(dmSYAINCODE, dmKIKAN_DAY1, dmKIKAN_DAY2));  // twin

// Of a period too
DOOR(TSYOUHIN_RENFRM, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2));                    // rentals by product
DOOR(TSYOUHIN_REN_TAN_FRM, takes(dmSYAINCODE, dmSENTAKU_DAY1, dmSENTAKU_DAY2));  // twin
// The lines of a product
DOOR(TSYOUHIN_RENSYOUFRM, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmSYOHIN_CODE));
DOOR(TSYOUHIN_RENSYOU_TANFRM, takes(dmSYAINCODE, dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmSYOHIN_CODE));
// What was sold of a kind, by product
DOOR(TYOUHIN_SYOHINFRM, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmKENMEI_F));
DOOR(TYOUHIN_SYOHIN_SYAINFRM, takes(dmSYAINCODE, dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmKENMEI_F));
// The lines of a product
DOOR(TYOUHIN_SYOUSAIFRM, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmSYOHIN_CODE, dmKENMEI_F));
DOOR(
    TYOUHIN_SYOUSAI_SYAIN_FRM, takes(dmSYAINCODE, dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmSYOHIN_CODE, dmKENMEI_F));
// Renovations that earned less than planned
DOOR(TRIEKI_SAGAKU_FRM, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2));
DOOR(TRIEKI_SAGAKU_TAN_FRM, takes(dmSYAINCODE, dmSENTAKU_DAY1, dmSENTAKU_DAY2));  // twin
// A staff member's completed vouchers of a kind
DOOR(TyouJIXYUURISYAINFRM, takes(dmSYAINCODE, dmSENTAKU_DAY1, dmSENTAKU_DAY2, dmKENMEI_F));
// The same up to today, summed from their lines
DOOR(TdenzenitiranSYAINfrm, takes(dmSYAINCODE, dmSENTAKU_DAY1, dmKENMEI_F));
DOOR(TTANTOU_CARDSINTIXYOKUFRM, takes(dmSENTAKU_DAY1, dmSENTAKU_DAY2));  // new cards by staff member

// Orders that are not completed
DOOR(TJIXYUTIXYUZAN_RISTOFRM);                                            // all
DOOR(TJIXYUTIXYUZAN_RISTOSYAINFRM, takes(dmSYAINCODE));                   // twin
DOOR(TJIXYUTIXYUZAN_RISTKIKANFRM, takes(dmFIRSTDAY));                     // due by a day
DOOR(TJIXYUTIXYUZAN_RISTOSYAINKIKANFRM, takes(dmSYAINCODE, dmFIRSTDAY));  // twin
DOOR(TJIXYUTIXYUUZAN_SYUKEIKIKIKANFRM2);                                  // all, by staff member
DOOR(TJIXYUTIXYUUZAN_SYUKEIKIKIKANFRM, takes(dmFIRSTDAY));                // due by a day, by staff member
DOOR(TJIXYUTIXYUUZAN_SYUKEIFRM);                                          // not delivered, by staff member

// This month and this term
DOOR(THONJITU_ITIRANFRM, takes(dmSENTAKU_DAY1));                    // the sales of a day
DOOR(THONJITU_ITIRANSYAINFRM, takes(dmSYAINCODE, dmSENTAKU_DAY1));  // twin
DOOR(TTOUGETU_ZENSYA_FRM);                                          // by staff member
DOOR(TTANTOU_URIAGEKENMEIFRM);                                      // and by kind of business
DOOR(TTANTOU_URIAGESINTIXYOKUFRM);                // the month alone, with the orders that back it
DOOR(TTANTOU_URIAGE_KANRIFRM);                    // handedStanding in detail
DOOR(TTANTOU_URIAGE_TANGETUFRM);                  // its month alone
DOOR(Tservice_SYAmainFRM, takes(dmSYAINCODE));    // a staff member's rentals of the month
DOOR(TrensyouSYUfrm, takes(dmTANTOU_SYAINCODE));  // a staff member's running lines
DOOR(Trentaru_SINKI_UTIWAKEFRM);                  // new rentals by staff member
DOOR(TTUKI_TOUKI_KAKUNIN, takes(dmSYAINCODE));    // asks for the month or the term of the next
DOOR(Trentaru_SINKI_ITIRAN_frm, takes(dmSYAINCODE, dmFIRSTDAY));  // those of one staff member from a day on
DOOR(TYOUHIN_JIXYUKAI_SAKU_FRM);  // sales and renovations not ordered yet, by staff member
DOOR(TYOUHIN_JIXYUKAI_SAKU_ITIFRM, takes(dmSYAINCODE));  // those of one staff member
DOOR(TMIKOMI_SAKIKAKUNINFRM1);                           // prospects by staff member and month
DOOR(TTANTOU_RENTEMSIN_FRM);                             // inspections by staff member
// Those of one staff member: open, or done in a period
DOOR(TTENKEN_SIN_MEIFRM, takes(dmSYAINCODE, dmKIKAN2_DAY1, dmKIKAN2_DAY2));
DOOR(TCARDSAKUSEIZEN_FRM);  // handedCards in detail
// New cards of a period, and those held
DOOR(TTANTOU_CARDSINTIXYOKUNENFRM, takes(dmKIKAN2_DAY1, dmKIKAN2_DAY2));
DOOR(TTANTOU_CARDITIFRM);                           // cards held, by staff member
DOOR(TTANTOU_CARDSYOUSAI_FRM, takes(dmSYAINCODE));  // those of one staff member
