// Monitoring, selection and inspection reports, as the care managers get them.
#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "platform/print/preview.h"
#include "rental/delivery/doors.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"

namespace {
template <class T>
bool work(const QList<Step> &steps) {
  operate(steps);
  const bool accepted = show<T>(nullptr);
  EXPECT_TRUE(allDone());
  return accepted;
}

template <class T>
Pages printedBy(const QString &button, const QList<Step> &then = {}) {
  Pages seen;
  work<T>(QList{press(button), check([&] { seen = *previewed; }), closeWindow()} + then);
  return seen;
}
}  // namespace

TEST(MonitoringReport, isWrittenChangedItemByItemAndPrintedWhole) {
  dmdata.dmHON_CODE = 1029;
  run("update DEN_SUB set HINMEI = '品' || SUBINDEX, SYOHIN_CODE = 131 where HON_CODE = 1029");
  EXPECT_TRUE(work<TMONITARING_MASTER_FRM>({type("面談対象", "隣人"), tab("福祉用具"), choose("品2"),
      type("本体", "○"), type("付属品", "▲"), press("閉じる"), press("閉じる")}));
  EXPECT_TRUE(work<TMONITARING_MASTER_HEN_FRM>(
      {tab("福祉用具"), choose("品3"), type("継続利用", "不可能"), press("閉じる"), press("閉じる")}));
  const Pages one = printedBy<TMONITARING_INFRM>("モニタリング印刷");
  EXPECT_EQ(one.size(), 1);
  for (const char *words : {"隣人", "品2\n本体○", "品3\n継続利用不可能"})
    EXPECT_TRUE(one.says(words)) << words;
  EXPECT_FALSE(one.says("付属品▲"));

  for (int i = 0; i < 2; ++i)
    run("insert into MONITARING_SUB select * from MONITARING_SUB where NO_ID = :NO");
  const Pages two = printedBy<TMONITARING_INFRM>("モニタリング印刷");
  ASSERT_EQ(two.size(), 2);
  EXPECT_TRUE(two[0].words().contains("住環境確認") && two[1].words().contains("品6"));
}

TEST(SelectionReport, keepsChangedNamesAndItsViewUndoesNothing) {
  dmdata.dmDEN_NO = connection->integer("select min(DEN_NO) from DEN_SUB_KEIYAKU");
  EXPECT_FALSE(work<TSENTEI_HOUKOKU_FRM>({closeWindow()}));
  EXPECT_TRUE(work<TSENTEI_HOUKOKU_FRM>({type("相談者", "本人"), press("閉じる")}));
  const Row office = connection->row("select * from SISETU_T where SYSETU_CODE = 102");
  EXPECT_TRUE(work<TSENTEI_HOUKOKU_HEN_FRM>(
      {type("事業者名", office.text("SYSSETU_NME")), type("ケアマネ名", "後任 花子"), press("閉じる")}));
  EXPECT_TRUE(work<TSENTEI_HOUKOKU_DEN_FRM>(
      {check([] { run("update NINTEI_HOUKOKU set SOUDAN_SYA = '親類' where DEN_NO = :NO"); }),
          press("閉じる")}));
  const Pages sheet = printedBy<TSENTEI_IN_MENYU_FRM>("選定報告印刷");
  EXPECT_EQ(sheet.size(), 1);
  EXPECT_TRUE(sheet.says("後任 花子") && sheet.says("相談者　親類"));
  EXPECT_TRUE(
      sheet.says("事業所様 " + office.text("SYSSETU_NME")) && sheet.says("FAX " + office.text("FAX")));

  run("update SISETU_T set SYSSETU_NME = '同名'");
  run("update NINTEI_HOUKOKU set SISETU_CODE = 102, SISETU_NAME = '同名' where DEN_NO = :NO");
  EXPECT_TRUE(printedBy<TSENTEI_IN_MENYU_FRM>("選定報告印刷").says("FAX " + office.text("FAX")));
}

TEST(InspectionReports, tellAnOfficeOnlyOfItsOwnUsers) {
  run("delete from TMP_RENTARU_TENKEN");
  for (const QString row :
      {"1, '東事業所', '東 太郎', 38", "2, '西事業所', '西 次郎', 7"})  // neither has a care manager
    run(QString("insert into TMP_RENTARU_TENKEN (SISETU_CODE, SISETU_NAME, NAME, KOUDOU_CODE) values (%1)")
            .arg(row));
  const Pages reports = printedBy<TRENTARU_HOUKOKU_FRM>("全印刷", {press("閉じる")});
  ASSERT_EQ(reports.size(), 2);
  const QString east = reports[0].words();
  EXPECT_TRUE(east.contains("東 太郎") && east.contains("初回10日後点検"));
  EXPECT_FALSE(east.contains("西 次郎"));
}
