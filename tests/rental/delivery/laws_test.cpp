// Goods on their way: whatever day somebody types for them, in whatever order, on whatever day and in how
// many pieces, they come, go and cost the same.
//
// Whoever brings a delivery forward into another month is asked from when he charges it: that is told by the
// plan before. What is past by the time it is typed needs no call to its supplier.
#include "activity/codes.h"
#include "activity/doors.h"
#include "activity/reports/report.h"
#include "app/numbers.h"
#include "app/working_dates.h"
#include "customers/doors.h"
#include "customers/handover.h"
#include "demo/demo.h"
#include "demo/doors.h"
#include "demo/switch.h"
#include "purchasing/codes.h"
#include "purchasing/inspection/inspection.h"
#include "purchasing/order.h"
#include "purchasing/orders/voucher_order.h"
#include "renovation/checks.h"
#include "renovation/codes.h"
#include "renovation/renovation.h"
#include "rental/delivery/beginning.h"
#include "rental/delivery/completion.h"
#include "rental/delivery/doors.h"
#include "rental/exchange.h"
#include "rental/lines/changing.h"
#include "rental/lines/doors.h"
#include "rental/lines/month_dialogs.h"
#include "rental/lines/running_rentals.h"
#include "rental/pickup_requests.h"
#include "rental/pickups/completion.h"
#include "rental/vouchers/doors.h"
#include "rental/vouchers/rental.h"
#include "sales/sale.h"
#include "tests/laws/months.h"
#include "tests/laws/stories.h"
#include "tests/operator/operator.h"
#include "tests/year/windows.h"
#include "tests/year/year.h"
#include "vouchers/charge.h"
#include "vouchers/later.h"
#include "vouchers/save.h"
#include "vouchers/trips.h"

using namespace laws;

