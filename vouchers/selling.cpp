#include "selling.h"

#include "app/carried.h"
#include "app/code_names.h"
#include "app/goods.h"
#include "app/masters/doors.h"
#include "app/tax_rates.h"
#include "areas.h"
#include "booking.h"
#include "charge.h"
#include "payments/doors.h"

void cashOnDelivery(Voucher &v) {
  const auto follow = [&h = v.header] {
    if (h.text("NYUKIN") == paidAtOnce && h.has("KANRIXYOU_DAY")) h.set("SYUKIN_DAY", h["KANRIXYOU_DAY"]);
  };
  v.header.rule("NYUKIN", follow);
  v.header.rule("KANRIXYOU_DAY", follow);
}

void payerWhoeverIsAssisted(Voucher &v) {
  v.afterUser << [&v] { v.resumePayment(); };
}

QList<DayWindow> collectionDays() {
  return {
      {"SYUKIN_DAY", {}, Clock::today().addMonths(3).addDays(-1), "", "3ヶ月先以降は、入力できません。"},
      plannedDay("SYUKIN_DAY2"),
      plannedDay("SYUKIN_DAY3"),
  };
}

void startSelling(Voucher &v, Business::Code kind) {
  v.start(kind, soldKinds.text(kind));
  v.header.set("AKA_KURO_F", Colour::Ordinary);
  v.header.set("HOKEN_F", Cover::Uninsured);
}

static QString changedPrices(const Row &line, const Row &now, const ColumnMap &prices) {
  QString all;
  for (const auto &[price, its] : prices)
    if (line.integer(its) != now.integer(price))
      all += QString("　%1 %2→%3円")
                 .arg(its == "M_TANKA" ? "単価" : "原価", display(line[its], Look::Amount),
                     display(now[price], Look::Amount));
  return all;
}

// The copied prices may be months old, or were agreed for that customer alone: only the person knows. Another
// supplier comes with his own cost, whatever was agreed.
static void offerTodaysPrices(Voucher &v, qint64 source) {
  static const ColumnMap price{{"M_TANKA2", "M_TANKA"}}, cost{{"M_GENKA2", "M_GENKA"}},
      supplier{{"SIIRESAKICODE", "SIIRESAKI_CODE"}, {"SIIRE", "SIIRESAKI_NAME"}};
  QHash<qint64, Row> products;
  for (const Row &p : connection->rows(
           "select distinct P.SYOCODE, P.M_TANKA2, P.M_GENKA2, P.SIIRESAKICODE, P.SIIRE from DEN_SUB S"
           " join SYOHIN_T P on P.SYOCODE = S.SYOHIN_CODE where S.DEN_NO = :NO",
           {{"NO", source}}))
    if (p.integer("M_TANKA2")) products[p.integer("SYOCODE")] = p;  // the others are priced by hand
  QList<std::pair<int, ColumnMap>> offers;
  QStringList said;
  for (int i = 0; i < v.lines.size(); ++i) {
    const Row line = v.lines[i], now = products.value(line.integer("SYOHIN_CODE"));
    if (!now.columns || isDiscount(line)) continue;
    const auto offer = [&](const ColumnMap &columns, const QString &changed) {
      if (changed.isEmpty()) return;
      offers << std::pair(i, columns);
      said << line.text("HINMEI") + changed;
    };
    const bool isAnother = line.integer("SIIRESAKI_CODE") && now.integer("SIIRESAKICODE") &&
                           line["SIIRESAKI_CODE"] != now["SIIRESAKICODE"];
    const ColumnMap prices = isAnother ? price : price + cost;
    offer(prices, changedPrices(line, now, prices));
    if (isAnother)
      offer(supplier + cost, "　仕入先 " + line.text("SIIRESAKI_NAME") + "→" + now.text("SIIRE") +
                                 changedPrices(line, now, cost));
  }
  if (offers.isEmpty()) return;
  const auto chosen = v.ticks(
      "コピーした伝票と、今の商品マスターとで、価格や仕入先が違います。\n"
      "今の内容にするものにチェックをつけて、「決定」を押してください。",
      said);
  for (const int one : chosen.value_or(QList<int>())) {
    const auto &[line, columns] = offers[one];
    v.lines.copy(line, products[v.lines[line].integer("SYOHIN_CODE")], columns);
    chargeSale(v.lines, line);
  }
}

