// Two sales people in the middle of June, for the tests of the analyses.
#pragma once
#include <gtest/gtest.h>

#include "activity/standing.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/codes.h"

struct TwoStaff : testing::Test {
  static constexpr qint64 A = 2, B = 3;

  static void put(const QString &table, const Parameters &values) {
    Record row(table);
    row.start();
    for (const auto &[column, value] : values) row.set(column, value);
    committed([&](Transaction &t) { row.apply(t); });
  }
  static qint64 user() { return connection->integer("select min(HON_CODE) from HON_YUKOU"); }
  static void rent(Yen amount, const Parameters &more = {}) {
    put("DEN_SUB", Parameters{{"HON_CODE", user()}, {"SYAINCODE", A}, {"KENMEI_F", Business::Rental},
                       {"KANRIXYOU_F", Progress::Completed}, {"KANRIXYOU_DAY", QDate(2026, 3, 1)},
                       {"M_KINGAKU", amount}, {"M_RIEKI", amount / 2}} +
                       more);
  }
  static void sell(Business::Code kind, QDate day, Yen amount) {
    put("RENTARU_URIAGE", {{"HON_CODE", user()}, {"SYAIN_CODE", A}, {"KENMEI_F", kind}, {"FIRSTDAY", day},
                              {"M_URIAGE", amount}, {"M_RIEKI", amount / 2}});
  }
  // A corrected record that is not booked yet. It has been corrected again since the difference was noted.
  static void correct(QDate day, Yen amount, Value counts = Mark::On) {
    qint64 record = 900100;
    if (counts.index()) {
      put("SERVICE_MASTER", {{"HON_CODE", user()}, {"SYAIN_CODE", A}, {"FIRST_DAY", day}});
      record = connection->integer("select max(NO_ID) from SERVICE_MASTER");
    }
    put("RENTARU_SAGAKU", {{"DEN_NO", record}, {"CODE", user()}, {"SYAIN_CODE", A}, {"NYURIXYOKU_DAY", day},
                              {"URIAGE_F", counts}, {"HENKOUGO_URIAGE", 1}, {"HENKOUGO_RIEKI", 1}});
    put("SERVICE_TEIKYOU", {{"D_N", record}, {"M_SEIKYU", amount}, {"M_SIIREGAKU", amount / 2}});
  }
  static void order(qint64 number, qint64 staff, QDate due, Yen amount) {
    put("DEN_MAIN",
        {{"DEN_NO", number}, {"SYAINCODE", staff}, {"KENMEI_F", Business::Sale},
            {"MITUMORI_F", Stage::Ordered}, {"KANRIXYOU_F", Progress::Open}, {"KANRIXYOU_DAY", due},
            {"GM_URIAGEGOUKEI", amount}, {"GM_SOURIEKIGAKU", amount / 2}});
  }

  void SetUp() override {
    for (auto *table : {"DEN_SUB", "DEN_MAIN", "SERVICE_MASTER", "HON_GETUMATU", "RENTARU_URIAGE",
             "RENTARU_SAGAKU", "MOKUHIXYOU_SYAIN"})
      change(QString("delete from ") + table);
    rent(480000);
    rent(20000, {{"STOP_F", Suspension::Suspended}, {"NYUIN_DAY", QDate(2026, 5, 20)}});
    rent(7000, {{"RENTARU_SYURIXYOU_DAY", QDate(2026, 5, 31)}});
    correct({2026, 6, 3}, 6000);
    correct({2026, 6, 3}, 900, {});
    correct({2026, 5, 31}, 3000);
    sell(Business::Rental, {2026, 3, 1}, 460000);
    sell(Business::Rental, {2026, 4, 1}, 470000);
    sell(Business::Rental, {2026, 5, 1}, 480000);
    sell(Business::Sale, {2026, 6, 10}, 120000);
    sell(Business::WriteOff, {2026, 6, 12}, -4000);
    order(900001, A, {2026, 6, 28}, 98000);
    order(900002, A, {2026, 7, 5}, 300000);
    order(900003, B, {2026, 6, 20}, 50000);
    put("MOKUHIXYOU_SYAIN", {{"SYAIN_CODE", A}, {"FIRSTDAY", QDate(2026, 6, 1)}, {"RENTARU_URIAGE", 500000},
                                {"YOUHIN_URIAGE", 300000}, {"GOUKEI_URIAGE", 800000}});
  }
};
