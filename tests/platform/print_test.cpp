#include <gtest/gtest.h>
#include <sys/resource.h>

#include <QFile>
#include <QTemporaryDir>
#include <csignal>

#include "platform/print/paper.h"
#include "tests/operator/operator.h"
#include "tests/operator/pictures.h"

// Sales of a small firm, so many lines, with a long address here and there.
static void fill(RowSet &rows, int lines) {
  const QStringList names{"山田 花子", "佐々木 小次郎", "五十嵐 久美子", "林 一", "長谷川 正右衛門"},
      places{"東京都世田谷区桜新町1-2-3",
          "神奈川県横浜市青葉区あざみ野南四丁目五番六号　グリーンハイツあざみ野弐番館1203号室",
          "埼玉県川口市本町2-1"};
  rows.fields = {{"伝票番号", "NO", 9}, {"日付", "DAY", 11}, {"利用者名", "NAME", 16}, {"住所", "PLACE", 40},
      {"数量", "COUNT", 5, Look::Amount}, {"売上", "SALES", 11, Look::Total},
      {"利益", "PROFIT", 11, Look::Total}};
  for (int i = 0; i < lines; ++i) {
    rows.add();
    rows.set(i, "NO", qint64(10240 + i));
    rows.set(i, "DAY", QDate(2024, 4, 1).addDays(i % 30));
    rows.set(i, "NAME", names[i % 5]);
    rows.set(i, "PLACE", places[i % 7 % 3]);
    rows.set(i, "COUNT", qint64(i % 4 + 1));
    rows.set(i, "SALES", qint64(1500) * (i % 40 + 1));
    rows.set(i, "PROFIT", qint64(400) * (i % 40) - 2000);
  }
}
static const QList<Column> sales{{"NO", Kind::Integer}, {"DAY", Kind::Day}, {"NAME", Kind::Text},
    {"PLACE", Kind::Text}, {"COUNT", Kind::Integer}, {"SALES", Kind::Integer}, {"PROFIT", Kind::Integer}};

static const Picture list(
    "demo-list", [] {},
    [] {
      RowSet rows(sales);
      fill(rows, 120);
      preview(nullptr, Paper{"月次売上一覧", "期間　2024/04/01～2024/04/30", rows});
    });

// A sales forecast: a heading over each month, more columns than fit with their texts on one line.
static const Picture wide(
    "demo-wide-list", [] {},
    [] {
      QList<Column> columns{{"STAFF", Kind::Text}, {"PLACE", Kind::Text}, {"NOTE", Kind::Text}};
      QList<Field> fields{{"担当", "STAFF", 12}, {"住所", "PLACE", 40}, {"備考", "NOTE", 60}};
      for (int month = 4; month < 11; ++month) {
        const QString m = QString::number(month);
        columns << Column{"N" + m, Kind::Integer} << Column{"A" + m, Kind::Integer};
        fields << Field{m + "月\n件", "N" + m, 5, Look::Total}
               << Field{m + "月\n見込み額", "A" + m, 11, Look::Total};
      }
      RowSet rows(columns);
      rows.fields = fields;
      for (int i = 0; i < 40; ++i) {
        rows.add();
        rows.set(i, "STAFF", i % 2 ? "鈴木 次郎" : "五十嵐 久美子");
        rows.set(
            i, "PLACE", i % 3 ? "東京都世田谷区桜新町1-2-3" : "神奈川県横浜市青葉区あざみ野南四丁目五番六号");
        if (i % 4 == 0)
          rows.set(i, "NOTE",
              "次回は、ご家族が同席される日に訪問します。"
              "「手すり」の取り付けについて、ケアマネージャーと相談中です。");
        for (int month = 4; month < 11; ++month) {
          rows.set(i, "N" + QString::number(month), qint64(i % (month + 1)));
          rows.set(i, "A" + QString::number(month), qint64(i % (month + 1)) * 128000);
        }
      }
      preview(
          nullptr, Paper{.title = "月別ストック一覧", .period = {}, .rows = rows, .notes = {"担当　全社員"}});
    });

static const QString firm = "株式会社 つえ福祉サービス";

static void firmBlock(Page &p, double x, double y) {
  y = p.text({x, y, 75}, firm, {.size = 11, .bold = true});
  p.facts({x, y + 1, 75},
      {{"事業所番号", "1370000000"}, {"〒", "154-0015"}, {"住所", "東京都世田谷区桜新町1-2-3"},
          {"建物名", "サザンビル2階"}, {"電話番号", "03-0000-0000"}, {"FAX番号", "03-0000-0001"}});
}