namespace {
QString typed(QDate day) { return day.toString("yyyyMMdd"); }
QDate june(int d) { return {2026, 6, d}; }
QDate july(int d) { return {2026, 7, d}; }

struct Fact {
  QString name;
  std::function<bool(Story &)> tell;  // false where nobody could say so
  std::function<void()> type;
  QList<QDate> on = {june(16), june(25), july(1)};  // before it is due, after it was, and after the month
};

struct Life {
  Story story;                         // on which day each thing comes and goes in the end
  QMap<QString, QDate> promised = {};  // whom somebody has called, and for which day he comes
  QString place = {}, known = {};      // where it goes, and where he believes that it goes
  bool isKnown = false;                // nothing more is typed
  bool knowsOfHalf = false;            // that the contract makes it half a month
  QStringList told = {};
};
std::map<qint64, Life> lives;
qint64 user;  // who is at hand
Life &his() { return lives[user]; }

void hear(const QString &told) {
  laws::hear(told);
  if (told.contains("新しい住所を連絡")) his().known = his().place;
  if (told.contains("月分は、半月になります")) his().knowsOfHalf = true;
  auto &promised = his().promised;
  for (const QString &call : told.split('\n'))
    for (auto p = promised.begin(); p != promised.end(); ++p)
      if (call.contains("　" + p.key() + "　") &&
          call.contains("\u00A0→\u00A0"))  // an empty day: he needn't come
        *p = QDate::fromString(call.section("\u00A0→\u00A0", 1).trimmed(), "yyyy/MM/dd");
  const QString off = told.section("取り消しを連絡してください。", 1) + '\n';
  promised.removeIf([&](const auto &p) { return off.contains("　" + p.key() + "\n"); });
  promised.removeIf([](const auto &p) { return !p->isValid(); });  // nobody needs him any more
}

// From its delivery, or later where that was agreed
QString startOf(const Story &s, const QString &what) { return qMax(s.value(what), s.value(what + "の約束")); }

void listen(Voucher &v) { v.tell = hear; }

// Goods whose exchange is put off: are they rented until then?
const QString untilThen = "その日までレンタルしますか";
bool isRentedUntilThen = false;

QList<int> answer(const Question &q) {
  if (q.text.contains("もう一度届けますか")) return {0};
  if (!q.text.contains(untilThen)) return q.unasked;
  return isRentedUntilThen || his().isKnown ? QList<int>{0} : QList<int>();
}

void committed(const std::function<void(Transaction &)> &work) {
  ::committed([&](Transaction &t) {
    t.answer = answer;
    work(t);
  });
}

// Whoever is asked from when he charges says what was agreed.
QList<int> answerTo(const Voucher &v, const Question &q) {
  if (!q.text.startsWith("いつから請求しますか")) return answer(q);
  QStringList since;
  for (const Row &line : v.lines.all()) since << startOf(his().story, line.text("HINMEI"));
  since.sort();
  for (const QString &start : since) {  // not each line is in question
    const QDate day = QDate::fromString(start, "yyyy/MM/dd");
    const QString from = QString("%1月%2日から").arg(day.month()).arg(day.day());
    if (q.answers[0].startsWith(from)) return {0};
    if (q.answers[1].startsWith(from)) return {};
  }
  throw Refused(since.join("か") + "からは、選べない: " + q.answers.join(' '));
}
void saved(Voucher &v, const std::function<void(Transaction &)> &work) {
  committed([&](Transaction &t) {
    t.tell = hear;
    t.answer = [&](const Question &q) { return answerTo(v, q); };
    work(t);
  });
}

QString named;  // a thing on the voucher at hand, where he has several
qint64 openVoucher() {
  return connection->integer(
      "select first 1 DEN_NO from DEN_MAIN V where HON_CODE = :USER and MITUMORI_F in (2, 12)"
      " and KANRIXYOU_F = 1 and (:ANY = 1 or exists (select 1 from DEN_SUB where DEN_NO = V.DEN_NO and "
      "HINMEI = :WHAT))"
      " order by NOUHIN_DAY, DEN_NO",
      {{"USER", user}, {"ANY", qint64(named.isEmpty())}, {"WHAT", named}});
}

// Each thing has a name of its own, and its supplier brings it himself on the day.
void addGoods(Voucher &v, const QStringList &goods, const QList<qint64> &products) {
  for (int n = 0; n < goods.size(); ++n) {
    const Row product =
        connection->row("select * from SYOHIN_T where SYOCODE = :CODE", {{"CODE", products[n]}});
    const int i = year::addProduct(v, product);
    v.lines.set(i, "HINMEI", goods[n]);
    if (v.header.integer("KENMEI_F") != Business::Rental) {
      put(v.lines, i, {{"M_TANKA", product["M_TANKA2"]}, {"M_GENKA", product["M_GENKA2"]}});
      chargeSale(v.lines, i);
      continue;
    }
    v.lines.copy(i, v.header.row(),
        {{"HIYOU_F", "HIYOU_F"}, {"SEIKATUHOGO_F", "SEIKATUHOGO_F"}, {"RENTARU_KAISI_F", "RENTARU_KIKAN_F"}});
    MEISAI_KEISAN(v.lines, i, v.header.integer("HOKEN_RITU"));
  }
}

bool isSavedFirst = false;  // and ordered by the screen that changes it until then
QDate savedFor;             // another day

void order(Voucher &v, const Writing &how, const QList<Case> &refusals, QDate day) {
  refuseAny(refusals);
  saved(v, [&](Transaction &t) { writeVoucher(t, v, how, isSavedFirst ? how.made : how.ordered); });
  if (isSavedFirst) {
    Voucher again;
    if (savedFor.isValid())
      for (const auto rule : rentalRules + VoucherRules{startWithDelivery, inspectionsByDelivery})
        rule(again);
    again.open(v.header.integer("DEN_NO"));
    again.refreshUser();
    if (savedFor.isValid()) again.header.set("NOUHIN_DAY", day);
    saved(again, [&](Transaction &t) { writeVoucher(t, again, how, how.ordered); });
  }
  VoucherOrder order(v.header.integer("DEN_NO"));
  for (int i = 0; i < order.lines.size(); ++i) {
    put(order.lines, i,
        {{"H_F", Ordering::Ordered}, {"HAISOU_F", Shipping::FromSupplier}, {"NYUKA_YO_DAY", day}});
    order.confirm(i);
    his().promised[order.lines[i].text("HINMEI")] = day;
  }
  committed([&](Transaction &t) { order.write(t, true); });
}

void orderRental(const QStringList &goods, const QList<qint64> &products, QDate day) {
  Voucher v;
  for (const auto rule :
      rentalRules + VoucherRules{assistanceOrSelfPay, inspectionsByDelivery, deliveryNeedsAddress})
    rule(v);
  v.start(Business::Rental, "レンタル");
  year::startVoucher(v, user);
  year::planStart(v, Period::Full);
  const QDate planned = savedFor.isValid() ? savedFor : day;
  const Value inspected =
      v.card.has("TENKEN_YOTEIDAY") ? v.card["TENKEN_YOTEIDAY"] : Value(planned.addMonths(6));
  put(v.header, 0,
      {{"NOUHIN_DAY", planned}, {"REN_SYOU_KAISI_DAY", planned}, {"SYOKAI_TENKENBI", planned.addDays(10)},
          {"TEIKI_TENKENBI", inspected}, {"RENTARU_KAISI_F", Period::Full}});
  addGoods(v, goods, products);
  order(v, rentalWriting, orderChecks(v), day);
}

void orderDemo(const QStringList &goods, const QList<qint64> &products, QDate day) {
  Voucher v;
  for (const auto rule : demoRules + VoucherRules{endByDelivery, deliveryNeedsAddress}) rule(v);
  startDemo(v);
  year::startVoucher(v, user);
  put(v.header, 0, {{"KANRIXYOU_DAY", {}}, {"NOUHIN_DAY", day}, {"HIKIAGE_TIME", "AM"}});
  addGoods(v, goods, products);
  order(v, demoWriting, demoOrderChecks(v), day);
}

void orderSale(const QStringList &goods, const QList<qint64> &products, QDate day) {
  Voucher v;
  for (const auto rule : newSaleRules) rule(v);
  startSelling(v, Business::Sale);
  year::startVoucher(v, user);
  put(v.header, 0,
      {{"NYUKIN", "現金"}, {"SYUKIN_F", 1}, {"SEIKYU_F", 1}, {"HAISOU_F", 1}, {"NOUHIN_DAY", day},
          {"KANRIXYOU_DAY", day}, {"SYUKIN_DAY", day.addDays(7)}, {"SIHARAI_JIXYOUKYOU", "未入金"}});
  addGoods(v, goods, products);
  order(v, saleWriting, saleOrderChecks(v), day);
}

// They take two days more than the first.
void orderWorks(const QStringList &items, const QList<qint64> &products, QDate day) {
  Voucher v;
  for (const auto rule : newWorksRules) rule(v);
  startWorks(v);
  year::startVoucher(v, user);
  const QDate end = day.addDays(2);
  put(v.header, 0,
      {{"NYUKIN", "掛売1回"}, {"SYUKIN_F", Collection::InPerson}, {"SEIKYU_F", InvoiceWish::Wanted},
          {"HAISOU_F", 1}, {"SYUKIN_DAY", day.addDays(30)}, {"KOUJI_DAY1", day}, {"KOUJI_DAY2", end},
          {"NOUHIN_DAY", end}, {"KANRIXYOU_DAY", end}, {"KOUJI_HOUHOU", "外注施工"},
          {"HONNIN_KANKEI", "本人"}, {"TATE_SYOYU_NAME", v.header["NAME"]},
          {Work::tick(Work::Handrail), Mark::On}});
  addGoods(v, items, products);
  order(v, worksWriting, worksOrderChecks(v), day);
}

void changeWorks(const std::function<void(Voucher &)> &what) {
  Voucher v;
  for (const auto rule : changedWorksRules) rule(v);
  listen(v);
  dmdata.dmDEN_NO = openVoucher();
  reopenSelling(v);
  what(v);
  refuseAny(worksOrderChecks(v));
  saved(v, [&](Transaction &t) { changeOrderedWorks(t, v); });
}

void changeSale(const std::function<void(Voucher &)> &what) {
  Voucher v;
  for (const auto rule : VoucherRules{askWhatHasCome} + orderedSaleRules) rule(v);
  for (const DayWindow &w : saleDays()) limitDay(v.header, w);
  listen(v);
  dmdata.dmDEN_NO = openVoucher();
  reopenSelling(v);
  what(v);
  refuseAny(saleOrderChecks(v));
  saved(v, [&](Transaction &t) { changeOrdered(t, v, saleWriting); });
}

void completeSale(QDate came) {
  Voucher v;
  for (const auto rule : completionRules) rule(v);
  listen(v);
  dmdata.dmDEN_NO = openVoucher();
  openToComplete(v);
  takeWhatHasCome(v);
  put(v.header, 0, {{"KANRIXYOU_DAY", came}, {"confirmed", "完了"}});
  refuseAny(saleCompletionChecks(v));
  saved(v, [&](Transaction &t) { completeSale(t, v); });
}

// In the schedule of deliveries and pickups
void inSchedule(const QString &what, const QList<Step> &steps) {
  dmdata.dmSYAINCODE = connection->integer(  // each has a driver of his own
      "select max(Y.SYAIN_CODE) from HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO"
      " where S.HON_CODE = :USER and S.HINMEI = :WHAT",
      {{"USER", user}, {"WHAT", what}});
  dmdata.dmKIKAN_DAY1 = june(1);
  dmdata.dmKIKAN_DAY2 = july(31);
  hear(year::visit([] { show<Thaisouyofrm3>(nullptr); }, steps).join('\n'));
}
void move(const QString &what, const QString &column, const QString &typed, const QList<Step> &answer = {}) {
  inSchedule(what, QList<Step>{cell(what, column, typed), press("閉じる")} + answer);
}
void move(const QString &what, QDate day, const QList<Step> &answer = {}) {
  move(what, "予定日", typed(day), answer);
}

// Each line that asks for it is opened and closed.
void giveOks(Voucher &v) {
  for (int i = 0; i < v.lines.size(); ++i) {
    if (!v.lines[i].has("kakunin")) continue;
    v.lines.copy(
        i, v.header.row(), {{"RENTARU_KAISI_F", "RENTARU_KIKAN_F"}, {"RENTARU_KIKAN", "RENTARU_KIKAN"}});
    MEISAI_KEISAN(v.lines, i, v.header.integer("HOKEN_RITU"));
    v.lines.set(i, "kakunin", LineOk::Given);
  }
}
// Half a month is for the month in which it was to start. Else he charges in full, once he knows of it.
void choosePeriod(Voucher &v) {
  const bool half =
      his().story.value("期間") == "半月" + QString::number(v.header.day("REN_SYOU_KAISI_DAY").month());
  if (!v.header.has("RENTARU_KAISI_F") || (his().knowsOfHalf && !half))
    v.header.set("RENTARU_KAISI_F", half ? Period::Half : Period::Full);
}

// On the ordered voucher
void change(const std::function<void(Voucher &)> &what) {
  Voucher v;
  for (const auto rule : rentalRules + VoucherRules{assistanceOrSelfPay, askWhatHasCome, startWithDelivery,
                                           inspectionsByDelivery})
    rule(v);
  for (const DayWindow &w : rentalDays()) limitDay(v.header, w);
  listen(v);
  v.open(openVoucher());
  bringUpToDate(v);
  what(v);
  choosePeriod(v);
  giveOks(v);
  refuseAny(orderChecks(v));
  saved(v, [&](Transaction &t) { changeOrdered(t, v, rentalWriting); });
}

void changeDemo(const std::function<void(Voucher &)> &what) {
  Voucher v;
  for (const auto rule : demoRules + VoucherRules{askWhatHasCome, endMovesAlong}) rule(v);
  for (const DayWindow &w : QList<DayWindow>{plannedDay("NOUHIN_DAY"), plannedDay("HIKIAGE_DAY")})
    limitDay(v.header, w);
  listen(v);
  v.open(openVoucher());
  bringUpToDate(v);
  what(v);
  giveOks(v);
  refuseAny(demoOrderChecks(v));
  saved(v, [&](Transaction &t) { writeOrderedDemo(t, v); });
}

void changeLent(const std::function<void(Voucher &)> &what) {
  Voucher v;
  for (const auto rule : deliveredRules) rule(v);
  listen(v);
  v.open(connection->integer(
      "select max(DEN_NO) from DEN_MAIN where HON_CODE = :USER and MITUMORI_F = 2", {{"USER", user}}));
  v.refreshUser();
  what(v);
  refuseAny(deliveredChecks(v));
  saved(v, [&](Transaction &t) { writeDeliveredDemo(t, v); });
}

void completeAs(QDate came, const std::function<void(Voucher &)> &agreed) {
  Voucher v;
  for (const auto rule : deliveryRules) rule(v);
  listen(v);
  openDelivery(v, openVoucher());
  if (!his().story.contains("_今日のまま"))
    v.header.set("KANRIXYOU_DAY", qMax(came, Clock::today().addDays(-10)));
  agreed(v);
  choosePeriod(v);
  giveOks(v);
  refuseAny(deliveryChecks(v));
  saved(v, [&](Transaction &t) { completeRental(t, v); });
}
void complete(QDate came) {
  completeAs(came, [](Voucher &) {});
}

void store(RunningRentals &);

// All that he rents, and each line's OK
void decideAll(Decision d) {
  RunningRentals r(user);
  r.tell = hear;
  r.asks = [](auto &&...) { return true; };  // his day was wrong
  d.of = r.month();
  year::visit([&] { decide(nullptr, r, d.what); }, year::entered(d) << press("閉じる"));
  for (int i = 0; i < r.lines.size(); ++i) {
    r.lines.set(i, "kakunin", LineOk::Given);
    if (!MEISAI_KEISAN(r.lines, i, r.card.integer("HOKEN_RITU"))) waiveCharge(r.lines, i);
  }
  store(r);
}

// One running line, in its own dialog
void changeLine(const QString &what, const QList<Step> &steps) {
  RunningRentals r(user);
  r.tell = hear;
  const int i = r.lines.find("HINMEI", what);
  if (i < 0) throw Refused(what + " isn't rented");
  handLine(r, i);
  year::visit([] { show<Trentanhenkoufrm>(nullptr); }, steps + QList<Step>{press("閉じる")});
  r.takeLine(i, dmdata.line);
  store(r);
}

void store(RunningRentals &r) {
  r.asks = [](auto &&...) { return true; };
  r.difference.set("RIYUU", "その他");
  r.check();
  committed([&](Transaction &t) {
    t.tell = hear;
    t.answer = [](const Question &q) {
      const auto isThen = [&](const QString &day) { return q.text.endsWith("\u00A0→\u00A0" + day); };
      if (q.text.contains("配送日も、同じ日に変更しますか"))  // or is it only charged since then?
        return std::ranges::any_of(his().story, isThen) ? QList<int>{0} : QList<int>();
      return q.kind == Question::EitherWay ? QList<int>{0} : q.unasked;  // it has come
    };
    r.write(t);
  });
}

QList<Step> end(
    QDate day, const QString &period, const QString &by = "当社が引上", const QString &when = "AM") {
  return {type("レンタル終了日", typed(day)), type("引上日", typed(day)), type("引上時間", when),
      pickIn("引上依頼区分", by), press("利用者"), press("終了確認"), press(period)};
}

// The demo's goods are rented from that day on, or fetched.
void rentLent(QDate from, const QStringList &rented) {
  Voucher v;
  for (const auto rule : switchRules) rule(v);
  listen(v);
  v.open(connection->integer(
      "select max(DEN_NO) from DEN_MAIN where HON_CODE = :USER and MITUMORI_F = 2", {{"USER", user}}));
  beginSwitch(v);
  year::planStart(v, Period::Full);
  put(v.header, 0, {{"REN_SYOU_KAISI_DAY", from}, {"TEIKI_TENKENBI", v.card["TENKEN_YOTEIDAY"]}});
  for (int i = 0; i < v.lines.size(); ++i) {
    v.lines.copy(i, v.header.row(), {{"RENTARU_KAISI_F", "RENTARU_KIKAN_F"}});
    if (rented.contains(v.lines[i].text("HINMEI")))
      rentLine(v.lines, i, {}, v.header.integer("HOKEN_RITU"));
    else
      fetchLine(v.lines, i);
    v.lines.set(i, "kakunin", LineOk::Given);
  }
  refuseAny(switchChecks(v));
  saved(v, [&](Transaction &t) { writeSwitch(t, v); });
  if (VoucherOrder(v.header.integer("DEN_NO")).openLine(true) >= 0) throw Refused("発注が、決まっていません");
}

void completeWorks(QDate done) {
  Voucher v;
  for (const auto rule : finishingRules) rule(v);
  listen(v);
  dmdata.dmDEN_NO = openVoucher();
  openToFinish(v);
  put(v.header, 0, {{"KANRIXYOU_DAY", done}, {"SIHARAI_JIXYOUKYOU", "未入金"}, {"confirmed", "完了"}});
  for (int i = 0; i < v.lines.size(); ++i)
    put(v.lines, i, {{"SIYOU", Use::Used}, {"kakunin", LineOk::Given}});
  refuseAny(finishedWorksChecks(v));
  saved(v, [&](Transaction &t) { finishWorks(t, v); });
}

void completeDemo(QDate came) {
  Voucher v;
  listen(v);
  v.open(openVoucher());
  v.refreshUser();
  takeWhatHasCome(v);
  v.header.set("DEMO_KANRIXYOU_DAY", came);
  refuseAny(demoOrderChecks(v));
  saved(v, [&](Transaction &t) { completeDemoDelivery(t, v); });
}

Fact moved(const QString &what, QDate day) {
  return {what + "の予定日を" + display(day),
      [=](Story &s) { return std::exchange(s[what], display(day)) != display(day); },
      [=] { move(what, day); }};
}

// The next delivery goes on that day: what is due first, or earlier.
Fact typedOnVoucher(const QStringList &goods, QDate day) {
  return {"伝票の配送日を" + display(day),
      [=](Story &s) {
        QStringList all = goods;
        if (!s["杖"].isEmpty()) all << "杖";
        QDate first = dayIn(s, goods[0]);
        for (const QString &what : all) first = qMin(first, dayIn(s, what));
        if (first == day) return false;
        for (const QString &what : all)
          if (dayIn(s, what) <= qMax(first, day)) s[what] = display(day);
        return true;
      },
      [=] { change([=](Voucher &v) { v.header.set("NOUHIN_DAY", day); }); }};
}

Fact startTyped(const QStringList &goods, QDate day) {
  return {"今回開始日を" + display(day),
      [=](Story &s) {
        QString first = startOf(s, goods[0]);
        for (const QString &what : goods) first = qMin(first, startOf(s, what));
        if (first == display(day)) return false;
        for (const QString &what : goods)
          if (startOf(s, what) == first) {
            if (display(day) < s[what]) return false;  // before it comes
            s[what + "の約束"] = display(day) > s[what] ? display(day) : "";
          }
        return true;
      },
      [=] { change([=](Voucher &v) { v.header.set("REN_SYOU_KAISI_DAY", day); }); }, {june(16), june(25)}};
}

QString firstStart(const Story &s, const QStringList &goods) {
  QString first = startOf(s, goods[0]);
  for (const QString &what : goods) first = qMin(first, startOf(s, what));
  return first;
}

Fact periodChosen(const QStringList &goods, Period::Code period) {
  return {period == Period::Half ? "期間を半月" : "期間を全月",
      [=](Story &s) {
        const QString is =
            period == Period::Half ? "半月" + QString::number(firstStart(s, goods).mid(5, 2).toInt()) : "";
        return std::exchange(s["期間"], is) != is;
      },
      [=] { change([=](Voucher &v) { v.header.set("RENTARU_KAISI_F", period); }); }, {june(16), june(25)}};
}

// What he has rented so far is fetched when the new things come.
Fact ended(const QString &what, QDate day, const QString &period) {
  return {what + "を" + display(day) + "に終了（" + period + "）",
      [=](Story &s) {
        s[what + "の終了"] = display(day);
        s[what + "の期間"] = period;
        s[what] = display(day);
        return true;
      },
      [=] { changeLine(what, end(day, period)); }, {june(16), june(25)}};
}

QString periodSince(const QString &day) { return day.toInt() > 15 ? "半月" : "全月"; }  // by the contract

Fact runsOn(const QString &what) {
  return {what + "の終了取消",
      [=](Story &s) {
        s.remove(what);
        s[what + "の期間"] = periodSince(s[what + "の開始"]);
        return s.remove(what + "の終了") > 0;
      },
      [=] { changeLine(what, {press("終了取消")}); }, {june(16), june(25)}};
}

Fact fetchedOn(const QString &what, QDate day) {
  return {what + "の引上を" + display(day),
      [=](Story &s) { return s.contains(what) && std::exchange(s[what], display(day)) != display(day); },
      [=] { move(what, day); }};
}

QStringList lines(const QString &what, const QString &sql, const Parameters &codes = {}) {
  QStringList all;
  for (const Row &r : connection->rows(sql, codes + Parameters{{"USER", user}})) {
    QStringList values;
    for (const Value &v : r.values) values << display(v).trimmed();
    all << what + " " + values.join(" ");
  }
  return all;
}

// What everybody has been told, once nothing more is typed
QStringList plans() {
  const Story &story = his().story;
  QStringList wrong;
  QStringList all = lines("便",
      QString(
          R"(select trim(S.HINMEI), decode(Y.C_F, 1, '配送', 2, '引上', '引上済'), %1, maxvalue(S.RENTARU_KAISIDAY, %1)
      from HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO where S.HON_CODE = :USER and Y.YOTEI_DAY >= '2026-06-10')")
          .arg(goesOn),
      goingCodes);
  all += lines("訪問",  // inspections are planned as time goes by
      "select YOTEI, YOTEI_DAY from NIXTUPOU_YOTEI where CODE = :USER and TAISXYOU_CODE = 1 and BUNRUI_F <> "
      ":INSPECTION",
      {{"INSPECTION", ScheduleKind::Inspection}});
  all += lines("デモ終了",  // of one that is still to come
      "select HIKIAGE_DAY from DEN_MAIN where HON_CODE = :USER and MITUMORI_F = 2 and KANRIXYOU_F = 1");
  for (const auto &[what, day] : his().promised.asKeyValueRange())  // else it has come
    if (const QDate due = dayIn(story, what);
        (due > Clock::today() || (day > Clock::today() && story.contains(what + "の引上"))) &&
        (story[what + "の発注"] == "店舗" ? day > due : day != due))
      wrong << "仕入先は " + what + " " + display(day);
  for (const auto &[what, day] : his().promised.asKeyValueRange())
    if (story.contains(what) && !story.contains(what + "の引上") &&
        all.filter("便 " + what + " 配送 " + story.value(what)).isEmpty())
      wrong << "誰も知らない " + what + " " + story.value(what);
  if (story.contains("届け先") && dayIn(story, "椅子") >= Clock::today() && his().known != story["届け先"])
    wrong << "仕入先は " + his().known + "へ";
  if (!wrong.isEmpty()) throw Refused(wrong.join(", "));
  return all;
}

QStringList outcome() {
  QStringList all = lines("請求",
      R"(select NEN, TUKI, trim(HINMEI), RENTARU_KIKAN_F, RENTARU_DAY, RENTARU_KAISIDAY, RENTARU_SYURIXYOU_DAY, TANI2, M_SEIKYU, KOKUHO_SEIKYU, RIYOUSA_SEIKYU, HIYOU_F, KEIZOKUKUBUN, DAY2
      from TEIKYOU_YUKOU where HON_CODE = :USER and FIRST_DAY >= '2026-06-01')");
  all += lines("月",
      "select NEN, TUKI, SERVICE_DAY, TANI, URIAGE, KOKUHO_SEIKYU, RIYOU_SEIKYU from SERVICE_MASTER where "
      "HON_CODE = :USER and FIRST_DAY >= '2026-06-01'");
  all += lines("請求書",
      "select M_NEN, M_TUKI, SEIKYU_GOUKEI from RIYOU_SEIKYUWORK where HON_CODE = :USER and FIRST_DAY >= "
      "'2026-06-01'");
  all += lines("仕入",
      "select trim(HINMEI2), K_F, NEN, TUKI, FIRST_DAY, trim(SIIRESAKI_NAME2), KIKAN_F, M_ZEIKOMI_SIIRE2 "
      "from KAIGAKE_URIAGE_MASTER where HON_CODE = :USER and FIRST_DAY >= '2026-06-01'");
  all += lines("便", R"(select trim(S.HINMEI), decode(Y.C_F, 1, '配送', 2, '引上', '引上済'), Y.YOTEI_DAY
      from HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO where S.HON_CODE = :USER and Y.YOTEI_DAY >= '2026-06-10')");
  all += lines("引上",
      "select trim(HINMEI), HIKI_F, coalesce(JITU_HIKI_DAY, HIKIAGE_YODAY) from HIKIAGE_DATA where HON_CODE "
      "= :USER");
  all += lines("訪問",
      "select YOTEI, YOTEI_DAY, iif(SYAIN_CODE > CODE, '交代', '') from NIXTUPOU_YOTEI where CODE = :USER "
      "and TAISXYOU_CODE = "
      "1");
  all += lines("点検",
      "select KOUDOU_CODE, YOTEI_DAY, KANRIXYOU_F, MUKOU_F from RENTARU_TENKEN where HON_CODE = :USER");
  all += lines("台帳",
      "select REN_F, RENTARU_KAISI_DAY, RENTARU_END_DAY, TENKEN_YOTEIDAY, HIYOU_F, HOKEN_RITU, STOP_F from "
      "HON_MASTER where HON_CODE = :USER");
  all +=
      lines("売上", "select FIRSTDAY, M_SEIKYU from RENTARU_URIAGE where HON_CODE = :USER and KENMEI_F = 2");
  all += lines("届け先",
      "select trim(S.HINMEI), V.HAISOU_ADRESS, S.H_ADDRESS, V.HAISOU_TEL"
      " from DEN_SUB S join DEN_MAIN V on V.DEN_NO = S.DEN_NO where S.HON_CODE = :USER");
  all += lines("販売",
      "select NOUHIN_DAY, KANRIXYOU_DAY, SYUKIN_DAY, KANRIXYOU_F from DEN_MAIN where HON_CODE = :USER and "
      "KENMEI_F = 2");
  all += lines("工事",
      "select KOUJI_DAY1, KOUJI_DAY2, KANRIXYOU_DAY from DEN_MAIN where HON_CODE = :USER and KENMEI_F = 3");
  all += lines("行",
      R"(select trim(HINMEI), RENTARU_KAISIDAY, NOUHIN_DAY,
        trim(iif(KENMEI_F = 3, (select KOUKI_TIME1 from DEN_MAIN where DEN_NO = S.DEN_NO), NOHIN_TIME)),
        M_SURIXYOU, coalesce(END_F, 0), RENTARU_SYURIXYOU_DAY, HIKIAGE_DAY, trim(HIKIAGE_TIME)
      from DEN_SUB S where HON_CODE = :USER)");
  return all;
}

// Courses

using Said = Typed<Fact>;

Deed ordered(const QStringList &goods, const QList<qint64> &products,
    void (*how)(const QStringList &, const QList<qint64> &, QDate) = orderRental, QDate day = june(24)) {
  const QString kind = how == orderDemo    ? "デモ"
                       : how == orderSale  ? "販売"
                       : how == orderWorks ? "工事"
                                           : "レンタル";
  return {testDay, kind + "受注 " + goods.join("と") + " " + display(day),
      [=](qint64) { how(goods, products, day); }};
}
Deed came(const QStringList &goods, QDate day) {
  return {day, goods.join("と") + "は、納品済", [=](qint64) {
            const Story story = his().story;
            for (const QString &what : goods) his().story[what] = display(day);
            complete(day);
            his().story = story;
            for (const QString &what : goods) his().promised.remove(what);
          }};
}

Story after(const QList<Said> &said, Story s, const QStringList &goods) {
  for (const Said &t : said) t.fact->tell(s);
  const auto startsThen = [&](const QString &what) {
    return s.value("期間") == "半月" + QString::number(startOf(s, what).mid(5, 2).toInt());
  };
  if (std::ranges::none_of(goods, startsThen)) s.remove("期間");
  return s;
}

// When all of a voucher's goods of one month have come, somebody completes them. A sale waits for the last.
void completeNow(const QStringList &goods, bool isAlone, QDate last) {
  if (!isAlone) named = goods[0];
  const auto reset = qScopeGuard([] { named.clear(); });
  const qint64 open = openVoucher();
  if (!open) return;  // it was completed for its papers
  const Row voucher = voucherHeader(open);
  if (voucher.integer("KENMEI_F") == Business::Renovation) return completeWorks(Clock::today());
  const bool isSale = voucher.integer("KENMEI_F") == Business::Sale;
  for (const QString &what : goods)
    if (isSale && dayIn(his().story, what) > last) return;  // then all of it
  for (const QString &what : goods)
    if (isSale) last = qMax(last, dayIn(his().story, what));
  try {
    (isSale ? completeSale : isDemo(voucher) ? completeDemo : complete)(last);
  } catch (const Refused &e) {
    if (QString(e.what()).contains("翌月に入って")) throw NotYet();
    throw;
  }
}

Course typed(const Course &begin, const QList<Said> &said, const Story &story, const QStringList &goods,
    const QList<QStringList> &vouchers) {
  Course all{{testDay, "", [=](qint64) { his().story = story; }}};
  all += begin;
  QDate known = june(16);  // until then nobody was sure
  for (const Said &t : said) {
    all << Deed{t.on, t.fact->name, [type = t.fact->type](qint64) { type(); }};
    known = qMax(known, t.on);
  }
  all << Deed{known, "", [=](qint64) {
                his().isKnown = true;
                his().told = plans();
              }};
  for (const QStringList &its : vouchers.isEmpty() ? QList<QStringList>{goods} : vouchers)
    for (const Month m : {Month(2026, 6), Month(2026, 7)}) {
      QDate last;
      const QDate eve = (m + 1).first();  // of its confirmation: afterwards it needs a temporary voucher
      for (const QString &what : its)
        if (Month(dayIn(story, what)) == m) last = qMax(last, dayIn(story, what));
      if (last.isValid())
        all << Deed{qMax(known, qMin(last.addDays(story["_遅れ" + its[0]].toInt()), eve)), "",
            [=](qint64) { completeNow(its, vouchers.isEmpty(), last); }};
    }
  for (Deed &d : all)
    d.happen = [happen = d.happen](qint64 who) {
      user = who;
      happen(who);
    };
  return all;
}

QList<Law> same(const Course &begin, const QList<Fact> &facts, const Story &story, const QStringList &goods,
    int longest = 2, const QList<QStringList> &vouchers = {}) {
  QList<Law> all;
  const auto played = [&](const QList<Said> &said) {
    return typed(begin, said, after(said, story, goods), goods, vouchers);
  };
  QMap<QString, QList<Said>> shortest;
  for (const Tale<Fact> &tale :
      tales(facts, story, longest, [](const Said &t, Story &s) { return t.fact->tell(s); }))
    for (const QList<Said> &said : tale.courses) {
      const QString tells = toldBy(after(said, story, goods));
      if (shortest.contains(tells))
        all << Law{"same story", played(shortest[tells]), played(said)};
      else
        shortest[tells] = said;
    }
  return all;
}

QList<Law> ofDays() {
  const QStringList goods{"椅子", "坂"};
  const Course begin{ordered(goods, {102, 171})};
  QList<Fact> facts;
  for (const QDate day : {june(24), june(21), june(29), july(3)})
    facts << moved("椅子", day) << typedOnVoucher(goods, day);
  facts << moved("坂", june(24)) << moved("坂", july(3));
  facts << Fact{"携帯を訂正", [](Story &) { return true; },
      [] { change([](Voucher &v) { v.header.set("KEITAITEL", "090-1"); }); }};
  return same(begin, facts, {{"椅子", "2026/06/24"}, {"坂", "2026/06/24"}}, goods);
}

QList<Law> ofStarts() {
  const QStringList goods{"椅子", "坂"};
  const Course begin{ordered(goods, {102, 171})};
  QList<Fact> facts{startTyped(goods, june(24)), startTyped(goods, june(27)), startTyped(goods, july(1)),
      periodChosen(goods, Period::Half), periodChosen(goods, Period::Full), typedOnVoucher(goods, june(24)),
      typedOnVoucher(goods, july(3)), typedOnVoucher(goods, june(29)), moved("椅子", june(24)),
      moved("椅子", june(29)), moved("椅子", july(3))};
  const QList<Law> all = same(begin, facts, {{"椅子", "2026/06/24"}, {"坂", "2026/06/24"}}, goods);
  const Course half = begin + Course{{testDay, "期間は半月",
                                  [type = periodChosen(goods, Period::Half).type](qint64) { type(); }}};
  facts.remove(3, 2);
  return all + same(half, facts, {{"椅子", "2026/06/24"}, {"坂", "2026/06/24"}, {"期間", "半月6"}}, goods);
}

// He has rented nothing so far.
void forgetRentals() {
  for (const char *table : {"DEN_SUB", "DEN_MAIN"})
    run(QString("delete from %1 where HON_CODE = :USER").arg(table), {{"USER", user}});
  run("update HON_MASTER set REN_F = null, RENTARU_KAISI_DAY = null, RENTARU_END_DAY = null,"
      " TENKEN_YOTEIDAY = null where HON_CODE = :USER",
      {{"USER", user}});
}

// When it was first planned for makes no difference, nor what was planned in between. Whoever brings a
// delivery forward into another month is asked from when he charges it: that is told by the plan before.
QList<Law> ofFirstPlans() {
  const QStringList goods{"椅子"};
  const Course begin{{testDay, "椅子の納期は6/24", [](qint64) { his().promised["椅子"] = june(24); }}};
  const auto sinceLater = [](const Fact &f) {
    Fact g = f;
    g.tell = [f](Story &s) {
      const QString before = s["椅子"];
      if (before.isEmpty() || !f.tell(s)) return false;
      const bool forward = s["椅子"] < "2026/07" && before > "2026/07";
      if (before.left(7) != s["椅子"].left(7)) s["前倒し"] = forward ? "はい" : "";
      return true;
    };
    g.on = {june(16)};
    return g;
  };
  QList<Fact> facts;
  for (const QDate day : {june(24), june(29), july(1), july(3)})
    facts << Fact{display(day) + "に発注",
                 [=](Story &s) { return s["椅子"].isEmpty() && !(s["椅子"] = display(day)).isEmpty(); },
                 [=] { orderRental(goods, {102}, day); }, {testDay}}
          << sinceLater(moved("椅子", day)) << sinceLater(typedOnVoucher(goods, day));
  const Course isNew{{testDay, "初めての利用者", [](qint64) { forgetRentals(); }}};
  return same(begin, facts, {{"椅子", ""}}, goods, 3) + same(isNew + begin, facts, {{"椅子", ""}}, goods, 2);
}

QList<Law> ofTwins() {
  const QStringList goods{"椅子一", "椅子二"};
  QList<Law> all;
  for (const auto &[how, product] : {std::pair(&orderRental, 102), {&orderDemo, 102}, {&orderSale, 301}}) {
    QList<Fact> facts;
    for (const QString &one : goods)
      for (const QDate day : {june(24), june(29), july(3)}) facts << moved(one, day);
    for (Fact &f : facts) f.on = {june(16), june(25)};
    all += same({ordered(goods, QList<qint64>(2, product), how)}, facts,
        {{"椅子一", "2026/06/24"}, {"椅子二", "2026/06/24"}}, goods);
  }
  return all;
}

// The new things come on another day, and what they replace is fetched then. In another month it is rented
// until then, and whoever moves the new things is asked. The schedule has both.
Fact comesAgain(const QStringList &, QDate);
Fact exchangedOn(const QString &fresh, const QString &old, QDate day, bool onVoucher = false) {
  return {(onVoucher ? "伝票の交換を" : "交換を") + display(day),
      [=](Story &s) {
        if (!s.contains(old) || s[old] != s[fresh] || s[fresh] == display(day)) return false;
        s[fresh] = s[old] = display(day);
        if (Month(dayIn(s, old + "の終了")) != Month(day)) s[old + "の終了"] = display(day);
        return true;
      },
      [=] {
        isRentedUntilThen = true;
        const auto reset = qScopeGuard([] { isRentedUntilThen = false; });
        const QList<Step> untilThen{press(QString("%1月%2日までレンタル").arg(day.month()).arg(day.day()))};
        if (onVoucher)
          change([=](Voucher &v) { v.header.set("NOUHIN_DAY", day); });
        else
          move(fresh, day, untilThen);
        move(old, day, untilThen);
      },
      {june(16), june(25)}};
}

// Nobody is home, and the exchange has to wait.
Fact exchangedAgain(const QString &fresh, const QString &old, QDate day) {
  Fact f = comesAgain({fresh}, day);
  f.tell = [=, tell = exchangedOn(fresh, old, day).tell](
               Story &s) { return s[fresh] == display(june(24)) && tell(s); };
  f.type = [=, type = f.type] {
    isRentedUntilThen = true;
    const auto reset = qScopeGuard([] { isRentedUntilThen = false; });
    type();
    move(old, day);
  };
  return f;
}

QList<Law> ofAnExchangePutOff() {
  const QStringList goods{"椅子"};
  const Course begin{ordered(goods, {102})};
  QList<Fact> facts{ended("古台", june(24), "請求無"), ended("古台", june(29), "請求無"),
      ended("古台", july(3), "請求無"), moved("椅子", june(29)), moved("椅子", july(3)),
      exchangedOn("椅子", "古台", june(29)), exchangedOn("椅子", "古台", july(3)),
      exchangedOn("椅子", "古台", june(29), true), exchangedOn("椅子", "古台", july(3), true)};
  facts[2].on = {july(3)};
  facts[2].tell = [tell = facts[2].tell](Story &s) {  // else both have come and gone in June
    return s["椅子"] == display(july(3)) && !s.contains("古台の終了") && tell(s);
  };
  return same(begin, facts, {{"椅子", "2026/06/24"}}, goods, 3);
}

QList<Law> ofAnExchangeInVain() {
  const QStringList goods{"椅子"};
  const Course begin{ordered(goods, {102}),
      {testDay, "古台と交換", [](qint64) { changeLine("古台", end(june(24), "請求無")); }}};
  const Story story{{"椅子", "2026/06/24"}, {"古台", "2026/06/24"}, {"古台の終了", "2026/06/24"}};
  QList<Fact> facts;
  for (const QDate day : {june(29), july(1), july(3)})
    facts << exchangedOn("椅子", "古台", day) << exchangedAgain("椅子", "古台", day);
  QList<Law> all = same(begin, facts, story, goods);
  for (Law &l : all)
    l.seen = [](Outcome o) {  // until somebody comes again, the pickup stands on the former day
      std::erase_if(
          o, [](const auto &row) { return row.first.startsWith("便") || row.first.startsWith("訪問"); });
      return o;
    };
  return all;
}

QList<Law> ofAnExchange() {
  const QStringList goods{"椅子"};
  const Course begin{ordered(goods, {102})};
  QList<Fact> facts{ended("古台", june(24), "請求無"), ended("古台", june(24), "半月"),
      ended("古台", june(29), "請求無"), ended("古台", june(24), "全月"), runsOn("古台"),
      fetchedOn("古台", june(24)), fetchedOn("古台", june(29)), fetchedOn("古台", july(3)),
      moved("椅子", june(24)), moved("椅子", june(29)), moved("椅子", july(3)),
      typedOnVoucher(goods, june(29)), ended("柵", june(24), "全月"), runsOn("柵")};
  return same(begin, facts, {{"椅子", "2026/06/24"}}, goods);
}

// The end of a demo: a week after it has come, or when it was agreed
Fact demoTyped(const QStringList &goods, QDate day) {
  Fact f = typedOnVoucher(goods, day);
  f.type = [=] { changeDemo([=](Voucher &v) { v.header.set("NOUHIN_DAY", day); }); };
  return f;
}
Fact endTyped(QDate day) {
  return {"デモ終了日を" + display(day),
      [=](Story &s) {
        const bool hasCome = s["椅子"] <= display(day) || (!s["坂"].isEmpty() && s["坂"] <= display(day));
        return hasCome && becomes(s, "終了", display(day));
      },
      [=] { changeDemo([=](Voucher &v) { v.header.set("HIKIAGE_DAY", day); }); }, {june(16), june(22)}};
}

void orderFromSupplier(const QString &);
QList<Law> ofADemo() {
  const QStringList goods{"椅子", "坂"};
  const Course begin{ordered(goods, {102, 171}, orderDemo)};
  QList<Fact> facts;
  for (const QDate day : {june(24), june(22), june(26), july(1)})
    facts << moved("椅子", day) << demoTyped(goods, day);
  facts << Fact{"椅子を取消して再度追加", [](Story &) { return true; },
      [] {
        changeDemo([](Voucher &v) {
          v.remove(v.lines.find("HINMEI", "椅子"));
          addGoods(v, {"椅子"}, {102});
        });
        orderFromSupplier("椅子");
      }};
  facts << moved("坂", june(26)) << endTyped(june(30)) << endTyped(july(1)) << endTyped(july(2))
        << endTyped(july(6)) << endTyped(june(24)) << endTyped(june(26));
  for (Fact &f : facts) f.on = {june(16), june(22)};
  return same(begin, facts, {{"椅子", "2026/06/24"}, {"坂", "2026/06/24"}}, goods);
}

// A demo that is at his home: its goods are fetched, or rented.
Fact lentUntil(const QStringList &goods, QDate day) {
  return {"デモ終了日を" + display(day),
      [=](Story &s) {
        if (!s["切替"].isEmpty()) return false;
        QString last;
        for (const QString &what : goods) last = qMax(last, s[what]);
        if (last == display(day)) return false;
        for (const QString &what : goods)
          if (s[what] == last || s[what] > display(day)) s[what] = display(day);
        return true;
      },
      [=] { changeLent([=](Voucher &v) { v.header.set("HIKIAGE_DAY", day); }); }, {june(16), june(19)}};
}
Fact rentedFrom(const QStringList &rented, QDate day) {
  return {rented.join("と") + "を" + display(day) + "からレンタル",
      [=](Story &s) {
        if (!s["切替"].isEmpty()) return false;
        s["切替"] = display(day);
        for (const QString &what : rented) s["_" + what] = std::exchange(s[what], "");
        return true;
      },
      [=] { rentLent(day, rented); }, {june(16), june(19)}};
}
Fact staysADemo(const QStringList &goods) {
  return {"レンタル切替を取消",
      [=](Story &s) {
        if (std::exchange(s["切替"], "").isEmpty()) return false;
        for (const QString &what : goods)
          if (s[what].isEmpty()) s[what] = s.take("_" + what);
        return true;
      },
      [] {
        Voucher v;
        listen(v);
        v.open(openVoucher());
        saved(v, [&](Transaction &t) { deleteRental(t, v); });
      },
      {june(16), june(19)}};
}

QList<Law> ofALentDemo() {
  const QStringList goods{"椅子", "坂"};
  const Course begin{ordered(goods, {102, 171}, orderDemo, testDay), {testDay, "", [](qint64) {
                                                                        completeDemo(testDay);
                                                                        his().promised.clear();
                                                                      }}};
  QList<Fact> facts;
  for (const QDate day : {june(22), june(20), june(26), july(2)})
    facts << moved("椅子", day) << lentUntil(goods, day);
  for (Fact &f : facts) f.on = {june(16), june(19)};
  for (Fact &f : facts)
    if (f.name.contains("予定日"))
      f.tell = [tell = f.tell](Story &s) { return !s["椅子"].isEmpty() && tell(s); };
  facts << rentedFrom(goods, june(20)) << rentedFrom({"椅子"}, june(20)) << rentedFrom({"坂"}, july(1))
        << staysADemo(goods);
  return same(begin, facts, {{"切替", ""}, {"椅子", "2026/06/22"}, {"坂", "2026/06/22"}}, {"切替"}, 3);
}

// What runs already, and what its supplier is owed for it
Fact typedInLine(const QString &what, const QString &name, const QString &key, const QString &is,
    const QList<Step> &steps) {
  return {what + name + is, [=](Story &s) { return std::exchange(s[what + key], is) != is; },
      [=] { changeLine(what, steps); }, {june(16), june(25)}};
}
Fact inspectedAt(const QString &what, qint64 cost) {
  return {what + "を検収" + QString::number(cost),
      [=](Story &s) {
        return std::exchange(s[what + "の検収"], QString::number(cost) + s[what + "の期間"]).isEmpty();
      },
      [=] {
        const Row row = connection->row(
            "select NO_ID from KAIGAKE_URIAGE_MASTER where HON_CODE = :USER and HINMEI = :WHAT",
            {{"USER", user}, {"WHAT", what}});
        Inspection p(purchaseRow(row.integer("NO_ID")));
        p.set("M_GENKA2", cost);
        p.confirm();
        committed([&](Transaction &t) { saveInspections(t, {{p.result()}}); });
      },
      {june(16), june(25)}};
}

QList<Law> ofWhatHasCome() {
  const QStringList goods{"椅子", "坂"};
  const Course begin{ordered(goods, {102, 171}, orderRental, testDay), came(goods, testDay)};
  const auto start = [](int day) {
    const QString is = QString::number(day);
    Fact f = typedInLine("椅子", "の開始日を", "の開始", is, {type("レンタル開始日", typed(june(day)))});
    f.tell = [=, tell = f.tell](Story &s) {
      if (s["椅子の期間"] == periodSince(s["椅子の開始"])) s["椅子の期間"] = periodSince(is);
      return tell(s);
    };
    return f;
  };
  const auto figures = [](const QString &price, const QString &cost) {
    return typedInLine("椅子", "の単価と原価を", "の単価", price + "と" + cost,
        {type("単位", price.chopped(1)), type("単価", price), type("原価", cost)});
  };
  QList<Fact> facts{start(15), start(10), start(17), figures("6000", "3100"), figures("5000", "2500"),
      inspectedAt("椅子", 2900), inspectedAt("坂", 2000),
      typedInLine("椅子", "の期間を", "の期間", "半月", {press("半月")}),
      typedInLine("椅子", "の期間を", "の期間", "全月", {press("全月")}), ended("椅子", june(29), "請求無"),
      ended("椅子", june(29), "半月"), runsOn("椅子")};
  return same(
      begin, facts, {{"椅子の開始", "15"}, {"椅子の期間", "全月"}, {"椅子の単価", "6000と3100"}}, {"切替"});
}

// Somebody drives there, finds nobody, and says when he comes again.
void foundNobody(
    QDate again, const QString &actions = "1, 3, 35, 37", ActionResult::Code result = ActionResult::Absent) {
  DailyReport report(drawn(newNumber), 1, Clock::today());
  put(report.header, 0,
      {{"KAISI_TIME", QTime(9, 0)}, {"END_TIME", QTime(18, 0)}, {"KAISI_KIXYORI", 800},
          {"SYURIXYOU_KIXYORI", 900}});
  const Row visit = connection->row(
      "select first 1 NO_ID, NAME, YOTEI, YOTEI_COUDOU_CODE from NIXTUPOU_YOTEI"
      " where CODE = :USER and YOTEI_COUDOU_CODE in (" +
          actions + ") order by YOTEI_DAY, NO_ID desc",
      {{"USER", user}});
  put(report.lines, report.addLine(),
      {{"TAISXYOU_CODE", Target::User}, {"CODE", user}, {"NAME", visit["NAME"]},
          {"KOUDOU_CODE", visit["YOTEI_COUDOU_CODE"]}, {"YOTEI_NOID", visit["NO_ID"]}, {"KEXTUKA_T", result},
          {"YOTEI_COUDOU_CODE", visit["YOTEI_COUDOU_CODE"]}, {"YOTEI", visit["YOTEI"]},
          {"YOTEI_BUNRUI_F", ScheduleKind::Delivery}, {"YOTEI_DAY", again}, {"YOTEI__NAIYOU", "再訪"}});
  committed([&](Transaction &t) {
    t.tell = hear;
    report.write(t);
  });
}
Fact comesAgain(const QStringList &goods, QDate day) {
  Fact f;
  f.name = "不在、" + display(day) + "に再訪";
  f.on = {june(24)};
  f.tell = [=](Story &s) {
    const QString found = display(june(24));
    if (!s["_再訪"].isEmpty() || s[goods[0]] != found) return false;
    s["_再訪"] = s["_日報"] = display(day);
    for (const QString &what : goods)
      if (s[what] == found) s[what] = display(day);
    return true;
  };
  f.type = [=] { foundNobody(day); };
  return f;
}

// He corrects his report: he comes on that day, or has found somebody at home.
Fact reportCorrected(const QString &what, QDate day) {
  const bool wasHome = day == june(24);
  return {wasHome ? "日報を訂正、在宅" : "日報を訂正、再訪は" + display(day),
      [=](Story &s) {
        return !s["_再訪"].isEmpty() && s["_再訪"] == s[what] && becomes(s, "_日報", display(day)) &&
               becomes(s, what, display(day)) && !(s["_再訪"] = display(day)).isEmpty();
      },
      [=] {
        DailyReport report(connection->integer(
            "select max(NO_ID) from NIXTUPOU_MASTER where CODE = :USER", {{"USER", user}}));
        put(report.lines, 0,
            {{"KEXTUKA_T", wasHome ? 1 : qint64(ActionResult::Absent)},
                {"YOTEI_COUDOU_CODE", wasHome ? Value(0) : report.lines[0]["KOUDOU_CODE"]},
                {"YOTEI_DAY", wasHome ? Value() : day}});
        committed([&](Transaction &t) {
          t.tell = hear;
          report.write(t);
        });
      },
      {june(24), june(25)}};
}

// He puts it off in his own schedule.
Fact visitMoved(const QString &what, QDate day) {
  Fact f = reportCorrected(what, day);
  f.name = "再訪の予定を" + display(day);
  f.tell = [=](Story &s) {
    return !s["_再訪"].isEmpty() && s["_再訪"] == s[what] && s["_再訪"] != display(june(24)) &&
           becomes(s, what, display(day)) && !(s["_再訪"] = display(day)).isEmpty();
  };
  f.type = [=] {
    dmdata.dmTANTOU_SYAINCODE = connection->integer(
        "select max(SYAIN_CODE) from NIXTUPOU_YOTEI where CODE = :USER and NIXTUPOU_NO > 0",
        {{"USER", user}});
    hear(year::visit([] { show<TSUKE_MENTEFRM>(nullptr); },
        {choose(QString::number(user)), type("予定日", typed(day)), press("閉じる"), press("終了")})
             .join('\n'));
  };
  return f;
}

QList<Law> ofVisitsInVain() {
  const QStringList goods{"椅子"};
  const Course begin{ordered(goods, {102})};
  QList<Fact> facts{comesAgain(goods, june(29)), comesAgain(goods, july(3)), moved("椅子", june(29)),
      moved("椅子", july(3)), typedOnVoucher(goods, june(29)), typedOnVoucher(goods, july(3))};
  for (Fact &f : facts) f.on = {june(24), june(25)};
  facts[0].on = facts[1].on = {june(24)};
  const Story story{{"椅子", "2026/06/24"}};
  const QList<Law> all = same(begin, facts, story, goods);
  for (const QDate day : {june(24), june(29), july(3)}) facts << reportCorrected("椅子", day);
  for (const QDate day : {june(29), july(6)}) facts << visitMoved("椅子", day);
  QList<Law> corrected = same(begin, facts, story, goods, 3);
  facts.remove(4, 2);  // they have vouchers of other kinds
  corrected += same({ordered(goods, {301}, orderSale)}, facts, story, goods);
  for (Fact f : {endTyped(june(30)), endTyped(july(6))}) {
    f.on = {june(16), june(25)};
    facts << f;
  }
  corrected += same({ordered(goods, {102}, orderDemo)}, facts, story, goods);
  const QStringList both{"椅子", "坂"};
  facts = {comesAgain(both, june(29)), comesAgain(both, july(3)), moved("椅子", june(29)),
      moved("椅子", july(3)), moved("坂", june(26)), moved("坂", july(1)), endTyped(july(6))};
  for (int i = 2; i < facts.size(); ++i) facts[i].on = {june(24), june(25)};
  corrected += same(
      {ordered(both, {102, 171}, orderDemo)}, facts, {{"椅子", "2026/06/24"}, {"坂", "2026/06/24"}}, both);
  for (Law &l : corrected)
    l.seen = [](Outcome o) {  // who found somebody has been there
      std::erase_if(o, [](const auto &row) { return row.first.startsWith("訪問"); });
      return o;
    };
  return all + corrected;
}

// He moves, or wants it brought to somebody else: whoever drives there has to know.
QList<Law> ofAddresses() {
  const QStringList goods{"椅子"};
  const auto movesTo = [](const QString &place) {
    return Fact{place + "へ転居",
        [=](Story &s) {
          if (s["届け先"] == s["住所"]) s["届け先"] = place;
          return becomes(s, "住所", place);
        },
        [=] {
          Record card("HON_MASTER");
          card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}});
          card.set("ADDRESS", place);
          his().place = place;
          committed([&](Transaction &t) {
            t.tell = hear;
            saveCard(t, card);
          });
        }};
  };
  const auto broughtTo = [](const QString &place) {
    return Fact{"配送先を" + place, [=](Story &s) { return becomes(s, "届け先", place); },
        [=] {
          his().place = place;
          change([=](Voucher &v) { v.header.set("HAISOU_ADRESS", place); });
        }};
  };
  const Course begin{{testDay, "住所は松本市1",
                         [=](qint64) {
                           movesTo("松本市1").type();
                           his().known = "松本市1";
                         }},
      ordered(goods, {102})};
  QList<Fact> facts{movesTo("塩尻市2"), movesTo("松本市1"), broughtTo("塩尻市2"), broughtTo("松本市1"),
      moved("椅子", june(29)), typedOnVoucher(goods, june(29)), moved("椅子", july(3))};
  for (Fact &f : facts) f.on = {june(16), june(24), june(25)};
  for (int i = 4; i < facts.size(); ++i) facts[i].on = {june(16), june(24)};
  return same(begin, facts, {{"椅子", "2026/06/24"}, {"住所", "松本市1"}, {"届け先", "松本市1"}}, goods, 2);
}

