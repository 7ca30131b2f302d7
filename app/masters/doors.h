// Masters and pickers. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(TmenteNANSU_menu_frm);  // maintenance menu
DOOR(TMENTE_MENU_FRM);       // menu of the 17 master and code-table editors
DOOR(TCAMPANY_INF_FRM);      // the firm's own data and invoice bank account (one row)

DOOR(Tsyainfrm);      // an active staff member: dmSYAINCODE, dmSYAIN
DOOR(Tkenmeifrm);     // a kind of business: dmKENMEI_F, dmKENMEI
DOOR(TMAKER_TFRM);    // a maker: dmMAKERCODE, dmMEKER
DOOR(TSIIRE_TFRM);    // a supplier: dmSIIRESAKI_CODE, dmSIIRESAKI_NAME, dmSIMEDAY (closed last)
DOOR(Tkoumokufrm);    // a sales item: dmKOUMOKU_CODE, dmKOUMOKU, dmSIKIXYU_TAI_F
DOOR(Tzeifrm);        // a tax class: dmZEI_F, dmZEIKUBUN, dmZEIRITU; for rentals (dmKENMEI_F 1) none on top
DOOR(Tservise_tfrm);  // a care service, then one of its products: dmSENTAKU_F is 1 when that was chosen too
DOOR(TserviceT2frm);  // a care service: dmSERVISE_CODE, dmSERVICE_NAME, dmYOBOU_F
DOOR(Tfrikomitfrm);   // one of the firm's accounts: dmFURIKOMI_CODE, dmFURIKOMI_SAKI, bank, number and holder
DOOR(TsixyohinTfrm);  // a product to rent, of the service dmSERVISE_CODE: dmSYOHIN_CODE and all that lines
                      // copy
DOOR(TyousixyohinTfrm);  // a product to sell or build in, of the item dmKOUMOKU_CODE: the same
DOOR(TKOUMOKU_TFRM2);    // a sales item, then one of its products: true only with a product

DOOR(Tbankkenfrm);     // an account's bank and branch, code and name of each, in and out
DOOR(TBANK_TFRM);      // one of all banks, for the bank search
DOOR(TBANK_FURITFRM);  // one of those whose reading begins with dmFURIKANA
DOOR(TBANKSITEN_frm);  // a branch of the bank dmBANK_CODE2

DOOR(TNINTEI_MENTE);              // care levels and their unit limits
DOOR(TBIKOUHENFRM);               // user-card remark items
DOOR(Ttenken_mente_frm);          // inspection comment templates
DOOR(THAISOU_MASTERMENTEFRM);     // delivery kinds
DOOR(TKOUMOKU_MENTEFRM);          // sales items
DOOR(TMAIL_KENMEMTE);             // mail subjects
DOOR(TKOUDOU_KEXTUKA_MENTE_FRM);  // daily-report action results
DOOR(TKOUDOUSAKI_MENTEFRM);       // daily-report visit destinations
DOOR(TKOUDOU_NAIYOU_MENTE_FRM);   // daily-report action contents
DOOR(THOKEN_MEMTE_FRM);           // insurers
DOOR(Tservice_mente_frm);         // care services
DOOR(TMEKER_MENTE_FRM);           // makers

DOOR(Tsyohin_masterfrm);        // products: searched, printed, and opened in the next three
DOOR(Tsyohin_NEWfrm);           // new product
DOOR(Tsyohin_subfrm);           // changes the product dmSYOHIN_CODE
DOOR(Tsyohin_SAKUJIXYOFRM);     // deletes the product dmSYOHIN_CODE after a look at it
DOOR(TSIIRE_MASTER_FRM);        // suppliers
DOOR(TSIIRE_MASTER_SINFRM);     // new supplier
DOOR(TSIIRE_MASTER_HENFRM);     // change a supplier
DOOR(Tfurikomi_KINYU_frm);      // the firm's transfer accounts
DOOR(TfurikomiKINYUTOUROKU);    // new transfer account
DOOR(TfurikomiKINYUHENKOUFRM);  // changes the account dmHON_CODE
DOOR(Tsyain_frm);               // staff master with department, four rights, password
