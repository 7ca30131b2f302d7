// The order sheet that is faxed to one supplier: what is ordered, where it goes and when.
#include "app/dm_data.h"
#include "order.h"
#include "platform/print/preview.h"
#include "purchasing/doors.h"

static Pages sheet(qint64 DEN_NO, qint64 supplier) {
  const Row firm = connection->row("select * from CAMPANY_INF");
  const Row voucher = connection->row("select * from DEN_MAIN where DEN_NO = :NO", {{"NO", DEN_NO}});
  const bool rental = voucher.integer("KENMEI_F") == 1, demo = isDemo(voucher);
  const Rows lines = connection->rows(
      "select * from HAXTUTIXYU_T where DEN_NO = :NO and coalesce(SIIRE_CODE, 0) = :SUPPLIER and H_F = 1"
      " and iif(MITUMORI_F = 2, 1, 0) = :DEMO order by NO_ID",
      {{"NO", DEN_NO}, {"SUPPLIER", supplier}, {"DEMO", demo ? 1 : 0}});
  if (lines.isEmpty()) throw Refused("この仕入先への発注は、ありません");

  const qint64 kind = voucher.integer("KENMEI_F");
  const QString title = demo        ? "デモ発注書"
                        : rental    ? "レンタル発注書"
                        : kind == 2 ? "用品販売発注書"
                                    : "住宅改修発注書";
  const Choices kinds = deliveryKinds();
  const auto day = [&](const QString &column) { return display(voucher[column]); };

  Document d(title, A4Across);
  Page &head = d.every;  // for each page of the fax
  const Border ruled{};
  head.text({12, 8, 273, 10}, title, {.size = 17, .align = Qt::AlignHCenter, .bold = true});
  head.text({12, 10, 273, 7}, "（FAX用）", {.size = 10, .align = Qt::AlignRight});

  head.facts({12, 22, 120, 7}, {{"日付", day("NYURIXYOKU_DAY")}, {"注文NO", QString::number(DEN_NO)}}, 2);
  head.text({12, 32, 130, 10}, lines[0].text("SIIRESAKI_NAME") + "　様", {.size = 14, .underlined = true});
  head.text({12, 43, 130, 6}, "下記のとおり発注いたします。", {.size = 9});
  head.facts({165, 21, 120, 5.2},
      {
          {"", firm.text("CAMPANY_NAME"), 2},
          {"〒", firm.text("CAMPANY_YUBIN")},
          {"事業所番号", firm.text("JIGIXYOUSIXYA_NO")},
          {"住所", firm.text("CAMPANY_ADDRESS") + "　" + firm.text("CAMPAMY_TATEMONO"), 2},
          {"電話番号", firm.text("CAMPANY_TEL")},
          {"FAX番号", firm.text("CAMPANY_FAX")},
          {"E_MAIL", firm.text("CAMPANY_EMAIL")},
          {"発注者", voucher.text("HAXTUTYU_SYAIN")},
      },
      2);

  QList<Fact> delivery{{"発注区分", kinds.text(voucher["HAISOU_F"])},
      {kind == 3 ? "施工予定日" : "配送予定日", day(kind == 3 ? "KOUJI_DAY1" : "NOUHIN_DAY")},
      {"時間", voucher.text(kind == 3 ? "KOUKI_TIME1" : "NOHIN_TIME")}, {"担当", voucher.text("SYAIN")},
      {"配送先名", voucher.text("HAISOU_NAME") + "様", 2}, {"配送建物", voucher.text("HAISOU_TATEMONO"), 2},
      {"配送住所", voucher.text("HAISOU_ADRESS"), 4}};
  if (rental) delivery << Fact{"引上予定日", day("HIKIAGE_DAY"), 2} << Fact{"時間", voucher.text("HIKIAGE_TIME"), 2};
  const double delivered = head.facts({12, 54, 180, 6.5}, delivery, 4, ruled, {.size = 8.5});

  QList<Fact> building{{"建物区分", voucher.text("TATE")}, {"エレベーター", voucher.text("EREBETER")},
      {"駐車場", voucher.text("TYUSIXYAJIXYOU")}};
  if (rental)
    building << Fact{"感染症", voucher.integer("KANSEN_F") == 1 ? "有" : voucher.integer("KANSEN_F") == 2 ? "無" : ""};
  const double memo = head.facts({195, 54, 90, 6.5}, building, 2, ruled, {.size = 8.5}) + 1.5;
  const double bottom = qMax(delivered, memo + 14);
  head.text({196, memo, 60, 4}, "補足・メモ", {.size = 7.5});
  head.frame({195, memo, 90, bottom - memo});
  d.y = d.top = bottom + 5;

  QList<TableColumn> columns{
      {"商品コード\nTAISUコード", 30, {"SYOU_CODE", "TAISU_CODE"}}, {"品名\n型式", 0, {"HINMEI", "KATASIKI"}}};
  if (rental)
    columns << TableColumn{"期間", 14, {"RENTARU_KIKAN_F"}, Look::Plain, Qt::AlignHCenter, {{1, "全月"}, {2, "半月"}}};
  columns << TableColumn{"数量", 12, {"M_SUURIXYOU"}, Look::Amount}
          << TableColumn{"仕入単価\n仕入額", 20, {"M_GENKA", "M_SIIRE"}, Look::Amount}
          << TableColumn{rental ? "入荷予定日\n発注先担当" : "入荷予定日\n仕入先担当", 27,
                 {"NYUKA_YO_DAY", "HAXTUTISYUSAKI_TANTOU"}}
          << TableColumn{"配送先名\n配送先〒", 36, {"H_NAME", "H_YUBIN"}}
          << TableColumn{"配送先住所\n配送先建物名", 56, {"H_ADRESS", "H_TATEMONO"}}
          << TableColumn{"発注区分", 22, {"HAISOU_F"}, Look::Plain, {}, kinds};
  d.left = 12, d.right = 285, d.bottom = 195;
  d.table({.columns = columns, .rows = lines, .atLeast = 6});
  if (demo) d.every.text({12, 197, 200, 5}, "※引上詳細については、デモ引取依頼書を確認してください", {.size = 8.5});
  d.numberPages();
  return d;
}

static bool previewSheet(QWidget *owner) {
  preview(owner, sheet(dmdata.dmDEN_NO, dmdata.dmSIIRESAKI_CODE));
  return true;
}

SCREEN(Trenin_ha_frm) { return previewSheet(owner); }
SCREEN(TYOU_JIXYU_HA_FRM) { return previewSheet(owner); }
