#include "checks.h"

#include "app/goods.h"
#include "app/working_dates.h"
#include "codes.h"
#include "vouchers/booking.h"
#include "vouchers/checks.h"
#include "vouchers/line_rules.h"
#include "vouchers/selling.h"
#include "vouchers/sold_line.h"

DayWindow worksToBegin() {
  return plannedDay("KOUJI_DAY1")
      .notBefore(Clock::today().addDays(-5), "着工日が本日より5日前以前になっています.");
}

QList<DayWindow> plannedDays() {
  const QDate from = Cycle::read().firstOpenDay(), to = Clock::today().addMonths(3);
  const QList<DayWindow> works{
      {"KANRIXYOU_DAY", from, to, "納品完了日が閉め日以前です。", "納品日が本日より90日以降になっています."},
      {"KOUJI_DAY2", from, to, "工事完了日が閉め日以前になっています.",
          "工事完了日が、3ヶ月先以降になっています."},
      worksToBegin(),
  };
  return works + collectionDays();
}

DayWindow worksBegun() { return actualDay("KOUJI_DAY1", Business::Renovation); }

DayWindow worksEnded() {
  return {"KOUJI_DAY2", {}, Clock::today().addMonths(2), {}, "工事完了日が、2ヶ月先以降になっています."};
}

DayWindow worksEndAtCompletion() {
  return worksEnded().notBefore(Clock::today().addDays(-10), "工事完了日が本日より10日以前になっています.");
}

DayWindow completionDay() {
  return correctedDay().notBefore(Clock::today().addMonths(-1).addDays(20),
      "完了予定日が閉め日以前である、または本日より10日以前になっています.");
}

DayWindow correctedDay() {
  return bookedDay("KANRIXYOU_DAY", correctedIntoClosedMonth, Business::Renovation);
}

QList<Case> worksLineChecks(const Row &line) {
  const bool insured = line.integer("HOKEN_TAI_F") == Cover::Insured;
  const bool built = insured && !isDiscount(line);
  return {
      productMissing(line),
      quantityMissing(line, chooseQuantity),
      needs(line, "SU_NAME", "単位を選択してください。"),
      needs(line, "HEYA_NAME", "部屋名が、選択されていません", built),
      needs(line, "BUBIN", "部分が、選択されていません", built),
      needs(line, "J_SYURUI_F", "改修内容が、選択されていません", insured),
      discountAboveZero(line),
      taxClassMissing(line),
  };
}

QList<Case> pricedLineChecks(const Row &line) { return worksLineChecks(line) << coverMissing(line); }

// What was finished long ago may lack more, and is billed again as it was.
static QList<Case> correctedLineChecks(const Row &line) {
  return line.has("MOTO_SUB_NO") ? QList{productMissing(line), quantityMissing(line, chooseQuantity)}
                                 : worksLineChecks(line);
}

namespace {
struct WorksChecks : Checks {
  using Checks::Checks;

  Case contents() const {
    bool ticked = false;
    for (qint64 work = Work::Handrail; work <= Work::Incidental; ++work)
      ticked |= h.integer(Work::tick(work)) != 0;
    return {!ticked, "改修内容のを最低1個レチェックしてください", Work::tick(Work::Handrail)};
  }
  QList<Case> parties(bool contact = false) const {
    return QList{needs("NAME"), needs("HAXTUTYU_SYAIN"), needs("FURIGANA"), needs("ADDRESS"), needs("SYAIN"),
               needs("MADO_SYAINCODE", contact), needs("RANKU"), needs("SEIBETU_F")} +
           billedTo();
  }
  Case paymentState() const { return ::needs(h, "SIHARAI_JIXYOUKYOU", "入金状況が、選択されていません。"); }
  Case lossExplained() const {
    return ::needs(h, "SAGAKU_RIYU",
        "最終利益が、完了前利益よりマイナスになっています。マイナスになった理由を入力してください。",
        h.integer("GM_RIEKISA") < 0);
  }
};

QList<Case> limit(const Voucher &v) {
  return limitChecks(v, 200000, "支給限度基準額は、20万円以下で入力してください。");
}

}  // namespace

QList<Case> worksOrderChecks(const Voucher &v) {
  const WorksChecks c(v);
  const bool first = c.h.integer("MITUMORI_F") != Stage::Ordered;
  return QList{c.contents(), c.lines(), c.oks()} + c.eachLine(pricedLineChecks) + c.parties(true) + limit(v) +
         QList{needs(c.h, "HONNIN_KANKEI", "建物所有者の本人との関係が、入力されていません"),
             needs(c.h, "TATE_SYOYU_NAME", "建物所有者名が、入力されていません"),
             needs(c.h, "HAISOU_NAME", "工事先が、入力されていません"),
             needs(c.h, "HAISOU_ADRESS", "工事住所が、入力されていません")} +
         c.worksDays() +
         QList{needs(c.h, "KANRIXYOU_DAY", "完了予定日が、入力されていません"),
             needs(c.h, "KOUJI_HOUHOU", "施工区分が、選択されていません", first),
             needs(c.h, "SYUKIN_F", "集金・振込が、選択されていません"), c.needs("NYUKIN"),
             needs(c.h, "SEIKYU_F", "請求書発行が、選択されていません。"), c.needs("SYUKIN_DAY")};
}

QList<Case> worksEstimateChecks(const Voucher &v) {
  const Checks c(v);
  return QList{c.lines()} + c.eachLine(pricedLineChecks) +
         QList{c.needs("NAME"), c.needs("FURIGANA"), c.needs("ADDRESS"), c.needs("SYAIN"),
             c.needs("MADO_SYAINCODE"), c.needs("RANKU"), c.needs("SNAME"), c.needs("SADDRESS")} +
         limit(v);
}

QList<Case> finishedWorksChecks(const Voucher &v) {
  const WorksChecks c(v);
  const bool nothingInsured = c.h.integer("HOKEN_F") == Cover::Insured && !c.h.integer("HOKENTAISYOU_GAKU");
  return QList<Case>{c.contents(), c.lines(),
             {v.awaitsOk(), "商品の使用、未使用確認が、すべて完了していません。", "SIYOU"}, c.paymentState(),
             {nothingInsured, "保険対象額が、入力されていません", "HOKEN_F"}} +
         c.eachLine(worksLineChecks) + c.parties() + QList{c.needs("NYUKIN")} + limit(v) +
         QList{needs(c.h, "HAISOU_NAME", "配送・工事先が、入力されていません"),
             needs(c.h, "HAISOU_ADRESS", "配送・工事住所が、入力されていません"), c.needs("SYUKIN_DAY")} +
         c.worksDays() + QList{c.lossExplained()};
}

QList<Case> blackVoucherChecks(const Voucher &v) {
  const WorksChecks c(v);
  return QList{c.paymentState()} + c.eachLine(correctedLineChecks) + limit(v) + QList{c.lossExplained()} +
         c.parties() + QList{c.needs("NYUKIN"), c.needs("SYUKIN_DAY")} + c.worksDays();
}

QList<Case> correctionChecks(const Voucher &v) {
  return QList{WorksChecks(v).contents()} + blackVoucherChecks(v);
}
