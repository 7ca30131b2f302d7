// One purchase, what was expected above what was received: inspected, changed or cancelled, or only shown.
#include "inspection_screens.h"

#include "app/carried.h"
#include "app/masters/doors.h"
#include "app/open_record.h"
#include "inspection.h"
#include "purchase_lists.h"
#include "purchasing/codes.h"
#include "purchasing/doors.h"
#include "purchasing/orders/product_choice.h"
#include "purchasing/payables/ledger.h"

namespace {
class PurchaseForm : public Screen {
protected:
  PurchaseForm(QWidget *owner, const QString &title, Inspection &p) : Screen(owner, title), p(p) {}
  Inspection &p;
  Record shown{{{"KENMEI"}, {"STATE"}}};

  // `own` gives what stands beside the state, once the boxes before it are made.
  void build(const QString &business, const std::function<QList<QWidget *>()> &own) {
    shown.set("KENMEI", business);
    QWidget *head = identity(), *above = expected(), *below = received();
    arrange(column({head, above, below,
        row(QList<QWidget *>{aside("伝票確認", [this] { openSource(); }), nullptr, fixed(shown, "STATE", 12)}
            << own())}));
  }

  QString business() const { return purchaseKinds.text(p["KENMEI_F"]); }
  QString businessWithCause() const {
    if (!isRental()) return business();
    return p.integer("K_F") == PurchaseCause::Continued ? "レンタル(継続）" : "レンタル(新規）";
  }

private:
  bool isRental() const { return p.integer("KENMEI_F") == Business::Rental; }

  void openSource() {
    const qint64 number = p.integer("DEN_NO");
    if (p.integer("TAN_H_F") == PurchaseSource::OrderAlone) {
      dmdata.dmDEN_NO = number;
      show<THAXTUTIYU_TANDOKUDENFRM>(this);
    } else if (p.integer("K_F") == PurchaseCause::Continued) {
      openRecord(this, {Link::ServiceRecord, number, p.integer("HON_CODE")});
    } else {
      openRecord(this, voucherLink(p.integer("KENMEI_F"), number));
    }
  }

  QList<Carried> supplier{
      {"SIIRESAKI_CODE2", &dmdata.dmSIIRESAKI_CODE}, {"SIIRESAKI_NAME2", &dmdata.dmSIIRESAKI_NAME}};

  void pickSupplier() {
    if (show<TSIIRE_TFRM>(this)) take(p, 0, supplier);
  }
  const QList<Carried> taxClass{
      {"ZEIKUBUN2", &dmdata.dmZEIKUBUN}, {"ZEI_F2", &dmdata.dmZEI_F}, {"ZEIRITU2", &dmdata.dmZEIRITU}};

  void pickTaxClass() {
    if (chooseTaxClass(*this, p.integer("KENMEI_F"))) take(p, 0, taxClass);
  }
  void pickProduct() {
    if (!chooseProductToBuy(*this, p.integer("KENMEI_F"))) return;
    take(p, 0,
        supplier + taxClass +
            QList<Carried>{{"SYOUHIN_CODE2", &dmdata.dmSYOHIN_CODE}, {"HINMEI2", &dmdata.dmHINMEI},
                {"KATASIKI2", &dmdata.dmKATASIKI}, {"TAISU_CODE2", &dmdata.dmTAISU_CODE},
                {"M_GENKA2", &dmdata.dmM_GENKA}});
  }

  QWidget *identity() {
    return panel("",
        {
            {"伝票番号", fixed(p, "DEN_NO", 10)},
            {"件名", fixed(shown, "KENMEI", 16)},
            {"担当", fixed(p, "SYAIN", 16)},
            {"仕入日", box(p, "FIRST_DAY")},
            {"コード", fixed(p, "HON_CODE", 10)},
            {"被保険者番号", fixed(p, "HIHOKENNO", 16)},
            {"氏名", fixed(p, "NAME", 34), 2},
        },
        4);
  }

  QWidget *amount(const QString &column) { return fixed(p, column, 12, Look::Amount); }

  QWidget *expected() {
    return panel("伝票入力商品内容",
        {
            {"仕入先", fixed(p, "SIIRESAKI_NAME", 40), 2},
            {"商品コード", fixed(p, "SYOUHIN_CODE", 12)},
            {"TAISUコード", fixed(p, "TAISU_CODE", 18)},
            {"品名", fixed(p, "HINMEI", 40), 2},
            {"型式", fixed(p, "KATASIKI", 40), 2},
            {"積算単価", amount("M_GENKA")},
            {"数量", amount("M_SUURIXYOU")},
            {"税区分", fixed(p, "ZEIKUBUN", 12), 2},
            {"仕入額", amount("M_ZEINUKI_SIIRE")},
            {"消費税", amount("M_ZEIGAKU")},
            {"仕入額（税込）", amount("M_ZEIKOMI_SIIREGAKU")},
        },
        4);
  }

