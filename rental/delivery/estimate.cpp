// The estimate for a user: what the new rental and those already running cost this month and from the next one on
#include "app/dm_data.h"
#include "platform/database/month.h"
#include "platform/sheets/xls_report.h"
#include "rental/delivery/workbooks.h"
#include "vouchers/printed.h"

namespace {
constexpr int firstRow = 14, rowsAtLeast = 17;

Sheet design(int rows) {
  Sheet s("RENTARU", A4Across);
  s.widths("A", {1, 21, 14, 9, 9, 9, 8, 15, 6, 12, 12, 10, 22});
  s.field("B1:E1", "YUBIN");
  s.field("B2:E2", "ADRESS");
  s.field("B3:E3", "TATEMONO");
  s.field("B5:E5", "name", {.size = 15, .underlined = true});
  s.put("F1:J2", "利用料金の御見積", {.size = 18, .align = Qt::AlignHCenter, .bold = true});
  s.put("B7", "事業者名");
  s.field("C7:F7", "sisetuname");
  s.put("B8", "ケアマネージャー");
  s.field("C8:F8", "keaname");
  const auto right = [&](int row, const QString &caption, const QString &name) {
    s.put(QString("L%1").arg(row), caption, {.size = 8});
    s.field(QString("M%1").arg(row), name, {.align = Qt::AlignLeft});
  };
  right(1, "見積NO", "DEN_NO");
  right(2, "日付", "day");
  right(3, "事業者番号", "campanyjino");
  s.field("K4:M4", "canpanyname", {.size = 12, .bold = true});
  s.field("K5:M5", "canpanyyubin");
  s.field("K6:M6", "canpanyadres");
  s.field("K7:M7", "canpanytatemono");
  right(8, "電話番号", "campanytel");
  right(9, "FAX", "canpanyfax");
  right(10, "E-MAIL", "campanye_mail");
  right(11, "担当者", "syain");
  s.put("B10:F10", "レンタル開始の場合の1月ご負担金額", {.size = 11});
  const Type sum{.size = 14, .align = Qt::AlignRight, .bold = true};
  s.put("B12", "当月金額（税込）", {.size = 10});
  s.field("C12", "TOUGAKU", sum, Look::Amount);
  s.put("D12:F12", "翌月以降金額（税込）", {.size = 10, .align = Qt::AlignRight});
  s.field("G12:H12", "yokugaku", sum, Look::Amount);

  struct Column {
    QString range, caption, name;
    Look look = Look::Plain;
  };
  const QList<Column> columns{{"B", "サービス名", "service"}, {"C:F", "品名", "hinmei"}, {"G", "期間", "kikan"},
      {"H", "費用区分", "hiyou"}, {"I", "数量", "suurixyou", Look::Amount}, {"J", "当月", "toukingaku", Look::Amount},
      {"K", "翌月", "yokukingaku", Look::Amount}, {"L:M", "備考", "bikou"}};
  const int last = firstRow + qMax(rows, rowsAtLeast) - 1;
  for (int row = firstRow - 1; row <= last; ++row)
    for (const Column &c : columns) {
      const QStringList ends = c.range.split(':');
      QString place = ends.first() + QString::number(row);
      if (ends.size() > 1) place += ":" + ends.last() + QString::number(row);
      const Type type{.align = row < firstRow           ? Qt::AlignHCenter
                               : c.look == Look::Amount ? Qt::AlignRight
                                                        : Qt::AlignLeft};
      row == firstRow ? s.field(place, c.name, type, c.look)
                      : s.put(place, row < firstRow ? Value(c.caption) : Value(), type, c.look);
    }
  s.grid(QString("B%1:M%2").arg(firstRow - 1).arg(last));
  s.ground(QString("B%1:M%1").arg(firstRow - 1));
  s.area = "B:M";
  if (rows > rowsAtLeast) s.numbered = true, s.repeated = firstRow - 1;
  return s;
}

QString costClass(const Row &line, qint64 SEIKATUHOGO_F) {
  return SEIKATUHOGO_F > 1 ? "生活保護利用" : Choices{{1, "介護保険利用"}, {3, "個人負担"}}.text(line["HIYOU_F"]);
}

QString stateOf(const Row &line) {
  if (line.integer("STOP_F") == 2) return "当月再開";
  if (line.integer("STOP_F") == 1) return "休止中";
  if (line.integer("END_F") == 1) return "当月終了";
  return line.has("RENTARU_KAISIDAY") && Month(line.day("RENTARU_KAISIDAY")) == Month::current() ? "レンタル中（開始)"
                                                                                                 : "レンタル中（継続)";
}
}  // namespace

