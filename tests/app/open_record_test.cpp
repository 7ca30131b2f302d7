#include "app/open_record.h"

#include <gtest/gtest.h>

#include "activity/links.h"
#include "app/dm_data.h"
#include "platform/database/row_set.h"
#include "tests/operator/operator.h"

static Row rowOf(const QStringList &columns, const QList<int> &values) {
  QStringList named;
  for (int i = 0; i < columns.size(); ++i) named << QString("%1 as %2").arg(values.value(i)).arg(columns[i]);
  return connection->row("select " + named.join(", ") + " from RDB$DATABASE");
}

TEST(OpenRecord, thePrintMenuFollowsOnlyWhenTheViewAsksForIt) {
  const qint64 number =
      connection->integer("select first 1 DEN_NO from DEN_KANRYOU where KENMEI_F = 1 and MITUMORI_F = 12");
  operate({reads("レンタル伝票内容確認"), closeWindow(), check([] { dmdata.dmDEN_NO = 0; }),
      press("印刷・終了"), reads(QString("伝票番号　%1").arg(number)), press("閉じる")});
  openRecord(nullptr, voucherLink(1, number));
  openRecord(nullptr, voucherLink(1, number));
  EXPECT_TRUE(allDone());
}

TEST(OpenRecord, aScheduleItemsNumberIsNotAlwaysAVouchers) {
  const QStringList columns{"KENMEI_F", "DEN_NO", "RENDAN_F", "BUNRUI_F", "YOTEI_COUDOU_CODE",
      "TAISXYOU_CODE", "CODE", "M_NEN", "M_TUKI"};
  const std::pair<QList<int>, Link::To> cases[]{
      {{1, 7, 1, 3, 38, 1, 9}, Link::Rental},
      {{3, 7, 1, 4, 46, 1, 9}, Link::Renovation},
      {{1, 7, 3, 1, 2, 1, 9}, Link::ServiceRecord},
      {{1, 7, 2, 1, 2, 1, 9}, Link::RunningRentals},
      {{1, 7, 3, 4, 8, 1, 9}, Link::ClaimMonth},
      {{1, 0, 3, 4, 8, 1, 9}, Link::User},
      {{0, 0, 0, 5, 11, 2, 9}, Link::Office},
      {{0, 0, 0, 6, 14, 4, 9}, Link::Nothing},
  };
  for (const auto &[item, to] : cases) EXPECT_EQ(scheduleLink(rowOf(columns, item)).to, to);
}

TEST(OpenRecord, norIsAMailsOrASalesRows) {
  const QStringList mail{"DEN_KEN_F", "DEN_NO", "DEN_DAN_F", "TAI_CODE", "TAISYOU", "M_NEN", "M_TUKI"};
  const int orderAlone = connection->integer("select max(DEN_NO) from HAXTUTIXYU_T where T_F = 1");
  const std::pair<QList<int>, Link::To> cases[]{
      {{2, orderAlone, 1, 9}, Link::OrderAlone},
      {{1, 7, 1, 9}, Link::Rental},
      {{2, 7, 3, 9}, Link::Sale},
      {{1, 7, 3, 9}, Link::ServiceRecord},
      {{1, 0, 4, 9, 1}, Link::ClaimMonth},
      {{1, 0, 5, 9, 1}, Link::RunningRentals},
  };
  for (const auto &[values, to] : cases) EXPECT_EQ(mailVoucherLink(rowOf(mail, values)).to, to);
  EXPECT_THROW(mailVoucherLink(rowOf(mail, {1, 0, 1, 9})), Refused);
  EXPECT_THROW(mailVoucherLink(rowOf(mail, {1, 0, 5, 9, 2})), Refused) << "an office is not taken for a user";

  const QStringList sale{"KENMEI_F", "DEN_NO", "HON_CODE"};
  EXPECT_EQ(salesLink(rowOf(sale, {1, 7, 9})).to, Link::ServiceRecord);
  EXPECT_EQ(salesLink(rowOf(sale, {10, 7, 9})).to, Link::Nothing);
}
