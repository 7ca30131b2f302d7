#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "platform/database/revision.h"
#include "purchasing/doors.h"
#include "rental/delivery/doors.h"
#include "rental/vouchers/doors.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/codes.h"
#include "vouchers/voucher.h"

static void takeOpenRental(Stage::Code stage) {
  dmdata.dmDEN_NO = connection->integer(
      "select max(DEN_NO) from DEN_MAIN where KENMEI_F = :RENTAL and MITUMORI_F = :STAGE"
      " and KANRIXYOU_F = :OPEN and RENTARU_UKETUKEDANKAI = :ORDERED",
      {{"RENTAL", Business::Rental}, {"STAGE", stage}, {"OPEN", Progress::Open},
          {"ORDERED", Stage::Ordered}});
}

TEST(OneWriter, aRecordFollowsItsOwnSavesAndNoOthers) {
  Voucher mine, theirs;
  mine.start(Business::Rental, "レンタル");
  const auto save = [](Voucher &v) {
    committed([&](Transaction &t) {
      v.header.lockAsRead(t);
      v.header.apply(t);
    });
  };
  save(mine);
  theirs.open(mine.header.integer("DEN_NO"));
  {
    Transaction failed;
    mine.header.lockAsRead(failed);
  }
  save(mine);
  save(mine);
  EXPECT_FALSE(mine.header.changed());
  EXPECT_THROW(save(theirs), Refused);

  const Row listed = voucherHeader(mine.header.integer("DEN_NO"));
  const auto bySql = [&](Transaction &t) { lockAsRead(t, "DEN_MAIN", listed); };
  committed(bySql);
  EXPECT_THROW(committed(bySql), Refused);
  EXPECT_THROW(save(mine), Refused);
}

TEST(OneWriter, everyScreenTellsTheSecondPersonAndKeepsWhatWasTyped) {
  const Step colleague = check([] {
    committed([](Transaction &t) { revise(t, "DEN_MAIN", "DEN_NO = :NO", {{"NO", dmdata.dmDEN_NO}}); });
  });
  const auto refused = [&](const QString &ending, const QString &kept) {
    return QList<Step>{
        colleague, press(ending), reads("他の端末"), press("OK"), reads(kept), closeWindow(), press("OK")};
  };
  const QList<Step> typed{type("電話", "0263-11-2233")};

  takeOpenRental(Stage::Made);
  operate(typed + refused("印刷・終了", "0263-11-2233"));
  EXPECT_FALSE(show<Trenhenf>(nullptr));
  EXPECT_TRUE(allDone());

  takeOpenRental(Stage::Ordered);
  operate(refused("閉じる", "OK"));
  EXPECT_FALSE(show<Thaxtutixyufrm2>(nullptr));
  EXPECT_TRUE(allDone());

  operate(typed + QList{press("納品完了"), press("OK")} + refused("終了", "0263-11-2233"));
  EXPECT_FALSE(show<TRENTARU_KANRIXYOU_FRM>(nullptr));
  EXPECT_TRUE(allDone());
}
