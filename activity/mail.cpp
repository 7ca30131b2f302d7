#include "mail.h"

#include "app/business_names.h"
#include "app/dm_data.h"
#include "customers/codes.h"
#include "doors.h"

// Who has left reads nothing: then a mail asks for another reader.
static Concerned readable(Concerned c) {
  if (!connection->integer(
          "select count(*) from SYAIN_ZAISYOKU where SYAINCODE = :CODE", {{"CODE", c.staffCode}})) {
    c.staffCode = 0;
    c.staff.clear();
  }
  return c;
}

void handMail(MailLink::Code link, MailSubject::Code subject, const Concerned &about) {
  handConcerned(about);
  const Concerned c = readable(about);
  dmdata.dmSYUKIN_SYAIN = c.staff;
  dmdata.dmSYUKIN_SYAIN_CODE = c.staffCode;
  dmdata.dmRENDAN_F = link;
  dmdata.dmMAIL_KENMEI_F = subject;
}

static bool compose(QWidget *owner, MailLink::Code link, MailSubject::Code subject, const Concerned &c) {
  handMail(link, subject, c);
  return show<TMAIL_SOUFRM2>(owner);
}

static void handVoucher(MailSource::Code source, qint64 KENMEI_F, qint64 DEN_NO, Month month = {}) {
  dmdata.dmBUNRUI_F = source;
  dmdata.dmKENMEI_F = KENMEI_F;
  dmdata.dmKENMEI = businessNames().text(KENMEI_F);
  dmdata.dmDEN_NO = DEN_NO;
  if (source == MailSource::ClaimMonth) focusMonth(month);
}

bool mailAboutVoucher(QWidget *owner, const Row &header) {
  return mailAboutVoucher(owner, concerned(header), header.integer("KENMEI_F"), header.integer("DEN_NO"));
}

// A rental's voucher names who won it; its user may have been handed over since.
static Concerned withOwnStaff(Concerned user) {
  for (const Row &card : connection->rows(
           "select SYAINCODE, SYAIN from HON_MASTER where HON_CODE = :USER", {{"USER", user.code}})) {
    user.staffCode = card.integer("SYAINCODE");
    user.staff = card.text("SYAIN");
  }
  return user;
}

bool mailAboutVoucher(QWidget *owner, const Concerned &user, qint64 KENMEI_F, qint64 DEN_NO) {
  handVoucher(MailSource::Voucher, KENMEI_F, DEN_NO);
  return compose(owner, MailLink::Voucher, MailSubject::Voucher,
      KENMEI_F == Business::Rental ? withOwnStaff(user) : user);
}

bool mailAboutServiceRecord(QWidget *owner, const Concerned &user, qint64 DEN_NO, qint64 KENMEI_F) {
  handVoucher(MailSource::ServiceRecord, KENMEI_F, DEN_NO);
  return compose(owner, MailLink::Voucher, MailSubject::Voucher, user);
}

bool mailAboutRunningRentals(QWidget *owner, const Concerned &user) {
  handVoucher(MailSource::RunningRental, Business::Rental, 0);
  return compose(owner, MailLink::Voucher, MailSubject::Voucher, user);
}

bool mailAboutPayment(QWidget *owner, const Row &payment, MailSubject::Code subject) {
  const auto [kind, source] = subject == MailSubject::RentalPayment
                                  ? std::pair(MailPayment::Rental, MailSource::ClaimMonth)
                              : subject == MailSubject::FederationPayment
                                  ? std::pair(MailPayment::Federation, MailSource::ServiceRecord)
                                  : std::pair(MailPayment::SaleOrRenovation, MailSource::Voucher);
  handVoucher(source, payment.integer("KENMEI_F"), payment.integer("DEN_NO"),
      Month(payment.integer("M_NEN"), payment.integer("M_TUKI")));
  dmdata.dmNYUDEN_NO = payment.integer("NYUDEN_NO");
  dmdata.dmNYUKINSYURUI_F = kind;
  return compose(owner, MailLink::Payment, subject, concerned(payment));
}

bool mailAboutDailyReport(QWidget *owner, const Row &header) {
  dmdata.dmNO_ID = header.integer("NO_ID");
  return compose(owner, MailLink::DailyReport, MailSubject::DailyReport,
      {.staffCode = header.integer("SYAIN_CODE"), .staff = header.text("SYAIN")});
}

bool mailAboutPlan(
    QWidget *owner, qint64 staffCode, const QString &staff, Month month, PlanStage::Code stage) {
  const MailSubject::Code subject = stage == PlanStage::MonthStart ? MailSubject::MonthStart
                                    : stage == PlanStage::MidMonth ? MailSubject::MidMonth
                                    : stage == PlanStage::MonthEnd ? MailSubject::MonthEnd
                                                                   : MailSubject::PlanProgress;
  dmdata.dmJI_SYAIN_CODE = staffCode;
  dmdata.dmJI_SYAIN = staff;
  focusMonth(month);
  dmdata.dmBUNRUI_F = stage;
  return compose(
      owner, MailLink::Plan, subject, {.kind = Target::Other, .staffCode = staffCode, .staff = staff});
}

bool mailAboutCard(QWidget *owner, const Concerned &customer) {
  const MailSubject::Code subject = customer.kind == Target::User     ? MailSubject::User
                                    : customer.kind == Target::Office ? MailSubject::Office
                                                                      : MailSubject::CareManager;
  return compose(owner, MailLink::Card, subject, customer);
}

void startMail(Record &mail) {
  mail.start();
  mail.set("SYAIN_CODE", dmdata.dmKAKU_SYAIN_CODE);
  mail.set("SYAIN", dmdata.dmKAKU_SYAIN);
  mail.set("NYURIXYOKU_DAY", Clock::today());
  mail.set("NYURIXYOKU_TIME", Clock::now().time());
  mail.set("DOKU_F", Mail::Unread);
  mail.set("HEN_F", MailTurn::New);
  mail.set("SIN", "新規");
}

