#include "line_dialog.h"

#include <QScopedValueRollback>

#include "app/carried.h"
#include "app/code_names.h"
#include "app/codes.h"
#include "app/letterhead.h"
#include "app/masters/doors.h"
#include "app/prices.h"
#include "app/tax_rates.h"
#include "charge.h"
#include "customers/service.h"
#include "line.h"
#include "line_rules.h"
#include "rental/codes.h"
#include "terms.h"

QList<Field> lentProduct() {
  return {
      {"商コード", "SYOHIN_CODE", 10},
      {"TAISUコード", "TAISU_CODE", 20},
      {"品名", "HINMEI", 40},
      {"型式", "KATASIKI", 40},
      {"サービス名", "SERVICE_NAME", 40},
      {"仕入先", "SIIRESAKI_NAME", 40},
      {"メーカー", "MEKER", 40},
  };
}

QList<LinePanel> monthlyFigures() {
  return {
      {"1か月分",
          {
              {"単位", "STANI", 10, Look::Amount},
              {"単価", "M_TANKA", 10, Look::Amount},
              {"原価", "M_GENKA", 10, Look::Amount},
              {"税区分", "ZEIKUBUN", 10},
              oneOf({"税率", "ZEIRITU", 10}, taxRates),
              {"数量", "M_SURIXYOU", 10, Look::Amount},
          }},
      {"売上",
          {
              {"売上", "M_KINGAKU", 10, Look::Amount},
              {"消費税", "M_ZEIGAKU", 10, Look::Amount},
              {"内税", "UTI_ZEI", 10, Look::Amount},
              {"外税", "SOTO_ZEI", 10, Look::Amount},
              {"仕入額", "M_SIIREGAKU", 10, Look::Amount},
              {"利益", "M_RIEKI", 10, Look::Amount},
              {"利益率 %", "RIEKI_RITU", 10},
          }},
      {"請求",
          {
              {"単位合計", "TANI2", 10, Look::Amount},
              {"国保請求", "KOKUHO_SEIKYU", 10, Look::Amount},
              {"公費請求", "KOUHI_SEIKYU", 10, Look::Amount},
              {"利用者請求", "RIYOUSA_SEIKYU", 10, Look::Amount},
              {"税込売上", "M_SEIKYU", 10, Look::Amount},
          }},
  };
}

static void chargeMonth(Record &line) { chargeMonth(line, 0, dmdata.dmHOKEN_RITU); }

static QStringList priceColumns() { return {"ZEI_F", "ZEIRITU", "M_SURIXYOU", "M_TANKA", "M_GENKA"}; }

LineCharge monthlyCharge() {
  return {chargeMonth, priceColumns() + QStringList{"RENTARU_KIKAN_F", "HIYOU_F", "SEIKATUHOGO_F", "STANI"},
      true};
}

LineCharge runningCharge() {
  const auto reckon = [](Record &line) {
    chargeMonth(line);
    splitSales(line, 0);
  };
  return {reckon, monthlyCharge().reads, true};
}

LineCharge saleCharge() {
  return {[](Record &line) { chargeSale(line, 0); }, priceColumns() + QStringList{"HOKEN_TAI_F"}};
}

LineDialog::LineDialog(QWidget *owner, const LineForm &f) : Screen(owner, f.title), form(f) {
  line.keep("YOBOU_KUBUN", Kind::Integer);  // the user's kind of rental service
  line.start();
  takeLine(line, 0);
  take(line, 0, dmdata.line, {"SUBINDEX", "NO_ID"});
  line.set("YOBOU_KUBUN", dmdata.dmYOBOU_KUBUN);
  if (!line.integer("SYOHIN_CODE")) line.set("SYOHIN_CODE", {});  // an empty box, which asks for its picker
}

bool LineDialog::isFree() const { return form.costsNothing && form.costsNothing(line.row()); }

void LineDialog::charge() {
  if (filling) return;
  if (isFree())
    waiveCharge(line, 0);
  else
    form.charge.reckon(line);
}

void LineDialog::fill(const std::function<void()> &columns) {
  {
    const QScopedValueRollback busy(filling, true);
    columns();
  }
  charge();
}

