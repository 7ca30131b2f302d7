// What was ordered in a period: the lines by supplier and staff member, and the vouchers not yet delivered.
#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "app/open_record.h"
#include "app/staff.h"
#include "platform/forms/list_paper.h"
#include "purchasing/codes.h"
#include "purchasing/doors.h"
#include "vouchers/purchase.h"

static const QList<Field> orderFields{
    oneOf({"完了", "KANRIXYOU_F", 6}, {{Progress::Completed, "完了済"}}),
    oneOf({"区分", "T_F", 6}, {{OrderSource::Alone, "単発注"}}),
    {"伝票注文NO", "DEN_NO", 10},
    {"伝番", "DEN_NO"},
    {"件名", "KENMEI", 8},
    {"商コード", "SYOU_CODE", 8},
    {"TAISUコード", "TAISU_CODE", 13},
    {"品名", "HINMEI", 20},
    {"型式", "KATASIKI", 10},
    {"数量", "M_SUURIXYOU", 4, Look::Amount},
    {"仕入先", "SIIRESAKI_NAME", 18},
    {"発注日", "HAXTUTIYU_DAY", 10},
    {"入荷予定日", "NYUKA_YO_DAY", 10},
    {"担当", "SYAIN", 10},
    {"仕入先担当", "HAXTUTISYUSAKI_TANTOU", 10},
    {"発注先担当", "HAXTUTISYUSAKI_TANTOU"},
    {"仕入額", "M_SIIRE", 9, Look::Total},
};

static void openOrder(Listing &list, const Row &line) {
  dmdata.dmDEN_NO = line.integer("DEN_NO");
  if (line.integer("T_F") == OrderSource::Alone)
    list.show<THAXTUTIYU_TANDOKUDENFRM>(&list);
  else if (line.integer("KANRIXYOU_F") == Progress::Completed)
    list.show<ThaxtutixyDENFRM>(&list);
  else
    list.show<Thaxtutixyufrm2>(&list);
}

// Without a supplier or a staff member: of all. That a demo was delivered is told by its voucher alone.
static bool listOrders(QWidget *owner, const QString &choice, qint64 supplier, qint64 staff) {
  const QDate first = dmdata.dmSENTAKU_DAY1, last = dmdata.dmSENTAKU_DAY2;
  QString period = "発注期間 " + fromTo(first, last), condition;
  if (supplier) {
    period += "　　仕入先 " + supplierName(supplier);
    condition += " and SIIRE_CODE = :SUPPLIER";
  }
  if (staff) {
    period += "　　担当 " + staffName(staff);
    condition += " and SYAIN_CODE = :STAFF";
  }
  const QString who = staff ? "" : "担当";
  const ListPaper paper{"発　注　一　覧　（" + choice + "）", period,
      fieldsCaptioned(orderFields, "伝番 件名 商コード 型式 品名 数量 仕入額 仕入先 発注日 入荷予定日 区分 " +
                                       who + " 発注先担当 TAISUコード")};
  const Action printAndClose{"印刷終了", [paper](Listing &list) {
                               preview(list, paper);
                               list.accept();
                             }};
  const List orders{
      .title = "発　注　一　覧（" + choice + "）",
      .period = period,
      .rows = R"(
          select O.DEN_NO, O.T_F, O.KENMEI_F, iif(O.MITUMORI_F = :DEMO, 'デモ', K.KENMEI) KENMEI,
            O.SYOU_CODE, O.TAISU_CODE, O.HINMEI, O.KATASIKI, O.M_SUURIXYOU, O.SIIRESAKI_NAME, O.HAXTUTIYU_DAY,
            O.NYUKA_YO_DAY, O.SYAIN, O.HAXTUTISYUSAKI_TANTOU, O.M_SIIRE,
            coalesce((select KANRIXYOU_F from DEN_KANRYOU where DEN_NO = O.DEN_NO), O.KANRIXYOU_F) KANRIXYOU_F
          from HAXTUTIXYU_ZUMI O left join KENMEI K on K.KENMEI_F = O.KENMEI_F
          where O.HAXTUTIYU_DAY between :FIRST and :LAST)" +
              condition + " order by O.HAXTUTIYU_DAY, O.DEN_NO, O.NO_ID",
      .with = {{"FIRST", first}, {"LAST", last}, {"SUPPLIER", supplier}, {"STAFF", staff},
          {"DEMO", Stage::DemoOrdered}},
      .columns = untotalled(fieldsCaptioned(orderFields,
          "完了 区分 伝票注文NO 件名 商コード TAISUコード 品名 型式 数量 仕入先 発注日 入荷予定日 " + who +
              " 仕入先担当 仕入額")),
      .sums = {{supplier ? "仕入合計" : "合計仕入額", "M_SIIRE"}},
      .open = openOrder,
      .buttons = {supplier ? printAndClose : printing(paper)},
      .searches = {searchByBusiness(), {"TAISUコード", "TAISU_CODE", "TAISUコードが、入力されていません"},
          {"商コード", "SYOU_CODE", "商コードが、入力されていません"}},
  };
  return list(owner, orders);
}

