// The dialogs for one line of a demo. Each says where the
// line is fetched from: nothing lent may be forgotten.
#include "app/carried.h"
#include "app/code_names.h"
#include "app/days.h"
#include "app/masters/doors.h"
#include "demo.h"
#include "doors.h"
#include "rental/lines/ending.h"
#include "rental/lines/rented_month.h"
#include "switch.h"
#include "vouchers/lent_forms.h"
#include "vouchers/line_rules.h"

static QList<Field> terms() {
  return {
      {"費用負担", "HIYOU_F", 0, Look::Plain, payers()},
      {"レンタル期間", "RENTARU_KIKAN", 8},
      {"生活保護", "SEIKATUHOGO_F", 0, Look::Plain, publicAssistance()},
  };
}

static QWidget *homeOrContractor(LineDialog &d) { return pickupPanelNaming(d, "利用者宅", "契約者"); }

SCREEN(TDEMOsyoufrm) {
  LineForm form = lentLineEntry("デモ商品入力");
  form.conditions.boxes = terms() << Field{"介護・予防", "YOBOU_KUBUN", 16, Look::Plain, rentalKinds};
  form.own = pickupPanel;
  form.refusals = demoLineChecks;
  return editLine(owner, form);
}

SCREEN(TDEMOsyouHENfrm) {
  const LineForm form{
      .title = "デモ商品確認 変更",
      .conditions = {"商品レンタル条件", terms()},
      .typed = {"M_GENKA", "M_TANKA", "STANI", "ZEIRITU", "HIYOU_F"},
      .picks = {{"ZEIKUBUN", pickTaxClass}},
      .note = "商品内容を変更する場合は、商品を削除して追加を行なってください。",
      .own = homeOrContractor,
      .refusals = pickupPlaceChecks,
  };
  return editLine(owner, form);
}

// What its user buys stays there.
static QWidget *pickup(LineDialog &d) {
  limitDay(d.line, plannedDay("HIKIAGE_DAY"));
  return d.column(
      {homeOrContractor(d), d.row({d.captioned("引上日", d.box(d.line, "HIKIAGE_DAY")),
                                d.captioned("引上時間", pickupTimeBox(d, d.line, "連絡待ち")), nullptr})});
}

SCREEN(TDEMOsyouKANFRM) {
  const LineForm form{
      .title = "デモ引上予定変更",
      .conditions = {"商品レンタル条件", terms() << Field{"レンタル開始予定日", "RENTARU_KAISIDAY"}},
      .own = pickup,
      .charge = {[](Record &) {}, {}},  // it is shown as it was charged
      .startsAt = "HIKI_TAN_F",
      .refusals = [](const Record &line) { return pickupPlaceChecks(line) << pickupDayMissing(line); },
  };
  return editLine(owner, form);
}

// At the switch

static QList<Case> pickupDayRefusals(QDate day) {
  const DayWindow window = demoDays().last();
  if (!day.isValid()) return {};
  return {
      {day > Clock::today().addMonths(1), "1ヶ月先以降は、入力できません。", "HIKIAGE_DAY"},
      {day < window.from, window.tooEarly, "HIKIAGE_DAY"},
  };
}

// A demo that was never ordered has nothing at the user's.
static QList<Case> pickupTimeRefusals(const Record &line) {
  if (voucherHeader(line.integer("DEN_NO")).integer("MITUMORI_F") != Stage::DemoOrdered) return {};
  return QList<Case>{
             needs(line, "HIKIAGE_DAY", "引上日を入力してください。"),
             needs(line, "HIKIAGE_TIME", "引上時間を入力してください。"),
         } +
         pickupDayRefusals(line.day("HIKIAGE_DAY"));
}

static const QString otherService = "予防の場合は、このサービスコードは、使えません";
static bool isOtherService(const Record &line, qint64 YOBOU_F) {
  return isOtherService(line.integer("YOBOU_KUBUN"), YOBOU_F, line.integer("HIYOU_F"));
}

