// The products: what the firm lends, sells and builds in, with prices, units, taxes and suppliers.
#include "app/carried.h"
#include "app/codes.h"
#include "app/numbers.h"
#include "app/prices.h"
#include "app/tax_rates.h"
#include "doors.h"
#include "platform/forms/families.h"
#include "platform/print/paper.h"
#include "vouchers/codes.h"

namespace {
enum class Purpose { New, Change, Delete };

// One product, entered, changed, or looked at before it is deleted.
class ProductForm : public Screen {
public:
  ProductForm(QWidget *owner, const QString &title, Purpose);

private:
  const Purpose purpose;
  Record product{"SYOHIN_T"};
  Record confirmation{QList<Column>{{"CONFIRMED"}}};

  void start();
  void save();
  void remove();

  QString must(const QString &caption) const { return purpose == Purpose::New ? "※" + caption : caption; }
  template <class Picker>
  QWidget *chosen(const QString &column, const QList<Carried> &given, int width);
  QWidget *foot();
};

ProductForm::ProductForm(QWidget *owner, const QString &title, Purpose purpose)
    : Screen(owner, title), purpose(purpose) {
  start();
  onlyShows = purpose == Purpose::Delete;
  const QList<Carried> service{
      {"SERVICE_CODE", &dmdata.dmSERVISE_CODE},
      {"SERVICE_NAME", &dmdata.dmSERVICE_NAME},
      {"YOBOU_F", &dmdata.dmYOBOU_F},
  };
  const QList<Carried> tax{
      {"ZEIKUBUN", &dmdata.dmZEIKUBUN},
      {"ZEIRITU", &dmdata.dmZEIRITU},
      {"DEI_F", &dmdata.dmZEI_F},
  };
  const QList<Carried> item{{"KOUMOKU", &dmdata.dmKOUMOKU}, {"KOUMOKU_CODE", &dmdata.dmKOUMOKU_CODE}};
  const QList<Carried> maker{{"MEKER", &dmdata.dmMEKER}, {"MEKERCODE", &dmdata.dmMAKERCODE}};
  const QList<Carried> supplier{
      {"SIIRE", &dmdata.dmSIIRESAKI_NAME}, {"SIIRESAKICODE", &dmdata.dmSIIRESAKI_CODE}};
  arrange(column({
      panel(must("件名"), {{"",
                              row({tick(product, "REN_F", "レンタル"), tick(product, "YOU_F", "用品販売"),
                                  tick(product, "JIXYU_F", "住宅改修"),
                                  note("※複数の件名を選択することが、可能です。"), nullptr}),
                              2}}),
      panel("商品",
          {
              {"商コード", fixed(product, "SYOCODE", 8)},
              {"TAISU_コード", box(product, "TAISU_CODE", 16)},
              {must("サービス名"), chosen<TserviceT2frm>("SERVICE_NAME", service, 30)},
              {"サービスコード", fixed(product, "SERVICE_CODE", 10)},
              {must("項目"), chosen<Tkoumokufrm>("KOUMOKU", item, 30), 2},
              {must("品名"), box(product, "SYOHIN", 50), 2},
              {"型式", box(product, "HINMEI", 50), 2},
              {"メーカー名", chosen<TMAKER_TFRM>("MEKER", maker, 30)},
              {must("仕入先名"), chosen<TSIIRE_TFRM>("SIIRE", supplier, 30)},
          }),
      panel("単価",
          {
              {must("単位"), box(product, "STANI", 10, Look::Amount), 2},
              {must("単価（レンタル）"), box(product, "M_TANKA", 10, Look::Amount)},
              {"原価（レンタル）", box(product, "M_GENKA", 10, Look::Amount)},
              {must("単価（売単価）"), box(product, "M_TANKA2", 10, Look::Amount)},
              {"原価（売原価）", box(product, "M_GENKA2", 10, Look::Amount)},
              {must("税区分"), chosen<Tzeifrm>("ZEIKUBUN", tax, 10)},
              {"税率", fixed(product, "ZEIRITU", 6, Look::Plain, taxRates)},
          }),
      foot(),
  }));
}

void ProductForm::start() {
  if (purpose != Purpose::New) {
    product.load("select * from SYOHIN_T where SYOCODE = :CODE", {{"CODE", dmdata.dmSYOHIN_CODE}});
    if (!product.size()) throw Refused("この商品は、他の端末で削除されています。");
  } else {
    product.start();
    product.set("SYOCODE", drawn(newProductCode));
    product.set("HAXTUTYU_F", ProductOrder::Ordered);
    product.set("NEBIKI_F", LineKind::Goods);
    product.rule("STANI", [this] { product.set("M_TANKA", product.integer("STANI") * 10); });
  }
  limitPrices(product);
  for (const char *use : {"REN_F", "YOU_F", "JIXYU_F"})
    if (product.integer(use) != Mark::On) product.set(use, Mark::Off);
  const QString nameless =
      purpose == Purpose::New ? "商品名を入力してください。" : "品名を入力してください。";
  product.check("SYOHIN", [=](const Row &, const Value &name) {
    if (isEmpty(name)) throw Refused(nameless, "SYOHIN");
  });
}

template <class Picker>
QWidget *ProductForm::chosen(const QString &column, const QList<Carried> &given, int width) {
  return picked(
      product, column,
      [=, this] {
        dmdata.dmKENMEI_F = product.integer("REN_F") == Mark::On
                                ? Business::Rental
                                : Business::Sale;  // rentals refuse a tax on top
        if (show<Picker>(this)) take(product, 0, given);
      },
      width);
}

QWidget *ProductForm::foot() {
  if (purpose != Purpose::Delete) return row({nullptr, button("閉じる", [this] { save(); })});
  return column({
      note("削除する商品に間違いない場合削除確認ボタンをクリックし確定ボタンをクリックしてください"),
      row({button("削除確認", [this] { confirmation.set("CONFIRMED", "削除確認"); }),
          fixed(confirmation, "CONFIRMED", 10), nullptr, deleting(button("確定", [this] { remove(); })),
          closeButton()}),
  });
}

void ProductForm::save() {
  const Row p = product.row();
  const bool rented = p.integer("REN_F"), sold = p.integer("YOU_F") || p.integer("JIXYU_F");
  refuseAny({
      {!rented && !sold, "利用件名が1つも、選択されていません", "REN_F"},
      needs(p, "DEI_F", "税区分が、選択されていません").at("ZEIKUBUN"),
      {rented && p.integer("DEI_F") == TaxClass::Added, "レンタルの場合外税は、選択できません", "ZEIKUBUN"},
      needs(p, "SERVICE_CODE", "レンタルの場合サービス名を必ず、選択してください", rented).at("SERVICE_NAME"),
      {rented && p.integer("STANI") <= 0, "レンタルの場合単位を必ず、入力してください", "STANI"},
      {rented && p.integer("M_TANKA") <= 0, "レンタルの場合単価を必ず、入力してください", "M_TANKA"},
      needs(p, "KOUMOKU_CODE", "用品販売住宅改修の場合項目を必ず、選択してください", sold).at("KOUMOKU"),
      needs(p, "SYOHIN", "品名が、入力されていません"),
      needs(p, "SIIRE", "仕入先が、入力されていません"),
  });
  Screen::save([this](Transaction &t) { product.apply(t); },
      [this] { dmdata.dmSYOHIN_CODE = product.integer("SYOCODE"); });
}

void ProductForm::remove() {
  if (!confirmation["CONFIRMED"].index()) throw Refused("削除確認をしてください");
  Screen::save([this](Transaction &t) {
    t.run("delete from SYOHIN_T where SYOCODE = :CODE", {{"CODE", product.integer("SYOCODE")}});
  });
}
}  // namespace

