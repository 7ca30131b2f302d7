// What demos, sales and renovations take from the shared form, each declared here in the least it needs.
#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "demo/doors.h"
#include "renovation/doors.h"
#include "rental/vouchers/doors.h"
#include "sales/doors.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/areas.h"
#include "vouchers/benefit.h"
#include "vouchers/charge.h"
#include "vouchers/line.h"
#include "vouchers/line_dialog.h"

namespace {
struct Sold {
  qint64 product, quantity, price, cost;
  TaxClass::Code tax;
  Cover::Code cover;
  LineKind::Code kind = LineKind::Goods;
};
const Sold chairs{1, 2, 22000, 13000, TaxClass::Included, Cover::Insured};
const Sold commode{2, 1, 46000, 30000, TaxClass::Added, Cover::Insured};
const Sold pads{3, 3, 1835, 1200, TaxClass::Added, Cover::Uninsured};
const Sold discount{4, 1, -1000, 0, TaxClass::None, Cover::Uninsured, LineKind::Discount};

void leaveInDataModule(const Sold &s) {
  Record line("DEN_SUB");
  line.start();
  for (const auto &[column, value] : Parameters{{"SYOHIN_CODE", s.product}, {"M_SURIXYOU", s.quantity},
           {"M_TANKA", s.price}, {"M_GENKA", s.cost}, {"ZEI_F", s.tax}, {"ZEIRITU", 0.1_dec},
           {"HOKEN_TAI_F", s.cover}, {"NEBIKI_F", s.kind}, {"HINMEI", QString("品%1").arg(s.product)}})
    line.set(column, value);
  chargeSale(line, 0);
  dmdata.line = line.row();
}

const VoucherRules saleRules{contactByCard, oneLineAProduct, numberedLines, benefitByLimit};

struct Sale : Voucher {
  Sale() {
    dmdata.signIn("手塚 誠一", 1, {});
    for (const auto rule : saleRules) rule(*this);
  }
  Sale(qint64 user, const QList<Sold> &all) : Sale() {
    start(Business::Sale, "用品販売");
    takeUser(user);
    header.set("GM_SIKIXYU_GEND", Decimal(100000));
    for (const Sold &s : all) add(s);
  }
  void add(const Sold &s) {
    leaveInDataModule(s);
    takeNewLine();
  }
  void save(const Writing &how, Stage::Code stage) {
    committed([&](Transaction &t) { writeVoucher(t, *this, how, stage); });
  }
  QString stored(const QString &what, const QString &from) const {
    QStringList all;
    for (const Row &r :
        connection->rows("select " + what + " as IT from " + from + " where X.DEN_NO = :NO order by 1",
            {{"NO", header["DEN_NO"]}}))
      all << display(r["IT"]);
    return all.join(" ");
  }
};
}  // namespace

TEST(SaleLine, fillsAllFiveTaxColumnsWhenItsClassChanges) {
  Record line("DEN_SUB");
  line.start();
  leaveInDataModule(chairs);
  takeLine(line, 0);
  const std::pair<TaxClass::Code, QList<qint64>> cases[]{
      {TaxClass::Included, {4000, 0, 40000, 0, 0, 44000}},
      {TaxClass::Added, {0, 4400, 0, 44000, 0, 48400}},
      {TaxClass::None, {0, 0, 0, 0, 44000, 44000}},
  };
  for (const auto &[tax, expected] : cases) {
    line.set("ZEI_F", tax);
    chargeSale(line, 0);
    QList<qint64> amounts;
    for (const char *c : {"UTI_ZEI", "SOTO_ZEI", "UTI_URIAGE", "SOTO_URIAGE", "HIKAZEI_URIAGE", "M_TAISYOU"})
      amounts << line.integer(c);
    EXPECT_EQ(amounts, expected) << tax;
  }
}

TEST(Benefit, isTheUsersShareOfTheSmallerOfTotalAndLimit) {
  const Yen cases[][4]{{95000, 100000, 90, 85500}, {209000, 200000, 90, 180000}, {1005, 100000, 90, 904},
      {50000, 0, 90, 0}, {-1000, 100000, 90, 0}, {62000, 100000, 80, 49600}, {209000, 200000, 70, 140000},
      {62000, 100000, 0, 55800}};
  for (const auto &[total, limit, share, paid] : cases)
    EXPECT_EQ(benefit(total, limit, share), paid) << total << " at " << share;
}

