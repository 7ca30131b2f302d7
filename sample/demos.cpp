// Equipment lent for a trial before it is rented.
#include "rental/lines/charge.h"
#include "vouchers.h"

namespace sample {

struct Demo {
  int user, daysAgo, days;  // delivered; below 0 still to come; lent for so long
  Stage stage;
  QList<int> products;
};

static const QList<Demo> demos = {
    {1056, 6, 10, Delivered, {101, 102}},
    {1057, 12, 7, Delivered, {181}},  // should be back by now
    {1020, 2, 7, Delivered, {171}},
    {1058, -2, 7, Ordered, {122}},
    {1032, -4, 10, Ordered, {162, 163}},
    {1049, -6, 7, Made, {681}},
};

static void addDemo(Vouchers &v, const Firm &firm, const Demo &d) {
  const QDate day = firm.today.addDays(-d.daysAgo), back = day.addDays(d.days);
  const bool delivered = d.stage == Delivered;
  v.start(d.user, qMin(day.addDays(-3), firm.today), 1);
  Record &h = v.header;
  h.set("MITUMORI_F", d.stage == Made ? 1 : 2);
  h.set("KANRIXYOU_F", delivered ? 2 : 1);
  h.set("NOUHIN_F", delivered ? 2 : 1);
  h.set("NOUHIN_DAY", day);
  h.set("NOHIN_TIME", "AM");
  h.set("HIKIAGE_DAY", back);
  h.set("HIKIAGE_TIME", "PM");
  if (delivered) h.set("DEMO_KANRIXYOU_DAY", day);
  for (int product : d.products) {
    const int i = v.add(product);
    v.lines.set(i, "RENTARU_KIKAN_F", 1);
    v.lines.set(i, "RENTARU_KIKAN", "全月");
    v.lines.copy(i, h.row(),
        {{"MITUMORI_F", "MITUMORI_F"}, {"NOUHIN_F", "NOUHIN_F"}, {"NOUHIN_DAY", "NOUHIN_DAY"},
            {"NOHIN_TIME", "NOHIN_TIME"}, {"HIKIAGE_DAY", "HIKIAGE_DAY"}, {"HIKIAGE_TIME", "HIKIAGE_TIME"}});
    if (delivered) v.lines.set(i, "KANRIXYOU_F", 2);
    MEISAI_KEISAN(v.lines, i, h.integer("HOKEN_RITU"));
  }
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