  QWidget *taxClassBox() {
    QLineEdit *text = fixed(p, "ZEIKUBUN2", 12);
    return onlyShows ? text : withPicker(text, [this] { pickTaxClass(); });
  }

  QWidget *period() {
    QList<QWidget *> all{fixed(p, "KIKAN_F", 6, Look::Plain, purchasePeriods)};
    if (isRental() && !onlyShows)
      for (const Period::Code length : {Period::Full, Period::Half})
        all << aside(purchasePeriods.text(length), [=, this] { p.set("KIKAN_F", length); });
    return row(all << nullptr);
  }

  QWidget *received() {
    QList<Entry> all{
        {"仕入先",
            picked(
                p, "SIIRESAKI_NAME2", [this] { pickSupplier(); }, 40),
            2},
        {"商品コード", picked(
                           p, "SYOUHIN_CODE2", [this] { pickProduct(); }, 12)},
        {"TAISUコード", fixed(p, "TAISU_CODE2", 18)},
        {"品名", fixed(p, "HINMEI2", 40), 2},
        {"型式", fixed(p, "KATASIKI2", 40), 2},
        {"仕入単価", box(p, "M_GENKA2", 12, Look::Amount)},
        {"数量", amount("M_SUURIXYOU2")},
        {"税区分", taxClassBox()},
        {"期間", period()},
        {"仕入額", amount("M_ZEINUKI_SIIRE2")},
        {"消費税", amount("M_ZEIGAKU2")},
        {"仕入額（税込）", amount("M_ZEIKOMI_SIIRE2")},
    };
    if (!onlyShows)
      all << Entry{"", note("※積算伝票内容と入庫検収内容が、異なる場合は、検収内容を入力してください。"), 4};
    return panel("入庫検収商品", all, 4);
  }
};

class TSIIRE_TEXTUKU : public PurchaseForm {
public:
  TSIIRE_TEXTUKU(QWidget *owner, Inspection &p) : PurchaseForm(owner, "入　庫　検　収", p) {
    QPushButton *confirming = nullptr;
    build(businessWithCause(), [&] {
      confirming = button("入庫確認", [this] { confirmArrival(); });
      return QList<QWidget *>{confirming, closing = button("閉じる", [this] { finish(); })};
    });
    if (p.integer("KAKUNIN_F") == PurchaseCheck::Done) shown.set("STATE", "確認");
    confirming->setFocus();  // as a rule, what came is what was ordered
  }

private:
  QPushButton *closing = nullptr;

  void confirmArrival() {
    shown.set("STATE", "確認");
    closing->setFocus();
  }

  void finish() {
    const Edited purchase = p.result();
    if (shown.has("STATE"))
      p.confirm();
    else if (purchase["FIRST_DAY"] == purchase.was["FIRST_DAY"])  // else it is late, and goes on waiting
      throw Refused("入庫確認をクリックしてください");
    checkInspection(Payables::read(), p.row());
    accept();
  }
};

class ChangeForm : public PurchaseForm {
public:
  ChangeForm(QWidget *owner, Inspection &p) : PurchaseForm(owner, "入　庫　検　収　変　更", p) {
    const auto cancel = [this] {
      this->p.cancel();
      shown.set("STATE", "検収取消");
    };
    const auto write = [this](Transaction &t) { saveInspections(t, {{this->p.result()}}); };
    build(business(), [&] {
      return QList<QWidget *>{
          deleting(aside("検収取り消し", cancel)), button("閉じる", [=, this] { save(write); })};
    });
  }
};

class ViewForm : public PurchaseForm {
public:
  ViewForm(QWidget *owner, Inspection &p) : PurchaseForm(owner, "入　庫　検　収 確 認", p) {
    onlyShows = true;
    build(businessWithCause(), [&] {
      return QList<QWidget *>{captioned("検収者", fixed(p, "KENSYU_SYAIN", 16)),
          captioned("検収日", fixed(p, "KENSYU_DAY")), closeButton()};
    });
    shown.set("STATE", discrepancy(p.row()).replace("商品間違", "商品間違い"));
  }
};
}  // namespace

bool enterInspection(QWidget *owner, Inspection &p) {
  return TSIIRE_TEXTUKU(owner, p).exec() == QDialog::Accepted;
}

SCREEN(TSIIRE_HEN_FRM) {
  Inspection p(purchaseRow(dmdata.dmDEN_NO));
  requireOpenPurchase(Payables::read(), p.row());
  return ChangeForm(owner, p).exec() == QDialog::Accepted;
}

SCREEN(TSIIRE_DEN_FRM) {
  Inspection p(purchaseRow(dmdata.dmNO_ID));
  return ViewForm(owner, p).exec() == QDialog::Accepted;
}