SCREEN(Tsyohin_NEWfrm) {
  return ProductForm(owner, "商品新規登録", Purpose::New).exec() == QDialog::Accepted;
}
SCREEN(Tsyohin_subfrm) {
  return ProductForm(owner, "商品内容変更", Purpose::Change).exec() == QDialog::Accepted;
}
SCREEN(Tsyohin_SAKUJIXYOFRM) {
  return ProductForm(owner, "削除商品内容確認", Purpose::Delete).exec() == QDialog::Accepted;
}

// A search of the list by what is chosen in a picker.
template <class Picker>
static Search byChoice(const QString &caption, const QString &column, const QString &missing,
    const auto &code, const QString &name) {
  return {caption, column, missing, [&](Screen &s) -> std::optional<std::pair<Value, QString>> {
            if (!s.show<Picker>(&s)) return {};
            return std::pair(Value(code), name);
          }};
}

// On paper each price has its cost beside it.
static void printProducts(Listing &s) {
  const ColumnMap prices{
      {"レン単価", "M_TANKA"}, {"レン原価", "M_GENKA"}, {"売り単価", "M_TANKA2"}, {"売り原価", "M_GENKA2"}};
  QList<Field> columns = s.rows.fields;
  auto column =
      std::find_if(columns.begin(), columns.end(), [](const Field &f) { return f.name == "M_TANKA"; });
  for (const auto &[caption, name] : prices) *column++ = {caption, name, 9, Look::Amount};
  preview(&s, Paper{.title = "商品マスター", .period = {}, .rows = s.rows, .columns = columns});
}

