#include "demo.h"

#include "activity/schedule.h"
#include "app/goods.h"
#include "purchasing/order.h"
#include "rental/exchange.h"
#include "rental/pickup_requests.h"
#include "rental/pickups/completion.h"
#include "vouchers/checks.h"
#include "vouchers/later.h"
#include "vouchers/lending.h"
#include "vouchers/lent_days.h"
#include "vouchers/line_rules.h"
#include "vouchers/trips.h"

const VoucherRules deliveredRules{
    ageByBirthday, serviceByCareLevel, limitByCareLevel, unitsInUse, addressByDelivery, agreedEnd};
const VoucherRules demoRules =
    VoucherRules{staffOfUser, periodOrByDay, assistanceOrSelfPay, costsAndShares} + deliveredRules;

static Case goesBackBeforeItComes(const Row &h, QDate back, QDate again = {}) {
  const QDate came = h.day(h.has("DEMO_KANRIXYOU_DAY") ? "DEMO_KANRIXYOU_DAY" : "NOUHIN_DAY");
  const QString next = again.isValid() ? "\n次の訪問は、" + display(again) + "の予定です。" : "";
  return {back.isValid() && back < (again.isValid() ? again : came),
      "引上日が、配送日の前の日付けになっています。もう一度日付けを確認してください。" + next, "HIKIAGE_DAY"};
}

// Somebody found nobody, and comes again with all of it.
static QDate comesAgain(const Voucher &v) {
  if (typedDay(v.header, "NOUHIN_DAY").isValid()) return {};
  Transaction t;
  const QList<QDate> days = comingAgain(t, v.header["DEN_NO"]).values();
  return days.isEmpty() || days.size() < v.lines.size() ? QDate() : std::ranges::min(days);
}

void endByDelivery(Voucher &v) {
  v.header.rule("NOUHIN_DAY", [&h = v.header] {  // until it is ordered, nothing is agreed
    if (h.has("NOUHIN_DAY")) h.set("HIKIAGE_YAKUSOKU_DAY", {});
  });
  endMovesAlong(v);
  v.header.check("HIKIAGE_DAY", [](const Row &h, const Value &end) {
    if (end.index()) refuseAny({goesBackBeforeItComes(h, std::get<QDate>(end))});
  });
}

void endMovesAlong(Voucher &v) {
  v.header.rule("NOUHIN_DAY", [&h = v.header] {
    if (h.has("NOUHIN_DAY")) lendAWeek(h, h.day("NOUHIN_DAY"));
  });
}

QList<DayWindow> demoDays() {
  const QDate today = Clock::today(), earliest = today.addMonths(-1).addDays(16);
  const QString tooEarly = "2週間前以前は、入力できません。";
  return {
      {"NOUHIN_DAY", earliest, today.addMonths(1).addDays(-16), tooEarly, "2週間先以降は、入力できません。"},
      {"HIKIAGE_DAY", earliest, today.addMonths(2), tooEarly, "2ヶ月先以降は、入力できません。"},
  };
}

void startDemo(Voucher &v) {
  v.start(Business::Rental, "レンタル");
  v.header.set("HIYOU_F", CostClass::Insured);
  v.header.set("RENTARU_KAISI_F", Period::Full);
  v.header.set("SEIKATUHOGO_F", Assistance::None);
}

QList<Case> demoLineRefusals(const Voucher &v) {
  const Row h = v.header.row();
  QList<Case> all{
      needs(h, "HAISOU_F", "配送区分を先に選択してください"),
      needs(h, "HAISOU_NAME", "配送先を先に選択してください"),
      needs(h, "HAISOU_ADRESS", "配送先住所を先に選択してください"),
  };
  all.insert(v.isNew ? all.size() : 1, needs(h, "NINTEI_F", "介護認定を選択してください"));
  return termsRefusals(v) + all;
}

QList<Case> pickupPlaceChecks(const Row &line) {
  const bool isFetched = !staysThere(line);
  return {
      needs(line, "HIKI_TAN_F", "引上依頼区分が、選択されていません", isFetched),
      needs(line, "HIKI_NAME", "引上先名が、選択されていません", isFetched),
      needs(line, "HIKI_ADRESS", "引上先住所が、選択されていません", isFetched),
  };
}

QList<Case> demoLineChecks(const Row &line) { return lentLineChecks(line) + pickupPlaceChecks(line); }

static QList<Case> needed(const Checks &c, const QStringList &columns) {
  QList<Case> all;
  for (const QString &column : columns) all << c.needs(column);
  return all;
}

static QList<Case> costs(const Checks &c) {
  return {needs(c.h, "SEIKATUHOGO_F", "生活保護が、入力されていません"), c.needs("HIYOU_F")};
}

