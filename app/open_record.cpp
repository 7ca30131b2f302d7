#include "open_record.h"

#include "activity/doors.h"
#include "carried.h"
#include "claims/monthly/doors.h"
#include "codes.h"
#include "customers/codes.h"
#include "customers/doors.h"
#include "demo/doors.h"
#include "dm_data.h"
#include "payments/codes.h"
#include "payments/doors.h"
#include "purchasing/doors.h"
#include "renovation/doors.h"
#include "rental/delivery/doors.h"
#include "rental/lines/doors.h"
#include "rental/vouchers/doors.h"
#include "sales/doors.h"

namespace {
struct RecordView {
  qint64 *number;  // where it reads the record's
  bool (*open)(QWidget *);
  bool (*printMenu)(QWidget *) = nullptr;
};

bool printRentalOrDemo(QWidget *owner) {
  return dmdata.dmDEMOREN_F == LastShown::Demo ? show<Tinsatufrm2>(owner) : show<Tinsaturenfrm>(owner);
}

RecordView viewOf(Link::To kind) {
  switch (kind) {
    case Link::Nothing: break;
    case Link::Rental: return {&dmdata.dmDEN_NO, show<Trendenwafrm>, printRentalOrDemo};
    case Link::Sale: return {&dmdata.dmDEN_NO, show<Tyohin_denwa_frm>, show<Tinsatufrm>};
    case Link::Renovation: return {&dmdata.dmDEN_NO, show<TJIXYUKAI_denwa_frm>, show<TJYUTAKU_INFRM>};
    case Link::OrderAlone: return {&dmdata.dmDEN_NO, show<THAXTUTIYU_TANDOKUDENFRM>};
    case Link::ServiceRecord:
      return {&dmdata.dmDEN_NO, show<TSERVISE_RIFRMDENWA2>, show<TRINJI_TEISEI_INMAINFRM>};
    case Link::RunningRentals: return {&dmdata.dmDEN_NO, show<Trentarugen_DENFRM>};
    case Link::ClaimMonth: return {&dmdata.dmDEN_NO, show<Tservicefrm_SEIKYUFRM>};
    case Link::SalePayment: return {&dmdata.dmNYUDEN_NO, show<Tnyukindenwafrm>};
    case Link::RentalPayment: return {&dmdata.dmNYUDEN_NO, show<TRENNYUFRM1>};
    case Link::FederationPayment: return {&dmdata.dmNYUDEN_NO, show<TRENNYUKOKUHODENWA>};
    case Link::DailyReport: return {&dmdata.dmDEN_NO, show<TNYIXTUPOU_DENWA_FRM>};
    case Link::SelectionReport:
      return {&dmdata.dmDEN_NO, show<TSENTEI_HOUKOKU_DEN_FRM>, show<TSENTEI_IN_MENYU_FRM>};
    case Link::Monitoring:
      return {&dmdata.dmDEN_NO, show<TMONITARING_MASTER_DEN_FRM>, show<TMONITARING_INFRM>};
    case Link::User: return {&dmdata.dmHON_CODE, show<Thenkoufrm>};
    case Link::Office: return {&dmdata.dmSYSETU_CODE, show<Tsysetuhenfrm>};
    case Link::CareManager: return {&dmdata.dmKEAMANECODE, show<Tkeahenkoufrm>};
  }
  return {nullptr, nullptr};
}
}  // namespace

void openRecord(QWidget *owner, const Link &link) {
  const RecordView view = viewOf(link.to);
  if (!view.open) return;
  if (link.user) dmdata.dmHON_CODE = link.user;
  if (link.month.year) focusMonth(link.month);
  *view.number = link.number;
  if (view.open(owner) && view.printMenu) view.printMenu(owner);
}

Link voucherLink(qint64 KENMEI_F, qint64 DEN_NO) {
  switch (DEN_NO ? KENMEI_F : 0) {
    case Business::Rental: return {Link::Rental, DEN_NO};
    case Business::Sale: return {Link::Sale, DEN_NO};
    case Business::Renovation: return {Link::Renovation, DEN_NO};
    default: return {};
  }
}

Link salesLink(const Row &sale) {
  if (sale.integer("KENMEI_F") != Business::Rental)
    return voucherLink(sale.integer("KENMEI_F"), sale.integer("DEN_NO"));
  return {Link::ServiceRecord, sale.integer("DEN_NO"), sale.integer("HON_CODE")};
}

Link paymentLink(const Row &payment) {
  const qint64 number = payment.integer("NYUDEN_NO");
  if (payment.integer("KENMEI_F") != Business::Rental) return {Link::SalePayment, number};
  return {payment.integer("KOKUHO_F") == Payer::Federation ? Link::FederationPayment : Link::RentalPayment,
      number};
}

Link serviceRecordLink(qint64 HON_CODE, Month served) {
  const Parameters month{{"USER", HON_CODE}, {"NEN", served.year}, {"TUKI", served.month}};
  for (const QString records : {"select D_N from SEIKYU_DATA", "select NO_ID from SERVICE_MASTER"})
    if (const qint64 number = connection->integer(
            records + " where HON_CODE = :USER and NEN = :NEN and TUKI = :TUKI order by NO_ID", month))
      return {Link::ServiceRecord, number, HON_CODE};
  throw Refused("該当月実績データは、ありません");
}

Link cardLink(qint64 TAISXYOU_CODE, qint64 code) {
  switch (code ? TAISXYOU_CODE : 0) {
    case Target::User: return {Link::User, code};
    case Target::Office: return {Link::Office, code};
    case Target::CareManager: return {Link::CareManager, code};
    default: return {};
  }
}
