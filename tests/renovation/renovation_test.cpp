// A renovation from its estimate to the finished work, and how the office corrects it.
#include "renovation/renovation.h"

#include <gtest/gtest.h>

#include "activity/codes.h"
#include "activity/reports/report.h"
#include "activity/schedule.h"
#include "analytics/lists/vouchers.h"
#include "app/dm_data.h"
#include "app/numbers.h"
#include "customers/customer.h"
#include "customers/handover.h"
#include "payments/doors.h"
#include "payments/receivables/owed.h"
#include "payments/sales/sale_payment.h"
#include "platform/print/preview.h"
#include "renovation/checks.h"
#include "renovation/codes.h"
#include "renovation/doors.h"
#include "renovation/profit.h"
#include "rental/delivery/doors.h"
#include "sales/cancellation.h"
#include "sales/doors.h"
#include "sales/invoices.h"
#include "tests/operator/firm.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/charge.h"
#include "vouchers/line.h"
#include "vouchers/purchase.h"
#include "vouchers/sold_papers.h"
#include "vouchers/terms.h"
#include "vouchers/trips.h"

namespace {
const QString totals =
    "GM_URIAGEGOUKEI, GM_SYOHIZEI, GM_SEIKYUGAKU, GM_SOURIEKIGAKU, GM_HO_SIKIXYUGAKU, RIYOU_GOUKEI";

struct Works : Voucher {
  explicit Works(const VoucherRules &rules, qint64 DEN_NO = 0) {
    dmdata.signIn("手塚 誠一", 1, {});
    dmdata.dmDEN_NO = DEN_NO;
    for (const auto rule : rules) rule(*this);
  }
  void fill(const Parameters &values) {
    for (const auto &[column, value] : values) header.set(column, value);
  }
  void add(qint64 product, qint64 quantity, Yen price, Yen cost, TaxClass::Code tax, Cover::Code cover) {
    startLine(header.row());
    Record line("DEN_SUB");
    line.start();
    takeLine(line, 0);
    for (const auto &[column, value] :
        Parameters{{"SYOHIN_CODE", product}, {"M_SURIXYOU", quantity}, {"M_TANKA", price}, {"M_GENKA", cost},
            {"ZEI_F", tax}, {"ZEIRITU", 0.1_dec}, {"HOKEN_TAI_F", cover}, {"H_F", Ordering::Ordered},
            {"NEBIKI_F", LineKind::Goods}, {"SU_NAME", "式"}, {"J_SYURUI_F", 1}, {"HEYA_NAME", "玄関"},
            {"BUBIN", "床"}, {"KONKIXYO", "図面"}})
      line.set(column, value);
    chargeSale(line, 0);
    dmdata.line = line.row();
    takeNewLine();
  }
  void explainLoss() {
    if (header.integer("GM_RIEKISA") < 0 && !header.has("SAGAKU_RIYU")) header.set("SAGAKU_RIYU", "見積違い");
  }
  void save(const std::function<void(Transaction &, Voucher &)> &write, const QStringList &buttons = {}) {
    for (int i = 0; i < lines.size(); ++i)
      if (lines[i].has("kakunin")) lines.set(i, "kakunin", LineOk::Given);
    explainLoss();
    committed([&](Transaction &t) { write(t, *this); }, buttons);
  }
};

void usualWorks(Works &v) {
  v.add(401, 2, 33000, 18000, TaxClass::Included, Cover::Insured);
  v.add(411, 1, 130000, 90000, TaxClass::Added, Cover::Insured);
  v.add(451, 1, 10000, 4000, TaxClass::Added, Cover::Uninsured);
}

void handrailsAndFloor(Works &v) {
  v.add(401, 3, 40000, 25000, TaxClass::Added, Cover::Insured);
  v.add(411, 1, 7600, 4000, TaxClass::Added, Cover::Insured);
}

qint64 ordered(void (*fill)(Works &) = usualWorks) {
  Works v(newWorksRules);
  startWorks(v);
  v.takeUser(1001);
  deliverTo(v, Recipient::User);
  v.fill({{"HOKEN_F", Cover::Insured}, {"GM_SIKIXYU_GEND", 200000}, {"HONNIN_KANKEI", "本人"},
      {"NYUKIN", "納品後即現金"}, {"KOUJI_DAY1", testDay.addDays(-2)}, {"KOUJI_DAY2", testDay},
      {"KOUJI_HOUHOU", "外注施工"}, {"SYUKIN_F", Collection::InPerson}, {"SEIKYU_F", InvoiceWish::Wanted},
      {"TOXTUKI_MEMO", "玄関からお入りください"}});
  fill(v);
  refuseAny(worksOrderChecks(v));
  committed([&](Transaction &t) { writeVoucher(t, v, worksWriting, Stage::Ordered); });
  change("update DEN_MAIN set MITUMORI_F = 12 where DEN_NO = :NO", v.header.integer("DEN_NO"));
  return v.header.integer("DEN_NO");
}

qint64 finished() {
  Works v(finishingRules, ordered());
  openToFinish(v);
  v.fill({{"SIHARAI_JIXYOUKYOU", "通常指定どうり"}});
  v.save(finishWorks);
  return v.header.integer("DEN_NO");
}

void closeJune() {
  change("update SERVICEDAY set SIMEDAY = '2026-06-30'");
  Clock::set(QDate(2026, 7, 6));
}

std::pair<qint64, qint64> redAndBlack(qint64 works, Yen more = 0, const QStringList &buttons = {}) {
  Works black(blackVoucherRules, works);
  RedAndBlack pair;
  pair.open(black);
  if (more) {
    black.add(421, 1, more, 250, TaxClass::None, Cover::Uninsured);
    black.lines.set(int(black.lines.size()) - 1, "KAKUNIN", "OK");  // opened once more
  }
  black.explainLoss();
  committed([&](Transaction &t) { pair.write(t, black); }, buttons);
  return {pair.red, black.header.integer("DEN_NO")};
}

void remove(qint64 DEN_NO) {
  committed([header = voucherHeader(DEN_NO)](Transaction &t) { deleteSold(t, header); });
}

// Of these works and all that came after them: sold, awaited, and to be invoiced
QString books(qint64 works) {
  QStringList sums;
  for (const QString &sum : QStringList{"sum(M_SEIKYU) from RENTARU_URIAGE where",
           "sum(NYU_ZAN) from DEN_MAIN where NYUKIN_F = 1 and",
           "sum(" + openWithCorrected("V") + ") from " + invoicesDue + " and"})
    sums << display(
        connection->integer("select " + sum + " KENMEI_F = 3 and DEN_NO >= :NO", {{"NO", works}}));
  return sums.join("/");
}
}  // namespace

