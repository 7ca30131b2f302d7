// The dialogs for one line that is rented: in the month at
// hand, or in a month whose claim is corrected or looked at.
#include "app/carried.h"
#include "app/code_names.h"
#include "app/days.h"
#include "app/goods.h"
#include "app/numbers.h"
#include "app/tax_rates.h"
#include "decision.h"
#include "doors.h"
#include "ending.h"
#include "rental/codes.h"
#include "rented_month.h"
#include "vouchers/contract.h"
#include "vouchers/header_rules.h"
#include "vouchers/line.h"
#include "vouchers/line_dialog.h"
#include "vouchers/line_rules.h"

static const QString startDay = "RENTARU_KAISIDAY", endDay = "RENTARU_SYURIXYOU_DAY";

static QList<LinePanel> figures() {
  const auto amount = [](const QString &caption, const QString &column) {
    return Field{caption, column, 9, Look::Amount};
  };
  return {
      {"1か月分", {amount("単位", "STANI"), amount("単価", "M_TANKA"), amount("原価", "M_GENKA"),
                      amount("数量", "M_SURIXYOU")}},
      {"税", {{"税区分", "ZEIKUBUN", 9}, oneOf({"税率", "ZEIRITU", 9}, taxRates), amount("内税", "UTI_ZEI"),
                 amount("外税", "SOTO_ZEI"), amount("消費税", "M_ZEIGAKU")}},
      {"売上", {amount("売上", "M_KINGAKU"), amount("仕入額", "M_SIIREGAKU"), amount("利益", "M_RIEKI"),
                   amount("利益率 %", "RIEKI_RITU")}},
      {"売上の内訳", {amount("内税売上", "UTI_URIAGE"), amount("外税売上", "SOTO_URIAGE"),
                         amount("非課税売上", "HIKAZEI_URIAGE")}},
      {"請求", {amount("単位合計", "TANI2"), amount("国保請求額", "KOKUHO_SEIKYU"),
                   amount("公費請求額", "KOUHI_SEIKYU"), amount("利用者請求額", "RIYOUSA_SEIKYU"),
                   amount("売上（税込）", "M_SEIKYU")}},
  };
}

static QList<Field> product() {
  QList<Field> all = lentProduct();
  for (Field &f : all) {
    if (f.name == "KATASIKI") f.caption = "品番";
    if (f.name == "SIIRESAKI_NAME") f.caption = "仕入先名";
  }
  return all;
}

static LinePanel conditions(const QString &title, const QList<Field> &more = {}) {
  const QList<Field> all{
      {"レンタル開始日", "RENTARU_KAISIDAY", 11},
      {"レンタル日数", "RENTARU_NISUU", 3},
      {"費用負担", "HIYOU_F", 0, Look::Plain, payers()},
      {"生活保護", "SEIKATUHOGO_F", 0, Look::Plain, publicAssistance()},
  };
  return {title, all + more};
}

static QString spanOf(Month month) { return fromTo(month.first(), month.last()); }

static const QStringList priced{
    "M_TANKA", "M_GENKA", "STANI", "ZEIRITU", "HINMEI", "KATASIKI", "HIYOU_F", "RENTARU_NISUU"};

static bool isChosen(const Row &l) { return l.integer("KOBETU_KIKAN_F"); }  // by a button

// As soon as a day is typed, the contract's period is shown, unless somebody has chosen another. It knows
// nothing of his stays, so what it shows is no choice.
static void showContract(Record &l, Month month) {
  const auto contracts = [&l, month] {
    const QDate start = l.day(startDay);
    return periodByContract(start, l.day(endDay), qMax(month, Month(start)));
  };
  const qint64 opened = l.integer("RENTARU_KIKAN_F");
  const bool byDay = l.integer("HIWARI_F") == Proration::ByDay;
  if (byDay || (opened && opened != contracts())) return;
  for (const QString &day : {startDay, endDay})
    l.rule(day, [&l, contracts] {
      const qint64 period = contracts();
      if (!isChosen(l) && l.integer("HIWARI_F") != Proration::ByDay && l.integer("RENTARU_KIKAN_F") != period)
        showPeriod(l, 0, period);
    });
}

