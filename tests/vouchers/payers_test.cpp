// Who pays: for what is rented the card says it, for what is sold its own voucher.
#include <gtest/gtest.h>

#include "claims/monthly/runs.h"
#include "claims/reclaims/doors.h"
#include "customers/doors.h"
#include "customers/handover.h"
#include "customers/user.h"
#include "demo/doors.h"
#include "payments/sales/sale_payment.h"
#include "rental/lines/doors.h"
#include "rental/vouchers/doors.h"
#include "sales/cancellation.h"
#include "sales/doors.h"
#include "sales/sale.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"

namespace {
struct Payers : testing::Test {
  qint64 mother = 1001;

  Payers() {
    dmdata.signIn("手塚 誠一", 1, {});
    isBilledToTheSon();
  }
  void isBilledToTheSon() {
    run("delete from DEN_MAIN where HON_CODE = :USER and KENMEI_F > 1", {{"USER", mother}});
    run("update HON_MASTER set SNAME = '長男', SHON_CODE = 51001, SYUBIN = '1000001', SADDRESS = '東京都1',"
        " STEL = '03-1', SIHARA_F = 1 where HON_CODE = :USER",
        {{"USER", mother}});
  }

  Row card() const { return userCard(mother); }
  QString billed() const { return card().text("SNAME") + " " + card().text("SADDRESS"); }
  static QString billed(qint64 DEN_NO) { return stored("SNAME, SADDRESS", "DEN_MAIN", DEN_NO); }
  Parameters herself() const {
    const Row c = card();
    return {{"SNAME", c["NAME"]}, {"SYUBIN", c["YUBIN"]}, {"SADDRESS", c["ADDRESS"]}, {"STEL", c["TEL"]}};
  }
  void saveWith(const Parameters &changes) const {
    Record card("HON_MASTER");
    card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", mother}});
    put(card, 0, changes);
    committed([&](Transaction &t) { saveCard(t, card); });
  }

  // A toilet over 62,000 yen, or an estimate of it
  qint64 buys(const Parameters &payer, Stage::Code stage = Stage::Ordered) const {
    Voucher v;
    for (const auto rule : newSaleRules) rule(v);
    startSelling(v, Business::Sale);
    v.takeUser(mother);
    put(v.header, 0,
        Parameters{{"NYUKIN", "掛売1回"}, {"SYUKIN_F", Collection::InPerson},
            {"SEIKYU_F", InvoiceWish::Wanted}, {"HOKEN_F", Cover::Uninsured}, {"NOUHIN_DAY", Clock::today()},
            {"KANRIXYOU_DAY", Clock::today()}, {"SYUKIN_DAY", Clock::today()}} +
            payer);
    put(v.lines, v.lines.add(),
        {{"SYOHIN_CODE", 301}, {"KOUMOKU", "腰掛便座"}, {"M_SURIXYOU", 1}, {"M_TANKA", 62000},
            {"ZEI_F", TaxClass::None}, {"HOKEN_TAI_F", Cover::Uninsured}});
    committed([&](Transaction &t) { writeVoucher(t, v, saleWriting, stage); });
    return v.header.integer("DEN_NO");
  }
};
}  // namespace

TEST_F(Payers, ofASaleAreItsOwn) {
  const QString her = card().text("NAME") + "/" + card().text("ADDRESS");
  const qint64 sheets = buys(herself()), toilet = buys({});
  EXPECT_EQ(billed(), "長男 東京都1");
  EXPECT_EQ(billed(sheets), her);
  EXPECT_EQ(billed(toilet), "長男/東京都1");
  dmdata.dmDEN_NO = sheets;
  Voucher again;
  reopenSelling(again);
  EXPECT_EQ(again.header["SNAME"], card()["NAME"]) << "opened again";
}

TEST_F(Payers, whoOrdersFirstIsPutOnACardThatNamesNobody) {
  run("update HON_MASTER set SNAME = null, SADDRESS = null where HON_CODE = :USER", {{"USER", mother}});
  const Parameters neighbour{{"SNAME", "隣人"}, {"SADDRESS", "松本市2"}};
  const qint64 estimate = buys(neighbour, Stage::Made);
  EXPECT_EQ(billed(), " ") << "who has asked for an estimate";
  committed([header = voucherHeader(estimate)](Transaction &t) { deleteSold(t, header); });
  buys(neighbour);
  buys(herself());
  EXPECT_EQ(billed(), "隣人 松本市2");
}

