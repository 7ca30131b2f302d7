// One order line on a screen of its own: a stand-alone order placed, cancelled or shown, and a voucher's line
// changed from the delivery schedule.
#include "app/carried.h"
#include "app/code_names.h"
#include "app/days.h"
#include "app/masters/chosen.h"
#include "app/masters/doors.h"
#include "customers/doors.h"
#include "platform/database/revision.h"
#include "platform/print/preview.h"
#include "product_choice.h"
#include "purchasing/doors.h"
#include "purchasing/inspection/purchase_lists.h"
#include "purchasing/order.h"
#include "stand_alone_order.h"
#include "vouchers/header_rules.h"
#include "vouchers/voucher.h"

namespace {
constexpr qint64 shopCode = 1;  // HON_CODE of goods that go to the firm itself

class OrderForm : public Screen {
public:
  OrderForm(QWidget *owner, const QString &title, Record &order) : Screen(owner, title), order(order) {}

  QWidget *head(const QString &number, const QList<Entry> &more = {}) {
    return panel("",
        QList<Entry>{{number, fixed(order, "DEN_NO", 10)}, {"発注日", fixed(order, "HAXTUTIYU_DAY")},
            {"担当", staffBox(*this, order, "SYAIN", "SYAIN_CODE")}} +
            more,
        4);
  }

  QWidget *destination() {
    QList<QWidget *> target{picked(
        order, "HON_CODE", [this] { pickUser(); }, 12)};
    if (!onlyShows) target << aside("店舗", [this] { toShop(); });
    return panel("配送先",
        {
            {"コード", row(target << nullptr)},
            {"配送先名", box(order, "H_NAME", 40)},
            {"配送先郵便", box(order, "H_YUBIN", 12)},
            {"配送先住所", box(order, "H_ADRESS", 56)},
            {"配送当社区分", choice(order, "H_TOUSYA_KUBUN", texts({"", "倉庫", "1階", "2階"}), 16)},
            {"配送建物", box(order, "H_TATEMONO", 56)},
            {"備考", box(order, "BIKOU", 90), 2},
        });
  }

  QWidget *terms(const QList<Entry> &more = {}) {
    return panel("発注件名・入荷日・担当",
        more + QList<Entry>{{"件名", choice(order, "KENMEI_F", purchaseKinds, 12)},
                   {"入荷予定日", box(order, "NYUKA_YO_DAY")},
                   {"仕入先担当", box(order, "HAXTUTISYUSAKI_TANTOU", 20)}},
        4);
  }

  QWidget *product() {
    return panel("発注商品",
        {
            {"商コード", picked(
                             order, "SYOU_CODE", [this] { pickProduct(); }, 12)},
            {"TAISUコード", box(order, "TAISU_CODE", 18)},
            {"仕入先",
                picked(
                    order, "SIIRESAKI_NAME", [this] { pickSupplier(); }, 34),
                2},
            {"品名", box(order, "HINMEI", 44), 2},
            {"型式", box(order, "KATASIKI", 34), 2},
            {"メーカー",
                row({picked(
                         order, "MEKER", [this] { pickMaker(); }, 30),
                    fixed(order, "MEKER_CODE", 10)}),
                2},
            {"税区分",
                picked(
                    order, "ZEIKUBUN", [this] { pickTaxClass(); }, 12),
                2},
            {"数量", box(order, "M_SUURIXYOU", 12, Look::Amount)},
            {"原価", box(order, "M_GENKA", 12, Look::Amount)},
            {"仕入額", fixed(order, "M_SIIRE", 12, Look::Amount)},
        },
        4);
  }

  // The subject stands before the product, whose picker depends on it.
  bool run(const std::function<QList<QWidget *>()> &buttons) {
    arrange(column(
        {head("注文NO"), destination(), terms(), product(), row(QList<QWidget *>{nullptr} + buttons())}));
    return exec() == QDialog::Accepted;
  }

private:
  Record &order;
  const QList<Carried> supplier{
      {"SIIRE_CODE", &dmdata.dmSIIRESAKI_CODE}, {"SIIRESAKI_NAME", &dmdata.dmSIIRESAKI_NAME}},
      maker{{"MEKER", &dmdata.dmMEKER}, {"MEKER_CODE", &dmdata.dmMAKERCODE}},
      taxClass{{"ZEIKUBUN", &dmdata.dmZEIKUBUN}, {"ZEI_F", &dmdata.dmZEI_F}, {"ZEIRITU", &dmdata.dmZEIRITU}};

  void toShop() {
    sendToShop(order);
    if (order.has("SUB_NO"))  // a voucher's line stays its user's, and is driven on to him
      suitKind(order, Recipient::Shop);
    else
      order.set("HON_CODE", shopCode);
  }
  void pickUser() {
    if (!show<Thonzenkenfrm>(this)) return;
    take(order, 0,
        {{"H_NAME", &dmdata.dmHON_NAME}, {"HON_CODE", &dmdata.dmHON_CODE}, {"H_YUBIN", &dmdata.dmYUBIN},
            {"H_ADRESS", &dmdata.dmADDRESS}, {"H_TATEMONO", &dmdata.dmTATEMONO}});
  }
  void pickProduct() {
    if (!chooseProductToBuy(*this, order.integer("KENMEI_F"))) return;
    take(order, 0,
        supplier + maker + taxClass +
            QList<Carried>{{"SYOU_CODE", &dmdata.dmSYOHIN_CODE}, {"HINMEI", &dmdata.dmHINMEI},
                {"KATASIKI", &dmdata.dmKATASIKI}, {"TAISU_CODE", &dmdata.dmTAISU_CODE},
                {"M_GENKA", &dmdata.dmM_GENKA}});
    focus("M_SUURIXYOU");
  }
  void pickSupplier() {
    if (show<TSIIRE_TFRM>(this)) take(order, 0, supplier);
  }
  void pickMaker() {
    if (show<TMAKER_TFRM>(this)) take(order, 0, maker);
  }
  void pickTaxClass() {
    if (chooseTaxClass(*this, order.integer("KENMEI_F"))) take(order, 0, taxClass);
  }
};
}  // namespace

