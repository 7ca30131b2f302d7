#include "lending.h"

#include "app/tax_rates.h"
#include "app/working_dates.h"
#include "contract.h"
#include "line_rules.h"
#include "terms.h"

QList<DayWindow> rentalDays() {
  const QDate today = Clock::today(), latest = today.addMonths(1).addDays(-10);
  const QString later =  // its start moves with its delivery
      "20日先以降は、入力できません。\n"
      "それより先の日は、発注の後に、納品・引上予定表で入力してください。";
  return QList<DayWindow>{
             {"NOUHIN_DAY", today.addMonths(-1).addDays(10), latest, "20日以前は、入力できません。", later},
             {"REN_SYOU_KAISI_DAY", Cycle::read().openMonth().first(), latest,
                 "前月以前の日付けは、入力できません", later},
         } +
         inspectionDays();
}

QList<DayWindow> inspectionDays() {  // one that is overdue on the card stands
  return {plannedDay("SYOKAI_TENKENBI", {}), plannedDay("TEIKI_TENKENBI", {})};
}

DayWindow firstRentalDay() {
  return {
      "RENTARU_KAISIDAY", {}, Clock::today().addMonths(1).addDays(-11), "", "20日先以降は、入力できません。"};
}

void bringUpToDate(Voucher &v) {
  v.refreshUser();
  v.header.set("NYURIXYOKU_DAY", Clock::today());
  const bool othersPay = followHeader(v);
  const Row h = v.header.row();
  for (int i = 0; i < v.lines.size(); ++i) {
    if (v.lines[i].integer("HENKOU_F") != LineChange::Switched) {  // else it was decided
      const Value period = periodOfLine(h, v.lines[i].day("RENTARU_KAISIDAY"));
      put(v.lines, i,
          {{"RENTARU_KIKAN_F", period}, {"RENTARU_KIKAN", periods.text(period)},
              {"KOBETU_KIKAN_F", {}}});  // of a delivery that was taken back
    }
    const bool byDay = v.lines[i].integer("HIWARI_F") == Proration::ByDay;
    if (othersPay || !misfit(v.lines[i], v.terms).isEmpty() ||
        byDay != (h.integer("HIWARI_F") == Proration::ByDay))
      v.lines.set(i, "kakunin", LineOk::Awaited);
  }
  if (v.awaitsOk()) v.tell(costsChanged + howToConfirm);
  if (exceedsPlan(v) && !isDemo(v.header.row()))
    v.tell(
        "計画単位で利用可能な単位を超過しています。"
        "月末までに単位の調整を行なうか、ケアマネに単位を確認してください");
}

const QList<Field> lentLines{
    {"確認", "kakunin", 6, Look::Plain, lineOks},
    {"TAISUコード", "TAISU_CODE", 14},
    {"品名", "HINMEI", 30},
    {"型式", "KATASIKI", 18},
    {"単位", "TANI2", 8, Look::Amount},
    {"売上", "M_KINGAKU", 10, Look::Amount},
    {"仕入合計", "M_SIIREGAKU", 10, Look::Amount},
    {"税区分", "ZEIKUBUN", 8},
    oneOf({"税率", "ZEIRITU", 6}, taxRates),
    {"消費税", "M_ZEIGAKU", 8, Look::Amount},
    {"請求額", "M_SEIKYU", 10, Look::Amount},
    {"利益額", "M_RIEKI", 10, Look::Amount},
};

const QList<Field> lentTotals{
    {"単位合計", "TANI2"},
    {"売上合計", "M_KINGAKU"},
    {"内税", "UTI_ZEI"},
    {"外税", "SOTO_ZEI"},
    {"税合計", "M_ZEIGAKU"},
    {"税込売上", "M_SEIKYU"},
    {"国保額", "KOKUHO_SEIKYU"},
    {"公費額", "KOUHI_SEIKYU"},
    {"利用者額", "RIYOUSA_SEIKYU"},
    {"仕入合計", "M_SIIREGAKU"},
    {"利益額", "M_RIEKI"},
};

QList<Case> changeRefusals(const Voucher &v) {
  const Row h = v.header.row();
  return {
      needs(h, "RENTARU_KIKAN", "先にレンタル期間を入力してください").at("RENTARU_KAISI_F"),
      needs(h, "HIYOU_F", "先に費用負担を入力してください"),
      needs(h, "SEIKATUHOGO_F", "生活保護利用内容を先に選択してください"),
  };
}

QList<Case> termsRefusals(const Voucher &v) {
  const Row h = v.header.row();
  return {
      needs(h, "RENTARU_KIKAN", "先にレンタル期間を入力してください").at("RENTARU_KAISI_F"),
      needs(h, "HIYOU_F", "先に費用負担を入力してください"),
      needs(h, "SEIKATUHOGO_F", "生活保護利用を先に選択してください"),
      needs(h, "HOKEN_RITU", "保険負担率を入力してください", h.integer("HIYOU_F") != CostClass::SelfPay),
  };
}
