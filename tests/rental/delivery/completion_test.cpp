#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "claims/monthly/runs.h"
#include "claims/reclaims/correction.h"
#include "claims/reclaims/doors.h"
#include "platform/database/month.h"
#include "purchasing/doors.h"
#include "purchasing/inspection/inspection.h"
#include "rental/delivery/completion.h"
#include "rental/delivery/doors.h"
#include "rental/lines/doors.h"
#include "rental/lines/running_rentals.h"
#include "rental/vouchers/doors.h"
#include "rental/vouchers/rental.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/purchase.h"
#include "vouchers/trips.h"

namespace {
const QDate today = testDay;
const Month now(today);

QString typed(QDate day) { return day.toString("yyyyMMdd"); }

// An ordered rental of two goods, the first from stock; it starts today and is the user's first.
class Completion : public testing::Test {
protected:
  Parameters given;

  void SetUp() override {
    take(1045);
    startOn(today);
  }
  void take(qint64 HON_CODE) {
    dmdata.dmDEN_NO = connection->integer(
        "select DEN_NO from DEN_MAIN where HON_CODE = :USER and KANRIXYOU_F = 1", {{"USER", HON_CODE}});
    given = {{"USER", HON_CODE}, {"NO", dmdata.dmDEN_NO}, {"MONTH", now.first()}};
  }
  void startOn(QDate day) {
    const Parameters with = given + Parameters{{"DAY", day}};
    run("update DEN_MAIN set REN_SYOU_KAISI_DAY = :DAY, RENTARU_KAISIDAY = :DAY, RENTARU_NISUU = 1,"
        " NOUHIN_DAY = :DAY where DEN_NO = :NO",
        with);
    run("update HON_MASTER set RENTARU_KAISI_DAY = :DAY where HON_CODE = :USER and RENTARU_KAISI_DAY > :DAY",
        with);
    run("update DEN_SUB set RENTARU_KAISIDAY = :DAY, NOUHIN_DAY = :DAY, H_F = 3 - SUBINDEX where DEN_NO = "
        ":NO",
        with);
    run("update HAISOU_YOTEI set HAISOU_DAY = :DAY, YOTEI_DAY = :DAY where DEN_NO = :NO", with);
    run("update HAXTUTIXYU_T set NYUKA_YO_DAY = :DAY where DEN_NO = :NO", with);
  }

  Rows read(const QString &what) { return connection->rows("select * from " + what, given); }
  Row card() { return read("HON_MASTER where HON_CODE = :USER")[0]; }
  qint64 daysOfMonth() {
    return read("HON_RENTARU_DAY where HON_CODE = :USER and FIRST_DAY = :MONTH")[0].integer("NIXTUSUU");
  }
  qsizetype pickups() {
    return read("HIKIAGE_MATI where DEN_NO = :NO").size() +
           read("HAISOU_YOTEI where DEN_NO = :NO and C_F = 2").size() +
           read("NIXTUPOU_YOTEI where CODE = :USER and YOTEI_COUDOU_CODE = 2").size();
  }
  bool complete(const QList<Step> &steps) {
    operate(steps);
    const bool completed = show<TRENTARU_KANRIXYOU_FRM>(nullptr);
    return allDone() && completed;
  }
};
}  // namespace

