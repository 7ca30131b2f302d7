#include <gtest/gtest.h>

#include "activity/doors.h"
#include "activity/mail.h"
#include "activity/prospects/prospect.h"
#include "app/start/doors.h"
#include "customers/codes.h"
#include "platform/forms/month_grid.h"
#include "platform/print/preview.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"

namespace {
const QString A = "小口 真理", B = "百瀬 大輔", C = "上條 由美", D = "青柳 恵子", manager = "手塚 誠一";

Step says(const QString &text) {
  return check([=] { EXPECT_TRUE(previewed && previewed->says(text)) << qPrintable(text); });
}

Step onDay(QDate day, const QStringList &lines) {  // and the cursor goes there
  return check([=] {
    auto *grid = static_cast<MonthGrid *>(QApplication::activeModalWidget()->findChild<QTableWidget *>());
    EXPECT_EQ(grid->lines(day), lines);
    grid->setFocus();
    grid->go(day);
  });
}

class StaffActivity : public testing::Test {
protected:
  void SetUp() override {
    for (const char *table : {"MAIL_MASTER", "NIXTUPOU_MIKOMI", "NIXTUPOU_YOTEI"})
      run(QString("delete from ") + table);
    Clock::set({2026, 3, 31});
    dmdata.signIn(manager, 1, {});
  }
  void TearDown() override { Clock::set(testDay); }
};
}  // namespace