// It ended in May for good. The family keeps it after all, or doesn't.
QList<Law> ofGoodsThatStay() {
  const QStringList goods{"椅子"};
  const Course begin{ordered(goods, {102}),
      {testDay, "柵は5/31に終了、引上は6/22", [](qint64) {
         run("update DEN_SUB set END_F = :ENDED, RENTARU_SYURIXYOU_DAY = '2026-05-31',"
             " HIKIAGE_DAY = '2026-06-22', HIKI_TAN_F = 1, HIKIAGE_TIME = 'AM'"
             " where HON_CODE = :USER and HINMEI = '柵'",
             {{"ENDED", LineEnd::Ended}, {"USER", user}});
         committed([](Transaction &t) {
           requestPickups(t, {t.integer("select NO_ID from DEN_SUB where HON_CODE = :USER and HINMEI = '柵'",
                                 {{"USER", user}})});
         });
       }}};
  QList<Fact> facts{
      {"柵の引上取消",
          [](Story &s) {
            return !s["柵"].isEmpty() && !(s["取消前"] = std::exchange(s["柵"], "")).isEmpty();
          },
          [] {
            const qint64 pickup = connection->integer(
                "select NO_ID from HIKIAGE_MATI where HON_CODE = :USER and HINMEI = '柵'", {{"USER", user}});
            committed([&](Transaction &t) {
              t.tell = hear;
              callOffPickup(t, pickup);
            });
          }},
      {"柵を引上待ちに戻す",
          [](Story &s) { return s["柵"].isEmpty() && !(s["柵"] = s.take("取消前")).isEmpty(); },
          [] {
            const qint64 line = connection->integer(
                "select NO_ID from DEN_SUB where HON_CODE = :USER and HINMEI = '柵'", {{"USER", user}});
            committed([&](Transaction &t) { takePickupBack(t, line); });
          }},
      moved("椅子", june(22))};
  for (const QDate day : {june(22), june(29)}) {
    Fact f = fetchedOn("柵", day);
    f.tell = [tell = f.tell](Story &s) { return !s["柵"].isEmpty() && tell(s); };
    facts << f;
  }
  for (Fact &f : facts) f.on = {june(16), june(18)};
  return same(begin, facts, {{"椅子", "2026/06/24"}, {"柵", "2026/06/22"}}, goods, 3);
}

