// The voucher of a rental: new, changed and shown.
#include "app/dm_data.h"
#include "doors.h"
#include "rental.h"
#include "rental/lines/doors.h"
#include "vouchers/areas.h"

// Takes in a rental: a new voucher, for a user who has a card or gets one with it.
SCREEN(Trentarusinkiuketukefrm) {
  const VoucherForm rental{
      .title = "レンタル（新規）",
      .open =
          [](Voucher &v) {
            v.start(Business::Rental, "レンタル");
            v.header.set("HIWARI_F", Proration::None);
          },
      .rules = rentalRules +
               VoucherRules{assistanceOrSelfPay, limitByCareLevel, inspectionsByDelivery, deliveryNeedsAddress},
      .days = rentalDays(),
      .takesUser = true,
      .header = rentalHeader,
      .lines = lentLines,
      .totals = lentTotals,
      .add = {show<Trensyoufrm>, lineRefusals},
      .change = {show<Trensyoufrm>, changeRefusals},
      .removeCaption = "商品削除",
      .tools = {planWarning},
      .endings = rentalEndings(),
  };
  return editVoucher(owner, rental);
}

// Changes a rental voucher that isn't ordered yet. It stays with its user, whose data come afresh from the card.
static void openToChange(Voucher &v) {
  v.open(dmdata.dmDEN_NO);
  bringUpToDate(v);
}

SCREEN(Trenhenf) {
  const VoucherForm rental{
      .title = "レンタル変更（発注前）",
      .open = openToChange,
      .rules = rentalRules,
      .days = rentalDays() + QList{firstRentalDay()},
      .header = rentalHeader,
      .lines = lentLines,
      .totals = lentTotals,
      .add = {show<Trensyoufrm>, lineRefusals},
      .change = {show<Trensyoufrm>, changeRefusals},
      .removeCaption = "商品削除",
      .tools = {planWarning},
      .endings = rentalEndings(),
  };
  return editVoucher(owner, rental);
}

// Shows a rental or demo voucher; nothing in it can be changed.
static void openToShow(Voucher &v) {
  v.lines.compute("kind", Kind::Text, [](const Row &line) -> Value {
    const qint64 stage = line.integer("MITUMORI_F");
    return stage >= Stage::Made ? "レンタル" : stage && stage <= Stage::DemoOrdered ? "デモ" : "";
  });
  v.open(dmdata.dmDEN_NO);
  readUnits(v);
  if (v.header.integer("KANRIXYOU_F") != Progress::Completed) v.header.set("KANRIXYOU_DAY", {});  // planned, not done
}

static QList<Field> lines() {
  QList<Field> all = lentLines;
  all.insert(4, {"数量", "M_SURIXYOU", 5, Look::Amount});
  all.insert(1, {"商品コード", "SYOHIN_CODE", 10});
  all.prepend({"区分", "kind", 8});
  return all;
}

static QWidget *header(VoucherScreen &s) {
  Record &h = s.v.header;
  QWidget *dates = s.panel("",
      {
          {"納品完了日", s.box(h, "KANRIXYOU_DAY")},
          {"引上予定日", s.row({s.box(h, "HIKIAGE_DAY"), s.box(h, "HIKIAGE_TIME", 8)})},
          {"認定開始",
              s.row({s.box(h, "NINTEI_NEN", 4), s.note("年"), s.box(h, "NINTEI_TUKI", 2), s.note("月"), nullptr})},
      },
      3);
  return s.column({rentalHeader(s), dates});
}

SCREEN(Trendenwafrm) {
  const Row voucher = voucherHeader(dmdata.dmDEN_NO);
  const qint64 stage = voucher.integer("MITUMORI_F");
  const bool demo = stage <= Stage::DemoOrdered, completed = voucher.integer("KANRIXYOU_F") == Progress::Completed;
  static const QHash<qint64, QString> stages{
      {Stage::DemoMade, "デモ見積中"},
      {Stage::DemoOrdered, "デモ発注済み"},
      {Stage::Made, "レンタル見積中"},
      {Stage::Ordered, "レンタル発注済み"},
      {Stage::Cancelled, "中止"},
  };
  dmdata.dmDEMOREN_F = demo ? ShownAs::Demo : ShownAs::Rental;

  const VoucherForm view{
      .title = stage == Stage::Cancelled ? "デモ・レンタル伝票確認用"
               : demo                    ? "デモ伝票内容確認"
                                         : "レンタル伝票内容確認",
      .stage = stage == Stage::Ordered && completed ? "納品完了済み" : stages.value(stage),
      .open = openToShow,
      .onlyShows = true,
      .header = header,
      .lines = lines(),
      .totals = lentTotals,
      .change = {show<TrensyouDENfrm>},
      .endings = {{"印刷・終了"}},
  };
  return editVoucher(owner, view);
}