static const ColumnMap fromMaster{
    {"SYOCODE", "SYOHIN_CODE"},
    {"KOUMOKU", "KOUMOKU"},
    {"ZEIKUBUN", "ZEIKUBUN"},
    {"ZEIRITU", "ZEIRITU"},
    {"DEI_F", "ZEI_F"},
    {"SIIRESAKICODE", "SIIRESAKI_CODE"},
    {"SIIRE", "SIIRESAKI_NAME"},
    {"MEKER", "MEKER"},
    {"MEKERCODE", "MAKERCODE"},
    {"SERVICE_CODE", "SERVISE_CODE"},
    {"SERVICE_NAME", "SERVICE_NAME"},
    {"NEBIKI_F", "NEBIKI_F"},
    {"TAISU_CODE", "TAISU_CODE"},
    {"YOBOU_F", "YOBOU_F"},
    {"STANI", "STANI"},
    {"HAXTUTYU_F", "H_F"},
};

static void repeatProduct(LineDialog &d) {
  const Row &last = dmdata.lastLine;
  RowSet product;
  if (last.columns)
    product.load("select * from SYOHIN_T where SYOCODE = :CODE", {{"CODE", last["SYOHIN_CODE"]}});
  if (!product.size()) throw Refused("前回選択した商品は、ありません");
  d.fill([&] {
    d.line.copy(product[0], fromMaster);
    take(d.line, 0, last, {"HINMEI", "KATASIKI", "M_TANKA", "M_GENKA"});
    d.line.set("M_SURIXYOU", 1);
  });
  d.focus("M_TANKA");
}

// Its code is typed over another: the new one comes with all that a picked one brings.
static void followProduct(LineDialog &d) {
  Record &l = d.line;
  const auto product = [](const Value &code) {
    const Rows found = connection->rows("select * from SYOHIN_T where SYOCODE = :CODE and REN_F = :RENTED",
        {{"CODE", code}, {"RENTED", Mark::On}});
    if (found.isEmpty()) throw Refused("該当するレンタル商品は、ありません。", "SYOHIN_CODE");
    return found[0];
  };
  l.check("SYOHIN_CODE", [=](const Row &, const Value &code) {
    if (!isEmpty(code)) product(code);
  });
  l.rule("SYOHIN_CODE", [=, &d, &l, known = l["SYOHIN_CODE"]]() mutable {
    if (std::exchange(known, l["SYOHIN_CODE"]) == l["SYOHIN_CODE"] || isEmpty(known)) return;
    const Row chosen = product(l["SYOHIN_CODE"]);
    d.fill([&] {
      l.copy(chosen, fromMaster + ColumnMap{{"SYOHIN", "HINMEI"}, {"HINMEI", "KATASIKI"},
                                      {"M_TANKA", "M_TANKA"}, {"M_GENKA", "M_GENKA"}});
      followService(l, dmdata.dmYOBOU_KUBUN);
    });
    if (l.integer("HIWARI_F") == Proration::ByDay) d.message(byDayTyped);
  });
}

QWidget *LineDialog::boxOf(const Field &f) {
  for (const LinePick &p : form.picks) {
    if (p.column != f.name) continue;
    QWidget *b = picked(
        line, f.name, [this, p] { p.pick(*this); }, f.width);
    return form.repeats && f.name == "SYOHIN_CODE"
               ? row({b, button("前入力", [this] { repeatProduct(*this); }), nullptr})
               : b;
  }
  if (!form.typed.contains(f.name)) return fixed(line, f.name, f.width, f.look, f.choices);
  if (!f.choices.isEmpty()) return choice(line, f.name, f.choices, f.width);
  return box(line, f.name, f.width, f.look);
}

QWidget *LineDialog::panel(const LinePanel &p, int boxesInARow) {
  QList<Entry> entries;
  for (const Field &f : p.boxes) entries << Entry{f.caption, boxOf(f)};
  return Screen::panel(p.title, entries, boxesInARow);
}

