#include "mail.h"

#include "app/carried.h"
#include "doors.h"

void mailAboutVoucher(QWidget *owner, const Row &header) {
  static const QList<Carried> subject{
      {"KENMEI_F", &dmdata.dmKENMEI_F},
      {"KENMEI", &dmdata.dmKENMEI},
      {"DEN_NO", &dmdata.dmDEN_NO},
      {"SYAIN", &dmdata.dmSYAIN},
      {"SYAINCODE", &dmdata.dmSYAINCODE},
      {"SYAIN", &dmdata.dmSYUKIN_SYAIN},  // who gets the mail
      {"SYAINCODE", &dmdata.dmSYUKIN_SYAIN_CODE},
      {"HON_CODE", &dmdata.dmHON_CODE},
      {"NAME", &dmdata.dmHON_NAME},
      {"KAIGOHOKEN_NO", &dmdata.dmHIHOKENNNO},
  };
  hand(header, subject);
  dmdata.dmBUNRUI_F = 1;
  dmdata.dmTAISXYOU_CODE = 1;  // a user
  dmdata.dmKANSEN_F = 8;       // the subject and the link of a mail about a voucher
  dmdata.dmRENDAN_F = 2;
  dmdata.dmNO_ID = dmdata.dmNYUDEN_NO = dmdata.dmNYUKINSYURUI_F = 0;
  dmdata.dmM_NEN = dmdata.dmM_TUKI = 0;
  show<TMAIL_SOUFRM2>(owner);
}