TEST_F(Payers, areFollowedWhereTheyLive) {
  const qint64 hers = buys(herself()), sons = buys({}), elsewhere = buys({{"SADDRESS", "会社"}});
  saveWith({{"ADDRESS", "松本市3"}, {"TEL", "0263-3"}});
  EXPECT_EQ(stored("SADDRESS, STEL", "DEN_MAIN", hers), "松本市3/0263-3");
  EXPECT_EQ(billed(sons), "長男/東京都1");
  EXPECT_EQ(billed(), "長男 東京都1");
  run("update DEN_MAIN set KANRIXYOU_F = 2, NYUKIN_F = 2 where DEN_NO = :NO", {{"NO", sons}});
  saveWith({{"SADDRESS", "大阪市4"}});
  EXPECT_EQ(billed(sons), "長男/大阪市4") << "his payment may still be taken back";
  EXPECT_EQ(billed(elsewhere), "長男/会社");

  dmdata.dmDEN_NO = hers;  // she tells it when the toilet comes
  Voucher v;
  for (const auto rule : completionRules) rule(v);
  reopenSelling(v);
  put(v.header, 0, {{"ADDRESS", "松本市5"}, {"TEL", "0263-5"}, {"KANRIXYOU_DAY", testDay}});
  committed([&](Transaction &t) { writeCard(t, v); });
  EXPECT_EQ(v.header.text("SADDRESS") + v.header.text("STEL"), "松本市50263-5");
  EXPECT_EQ(billed(), "長男 大阪市4");
}

