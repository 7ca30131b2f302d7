#include <gtest/gtest.h>

#include "app/codes.h"
#include "app/dm_data.h"
#include "rental/lines/doors.h"
#include "tests/operator/pictures.h"
#include "vouchers/line.h"

// What a voucher hands over for a new line of an insured user who pays 10 %.
static void newLine() {
  startLine();
  dmdata.line.set("RENTARU_KIKAN", "全月");
  for (const char *column : {"RENTARU_KIKAN_F", "HIYOU_F", "SEIKATUHOGO_F", "HIWARI_F"})
    dmdata.line.set(column, 1);
  dmdata.dmYOBOU_KUBUN = 1;
  hand(Terms{CostClass::Insured, Assistance::None, 90});
}
PICTURE(Trensyoufrm, newLine(), {choose("特殊寝台貸与"), choose("KM-3000")});

// … and for one of its lines.
static void storedLine(const QString &where) {
  newLine();
  RowSet lines;
  lines.load("select first 1 * from DEN_SUB where KENMEI_F = 1 and HIYOU_F = 1 and SEIKATUHOGO_F = 1 and " +
             where + " order by NO_ID");
  dmdata.line = lines[0];
}
PICTURE(Ttanhaxtutixyuufrm2, storedLine("MITUMORI_F = 12 and KANRIXYOU_F is null"));
PICTURE(TrensyouDENfrm, storedLine("END_F = 1"));

TEST(RentalLine, isEnteredByItsProduct) {  // a bed for 10,000 yen and 1,000 units a month
  newLine();
  const Step enter = key(Qt::Key_Return);
  operate({reads("サービス選択"), keys("特殊寝台貸与"), enter, keys("KM-3000"), enter, keys("9000"), enter,
      enter, enter, enter, enter, reads("単位または、単価入力が、違います。"), enter, keys("10500"), enter,
      enter, enter, enter, enter});
  EXPECT_TRUE(show<Trensyoufrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.line.text("KATASIKI"), "KM-3000");
  EXPECT_EQ(dmdata.line.integer("M_SURIXYOU"), 1);
  EXPECT_EQ(dmdata.line.integer("TANI2"), 1000);
  EXPECT_EQ(dmdata.line.integer("KOKUHO_SEIKYU"), 9000);
  EXPECT_EQ(dmdata.line.integer("RIYOUSA_SEIKYU"), 1500);
  EXPECT_EQ(dmdata.line.integer("HIKIAGE_F"), 1);
}

TEST(RentalLine, needsACareServiceUnlessTheUserPaysAll) {
  storedLine("KATASIKI = 'KM-3000'");
  dmdata.line.set("SERVISE_CODE", {});
  operate({press("閉じる"), reads("サービス名が選択されていません。"), press("OK"),
      pickIn("費用負担", "自己負担"), press("閉じる")});
  EXPECT_TRUE(show<Trensyoufrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.line.integer("TANI2"), 0);
  EXPECT_EQ(dmdata.line.integer("RIYOUSA_SEIKYU"), 10000);
}

TEST(RentalLine, repeatsTheProductEnteredLast) {
  newLine();
  operate({reads("サービス選択"), key(Qt::Key_Escape), press("前入力"),
      reads("前回選択した商品は、ありません"), press("OK"), closeWindow()});
  EXPECT_FALSE(show<Trensyoufrm>(nullptr));
  EXPECT_TRUE(allDone());

  operate({choose("特殊寝台貸与"), choose("KM-3000"), keys("11000"), press("閉じる")});
  EXPECT_TRUE(show<Trensyoufrm>(nullptr));
  dmdata.lastLine = dmdata.line;
  newLine();
  operate({choose("特殊寝台貸与"), choose("KM-2000"), press("前入力"),
      press("閉じる")});  // after a look at another
  EXPECT_TRUE(show<Trensyoufrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.line.text("KATASIKI"), "KM-3000");
  EXPECT_EQ(dmdata.line.integer("M_TANKA"), 11000);
  EXPECT_EQ(dmdata.line.integer("STANI"), 1000);
}