TEST(Benefit, followsEveryLineAndIsSaved) {
  Sale v(1001, {chairs, commode, pads});
  v.save({}, Stage::Made);
  EXPECT_EQ(
      v.stored("GM_URIAGEGOUKEI || '/' || GM_SYOHIZEI || '/' || GM_HO_SIKIXYUGAKU || '/' || RIYOU_GOUKEI",
          "DEN_MAIN X"),
      "91505/9150/85140/15515");
  v.remove(0);
  EXPECT_EQ(v.header.integer("GM_HO_SIKIXYUGAKU"), 45540);
  v.takeUser(connection->integer("select min(HON_CODE) from HON_MASTER where HOKEN_RITU = 80"));
  EXPECT_EQ(v.header.integer("GM_HO_SIKIXYUGAKU"), 40480);
  v.header.set("HOKEN_F", Cover::Uninsured);
  EXPECT_EQ(v.header.integer("RIYOU_GOUKEI"), 56655);
}

TEST(VoucherKinds, aSaleTakesAnyUserAndEachProductOnce) {
  const Row user = connection->row("select first 1 * from HON_MASTER where STOP_F = 1 and SYAINCODE <> 1");
  Sale v(user.integer("HON_CODE"), {chairs, commode});
  EXPECT_EQ(v.header.integer("SYAINCODE"), 1);
  EXPECT_EQ(v.header["MADO_SYAINCODE"], user["SYAINCODE"]);
  EXPECT_THROW(v.add(chairs), Refused);
  EXPECT_THROW(v.takeChangedLine(1), Refused);
  EXPECT_NO_THROW(v.takeChangedLine(0));
  EXPECT_EQ(v.lines.size(), 2);
}

TEST(VoucherKinds, aNewLineStandsLastThoughOthersWereDeletedBefore) {
  Sale v(1001, {chairs, commode, pads});
  for (int i = 0; i < 2; ++i) v.remove(0);
  v.add(chairs);
  v.lines.order("JIXYUN_NO");
  EXPECT_EQ(v.lines[1].text("HINMEI"), "品1");
}

TEST(VoucherKinds, haveTheirOwnStagesAndArrivalDay) {
  Sale v(1001, {chairs, discount});
  v.header.set("KOUJI_DAY1", testDay.addDays(5));
  v.save({Stage::DemoMade, Stage::DemoOrdered, "KOUJI_DAY1"}, Stage::DemoOrdered);
  EXPECT_EQ(v.stored("MITUMORI_F", "DEN_MAIN X"), "1");
  EXPECT_EQ(v.stored("MITUMORI_F", "DEN_SUB X"), "2 2");
  EXPECT_EQ(v.stored("MITUMORI_F || ' ' || NYUKA_YO_DAY", "HAXTUTIXYU_T X"), "2 2026-06-20")
      << "none for a discount";
}

TEST(VoucherKinds, aChangeAfterTheOrderAmendsOrdersAndSchedule) {
  Sale first(1001, {chairs, commode});
  first.save({}, Stage::Ordered);
  Transaction ordering;
  for (const QString change :
      {"DEN_MAIN set MITUMORI_F = 12", "HAXTUTIXYU_T set H_F = 1", "DEN_SUB set H_F = 1"})
    ordering.run("update " + change + " where DEN_NO = :NO", {{"NO", first.header["DEN_NO"]}});
  ordering.commit();

  Sale v;
  v.open(first.header.integer("DEN_NO"));
  v.refreshUser();
  v.remove(0);
  dmdata.line = v.lines[0];
  dmdata.line.set("M_GENKA", 29000);
  v.takeChangedLine(0);
  v.add(pads);
  for (const bool succeeds : {false, true}) {
    Transaction t;
    writeAfterOrder(t, v, {});
    if (succeeds) t.commit();
  }
  const QString ofLine = " X left join DEN_SUB S on S.NO_ID = X.SUB_NO";
  EXPECT_EQ(v.stored("S.HINMEI || '/' || X.H_F || '/' || X.M_GENKA", "HAXTUTIXYU_T" + ofLine),
      "品2/1/29000 品3/0/1200");
  EXPECT_EQ(v.stored("S.HINMEI", "HAISOU_YOTEI" + ofLine), "品2 品3");
}

