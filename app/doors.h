// Masters and pickers. Behind each door: what goes in, what comes out.
#pragma once
#include "platform/forms/doors.h"

DOOR(TTANTOU_SENTAKU_FRM);        // main form: sign-in with staff and password, first-start set-up of working dates
DOOR(TsyainLOGfrm);               // staff picker of the sign-in, also takes the four rights
DOOR(TstartMENUFRM);              // start menu: five tabs, counters, unread mail, rights checks, opens every area
DOOR(TmenteNANSU_menu_frm);       // maintenance menu
DOOR(TMENTE_MENU_FRM);            // menu of the 17 master and code-table editors
DOOR(TCAMPANY_INF_FRM);           // the firm's own data and invoice bank account (one row)
DOOR(Tsyainfrm);                  // pick an active staff member
DOOR(Tkenmeifrm);                 // pick the subject (kind of business)
DOOR(TMAKER_TFRM);                // pick a maker
DOOR(TSIIRE_TFRM);                // pick a supplier
DOOR(Tkoumokufrm);                // pick a sales item
DOOR(Tzeifrm);                    // pick a tax class; refuses added tax for rentals
DOOR(Tservise_tfrm);              // pick a care service, then one of its rental products
DOOR(TserviceT2frm);              // pick a care service only
DOOR(Tfrikomitfrm);               // pick one of the firm's transfer accounts
DOOR(TsixyohinTfrm);              // pick a rental or demo product of one care service
DOOR(TyousixyohinTfrm);           // pick a sale or renovation product of one sales item
DOOR(TKOUMOKU_TFRM2);             // pick a sales item, then one of its products
DOOR(Tbankkenfrm);                // bank search: bank by reading or list, then branch
DOOR(TBANK_TFRM);                 // pick from all banks
DOOR(TBANK_FURITFRM);             // pick from banks whose reading matches
DOOR(TBANKSITEN_frm);             // pick a branch of one bank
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
DOOR(Tsyohin_masterfrm);          // product master list with searches and print
DOOR(Tsyohin_NEWfrm);             // new product
DOOR(Tsyohin_subfrm);             // change a product
DOOR(Tsyohin_SAKUJIXYOFRM);       // delete a product after confirmation
DOOR(TSIIRE_MASTER_FRM);          // supplier master list
DOOR(TSIIRE_MASTER_SINFRM);       // new supplier
DOOR(TSIIRE_MASTER_HENFRM);       // change a supplier
DOOR(Tfurikomi_KINYU_frm);        // the firm's transfer accounts
DOOR(TfurikomiKINYUTOUROKU);      // new transfer account
DOOR(TfurikomiKINYUHENKOUFRM);    // change a transfer account
DOOR(Tsyain_frm);                 // staff master with department, four rights, password