QList<Case> demoPrintChecks(const Voucher &v) {
  const Checks c(v);
  return QList{c.lines()} << needed(c, {"NAME", "FURIGANA", "ADDRESS", "SYAIN", "RANKU"}) << c.addressee()
                          << c.needs("HIYOU_F") << c.eachLine(demoLineChecks);
}

QList<Case> demoOrderChecks(const Voucher &v) {
  const Checks c(v);
  return QList{c.lines(), c.oks(), lacks(c.h, Need::Office, c.insured)}
         << c.eachLine(demoLineChecks) << c.charges()
         << needed(c, {"NAME", "HAXTUTYU_SYAIN", "FURIGANA", "ADDRESS", "SYAINCODE", "RANKU", "SEIBETU_F"})
         << needed(c, {"SNAME", "SADDRESS"}) << costs(c)
         << needed(c, {"NOUHIN_DAY", "HIKIAGE_DAY", "HAISOU_NAME", "HAISOU_ADRESS"}) << c.careLevel(true)
         << goesBackBeforeItComes(c.h, c.h.day("HIKIAGE_DAY"), comesAgain(v));
}

QList<Case> deliveredChecks(const Voucher &v) {
  const Checks c(v);
  return QList<Case>{c.lines(), needs(c.h, "SYSSETU_NME", "施設名、入力されていません")}
         << c.eachLine(pickupPlaceChecks)
         << needed(c, {"NAME", "HAXTUTYU_SYAIN", "FURIGANA", "ADDRESS", "SYAIN", "RANKU", "TEL"})
         << c.addressee() << costs(c) << needed(c, {"HIKIAGE_DAY", "HAISOU_NAME", "HAISOU_ADRESS"})
         << goesBackBeforeItComes(c.h, c.h.day("HIKIAGE_DAY"));
}

static const ColumnMap demoEnd{{"HIKIAGE_DAY", "HIKIAGE_DAY"}, {"HIKIAGE_TIME", "HIKIAGE_TIME"}};
static const ColumnMap deliveryTime{{"NOHIN_TIME", "NOHIN_TIME"}};

// Where the demo ends earlier than it was to, nothing stays longer, but for what somebody has just typed so.
static void endWithDemo(Voucher &v, int line, const ColumnMap &more = {}) {
  goWithHeader(v, line, demoEnd + more);
  const QDate end = typedDay(v.header, "HIKIAGE_DAY");
  const auto isTyped = [its = v.lines[line]](const Edited &l) {
    return l["NO_ID"] == its["NO_ID"] && l["HIKIAGE_DAY"] != l.was["HIKIAGE_DAY"];
  };
  if (end.isValid() && v.lines[line].day("HIKIAGE_DAY") > end && !v.lines.isNew(line) &&
      std::ranges::none_of(v.lines.edited(), isTyped))
    v.lines.set(line, "HIKIAGE_DAY", end);
}

static const ColumnMap orderer{
    {"HAXTUTYU_SYAIN", "HAXTUTYU_SYAIN"}, {"HAXTUTYU_SYAINCODE", "HAXTUTYU_SYAINCODE"}};

static void stamp(Voucher &v, Stage::Code stage) {
  if (stage != Stage::DemoOrdered) return;
  for (int i = 0; i < v.lines.size(); ++i) {
    endWithDemo(v, i);
    v.lines.copy(i, v.header.row(), orderer);
    v.lines.set(i, "HIKIAGE_F", PickupNote::Due);
  }
}

const Writing demoWriting{.made = Stage::DemoMade,
    .ordered = Stage::DemoOrdered,
    .stamp = stamp,
    .ordersAsProduct = false,
    .toKeep = demoPrintChecks,
    .toOrder = demoOrderChecks,
    .days = demoDays};

// Some of it may come only after the day on which it was to end.
static void tellItsEnd(Transaction &t, const Voucher &v, QDate typed) {
  const QDate end = t.row("select HIKIAGE_DAY from DEN_MAIN where DEN_NO = :NO", {{"NO", v.header["DEN_NO"]}})
                        .day("HIKIAGE_DAY");
  if (typed.isValid() && end != typed)
    t.tell("デモ終了日は、" + display(end) + "になります。最後の商品が届いてから、1週間後です。");
}

void writeOrderedDemo(Transaction &t, Voucher &v) {
  const QDate typed = typedDay(v.header, "HIKIAGE_DAY");
  changeOrdered(t, v, demoWriting);
  tellItsEnd(t, v, typed);
  for (const Row &line : v.lines.all())
    if (line.integer("kakunin") == LineOk::Given)  // it is ordered again, as it is now
      t.run(
          "update HAXTUTIXYU_T set HAXTUTIYU_DAY = :TODAY, SYAIN = :STAFF, SYAIN_CODE = :CODE"
          " where SUB_NO = :LINE",
          {{"STAFF", line["HAXTUTYU_SYAIN"]}, {"CODE", line["HAXTUTYU_SYAINCODE"]}, {"LINE", line["NO_ID"]}});
}