TEST_F(StaffActivity, prospectsAreCountedAsTheyAreListedAndAddedForTheListsOwnPerson) {
  const auto expect = [](qint64 kind, const QString &name, qint64 amount, Month due,
                          qint64 business = Business::Sale) {
    run("insert into NIXTUPOU_MIKOMI (TAISYOU_CODE, CODE, NAME, MIKOMI_T,"
        " MIKOMI_GAKU, MIKOMI_NEN, MIKOMI_TUKI, MIKOMI_KIGEN, SYAIN_CODE)"
        " values (:KIND, 1, :NAME, :BUSINESS, :AMOUNT, :NEN, :TUKI, :DUE, 2)",
        {{"KIND", kind}, {"NAME", name}, {"BUSINESS", business}, {"AMOUNT", amount}, {"NEN", due.year},
            {"TUKI", due.month}, {"DUE", due.last()}});
  };
  expect(Target::User, "三月", 120'000, {2026, 3});
  expect(Target::Office, "十月", 50'000, {2026, 10});
  expect(Target::CareManager, "十一月", 80'000, {2026, 11});
  expect(Target::User, "来年", 30'000, {2027, 5});
  expect(Target::User, "件名なし", 7, {2026, 3}, 0);
  dmdata.dmTANTOU_SYAINCODE = 3;
  dmdata.dmTANTOU_SYAIN = B;
  const auto count = [](const QString &bucket, const QString &n) {
    return within(bucket, {"count " + n, [=](QWidget *panel) -> std::function<void()> {
                             for (auto *box : panel->findChildren<QLineEdit *>())
                               if (box->text() == n) return [] {};
                             return {};
                           }});
  };
  operate({reads("合計件数 4　合計見込額 280,000"), choose(A), reads("4件　見込額 280,000"),
      count("当月", "1"), count("当月", "120,000"), count("7ヵ月後", "1"), count("7ヵ月後", "50,000"),
      count("8ヵ月後以降", "2"), count("8ヵ月後以降", "110,000"), within("翌月", press("内訳")),
      reads("期限内の見込みは、ありません"), press("OK"), within("8ヵ月後以降", press("内訳")),
      reads("2件　見込額 110,000"), reads("十一月"), reads("来年"), press("追加"), pickIn("対象先", "その他"),
      type("対象先名", "町内会"), pickIn("見込件名", "用品販売"), pickIn("見込項目", "歩行器"),
      type("見込額", "9000"), pickIn("見込期限", "2026"), pickIn("年", "3"), press("終了"),
      reads("見込み期限が、本日以前になっています。"), press("OK"), pickIn("年", "12"), press("終了"),
      reads("3件　見込額 119,000"), key(Qt::Key_Escape), press("キャンセル"), press("終了"),
      reads("5件　見込額 289,000"), count("8ヵ月後以降", "3"), mark("十月"), press("削除"), press("OK"),
      closeWindow(), press("OK"), reads("合計見込額 289,000"), press("閉じる")});
  show<TMIKOMI_SYUKEIFRM>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(listed("select SYAIN_CODE, SYAIN, CODE, MIKOMI_KOUMOKU_CODE, MIKOMI_KIGEN from NIXTUPOU_MIKOMI"
                   " where NAME = '町内会'"),
      "2," + A + ",0,8,2026/12/31");
}

TEST_F(StaffActivity, aMailGoesToEveryFilledSlotAndItsDeadlineWantsAReply) {
  operate({pickIn("メール件名", "日報について"), press("メール送信"),
      reads("送信先チェックが、されていません"), press("OK"), openPicker("送信先2"), reads("先に送信先1を"),
      press("OK"), openPicker("送信先1"), choose(B), openPicker("送信先2"), choose(C), openPicker("送信先3"),
      choose(D), openPicker("送信先1"), choose(A), type("期限", "2026/04/02"),
      type("メール本文", "ご確認ください"), press("メール送信")});
  EXPECT_TRUE(show<TMAIL_SOUFRM>(nullptr));
  EXPECT_TRUE(allDone());
  const QString mails =
      "select TAISXYOU_SYAIN_CODE, DOKU_F, HEN_F, HENTOU_DAY from MAIL_MASTER order by M_NO";
  EXPECT_EQ(listed(mails), "2,1,1,2026/04/02;4,1,1,2026/04/02;5,1,1,2026/04/02");

  const qint64 first = dmdata.dmDEN_NO = connection->integer("select min(M_NO) from MAIL_MASTER");
  dmdata.signIn(A, 2, {});
  operate({press("実施計画確認"), reads("該当する実施計画は、ありません"), press("OK"),
      type("返信メール文", "  "), press("閉じる"), reads("返信コメントを入力してください"), press("OK"),
      type("返信メール文", "承知しました"), within("メール返信", type("返答期限", "2026/03/30")),
      press("閉じる"), reads("本日以降の日付"), press("OK"), press("期限取消"), press("閉じる")});
  EXPECT_TRUE(show<TMAIL_HENSINFRM>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(listed(mails), "2,2,1,2026/04/02;4,1,1,2026/04/02;5,1,1,2026/04/02;1,1,2,");
  EXPECT_EQ(connection->integer("select M_NO2 from MAIL_MASTER where SYAIN_CODE = 2"), first);
}

TEST_F(StaffActivity, aDepartmentsMailSparesItsSenderAndAnotherKindEmptiesTheTarget) {
  dmdata.signIn(D, 5, {});
  operate({pickIn("メール件名", "日報について"),
      pickIn("部門", listed("select BUMON_NAME from BUMON_T where BUMON_CODE = 2")),
      pickIn("対象", "ケアマネ"), openPicker("対象先名"),
      choose(listed("select KEAMANENAME from KEAMANETABLE where KEAMANECODE = 201")), reads("201"),
      pickIn("対象", "利用者"), press("メール送信")});
  show<TMAIL_SOUFRM>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(listed("select TAISXYOU_SYAIN_CODE, TAISYOU, TAI_CODE, TAISYOU_NAME from MAIL_MASTER"), "6,1,,");
}

TEST_F(StaffActivity, aMailAboutAVoucherLeadsFromTheStartMenuBackToIt) {
  Clock::set(testDay);
  const Row voucher =
      connection->row("select first 1 * from DEN_KANRYOU where KENMEI_F = 1 and SYAINCODE = 2");
  dmdata.dmNO_ID = dmdata.dmNYUDEN_NO = dmdata.dmM_NEN = dmdata.dmJI_SYAIN_CODE =
      7;  // left by earlier screens
  operate({press("メール送信")});
  EXPECT_TRUE(mailAboutVoucher(nullptr, voucher));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(listed("select NIXTUPOU_NO, NYUKIN_NO, M_NEN, JI_SYAIN_CODE, DEN_KEN from MAIL_MASTER"),
      ",,,,レンタル");

  dmdata.signIn(A, 2, {});
  operate({choose("伝票について"), press("伝票確認"), check([&] {
             EXPECT_STREQ(Door::innermost->name, "Trendenwafrm");
             EXPECT_EQ(dmdata.dmDEN_NO, voucher.integer("DEN_NO"));
           }),
      closeWindow(), reads("確認・返信"), press("閉じる"), reads("新着メール"), reads("読了"),
      closeWindow()});
  show<TstartMENUFRM>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(listed("select DOKU_F from MAIL_MASTER"), "2");
}

TEST_F(StaffActivity, aMailAsksForAReaderWhereTheRecordsStaffMemberHasLeft) {
  run("update SYAIN set TAISYA_F = 2 where SYAINCODE = 2");
  operate({press("メール送信"), reads("送信先担当が、選択されていません"), press("OK"), closeWindow()});
  EXPECT_FALSE(mailAboutVoucher(
      nullptr, connection->row("select first 1 * from DEN_KANRYOU where KENMEI_F = 1 and SYAINCODE = 2")));
  EXPECT_TRUE(allDone());
}

TEST_F(StaffActivity, aMailWhoseSenderHasLeftIsReadButNotAnswered) {
  run("insert into MAIL_MASTER (SYAIN_CODE, SYAIN, TAISXYOU_SYAIN_CODE, DOKU_F, HENTOU_DAY)"
      " values (4, '退社した人', 2, 1, '2026-06-30')");
  run("update SYAIN set TAISYA_F = 2 where SYAINCODE = 4");
  dmdata.signIn(A, 2, {});
  dmdata.dmDEN_NO = connection->integer("select M_NO from MAIL_MASTER");
  operate({type("返信メール文", "承知しました"), press("閉じる"), reads("送信者は退社しています"),
      press("OK"), type("返信メール文", " "), press("閉じる")});
  EXPECT_TRUE(show<TMAIL_HENSINFRM>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(listed("select DOKU_F from MAIL_MASTER"), "2");
}

TEST_F(StaffActivity, aMailArrivesWhileTheStartMenuIsOpen) {
  const Step sent = check(
      [] { run("insert into MAIL_MASTER (TAISXYOU_SYAIN_CODE, DOKU_F, SYAIN) values (1, 1, '同僚')"); });
  operate({tab("コミュニケーション"), reads("メールは、ありません"), tab("営業MENU"), sent,
      tab("コミュニケーション"), reads("新着メール1件"), choose("同僚"), reads("確認・返信"), press("閉じる"),
      reads("新着メール"), closeWindow()});
  show<TstartMENUFRM>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST_F(StaffActivity, aFaxToAnotherOfficeNamesNobodyOfTheFirst) {
  dmdata.dmSYSETU_CODE = 101;
  dmdata.dmSYSSETU_NME = "みどり支援";
  dmdata.dmKEAMANENAME = "甲野";
  const QString other = listed("select SYSSETU_NME from SISETU_T where SYSETU_CODE = 102");
  operate({openPicker("事業者名"), choose(other), press("印刷"), reads(other + "御中"),
      check([] { EXPECT_FALSE(previewed->says("甲野")); }), closeWindow()});
  show<TFAXINFRM>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST_F(StaffActivity, aPlannedVisitIsCountedInTheCalendarAndOpensItsCard) {
  const QString careManager = listed("select KEAMANENAME from KEAMANETABLE where KEAMANECODE = 201");
  dmdata.dmTANTOU_SYAINCODE = 2;
  dmdata.dmSENTAKU_DAY2 = Clock::today();
  operate({press("翌月"), reads("2026 年 4 月"), press("営業"), reads("営業予定は、ありません"), press("OK"),
      press("メンテナンス"), press("予定追加"), pickIn("予定先選択", "社内"), openPicker("予定内容"),
      choose("会議"), pickIn("予定先選択", "ケアマネ"), press("閉じる"),
      reads("対象先が、入力されていません。"), press("OK"), key(Qt::Key_Down), choose(careManager),
      type("予定日", "2026/04/03"), press("閉じる"), reads("予定内容が、入力されていません。"), press("OK"),
      openPicker("予定内容"), choose("ケアマネ訪問"), press("閉じる"), choose(careManager),
      type("予定詳細", "カタログ"), press("閉じる"), press("終了"), reads("予 定 表"),
      onDay({2026, 4, 3}, {"合計1件", "配引0,改修0", "実施0,点検0", "集金0,営業1,他0"}), key(Qt::Key_Return),
      reads("カタログ"), choose(careManager), check([] {
        EXPECT_STREQ(Door::innermost->name, "Tkeahenkoufrm");
        EXPECT_EQ(dmdata.dmKEAMANECODE, 201);
      }),
      closeWindow(), reads("ス　ケ　ジ"), press("終了"), press("営業"), reads("スケジュール一覧（営業)"),
      press("終了"), press("閉じる")});
  show<TCARENDERFRM>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(listed("select SYAIN, J_F, BUNRUI_F from NIXTUPOU_YOTEI"), A + ",2,5");
}

TEST_F(StaffActivity, papersTakeTheAddressAsItStandsOnScreen) {
  dmdata.dmYUBIN = "111-1111";
  dmdata.dmHON_NAME = "山田 花子";
  dmdata.dmSYSSETU_NME = "みどり支援";
  dmdata.dmKEAMANENAME = "甲野";
  const auto measures = [](QSizeF size) { return check([=] { EXPECT_EQ(previewed->first().size, size); }); };
  operate({type("〒", "3904567"), press("葉書"), press("OK"), reads("山田 花子様"),
      check([] { EXPECT_TRUE(previewed->first().words().startsWith("3\n9\n0\n4\n5\n6\n7\n")); }),
      measures({100, 148}), closeWindow(), press("封書"), press("OK"), reads("〒3904567"),
      measures({220, 110}), closeWindow(), press("FAX"), type("ケアマネ3", "丙野"), type("内容", "<b>&"),
      press("印刷"), reads("みどり支援御中"), says("甲野様、丙野様"), says("<b>&"), closeWindow(),
      reads("宛　名"), press("閉じる")});
  show<TATENATANFRM>(nullptr);
  EXPECT_TRUE(allDone());

  run("insert into ADRESINSATUWORK (CODE, NAME) select first 18 HON_CODE, NAME from HON_MASTER"
      " order by HON_CODE");
  operate({cell("1001", "住所", "直した住所"), press("ラベル"), press("OK"), reads("直した住所"),
      check([] { EXPECT_EQ(previewed->size(), 1) << "nine rows of the lower labels fit on a sheet"; }),
      closeWindow(), press("閉じる")});
  show<Tatenainmainfrm>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(Prospects, keepTheirDeadlineAndAmountOnACard) {
  RowSet rows("NIXTUPOU_MIKOMI");
  addProspectRules(rows);
  rows.load("select first 1 * from NIXTUPOU_MIKOMI where MIKOMI_T > 0");
  for (const char *column : {"MIKOMI_KIGEN", "MIKOMI_GAKU"}) EXPECT_THROW(rows.set(0, column, {}), Refused);
  rows.set(0, "MIKOMI_KIGEN", QDate(2026, 12, 20));
  EXPECT_EQ(rows[0].integer("MIKOMI_TUKI"), 12);
}

TEST(Prospects, keepTheirAmountWhenTheyArePlannedWithoutAGoal) {
  const Row prospect = connection->row(
      "select first 1 NO_ID, MIKOMI_GAKU from NIXTUPOU_MIKOMI where TAISYOU_CODE = 1 and MIKOMI_T > 0");
  const Row user = connection->row("select first 1 FURIGANA, NAME from HON_YUKOU order by HON_CODE");
  dmdata.dmMNO_ID = prospect.integer("NO_ID");
  dmdata.dmCRE_F = PlanTarget::Prospect;
  dmdata.dmTAISXYOU_CODE = Target::User;
  dmdata.dmFIRSTDAY = Month::current().first();
  operate({pickIn("行動内容", "レンタル配送"), type("実施目標", "0"), type("振り仮名", user.text("FURIGANA")),
      press("振り仮名検索"), choose(user.text("NAME")), press("利用者一致"), press("閉じる")});
  EXPECT_TRUE(show<TJIXTUSI_KEIKAKUNAIYOUFRM>(nullptr));
  EXPECT_TRUE(allDone());
  const Row planned =
      connection->row("select * from NIXTUPOU_MIKOMI where NO_ID = :NO", {{"NO", prospect["NO_ID"]}});
  EXPECT_EQ(planned["NAME"], user["NAME"]);
  EXPECT_EQ(planned["MIKOMI_GAKU"], prospect["MIKOMI_GAKU"]);
}
