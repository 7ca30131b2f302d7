#include "sold_lists.h"

#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "benefit.h"
#include "sales/doors.h"

QList<Field> userColumns() {
  return {{"コード", "HON_CODE", 6}, {"被保険者番号", "KAIGOHOKEN_NO", 11}, {"利用者名", "NAME", 12},
      {"振り仮名", "FURIGANA", 14}};
}

QList<Field> officeColumns() { return {{"事業所", "SYSSETU_NME", 24}, {"ケアマネ名", "KEAMANENAME", 10}}; }

static void lookUp(Listing &l, const Row &voucher) {
  dmdata.dmDEN_NO = voucher.integer("DEN_NO");
  show<Tyohindenfrm>(&l);
}

List unfinishedVouchers(Business::Code kind, bool (*completion)(QWidget *), bool (*printMenu)(QWidget *)) {
  const auto complete = [=](Listing &l, const Row &voucher) {
    dmdata.dmDEN_NO = voucher.integer("DEN_NO");
    if (completion(&l)) printMenu(&l);
  };
  dmdata.dmDEN_NO = 0;
  Search byStaff = searchByStaff();
  byStaff.caption = "担当選択";
  return {
      .title = soldKinds.text(kind) + "未完了一覧",
      .rows = R"(
          select V.DEN_NO, V.KANRIXYOU_DAY, V.HON_CODE, V.KAIGOHOKEN_NO, V.NAME, V.FURIGANA,
            coalesce(H.ADDRESS, V.ADDRESS) ADDRESS, V.SYAIN, V.SYAINCODE,
            coalesce(H.SISETU_NAME, V.SYSSETU_NME) SYSSETU_NME, coalesce(H.KEA_NAME, V.KEAMANENAME) KEAMANENAME,
            V.NYURIXYOKU_DAY
          from DEN_MIKANRYOU V left join HON_MASTER H on H.HON_CODE = V.HON_CODE
          where V.KENMEI_F = :KIND and V.MITUMORI_F = :ORDERED
          order by V.KANRIXYOU_DAY, V.SYAINCODE)",
      .with = {{"KIND", kind}, {"ORDERED", Stage::Ordered}},
      .columns = QList<Field>{{"伝票番号", "DEN_NO", 11}, {"完了予定日", "KANRIXYOU_DAY", 10}} +
                 userColumns() + QList<Field>{{"住所", "ADDRESS", 24}, {"担当", "SYAIN", 10}} +
                 officeColumns() + QList<Field>{{"入力日", "NYURIXYOKU_DAY", 10}},
      .open = complete,
      .cellButtons = {{"DEN_NO", lookUp}},
      .searches = {byStaff},
      .allCaption = "全体表示",
  };
}
