// The values that screens hand to each other. The opener fills what the opened screen reads and clears what
// it will read back; a block is cleared, copied or filled in one statement:
//   static_cast<LineBlock &>(dmdata) = {};
#pragma once
#include <QDate>
#include <QString>

#include "platform/database/decimal.h"

struct Rights {  // 2 refuses, anything else allows
  qint64 sales = 0, accounting = 0, management = 0, maintenance = 0;
};

// Who is signed in. Written once, by the sign-in; everybody else only reads it.
class SignedIn {
  QString name;
  qint64 code = 0;
  Rights rights;

public:
  const QString &dmKAKU_SYAIN = name, &dmLOGIN_SYAIN = name;
  const qint64 &dmKAKU_SYAIN_CODE = code, &dmLOGIN_SYAINCODE = code;
  const qint64 &dmEIGIXYOU_KENGEN = rights.sales, &dmKEIRI_KENGEN = rights.accounting;
  const qint64 &dmKANRI_KENGEN = rights.management, &dmMENTE_KENGEN = rights.maintenance;

  SignedIn() = default;
  SignedIn(const SignedIn &) = delete;
  void signIn(const QString &staff, qint64 staffCode, const Rights &given) {
    name = staff;
    code = staffCode;
    rights = given;
  }
};

// Staff members in focus; pickers, menus and lists set them.
struct StaffBlock {
  QString dmSYAIN;                 // name of the staff member in focus
  qint64 dmSYAINCODE = 0;          // and code
  qint64 dmTANTOU_SYAINCODE = 0;   // code of the staff whose dashboard/list is open
  QString dmTANTOU_SYAIN;          // name of that staff member
  QString dmSYUKIN_SYAIN;          // collecting staff name
  qint64 dmSYUKIN_SYAIN_CODE = 0;  // collecting staff code
  QString dmHAXTUTYU_SYAIN;        // ordering staff name
  QString dmJI_SYAIN;              // action-plan staff name
  qint64 dmJI_SYAIN_CODE = 0;      // action-plan staff code
};