void copyLines(Voucher &v, qint64 DEN_NO, const QStringList &more) {
  static const QStringList sold{"JIXYUN_NO", "SYOHIN_CODE", "KOUMOKU_CODE", "KOUMOKU", "HINMEI", "KATASIKI",
      "MAKERCODE", "MEKER", "TAISU_CODE", "NEBIKI_F", "SIIRESAKI_CODE", "SIIRESAKI_NAME", "M_TANKA",
      "M_GENKA", "M_SURIXYOU", "M_ZEIGAKU", "ZEI_F", "ZEIKUBUN", "ZEIRITU", "HOKEN_TAI_F", "SIKIXYU_TAI_F",
      "KEAMANENAME"};
  for (const Row &source : connection->rows(
           "select * from DEN_SUB where DEN_NO = :NO order by " + v.lineOrder, {{"NO", DEN_NO}})) {
    if (!wasOrdered(source)) continue;
    const int line = v.lines.add();
    for (const QString &column : sold + more) v.lines.set(line, column, source[column]);
    v.lines.set(line, "M_SURIXYOU", qAbs(orderedQuantity(source)));  // a red voucher's are negative
    v.lines.set(line, "M_GENKA", orderedCost(source));
    v.lines.set(line, "SUBINDEX", line + 1);
    chargeSale(v.lines, line);
  }
  offerTodaysPrices(v, DEN_NO);
  v.totals(v.header, v.lines);
}

void reopenSelling(Voucher &v) {
  v.open(dmdata.dmDEN_NO);
  refreshSelling(v);
}

// What was sold keeps the share that the insurance had then.
static void offerTodaysShare(Voucher &v) {
  const qint64 its = termsOf(v.header.row()).HOKEN_RITU, now = termsOf(v.card).HOKEN_RITU;
  if (v.header.integer("HOKEN_F") != Cover::Insured || !its || !now || its == now) return;
  const auto wrong = v.ticks(
      "利用者カードの負担率が、完了した時と違います。\n"
      "完了した時の負担率が誤りだった場合だけ、チェックをつけてください。",
      {QString("保険負担率 %1%→%2%").arg(its).arg(now)});
  if (wrong && !wrong->isEmpty()) v.header.unchecked([&] { v.header.set("HOKEN_RITU", now); });
}

void refreshSelling(Voucher &v) {
  v.refreshUser();
  offerTodaysShare(v);
  v.header.copy(v.card, {{"SYAINCODE", "MADO_SYAINCODE"}, {"SYAIN", "MADO_SYAIN"}});
  v.header.set("NYURIXYOKU_DAY", Clock::today());
  v.totals(v.header, v.lines);
}

QString arrivalDay(const Row &header) {
  return header.integer("KENMEI_F") == Business::Sale ? "NOUHIN_DAY" : "KOUJI_DAY1";
}

void openToComplete(Voucher &v) {
  reopenSelling(v);
  Record &h = v.header;
  refuseAny({
      {h.integer("MITUMORI_F") == Stage::Made,
          "該当する伝票は、発注されていません。\n" + howToOrder(h.row())},
      {h.integer("KANRIXYOU_F") == Progress::Completed, "該当する伝票は、すでに完了されています。"},
      {isCancelled(h.row()), "伝票は取り消しされています。"},
  });
  Goods::ofVoucher(h["DEN_NO"]).requireDecided();
  h.unchecked([&] { h.set("KANRIXYOU_DAY", Clock::today()); });
}

void coverIsAsked(const Voucher &) { dmdata.line.set("HOKEN_TAI_F", {}); }

static bool lacksLimit(const Record &h) {
  return h.integer("HOKEN_F") == Cover::Insured && h.decimal("GM_SIKIXYU_GEND") <= 0;
}

static Case coverUndecided(const Record &h) { return needs(h, "HOKEN_F", "保険適用を選択してください"); }

QList<Case> coverRefusals(const Voucher &v) {
  const Record &h = v.header;
  return {
      needs(h, "HAISOU_NAME", "配送先を先に選択してください"),
      needs(h, "HAISOU_ADRESS", "配送先住所を先に選択してください"),
      coverUndecided(h),
      {lacksLimit(h), "保険適用をする場合支給限度額を入力してください", "GM_SIKIXYU_GEND"},
  };
}

QList<Case> limitChecks(const Voucher &v, Yen highest, const QString &tooHigh) {
  const Decimal limit = v.header.decimal("GM_SIKIXYU_GEND");
  return {
      coverUndecided(v.header),
      {lacksLimit(v.header), "保険を適用する場合は、支給限度額を入力してください。", "GM_SIKIXYU_GEND"},
      {limit > highest, tooHigh, "GM_SIKIXYU_GEND"},
      {v.header.integer("HOKEN_F") == Cover::Uninsured && limit > 0,
          "保険を適用しない場合は、支給限度基準額を0と入力してください。", "GM_SIKIXYU_GEND"},
  };
}

