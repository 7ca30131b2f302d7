// Sheets saved as a workbook.
#include <xlsxwriter.h>

#include <QApplication>
#include <QDir>
#include <QFile>
#include <QHash>
#include <QTemporaryDir>

#include "../files.h"
#include "../forms/progress_window.h"
#include "../meanwhile.h"
#include "sheet.h"

class Workbook {
public:
  explicit Workbook(const QString &path) : book(workbook_new(QFile::encodeName(path))) {}
  ~Workbook() {
    if (book) workbook_close(book);
  }
  void add(const Sheet &);
  void close() { check(workbook_close(std::exchange(book, nullptr))); }

private:
  lxw_workbook *book;
  QHash<QString, lxw_format *> formats;  // of the sheet being written

  static void check(lxw_error e) {
    if (e && isDiskFull(QDir::tempPath())) throw std::runtime_error(diskIsFull);
    if (e) throw std::runtime_error("ワークブックを作れません（" + std::string(lxw_strerror(e)) + "）");
  }
  lxw_format *format(const Sheet &, int style, const Value &);
  void write(lxw_worksheet *, const Sheet &, int row, int column);
  void setUp(lxw_worksheet *, const Sheet &);
};

static QByteArray numberFormat(const Value &v, Look look) {
  if (std::get_if<QDate>(&v)) return "yyyy/mm/dd";
  if (std::get_if<QTime>(&v)) return "hh:mm";
  if (std::get_if<QDateTime>(&v)) return "yyyy/mm/dd hh:mm";
  if (look == Look::Plain) return {};
  const auto *d = std::get_if<Decimal>(&v);
  return d && d->inUnits() % 10000 ? "#,##0.0###" : "#,##0";
}

lxw_format *Workbook::format(const Sheet &sheet, int style, const Value &v) {
  const Sheet::Style &s = sheet.styles[style];
  const QByteArray number = numberFormat(v, s.look);
  lxw_format *&f = formats[QString::number(style) + number];
  if (f) return f;
  f = workbook_add_format(book);
  format_set_font_name(f, s.type.font(1).family().toUtf8());
  format_set_font_size(f, s.type.size);
  if (s.type.bold) format_set_bold(f);
  if (s.type.underlined) format_set_underline(f, LXW_UNDERLINE_SINGLE);
  const auto align = s.type.align;
  format_set_align(f, align & Qt::AlignRight     ? LXW_ALIGN_RIGHT
                      : align & Qt::AlignHCenter ? LXW_ALIGN_CENTER
                                                 : LXW_ALIGN_LEFT);
  format_set_align(f, align & Qt::AlignTop      ? LXW_ALIGN_VERTICAL_TOP
                      : align & Qt::AlignBottom ? LXW_ALIGN_VERTICAL_BOTTOM
                                                : LXW_ALIGN_VERTICAL_CENTER);
  if (s.type.lines == 1)
    format_set_shrink(f);
  else
    format_set_text_wrap(f);
  const auto border = [](double line) {
    return line <= 0 ? LXW_BORDER_NONE : line < 0.3 ? LXW_BORDER_THIN : LXW_BORDER_MEDIUM;
  };
  format_set_top(f, border(s.above));
  format_set_bottom(f, border(s.below));
  format_set_left(f, border(s.before));
  format_set_right(f, border(s.after));
  if (s.grey > 0) {
    const int part = qRound(255 * (1 - s.grey));
    format_set_pattern(f, LXW_PATTERN_SOLID);
    format_set_fg_color(f, lxw_color_t(part << 16 | part << 8 | part));
  }
  if (!number.isEmpty()) format_set_num_format(f, number);
  return f;
}

void Workbook::write(lxw_worksheet *w, const Sheet &s, int row, int column) {
  const Sheet::Cell &c = s.lines[row].cells[column];
  if (!c.across) return;
  const Value &v = c.value;
  lxw_format *f = format(s, c.style, v);
  const auto r = lxw_row_t(row);
  const auto k = lxw_col_t(column);
  if (c.across > 1 || c.down > 1)
    check(worksheet_merge_range(w, r, k, r + c.down - 1, lxw_col_t(column + c.across - 1), "", f));
  const auto moment = [&](const QDate &d, const QTime &t) {
    lxw_datetime m{d.year(), d.month(), d.day(), t.hour(), t.minute(), double(t.second())};
    check(worksheet_write_datetime(w, r, k, &m, f));
  };
  if (auto *n = std::get_if<qint64>(&v)) check(worksheet_write_number(w, r, k, double(*n), f));
  if (auto *n = std::get_if<Decimal>(&v))
    check(worksheet_write_number(w, r, k, double(n->inUnits()) / 10000, f));
  if (auto *s = std::get_if<QString>(&v)) check(worksheet_write_string(w, r, k, s->left(32000).toUtf8(), f));
  if (auto *d = std::get_if<QDate>(&v)) moment(*d, {0, 0});
  if (auto *t = std::get_if<QTime>(&v)) moment({}, *t);
  if (auto *m = std::get_if<QDateTime>(&v)) moment(m->date(), m->time());
  if (!v.index()) check(worksheet_write_blank(w, r, k, f));
}