static QWidget *panels(LineDialog &d, const LineForm &form, int figuresInARow) {
  QList<QWidget *> all;
  if (!form.conditions.boxes.isEmpty()) all << d.panel(form.conditions, 5);
  if (form.decisions) all << form.decisions(d);
  all << d.panel({"商品内容", form.product}, 2);
  QList<QWidget *> figures;
  for (const LinePanel &p : form.figures) figures << d.panel(p, figuresInARow);
  all << d.row(figures);
  all.last()->setProperty("area", true);  // F6 leaves them all at once
  return d.column(all);
}

// Enter visits them in the order in which they are made.
static QWidget *lineAndEnd(
    LineDialog &d, const LineForm &form, int figuresInARow, const std::function<QPushButton *()> &endButton) {
  QWidget *line = panels(d, form, figuresInARow), *own = nullptr;
  QPushButton *end = form.ownIsRare ? endButton() : nullptr;
  if (form.own) own = form.own(d);
  if (!end) end = endButton();
  QList<QWidget *> all{line};
  if (own) all << own;
  return d.column(all << d.note(form.note) << d.row({nullptr, end}));
}

bool editLine(QWidget *owner, const LineForm &form) {
  LineDialog d(owner, form);
  d.line.set("NYURIXYOKU_DAY", Clock::today());
  limitTaxRate(d.line);
  limitPrices(d.line);
  const Terms terms = handedTerms();
  const auto fitAssistance = [&] {
    if (form.charge.byTerms) d.line.set("SEIKATUHOGO_F", lineAssistance(d.line.integer("HIYOU_F"), terms));
  };
  fitAssistance();
  d.line.rule("HIYOU_F", fitAssistance);
  if (form.typed.contains("SYOHIN_CODE")) followProduct(d);
  for (const QString &column : form.charge.reads) d.line.rule(column, [&d] { d.charge(); });
  d.charge();
  const auto registerLine = [&] {
    if (form.refusals) refuseAny(form.refusals(d.line));
    d.charge();
    if (form.charge.byTerms && !d.isFree()) refuseAny({unfit(d.line.row(), terms)});
    dmdata.line = d.line.row();
    d.accept();
  };
  d.arrange(lineAndEnd(d, form, 1, [&] { return d.button("閉じる", registerLine); }));
  const QString first = d.line.integer("SYOHIN_CODE") ? form.typed.value(0) : "SYOHIN_CODE";
  d.focus(form.startsAt.isEmpty() ? first : form.startsAt);
  return d.exec() == QDialog::Accepted;
}

bool showLine(QWidget *owner, const LineForm &form) {
  LineDialog d(owner, form);
  d.onlyShows = true;
  d.arrange(lineAndEnd(d, form, 2, [&] { return d.closeButton(); }));
  d.exec();
  return false;
}

QWidget *orderOfLine(LineDialog &d) {
  auto *order = new Record("HAXTUTIXYU_T");
  order->setParent(&d);
  order->compute("KAKUNIN", Kind::Text, [](const Row &r) -> Value {
    if (!r.has("NO_ID")) return "発注前";
    return "発注処理済み" + QString(r.integer("H_F") == Ordering::Ordered      ? "　発注"
                                    : r.integer("H_F") == Ordering::NotOrdered ? "　発注なし"
                                                                               : "");
  });
  order->load(
      "select first 1 * from HAXTUTIXYU_T where SUB_NO = :LINE order by NO_ID", {{"LINE", d.line["NO_ID"]}});
  if (!order->size()) order->start();
  const auto fixed = [&](const QString &column, int width) { return d.fixed(*order, column, width); };
  return d.row({
      d.Screen::panel("発注・入荷確認",
          {
              {"発注確認", fixed("KAKUNIN", 24)},
              {"発注日", fixed("HAXTUTIYU_DAY", 11)},
              {"入荷予定日", fixed("NYUKA_YO_DAY", 11)},
              {"仕入先担当名", fixed("HAXTUTISYUSAKI_TANTOU", 24)},
          },
          1),
      d.Screen::panel("配送先",
          {
              {"配送区分", d.fixed(*order, "HAISOU_F", 0, Look::Plain, deliveryKinds())},
              {"〒", fixed("H_YUBIN", 9)},
              {"氏名", fixed("H_NAME", 40), 2},
              {"住所", fixed("H_ADRESS", 50), 2},
              {"建物", fixed("H_TATEMONO", 50), 2},
          },
          2),
  });
}