QList<Case> termsChecks(const Voucher &v) {
  const Record &h = v.header;
  return {
      needs(h, "NYUKIN", "支払方法が、入力されていません"),
      needs(h, "SYUKIN_F", "集金・振込みが、選択されていません。"),
      needs(h, "SEIKYU_F", "請求書発行が、選択されていません。"),
  };
}

const QList<Field> soldLines{
    {"順番", "JIXYUN_NO", 4},
    {"保険", "HOKEN_TAI", 4},
    {"商コード", "SYOHIN_CODE", 8},
    {"項目", "KOUMOKU", 16},
    {"品名", "HINMEI", 24},
    {"数量", "M_SURIXYOU", 4, Look::Amount},
    {"単価", "M_TANKA", 8, Look::Amount},
    {"原価", "M_GENKA", 8, Look::Amount},
    {"売上", "M_KINGAKU", 8, Look::Amount},
    {"仕入合計", "M_SIIREGAKU", 8, Look::Amount},
    {"税区分", "ZEIKUBUN", 6},
    oneOf({"税率", "ZEIRITU", 4}, taxRates),
    {"消費税", "M_ZEIGAKU", 7, Look::Amount},
    {"請求額", "M_SEIKYU", 8, Look::Amount},
    {"利益額", "M_RIEKI", 8, Look::Amount},
};
const QList<Field> soldTotals{
    {"売上合計", "M_KINGAKU"},
    {"消費税", "M_ZEIGAKU"},
    {"税込売上合計", "M_SEIKYU"},
    {"保険対象額", "M_TAISYOU"},
    {"保険対象外額", "M_TAISYOUGAI"},
    {"仕入合計", "M_SIIREGAKU"},
    {"利益額", "M_RIEKI"},
};

QWidget *careArea(VoucherScreen &s, bool certifiedByMonth) {
  Record &h = s.v.header;
  const auto pickContact = [&s, &h] {
    if (s.v.hasCard()) throw Refused("新規登録の場合以外は、レンタル担当は、変更できません");
    if (s.show<Tsyainfrm>(&s))
      take(h, 0, {{"MADO_SYAINCODE", &dmdata.dmSYAINCODE}, {"MADO_SYAIN", &dmdata.dmSYAIN}});
  };
  QList<Entry> entries = officeEntries(s);
  entries << Entry{"レンタル担当",
      wide(s.form.takesUser ? s.picked(h, "MADO_SYAIN", pickContact) : s.fixed(h, "MADO_SYAIN")), 2};
  if (certifiedByMonth) entries << Entry{"認定年月", s.month(h, "NINTEI_NEN", "NINTEI_TUKI"), 2};
  entries << certificationEntries(s);
  entries << insurerEntries(s);
  entries << remarkEntries(s);
  return s.panel("介護保険", entries, 2);
}

QList<Entry> termsEntries(VoucherScreen &s) {
  Record &h = s.v.header;
  const auto remark = [&] {
    QWidget *memo = s.memo(h, "TOXTUKI_MEMO", 2);
    static_cast<QPlainTextEdit *>(memo)->setPlaceholderText("※請求書の備考欄に表示されます");
    return memo;
  };
  return {
      {"集金･振込",
          wide(s.choice(h, "SYUKIN_F", choices("select SYUKIN_CODE, SYUKIN from SYUKIN_T order by 1")))},
      {"請求書発行", wide(s.choice(h, "SEIKYU_F", yesOrNo()))},
      {"支払方法", wide(s.choice(h, "NYUKIN", texts({"", paidAtOnce, "掛売1回", "掛売2回", "掛売3回"}))), 2},
      {"集金日", s.box(h, "SYUKIN_DAY", 10), 2},
      {"集金日2・3", s.row({s.box(h, "SYUKIN_DAY2", 10), s.box(h, "SYUKIN_DAY3", 10), nullptr}), 2},
      {"特記事項", remark(), 2},
  };
}

Entry paymentStateEntry(VoucherScreen &s) {
  const Choices states = texts({paidThere, paysAsAgreed, "変更", "クレジット", "トラブル"});
  return {"入金状況", s.choice(s.v.header, "SIHARAI_JIXYOUKYOU", states, 14)};
}