TEST(Renovation, isCompletedToTheYenAndCorrectedInAClosedMonth) {
  const qint64 works = dmdata.dmDEN_NO = ordered();
  EXPECT_EQ(stored(totals, "DEN_MAIN", works), "200000/20000/220000/70000/180000/40000");
  EXPECT_EQ(stored("NYUKA_YO_DAY", "HAXTUTIXYU_T", works), "2026/06/13 2026/06/13 2026/06/13");

  operate({pickIn("入金状況", "通常指定どうり"), press("終了"), reads("改修完了ボタンが"), press("OK"),
      press("改修完了"), press("終了"), reads("使用、未使用確認が"), press("OK"), choose("33,000"),
      press("閉じる"), reads("使用もしくは"), press("OK"), press("使用"), press("閉じる"), choose("130,000"),
      press("使用"), type("原価", "96000"), press("閉じる"), choose("11,000"), press("使用"), press("閉じる"),
      press("追加"), choose("住宅改修工事"), choose("IF-8"), type("数量", "-4"), press("閉じる"),
      reads("数量を"), press("OK"), type("数量", "4"), type("原価", "250"), pickIn("単位", "本"),
      press("閉じる"), press("終了"), reads("マイナスになった理由"), press("OK"),
      type("差額理由", "下地の補強"), press("終了")});
  EXPECT_TRUE(show<TJIXYUKAI_KANRIXYOU_frm>(nullptr));
  ASSERT_TRUE(allDone());
  EXPECT_EQ(
      stored(totals + ", GM_RIEKISA", "DEN_MAIN", works), "200000/20000/220000/63000/180000/40000/-7000");
  EXPECT_EQ(stored("JIXYUN_NO, SIYOU, M_ZEIGAKU, RIEKI_SAGAKU", "DEN_SUB", works),
      "1/使用/6000/0 2/使用/13000/-6000 3/使用/1000/0 4/追加/0/-1000");
  EXPECT_EQ(
      stored("M_URIAGE, UTIZEI, SOTOZEI, M_SIIRE", "RENTARU_URIAGE", works), "200000/6000/14000/137000");
  EXPECT_EQ(stored("M_SIIREGAKU", "KAIGAKE_URIAGE_MASTER", works), "1000 4000 36000 96000");
  EXPECT_EQ(stored("M_SIIRE, KANRIXYOU_F", "HAXTUTIXYU_T", works), "1000/2 4000/2 36000/2 96000/2");
  for (const char *table : {"KAIGAKE_URIAGE_MASTER", "HAXTUTIXYU_T", "HAISOU_YOTEI"})
    EXPECT_EQ(stored("SUB_NO", table, works), stored("NO_ID", "DEN_SUB", works)) << table;
  EXPECT_EQ(stored("YOTEI", "NIXTUPOU_YOTEI", works), "住宅改修集金");

  closeJune();
  operate({tab("住宅改修変更"), type("伝票番号", display(works)), press("改修完了内容変更"),
      choose("130,000"), type("単価", "110000"), press("閉じる"), press("印刷・終了"),
      reads("マイナスになった理由"), press("OK"), type("差額理由", "値下げ"), press("印刷・終了"),
      press("領収書印刷"), reads("29,700 円"), press("閉じる"), press("閉じる"), press("改修完了内容変更"),
      reads("すでに赤伝票"), press("OK"), press("閉じる")});
  show<TYOUHIN_MAIN>(nullptr);
  ASSERT_TRUE(allDone());
  const qint64 red =
      connection->integer("select DEN_NO from DEN_MAIN where MOTO_DEN_NO = :NO", {{"NO", works}});
  const qint64 black = red - 1;
  EXPECT_EQ(stored("M_URIAGE, AKA_KURO_F", "RENTARU_URIAGE", red), "-200000/3");
  EXPECT_EQ(stored("M_URIAGE, AKA_KURO_F", "RENTARU_URIAGE", black), "180000/2");
  EXPECT_EQ(
      stored(totals + ", GM_RIEKISA", "DEN_MAIN", black), "180000/18000/198000/43000/168300/29700/-27000");
  EXPECT_EQ(
      stored("NYUKIN_F, NYU_ZAN", "DEN_MAIN", red) + " " + stored("NYUKIN_F, NYU_ZAN", "DEN_MAIN", black),
      "1/-220000 1/198000");
  EXPECT_EQ(stored("JIXYUN_NO, KENMEI_F, KANRIXYOU_F, KONKIXYO", "DEN_SUB", black),
      "1/3/2/図面 2/3/2/図面 3/3/2/図面 4/3/2/");
  const Wanted july = analytics::profitShortfalls({{2026, 7, 1}, {2026, 7, 31}});
  const auto shortfall = [&] {
    return connection->integer("select sum(GM_RIEKISA) from " + july.rows, july.with);
  };
  EXPECT_EQ(shortfall(), 7000 - 27000);
  remove(black);
  EXPECT_EQ(shortfall(), 7000);
}

TEST(Renovation, finishedAfterTheDayOnWhichItWasToBePaidItIsDueAMonthLater) {
  for (const auto &[pressed, days] :
      {std::pair{"2026/07/14に変更", "2026/07/14/2026/08/05"}, {"そのまま", "2026/06/14/2026/07/05"}}) {
    Works v(finishingRules, ordered());
    openToFinish(v);
    v.fill({{"SIHARAI_JIXYOUKYOU", "通常指定どうり"}, {"NYUKIN", "掛売2回"},
        {"SYUKIN_DAY", QDate(2026, 6, 14)}, {"SYUKIN_DAY2", QDate(2026, 7, 5)}});
    v.save(finishWorks, {pressed});
    EXPECT_EQ(stored("SYUKIN_DAY, SYUKIN_DAY2", "DEN_MAIN", v.header.integer("DEN_NO")), days);
  }
}

TEST(Renovation, billsWhatWasOrderedUntilItsPriceIsCorrected) {
  const qint64 works = dmdata.dmDEN_NO = ordered(handrailsAndFloor);
  const auto built = [](const QString &line, const QList<Step> &how) {
    return QList<Step>{choose(line), press("使用")} + how + QList<Step>{press("閉じる")};
  };
  operate(built("120,000", {type("実使用数", "2")}) + built("7,600", {}) +
          QList<Step>{press("追加"), choose("住宅改修工事"), choose("IF-8"), type("数量", "4"),
              type("原価", "250"), pickIn("単位", "本"), press("閉じる"),
              pickIn("入金状況", "通常指定どうり"), press("改修完了"), press("終了")});
  ASSERT_TRUE(show<TJIXYUKAI_KANRIXYOU_frm>(nullptr));
  ASSERT_TRUE(allDone());
  const QString sums = "GM_URIAGEGOUKEI, GM_SEIKYUGAKU, GM_SOUSIIREGAKU";
  EXPECT_EQ(stored(sums, "DEN_MAIN", works), "127600/140360/55000");

  closeJune();
  dmdata.dmDEN_NO = works;
  operate({choose("120,000"), press("閉じる"), choose("7,600"), press("閉じる"), reads("140,360"),
      choose("120,000"), type("単価", "39000"), press("閉じる"), press("印刷・終了")});
  ASSERT_TRUE(show<TJIXYUKAI_henkou_AKAKURO_FRM>(nullptr));
  ASSERT_TRUE(allDone());
  const qint64 black = dmdata.dmDEN_NO;
  EXPECT_EQ(stored(sums + ", TOXTUKI_MEMO", "DEN_MAIN", black), "124600/137060/55000/玄関からお入りください");

  const auto printed = [&](Printed (*how)(Printed)) {
    QStringList lines;
    for (const Row &line : how(printedVoucher(black)).lines)
      lines << QString("%1×%2=%3")
                   .arg(line.integer("M_SURIXYOU"))
                   .arg(line.integer("M_TANKA"))
                   .arg(line.integer("M_KINGAKU"));
    return lines.join(' ');
  };
  EXPECT_EQ(printed(asOrdered), "3×39000=117000 1×7600=7600");
  EXPECT_EQ(printed(asBuilt), "3×39000=117000 1×7600=7600 4×0=0");

  Works copy(copiedWorksRules, black);
  copyWorks(copy);
  EXPECT_EQ(copy.lines.size(), 2);
  EXPECT_EQ(copy.lines.total("M_SIIREGAKU"), 79000);
}

