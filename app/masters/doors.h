// Masters and pickers.
#pragma once
#include "app/doors.h"

Kept pickedProduct();  // all that lines copy
Kept supplierCard();

DOOR(TmenteNANSU_menu_frm, takes(dmSYAIN, dmSYAINCODE));  // maintenance menu
DOOR(TMENTE_MENU_FRM);                                    // menu of the 17 master and code-table editors
DOOR(TCAMPANY_INF_FRM);  // the firm's own data and invoice bank account (one row)

DOOR(Tsyainfrm, gives(dmSYAIN, dmSYAINCODE));                          // an active staff member
DOOR(Tkenmeifrm, gives(dmKENMEI, dmKENMEI_F));                         // a kind of business
DOOR(TMAKER_TFRM, gives(dmMEKER, dmMAKERCODE));                        // a maker
DOOR(TSIIRE_TFRM, gives(dmSIIRESAKI_CODE, dmSIIRESAKI_NAME));          // a supplier
DOOR(Tkoumokufrm, gives(dmKOUMOKU, dmKOUMOKU_CODE, dmSIKIXYU_TAI_F));  // a sales item
// A tax class; for rentals none on top
DOOR(Tzeifrm, takes(dmKENMEI_F), gives(dmZEIRITU, dmZEIKUBUN, dmZEI_F));
// A care service, then one of its products: true only with a product
DOOR(Tservise_tfrm, gives(pickedProduct(), dmYOBOU_F));
DOOR(TserviceT2frm, gives(dmYOBOU_F, dmSERVISE_CODE, dmSERVICE_NAME));  // a care service
// One of the firm's accounts: number in dmHOKENSYA, type in dmSYUKIN
DOOR(Tfrikomitfrm, gives(dmGINKOU_NAME, dmGINKOU_SYITEN, dmHOKENSYA, dmSYUKIN, dmBANK_CODE, dmBANK_SITEN_CODE,
                       dmKOUZA_NAME, dmFURIKOMI_SAKI, dmFURIKOMI_CODE));
// A product to rent, of a service
DOOR(TsixyohinTfrm, takes(dmSERVISE_CODE, dmSERVICE_NAME), gives(pickedProduct(), dmYOBOU_F));
// A product to sell or build in, of an item
DOOR(TyousixyohinTfrm, takes(dmKOUMOKU, dmKOUMOKU_CODE),
    gives(pickedProduct(), dmKOUMOKU_CODE, dmM_TANKA2, dmM_GENKA2));
// A sales item, then one of its products: true only with a product
DOOR(TKOUMOKU_TFRM2, gives(pickedProduct(), dmKOUMOKU_CODE, dmM_TANKA2, dmM_GENKA2));

// An account's bank and branch, code and name of each, in and out
DOOR(Tbankkenfrm, takes(dmGINKOU_NAME, dmGINKOU_SYITEN, dmBANK_CODE, dmBANK_SITEN_CODE),
    gives(dmGINKOU_NAME, dmGINKOU_SYITEN, dmBANK_CODE, dmBANK_SITEN_CODE));
DOOR(TBANK_TFRM, gives(dmGINKOU_NAME, dmBANK_CODE));  // one of all banks, for the bank search
// One of those whose reading begins so
DOOR(TBANK_FURITFRM, takes(dmFURIKANA), gives(dmGINKOU_NAME, dmBANK_CODE, dmFURIKANA));
// A branch of a bank
DOOR(TBANKSITEN_frm, takes(dmGINKOU_NAME, dmBANK_CODE2), gives(dmGINKOU_SYITEN, dmBANK_SITEN_CODE));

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

DOOR(Tsyohin_masterfrm);                     // products: searched, printed, and opened in the next three
DOOR(Tsyohin_NEWfrm, gives(dmSYOHIN_CODE));  // new product
DOOR(Tsyohin_subfrm, takes(dmSYOHIN_CODE));  // changes a product
DOOR(Tsyohin_SAKUJIXYOFRM, takes(dmSYOHIN_CODE));                          // deletes it after a look at it
DOOR(TSIIRE_MASTER_FRM);                                                   // suppliers
DOOR(TSIIRE_MASTER_SINFRM, gives(supplierCard()));                         // new supplier
DOOR(TSIIRE_MASTER_HENFRM, takes(supplierCard()), gives(supplierCard()));  // change a supplier
DOOR(Tfurikomi_KINYU_frm);                                                 // the firm's transfer accounts
DOOR(TfurikomiKINYUTOUROKU);                                               // new transfer account
DOOR(TfurikomiKINYUHENKOUFRM, takes(dmHON_CODE));                          // changes an account
DOOR(Tsyain_frm);  // staff master with department, four rights, password
