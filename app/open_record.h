// Opens the view of any record by its kind and number. A view's door is true when it was left by its print
// button; the record's print menu then follows.
//
// DEN_NO is not always a voucher's: get the link from salesLink, paymentLink, or for schedule and mail from
// activity/links.h.
#pragma once
#include "platform/database/database.h"
#include "platform/database/month.h"
class QWidget;

struct Link {
  enum To {
    Nothing,
    Rental,  // or demo
    Sale,
    Renovation,
    OrderAlone,
    ServiceRecord,
    RunningRentals,  // of the user
    ClaimMonth,      // of the user and the month
    SalePayment,     // or a renovation's
    RentalPayment,
    FederationPayment,
    DailyReport,
    SelectionReport,  // by its voucher's number
    Monitoring,
    User,
    Office,
    CareManager,
  } to = Nothing;
  qint64 number = 0;
  qint64 user = 0;
  Month month = {};
};
void openRecord(QWidget *owner, const Link &);

// DEN_NO is not always a voucher's: each table has its own way to tell. Schedule and mail: activity/links.h.
Link voucherLink(qint64 KENMEI_F, qint64 DEN_NO);
Link salesLink(const Row &);    // RENTARU_URIAGE: a rental's is a service record; a write-off leads nowhere
Link paymentLink(const Row &);  // NYUKIN-MASTER
Link serviceRecordLink(qint64 HON_CODE, Month served);  // of what was claimed, if it was; refuses without any
Link cardLink(qint64 TAISXYOU_CODE, qint64 code);