Entry deliveryNoteEntry(VoucherScreen &s) {
  Record &h = s.v.header;
  if (!h.has("NOUHIN_F")) h.set("NOUHIN_F", DeliveryNote::Due);
  return {"納品書", s.fixed(h, "NOUHIN_F", 0, Look::Plain,
                        {{DeliveryNote::Issued, "納品済"}, {DeliveryNote::Due, "納品前"}})};
}

QList<Entry> benefitEntries(VoucherScreen &s) {
  Record &h = s.v.header;
  return {
      {"保険適用", s.choice(h, "HOKEN_F", yesOrNo(), 3)},
      {"支給限度額基準", s.box(h, "GM_SIKIXYU_GEND", 7, Look::Amount)},
      {"保険支給額", s.fixed(h, "GM_HO_SIKIXYUGAKU", 7, Look::Amount)},
      {"利用負担額", s.fixed(h, "RIYOU_GOUKEI", 8, Look::Amount)},
  };
}

QWidget *stateArea(VoucherScreen &s) {
  Record &h = s.v.header;
  h.copy(awaitsPayment(h.row()), {{"NYUKIN_GOUKEI", "NYUKIN_GOUKEI"}, {"NYU_ZAN", "NYU_ZAN"}});
  const auto state = [&](const QString &column, const Choices &words) {
    return s.fixed(h, column, 0, Look::Plain, words);
  };
  const auto payments = [&s, &h] {
    if (!h.integer("NYUKIN_GOUKEI")) throw Refused("入金処理が行なわれていません。");
    dmdata.dmDEN_NO = h.integer("DEN_NO");
    s.show<Tnyukinkensekifrm>(&s);
  };
  return s.panel("",
      {
          {"発注", state("MITUMORI_F", orderStates)},
          {"納品完了", state("KANRIXYOU_F", {{Progress::Completed, "納品完了済"}})},
          {"赤黒", state("AKA_KURO_F", redOrBlack)},
          {"請求書", state("NOUHIN_INF", {{Invoice::Issued, "発行"}})},
          {"入金合計額", s.fixed(h, "NYUKIN_GOUKEI", 9, Look::Amount)},
          {"請求残額",
              s.row({s.fixed(h, "NYU_ZAN", 9, Look::Amount), s.button("入金確認", payments), nullptr})},
      },
      6);
}

bool isCancelled(const Row &header) { return header.integer("MITUMORI_F") == Stage::Cancelled; }

static QList<Case> printRefusals(const Voucher &v) {
  return {{isCancelled(v.header.row()), "伝票は、取り消されているため印刷は、できません"}};
}

bool showSold(QWidget *owner, VoucherForm view, const QString &ifCancelled) {
  const QList<Field> byTax{{"外税売上", "SOTO_URIAGE"}, {"内税売上", "UTI_URIAGE"},
      {"非課税売上", "HIKAZEI_URIAGE"}, {"内税", "UTI_ZEI"}, {"外税", "SOTO_ZEI"}};
  const Row shown = voucherHeader(dmdata.dmDEN_NO);
  const QString before = shown.integer("AKA_KURO_F") == Colour::Black ? "赤伝番号 " : "元伝票番号 ";
  bool toPrint = false;
  if (shown.has("MOTO_DEN_NO")) view.stage = before + display(shown["MOTO_DEN_NO"]);
  if (isCancelled(shown)) view.stage = ifCancelled;
  view.onlyShows = true;
  view.totals = byTax + view.totals;
  view.endings = {
      {.caption = "印刷・終了", .results = [&] { toPrint = true; }, .refusals = printRefusals}, {"終了"}};
  editVoucher(owner, view);
  return toPrint;
}

void needsConfirming(Voucher &v) {
  v.header.keep("confirmed", Kind::Text);
  v.header.rule("KANRIXYOU_DAY", [&h = v.header] { h.set("confirmed", {}); });
}

bool isConfirmed(const Voucher &v) { return v.header.has("confirmed"); }

QWidget *confirmButton(
    VoucherScreen &s, const QString &caption, const QString &mark, std::function<void()> check) {
  const auto confirm = [&s, mark, check] {
    check();
    s.v.header.set("confirmed", mark);
    s.end->setFocus();
  };
  return s.row({s.button(caption, confirm), s.fixed(s.v.header, "confirmed", 8)});
}

QWidget *completionTool(VoucherScreen &s, const QString &caption) {
  const auto check = [&s] {
    s.judgeDays();
    remindOfProspects(s);
  };
  return s.row({s.captioned("納品完了日", s.box(s.v.header, "KANRIXYOU_DAY", 10)),
      confirmButton(s, caption, caption, check), prospectsButton(s), plannedCompletion(s, "KANRIXYOU_DAY")});
}
