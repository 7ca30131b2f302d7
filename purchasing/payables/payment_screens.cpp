// Payments to suppliers: entered, changed or deleted, shown, and listed.
#include "app/code_names.h"
#include "app/dm_data.h"
#include "app/masters/doors.h"
#include "payment.h"
#include "platform/forms/list_paper.h"
#include "platform/forms/open_list.h"
#include "purchasing/doors.h"

static QWidget *paymentBoxes(Screen &s, SupplierPayment &p) {
  const auto pickSupplier = [&] {
    if (s.show<TSIIRE_TFRM>(&s)) p.set("SIIRE_CODE", dmdata.dmSIIRESAKI_CODE);
  };
  const bool isNew = p.isNew(0);
  const auto amount = [&](const QString &column) { return s.box(p, column, 12, Look::Amount); };
  QWidget *head = s.panel("",
      {{"支払番号", s.fixed(p, "NO_ID", 10)}, {"入力日", s.fixed(p, "NYURIXYOKU_DAY")},
          {"担当", s.fixed(p, "SYAIN", 16)}},
      3);
  return s.column({head,
      s.panel("支払内容",
          {
              {"仕入先コード", isNew ? s.fixed(p, "SIIRE_CODE", 12) : s.box(p, "SIIRE_CODE", 12)},
              {"仕入先", isNew ? s.picked(p, "SIIRE_NAME", pickSupplier, 34) : s.box(p, "SIIRE_NAME", 34)},
              {"支払日", s.box(p, "SIHARAI_DAY", 12), 2},
              {"支払額", amount("M_SIHARAI")},
              {"買掛残", s.fixed(p.balance, "OWED", 12, Look::Amount)},
              {"値引額", amount("M_NEBIKI")},
              {"値引内容",
                  openList(s, p, "NEBIKI", {"振込手数料", "その他", "端数調整", "集金時値引き"}, 20)},
              {"相殺", amount("M_SOUSAI"), 2},
              {"支払合計", s.fixed(p, "M_SIHARAI_GOUKEI", 12, Look::Amount)},
              {"支払種類", s.choice(p, "SIHARAI_SYURUI", paymentKindNames(), 16)},
              {"適用", s.box(p, "TEKIYOU", 62), 2},
          })});
}

SCREEN(TSIHARAI_SIN_MASTER_FRM) {
  SupplierPayment p;
  Screen s(owner, "支　払　処　理");
  const auto close = [&] { s.save([&](Transaction &t) { p.save(t); }); };
  s.arrange(s.column({paymentBoxes(s, p), s.row({nullptr, s.button("閉じる", close)})}));
  return s.exec() == QDialog::Accepted;
}

SCREEN(TSIHARAI_HENKOU_FRM) {
  SupplierPayment p(dmdata.dmDEN_NO);
  p.requireOpen();
  Record state({Column{"STATE"}});
  Screen s(owner, "支　払　変　更");
  QWidget *boxes = paymentBoxes(s, p);
  const auto erase = [&] {  // whatever were typed afterwards would be lost
    state.set("STATE", "支払削除");
    boxes->setEnabled(false);
  };
  const auto close = [&] {
    if (state.has("STATE"))
      s.save([&](Transaction &t) { p.erase(t); });
    else
      s.save([&](Transaction &t) { p.save(t); });
  };
  s.arrange(s.column({boxes, s.row({deleting(s.aside("支払削除", erase)), s.fixed(state, "STATE", 10),
                                 nullptr, s.button("閉じる", close)})}));
  return s.exec() == QDialog::Accepted;
}

SCREEN(TSIHARAI_DENWA_FRM) {
  SupplierPayment p(dmdata.dmDEN_NO);
  Screen s(owner, "支　払　確　認");
  s.onlyShows = true;
  s.arrange(s.column({paymentBoxes(s, p), s.row({nullptr, s.closeButton()})}));
  return s.exec() == QDialog::Accepted;
}

static List payments(
    const QString &title, const QString &supplierCaption, QDate first, QDate last, qint64 supplier) {
  const auto columns = [](const QString &paid) {
    return QList<Field>{{"支払番号", "NO_ID", 9}, {paid, "SIIRE_NAME", 28},
        {"支払額", "M_SIHARAI", 11, Look::Total}, {"値引", "M_NEBIKI", 9, Look::Total},
        {"相殺", "M_SOUSAI", 9, Look::Total}, {"支払合計", "M_SIHARAI_GOUKEI", 11, Look::Total},
        {"支払日", "SIHARAI_DAY", 11}, {"担当", "SYAIN", 12}};
  };
  const QString period = "支払期間　" + fromTo(first, last);
  return {
      .title = title,
      .period = period,
      .rows = QString("select * from SIHARAI_MASTER where SIHARAI_DAY between :FIRST and :LAST") +
              (supplier ? " and SIIRE_CODE = :SUPPLIER" : "") + " order by SIHARAI_DAY, NO_ID",
      .with = {{"FIRST", first}, {"LAST", last}, {"SUPPLIER", supplier}},
      .columns = columns(supplierCaption),
      .open =
          [](Listing &list, const Row &payment) {
            dmdata.dmDEN_NO = payment.integer("NO_ID");
            list.show<TSIHARAI_DENWA_FRM>(&list);
          },
      .buttons = {printing(
          {"支 払 検 索", period, columns("支払い先") << Field{"処理日", "NYURIXYOKU_DAY"}, A4})},
  };
}

SCREEN(TSIHARAI_KEN_FRM) {
  return list(owner, payments("支払い検索", "支払者", dmdata.dmKIKAN2_DAY1, dmdata.dmKIKAN2_DAY2, 0));
}

SCREEN(TSIHARAI_KEN_SIIREFRM) {
  return list(
      owner, payments("支払確認", "仕入先", dmdata.dmKIKAN_DAY2, dmdata.dmFIRSTDAY, dmdata.dmSIIRESAKI_CODE));
}
