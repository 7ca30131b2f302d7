#include "rental.h"

#include "activity/schedule.h"
#include "app/goods.h"
#include "customers/user.h"
#include "purchasing/order.h"
#include "rental/codes.h"
#include "rental/pickup_requests.h"
#include "vouchers/charge.h"
#include "vouchers/contract.h"
#include "vouchers/save.h"
#include "vouchers/trips.h"

QDate agreedStart(const Voucher &v) {
  QDate first;
  for (const Row &line : v.lines.all()) {
    if (isDiscount(line)) continue;
    const QDate agreed = line.day("KAISI_YAKUSOKU_DAY");
    if (!agreed.isValid()) return {};
    if (!first.isValid() || agreed < first) first = agreed;
  }
  return first;
}

// The voucher goes where its delivery goes. A typed start is a new one.
static bool startMoves(const Voucher &v) {
  return v.header.integer("MITUMORI_F") == Stage::Ordered && typedDay(v.header, "NOUHIN_DAY").isValid() &&
         v.header.day("REN_SYOU_KAISI_DAY") == qMax(v.header.day("NOUHIN_DAY"), agreedStart(v));
}

// One that only goes where its delivery goes is back on the later day that was agreed for it as soon as it
// can be, and remembers its last plan of another month.
static void startWithVoucher(Voucher &v, int line, bool moved) {
  const Row before = v.lines[line];
  goWithHeader(v, line, {{"REN_SYOU_KAISI_DAY", "RENTARU_KAISIDAY"}});
  const QDate start = v.lines[line].day("RENTARU_KAISIDAY"), agreed = before.day("KAISI_YAKUSOKU_DAY");
  if (start == before.day("RENTARU_KAISIDAY")) return;
  if (moved && start < agreed) v.lines.set(line, "RENTARU_KAISIDAY", agreed);
  const bool sameMonth =
      Month(before.day("RENTARU_KAISIDAY")) == Month(v.lines[line].day("RENTARU_KAISIDAY"));
  if (!moved || !sameMonth || !before.has("KAISI_YOTEI_DAY"))
    v.lines.set(line, "KAISI_YOTEI_DAY", moved ? before["RENTARU_KAISIDAY"] : Value());
}

QDate startOnceStored(const Voucher &v, int line) {
  const Row l = v.lines[line];
  if (v.header.integer("MITUMORI_F") != Stage::Ordered) return v.header.day("REN_SYOU_KAISI_DAY");
  const QDate typed = typedDay(v.header, "REN_SYOU_KAISI_DAY"), delivery = typedDay(v.header, "NOUHIN_DAY");
  QDate start = l.day("RENTARU_KAISIDAY");
  if (typed.isValid() && start == v.header.edited()[0].was.day("REN_SYOU_KAISI_DAY"))
    start = startMoves(v) ? qMax(typed, l.day("KAISI_YAKUSOKU_DAY")) : typed;
  return v.came.contains(l.integer("NO_ID")) ? start : qMax(start, delivery);
}

void chargedFromStart(Voucher &v) {
  whenMoved(v.header, "REN_SYOU_KAISI_DAY", [&v](QDate) {
    QStringList others;  // with a start of their own
    for (int i = 0; i < v.lines.size(); ++i) {
      const QDate start = startOnceStored(v, i);
      if (chargeFromStart(v.lines, i, v.header, start) && start != v.header.day("REN_SYOU_KAISI_DAY"))
        others << periodIs(v.lines[i], start);
    }
    if (!others.isEmpty()) v.tell(others.join('\n'));
  });
  v.lines.rule("RENTARU_KAISIDAY",
      [&v](int line) { chargeFromStart(v.lines, line, v.header, v.lines[line].day("RENTARU_KAISIDAY")); });
}

static void stamp(Voucher &v, Stage::Code stage) {
  const bool moved = startMoves(v);
  if (stage == Stage::Ordered) v.header.set("KANRIXYOU_DAY", v.header["NOUHIN_DAY"]);
  const Row h = v.header.row();
  for (int i = 0; i < v.lines.size(); ++i) {
    startWithVoucher(v, i, moved);
    if (stage == Stage::Made) continue;
    v.lines.set(i, "HIWARI_F", h["HIWARI_F"]);
    v.lines.set(
        i, "HANTUKI_DAY", h.integer("RENTARU_KAISI_F") == Period::Half ? h["RENTARU_KAISIDAY"] : Value());
  }
}

static QList<DayWindow> days() { return rentalDays() << firstRentalDay(); }

const Writing rentalWriting{.stamp = stamp, .toKeep = printChecks, .toOrder = orderChecks, .days = days};

void writeRental(Transaction &t, Voucher &v, Stage::Code stage) { writeVoucher(t, v, rentalWriting, stage); }

QList<Ending> rentalEndings() { return keepOrOrder(rentalWriting); }

