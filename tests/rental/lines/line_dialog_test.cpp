#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "rental/lines/doors.h"
#include "rental/lines/line.h"
#include "tests/operator/pictures.h"

// Two beds to choose from, and an insured user who pays 10 %.
static void takeIn() {
  Transaction t;
  t.run(R"(update or insert into SYOHIN_T (SYOCODE, SYOHIN, HINMEI, TAISU_CODE, REN_F, SERVICE_CODE, SERVICE_NAME,
             STANI, M_TANKA, M_GENKA, M_TANKA2, DEI_F, ZEIKUBUN, ZEIRITU, SIIRESAKICODE, SIIRE, MEKER)
           values (9001, '試験ベッド', 'TB-1', '00001-000001', 1, '171003', '特殊寝台貸与',
             1000, 10000, 6000, 250000, 3, '非課税', 0, 7, '試験商会', '試験製作所'))");
  t.run(R"(update or insert into SYOHIN_T (SYOCODE, SYOHIN, HINMEI, REN_F, SERVICE_CODE, SERVICE_NAME,
             STANI, M_TANKA, M_GENKA, M_TANKA2, DEI_F, ZEIKUBUN, ZEIRITU)
           values (9002, '試験ベッド', 'TB-2', 1, '171003', '特殊寝台貸与', 1200, 12000, 7000, 300000, 3, '非課税', 0))");
  t.commit();
  startLine();
  dmdata.dmRENTARU_KIKAN = "全月";
  dmdata.dmRENTARU_KIKAN_F = dmdata.dmHIYOU_F = dmdata.dmDEN_SEIKATUHOGO_F = 1;
  dmdata.dmHIWARI_F = dmdata.dmYOBOU_KUBUN = 1;
  dmdata.dmHOKEN_RITU = 90;
}
PICTURE(Trensyoufrm, takeIn(), {choose("特殊寝台貸与"), choose("TB-1")});

TEST(RentalLine, isEnteredByItsProduct) {
  takeIn();
  operate({choose("特殊寝台貸与"), choose("TB-1"), keys("9000"), key(Qt::Key_Return), press("閉じる"),
      reads("単位または、単価入力が、違います。"), press("OK"), type("単価", "10500"), press("閉じる")});
  EXPECT_TRUE(show<Trensyoufrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.dmMEISAI_F, 1);
  EXPECT_EQ(dmdata.dmSYOHIN_CODE, 9001);
  EXPECT_EQ(dmdata.dmM_SURIXYOU, 1);
  EXPECT_EQ(dmdata.dmTANI2, 1000);
  EXPECT_EQ(dmdata.dmKOKUHO_SEIKYU, 9000);
  EXPECT_EQ(dmdata.dmRIYOUSA_SEIKYU, 1500);
  EXPECT_EQ(dmdata.dmHIKIAGE_F, 1);
}

TEST(RentalLine, ofAUserWhoPaysAllNeedsNoService) {
  takeIn();
  dmdata.dmSYOHIN_CODE = 9001;
  dmdata.dmM_SURIXYOU = 1;
  dmdata.dmM_TANKA = 900;
  dmdata.dmSTANI = 100;
  dmdata.dmZEI_F = 3;
  operate({press("閉じる"), press("OK"), type("単価", "1000"), press("閉じる"),
      reads("サービス名が選択されていません。"), press("OK"), pickIn("費用負担", "自己負担"), press("閉じる")});
  EXPECT_TRUE(show<Trensyoufrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.dmHIYOU_F, 3);
  EXPECT_EQ(dmdata.dmTANI2, 0);
  EXPECT_EQ(dmdata.dmRIYOUSA_SEIKYU, 1000);
}

TEST(RentalLine, repeatsTheProductEnteredLast) {
  takeIn();
  operate({reads("サービス選択"), key(Qt::Key_Escape), press("前入力"), reads("前回選択した商品は、ありません"),
      press("OK"), closeWindow()});
  EXPECT_FALSE(show<Trensyoufrm>(nullptr));
  EXPECT_TRUE(allDone());

  operate({choose("特殊寝台貸与"), choose("TB-1"), keys("11000"), press("閉じる")});
  EXPECT_TRUE(show<Trensyoufrm>(nullptr));
  rememberProduct();
  takeIn();
  operate({choose("特殊寝台貸与"), choose("TB-2"), press("前入力"), press("閉じる")});  // after another was looked at
  EXPECT_TRUE(show<Trensyoufrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.dmKATASIKI, "TB-1");
  EXPECT_EQ(dmdata.dmM_TANKA, 11000);
  EXPECT_EQ(dmdata.dmSTANI, 1000);
}

