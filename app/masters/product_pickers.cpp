// Products for the lines of vouchers: rental products of a
// care service, sale and renovation products of a sales item.
#include "app/carried.h"
#include "app/codes.h"
#include "doors.h"
#include "platform/forms/families.h"

static const QList<Carried> product{
    {"SYOCODE", &dmdata.dmSYOHIN_CODE},
    {"SYOHIN", &dmdata.dmHINMEI},
    {"HINMEI", &dmdata.dmKATASIKI},  // the model, under a misleading name
    {"M_TANKA", &dmdata.dmM_TANKA},
    {"M_GENKA", &dmdata.dmM_GENKA},
    {"KOUMOKU", &dmdata.dmKOUMOKU},
    {"ZEIKUBUN", &dmdata.dmZEIKUBUN},
    {"ZEIRITU", &dmdata.dmZEIRITU},
    {"DEI_F", &dmdata.dmZEI_F},
    {"SIIRESAKICODE", &dmdata.dmSIIRESAKI_CODE},
    {"SIIRE", &dmdata.dmSIIRESAKI_NAME},
    {"MEKER", &dmdata.dmMEKER},
    {"MEKERCODE", &dmdata.dmMAKERCODE},
    {"STANI", &dmdata.dmTANI2},
    {"NEBIKI_F", &dmdata.dmNEBIKI_F},
    {"SERVICE_CODE", &dmdata.dmSERVISE_CODE},
    {"SERVICE_NAME", &dmdata.dmSERVICE_NAME},
    {"HAXTUTYU_F", &dmdata.dmH_F},
    {"TAISU_CODE", &dmdata.dmTAISU_CODE},
};

Kept pickedProduct() { return kept(product); }

// The chosen product; a longer TAIS code is cut to what a line's forms have room for.
static std::function<void(const Row &)> handingProduct(const QList<Carried> &more) {
  return [=](const Row &chosen) {
    hand(chosen, product + more);
    dmdata.dmTAISU_CODE.truncate(20);
  };
}

static const Search byCode{
    .caption = "商コード", .column = "SYOCODE", .missing = "商コードが、入力されていません", .leads = true};

SCREEN(TsixyohinTfrm) {
  const Picker products{
      .title = "レンタル・デモ商品選択",
      .rows =
          "select * from SYOHIN_T where REN_F = :RENTED and SERVICE_CODE = :SERVICE order by HINMEI, SYOCODE",
      .with = {{"RENTED", Mark::On}, {"SERVICE", dmdata.dmSERVISE_CODE}},
      .columns =
          {
              {"型式", "HINMEI", 20},
              {"品名", "SYOHIN", 28},
              {"商コード", "SYOCODE", 11},
              {"単位", "STANI", 7, Look::Amount},
              {"単価（レ）", "M_TANKA", 10, Look::Amount},
              {"原価（レ）", "M_GENKA", 10, Look::Amount},
              {"単価（売）", "M_TANKA2", 10, Look::Amount},
              {"原価（売）", "M_GENKA2", 10, Look::Amount},
              {"メーカー", "MEKER", 16},
              {"仕入先", "SIIRE", 20},
              {"TAISUコード", "TAISU_CODE", 14},
              {"税区", "ZEIKUBUN", 6},
          },
      .chosen = handingProduct({{"YOBOU_F", &dmdata.dmYOBOU_F}}),
      .heading = "サービス名　" + dmdata.dmSERVICE_NAME,
      .searches = {byCode, {"TAISUコード", "TAISU_CODE", "TAISUコードが、入力されていません"}},
  };
  return pick(owner, products);
}

SCREEN(TyousixyohinTfrm) {
  const Picker products{
      .title = "用品販売・住宅改修商品選択",
      .rows = "select * from SYOHIN_T where KOUMOKU_CODE = :ITEM order by M_TANKA2, SIIRECODE, SYOCODE",
      .with = {{"ITEM", dmdata.dmKOUMOKU_CODE}},
      .columns =
          {
              {"商コード", "SYOCODE", 11},
              {"品名", "SYOHIN", 28},
              {"型式", "HINMEI", 20},
              {"単価（売）", "M_TANKA2", 10, Look::Amount},
              {"原価（売）", "M_GENKA2", 10, Look::Amount},
              {"メーカー", "MEKER", 16},
              {"仕入先", "SIIRE", 20},
              {"税区分", "ZEIKUBUN", 8},
          },
      .chosen = handingProduct({{"KOUMOKU_CODE", &dmdata.dmKOUMOKU_CODE}, {"M_TANKA2", &dmdata.dmM_TANKA2},
          {"M_GENKA2", &dmdata.dmM_GENKA2}}),
      .heading = "項目　" + dmdata.dmKOUMOKU,
      .searches = {byCode},
  };
  return pick(owner, products);
}

static const QList<Field> itemColumns{{"項目名", "KOUMOKU", 30}, {"項目コード", "KOUMOKU_CODE"},
    oneOf({"支給対象", "SIKIXYU_TAI_F", 10}, {{Mark::On, "対象"}, {Mark::Off, "対象外"}})};

SCREEN(Tkoumokufrm) {
  const QList<Carried> item{
      {"KOUMOKU", &dmdata.dmKOUMOKU},
      {"KOUMOKU_CODE", &dmdata.dmKOUMOKU_CODE},
      {"SIKIXYU_TAI_F", &dmdata.dmSIKIXYU_TAI_F},
  };
  const Picker items{
      .title = "項目選択",
      .rows = "select * from KOUMOKU_T order by KOUMOKU_CODE",
      .columns = itemColumns,
      .chosen = handing(item),
  };
  return pick(owner, items);
}

SCREEN(TKOUMOKU_TFRM2) {
  const Picker items{
      .title = "項目選択",
      .rows = "select * from KOUMOKU_T order by KOUMOKU_CODE",
      .columns = itemColumns,
      .chosen =
          [](const Row &r) {
            hand(r, {{"KOUMOKU", &dmdata.dmKOUMOKU}, {"KOUMOKU_CODE", &dmdata.dmKOUMOKU_CODE}});
            if (!connection->integer("select count(*) from SYOHIN_T where KOUMOKU_CODE = :ITEM",
                    {{"ITEM", dmdata.dmKOUMOKU_CODE}}))
              throw Refused("選択した商品の項目は、ありません");
          },
  };
  return pick(owner, items) && show<TyousixyohinTfrm>(owner);
}