// The user picked last: the user pickers write all of it at once.
struct UserBlock {
  qint64 dmHON_CODE = 0;          // the user
  QString dmHON_NAME;             // name
  QString dmRANKU;                // rank
  QString dmTEL;                  // phone
  QString dmADDRESS;              // address
  QString dmTATEMONO;             // building/address line 2
  QString dmYUBIN;                // postal code
  QString dmFURIGANA;             // name reading
  QString dmHOKENNO;              // insurance number
  QString dmKAIGONINTEI;          // care level
  QString dmTATE;                 // dwelling type
  QString dmEREBETER;             // elevator entry
  QString dmTYUSIXYAJIXYOU;       // parking entry
  QString dmGINKOU_NAME;          // bank name of the selected user's account
  QString dmGINKOU_SYITEN;        // bank branch name of the selected user's account
  QString dmGINKOU_KOUZANO;       // bank account number
  QString dmGINKOUI_KOUZASYURUI;  // bank account type
  QString dmHIHOKENNNO;           // insured number
  QString dmHOKENSYA;             // insurer
  QString dmHOKENSYAKUBUN;        // insurer class
  QDate dmBIRTHDAY{};             // birth date
  qint64 dmKANSEN_F = 0;          // infection flag; what a mail is about, for the mail form
  QString dmKEITAITEL;            // mobile phone
  qint64 dmSEIKATUHOGO_F = 0;     // public-assistance flag
  QString dmEREBETER2;            // second copy of the selected user's elevator entry
  QString dmSYHARAIHOUHOU;        // payment method
  QString dmSNAME;                // billing party (請求先) name
  qint64 dmSHON_CODE = 0;         // billing party code
  QString dmSTEL;                 // billing party phone
  QString dmSADDRESS;             // billing party address
  QString dmSTATEMONO;            // billing party building
  QString dmSYUBIN;               // billing party postal code
  QString dmTUDO_TEIKI;           // billing mode text
  QString dmSIME_DAY;             // billing closing day
  QString dmKAISYU_DAY;           // collection day
  QString dmS_KEITAI;             // billing party mobile phone
  qint64 dmTUDOTEIKI_F = 0;       // billing mode flag
  qint64 dmHIYOU_F = 0;           // cost-share kind
  QDate dmRENTARU_KAISIDAY{};     // rental start
  QDate dmKAIGONINTEI_DAY1{};     // start of the care certification, or of a period chosen in a menu
  QDate dmKAIGONINTEI_DAY2{};     // its end
  qint64 dmSTOP_F = 0;            // stop flag of the rental line / selected user
  qint64 dmSIHARAI_F = 0;         // payment flag
  QString dmSYUKIN;               // collection method text
  QString dmBANK_CODE;            // bank code of the selected user's / chosen account
  QString dmBANK_SITEN_CODE;      // branch code of that account
  qint64 dmSYUKIN_DAY_F = 0;      // collection day kind
  QString dmKOUZA_NAME;           // account holder name
  qint64 dmHOKEN_RITU = 0;        // insurance benefit rate in percent
  qint64 dmSEIBETU_F = 0;         // sex
  QString dmNINTEI_F;             // certification state
  QString dmFUTANSYA_NO;          // public-fund payer number
  QString dmJIXYUKIXYUUSYA_NO;    // public-fund recipient number
  qint64 dmKOUHI_RITU = 0;        // first public-fund rate
  qint64 dmKOUHI_RITU2 = 0;       // second public-fund rate
  qint64 dmKEIKAKU_TANI = 0;      // planned units
  qint64 dmGENDO_TANI = 0;        // unit limit
  QDate dmTENKEN_YOTEIDAY{};      // planned inspection date from the user pickers
  qint64 dmYOBOU_F = 0;           // prevention flag of the selected user / the picked service
  qint64 dmNINTEI_NEN = 0;        // year of the selected user's certification
  qint64 dmNINTEI_TUKI = 0;       // month of the selected user's certification
  qint64 dmSERVICE_DAY = 0;  // service days; from the user pickers: certification applied for (NIN_SINSEI_F)
  qint64 dmKEAPLAN_SAKUSEI_F = 0;  // care-plan flag
  qint64 dmBI_CODE1 = 0;           // first note code
  qint64 dmBI_CODE2 = 0;           // second note code
};

// The care-support office and the care manager in focus.
struct OfficeBlock {
  QString dmSHISETUTEL;      // a telephone number
  QString dmSYSSETU_NME;     // name of the office (事業者)
  qint64 dmSYSETU_CODE = 0;  // the office
  QString dmJIGYOSHANO;      // its provider number
  QString dmKEAMANENAME;     // name of the care manager
  QString dmKMANERANK;       // rank of a care manager just registered in Tkeasinkifrm
  QString dmEMAIL;           // E-mail of a care manager just registered in Tkeasinkifrm
  QString dmTOKUTYOU;        // traits note of a care manager just registered in Tkeasinkifrm
  QString dmYAKUSYOKU;       // job title of a care manager just registered
  qint64 dmKEAMANECODE = 0;  // the care manager
  QString dmSISETU_TEL;      // phone of the office picked in the office list, for the FAX sheet
  QString dmFAX;             // FAX number of the office picked, for the FAX sheet
};