// What is ordered from whom, and more or less of it
void decideAnew(const QString &what, const Parameters &how) {
  VoucherOrder order(openVoucher());
  const int i = order.lines.find("HINMEI", what);
  put(order.lines, i, how);
  order.confirm(i);
  if (order.lines[i].integer("H_F") == Ordering::Ordered)
    his().promised[what] = order.lines[i].day("NYUKA_YO_DAY");
  else
    his().promised.remove(what);
  committed([&](Transaction &t) { order.write(t, true); });
}

void orderFromSupplier(const QString &what) {  // for the day on which it is needed
  VoucherOrder order(openVoucher());
  const Row line = order.lines[order.lines.find("HINMEI", what)];
  decideAnew(what, {{"H_F", Ordering::Ordered}, {"HAISOU_F", Shipping::FromSupplier},
                       {"NYUKA_YO_DAY", order.neededOn(line)}});
}

void visitVoucher(const QList<Step> &steps) {
  dmdata.dmDEN_NO = openVoucher();
  hear(year::visit([] { show<Trenhenfrm2>(nullptr); }, steps + QList<Step>{press("印刷・終了")}).join('\n'));
}

QList<Law> ofOrders() {
  const QStringList goods{"椅子", "坂"};
  const Course begin{ordered(goods, {102, 171})};
  QList<Fact> facts{
      moved("椅子", june(29)),
      moved("椅子", july(3)),
      typedOnVoucher(goods, june(29)),
      typedOnVoucher(goods, june(20)),
      moved("椅子", june(24)),
      typedOnVoucher(goods, june(24)),
      {"坂は発注無し",
          [](Story &s) { return !s["坂"].isEmpty() && std::exchange(s["坂の発注"], "無") != "無"; },
          [] {
            decideAnew("坂", {{"H_F", Ordering::NotOrdered}});
          }},
      {"坂はやはり発注", [](Story &s) { return s["坂の発注"] == "無" && s.remove("坂の発注"); },
          [] { orderFromSupplier("坂"); }},
      {"椅子は店舗に6/19入荷", [](Story &s) { return std::exchange(s["椅子の発注"], "店舗") != "店舗"; },
          [] {
            decideAnew("椅子", {{"HAISOU_F", Shipping::ToShop}, {"NYUKA_YO_DAY", june(19)}});
          }},
      {"杖を追加", [](Story &s) { return std::exchange(s["杖"], qMin(s["椅子"], s["坂"])).isEmpty(); },
          [=] {
            visitVoucher({press("商品追加"), choose("歩行器貸与"), choose("四輪歩行車"), press("閉じる")});
            run("update DEN_SUB set HINMEI = '杖' where HINMEI = '四輪歩行車' and HON_CODE = :USER",
                {{"USER", user}});
            run("update HAXTUTIXYU_T set HINMEI = '杖' where HINMEI = '四輪歩行車' and DEN_NO in (select "
                "DEN_NO from DEN_MAIN where HON_CODE = :USER)",
                {{"USER", user}});
            orderFromSupplier("杖");
          }},
      {"杖を取消", [](Story &s) { return !std::exchange(s["杖"], "").isEmpty(); },
          [=] {
            visitVoucher({mark("杖"), press("商品取消")});
          }},
  };
  for (Fact &f : facts) f.on = {june(16), june(18)};
  return same(begin, facts, {{"椅子", "2026/06/24"}, {"坂", "2026/06/24"}}, goods);
}

