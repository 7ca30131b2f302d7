// In-house mail about a record, so that whoever reads it can open the
// record. Each call opens the composer for the record's staff member, and is
// true when the mail was sent. concerned(row) gives the user of most rows.
//
// Only the link of that kind is stored, and links.h leads back to the record. The start menu fetches the
// mail whenever its tab is turned to.
#pragma once
#include "app/codes.h"
#include "codes.h"
#include "platform/database/month.h"
#include "target.h"

bool mailAboutVoucher(QWidget *owner, const Row &header);  // as in DEN_MAIN
bool mailAboutVoucher(QWidget *owner, const Concerned &, qint64 KENMEI_F, qint64 DEN_NO);
// Also a claim's correction, a re-claim, a review and a
// write-off; only the last may be a sale's or a renovation's.
bool mailAboutServiceRecord(
    QWidget *owner, const Concerned &, qint64 DEN_NO, qint64 KENMEI_F = Business::Rental);
bool mailAboutRunningRentals(QWidget *owner, const Concerned &);

// A row as in NYUKIN-MASTER; the subject is one of the four …Payment.
bool mailAboutPayment(QWidget *owner, const Row &payment, MailSubject::Code);

bool mailAboutDailyReport(QWidget *owner, const Row &header);  // NO_ID, SYAIN, SYAIN_CODE
bool mailAboutPlan(QWidget *owner, qint64 staffCode, const QString &staff, Month, PlanStage::Code);
bool mailAboutCard(QWidget *owner, const Concerned &);  // of a user, an office or a care manager

// No window: from whoever is signed in to the staff member of a row with DEN_NO, KENMEI_F and its user.
void sendNotice(Transaction &, const Row &about, MailSubject::Code, const QString &body,
    MailSource::Code = MailSource::Voucher);

inline const TargetColumns mailTarget{"TAISYOU", "TAI_CODE", "TAISYOU_NAME", "TAI_HIHOKENNNO"};

// For the mail's own screens: a new row of MAIL_MASTER, unread, from whoever is signed in
void startMail(Record &);
void handMail(
    MailLink::Code, MailSubject::Code, const Concerned &);  // as the calls above do for their composer
void startHandedMail(Record &);  // to the staff member that was handed, with the link of its kind
void startReply(
    Record &, const Row &mail);  // back to its sender; it names the target, but no record's number