void Workbook::setUp(lxw_worksheet *w, const Sheet &s) {
  const auto inches = [](double millimetres) { return millimetres / 25.4; };
  worksheet_set_paper(w, 9);  // A4
  if (s.paper.width() > s.paper.height()) worksheet_set_landscape(w);
  worksheet_set_margins(w, inches(s.left), inches(s.right), inches(s.top), inches(s.bottom));
  worksheet_center_horizontally(w);
  worksheet_fit_to_pages(w, 1, uint16_t(s.pages));
  if (!s.heading.isEmpty()) {
    lxw_header_footer_options head{}, foot{};
    head.margin = inches(s.head);
    foot.margin = inches(s.foot);
    check(
        worksheet_set_header_opt(w, ("&C" + QString(s.heading).replace('&', "&&") + "&R&D").toUtf8(), &head));
    check(worksheet_set_footer_opt(w, "&R&P", &foot));
  }
  if (s.numbered) check(worksheet_set_footer(w, "&C&P / &N"));
  if (s.repeated) {
    check(worksheet_repeat_rows(w, 0, lxw_row_t(s.repeated - 1)));
    worksheet_freeze_panes(w, lxw_row_t(s.repeated), 0);
  }
  if (!s.area.isEmpty()) {
    const Sheet::Range r = Sheet::range(s.area);
    const int last = r.lastRow < 0 ? int(s.lines.size()) - 1 : r.lastRow;
    check(worksheet_print_area(
        w, lxw_row_t(qMax(0, r.row)), lxw_col_t(r.column), lxw_row_t(last), lxw_col_t(r.lastColumn)));
  }
  std::vector<lxw_row_t> breaks(s.breaks.begin(), s.breaks.end());
  breaks.push_back(0);  // ends the list
  if (breaks.size() > 1) check(worksheet_set_h_pagebreaks(w, breaks.data()));
}

void Workbook::add(const Sheet &s) {
  formats.clear();
  lxw_worksheet *w = workbook_add_worksheet(book, s.name.toUtf8());
  if (!w) throw std::runtime_error(("「" + s.name + "」という名前のシートは作れません").toStdString());
  setUp(w, s);
  for (int row = 0; row < s.lines.size(); ++row) {
    const Sheet::Line &line = s.lines[row];
    check(worksheet_set_row(w, lxw_row_t(row), qMin(409.0, s.heightOf(line) / 0.3528), nullptr));
    for (int c = 0; c < line.cells.size(); ++c) write(w, s, row, c);
    meanwhile();
  }
  for (int c = 0; c < s.columns.size(); ++c)
    check(worksheet_set_column(w, lxw_col_t(c), lxw_col_t(c), s.columns[c], nullptr));
}

static QString unused(const QString &path) {
  const QFileInfo wanted(path);
  QString free = path;
  for (int number = 2; QFile::exists(free); ++number)
    free = QString("%1/%2 (%3).%4")
               .arg(wanted.path(), wanted.completeBaseName(), QString::number(number), wanted.suffix());
  return free;
}

QString saveWorkbook(const QString &path, const QList<Sheet> &sheets) {
  QTemporaryDir
      folder;  // the library writes to a path of its own; the finished file then takes its place at once
  const QString whole = folder.filePath("book.xlsx");
  const ProgressIfFelt waiting(QApplication::activeModalWidget());
  Workbook book(whole);
  for (const Sheet &s : sheets) book.add(s);
  awaited([&] { book.close(); });
  QFile file(whole);
  if (!file.open(QIODevice::ReadOnly)) throw std::runtime_error("ワークブックを作れません");
  const QString place = unused(path);
  writeFile(place, [&](QIODevice &to) { to.write(file.readAll()); });
  return place;
}

QString savedWorkbook(const QString &path) { return "出力完了\n\n" + QDir::toNativeSeparators(path); }
