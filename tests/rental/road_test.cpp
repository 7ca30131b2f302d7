// The whole road of a rental as the staff walk it, from the sign-in to the completed delivery.
#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "app/masters/doors.h"
#include "app/start/doors.h"
#include "platform/database/month.h"
#include "platform/database/row_set.h"
#include "tests/operator/operator.h"

namespace {
const QDate today = testDay;
QString typed(QDate day) { return day.toString("yyyyMMdd"); }

const QList<Step> signIn{
    type("パスワード入力", "tsue"),
    press("ログイン"),
    tab("営業MENU"),
    press("レンタル営業"),
    press("新規作成"),
};

const QList<Step> newUser{
    type("振り仮名", "タビノ ハジメ"),
    type("利用者名", "旅野 始"),
    pickIn("ﾗﾝｸ", "得意"),
    type("生年月日", "19400401"),
    pickIn("性別", "男性"),
    pickIn("感染症", "無"),
    type("電話", "0263-00-9999"),
    type("〒", "3900303"),
    type("住所", "長野県松本市浅間温泉1-2-3"),
    openPicker("事業者"),
    key(Qt::Key_Return),
    openPicker("ケアマネ"),
    key(Qt::Key_Return),
    pickIn("介護認定", "要介護2"),
    pickIn("区分", "認定済"),
    type("認定期限", typed(today.addMonths(-1))),
    key(Qt::Key_Return),
    keys(typed(today.addYears(1))),
    pickIn("保険者", "松本市"),
    type("被保険者番号", "12345"),
    pickIn("ｹｱﾌﾟﾗﾝ作成", "居宅介護支援事業者作成"),
    pickIn("生活保護", "なし"),
    press("利用請求同一"),
    pickIn("支払", "集金"),
    pickIn("翌月", "27"),
    pickIn("配送区分", "利用者宅へ配送"),
};

const QList<Step> terms{
    type("今回開始日", typed(today)),
    pickIn("レンタル期間", "全月"),
    pickIn("費用負担", "介護保険"),
    type("初回レンタル日", typed(today)),
    type("配送日", typed(today)),
    pickIn("配送時間", "AM"),
};

// A bed, and the same bed once more from another supplier
QList<Step> bed(const QString &supplier) {
  return {press("商品追加"), choose("特殊寝台貸与"), choose("KM-2000"), openPicker("仕入先"),
      choose(supplier), press("閉じる")};
}

QList<Step> order(const QString &supplier) {
  return {choose(supplier), press("発注"), type("仕入先担当名", "担当"), type("入荷予定日", typed(today)),
      press("終了")};
}
const QList<Step> papers{press("レンタル伝票印刷"), reads("旅野"), press("閉じる"), press("閉じる")};

const Step typeItsNumber{"type the voucher's number",
    [](QWidget *top) { return type("伝票番号", QString::number(dmdata.dmDEN_NO)).find(top); }};
const QList<Step> delivery{
    within("納品完了処理", typeItsNumber),
    within("納品完了処理", press("伝票呼出")),
    press("納品完了"),
    press("終了"),
    reads("レンタル印刷MENU"),
    press("閉じる"),
    press("閉じる"),
    press("閉じる"),
};
}  // namespace

TEST(Road, ofARentalFromTheTelephoneCallToTheUser) {
  const QString one = "コガラ寝台商事", other = "ヤマセミ福祉用具卸";
  const QList<Step> toOrder{press("発注・印刷"), reads("「0000012345」で登録"), press("OK")};
  const QList<Step> sheets{press("発注印刷・終了"), reads(other), press("閉じる"), press("印刷しない"),
      reads(one), press("閉じる"), press("印刷しない")};
  operate(signIn + newUser + terms + bed(one) + bed(other) + toOrder + order(one) + order(other) + sheets +
          papers + delivery);
  show<TTANTOU_SENTAKU_FRM>(nullptr);
  ASSERT_TRUE(allDone());

  const QString day = display(today), inspected = display(today.addDays(10));
  const QString daysLeft = QString::number(today.daysTo(Month(today).last()) + 1);
  const Row voucher = connection->row("select first 1 * from DEN_MAIN order by DEN_NO desc");
  const auto rows = [&](const QString &sql) {
    QStringList all;
    for (const Row &r : connection->rows(sql, {{"NO", voucher["DEN_NO"]}, {"USER", voucher["HON_CODE"]}})) {
      QStringList values;
      for (const Value &v : r.values) values << display(v);
      all << values.join(" ");
    }
    return all;
  };
  EXPECT_EQ(rows("select KATASIKI, TANI2, KOKUHO_SEIKYU, RIYOUSA_SEIKYU, HAJIME from RENTARU_TYU"
                 " where HON_CODE = :USER"),
      QStringList(2, "KM-2000 800 7200 800 " + day));
  EXPECT_EQ(rows("select p.SIIRESAKI_NAME2, p.M_ZEIKOMI_SIIRE2, p.KAKUNIN_F from KAIGAKE_URIAGE_MASTER p"
                 " join DEN_SUB l on l.NO_ID = p.SUB_NO and l.SIIRESAKI_CODE = p.SIIRESAKI_CODE"
                 " where p.DEN_NO = :NO order by p.SUB_NO"),
      QStringList({one + " 4300 1", other + " 4300 1"}));
  EXPECT_EQ(rows("select YOTEI_DAY, KANRIXYOU_F from RENTARU_TENKEN where HON_CODE = :USER"),
      QStringList(inspected + " 0"));
  EXPECT_EQ(rows("select YOTEI, YOTEI_DAY from NIXTUPOU_YOTEI where DEN_NO = :NO order by YOTEI_DAY"),
      QStringList({"レンタル配送 " + day, "初回10日後点検 " + inspected}));
  EXPECT_EQ(rows("select YOTEI_DAY from HAISOU_YOTEI where DEN_NO = :NO"), QStringList(2, day));
  EXPECT_EQ(rows("select KATASIKI, KANRIXYOU_F from DEN_SUB_KEIYAKU where DEN_NO = :NO"),
      QStringList(2, "KM-2000 2"));
  EXPECT_EQ(rows("select REN_F, RENTARU_KAISI_DAY, NIXTUSUU from HON_MASTER h"
                 " join HON_RENTARU_DAY d on d.HON_CODE = h.HON_CODE where h.HON_CODE = :USER"),
      QStringList("2 " + day + " " + daysLeft));
}