void printEstimate(QWidget *owner) {
  const Printed r(dmdata.dmDEN_NO);
  const qint64 ratio = r.header.integer("HOKEN_RITU"), assistance = r.header.integer("SEIKATUHOGO_F");
  dmdata.dmHON_CODE = r.header.integer("HON_CODE");
  const Month now = Month::current();
  const Rows others = connection->rows(
      "select * from RENTARU_TYU where HON_CODE = :USER and DEN_NO <> :NO and HAJIME <= :LAST and OWARI >= :FIRST"
      " order by RENTARU_KAISIDAY, NO_ID",
      {{"USER", dmdata.dmHON_CODE}, {"NO", dmdata.dmDEN_NO}, {"FIRST", now.first()}, {"LAST", now.last()}});

  RowSet list({{"service"}, {"hinmei"}, {"kikan"}, {"hiyou"}, {"suurixyou", Kind::Integer},
      {"toukingaku", Kind::Integer}, {"yokukingaku", Kind::Integer}, {"bikou"}});
  const auto add = [&](const Rows &lines, auto &&remark) {
    RowSet full;
    full.take(lines);
    countFullMonths(full, ratio);
    for (int i = 0; i < lines.size(); ++i) {
      const Row &line = lines[i];
      const bool charged = line.integer("RENTARU_KIKAN_F") != 3 && !line.integer("END_F");
      const int row = list.add();
      list.set(row, "service", line["SERVICE_NAME"]);
      list.set(row, "hinmei", line["HINMEI"]);
      list.set(row, "kikan", line["RENTARU_KIKAN"]);
      list.set(row, "hiyou", costClass(line, assistance));
      list.set(row, "suurixyou", line["M_SURIXYOU"]);
      list.set(row, "toukingaku", line.integer("RIYOUSA_SEIKYU"));
      list.set(row, "yokukingaku", charged ? full[i].integer("RIYOUSA_SEIKYU") : 0);
      list.set(row, "bikou", remark(line));
    }
  };
  Rows own;
  own.columns = r.lines.size() ? r.lines[0].columns : others.columns;
  own.append(r.lines.all());
  add(own, [](const Row &) { return QString("レンタル新規"); });
  add(others, stateOf);

  const Row firm = connection->row("select * from CAMPANY_INF");
  TXlsReport xls({design(list.size())});
  xls.BeginReport();
  xls.BeginSheet("RENTARU", QString("1-%1").arg((list.size() - 1) / rowsAtLeast + 1));
  xls.PageLayout(0, 120, 9);
  const std::pair<const char *, QString> texts[] = {{"YUBIN", "〒　" + r.text("YUBIN")}, {"ADRESS", r.text("ADDRESS")},
      {"TATEMONO", r.text("TATEMONO")}, {"name", r.sama("NAME")}, {"sisetuname", r.text("SYSSETU_NME")},
      {"keaname", r.sama("KEAMANENAME")}, {"DEN_NO", r.text("DEN_NO")}, {"campanyjino", firm.text("JIGIXYOUSIXYA_NO")},
      {"canpanyname", firm.text("CAMPANY_NAME")}, {"canpanyyubin", "〒" + firm.text("CAMPANY_YUBIN")},
      {"canpanyadres", firm.text("CAMPANY_ADDRESS")}, {"canpanytatemono", firm.text("CAMPAMY_TATEMONO")},
      {"campanytel", firm.text("CAMPANY_TEL")}, {"canpanyfax", firm.text("CAMPANY_FAX")},
      {"campanye_mail", firm.text("CAMPANY_EMAIL")}, {"syain", r.text("SYAIN")}};
  for (const auto &[name, text] : texts) xls.CellByName(name) = text;
  xls.CellByName("day") = Clock::today();
  xls.CellByName("TOUGAKU") = list.total("toukingaku").rounded();
  xls.CellByName("yokugaku") = list.total("yokukingaku").rounded();
  if (list.size())
    xls.Records(list.all(), {{"service", "service"}, {"hinmei", "hinmei"}, {"kikan", "kikan"}, {"hiyou", "hiyou"},
                                {"suurixyou", "suurixyou"}, {"toukingaku", "toukingaku"},
                                {"yokukingaku", "yokukingaku"}, {"bikou", "bikou"}});
  xls.EndSheet();
  xls.PrintReport(owner);
}