static QList<Case> decidedRefusals(const Record &line) {
  const QList<Case> all{
      needs(line, "SYOHIN_CODE", "商品をテーブルから選択してください。"),
      needs(line, "HENKOUJIKOU", "レンタル開始か、デモ引上げを選択してください。"),
      {!isFetched(line.row()) && isOtherService(line, line.integer("YOBOU_F")), otherService, "SERVICE_NAME"},
  };
  if (!isFetched(line.row())) return all;
  return all + pickupTimeRefusals(line) +
         QList<Case>{
             needs(line, "HIKI_TAN_F", "引上依頼先が、選択入力されていません。"),
             needs(line, "HIKI_NAME", "引上先名が、入力されていません。"),
             needs(line, "HIKI_ADRESS", "引上先住所が、入力されていません。"),
         };
}

static void pickService(LineDialog &d) {
  if (!d.show<TserviceT2frm>(&d)) return;
  if (isOtherService(d.line, dmdata.dmYOBOU_F)) throw Refused(otherService);
  take(d.line, 0,
      {{"SERVISE_CODE", &dmdata.dmSERVISE_CODE}, {"SERVICE_NAME", &dmdata.dmSERVICE_NAME},
          {"YOBOU_F", &dmdata.dmYOBOU_F}});
}

// Whatever was decided before, the person decides again.
// A line that was to be fetched costs nothing until then.
static void undecide(LineDialog &d) {
  Record &line = d.line;
  if (isFetched(line.row())) fetchLine(line, 0);
  line.set("HENKOUJIKOU", {});
  line.set("HENKOU_F", LineChange::Changed);
  line.check("HIKIAGE_DAY", [](const Row &l, const Value &day) {
    if (day.index() && l.integer("HENKOU_F") == LineChange::Changed)
      refuseAny(pickupDayRefusals(std::get<QDate>(day)));
  });
  line.rule("HIKIAGE_DAY", [&d, &line] {
    if (!line.has("HIKIAGE_DAY") && line.integer("HENKOU_F") == LineChange::Changed)
      d.message("引き上げ日が、未入力です。");
  });
}

static QWidget *decisions(LineDialog &d) {
  Record &line = d.line;
  const AsLent lent{
      connection->integer("select H_F from DEN_SUB where NO_ID = :LINE", {{"LINE", line["NO_ID"]}}),
      line.integer("RENTARU_KIKAN_F"), line.text("RENTARU_KIKAN")};
  undecide(d);
  const auto rent = [&line, lent] {
    refuseAny({
        needs(line, "RENTARU_KIKAN", "レンタル期間を入力してください。"),
        needs(line, "HIYOU_F", "支払い区分を入力してください."),
    });
    rentLine(line, 0, lent, dmdata.dmHOKEN_RITU);
  };
  const auto fetch = [&line] {
    refuseAny(pickupTimeRefusals(line));
    fetchLine(line, 0);
  };
  const auto staysFree = [&line](Period::Code) {
    if (isFetched(line.row())) fetchLine(line, 0);
  };
  QWidget *period = periodButtons(d, {{Period::Full, "全月"}, {Period::Half, "半月分"}}, staysFree);
  return d.row({
      period,
      d.captioned("引上日", d.box(line, "HIKIAGE_DAY", 10)),
      d.captioned("引上時間", d.choice(line, "HIKIAGE_TIME", timesOfDay(), 8)),
      nullptr,
      d.aside("レンタル切替", rent),  // an Enter after the day must not decide
      d.aside("デモ引取", fetch),
      d.captioned("判断", d.fixed(line, "HENKOUJIKOU", 6)),
  });
}

SCREEN(Tdemorenfrm) {
  const LineForm form{
      .title = "レンタル切替・デモ引取判断",
      .conditions = {"レンタル開始条件",
          {
              {"レンタル期間（請求期間）", "RENTARU_KIKAN", 8},
              {"費用区分", "HIYOU_F", 0, Look::Plain, payers()},
              {"生活保護", "SEIKATUHOGO_F", 0, Look::Plain, publicAssistance()},
              {"介護・予防", "YOBOU_KUBUN", 16, Look::Plain, rentalKinds},
          }},
      .decisions = decisions,
      .typed = {"HIYOU_F", "M_TANKA", "STANI", "M_GENKA", "ZEIRITU"},
      .picks = {{"ZEIKUBUN", pickTaxClass}, {"SERVICE_NAME", pickService}},
      .note = "※レンタル切替もしくは、デモ引取りを選択してください。",
      .own = pickupPanel,
      .costsNothing = isFetched,
      .startsAt = "HIKIAGE_DAY",
      .refusals = decidedRefusals,
  };
  return editLine(owner, form);
}