TEST(Renovation, aCheckChangesPurchaseAndCoverButNotTheBill) {
  Works v(finishingRules, ordered());
  openToFinish(v);
  dmdata.line = v.lines[0];
  operate({press("未使用"), press("使用"), type("実使用数", "1"), tick("保険対象外"), press("閉じる")});
  ASSERT_TRUE(show<TJIXYUTAKU_SYOUHINTZ>(nullptr));
  v.takeChangedLine(0);
  v.fill({{"SIHARAI_JIXYOUKYOU", "通常指定どうり"}});
  v.save(finishWorks);
  const qint64 works = v.header.integer("DEN_NO");
  EXPECT_EQ(stored(totals, "DEN_MAIN", works), "200000/20000/220000/88000/128700/91300");
  EXPECT_EQ(stored("JIXYUN_NO, HOKEN_TAI_F, HOKEN_TAI, M_SUURIXYOU2", "DEN_SUB", works),
      "1/2//2 2/1/対象/1 3/2//1");
}

TEST(Renovation, aCorrectionInPlaceKeepsPaymentAndColourAndEndsWithItsMonth) {
  const qint64 works = finished();
  change("update DEN_MAIN set NYUKIN_F = 2, NYUKIN_GOUKEI = GM_SEIKYUGAKU where DEN_NO = :NO", works);
  change("update RENTARU_URIAGE set AKA_KURO_F = 2 where DEN_NO = :NO", works);
  Works first(correctionRules, works), second(correctionRules, works), late(correctionRules, works);
  reopenSelling(first);
  reopenSelling(second);
  first.add(421, 4, 0, 250, TaxClass::Added, Cover::Uninsured);
  first.fill({{"SYUKIN_DAY", testDay.addDays(9)}});
  EXPECT_THROW(refuseAny(correctionChecks(first)), Refused) << "the loss has no reason";
  first.save(correctWorks);
  EXPECT_THROW(second.save(correctWorks), Refused);
  EXPECT_EQ(stored("NYUKIN_F, GM_RIEKISA", "DEN_MAIN", works), "2/-1000");
  EXPECT_EQ(stored("YOTEI", "NIXTUPOU_YOTEI", works), "") << "it is paid: nobody goes there on the new day";
  EXPECT_EQ(stored("AKA_KURO_F, M_RIEKI", "RENTARU_URIAGE", works), "2/69000");
  EXPECT_EQ(stored("SUB_NO", "HAXTUTIXYU_T", works), stored("NO_ID", "DEN_SUB", works));
  EXPECT_EQ(stored("KANRIXYOU_F", "HAXTUTIXYU_T", works), "2 2 2 2");
  EXPECT_EQ(stored("M_SIIREGAKU", "KAIGAKE_URIAGE_MASTER", works), "1000 4000 36000 90000");
  Works dearer(correctionRules, works);
  reopenSelling(dearer);
  dearer.add(431, 1, 5000, 0, TaxClass::None, Cover::Uninsured);
  dearer.save(correctWorks);
  EXPECT_EQ(stored("NYUKIN_F, NYU_ZAN", "DEN_MAIN", works), "1/5000") << "the rest is still owed";
  EXPECT_EQ(stored("YOTEI", "NIXTUPOU_YOTEI", works), "住宅改修集金");
  Works cheaper(correctionRules, works);
  reopenSelling(cheaper);
  cheaper.add(432, 1, -6000, 0, TaxClass::None, Cover::Uninsured);
  cheaper.save(correctWorks);
  EXPECT_EQ(stored("NYU_ZAN", "DEN_MAIN", works), "-1000");
  EXPECT_EQ(stored("YOTEI", "NIXTUPOU_YOTEI", works), "") << "nobody collects what is to be paid back";

  reopenSelling(late);
  closeJune();
  late.fill({{"KANRIXYOU_DAY", Clock::today()}});
  EXPECT_THROW(late.save(correctWorks), Refused) << "it would take a sale out of a closed month";
}

TEST(Renovation, aCorrectedCostAndSupplierAreOwedUnlessThePurchaseWasInspected) {
  const qint64 works = finished();
  const auto correct = [](Works &v, qint64 supplier, Yen cost) {
    v.lines.set(0, "SIIRESAKI_CODE", supplier);
    v.lines.set(0, "M_GENKA", cost);
    settleLine(v.lines, 0);
  };
  const auto owed = [=] {
    return stored("M_ZEIKOMI_SIIRE2, SIIRESAKI_CODE2", "KAIGAKE_URIAGE_MASTER", works);
  };
  Works inPlace(correctionRules, works);
  reopenSelling(inPlace);
  correct(inPlace, 302, 17000);
  change("update KAIGAKE_URIAGE_MASTER set FIRST_DAY = '2026-06-20' where M_GENKA = 4000 and DEN_NO = :NO",
      works);
  inPlace.fill({{"KANRIXYOU_DAY", testDay.addDays(-1)}});
  inPlace.save(correctWorks);
  EXPECT_EQ(owed(), "4400/0 37400/302 99000/0");
  EXPECT_EQ(stored("M_GENKA, FIRST_DAY", "KAIGAKE_URIAGE_MASTER", works),
      "4000/2026/06/20 17000/2026/06/14 90000/2026/06/14")
      << "one is billed later";

  closeJune();
  Works black(blackVoucherRules, works);
  RedAndBlack pair;
  pair.open(black);
  correct(black, 303, 16000);
  committed([&](Transaction &t) { pair.write(t, black); });
  EXPECT_EQ(owed(), "4400/0 35200/303 99000/0");
  Works again(correctionRules, black.header.integer("DEN_NO"));
  reopenSelling(again);
  correct(again, 304, 15000);
  again.save(correctWorks);
  EXPECT_EQ(owed(), "4400/0 33000/304 99000/0");
  remove(black.header.integer("DEN_NO"));
  remove(pair.red);
  EXPECT_EQ(owed(), "4400/0 37400/302 99000/0");
  run("update SIIRE_T set SIIRESAKI_NAME = '新' where SIIRESAKICODE = 302");
  committed([](Transaction &t) { restatePurchases(t, 1001); });
  EXPECT_EQ(told("select SIIRESAKI_NAME from SIIRE_KENSYU_MATI where SIIRESAKI_CODE = 302"), "新");

  change("update KAIGAKE_URIAGE_MASTER set KAKUNIN_F = 2, KENSYU_DAY = :TODAY where DEN_NO = :NO", works);
  Works late(blackVoucherRules, works);
  pair.open(late);
  correct(late, 304, 15000);
  committed([&](Transaction &t) { pair.write(t, late); });
  EXPECT_EQ(owed(), "4400/0 37400/302 99000/0");
}