// A contract in the face of letters, with more lines than its first page holds.
static Pages contract(int lines, const QString &copy) {
  RowSet rows(QList<Column>{{"CODE", Kind::Integer}, {"TAIS", Kind::Text}, {"NAME", Kind::Text},
      {"MODEL", Kind::Text}, {"START", Kind::Day}, {"COUNT", Kind::Integer}, {"FEE", Kind::Integer},
      {"SHARE", Kind::Integer}});
  const QStringList names{"介護用電動ベッド 3モーター", "ベッド用サイドレール", "歩行器", "車いす"};
  for (int i = 0; i < lines; ++i) {
    rows.add();
    rows.set(i, "CODE", qint64(1001 + i));
    rows.set(i, "TAIS", QString("00170-%1").arg(i, 6, 10, QChar('0')));
    rows.set(i, "NAME", names[i % 4]);
    rows.set(i, "MODEL", QString("KQ-%1").arg(63300 + i));
    rows.set(i, "START", QDate(2024, 4, 8));
    rows.set(i, "COUNT", qint64(1));
    rows.set(i, "FEE", qint64(i % 5 ? 12000 : 0));
    rows.set(i, "SHARE", qint64(i % 5 ? 1200 : 0));
  }

  Document d("レンタル契約書", A4);
  d.every.text({15, 12, 180, 9}, "レンタル契約書", {.size = 17, .align = Qt::AlignHCenter, .mincho = true});
  d.every.text({150, 9, 45, 5}, copy, {.align = Qt::AlignRight});
  d.every.facts({150, 15, 45}, {{"契約日", "2024/04/08"}, {"伝票番号", "10240"}});
  d.top = 30;
  d.numberPages();

  d.text({15, 30, 80}, "ご利用者（甲）");
  d.text({15, 37, 90}, "〒154-0015\n東京都世田谷区桜新町1-2-3\nグリーンハイツ203号室", {.mincho = true});
  d.text({15, 53, 90, 9}, "山田 花子 様", {.size = 15, .mincho = true});
  d.line(15, 62, 100, 62);
  d.text({120, 30, 75}, "（乙）");
  firmBlock(d, 120, 36);
  d.y = d.text({15, 74, 180},
      "ご利用者（以下「甲」といいます）と当社（以下「乙」といいます）は、"
      "別紙契約条項に従い、以下の通りレンタル契約を締結します。"
      "この契約の成立を証するために本書2通を作成し、甲と乙が各1通を保有します。",
      {.size = 10, .mincho = true});
  d.y = d.text({15, d.y + 3, 180}, "1．物件", {.size = 10}) + 1;
  d.table({
      .columns = {{"商品番号\nTAISコード", 27, {"CODE", "TAIS"}}, {"品名\n型式", 0, {"NAME", "MODEL"}},
          {"開始日", 22, {"START"}, Look::Plain, Qt::AlignHCenter}, {"数量", 12, {"COUNT"}, Look::Amount},
          {"月額レンタル料", 27, {"FEE"}, Look::Total}, {"お客様負担月額", 27, {"SHARE"}, Look::Total}},
      .rows = rows.all(),
      .atLeast = 10,
  });
  d.need(62);
  d.y = d.facts({15, d.y + 4, 180, 7},
      {{"2．介護保険事業者", "さくら居宅介護支援事業所"}, {"3．担当ケアマネージャー", "佐藤 恵 様"},
          {"4．介護保険利用", "介護保険利用"}, {"5．生活保護", "無"},
          {"6．お支払方法", "口座引落　翌月27日", 2}},
      2, {});
  d.text({15, d.y + 4, 115},
      "※利用期間が、半月の場合は、請求額が、半分になります。\n"
      "物件に不具合が、発生した場合は、当社にご連絡ください。");
  d.stamps(195, d.y + 4, {"査印", "担当", "確認"});
  return d;
}
static const Picture twoCopies(
    "demo-contract", [] {},
    [] { preview(nullptr, contract(24, "（お客様用）") + contract(3, "（当社控え用）")); });

struct Addressee {
  QString postal, address, building, name, person;
};
static const QList<Addressee> addressees{
    {"154-0015", "東京都世田谷区桜新町1-2-3", "グリーンハイツ203号室", "山田 花子 様", ""},
    {"225-0024", "神奈川県横浜市青葉区市ケ尾町一丁目二番地三号　市ケ尾ガーデンテラス弐番館", "1203号室",
        "さくら居宅介護支援事業所", "佐藤 恵 様"},
};

static const Picture labels(
    "demo-labels", [] {},
    [] {
      Document d("ラベル", A4);
      d.left = d.top = 10;
      d.right = 200;
      d.bottom = 287;
      for (int i = 0; i < 19; ++i) {
        const Addressee &a = addressees[i % 2];
        const Box l = d.label(95, 34.7);
        d.text({l.x + 5, l.y + 2, 85, 5}, "〒 " + a.postal, {.size = 10});
        d.text({l.x + 5, l.y + 7.4, 85, 5}, a.address, {.size = 10, .lines = 1});
        d.text({l.x + 5, l.y + 12.7, 85, 5}, a.building, {.size = 10});
        d.text({l.x + 5, l.y + 18, 85, 6}, a.name, {.size = 12, .bold = true});
        d.text({l.x + 5, l.y + 24, 85, 5}, a.person, {.size = 12});
        d.text({l.x + 5, l.y + 28, 85, 5}, "担当　鈴木", {.size = 8, .align = Qt::AlignRight});
      }
      preview(nullptr, d);
    });

