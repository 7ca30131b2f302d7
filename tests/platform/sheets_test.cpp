#include <gtest/gtest.h>

#include <QFile>
#include <QRegularExpression>
#include <QTemporaryDir>

#include "platform/print/preview.h"
#include "platform/sheets/xls_report.h"
#include "tests/operator/pictures.h"
#include "tests/operator/workbook.h"

// A list: a title, captions, and as many records as there are.
static Sheet payments() {
  Sheet s("入金", A4Across);
  s.heading = "入金一覧";
  s.put("A1:F1", {}, {.size = 12, .bold = true});
  s.list("A2", {{"件名", "KENMEI", 10}, {"伝票番号", "DEN_NO", 10}, {"氏名", "NAME", 18},
                   {"住所", "ADDRESS", 36}, {"入金日", "DAY", 12}, {"入金額", "AMOUNT", 12, Look::Amount}});
  return s;
}

// A form of one page, with merged cells.
static Sheet estimate() {
  Sheet s("RENTARU", A4Across);
  s.widths("A", {2, 18, 12, 12, 12, 12, 12, 14, 8, 12, 12, 12, 12});
  s.height(1, 30, 6);
  s.field("B1:D1", "YUBIN");
  s.field("B2:E2", "ADRESS");
  s.field("B4:E5", "name", {.size = 15, .mincho = true});
  s.frame("B4:E5", 0);
  s.put("F1:I2", "利用料金の御見積", {.size = 18, .align = Qt::AlignHCenter, .bold = true});
  s.put("L1", "見積NO", {.align = Qt::AlignRight});
  s.field("M1", "DEN_NO");
  s.put("L2", "日付", {.align = Qt::AlignRight});
  s.field("M2", "day", {.align = Qt::AlignLeft});
  s.field("K4:M4", "canpanyname", {.size = 12, .bold = true});
  s.put("B10:F10", "レンタル開始の場合の1月ご負担金額", {.size = 11});
  s.put("B12", "当月金額（税込）");
  s.field("C12:D12", "TOUGAKU", {.size = 14, .align = Qt::AlignRight, .bold = true}, Look::Amount);
  s.frame("B12:D12");
  for (int row = 13; row <= 30; ++row) {
    const auto cell = [&](const char *range, const QString &caption, const QString &name,
                          Look look = Look::Plain) {
      const QString place = QString(range).replace('#', QString::number(row));
      const Type type{.align = row == 13              ? Qt::AlignHCenter
                               : look == Look::Amount ? Qt::AlignRight
                                                      : Qt::AlignLeft};
      if (row == 14)
        s.field(place, name, type, look);
      else
        s.put(place, row == 13 ? Value(caption) : Value(), type, look);
    };
    cell("B#", "サービス名", "service");
    cell("C#:F#", "品名", "hinmei");
    cell("G#", "期間", "kikan");
    cell("H#", "費用区分", "hiyou");
    cell("I#", "数量", "suurixyou");
    cell("J#", "当月", "toukingaku", Look::Amount);
    cell("K#", "翌月", "yokukingaku", Look::Amount);
    cell("L#:M#", "備考", "bikou");
  }
  s.grid("B13:M30");
  s.ground("B13:M13");
  s.area = "B1:M30";
  return s;
}

static QList<Row> paid(int lines) {
  RowSet rows(QList<Column>{{"KENMEI", Kind::Text}, {"DEN_NO", Kind::Integer}, {"NAME", Kind::Text},
      {"ADDRESS", Kind::Text}, {"DAY", Kind::Day}, {"AMOUNT", Kind::Integer}});
  for (int i = 0; i < lines; ++i) {
    rows.add();
    rows.set(i, "KENMEI", i % 3 ? "レンタル" : "用品販売");
    rows.set(i, "DEN_NO", qint64(10240 + i));
    rows.set(i, "NAME", "山田 花子");
    rows.set(i, "ADDRESS",
        i % 9 ? "東京都世田谷区桜新町1-2-3"
              : "神奈川県横浜市青葉区あざみ野南四丁目五番六号　グリーンハイツ弐番館1203号室");
    rows.set(i, "DAY", QDate(2024, 4, 1).addDays(i % 30));
    rows.set(i, "AMOUNT", qint64(1200 * (i % 7)));
  }
  return rows.all();
}

