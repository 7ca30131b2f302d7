#include "app/goods.h"

#include <gtest/gtest.h>

#include "tests/operator/firm.h"
#include "tests/operator/stored.h"

// The states through which a demo's goods go, each made of a delivered demo of two wheelchairs
TEST(Goods, areOutUntilTheyAreFetchedAndOnOrderUntilTheyAreDelivered) {
  const QString rented =
      "update DEN_SUB set MITUMORI_F = 12, KANRIXYOU_F = :F, HIKIAGE_DAY = null where DEN_NO = :NO";
  const QStringList switched{"delete from HIKIAGE_DATA where DEN_NO = :NO",
      QString(rented).replace(":F", "1"),
      "update DEN_MAIN set MITUMORI_F = 12, KANRIXYOU_F = 1 where DEN_NO = :NO"};
  const QStringList running = switched + QStringList{QString(rented).replace(":F", "2"),
                                             "update DEN_MAIN set KANRIXYOU_F = 2 where DEN_NO = :NO"};
  const QStringList ended = running + QStringList{"update DEN_SUB set END_F = 1 where DEN_NO = :NO"};
  const QString discount = "update DEN_SUB set KOUMOKU_CODE = 14 where DEN_NO = :NO";
  const QString undelivered =
      "update DEN_MAIN set KANRIXYOU_F = 1, DEMO_KANRIXYOU_DAY = null where DEN_NO = :NO";
  const struct {
    const char *state;
    QStringList made;
    bool onOrder, decided, out;
  } cases[]{
      {"a delivered demo", {}, false, true, true},
      {"one of two is fetched",
          {"update HIKIAGE_DATA set HIKI_F = 2 where DEN_NO = :NO and SYOUHIN_CODE = 101"}, false, true,
          true},
      {"both are fetched", {"update HIKIAGE_DATA set HIKI_F = 2 where DEN_NO = :NO"}, false, true, false},
      {"it is to be rented", switched, true, true, true},
      {"of what is to be rented, something is fetched that nobody had decided",
          switched + QStringList{"update HAXTUTIXYU_T set H_F = 0 where DEN_NO = :NO and SYOU_CODE = 101",
                         "update DEN_SUB set H_F = 3 where DEN_NO = :NO and SYOHIN_CODE = 101"},
          true, true, true},
      {"it was ordered as a rental", switched + QStringList{undelivered}, true, true, false},
      {"it is rented", running, false, true, true},
      {"its rental has ended, and nothing is left to fetch", ended, false, true, false},
      {"only a discount runs on", running + QStringList{discount}, false, true, false},
      {"a line was added after the order",
          {"update HAXTUTIXYU_T set H_F = 0 where DEN_NO = :NO and SYOU_CODE = 101"}, false, false, true},
  };
  for (const auto &c : cases) {
    SCOPED_TRACE(c.state);
    freshFirm();
    dmdata.dmHON_CODE = 1056;
    dmdata.dmDEN_NO =
        connection->integer("select max(DEN_NO) from DEN_MAIN where HON_CODE = 1056 and MITUMORI_F = 2");
    runAll(c.made);
    for (const Goods &goods : {Goods::ofVoucher(dmdata.dmDEN_NO), Goods::ofUser(dmdata.dmHON_CODE)}) {
      EXPECT_EQ(goods.areOnOrder(), c.onOrder);
      EXPECT_EQ(goods.areDecided(), c.decided);
      EXPECT_EQ(goods.areOut(), c.out);
    }
  }
}
