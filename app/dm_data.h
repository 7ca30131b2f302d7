// The values that screens hand to each other. The opener fills what the opened screen takes (doors.h); a
// block is cleared, copied or filled in one statement:
//   static_cast<OfficeBlock &>(dmdata) = {};
#pragma once
#include <QDate>
#include <QString>
#include <functional>

#include "platform/database/database.h"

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
  QString dmJI_SYAIN;              // action-plan staff name
  qint64 dmJI_SYAIN_CODE = 0;      // action-plan staff code
};

// The user in focus, his payer and his account.
struct UserBlock {
  qint64 dmHON_CODE = 0;       // the user
  QString dmHON_NAME;          // name
  QString dmRANKU;             // rank
  QString dmTEL;               // phone
  QString dmADDRESS;           // address
  QString dmTATEMONO;          // building/address line 2
  QString dmYUBIN;             // postal code
  QString dmFURIGANA;          // name reading
  QString dmHOKENNO;           // insurance number
  QString dmGINKOU_NAME;       // bank name of the selected user's account
  QString dmGINKOU_SYITEN;     // bank branch name of the selected user's account
  QString dmHIHOKENNNO;        // insured number
  QString dmHOKENSYA;          // insurer
  QString dmSNAME;             // billing party (請求先) name
  qint64 dmSHON_CODE = 0;      // billing party code
  QString dmSTEL;              // billing party phone
  QString dmSADDRESS;          // billing party address
  QString dmSTATEMONO;         // billing party building
  QString dmSYUBIN;            // billing party postal code
  qint64 dmSTOP_F = 0;         // stop flag of the rental line / selected user
  QString dmSYUKIN;            // collection method text
  QString dmBANK_CODE;         // bank code of the selected user's / chosen account
  QString dmBANK_SITEN_CODE;   // branch code of that account
  QString dmKOUZA_NAME;        // account holder name
  qint64 dmHIYOU_F = 0;        // who pays what the user rents
  qint64 dmSEIKATUHOGO_F = 0;  // his public assistance
  qint64 dmHOKEN_RITU = 0;     // insurance benefit rate in percent
  qint64 dmYOBOU_F = 0;        // prevention flag of the selected user / the picked service
  qint64 dmBI_CODE1 = 0;       // first note code
};

// The care-support office and the care manager in focus.
struct OfficeBlock {
  QString dmSHISETUTEL;      // a telephone number
  QString dmSYSSETU_NME;     // name of the office (事業者)
  qint64 dmSYSETU_CODE = 0;  // the office
  QString dmJIGYOSHANO;      // its provider number
  QString dmKEAMANENAME;     // name of the care manager
  qint64 dmKEAMANECODE = 0;  // the care manager
  QString dmSISETU_TEL;      // phone of the office picked in the office list, for the FAX sheet
  QString dmFAX;             // FAX number of the office picked, for the FAX sheet
};

// What the product, master and bank pickers give.
struct ProductBlock {
  QString dmKOUMOKU;          // item category text
  qint64 dmKOUMOKU_CODE = 0;  // item category code
  QString dmHINMEI;           // product name
  qint64 dmSYOHIN_CODE = 0;   // product code
  qint64 dmM_TANKA = 0;       // unit price
  qint64 dmM_GENKA = 0;       // unit cost
  qint64 dmM_TANKA2 = 0;      // when it is sold
  qint64 dmM_GENKA2 = 0;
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
  QString dmTAISU_CODE;         // TAIS code of the product picked in the product pickers
  QString dmFURIKOMI_SAKI;      // transfer destination name
  qint64 dmFURIKOMI_CODE = 0;   // transfer destination code
  QString dmFURIKANA;           // bank name reading from the bank pickers
  qint64 dmBANK_CODE2 = 0;      // bank code from the bank pickers, input of the branch picker
  qint64 dmKIGEN = 0;           // deadline value of a supplier master record
  qint64 dmSIKIXYU_TAI_F = 0;   // payment-target flag of a product-sale line
};

// Vouchers, orders and what is told of their lines.
struct VoucherBlock {
  qint64 dmKENMEI_F = 0;     // kind of business: 1 rental or demo, 2 product sale, 3 renovation, 10 write-off
  qint64 dmDEN_NO = 0;       // its number
  qint64 dmM_KINGAKU = 0;    // line amount
  qint64 dmM_SIIREGAKU = 0;  // line purchase amount
  QDate dmNYUKAYOTEO_DAY{};  // planned arrival date
  QDate dmNYURIXYOKU_DAY{};  // entry date
  qint64 dmM_SURIXYOU = 0;   // quantity
  qint64 dmSAKU_F = 0;       // deletion state
  qint64 dmRIYOUSA_SEIKYU = 0;  // user-share amount billed for the line
  qint64 dmTANI2 = 0;           // care units
  QString dmSYURIYOURIYU;       // end reason text
  qint64 dmSYURIYOU_CODE = 0;   // end reason code
  QDate dmKIJUN_DAY{};          // the day a dialog starts from
  qint64 dmHANTUKI_F = 0;       // switch of the rental end and admission dialogs set at their creation
  qint64 dmH_F = 0;             // order flag
  qint64 dmNEBIKI_F = 0;        // discount flag
  qint64 dmYOBOU_KUBUN = 0;     // prevention kind of the line/user
  qint64 dmSUB_NO = 0;          // line number
};

