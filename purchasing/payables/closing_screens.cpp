// The closing of each supplier and of the whole month, and those of the past.
#include "app/carried.h"
#include "ledger.h"
#include "platform/forms/list_paper.h"
#include "platform/forms/messages.h"
#include "platform/forms/storing.h"
#include "purchasing/codes.h"
#include "purchasing/doors.h"
#include "purchasing/inspection/purchase_lists.h"

static void handPeriod(QDate first, QDate last) {
  dmdata.dmKIKAN_DAY2 = first;
  dmdata.dmFIRSTDAY = last;
}

// The suppliers' closings

static const QList<Field> balanceColumns{{"前月残高", "ZEN_ZANGAKU", 11, Look::Total},
    {"仕入合計額", "SIIRE_GOUKEI", 11, Look::Total}, {"支払合計額", "SIHARAI_GOUKEI", 11, Look::Total},
    {"仕入残高", "ZAN_GAKU", 11, Look::Total}};
static const Field supplierColumn{"仕入先", "SIIRE_MAME", 26}, periodColumn{"期間", "KIKAN", 23},
    stateColumn = oneOf({"処理", "SIME_F", 7}, {{SupplierClosing::Closed, "処理済"}});
static const QList<Field> countColumns{
    {"未検収数", "KENMATI", 8, Look::Amount}, {"件数", "KENSUU", 6, Look::Amount}};

static List closingsUnderWay(Month month, const QList<Field> &columns) {
  return {
      .title = "仕入先別仕入れ処理",
      .period = month.text() + "閉分",
      .rows = R"(
          select C.SIIRE_CODE, C.SIIRE_MAME, C.KIKAN, C.KIGEN_DAY, C.SIME_F, C.ZEN_ZANGAKU, C.SIIRE_GOUKEI,
            C.SIHARAI_GOUKEI, C.ZAN_GAKU, K.KENMATI, K.KENSUU
          from KAIGAKE_SIIRE_MASTER C
          left join KAIGAKE_KIKAN(C.SIIRE_CODE, C.ZENKAI_SIME_DAY + 1, C.KONKAI_SIME_DAY, 0) K on true
          where C.FIRST_DAY = :MONTH order by C.NO_ID)",
      .with = {{"MONTH", month.first()}},
      .columns = columns,
      .tone =
          [](const Row &r) {
            if (r.integer("SIME_F") == SupplierClosing::Closed) return Tone::Done;
            return r.integer("KENMATI") ? Tone::Notice : Tone::Plain;
          },
      .open =
          [month](Listing &list, const Row &closing) {
            dmdata.dmSIIRESAKI_CODE = closing.integer("SIIRE_CODE");
            dmdata.dmSENTAKU_DAY1 = month.first();
            list.show<TNYUKO_KENSAK_SIME_FRM>(&list);
          },
      .note =
          "期間中のすべての検収を完了してから閉処理を行なってください\n"
          "期間中に仕入が、ない仕入先に対しても必ず閉め処理を行なってください",
  };
}

SCREEN(TSIIRE_SIMEBI_FRM) {
  const Month month(dmdata.dmSENTAKU_DAY1);
  if (!completeRun(owner, "仕入先別仕入れ処理", [=](Transaction &t) { openSupplierClosings(t, month); }))
    return false;
  return list(
      owner, closingsUnderWay(month, QList<Field>{supplierColumn} + countColumns +
                                         QList<Field>{periodColumn, {"閉日期限", "KIGEN_DAY"}, stateColumn}));
}

SCREEN(TSIIRE_SIMEBI_HENFRM) {
  const QList<Field> columns = QList<Field>{supplierColumn, periodColumn} + countColumns +
                               QList<Field>{{"閉期限日", "KIGEN_DAY"}} + balanceColumns +
                               QList<Field>{stateColumn};
  return list(owner, closingsUnderWay(Month(dmdata.dmSENTAKU_DAY1), columns));
}

