#include "links.h"

#include "app/codes.h"
#include "codes.h"
#include "customers/codes.h"
#include "platform/database/row_set.h"
#include "purchasing/codes.h"

static Month claimMonth(const Row &r) { return Month(r.integer("M_NEN"), r.integer("M_TUKI")); }

Link scheduleLink(const Row &item) {
  const qint64 business = item.integer("KENMEI_F"), number = item.integer("DEN_NO"),
               code = item.integer("CODE");
  const qint64 target = item.integer("TAISXYOU_CODE"), source = item.integer("RENDAN_F");
  if (!number) return target == Target::User || !business ? cardLink(target, code) : Link();
  if (!business) return target == Target::User ? Link() : cardLink(target, code);
  if (business != Business::Rental || source == ScheduleSource::Voucher) return voucherLink(business, number);
  if (item.integer("BUNRUI_F") == ScheduleKind::Collection)
    return {Link::ClaimMonth, number, code, claimMonth(item)};
  if (item.integer("BUNRUI_F") != ScheduleKind::Delivery ||
      item.integer("YOTEI_COUDOU_CODE") != Activity::RentalPickup)
    return {};
  if (source == ScheduleSource::Claim) return {Link::ServiceRecord, number, code};
  return source == ScheduleSource::RunningRental ? Link{Link::RunningRentals, number, code} : Link();
}

// The notice of an inspection can be about an order without a voucher; both draw from the same numbers.
static bool isOrderAlone(qint64 number) {
  return connection->integer("select count(*) from HAXTUTIXYU_T where DEN_NO = :NO and T_F = :ALONE",
      {{"NO", number}, {"ALONE", OrderSource::Alone}});
}

Link reportLineLink(const Row &line) {
  const qint64 business = line.integer("KENMEI_F"), number = line.integer("DEN_NO"),
               source = line.integer("RENDAN_F");
  if (business != Business::Rental || source == ScheduleSource::Voucher) return voucherLink(business, number);
  if (line.integer("KOUDOU_CODE") != Activity::RentalPickup) return {};
  if (source == ScheduleSource::Claim) return {Link::ServiceRecord, number, line.integer("CODE")};
  return source == ScheduleSource::RunningRental ? Link{Link::RunningRentals, number, line.integer("CODE")}
                                                 : Link();
}

Link mailVoucherLink(const Row &mail) {
  const qint64 business = mail.integer("DEN_KEN_F"), number = mail.integer("DEN_NO"),
               source = mail.integer("DEN_DAN_F");
  const qint64 user =
      mail.integer("TAISYOU") == Target::User ? mail.integer("TAI_CODE") : 0;  // the sender may change it
  if (!(source < MailSource::ClaimMonth ? number : user)) throw Refused("伝票は、ありません");
  if (source == MailSource::Voucher && isOrderAlone(number)) return {Link::OrderAlone, number};
  if (business != Business::Rental) return voucherLink(business, number);
  switch (source) {
    case MailSource::Voucher: return {Link::Rental, number, user};
    case MailSource::ServiceRecord: return {Link::ServiceRecord, number, user};
    case MailSource::ClaimMonth: return {Link::ClaimMonth, number, user, claimMonth(mail)};
    case MailSource::RunningRental: return {Link::RunningRentals, number, user};
    default: return {};
  }
}

Link mailPaymentLink(const Row &mail) {
  const qint64 number = mail.integer("NYUKIN_NO");
  if (!number) throw Refused("入金内容は、ありません");
  switch (mail.integer("NYU_KEN_F")) {
    case MailPayment::SaleOrRenovation: return {Link::SalePayment, number};
    case MailPayment::Rental: return {Link::RentalPayment, number};
    case MailPayment::Federation: return {Link::FederationPayment, number};
    default: return {};
  }
}

Link mailReportLink(const Row &mail) {
  if (!mail.integer("NIXTUPOU_NO")) throw Refused("日報内容は、ありません");
  return {Link::DailyReport, mail.integer("NIXTUPOU_NO")};
}