TEST(RentalLine, isConfirmedWithItsStart) {
  const QDate today = Clock::today();
  storedLine("MITUMORI_F = 12 and KANRIXYOU_F is null");
  dmdata.line.set("RENTARU_KAISIDAY", today.addMonths(-2));
  dmdata.line.set("NOUHIN_DAY", today);
  dmdata.line.set("NOHIN_TIME", {});
  dmdata.line.set("HIKIAGE_F", 2);
  operate({press("閉じる"), reads("当月1日以降の日付け"), press("OK"),
      type("レンタル開始日", today.addMonths(1).toString("yyyyMMdd")), press("閉じる"),
      reads("20日先以降は、入力できません。"), press("OK"),
      type("レンタル開始日", today.toString("yyyyMMdd")), press("閉じる"),
      reads("配送時間を入力してください。"), press("OK"), closeWindow(), press("OK")});
  EXPECT_FALSE(show<Ttanhaxtutixyuufrm2>(nullptr));
  EXPECT_TRUE(allDone());

  dmdata.line.set("NOHIN_TIME", "AM");
  operate({type("レンタル開始日", today.toString("yyyyMMdd")), press("閉じる")});
  EXPECT_TRUE(show<Ttanhaxtutixyuufrm2>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.line.day("RENTARU_KAISIDAY"), today);
  EXPECT_EQ(dmdata.line.integer("HIKIAGE_F"), 2) << "its own pickup state";
}

TEST(RentalLine, isShownWithItsOrder) {
  storedLine("END_F = 1");
  operate({reads("レンタル商品内容確認"), reads("発注処理済み　発注"), key(Qt::Key_Escape)});
  show<TrensyouDENfrm>(nullptr);
  storedLine("MITUMORI_F = 11");
  dmdata.line.set("MITUMORI_F", 1);
  operate({reads("デモ商品内容確認"), reads("発注前"), press("閉じる")});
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
    if (columns[i].kind == Kind::Text)
      lines.set(0, name, name.startsWith("HAISOU_TOU") ? "区分" : QString::number(i));
    if (columns[i].kind == Kind::Day) lines.set(0, name, QDate(2000, 1, 1).addDays(i));
  }
  dmdata.line = lines[0];
  takeLine(lines, 1);
  for (const Column &c : columns) {
    if (!lines[1].has(c.name)) continue;
    EXPECT_EQ(lines[1][c.name], lines[0][c.name]) << c.name.toStdString();
  }
  EXPECT_FALSE(lines[1].has("NO_ID"));
  EXPECT_FALSE(lines[1].has("SUBINDEX"));
}

TEST(RentalLine, showsAndTakesItsTaxRateInPerCent) {
  storedLine("KATASIKI = 'KM-3000'");
  dmdata.line.set("ZEI_F", TaxClass::Included);
  operate({pickIn("税率", "8%"), press("閉じる")});
  EXPECT_TRUE(show<Trensyoufrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.line.integer("M_ZEIGAKU"), 741);
}

TEST(RentalLine, billsItsUnitsWhereverItIsCharged) {
  for (bool (*dialog)(QWidget *) :
      {show<Trentanhenkoufrm>, show<Ttanhaxtutixyuufrm2>, show<Ttanhaxtutixyuufrmsin>}) {
    storedLine("KATASIKI = 'KM-3000' and RENTARU_SYURIXYOU_DAY is null");
    for (const char *day : {"RENTARU_KAISIDAY", "NOUHIN_DAY"}) dmdata.line.set(day, Clock::today());
    operate({type("単価", "9000"), press("閉じる"), reads("単位または、単価入力が、違います。"), press("OK"),
        type("単価", "10000"), press("閉じる")});
    EXPECT_TRUE(dialog(nullptr));
    EXPECT_TRUE(allDone());
  }
}

TEST(RentalLine, hasNoPublicFundsWhereTheUserPaysItHimself) {
  storedLine("KATASIKI = 'KM-3000'");
  dmdata.dmSEIKATUHOGO_F = Assistance::BesideInsurance;
  dmdata.line.set("SEIKATUHOGO_F", Assistance::BesideInsurance);
  operate({pickIn("費用負担", "自己負担"), press("閉じる")});
  EXPECT_TRUE(show<Trentanhenkoufrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.line.integer("RIYOUSA_SEIKYU"), 10000);
  EXPECT_EQ(dmdata.line.integer("KOUHI_SEIKYU"), 0);
}