// What the product, master and bank pickers give.
struct ProductBlock {
  QString dmKOUMOKU;            // item category text
  qint64 dmKOUMOKU_CODE = 0;    // item category code
  QString dmHINMEI;             // product name
  qint64 dmSYOHIN_CODE = 0;     // product code
  qint64 dmM_TANKA = 0;         // unit price
  qint64 dmM_GENKA = 0;         // unit cost
  Decimal dmZEIRITU{};          // tax rate
  QString dmZEIKUBUN;           // tax class text
  QString dmKENMEI;             // subject text
  qint64 dmSIIRESAKI_CODE = 0;  // supplier code
  QString dmSIIRESAKI_NAME;     // supplier name, paired with SIIRESAKI_CODE
  QString dmKATASIKI;           // model number
  QString dmSERVISE_CODE;       // care service code
  QString dmSERVICE_NAME;       // care service name, paired with SERVISE_CODE
  qint64 dmZEI_F = 0;           // tax flag of the line
  QString dmMEKER;              // maker name
  QString dmMAKERCODE;          // maker code, paired with MEKER
  qint64 dmSTANI = 0;           // care units per month
  QString dmTAISU_CODE;         // TAIS code of the product picked in the product pickers
  QString dmFURIKOMI_SAKI;      // transfer destination name
  qint64 dmFURIKOMI_CODE = 0;   // transfer destination code
  QString dmFURIKANA;           // bank name reading from the bank pickers
  qint64 dmBANK_CODE2 = 0;      // bank code from the bank pickers, input of the branch picker
  QDate dmSIMEDAY{};            // closing date
  qint64 dmKIGEN = 0;           // deadline value of a supplier master record
  qint64 dmSIKIXYU_TAI_F = 0;   // payment-target flag of a product-sale line
};

// The voucher in focus.
struct VoucherBlock {
  qint64 dmKENMEI_F = 0;  // kind of business: 1 rental or demo, 2 product sale, 3 renovation, 10 write-off
  qint64 dmDEN_NO = 0;    // its number
};