QList<Law> ofASale() {
  const QStringList goods{"椅子", "便座"};
  const Course begin{ordered(goods, {301, 313}, orderSale)};
  QList<Fact> facts;
  for (const QDate day : {june(24), june(29), july(3)}) {
    Fact f = typedOnVoucher(goods, day);
    f.type = [=] { changeSale([=](Voucher &v) { v.header.set("NOUHIN_DAY", day); }); };
    facts << moved("椅子", day) << f;
  }
  for (const QDate day : {june(30), july(10)})
    facts << Fact{"集金日を" + display(day),
        [=](Story &s) { return std::exchange(s["集金"], display(day)) != display(day); },
        [=] { changeSale([=](Voucher &v) { v.header.set("SYUKIN_DAY", day); }); }};
  for (Fact &f : facts) f.on = {june(16), june(25)};
  return same(begin, facts, {{"椅子", "2026/06/24"}, {"便座", "2026/06/24"}}, goods);
}

// Works end as long after their first item as was planned, or with an item that is put off further.
QList<Law> ofWorks() {
  const QStringList items{"手すり", "床"};
  const auto endOf = [](const Story &s) {
    const QDate a = dayIn(s, "手すり"), b = dayIn(s, "床");
    return qMax(qMax(a, b), qMin(a, b).addDays(s["日数"].toInt()));
  };
  QList<Fact> facts;
  for (const QDate day : {june(24), june(25), june(29)}) {
    Fact f = typedOnVoucher(items, day);
    f.name = "施工開始日を" + display(day);
    f.type = [=] { changeWorks([=](Voucher &v) { v.header.set("KOUJI_DAY1", day); }); };
    facts << moved("手すり", day) << moved("床", day) << f;
  }
  for (const QDate day : {june(26), june(30)})
    facts << Fact{"施工終了日を" + display(day),
        [=](Story &s) {
          if (endOf(s) == day || dayIn(s, "手すり") > day || dayIn(s, "床") > day) return false;
          s["日数"] = QString::number(qMin(dayIn(s, "手すり"), dayIn(s, "床")).daysTo(day));
          return true;
        },
        [=] { changeWorks([=](Voucher &v) { v.header.set("KOUJI_DAY2", day); }); }};
  for (Fact &f : facts) f.on = {june(16)};
  return same({ordered(items, {412, 412}, orderWorks)}, facts,
      {{"手すり", "2026/06/24"}, {"床", "2026/06/24"}, {"日数", "2"}}, {"切替"}, 3);
}

// The first has come, and the rest waits on a voucher of its own.
QList<Law> ofTheRest() {
  const Course begin{ordered({"椅子", "坂"}, {102, 171}),
      {testDay, "坂は7/3", [](qint64) { move("坂", july(3)); }}, came({"椅子"}, june(24))};
  const QStringList goods{"坂"};
  QList<Fact> facts;
  for (const QDate day : {june(29), july(3), july(6)})
    facts << moved("坂", day) << typedOnVoucher(goods, day);
  facts << typedInLine("椅子", "の開始日を", "の開始", "22", {type("レンタル開始日", typed(june(22)))})
        << ended("椅子", june(29), "請求無") << periodChosen(goods, Period::Half);
  for (Fact &f : facts) f.on = {june(25), june(28)};
  return same(begin, facts, {{"坂", "2026/07/03"}}, goods);
}

QList<Law> ofCallingOff() {
  const QStringList goods{"椅子"};
  const Course begin{ordered(goods, {102})};
  QList<Fact> facts;
  for (const QDate day : {june(24), june(29), july(3)})
    facts << moved("椅子", day) << typedOnVoucher(goods, day)
          << Fact{"取消して" + display(day) + "に発注",
                 [=](Story &s) {
                   s["椅子"] = display(day);
                   return true;
                 },
                 [=] {
                   Voucher v;
                   listen(v);
                   v.open(openVoucher());
                   saved(v, [&](Transaction &t) { deleteRental(t, v); });
                   orderRental(goods, {102}, day);
                 }};
  for (Fact &f : facts) f.on = {june(16), june(20)};
  return same(begin, facts, {{"椅子", "2026/06/24"}}, goods);
}

// He is in hospital when it comes, or comes back before.
QList<Law> ofStays() {
  const QStringList goods{"椅子"};
  const Course begin{ordered(goods, {102})};
  const auto away = [](int day, qint64 period) {
    return Fact{QString("6/%1から入院（%2）").arg(day).arg(period),
        [=](Story &s) {
          s["入院"] = QString::number(day);
          s["入院の期間"] = QString::number(period);
          s.remove("退院");
          return true;
        },
        [=] {
          decideAll(
              {.what = Decision::Suspend, .day = june(day), .period = period, .days = day, .reason = "入院"});
        }};
  };
  const auto back = [](int day) {
    return Fact{QString("6/%1に退院").arg(day),
        [=](Story &s) {
          s["退院"] = QString::number(day);
          return s.contains("入院") && s["入院"].toInt() <= day;
        },
        [=] { decideAll({.what = Decision::Resume, .day = june(day), .days = 20}); }};
  };
  QList<Fact> facts{away(20, Period::Full), away(20, Period::Half), away(18, Period::Half), back(22),
      back(27), moved("椅子", june(29)), moved("椅子", july(3)), moved("椅子", june(19)),
      typedOnVoucher(goods, june(29))};
  for (Fact &f : facts) f.on = {june(18), june(28)};
  return same(begin, facts, {{"椅子", "2026/06/24"}}, goods);
}

QList<Law> ofTwinPickups() {
  const QStringList goods{"椅子"};
  const Course begin{
      {testDay, "柵とマットは同じ商品",
          [](qint64) {
            run("update DEN_SUB set SYOHIN_CODE = 131 where HON_CODE = :USER and HINMEI = 'マット'",
                {{"USER", user}});
          }},
      ordered(goods, {102})};
  QList<Fact> facts{ended("柵", june(24), "全月"), ended("マット", june(24), "全月"),
      fetchedOn("柵", june(29)), fetchedOn("マット", june(29)), fetchedOn("柵", june(24))};
  for (Fact &f : facts) f.on = {june(16)};
  return same(begin, facts, {{"椅子", "2026/06/24"}}, goods, 3);
}

