#include <gtest/gtest.h>

#include "app/dm_data.h"
#include "customers/codes.h"
#include "customers/doors.h"
#include "customers/handover.h"
#include "customers/user.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"
#include "vouchers/save.h"

namespace {
const Step enter = key(Qt::Key_Return), down = key(Qt::Key_Down), next = key(Qt::Key_Tab);
const Step turn = key(Qt::Key_Tab, Qt::ControlModifier);  // to the next page of the card
}  // namespace

TEST(Users, areRegisteredFoundChangedPrintedAndDeletedByKeyboardAlone) {
  const auto stored = [] { return connection->row("select * from HON_MASTER where NAME = '試験 みどり'"); };
  const QList<Step> registration = {
      key(Qt::Key_Backtab),
      enter,  // 新規登録
      keys("試験 みどり"),
      enter,
      keys("しけん みどり"),
      enter,
      keys("3900303"),
      enter,
      keys("9丁目9-9"),
      enterTo("電話"),
      keys("0263-99-0001"),
      enterTo("ﾗﾝｸ"),
      down,
      enter,
      down,
      down,
      enter,  // 得意、女性
      keys("19400503"),
      enter,
      enter,  // 請求先同一
      down,
      enter,
      keys("0000012345"),
      enter,
      down,
      down,
      down,
      down,
      down,
      enter,
      down,
      enter,  // 要介護2、認定済
      keys("20260401"),
      enter,
      keys("20270331"),  //
      enterTo("事業者一覧"),
      keys("かっこう"),
      enter,
      enterTo("ケアマネ選択テーブル"),
      keys("ふるはた"),
      enter,
      turn,
      turn,
      down,
      enterTo("生活保護"),
      down,
      enterTo("支払い方法"),
      down,
      down,  // 介護保険、なし、引落
      enterTo("銀行検索"),
      keys("はちじゅうに"),
      enter,
      enter,
      enter,
      keys("本店"),
      enter,
      enter,
      enterTo("口座種類"),
      down,
      enter,
      keys("1234567"),
      enter,
      keys("シケン ミドリ"),
      enterTo("社員選択"),
      keys("手塚"),
      enter,
      enterTo("終了"),
      enter,
  };
  const QList<Step> change = {
      next,
      keys("ｼｹﾝ"),
      enter,
      enter,
      reads("長野県松本市浅間温泉9丁目9-9"),
      enterTo("電話"),
      keys("0263-99-0002"),
      tabTo("印刷"),
      enter,
      next,
      enter,
      reads("0263-99-0002"),
      key(Qt::Key_Escape),
      tabTo("終了"),
      enter,
  };
  const QList<Step> deletion = {enter, enter, tabTo("登録削除"), enter, next, enter};
  Row first, second;
  operate(registration + QList<Step>{check([&] { first = stored(); })} + change +
          QList<Step>{check([&] { second = stored(); })} + deletion + QList<Step>{key(Qt::Key_Escape)});
  show<Triyou_CARDMAINFRM>(nullptr);
  ASSERT_TRUE(allDone());

  const QList<std::pair<const char *, Value>> expected = {{"FURIGANA", "シケン ミドリ"},
      {"HIHOKENNNO", "0000012345"}, {"HOKENNO", "202029"}, {"NINTEI_F", "23"}, {"GENDO_TANI", 19705},
      {"YOBOU_F", 1}, {"KAIGONINTEI_DAY2", QDate(2027, 3, 31)}, {"HIYOU_F", 1}, {"HOKEN_RITU", 90},
      {"KOUHI_RITU1", 0}, {"SISETU_NAME", "ケアプランセンター カッコウ"}, {"KEA_NAME", "古畑 直美"},
      {"SYAIN", "手塚 誠一"}, {"SIHARA_F", 2}, {"BANK_CODE", "0143"}, {"GINKOU_SYUTENMEI", "本店営業部"},
      {"GINKOU_YOKINSYURUI", "普通"}, {"GINKOU_KOUZANO", "1234567"}, {"SNAME", "試験 みどり"},
      {"SHON_CODE", first["HON_CODE"]}, {"SAKUJIXYO_F", 1}};
  for (const auto &[column, value] : expected) EXPECT_EQ(display(first[column]), display(value)) << column;
  EXPECT_EQ(second.text("TEL"), "0263-99-0002");
  EXPECT_EQ(stored().integer("SAKUJIXYO_F"), 2);
}