SCREEN(THAXTUTIYU_TANDOKUFRM) {
  StandAloneOrder order;
  OrderForm s(owner, "単　独　発　注", order);
  const auto close = [&] { s.save([&](Transaction &t) { order.place(t); }); };
  if (!s.run([&] { return QList<QWidget *>{s.button("閉じる", close)}; })) return false;
  dmdata.dmDEN_NO = order.integer("DEN_NO");
  return show<Thaxtutixyutandokuinfrm>(owner);
}

SCREEN(Thaxtutixyutandokuinfrm) {
  previewToSend(owner, standAloneSheet(dmdata.dmDEN_NO));
  return true;
}

SCREEN(THAXTUTIYU_TANDOKUHENFRM) {
  StandAloneOrder order(dmdata.dmDEN_NO);
  OrderForm s(owner, "単　独　発　注　取　消", order);
  s.onlyShows = true;
  const auto close = [&] {
    if (!order.has("E_F")) throw Refused("取り消し確認が、されていません");
    s.save([&](Transaction &t) { order.cancel(t); });
  };
  return s.run([&] {
    return QList<QWidget *>{s.fixed(order, "E_F", 6, Look::Plain, {{Mark::On, "取消"}}),
        deleting(s.button("取り消し", [&] { order.set("E_F", Mark::On); })), s.button("閉じる", close)};
  });
}

SCREEN(THAXTUTIYU_TANDOKUDENFRM) {
  StandAloneOrder order(dmdata.dmDEN_NO);
  OrderForm s(owner, "単　独　発　注", order);
  s.onlyShows = true;
  return s.run([&] { return QList<QWidget *>{s.closeButton()}; });
}

SCREEN(THAXTUTIYU_TANDOKUHENYOTEI) {
  const Row voucher = voucherHeader(dmdata.dmDEN_NO);
  if (voucher.integer("KANRIXYOU_F") == Progress::Completed)  // its purchases are expected as they were
    throw Refused("該当する伝票は、納品完了済みです。");
  Record line("HAXTUTIXYU_T");
  line.keep("NOUHIN_DAY", Kind::Day);
  line.load(R"(
      select first 1 * from HAXTUTIXYU_T where DEN_NO = :NO and (SUB_NO = :LINE or SYOU_CODE = :PRODUCT)
      order by iif(SUB_NO = :LINE, 0, 1), NO_ID desc)",
      {{"NO", dmdata.dmDEN_NO}, {"PRODUCT", dmdata.dmSYOHIN_CODE}, {"LINE", dmdata.dmSUB_NO}});
  if (!line.size()) throw Refused("該当する発注は、ありません。");
  if (!line.integer("H_F")) line.set("H_F", {});  // nothing is chosen yet
  line.set("HAXTUTIYU_DAY", Clock::today());
  line.set("NOUHIN_DAY", dmdata.dmSENTAKU_DAY1);
  limitDay(
      line, plannedDay("NYUKA_YO_DAY")
                .notAfter(line.day("NOUHIN_DAY"), "入荷予定日が、納品日をすぎています。" + deliveryFirst));
  line.rule("HAISOU_F", [&] { line.set("H_TOUSYA_KUBUN", deliveryKinds().text(line["HAISOU_F"])); });

  OrderForm s(owner, "単　独　発　注　変　更", line);
  const auto write = [&](Transaction &t) {
    lockAsRead(t, "DEN_MAIN", voucher);
    const Rows ordered = standingOrders(t, voucher["DEN_NO"]);
    line.apply(t);
    confirmVoucherLine(t, line.row());
    t.tell(suppliersToCancel(t, voucher["DEN_NO"], ordered));
  };
  const auto close = [&] {
    refuseAny({
        needs(line, "HINMEI", "商品が、選択されていません"),  // in works some have no code
        needs(line, "M_SUURIXYOU", "数量が、入力されていません"),
        needs(line, "SYAIN", "発注担当が、入力されていません"),
        needs(line, "H_NAME", "配送先が、入力されていません"),
        needs(line, "KENMEI_F", "件名が、入力されていません"),
        needs(line, "H_F", "発注確認が、されていません"),
    });
    s.save(write, [&] {
      hand(line.row(), {{"NYUKA_YO_DAY", &dmdata.dmNYUKAYOTEO_DAY}, {"H_F", &dmdata.dmH_F}});
    });
  };
  s.onlyShows = true;
  QWidget *head = s.head("伝票番号", {{"納品日", s.fixed(line, "NOUHIN_DAY")}}), *product = s.product();
  s.onlyShows = false;
  s.onlyShown = {"HON_CODE", "KENMEI_F"};
  const Choices decided =
      choices(R"(select "H_f", HAXTUTIXYU from HAXTU_T where "H_f" <> :UNDECIDED order by 1)",
          {{"UNDECIDED", Ordering::Undecided}});
  s.arrange(s.column({head, product, s.terms({{"発注区分", s.choice(line, "H_F", decided, 10)}}),
      s.destination(), s.row({nullptr, saving(s.button("印刷終了", close))})}));
  return s.exec() == QDialog::Accepted;
}
