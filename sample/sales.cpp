// Products sold and homes renovated.
#include "activity/codes.h"
#include "app/codes.h"
#include "app/dm_data.h"
#include "app/goods.h"
#include "app/numbers.h"
#include "renovation/codes.h"
#include "renovation/profit.h"
#include "renovation/renovation.h"
#include "sales/cancellation.h"
#include "sales/sale.h"
#include "vouchers.h"
#include "vouchers/benefit.h"
#include "vouchers/charge.h"

namespace sample {

enum Billed { Invoice, Invoiced, Cash };  // the invoice is to be printed, has been, isn't wanted

struct Sale {
  int user, daysAgo;  // delivered or finished; below 0 still to come
  Stage stage;
  Billed billed;
  bool insured;                         // the care insurance pays its share
  QList<std::pair<int, int>> products;  // and how many
};

static const QList<Sale> sales = {
    {1001, 96, Delivered, Invoiced, true, {{301, 1}, {303, 1}}},
    {1012, 61, Delivered, Cash, false, {{341, 1}}},
    {1020, 40, Delivered, Invoiced, true, {{311, 1}}},
    {1030, 27, Delivered, Cash, false, {{331, 3}, {332, 2}}},
    {1042, 13, Delivered, Invoice, true, {{312, 1}}},
    {1003, 9, Delivered, Invoice, false, {{331, 2}, {333, 1}, {491, 1}}},
    {1056, 5, Delivered, Invoice, true, {{302, 1}, {304, 1}, {305, 1}}},
    {1016, 1, Delivered, Cash, false, {{342, 1}}},
    {1033, 0, Delivered, Invoice, true, {{313, 1}}},
    {1017, -2, Ordered, Invoice, true, {{321, 1}}},
    {1048, -4, Ordered, Cash, false, {{331, 4}}},
    {1025, -6, Ordering, Invoice, true, {{301, 1}}},
    {1011, -8, Made, Invoice, true, {{303, 1}, {304, 1}}},
};

static const QList<Sale> renovations = {
    {1014, 120, Delivered, Invoiced, true, {{401, 4}, {402, 3}}},
    {1029, 45, Delivered, Invoiced, true, {{411, 2}, {412, 1}, {451, 1}}},
    {1010, 8, Delivered, Invoice, true, {{401, 3}, {402, 2}, {431, 1}}},
    {1021, 3, Delivered, Invoice, false, {{441, 1}, {451, 1}}},
    {1057, -5, Ordered, Invoice, true, {{401, 6}, {402, 4}, {421, 5}}},
    {1050, -11, Ordered, Cash, true, {{431, 2}}},
    {1058, -16, Made, Invoice, true, {{401, 2}, {402, 2}, {411, 1}}},
};

// Its invoice was held back, and today it is cancelled.
static const Sale disputed{1009, 50, Delivered, Invoice, true, {{305, 1}}};

static void addLine(NewVoucher &v, int product, int quantity, bool insured) {
  const int i = v.add(product, quantity);
  const auto set = [&](const char *column, Value value) { v.lines.set(i, column, std::move(value)); };
  if (isDiscount(v.lines[i])) {
    set("M_TANKA", -1000);
    set("H_F", ::Ordering::NotOrdered);
  }
  const bool covered = insured && v.lines[i].integer("SIKIXYU_TAI_F") == Mark::On;
  set("HOKEN_TAI_F", covered ? Cover::Insured : Cover::Uninsured);
  chargeSale(v.lines, i);
}

static void setTerms(Record &header, const Sale &s, QDate day) {
  const bool cash = s.billed == Cash;
  header.set("KANRIXYOU_DAY", day);
  header.set("NYUKIN", cash ? "納品後即現金" : "掛売1回");
  header.set("SYUKIN_F", cash ? Collection::InPerson : Collection::Transfer);
  header.set("SEIKYU_F", cash ? InvoiceWish::None : InvoiceWish::Wanted);
  header.set("SYUKIN_DAY", cash ? day : day.addMonths(1));
  header.copy(header.row(), {{"SYAIN", "MADO_SYAIN"}, {"SYAINCODE", "MADO_SYAINCODE"}});
  header.set("HOKEN_F", s.insured ? Cover::Insured : Cover::Uninsured);
  header.set("NOUHIN_DAY", day);
  header.set("NOHIN_TIME", "PM");
}

static void setWorks(Voucher &v, QDate end) {
  static const struct {
    int item;
    Work::Code kind;
    const char *room, *part, *unit;
  } works[] = {{401, Work::Handrail, "廊下", "壁", "ｍ"}, {402, Work::Handrail, "廊下", "壁", "ヶ所"},
      {411, Work::Step, "玄関", "上がり框", "枚"}, {412, Work::Step, "玄関", "上がり框", "台"},
      {421, Work::Floor, "浴室", "床", "㎡"}, {431, Work::Door, "居室", "出入口", "ヶ所"},
      {441, Work::Toilet, "トイレ", "便器", "式"}, {451, Work::Incidental, "トイレ", "床・壁", "式"}};
  Record &h = v.header;
  h.set("KOUJI_DAY1", end.addDays(-2));
  h.set("KOUKI_TIME1", "AM");
  h.set("KOUJI_DAY2", end);
  h.set("KOUKJI_TIME2", "PM");
  h.set("KOUJI_HOUHOU", "外注施工");
  h.set("KOUJI_YOTEITIME", 16);
  h.set("KOU_SYAIN_CODE", 7);
  h.set("KOU_SYAIN", "丸山 健");
  h.set("J_GINKOU", "ゆうちょ");
  h.set("J_SITRN_NAME", "一一八");
  h.set("J_SYURUI", "普通");
  h.set("J_KOUZANO", QString("%1").arg(h.integer("HON_CODE"), 7, 10, QChar('0')));
  h.set("J_MEIGI", h["FURIGANA"]);
  h.set("HONNIN_KANKEI", "本人");
  h.copy(h.row(), {{"NAME", "TATE_SYOYU_NAME"}});
  for (int i = 0; i < v.lines.size(); ++i)
    for (const auto &work : works)
      if (v.lines[i].integer("SYOHIN_CODE") == work.item) {
        h.set(Work::tick(work.kind), 1);
        v.lines.set(i, "J_SYURUI_F", work.kind);
        v.lines.set(i, "HEYA_NAME", work.room);
        v.lines.set(i, "BUBIN", work.part);
        v.lines.set(i, "SU_NAME", work.unit);
      }
}

// Every sliding door has cost more than it was to.
static void settleWorks(Voucher &v) {
  for (int i = 0; i < v.lines.size(); ++i) {
    v.lines.set(i, "SIYOU", Use::Used);
    v.lines.set(i, "kakunin", {});  // nothing else was found
    if (v.lines[i].integer("J_SYURUI_F") != Work::Door) continue;
    v.lines.set(i, "M_GENKA", v.lines[i].integer("M_GENKA") + 6000);
    settleLine(v.lines, i);
    v.header.set("SAGAKU_RIYU", "戸枠の下地が傷んでおり、補強が必要になったため");
  }
}

static void complete(qint64 DEN_NO, const Sale &s, bool renovation) {
  Voucher v;
  for (const auto rule : renovation ? finishingRules : completionRules) rule(v);
  dmdata.dmDEN_NO = DEN_NO;
  if (renovation)
    openToFinish(v);
  else
    openToComplete(v);
  if (renovation) settleWorks(v);
  v.header.set("SIHARAI_JIXYOUKYOU", s.billed == Cash ? "入金完了" : "通常指定どうり");
  commit([&](Transaction &t) {
    if (renovation)
      finishWorks(t, v);
    else
      completeSale(t, v);
    noteDelivered(t, DEN_NO, renovation ? Activity::WorksStart : Activity::SaleDelivery);
    if (s.billed != Invoice)
      t.run("update DEN_MAIN set NOUHIN_INF = :SENT where DEN_NO = :NO",
          {{"SENT", ::Invoice::Issued}, {"NO", DEN_NO}});
  });
}

static qint64 addSale(const Firm &firm, const Sale &s, bool renovation) {
  const QDate day = firm.today.addDays(-s.daysAgo);
  NewVoucher v(firm, s.user, renovation ? Business::Renovation : Business::Sale);
  v.totals = writeBenefitTotals;
  setTerms(v.header, s, day);
  v.header.set("GM_SIKIXYU_GEND", !s.insured ? 0 : renovation ? 200000 : 100000);
  for (const auto &[product, quantity] : s.products) addLine(v, product, quantity, s.insured);
  if (renovation) setWorks(v, day);
  v.save(renovation ? worksWriting : saleWriting, s.stage);
  const qint64 number = v.number();
  if (s.stage != Delivered) return number;
  at(day, [=] { complete(number, s, renovation); });
  if (s.billed != Invoice) awaitPayment(firm, number, v.header.day("SYUKIN_DAY"));
  return number;
}

// Before those above: a sale every eight days and a renovation
// every thirty, like theirs, each for another user.
static void addYear(QList<Sale> &all, int from, int every, int firstUser) {
  QList<Sale> like = all;
  like.removeIf([](const Sale &s) { return s.stage != Delivered; });
  for (int n = 0; from + n * every < 365; ++n) {
    Sale s = like[n % like.size()];
    s.user = Firm::firstUser + (firstUser + 7 * n) % 55;
    s.daysAgo = from + n * every;
    if (s.billed == Invoice) s.billed = Invoiced;
    all << s;
  }
}

// Every second user has bought something in five years, every tenth has had something built in.
static void inventMore(const Firm &firm, QList<Sale> &bought, QList<Sale> &built) {
  for (int user = Firm::lastNamedUser + 1; user <= firm.lastStaying(); ++user) {
    Dice dice(user);
    const auto again = [&](const QList<Sale> &like, int earliest) {
      Sale s = like[dice.roll(0, 2)];  // delivered long ago
      s.user = user;
      s.daysAgo = dice.roll(earliest, 1800);
      return s;
    };
    if (dice.roll(1, 2) == 1) bought << again(sales, 30);
    if (dice.roll(1, 10) == 1) built << again(renovations, 40);
  }
}

static void cancel(qint64 DEN_NO) {
  const Row sold = voucherHeader(DEN_NO);
  commit([&](Transaction &t) { cancelByRed(t, sold, newNumber(t)); });
}

void noteSales(const Firm &firm) {
  QList<Sale> bought = sales, built = renovations;
  if (firm.large) inventMore(firm, bought, built);
  if (firm.hasYear()) {
    addYear(bought, 34, 8, 3);
    addYear(built, 75, 30, 1);
  }
  if (firm.hasYear()) built << Sale{1005, -9, Ordered, Invoice, true, {{401, 2}, {402, 2}}};
  const auto before = [&](const Sale &s, int days) {
    return qMin(firm.today.addDays(-s.daysAgo - days), firm.today);
  };
  for (const Sale &s : bought) at(before(s, 6), [=] { addSale(firm, s, false); });
  for (const Sale &s : built) at(before(s, 20), [=] { addSale(firm, s, true); });
  at(before(disputed, 6),
      [=] { at(firm.today, [number = addSale(firm, disputed, false)] { cancel(number); }); });
}

}  // namespace sample