TEST(Users, areAskedAboutAnOddShareAndNotRegisteredWithOneAboveTheWhole) {
  operate({tab("支払・請求先情報"), type("保険負担率", "900"), press("終了"), reads("0から100の間"),
      press("OK"), type("保険負担率", "9"), press("終了"), reads("9%になっています"), press("OK"),
      press("終了"), reads("入力"), press("OK"), closeWindow(), press("OK")});
  EXPECT_FALSE(show<Ttourokufrm>(nullptr));
  EXPECT_TRUE(allDone());
}

TEST(Users, areBilledToWhoeverItWasWhenEnterGoesThroughTheirBoxes) {
  operate(
      {tab("支払・請求先情報"), type("請求者名", "長男"), tab("本人基本情報"), type("生年月日", "19400503"),
          enter, cursorOn("保険者"), tab("支払・請求先情報"), reads("長男"), closeWindow(), press("OK")});
  EXPECT_FALSE(show<Ttourokufrm>(nullptr));
  EXPECT_TRUE(allDone());
}

TEST(Users, keepWhatColleaguesChangedMeanwhile) {
  const auto colleague = [](const QString &columns) {
    return check(
        [=] { run("update HON_MASTER set NYURIXYOKU_DAY = :TODAY, " + columns + " where HON_CODE = 1001"); });
  };
  const auto user = [] { return userCard(1001); };
  dmdata.dmHON_CODE = 1001;
  operate({type("電話", "0263-11-1111"), colleague("FAX = '0263-22-2222'"), press("終了")});
  EXPECT_TRUE(show<Thenkoufrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(user().text("TEL") + user().text("FAX"), "0263-11-11110263-22-2222");

  operate({type("電話", "0263-33-3333"), colleague("TEL = '0263-44-4444'"), press("終了"),
      reads("エラーが、発生しました"), press("OK"), reads("0263-33-3333"), closeWindow(), press("OK")});
  EXPECT_FALSE(show<Thenkoufrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(user().text("TEL"), "0263-44-4444");
}

TEST(Users, areLeftWithoutAQuestionAfterALookAtTheirCareManager) {
  dmdata.dmHON_CODE = 1001;
  operate({press("ケアマネ"), closeWindow(), closeWindow()});
  show<Thenkoufrm>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(Users, newStaffMemberTakesTheRentalsOverButNotWhoWonThem) {
  const auto others = [](const QString &table) {
    return connection->integer(
        "select count(*) from " + table + " where HON_CODE = 1001 and KENMEI_F = 1 and SYAINCODE <> 2");
  };
  const qint64 won = others("DEN_MAIN");
  ASSERT_GT(won, 0);
  ASSERT_GT(others("DEN_SUB"), 0);
  dmdata.dmHON_CODE = 1001;
  operate({openPicker("担当者"), choose("小口 真理"), press("終了")});
  EXPECT_TRUE(show<Thenkoufrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(others("DEN_SUB"), 0);
  EXPECT_EQ(others("DEN_MAIN"), won);
}

TEST(Users, areNotDeletedWhileTheyRent) {
  const auto refused = [] {
    dmdata.dmHON_CODE = 1001;
    operate({press("登録削除"), reads("現在レンタル中です"), press("OK"), closeWindow()});
    show<Thenkoufrm>(nullptr);
    EXPECT_TRUE(allDone());
  };
  refused();
  run("update DEN_SUB set RENTARU_KAISIDAY = dateadd(1 month to :TODAY) where HON_CODE = 1001");
  refused();  // delivered already, to be rented from next month on
  EXPECT_EQ(userCard(1001).integer("SAKUJIXYO_F"), 1);
}

TEST(Users, areNotDeletedWhileSomethingIsOnOrderOrAtTheirHome) {
  const QString onOrder = "納品完了されていない伝票", atHome = "引上の済んでいない商品";
  const std::pair<QString, QString> cases[]{
      {"KANRIXYOU_F = 1 and MITUMORI_F = 12 and KENMEI_F = 1", onOrder},
      {"KANRIXYOU_F = 1 and MITUMORI_F = 12 and KENMEI_F = 2", onOrder},
      {"KANRIXYOU_F = 1 and MITUMORI_F = 12 and KENMEI_F = 3", onOrder},
      {"KANRIXYOU_F = 2 and MITUMORI_F = 2 and HON_CODE = 1056", atHome},
  };
  dmdata.dmHON_CODE = connection->integer(
      "select min(HON_CODE) from HON_YUKOU where HON_CODE not in (select HON_CODE from RENTARU_TYU)");
  for (const auto &[voucher, refusal] : cases) {
    SCOPED_TRACE(voucher.toStdString());
    run("update DEN_MAIN set HON_CODE = 0 where HON_CODE = :USER");
    run(QString(
        "update DEN_MAIN set HON_CODE = :USER where DEN_NO = (select min(DEN_NO) from DEN_MAIN where %1)")
            .arg(voucher));
    operate({press("登録削除"), reads(refusal), press("OK"), closeWindow()});
    EXPECT_FALSE(show<Thenkoufrm>(nullptr));
    EXPECT_TRUE(allDone());
  }
}

TEST(Users, cardTakesTenDigitsNamesItsUserOnEveryTabAndGivesItsBankUp) {
  const qint64 code = dmdata.dmHON_CODE =
      connection->integer("select min(HON_CODE) from HON_MASTER where BANK_CODE > ''");
  run("update HON_MASTER set SIHARA_F = 1 where HON_CODE = :USER");  // he is debited no longer
  operate({type("被保険番号", "12345678901"), press("終了"), reads("10文字以内"), press("OK"),
      type("被保険番号", "1234567890"), tab("身体状況詳細"), reads(userCard(code).text("NAME")),
      tab("支払・請求情報"), press("銀行取消"), press("終了")});
  EXPECT_TRUE(show<Thenkoufrm>(nullptr));
  EXPECT_TRUE(allDone());
  const Row card = userCard(code);
  EXPECT_EQ(card.text("HIHOKENNNO"), "1234567890");
  for (const char *column : {"BANK_CODE", "GINKOU_MEI", "BANK_SITENCODE", "GINKOU_SYUTENMEI"})
    EXPECT_FALSE(card.has(column)) << column;
}

TEST(Users, haveACertificationThatEndsAfterItBegins) {
  dmdata.dmHON_CODE = 1001;
  const QString period = listed("select KAIGONINTEI_DAY2 from HON_MASTER where HON_CODE = 1001");
  operate({within("介護保険", type("認定期間", "20300401")), press("終了"), reads("開始日の前の日付け"),
      press("OK"), closeWindow(), press("OK")});
  EXPECT_FALSE(show<Thenkoufrm>(nullptr));
  EXPECT_TRUE(allDone());
  Voucher v;
  v.start(Business::Rental, "レンタル");
  v.takeUser(1001);
  v.header.set("KAIGONINTEI_DAY1", QDate(2030, 4, 1));
  EXPECT_THROW(committed([&](Transaction &t) { writeCard(t, v); }), Refused);
  EXPECT_EQ(listed("select KAIGONINTEI_DAY2 from HON_MASTER where HON_CODE = 1001"), period);
}

TEST(Users, keepTheAccountFromWhichTheyAreDebited) {
  dmdata.dmHON_CODE =
      connection->integer("select min(HON_CODE) from HON_MASTER where BANK_CODE > '' and SIHARA_F = 2");
  operate({tab("支払・請求情報"), press("銀行取消"), press("終了"), reads("銀行名が、入力されていません"),
      press("OK"), closeWindow(), press("OK")});
  EXPECT_FALSE(show<Thenkoufrm>(nullptr));
  EXPECT_TRUE(allDone());
}

// A correction, a deletion and a voucher store it, too.
TEST(Users, loseNoAccountAndNoCertificationWhicheverDoorStoresTheirCard) {
  run("update HON_MASTER set SIHARA_F = 2, SEIKATUHOGO_F = 1, GINKOU_KOUZANO = '1234567',"
      " KAIGONINTEI_DAY1 = '2026-04-01', KAIGONINTEI_DAY2 = '2028-03-31' where HON_CODE = 1001");
  for (const Parameter &slip :
      {Parameter{"GINKOU_KOUZANO", {}}, Parameter{"KAIGONINTEI_DAY2", QDate(2026, 3, 31)}}) {
    Record card("HON_MASTER");
    card.load("select * from HON_MASTER where HON_CODE = 1001");
    card.set("TEL", "1");
    committed([&](Transaction &t) { saveCard(t, card); });
    card.set(slip.name, slip.value);
    EXPECT_THROW(committed([&](Transaction &t) { saveCard(t, card); }), Refused) << slip.name.toStdString();
  }
}

TEST(Users, areFoundByNumbersAsTheyAreTyped) {
  run("update HON_MASTER set HIHOKENNNO = '0000555555', TEL = '0263-55-5555' where HON_CODE = 1003");
  const QString name = userCard(1003).text("NAME");
  for (const auto &[box, typed] :
      {std::pair("被保険番号", "555555"), {"電話番号", "0263555555"}, {"電話番号", "0263-55-5555"}}) {
    operate({type(box, typed), enter, cursorOn("利用者カード検索・変更"), reads(name), closeWindow()});
    show<Triyou_CARDMAINFRM>(nullptr);
    EXPECT_TRUE(allDone()) << typed;
  }
}

TEST(CustomerMenus, openNoCardOfACodeThatWasNotSearchedFor) {
  const struct {
    bool (*open)(QWidget *);
    QString box, found, typed, card, opened, told;
  } menus[] = {
      {show<Triyou_CARDMAINFRM>, "コード", "1001", "99999", "利用者カード検索・変更", "事業者・ケアマネ",
          "利用者を先に選択"},
      {show<Tkeamane_menuFRM>, "ケアコード", "201", "202", "ケアマネカード検索・変更", "ケアマネカード確認",
          "ケアマネを先に選択"},
      {show<TSISETU_CARDMAINFRM>, "コード", "101", "102", "事業者カード検索・変更", "事業者カード確認",
          "事業者が、選択されておりません"},
  };
  for (const auto &m : menus) {
    operate({type(m.box, m.found), enter, press(m.card), reads(m.opened), closeWindow(), type(m.box, m.typed),
        press(m.card), reads(m.told), press("OK"), closeWindow()});
    m.open(nullptr);
    EXPECT_TRUE(allDone()) << qPrintable(m.card);
  }
}

TEST(Users, arePickedByReadingOfficeOrCareManager) {
  for (const char *typed : {"やまだ", "ﾔﾏﾀﾞ ﾊ", "ヤマダハナコ"}) {
    operate({type("振り仮名検索", typed), press("検索"), choose("1051")});
    EXPECT_TRUE(show<THONKENMAINFRM>(nullptr)) << typed;
    EXPECT_EQ(dmdata.dmHON_NAME, "山田 花子");
    EXPECT_EQ(dmdata.dmHON_CODE, 1051);
  }
  operate({openPicker("事業者"), choose("ケアプラン オオルリ"), openPicker("ケアマネ"), choose("務台 浩二"),
      press("事業者+ケア"), reads("平林 千代"), check([] {
        EXPECT_EQ(QApplication::activeModalWidget()->findChild<QTableView *>()->model()->rowCount(),
            connection->integer(
                "select count(*) from HON_MASTER where SYISETU_CODE = 101 and KEA_KODE = 202"));
      }),
      closeWindow()});
  EXPECT_FALSE(show<Thonzenkenfrm>(nullptr));
  EXPECT_TRUE(allDone());
}

TEST(Users, arePickedByReadingInWhateverWritingItWasStored) {
  for (const QString stored :
      {"ガモウ ハナコ", "がもう はなこ", "ｶﾞﾓｳ ﾊﾅｺ", "カ\u3099モウ", "　ガモウ", " ガモウ"}) {
    run("update HON_MASTER set FURIGANA = '" + stored + "' where HON_CODE = 1051");
    operate({type("振り仮名検索", "ｶﾞﾓ"), press("検索"), choose("1051")});
    EXPECT_TRUE(show<THONKENMAINFRM>(nullptr)) << qPrintable(stored);
  }
}

TEST(Users, areListedWithTheirAddresses) {
  dmdata.dmINSATU_KUBUN = 2;
  dmdata.dmSYAINCODE = 1;
  const Step space = key(Qt::Key_Space);
  operate({press("宛名印刷"), reads("宛名印刷が1つも設定されていません"), press("OK"), mark("関 芳子"), space,
      mark("百瀬 キヨ"), space, reads("宛名印刷　2件"), press("宛名印刷"), reads("印刷数　2件"),
      press("閉じる"), closeWindow()});
  show<ThonzenkenITIFRM>(nullptr);
  EXPECT_TRUE(allDone());
  const Rows addresses = connection->rows("select * from ADRESINSATUWORK order by CODE");
  ASSERT_EQ(addresses.size(), 2);
  EXPECT_EQ(addresses[0].text("NAME") + addresses[0].text("YUBIN"), "百瀬 キヨ390-0303");
}

TEST(Users, arePrintedWithAllTheirColumns) {
  run("update HON_MASTER set FUTANSYA_NO = '12345678' where HON_CODE = 1001");
  dmdata.dmINSATU_KUBUN = UserList::All;
  operate({press("一覧印刷"), reads("被保険者番号"), reads("負担者番号"), reads("12345678"), closeWindow(),
      press("終了")});
  show<ThonzenkenITIFRM>(nullptr);
  EXPECT_TRUE(allDone());
}

TEST(Users, anotherCareLevelBringsItsUnitsUnlessTheyWereTyped) {
  const auto card = [](const QList<Step> &steps) {
    dmdata.dmHON_CODE = 1001;
    operate(steps + QList{press("終了")});
    EXPECT_TRUE(show<Thenkoufrm>(nullptr));
    EXPECT_TRUE(allDone());
    return told("select GENDO_TANI from HON_MASTER where HON_CODE = 1001");
  };
  EXPECT_EQ(card({pickIn("介護認定", "要介護3")}), "27048");
  const QList<Step> asked{
      type("計画単位", "20000"), pickIn("介護認定", "要介護4"), reads("20,000単位で入力されています")};
  EXPECT_EQ(card(asked + QList{press("キャンセル")}), "20000");
  EXPECT_EQ(card({pickIn("介護認定", "要介護3"), press("OK")}), "27048");
  EXPECT_EQ(
      card({pickIn("介護認定", "認定なし"), reads("費用負担は、介護保険のままです"), press("OK")}), "0");
}

TEST(UserRules, age) {
  struct {
    QDate born, today;
    int years;
  } cases[] = {
      {{1940, 5, 3}, {2026, 5, 2}, 85},
      {{1940, 5, 3}, {2026, 5, 3}, 86},
      {{1940, 2, 29}, {2026, 2, 28}, 85},
      {{1940, 2, 29}, {2026, 3, 1}, 86},
  };
  for (const auto &c : cases) EXPECT_EQ(age(c.born, c.today), c.years) << qPrintable(display(c.today));
}

TEST(UserRules, insuredNumber) {
  const QList<std::pair<QString, QString>> cases{{"12", "12"}, {"123", "0000000123"},
      {" 1234 ", "0000001234"}, {"123456789", "0123456789"}, {"1234567890", "1234567890"}};
  for (const auto &[typed, stored] : cases) EXPECT_EQ(insuredNumber(typed), stored);
}

TEST(UserRules, rentalKind) {
  const QList<std::pair<QString, int>> cases{
      {"", 0}, {"01", 3}, {"10", 0}, {"11", 2}, {"21", 2}, {"22", 1}, {"26", 1}};
  for (const auto &[level, kind] : cases)
    EXPECT_EQ(rentalKind(level).value_or(RentalKind{}).YOBOU_F, kind) << qPrintable(level);
}

TEST(UserRules, whoWaitsForHisCertificationRentsByItsServiceAlready) {
  const struct {
    const char *level;
    CostClass::Code cost;
    qint64 kind;
  } cases[]{{"13", CostClass::Insured, 2}, {"13", CostClass::AppliedFor, 2}, {"23", CostClass::AppliedFor, 1},
      {"23", CostClass::SelfPay, 0}, {"01", CostClass::SelfPay, 3}, {"01", CostClass::Insured, 0}};
  for (const auto &c : cases) {
    Record user("HON_MASTER");
    user.start();
    followRentalKind(user);
    put(user, 0, {{"NINTEI_F", c.level}, {"HIYOU_F", c.cost}});
    EXPECT_EQ(user.integer("YOBOU_F"), c.kind) << c.level << " " << c.cost;
  }
}

TEST(UserRules, whoPaysAndWhichShareFollowEachOther) {
  Record user("HON_MASTER");
  user.start();
  limitNumbers(user);
  bindTerms(user, {.cardsShare = [] { return 70; }});
  const struct {
    const char *what, *column;
    qint64 value, costClass, insurance, assisted, funds;  // afterwards
  } cases[] = {
      {"has applied, by the card's share", "NIN_SINSEI_F", 2, 2, 70, 0, 0},
      {"insured, by the same", "HIYOU_F", 1, 1, 70, 0, 0},
      {"pays more", "HOKEN_RITU", 80, 1, 80, 0, 0},
      {"pays all", "HIYOU_F", 3, 3, 0, 1, 0},
      {"cannot have a share then", "HOKEN_RITU", 80, 3, 0, 1, 0},
      {"is insured again", "HIYOU_F", 1, 1, 80, 1, 0},
      {"gets public funds", "SEIKATUHOGO_F", 2, 1, 90, 2, 100},
      {"pays all again", "HIYOU_F", 3, 3, 0, 1, 0},
      {"gets public funds at once", "SEIKATUHOGO_F", 3, 1, 90, 3, 100},
      {"loses them", "SEIKATUHOGO_F", 1, 1, 80, 1, 0},
      {"empties the box: the card's again", "HOKEN_RITU", 0, 1, 70, 1, 0},
  };
  for (const auto &c : cases) {
    SCOPED_TRACE(c.what);
    user.set(c.column, c.value);
    EXPECT_EQ(user.integer("HIYOU_F"), c.costClass);
    EXPECT_EQ(user.integer("HOKEN_RITU"), c.insurance);
    EXPECT_EQ(user.integer("SEIKATUHOGO_F"), c.assisted);
    EXPECT_EQ(user.integer("KOUHI_RITU1"), c.funds);
  }
  for (const char *share : {"HOKEN_RITU", "KOUHI_RITU1", "KOUHI_RITU2"}) {
    for (int percent : {-1, 101, 900}) EXPECT_THROW(user.set(share, percent), Refused) << share << percent;
    EXPECT_NO_THROW(user.set(share, 100));
  }
}

TEST(Users, cardFillsTheInsuredNumberOnceSomebodyAgreesAndAsksWhenAnotherHasIt) {
  run("update HON_MASTER set HIHOKENNNO = '0000555555', HOKENNO = (select HOKENNO from HON_MASTER where "
      "HON_CODE = 1001)"
      " where HON_CODE = 1003");
  dmdata.dmHON_CODE = 1001;
  const auto fill = [](const QString &number) {
    return QList<Step>{type("被保険番号", number), press("終了"), reads("先頭に0を付けて")};
  };
  operate(fill("55555") + QList<Step>{press("キャンセル")} + fill("555555") +
          QList<Step>{press("OK"), reads("すでに登録されています"), press("キャンセル")} + fill("555556") +
          QList<Step>{press("OK")});
  EXPECT_TRUE(show<Thenkoufrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(userCard(1001).text("HIHOKENNNO"), "0000555556");
}
