#include "rental.h"

#include "rental/lines/doors.h"
#include "vouchers/areas.h"
#include "vouchers/line_rules.h"

static QWidget *deliveryArea(VoucherScreen &s) {
  QList<Entry> entries = deliveryEntries(s);
  entries << Entry{"初回点検日", s.box(s.v.header, "SYOKAI_TENKENBI", 10), 2};
  entries << Entry{"6か月点検日", s.box(s.v.header, "TEIKI_TENKENBI", 10), 2};
  return s.panel("配送・点検", entries, 2);
}

static QWidget *rentalTerms(VoucherScreen &s) {
  Record &h = s.v.header;
  return s.panel("",
      {
          {"今回開始日", s.box(h, "REN_SYOU_KAISI_DAY", 10)},
          {"日間", s.box(h, "RENTARU_NISUU", 3)},
          {"レンタル期間", s.choice(h, "RENTARU_KAISI_F", periods, 5)},
          {"日割区分", s.choice(h, "HIWARI_F", prorations, 5)},
          {"費用負担", s.choice(h, "HIYOU_F", choices("select RIYOU_CODE, RIYOU from RIYOU_T order by 1"), 9)},
          {"保険負担率", s.row({s.box(h, "HOKEN_RITU", 3), s.note("%")})},
          {"初回レンタル日", s.box(h, "RENTARU_KAISIDAY", 10)},
          {"配送日", s.box(h, "NOUHIN_DAY", 10)},
          {"配送時間", s.choice(h, "NOHIN_TIME", texts({"AM", "PM", "指定無し", "未定"}), 8)},
      },
      9);
}

QWidget *rentalHeader(VoucherScreen &s) {
  return s.column({
      sideBySide(s, {userArea(s), insuranceArea(s, show<Trentarugen_DENFRM>), payerArea(s), deliveryArea(s)}),
      rentalTerms(s),
  });
}

static void stamp(Voucher &v, Stage::Code stage) {
  if (stage == Stage::Ordered) v.header.set("KANRIXYOU_DAY", v.header["NOUHIN_DAY"]);
  const Row h = v.header.row();
  for (int i = 0; i < v.lines.size(); ++i) {
    v.lines.set(i, "RENTARU_KAISIDAY", h["REN_SYOU_KAISI_DAY"]);
    if (stage == Stage::Made) continue;
    v.lines.copy(i, h, {{"HIWARI_F", "HIWARI_F"}, {"SEIKATUHOGO_F", "SEIKATUHOGO_F"}});
    v.lines.set(i, "HANTUKI_DAY", h.integer("RENTARU_KAISI_F") == Period::Half ? h["RENTARU_KAISIDAY"] : Value());
  }
}

const Writing rentalWriting{.stamp = stamp};

void writeRental(Transaction &t, Voucher &v, Stage::Code stage) { writeVoucher(t, v, rentalWriting, stage); }

QList<Ending> rentalEndings() { return keepOrOrder(rentalWriting, printChecks, orderChecks); }
