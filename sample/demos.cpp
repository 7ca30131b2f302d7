// Equipment lent for a trial before it is rented.
#include "activity/codes.h"
#include "demo/demo.h"
#include "demo/switch.h"
#include "vouchers.h"
#include "vouchers/charge.h"
#include "vouchers/print_menu.h"

namespace sample {

struct Demo {
  int user, daysAgo, days;  // delivered; below 0 still to come; lent for so long
  Stage stage;
  QList<int> products;
  bool liked = false;
};

static const QList<Demo> demos = {
    {1056, 6, 10, Delivered, {101, 102}},
    {1057, 12, 7, Delivered, {181}},  // should be back by now
    {1020, 2, 7, Delivered, {171}},
    {1052, 5, 7, Delivered, {181, 182}, true},
    {1058, -2, 7, Ordered, {122}},
    {1032, -4, 10, Ordered, {162, 163}},
    {1049, -6, 7, Made, {681}},
};

static void addLine(Vouchers &v, int product) {
  static const ColumnMap terms{{"RENTARU_KAISI_F", "RENTARU_KIKAN_F"}, {"RENTARU_KIKAN", "RENTARU_KIKAN"}};
  static const ColumnMap home{{"NAME", "HIKI_NAME"}, {"YUBIN", "HIKI_YUBIN"}, {"ADDRESS", "HIKI_ADRESS"},
      {"TATEMONO", "HIKI_TATEMONO"}, {"TEL", "HIKI_TEL"}};
  const int i = v.add(product);
  v.lines.copy(i, v.header.row(), terms + home);
  for (auto *column : {"MITUMORI_F", "NOUHIN_F", "NOUHIN_DAY", "NOHIN_TIME", "HIKIAGE_DAY", "HIKIAGE_TIME"})
    v.lines.set(i, column, v.header[column]);
  for (auto *column : {"HIKI_TAN_F", "HIKI_BUNRUI_F"}) v.lines.set(i, column, 1);  // by the firm, from the user's
  MEISAI_KEISAN(v.lines, i, v.header.integer("HOKEN_RITU"));
}

static void open(Voucher &demo, Vouchers &written) {
  const Parameters number{{"NO", written.header["DEN_NO"]}};
  demo.header.load(written.t, "select * from DEN_MAIN where DEN_NO = :NO", number);
  demo.lines.load(written.t, "select * from DEN_SUB where DEN_NO = :NO order by SUBINDEX", number);
  demo.refreshUser();
}

static void deliver(Vouchers &v, QDate day) {
  Voucher demo;
  open(demo, v);
  demo.header.set("DEMO_KANRIXYOU_DAY", day);
  completeDemoDelivery(v.t, demo);
  markDelivered(v.t, demo.header.integer("DEN_NO"));
}

// The first of two goods is rented, the other is fetched.
static void switchToRental(Vouchers &v, QDate start) {
  Voucher demo;
  for (const auto rule : switchRules) rule(demo);
  open(demo, v);
  beginSwitch(demo);
  for (auto *column : {"NOUHIN_DAY", "REN_SYOU_KAISI_DAY"}) demo.header.set(column, start);
  demo.header.set("TEIKI_TENKENBI", demo.card["TENKEN_YOTEIDAY"]);  // with what he rents already
  rentLine(demo.lines, 0, {}, demo.header.integer("HOKEN_RITU"));
  fetchLine(demo.lines, 1);
  writeSwitch(v.t, demo);
}

static void addDemo(Vouchers &v, const Firm &firm, const Demo &d) {
  const QDate day = firm.today.addDays(-d.daysAgo), back = day.addDays(d.days);
  v.start(d.user, qMin(day.addDays(-3), firm.today), Business::Rental);
  Record &h = v.header;
  h.set("MITUMORI_F", d.stage == Made ? ::Stage::DemoMade : ::Stage::DemoOrdered);
  h.set("KANRIXYOU_F", Progress::Open);
  h.set("NOUHIN_F", DeliveryNote::Due);
  h.set("RENTARU_KAISI_F", Period::Full);
  h.set("RENTARU_KIKAN", "全月");
  h.set("NOUHIN_DAY", day);
  h.set("NOHIN_TIME", "AM");
  h.set("HIKIAGE_DAY", back);
  h.set("HIKIAGE_TIME", "PM");
  for (int product : d.products) addLine(v, product);
  v.sum();
  v.write();
  if (d.stage == Made) return;
  v.order(day, ::Ordering::Ordered);
  v.planDelivery(day);
  if (d.stage == Ordered) {
    v.schedule(day, Activity::DemoDelivery);
    return v.schedule(back, Activity::DemoPickup);
  }
  deliver(v, day);
  if (d.liked) switchToRental(v, firm.today.addDays(1));
}

QList<Draft> demoVouchers(const Firm &firm) {
  QList<Draft> all;
  for (const Demo &d : demos) all << Draft{d.daysAgo + 3, [=](Vouchers &v) { addDemo(v, firm, d); }};
  return all;
}

}  // namespace sample