SCREEN(THAXTUTIYU_KIKANFRM) { return listOrders(owner, "期間", 0, 0); }
SCREEN(THAXTUTIYU_SIIREFRM) { return listOrders(owner, "期間+仕入先", dmdata.dmSIIRESAKI_CODE, 0); }
SCREEN(THAXTUTIYU_TANTOUFRM) {
  return listOrders(owner, "期間+仕入先+担当", dmdata.dmSIIRESAKI_CODE, dmdata.dmSYAINCODE);
}

SCREEN(THAXTUTIXYUU_ITIRANfrm) {
  Search byOffice = searchByOffice();
  byOffice.missing = "事業者氏名が、選択されていません";
  const List vouchers{
      .title = "発　注　済　・納　品　前　伝　票　一　覧",
      .period = dmdata.dmDAY11 + "～" + dmdata.dmDAY22,
      .rows = R"(
          select M.DEN_NO, M.NOUHIN_DAY, trim(K.HAISOU_KUBUN) HAISOU_KUBUN, M.KENMEI_F, M.KENMEI, M.NAME,
            M.FURIGANA, M.MITUMORI_F, M.NOUHIN_F, M.SYAIN, M.SYSETU_CODE, M.SYSSETU_NME, M.KEAMANENAME,
            (select sum(M_KINGAKU) from DEN_SUB where DEN_NO = M.DEN_NO) URIAGE
          from DEN_MIKANRYOU M left join HAISOU_KUBUNT K on K.CODE = M.HAISOU_F
          where M.NYURIXYOKU_DAY between :FIRST and :LAST
            and M.MITUMORI_F in (:ORDERED, :DEMO)
          order by M.DEN_NO)",
      .with = {{"FIRST", parse(dmdata.dmDAY11, Kind::Day)}, {"LAST", parse(dmdata.dmDAY22, Kind::Day)},
          {"ORDERED", Stage::Ordered}, {"DEMO", Stage::DemoOrdered}},
      .columns = {{"伝票番号", "DEN_NO", 11}, {"納品予定日", "NOUHIN_DAY", 10},
          {"配送区分", "HAISOU_KUBUN", 14}, {"件名", "KENMEI", 8}, {"利用者名", "NAME", 14},
          {"振り仮名", "FURIGANA", 16},
          oneOf({"発注", "MITUMORI_F", 10}, {{Stage::Ordered, "発注済"}, {Stage::DemoOrdered, "デモ発注済"}}),
          oneOf({"納品", "NOUHIN_F", 6}, {{DeliveryNote::Issued, "納品済"}}),
          {"売上", "URIAGE", 9, Look::Amount}, {"担当", "SYAIN", 10}, {"事業所", "SYSSETU_NME", 22},
          {"ケアマネ名", "KEAMANENAME", 12}},
      .open =
          [](Listing &list, const Row &voucher) {
            dmdata.dmDEN_NO = voucher.integer("DEN_NO");
            list.show<Thaxtutixyufrm2>(&list);
          },
      .cellButtons = {{"DEN_NO",
          [](Listing &list, const Row &voucher) {
            openRecord(&list, voucherLink(voucher.integer("KENMEI_F"), voucher.integer("DEN_NO")));
          }}},
      .searches = {{"伝番検索", "DEN_NO", "伝票番号が、選択されていません"}, searchByBusiness(), byOffice},
  };
  return list(owner, vouchers);
}