// Before its order a start before the delivery is one that was typed: he rented it already. A later one was
// agreed, and holds again as soon as it can be.
void startWithDelivery(Voucher &v) {
  const auto agreed = std::make_shared<QDate>();
  whenMoved(v.header, "NOUHIN_DAY", [=, &v, &h = v.header](QDate before) {
    const QDate delivery = h.day("NOUHIN_DAY"), start = h.day("REN_SYOU_KAISI_DAY");
    if (delivery == before || !before.isValid() || !start.isValid() || !v.came.isEmpty()) return;
    *agreed = qMax(*agreed, agreedStart(v));
    if (start != qMax(before, *agreed))  // typed since
      *agreed = start > before && start != delivery ? start : QDate();
    const QDate now = qMax(delivery, *agreed);
    const bool isTooEarly = start < delivery && h.integer("MITUMORI_F") == Stage::Ordered;
    if (now == start || (start < before && !isTooEarly)) return;
    if (h.day("RENTARU_KAISIDAY") > now) h.set("RENTARU_KAISIDAY", now);  // that of his first rental
    h.set("REN_SYOU_KAISI_DAY", now);
  });
}

// The switch has kept the lines as they were lent. They are charged so again, and what was to be rented is
// fetched when and where that was agreed.
static void lendAsBefore(Transaction &t, Voucher &v) {
  static const QStringList charged =
      chargedColumns() + QStringList{"H_F", "RENTARU_KIKAN", "HIWARI_F", "HANTUKI_DAY", "ZEIKUBUN", "SYURUI",
                             "SERVISE_CODE", "SERVICE_NAME", "YOBOU_F", "HENKOUJIKOU", "NOUHIN_DAY"};
  const Parameters voucher{{"NO", v.header["DEN_NO"]}};
  for (const Row &lent : t.rows("select * from DEN_SUB_KEIYAKU where DEN_NO = :NO", voucher))
    if (const int line = v.lines.find("NO_ID", lent["NO_ID"]); line >= 0) {
      const bool wasRented = v.lines[line].integer("KANRIXYOU_F") != Progress::Completed;
      for (const QString &column : wasRented ? charged + pickupColumns : charged)
        v.lines.set(line, column, lent[column]);
      v.header.copy(lent, {{"RENTARU_KIKAN_F", "RENTARU_KAISI_F"}, {"RENTARU_KIKAN", "RENTARU_KIKAN"}});
    }
  t.run("delete from DEN_SUB_KEIYAKU where DEN_NO = :NO", voucher);
}

// Of what he has given back
static QDate nextPickup(Transaction &t, const Value &HON_CODE) {
  return t
      .row("select max(HIKIAGE_YODAY) PLANNED from HIKIAGE_MATI where HON_CODE = :USER", {{"USER", HON_CODE}})
      .day("PLANNED");
}

// A demo that was to be rented is at the user's home, or a rental that nobody has completed.
static void lendAgain(Transaction &t, qint64 DEN_NO, const QList<qint64> &atHome = {}) {
  Voucher v;  // as it is stored: what was called off is as it was, should the save fail
  v.open(DEN_NO);
  Record &h = v.header;
  const Row card = userCard(h.integer("HON_CODE"));
  for (int i = v.lines.size(); i-- && !atHome.isEmpty();)
    if (!atHome.contains(v.lines[i].integer("NO_ID"))) v.lines.remove(i);
  const QDate next = atHome.isEmpty() ? h.day("HIKIAGE_DAY") : nextPickup(t, h["HON_CODE"]);
  put(h, 0,
      {{"MITUMORI_F", Stage::DemoOrdered}, {"KANRIXYOU_F", Progress::Completed}, {"KANRIXYOU_DAY", {}},
          {"DK_F", {}}, {"DEMO_KIRIKAE_F", DemoSwitch::Switched},
          {"NOUHIN_DAY", h[h.has("DEMO_KANRIXYOU_DAY") ? "DEMO_KANRIXYOU_DAY" : "NOUHIN_DAY"]}});
  h.copy(card, {{"HIYOU_F", "HIYOU_F"}, {"SEIKATUHOGO_F", "SEIKATUHOGO_F"}, {"HOKEN_RITU", "HOKEN_RITU"}});
  for (const char *planned : {"REN_SYOU_KAISI_DAY", "RENTARU_KAISIDAY", "RENTARU_NISUU", "SYOKAI_TENKENBI",
           "TEIKI_TENKENBI", "HIWARI_F", "HIWARI"})
    h.set(planned, {});
  for (int i = 0; i < v.lines.size(); ++i)
    v.lines.copy(i, h.row(), {{"NOUHIN_DAY", "NOUHIN_DAY"}, {"NOUHIN_F", "NOUHIN_F"}});
  lendAsBefore(t, v);
  QDate last;
  QList<qint64> lines;
  QList<Row> fetchedAfterAll;
  QMap<QDate, QList<qint64>> came;
  for (int i = 0; i < v.lines.size(); ++i) {
    lines << v.lines[i].integer("NO_ID");
    came[v.lines[i].day("NOUHIN_DAY")] << lines.last();
    const bool wasAgreed = v.lines[i].has("HIKIAGE_DAY");
    const QDate day = qMax(wasAgreed ? v.lines[i].day("HIKIAGE_DAY") : next, Clock::today());
    last = qMax(last, day);
    if (v.lines[i].integer("KANRIXYOU_F") == Progress::Completed) continue;  // it is fetched already
    put(v.lines, i,
        {{"MITUMORI_F", Stage::DemoOrdered}, {"KANRIXYOU_F", Progress::Completed}, {"RENTARU_KAISIDAY", {}},
            {"HIKIAGE_DAY", day}, {"HIKIAGE_F", PickupNote::Due}});
    fetchAtHome(v.lines, i, card);
    if (wasAgreed) fetchedAfterAll << v.lines[i];
  }
  askFetchersAgain(t, fetchedAfterAll);
  put(h, 0, {{"HIKIAGE_DAY", last}, {"HIKIAGE_YAKUSOKU_DAY", last}});
  writeHeaderAndLines(t, v);
  for (const QString table : {"HAXTUTIXYU_T", "HAISOU_YOTEI"})
    t.run("delete from " + table +
              " O where DEN_NO = :NO and not exists (select 1 from DEN_SUB where NO_ID = O.SUB_NO)",
        {{"NO", h["DEN_NO"]}});
  t.run("update HAXTUTIXYU_T set MITUMORI_F = :DEMO where DEN_NO = :NO",
      {{"DEMO", Stage::DemoOrdered}, {"NO", h["DEN_NO"]}});
  for (auto day = came.begin(); day != came.end(); ++day) moveTrips(t, h["DEN_NO"], *day, day.key());
  requestPickups(t, lines);
}

