// Equipment lent for a trial before it is rented.
#include "vouchers.h"
#include "vouchers/charge.h"
#include "vouchers/codes.h"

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

// The first of two goods is rented from tomorrow on, the other is picked up.
static void switchToRental(Vouchers &v, const Firm &firm) {
  const QDate start = firm.today.addDays(1);
  Record &h = v.header;
  for (const char *column : {"MITUMORI_F", "RENTARU_UKETUKEDANKAI"}) h.set(column, ::Stage::Ordered);
  for (const char *column : {"KANRIXYOU_F", "HIWARI_F", "RENTARU_KAISI_F", "NOUHIN_F"}) h.set(column, 1);
  for (const char *column : {"DK_F", "DEMO_KIRIKAE_F"}) h.set(column, DemoSwitch::Switched);
  for (const char *column : {"NOUHIN_DAY", "REN_SYOU_KAISI_DAY"}) h.set(column, start);
  h.set("HIWARI", "通常");
  h.set("RENTARU_KIKAN", "全月");
  h.set("RENTARU_NISUU", start.daysTo(Month(start).last()) + 1);
  h.set("KANRIXYOU_DAY", firm.today);

  const struct {
    const char *column;
    Value rented, pickedUp;
  } decided[] = {{"HENKOU_F", 5, 2}, {"HENKOUJIKOU", "切替", "引取"}, {"MITUMORI_F", 12, 2}, {"KANRIXYOU_F", 1, 2},
      {"NOUHIN_F", 1, 2}, {"RENTARU_KAISIDAY", start, {}}, {"HIKIAGE_DAY", {}, h["HIKIAGE_DAY"]},
      {"RENTARU_KIKAN_F", 1, 3}, {"RENTARU_KIKAN", "全月", "請求無"}};
  for (const auto &d : decided) {
    v.lines.set(0, d.column, d.rented);
    v.lines.set(1, d.column, d.pickedUp);
  }
  for (const char *amount : {"STANI", "TANI2", "M_TANKA", "M_KINGAKU", "M_ZEIGAKU", "M_SEIKYU", "M_SIIREGAKU",
           "M_RIEKI", "UTI_ZEI", "SOTO_ZEI", "KOKUHO_SEIKYU", "KOUHI_SEIKYU", "RIYOUSA_SEIKYU"})
    v.lines.set(1, amount, 0);
}

static void addDemo(Vouchers &v, const Firm &firm, const Demo &d) {
  const QDate day = firm.today.addDays(-d.daysAgo), back = day.addDays(d.days);
  const bool delivered = d.stage == Delivered;
  v.start(d.user, qMin(day.addDays(-3), firm.today), 1);
  Record &h = v.header;
  h.set("MITUMORI_F", d.stage == Made ? ::Stage::DemoMade : ::Stage::DemoOrdered);
  h.set("KANRIXYOU_F", delivered ? Progress::Completed : Progress::Open);
  h.set("NOUHIN_F", delivered ? DeliveryNote::Issued : DeliveryNote::Due);
  h.set("NOUHIN_DAY", day);
  h.set("NOHIN_TIME", "AM");
  h.set("HIKIAGE_DAY", back);
  h.set("HIKIAGE_TIME", "PM");
  if (delivered) h.set("DEMO_KANRIXYOU_DAY", day);
  for (int product : d.products) {
    const int i = v.add(product);
    v.lines.set(i, "RENTARU_KIKAN_F", Period::Full);
    v.lines.set(i, "RENTARU_KIKAN", "全月");
    v.lines.copy(i, h.row(),
        {{"MITUMORI_F", "MITUMORI_F"}, {"NOUHIN_F", "NOUHIN_F"}, {"NOUHIN_DAY", "NOUHIN_DAY"},
            {"NOHIN_TIME", "NOHIN_TIME"}, {"HIKIAGE_DAY", "HIKIAGE_DAY"}, {"HIKIAGE_TIME", "HIKIAGE_TIME"}});
    if (delivered) v.lines.set(i, "KANRIXYOU_F", Progress::Completed);
    MEISAI_KEISAN(v.lines, i, h.integer("HOKEN_RITU"));
  }
  if (d.liked) switchToRental(v, firm);
  v.sum();
  v.write();
  if (d.stage == Made) return;
  v.order(day, 1);
  v.planDelivery(day);
  if (delivered) return addPickups(v.t, d.user, 2);
  v.schedule(day, 3);
  v.schedule(back, 4);
}

QList<Draft> demoVouchers(const Firm &firm) {
  QList<Draft> all;
  for (const Demo &d : demos) all << Draft{d.daysAgo + 3, [=](Vouchers &v) { addDemo(v, firm, d); }};
  return all;
}

}  // namespace sample
