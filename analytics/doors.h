// Sales and profit analyses. Behind each door: what goes in; nothing comes out. The twin beside a screen
// shows the same for the staff member dmSYAINCODE.
#pragma once
#include "platform/forms/doors.h"

DOOR(TTOUGETU_ZENSYA_SIN_FRM);     // the company monitor
DOOR(TTOUGETU_ZENSYA_SINTAN_FRM);  // the dashboard of dmTANTOU_SYAINCODE
DOOR(TEIGIXYOU_MANEMENUFRM);       // the sales-management menu of dmSYAINCODE
DOOR(TKEIRI_KIXYOUTU_FRM);         // the accounting menu
DOOR(TKANRI_MAIN_FRM);             // the management menu

DOOR(TURIAGE_MOKU_MENTEFRM);     // chooses the month of the next two
DOOR(Tmokuhixyou_syain_frm);     // enters the targets of dmNEN, dmTUKI
DOOR(Tmokuhixyou_syain_HENFRM);  // changes them

// From dmDAY11 to dmDAY22
DOOR(TGETU_URIAGE_FRM);       // sales by user
DOOR(TNYUKIN_RIYOU_BETUFRM);  // payments by user
DOOR(TURIAGEfrm);             // the sales rows of rentals
DOOR(TURIAGEYOUfrm);          // of another kind dmKENMEI_F
DOOR(TURIAGE_TANfrm);         // of dmSYAINCODE
DOOR(TURIAGE_TAN_FRM);        // of the user dmHON_CODE
DOOR(TRENTARU_URIAGEFRM);     // of rentals, with their offices
DOOR(TYOHIN_URIAGEfrm);       // of sales and renovations

// Of the user dmHON_CODE, at any time
DOOR(TURIAGERIYOUfrm);        // all sales rows
DOOR(TRENURI_RIYOU_FRM);      // rentals
DOOR(TYOHIN_URIAGERIYOUfrm);  // sales and renovations

DOOR(Turiage_BUNSEKIMAINFRM);     // the menu of confirmed sales
DOOR(Turiage_BUNSEKI_TANMAIN);    // twin
DOOR(TRIEKI_BUNSEKIMAINFRM);      // the menu of confirmed profit, in the ProfitMode of dmSENTAKU_F
DOOR(TRIEKI_BUNSEKI_TANMAINFRM);  // twin

// From dmKIKAN_DAY1 to dmKIKAN_DAY2
DOOR(TURIAGE_SYUKEI_TANTOU_FRM);     // a month and its term against the targets
DOOR(TURIAGE_SYUKEI_ZENNEN_FRM);     // against the year before
DOOR(Tsysetu_uri_frm);               // sales by office
DOOR(Tsysetu_uri_SYAIN_frm);         // twin
DOOR(TURIAGESISETUFRM);              // the sales rows of the office dmSYSETU_CODE
DOOR(TURIAGESISETU_SYAIN_FRM);       // twin
DOOR(TRENTARU_URIAGESISETU);         // its rentals
DOOR(TYOHIN_URIAGESISETUFRM);        // its sales and renovations
DOOR(Tkeamane_uri_frm);              // sales by care manager
DOOR(Tkeamane_uri_SYAIN_frm);        // twin
DOOR(TURIAGEKEAMANE);                // the sales rows of the care manager dmKEAMANECODE
DOOR(TURIAGEKEAMANE_SYAINFRM);       // twin
DOOR(TRENTARU_URIAGEKEAMANEFRM);     // his rentals
DOOR(TYOHIN_URIAGEKEAMANEFRM);       // his sales and renovations
DOOR(TyouJIXYUURHOKENTEKI);          // vouchers of the kind dmKENMEI_F that the insurance pays for
DOOR(TSIIRESAKI_SYUKEI_FRM);         // sales and cost by supplier
DOOR(TSIIRESAKI_SYUKEI_TAN_FRM);     // twin
DOOR(TSIIRE_URISYOUSAIFRM);          // the lines of dmSIIRESAKI_CODE
DOOR(TSIIRE_URISYOUSAI_SYAINFRM);    // twin
DOOR(TSIIRE_SAGAKU_FRM);             // purchases that cost other than expected
DOOR(TCARDSAKUSEI_KIKAN_ZENFRM);     // the cards that were registered
DOOR(TTANTOU_CARDSYOUSAI_KIKANFRM);  // twin