TEST_F(Payers, whoPaysHerselfIsBilledWhereSheHasMovedMeanwhile) {
  Record open("HON_MASTER");  // by a colleague
  const auto load = [&] { open.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", mother}}); };
  const auto save = [&] { committed([&](Transaction &t) { saveCard(t, open); }); };
  load();
  put(open, 0, herself());
  saveWith({{"ADDRESS", "松本市3"}});
  save();
  EXPECT_EQ(billed(), card().text("NAME") + " 松本市3");

  isBilledToTheSon();
  load();
  open.set("ADDRESS", "松本市4");
  saveWith(herself());
  EXPECT_THROW(save(), DatabaseError) << "her bills would go to the home that she leaves";
}

// At every door where the card gets another payer
TEST_F(Payers, whoTakesOverTheRentalsIsAskedAboutTheSales) {
  const QList<Step> asked{
      reads("「長男」に請求する、未納品・未入金の販売・住宅改修の伝票が、1件"), press("「次女」に請求")};
  const auto first = [this](const QString &which) {
    const Row v = connection->row("select first 1 " + which + " order by 1");
    dmdata.dmDEN_NO = v.integer("DEN_NO");
    mother = v.integer("HON_CODE");
  };
  const auto voucher = [&](const char *which) {
    first(QString("DEN_NO, HON_CODE from DEN_MAIN where KENMEI_F = 1 and KANRIXYOU_F = 1 and ") + which);
  };
  const auto onVoucher = [](const char *button) {
    return QList<Step>{type("支払先", "次女"), press(button), reads("「長男」ではなく「次女」に届きます"),
        press("キャンセル"), reads("長男"), type("支払先", "次女"), press(button), press("OK")};
  };
  const auto confirmedJune = [this] {
    mother = 1001;
    Clock::set({2026, 7, 1});
    committed([](Transaction &t) { confirmMonth(t, {2026, 6}); });
    dmdata.dmDEN_NO =
        connection->integer("select max(NO_ID) from SERVICE_MASTER where HON_CODE = 1001 and TUKI = 6");
  };
  const struct {
    const char *door;
    std::function<void()> choose;
    QList<Step> steps;
    bool (*open)(QWidget *);
  } doors[]{
      {"card", [] {}, {tab("支払・請求情報"), type("請求者名", "次女"), press("終了")}, show<Thenkoufrm>},
      {"running rentals", [] {},
          {tab("生活保護・支払"), within("支払先", type("氏名", "次女")), press("閉じる")},
          show<Trentarugensyohinfrm>},
      {"rental", [&] { voucher("MITUMORI_F = 11 and RENTARU_UKETUKEDANKAI = 12"); }, onVoucher("発注・印刷"),
          show<Trenhenf>},
      {"demo", [&] { voucher("MITUMORI_F = 1"); }, onVoucher("デモ発注"), show<Tdemohenkoumaefrm>},
      {"temporary voucher",
          [&] {
            run("update SERVICE_MASTER set KAIGONINTEI_DAY1 = '2026-01-01', KAIGONINTEI_DAY2 = '2026-12-31'"
                " where AKA_KURO_F = 4");
            first("NO_ID DEN_NO, HON_CODE from SERVICE_MASTER where AKA_KURO_F = 4");
          },
          {tab("生活保護・支払"), within("請求先", type("氏名", "次女")), press("終了")},
          show<TSAISEIKYU_TEISEIFRM>},
      {"last month's record", confirmedJune,
          {tab("生活保護・支払"), within("請求先", type("氏名", "次女")), press("終了")},
          show<TSAISEIKYUFRM>},
  };
  for (const auto &d : doors) {
    SCOPED_TRACE(d.door);
    d.choose();
    isBilledToTheSon();
    dmdata.dmHON_CODE = mother;
    const qint64 rental = dmdata.dmDEN_NO, toilet = buys({}), hers = buys(herself());
    run("update DEN_MAIN set KANRIXYOU_F = 2, NYUKIN_F = 1, NOUHIN_INF = 2 where DEN_NO = :NO",
        {{"NO", toilet}});
    dmdata.dmDEN_NO = rental;
    dmdata.dmHON_CODE = mother;
    operate(d.steps + asked);
    EXPECT_TRUE(d.open(nullptr));
    EXPECT_TRUE(allDone());
    EXPECT_EQ(card().text("SNAME"), "次女");
    EXPECT_EQ(stored("SNAME, NOUHIN_INF", "DEN_MAIN", toilet), "次女/1") << "her invoice is due";
    EXPECT_EQ(stored("SNAME", "DEN_MAIN", hers), card().text("NAME"));
  }
}

TEST_F(Payers, whatIsToBePaidBackStaysWithWhoeverHasPaidIt) {
  const qint64 cancelled = buys({});
  run("update DEN_MAIN set KANRIXYOU_F = 2, NYUKIN_F = 1, NYU_ZAN = -62000 where DEN_NO = :NO",
      {{"NO", cancelled}});
  Record card("HON_MASTER");
  card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", mother}});
  card.set("SNAME", "次女");
  committed([&](Transaction &t) { saveCard(t, card); }, {"「次女」に請求"});
  EXPECT_EQ(billed(cancelled), "長男/東京都1");
}

TEST_F(Payers, whatACancelledPaymentOpensAgainIsBilledToWhomThePersonSays) {
  for (const auto &[pressed, payer] :
      {std::pair{"「次女」に請求", "次女/東京都1"}, {"「長男」のまま", "長男/東京都1"}}) {
    isBilledToTheSon();
    const Parameters toilet{{"NO", buys({})}};
    run("update DEN_MAIN set KANRIXYOU_F = 2, NYUKIN_F = 1 where DEN_NO = :NO", toilet);
    run("insert into RENTARU_URIAGE (DEN_NO, KENMEI_F, HON_CODE, M_SEIKYU) values (:NO, 2, 1001, 62000)",
        toilet);
    Payments::Payment p;
    Payments::takeVoucher(p, Payments::unpaidVouchers("DEN_NO = :NO", toilet).at(0));
    Payments::setSaleKind(p, PaidBy::SetOff);
    p.put({{"NYUKIN_DAY2", Clock::today()}, {"NYUKIN_SYAIN", "青柳 恵子"}, {"M_NYUKINGAKU", 62000}});
    committed([&](Transaction &t) { Payments::bookSalePayments(t, {p.row()}); });
    saveWith({{"SNAME", "次女"}});
    committed(
        [&](Transaction &t) {
          Payments::cancelSalePayment(
              t, t.row(R"(select * from "NYUKIN-MASTER" where DEN_NO = :NO)", toilet));
        },
        {pressed});
    EXPECT_EQ(billed(std::get<qint64>(toilet[0].value)), payer);
  }
}

// He has died: his wife is put on his card, which is deleted at once.
TEST_F(Payers, whoeverIsPutOnACardThatIsDeletedIsAskedAboutTheSales) {
  run("delete from DEN_SUB where HON_CODE = :USER", {{"USER", mother}});
  const qint64 toilet = buys({});
  run("update DEN_MAIN set KANRIXYOU_F = 2, NYUKIN_F = 1 where DEN_NO = :NO", {{"NO", toilet}});
  dmdata.dmHON_CODE = mother;
  const auto colleague = [=](Progress::Code state) {
    return check([=] {
      run("update DEN_MAIN set KANRIXYOU_F = :STATE, MITUMORI_F = :ORDERED where DEN_NO = :NO",
          {{"STATE", state}, {"ORDERED", Stage::Ordered}, {"NO", toilet}});
    });
  };
  operate({tab("支払・請求情報"), type("請求者名", " "), press("登録削除"),
      reads("請求先名が、入力されていません"), press("OK"), type("請求者名", "妻"), press("登録削除"),
      colleague(Progress::Open), press("OK"), reads("納品完了されていない伝票"), press("OK"),
      colleague(Progress::Completed), press("登録削除"), press("OK"), press("「妻」に請求")});
  EXPECT_TRUE(show<Thenkoufrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(stored("SNAME", "DEN_MAIN", toilet), "妻");
}

TEST_F(Payers, theSamePayersOtherAddressIsForThisBillOrForAll) {
  for (const auto &[answer, rentals] :
      {std::pair("この伝票だけ", "長男 東京都1"), {"レンタルの請求書も", "長男 会社"}}) {
    dmdata.dmDEN_NO = buys({}, Stage::Made);
    operate({within("請求先・支払", type("住所", "会社")), press("印刷・終了"), reads("「東京都1」です"),
        press(answer)});
    show<Tyohin_henkou_frm>(nullptr);
    EXPECT_TRUE(allDone());
    EXPECT_EQ(billed(), rentals);
    EXPECT_EQ(billed(dmdata.dmDEN_NO), "長男/会社");
  }
}