TEST_F(Completion, startsTheRentalAndAllThatFollowsFromIt) {
  ASSERT_TRUE(complete({press("納品完了"), reads("見込み情報があります"), press("OK"), key(Qt::Key_Escape),
      press("キャンセル"), key(Qt::Key_Return)}));

  const Row voucher = read("DEN_MAIN where DEN_NO = :NO")[0];
  EXPECT_EQ(voucher.integer("KANRIXYOU_F"), 2);
  const Rows lines = read("DEN_SUB where DEN_NO = :NO order by SUBINDEX");
  ASSERT_EQ(lines.size(), 2);
  for (const Row &line : lines) {
    EXPECT_EQ(line.integer("KANRIXYOU_F"), 2);
    EXPECT_EQ(line.day("KANRIXYOU_DAY"), today);
    EXPECT_EQ(line.day("RENTARU_KAISIDAY"), today);
    EXPECT_EQ(line.integer("SYURUI"), voucher.integer("YOBOU_F") == 1 ? 17 : 67);
  }
  EXPECT_EQ(read("DEN_SUB_KEIYAKU where DEN_NO = :NO and KANRIXYOU_F = 2").size(), 2);
  EXPECT_EQ(read("HAXTUTIXYU_T where DEN_NO = :NO and KANRIXYOU_F = 2").size(), 2);
  EXPECT_EQ(card().integer("REN_F"), 2);
  EXPECT_EQ(daysOfMonth(), today.daysTo(now.last()) + 1);

  const Rows purchases = read("KAIGAKE_URIAGE_MASTER where K_F = 1 and DEN_NO = :NO");
  ASSERT_EQ(purchases.size(), 1) << "nobody bills what came from stock";
  EXPECT_EQ(purchases[0]["SUB_NO"], lines[1]["NO_ID"]);
  EXPECT_EQ(purchases[0]["SIIRESAKI_CODE2"], lines[1]["SIIRESAKI_CODE"]);
  EXPECT_EQ(purchases[0].integer("M_ZEINUKI_SIIRE2"), 1900);
  EXPECT_EQ(purchases[0].integer("M_ZEIKOMI_SIIRE2"), 2090) << "by the line's own 10 %";
  EXPECT_EQ(purchases[0].integer("KAKUNIN_F"), 1);

  const Row inspection = read("RENTARU_TENKEN where HON_CODE = :USER")[0];
  EXPECT_EQ(inspection.day("YOTEI_DAY"), voucher.day("SYOKAI_TENKENBI"));
  const Rows visits = read("NIXTUPOU_YOTEI where DEN_NO = :NO and YOTEI_COUDOU_CODE = 38");
  ASSERT_EQ(visits.size(), 1);
  EXPECT_EQ(visits[0]["TENKEN_NO"], inspection["TENKEN_NO"]);
}

// For its papers
TEST_F(Completion, takenBackLeavesNothingButWhatWasInspected) {
  startOn(today.addDays(3));
  ASSERT_TRUE(complete({press("終了")}));
  EXPECT_EQ(card().integer("REN_F"), Renting::Running);
  const QString number = told("select NO_ID from KAIGAKE_URIAGE_MASTER where K_F = 1 and HON_CODE = 1045");
  const auto inspect = [&](const std::function<void(Inspection &)> &what) {
    Inspection p(purchaseRow(number.toLongLong()));
    what(p);
    committed([&](Transaction &t) {
      saveInspections(t, {{p.result()}});
      restatePurchases(t, 1045);  // as whatever else is completed for him
    });
    return display(purchaseRow(number.toLongLong())["FIRST_DAY"]);
  };
  EXPECT_EQ(
      inspect([](Inspection &p) { p.set("FIRST_DAY", today.addDays(10)); }), display(today.addDays(10)));
  inspect([](Inspection &p) {
    p.set("FIRST_DAY", today);
    p.confirm();
  });

  committed([](Transaction &t) { takeDeliveryBack(t, dmdata.dmDEN_NO); });
  EXPECT_EQ(card().integer("REN_F"), 0) << "he has never rented";
  operate({press("削除確認"), press("削除"), reads("検収NO " + number), press("OK")});
  EXPECT_TRUE(show<Trendenwasakujixyofrm>(nullptr) && allDone());
}

