// The voucher of a demo in all its stages, and the small menu that leads from one to the next.
#include "app/code_names.h"
#include "app/dm_data.h"
#include "app/goods.h"
#include "codes.h"
#include "demo.h"
#include "doors.h"
#include "purchasing/doors.h"
#include "purchasing/orders/voucher_order.h"
#include "rental/delivery/doors.h"
#include "rental/lines/doors.h"
#include "rental/pickups/completion.h"
#include "switch.h"
#include "vouchers/areas.h"
#include "vouchers/header_rules.h"
#include "vouchers/later.h"
#include "vouchers/lending.h"
#include "vouchers/lent_forms.h"
#include "vouchers/line.h"
#include "vouchers/line_rules.h"
#include "vouchers/menu_calls.h"

static QWidget *termsArea(VoucherScreen &s) {
  Record &h = s.v.header;
  QList<Entry> entries = addresseeEntries(s, "HIYOU_F");
  entries << QList<Entry>{
      {"費用負担", wide(s.choice(h, "HIYOU_F", payers())), 2},
      {"保険負担率", s.row({s.box(h, "HOKEN_RITU", 3), s.note("%"), nullptr}), 2},
      {"ﾚﾝﾀﾙ期間", s.choice(h, "RENTARU_KAISI_F", periods, 5), 2},
  };
  return s.panel("支払先・デモ内容", entries << assistanceEntries(s), 2);
}

static QList<Entry> lendingDays(VoucherScreen &s) {
  const auto when = [&s, &h = s.v.header](const QString &day, const QString &caption, const QString &time) {
    return s.row({s.box(h, day, 10), s.captioned(caption, wide(s.choice(h, time, timesOfDay())))});
  };
  return {
      {"配送日", when("NOUHIN_DAY", "配送時間", "NOHIN_TIME"), 2},
      {"デモ終了日", when("HIKIAGE_DAY", "終了時間", "HIKIAGE_TIME"), 2},
  };
}

static VoucherArea headerWith(QList<Entry> (*delivery)(VoucherScreen &)) {
  return [delivery](VoucherScreen &s) {
    QList<QWidget *> areas{userArea(s), insuranceArea(s, show<Trentarugen_DENFRM>), termsArea(s)};
    const QList<Entry> where = delivery(s);
    return sideBySide(s, areas << s.panel("配送先", where + lendingDays(s), 2));
  };
}

static const QList<Field> demoLines{
    {"確認", "kakunin", 6, Look::Plain, lineOks},
    {"商コード", "SYOHIN_CODE", 9},
    {"品名", "HINMEI", 30},
    {"型式", "KATASIKI", 18},
    {"単位", "TANI2", 8, Look::Amount},
    {"単価", "M_TANKA", 10, Look::Amount},
    {"売上", "M_KINGAKU", 10, Look::Amount},
    {"税区分", "ZEIKUBUN", 8},
    {"消費税", "M_ZEIGAKU", 8, Look::Amount},
    {"請求額", "M_SEIKYU", 10, Look::Amount},
    {"仕入合計", "M_SIIREGAKU", 10, Look::Amount},
    {"利益額", "M_RIEKI", 10, Look::Amount},
};

// A new line is fetched like the one before it, and would
// start with the user's first rental while that is to come.
static void proposeLine(const Voucher &v) {
  if (v.lines.size()) handPickupPlace(v.lines[v.lines.size() - 1]);
  if (const QDate first = v.header.day("RENTARU_KAISIDAY"); first > Month::current().first())
    dmdata.line.set("RENTARU_KAISIDAY", first);
}

// Until the delivery

static void openToChange(Voucher &v) {
  v.open(dmdata.dmDEN_NO);
  bringUpToDate(v);
}

static VoucherForm undelivered(const QString &title) {
  return {
      .title = title,
      .open = openToChange,
      .rules = demoRules + VoucherRules{endByDelivery},
      .days = demoDays(),
      .header = headerWith(deliveryEntries),
      .lines = demoLines,
      .totals = lentTotals,
      .add = {.dialog = show<TDEMOsyoufrm>, .refusals = demoLineRefusals, .proposes = proposeLine},
      .change = {show<TDEMOsyoufrm>, changeRefusals},
      .removeCaption = "商品削除",
      .tools = {[](VoucherScreen &s) { return s.note("1か月分見積金額"); }},
      .endings = keepOrOrder(demoWriting),
  };
}

SCREEN(Tdemosinkifrm) {
  VoucherForm demo = undelivered("新規デモ");
  demo.open = startDemo;
  demo.rules << certificationMustLast << deliveryNeedsAddress;
  demo.takesUser = true;
  return editVoucher(owner, demo);
}