// Only these are stored: whatever else the data module holds was left there by an earlier screen.
static QList<Carried> linkOf(qint64 kind) {
  const QList<Carried> target = carriedTarget(mailTarget);
  const QList<Carried> month{{"M_NEN", &dmdata.dmM_NEN}, {"M_TUKI", &dmdata.dmM_TUKI}};
  QList<Carried> voucher{{"DEN_NO", &dmdata.dmDEN_NO}, {"DEN_KEN_F", &dmdata.dmKENMEI_F},
      {"DEN_KEN", &dmdata.dmKENMEI}, {"DEN_DAN_F", &dmdata.dmBUNRUI_F}};
  if (dmdata.dmBUNRUI_F == MailSource::ClaimMonth) voucher += month;
  switch (kind) {
    case MailLink::DailyReport: return {{"NIXTUPOU_NO", &dmdata.dmNO_ID}};
    case MailLink::Voucher: return target + voucher;
    case MailLink::Payment:
      return target + voucher +
             QList<Carried>{{"NYUKIN_NO", &dmdata.dmNYUDEN_NO}, {"NYU_KEN_F", &dmdata.dmNYUKINSYURUI_F}};
    case MailLink::Plan:
      return month + QList<Carried>{{"TAISYOU", &dmdata.dmTAISXYOU_CODE}, {"JI_SYAIN", &dmdata.dmJI_SYAIN},
                         {"JI_SYAIN_CODE", &dmdata.dmJI_SYAIN_CODE}, {"DEN_DAN_F", &dmdata.dmBUNRUI_F}};
    default: return target;
  }
}

void startHandedMail(Record &mail) {
  startMail(mail);
  mail.set("HB_F", Addressing::Named);
  take(mail, 0,
      {{"TAISIXYOU_SYAIN", &dmdata.dmSYUKIN_SYAIN}, {"TAISXYOU_SYAIN_CODE", &dmdata.dmSYUKIN_SYAIN_CODE},
          {"KENMEI_F", &dmdata.dmMAIL_KENMEI_F}, {"NIXTUPOU_F", &dmdata.dmRENDAN_F}});
  take(mail, 0, linkOf(dmdata.dmRENDAN_F));
  if (!mail.integer("DEN_NO")) mail.set("DEN_NO", {});
  if (dmdata.dmRENDAN_F == MailLink::Plan) mail.set("JIXTUSINENTUKI", monthInFocus().text() + "計画");
}

// The staff member who is named; once he has left, whoever looks after the user now, else the sender.
static Row noticed(Transaction &t, const Concerned &user) {
  return t.row(R"(
      select first 1 S.SYAINCODE, S.SYAIN from SYAIN S left join HON_MASTER H on H.HON_CODE = :USER
      where S.SYAINCODE = :SENDER or S.TAISYA_F = :EMPLOYED and S.SYAINCODE in (:NAMED, H.SYAINCODE)
      order by iif(S.SYAINCODE = :NAMED, 0, 1), iif(S.SYAINCODE = H.SYAINCODE, 0, 1))",
      {{"USER", user.code}, {"NAMED", user.staffCode}, {"EMPLOYED", Employment::Employed},
          {"SENDER", dmdata.dmKAKU_SYAIN_CODE}});
}

void sendNotice(Transaction &t, const Row &about, MailSubject::Code subject, const QString &body,
    MailSource::Code source) {
  const Concerned user = concerned(about);
  const Row reader = noticed(t, user);
  Record mail("MAIL_MASTER");
  startMail(mail);
  const Parameters values{{"TAISXYOU_SYAIN_CODE", reader["SYAINCODE"]}, {"TAISIXYOU_SYAIN", reader["SYAIN"]},
      {"HB_F", Addressing::Named}, {"KENMEI_F", subject}, {"NAIYOU", body.left(mail.column("NAIYOU").length)},
      {"TAISYOU", user.kind}, {"TAI_CODE", user.code}, {"TAISYOU_NAME", user.name},
      {"TAI_HIHOKENNNO", user.insuredNo}, {"NIXTUPOU_F", MailLink::Voucher}, {"DEN_DAN_F", source},
      {"DEN_NO", about["DEN_NO"]}, {"DEN_KEN_F", about["KENMEI_F"]},
      {"DEN_KEN", businessNames().text(about["KENMEI_F"])}};
  put(mail, 0, values);
  mail.apply(t);
}

void startReply(Record &reply, const Row &mail) {
  startMail(reply);
  reply.copy(mail, {{"TAISIXYOU_SYAIN", "SYAIN"}, {"TAISXYOU_SYAIN_CODE", "SYAIN_CODE"}, {"M_NO", "M_NO2"}});
  const Concerned reader = readable({.staffCode = mail.integer("SYAIN_CODE"), .staff = mail.text("SYAIN")});
  put(reply, 0, {{"TAISXYOU_SYAIN_CODE", reader.staffCode}, {"TAISIXYOU_SYAIN", reader.staff}});
  for (const char *same : {"KENMEI_F", "BUKON_F", "TAISYOU", "TAI_CODE", "TAI_HIHOKENNNO", "TAISYOU_NAME",
           "JI_SYAIN", "JI_SYAIN_CODE", "JIXTUSINENTUKI", "M_NEN", "M_TUKI", "NIXTUPOU_F"})
    reply.set(same, mail[same]);
  reply.set("HB_F", Addressing::Named);
  reply.set("HEN_F", MailTurn::Reply);
  reply.set("SIN", "返信");
}