// One voucher line on its way to a line dialog and back: rental/lines/line.h knows its columns.
struct LineBlock : ProductBlock {
  qint64 dmM_KINGAKU = 0;           // line amount
  qint64 dmM_SIIREGAKU = 0;         // line purchase amount
  QDate dmNYUKAYOTEO_DAY{};         // planned arrival date
  QString dmHIYOU;                  // cost-share text of the line in focus, shown on print forms
  QString dmHAISOU_TOUKUBUN;        // delivery kind text
  QDate dmNOUHIN_DAY{};             // delivery date
  QString dmNOHIN_TIME;             // delivery time text
  QDate dmHIKIAGE_DAY{};            // pickup date
  QString dmHIKIAGE_TIME;           // pickup time text
  QString dmSIIRESAKITANTOU;        // supplier contact person
  QDate dmNYURIXYOKU_DAY{};         // entry date
  QDate dmRENTARU_SYURIXYOU_DAY{};  // rental end date
  QString dmRENTARU_KIKAN;          // billing period text of the line
  qint64 dmRENTARU_KIKAN_F = 0;     // billing period kind
  QString dmSIIRESAKI_BIKOU;        // supplier note
  qint64 dmM_SURIXYOU = 0;          // quantity
  qint64 dmM_ZEIGAKU = 0;           // tax amount
  qint64 dmM_RIEKI = 0;             // profit
  qint64 dmSAKU_F = 0;              // deletion state
  QString dmHENKOUJIKOU;            // change note
  qint64 dmHENKOU_F = 0;            // change status of the line
  qint64 dmSUBINDEX = 0;            // line number within the voucher
  qint64 dmKIKAN_KEXTUTEI_F = 0;    // billing period decided in the admission, discharge and end dialogs
  qint64 dmRIYOUSA_SEIKYU = 0;      // user-share amount billed for the line
  qint64 dmKOKUHO_SEIKYU = 0;       // amount claimed to the federation for the line
  qint64 dmTANI2 = 0;               // care units
  qint64 dmDEN_SEIKATUHOGO_F = 0;   // public-assistance flag
  qint64 dmKOUHI_SEIKYU = 0;        // amount claimed to public funds for the line
  QDate dmHANTUKI_DAY{};            // half-month boundary date of the line in rental line changes
  QDate dmKIXYUSI_DAY{};            // suspension date of the line in rental line changes
  QDate dmNYUIN_DAY{};              // hospital admission date
  QDate dmTAIIN_DAY{};              // hospital discharge date
  qint64 dmHIKIAGE_F = 0;           // pickup flag
  QString dmEND;                    // end text
  qint64 dmEND_F = 0;               // end flag
  QString dmSTOP;                   // stop text
  qint64 dmMITUMORI_F = 0;          // estimate flag
  QString dmKIXYUSI_RIYU;           // suspension reason text
  qint64 dmKIXYUSI_CODE = 0;        // suspension reason code
  QString dmSYURIYOURIYU;           // end reason text
  qint64 dmSYURIYOU_CODE = 0;       // end reason code
  qint64 dmRENTARU_DAY = 0;         // rental days of the line in the month
  QDate dmKIJUN_DAY{};              // the day a dialog starts from
  qint64 dmHANTUKI_F = 0;           // switch of the rental end and admission dialogs set at their creation
  qint64 dmM_SEIKYU = 0;            // billed amount
  qint64 dmH_F = 0;                 // order flag
  QString dmH_NAME;                 // delivery address name
  QString dmH_ADDRESS;              // delivery address
  QString dmH_YUBIN;                // delivery address postal code
  QString dmH_TATEMONO;             // delivery address building
  qint64 dmHAISOU_KUBUN_F = 0;      // delivery kind code
  qint64 dmNEBIKI_F = 0;            // discount flag
  qint64 dmSOTO_ZEI = 0;            // tax-exclusive tax amount
  qint64 dmSOTO_URIAGE = 0;         // tax-exclusive sales
  qint64 dmUTI_ZEI = 0;             // tax-inclusive tax amount
  qint64 dmUTI_URIAGE = 0;          // tax-inclusive sales
  qint64 dmHIKAZEI_URIAGE = 0;      // non-taxable sales
  qint64 dmYOBOU_KUBUN = 0;         // prevention kind of the line/user
  qint64 dmSUB_NO = 0;              // line number
  qint64 dmHIKI_TAN_F = 0;          // pickup flag HIKI_TAN_F
  qint64 dmHIKI_BUNRUI_F = 0;       // pickup category flag
  qint64 dmRIEKI_RITU = 0;          // profit rate of the line/voucher
  qint64 dmRENTARU_NISUU = 0;       // rental days from the admission/discharge dialogs
  qint64 dmHIWARI_F = 0;            // day-proration flag
  QDate dmHIWARI_DAY{};             // day-proration date
  QString dmHIKI_NAME;              // pickup address name
  QString dmHIKI_TEL;               // pickup address phone
  QString dmHIKI_ADRESS;            // pickup address
  QString dmHIKI_TATEMONO;          // pickup address building
  QString dmHIKI_YUBIN;             // pickup address postal code
  qint64 dmM_SYOKI_SIIRE = 0;       // initial purchase amount of a renovation line
  qint64 dmSYOKI_RIEKI = 0;         // initial profit of a renovation line
  qint64 dmRIEKI_SAGAKU = 0;        // profit difference of a renovation line
  qint64 dmM_SUURIXYOU2 = 0;        // second quantity in renovation and receiving lines
  qint64 dmM_TAISYOU = 0;           // insured amount of product-sale/renovation vouchers
  qint64 dmM_TAISYOUGAI = 0;        // uncovered amount
  qint64 dmJ_SYURUI_F = 0;          // works kind of a renovation line
  QString dmHEYA_NAME;              // room of a renovation line
  QString dmBUBIN;                  // part of a renovation line
  QString dmKONKIXYO;               // justification text of a renovation line
  QString dmSIYOU;                  // how the work of a renovation line is done
  QString dmSU_NAME;                // name SU_NAME of a renovation voucher
  qint64 dmHOKEN_TAI_F = 0;         // insurance-covered flag of a product-sale line
  QString dmHOKEN_TAI;              // insurance-covered text
};