// Two vouchers of one user, whose goods come together or apart; some completions are typed late.
QList<Law> ofTwoVouchers() {
  const Course begin{ordered({"椅子"}, {102}), ordered({"坂"}, {171})};
  const QStringList goods{"椅子", "坂"};
  const auto its = [](const QString &what, Fact f) {
    f.name = what + "の" + f.name;
    f.type = [=, type = f.type] {
      named = what;
      type();
      named.clear();
    };
    return f;
  };
  QList<Fact> facts;
  for (const QDate day : {june(24), june(29), july(3)})
    facts << moved("椅子", day) << moved("坂", day) << its("椅子", typedOnVoucher({"椅子"}, day))
          << its("坂", typedOnVoucher({"坂"}, day));
  for (const QString &what : goods)
    facts << Fact{
        what + "の完了は2日後に入力", [=](Story &s) { return becomes(s, "_遅れ" + what, "2"); }, [] {}};
  for (Fact &f : facts) f.on = {june(16), june(25)};
  return same(begin, facts, {{"椅子", "2026/06/24"}, {"坂", "2026/06/24"}}, goods, 2, {{"椅子"}, {"坂"}});
}

QList<Law> ofANewUser() {
  const QStringList goods{"椅子", "坂"};
  const Course begin{
      {testDay, "初めての利用者", [](qint64) { forgetRentals(); }}, ordered(goods, {102, 171})};
  QList<Fact> facts;
  for (const QDate day : {june(24), june(29), july(3)})
    facts << moved("椅子", day) << typedOnVoucher(goods, day);
  facts << moved("坂", june(20)) << startTyped(goods, june(27)) << startTyped(goods, june(24));
  for (Fact &f : facts) f.on = {june(16), june(25)};
  return same(begin, facts, {{"椅子", "2026/06/24"}, {"坂", "2026/06/24"}}, goods);
}

// Their supplier fetches them himself, on the day that he was told last.
QList<Law> ofSuppliersWhoFetch() {
  const QStringList goods{"椅子"};
  const Course begin{ordered(goods, {102})};
  const auto asks = [](const QString &what, QDate day) {
    Fact f = ended(what, day, "全月");
    f.name = what + "の引上を仕入先に依頼 " + display(day);
    f.tell = [what, tell = f.tell](
                 Story &s) { return std::exchange(s[what + "の引上"], "仕入先") != "当社" && tell(s); };
    f.type = [=] {
      changeLine(what, end(day, "全月", "仕入先へ引上依頼"));
      if (!his().promised.value(what).isValid()) his().promised[what] = day;  // on a sheet
    };
    return f;
  };
  const auto fetches = [](const QString &what, QDate day) {
    Fact f = ended(what, day, "全月");
    f.name = what + "を当社が引上 " + display(day);
    f.tell = [what, tell = f.tell](
                 Story &s) { return std::exchange(s[what + "の引上"], "当社") != "当社" && tell(s); };
    return f;
  };
  QList<Fact> facts{asks("柵", june(24)), asks("柵", june(29)), fetches("柵", june(24)),
      fetches("柵", june(29)), runsOn("柵"), fetchedOn("柵", june(24)), fetchedOn("柵", june(29)),
      fetchedOn("柵", july(3))};
  for (Fact &f : facts) f.on = {june(16), june(20)};
  return same(begin, facts, {{"椅子", "2026/06/24"}}, goods);
}

QList<Law> ofTheDayItself() {
  const QStringList goods{"椅子", "坂"};
  const Course begin{ordered(goods, {102, 171})};
  QList<Fact> facts;
  for (const QDate day : {june(24), june(22), june(29), july(3)})
    facts << moved("椅子", day) << typedOnVoucher(goods, day);
  for (Fact &f : facts) f.on = {june(16), june(22), june(24)};
  return same(begin, facts, {{"椅子", "2026/06/24"}, {"坂", "2026/06/24"}}, goods);
}

QList<Law> ofLateCompletions() {
  const QStringList goods{"椅子", "坂"};
  const Course begin{ordered(goods, {102, 171})};
  QList<Fact> facts{{"完了日は入力した日のまま", [](Story &s) { return becomes(s, "_今日のまま", "はい"); },
      [] {}, {june(16)}}};
  for (const int days : {2, 7})
    facts << Fact{QString("完了は%1日後に入力").arg(days),
        [=](Story &s) { return becomes(s, "_遅れ椅子", QString::number(days)); }, [] {}, {june(16)}};
  for (const QDate day : {june(29), july(3)}) facts << moved("椅子", day) << typedOnVoucher(goods, day);
  facts << startTyped(goods, june(27)) << startTyped(goods, july(1)) << periodChosen(goods, Period::Half);
  for (Fact &f : facts) f.on = {june(16)};
  return same(begin, facts, {{"椅子", "2026/06/24"}, {"坂", "2026/06/24"}}, goods, 3);
}

// What a dispatcher types in a week
QList<Law> ofAWeek() {
  const QStringList goods{"椅子", "坂"};
  const Course begin{ordered(goods, {102, 171})};
  QList<Fact> facts{moved("椅子", june(22)), typedOnVoucher(goods, june(22)), moved("坂", june(29)),
      typedOnVoucher(goods, june(29))};
  for (const QString when : {"AM", "PM"}) {
    facts << Fact{"伝票の時間を" + when,  // of what comes when the voucher says
        [=](Story &s) {
          const QString before = std::exchange(s["_時間"], when);
          for (const QString &what : goods)
            if (s[what + "の時間"] == before) s[what + "の時間"] = when;
          return before != when;
        },
        [=] { change([=](Voucher &v) { v.header.set("NOHIN_TIME", when); }); }};
    facts << Fact{"椅子の時間を" + when,
        [=](Story &s) {
          s["_時間"] = when;
          return becomes(s, "椅子の時間", when);
        },
        [=] { move("椅子", "時間", when); }};
  }
  for (const int count : {1, 2})
    facts << Fact{QString("椅子は%1台").arg(count),
        [=](Story &s) { return becomes(s, "椅子の数量", QString::number(count)); },
        [=] {
          change([=](Voucher &v) {
            const int i = v.lines.find("HINMEI", "椅子");
            v.lines.set(i, "M_SURIXYOU", count);
            MEISAI_KEISAN(v.lines, i, v.header.integer("HOKEN_RITU"));
          });
        }};
  for (const int driver : {0, 1})
    facts << Fact{driver ? "担当を交代" : "担当は元のまま",
        [=](Story &s) { return becomes(s, "担当", QString::number(driver)); },
        [=] { change([=](Voucher &v) { v.header.set("SYAINCODE", user + driver * 1000000); }); }};
  for (Fact &f : facts) f.on = {june(16), june(22)};  // one day is today
  return same(begin, facts,
      {{"椅子", "2026/06/24"}, {"坂", "2026/06/24"}, {"椅子の時間", "AM"}, {"坂の時間", "AM"},
          {"_時間", "AM"}, {"椅子の数量", "1"}, {"担当", "0"}},
      goods);
}

// What is agreed for one of the ordered things is typed in its own dialog, and in the schedule when it comes
// in.
QList<Law> ofOneLine() {
  const QStringList goods{"椅子", "坂"};
  const Course begin{ordered(goods, {102, 171})};
  const auto inItsDialog = [](const QList<Step> &steps) {
    visitVoucher(QList<Step>{choose("椅子")} + steps + QList<Step>{press("閉じる")});
  };
  const auto agreed = [=](const QString &name, const QString &is, const QList<Step> &steps) {
    return Fact{"椅子の" + name + "は" + is, [=](Story &s) { return becomes(s, "椅子の" + name, is); },
        [=] { inItsDialog(steps); }};
  };
  const auto figures = [=](const QString &price, const QString &cost) {
    return agreed("単価", price + "と" + cost,
        {type("単位", price.chopped(1)), type("単価", price), type("原価", cost)});
  };
  const auto startsOn = [=](QDate day) {
    return Fact{"椅子だけ開始日を" + display(day),
        [=](Story &s) {
          if (startOf(s, "椅子") == display(day) || display(day) < s["椅子"]) return false;
          s["椅子の約束"] = display(day) > s["椅子"] ? display(day) : "";
          return true;
        },
        [=] { inItsDialog({type("レンタル開始日", typed(day))}); }};
  };
  const Fact arrives{"予定表で椅子は店舗に6/19入荷",
      [](Story &s) { return becomes(s, "椅子の発注", "店舗"); },
      [] {
        inSchedule("椅子", {pressInCell("椅子", "伝票番号"), type("入荷予定日", typed(june(19))),
                               press("店舗"), press("印刷終了"), press("閉じる")});
        his().promised["椅子"] = june(19);
      }};
  QList<Fact> facts{startsOn(june(24)), startsOn(june(27)), startsOn(july(1)), figures("6000", "3100"),
      figures("5000", "2500"), agreed("費用", "自己負担", {pickIn("費用区分", "自己負担")}),
      agreed("費用", "介護保険", {pickIn("費用区分", "介護保険")}), arrives, moved("椅子", june(29)),
      moved("椅子", july(3)), typedOnVoucher(goods, june(29)), typedOnVoucher(goods, july(3))};
  for (Fact &f : facts) f.on = {june(16), june(18)};
  return same(begin, facts,
      {{"椅子", "2026/06/24"}, {"坂", "2026/06/24"}, {"椅子の単価", "6000と3100"},
          {"椅子の費用", "介護保険"}},
      goods);
}

// It is taken off by mistake, and added again.
QList<Law> ofALineAnew() {
  const QStringList goods{"椅子", "坂"};
  const Course begin{ordered(goods, {102, 171})};
  QList<Fact> facts{{"椅子を取消して再度追加", [](Story &) { return true; },
      [] {
        visitVoucher({mark("椅子"), press("商品取消"), press("商品追加"), choose("車いす貸与"),
            choose("KW-120"), press("閉じる")});
        for (const QString table : {"DEN_SUB", "HAXTUTIXYU_T"})
          run("update " + table +
                  " set HINMEI = '椅子' where HINMEI = '自走式車いす 軽量型' and DEN_NO = :NO",
              {{"NO", openVoucher()}});
        orderFromSupplier("椅子");
      }}};
  for (const QDate day : {june(24), june(22), june(29), july(3)})
    facts << moved("椅子", day) << typedOnVoucher(goods, day);
  facts << moved("坂", june(29)) << moved("坂", july(3));
  for (Fact &f : facts) f.on = {june(16), june(20)};
  return same(begin, facts, {{"椅子", "2026/06/24"}, {"坂", "2026/06/24"}}, goods);
}

// At what time it is fetched, said with its end or in the schedule
QList<Law> ofPickupTimes() {
  const QStringList goods{"椅子"};
  const Course begin{ordered(goods, {102})};
  QList<Fact> facts{
      runsOn("柵"), fetchedOn("柵", june(29)), fetchedOn("柵", july(3)), moved("椅子", june(29))};
  for (const QString when : {"AM", "PM"}) {
    for (const QString what : {"柵", "マット"}) {
      Fact f = ended(what, june(24), "全月");
      f.name += when;
      f.tell = [=, tell = f.tell](Story &s) {
        s[what + "の時間"] = when;
        return tell(s);
      };
      f.type = [=] { changeLine(what, end(june(24), "全月", "当社が引上", when)); };
      facts << f
            << Fact{what + "の引上時間を" + when,
                   [=](Story &s) { return s.contains(what) && becomes(s, what + "の時間", when); },
                   [=] { move(what, "時間", when); }};
    }
  }
  facts[0].tell = [tell = facts[0].tell](Story &s) {
    s.remove("柵の時間");
    return tell(s);
  };
  for (Fact &f : facts) f.on = {june(16), june(20)};
  return same(begin, facts, {{"椅子", "2026/06/24"}}, goods);
}

// One of three things is refused at the door.
QList<Law> ofARefusal() {
  const QStringList goods{"椅子", "坂"};
  const Course begin{ordered({"椅子", "坂", "杖"}, {102, 171, 181})};
  QList<Fact> facts{{"杖は受取拒否", [](Story &s) { return !std::exchange(s["杖"], "").isEmpty(); },
                        [] {
                          visitVoucher({mark("杖"), press("商品取消")});
                        }},
      moved("椅子", june(29)), moved("坂", july(3)), typedOnVoucher(goods, june(29)),
      typedOnVoucher(goods, july(3)), moved("坂", june(24))};
  for (Fact &f : facts) f.on = {june(22), june(24), june(25)};
  return same(begin, facts, {{"椅子", "2026/06/24"}, {"坂", "2026/06/24"}, {"杖", "2026/06/24"}}, goods);
}

// It is completed for the wrong day, and somebody corrects since when it is rented.
QList<Law> ofAWrongDay() {
  const Course begin{ordered({"椅子"}, {102}, orderRental, june(30))};
  QList<Fact> facts;
  for (const QDate day : {june(29), june(30), july(1)}) {
    facts << Fact{display(day) + "に届いた",
        [=](Story &s) { return s["椅子の開始"].isEmpty() && !(s["椅子の開始"] = display(day)).isEmpty(); },
        [=] {
          his().story["椅子"] = display(day);
          change([=](Voucher &v) { v.header.set("NOUHIN_DAY", day); });
          complete(july(1));
          his().promised.clear();
        }};
    facts << Fact{"椅子の開始日を" + display(day),
        [=](Story &s) { return !s["椅子の開始"].isEmpty() && becomes(s, "椅子の開始", display(day)); },
        [=] {
          dmdata.dmHON_CODE = user;
          year::visit([] { show<Trentarugensyohinfrm>(nullptr); },
              {choose("椅子"), type("レンタル開始日", typed(day)), press("全月"), press("閉じる"),
                  press("閉じる")});
        }};
  }
  for (Fact &f : facts) f.on = {july(1)};
  QList<Law> all = same(begin, facts, {{"椅子の開始", ""}}, {"切替"}, 3);
  for (Law &l : all)
    l.seen = [](const Outcome &o) {  // whatever the papers of its delivery say
      Outcome money;
      for (const auto &[row, values] : o)
        if (row.startsWith("請求") || row.startsWith("月"))
          money[row] = values;
        else if (row.startsWith("仕入"))
          money[row.section(' ', 0, 4)] = values;
      return money;
    };
  return all;
}