TEST(VoucherKinds, awaitTheirDeliveryWhereTheUserLivesNow) {
  run("update HON_MASTER set ADDRESS = '松本市旭1-1'");
  for (const auto &list : {show<TRENTARU_MIKANRIXYOU_FRM>, show<TDEMO_MIKANRIXYOU_FRM>,
           show<Tyouhin_MIKANRIXYOU_FRM>, show<TJIXYUTAKU_MIKANRIXYOU_FRM>}) {
    operate({reads("松本市旭1-1"), press("閉じる")});
    list(nullptr);
    EXPECT_TRUE(allDone());
  }
}

TEST(VoucherKinds, aSaleIsTypedOnTheOneForm) {
  Sale first(1001, {chairs, commode});
  first.save({}, Stage::Made);
  const auto dialog = [](QWidget *owner) {
    return editLine(
        owner, {.title = "品",
                   .product = {{"保険", "HOKEN_TAI_F", 8, Look::Plain, {{1, "対象"}, {2, "対象外"}}}},
                   .figures = {{"", {{"対象外額", "M_TAISYOUGAI", 10, Look::Amount}}}},
                   .typed = {"HOKEN_TAI_F"},
                   .charge = saleCharge()});
  };
  const VoucherForm form{
      .title = "販売",
      .open =
          [&](Voucher &v) {
            v.open(first.header.integer("DEN_NO"));
            v.refreshUser();
          },
      .rules = saleRules,
      .header = userArea,
      .lines = {editable({"順番", "JIXYUN_NO"}), {"品名", "HINMEI"}},
      .totals = {},
      .change = {dialog},
      .endings = keepOrOrder({}),
  };
  operate({choose("品2"), pickIn("保険", "対象外"), reads("50,600"), press("閉じる"),
      cell("品1", "順番", "3"), press("印刷・終了")});
  EXPECT_TRUE(editVoucher(nullptr, form));
  EXPECT_TRUE(allDone());
  Sale saved;
  saved.open(first.header.integer("DEN_NO"));
  EXPECT_EQ(saved.lines[0].text("HINMEI"), "品2");
  EXPECT_EQ(saved.header.integer("GM_HO_SIKIXYUGAKU"), 39600);
}

static void handLentLine() {
  const Row line = connection->row(
      "select first 1 * from DEN_SUB where KATASIKI = 'KM-3000' and HIYOU_F = 1 and SEIKATUHOGO_F = 1"
      " and RENTARU_KIKAN_F = 1 and HIWARI_F = 1");
  dmdata.line = line;
  handHeader(voucherHeader(line.integer("DEN_NO")));
}

TEST(LineDialog, aLineWithoutChargeKeepsItsPrice) {
  const LineForm form{
      .title = "期間",
      .decisions =
          [](LineDialog &d) {
            return periodButtons(d, {{Period::Half, "半月分"}, {Period::NoCharge, "なし"}});
          },
  };
  handLentLine();
  for (const auto &[button, billed] : {std::pair("請求無", 0), {"半月", 5000}}) {
    operate({press(button), press("閉じる")});
    EXPECT_TRUE(editLine(nullptr, form));
    EXPECT_EQ(dmdata.line.integer("M_SEIKYU"), billed);
    EXPECT_EQ(dmdata.line.day("KIXYUSI_DAY").isValid(), !billed);
  }
}

TEST(LineDialog, aFetchedLineStaysAtNothing) {
  const LineForm form{
      .title = "引取",
      .typed = {"M_TANKA"},
      .own = pickupPanel,
      .costsNothing = [](const Row &line) { return line.text("HENKOUJIKOU") == "引取"; },
  };
  handLentLine();
  dmdata.line.set("HENKOUJIKOU", "引取");
  operate({type("単価", "12000"), press("利用者"), press("閉じる")});
  EXPECT_TRUE(editLine(nullptr, form));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(
      dmdata.line.integer("M_SEIKYU") + dmdata.line.integer("TANI2") + dmdata.line.integer("KOKUHO_SEIKYU"),
      0);
  EXPECT_EQ(dmdata.line.integer("STANI"), 1000);
  EXPECT_EQ(dmdata.line.text("HIKI_ADRESS"), dmdata.dmADDRESS);
}