// The product entered last in the open voucher, for the next line's "前入力". The product pickers give sale
// prices in the same two variables.
struct LastProductBlock {
  qint64 dmDEMO_SYOHIN_CODE = 0;  // product code, 0 for none yet
  QString dmHINMEI2;              // name
  QString dmKATASIKI2;            // model
  qint64 dmM_TANKA2 = 0;          // unit price; from the pickers: the product's sale price
  qint64 dmM_GENKA2 = 0;          // unit cost; from the pickers: the product's sale cost
};

// Periods and months that menus hand to what they open.
struct PeriodBlock {
  QDate dmKIKAN_DAY1{};         // start of a period chosen in a menu
  QDate dmKIKAN_DAY2{};         // its end
  QDate dmFIRSTDAY{};           // first day of the month/period in focus
  QDate dmKIKAN2_DAY1{};        // start of a second period
  QDate dmKIKAN2_DAY2{};        // end of the second period
  QDate dmSAISIN_HOUMON_DAY{};  // latest visit date of the target picked for an action plan
  qint64 dmM_NEN = 0;           // year of the claim/review month in focus
  qint64 dmM_TUKI = 0;          // month of the claim/review month in focus
  QString dmDAY11;              // period start as text
  QString dmDAY22;              // period end as text
  qint64 dmNEN = 0;             // year of the service record/month in focus
  qint64 dmTUKI = 0;            // month of the service record/month in focus
  QDate dmTOUGETU_FIRSTDAY{};   // first day of the current month
  qint64 dmKIGEN_NEN = 0;       // year of a deadline
  qint64 dmKIGEN_TUKI = 0;      // month of that deadline
  qint64 dmFU_NEN = 0;          // year of the review/payment month
  qint64 dmFU_TUKI = 0;         // month of the review/payment month
  QString dmNENTUKI;            // year-month text
};

// Results of pickers and dialogs (0 nothing, 1 chosen or confirmed), and modes set before opening a screen.
struct ModeBlock {
  qint64 dmBUNRUI_F = 0;           // category code
  qint64 dmINSATU_KUBUN = 0;       // copy to print: 1 the customer's, 2 the firm's, 3 a third; also a result
  qint64 dmKAKUTEI_F = 0;          // a dialog was confirmed
  qint64 dmRENDAN_F = 0;           // link kind of a daily-report/schedule entry
  qint64 dmDEMOREN_F = 0;          // kind of voucher shown last: 1 demo, 2 rental
  qint64 dmHAXTUTYU_INSATU_F = 0;  // how a voucher was left: 1 order and print, 2 print only, 0 not saved
  qint64 dmSENTAKU_F = 0;          // result of pickers and dialogs
  qint64 dmSENTAKU2_F = 0;         // result of the master pickers that line dialogs open
  qint64 dmMEISAI_F = 0;           // a line dialog confirmed its line
  qint64 dmTAN_H_F = 0;            // per-staff/branch switch
  qint64 dmSAISEIKYU_KUBUN = 0;    // switch of the re-claim and review forms tested in their unit checks
  qint64 dmTEISEI_KUBUN = 0;       // kind of claim-correction form
  qint64 dmSYOUNIN_F = 0;          // approval state
  qint64 dmCRE_F = 0;              // credit/plan-state flag
  qint64 dmKAKUNIN_F = 0;          // confirmation state of a review result or a purchase: 1, 2, 10
};

