#include "claims/monthly/runs.h"

#include <QScopedValueRollback>
#include <future>

#include "activity/schedule.h"
#include "app/settings.h"
#include "claims/monthly/doors.h"
#include "claims/monthly/records.h"
#include "customers/codes.h"
#include "customers/service.h"
#include "tests/claims/as_read.h"
#include "tests/claims/firm.h"
#include "tests/operator/whole_year.h"

namespace claimTests {
TEST_F(Claim, twoMonthsComeOutToTheYen) {
  confirm(may);
  build(may);
  EXPECT_EQ(rows(claims + "where NAME = 'A'"), "6 A 5 - 1250 11250 0 1\n");
  for (const auto &[user, amount] : {std::pair{A, 1250}, {B, 1077}, {D, 2000}, {E, 450}})
    pay({2026, 6, 20}, user, amount);
  EXPECT_EQ(
      rows("select NAME, SIHARAI_F, SYUKIN_DAY1, M_NYUKINGOUKEI, NYUKIN_F from RIYOU_SEIKYUWORK order by 1"),
      "A 1 06/20 1250 2\nB 2 06/30 1077 2\nD 1 - 2000 1\nE 2 07/05 450 2\n");
  confirm(june);
  run("update SERVICEDAY set SINSA_TUKI = 7, KOKUHO_SINSA_F = 2");  // June's claims are reviewed
  reclaim({2026, 7, 4}, A, may, Period::Half);
  build(june);

  EXPECT_EQ(rows("select SIMEDAY, M_DAY, MM_TUKI, SINSA_TUKI, SEIKYU_M_TUKI, KOKUHO_SINSA_F from SERVICEDAY"),
      "06/30 07/31 7 7 8 1\n");
  EXPECT_EQ(rows("select NAME, U.TUKI, U.AKA_KURO_F, FIRSTDAY, G.TANI, M_URIAGE, M_ZEIGOUKEI,"
                 " M_SEIKYU, U.KOKUHO_SEIKYU, U.KOUHI_SEIKYU, RIYOUSA_SEIKYU from RENTARU_URIAGE U"
                 " left join TEIKYOU_GOUKEI G on D_N = DEN_NO order by FIRSTDAY, NAME, DEN_NO"),
      "A 5 1 05/01 1250 12500 0 12500 11250 0 1250\n"
      "B 5 1 05/01 450 4525 152 4677 3600 0 1077\n"
      "C 5 1 05/01 650 6505 0 6505 5854 650 0\n"
      "D 5 1 05/01 0 3000 300 3300 0 0 3300\n"
      "E 5 1 05/01 450 4500 0 4500 4050 0 450\n"
      "A 6 1 06/01 1250 12500 0 12500 11250 0 1250\n"
      "B 6 1 06/01 900 9050 305 9355 7200 0 2155\n"
      "C 6 1 06/01 650 6505 0 6505 5854 650 0\n"
      "D 6 1 06/01 0 3000 300 3300 0 0 3300\n"
      "A 5 3 06/30 -1250 -12500 0 -12500 -11250 0 -1250\n"
      "A 5 2 06/30 1225 12250 0 12250 11025 0 1225\n");
  EXPECT_EQ(
      rows("select NO_ID, URIAGE, ZEI, SEIKYU, RIEKI, KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOU_SEIKYU, SOTO_URIAGE"
           " from SERVICE_MASTER where AKA_KURO_F = 1 order by 1"),
      rows("select DEN_NO, M_URIAGE, M_ZEIGOUKEI, M_SEIKYU, M_RIEKI, KOKUHO_SEIKYU, KOUHI_SEIKYU,"
           " RIYOUSA_SEIKYU, SOTO_URIAGE from RENTARU_URIAGE where AKA_KURO_F = 1 order by 1"));
  EXPECT_EQ(rows(claims + "order by 1, 2, 3"),
      "6 B 5 - 450 3600 0 1\n6 C 5 - 650 5854 650 1\n6 D 5 - 0 0 0 5\n6 E 5 - 450 4050 0 1\n"
      "7 A 5 再請求 1225 11025 0 1\n7 A 6 - 1250 11250 0 1\n7 B 6 - 900 7200 0 1\n7 C 6 - 650 5854 650 1\n"
      "7 D 6 - 0 0 0 5\n");
  EXPECT_EQ(
      rows("select FIRST_DAY, J_DAY, KN_TUKI, SYUKIN_DAY, KOKUKOUHI_ZAN from SEIKYU_DATA where SAISEI > ''"),
      "05/01 07/01 8 08/25 11025\n");
  const QString billed =
      "6 A 0 1250 0 1250\n6 B 0 1077 0 1077\n6 D 0 3300 0 3300\n6 E 0 450 0 450\n"
      "7 A 1250 1225 1250 1225\n7 B 1077 2155 1077 2155\n7 D 3300 3300 2000 4600\n7 E 450 0 450 0\n";
  EXPECT_EQ(rows(bills + "order by 1, 2"), billed);
  EXPECT_EQ(rows("select extract(month from FIRST_DAY) + 1, NAME, ZEN_ZAN, URIAGE_GOUKEI, NYUKIN_GOUKEI, ZAN"
                 " from URIKAKE_MASTER where HON_CODE > 1 order by 1, 2"),
      billed);
  EXPECT_EQ(rows("select FIRST_DAY, ZEN_ZAN, KOKU_URIAGE, KOU_URIAGE, NYUKIN_GOUKEI, ZAN from URIKAKE_MASTER"
                 " where HON_CODE = 1 order by 1"),
      "05/01 0 24754 650 0 25404\n06/01 25404 24079 650 0 50133\n");
  EXPECT_EQ(rows("select NAME, TUKI, NYUKIN_YOTEI_GAKU, TOU_SEIKYU from KOKU_SYUKINYOTEI where KOKUHO_F = 2"
                 " order by 1"),
      "A 7 1225 1250\nB 7 2155 2155\nD 7 4600 3300\nE 7 0 0\n");
  // B's first month was bought with the delivery. Halves of a yen go to the even neighbour.
  EXPECT_EQ(rows("select TUKI, NAME, sum(M_ZEINUKI_SIIRE2), sum(M_ZEIGAKU2) from KAIGAKE_URIAGE_MASTER"
                 " group by 1, 2"),
      "5 A 400 0\n5 C 200 0\n5 D 1035 104\n5 E 100 0\n6 A 400 0\n6 B 1225 102\n6 C 200 0\n6 D 1035 104\n");

  pay({2026, 7, 27}, B, 14154, "KENMEI_F, KOKUHO_F, KOUHI_NYUKIN", "1, 2, 650");
  run("execute procedure URIKAKENYUKIN(date '2026-07-01', date '2026-07-31', null)");
  EXPECT_EQ(rows("select ZAN, KOUHI_ZAN from URIKAKE_TUKI where HON_CODE = 1"), "35979 650\n");
  EXPECT_EQ(rows("select sum(KOKUKOUHI_ZAN) from SEIKYU_DATA where M_TUKI = 7"), "35979\n");
}

// The monitor shows June before May is confirmed.
TEST_F(Claim, halfAMonthOrNoneHoldsForOneMonth) {
  const Parameters half{{"RENTARU_KIKAN_F", Period::Half}}, none{{"RENTARU_KIKAN_F", Period::NoCharge}};
  run("update HON_MASTER set HOKEN_RITU = 0 where HON_CODE = :A", {{"A", A}});  // the usual share holds
  rent(A, 65, 655, none + Parameters{{"M_SURIXYOU", 3}});
  for (const Yen price : {645, 655})
    rent(C, 65, price, half + Parameters{{"SEIKATUHOGO_F", Assistance::BesideInsurance}});
  rent(C, 65, 645, none + Parameters{{"SEIKATUHOGO_F", Assistance::Alone}, {"ZEI_F", TaxClass::Added}});
  rent(D, 330, 3305, half + Parameters{{"HIYOU_F", CostClass::SelfPay}, {"ZEI_F", TaxClass::Included}});
  const QString inJune = "select * from RENTARU_JISSEKI('2026-06-01', '2026-06-30') order by SUBNO_ID";
  const QString expected = rows(inJune);
  confirm(may);
  EXPECT_EQ(rows(inJune), expected);
}

TEST_F(Claim, takesEachLineAsItStandsAndMovesItOn) {
  run("delete from DEN_SUB");
  const auto day = [](int month, int d) { return QDate(2026, month, d); };
  const Parameters resumed{{"STOP_F", Suspension::Resumed}, {"NYUIN_DAY", day(4, 20)}};
  rent(A, 1, 100, {{"STOP_F", Suspension::Suspended}, {"NYUIN_DAY", day(4, 30)}});
  rent(A, 2, 100, resumed + Parameters{{"TAIIN_DAY", day(6, 1)}});
  rent(A, 3, 100, resumed + Parameters{{"TAIIN_DAY", day(5, 31)}});
  rent(A, 4, 100,
      {{"STOP_F", Suspension::Suspended}, {"NYUIN_DAY", day(5, 1)}, {"END_F", LineEnd::Ended},
          {"RENTARU_SYURIXYOU_DAY", day(5, 9)}, {"RENTARU_KIKAN_F", Period::Half}});
  rent(A, 5, 100, {{"RENTARU_KAISIDAY", day(5, 21)}, {"HIWARI_F", Proration::ByDay}, {"RENTARU_NISUU", 11}});
  rent(A, 6, 100, {{"RENTARU_KAISIDAY", day(6, 1)}});
  rent(A, 7, 100, {{"SEIKATUHOGO_F", Assistance::BesideInsurance}});
  run("update DEN_SUB set RENTARU_KIKAN_F = 3 where STANI = 3");
  run("update HON_MASTER set TENKEN_YOTEIDAY = date '2026-06-30'");
  const QString inBothMonths = "RENTARU_JISSEKI('2026-05-01', '2026-06-30'%1) J order by SUBNO_ID, FIRST_DAY";
  EXPECT_EQ(rows("select J.* from HON_MASTER H cross join " + inBothMonths.arg(", null, H.HON_CODE")),
      rows("select J.* from " + inBothMonths.arg("")));
  confirm(may);
  EXPECT_EQ(rows("select STANI, KEIZOKUKUBUN, DAY2, HIYOU, M_SEIKYU from SERVICE_TEIKYOU order by 1"),
      "3 再開 05/31から 介護保険 0\n4 終了 05/09まで 介護保険 50\n5 開始 05/21から 介護保険 100\n"
      "7 継続 04/01から 国保公費 100\n");
  EXPECT_EQ(rows("select STANI, RENTARU_KIKAN_F, RENTARU_NISUU from DEN_SUB where STANI > 1 order by 1"),
      "2 1 30\n3 1 30\n4 2 -\n5 1 11\n6 1 -\n7 1 30\n");
  EXPECT_EQ(rows("select I.NAME, I.YOTEI_DAY, S.YOTEI, H.TENKEN_YOTEIDAY, N.CODE - I.TENKEN_NO"
                 " from RENTARU_TENKEN I join NIXTUPOU_YOTEI S on S.TENKEN_NO = I.TENKEN_NO"
                 " join HON_MASTER H on H.HON_CODE = I.HON_CODE cross join TENKEN_NO N"),
      "A 06/30 6ヶ月点検 12/30 1\n");
  const auto inspections = [] { return connection->rows(neededItems("TENKEN_NO > 0"), neededCodes).size(); };
  run("update DEN_SUB set RENTARU_SYURIXYOU_DAY = date '2026-07-10'");
  EXPECT_EQ(inspections(), 1);
  run("update NIXTUPOU_YOTEI set YOTEI_DAY = date '2026-07-20'");
  EXPECT_EQ(inspections(), 0) << "put off until all had ended";
}

TEST_F(Claim, plansNoInspectionOfWhatHasGone) {
  run("delete from DEN_SUB");
  rent(A, 1, 100, {{"END_F", LineEnd::Ended}, {"RENTARU_SYURIXYOU_DAY", QDate(2026, 6, 15)}});
  run("update HON_MASTER set TENKEN_YOTEIDAY = date '2026-06-20'");
  confirm(may);
  EXPECT_EQ(rows("select count(*) from RENTARU_TENKEN"), "0\n");
}

TEST_F(Claim, aNewCareLevelBringsItsServiceToEachMonthFromItsFirstDayOn) {
  run("delete from DEN_SUB");
  insureAll();
  for (const QString code : {"171003", "171099"})  // prevention has no such goods
    rent(A, 100, 1000,
        {{"SERVISE_CODE", code}, {"YOBOU_F", ServiceKind::Care}, {"MITUMORI_F", Stage::Ordered}});
  const auto enter = [](QDate today, ServiceKind::Code kind) {  // a level from that day on
    on(today, [=](Transaction &t) {
      t.run("update HON_MASTER set YOBOU_F = :KIND, KAIGONINTEI_DAY1 = :TODAY where HON_CODE = :USER",
          {{"KIND", kind}, {"USER", A}});
      followServicesOf(t, A);
    });
  };
  const QString lines = "select SERVISE_CODE, YOBOU_F from DEN_SUB order by 1";
  enter({2026, 6, 2}, ServiceKind::Prevention);
  EXPECT_EQ(rows(lines), "171003 1\n171099 1\n");
  confirm(may);
  EXPECT_EQ(rows("select SERVISE_CODE, SYURUI from SERVICE_TEIKYOU order by 1"), "171003 17\n171099 17\n");
  EXPECT_EQ(rows(lines), "171099 1\n671003 2\n");
  enter({2026, 6, 10}, ServiceKind::Care);
  EXPECT_EQ(rows(lines), "171003 1\n171099 1\n");

  RecordCorrection c(Correcting::LastMonth, recordOf(A, may));
  c.record.set("NINTEI_F", "13");
  EXPECT_EQ(c.lines[0].text("SERVISE_CODE") + c.lines[0].text("SERVICE_NAME"), "671003予防特殊寝台貸与");
}

TEST_F(Claim, aHoldIsSoldAndBilledButNotClaimedAndAnEvenCorrectionStaysOffTheInvoice) {
  confirm(may);
  run("update SERVICE_MASTER set M_NEN = 0, M_TUKI = 0, AKA_KURO_F = 5, HORIXYU_F = 2 where HON_CODE = :E",
      {{"E", E}});
  build(may);
  EXPECT_EQ(rows("select M_TUKI, J_DAY, KN_TUKI, SYUKIN_DAY, KOKUHO_ZAN from SEIKYU_DATA where NAME = 'E'"),
      "0 - - - 4050\n");
  EXPECT_EQ(rows(bills + "where NAME = 'E'"), "6 E 0 450 0 450\n");
  pay({2026, 6, 20}, A, 11250, "KOKUHO_F, NEN, TUKI, KOKUHO_NYUKIN", "2, 2026, 5, 11250");
  reclaim({2026, 6, 25}, A, may, Period::Full);
  confirm(june);
  build(june);
  EXPECT_EQ(rows("select AKA_KURO_F, TUKI, RIYOU_SEIKYU_DAY from SERVICE_TEIKYOU"
                 " where NAME = 'A' and abs(STANI) = 50 order by NO_ID"),
      "1 5 05/31\n3 5 -\n2 5 -\n1 6 06/30\n");
  EXPECT_EQ(rows("select M_TUKI, KOKU_NYUKIN, KOKUKOUHI_ZAN, NYUKIN_F from SEIKYU_DATA"
                 " where NAME = 'A' and TUKI = 5"),
      "7 11250 0 2\n");
  EXPECT_EQ(rows("select count(*) from RENTARU_URIAGE where NAME = 'E'"), "1\n");
}

TEST_F(Claim, receivablesTakeOpeningBalancesWriteOffsAndCards) {
  run("insert into SYOKI_ZANDAKA (HON_CODE, YOUHIN_JIXYUTAKU_ZAN, RIYOU_ZAN, KOKUHO_ZAN, KOUHI_ZAN)"
      " values (11, 700, 300, 9000, 40)");
  run("insert into RENTARU_URIAGE (HON_CODE, KENMEI_F, FIRSTDAY, M_SEIKYU, SON_SEIKYU)"
      " values (11, 10, date '2026-05-31', -100, -100)");
  run("insert into RENTARU_URIAGE (HON_CODE, KENMEI_F, FIRSTDAY, M_SEIKYU)"
      " values (11, 2, date '2026-05-12', 5000)");
  pay({2026, 5, 12}, A, 5000, "KENMEI_F, CRE_F", "2, 1");
  pay({2026, 5, 30}, A, 2000, "KENMEI_F, CRE_F", "2, 3");
  pay({2026, 5, 30}, A, 999, "KENMEI_F, KOKUHO_F, AKAKURO_F", "1, 2, 9");
  confirm(may);
  // No booking of it
  run("update RENTARU_URIAGE set DEN_NO = (select NO_ID from SERVICE_MASTER where HON_CODE = 11)");
  build(may);
  EXPECT_EQ(rows(bills + "where NAME = 'A'"), "6 A 300 1150 0 1450\n");
  EXPECT_EQ(rows("select ZEN_ZAN, URIAGE_GOUKEI, CRE_URIKAKE, NYUKIN_GOUKEI, ZAN, YOU_ZAN, RIYOU_ZAN,"
                 " KOKUHO_ZAN, KOUHI_ZAN from URIKAKE_MASTER where HON_CODE in (1, 11) order by HON_CODE"),
      "9040 25404 0 0 34444 0 0 33754 690\n1000 6150 5000 7000 5150 3700 1450 0 0\n");
  pay({2026, 6, 3}, A, 1450);
  run("execute procedure URIKAKENYUKIN(date '2026-07-01', date '2026-07-31', null)");  // before June is built
  EXPECT_EQ(rows("select ZEN_ZAN from URIKAKE_TUKI where NAME = 'A'"), "3700\n");
}

TEST_F(Claim, partsOfAReceivableThatCancelOutAreCarriedForward) {
  run("delete from DEN_SUB where HON_CODE = 11");
  pay({2026, 5, 12}, A, -500, "KENMEI_F", "2");  // booked on a sale by mistake, and moved to the rental
  pay({2026, 5, 12}, A, 500);
  confirm(may);
  build(may);
  run("execute procedure URIKAKENYUKIN(date '2026-06-01', date '2026-06-30', null)");
  EXPECT_EQ(rows("select URIZAN, YOU_ZAN, RIYOU_ZAN from TMP_ZAN where HON_CODE = 11"), "0 500 -500\n");
}

TEST_F(Claim, aStepOutOfOrderNamesTheOneThatIsDue) {
  const auto confirming = [](Month m) { return [m](Transaction &t) { confirmMonth(t, m); }; };
  const auto building = [](Month m) { return [m](Transaction &t) { buildMonth(t, m); }; };
  EXPECT_EQ(refusal(may.last(), confirming(may)),
      "2026年5月提供分は、まだ確定できません。\n"
      "次の処理は、2026年5月提供分の「レンタル実績確定」です（2026年6月1日から）。");
  EXPECT_TRUE(refusal(july.first(), building(may)).endsWith("5月提供分の「レンタル実績確定」です。"));
  EXPECT_TRUE(refusal(july.first(), confirming(june)).endsWith("5月提供分の「レンタル実績確定」です。"));
  EXPECT_EQ(refusal(july.first(), confirming(may)), "");
  EXPECT_THROW(Cycle::read().requireLastMonthConfirmed(), Refused);  // late: June is due as well
  EXPECT_TRUE(refusal(july.first(), confirming(may)).endsWith("5月提供分の「実績表印刷」です。"));
  EXPECT_EQ(refusal(july.first(), building(may)), "");
  EXPECT_TRUE(refusal(july.first(), building(may)).endsWith("6月提供分の「レンタル実績確定」です。"));
}

TEST_F(Claim, aRunThatFailsLeavesTheMonthAsItWas) {
  const auto failAtTheEnd = [](int done, int of) {
    if (done == of) throw Refused("停電");
  };
  const QString state =
      "select C.*, (select count(*) from SERVICE_TEIKYOU), (select sum(M_SEIKYU) from DEN_SUB),"
      " (select count(*) from SEIKYU_DATA), (select count(*) from URIKAKE_MASTER) from SERVICEDAY C";
  for (const auto step : {confirmMonth, buildMonth}) {
    const QString before = rows(state);
    EXPECT_EQ(refusal(june.first(), [&](Transaction &t) { step(t, may, failAtTheEnd); }), "停電");
    EXPECT_EQ(rows(state), before);
    on(june.first(), [&](Transaction &t) { step(t, may, unwatched); });
  }
  EXPECT_EQ(rows("select sum(ZAN_GAKU) from RIYOU_SEIKYUWORK"), "6077\n");
}

TEST_F(Claim, ofTwoWhoStartARunOneIsRefused) {
  Connection other({connection->row("select MON$DATABASE_NAME F from MON$DATABASE").text("F")});
  Clock::set(june.first());
  for (const auto step : {confirmMonth, buildMonth}) {
    Transaction first, second(other);
    step(first, may, unwatched);
    auto waiting = std::async(std::launch::async, [&] { step(second, may, unwatched); });
    EXPECT_EQ(waiting.wait_for(std::chrono::milliseconds(200)), std::future_status::timeout);
    first.commit();
    EXPECT_THROW(waiting.get(), Refused);
  }
  EXPECT_EQ(rows("select count(*) from RENTARU_URIAGE"), "5\n");
}

TEST_F(Claim, noticeAndPaymentOpenAgainOnceTheirMonthIsReviewed) {
  const auto reopened = [] {
    on(Clock::today(), reopenSteps);
    return rows("select KOKUHO_SINSA_F, MM_TUKI, SIHARAI_KETU_F, KOKU_NYUKIN_F, CHAN_F from SERVICEDAY");
  };
  run("update SERVICEDAY set M_DAY = date '2026-06-30', SINSA_TUKI = 7, KOKUHO_SINSA_F = 2,"
      " SIHARAI_KETU_F = 2, KOKU_NYUKIN_F = 2, CHAN_F = 1, K_MENYU_DAY = date '2026-07-01'");
  EXPECT_EQ(reopened(), "2 6 2 2 1\n");
  run("insert into SINSA_ZOUGEN_MASTER (M_NEN, M_TUKI, S_KAKUNIN_F) values (2026, 6, 2)");
  EXPECT_EQ(reopened(), "2 6 1 1 2\n");
}

TEST_F(Claim, theOfficeGoesThroughItsMonthFromTheMenu) {
  run("update HON_MASTER set NINTEI_F = null, KAIGONINTEI_DAY2 = null, HOKENNO = null, HIHOKENNNO = null,"
      " GENDO_TANI = 0 where HON_CODE = 11");
  Clock::set(june.first());
  for (const auto stage : {Stage::Made, Stage::Ordered})
    run("update DEN_MAIN set REN_SYOU_KAISI_DAY = date '2026-05-28' where DEN_NO ="
        " (select min(DEN_NO) from DEN_MIKANRYOU where KENMEI_F = 1 and MITUMORI_F = :STAGE)",
        {{"STAGE", stage}});
  run("update SERVICEDAY set KOKU_NYUKIN_TUKI = 5");
  run("insert into SEIKYU_DATA (NO_ID, M_NEN, M_TUKI) values (1, 2026, 4)");  // else no money is due
  operate({press("請求データ作成"), reads("5月提供分の「レンタル実績確定」"), press("OK"),
      press("レンタル実績確定"), reads("2026年5月開始で納品完了していないレンタルが、2件"),
      reads("（作成中）"), press("実績確定"), reads("取り消すことができません"), press("OK"),
      reads("2026年5月提供分　済"), within("事業者別の実績表", reads("5")), press("請求データ作成"),
      reads("この月の分は、「臨時伝票作成」"), reads("作成の前に「国保・公費入金処理」"),
      reads("認定なし 認定切 保険者なし 被保険者番号なし 計画単位超過"), press("請求データ作成"),
      reads("2026年5月の国保・公費入金が未処理です"), press("OK"), reads("レンタル事務MENU"), closeWindow()});
  show<Trentaru_kmainfrm>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(Cycle::read().closedUntil(), may.last());
}

TEST_F(Claim, aMonthIsConfirmedOnlyOnADayThatTheServerHasToo) {
  const QScopedValueRollback place(settings.database.database, QString("server:firm"));
  QString asked;
  on({2031, 1, 1}, [&](Transaction &t) {
    t.answer = [&](const Question &q) {
      asked = q.text;
      return QList<int>{0};
    };
    confirmMonth(t, may);
  });
  EXPECT_TRUE(asked.startsWith("この端末の日付は2031年1月1日ですが"));
}

TEST_F(Claim, tablesThatWereOnlyLookedAtAreStillToBePrinted) {
  confirm(may);
  operate({press("国保・公費入金処理"),
      reads("当月実績表が、印刷されていません\n（2026年5月提供分の「② 実績表印刷」）"), press("OK"),
      closeWindow()});
  show<Trentaru_kmainfrm>(nullptr);
  ASSERT_TRUE(allDone());
  const auto printed = [](const char *yet) {
    return check([=] { EXPECT_EQ(rows("select TEIKIXYOU_IN_F from SERVICEDAY"), yet); });
  };
  const QList<Step> look{press("提供表印刷"), reads("提供分"), closeWindow()};
  dmdata.dmNEN = may.year;
  dmdata.dmTUKI = may.month;
  operate(look + QList{press("キャンセル"), printed("1\n")} + look +
          QList{press("発行済みにする"), printed("2\n")} + look + QList{closeWindow()});
  show<Tservicefrm_kZEN>(nullptr);
  EXPECT_TRUE(allDone());
}

static QString deficiency(User user) {
  return recordList("", "M.HON_CODE = :USER and M.TUKI = 5", {{"USER", user}}).made()[0].text("FUBI");
}

TEST_F(Claim, aDiscountAboveTheShareIsNamedBeforeItStopsTheBuild) {
  rent(A, 0, -2000, {{"NEBIKI_F", LineKind::Discount}, {"HIYOU_F", CostClass::SelfPay}});
  for (const Row &user : runningMonth({}, may).made())
    EXPECT_EQ(user.text("FUBI").contains("値引超過"), user.integer("HON_CODE") == A);
  confirm(may);
  EXPECT_TRUE(deficiency(A).contains("値引超過"));
  operate({press("請求データ作成"), reads("請求額がマイナスか"), press("OK"), press("閉じる")});
  show<Tkokuhofrm>(nullptr);
  EXPECT_TRUE(allDone()) << "before it asks whether all is claimed as it is";
}

TEST_F(Claim, whatDoesNotFitIsNamedAndAClaimAboveItsBillIsNotBuilt) {
  insureAll();
  rent(A, 100, 1000, {{"YOBOU_F", ServiceKind::Care}});
  confirm(may);
  EXPECT_EQ(deficiency(A), "負担率") << "charged by the share that his card had";
  for (const QString line : {"KOKUHO_SEIKYU = TANI2 * 8", "RIYOUSA_SEIKYU = M_SEIKYU - TANI2 * 8"})
    run("update SERVICE_TEIKYOU set " + line + " where HON_CODE = 11");
  EXPECT_EQ(deficiency(A), "");
  for (const auto &[from, told] : {std::pair("2026-06-01", ""), {"2026-05-31", "認定変更"}}) {
    run("update HON_MASTER set NINTEI_F = '25', KAIGONINTEI_DAY1 = :FROM where HON_CODE = 11",
        {{"FROM", from}});
    EXPECT_EQ(deficiency(A), told) << "the card's new level holds from " << from;
  }
  run("update HON_MASTER set HIHOKENNNO = '77' where HON_CODE = 11");
  run("update SERVICE_MASTER set NINTEI_F = '25' where HON_CODE = 11");
  EXPECT_EQ(deficiency(A), "番号変更") << "the month would be sent with the wrong one";
  run("update SERVICE_MASTER set HIHOKENNNO = '0000000077' where HON_CODE = 11");
  EXPECT_EQ(deficiency(A), "");
  run("update SERVICE_MASTER set KAIGONINTEI_DAY1 = date '2026-06-01', YOBOU_F = 2 where HON_CODE = 11");
  run("insert into SERVICE_MASTER (HON_CODE, NEN, TUKI, MUKOU_F, HOKENNO, HIHOKENNNO)"
      " select HON_CODE, NEN, 4, MUKOU_F, HOKENNO, '1' from SERVICE_MASTER where HON_CODE = 11");
  EXPECT_EQ(deficiency(A), "認定開始前 番号変更 サービス種類") << "April went to the same insurer";
  run("update SERVICE_MASTER set HOKENNO = 'X' where HON_CODE = 11 and TUKI = 4");
  EXPECT_EQ(deficiency(A), "認定開始前 保険者変更 サービス種類");
  run("update SERVICE_MASTER set HIYOU_F = 2, NIN_SINSEI_F = 2 where HON_CODE = 12");
  run("update SERVICE_MASTER set NINTEI_F = '01' where HON_CODE in (12, 15)");
  EXPECT_TRUE(deficiency(E).startsWith("認定なし")) << "an estimate may have said so";
  EXPECT_TRUE(deficiency(B).startsWith("申請中")) << "its certification isn't confirmed";

  run("update SERVICE_TEIKYOU set KOKUHO_SEIKYU = 14000 where HON_CODE = 11 and STANI = 1200");
  const auto building = [](Transaction &t) { buildMonth(t, may); };
  EXPECT_TRUE(refusal({2026, 6, 8}, building).endsWith("11 A　2026年5月提供分"));
  run("update SERVICE_MASTER set HORIXYU_F = 2 where HON_CODE = 11");
  EXPECT_EQ(refusal({2026, 6, 8}, building), "");
}

TEST(Misfits, nobodyIsNamedOnlyAfterTheConfirmation) {
  const WholeYear firm;
  const auto named = [](const List &list) {
    QMap<qint64, QString> all;
    for (const Row &r : list.made())
      if (r.has("FUBI")) all[r.integer("HON_CODE")] = r.text("FUBI");
    return all;
  };
  const QMap<qint64, QString> before = named(runningMonth({}, june));
  for (const char *word : {"日割確認", "サービス種類", "計画単位超過", "申請中"})
    EXPECT_TRUE(before.values().contains(word)) << word;
  confirm(june);
  EXPECT_EQ(named(recordList({}, "M.NEN = :NEN and M.TUKI = :TUKI", monthsOf(june))), before);
  Clock::set(testDay);
}

TEST_F(Claim, aTemporaryVoucherIsRemovedUntilItIsSentAndReversedOnceItWasReturned) {
  const auto deleting = [](User user) {
    return refusal(Clock::today(), [=](Transaction &t) {
      deleteTemporaryVoucher(
          t, t.row("select first 1 * from SERVICE_MASTER where HON_CODE = :USER order by NO_ID",
                 {{"USER", user}}));
    });
  };
  confirm(may);
  run("update SERVICE_MASTER set AKA_KURO_F = 4, SAI_GEN_F = 1 where HON_CODE < 14");
  const Row read = recordAsRead(recordOf(B, may));
  run("update SERVICE_MASTER set REVISION = REVISION + 1 where HON_CODE = 12");
  EXPECT_NE(refusal(Clock::today(), [&](Transaction &t) { deleteTemporaryVoucher(t, read); }), "")
      << "a colleague has put it right";
  EXPECT_NE(deleting(D), "");
  EXPECT_EQ(deleting(B), "");
  build(may);
  run("update SEIKYU_DATA set KOUHI_NYUKIN = 650 where NAME = 'C'");
  EXPECT_TRUE(deleting(C).contains("入金がある"));
  EXPECT_TRUE(deleting(A).contains("伝送されています"));
  run("insert into SINSA_ZOUGEN_NAIYOU (D_N, HON_CODE, NEN, TUKI, HENREI_F, KAKUNIN_F) values (:NO, 11, "
      "2026, 5, 1, 2)",
      {{"NO", recordOf(A, may)}});
  EXPECT_EQ(deleting(A), "");
  EXPECT_NE(deleting(A), "");
  confirm(june);
  build(june);
  EXPECT_EQ(rows("select NAME, AKA_KURO_F, FIRSTDAY, M_SEIKYU from RENTARU_URIAGE"
                 " where TUKI = 5 and NAME < 'C' order by 2"),
      "A 1 05/01 12500\nA 10 06/08 -12500\n");
  EXPECT_EQ(rows(claims + "where NAME = 'A' and TUKI = 5"), "6 A 5 - 0 0 0 5\n");
  EXPECT_EQ(rows(bills + "where NAME = 'A' and M_TUKI = 7"), "7 A 1250 0 0 1250\n");
}
}  // namespace claimTests