// It was the wrong thing, and is exchanged on the next day.
QList<Law> ofTheWrongThing() {
  const Course begin{ordered({"椅子"}, {102}), came({"椅子"}, june(24))};
  const auto bringsOther = [](int day) {
    return Fact{QString("6/%1に車が届いた").arg(day),
        [=](Story &s) { return becomes(s, "車", QString::number(day)); },
        [=] {
          orderRental({"車"}, {103}, Clock::today());
          const Story story = his().story;
          his().story["車"] = display(june(day));
          change([=](Voucher &v) { v.header.set("NOUHIN_DAY", june(day)); });
          complete(june(day));
          his().story = story;
          his().promised.clear();
        }};
  };
  QList<Fact> facts{bringsOther(25), ended("椅子", june(25), "請求無"), ended("椅子", june(25), "全月"),
      ended("椅子", june(26), "請求無"), runsOn("椅子")};
  for (Fact &f : facts) f.on = {june(25)};
  facts[0].on << july(1);
  facts[0].tell = [tell = facts[0].tell](Story &s) { return s["車"].isEmpty() && tell(s); };
  return same(begin, facts, {{"車", ""}, {"椅子の期間", "全月"}}, {"切替"}, 3);
}

// A pickup is recorded for the wrong day, or too early.
QList<Law> ofWrongPickups() {
  const Course begin{ordered({"椅子"}, {102}),
      {testDay, "柵は6/22に終了", [](qint64) { changeLine("柵", end(june(22), "全月")); }}};
  QList<Fact> facts;
  for (const int day : {22, 23, 24})
    facts << Fact{QString("柵は6/%1に引上済").arg(day),
        [=](Story &s) {
          if (!s["柵の引上日"].isEmpty()) return false;
          s["柵の引上日"] = QString::number(day);
          return true;
        },
        [=] {
          const Row p = connection->row(
              "select NO_ID from HIKIAGE_MATI where HON_CODE = :USER and HINMEI = '柵'", {{"USER", user}});
          committed([&](Transaction &t) {
            completePickup(t, p.integer("NO_ID"), {june(day), Clock::today(), "手塚 誠一", 1});
          });
        }};
  facts << Fact{"柵の引上完了取消",
      [](Story &s) {
        if (s["柵の引上日"].isEmpty()) return false;
        s["柵の引上日"] = "";
        return true;
      },
      [] {
        const Row l = connection->row(
            "select NO_ID from DEN_SUB where HON_CODE = :USER and HINMEI = '柵'", {{"USER", user}});
        committed([&](Transaction &t) { takePickupBack(t, l.integer("NO_ID")); });
      }};
  Fact moves = fetchedOn("柵", june(26));
  moves.tell = [](Story &s) { return s["柵の引上日"].isEmpty() && becomes(s, "柵", "2026/06/26"); };
  facts << moves;
  for (Fact &f : facts) f.on = {june(24), june(25)};
  return same(begin, facts, {{"柵の引上日", ""}, {"柵", "2026/06/22"}}, {"切替"}, 3);
}

// Doors: each fact with all that takes it

struct Kind {
  QString name;
  void (*order)(const QStringList &, const QList<qint64> &, QDate);
  void (*change)(const std::function<void(Voucher &)> &);
  void (*complete)(QDate);
  qint64 product;
  QString day = "NOUHIN_DAY", time = "NOHIN_TIME";
};
const QList<Kind> kinds{{"レンタル", orderRental, change, complete, 102},
    {"デモ", orderDemo, changeDemo, completeDemo, 102}, {"販売", orderSale, changeSale, completeSale, 301},
    {"工事", orderWorks, changeWorks, completeWorks, 412, "KOUJI_DAY1", "KOUKI_TIME1"}};

struct Door {
  QString name;
  QDate on;
  std::function<void()> type;
};
QList<Law> atDoors(const Course &begin, const Story &end, const QStringList &goods, const QList<Door> &doors,
    const QString &besides, const QList<QStringList> &vouchers = {}) {
  QList<Course> all;
  for (const Door &d : doors) {
    const Fact f{d.name, {}, d.type};
    all << typed(begin, {{&f, d.on}}, end, goods, vouchers);
  }
  return atEachDoor(all, [besides = QRegularExpression(besides)](Outcome o) {
    std::erase_if(o, [&](const auto &row) { return row.first.contains(besides); });
    return o;
  });
}

// In the schedule of his own visits
void moveVisit(QDate from, QDate to) {
  dmdata.dmTANTOU_SYAINCODE = user;
  hear(year::visit([] { show<TSUKE_MENTEFRM>(nullptr); },
      {choose(display(from)), type("予定日", typed(to)), press("閉じる"), press("終了")})
           .join('\n'));
}

// A completion plans what follows, in the morning or when all has come.
const QString byCompletion = "^(デモ終了|便 椅子 引上 |訪問 .*集金)";
// What was fetched was planned for the day on which nobody was there.
const QString plannedFor = "^(行|便 柵 引上済) ";

QList<Law> ofDoors(const Kind &k) {
  const QDate due = june(24), before = june(20), eve = june(23);
  const Course begin{ordered({"椅子"}, {k.product}, k.order)};
  const auto onVoucher = [=](const QString &column, const Value &is) {
    return [=] { k.change([=](Voucher &v) { v.header.set(column, is); }); };
  };
  // Its papers need the completion, so it is completed in the morning.
  const auto afterwards = [=](Door d) {
    d.name = "完了後に" + d.name;
    d.type = [=, type = d.type] {
      k.complete(Clock::today());
      type();
    };
    return d;
  };
  Story end{{"椅子", display(due)}};
  const Door inSchedule{"予定表で時間をPM", due, [] { move("椅子", "時間", "PM"); }},
      onItsVoucher{"伝票で時間をPM", due, onVoucher(k.time, "PM")};
  QList<Law> all;
  if (k.order == orderWorks) {  // they take three days
    end["_遅れ椅子"] = "2";
    all = atDoors(begin, end, {"椅子"}, {inSchedule, onItsVoucher}, byCompletion);
  } else
    all = atDoors(begin, end, {"椅子"}, {inSchedule, onItsVoucher, afterwards(inSchedule)}, byCompletion) +
          atDoors(begin, end, {"椅子"},
              {{"当日に完了", due, [] {}}, {"当日の朝に完了", due, [=] { k.complete(due); }},
                  {"前日に完了", eve, [=] { k.complete(eve); }}},
              byCompletion);
  for (const QDate day : {june(29), july(3)}) {
    end["椅子"] = display(day);
    const auto later = [=](QDate on) {
      return QList<Door>{{"予定表で" + display(day), on, [=] { move("椅子", day); }},
          {"伝票で" + display(day), on, onVoucher(k.day, day)},
          {"自分の予定で" + display(day), on, [=] { moveVisit(due, day); }}};
    };
    const QList<Door> onTheDay = later(due);
    const Door report{"日報で" + display(day), due, [=] { foundNobody(day); }};
    all += atDoors(begin, end, {"椅子"}, later(before), byCompletion) +
           atDoors(begin, end, {"椅子"},
               onTheDay +
                   QList<Door>{report, afterwards(onTheDay[0]), afterwards(onTheDay[2]), afterwards(report)},
               byCompletion);
  }
  return all;
}

// A discount goes with the goods for which it is given.
QList<Law> ofADiscount() {
  const QDate due = june(24), known = june(20);
  const Course begin{
      ordered({"椅子"}, {102}), {testDay, "値引", [](qint64) {
                                   change([](Voucher &v) {
                                     addGoods(v, {"値引"}, {491});
                                     const int i = int(v.lines.size()) - 1;
                                     put(v.lines, i,
                                         {{"NEBIKI_F", LineKind::Discount}, {"M_TANKA", -500}, {"M_GENKA", 0},
                                             {"STANI", 0}, {"HIYOU_F", CostClass::SelfPay}});
                                     MEISAI_KEISAN(v.lines, i, 0);
                                   });
                                 }}};
  QList<Law> all;
  for (const QDate day : {june(29), july(3)})
    all += atDoors(begin, {{"椅子", display(day)}}, {"椅子"},
        {{"伝票で" + display(day), known,
             [=] { change([=](Voucher &v) { v.header.set("NOUHIN_DAY", day); }); }},
            {"予定表で" + display(day), known, [=] { move("椅子", day); }},
            {"自分の予定で" + display(day), known, [=] { moveVisit(due, day); }},
            {"日報で" + display(day), due, [=] { foundNobody(day); }}},
        byCompletion);
  return all;
}

// He moves, or wants none of it.
QList<Law> ofDoorsOfOthers(const Kind &k) {
  const QDate known = june(20), eve = june(23);
  const Course begin{ordered({"椅子"}, {k.product}, k.order)};
  const auto onCard = [](const QString &column, const QString &is) {
    return [=] {
      Record card("HON_MASTER");
      card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}});
      card.set(column, is);
      committed([&](Transaction &t) {
        t.tell = hear;
        saveCard(t, card);
      });
    };
  };
  const auto moves = onCard("ADDRESS", "塩尻市2");
  const auto isMoved = [=] { k.change([](Voucher &v) { v.header.set("HAISOU_ADRESS", "塩尻市2"); }); };
  QList<Law> all = atDoors(begin, {{"椅子", display(june(24))}}, {"椅子"},
      {{"伝票で塩尻市2へ", known, isMoved}, {"台帳で塩尻市2へ", known, moves},
          {"前日に完了し、台帳で塩尻市2へ", eve,
              [=] {
                k.complete(eve);
                moves();
              }}},
      byCompletion);
  all += atDoors(begin, {{"椅子", display(june(24))}}, {"椅子"},
      {{"伝票で電話番号を変更", known,
           [=] { k.change([](Voucher &v) { v.header.set("HAISOU_TEL", "0263990000"); }); }},
          {"台帳で電話番号を変更", known, onCard("TEL", "0263990000")}},
      byCompletion);
  if (k.order == orderSale) return all;  // which its own menu deletes
  return all + atDoors(begin, {{"椅子", ""}}, {"椅子"},
                   {{"伝票を取消", known,
                        [] {
                          Voucher v;
                          listen(v);
                          v.open(openVoucher());
                          saved(v, [&](Transaction &t) { deleteRental(t, v); });
                        }},
                       {"利用者カードで予定を削除", known,
                           [] {
                             dmdata.dmHON_CODE = user;
                             hear(year::visit([] { show<Thenkoufrm>(nullptr); },
                                 {tab("訪問・見込・予定"), mark(display(june(24))), press("予定削除"),
                                     press("終了")})
                                      .join('\n'));
                           }},
                       {"自分の予定を削除", known,
                           [] {
                             dmdata.dmTANTOU_SYAINCODE = user;
                             hear(year::visit([] { show<TSUKE_MENTEFRM>(nullptr); },
                                 {mark(display(june(24))), press("予定削除"), press("終了")})
                                      .join('\n'));
                           }}},
                   byCompletion);
}

// One of two things comes later.
QList<Law> ofDoorsOfTheRest() {
  const QDate due = june(24);
  const Course begin{ordered({"椅子", "坂"}, {102, 171})};
  QList<Law> all;
  for (const QDate day : {june(29), july(3)}) {
    const auto moves = [=] { move("坂", day); };
    all += atDoors(begin, {{"椅子", display(due)}, {"坂", display(day)}}, {"椅子", "坂"},
        {{"予定表で坂は" + display(day), due, moves},
            {"完了後に予定表で坂は" + display(day), due,
                [=] {
                  complete(due);
                  moves();
                }},
            {"完了後に坂の開始日を" + display(day), due,
                [=] {
                  complete(due);
                  changeLine("坂", {type("レンタル開始日", typed(day))});
                }}},
        byCompletion,
        day > june(30) ? QList<QStringList>{{"椅子"}, {"坂"}}
                       : QList<QStringList>());  // a later month's is its own
  }
  return all;
}

QList<Law> ofPickupDoors() {
  QList<Law> all;
  const QDate due = june(24);
  for (const QString by : {"当社が引上", "仕入先へ引上依頼"})
    for (const QDate day : {june(29), july(3)}) {
      const Course begin{{testDay, "柵は6/24に終了、" + by, [=](qint64) {
                            changeLine("柵", end(due, "全月", by));
                            if (by.startsWith("仕入先")) his().promised["柵"] = due;  // on a sheet
                          }}};
      const Door report{"日報で" + display(day), due, [=] { foundNobody(day, "2"); }};
      all += atDoors(begin, {{"柵", display(day)}, {"柵の引上", "済"}}, {"切替"},
          {{"予定表で" + display(day), due, [=] { move("柵", day); }}, report,
              {"自分の予定で" + display(day), due, [=] { moveVisit(due, day); }},
              {"当月変更で引上日を" + display(day), due,
                  [=] {
                    changeLine("柵", {type("引上日", typed(day)), press("終了確認")});
                  }},
              {"完了後に" + report.name, due,
                  [=] {
                    committed([&](Transaction &t) {
                      const qint64 pickup = t.integer(
                          "select NO_ID from HIKIAGE_MATI where HON_CODE = :USER", {{"USER", user}});
                      completePickup(t, pickup, {due, due, "手塚 誠一", 1});
                    });
                    report.type();
                  }}},
          plannedFor);
    }
  return all;
}