TEST(Renovation, keepsTheInsurancesShareOfThenUnlessThatWasWrong) {
  const qint64 works = finished();
  const auto benefit = [=](qint64 now, bool wasWrong) {
    change("update HON_MASTER set HOKEN_RITU = :NO where HON_CODE = 1001", now);
    const bool closed = inClosedMonth(voucherHeader(works));
    Works v(closed ? blackVoucherRules : correctionRules, works);
    v.ticks = [=](auto &&...) { return wasWrong ? QList<int>{0} : QList<int>(); };
    RedAndBlack pair;
    closed ? pair.open(v) : reopenSelling(v);
    v.save([&](Transaction &t, Voucher &) { closed ? pair.write(t, v) : correctWorks(t, v); });
    return stored("GM_HO_SIKIXYUGAKU, HOKEN_RITU", "DEN_MAIN", v.header.integer("DEN_NO")) + " " +
           told("select HOKEN_RITU from HON_MASTER where HON_CODE = 1001");
  };
  EXPECT_EQ(benefit(80, false), "180000/90 80");
  EXPECT_EQ(benefit(80, true), "160000/80 80");
  closeJune();
  EXPECT_EQ(benefit(70, false), "160000/80 70");
}

TEST(Renovation, staysWithWhoeverPaysForItAloneWhenItIsCorrected) {
  const qint64 works = finished();
  change("update DEN_MAIN set SNAME = '娘' where DEN_NO = :NO", works);
  const auto payers = [](qint64 number) {
    return stored("SNAME", "DEN_MAIN", number) + " " +
           told("select iif(SNAME = '娘', '娘', '本人') from HON_MASTER where HON_CODE = 1001");
  };
  Works inPlace(correctionRules, works);
  reopenSelling(inPlace);
  inPlace.save(correctWorks);
  EXPECT_EQ(payers(works), "娘 本人");
  closeJune();
  EXPECT_EQ(payers(redAndBlack(works, 500).second), "娘 本人");
}

TEST(Renovation, isReversedOnceAndAnUnchangedBillAsksForNoPayment) {
  const qint64 works = finished();
  const QString visit = "YOTEI, YOTEI_DAY";
  EXPECT_EQ(stored(visit, "NIXTUPOU_YOTEI", works), "住宅改修集金/2026/06/15");
  closeJune();
  Works black(blackVoucherRules, works), rival(blackVoucherRules, works);
  RedAndBlack pair, rivals;
  pair.open(black);
  rivals.open(rival);
  black.fill({{"KANRIXYOU_DAY", QDate(2026, 6, 30)}});
  EXPECT_THROW(committed([&](Transaction &t) { pair.write(t, black); }), Refused)
      << "the closing day is closed";
  black.fill({{"KANRIXYOU_DAY", Clock::today()}});
  committed([&](Transaction &t) { pair.write(t, black); });
  EXPECT_THROW(committed([&](Transaction &t) { rivals.write(t, rival); }), Refused);
  const qint64 blackNumber = black.header.integer("DEN_NO");
  EXPECT_EQ(stored("GM_SEIKYUGAKU, NYUKIN_F", "DEN_MAIN", pair.red), "-220000/");
  EXPECT_EQ(stored("GM_SEIKYUGAKU, NYUKIN_F", "DEN_MAIN", blackNumber), "220000/");
  EXPECT_EQ(stored(visit, "NIXTUPOU_YOTEI", works) + stored(visit, "NIXTUPOU_YOTEI", blackNumber),
      "住宅改修集金/2026/07/06")
      << "it is collected on the corrected day";
  remove(blackNumber);
  remove(pair.red);
  EXPECT_EQ(stored(visit, "NIXTUPOU_YOTEI", works), "住宅改修集金/2026/07/06");
}

TEST(Renovation, aCorrectionIsDeletedBlackFirstAndWhatIsOwedFollowsWhatIsSold) {
  for (const Yen more : {0, 5000}) {
    change("update SERVICEDAY set SIMEDAY = '2026-05-31'");
    Clock::set(testDay);
    const qint64 works = finished();
    closeJune();
    const auto [red, black] = redAndBlack(works, more);
    EXPECT_EQ(books(works), more ? "225000/225000/225000" : "220000/220000/220000");
    EXPECT_EQ(stored("YOTEI", "NIXTUPOU_YOTEI", more ? black : works), "住宅改修集金")
        << "whoever collects it opens the voucher that says how much";
    EXPECT_EQ(stored("M_SIIREGAKU", "KAIGAKE_URIAGE_MASTER", black), more ? "250" : "");
    change("update DEN_MAIN set NOUHIN_INF = 2 where NOUHIN_INF = 1");  // and the customer has got it
    EXPECT_THROW(remove(red), Refused) << "source and black would both count";
    remove(black);
    EXPECT_EQ(books(works), "0/0/0");
    EXPECT_EQ(stored("YOTEI", "NIXTUPOU_YOTEI", works), "") << "the red one still takes the works back";
    remove(red);
    EXPECT_EQ(books(works), "220000/220000/220000");
    EXPECT_EQ(stored("YOTEI", "NIXTUPOU_YOTEI", works), "住宅改修集金");
    EXPECT_EQ(stored("M_SIIREGAKU", "KAIGAKE_URIAGE_MASTER", works), "4000 36000 90000");
  }
}

// As its user's card shows it
static QString collection(qint64 works) {
  QStringList all;
  for (const Row &item : Plans(Customer::User, voucherHeader(works).integer("HON_CODE")).schedules.all())
    if (item.integer("DEN_NO") == works && item.text("YOTEI") == "住宅改修集金")
      all << display(item["YOTEI_DAY"]) + "/" + item.text("details");
  return all.join(' ');
}

TEST(Renovation, correctedWithoutANewBillIsPaidByWhoeverAndWheneverTheCorrectionSays) {
  const qint64 works = finished();
  const auto owed = [&] { return Payments::unpaidVouchers("DEN_NO = :NO", {{"NO", works}}).at(0); };
  Payments::Payment p;
  Payments::takeVoucher(p, owed());
  Payments::setSaleKind(p, 7);
  p.put({{"NYUKIN_DAY2", testDay}, {"NYUKIN_SYAIN", "青柳 恵子"}, {"M_NYUKINGAKU", 40000}});
  committed([&](Transaction &t) { Payments::bookSalePayments(t, {p.row()}); });
  change("update DEN_MAIN set NOUHIN_INF = 2 where DEN_NO = :NO", works);

  closeJune();
  const QString before = owed().text("SNAME");
  Works black(blackVoucherRules, works);
  RedAndBlack pair;
  pair.open(black);
  black.fill({{"SNAME", "長男 一郎"}, {"SYUKIN_DAY", QDate(2026, 7, 20)}});
  committed([&](Transaction &t) { pair.write(t, black); });
  EXPECT_EQ(owed().text("SNAME") + display(owed()["SYUKIN_DAY"]) + display(owed()["OWED"]),
      "長男 一郎2026/07/20180000");
  EXPECT_EQ(stored("SNAME, NYU_ZAN", "SEIKYU_MATI", works), "長男 一郎/180000") << "he gets an invoice, too";
  EXPECT_EQ(collection(works), "2026/07/20/支払先 長男 一郎");
  const qint64 number = dmdata.dmDEN_NO = black.header.integer("DEN_NO");
  EXPECT_EQ(moneyReceived(printedVoucher(number)), 40000);
  operate({reads("180,000 円"), press("閉じる")});
  show<Tyouhin_seikyu_saiinfrm>(nullptr);
  operate({reads("180,000"), press("入金確認"), reads("40,000"), press("閉じる"), press("終了")});
  show<TJIXYUKAI_denwa_frm>(nullptr);
  EXPECT_TRUE(allDone());
  operate({type("伝票番号", display(number)), press("検索"), reads("長男 一郎"), closeWindow()});
  show<Tnyukinitiranfrm>(nullptr);
  EXPECT_TRUE(allDone());

  remove(number);
  EXPECT_EQ(owed().text("SNAME"), before);
}

