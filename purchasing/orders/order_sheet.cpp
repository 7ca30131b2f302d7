// The order sheet that is faxed to one supplier: what is ordered, where it goes and when. One that says
// anything else than the first is marked as a change of it, and also names what was called off.
#include "app/dm_data.h"
#include "app/masters/addresses.h"
#include "platform/print/preview.h"
#include "purchasing/codes.h"
#include "purchasing/doors.h"
#include "vouchers/codes.h"
#include "vouchers/papers.h"
#include "vouchers/voucher.h"

static QString titleOf(const Row &voucher) {
  if (isDemo(voucher)) return "デモ発注書";
  const Choices titles{{Business::Rental, "レンタル発注書"}, {Business::Sale, "用品販売発注書"},
      {Business::Renovation, "住宅改修発注書"}};
  return titles.text(voucher["KENMEI_F"]);
}

// Each with the day of its own trip
static Rows orderedFrom(qint64 supplier, const Row &voucher) {
  const bool works = voucher.integer("KENMEI_F") == Business::Renovation;
  return connection->rows(QString(R"(
      select O.*, trim(K.HAISOU_KUBUN) HAISOU_KUBUN, coalesce(Y.YOTEI_DAY, cast(:PLANNED as date)) YOTEI_DAY,
        (select %1 from DEN_SUB where NO_ID = O.SUB_NO) PERIOD
      from HAXTUTIXYU_T O left join HAISOU_KUBUNT K on K.CODE = O.HAISOU_F
        left join HAISOU_YOTEI Y on Y.SUB_NO = O.SUB_NO and Y.C_F = :DELIVERY
      where O.DEN_NO = :NO and coalesce(O.SIIRE_CODE, 0) = :SUPPLIER
        and O.H_F = :ORDERED and iif(O.MITUMORI_F = :DEMO_STAGE, 1, 0) = :DEMO order by O.NO_ID)")
                              .arg(printedPeriod),
      periodCodes + Parameters{{"NO", voucher["DEN_NO"]}, {"SUPPLIER", supplier},
                        {"ORDERED", Ordering::Ordered}, {"DEMO_STAGE", Stage::DemoOrdered},
                        {"DEMO", isDemo(voucher) ? 1 : 0}, {"DELIVERY", Trip::Delivery},
                        {"PLANNED", voucher[works ? "KOUJI_DAY1" : "NOUHIN_DAY"]}});
}

static Parameters toldTo(qint64 supplier, const Row &voucher) {
  return {{"NO", voucher["DEN_NO"]}, {"SUPPLIER", supplier},
      {"STAGE", isDemo(voucher) ? Stage::DemoOrdered : Stage::Ordered}};
}

// As many as he was told last
static Rows calledOff(qint64 supplier, const Row &voucher) {
  return connection->rows(R"(
      select HINMEI, KATASIKI, SYOU_CODE, TAISU_CODE, SIIRESAKI_NAME, sum(M_SUURIXYOU) M_SUURIXYOU
      from HAXTUTIXYU_TORIKESI C
      where DEN_NO = :NO and coalesce(SIIRE_CODE, 0) = :SUPPLIER and MITUMORI_F = :STAGE and not exists (
        select 1 from HAXTUTIXYU_TORIKESI
        where SUB_NO = C.SUB_NO and MITUMORI_F = C.MITUMORI_F and SYOU_CODE is not distinct from C.SYOU_CODE
          and SIIRE_CODE is not distinct from C.SIIRE_CODE and KAI > C.KAI)
      group by 1, 2, 3, 4, 5)",
      toldTo(supplier, voucher));
}

// How many sheets he got, and under which other number the first
static Row sheetsOf(qint64 supplier, const Row &voucher) {
  return connection->row(R"(
      select count(distinct KAI) SHEETS, min(MOTO_DEN_NO) FORMER from HAXTUTIXYUSYO
      where DEN_NO = :NO and coalesce(SIIRE_CODE, 0) = :SUPPLIER and MITUMORI_F = :STAGE)",
      toldTo(supplier, voucher));
}

// An order has none of its own: it is that of whoever is at its address.
static QString telephone(const Row &order, const Row &voucher) {
  const Row firm = ownFirm();
  const struct {
    const Row &of;
    const char *name, *address, *number;
  } known[]{{voucher, "HAISOU_NAME", "HAISOU_ADRESS", "HAISOU_TEL"}, {voucher, "NAME", "ADDRESS", "TEL"},
      {voucher, "NAME", "ADDRESS", "KEITAITEL"}, {voucher, "SNAME", "SADDRESS", "STEL"},
      {voucher, "SNAME", "SADDRESS", "S_KEITAI"}, {firm, "CAMPANY_NAME", "CAMPANY_ADDRESS", "CAMPANY_TEL"}};
  for (const auto &k : known)
    if (k.of.has(k.number) && order["H_NAME"] == k.of[k.name] && order["H_ADRESS"] == k.of[k.address])
      return k.of.text(k.number);
  return {};
}

