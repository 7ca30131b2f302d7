#include "vouchers/charge.h"

#include <gtest/gtest.h>

// One piece for 1,000 yen and 100 units a month, bought for 600, untaxed; the insurance pays 90 %.
static ChargedLine line(ChargedLine l) {
  if (!l.M_TANKA) l.M_TANKA = 1000;
  if (!l.STANI) l.STANI = 100;
  l.M_GENKA = 600;
  return l;
}

TEST(Charge, isSplitToTheYen) {
  struct {
    const char *what;
    ChargedLine in;
    qint64 units;
    Yen tax, billed, sales, insurance, publicFunds, user, profit;
    qint64 profitRate;
    qint64 share = 90;
  } cases[] = {
      {"insured", {}, 100, 0, 1000, 1000, 900, 0, 100, 400, 40},
      {"insured at 70 %", {}, 100, 0, 1000, 1000, 700, 0, 300, 400, 40, 70},
      {"no insurance share", {}, 100, 0, 1000, 1000, 0, 0, 1000, 400, 40, 0},
      {"self-pay", {.HIYOU_F = 3}, 0, 0, 1000, 1000, 0, 0, 1000, 400, 40},
      {"insurance and public funds", {.SEIKATUHOGO_F = 2}, 100, 0, 1000, 1000, 900, 100, 0, 400, 40},
      {"each share is rounded", {.SEIKATUHOGO_F = 2, .M_TANKA = 1005}, 100, 0, 1005, 1005, 904, 100, 0, 405,
          40},
      {"public funds only", {.SEIKATUHOGO_F = 3}, 100, 0, 1000, 1000, 0, 1000, 0, 400, 40},
      {"tax included", {.ZEI_F = 1, .ZEIRITU = 0.05_dec, .M_TANKA = 1050}, 100, 50, 1050, 1000, 900, 0, 150,
          400, 40},
      {"tax included, uneven", {.ZEI_F = 1, .ZEIRITU = 0.05_dec}, 100, 48, 1000, 952, 900, 0, 100, 352, 37},
      {"tax added", {.ZEI_F = 2, .ZEIRITU = 0.05_dec, .M_TANKA = 1030}, 100, 52, 1082, 1030, 900, 0, 182, 430,
          42},
      {"half month", {.RENTARU_KIKAN_F = 2, .STANI = 125, .M_TANKA = 1255}, 62, 0, 628, 628, 558, 0, 70, 328,
          52},
      {"half month, self-pay", {.RENTARU_KIKAN_F = 2, .HIYOU_F = 3}, 0, 0, 500, 500, 0, 0, 500, 200, 40},
  };
  for (const auto &c : cases) {
    SCOPED_TRACE(c.what);
    ChargedLine l = line(c.in);
    EXPECT_TRUE(MEISAI_KEISAN(l, c.share));
    EXPECT_EQ(l.TANI2, c.units);
    EXPECT_EQ(l.M_ZEIGAKU, c.tax);
    EXPECT_EQ(l.UTI_ZEI + l.SOTO_ZEI, c.tax);
    EXPECT_EQ(l.M_SEIKYU, c.billed);
    EXPECT_EQ(l.M_KINGAKU, c.sales);
    EXPECT_EQ(l.KOKUHO_SEIKYU, c.insurance);
    EXPECT_EQ(l.KOUHI_SEIKYU, c.publicFunds);
    EXPECT_EQ(l.RIYOUSA_SEIKYU, c.user);
    EXPECT_EQ(l.M_RIEKI, c.profit);
    EXPECT_EQ(l.RIEKI_RITU, c.profitRate);
  }
}

TEST(Charge, aLineWithoutOneKeepsItsAmountsUntilItIsTakenOff) {
  ChargedLine l = line({});
  MEISAI_KEISAN(l, 90);
  l.RENTARU_KIKAN_F = 3;
  const ChargedLine kept = l;
  EXPECT_FALSE(MEISAI_KEISAN(l, 90));
  EXPECT_EQ(l, kept);
  l.HENKOU_F = 3;
  MEISAI_KEISAN(l, 90);
  EXPECT_EQ(l, (ChargedLine{.RENTARU_KIKAN_F = 3, .HENKOU_F = 3, .STANI = 100}));
}

TEST(Charge, aLineWithoutAKindOfTaxIsNotBilled) {
  ChargedLine l = line({});
  MEISAI_KEISAN(l, 90);
  l.ZEI_F = 0;
  l.M_TANKA = 2000;
  EXPECT_FALSE(MEISAI_KEISAN(l, 90));
  EXPECT_EQ(l.M_KINGAKU, 2000);
  EXPECT_EQ(l.M_SEIKYU, 1000);
  EXPECT_EQ(l.KOKUHO_SEIKYU, 900);
}

TEST(Charge, aLossHasNoProfitRate) {
  ChargedLine l = line({.M_TANKA = 500, .RIEKI_RITU = 40});
  MEISAI_KEISAN(l, 90);
  EXPECT_EQ(l.M_RIEKI, -100);
  EXPECT_EQ(l.RIEKI_RITU, 0);
}
