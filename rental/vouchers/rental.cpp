#include "rental.h"

#include "activity/schedule.h"
#include "app/goods.h"
#include "customers/user.h"
#include "rental/codes.h"
#include "rental/pickup_requests.h"
#include "vouchers/charge.h"
#include "vouchers/save.h"
#include "vouchers/trips.h"

// Before which none of its lines begins, wherever their delivery goes
static QDate agreedStart(const Voucher &v) {
  QDate first;
  for (const Row &line : v.lines.all()) {
    if (isDiscount(line)) continue;
    const QDate agreed = line.day("KAISI_YAKUSOKU_DAY");
    if (!agreed.isValid()) return {};
    if (!first.isValid() || agreed < first) first = agreed;
  }
  return first;
}

static void stamp(Voucher &v, Stage::Code stage) {
  static const ColumnMap start{{"REN_SYOU_KAISI_DAY", "RENTARU_KAISIDAY"}};
  if (stage == Stage::Ordered) v.header.set("KANRIXYOU_DAY", v.header["NOUHIN_DAY"]);
  const Row h = v.header.row();
  const bool withDelivery = h.day("REN_SYOU_KAISI_DAY") == qMax(h.day("NOUHIN_DAY"), agreedStart(v));
  for (int i = 0; i < v.lines.size(); ++i) {
    const Row before = v.lines[i];
    goWithHeader(v, i, start);
    if (v.lines[i]["RENTARU_KAISIDAY"] != before["RENTARU_KAISIDAY"]) {
      v.lines.set(i, "KAISI_YOTEI_DAY", {});  // a new plan
      if (withDelivery && before.day("KAISI_YAKUSOKU_DAY") > v.lines[i].day("RENTARU_KAISIDAY"))
        v.lines.set(i, "RENTARU_KAISIDAY", before["KAISI_YAKUSOKU_DAY"]);
    }
    if (stage == Stage::Made) continue;
    v.lines.set(i, "HIWARI_F", h["HIWARI_F"]);
    v.lines.set(
        i, "HANTUKI_DAY", h.integer("RENTARU_KAISI_F") == Period::Half ? h["RENTARU_KAISIDAY"] : Value());
  }
}

const Writing rentalWriting{.stamp = stamp};

void writeRental(Transaction &t, Voucher &v, Stage::Code stage) { writeVoucher(t, v, rentalWriting, stage); }

QList<Ending> rentalEndings() { return keepOrOrder(rentalWriting, printChecks, orderChecks); }

void startWithDelivery(Voucher &v) {
  whenMoved(v.header, "NOUHIN_DAY", [&v, &h = v.header](QDate before) {
    const QDate delivery = h.day("NOUHIN_DAY"), start = h.day("REN_SYOU_KAISI_DAY"), agreed = agreedStart(v);
    if (delivery != before && v.came.isEmpty() && (start < delivery || start == qMax(before, agreed)))
      h.set("REN_SYOU_KAISI_DAY", qMax(delivery, agreed));
  });
}

// The switch has kept the lines as they were lent. They are charged so again.
static void chargeAsLent(Transaction &t, Voucher &v) {
  static const QStringList planned =
      chargedColumns() + QStringList{"H_F", "RENTARU_KIKAN", "HIWARI_F", "HANTUKI_DAY", "ZEIKUBUN", "SYURUI",
                             "SERVISE_CODE", "SERVICE_NAME", "YOBOU_F", "HENKOUJIKOU", "NOUHIN_DAY"};
  const Parameters voucher{{"NO", v.header["DEN_NO"]}};
  for (const Row &lent : t.rows("select * from DEN_SUB_KEIYAKU where DEN_NO = :NO", voucher))
    if (const int line = v.lines.find("NO_ID", lent["NO_ID"]); line >= 0) {
      for (const QString &column : planned) v.lines.set(line, column, lent[column]);
      v.header.copy(lent, {{"RENTARU_KIKAN_F", "RENTARU_KAISI_F"}, {"RENTARU_KIKAN", "RENTARU_KIKAN"}});
    }
  t.run("delete from DEN_SUB_KEIYAKU where DEN_NO = :NO", voucher);
}

// A demo that was to be rented is at the user's home.
static void lendAgain(Transaction &t, qint64 DEN_NO) {
  Voucher v;  // as it is stored: what was called off is as it was, should the save fail
  v.open(DEN_NO);
  Record &h = v.header;
  const Row card = userCard(h.integer("HON_CODE"));
  const QDate day = qMax(h.day("HIKIAGE_DAY"), Clock::today());
  put(h, 0,
      {{"MITUMORI_F", Stage::DemoOrdered}, {"KANRIXYOU_F", Progress::Completed}, {"KANRIXYOU_DAY", {}},
          {"DK_F", {}}, {"DEMO_KIRIKAE_F", DemoSwitch::Switched}, {"HIKIAGE_DAY", day},
          {"NOUHIN_DAY", h["DEMO_KANRIXYOU_DAY"]}});
  h.copy(card, {{"HIYOU_F", "HIYOU_F"}, {"SEIKATUHOGO_F", "SEIKATUHOGO_F"}, {"HOKEN_RITU", "HOKEN_RITU"}});
  for (const char *planned : {"REN_SYOU_KAISI_DAY", "RENTARU_KAISIDAY", "RENTARU_NISUU", "SYOKAI_TENKENBI",
           "TEIKI_TENKENBI", "HIWARI_F", "HIWARI"})
    h.set(planned, {});
  for (int i = 0; i < v.lines.size(); ++i)
    v.lines.copy(i, h.row(), {{"NOUHIN_DAY", "NOUHIN_DAY"}, {"NOUHIN_F", "NOUHIN_F"}});
  chargeAsLent(t, v);
  QList<qint64> lines;
  QMap<QDate, QList<qint64>> came;
  for (int i = 0; i < v.lines.size(); ++i) {
    lines << v.lines[i].integer("NO_ID");
    came[v.lines[i].day("NOUHIN_DAY")] << lines.last();
    if (v.lines[i].integer("MITUMORI_F") != Stage::Ordered) continue;
    put(v.lines, i,
        {{"MITUMORI_F", Stage::DemoOrdered}, {"KANRIXYOU_F", Progress::Completed}, {"RENTARU_KAISIDAY", {}},
            {"HIKIAGE_DAY", day}, {"HIKIAGE_F", PickupNote::Due}});
    fetchAtHome(v.lines, i, card);
  }
  writeHeaderAndLines(t, v);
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

void deleteRental(Transaction &t, Voucher &v) {
  v.header.claim(t);
  refuseDelivered(v.header.row());
  forgetStart(t, v.header.row());
  if (Goods::ofVoucher(v.header["DEN_NO"]).areOut()) return lendAgain(t, v.header.integer("DEN_NO"));
  const Parameters given{{"NUMBER", v.header["DEN_NO"]}};
  for (const QString table : {"DEN_MAIN", "DEN_SUB", "DEN_SUB_KEIYAKU", "HAXTUTIXYU_T", "HAISOU_YOTEI"})
    t.run("delete from " + table + " where DEN_NO = :NUMBER", given);
  planVisits(t, v.header["DEN_NO"]);
}
