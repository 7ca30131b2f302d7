// Shows a rental or demo voucher; nothing in it can be changed.
#include "app/dm_data.h"
#include "areas.h"
#include "doors.h"
#include "rental.h"
#include "rental/lines/doors.h"

static void open(Voucher &v) {
  v.lines.compute("kind", Kind::Text, [](const Row &line) -> Value {
    const qint64 stage = line.integer("MITUMORI_F");
    return stage > 10 ? "レンタル" : stage && stage < 3 ? "デモ" : "";
  });
  v.open(dmdata.dmDEN_NO);
  v.readUnits();
  if (v.header.integer("KANRIXYOU_F") != 2) v.header.set("KANRIXYOU_DAY", {});  // planned, not done
}

static QList<Field> lines() {
  QList<Field> all = rentalLines;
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
  const bool demo = stage < 3, completed = voucher.integer("KANRIXYOU_F") == 2;
  static const QHash<qint64, QString> stages{
      {1, "デモ見積中"}, {2, "デモ発注済み"}, {11, "レンタル見積中"}, {12, "レンタル発注済み"}, {5, "中止"}};
  dmdata.dmDEMOREN_F = demo ? 1 : 2;

  const VoucherForm view{
      .title = demo ? "デモ伝票内容確認" : "レンタル伝票内容確認",
      .stage = stage == 12 && completed ? "納品完了済み" : stages.value(stage),
      .open = open,
      .onlyShows = true,
      .header = header,
      .lines = lines(),
      .totals = rentalTotals,
      .change = {show<TrensyouDENfrm>},
      .endings = {{"印刷・終了"}},
  };
  return editVoucher(owner, view);
}
