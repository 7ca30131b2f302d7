#include "rental.h"

#include "activity/codes.h"
#include "rental/codes.h"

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

void deleteRental(Transaction &t, Voucher &v) {
  v.header.claim(t);
  const Parameters given{
      {"NUMBER", v.header["DEN_NO"]}, {"OWN", ScheduleSource::Voucher}, {"OPEN", PickupState::Open}};
  for (const QString table : {"DEN_MAIN", "DEN_SUB", "HAXTUTIXYU_T", "HAISOU_YOTEI"})
    t.run("delete from " + table + " where DEN_NO = :NUMBER", given);
  t.run("delete from HIKIAGE_DATA where DEN_NO = :NUMBER and HIKI_F = :OPEN",
      given);  // of a demo that was switched
  t.run("delete from NIXTUPOU_YOTEI where DEN_NO = :NUMBER and RENDAN_F = :OWN",
      given);  // a claim may have its number
}