// The period and the proration, each with its buttons. A
// line by the day is only marked: its figures are typed.
static QWidget *terms(
    LineDialog &d, Month month, const Choices &periods, std::function<void(Period::Code)> chosen = {}) {
  Record &l = d.line;
  showContract(l, month);
  const auto choose = [&l, chosen](Period::Code period) {  // it counts, too, where it was shown already
    l.set("KOBETU_KIKAN_F", period);
    if (chosen) chosen(period);
  };
  const auto byDay = [&d, &l] {
    if (!isChosen(l) && l.integer("RENTARU_KIKAN_F") == Period::Half) showPeriod(l, 0, Period::Full);
    l.set("HIWARI_F", Proration::ByDay);
    l.set("HIWARI_DAY", Clock::today());
    d.message(byDayTyped);
  };
  const auto byMonth = [&d, &l, opened = l.row(), price = dmdata.byTheMonth, daysIf = dmdata.daysIf] {
    if (opened.integer("HIWARI_F") != Proration::ByDay) {
      l.set("HIWARI_F", Proration::None);
      l.set("HIWARI_DAY", {});
      return d.message("日割区分を通常にする場合は、単位、単価、原価を1ヶ月分の金額に修正してください");
    }
    Row its = price();
    if (daysIf) its.set("RENTARU_NISUU", daysIf(l.day(endDay), {}));
    for (const char *figure : {"STANI", "M_TANKA", "M_GENKA", "RENTARU_NISUU"})
      if (l[figure] != opened[figure]) its.set(figure, l[figure]);  // typed already
    d.fill([&] { l.copy(its, chargedByTheMonth); });
  };
  return d.row({d.captioned("請求期間", d.fixed(l, "RENTARU_KIKAN", 7)), periodButtons(d, periods, choose),
      d.captioned("日割区分", d.fixed(l, "HIWARI_F", 0, Look::Plain, prorations)), d.aside("日割", byDay),
      d.aside("通常", byMonth), d.fixed(l, "YOBOU_KUBUN", 0, Look::Plain, rentalKinds), nullptr});
}

// The end of one line

static QList<Case> pickupAddressMissing(const Row &l, bool ends = true) {
  const bool isFetched = ends && !isDiscount(l) && !staysThere(l);
  return {
      needs(l, "HIKI_TAN_F", "終了の場合は、引き上げ依頼を選択してください", isFetched),
      needs(l, "HIKI_NAME", "終了の場合は、引き上げ先氏名入力してください", isFetched),
      needs(l, "HIKI_TEL", "終了の場合は、引き上げ先電話番語を入力してください", isFetched),
      needs(l, "HIKI_ADRESS", "終了の場合は、引き上げ先住所を入力してください", isFetched),
  };
}

static bool hasEnded(const Row &l) { return l.integer("END_F") == LineEnd::Ended; }