// Payments, invoices and balances.
struct PaymentBlock {
  qint64 dmNYUDEN_NO = 0;             // payment voucher number in focus
  QString dmNYUKINSYURUI;             // payment kind text chosen in payment entry
  qint64 dmNYUKINSYURUI_F = 0;        // payment kind code
  qint64 dmZAN = 0;                   // balance amount
  qint64 dmM_NYUKIN = 0;              // payment amount
  qint64 dmGM_SEIKXYUZAN = 0;         // billed balance
  qint64 dmKOU_SYUSEI = 0;            // public-fund balance correction in balance entry
  qint64 dmYOU_SYUSEI = 0;            // product-sale balance correction in balance entry
  qint64 dmYOUHIN_JIXYUTAKU_ZAN = 0;  // product-sale/renovation balance in balance entry
  qint64 dmKOKU_SYUSEI = 0;           // federation balance correction
  qint64 dmKOUHI_ZAN = 0;             // public-fund balance from initial balance entry
  qint64 dmRIYOU_ZAN = 0;             // user balance from initial balance entry
  qint64 dmSYUSEI_ZAN = 0;            // corrected balance in balance entry
};

// Claims and review results.
struct ClaimBlock {
  QString dmKAKUNIN;    // status text written by the re-claim forms
  QString dmHOKENSYA2;  // insurer text written by the forms that open service-record prints and review forms
  QString dmSEIKATUHOGO_MOJI;  // public-assistance text printed on service-record prints
  qint64 dmFUBI_GEN_CODE = 0;  // defect cause code
  qint64 dmMNO_ID = 0;         // record number of the review-result or kago record in focus
  qint64 dmAKA_KURO_F = 0;     // red/black voucher flag
  qint64 dmHORIXYU_F = 0;      // hold flag
  QString dmMOUSITATE_JIKOU;   // request/reason text from the reason picker
};

// Daily reports, plans, prospects and mail.
struct ActivityBlock {
  qint64 dmNO_ID = 0;                // record number of the daily report or other record in focus
  QTime dmKAISI_TIME{};              // start time of a daily-report action
  QTime dmSYURIXYOU_TAIMU{};         // end time of a daily-report action
  qint64 dmTAISXYOU_CODE = 0;        // target of a visit, action or mail: 1 user, 2 office, 3 care manager
  qint64 dmKOUDOU_CODE = 0;          // action code
  qint64 dmKEXTUKA_T = 0;            // result code of an action
  qint64 dmYOTEI_COUDOU_CODE = 0;    // planned action code
  QString dmKOUDOU_NAIYOU;           // action text of a daily-report entry
  QString dmYOTEI_NAIYOU;            // planned-action text
  QString dmMIKOMI_NAIYOU;           // prospect text
  QString dmBIKOU;                   // note text
  qint64 dmMIKOMI_GAKU = 0;          // prospect amount
  QDate dmMIKOMI_KIGEN{};            // prospect deadline
  qint64 dmMIKOMI_NEN = 0;           // prospect year
  qint64 dmMIKOMI_TUKI = 0;          // prospect month
  qint64 dmYOTEI_NOID = 0;           // record number of the schedule entry linked to a daily-report action
  qint64 dmSEIYAKU_GAKU = 0;         // contract amount of a daily-report action
  QString dmHOUMON_BUNRUI;           // visit category text
  qint64 dmHOUMON_CODE = 0;          // visit target code
  qint64 dmMIKOMI_T = 0;             // prospect kind of a daily-report action
  qint64 dmJ_NO = 0;                 // record number J_NO of an action-plan/kago entry
  qint64 dmJ_F = 0;                  // flag J_F of an action-plan entry
  QString dmKOUDOU;                  // action name from the action picker
  QString dmYOTEI;                   // planned action text
  qint64 dmMIKOMI_KOUMOKU_CODE = 0;  // prospect item code
};

struct Tdmdata : SignedIn,
                 StaffBlock,
                 UserBlock,
                 OfficeBlock,
                 VoucherBlock,
                 LineBlock,
                 LastProductBlock,
                 PeriodBlock,
                 ModeBlock,
                 PaymentBlock,
                 ClaimBlock,
                 ActivityBlock {};
inline Tdmdata dmdata;
