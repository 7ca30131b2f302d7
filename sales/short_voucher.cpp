// The short form of a sale or a renovation, without benefit or delivery address: to look it up, and to change
// it and confirm the customer's order before the goods are ordered.
#include "app/carried.h"
#include "app/code_names.h"
#include "app/masters/doors.h"
#include "app/tax_rates.h"
#include "customers/handover.h"
#include "doors.h"
#include "menu_parts.h"
#include "payments/doors.h"
#include "renovation/checks.h"
#include "renovation/renovation.h"
#include "sale.h"
#include "vouchers/areas.h"
#include "vouchers/booking.h"
#include "vouchers/charge.h"
#include "vouchers/checks.h"
#include "vouchers/line.h"
#include "vouchers/line_rules.h"
#include "vouchers/selling.h"
#include "vouchers/sold_line.h"

namespace {
// On screen

QWidget *billing(VoucherScreen &s) {
  Record &h = s.v.header;
  QList<Entry> entries = officeEntries(s);
  entries << Entry{"事業者番号", s.fixed(h, "JIGYOSHANO", 12), 2};
  entries << Entry{"保険番号", s.box(h, "HOKENNO", 12), 2};
  entries << addresseeEntries(s, "TUDOTEIKI_F");
  entries << QList<Entry>{
      {"請求区分",
          wide(s.choice(h, "TUDOTEIKI_F", choices("select SEIKYU_F, SEIKYU from SEIKYUT order by 1"))), 2},
      {"閉め日", s.box(h, "SIME_DAY", 4)},
      {"回収日", s.box(h, "KAISYU_DAY", 4)},
  };
  return s.panel("施設・請求先", entries, 2);
}

QWidget *work(VoucherScreen &s) {
  Record &h = s.v.header;
  const auto pickSubject = [&s, &h] {
    if (!s.show<Tkenmeifrm>(&s)) return;
    if (soldKinds.text(dmdata.dmKENMEI_F).isEmpty())
      throw Refused("用品販売か住宅改修を選択してください。", "KENMEI");
    take(h, 0, {{"KENMEI", &dmdata.dmKENMEI}, {"KENMEI_F", &dmdata.dmKENMEI_F}});
  };
  const auto when = [&](const QString &day, const QString &time) {
    return s.row(
        {s.box(h, day, 10), s.captioned("時間", s.choice(h, time, texts({"AM", "PM"}), 3)), nullptr});
  };
  return s.panel("用品販売・住宅改修",
      {
          {"件名", wide(s.picked(h, "KENMEI", pickSubject)), 2},
          {"配送方法", wide(s.choice(h, "NOUHIN_HOUHOU", texts({"配送", "配達", "引き取り"}))), 2},
          {"配送日", when("NOUHIN_DAY", "NOHIN_TIME"), 2},
          {"施工区分", wide(s.choice(h, "KOUJI_HOUHOU", texts({"外注施工", "自社施工"}))), 2},
          {"開始日", when("KOUJI_DAY1", "KOUKI_TIME1"), 2},
          {"終了日", when("KOUJI_DAY2", "KOUKJI_TIME2"), 2},
          {"施工時間", s.box(h, "KOUJI_YOTEITIME", 5), 2},
          {"積算段階", s.fixed(h, "DEN_DANKAI", 8), 2},
          {"受注日", s.fixed(h, "JIXYUTIXYU_DAY", 10), 2},
      },
      2);
}

QWidget *terms(VoucherScreen &s) {
  Record &h = s.v.header;
  const Choices ways = texts({"納品後現金", "掛売1回", "掛売2回", "掛売り3回", "クレジット"});
  const Choices answers = yesOrNo();
  return s.panel("支払い条件",
      {
          {"支払方法", wide(s.choice(h, "SYHARAIHOUHOU", ways)), 2},
          {"入金種類", wide(s.choice(h, "NYUKIN", texts({"集金", "振込"}))), 2},
          {"納品発行", wide(s.choice(h, "NOUHINHAXTUKOU", answers)), 2},
          {"集金日", s.box(h, "SYUKIN_DAY", 10), 2},
          {"集金日2", s.box(h, "SYUKIN_DAY2", 10), 2},
          {"集金日3", s.box(h, "SYUKIN_DAY3", 10), 2},
          {"特記事項", s.memo(h, "TOXTUKI_MEMO", 3), 2},
      },
      2);
}

QWidget *header(VoucherScreen &s) { return sideBySide(s, {userArea(s), billing(s), work(s), terms(s)}); }

const Choices taxClasses{{TaxClass::Included, "内税"}, {TaxClass::Added, "外税"}, {TaxClass::None, "非課税"}};

QList<Field> lines(bool typed) {
  const auto field = [typed](const Field &f) { return typed ? editable(f) : f; };
  return {
      {"商コード", "SYOHIN_CODE", 8},
      {"項目", "KOUMOKU", 18},
      field({"品名", "HINMEI", 30}),
      field(oneOf({"税区分", "ZEI_F", 8}, taxClasses)),
      field({"数量", "M_SURIXYOU", 5, Look::Amount}),
      field({"単価", "M_TANKA", 9, Look::Amount}),
      field({"原価", "M_GENKA", 9, Look::Amount}),
      {"金額", "M_KINGAKU", 9, Look::Amount},
      field(oneOf({"税率", "ZEIRITU", 5}, taxRates)),
      {"消費税", "M_ZEIGAKU", 8, Look::Amount},
      {"仕入合計", "M_SIIREGAKU", 9, Look::Amount},
      {"利益額", "M_RIEKI", 9, Look::Amount},
  };
}

const QList<Field> totals{{"総売上", "M_KINGAKU"}, {"総仕入額", "M_SIIREGAKU"}, {"消費税", "M_ZEIGAKU"},
    {"請求額", "M_SEIKYU"}, {"利益額", "M_RIEKI"}};

QWidget *paid(VoucherScreen &s) {
  Record &h = s.v.header;
  h.copy(awaitsPayment(h.row()), {{"NYUKIN_GOUKEI", "NYUKIN_GOUKEI"}, {"NYU_ZAN", "NYU_ZAN"}});
  const auto payments = [&s, &h] {
    if (!h.integer("NYUKIN_GOUKEI")) throw Refused("入金が、ありません");
    dmdata.dmDEN_NO = h.integer("DEN_NO");
    s.show<Tnyukindenfrm>(&s);
  };
  return s.row({s.captioned("入金合計", s.fixed(h, "NYUKIN_GOUKEI", 9, Look::Amount)),
      s.captioned("請求残", s.fixed(h, "NYU_ZAN", 9, Look::Amount)), s.button("入金情報", payments)});
}

// Changing

void linesAreTyped(Voucher &v) {
  v.lines.check("M_SURIXYOU", [](const Row &, const Value &quantity) {
    if (!quantity.index() || std::get<qint64>(quantity) < 1) throw Refused("数量を入力してください。");
  });
  v.lines.check("ZEI_F", [](const Row &, const Value &taxClass) {
    if (taxClasses.text(taxClass).isEmpty()) throw Refused("税区分を入力してください。");
  });
  v.lines.rule("ZEI_F", [&l = v.lines](int line) {
    if (!l[line].integer("ZEI_F")) return;  // it is still to be chosen
    const Row usual =
        connection->row("select * from ZEI_T where ZEI_T = :CLASS", {{"CLASS", l[line]["ZEI_F"]}});
    l.set(line, "ZEIKUBUN", usual["ZEIBUNRUI"]);
    if (l[line].decimal("ZEIRITU") == 0 || usual.decimal("ZEIRITU") == 0)
      l.set(line, "ZEIRITU", usual["ZEIRITU"]);
  });
  for (const QString &column : saleCharge().reads)
    v.lines.rule(column, [&v](int line) { chargeSale(v.lines, line); });
}

void takeProduct(Voucher &v, int line) {  // -1 is a new one
  if (line < 0) {
    startLine();
    proposeTaxClass(v.lines);
  }
  dmdata.line.set("SYOHIN_CODE", dmdata.dmSYOHIN_CODE);
  for (const auto &refuse : v.beforeLine) refuse(line);
  if (line < 0) {
    line = v.lines.add();
    v.lines.set(line, "SUBINDEX", v.lines.size());
    v.lines.unchecked([&] { takeTaxClass(v.lines, line, dmdata.line); });
    for (const auto &number : v.afterNewLine) number(line);
  }
  v.lines.unchecked([&] { takeSoldProduct(v.lines, line); });  // a discount's tax may still be to be chosen
  if (v.lines[line].integer("SIKIXYU_TAI_F") != Mark::On || !v.lines[line].has("HOKEN_TAI_F"))
    v.lines.set(line, "HOKEN_TAI_F", Cover::Uninsured);
}

QWidget *addButton(VoucherScreen &s) {
  return s.button("行追加", [&s] {
    if (s.show<TKOUMOKU_TFRM2>(&s)) takeProduct(s.v, -1);
  });
}

QList<Case> storeChecks(const Voucher &v) {
  const Checks c(v);
  QList<Case> lines{c.lines()};
  for (const Row &line : v.lines.all())
    lines << quantityMissing(line) << discountAboveZero(line)
          << needs(line, "ZEI_F", "税区分を入力してください。");
  return lines +
         QList<Case>{c.needs("NAME"), c.needs("FURIGANA"), c.needs("ADDRESS"), c.needs("SYAIN"),
             c.needs("RANKU"), c.needs("TEL"), needs(c.h, "TATEMONO", "建物名が、入力されていません")} +
         c.addressee() + QList<Case>{needs(c.h, "STATEMONO", "請求先建物名が、入力されていません")};
}

void checkOrder(const Voucher &v) {
  const Row h = v.header.row();
  const bool periodic = h.integer("TUDOTEIKI_F") == BillingKind::Periodic;
  const bool sale = h.integer("KENMEI_F") == Business::Sale;
  refuseAny({
      needs(h, "TUDOTEIKI_F", "都度請求、定期請求を入力してください。"),
      needs(h, "SIME_DAY", "閉め日を入力してください（例20）", periodic),
      needs(h, "KAISYU_DAY", "回収日を入力してください（例20）", periodic),
      needs(h, "SYHARAIHOUHOU", "支払方法が、入力されていません"),
      needs(h, "NYUKIN", "入金種類が、入力されていません"),
      needs(h, "NOUHINHAXTUKOU", "納品書発行が、入力されていません"),
      needs(h, "SYUKIN_DAY", "集金日が、入力されていません"),
      needs(h, "KENMEI", "件名が、入力されていません"),
      needs(h, "NOUHIN_HOUHOU", "用品販売の配送方法が、入力されていません。", sale),
      needs(h, "NOUHIN_DAY", "用品販売の配送日が、入力されていません。", sale),
      needs(h, "NOHIN_TIME", "用品販売の配送時間が、入力されていません。", sale),
      needs(h, "KOUJI_HOUHOU", "施工区分が、入力されていません。", !sale),
  });
  refuseAny(Checks(v).worksDays(!sale));
  refuseAny(sale ? dispatchDay().refusals(h["NOUHIN_DAY"]) : worksToBegin().refusals(h["KOUJI_DAY1"]));
  refuseAny({needs(h, "KOUJI_YOTEITIME", "施工予定時間が、入力されていません。", !sale)});
}

void confirmOrder(Voucher &v) {
  Record &h = v.header;
  refuseAny(storeChecks(v));
  checkOrder(v);
  h.set("DEN_DANKAI", "受注");
  h.set("JIXYUTIXYU_DAY", Clock::today());
  h.set("DENDANF", Booking::Booked);
  h.set("NYUKIN_F", Settlement::Unpaid);
  if (h.integer("TUDOTEIKI_F") == BillingKind::EachTime)
    for (const char *day : {"SIME_DAY", "KAISYU_DAY"}) h.set(day, {});
}

// Orders that wait for their entry follow the lines.
void store(Transaction &t, Voucher &v) {
  Record &h = v.header;
  const bool confirmed = h.integer("DENDANF") == Booking::Booked;
  if (confirmed) h.set("GM_SEIKXYUZAN", v.lines.total("M_SEIKYU").rounded());
  h.set("TUDO_TEIKI", choices("select SEIKYU_F, SEIKYU from SEIKYUT").text(h["TUDOTEIKI_F"]));
  writeVoucher(t, v, {.arrival = arrivalDay(h.row()), .toKeep = storeChecks, .toOrder = storeChecks},
      h.integer("RENTARU_UKETUKEDANKAI") == Stage::Ordered ? Stage::Ordered : Stage::Made);
  Record card("HON_MASTER");
  card.load(t, "select * from HON_MASTER where HON_CODE = :USER", {{"USER", h["HON_CODE"]}});
  card.copy(h.row(), {{"TUDOTEIKI_F", "TUDOTEIKI_F"}, {"TUDO_TEIKI", "TUDO_TEKI"}, {"SIME_DAY", "SIME_DAY"},
                         {"KAISYU_DAY", "KAISYU_DAY"}});
  saveCard(t, card);
  if (confirmed) copyToLedger(t, h["DEN_NO"]);
}

void openToChange(Voucher &v) {
  v.open(dmdata.dmDEN_NO);
  const Record &h = v.header;
  refuseAny({
      {soldKinds.text(h["KENMEI_F"]).isEmpty(), "該当する伝票は、レンタルです。"},
      {h.integer("DENDANF") >= Booking::Booked || h.integer("MITUMORI_F") != Stage::Made,
          "入力された伝票は、すでに確定済みです。経理の方に相談して変更してください。"},
  });
  v.refreshUser();
}
}  // namespace