static const Picture mail(
    "demo-mail", [] {},
    [] {
      Document card("葉書", Postcard);
      const Addressee &a = addressees[1];
      const double boxes[]{46.6, 54.0, 60.6, 68.8, 75.1, 81.0, 87.3};
      QString digits = a.postal;
      digits.remove('-');
      for (int i = 0; i < 7; ++i) card.text({boxes[i], 13.8, 5, 6}, digits[i], {.size = 14, .mincho = true});
      card.text({12.2, 37.6, 76.5, 6}, a.address, {.size = 10, .mincho = true, .lines = 1});
      card.text({12.2, 43.7, 76.5, 6}, a.building, {.size = 10, .mincho = true});
      card.text({18.5, 50, 70, 6}, a.name, {.size = 11});
      card.text({18.5, 56, 70, 6}, a.person, {.size = 11, .mincho = true});

      Document letter("封書", EnvelopeDL);
      letter.text({31, 16, 170, 6}, "〒 " + a.postal, {.size = 12, .mincho = true});
      letter.text({32, 23, 170, 7}, a.address, {.size = 12, .mincho = true});
      letter.text({48, 38, 117, 8}, a.name, {.size = 14});
      letter.text({48, 50, 117, 8}, a.person, {.size = 14});
      firmBlock(letter, 140, 68);

      Document fax("FAX送信案内", A4);
      fax.cell({60, 15, 90, 14}, "FAX送信案内", {.size = 20, .align = Qt::AlignHCenter},
          {.line = 0.5, .round = 3});
      fax.cell({15, 45, 8, 36}, "送信先", {.size = 10, .align = Qt::AlignHCenter}, {.grey = 0.07});
      fax.cell({23, 45, 172, 36}, "さくら居宅介護支援事業所 御中\n佐藤 恵様、田中 一郎様", {.size = 13});
      fax.html({15, 95, 180, 100},
          "<p>いつもお世話になっております。</p><p><b>福祉用具</b>の<u>納品日</u>のご案内です。</p>");
      preview(nullptr, card + letter + fax);
    });

TEST(Type, aTextStaysInItsBox) {
  const double em = 0.3528;  // of one point
  const Type type{.size = 10};
  struct Case {
    QString text;
    double letters;  // the box's width
    QStringList lines;
  };
  for (const Case &c : QList<Case>{
           {"当社にご連絡ください。", 10, {"当社にご連絡くださ", "い。"}},
           {"契約（以下「甲」）", 4, {"契約（以", "下", "「甲」）"}},
           {"東京都港区芝 1-2-3", 7, {"東京都港区芝", "1-2-3"}},
           {"一行目\n二行目", 5, {"一行目", "二行目"}},
           {"ABCDEFGHIJKLMNOPQRST", 5, {"ABCDEFG", "HIJKLMN", "OPQRST"}},
       })
    EXPECT_EQ(brokenAt(c.letters * 10 * em, c.text, type), c.lines) << c.text.toStdString();

  const QString name = "医療法人社団さくら会";
  EXPECT_EQ(fitted(name, type, 9 * 10 * em, 20).lines, QStringList{name});  // a little smaller, not broken
  for (int times : {1, 3, 7, 60}) {
    const Fitted f = fitted(name.repeated(times), type, 40, 12);
    EXPECT_LE(f.lines.size() * f.type.lineHeight(), 12.3);
    for (const QString &line : f.lines) EXPECT_LE(widthOf(line, f.type), 40.01);
    EXPECT_EQ(f.lines.join(QString()) == name.repeated(times), times < 60);
  }
}

TEST(Paper, aListIsPrintedAsItStandsOnScreen) {
  RowSet rows(sales);
  fill(rows, 200);
  rows.set(7, "PLACE", QString("長い住所").repeated(120));
  rows.filter([](const Row &r) { return r.integer("COUNT") < 3 || r.integer("NO") == 10247; });
  rows.order("NO", Qt::DescendingOrder);
  const Pages printed = pages({"月次売上一覧", "期間", rows, {}, "（社内用）", {{"PROFIT", "23%"}}});

  QStringList numbers;
  for (const Page &p : printed) {
    for (const QString &word : p.words().split('\n'))
      if (word.size() == 5 && word.startsWith("10")) numbers << word;
    EXPECT_TRUE(p.words().contains("月次売上一覧") && p.words().contains("利用者名"));
  }
  ASSERT_EQ(numbers.size(), 101);
  EXPECT_EQ(numbers.first(), "10437");
  EXPECT_TRUE(std::is_sorted(numbers.rbegin(), numbers.rend()));
  const QString last = printed.last().words();
  EXPECT_TRUE(last.contains("合計 101件") && last.contains("23%"));
  EXPECT_TRUE(last.contains(display(rows.total("SALES"), Look::Total)));
  EXPECT_TRUE(last.contains(QString("%1 / %1").arg(printed.size())));
  EXPECT_TRUE(printed.says(QString("長い住所").repeated(120)));
}

