#include "lent_forms.h"

#include "app/code_names.h"
#include "app/dm_data.h"
#include "areas.h"
#include "line_rules.h"
#include "rental/lines/doors.h"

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
          {"費用負担", s.choice(h, "HIYOU_F", payers(), 9)},
          {"保険負担率", s.row({s.box(h, "HOKEN_RITU", 3), s.note("%")})},
          {"初回レンタル日", s.box(h, "RENTARU_KAISIDAY", 10)},
          {"配送日", s.box(h, "NOUHIN_DAY", 10)},
          {"配送時間", s.choice(h, "NOHIN_TIME", timesOfDay(), 8)},
      },
      9);
}

QWidget *rentalHeader(VoucherScreen &s) {
  return s.column({
      sideBySide(s, {userArea(s), insuranceArea(s, show<Trentarugen_DENFRM>), payerArea(s), deliveryArea(s)}),
      rentalTerms(s),
  });
}

LineForm lentLineEntry(const QString &title) {
  const QString byDay =
      dmdata.line.integer("HIWARI_F") == Proration::ByDay
          ? "※日割の場合は、商品を選択後日割分の単位、単価、原価を計算し、変更してください。\n"
          : "";
  return {
      .title = title,
      .conditions = {"",
          {
              {"期間", "RENTARU_KIKAN", 8},
              {"日割区分", "HIWARI_F", 6, Look::Plain, prorations},
              {"介護・予防", "YOBOU_KUBUN", 16, Look::Plain, rentalKinds},
              {"費用負担", "HIYOU_F", 0, Look::Plain, payers()},
              {"生活保護", "SEIKATUHOGO_F", 0, Look::Plain, publicAssistance()},
          }},
      .typed = {"M_TANKA", "M_GENKA", "STANI", "ZEIRITU", "HINMEI", "KATASIKI", "HIYOU_F"},
      .picks = {{"SYOHIN_CODE", pickRentalProduct}, {"ZEIKUBUN", pickTaxClass},
          {"SIIRESAKI_NAME", pickSupplier}, {"MEKER", pickMaker}},
      .repeats = true,
      .note = byDay +
              "※同一商品を複数個数登録する場合は、複数行で入力してください。数量は1で固定になっています。"
              "前入力ボタンをクリックすると直前で入力した商品が、コピーされます。",
      .refusals = lentLineChecks,
  };
}