SCREEN(Tdemohenkoumaefrm) {
  VoucherForm demo = undelivered("デモ発注前変更");
  demo.onlyShown = {"KAIGONINTEI_DAY1", "KAIGONINTEI_DAY2"};
  demo.endings.last().caption = "デモ発注";
  return editVoucher(owner, demo);
}

SCREEN(Tdemohenkoufrm2) {
  VoucherForm demo = undelivered("デモ発注済変更");
  demo.rules =
      demoRules + VoucherRules{askWhatHasCome, endMovesAlong};  // its days are agreed with the supplier
  demo.days = {plannedDay("NOUHIN_DAY"), plannedDay("HIKIAGE_DAY")};
  demo.onlyShown = {"KAIGONINTEI_DAY1", "KAIGONINTEI_DAY2"};
  demo.change.dialog = show<TDEMOsyouHENfrm>;
  demo.endings = {
      {"印刷終了", writeOrderedDemo, [] { dmdata.dmHAXTUTYU_INSATU_F = AfterSave::OrderAndPrint; }}};
  return editVoucher(owner, demo);
}

// From the delivery on, nothing charges a line again.

static void openDelivered(Voucher &v) {
  v.open(dmdata.dmDEN_NO);
  v.refreshUser();
  v.header.set("NYURIXYOKU_DAY", Clock::today());
}

static VoucherForm delivered(const QString &title, const Ending &ending) {
  QList<Field> lines = demoLines.mid(1);
  lines.insert(3, {"数量", "M_SURIXYOU", 5, Look::Amount});
  return {
      .title = title,
      .open = openDelivered,
      .rules = deliveredRules,
      .days = {plannedDay("NOUHIN_DAY"), plannedDay("HIKIAGE_DAY")},
      .onlyShown = {"HIYOU_F", "SEIKATUHOGO_F", "HOKEN_RITU", "KOUHI_RITU", "KOUHI_RITU2", "RENTARU_KAISI_F"},
      .header = headerWith(deliveryEntries),
      .lines = lines,
      .totals = lentTotals,
      .change = {.dialog = show<TDEMOsyouKANFRM>,
          .ownTerms = true,
          .takes = [](Voucher &v, int line) { takePickup(v.lines, line); }},
      .endings = {ending},
  };
}

static QWidget *completion(VoucherScreen &s) {
  Record &h = s.v.header;
  auto *state = new QLabel(&s);
  h.rule("DEMO_KANRIXYOU_DAY", [state] { state->clear(); });  // until it is checked again
  const auto check = [&s, state] {
    s.judgeDays();
    state->setText("納品完了");
    s.noteWork();
    s.message("デモ終了日が、正しいかどうか確認してください");
    s.focus("HIKIAGE_DAY");
  };
  return s.row({s.captioned("納品完了日", s.box(h, "DEMO_KANRIXYOU_DAY", 10)), s.button("納品完了", check),
      state, plannedCompletion(s, "DEMO_KANRIXYOU_DAY")});
}

SCREEN(TDEMO_KANRIXYOUFRM) {
  VoucherForm demo = delivered("デモ納品完了", {.caption = "終了", .write = completeDemoDelivery});
  demo.open = [](Voucher &v) {
    Goods::ofVoucher(dmdata.dmDEN_NO).requireDecided();
    openDelivered(v);
    takeWhatHasCome(v);
    v.header.set("DEMO_KANRIXYOU_DAY", Clock::today());
  };
  demo.days << actualDay("DEMO_KANRIXYOU_DAY")
                   .notBefore(Clock::today().addDays(-10), "完了日が本日日付けの10日前以前になっています");
  demo.startsAt = "DEMO_KANRIXYOU_DAY";
  demo.tools = {completion};
  return editVoucher(owner, demo);
}

static QList<Entry> deliveredTo(VoucherScreen &s) {
  Record &h = s.v.header;
  QList<Entry> all{{"配送区分", wide(s.choice(h, "HAISOU_F", deliveryKinds())), 2}};
  const ColumnMap shown{{"配送先名", "HAISOU_NAME"}, {"配送電話", "HAISOU_TEL"}, {"〒", "HAISOU_YUBIN"},
      {"配送住所", "HAISOU_ADRESS"}, {"建物名", "HAISOU_TATEMONO"}, {"連絡事項", "HAISOU_RENRAKU"},
      {"納品完了日", "DEMO_KANRIXYOU_DAY"}};
  for (const auto &[caption, column] : shown) all << Entry{caption, wide(s.fixed(h, column)), 2};
  return all;
}

