// Equipment lent for a trial before it is rented.
#include "activity/codes.h"
#include "demo/demo.h"
#include "demo/switch.h"
#include "vouchers.h"
#include "vouchers/charge.h"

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

// In the course of the year; all have been fetched.
static const QList<Demo> earlierDemos = {
    {1039, 345, 7, Delivered, {101, 102}},
    {1012, 322, 7, Delivered, {681}},
    {1047, 290, 10, Delivered, {102, 103}},
    {1028, 262, 7, Delivered, {181, 182}},
    {1036, 228, 7, Delivered, {191}},
    {1043, 203, 7, Delivered, {181}},
    {1001, 165, 10, Delivered, {101, 103}},
    {1033, 140, 7, Delivered, {201}},
    {1048, 108, 7, Delivered, {101}},
    {1053, 80, 7, Delivered, {171, 172}},
    {1054, 52, 7, Delivered, {181, 182}},
    {1035, 30, 7, Delivered, {101}},
};

static void addLine(NewVoucher &v, int product) {
  static const ColumnMap terms{{"RENTARU_KAISI_F", "RENTARU_KIKAN_F"}, {"RENTARU_KIKAN", "RENTARU_KIKAN"}};
  static const ColumnMap home{{"NAME", "HIKI_NAME"}, {"YUBIN", "HIKI_YUBIN"}, {"ADDRESS", "HIKI_ADRESS"},
      {"TATEMONO", "HIKI_TATEMONO"}, {"TEL", "HIKI_TEL"}};
  const int i = v.add(product);
  v.lines.copy(i, v.header.row(), terms + home);
  for (auto *column : {"HIKI_TAN_F", "HIKI_BUNRUI_F"})
    v.lines.set(i, column, 1);  // by the firm, from the user's
  MEISAI_KEISAN(v.lines, i, v.header.integer("HOKEN_RITU"));
}

static void deliver(qint64 DEN_NO) {
  Voucher demo;
  demo.open(DEN_NO);
  demo.refreshUser();
  demo.header.set("DEMO_KANRIXYOU_DAY", Clock::today());
  commit([&](Transaction &t) {
    completeDemoDelivery(t, demo);
    noteDelivered(t, DEN_NO, Activity::DemoDelivery);
  });
}

// The first of two goods is rented, the other is fetched.
static void switchToRental(qint64 DEN_NO) {
  const QDate start = Clock::today().addDays(1);
  Voucher demo;
  for (const auto rule : switchRules) rule(demo);
  demo.open(DEN_NO);
  demo.refreshUser();
  beginSwitch(demo);
  for (auto *column : {"NOUHIN_DAY", "REN_SYOU_KAISI_DAY"}) demo.header.set(column, start);
  demo.header.set("TEIKI_TENKENBI", demo.card["TENKEN_YOTEIDAY"]);  // with what he rents already
  rentLine(demo.lines, 0, {}, demo.header.integer("HOKEN_RITU"));
  fetchLine(demo.lines, 1);
  for (int i = 0; i < demo.lines.size(); ++i) demo.lines.set(i, "kakunin", {});
  commit([&](Transaction &t) { writeSwitch(t, demo); });
}

static void addDemo(const Firm &firm, const Demo &d) {
  const QDate day = firm.today.addDays(-d.daysAgo), back = day.addDays(d.days);
  NewVoucher v(firm, d.user, Business::Rental);
  Record &h = v.header;
  h.set("RENTARU_KAISI_F", Period::Full);
  h.set("RENTARU_KIKAN", "全月");
  h.set("NOUHIN_DAY", day);
  h.set("NOHIN_TIME", "AM");
  for (const char *end : {"HIKIAGE_DAY", "HIKIAGE_YAKUSOKU_DAY"}) h.set(end, back);
  h.set("HIKIAGE_TIME", "PM");
  for (int product : d.products) addLine(v, product);
  v.save(demoWriting, d.stage);
  if (d.stage != Delivered) return;
  const qint64 number = v.number();
  at(day, [=] { deliver(number); });
  if (d.liked) at(firm.today, [=] { switchToRental(number); });
  if (back.addDays(10) < firm.today) at(back, [=] { fetchGoods(d.user, ::Stage::DemoOrdered); });
}

void noteDemos(const Firm &firm) {
  QList<Demo> all = firm.hasYear() ? earlierDemos + demos : demos;
  for (int user = Firm::lastNamedUser + 1; user <= firm.lastStaying(); user += 10)  // of the large firm
    all << Demo{user, Dice(user).roll(1, 730), 7, Delivered, {181, 182}};
  for (const Demo &d : all)
    at(qMin(firm.today.addDays(-d.daysAgo - 3), firm.today), [=] { addDemo(firm, d); });
}

}  // namespace sample
