#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "app/masters/doors.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"

static auto &d = dmdata;

static void start() {  // what some pickers are opened with
  d.dmKOUMOKU_CODE = 904;
  d.dmSERVISE_CODE = "905";
  d.dmFURIKANA = "しけん";
  d.dmBANK_CODE2 = 9991;
  d.dmKENMEI_F = 2;
}

static QString product() {
  return QString("%1 %2 %3 %4").arg(d.dmSYOHIN_CODE).arg(d.dmHINMEI, d.dmKATASIKI).arg(d.dmM_TANKA);
}
static QString bank() { return QString("%1 %2").arg(d.dmBANK_CODE, d.dmGINKOU_NAME); }

struct Picking {
  bool (*open)(QWidget *);
  QString table, typed, expected;
  std::function<QString()> given;
};

TEST(Pickers, giveTheRowThatWasTypedForAndNothingWithoutAChoice) {
  runAll({
      "insert into SYAIN (SYAINCODE, SYAINCODE2, SYAIN, TAISYA_F) values (901, 901, '試験 一郎', 1)",
      "insert into MAKER_T values ('902', 'ﾔﾏﾀﾞ製作所')",
      "insert into SIIRE_T (SIIRESAKICODE, SIIRESAKI_NAME, SAISIN_SIME_DAY)"
      " values (903, '試験商会', '2026-01-31')",
      "insert into KOUMOKU_T values (904, '試験項目', 1)",
      "insert into SERVICE_T values ('905', '試験サービス', 2, null)",
      "insert into SYOHIN_T (SYOCODE, SYOHIN, HINMEI, REN_F, SERVICE_CODE,"
      " SERVICE_NAME, KOUMOKU_CODE, KOUMOKU, M_TANKA, M_TANKA2, ZEIRITU, YOBOU_F)"
      " values (906, '試験ベッド', 'TB-1', 1, '905', '試験サービス', 904, '試験項目', 8000, 90000, 0.1, 2)",
      "insert into FURIKOMI_KINYU_T (GINKOU_NAME, GIKOU_CODE,"
      " SITEN_NAME, SITENCODE, KOUZA_SYURUI, KOUZABANGOU, KOUZA_NAME)"
      " values ('試験銀行  ', '9991', '本店', '001', '普通預金', '1234567', 'シケン')",
      "insert into BANK_T values ('9991', '試験銀行', 'ｼｹﾝｷﾞﾝｺｳ', 9991)",
      "insert into BANK_SITENT values ('9991', '001', '試験本店', 'ﾎﾝﾃﾝ', 9991)",
  });
  const QList<Picking> all{
      {show<Tsyainfrm>, "SYAIN", "一郎", "試験 一郎 901",
          [] { return d.dmSYAIN + " " + QString::number(d.dmSYAINCODE); }},
      {show<Tkenmeifrm>, "KENMEI", "用品", "用品販売 2",
          [] { return d.dmKENMEI + " " + QString::number(d.dmKENMEI_F); }},
      {show<TMAKER_TFRM>, "MAKER_T", "やまだ", "ﾔﾏﾀﾞ製作所 902",
          [] { return d.dmMEKER + " " + d.dmMAKERCODE; }},
      {show<TSIIRE_TFRM>, "SIIRE_T", "試験", "試験商会 903",
          [] { return d.dmSIIRESAKI_NAME + " " + QString::number(d.dmSIIRESAKI_CODE); }},
      {show<Tkoumokufrm>, "KOUMOKU_T", "試験", "試験項目 904",
          [] { return d.dmKOUMOKU + " " + QString::number(d.dmKOUMOKU_CODE); }},
      {show<Tzeifrm>, "ZEI_T", "外税", "外税 0.1", [] { return d.dmZEIKUBUN + " " + d.dmZEIRITU.text(); }},
      {show<TserviceT2frm>, "SERVICE_T", "試験", "905 試験サービス",
          [] { return d.dmSERVISE_CODE + " " + d.dmSERVICE_NAME; }},
      {show<Tfrikomitfrm>, "FURIKOMI_KINYU_T", "しけん", "試験銀行本店(普通預金)シケン",
          [] { return d.dmFURIKOMI_SAKI; }},
      {show<TsixyohinTfrm>, "SYOHIN_T", "ベッド", "906 試験ベッド TB-1 8000", product},
      {show<TyousixyohinTfrm>, "SYOHIN_T", "ｂ-1", "906 試験ベッド TB-1 8000", product},
      {show<TBANK_TFRM>, "BANK_T", "試験", "9991 試験銀行", bank},
      {show<TBANK_FURITFRM>, "BANK_T", "", "9991 試験銀行", bank},
      {show<TBANKSITEN_frm>, "BANK_SITENT", "ほんてん", "001 試験本店",
          [] { return d.dmBANK_SITEN_CODE + " " + d.dmGINKOU_SYITEN; }},
  };
  for (const Picking &p : all) {
    SCOPED_TRACE(qPrintable(p.expected));
    start();
    operate({key(Qt::Key_Escape)});
    EXPECT_FALSE(p.open(nullptr));
    EXPECT_NE(p.given(), p.expected);

    operate({keys(p.typed), key(Qt::Key_Return)});
    EXPECT_TRUE(p.open(nullptr));
    EXPECT_EQ(p.given(), p.expected);
  }
  for (const Picking &p : all) {
    SCOPED_TRACE(qPrintable(p.expected));
    runAll({"delete from " + p.table});
    operate(
        {key(Qt::Key_Return), press("選択"), reads("選択してください"), press("OK"), key(Qt::Key_Escape)});
    EXPECT_FALSE(p.open(nullptr));
  }
  EXPECT_TRUE(allDone());
}