static Row closingHandedIn() {
  Transaction t;
  return supplierClosing(t, Month(dmdata.dmSENTAKU_DAY1), dmdata.dmSIIRESAKI_CODE);
}

static List purchasesOf(const Row &closing) {
  const ClosingPeriod period = periodOf(closing);
  List l = purchaseList("仕 入 先 別 締 日 処 理", ofSupplierInPeriod,
      {{"SUPPLIER", closing["SIIRE_CODE"]}, {"FIRST", period.first()}, {"LAST", period.last}},
      "仕入日 入庫NO 検収日 備考 件名 伝票番号 氏名 商品コード 品名 型式 仕入単価 数量 仕入額 消費税 "
      "仕入額（税込）");
  l.period = "期間　" + period.text();
  l.searches = purchaseKindButtons();
  return l;
}

SCREEN(TNYUKO_KENSAK_SIME_FRM) {
  const Row closing = closingHandedIn();
  Record shown;
  shown.keep("STATE", Kind::Text);
  shown.take({{closing}, closing.columns});
  Listing s(owner, purchasesOf(closing));
  const auto payments = [&] {
    if (!closing.integer("M_NYUKIN")) throw Refused("期間中支払は、ありません");
    dmdata.dmSIIRESAKI_CODE = closing.integer("SIIRE_CODE");
    handPeriod(periodOf(closing).first(), periodOf(closing).last);
    s.show<TSIHARAI_KEN_SIIREFRM>(&s);
  };
  const auto close = [&] {
    if (!shown.has("STATE")) throw Refused("閉め処理確認ボタンをクリックしてください");
    s.save([&](Transaction &t) { closeSupplier(t, closing); });
  };
  const auto amount = [&](const QString &caption, const QString &column) {
    return s.captioned(caption, s.fixed(shown, column, 11, Look::Amount));
  };
  QWidget *purchases = s.body();
  s.arrange(s.column({purchases,
      s.row({s.fixed(shown, "SIIRE_MAME", 24), amount("前月残", "ZEN_ZANGAKU"),
          amount("当月仕入合計", "M_SIIREGOUKEI"), amount("当月支払", "M_NYUKIN"), s.button("内訳", payments),
          amount("支払残高", "ZAN_GAKU"), nullptr}),
      s.row({nullptr, s.fixed(shown, "STATE", 6), s.button("確認", [&] { shown.set("STATE", "確認"); }),
          s.button("閉じる", close)})}));
  s.fit();
  s.grid->setFocus();
  return s.exec() == QDialog::Accepted;
}

SCREEN(TSIIRE_SIMEBI_DENFRM) {
  const Month month(dmdata.dmNEN, dmdata.dmTUKI);
  const List closings{
      .title = "仕入先別過去閉日確認",
      .period = month.text() + "閉分",
      .rows = "select * from KAIGAKE_SIIRE_MASTER where FIRST_DAY = :MONTH order by NO_ID",
      .with = {{"MONTH", month.first()}},
      .columns = QList<Field>{supplierColumn, {"閉め日", "KONKAI_SIME_DAY"}} + balanceColumns +
                 QList<Field>{stateColumn},
      .open =
          [](Listing &list, const Row &closing) {
            hand(closing,
                {{"SIIRE_CODE", &dmdata.dmSIIRESAKI_CODE}, {"SIIRE_MAME", &dmdata.dmSIIRESAKI_NAME},
                    {"SIIRE_GOUKEI", &dmdata.dmM_SIIREGAKU}, {"SIHARAI_GOUKEI", &dmdata.dmM_NYUKIN}});
            handPeriod(periodOf(closing).first(), periodOf(closing).last);
            list.show<TKAIGAKE_SENTAKU_FRM>(&list);
          },
  };
  return list(owner, closings);
}

// The month's closing

