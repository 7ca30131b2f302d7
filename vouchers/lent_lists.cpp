#include "lent_lists.h"

#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "app/open_record.h"
#include "app/user_searches.h"
#include "codes.h"
#include "voucher.h"

static void viewVoucher(Listing &s, const Row &voucher) {
  openRecord(&s, {Link::Rental, voucher.integer("DEN_NO")});
  dmdata.dmDEN_NO = voucher.integer("DEN_NO");  // for the menu's box, wherever the view has led
}

List enteredVouchers(
    const QString &title, const QString &which, const Parameters &with, Value (*stage)(const Row &)) {
  const Parameters period{
      {"FIRST", parse(dmdata.dmDAY11, Kind::Day)}, {"LAST", parse(dmdata.dmDAY22, Kind::Day)}};
  return {
      .title = title,
      .period = "期間　" + dmdata.dmDAY11 + "～" + dmdata.dmDAY22,
      .rows = R"(
          select DEN_NO, NYURIXYOKU_DAY, MITUMORI_F, KANRIXYOU_F, KANRIXYOU_DAY, DEMO_KANRIXYOU_DAY, NOUHIN_F,
            DEN_DANKAI, KENMEI, HON_CODE, trim(KAIGOHOKEN_NO) KAIGOHOKEN_NO, NAME, FURIGANA, ADDRESS,
            SYSETU_CODE, SYSSETU_NME, KEAMANENAME, SYAINCODE, SYAIN, TANI_GOUKEI, GM_URIAGEGOUKEI,
            GM_SOURIEKIGAKU, KOKUHO_GOUKEI, KOUHI_GOUKEI, RIYOU_GOUKEI
          from DEN_MAIN where NYURIXYOKU_DAY between :FIRST and :LAST and KENMEI_F + 0 = :KIND and )" +
              which + " order by DEN_NO",
      .with = with + period + Parameters{{"KIND", Business::Rental}},
      .prepare = [stage](RowSet &rows) { rows.compute("DANKAI", Kind::Text, stage); },
      .columns = {{"伝票番号", "DEN_NO", 9}, {"入力日", "NYURIXYOKU_DAY", 11}},
      .open = viewVoucher,
      .searches = {searchByCode(codeNotChosen), searchByInsuredNumber("KAIGOHOKEN_NO", "被保険者番号"),
          searchByOffice()},
      .keeps = true,
  };
}

QList<Field> lentAmounts() {
  return {
      {"単位合計", "TANI_GOUKEI", 9, Look::Amount},
      {"売上合計", "GM_URIAGEGOUKEI", 9, Look::Amount},
      {"利益合計", "GM_SOURIEKIGAKU", 9, Look::Amount},
      {"国保請求", "KOKUHO_GOUKEI", 9, Look::Amount},
      {"公費請求", "KOUHI_GOUKEI", 9, Look::Amount},
      {"利用者請求", "RIYOU_GOUKEI", 11, Look::Amount},
  };
}

const Field orderState =
    oneOf({"発注", "MITUMORI_F", 7}, {{Stage::DemoMade, "未発注"}, {Stage::Made, "未発注"},
                                         {Stage::DemoOrdered, "発注済"}, {Stage::Ordered, "発注済"}});

Tone toneOfOrder(const Row &voucher) { return isOrdered(voucher) ? Tone::Plain : Tone::Notice; }

QList<Search> searchesByStaff() {
  return {searchByStaff(),
      {.caption = "事業者+担当", .column = {}, .missing = {}, .together = {"SYSETU_CODE", "SYAINCODE"}}};
}
