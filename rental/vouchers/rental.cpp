#include "rental.h"

#include "activity/schedule.h"
#include "app/goods.h"
#include "customers/user.h"
#include "rental/codes.h"
#include "rental/pickup_requests.h"
#include "vouchers/charge.h"

static void stamp(Voucher &v, Stage::Code stage) {
  if (stage == Stage::Ordered) v.header.set("KANRIXYOU_DAY", v.header["NOUHIN_DAY"]);
  const Row h = v.header.row();
  for (int i = 0; i < v.lines.size(); ++i) {
    v.lines.set(i, "RENTARU_KAISIDAY", h["REN_SYOU_KAISI_DAY"]);
    if (stage == Stage::Made) continue;
    v.lines.set(i, "HIWARI_F", h["HIWARI_F"]);
    v.lines.set(
        i, "HANTUKI_DAY", h.integer("RENTARU_KAISI_F") == Period::Half ? h["RENTARU_KAISIDAY"] : Value());
  }
}

const Writing rentalWriting{.stamp = stamp};

void writeRental(Transaction &t, Voucher &v, Stage::Code stage) { writeVoucher(t, v, rentalWriting, stage); }

QList<Ending> rentalEndings() { return keepOrOrder(rentalWriting, printChecks, orderChecks); }

// The switch had decided to fetch this line, for nothing. It can be rented after all.
static void lendAsOrdered(Transaction &t, Voucher &v, int i) {
  const Row h = v.header.row();
  put(v.lines, i,
      {{"H_F", t.integer("select max(H_F) from HAXTUTIXYU_T where SUB_NO = :LINE",
                   {{"LINE", v.lines[i]["NO_ID"]}})},
          {"RENTARU_KIKAN_F", h["RENTARU_KAISI_F"]}, {"RENTARU_KIKAN", h["RENTARU_KIKAN"]}});
  MEISAI_KEISAN(v.lines, i, h.integer("HOKEN_RITU"));
}

// A demo that was to be rented is at the user's home.
static void lendAgain(Transaction &t, Voucher &v) {
  Record &h = v.header;
  const Row card = userCard(h.integer("HON_CODE"));
  const QDate day = qMax(h.day("HIKIAGE_DAY"), Clock::today());
  put(h, 0,
      {{"MITUMORI_F", Stage::DemoOrdered}, {"KANRIXYOU_F", Progress::Completed}, {"KANRIXYOU_DAY", {}},
          {"DK_F", {}}, {"DEMO_KIRIKAE_F", DemoSwitch::Switched}, {"HIKIAGE_DAY", day},
          {"NOUHIN_DAY", h["DEMO_KANRIXYOU_DAY"]}});
  for (const char *planned :
      {"REN_SYOU_KAISI_DAY", "RENTARU_KAISIDAY", "RENTARU_NISUU", "SYOKAI_TENKENBI", "TEIKI_TENKENBI"})
    h.set(planned, {});
  QList<qint64> lines;
  for (int i = 0; i < v.lines.size(); ++i) {
    lines << v.lines[i].integer("NO_ID");
    v.lines.copy(i, h.row(), {{"NOUHIN_DAY", "NOUHIN_DAY"}, {"NOUHIN_F", "NOUHIN_F"}});
    if (v.lines[i].integer("H_F") == Ordering::DemoFetched) lendAsOrdered(t, v, i);
    if (v.lines[i].integer("MITUMORI_F") != Stage::Ordered) continue;
    put(v.lines, i,
        {{"MITUMORI_F", Stage::DemoOrdered}, {"KANRIXYOU_F", Progress::Completed}, {"RENTARU_KAISIDAY", {}},
            {"HIKIAGE_DAY", day}, {"HIKIAGE_F", PickupNote::Due}});
    fetchAtHome(v.lines, i, card);
  }
  writeHeaderAndLines(t, v);
  t.run("update HAXTUTIXYU_T set MITUMORI_F = :DEMO where DEN_NO = :NO",
      {{"DEMO", Stage::DemoOrdered}, {"NO", h["DEN_NO"]}});
  planDeliveries(t, v, {});
  unschedule(t, h.integer("DEN_NO"), Activity::RentalDelivery);
  requestPickups(t, lines);
}

void refuseDelivered(const Row &header) {
  if (header.integer("KANRIXYOU_F") == Progress::Completed)
    throw Refused(
        "伝票商品は、すでに納品済みのため中止することが、できません。引き上げ処理をおこなってください。");
}

// Who rents nothing had the first day of his rentals from a voucher that is called off.
static void forgetStart(Transaction &t, const Row &header) {
  t.run(R"(
      update HON_MASTER H set RENTARU_KAISI_DAY = null
      where HON_CODE = :USER and RENTARU_KAISI_DAY = :START and REN_F is distinct from :RUNNING
        and not exists (
          select 1 from DEN_MAIN
          where HON_CODE = :USER and DEN_NO <> :NO and KENMEI_F = :RENTAL and RENTARU_KAISIDAY = :START))",
      {{"USER", header["HON_CODE"]}, {"START", header["RENTARU_KAISIDAY"]}, {"NO", header["DEN_NO"]},
          {"RUNNING", Renting::Running}, {"RENTAL", Business::Rental}});
}

void deleteRental(Transaction &t, Voucher &v) {
  v.header.claim(t);
  refuseDelivered(v.header.row());
  forgetStart(t, v.header.row());
  if (Goods::ofVoucher(v.header["DEN_NO"]).areOut()) return lendAgain(t, v);
  const Parameters given{{"NUMBER", v.header["DEN_NO"]}, {"OWN", ScheduleSource::Voucher}};
  for (const QString table : {"DEN_MAIN", "DEN_SUB", "HAXTUTIXYU_T", "HAISOU_YOTEI"})
    t.run("delete from " + table + " where DEN_NO = :NUMBER", given);
  t.run("delete from NIXTUPOU_YOTEI where DEN_NO = :NUMBER and RENDAN_F = :OWN",
      given);  // a claim may have its number
}
