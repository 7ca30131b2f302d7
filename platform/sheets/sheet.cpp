#include "sheet.h"

#include <QRegularExpression>

static int columnOf(const QString &letters) {
  int n = 0;
  for (QChar c : letters) n = n * 26 + c.toUpper().unicode() - 'A' + 1;
  return n - 1;
}

QString Sheet::letters(int column) {
  const QString last(QChar('A' + column % 26));
  return column < 26 ? last : letters(column / 26 - 1) + last;
}

Sheet::Range Sheet::range(const QString &text) {
  static const QRegularExpression form(
      "^([A-Z]{1,3})(\\d*)(?::([A-Z]{1,3})(\\d*))?$", QRegularExpression::CaseInsensitiveOption);
  const auto m = form.match(text);
  if (!m.hasMatch())
    throw std::runtime_error(("「" + text + "」は、シートの場所ではありません").toStdString());
  Range r{columnOf(m.captured(1)), m.captured(2).toInt() - 1, 0, 0};
  const bool one = m.captured(3).isEmpty();
  r.lastColumn = one ? r.column : columnOf(m.captured(3));
  r.lastRow = one ? r.row : m.captured(4).toInt() - 1;
  return r;
}

Sheet::Cell &Sheet::cell(int column, int row) {
  if (lines.size() <= row) lines.resize(row + 1);
  if (lines[row].cells.size() <= column) lines[row].cells.resize(column + 1);
  return lines[row].cells[column];
}

void Sheet::widths(const QString &first, const QList<double> &wide) {
  const int from = columnOf(first);
  while (columns.size() < from + wide.size()) columns << 9;
  for (int i = 0; i < wide.size(); ++i) columns[from + i] = wide[i];
}

void Sheet::height(int first, int last, double millimetres) {
  for (int row = first - 1; row < last; ++row) {
    cell(0, row);
    lines[row].height = millimetres;
  }
}

void Sheet::merge(const Range &r, const Type &type, Look look) {
  for (int row = r.row; row <= r.lastRow; ++row)
    for (int column = r.column; column <= r.lastColumn; ++column) cell(column, row).across = 0;
  Cell &c = cell(r.column, r.row);
  c.across = r.lastColumn - r.column + 1;
  c.down = r.lastRow - r.row + 1;
  Style s = styles[c.style];
  s.type = type;
  s.look = look;
  c.style = int(styles.size());
  styles << s;
}

void Sheet::put(const QString &where, const Value &value, const Type &type, Look look) {
  const Range r = range(where);
  merge(r, type, look);
  cell(r.column, r.row).value = value;
}

void Sheet::field(const QString &where, const QString &name, const Type &type, Look look) {
  const Range r = range(where);
  merge(r, type, look);
  names[name.toCaseFolded()] = r;
}

// Each cell once, a merged one as a whole.
void Sheet::restyle(
    const QString &where, const std::function<void(Style &, const Range &, const Range &)> &change) {
  const Range all = range(where);
  for (int row = all.row; row <= all.lastRow; ++row)
    for (int column = all.column; column <= all.lastColumn; ++column) {
      Cell &c = cell(column, row);
      if (!c.across) continue;
      Style s = styles[c.style];
      change(s, {column, row, column + c.across - 1, row + c.down - 1}, all);
      c.style = int(styles.indexOf(s));
      if (c.style >= 0) continue;
      c.style = int(styles.size());
      styles << s;
    }
}

void Sheet::grid(const QString &range, double line) {
  restyle(
      range, [=](Style &s, const Range &, const Range &) { s.above = s.below = s.before = s.after = line; });
}

void Sheet::frame(const QString &range, double line) {
  restyle(range, [=](Style &s, const Range &cell, const Range &all) {
    if (cell.row == all.row) s.above = line;
    if (cell.lastRow == all.lastRow) s.below = line;
    if (cell.column == all.column) s.before = line;
    if (cell.lastColumn == all.lastColumn) s.after = line;
  });
}

void Sheet::ground(const QString &range, double grey) {
  restyle(range, [=](Style &s, const Range &, const Range &) { s.grey = grey; });
}

void Sheet::list(const QString &place, const QList<Field> &all) {
  const Range r = range(place);
  fields = all;
  first = {r.column, r.row + 1, r.column, r.row + 1};
  for (int i = 0; i < all.size(); ++i) {
    const QString column = letters(r.column + i);
    const QString caption = column + QString::number(r.row + 1), record = column + QString::number(r.row + 2);
    const bool amount = all[i].look != Look::Plain;
    widths(column, {double(all[i].width)});
    const Type type{.align = amount ? Qt::AlignRight : Qt::AlignLeft};
    put(caption, all[i].caption, type);
    field(record, all[i].name, type, all[i].look);
    restyle(caption, [](Style &s, const Range &, const Range &) {
      s.grey = captionGrey;
      s.above = s.below = 0.2;
    });
    restyle(record, [](Style &s, const Range &, const Range &) { s.below = 0.1; });
  }
  repeated = r.row + 1;
}

void Sheet::record(int place, const Row &r) {
  if (place) copyLook(first.row, first.row + place);
  for (int i = 0; i < fields.size(); ++i) {
    const Field &f = fields[i];
    at(first.column + i, first.row + place) = f.choices.isEmpty() ? r[f.name] : f.choices.text(r[f.name]);
  }
}

Value &Sheet::at(int column, int row) {
  if (column < 0 || row < 0) throw std::logic_error("no such cell");
  while (lines.size() <= row) {
    lines.resize(lines.size() + 1);
    if (lines.size() > 1) copyLook(int(lines.size()) - 2, int(lines.size()) - 1);
  }
  return cell(column, row).value;
}

Value &Sheet::at(const QString &wanted) {
  if (const auto r = names.constFind(wanted.toCaseFolded()); r != names.constEnd())
    return at(r->column, r->row);
  static const QRegularExpression place("^[A-Za-z]{1,2}[1-9]\\d*$");
  if (!place.match(wanted).hasMatch())
    throw std::runtime_error(
        ("シート「" + name + "」に、「" + wanted + "」というセルはありません").toStdString());
  const Range r = range(wanted);
  return at(r.column, r.row);
}

void Sheet::copyLook(int from, int to) {
  if (from < 0 || from >= lines.size()) throw std::logic_error("no such row");
  cell(0, to);
  Line copy = lines[from];
  int covered = 0;  // by a merged cell of the same row
  for (Cell &c : copy.cells) {
    c.value = {};
    c.down = 1;
    if (c.across) covered = c.across;
    if (covered-- <= 0) c = Cell();
  }
  lines[to] = copy;
}

double Sheet::widthOf(int column) const {  // a character has 7 dots, a cell 5 more; 96 are an inch
  return (columns.value(column, 9) * 7 + 5) * 25.4 / 96;
}

double Sheet::heightOf(const Line &line) const {
  if (line.height > 0) return line.height;
  double high = 5.2;
  for (int c = 0; c < line.cells.size(); ++c) {
    const Cell &cell = line.cells[c];
    if (cell.across < 1 || cell.down > 1 || !cell.value.index()) continue;
    double wide = -2 * cellPadding;
    for (int i = 0; i < cell.across; ++i) wide += widthOf(c + i);
    const Style &s = styles[cell.style];
    high = qMax(high, linesOf(display(cell.value, s.look), s.type, wide) * s.type.lineHeight() + 1);
  }
  return high;
}