// From dmKAIGONINTEI_DAY1 to dmKAIGONINTEI_DAY2
DOOR(TSYOUHIN_RENFRM);            // rentals by product
DOOR(TSYOUHIN_REN_TAN_FRM);       // twin
DOOR(TSYOUHIN_RENSYOUFRM);        // the lines of dmSYOHIN_CODE
DOOR(TSYOUHIN_RENSYOU_TANFRM);    // twin
DOOR(TYOUHIN_SYOHINFRM);          // what was sold of the kind dmKENMEI_F, by product
DOOR(TYOUHIN_SYOHIN_SYAINFRM);    // twin
DOOR(TYOUHIN_SYOUSAIFRM);         // the lines of dmSYOHIN_CODE
DOOR(TYOUHIN_SYOUSAI_SYAIN_FRM);  // twin
DOOR(TRIEKI_SAGAKU_FRM);          // renovations that earned less than planned
DOOR(TRIEKI_SAGAKU_TAN_FRM);      // twin
DOOR(TyouJIXYUURISYAINFRM);       // the completed vouchers of dmSYAINCODE and the kind dmKENMEI_F
DOOR(TdenzenitiranSYAINfrm);      // the same up to today, summed from their lines
DOOR(TTANTOU_CARDSINTIXYOKUFRM);  // new cards by staff member

// Orders that are not completed
DOOR(TJIXYUTIXYUZAN_RISTOFRM);            // all
DOOR(TJIXYUTIXYUZAN_RISTOSYAINFRM);       // twin
DOOR(TJIXYUTIXYUZAN_RISTKIKANFRM);        // due by dmFIRSTDAY
DOOR(TJIXYUTIXYUZAN_RISTOSYAINKIKANFRM);  // twin
DOOR(TJIXYUTIXYUUZAN_SYUKEIKIKIKANFRM2);  // all, by staff member
DOOR(TJIXYUTIXYUUZAN_SYUKEIKIKIKANFRM);   // due by dmFIRSTDAY, by staff member
DOOR(TJIXYUTIXYUUZAN_SYUKEIFRM);          // not delivered, by staff member

// This month and this term
DOOR(THONJITU_ITIRANFRM);            // the sales of the day dmKAIGONINTEI_DAY1
DOOR(THONJITU_ITIRANSYAINFRM);       // twin
DOOR(TTOUGETU_ZENSYA_FRM);           // by staff member
DOOR(TTANTOU_URIAGEKENMEIFRM);       // and by kind of business
DOOR(TTANTOU_URIAGESINTIXYOKUFRM);   // the month alone, with the orders that back it
DOOR(TTANTOU_URIAGE_KANRIFRM);       // handedStanding in detail
DOOR(TTANTOU_URIAGE_TANGETUFRM);     // its month alone
DOOR(Tservice_SYAmainFRM);           // the month's rentals of dmSYAINCODE
DOOR(TrensyouSYUfrm);                // the running lines of dmTANTOU_SYAINCODE
DOOR(Trentaru_SINKI_UTIWAKEFRM);     // new rentals by staff member
DOOR(TTUKI_TOUKI_KAKUNIN);           // asks for the month or the term of the next
DOOR(Trentaru_SINKI_ITIRAN_frm);     // those of dmSYAINCODE from dmFIRSTDAY on
DOOR(TYOUHIN_JIXYUKAI_SAKU_FRM);     // sales and renovations not ordered yet, by staff member
DOOR(TYOUHIN_JIXYUKAI_SAKU_ITIFRM);  // those of dmSYAINCODE
DOOR(TMIKOMI_SAKIKAKUNINFRM1);       // prospects by staff member and month
DOOR(TTANTOU_RENTEMSIN_FRM);         // inspections by staff member
DOOR(TTENKEN_SIN_MEIFRM);   // those of dmSYAINCODE: open, or done from dmKIKAN2_DAY1 to dmKIKAN2_DAY2
DOOR(TCARDSAKUSEIZEN_FRM);  // handedCards in detail
DOOR(TTANTOU_CARDSINTIXYOKUNENFRM);  // new cards from dmKIKAN2_DAY1 to dmKIKAN2_DAY2, and those held
DOOR(TTANTOU_CARDITIFRM);            // cards held, by staff member
DOOR(TTANTOU_CARDSYOUSAI_FRM);       // those of dmSYAINCODE