SCREEN(Tsyohin_masterfrm) {
  const Choices used{{Mark::On, "○"}};
  const List products{
      .title = "商品マスターメンテナンス",
      .rows = "select * from SYOHIN_T order by SERVICE_CODE nulls last, SYOCODE",
      .columns =
          {
              {"商コード", "SYOCODE", 11},
              {"サービス名", "SERVICE_NAME", 20},
              {"項目", "KOUMOKU", 20},
              {"型式", "HINMEI", 14},
              {"商品名", "SYOHIN", 28},
              {"単位", "STANI", 7, Look::Amount},
              {"単価（レンタル）", "M_TANKA", 17, Look::Amount},
              {"単価（売単価）", "M_TANKA2", 15, Look::Amount},
              {"原価", "M_GENKA", 9, Look::Amount},
              {"売原価", "M_GENKA2", 9, Look::Amount},
              oneOf({"税区", "DEI_F", 6},
                  {{TaxClass::Included, "内税"}, {TaxClass::Added, "外税"}, {TaxClass::None, "非税"}}),
              {"仕入先", "SIIRE", 18},
              oneOf({"レン", "REN_F", 5}, used),
              oneOf({"用", "YOU_F", 4}, used),
              oneOf({"住", "JIXYU_F", 4}, used),
          },
      .open =
          [](Listing &s, const Row &r) {
            dmdata.dmSYOHIN_CODE = r.integer("SYOCODE");
            s.show<Tsyohin_subfrm>(&s);
          },
      .buttons =
          {
              {"商品追加",
                  [](Listing &s) {
                    if (!s.show<Tsyohin_NEWfrm>(&s)) return;
                    s.reload();
                    s.grid->go(s.rows.find("SYOCODE", dmdata.dmSYOHIN_CODE));
                  }},
              {"商品削除",
                  [](Listing &s) {
                    dmdata.dmSYOHIN_CODE = s.current().integer("SYOCODE");
                    if (s.show<Tsyohin_SAKUJIXYOFRM>(&s)) s.reload();
                  }},
              {"印刷", [](Listing &s) { printProducts(s); }},
          },
      .searches =
          {
              {.caption = "商コード",
                  .column = "SYOCODE",
                  .missing = "商コードが、入力されていません",
                  .leads = true},
              {"TAISUコード", "TAISU_CODE", "TAISUコードが、入力されていません"},
              byChoice<TserviceT2frm>("サービス名", "SERVICE_CODE", "サービスが、選択されていません",
                  dmdata.dmSERVISE_CODE, dmdata.dmSERVICE_NAME),
              byChoice<TSIIRE_TFRM>("仕入先", "SIIRESAKICODE", "仕入先が、選択されていません",
                  dmdata.dmSIIRESAKI_CODE, dmdata.dmSIIRESAKI_NAME),
              byChoice<Tkoumokufrm>("項目", "KOUMOKU_CODE", "項目が、選択されていません",
                  dmdata.dmKOUMOKU_CODE, dmdata.dmKOUMOKU),
              {.caption = "サービス+仕入先",
                  .column = {},
                  .missing = {},
                  .together = {"SERVICE_CODE", "SIIRESAKICODE"}},
              {.caption = "項目+仕入先",
                  .column = {},
                  .missing = {},
                  .together = {"KOUMOKU_CODE", "SIIRESAKICODE"}},
          },
      .closeCaption = "終了",
  };
  return list(owner, products);
}