static void daughterPays() {
  Record card("HON_MASTER");
  card.load("select * from HON_MASTER where HON_CODE = 1001");
  card.set("SNAME", "次女");
  committed([&](Transaction &t) { saveCard(t, card); }, {"「次女」に請求"});
}

TEST(Renovation, whoTakesOverWhatIsOwedKeepsItHoweverTheCorrectionIsSavedOrDeleted) {
  for (const Yen more : {0, 5000}) {
    freshFirm();
    Clock::set(testDay);
    const qint64 works = finished();
    closeJune();
    const qint64 black = redAndBlack(works, more).second;
    Works open(correctionRules, black);  // by a colleague
    reopenSelling(open);
    daughterPays();
    if (!more) open.save(correctWorks);
    EXPECT_EQ(stored("SNAME", "DEN_MAIN", works), "次女");
    remove(black);
    EXPECT_EQ(stored("SNAME", "DEN_MAIN", works), "次女") << more;
  }
}

TEST(Renovation, whoTakesOverWhatIsOwedWhileItIsCorrectedPaysForTheCorrection) {
  for (const Yen more : {0, 5000}) {
    freshFirm();
    Clock::set(testDay);
    const qint64 works = finished();
    closeJune();
    Works open(blackVoucherRules, works);
    RedAndBlack pair;
    pair.open(open);
    if (more) open.add(421, 1, more, 250, TaxClass::None, Cover::Uninsured);
    open.header.set("NAME", "改姓　花子");
    Screen s(nullptr, "赤黒訂正");
    operate({reads("改姓　花子"), check(daughterPays), press("OK")});
    EXPECT_TRUE(s.write([&](Transaction &t) { pair.write(t, open); }));
    EXPECT_TRUE(allDone());
    const qint64 black = open.header.integer("DEN_NO");
    EXPECT_EQ(stored("SNAME", "DEN_MAIN", works) + stored("SNAME", "DEN_MAIN", black), "次女次女");
    remove(black);
    EXPECT_EQ(stored("SNAME", "DEN_MAIN", works), "次女") << more;
  }
}

TEST(Renovation, aCorrectionBillsWhoeverPaysHimselfUnderHisPresentName) {
  const qint64 works = finished();
  change("update HON_MASTER set NAME = '改姓 花子', SNAME = '改姓 花子' where HON_CODE = 1001");
  Works open(correctionRules, works);
  reopenSelling(open);
  open.save(correctWorks);
  EXPECT_EQ(stored("NAME, SNAME", "DEN_MAIN", works), "改姓 花子/改姓 花子");
}

