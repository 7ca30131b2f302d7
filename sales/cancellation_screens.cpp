// A last look at a sale or a renovation before it is deleted, or cancelled by a red voucher.
#include "app/dm_data.h"
#include "app/numbers.h"
#include "areas.h"
#include "cancellation.h"
#include "doors.h"
#include "vouchers/selling.h"

static QWidget *header(VoucherScreen &s) {
  Record &h = s.v.header;
  const auto dayAndTime = [&](const QString &day, const QString &time) {
    return s.row({s.fixed(h, day, 10), s.fixed(h, time, 3), nullptr});
  };
  const auto days = [&]() -> QList<Entry> {
    if (h.integer("KENMEI_F") == Business::Sale) return dispatchEntries(s);
    return {
        {"施工区分", s.fixed(h, "KOUJI_HOUHOU", 8)},
        {"施工時間", s.fixed(h, "KOUJI_YOTEITIME", 4)},
        {"開始", dayAndTime("KOUJI_DAY1", "KOUKI_TIME1"), 2},
        {"終了", dayAndTime("KOUJI_DAY2", "KOUKJI_TIME2"), 2},
    };
  };
  const QList<Entry> terms{
      {"完了日", s.fixed(h, "KANRIXYOU_DAY", 10)},
      {"発注", s.fixed(h, "MITUMORI_F", 0, Look::Plain, orderStates)},
      deliveryNoteEntry(s),
      {"赤黒", s.fixed(h, "AKA_KURO_F", 0, Look::Plain, redOrBlack)},
  };
  return s.column({saleAreas(s, days), inOneLine(s, terms)});
}

static QList<Case> unconfirmed(const Voucher &v) { return {{!isConfirmed(v), "中止確認が、されていません"}}; }

static VoucherForm lastLook(
    const Row &source, const QString &title, const QString &button, const QString &mark) {
  const auto confirm = [=](VoucherScreen &s) {
    return confirmButton(s, button, mark, [&s, source] {
      QString ordered;
      for (const Row &order : connection->rows("select SIIRESAKI_NAME, HINMEI from HAXTUTIXYU_ZUMI"
                                               " where DEN_NO = :NO order by SIIRE_CODE, NO_ID",
               {{"NO", source["DEN_NO"]}}))
        ordered += "\n" + order.text("SIIRESAKI_NAME") + "　" + order.text("HINMEI");
      const bool isPurchased = source.integer("KANRIXYOU_F") == Progress::Completed;
      if (!ordered.isEmpty())
        s.message(QString("商品が、発注されております。\n発注の取り消しを仕入先に確認してください。") +
                  (isPurchased ? "\n伝票を作り直す場合は、取り消さないでください。" : "") + ordered);
    });
  };
  const auto open = [source](Voucher &v) { v.open(source.integer("DEN_NO")); };
  return {
      .title = title,
      .open = open,
      .rules = {numberedLines, needsConfirming},
      .onlyShows = true,
      .header = header,
      .lines = soldLines,
      .totals = soldTotals,
      .change = {show<TYOUHIN_SYOUHIND>},
      .tools = {confirm},
      .endings = {},
  };
}

SCREEN(Tyohin_sakujiyu_frm) {
  const Row source = voucherHeader(dmdata.dmDEN_NO);
  VoucherForm form =
      lastLook(source, soldKinds.text(source["KENMEI_F"]) + "伝票削除", "削除確認", "削除確認");
  form.endings = {{.caption = "終了",
      .write = [&](Transaction &t, Voucher &) { deleteSold(t, source); },
      .refusals = unconfirmed}};
  return editVoucher(owner, form);
}

SCREEN(Tyohin_SAKUJIXYO_AKAFRM) {
  const Row source = voucherHeader(dmdata.dmDEN_NO);
  const qint64 red = drawn(newNumber);
  const bool sale = source.integer("KENMEI_F") == Business::Sale;
  VoucherForm form =
      lastLook(source, sale ? "用品伝票削除(赤伝）" : "住改伝票削除(赤伝）", "取消確認", "中止");
  form.stage = "元伝票番号 " + display(source["DEN_NO"]);
  form.open = [red, open = form.open](Voucher &v) {
    open(v);
    v.header.set("DEN_NO", red);
    for (const char *day : {"NYURIXYOKU_DAY", "KANRIXYOU_DAY"}) v.header.set(day, Clock::today());
  };
  form.endings = {{.caption = "印刷・終了",
      .write = [&](Transaction &t, Voucher &) { cancelByRed(t, source, red); },
      .refusals = unconfirmed}};
  const bool cancelled = editVoucher(owner, form);
  dmdata.dmDEN_NO = cancelled ? red : source.integer("DEN_NO");
  return cancelled;
}