SCREEN(TDEMO_KANRIXYOU_HENFRM) {
  VoucherForm demo = delivered("デモ納品完了済変更", {.caption = "終了", .write = writeDeliveredDemo});
  demo.rules << certifiedForAYear;
  demo.onlyShown << "NINTEI_F"
                 << "NOUHIN_DAY"
                 << "NOHIN_TIME";
  demo.startsAt = "HIKIAGE_DAY";
  demo.header = headerWith(deliveredTo);
  demo.tools = {[](VoucherScreen &s) {
    return s.captioned("認定開始", s.month(s.v.header, "NINTEI_NEN", "NINTEI_TUKI"));
  }};
  return editVoucher(owner, demo);
}

// To a rental

static void openToSwitch(Voucher &v) {
  v.open(dmdata.dmDEN_NO);
  beginSwitch(v);
}

static QWidget *switchHeader(VoucherScreen &s) {
  return s.column({rentalHeader(s), s.note("デモレンタル切替後は、必ず納品完了処理を行なってください")});
}

SCREEN(Trenhenfrm1) {
  const auto results = [] {
    const bool some = voucherHeader(dmdata.dmDEN_NO).integer("DEMO_KIRIKAE_F") == DemoSwitch::Switched;
    dmdata.dmTEISEI_KUBUN = some ? AfterSwitch::SomeFetched : AfterSwitch::AllRented;
  };
  const VoucherForm form{
      .title = "デモ、レンタル切替",
      .open = openToSwitch,
      .rules = switchRules,
      .days = rentalDays().mid(1) << firstRentalDay() << plannedDay("NOUHIN_DAY"),
      .startsAt = "REN_SYOU_KAISI_DAY",
      .header = switchHeader,
      .lines = QList<Field>{{"切替", "HENKOUJIKOU", 6}} + lentLines,
      .totals = lentTotals,
      .change = {show<Tdemorenfrm>, decisionRefusals},
      .tools = {planWarning},
      .endings = {{"印刷・終了", writeSwitch, results}},
  };
  return editVoucher(owner, form);
}

static void change(Screen &s, const Row &demo) {
  const bool ordered = demo.integer("MITUMORI_F") == Stage::DemoOrdered;
  if (demo.integer("KANRIXYOU_F") == Progress::Completed) {
    if (ordered && show<TDEMO_KANRIXYOU_HENFRM>(&s)) show<Tinsatufrm2>(&s);
    return;
  }
  thenOrderAndPrint(ordered ? opens<Tdemohenkoufrm2> : opens<Tdemohenkoumaefrm>, opens<Tinsatufrm2>)(s);
  if (!ordered && voucherHeader(demo.integer("DEN_NO")).integer("KANRIXYOU_F") == Progress::Completed)
    s.message("伝票は納品完了済みです");  // by a colleague meanwhile
  s.accept();
}

static void switchToRental(Screen &s, const Row &demo) {
  if (show<Trenhenfrm1>(&s)) {
    const bool ordered = demo.integer("MITUMORI_F") == Stage::DemoOrdered,
               toFetch = dmdata.dmTEISEI_KUBUN == AfterSwitch::SomeFetched;
    const qint64 DEN_NO = demo.integer("DEN_NO");
    if (!ordered || VoucherOrder(DEN_NO).openLine(true) >= 0) show<Thaxtutixyufrm2>(&s);
    if (!isDemo(voucherHeader(DEN_NO))) show<Tinsaturenfrm>(&s);
    if (ordered && toFetch) show<Tidemonsatufrm>(&s);
  }
  s.accept();
}

SCREEN(Tdemohenmenufrm) {
  const qint64 DEN_NO = dmdata.dmDEN_NO;
  const auto asItIsNow = [DEN_NO](void (*go)(Screen &, const Row &)) {
    return [DEN_NO, go](Screen &s) {
      const Row demo = voucherHeader(dmdata.dmDEN_NO = DEN_NO);
      if (!isDemo(demo)) throw Refused("該当する伝票は、デモ伝票ではありません。");
      go(s, demo);
    };
  };
  const MenuGroup ways{
      "", {{"デモ内容変更", asItIsNow(change)}, {"レンタル伝票に切り替え", asItIsNow(switchToRental)}}};
  return menu(owner, {.title = "デモ変更内容選択",
                         .heading = QString("伝票番号　%1").arg(DEN_NO),
                         .pages = {{"デモ", {ways}}}});
}