static QList<Field> monthColumns(const QString &balance) {
  return {{"仕入先", "SIIRE_NAME", 28}, {"前月残", "ZEN_ZANGAKU", 12, Look::Total},
      {"仕入額", "M_SIIRE", 12, Look::Total}, {"消費税", "M_ZEIGAKU", 10, Look::Total},
      {"仕入合計", "M_SIIREGOUKEI", 12, Look::Total}, {"支払い", "M_NYUKIN", 12, Look::Total},
      {balance, "ZAN_GAKU", 12, Look::Total}};
}

static List closedMonth(Month month) {
  return {
      .title = "買掛閉め日処理",
      .period = "期間　" + fromTo(month.first(), month.last()),
      .rows = "select * from KAIGAKE_SIME_MASTER where FIRST_DAY = :MONTH order by SIIRE_CODE",
      .with = {{"MONTH", month.first()}},
      .columns = monthColumns("残額"),
      .open =
          [month](Listing &list, const Row &closing) {
            hand(closing, {{"SIIRE_CODE", &dmdata.dmSIIRESAKI_CODE}, {"SIIRE_NAME", &dmdata.dmSIIRESAKI_NAME},
                              {"M_SIIREGOUKEI", &dmdata.dmM_SIIREGAKU}, {"M_NYUKIN", &dmdata.dmM_NYUKIN}});
            handPeriod(month.first(), month.last());
            list.show<TKAIGAKE_SENTAKU_FRM>(&list);
          },
  };
}

static ListPaper paperOf(const List &closed) {
  return {"買掛閉日処理", closed.period, monthColumns("残高"), A4};
}

SCREEN(TKAIGAKE_HON_SIMEFRM) {
  const Month month(dmdata.dmSENTAKU_DAY1);
  const QString title = "買掛閉め日処理";
  {
    Transaction t;  // over before the person is asked
    requireSuppliersClosed(t, month);
  }
  if (!agrees(owner, title,
          month.text() + "の買掛を、全社で締めます。\n締めた月の仕入と支払は、変更できません。", "締める"))
    return false;
  if (!completeRun(owner, title, [=](Transaction &t) { closePayables(t, month); })) return false;
  const List closed = closedMonth(month);
  Listing s(owner, closed);
  s.arrange(s.body(s.button("閉じる", [&] {
    preview(s, paperOf(closed));
    s.accept();
  })));
  s.fit();
  s.grid->setFocus();
  s.exec();
  return true;
}

SCREEN(TKAIGAKE_HON_SIMEDENFRM) {
  const Month month(dmdata.dmNEN, dmdata.dmTUKI);
  handMonth(month);
  List closed = closedMonth(month);
  closed.buttons = {printing(paperOf(closed))};
  return list(owner, closed);
}

SCREEN(TKAIGAKE_SENTAKU_FRM) {
  Screen s(owner, "当月仕入・支払確認");
  const qint64 supplier = dmdata.dmSIIRESAKI_CODE;  // what the lists open may leave other values behind
  const QDate first = dmdata.dmKIKAN_DAY2, last = dmdata.dmFIRSTDAY;
  const auto opening = [&](const QString &caption, Yen amount, const QString &none, bool (*open)(QWidget *)) {
    return s.button(caption, [=, &s] {
      if (!amount) throw Refused(none);
      dmdata.dmSIIRESAKI_CODE = supplier;
      handPeriod(first, last);
      open(&s);
    });
  };
  s.arrange(s.column({s.note(dmdata.dmSIIRESAKI_NAME + "　" + fromTo(first, last)),
      s.row({opening("仕入確認", dmdata.dmM_SIIREGAKU, "期間中仕入は、ありません", show<TNYUKO_KENSAK_DENWA>),
          opening("支払確認", dmdata.dmM_NYUKIN, "期間中の支払は、ありません", show<TSIHARAI_KEN_SIIREFRM>),
          nullptr, s.closeButton()})}));
  return s.exec() == QDialog::Accepted;
}