static const QStringList pickupAddress{"HIKI_NAME", "HIKI_YUBIN", "HIKI_ADRESS", "HIKI_TATEMONO", "HIKI_TEL"};

void clearPickupAddress(Record &line) {
  for (const QString &column : pickupAddress) line.set(column, {});
}

static QStringList addressOf(Recipient::Code who) {
  const auto &m = dmdata;
  if (who == Recipient::User) return {m.dmHON_NAME, m.dmYUBIN, m.dmADDRESS, m.dmTATEMONO, m.dmTEL};
  if (who == Recipient::Payer) return {m.dmSNAME, m.dmSYUBIN, m.dmSADDRESS, m.dmSTATEMONO, m.dmSTEL};
  const Row firm = ownFirm();
  return {firm.text("CAMPANY_NAME"), firm.text("CAMPANY_YUBIN"), firm.text("CAMPANY_ADDRESS"),
      firm.text("CAMPAMY_TATEMONO"), firm.text("CAMPANY_TEL")};
}

static void fetchAt(Record &line, Recipient::Code who) {
  const QStringList address = addressOf(who);
  for (int i = 0; i < address.size(); ++i) line.set(pickupAddress[i], address[i]);
  line.set("HIKI_BUNRUI_F", who);
}

void fetchAtHome(Record &line) {
  if (!line.integer("HIKI_TAN_F")) line.set("HIKI_TAN_F", FetchedBy::Firm);
  if (!line.has("HIKI_NAME")) fetchAt(line, Recipient::User);
}

QWidget *pickupPanel(LineDialog &d) { return pickupPanelNaming(d, "利用者", "支払先"); }

QWidget *pickupPanelNaming(LineDialog &d, const QString &user, const QString &payer) {
  return pickupPanelOf(d, d.line, user, payer);
}

QWidget *pickupPanelOf(Screen &d, Record &l, const QString &user, const QString &payer) {
  const auto from = [&d, &l](const QString &caption, Recipient::Code who) {
    return d.aside(caption, [&d, &l, who] {  // an Enter on the way through must not replace the address
      fetchAt(l, who);
      d.focus("HIKI_NAME");
    });
  };
  const auto box = [&](const QString &column, int width) {
    return d.onlyShows ? d.fixed(l, column, width) : d.box(l, column, width);
  };
  if (!l.integer("HIKI_TAN_F")) l.set("HIKI_TAN_F", {});  // 0 is no choice
  l.rule("HIKIAGE_DAY", [&l] {
    if (l.has("HIKIAGE_DAY")) fetchAtHome(l);
  });
  l.rule("HIKI_NAME", [&l] {
    const qint64 whose = l.integer("HIKI_BUNRUI_F");
    if (whose && l.text("HIKI_NAME") != addressOf(Recipient::Code(whose))[0]) l.set("HIKI_BUNRUI_F", {});
  });
  const Choices who = choices("select TAN_F, BUNRUI from HIKI_TAN_BUNT order by 1");
  const auto whose = [&]() -> Entry {
    if (d.onlyShows)
      return {"引上内容",
          d.fixed(l, "HIKI_BUNRUI_F", 0, Look::Plain, choices("select BUN_F, BUNRUI from HIKI_BUNRUI_T"))};
    return {"", d.row({from(user, Recipient::User), from(payer, Recipient::Payer),
                    from("店舗", Recipient::Shop), nullptr})};
  };
  QWidget *asked = d.onlyShows ? static_cast<QWidget *>(d.fixed(l, "HIKI_TAN_F", 0, Look::Plain, who))
                               : d.choice(l, "HIKI_TAN_F", who);
  return d.panel("引上指定",
      {
          {"引上依頼区分", asked},
          whose(),
          {"引き上げ先", box("HIKI_NAME", 40)},
          {"電話", box("HIKI_TEL", 20)},
          {"〒", d.onlyShows ? box("HIKI_YUBIN", 9) : d.postal(l, "HIKI_YUBIN")},
          {"住所", box("HIKI_ADRESS", 50)},
          {"建物", box("HIKI_TATEMONO", 40)},
      },
      2);
}