static TXlsReport filled(int lines) {
  TXlsReport xls({estimate(), payments()});
  xls.BeginReport();
  xls.BeginSheet("入金", "1-" + QString::number(lines / 36 + 1));
  xls.PageLayout(0, 120, 9);
  xls.PageMargins(8, 4, 14, 14, 10, 10);
  xls.CellByName("A1") = "入金一覧2024/04/01～2024/04/30まで";
  xls.Records(paid(lines));
  xls.EndSheet();
  xls.BeginSheet("rentaru", "1");
  xls.PageLayout(0, 120, 9);
  xls.CellByName("YUBIN") = "〒　154-0015";
  xls.CellByName("ADRESS") = "東京都世田谷区桜新町1-2-3";
  xls.CellByName("name") = "山田 花子様";
  xls.CellByName("den_no") = 10240;
  xls.CellByName("day") = QDate(2024, 4, 8);
  xls.CellByName("canpanyname") = "株式会社 つえ福祉サービス";
  xls.CellByName("TOUGAKU") = 3600;
  xls.CellByName("service") = "特殊寝台";
  xls.CellByName("hinmei") = "介護用電動ベッド 3モーター";
  xls.CellByName("toukingaku") = 1200;
  xls.CellAt(2, 14) = "ベッド用サイドレール";
  xls.CellAt(9, 14) = 2400;
  xls.EndSheet();
  return xls;
}
static const Picture sheets(
    "demo-sheets", [] {}, [] { filled(90).PrintReport(nullptr); });

TEST(XlsReport, printsAndSavesTheSameSheets) {
  TXlsReport xls = filled(90);
  operate({reads("入金一覧2024/04/01～2024/04/30まで"), check([] {
             ASSERT_EQ(previewed->size(), 4);
             const QString last = previewed->at(2).words();
             EXPECT_TRUE(last.contains("伝票番号") && last.contains("10329") && last.contains("2024/04/30"));
             EXPECT_TRUE(previewed->last().words().contains("ベッド用サイドレール"));
           }),
      press("閉じる")});
  xls.PrintReport(nullptr);
  EXPECT_TRUE(allDone());

  QTemporaryDir folder;
  const QString saved = folder.filePath("出力/入金一覧.xlsx");
  xls.SaveReport(folder.filePath("出力/入金一覧.xls"));
  const QString list = inside(saved, "xl/worksheets/sheet1.xml"),
                texts = inside(saved, "xl/sharedStrings.xml");
  EXPECT_TRUE(list.contains(QRegularExpression("<c r=\"B92\" s=\"\\d+\"><v>10329</v>")));  // a number
  EXPECT_TRUE(list.contains(QRegularExpression("<c r=\"E3\" s=\"\\d+\"><v>45383</v>")));   // a day
  EXPECT_TRUE(texts.contains("東京都世田谷区桜新町1-2-3"));
  EXPECT_TRUE(inside(saved, "xl/worksheets/sheet2.xml").contains("<mergeCell ref=\"B4:E5\"/>"));

  EXPECT_THROW(xls.SaveReport(saved + "/一覧.xlsx"), std::runtime_error);
  EXPECT_EQ(xls.SaveReport(saved), folder.filePath("出力/入金一覧 (2).xlsx"));
  EXPECT_EQ(inside(saved, "xl/sharedStrings.xml"), texts);
}

TEST(XlsReport, refusesWhatTheSheetsDoNotHave) {
  TXlsReport xls = filled(1);
  EXPECT_THROW(xls.BeginSheet("売上", "1"), std::runtime_error);
  xls.BeginSheet("入金", "1");
  EXPECT_THROW(xls.CellByName("NYUGAKU2"), std::runtime_error);
  EXPECT_THROW(xls.CellAt(-1, 0), std::logic_error);
}
