#include "mail.h"

#include "app/carried.h"
#include "codes.h"
#include "customers/codes.h"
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
  dmdata.dmBUNRUI_F = MailSource::Voucher;
  dmdata.dmTAISXYOU_CODE = Target::User;
  dmdata.dmKANSEN_F = MailSubject::Voucher;
  dmdata.dmRENDAN_F = MailLink::Voucher;
  dmdata.dmNO_ID = dmdata.dmNYUDEN_NO = dmdata.dmNYUKINSYURUI_F = 0;
  dmdata.dmM_NEN = dmdata.dmM_TUKI = 0;
  show<TMAIL_SOUFRM2>(owner);
}