QWidget *periodButtons(LineDialog &d, const Choices &texts, std::function<void(Period::Code)> chosen) {
  static const Choices captions{{Period::Full, "全月"}, {Period::Half, "半月"}, {Period::NoCharge, "請求無"}};
  halfMonthOrByDay(d.line, "RENTARU_KIKAN_F");
  // Where one is chosen, an Enter on the way through must not charge another.
  const auto offer = d.line.has("RENTARU_KIKAN_F") ? &Screen::aside : &Screen::button;
  QList<QWidget *> all;
  for (const auto &offered : texts)
    all << (d.*offer)(captions.text(offered.first), [&d, offered, chosen] {
      const auto period = Period::Code(std::get<qint64>(offered.first));
      d.line.set("RENTARU_KIKAN_F", period);
      d.line.set("RENTARU_KIKAN", offered.second);
      d.line.set("HANTUKI_DAY", period == Period::Half ? Value(Clock::today()) : Value());
      d.line.set("KIXYUSI_DAY", period == Period::NoCharge ? Value(Clock::today()) : Value());
      if (chosen) chosen(period);
    });
  return d.row(all << nullptr);
}

static const QList<Carried> fromPicker{
    {"SYOHIN_CODE", &dmdata.dmSYOHIN_CODE},
    {"HINMEI", &dmdata.dmHINMEI},
    {"KATASIKI", &dmdata.dmKATASIKI},
    {"M_TANKA", &dmdata.dmM_TANKA},
    {"M_GENKA", &dmdata.dmM_GENKA},
    {"KOUMOKU", &dmdata.dmKOUMOKU},
    {"ZEIKUBUN", &dmdata.dmZEIKUBUN},
    {"ZEIRITU", &dmdata.dmZEIRITU},
    {"ZEI_F", &dmdata.dmZEI_F},
    {"SIIRESAKI_CODE", &dmdata.dmSIIRESAKI_CODE},
    {"SIIRESAKI_NAME", &dmdata.dmSIIRESAKI_NAME},
    {"MEKER", &dmdata.dmMEKER},
    {"MAKERCODE", &dmdata.dmMAKERCODE},
    {"SERVISE_CODE", &dmdata.dmSERVISE_CODE},
    {"SERVICE_NAME", &dmdata.dmSERVICE_NAME},
    {"NEBIKI_F", &dmdata.dmNEBIKI_F},
    {"TAISU_CODE", &dmdata.dmTAISU_CODE},
    {"YOBOU_F", &dmdata.dmYOBOU_F},
    {"STANI", &dmdata.dmTANI2},  // the picker gives the units of one piece there
    {"H_F", &dmdata.dmH_F},
};

void pickRentalProduct(LineDialog &d) {
  if (!d.show<Tservise_tfrm>(&d)) return;
  d.fill([&] {
    take(d.line, 0, fromPicker);
    d.line.set("M_SURIXYOU", 1);
  });
  d.focus("M_TANKA");
}

static void pickTaxClassOf(Business::Code business, LineDialog &d) {
  dmdata.dmKENMEI_F = business;
  if (!d.show<Tzeifrm>(&d)) return;
  d.fill([&] {
    take(d.line, 0,
        {{"ZEIKUBUN", &dmdata.dmZEIKUBUN}, {"ZEI_F", &dmdata.dmZEI_F}, {"ZEIRITU", &dmdata.dmZEIRITU}});
  });
  d.focus("ZEIRITU");
}

void pickTaxClass(LineDialog &d) { pickTaxClassOf(Business::Rental, d); }

void pickAnyTaxClass(LineDialog &d) { pickTaxClassOf(Business::Sale, d); }

void pickSupplier(LineDialog &d) {
  if (d.show<TSIIRE_TFRM>(&d))
    take(d.line, 0,
        {{"SIIRESAKI_CODE", &dmdata.dmSIIRESAKI_CODE}, {"SIIRESAKI_NAME", &dmdata.dmSIIRESAKI_NAME}});
}

void pickMaker(LineDialog &d) {
  if (d.show<TMAKER_TFRM>(&d))
    take(d.line, 0, {{"MEKER", &dmdata.dmMEKER}, {"MAKERCODE", &dmdata.dmMAKERCODE}});
}