SCREEN(Tyohindenfrm) {
  const auto asBilled = [](Voucher &v) {
    v.open(dmdata.dmDEN_NO);
    for (int i = 0; i < v.lines.size(); ++i) v.lines.set(i, "M_SURIXYOU", orderedQuantity(v.lines[i]));
  };
  const VoucherForm view{
      .title = "用品販売・住改検索用",
      .open = asBilled,
      .rules = {numberedLines},
      .onlyShows = true,
      .header = header,
      .lines = lines(false),
      .totals = totals,
      .tools = {paid},
      .endings = {{"印刷・終了"}},
  };
  return editVoucher(owner, view) && showPrintMenu(owner);
}

SCREEN(Tyohinhenkoufrm1) {
  const VoucherForm change{
      .title = "用品販売変更伝票",
      .open = openToChange,
      .rules = {contactByCard, ageByBirthday, addressByDelivery, oneLineAProduct, numberedLines,
          benefitByLimit, linesAreTyped, endMovesWithStart},
      .days = collectionDays() << dispatchDay() << worksToBegin() << plannedDay("KOUJI_DAY2"),
      .takesUser = true,
      .header = header,
      .lines = lines(true),
      .totals = totals,
      .change = {.dialog = show<TKOUMOKU_TFRM2>, .takes = takeProduct},
      .removeCaption = "行削除",
      .tools = {addButton,
          [](VoucherScreen &s) { return s.button("受注確定", [&s] { confirmOrder(s.v); }); }},
      .endings = {{"印刷・終了", store}},
  };
  return editVoucher(owner, change);
}