// What is agreed for it: on its voucher, when it comes, or afterwards
QList<Law> ofAgreedDoors() {
  const QDate due = june(24), eve = june(20);
  const Course begin{ordered({"椅子"}, {102})};
  QList<Law> all;
  const auto agreed = [&](const QString &what, const Parameters &head, const QList<Step> &line,
                          const QList<Step> &running, const Story &more = {}) {
    const auto typed = [=](Voucher &v) { put(v.header, 0, head); };
    const auto inLine = [=] {
      visitVoucher(QList<Step>{choose("椅子")} + line + QList<Step>{press("閉じる")});
    };
    Story end = more;
    end["椅子"] = display(due);
    QList<Door> doors;
    if (!head.isEmpty())
      doors << Door{"伝票で" + what, eve, [=] { change(typed); }}
            << Door{"完了時に" + what, due, [=] { completeAs(due, typed); }};
    if (!line.isEmpty()) doors << Door{"伝票の商品で" + what, eve, inLine};
    if (!running.isEmpty())
      doors << Door{"完了後に" + what, due, [=] {
                      complete(due);
                      changeLine("椅子", running);
                    }};
    all += atDoors(begin, end, {"椅子"}, doors, byCompletion);
  };
  agreed("半月", {{"RENTARU_KAISI_F", Period::Half}}, {}, {press("半月")}, {{"期間", "半月6"}});
  agreed("6/27開始", {{"REN_SYOU_KAISI_DAY", june(27)}}, {type("レンタル開始日", typed(june(27)))}, {},
      {{"椅子の約束", display(june(27))}});  // afterwards it says when it comes
  agreed("5000円", {}, {type("単位", "500"), type("単価", "5000"), type("原価", "2500")},
      {type("単位", "500"), type("単価", "5000"), type("原価", "2500")});
  agreed("自己負担", {}, {pickIn("費用区分", "自己負担")}, {pickIn("費用負担", "自己負担")});
  return all;
}

// It comes sooner.
QList<Law> ofEarlierDoors(const Kind &k) {
  const QDate due = june(24), day = june(22);
  const Course begin{ordered({"椅子"}, {k.product}, k.order)};
  QList<Law> all;
  for (const QDate on : {june(18), day})
    all += atDoors(begin, {{"椅子", display(day)}}, {"椅子"},
        {{"予定表で" + display(day), on, [=] { move("椅子", day); }},
            {"伝票で" + display(day), on, [=] { k.change([=](Voucher &v) { v.header.set(k.day, day); }); }},
            {"自分の予定で" + display(day), on, [=] { moveVisit(due, day); }}},
        byCompletion + "|^便 椅子 配送");  // which says since when he rents it
  return all;
}

// It is ordered at once, or saved and ordered later.
QList<Law> ofOrderDoors(const Kind &k) {
  const QDate due = june(24);
  const auto orders = [=](bool later) {
    return [=] {
      isSavedFirst = later;
      const auto reset = qScopeGuard([] { isSavedFirst = false; });
      k.order({"椅子"}, {k.product}, due);
    };
  };
  QList<Door> doors{
      {k.name + "を受注", june(16), orders(false)}, {k.name + "を保存して、受注", june(16), orders(true)}};
  if (k.order == orderRental)
    for (const QDate before : {june(18), june(29)})
      doors << Door{display(before) + "で保存し、配送日を変更して受注", june(16), [=] {
                      savedFor = before;
                      const auto reset = qScopeGuard([] { savedFor = {}; });
                      orders(true)();
                    }};
  return atDoors({}, {{"椅子", display(due)}, {"_遅れ椅子", k.order == orderWorks ? "2" : ""}}, {"椅子"},
      doors, byCompletion);
}

// Its supplier can't bring it before.
QList<Law> ofLateSuppliers() {
  const QDate day = june(29);
  return atDoors({ordered({"椅子"}, {102})}, {{"椅子", display(day)}}, {"椅子"},
      {{"予定表で" + display(day), june(18), [=] { move("椅子", day); }},
          {"入荷予定日を" + display(day), june(18),
              [=] {
                inSchedule("椅子", {pressInCell("椅子", "伝票番号"), type("入荷予定日", typed(day)),
                                       press("印刷終了"), press("閉じる")});
              }}},
      byCompletion);
}

// What was lent is fetched on another day.
QList<Law> ofLentDoors() {
  const QDate due = june(22);
  const Course begin{ordered({"椅子"}, {102}, orderDemo, testDay), {testDay, "", [](qint64) {
                                                                      completeDemo(testDay);
                                                                      his().promised.clear();
                                                                    }}};
  QList<Law> all;
  for (const QDate day : {june(20), june(26), july(2)})
    for (const QDate on : {june(18), due})
      if (on <= day)
        all += atDoors(begin, {{"椅子", display(day)}, {"椅子の引上", "済"}}, {"切替"},
            {{"予定表で" + display(day), on, [=] { move("椅子", day); }},
                {"伝票で" + display(day), on,
                    [=] { changeLent([=](Voucher &v) { v.header.set("HIKIAGE_DAY", day); }); }},
                {"自分の予定で" + display(day), on, [=] { moveVisit(due, day); }}},
            "^(行|便 椅子 引上済) ");
  return all;
}

// Two vouchers come together, and nobody can take them in.
QList<Law> ofDoorsInVain() {
  const QDate due = june(24);
  const QStringList goods{"椅子", "坂"};
  const Course begin{ordered({"椅子"}, {102}), ordered({"坂"}, {171})};
  QList<Law> all;
  for (const QDate day : {june(29), july(3)}) {
    const auto reports = [=](const QString &name, ActionResult::Code result) {
      return Door{name + "、" + display(day) + "に再訪", due, [=] { foundNobody(day, "1", result); }};
    };
    all += atDoors(begin, {{"椅子", display(day)}, {"坂", display(day)}}, goods,
        {{"予定表で両方を" + display(day), due,
             [=] {
               for (const QString &what : goods) move(what, day);
             }},
            reports("不在", ActionResult::Absent), reports("不成立", ActionResult::Failed),
            reports("継続", ActionResult::Continued),
            {"不在の日報を" + display(day) + "に訂正", due,
                [=] {
                  foundNobody(july(1));
                  reportCorrected("椅子", day).type();
                }},
            {"不在の行を削除し、" + display(day) + "に再訪", due,
                [=] {
                  foundNobody(july(1));
                  DailyReport report(connection->integer(
                      "select max(NO_ID) from NIXTUPOU_MASTER where CODE = :USER", {{"USER", user}}));
                  report.removeLine(0);
                  committed([&](Transaction &t) { report.write(t); });
                  foundNobody(day);
                }}},
        byCompletion, {{"椅子"}, {"坂"}});
  }
  return all;
}

// It was put off, and comes sooner after all, by way of the shop.
QList<Law> ofForwardDoors() {
  const QDate off = june(29), day = june(26), on = june(18);
  const Course begin{
      ordered({"椅子"}, {102}), {testDay, "店舗に入荷、" + display(off) + "に延期", [=](qint64) {
                                   decideAnew("椅子", {{"HAISOU_F", Shipping::ToShop}});
                                   move("椅子", off);
                                 }}};
  return atDoors(begin, {{"椅子", display(day)}, {"椅子の発注", "店舗"}}, {"椅子"},
      {{"予定表で" + display(day), on, [=] { move("椅子", day); }},
          {"自分の予定で" + display(day), on, [=] { moveVisit(off, day); }}},
      byCompletion + "|^便 椅子 配送");
}

// Works that were finished before they were to begin, and weren't
QList<Law> ofEarlyWorks() {
  const QDate due = june(24), done = june(22), day = june(29), on = june(23);
  return atDoors({ordered({"椅子"}, {412}, orderWorks)}, {{"椅子", display(day)}, {"_遅れ椅子", "2"}},
      {"椅子"},
      {{"自分の予定で" + display(day), on, [=] { moveVisit(due, day); }},
          {"完了後に自分の予定で" + display(day), on,
              [=] {
                completeWorks(done);
                moveVisit(done, day);
              }}},
      byCompletion);
}

// What was completed with another voucher is inspected, also without that.
QList<Law> ofASharedInspection() {
  const QDate due = june(24), eve = june(23);
  return atDoors({ordered({"椅子"}, {102})}, {{"椅子", display(due)}}, {"椅子"},
      {{"前日に完了", eve, [=] { complete(eve); }},
          {"先に完了した坂を取消", eve,
              [=] {
                orderRental({"坂"}, {171}, due);
                named = "坂";
                const qint64 other = openVoucher();
                complete(eve);
                named.clear();
                complete(eve);
                committed([=](Transaction &t) { takeDeliveryBack(t, other); });
                Voucher v;
                listen(v);
                v.open(other);
                saved(v, [&](Transaction &t) { deleteRental(t, v); });
              }}},
      byCompletion);
}

// When he is inspected: on an ordered voucher, too
QList<Law> ofInspections() {
  const QDate planned = july(9), on = july(20);
  const Course begin{ordered({"椅子"}, {102}, orderRental, july(3))};
  return atDoors(begin, {{"椅子", display(july(3))}}, {"椅子"},
      {{"自分の予定で6か月点検を7/20", july(3), [=] { moveVisit(planned, on); }},
          {"伝票で6か月点検を7/20", july(3),
              [=] { change([=](Voucher &v) { v.header.set("TEIKI_TENKENBI", on); }); }},
          {"台帳で6か月点検を7/20", july(3),
              [=] {
                Record card("HON_MASTER");
                card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}});
                card.set("TENKEN_YOTEIDAY", on);
                committed([&](Transaction &t) { saveCard(t, card); });
              }}},
      byCompletion);
}

// One thing more, on the same voucher or on its own
QList<Law> ofOneMore() {
  const QDate due = june(24);
  return atDoors({ordered({"椅子"}, {102})}, {{"椅子", display(due)}, {"坂", display(due)}}, {"椅子"},
      {{"同じ伝票で坂も", due,
           [] {
             change([](Voucher &v) { addGoods(v, {"坂"}, {171}); });
             orderFromSupplier("坂");
           }},
          {"別の伝票で坂も", due,
              [=] {
                orderRental({"坂"}, {171}, due);
                named = "坂";
                complete(due);
                named.clear();
              }}},
      byCompletion + "|^訪問");  // each has its own
}

struct DeliveryLaws : testing::Test, Firm {
  DeliveryLaws() {
    first = testDay;
    last = {2026, 8, 2};
  }
  Row card, voucher;  // of who rents three things
  Rows lines;
  void found() override {
    lives.clear();
    const Parameters him{{"USER", 1002}};
    card = connection->row("select * from HON_MASTER where HON_CODE = :USER", him);
    voucher = connection->row("select * from DEN_MAIN where HON_CODE = :USER and KENMEI_F = 1", him);
    lines = connection->rows("select * from DEN_SUB where HON_CODE = :USER order by NO_ID", him);
    startEmpty();
  }
  void settle(const QList<qint64> &all) override {
    const auto his = [](qint64 who) { return Parameters{{"HON_CODE", who}, {"SYAINCODE", who}}; };
    copyFor(all, "HON_MASTER", card, [&](qint64 who) {
      return his(who) + Parameters{{"KEIKAKU_TANI", 9000}, {"GENDO_TANI", 20000}};
    });
    copyFor(all, "DEN_MAIN", voucher, [&](qint64 who) { return his(who) + Parameters{{"DEN_NO", who}}; });
    for (int i = 0; i < 3; ++i)
      copyFor(all, "DEN_SUB", lines[i], [&](qint64 who) {
        return his(who) + Parameters{{"DEN_NO", who}, {"HINMEI", QStringList{"古台", "柵", "マット"}[i]}};
      });
  }
  void runOn(QDate today) override {
    for (const Row &p : connection->rows(QString(R"(
            select P.HON_CODE, P.NO_ID, P.HINMEI, %1 GOES from HIKIAGE_MATI P
              join DEN_SUB S on S.NO_ID = P.SUB_NO join HAISOU_YOTEI Y on Y.SUB_NO = S.NO_ID + 0 and Y.C_F = :PICKUP
            where P.HON_CODE > 500000 order by P.NO_ID)")
                                             .arg(goesOn),
             goingCodes))
      if (const Life &life = lives[p.integer("HON_CODE")];
          life.isKnown && p.day("GOES") < today &&
          !(dayIn(life.story, p.text("HINMEI")) >= today))  // not in vain
        committed([&](Transaction &t) {
          completePickup(t, p.integer("NO_ID"), {p.day("GOES"), Clock::today(), "手塚 誠一", 1});
        });
    const Month before = Month(today) - 1;
    if (today.day() != 2) return;
    committed([&](Transaction &t) { confirmMonth(t, before); });
    committed([&](Transaction &t) { buildMonth(t, before); });
  }
  Outcomes outcomes() override {
    Outcomes all;
    for (const auto &[who, life] : lives) {
      user = who;
      for (const QString &line : life.told + outcome()) note(all[who], line);
    }
    return all;
  }
};

TEST_F(DeliveryLaws, holdAtEachDoor) {
  QList<Law> all = ofPickupDoors() + ofDoorsOfTheRest() + ofAgreedDoors() + ofLentDoors() + ofOneMore() +
                   ofLateSuppliers() + ofInspections() + ofDoorsInVain() + ofForwardDoors() + ofEarlyWorks() +
                   ofASharedInspection() + ofADiscount();
  for (const Kind &k : kinds) all += ofDoors(k) + ofEarlierDoors(k) + ofOrderDoors(k);
  for (const Kind &k : kinds.mid(0, 3))
    all += ofDoorsOfOthers(k);  // works are done where the building stands
  judge("doors of deliveries", all, {}, 20);
}

TEST_F(DeliveryLaws, hold) {
  judge("deliveries",
      ofDays() + ofStarts() + ofFirstPlans() + ofTwins() + ofAnExchangePutOff() + ofAnExchangeInVain() +
          ofAnExchange() + ofADemo() + ofALentDemo() + ofWhatHasCome() + ofVisitsInVain() + ofOrders() +
          ofASale() + ofTheRest() + ofCallingOff() + ofStays() + ofTwinPickups() + ofTwoVouchers() +
          ofANewUser() + ofSuppliersWhoFetch() + ofTheDayItself() + ofLateCompletions() + ofAWeek() +
          ofARefusal() + ofAWrongDay() + ofTheWrongThing() + ofWrongPickups() + ofAddresses() +
          ofGoodsThatStay() + ofWorks() + ofOneLine() + ofPickupTimes() + ofALineAnew());
}
}  // namespace