static QWidget *endBoxes(LineDialog &d, Month month, std::function<QList<Case>(const Row &)> dayRefusals,
    const QString &notice = {}) {
  Record &l = d.line;
  limitDay(l, plannedDay("HIKIAGE_DAY", month.first()));
  withdrawWithDays(l, {endDay, "HIKIAGE_DAY"}, "END", "END_F");
  const auto countDays = [&l, start = l.day(startDay), daysIf = dmdata.daysIf] {
    if (l.integer("HIWARI_F") == Proration::ByDay) return;  // they are typed
    const qint64 days = std::get<qint64>(daysIf(l.day(endDay), {}));
    l.set("RENTARU_NISUU", days ? qMax<qint64>(1, days + l.day(startDay).daysTo(start)) : 0);
  };
  l.rule(startDay, countDays);
  // Without its end, the line has another period. The figures of its days are never halved.
  l.rule(endDay, [&l, countDays, ended = hasEnded(l.row()), without = dmdata.periodIfNotEnded] {
    countDays();
    const bool byDay = l.integer("HIWARI_F") == Proration::ByDay;
    if (!ended || l.has(endDay)) return;
    l.set("KOBETU_KIKAN_F", {});
    showPeriod(l, 0, byDay ? qint64(Period::Full) : without);
  });
  l.rule(endDay, [&l] {
    if (l.has(endDay) && !isDiscount(l.row()) && !staysThere(l.row())) fetchAtHome(l);
  });
  const auto confirm = [=, &d, &l] {
    refuseAny(dayRefusals(l.row()) + pickupAddressMissing(l.row()));
    l.set("END", "終了");
    l.set("END_F", LineEnd::Ended);
    if (!notice.isEmpty()) d.message(notice);
    d.focus("RENTARU_NISUU");  // what is charged comes next, as after the end of all
  };
  const auto takeBack = [&d, &l, ended = hasEnded(l.row())] {
    for (const QString column :
        {"RENTARU_SYURIXYOU_DAY", "HIKIAGE_DAY", "HIKIAGE_TIME", "HIKI_TAN_F", "HIKI_BUNRUI_F"})
      l.set(column, {});
    clearPickupAddress(l);
    if (!ended && l.integer("HIWARI_F") == Proration::ByDay) d.message(stillByDay);
  };
  return d.row({d.captioned("レンタル終了日", d.box(l, endDay)),
      d.captioned("引上日", d.box(l, "HIKIAGE_DAY")), d.captioned("引上時間", pickupTimeBox(d, l, "連絡待")),
      d.button("終了確認", confirm), d.aside("終了取消", takeBack), d.fixed(l, "END", 5), nullptr});
}

static void startWithin(LineDialog &d, Month month) {
  d.line.check(startDay, [month](const Row &, const Value &day) { refuseAny({startsOutside(day, month)}); });
}

SCREEN(Trentanhenkoufrm) {
  const Month month = Month::current();
  const bool isNew = Month(dmdata.line.day("RENTARU_KAISIDAY")) == month;  // nothing is claimed of it yet
  const auto periods = [month](LineDialog &d) {
    const auto warn = [&d](Period::Code period) {
      if (period != Period::Half || hasEnded(d.line.row())) return;
      d.message(
          "当月のみ請求が、半月になります。"
          "レンタルを終了したい場合は、レンタル終了日引き上げ日を入力し終了確認をしてください.");
    };
    return terms(d, month, chargedPeriods, warn);
  };
  const Row opened = dmdata.line;
  const QString charged = isShownAway(opened, month) ? "　休止中のため、当月は請求されません" : "";
  const auto dayRefusals = [=](const Row &l) {
    return QList{endDayMissing(l), endsOutside({l, opened}, month)} + pickupMissing(l);
  };
  const LineForm form{
      .title = "レンタル中商品内容変更",
      .conditions =
          conditions("レンタル条件変更　当月期間 " + spanOf(month) + charged, {{"納品日", "NOUHIN_DAY", 11}}),
      .decisions = periods,
      .product = product(),
      .figures = figures(),
      .typed = priced + QStringList{"SYOHIN_CODE", isNew ? "RENTARU_KAISIDAY" : ""},
      .picks = {{"ZEIKUBUN", pickTaxClass}, {"SIIRESAKI_NAME", pickSupplier}},
      .note =
          "生活保護は、前の画面の「生活保護・支払」で変更します。\n"
          "レンタルを終了せずに請求期間を半月にすると当月請求分のみ半月請求になります。",
      .own =
          [=](LineDialog &d) {
            limitMonthDays(d.line, month.days());
            if (isNew) startWithin(d, month);
            return d.column({pickupPanel(d), endBoxes(d, month, dayRefusals)});
          },
      .ownIsRare = true,
      .charge = runningCharge(),
      .refusals =
          [=](const Record &line) {
            const Row l = line.row();
            return rentedLineChecks({l, opened}, month, false) + pickupAddressMissing(l, hasEnded(l));
          },
  };
  return editLine(owner, form);
}

// The line of a claim

static QWidget *dayTabs(LineDialog &d, QWidget *end, const QString &suffix, const QString &note = {}) {
  QWidget *suspended = d.row({d.captioned("休止日", d.fixed(d.line, "NYUIN_DAY")), d.note(note), nullptr});
  QWidget *resumed = d.row({d.captioned("再開日", d.box(d.line, "TAIIN_DAY")), nullptr});
  QTabWidget *all = d.tabs({{"レンタル終了", end}, {"休止" + suffix, suspended}, {"再開" + suffix, resumed}});
  if (d.onlyShows) all->setCurrentIndex(2);
  return all;
}