TEST(Document, copiesFollowEachOtherWithTheirOwnNumbers) {
  const Pages both = contract(24, "（お客様用）") + contract(3, "（当社控え用）");
  ASSERT_EQ(both.size(), 3);
  EXPECT_TRUE(both[1].words().contains("商品番号TAISコード") && both[1].words().contains("2 / 2"));
  EXPECT_FALSE(both[1].words().contains("山田 花子"));
  EXPECT_TRUE(both[1].words().contains("228,000") && both[2].words().contains("24,000"));
  EXPECT_TRUE(both[2].words().contains("（当社控え用）") && both[2].words().contains("1 / 1"));
}

TEST(Document, aNameAndItsModelStayTogetherBesideALongText) {
  RowSet rows(QList<Column>{{"NAME", Kind::Text}, {"MODEL", Kind::Text}, {"REASON", Kind::Text}});
  rows.add();
  rows.set(0, "REASON", "一行目\n二行目\n三行目");
  const auto ending = [&](const QStringList &names) {
    Document d("内訳書", A4);
    d.table({.columns = {{"内容", 0, names}, {"根拠", 40, {"REASON"}}}, .rows = rows.all()});
    return d.y;
  };
  EXPECT_DOUBLE_EQ(ending({"NAME", "MODEL"}), ending({"NAME"}));
}

TEST(Document, laterPagesSayWhoseTheyAre) {
  Document d("利用報告", A4);
  d.head("", {}, 14);
  d.subject = "10240_山田 花子";
  for (int i = 0; i < 2; ++i) {
    d.newPage();
    d.paragraph("本文");
  }
  const Pages all = d;
  const QString whose = "10240　山田 花子";
  EXPECT_FALSE(all[0].words().contains(whose));
  EXPECT_TRUE(all[1].words().contains(whose) && all[2].words().contains(whose));
}

TEST(Preview, scrollsByTheArrowKeys) {
  operate(QList<Step>{reads("1 / 2 ページ")} + QList<Step>(15, key(Qt::Key_Down)) +
          QList<Step>{reads("2 / 2 ページ"), press("閉じる")});
  preview(nullptr, contract(24, ""));
  EXPECT_TRUE(allDone());
}

TEST(Document, isSavedWholeOrNotAtAll) {
  QTemporaryDir folder;
  const QString file = folder.filePath("契約.pdf");
  const auto limit = [](rlim_t bytes) {
    const rlimit most{bytes, RLIM_INFINITY};
    setrlimit(RLIMIT_FSIZE, &most);
  };
  const auto former = std::signal(SIGXFSZ, SIG_IGN);
  for (const rlim_t bytes : {4096, 16384}) {  // as a disk that is nearly full, it takes a part
    limit(bytes);
    EXPECT_THROW(contract(24, "").savePdf(file), std::runtime_error);
    limit(RLIM_INFINITY);
    EXPECT_FALSE(QFile::exists(file));
  }
  std::signal(SIGXFSZ, former);
}

TEST(Preview, savesWithoutAPrinter) {
  qputenv("CUPS_SERVER", "localhost:1");  // nobody there, whatever this machine has
  QTemporaryDir folder;
  const QString file = folder.filePath("契約/控え");
  const auto size = [&] { return QFile(file + ".pdf").size(); };
  operate({reads("レンタル契約書"), reads("1 / 2 ページ"), key(Qt::Key_PageDown), reads("2 / 2 ページ"),
      press("印刷"), reads("プリンターが登録されていません"), press("OK"), press("PDFで保存"), keys(file),
      key(Qt::Key_Return), press("PDFで保存"), keys(file), key(Qt::Key_Return), reads("置き換えますか"),
      press("キャンセル"), key(Qt::Key_Escape), press("拡大"), press("閉じる")});
  EXPECT_TRUE(preview(nullptr, contract(24, "")));
  EXPECT_TRUE(allDone());
  EXPECT_GT(size(), 10000);
  EXPECT_THROW(contract(1, "").savePdf("/proc/契約.pdf"), std::runtime_error);

  Transaction t;
  EXPECT_THROW(preview(nullptr, contract(1, "")), std::logic_error);
}
