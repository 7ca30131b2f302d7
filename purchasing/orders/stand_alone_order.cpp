#include "stand_alone_order.h"

#include "app/business_names.h"
#include "app/days.h"
#include "app/letterhead.h"
#include "app/masters/addresses.h"
#include "app/masters/chosen.h"
#include "app/numbers.h"
#include "app/prices.h"
#include "purchasing/codes.h"
#include "purchasing/order.h"
#include "purchasing/payables/ledger.h"
#include "vouchers/papers.h"
#include "vouchers/purchase.h"

static qint64 orderNumber() {
  try {
    return drawn(newNumber);
  } catch (const DatabaseError &e) {
    throw DatabaseError(
        QString("エラーが、発生しました。画面を閉じてもう一度新規作成ボタンをおしてください。\n\n") +
        e.what());
  }
}

StandAloneOrder::StandAloneOrder() : Record("HAXTUTIXYU_T") {
  keep("ZEIRITU", Kind::Decimal);  // for the purchase
  start();
  bindTo(*this, "H_NAME", {"HON_CODE"});
  set("DEN_NO", orderNumber());
  set("HAXTUTIYU_DAY", Clock::today());
  limitDay(*this, plannedDay("NYUKA_YO_DAY"));
  limitPrices(*this);
  for (const char *factor : {"M_GENKA", "M_SUURIXYOU"})
    rule(factor, [this] { set("M_SIIRE", integer("M_GENKA") * integer("M_SUURIXYOU")); });
}

StandAloneOrder::StandAloneOrder(qint64 number) : Record("HAXTUTIXYU_T") {
  load("select * from HAXTUTIXYU_T where DEN_NO = :NO and T_F = :ALONE",
      {{"NO", number}, {"ALONE", OrderSource::Alone}});
  if (!size()) throw Refused("該当する発注は、ありません。");
}

void StandAloneOrder::place(Transaction &t) const {
  refuseAny({
      needs(*this, "SYOU_CODE", "商品が、選択されていません"),
      {integer("M_SUURIXYOU") < 1, "数量が、入力されていません", "M_SUURIXYOU"},
      needs(*this, "SYAIN", "発注担当が、入力されていません"),
      needs(*this, "H_NAME", "配送先が、入力されていません"),
      needs(*this, "KENMEI_F", "件名が、入力されていません"),
      needs(*this, "NYUKA_YO_DAY", "入荷予定日が、入力されていません"),
      needs(*this, "SIIRESAKI_NAME", "仕入先が、入力されていません"),
  });
  expectOrderedAlone(t, row());

  Record line("HAXTUTIXYU_T");  // a copy, so that a second try finds the order as it was typed
  line.take({{}, row().columns});
  line.add();
  for (const Column &c : *row().columns) line.set(c.name, (*this)[c.name]);
  line.set("T_F", OrderSource::Alone);
  line.set("H_F", Ordering::Ordered);
  line.apply(t);
}

// A continuing rental's purchase can have the same number.
static const QString itsPurchase = " from KAIGAKE_URIAGE_MASTER where DEN_NO = :NO and TAN_H_F = :ALONE";

void requireCancellable(Transaction &t, qint64 number) {
  const Parameters given{{"NO", number}, {"ALONE", PurchaseSource::OrderAlone}};
  const Rows lines = t.rows("select first 1 T_F from HAXTUTIXYU_T where DEN_NO = :NO", given);
  if (lines.isEmpty()) throw Refused("該当する発注は、ありません。");
  refuseAny({
      {lines[0].integer("T_F") != OrderSource::Alone, "該当する発注は伝票発注です。"},
      {t.integer("select KAKUNIN_F" + itsPurchase, given) == PurchaseCheck::Done,
          "該当する発注はすでに入庫検収済みです。変更する場合は、検収内容を変更してください"},
  });
}

void StandAloneOrder::cancel(Transaction &t) const {
  const Parameters given{
      {"NO", (*this)["DEN_NO"]}, {"ALONE", PurchaseSource::OrderAlone}, {"AWAITED", PurchaseCheck::Awaited}};
  Payables::locked(t);  // a colleague may just be inspecting or cancelling it
  if (!t.integer("select count(*) from HAXTUTIXYU_T where DEN_NO = :NO", given))
    throw Refused("この発注は、すでに取り消されています。");
  t.run("delete" + itsPurchase + " and KAKUNIN_F = :AWAITED", given);
  requireCancellable(t, integer("DEN_NO"));
  t.run("delete from HAXTUTIXYU_T where DEN_NO = :NO", given);
  t.tell(ordersToCancel({{row()}, row().columns}));
}

Pages standAloneSheet(qint64 number) {
  const StandAloneOrder order(number);
  const auto fact = [&](const QString &caption, const QString &column, int span = 1) {
    return Fact{caption, display(order[column]), span};
  };
  Document d("発　注　書", A4);
  d.subject = QString::number(number) + "_" + order.text("SIIRESAKI_NAME");
  d.head("（FAX用）", {fact("発注日", "HAXTUTIYU_DAY"), fact("注文NO", "DEN_NO")}, 18);

  const double wide = 98, top = d.y + 2;
  d.text({d.left, top, wide, 5}, "仕入先");
  const double named = d.text({d.left, top + 5, wide, 9}, onchu(order.text("SIIRESAKI_NAME")), {.size = 16});
  d.line(d.left, named, d.left + wide, named, 0.3);
  const double told = d.facts({d.left, named + 3, wide, 6},
      {fact("発注先担当", "HAXTUTISYUSAKI_TANTOU"), {"件名", businessNames().text(order["KENMEI_F"])},
          fact("入荷予定日", "NYUKA_YO_DAY")},
      1, {.line = 0}, {.size = 10.5});
  d.y = qMax(told, letterhead(d, {d.right - 72, top, 72}, {fact("発注社員", "SYAIN")})) + 4;

  d.section("配　送　先",
      {fact("配送先", "H_NAME"), fact("配送当社区分", "H_TOUSYA_KUBUN"), fact("配送先〒", "H_YUBIN"),
          fact("配送建物", "H_TATEMONO"), fact("配送先住所", "H_ADRESS", 2)},
      2, {.size = 10});
  d.paragraph("発注商品", {.size = 10, .bold = true});
  d.table({
      .columns = {{"商コード\nTAISUコード", 30, {"SYOU_CODE", "TAISU_CODE"}}, productColumn("品名\n型式"),
          {"メーカーコード\nメーカー名", 38, {"MEKER_CODE", "MEKER"}}, quantityColumn("M_SUURIXYOU"),
          amountColumn("仕入単価", "M_GENKA"), amountColumn("仕入額", "M_SIIRE")},
      .rows = order.all(),
      .type = {.size = 10},
  });
  d.y += 4;
  d.paragraph("備考", {.size = 10, .bold = true});
  d.cell({d.left, d.y, d.right - d.left, 28}, order.text("BIKOU"), {.size = 10, .align = Qt::AlignTop});
  return d;
}