SCREEN(Trentanhenkoudenfrm) {
  dmdata.line.set("NYURIXYOKU_DAY", Clock::today());
  const auto days = [](LineDialog &d) {
    const auto shown = [&d](const QString &caption, const QString &column) {
      return d.captioned(caption, d.fixed(d.line, column, 11));
    };
    QWidget *end = d.row({d.fixed(d.line, "END", 5), shown("レンタル終了日", endDay),
        shown("引き上げ日", "HIKIAGE_DAY"), shown("引上時間", "HIKIAGE_TIME"), nullptr});
    return d.column({dayTabs(d, end, "処理"), pickupPanel(d)});
  };
  QList<LinePanel> amounts = figures();  // a view has two in a row
  amounts[0].boxes << amounts.takeAt(1).boxes;
  amounts[1].boxes << amounts.takeAt(2).boxes;
  const LineForm form{
      .title = "レンタル商品確認",
      .conditions = conditions(
          "", {{"期間", "RENTARU_KIKAN", 7}, {"納品日", "NOUHIN_DAY", 11}, {"日付", "NYURIXYOKU_DAY", 11}}),
      .product = product(),
      .figures = amounts,
      .own = days,
  };
  return showLine(owner, form);
}

static Month correctedMonth() { return Month(dmdata.dmNEN, dmdata.dmTUKI); }

static LineForm claimLine(const QString &title, Month month) {
  return {
      .title = title,
      .conditions = conditions("提供期間 " + spanOf(month)),
      .product = product(),
      .figures = figures(),
      .typed = priced + QStringList{"RENTARU_KAISIDAY", "M_SURIXYOU"},
      .picks = {{"ZEIKUBUN", pickTaxClass}},
      .charge = runningCharge(),
  };
}

static bool editClaimLine(QWidget *owner, const LineForm &form) {
  if (!editLine(owner, form)) return false;
  if (Row &line = dmdata.line; line.integer("HIWARI_F") == Proration::ByDay)
    line.set("HIWARI_DAY", line["RENTARU_KAISIDAY"]);
  return true;
}

static void pickClaimedProduct(LineDialog &d) {
  refuseAny({
      needs(d.line, "HIYOU_F", "費用負担を入力してください。"),
      needs(d.line, "SEIKATUHOGO_F", "生活保護を選択してください。"),
      needs(d.line, "RENTARU_KIKAN_F", "レンタル期間を選択してください。"),
      needs(d.line, "RENTARU_KAISIDAY", "レンタル開始日を選択してください。"),
  });
  pickRentalProduct(d);
}

static void startClaimLine() {
  Row &line = dmdata.line;
  for (const char *column : {"HENKOU_F", "HIKIAGE_F", "RENTARU_KAISIDAY"}) line.set(column, {});
  line.set("HIWARI_F", Proration::None);
  line.set("NYUKAYOTEO_DAY", Clock::today());
  line.set("SUBINDEX", 1);
  line.set("DEN_NO", drawn(newNumber));
}

SCREEN(Trentanhenkoufrm_T) {
  const Month month = correctedMonth();
  startClaimLine();
  LineForm form = claimLine("レンタル商品追加", month);
  form.decisions = [month](LineDialog &d) {
    startWithin(d, month);
    d.line.rule("RENTARU_KAISIDAY",
        [&l = d.line] { l.set("RENTARU_NISUU", daysLeftInMonth(l.day("RENTARU_KAISIDAY"))); });
    return terms(d, month, periods);
  };
  form.picks << QList<LinePick>{
      {"SYOHIN_CODE", pickClaimedProduct}, {"SIIRESAKI_NAME", pickSupplier}, {"MEKER", pickMaker}};
  form.note = "※発注・配送・スケジュールには、一切反映しません。";
  form.startsAt = "RENTARU_KAISIDAY";
  form.refusals = [month](const Record &line) -> QList<Case> {
    return rentedLineChecks({line.row(), {}}, month, true);
  };
  return editClaimLine(owner, form);
}