// Nobody was at home, and that is told once the month is confirmed.
TEST_F(Completion, ofAConfirmedMonthSaysWhereItsGoodsAreEnded) {
  ASSERT_TRUE(complete({press("終了")}));
  const auto refusal = [] {
    try {
      committed([](Transaction &t) { takeDeliveryBack(t, dmdata.dmDEN_NO); });
    } catch (const Refused &e) { return QString(e.what()); }
    return QString();
  };
  Clock::set((now + 1).first());
  committed([](Transaction &t) { confirmMonth(t, now); });
  EXPECT_TRUE(refusal().contains("「前月提供内容変更」で、請求無しで終了"));
  committed([](Transaction &t) { buildMonth(t, now); });
  EXPECT_TRUE(refusal().contains("「レンタル内容変更」で、請求無しで終了"));
  Clock::set(today);
}

TEST_F(Completion, forTheWrongPersonEndsWithoutAnythingThatFollowedFromIt) {
  const auto endAll = [this](const QString &answer) {
    const QList<Step> ok{choose("確認"), press("閉じる")};
    const QString end = typed(now.last());  // its inspection would have been before
    operate(QList<Step>{press("全終了"), type("レンタル終了日", end), type("引き上げ日", end),
                type("引上時間", "AM"), openPicker("終了理由"), choose("転居"), press("終了確認"),
                press("請求無し"), pickIn("引上依頼区分", "当社が引上"), press("利用者"), press("閉じる"),
                press("OK")} +
            ok + ok +
            QList<Step>{pickIn("差額発生理由", "レンタル終了（解約）のため"), press("閉じる"),
                reads("利用者宅に届きましたか"), press(answer)});
    dmdata.dmHON_CODE = std::get<qint64>(given[0].value);
    return show<Trentarugensyohinfrm>(nullptr) && allDone();
  };
  ASSERT_TRUE(complete({press("終了")}));
  ASSERT_TRUE(endAll("届いていない（引上なし）"));
  EXPECT_EQ(pickups(), 0);
  EXPECT_EQ(daysOfMonth(), 0);
  EXPECT_EQ(read("KAIGAKE_URIAGE_MASTER where DEN_NO = :NO and M_ZEINUKI_SIIRE2 <> 0").size(), 0);
  EXPECT_EQ(read("NIXTUPOU_YOTEI where CODE = :USER and YOTEI_COUDOU_CODE = 38").size(), 0);

  run("update DEN_SUB set END_F = 0, RENTARU_SYURIXYOU_DAY = null, RENTARU_KIKAN_F = 1 where DEN_NO = :NO",
      given);
  ASSERT_TRUE(endAll("届いた（引上予定に入れる）"));
  EXPECT_EQ(pickups(), 5) << "two goods, their trips and one visit";
}