void refuseDelivered(const Row &header) {
  if (header.integer("KANRIXYOU_F") == Progress::Completed)
    throw Refused(
        "伝票商品は、すでに納品済みのため中止することが、できません。引き上げ処理をおこなってください。");
}

// Who rents nothing had the first day of his rentals, and
// his next inspection, from a voucher that is called off.
static void forgetStart(Transaction &t, const Row &header) {
  for (const auto &[card, planned] :
      ColumnMap{{"RENTARU_KAISI_DAY", "RENTARU_KAISIDAY"}, {"TENKEN_YOTEIDAY", "TEIKI_TENKENBI"}})
    t.run(QString(R"(
        update HON_MASTER set %1 = null
        where HON_CODE = :USER and %1 = :DAY and REN_F is distinct from :RUNNING and not exists (
          select 1 from DEN_MAIN
          where HON_CODE = :USER and DEN_NO <> :NO and KENMEI_F = :RENTAL and %2 = :DAY))")
              .arg(card, planned),
        {{"USER", header["HON_CODE"]}, {"DAY", header[planned]}, {"NO", header["DEN_NO"]},
            {"RUNNING", Renting::Running}, {"RENTAL", Business::Rental}});
}

// Nobody has completed their delivery, and they may never have come.
static void askWhatIsToFetch(Transaction &t, Voucher &v) {
  v.came = {};
  const Goods all = Goods::ofVoucher(v.header["DEN_NO"]);
  if (all.areOut() || !all.mayHaveCome()) return;
  QStringList goods;
  QList<qint64> lines;
  for (const Row &line : v.lines.all()) {
    if (isDiscount(line) || line.day("NOUHIN_DAY") > Clock::today()) continue;
    goods << display(line["NOUHIN_DAY"]) + "　" + line.text("HINMEI");
    lines << line.integer("NO_ID");
  }
  for (const int i :
      t.ticks("配送予定日を過ぎた商品です。利用者宅にある商品を選択してください。引上予定に入れます。\n"
              "レンタルしている場合は、削除せずに納品完了にしてください。",
          goods))
    v.came << lines[i];
}

void deleteRental(Transaction &t, Voucher &v) {
  v.header.lockAsRead(t);
  refuseDelivered(v.header.row());
  askWhatIsToFetch(t, v);
  forgetStart(t, v.header.row());
  const bool out = Goods::ofVoucher(v.header["DEN_NO"]).areOut();
  if (!out) tellWhatIsCalledOff(t, v);
  if (out || !v.came.isEmpty()) return lendAgain(t, v.header.integer("DEN_NO"), v.came);
  const Parameters given{{"NUMBER", v.header["DEN_NO"]}};
  for (const QString table : {"DEN_MAIN", "DEN_SUB", "DEN_SUB_KEIYAKU", "HAXTUTIXYU_T", "HAISOU_YOTEI"})
    t.run("delete from " + table + " where DEN_NO = :NUMBER", given);
  planVisits(t, v.header["DEN_NO"]);
}