static QList<VoucherPaper::Section> sections(const VoucherPaper &p, const Printed &v) {
  const bool rental = v.header.integer("KENMEI_F") == Business::Rental,
             works = v.header.integer("KENMEI_F") == Business::Renovation;
  QList<VoucherPaper::Section> all;
  const auto first =
      std::ranges::min_element(v.lines, {}, [](const Row &line) { return line.day("YOTEI_DAY"); });
  if (first != v.lines.end())
    all.append({"配送予定",
        {{"発注区分", first->text("HAISOU_KUBUN")},
            {works ? "施工予定日" : "配送予定日", display((*first)["YOTEI_DAY"])},
            p.fact("時間", works ? "KOUKI_TIME1" : "NOHIN_TIME"), p.fact("担当", "SYAIN"),
            {"配送先名", sama(first->text("H_NAME")), 2}, {"配送建物", first->text("H_TATEMONO"), 2},
            {"配送住所", first->text("H_ADRESS"), 3}, {"電話番号", telephone(*first, v.header)}}});
  if (rental)
    all.append({"引上予定", {p.fact("引上予定日", "HIKIAGE_DAY", 2), p.fact("時間", "HIKIAGE_TIME", 2)}});
  return all << p.building(rental);
}

static QList<TableColumn> orderColumns(const Row &voucher) {
  const bool rental = voucher.integer("KENMEI_F") == Business::Rental,
             works = voucher.integer("KENMEI_F") == Business::Renovation;
  QList<TableColumn> columns{codeColumn("商品コード", "SYOU_CODE"), productColumn("品名\n型式")};
  if (rental) columns << periodColumn();
  columns << quantityColumn("M_SUURIXYOU")
          << TableColumn{"仕入単価\n仕入額", 20, {"M_GENKA", "M_SIIRE"}, Look::Amount}
          << TableColumn{rental ? "入荷予定日\n発注先担当" : "入荷予定日\n仕入先担当", 25,
                 {"NYUKA_YO_DAY", "HAXTUTISYUSAKI_TANTOU"}}
          << TableColumn{"配送先名\n配送先〒", 36, {"H_NAME", "H_YUBIN"}}
          << TableColumn{"配送先住所\n配送先建物名", 58, {"H_ADRESS", "H_TATEMONO"}}
          << TableColumn{
                 works ? "発注区分\n施工予定日" : "発注区分\n配送予定日", 24, {"HAISOU_KUBUN", "YOTEI_DAY"}};
  return columns;
}

static Pages sheet(qint64 DEN_NO, qint64 supplier) {
  const Row voucher = voucherHeader(DEN_NO);
  const Printed v{voucher, orderedFrom(supplier, voucher)};
  const Rows off = calledOff(supplier, voucher);
  if (v.lines.isEmpty() && off.isEmpty()) throw Refused("この仕入先への発注は、ありません");
  const Row before = sheetsOf(supplier, voucher);
  QString title = titleOf(voucher);
  if (!off.isEmpty() || before.integer("SHEETS") > 1) title += "　変更";
  if (before.has("FORMER")) title += "（元の注文NO " + display(before["FORMER"]) + "）";
  VoucherPaper p(v, {title, "（FAX用）"},
      {.paper = A4Across, .day = voucher["NYURIXYOKU_DAY"], .numberCaption = "注文NO"});
  p.toSupplier((v.lines.isEmpty() ? off : v.lines)[0].text("SIIRESAKI_NAME"),
      p.fact("発注者", "HAXTUTYU_SYAIN"), sections(p, v));
  if (!off.isEmpty())
    p.table({.columns = {codeColumn("商品コード", "SYOU_CODE"), productColumn("発注を取り消す商品\n型式"),
                 quantityColumn("M_SUURIXYOU")},
        .rows = off,
        .type = {.size = 10}});
  if (!v.lines.isEmpty()) p.lines(orderColumns(voucher), 6, 0);
  if (isDemo(voucher))
    p.every.text({p.left, p.bottom + 3, 200, 5}, "※引上詳細については、デモ引取依頼書を確認してください");
  return p;
}

static bool previewSheet(QWidget *owner) {
  previewToSend(owner, sheet(dmdata.dmDEN_NO, dmdata.dmSIIRESAKI_CODE));
  return true;
}

SCREEN(Trenin_ha_frm) { return previewSheet(owner); }
SCREEN(TYOU_JIXYU_HA_FRM) { return previewSheet(owner); }