TEST(Renovation, correctedTwiceIsInvoicedOnlyAtItsLastAmount) {
  const qint64 works = finished();
  change("update DEN_MAIN set NOUHIN_INF = 2 where DEN_NO = :NO", works);  // at its first
  closeJune();
  const qint64 black = redAndBlack(works).second;
  change("update SERVICEDAY set SIMEDAY = '2026-07-31'");
  Clock::set(QDate(2026, 8, 5));
  redAndBlack(black, 5000);
  EXPECT_EQ(books(works), "225000/225000/225000");
  operate({tab("請求書発行"), type("伝票番号", display(works)), press("伝番検索①"),
      reads("で取り消されています"), press("OK"), press("閉じる")});
  show<TYOUHIN_MAIN>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(Renovation, paidBeforeItsCorrectionOnlyTheRestIsCollectedAndInvoiced) {
  const qint64 works = finished();
  change("update DEN_MAIN set NYUKIN_F = 2, NYUKIN_GOUKEI = 220000, NYU_ZAN = 0 where DEN_NO = :NO", works);
  closeJune();
  const qint64 number = redAndBlack(works, 5000).second;
  EXPECT_EQ(collection(number), "2026/07/06/訂正前の入金を差し引いて、5,000円");
  operate({tab("請求書発行"), type("伝票番号", display(number + 1)), press("伝番検索①"),
      reads("請求する金額が、ありません"), press("OK"), type("伝票番号", display(number)), press("伝番検索①"),
      press("請求書再印刷②"), check([] { EXPECT_TRUE(previewed->says("ご請求額\n5,000 円")); }),
      press("閉じる"), press("閉じる")});
  show<TYOUHIN_MAIN>(nullptr);
  dmdata.dmDEN_NO = number;
  operate({reads("金　5,000　円正に領収"), press("閉じる")});
  show<TJIXYUTAKU_RIXYOUSYU_INFRM>(nullptr);
  EXPECT_TRUE(allDone());
  for (const Yen more : {0, -6000}) {
    Works black(correctionRules, number);
    reopenSelling(black);
    if (more) black.add(432, 1, more, 0, TaxClass::None, Cover::Uninsured);
    black.save(correctWorks);
    EXPECT_EQ(books(works), more ? "219000/-1000/0" : "225000/5000/5000");
  }
  EXPECT_EQ(stored("YOTEI", "NIXTUPOU_YOTEI", number), "") << "nobody collects what is to be paid back";
}

TEST(Renovation, madeCheaperAndPaidByTheFormerInvoiceNobodyCollectsOrInvoicesIt) {
  const qint64 works = finished();
  closeJune();
  const qint64 black = redAndBlack(works, -20000).second;
  run("update NIXTUPOU_YOTEI set YOTEI_DAY = '2026-07-20' where DEN_NO = :NO", {{"NO", black}});
  const auto due = [its = " and Y.DEN_NO = " + display(black)] {
    const QString visits = "select count(*) from NIXTUPOU_YOTEI Y where " + isStillNeeded + its;
    return display(connection->integer(visits, neededCodes)) + " " +
           told("select count(*) from " + invoicesDue + QString(its).replace("Y.", "V."));
  };
  EXPECT_EQ(due(), "1 1");
  change("update DEN_MAIN set NYUKIN_F = 2, NYUKIN_GOUKEI = 220000, NYU_ZAN = 0 where DEN_NO = :NO", works);
  EXPECT_EQ(due(), "0 0");
}

// Whoever has paid is not late because nobody has set the former bill off yet.
TEST(Renovation, listsReckonACorrectionWithWhatItCorrects) {
  const qint64 works = finished();
  closeJune();
  const qint64 black = redAndBlack(works, 5000).second;
  run("update DEN_MAIN set SYUKIN_DAY2 = date '2026-08-20' where DEN_NO = :NO", {{"NO", black}});
  const auto owed = [&] {
    QStringList all;
    for (const Row &r : expectedCollections(0))
      if (r.integer("DEN_NO") >= works) all << display(r["DEN_NO"]) + " " + display(r["SEIKYU_ZAN"]);
    return all.join(", ");
  };
  EXPECT_EQ(owed(), QString("%1 112500, %1 112500").arg(black));
  change("update DEN_MAIN set NYUKIN_F = 2, NYUKIN_GOUKEI = 220000, NYU_ZAN = 0 where DEN_NO = :NO", works);
  EXPECT_EQ(owed(), QString("%1 5000").arg(black)) << "and the first instalment is covered";
}

TEST(Renovation, theVisitAsksForWhatIsLeftAlsoOnceAPaymentIsTakenBack) {
  const auto pay = [](qint64 works) {
    Payments::Payment p;
    Payments::takeVoucher(p, Payments::unpaidVouchers("DEN_NO = :NO", {{"NO", works}}).at(0));
    Payments::setSaleKind(p, 7);
    p.put({{"NYUKIN_DAY2", Clock::today()}, {"NYUKIN_SYAIN", "青柳 恵子"}, {"M_NYUKINGAKU", 220000}});
    committed([&](Transaction &t) { Payments::bookSalePayments(t, {p.row()}); });
  };
  const auto takeBack = [](qint64 works) {
    const Row p = connection->row(R"(select * from "NYUKIN-MASTER" where DEN_NO = :NO)", {{"NO", works}});
    committed([&](Transaction &t) { Payments::cancelSalePayment(t, p); });
  };

  qint64 works = finished();
  closeJune();
  const qint64 dearer = redAndBlack(works, 5000).second;
  pay(works);  // by the former invoice
  EXPECT_EQ(collection(dearer), "2026/07/06/訂正前の入金を差し引いて、5,000円");
  takeBack(works);
  EXPECT_EQ(collection(dearer), "2026/07/06/");

  change("update SERVICEDAY set SIMEDAY = '2026-05-31'");
  Clock::set(testDay);
  works = finished();
  closeJune();
  pay(works);
  const qint64 cheaper = redAndBlack(works, -20000).second;
  EXPECT_EQ(collection(cheaper), "");
  takeBack(works);
  EXPECT_EQ(collection(cheaper), "2026/07/07/");
  EXPECT_EQ(stored("NYU_ZAN", "SEIKYU_MATI", cheaper), "200000");
  pay(works);
  Clock::set(QDate(2026, 7, 16));
  takeBack(works);
  EXPECT_EQ(collection(cheaper), "2026/07/17/") << "nobody went there on the 7th, as he had paid";
}

// 20,000 of 220,000 yen were discounted, and the bill is corrected to 200,000.
TEST(Renovation, whoWasLetOffAPartGetsItOnlyOnceWhenTheBillSaysSoToo) {
  for (const auto &[answer, open] : {std::pair("同じ内容", "0"), {"別の内容", "-20000"}}) {
    change("update SERVICEDAY set SIMEDAY = '2026-05-31'");
    Clock::set(testDay);
    const qint64 works = finished();
    Payments::Payment p;
    Payments::takeVoucher(p, Payments::unpaidVouchers("DEN_NO = :NO", {{"NO", works}}).at(0));
    Payments::setSaleKind(p, 7);
    p.put({{"NYUKIN_DAY2", testDay}, {"NYUKIN_SYAIN", "青柳 恵子"}, {"M_NYUKINGAKU", 200000},
        {"M_SYUKINNEBIKI", 20000}, {"NEBIKINAIYOU", "その他"}});
    committed([&](Transaction &t) { Payments::bookSalePayments(t, {p.row()}); });
    closeJune();
    const qint64 black = redAndBlack(works, -20000, {answer}).second;
    EXPECT_EQ(
        listed("select " + openWithCorrected("V") + " from DEN_MAIN V where DEN_NO = " + display(black)),
        open);
  }
}

// Paid by 220,000 yen and corrected to 200,000: the black voucher is set off, and 20,000 yen are repaid.
TEST(Renovation, whatWasSetOffIsTakenBackOnBothVouchers) {
  const auto book = [](qint64 voucher, Yen setOff, Yen money = 0) {
    Payments::Payment p;
    Payments::takeVoucher(p, Payments::unpaidVouchers("DEN_NO = :NO", {{"NO", voucher}}).at(0));
    Payments::setSaleKind(p, 7);
    p.put({{"NYUKIN_DAY2", Clock::today()}, {"NYUKIN_SYAIN", "青柳 恵子"}, {"NEBIKINAIYOU", "その他"},
        {"M_NYUKINGAKU", money}, {"M_SYUKINNSOUSAI", setOff}});
    committed([&](Transaction &t) { Payments::bookSalePayments(t, {p.row()}); });
  };
  for (const bool together : {false, true}) {
    change("update SERVICEDAY set SIMEDAY = '2026-05-31'");
    Clock::set(testDay);
    const qint64 works = finished();
    book(works, 0, 220000);
    closeJune();
    const auto [red, black] = redAndBlack(works, -20000);
    book(black, 200000);
    book(red, -200000, together ? -20000 : 0);
    if (!together) book(red, 0, -20000);
    EXPECT_TRUE(
        Payments::unpaidVouchers("DEN_NO in (:RED, :BLACK)", {{"RED", red}, {"BLACK", black}}).isEmpty());
    const Row p = connection->row(R"(select * from "NYUKIN-MASTER" where DEN_NO = :NO)", {{"NO", black}});
    committed([&](Transaction &t) { Payments::cancelSalePayment(t, p); });
    EXPECT_EQ(stored("NYU_ZAN", "DEN_MAIN", red) + stored("NYU_ZAN", "DEN_MAIN", black), "-200000200000")
        << together;
  }
}

TEST(Renovation, isCollectedOnTheDayToWhichItsVisitWasMovedAlsoWhenTheBillChanges) {
  const qint64 works = finished();
  run("update NIXTUPOU_YOTEI set YOTEI_DAY = date '2026-07-20' where YOTEI = '住宅改修集金' and DEN_NO = :NO",
      {{"NO", works}});
  Works dearer(correctionRules, works);
  reopenSelling(dearer);
  dearer.add(431, 1, 5000, 0, TaxClass::None, Cover::Uninsured);
  dearer.save(correctWorks);
  EXPECT_EQ(stored("YOTEI_DAY", "NIXTUPOU_YOTEI", works), "2026/07/20");
  closeJune();
  const qint64 black = redAndBlack(works, 1000).second;
  EXPECT_EQ(stored("YOTEI_DAY", "NIXTUPOU_YOTEI", works) + stored("YOTEI_DAY", "NIXTUPOU_YOTEI", black),
      "2026/07/20");
}

TEST(Renovation, isCollectedOnceHoweverOftenItIsCorrected) {
  const auto visits = [] { return told("select DEN_NO from NIXTUPOU_YOTEI where YOTEI = '住宅改修集金'"); };
  change("delete from NIXTUPOU_YOTEI");
  const qint64 works = finished();
  closeJune();
  const auto [red, black] = redAndBlack(works);
  EXPECT_EQ(visits(), display(works));
  for (const Yen more : {5000, 0}) {  // and back to the first bill
    Works again(correctionRules, black);
    reopenSelling(again);
    if (more)
      again.add(421, 1, more, 0, TaxClass::None, Cover::Uninsured);
    else
      again.remove(int(again.lines.size()) - 1);
    again.save(correctWorks);
    EXPECT_EQ(visits(), display(black));
  }
  remove(black);
  remove(red);
  EXPECT_EQ(visits(), display(works));
  const Row last = voucherHeader(redAndBlack(works).second);
  committed([&](Transaction &t) { cancelByRed(t, last, drawn(newNumber)); });
  EXPECT_EQ(visits(), "");
}

TEST(Renovation, anEstimatePromisesNoMoreThanTheHighestBenefit) {
  Works v(changedWorksRules, ordered());
  reopenSelling(v);
  EXPECT_NO_THROW(refuseAny(worksEstimateChecks(v)));
  v.fill({{"GM_SIKIXYU_GEND", 200001}});
  EXPECT_THROW(refuseAny(worksEstimateChecks(v)), Refused);
  v.fill({{"HOKEN_F", Cover::Uninsured}, {"GM_SIKIXYU_GEND", 200000}});
  EXPECT_THROW(refuseAny(worksEstimateChecks(v)), Refused);
}

TEST(Renovation, lookedUpInTheShortFormIsPrintedOnItsOwnPapers) {
  dmdata.dmDEN_NO = finished();
  operate(
      {press("印刷・終了"), press("領収書印刷"), reads("住宅改修領収書"), press("閉じる"), press("閉じる")});
  show<Tyohindenfrm>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(Renovation, afterItsOrderADiscountStandsLastAndIsNeitherOrderedNorPlanned) {
  const qint64 works = ordered();
  Works v(changedWorksRules, works);
  reopenSelling(v);
  v.remove(1);
  v.add(491, 1, -5000, 0, TaxClass::None, Cover::Uninsured);
  v.lines.set(2, "NEBIKI_F", LineKind::Discount);
  v.add(412, 1, 20000, 12000, TaxClass::Added, Cover::Insured);
  v.save(changeOrderedWorks);
  EXPECT_EQ(stored("JIXYUN_NO, SYOHIN_CODE", "DEN_SUB", works), "1/401 2/451 3/412 4/491");
  EXPECT_EQ(stored("SYOU_CODE, H_F", "HAXTUTIXYU_T", works), "401/1 412/0 451/1");
  EXPECT_EQ(stored("SYOHIN_CODE", "HAISOU_YOTEI", works), "401 412 451");
  EXPECT_EQ(stored("GM_HO_SIKIXYUGAKU, RIYOU_GOUKEI", "DEN_MAIN", works), "79200/14800");
}

TEST(Renovation, aCopyIsBuiltAtItsOwnSite) {
  Works v(copiedWorksRules, finished());
  copyWorks(v);
  v.takeUser(1001);
  deliverTo(v, Recipient::User);
  v.takeUser(1010);  // he was meant
  EXPECT_EQ(v.header["HAISOU_ADRESS"], v.card["ADDRESS"]);
  v.fill({{"HAISOU_NAME", "離れ"}, {"HONNIN_KANKEI", "本人"}, {"TATE_SYOYU_NAME", "本人"},
      {"KOUJI_DAY1", testDay}, {"KOUJI_DAY2", testDay}, {"KANRIXYOU_DAY", testDay},
      {"KOUJI_HOUHOU", "外注施工"}, {"SYUKIN_F", Collection::InPerson}, {"SEIKYU_F", InvoiceWish::Wanted},
      {"NYUKIN", "掛売1回"}, {"SYUKIN_DAY", testDay}});
  v.remove(1);
  committed([&](Transaction &t) { writeVoucher(t, v, worksWriting, Stage::Ordered); });
  const qint64 copy = v.header.integer("DEN_NO");
  EXPECT_EQ(stored("GM_HO_SIKIXYUGAKU", "DEN_MAIN", copy), "59400");
  EXPECT_EQ(stored("H_NAME, KONKIXYO, KANRIXYOU_F", "DEN_SUB", copy), "離れ/図面/ 離れ/図面/");
  EXPECT_EQ(stored("H_NAME", "HAXTUTIXYU_T", copy), "離れ 離れ");
}

TEST(Renovation, startsOnTheDayToWhichItsFirstItemIsMovedAndTakesAsLong) {
  const qint64 works =
      connection->integer("select max(DEN_NO) from DEN_MIKANRYOU where KENMEI_F = 3 and MITUMORI_F = 12");
  dmdata.dmKIKAN_DAY1 = testDay;
  dmdata.dmKIKAN_DAY2 = testDay.addMonths(1);
  operate({cell(display(works), "予定日", "2026/06/29"), press("OK"), press("終了")});
  show<Thaisouyofrm2>(nullptr);
  EXPECT_TRUE(allDone());
  EXPECT_EQ(stored("KOUJI_DAY1, KOUJI_DAY2, KANRIXYOU_DAY", "DEN_MAIN", works) + " " +
                stored("YOTEI, YOTEI_DAY", "NIXTUPOU_YOTEI", works),
      "2026/06/29/2026/07/01/2026/07/01 住宅改修施工開始/2026/06/29");

  Works v(changedWorksRules, works);
  reopenSelling(v);
  EXPECT_NO_THROW(refuseAny(worksOrderChecks(v)));
  v.fill({{"KOUJI_DAY2", QDate(2026, 6, 28)}});
  EXPECT_THROW(refuseAny(worksOrderChecks(v)), Refused);
  v.fill({{"KOUJI_DAY1", QDate(2026, 6, 30)}});
  v.fill({{"KOUJI_DAY1", QDate(2026, 6, 25)}});
  EXPECT_EQ(v.header.day("KOUJI_DAY2"), QDate(2026, 6, 25)) << "on the voucher, too";
}

namespace {
// From the 18th to the 22nd
qint64 worksOfFiveDays() {
  freshFirm();
  const qint64 works =
      connection->integer("select max(DEN_NO) from DEN_MIKANRYOU where KENMEI_F = 3 and MITUMORI_F = 12");
  const Parameters given{{"NO", works}, {"STARTS", QDate(2026, 6, 18)}, {"ENDS", QDate(2026, 6, 22)}};
  committed([&](Transaction &t) {
    t.run(
        "update DEN_MAIN set KOUJI_DAY1 = :STARTS, KOUJI_DAY2 = :ENDS, KANRIXYOU_DAY = :ENDS where DEN_NO = "
        ":NO",
        given);
    planTrips(t, works, QDate(2026, 6, 18));
  });
  return works;
}
}  // namespace

TEST(Renovation, isCompletedForItsPapersAndStillDoneAsPlanned) {
  const struct {
    int today;
    QStringList answer;
    QString days;
  } cases[]{
      {15, {}, "18 22 22 18"}, {19, {"予定日に終わる"}, "18 22 22 18"}, {19, {"終わった"}, "18 22 19 18"}};
  for (const auto &c : cases) {
    Works v(finishingRules, worksOfFiveDays());
    Clock::set({2026, 6, c.today});
    openToFinish(v);
    v.fill({{"SIHARAI_JIXYOUKYOU", "通常指定どうり"}});
    v.save(finishWorks, c.answer);
    EXPECT_EQ(
        told("select KOUJI_DAY1, KOUJI_DAY2, KANRIXYOU_DAY, (select min(YOTEI_DAY + 0) from HAISOU_YOTEI"
             " where DEN_NO = M.DEN_NO) from DEN_MAIN M where DEN_NO = " +
             display(v.header["DEN_NO"]))
            .remove("2026/06/"),
        c.days);
    dmdata.dmKIKAN2_DAY1 = dmdata.dmKIKAN2_DAY2 = {2026, 6, 18};
    operate({mark(v.header.text("NAME")), press("閉じる")});
    show<Tkouji_yotei_frm2>(nullptr);
    EXPECT_TRUE(allDone());
  }
  Clock::set(testDay);
}

TEST(Renovation, takesAsLongAsPlannedUnlessAnotherEndWasTyped) {
  const auto day = [](int d) { return QDate(2026, 6, d); };
  const struct {
    Parameters typed;
    QString days;
  } cases[]{
      {{{"KOUJI_DAY1", day(24)}}, "24 28 28"},
      {{{"KOUJI_DAY1", day(24)}, {"KOUJI_DAY1", day(23)}}, "23 27 27"},
      {{{"KOUJI_DAY1", day(24)}, {"KOUJI_DAY2", day(26)}, {"KANRIXYOU_DAY", day(26)}}, "24 26 26"},
      {{{"KOUJI_DAY2", day(26)}, {"KANRIXYOU_DAY", day(26)}, {"KOUJI_DAY1", day(24)}}, "24 26 26"},
  };
  for (const auto &c : cases) {
    Works v(changedWorksRules, worksOfFiveDays());
    reopenSelling(v);
    v.fill(c.typed);
    v.save(changeOrderedWorks);
    EXPECT_EQ(told("select KOUJI_DAY1, KOUJI_DAY2, KANRIXYOU_DAY from DEN_MAIN where DEN_NO = " +
                   display(v.header["DEN_NO"]))
                  .remove("2026/06/"),
        c.days);
  }
}

TEST(Renovation, isPlannedAsBeforeOnceItsCompletionIsTakenBack) {
  for (const auto &[day, answer] : {std::pair(16, QStringList()), {20, {"終わった"}}}) {
    Works v(finishingRules, worksOfFiveDays());
    Clock::set({2026, 6, day});
    openToFinish(v);
    v.fill({{"SIHARAI_JIXYOUKYOU", "通常指定どうり"}});
    v.save(finishWorks, answer);
    committed([&](Transaction &t) { takeDeliveryBack(t, v.header["DEN_NO"]); }, {"OK"});
    EXPECT_EQ(told("select KOUJI_DAY1, KOUJI_DAY2, M.KANRIXYOU_DAY, YOTEI_DAY from DEN_MAIN M"
                   " join HAISOU_YOTEI using (DEN_NO) where DEN_NO = " +
                   display(v.header["DEN_NO"])),
        "2026/06/18 2026/06/22 2026/06/22 2026/06/18");
  }
  Clock::set(testDay);
}

TEST(Renovation, goesOnWhenSomebodyComesAgain) {
  for (const bool wasFinished : {false, true}) {  // for its papers
    const qint64 works = worksOfFiveDays();
    const auto finish = [works] {
      Works v(finishingRules, works);
      openToFinish(v);
      const QString planned = display(v.header["KOUJI_DAY1"]) + " " + display(v.header["KOUJI_DAY2"]);
      v.fill({{"SIHARAI_JIXYOUKYOU", "通常指定どうり"}});
      v.save(finishWorks);
      return planned;
    };
    if (wasFinished) finish();
    const Row visit = connection->row(
        "select NO_ID, CODE, SYAIN_CODE from NIXTUPOU_YOTEI where DEN_NO = :NO and YOTEI_COUDOU_CODE = "
        ":ACTION",
        {{"NO", works}, {"ACTION", Activity::WorksStart}});
    Clock::set({2026, 6, 18});
    DailyReport report(drawn(newNumber), visit.integer("SYAIN_CODE"), Clock::today());
    put(report.header, 0,
        {{"KAISI_TIME", QTime(9, 0)}, {"END_TIME", QTime(18, 0)}, {"KAISI_KIXYORI", 800},
            {"SYURIXYOU_KIXYORI", 900}});
    put(report.lines, report.addLine(),
        {{"TAISXYOU_CODE", Target::User}, {"CODE", visit["CODE"]}, {"KOUDOU_CODE", Activity::WorksStart},
            {"YOTEI_NOID", visit["NO_ID"]}, {"KEXTUKA_T", ActionResult::Absent},
            {"YOTEI_COUDOU_CODE", Activity::WorksStart}, {"YOTEI_DAY", QDate(2026, 6, 24)}});
    QString asked;
    Transaction t;
    t.answer = [&](const Question &q) {
      asked = q.text;
      return q.unasked;
    };
    report.write(t);
    t.commit();
    EXPECT_EQ(asked.contains("工事は、完了済みです"), wasFinished);

    dmdata.dmKIKAN2_DAY1 = dmdata.dmKIKAN2_DAY2 = {2026, 6, 24};
    operate({mark(display(works)), reads("2026/06/24"), reads("2026/06/28"), press("閉じる")});
    show<Tkouji_yotei_frm2>(nullptr);
    EXPECT_TRUE(allDone());

    Clock::set({2026, 6, 28});
    EXPECT_EQ(finish(), "2026/06/24 2026/06/28");
    EXPECT_EQ(
        told("select distinct YOTEI_DAY from HAISOU_YOTEI where DEN_NO = " + display(works)), "2026/06/24")
        << "past works are found on the day on which they were begun";
    Clock::set(testDay);
  }
}

TEST(Renovation, schedulesLeaveFinishedWorksToThePastSearch) {
  const qint64 works = finished();
  Clock::set(testDay.addDays(1));
  dmdata.dmKIKAN2_DAY1 = dmdata.dmKIKAN2_DAY2 = testDay.addDays(-2);
  operate({press("閉じる")});
  show<Tkouji_yotei_frm2>(nullptr);
  operate({choose(display(works)), reads("納品済"), press("終了"), press("印刷"), reads("過去住宅改修検索"),
      press("閉じる"), press("閉じる")});
  show<Tkouji_yoteiKAKO_frm>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(Renovation, goesFromItsEstimateToItsReport) {
  dmdata.signIn("手塚 誠一", 1, {});
  const QString today = testDay.toString("yyyyMMdd");
  operate({tab("住宅改修伝票作成"), press("住宅伝票新規"), press("利用一覧"), key(Qt::Key_Return),
      press("利用請求同一"), press("商品追加"), reads("配送先を先に"), press("OK"), press("利用者"),
      pickIn("保険適用", "有"), type("支給限度額基準", "200000"), press("商品追加"), choose("住宅改修工事"),
      choose("IT-35"), type("数量", "5"), pickIn("単位", "ｍ"), press("閉じる"), reads("部屋名が"),
      press("OK"), key(Qt::Key_Down), choose("廊下"), type("部分", "北の壁"),
      pickIn("住宅改修内容", "手すりの取付け"), press("閉じる"), press("印刷・終了"), press("見積印刷"),
      reads("北の壁"), reads("23,760 円"), press("閉じる"), press("領収書印刷"),
      reads("完了処理がされていません"), press("OK"), press("閉じる"), press("閉じる")});
  show<Thanmainfrm>(nullptr);
  ASSERT_TRUE(allDone());
  const qint64 works = connection->integer("select max(DEN_NO) from DEN_MAIN");

  operate({tab("住宅改修伝票作成"), type("変更する伝票", display(works)), press("伝票変更"),
      press("発注・印刷"), reads("本人との関係"), press("OK"), pickIn("建物所有", "本人"),
      type("着工日", today), type("完成日", today), pickIn("施工区分", "外注施工"),
      pickIn("集金･振込", "振込"), pickIn("請求書発行", "有"), pickIn("支払方法", "納品後即現金"),
      press("発注・印刷"), choose("IT-35"), press("発注"), type("仕入先担当名", "担当"),
      type("入荷予定日", today), press("終了"), press("発注印刷・終了"), closeWindow(), press("印刷しない"),
      press("積算書印刷"), reads("手摺取付"), press("閉じる"), press("閉じる"), press("未完了工事一覧"),
      choose(display(works)), choose("IT-35"), press("未使用"), press("閉じる"),
      pickIn("入金状況", "通常指定どうり"), press("改修完了"), press("終了"), press("工事完了報告書"),
      reads("26,400 円"), press("閉じる"), press("閉じる"), press("閉じる"), press("閉じる")});
  show<Thanmainfrm>(nullptr);
  ASSERT_TRUE(allDone());
  EXPECT_EQ(stored("M_URIAGE, M_RIEKI", "RENTARU_URIAGE", works), "24000/24000");
}