SCREEN(Trentanhenkoufrm_k) {
  const Month month = correctedMonth();
  LineForm form = claimLine("商品内容変更", month);
  form.typed << "SYOHIN_CODE";
  form.decisions = [month](LineDialog &d) {
    startWithin(d, month);
    d.line.check(
        "RENTARU_KIKAN_F", [](const Row &l, const Value &v) { refuseAny({runsForNothing(l, v, true)}); });
    return terms(d, month, {{Period::Full, "全月"}, {Period::Half, "半月分"}, {Period::NoCharge, "なし"}});
  };
  const Row opened = dmdata.line;
  const auto dayRefusals = [=](const Row &l) {
    return QList{endDayMissing(l)} + pickupMissing(l) << endsOutside({l, opened}, month);
  };
  const QString begun = dmdata.dmHANTUKI_F == RentalStart::Earlier
                            ? ""
                            : "レンタルは該当月に開始されています。請求期間を確認して選択してください。";
  form.own = [=](LineDialog &d) {
    limitDay(d.line,
        {"TAIIN_DAY", d.line.day("NYUIN_DAY"), month.last(), "再開日は、休止日の後の日付を入力してください。",
            "再開日は、期間中の日付を入力してください。"});
    return d.column(
        {pickupPanel(d), dayTabs(d, endBoxes(d, month, dayRefusals, begun), "日確認",
                             "※商品の個別休止は、できません。休止は、メイン画面でおこなってください。")});
  };
  form.ownIsRare = true;
  form.refusals = [=](const Record &line) {
    const Row l = line.row();
    return rentedLineChecks({l, opened}, month, true) + pickupAddressMissing(l, hasEnded(l));
  };
  return editClaimLine(owner, form);
}

// The start of a line whose first month is over, but not confirmed: it may lie in each month since then

static void tellWhichMonth(LineDialog &d, QDate before) {
  Record &l = d.line;
  const QDate start = l.day(startDay);
  if (Month(start) == Month(before)) return;
  const qint64 period = l.integer("RENTARU_KIKAN_F");
  const bool byDay = l.integer("HIWARI_F") == Proration::ByDay,
             part = byDay || (period == Period::Half && period != firstPeriod(before));
  if (byDay) priceByMonth(l, dmdata.dmHOKEN_RITU);
  if (part) put(l, 0, {{"RENTARU_KIKAN_F", {}}, {"RENTARU_KIKAN", {}}});
  d.message(Month(start).text() + "分から、請求します。" +
            (part ? "\nレンタル期間と日割区分を選択し直してください。" : ""));
}

static void startSince(LineDialog &d, Month open) {
  Record &l = d.line;
  l.check(startDay, [open](const Row &, const Value &day) {
    checkRentalStart(day.index() ? std::get<QDate>(day) : QDate(), open);
  });
  whenMoved(l, startDay, [&d, &l](QDate before) {
    const QDate start = l.day(startDay), end = l.day(endDay);
    const qint64 after = Month(end) == Month(start) ? daysLeftInMonth(end) : 0;
    l.set("RENTARU_NISUU", qMax<qint64>(1, daysLeftInMonth(start) - after));
    tellWhichMonth(d, before);
  });
}

SCREEN(Trentankaisifrm) {
  const LineForm form{
      .title = "レンタル開始日訂正",
      .conditions = conditions("レンタル条件", {{"納品日", "NOUHIN_DAY", 11}}),
      .decisions =
          [](LineDialog &d) {
            startSince(d, correctedMonth());
            return terms(d, correctedMonth(), periods);
          },
      .product = product(),
      .figures = figures(),
      .typed = {startDay, "RENTARU_NISUU", "STANI", "M_TANKA", "M_GENKA"},
      .charge = runningCharge(),
      .startsAt = startDay,
      .refusals = [](const Record &line) -> QList<Case> {
        const Row l = line.row();
        return {{!l.integer("RENTARU_KIKAN_F"), "請求期間を選択してください。"}, endsBeforeItBegins(l)};
      },
  };
  return editClaimLine(owner, form);
}