static QList<qint64> lineNumbers(const Voucher &v) {
  QList<qint64> lines;
  for (const Row &line : v.lines.all()) lines << line.integer("NO_ID");
  return lines;
}

QList<Value> returnedLines(const Value &DEN_NO) {
  QList<Value> all;
  for (const Row &r :
      connection->rows("select P.SUB_NO from DEN_SUB L join HIKIAGE_ZUMI P on P.SUB_NO = L.NO_ID + 0"
                       " where L.DEN_NO = :NO and P.MITUMORI_F = :DEMO",
          {{"NO", DEN_NO}, {"DEMO", Stage::DemoOrdered}}))
    all << r["SUB_NO"];
  return all;
}

void writeLentOut(Transaction &t, Voucher &v) {
  writeCard(t, v);
  v.header.set("KANRIXYOU_F", Progress::Completed);
  for (int i = 0; i < v.lines.size(); ++i) v.lines.set(i, "KANRIXYOU_F", Progress::Completed);
  writeHeaderAndLines(t, v);
}

static void writeDelivered(Transaction &t, Voucher &v) {
  const QList<Value> returned = returnedLines(v.header["DEN_NO"]);
  for (int i = 0; i < v.lines.size(); ++i)
    if (v.came.contains(v.lines[i].integer("NO_ID")))  // and is there still
      v.lines.copy(i, v.header.row(), demoEnd);
    else if (!returned.contains(v.lines[i]["NO_ID"]))
      endWithDemo(v, i);
  writeLentOut(t, v);
  reopenPickups(t, v.came);
  planDemoPickups(t, v);
}

static QList<qint64> dueLast(const Voucher &v) {
  QMap<QDate, QList<qint64>> lines;
  for (const Row &line : v.lines.all()) lines[line.day("NOUHIN_DAY")] << line.integer("NO_ID");
  return lines.last();
}

// What was due last came on the day that the completion names, unless 配送日 was typed, and the rest as
// planned. The papers and the pickups read it from the lines.
void completeDemoDelivery(Transaction &t, Voucher &v) {
  holdOpen(t, v, Stage::DemoOrdered, "伝票は、納品完了済みです。");
  Goods::ofVoucher(v.header["DEN_NO"]).requireDecided();
  refuseAny(demoOrderChecks(v) << needs(v.header, "DEMO_KANRIXYOU_DAY", "納品完了日が、入力されていません"));
  askWhenItComes(t, v, "DEMO_KANRIXYOU_DAY");
  leaveWhatComesLater(t, v);
  const Rows toFetch = orderedToFetch(t, {v.header.integer("HON_CODE")});
  const QDate typed = typedDay(v.header, "NOUHIN_DAY"), done = v.header.day("DEMO_KANRIXYOU_DAY");
  for (int i = 0; i < v.lines.size(); ++i) endWithDemo(v, i, deliveryTime);
  writeLentOut(t, v);
  if (!typed.isValid()) moveTrips(t, v.header["DEN_NO"], dueLast(v), done);
  deliveredOn(t, v.header["DEN_NO"], done, typed);
  tellWhoFetches(t, toFetch);
  planDemoPickups(t, v);
}

// The pickup of what has come back stands, unless it was recorded by mistake.
static void askWhatIsStillThere(Transaction &t, Voucher &v) {
  v.came = {};
  const QDate end = v.header.day("HIKIAGE_DAY");
  const auto plannedFor = [&](const Value &line) { return v.lines.find("NO_ID", line) < 0 ? QDate() : end; };
  QStringList goods;
  QList<qint64> lines;
  for (const Row &pickup : doubtfulPickups(t, v.header["HON_CODE"], Stage::DemoOrdered, plannedFor)) {
    goods << pickup.text("HINMEI") + "　" + display(pickup["JITU_HIKI_DAY"]);
    lines << pickup.integer("SUB_NO");
  }
  for (const int i :
      t.ticks("引上済みの商品です。まだ利用者宅にある商品を選択してください。引上予定に入れます。", goods))
    v.came << lines[i];
}

void writeDeliveredDemo(Transaction &t, Voucher &v) {
  v.header.lockAsRead(t);
  if (v.header.integer("MITUMORI_F") != Stage::DemoOrdered)
    throw Refused("該当する伝票は、デモ伝票ではありません。");
  refuseAny(deliveredChecks(v));
  askWhatIsStillThere(t, v);
  writeDelivered(t, v);
}

void planDemoPickups(Transaction &t, const Voucher &v) {
  if (const QString fetchers = fetchersToTell(t, v.lines.all()); !fetchers.isEmpty()) v.tell(fetchers);
  requestPickups(t, lineNumbers(v));
}
