// The voucher of a sale: new, copied, changed, completed and shown.
#include "app/dm_data.h"
#include "areas.h"
#include "doors.h"
#include "rental/exchange.h"
#include "sale.h"
#include "vouchers/areas.h"
#include "vouchers/booking.h"
#include "vouchers/later.h"

// The days come before the terms: cash on delivery takes its collection day from them.
QWidget *saleAreas(VoucherScreen &s, const std::function<QList<Entry>()> &days) {
  const auto delivery = [&] {
    QList<Entry> entries = deliveryEntries(s);
    return s.panel("配送先", entries << days(), 2);
  };
  const auto bill = [&s] {
    QList<Entry> entries = addresseeEntries(s, "SYUKIN_F");
    return s.panel("請求先・支払", entries << termsEntries(s), 2);
  };
  return sideBySide(s, {userArea(s), careArea(s), delivery(), bill()});
}

QList<Entry> dispatchEntries(VoucherScreen &s) {
  Record &h = s.v.header;
  const Choices times = texts({"AM", "PM", "指定無し", "未定"});
  return {{"配送日", s.box(h, "NOUHIN_DAY", 10), 2}, {"配送時間", s.choice(h, "NOHIN_TIME", times, 8), 2}};
}

static QWidget *header(VoucherScreen &s) {
  const auto days = [&s] {
    QList<Entry> entries = dispatchEntries(s);
    return entries << Entry{"納品日", s.box(s.v.header, "KANRIXYOU_DAY", 10), 2};
  };
  return s.column({saleAreas(s, days), inOneLine(s, benefitEntries(s))});
}

// What the forms before the order have in common
static VoucherForm entry(
    const QString &title, const VoucherRules &rules, std::function<void(Voucher &)> open) {
  QList<Field> lines = soldLines;
  lines[0] = editable(lines[0]);
  return {
      .title = title,
      .open = open,
      .rules = rules,
      .days = saleDays(),
      .header = header,
      .lines = lines,
      .totals = soldTotals,
      .add = {show<TYOUHIN_SYOUHINT>, saleLineRefusals},
      .change = {show<TYOUHIN_SYOUHINT>},
      .removeCaption = "商品削除",
      .endings = keepOrOrder(saleWriting),
  };
}

SCREEN(Tyohin_sinki_frm) {
  VoucherForm sale =
      entry("用品販売（新規作成）", newSaleRules, [](Voucher &v) { startSelling(v, Business::Sale); });
  sale.takesUser = true;
  return editVoucher(owner, sale);
}

SCREEN(Tyohin_COPY_FRM) {
  VoucherForm sale = entry("用品販売（copy）", copiedSaleRules, copySale);
  sale.takesUser = true;
  sale.add.proposes = coverIsAsked;
  sale.tools = {[](VoucherScreen &s) {
    return s.note("特定福祉用具の購入支給限度基準は、10万円です。（保険対象額9万円まで）");
  }};
  sale.endings = keepOrOrder(copiedSaleWriting);
  return editVoucher(owner, sale);
}

SCREEN(Tyohin_henkou_frm) {
  VoucherForm sale = entry("用品販売変更（発注前）", unorderedSaleRules, reopenSelling);
  sale.picksStaff = true;
  sale.days.last().tooEarly = "配送日が本日より5日前以前になっています.";
  sale.days.last().tooLate = "配送日が本日より60日以降先になっています.";
  return editVoucher(owner, sale);
}

// An ordered line is changed by deleting it and adding another.
SCREEN(Tyohin_henkouZUM_frm) {
  VoucherForm sale =
      entry("用品販売変更（発注済み）", VoucherRules{askWhatHasCome} + orderedSaleRules, reopenSelling);
  sale.picksStaff = true;
  sale.add = {.dialog = show<TYOUHIN_SYOUHINT>, .proposes = coverIsAsked};
  sale.change = {show<TYOUHIN_SYOUHINT2>};
  sale.endings = {{"発注・印刷・終了", [](Transaction &t, Voucher &v) { changeOrdered(t, v, saleWriting); },
      [] { dmdata.dmHAXTUTYU_INSATU_F = AfterSave::OrderAndPrint; }}};
  return editVoucher(owner, sale);
}

static QWidget *completionHeader(VoucherScreen &s) {
  QWidget *areas = saleAreas(s, [&s] { return dispatchEntries(s); });
  QList<Entry> terms = benefitEntries(s);
  return s.column({areas, inOneLine(s, terms << paymentStateEntry(s))});
}

static QList<Case> deliveryUnconfirmed(const Voucher &v) {
  return {{!isConfirmed(v), "納品完了ボタンが、押されていません。", "KANRIXYOU_DAY"}};
}

SCREEN(Tyohin_KANRIXYOU_FRM) {
  const VoucherForm delivery{
      .title = "用品販売完了処理",
      .open =
          [](Voucher &v) {
            openToComplete(v);
            takeWhatHasCome(v);
          },
      .rules = VoucherRules{askWhatHasCome} + completionRules,
      .days = collectionDays() << plannedDay("NOUHIN_DAY")
                               << bookedDay("KANRIXYOU_DAY", dayClosed, Business::Sale),
      .startsAt = "SIHARAI_JIXYOUKYOU",
      .picksStaff = true,
      .header = completionHeader,
      .lines = soldLines,
      .totals = soldTotals,
      .change = {show<TYOUHIN_SYOUHIND>},
      .tools = {[](VoucherScreen &s) { return completionTool(s, "納品完了"); }},
      .endings = {{.caption = "終了", .write = completeSale, .refusals = deliveryUnconfirmed}},
  };
  return editVoucher(owner, delivery);
}

SCREEN(Tyohin_denwa_frm) {
  const VoucherForm view{
      .title = "用品販売（確認用）",
      .open =
          [](Voucher &v) {
            v.lineOrder = "NEBIKI_F, JIXYUN_NO, SUBINDEX";
            v.open(dmdata.dmDEN_NO);
          },
      .header =
          [](VoucherScreen &s) {
            return s.column({header(s), stateArea(s)});
          },
      .lines = soldLines,
      .totals = soldTotals,
      .change = {show<TYOUHIN_SYOUHIND>},
      .endings = {},
  };
  return showSold(owner, view, "取り消し済");
}