// Periods and months that menus hand to what they open.
struct PeriodBlock {
  QDate dmSENTAKU_DAY1{};       // a day chosen in a menu or a calendar, or the start of a period
  QDate dmSENTAKU_DAY2{};       // its end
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
  qint64 dmRENDAN_F = 0;           // link kind of a daily-report/schedule entry
  qint64 dmDEMOREN_F = 0;          // kind of voucher shown last: 1 demo, 2 rental
  qint64 dmHAXTUTYU_INSATU_F = 0;  // how a voucher was left: 1 order and print, 2 print only, 0 not saved
  qint64 dmSENTAKU_F = 0;          // result of pickers and dialogs
  qint64 dmSENTAKU2_F = 0;         // what became of a hold
  qint64 dmMEISAI_F = 0;           // the list of bills was left for the invoice run
  qint64 dmTAN_H_F = 0;            // per-staff/branch switch
  qint64 dmSAISEIKYU_KUBUN = 0;    // switch of the re-claim and review forms tested in their unit checks
  qint64 dmTEISEI_KUBUN = 0;       // kind of claim-correction form
  qint64 dmSYOUNIN_F = 0;          // approval state
  qint64 dmCRE_F = 0;              // credit/plan-state flag
};

// Payments, invoices and balances.
struct PaymentBlock {
  qint64 dmNYUDEN_NO = 0;       // payment voucher number in focus
  QString dmNYUKINSYURUI;       // payment kind text chosen in payment entry
  qint64 dmNYUKINSYURUI_F = 0;  // payment kind code
  qint64 dmZAN = 0;             // balance amount
  qint64 dmM_NYUKIN = 0;        // payment amount
  qint64 dmKOU_SYUSEI = 0;      // public-fund balance correction in balance entry
  qint64 dmYOU_SYUSEI = 0;      // product-sale balance correction in balance entry
  qint64 dmKOKU_SYUSEI = 0;     // federation balance correction
  qint64 dmSYUSEI_ZAN = 0;      // corrected balance in balance entry
};

// Claims and review results.
struct ClaimBlock {
  QString dmKAKUNIN;    // status text written by the re-claim forms
  QString dmHOKENSYA2;  // insurer text written by the forms that open service-record prints and review forms
  qint64 dmFUBI_GEN_CODE = 0;  // defect cause code
  qint64 dmMNO_ID = 0;         // record number of the review-result or kago record in focus
  QString dmMOUSITATE_JIKOU;   // request/reason text from the reason picker
  qint64 dmSIN_KAGO_F = 0;     // the group of decisions that is shown (Expected)
};

// Daily reports, plans, prospects and mail.
struct ActivityBlock {
  qint64 dmNO_ID = 0;                // record number of the daily report or other record in focus
  qint64 dmTAISXYOU_CODE = 0;        // target of a visit, action or mail: 1 user, 2 office, 3 care manager
  qint64 dmKOUDOU_CODE = 0;          // action code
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
  QString dmHOUMON_BUNRUI;           // visit category text
  qint64 dmHOUMON_CODE = 0;          // visit target code
  qint64 dmJ_NO = 0;                 // record number J_NO of an action-plan/kago entry
  qint64 dmJ_F = 0;                  // flag J_F of an action-plan entry
  QString dmKOUDOU;                  // action name from the action picker
  QString dmYOTEI;                   // planned action text
  qint64 dmMIKOMI_KOUMOKU_CODE = 0;  // prospect item code
  qint64 dmMAIL_KENMEI_F = 0;        // what a mail is about (MailSubject)
  QString dmHYOUDAI;                 // title of the list of schedule items that is opened
};

// All that screens hand to each other.
struct Handover : StaffBlock,
                  UserBlock,
                  OfficeBlock,
                  ProductBlock,
                  VoucherBlock,
                  PeriodBlock,
                  ModeBlock,
                  PaymentBlock,
                  ClaimBlock,
                  ActivityBlock {
  Row line;      // of a voucher, an order or a daily report on its way to a dialog and back
  Row lastLine;  // entered last in the open voucher, for the next line's "前入力"
  // The month's service days, should all rentals be suspended, resumed or ended on that day for that reason.
  // Nothing where the person has to say.
  std::function<Value(QDate, const QString &)> daysIf;
  qint64 periodIfNotEnded = 0;      // what a line is charged as when its end is taken back
  std::function<Row()> byTheMonth;  // a line that is charged by the day, as a month of it costs

  template <class T>
  struct Passage through();  // what goes in and out at the door of T: doors.h
};

struct Tdmdata : SignedIn, Handover {};
inline Tdmdata dmdata;
