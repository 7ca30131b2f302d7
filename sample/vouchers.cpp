#include "vouchers.h"

#include "activity/codes.h"
#include "app/codes.h"
#include "app/numbers.h"
#include "customers/codes.h"
#include "customers/user.h"
#include "purchasing/codes.h"
#include "purchasing/orders/voucher_order.h"
#include "rental/pickups/completion.h"
#include "vouchers/print_menu.h"

namespace sample {

static const ColumnMap productToLine = {
    {"SYOCODE", "SYOHIN_CODE"},
    {"SYOHIN", "HINMEI"},
    {"HINMEI", "KATASIKI"},
    {"TAISU_CODE", "TAISU_CODE"},
    {"KOUMOKU_CODE", "KOUMOKU_CODE"},
    {"KOUMOKU", "KOUMOKU"},
    {"MEKERCODE", "MAKERCODE"},
    {"MEKER", "MEKER"},
    {"SERVICE_CODE", "SERVISE_CODE"},
    {"SERVICE_NAME", "SERVICE_NAME"},
    {"YOBOU_F", "YOBOU_F"},
    {"STANI", "STANI"},
    {"M_TANKA", "M_TANKA"},
    {"M_GENKA", "M_GENKA"},
    {"DEI_F", "ZEI_F"},
    {"ZEIKUBUN", "ZEIKUBUN"},
    {"ZEIRITU", "ZEIRITU"},
    {"SIIRESAKICODE", "SIIRESAKI_CODE"},
    {"SIIRE", "SIIRESAKI_NAME"},
    {"SIKIXYU_TAI_F", "SIKIXYU_TAI_F"},
    {"HAXTUTYU_F", "H_F"},
    {"NEBIKI_F", "NEBIKI_F"},
};

static const ColumnMap headerToLine = {
    {"DEN_NO", "DEN_NO"},
    {"HON_CODE", "HON_CODE"},
    {"KENMEI_F", "KENMEI_F"},
    {"NYURIXYOKU_DAY", "NYURIXYOKU_DAY"},
    {"SYAIN", "SYAIN"},
    {"SYAINCODE", "SYAINCODE"},
    {"HAXTUTYU_SYAIN", "HAXTUTYU_SYAIN"},
    {"HAXTUTYU_SYAINCODE", "HAXTUTYU_SYAINCODE"},
    {"HIYOU_F", "HIYOU_F"},
    {"SEIKATUHOGO_F", "SEIKATUHOGO_F"},
    {"HAISOU_NAME", "H_NAME"},
    {"HAISOU_ADRESS", "H_ADDRESS"},
    {"HAISOU_TATEMONO", "H_TATEMONO"},
    {"HAISOU_YUBIN", "H_YUBIN"},
    {"HAISOUKUBUN_F", "HAISOU_KUBUN_F"},
    {"HAISOU_TOUSIXAY KUBUN", "HAISOU_TOUSIXAY KUBUN"},
    {"HAISOU_TOUSIXAY KUBUN", "HAISOU_TOUKUBUN"},
};

static const Row &product(qint64 code) {
  static QHash<qint64, Row> all;
  if (all.isEmpty())
    for (const Row &p : connection->rows("select p.*, k.SIKIXYU_TAI_F from SYOHIN_T p"
                                         " left join KOUMOKU_T k on k.KOUMOKU_CODE = p.KOUMOKU_CODE"))
      all.insert(p.integer("SYOCODE"), p);
  return all.find(code).value();
}

NewVoucher::NewVoucher(const Firm &firm, qint64 HON_CODE, qint64 KENMEI_F) {
  static const char *const kinds[] = {"", "レンタル", "用品販売", "住宅改修"};
  const QDate entered = Clock::today();
  isNew = true;
  card = welcome(firm, HON_CODE);
  header.start();
  lines.clear();
  header.set("DEN_NO", drawn(newNumber));
  header.set("NYURIXYOKU_DAY", entered);
  header.set("KENMEI_F", KENMEI_F);
  header.set("KENMEI", kinds[KENMEI_F]);
  header.set("DENDANF", Booking::Entered);
  header.set("DEN_DANKAI", "作成");
  ::takeUser(header, card);
  header.set("AGE", age(header.day("BIRTHDAY"), entered));
  header.copy(header.row(), {{"SYAIN", "HAXTUTYU_SYAIN"}, {"SYAINCODE", "HAXTUTYU_SYAINCODE"}});
  header.set("HAISOU_F", Shipping::ToUser);
  header.set("HAISOUKUBUN_F", Recipient::User);
  header.set("HAISOU_TOUSIXAY KUBUN", "利用者宅へ配送");
  header.copy(
      header.row(), {{"NAME", "HAISOU_NAME"}, {"ADDRESS", "HAISOU_ADRESS"}, {"TATEMONO", "HAISOU_TATEMONO"},
                        {"YUBIN", "HAISOU_YUBIN"}, {"TEL", "HAISOU_TEL"}});
}

int NewVoucher::add(qint64 SYOHIN_CODE, qint64 quantity) {
  const int i = lines.add();
  lines.copy(i, product(SYOHIN_CODE), productToLine);
  if (header.integer("KENMEI_F") > Business::Rental)  // sold, not rented
    lines.copy(i, product(SYOHIN_CODE), {{"M_TANKA2", "M_TANKA"}, {"M_GENKA2", "M_GENKA"}});
  lines.copy(i, header.row(), headerToLine);
  lines.set(i, "SUBINDEX", i + 1);
  if (header.integer("KENMEI_F") > Business::Rental) lines.set(i, "JIXYUN_NO", i + 1);
  lines.set(i, "M_SURIXYOU", quantity);
  lines.set(i, "HENKOU_F", LineChange::Changed);
  lines.set(i, "HIKIAGE_F", PickupNote::Due);
  for (const char *zero : {"TANI2", "M_KINGAKU", "M_ZEIGAKU", "M_SEIKYU", "M_SIIREGAKU", "M_RIEKI",
           "RIEKI_RITU", "UTI_ZEI", "SOTO_ZEI", "KOKUHO_SEIKYU", "KOUHI_SEIKYU", "RIYOUSA_SEIKYU", "END_F",
           "STOP_F", "HIKI_TAN_F", "HIKI_BUNRUI_F"})
    lines.set(i, zero, 0);
  return i;
}

void NewVoucher::save(const Writing &how, Stage stage) {
  Writing known = how;
  known.days = nullptr;  // its user's next inspection may be years ahead
  commit([&](Transaction &t) { writeVoucher(t, *this, known, stage == Made ? how.made : how.ordered); });
  if (stage < Ordered) return;
  VoucherOrder order(number());
  for (int i = 0; i < order.lines.size(); ++i) {
    order.lines.set(i, "H_F", ::Ordering::Ordered);
    order.confirm(i);
  }
  commit([&](Transaction &t) { order.write(t, true); });
}

void noteDelivered(Transaction &t, qint64 DEN_NO, Activity::Code trip) {
  markDelivered(t, DEN_NO);
  unschedule(t, DEN_NO, trip);
}

void fetchGoods(qint64 HON_CODE, ::Stage::Code stage) {
  const QDate day = Clock::today();
  const Parameters given{{"USER", HON_CODE}, {"STAGE", stage},
      {"VISIT", stage == ::Stage::Ordered ? Activity::RentalPickup : Activity::DemoPickup}};
  Transaction t;
  for (const Row &p :
      t.rows("select * from HIKIAGE_MATI where HON_CODE = :USER and MITUMORI_F = :STAGE", given)) {
    markPickupNotes(t, {p.integer("SUB_NO")});
    completePickup(t, p.integer("NO_ID"), {day, day, p.text("SYAIN"), p.integer("SYAIN_CODE")});
  }
  t.run("delete from NIXTUPOU_YOTEI where CODE = :USER and YOTEI_COUDOU_CODE = :VISIT",
      given);  // reported since
  t.commit();
}

}  // namespace sample