// An ordered line, as the voucher screens hand it over.
static void ordered() {
  takeIn();
  dmdata.dmSYOHIN_CODE = 9001;
  dmdata.dmHINMEI = "試験ベッド";
  dmdata.dmKATASIKI = "TB-1";
  dmdata.dmM_SURIXYOU = dmdata.dmHIWARI_F = 1;
  dmdata.dmSTANI = 1000;
  dmdata.dmM_TANKA = 10000;
  dmdata.dmM_GENKA = 6000;
  dmdata.dmZEI_F = 3;
  dmdata.dmZEIKUBUN = "非課税";
  dmdata.dmNOUHIN_DAY = QDate::currentDate();
  dmdata.dmRENTARU_KAISIDAY = QDate::currentDate().addMonths(-2);
}
PICTURE(Ttanhaxtutixyuufrm2, ordered());

TEST(RentalLine, isConfirmedWithItsStart) {
  const QDate today = QDate::currentDate();
  ordered();
  dmdata.dmHIKIAGE_F = 2;
  operate({press("閉じる"), reads("当月1日以降の日付け"), press("OK"),
      type("レンタル開始日", today.addMonths(1).toString("yyyyMMdd")), press("閉じる"),
      reads("20日先以降は、入力できません。"), press("OK"), type("レンタル開始日", today.toString("yyyyMMdd")),
      press("閉じる"), reads("配送時間を入力してください。"), press("OK"), closeWindow()});
  EXPECT_FALSE(show<Ttanhaxtutixyuufrm2>(nullptr));
  EXPECT_TRUE(allDone());

  dmdata.dmNOHIN_TIME = "AM";
  operate({type("レンタル開始日", today.toString("yyyyMMdd")), press("閉じる")});
  EXPECT_TRUE(show<Ttanhaxtutixyuufrm2>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.dmRENTARU_KAISIDAY, today);
  EXPECT_EQ(dmdata.dmKOKUHO_SEIKYU, 9000);
  EXPECT_EQ(dmdata.dmHIKIAGE_F, 2) << "its own pickup state";
}

static void delivered() {
  ordered();
  Transaction t;
  t.run(
      "insert into HAXTUTIXYU_T (SUB_NO, H_F, HAXTUTISYUSAKI_TANTOU, H_NAME) values (9001, 2, '試験 花子', '試験 "
      "太郎')");
  t.commit();
  dmdata.dmSUB_NO = 9001;
  dmdata.dmMITUMORI_F = 12;
}
PICTURE(TrensyouDENfrm, delivered());

TEST(RentalLine, isShownWithItsOrder) {
  delivered();
  operate({reads("レンタル商品内容確認"), reads("発注なし"), reads("試験 花子"), press("閉じる")});
  show<TrensyouDENfrm>(nullptr);
  dmdata.dmSUB_NO = 9002;
  dmdata.dmMITUMORI_F = 2;
  operate({reads("デモ商品内容確認"), reads("発注前"), key(Qt::Key_Escape)});
  show<TrensyouDENfrm>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(RentalLine, travelsWhole) {
  RowSet lines("DEN_SUB");
  lines.clear();
  lines.add();
  lines.add();
  const Columns &columns = *lines[0].columns;
  for (int i = 0; i < columns.size(); ++i) {
    const QString &name = columns[i].name;
    if (columns[i].kind == Kind::Integer) lines.set(0, name, i + 1);
    if (columns[i].kind == Kind::Decimal) lines.set(0, name, Decimal(i + 1));
    if (columns[i].kind == Kind::Text) lines.set(0, name, name.startsWith("HAISOU_TOU") ? "区分" : QString::number(i));
    if (columns[i].kind == Kind::Day) lines.set(0, name, QDate(2000, 1, 1).addDays(i));
  }
  handLine(lines[0]);
  takeLine(lines, 1);
  for (const Column &c : columns) {
    if (!lines[1].has(c.name)) continue;
    EXPECT_EQ(lines[1][c.name], lines[0][c.name]) << c.name.toStdString();
  }
  EXPECT_FALSE(lines[1].has("NO_ID"));
  EXPECT_FALSE(lines[1].has("SUBINDEX"));
}
