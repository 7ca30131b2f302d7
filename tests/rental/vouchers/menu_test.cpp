#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "platform/database/month.h"
#include "rental/vouchers/deficiencies.h"
#include "rental/vouchers/doors.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"

static QString numberOf(const QString &which) {
  return QString::number(connection->integer("select first 1 DEN_NO from DEN_MAIN where " + which));
}

static void control(const QString &set) {
  run("update SERVICEDAY set " + set, {{"BEFORE", Month::current().first().addDays(-1)}});
}

TEST(RentalMenu, refusesVouchersThatCannotBeChanged) {
  QList<Step> steps{press("伝票変更"), reads("伝票番号を入力してください。"), press("OK")};
  const std::pair<QString, const char *> cases[]{
      {"999999", "該当する伝票が、ありません。"},
      {numberOf("KENMEI_F = 1 and MITUMORI_F = 12 and KANRIXYOU_F = 2"), "すでに納品完了されています。"},
      {numberOf("KENMEI_F = 2 and KANRIXYOU_F = 1"), "該当する伝票は、レンタル伝票ではありません。"},
      {numberOf("KENMEI_F = 1 and MITUMORI_F = 2 and KANRIXYOU_F = 1"), "該当する伝票は、デモ伝票です。"},
  };
  for (const auto &[number, refusal] : cases)
    steps << type("伝票番号", number) << press("伝票変更") << reads(refusal) << press("OK");
  steps << type("伝票番号", numberOf("KENMEI_F = 1 and MITUMORI_F = 11")) << press("伝票変更")
        << reads("レンタル変更（発注前）") << closeWindow() << reads("レンタル営業MENU") << press("新規作成")
        << reads("レンタル（新規）") << closeWindow() << reads("レンタル営業MENU") << closeWindow();
  operate(steps);
  show<Trentarumainfrm>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(RentalMenu, whatWasOnlyKeptAndPrintedWaitsForItsOrder) {
  const QString number = numberOf("KENMEI_F = 1 and MITUMORI_F = 11"),
                undelivered =
                    "select sum(UNDELIVERED) from (select count(*) UNDELIVERED from DEN_MAIN"
                    " where KENMEI_F = 1 and MITUMORI_F in (11, 12) and KANRIXYOU_F = 1)";
  operate({within("納品完了処理", type("伝票番号", number)), within("納品完了処理", press("伝票呼出")),
      reads("「発注・印刷」を押してください"), press("OK"), press("未完了一覧"), choose("未発注"),
      reads("レンタル変更（発注前）"), press("印刷・終了"), reads("※まだ発注されていません"), closeWindow(),
      closeWindow(), closeWindow()});
  show<Trentarumainfrm>(nullptr);
  EXPECT_TRUE(allDone());
  Transaction t;
  EXPECT_EQ(deficiencies(t, Month::current(), 0).undelivered, t.integer(undelivered));
}

TEST(RentalMenu, changesLastMonthOnlyWhileItsCorrectionIsOpen) {
  const QString last = (Month::current() - 1).text();
  operate({tab("期間中の変更（休止・引上）"), press("前月"), reads("前月提供分修正期間は終了しました。"),
      press("OK"), check([] { control("SIMEDAY = dateadd(-1 month to :BEFORE)"); }), press("前月"),
      press("前月" + last + "提供分　レンタル内容変更"), reads("利用者を選択してください。"), press("OK"),
      press("当月"), check([] { control("\"DAY\" = :BEFORE"); }), press("前月"),
      reads("確定の後に「前月提供内容変更」で"), press("OK"), type("コード", "1029"), key(Qt::Key_Return),
      press("当月" + Month::current().text() + "実績分　レンタル内容変更"),
      reads("前月分レンタル内容が、確定されていません"), press("OK"), closeWindow()});
  show<Trentarumainfrm>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(RentalMenu, aUserWhoIsNotFoundLeavesTheCursorOnItsTab) {
  operate({tab("モニタリングMENU"), type("コード", "999999"), key(Qt::Key_Return),
      reads("該当する利用者は存在しません"), press("OK"), press("モニタリング作成"),
      reads("当月期間のレンタルは、ありません。"), press("OK"), closeWindow()});
  show<Trentarumainfrm>(nullptr);
  EXPECT_TRUE(allDone());
}

// It came in June for a rental from July, and goes back.
TEST(RentalMenu, whoHasOnlyWhatNobodyHasCompletedIsToldWhatToDoWithIt) {
  operate({tab("期間中の変更（休止・引上）"), type("コード", "1045"), key(Qt::Key_Return),
      press("当月" + Month::current().text() + "実績分　レンタル内容変更"),
      reads("納品完了していないレンタル伝票があります"), press("OK"), closeWindow()});
  show<Trentarumainfrm>(nullptr);
  EXPECT_TRUE(allDone());
}