TEST_F(Completion, forTheWrongPersonIsSeenOnlyAfterItsMonthIsConfirmed) {
  ASSERT_TRUE(complete({press("終了")}));
  Clock::set((now + 1).first().addDays(2));
  committed([](Transaction &t) { confirmMonth(t, now); });
  const qint64 user = std::get<qint64>(given[0].value);
  const QList<Step> ok{
      choose("確認"), pickIn("引上依頼区分", "当社が引上"), press("利用者"), press("閉じる")};
  operate(QList<Step>{press("全終了"), type("レンタル終了日", typed(today)),
              type("引き上げ日", typed(Clock::today())), type("引上時間", "AM"), openPicker("終了理由"),
              choose("転居"), press("終了確認"), press("請求無し"), press("閉じる")} +
          ok + ok +
          QList<Step>{pickIn("差額発生理由", "レンタル終了（解約）のため"), press("終了"),
              reads("利用者宅に届きましたか"), press("届いていない（引上なし）")});
  dmdata.dmDEN_NO = recordOfMonth(user, now);
  EXPECT_TRUE(show<TSAISEIKYUFRM>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(pickups(), 0);
  EXPECT_EQ(read("TEIKYOU_YUKOU where HON_CODE = :USER and M_SEIKYU <> 0").size(), 0);
  EXPECT_EQ(read("KAIGAKE_URIAGE_MASTER where DEN_NO = :NO and M_ZEINUKI_SIIRE2 <> 0").size(), 0);
  EXPECT_EQ(read("NIXTUPOU_YOTEI where CODE = :USER and YOTEI_COUDOU_CODE = 38").size(), 0);
}

TEST_F(Completion, ofGoodsThatCameWithOthersIsInspectedWithThem) {
  run("insert into RENTARU_TENKEN (HON_CODE, KOUDOU_CODE, YOTEI_DAY, KANRIXYOU_F, MUKOU_F)"
      " select HON_CODE, 38, SYOKAI_TENKENBI, 0, 0 from DEN_MAIN where DEN_NO = :NO",
      given);
  EXPECT_TRUE(complete({press("終了")}));
  EXPECT_EQ(read("RENTARU_TENKEN where HON_CODE = :USER").size(), 1);
}

TEST_F(Completion, plansTheHalfYearlyInspectionThatIsDueInItsMonth) {
  run("update HON_MASTER set TENKEN_YOTEIDAY = '2026-06-25' where HON_CODE = :USER", given);
  EXPECT_TRUE(complete({press("終了"), reads("6ヶ月点検を、2026/06/25に予定しました"), press("OK")}));
  EXPECT_EQ(read("NIXTUPOU_YOTEI where CODE = :USER and YOTEI_DAY = '2026-06-25'").size(), 1);
}

TEST_F(Completion, forItsPapersHasTheDayOnWhichItsGoodsAreToCome) {
  run("update DEN_SUB set NOUHIN_DAY = '2026-06-22' where DEN_NO = :NO", given);
  EXPECT_TRUE(complete({press("終了")}));
  EXPECT_EQ(read("DEN_MAIN where DEN_NO = :NO")[0].day("KANRIXYOU_DAY"), QDate(2026, 6, 22));
}

TEST_F(Completion, happensOnceAndWholeOrNotAtAll) {
  const auto colleague = [&](const QString &change) {
    return check([=, this] { run("update " + change, given); });
  };
  EXPECT_FALSE(complete({
      colleague("DEN_MAIN set TEL = '1' where DEN_NO = :NO"),
      type("電話", "2"),
      press("終了"),
      reads("エラーが、発生しました"),
      press("OK"),
      colleague("DEN_MAIN set KANRIXYOU_F = 2 where DEN_NO = :NO"),
      press("終了"),
      reads("納品完了済み"),
      press("OK"),
      closeWindow(),
      press("OK"),
  }));
  EXPECT_TRUE(read("KAIGAKE_URIAGE_MASTER where K_F = 1 and DEN_NO = :NO").isEmpty());
  EXPECT_TRUE(read("RENTARU_TENKEN where HON_CODE = :USER").isEmpty());
  EXPECT_TRUE(read("HON_RENTARU_DAY where HON_CODE = :USER").isEmpty());
}

TEST_F(Completion, waitsUntilEveryLineIsDecided) {
  run("update HAXTUTIXYU_T set H_F = 0"
      " where DEN_NO = :NO and SUB_NO = (select max(NO_ID) from DEN_SUB where DEN_NO = :NO)",
      given);
  EXPECT_THROW(show<TRENTARU_KANRIXYOU_FRM>(nullptr), Refused);
  Voucher v;
  v.open(dmdata.dmDEN_NO);
  Transaction t;
  EXPECT_THROW(completeRental(t, v), Refused);
}

TEST_F(Completion, daysOfWhoHadEndedInTheSameMonthAreAddedUp) {
  take(1040);
  startOn(today);
  run("update DEN_SUB set RENTARU_SYURIXYOU_DAY = dateadd(2 day to :MONTH)"
      " where HON_CODE = :USER and DEN_NO <> :NO",
      given);
  run("insert into HON_RENTARU_DAY (HON_CODE, FIRST_DAY, NIXTUSUU) values (:USER, :MONTH, 2)", given);
  EXPECT_TRUE(complete({type("今回開始日", typed(now.first().addDays(3))), press("終了")}));
  EXPECT_EQ(daysOfMonth(), now.days());
}

TEST_F(Completion, daysOfWhoIsAwayGoOnWithTheDelivery) {
  take(1040);
  startOn(today);
  run("update DEN_SUB set RENTARU_SYURIXYOU_DAY = null where HON_CODE = :USER and DEN_NO <> :NO", given);
  run("insert into HON_KYUSI (HON_CODE, KYUSI_DAY) values (:USER, '2026-05-20')", given);
  run("insert into HON_RENTARU_DAY (HON_CODE, FIRST_DAY, NIXTUSUU) values (:USER, :MONTH, 0)", given);
  EXPECT_TRUE(complete({press("終了")}));
  EXPECT_EQ(daysOfMonth(), 16);
  const RunningRentals r(1040);
  EXPECT_EQ(display(r.daysAfter({Decision::Resume, {2026, 6, 20}})), "16");
  EXPECT_EQ(display(r.daysAfter({Decision::Resume, {2026, 6, 10}})), "20");
  EXPECT_EQ(display(r.daysAfter({Decision::End, {2026, 6, 25}})), "10");
}

TEST_F(Completion, daysOfWhoRentsAlreadyAreTheWholeMonthsEvenIfHisCardForgotIt) {
  take(1040);
  startOn(today);
  run("update HON_MASTER set RENTARU_KAISI_DAY = null where HON_CODE = :USER", given);
  run("update DEN_SUB set RENTARU_SYURIXYOU_DAY = null where HON_CODE = :USER and DEN_NO <> :NO", given);
  EXPECT_TRUE(complete({press("終了")}));
  EXPECT_EQ(daysOfMonth(), now.days());
}

TEST_F(Completion, startsNothingInAMonthThatWasConfirmedMeanwhile) {
  EXPECT_FALSE(complete({check([] { run("update SERVICEDAY set ZEN_KAKU_F = 2, SIME_F = 1", {}); }),
      press("終了"), reads("2026年6月提供分は、確定済みです"), press("OK"), closeWindow()}));
  EXPECT_TRUE(allDone());
  EXPECT_TRUE(read("RENTARU_TYU where DEN_NO = :NO").isEmpty());
}

TEST_F(Completion, takesADayOfTheLastTen) {
  EXPECT_TRUE(complete({type("納品完了日", typed(today.addDays(1))), press("終了"), reads("明日以降"),
      press("OK"), type("納品完了日", typed(today.addDays(-11))), press("終了"), reads("10日前以前"),
      press("OK"), type("納品完了日", typed(today.addDays(-10))), press("終了")}));
}

TEST_F(Completion, aheadOfADeliveryThatWasPutOffShowsItsDayAndAsksForNothing) {
  const QDate day = today.addDays(5);
  committed([&](Transaction &t) {
    QList<qint64> lines;
    for (const Row &line : read("DEN_SUB where DEN_NO = :NO")) lines << line.integer("NO_ID");
    moveTrips(t, given[1].value, lines, day);
  });
  EXPECT_TRUE(complete({reads("予定日 " + display(day)), press("終了")}));
  EXPECT_EQ(read("DEN_MAIN where DEN_NO = :NO")[0].day("KANRIXYOU_DAY"), day);
}

TEST_F(Completion, asksAgainWhereTheCardHasChanged) {
  run("update HON_MASTER set HIYOU_F = 3, HOKEN_RITU = 0, GENDO_TANI = 0 where HON_CODE = :USER", given);
  const Row first = read("DEN_SUB where DEN_NO = :NO order by SUBINDEX")[0];
  ASSERT_GT(first.integer("KOKUHO_SEIKYU"), 0);
  EXPECT_TRUE(complete({reads("費用負担の変更"), press("OK"), press("終了"),
      reads("個別OK確認が、されていない"), press("OK"), choose("確認"), reads("自己負担"), press("閉じる"),
      reads("OK"), choose("確認"), press("閉じる"), press("終了")}));
  for (const Row &l : read("DEN_SUB where DEN_NO = :NO")) {
    EXPECT_EQ(l.integer("KOKUHO_SEIKYU"), 0);
    EXPECT_EQ(l["RIYOUSA_SEIKYU"], l["M_SEIKYU"]);
  }
}

TEST_F(Completion, aLineThatTheUserPaysHimselfStaysSo) {
  run("update DEN_SUB set HIYOU_F = 3, TANI2 = 0, KOKUHO_SEIKYU = 0, RIYOUSA_SEIKYU = M_SEIKYU"
      " where DEN_NO = :NO and SUBINDEX = 1",
      given);
  EXPECT_TRUE(complete({press("終了")}));
  const Rows lines = read("DEN_SUB where DEN_NO = :NO order by SUBINDEX");
  EXPECT_EQ(lines[0].integer("KOKUHO_SEIKYU"), 0);
  EXPECT_GT(lines[1].integer("KOKUHO_SEIKYU"), 0);
}

TEST_F(Completion, linesStartWithTheVoucherUnlessConfirmedOtherwise) {
  const QDate planned = now.first().addDays(-3), start = now.first().addDays(1), other = start.addDays(1);
  startOn(planned);
  EXPECT_TRUE(complete({choose("開始日"), type("レンタル開始日", typed(other)), press("閉じる"),
      type("今回開始日", typed(start)), choose("開始日"), press("閉じる"), press("終了"),
      reads("予定日に届きましたか"), press("OK")}));
  const Rows lines = read("DEN_SUB where DEN_NO = :NO order by SUBINDEX");
  EXPECT_EQ(lines[0].day("RENTARU_KAISIDAY"), other);
  EXPECT_EQ(lines[0].integer("RENTARU_NISUU"), now.days() - 2);
  EXPECT_EQ(lines[1].day("RENTARU_KAISIDAY"), start);
  EXPECT_EQ(lines[1].integer("RENTARU_NISUU"), now.days() - 1);
  EXPECT_EQ(card().day("RENTARU_KAISI_DAY"), start) << "the first rental starts with it";
  EXPECT_EQ(daysOfMonth(), now.days() - 1);
}

TEST_F(Completion, ofHalfAMonthThatMovedIntoTheNextIsChargedAsChosenAnew) {
  run("update DEN_MAIN set RENTARU_KAISI_F = 2, RENTARU_KIKAN = '半月' where DEN_NO = :NO", given);
  run("update DEN_SUB set RENTARU_KIKAN_F = 2, RENTARU_KIKAN = '半月', ZEI_F = 3, M_TANKA = 6500,"
      " STANI = 650, M_KINGAKU = 3250, TANI2 = 325 where DEN_NO = :NO and SUBINDEX = 1",
      given);
  Transaction t;
  const auto lines = t.rows("select NO_ID from DEN_SUB where DEN_NO = :NO", given);
  moveTrips(t, given[1].value, {lines[0].integer("NO_ID"), lines[1].integer("NO_ID")}, {2026, 7, 1});
  t.commit();
  Clock::set({2026, 7, 1});
  const QList<Step> ok{choose("確認"), press("閉じる")};
  EXPECT_TRUE(complete(QList{choose("開始日"), reads("先にレンタル期間を入力してください"), press("OK"),
                           pickIn("レンタル期間", "全月"), reads("個別にOK確認"), press("OK")} +
                       ok + ok + QList{press("終了")}));
  Clock::set(today);
  EXPECT_EQ(read("DEN_SUB where DEN_NO = :NO order by SUBINDEX")[0].integer("M_KINGAKU"), 6500);
}

TEST_F(Completion, whoHadEndedRentsAgain) {
  run("update HON_MASTER set REN_F = 1, RENTARU_KAISI_DAY = null, RENTARU_END_DAY = :MONTH"
      " where HON_CODE = :USER",
      given);
  const auto colleague = [&] {
    run("update HON_MASTER set KEITAITEL = '090' where HON_CODE = :USER", given);
  };
  EXPECT_TRUE(complete({check(colleague), press("終了")}));
  EXPECT_EQ(card().integer("REN_F"), 2);
  EXPECT_FALSE(card().has("RENTARU_END_DAY"));
  EXPECT_EQ(card().day("RENTARU_KAISI_DAY"), today);
  EXPECT_EQ(card().text("KEITAITEL"), "090") << "what changed elsewhere stays";
}

TEST_F(Completion, daysOfWhoRentsAlreadyStay) {
  take(1040);
  const QDate first = card().day("RENTARU_KAISI_DAY");
  startOn(today);
  run("insert into HON_RENTARU_DAY (HON_CODE, FIRST_DAY, NIXTUSUU, TE_NISUU) values (:USER, :MONTH, 1, -29)",
      given);
  EXPECT_TRUE(complete({type("今回開始日", typed(today)), press("終了")}));
  EXPECT_EQ(daysOfMonth(), 1);
  EXPECT_EQ(card().day("RENTARU_KAISI_DAY"), first);
}

TEST_F(Completion, whoRentedBeforeTheFirmsBooksKeepsHisFirstDay) {
  const QDate first(2025, 4, 10);
  run("update HON_MASTER set RENTARU_KAISI_DAY = :FIRST where HON_CODE = :USER",
      given + Parameters{{"FIRST", first}});
  EXPECT_TRUE(complete({press("終了")}));
  EXPECT_EQ(card().day("RENTARU_KAISI_DAY"), first);
}

TEST_F(Completion, anExchangeOfGoodsGoesOnRenting) {
  take(1040);
  const QDate first = card().day("RENTARU_KAISI_DAY"), start = now.first().addDays(24);
  startOn(today);
  run("update DEN_SUB set RENTARU_SYURIXYOU_DAY = :EVE where HON_CODE = :USER and DEN_NO <> :NO",
      given + Parameters{{"EVE", start.addDays(-1)}});
  EXPECT_TRUE(complete({type("今回開始日", typed(start.addDays(2))), key(Qt::Key_Return),
      reads("半月になります"), press("OK"), type("今回開始日", typed(start)), press("終了")}));
  EXPECT_EQ(card().day("RENTARU_KAISI_DAY"), first);
  EXPECT_EQ(daysOfMonth(), now.days());
}

TEST_F(Completion, everyLineStartsThisMonthAndTheUserWithTheEarliest) {
  const QDate next = now.last().addDays(1), early = now.first().addDays(8);
  const auto lineOn = [](QDate day) {
    return QList<Step>{choose("OK"), type("レンタル開始日", typed(day)), press("閉じる")};
  };
  const QList<Step> refused{press("終了"), reads("翌月に入ってから"), press("OK")};
  const QString goods = read("DEN_SUB where DEN_NO = :NO order by SUBINDEX")[0].text("HINMEI");
  EXPECT_TRUE(complete(QList<Step>{type("今回開始日", typed(next))} + refused +
                       QList<Step>{type("今回開始日", typed(today)), choose(goods), press("閉じる")} +
                       lineOn(next) + refused + lineOn(early) + QList<Step>{press("終了")}));
  EXPECT_EQ(card().day("RENTARU_KAISI_DAY"), early);
  EXPECT_EQ(daysOfMonth(), now.days() - 8);
}

TEST_F(Completion, followsACardThatChangesWhileItIsOpen) {
  const auto colleague = [&] {
    run("update HON_MASTER set NINTEI_F = '12', YOBOU_F = 2, HOKEN_RITU = 70 where HON_CODE = :USER", given);
  };
  EXPECT_TRUE(complete({check(colleague), press("終了"), reads("費用負担の変更"), press("OK"),
      reads("個別OK確認が、されていない"), press("OK"), choose("確認"), press("閉じる"), reads("OK"),
      choose("確認"), press("閉じる"), press("終了")}));
  EXPECT_EQ(read("DEN_SUB where DEN_NO = :NO and SYURUI = 67 and KOKUHO_SEIKYU = TANI2 * 7").size(), 2);
  EXPECT_EQ(card().integer("HOKEN_RITU"), 70);
}

TEST_F(Completion, aConfirmedLineKeepsTheDeliveryOfItsOrder) {
  const QString goods = read("DEN_SUB where DEN_NO = :NO order by SUBINDEX")[0].text("HINMEI");
  operate({choose(goods), pickIn("配送区分", "店舗へ入荷"), press("発注なし"), press("終了"),
      reads("発注無し"), press("閉じる"), reads("取り消しを連絡"), press("OK")});
  ASSERT_TRUE(show<Thaxtutixyufrm2>(nullptr));

  // From the shop it is driven to where the voucher goes, or home.
  const Row user = card();
  const auto isDrivenTo = [&](const QString &name, const QString &address) {
    dmdata.dmKIKAN_DAY1 = dmdata.dmKIKAN_DAY2 = today;
    const QString code = display(read("DEN_SUB where DEN_NO = :NO order by SUBINDEX")[0]["SYOHIN_CODE"]);
    operate({press("印刷終了"), reads(QStringList{name, address, code, goods}.join('\n')), press("閉じる")});
    show<Thaisouyofrm2>(nullptr);
    return allDone();
  };
  run("update DEN_MAIN set HAISOU_NAME = '娘', HAISOU_ADRESS = '娘の家' where DEN_NO = :NO", given);
  EXPECT_TRUE(isDrivenTo("娘", "娘の家"));
  run("update DEN_MAIN set HAISOU_F = 3 where DEN_NO = :NO", given);
  EXPECT_TRUE(isDrivenTo(user.text("NAME"), user.text("ADDRESS")));

  EXPECT_TRUE(complete({choose(goods), press("閉じる"), press("終了")}));
  EXPECT_EQ(read("DEN_SUB where DEN_NO = :NO order by SUBINDEX")[0].text("HAISOU_TOUKUBUN"), "店舗へ入荷");
}

TEST_F(Completion, leavesTheCardsOwnValuesAlone) {
  for (const QString own :
      {"SEIKATUHOGO_F = 2, KOUHI_RITU1 = 95", "SEIKATUHOGO_F = 3, HIYOU_F = 3, HOKEN_RITU = 0",
          "SEIKATUHOGO_F = 1, KAIGONINTEI_DAY1 = null, KAIGONINTEI_DAY2 = null"}) {
    SCOPED_TRACE(own.toStdString());
    run("update HON_MASTER set JIXYUKIXYUUSYA_NO = '1', FUTANSYA_NO = '2', " + own +
            " where HON_CODE = :USER",
        given);
    const Row before = card();
    Voucher v;
    for (const auto rule : rentalRules + VoucherRules{assistanceOrSelfPay}) rule(v);
    v.open(dmdata.dmDEN_NO);
    bringUpToDate(v);
    v.header.set("KANRIXYOU_DAY", Clock::today());
    for (int i = 0; i < v.lines.size(); ++i) v.lines.set(i, "kakunin", LineOk::Given);
    Transaction t;
    completeRental(t, v);
    const Row after = t.row("select * from HON_MASTER where HON_CODE = :USER", given);
    for (const char *column : {"HIYOU_F", "SEIKATUHOGO_F", "HOKEN_RITU", "KOUHI_RITU1", "JIXYUKIXYUUSYA_NO",
             "FUTANSYA_NO", "KAIGONINTEI_DAY1", "KAIGONINTEI_DAY2"})
      EXPECT_EQ(after[column], before[column]) << column;
  }
}