TEST(Pickers, ofTwoStepsGiveAProductOnlyWhenOneWasChosen) {
  runAll({
      "insert into SERVICE_T values ('905', '試験サービス', 2, null)",
      "insert into KOUMOKU_T values (904, '試験項目', 1)",
      "insert into KOUMOKU_T values (907, '空の項目', 1)",
      "insert into SYOHIN_T (SYOCODE, SYOHIN, REN_F, SERVICE_CODE,"
      " SERVICE_NAME, KOUMOKU_CODE, KOUMOKU, YOBOU_F, TAISU_CODE)"
      " values (906, '試験ベッド', 1, '905', '試験サービス', 904, '試験項目', 2, '1234567890123456789012')",
  });
  const Step on = key(Qt::Key_Return), away = key(Qt::Key_Escape);
  struct Case {
    bool (*open)(QWidget *);
    QList<Step> steps;
    bool chosen = false;
  };
  const QList<Case> all{
      {show<Tservise_tfrm>, {away}},
      {show<Tservise_tfrm>, {keys("試験"), on, reads("試験ベッド"), away}},
      {show<Tservise_tfrm>, {keys("試験"), on, reads("試験ベッド"), on}, true},
      {show<TKOUMOKU_TFRM2>, {away}},
      {show<TKOUMOKU_TFRM2>,
          {keys("空の"), on, reads("選択した商品の項目は、ありません"), press("OK"), away}},
      {show<TKOUMOKU_TFRM2>, {keys("試験"), on, reads("試験ベッド"), away}},
      {show<TKOUMOKU_TFRM2>, {keys("試験"), on, reads("試験ベッド"), on}, true},
  };
  for (const Case &c : all) {
    operate(c.steps);
    EXPECT_EQ(c.open(nullptr), c.chosen);
    EXPECT_EQ(d.dmSYOHIN_CODE, c.chosen ? 906 : 0);
    if (c.chosen) EXPECT_EQ(d.dmTAISU_CODE, "12345678901234567890");
  }
  EXPECT_TRUE(allDone());
}

TEST(BankSearch, offersNoBranchesOfABankWhoseNameWasOnlyTyped) {
  d.dmBANK_CODE = {};
  d.dmGINKOU_NAME = "手入力銀行";
  operate({openPicker("支店名"), reads("銀行が選択されていません"), press("OK"), closeWindow()});
  EXPECT_FALSE(show<Tbankkenfrm>(nullptr));
  EXPECT_TRUE(allDone());
}
