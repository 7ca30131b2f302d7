// Somebody rents an insured wheelchair for 6,000 yen, and a table that he pays for himself, for 1,500 and its
// tax.
#pragma once
#include <gtest/gtest.h>

#include "rental/lines/running_rentals.h"
#include "tests/rental/one_user.h"
#include "vouchers/charge.h"

struct TwoThings : testing::Test {
  void SetUp() override {
    using oneUser::run;
    run("update HON_MASTER set HOKEN_RITU = 90, SEIKATUHOGO_F = 1, KAIGONINTEI_DAY2 = '2027-12-31'"
        " where HON_CODE = :USER");
    const QString line = " where HON_CODE = :USER and MITUMORI_F = 12 and SUBINDEX = ";
    run("update DEN_SUB set HINMEI = '車いすA', STANI = 600, M_TANKA = 6000, M_GENKA = 3500, ZEI_F = 3" +
        line + "1");
    run("update DEN_SUB set HINMEI = '卓B', STANI = 100, M_TANKA = 1650, M_GENKA = 800, ZEI_F = 1,"
        " ZEIRITU = 0.1, HIYOU_F = 3" +
        line + "2");
    RunningRentals r(oneUser::user);
    for (int i = 0; i < r.lines.size(); ++i) MEISAI_KEISAN(r.lines, i, 90);
    Transaction t;
    r.lines.apply(t);
    t.commit();
  }
};
