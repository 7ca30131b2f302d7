// A table of rows on as many pages as it needs, under its captions.
#include <numeric>

#include "../meanwhile.h"
#include "document.h"
#include "table_watch.h"

namespace {
class Writer {
public:
  Writer(Document &d, const Table &t);
  void write();

private:
  Document &d;
  const Table &t;
  const double line, inset = cellPadding, padding = 1.5;
  QList<double> x;     // the columns' edges
  QList<double> from;  // where the line at each edge begins on this page

  double width(int c) const { return x[c + 1] - x[c] - 2 * inset; }
  bool summed(int c) const {
    return t.columns[c].look == Look::Total || t.sums.contains(t.columns[c].names.value(0));
  }
  double ending() const;  // the height of what follows the rows
  Type type(int c) const;
  QString text(const Row &, int c, const QString &name) const;
  void rule(double thick) { d.line(x.first(), d.y, x.last(), d.y, thick); }
  void captions();
  void row(const Row &);
  void fill();
  void sums();
  void turn(double height);
  void close();
};

Writer::Writer(Document &d, const Table &t) : d(d), t(t), line(t.type.lineHeight()), x{d.left} {
  double left = d.right - d.left;
  int open = 0;
  for (const TableColumn &c : t.columns) {
    left -= c.width;
    open += c.width == 0;
  }
  for (const TableColumn &c : t.columns) x << x.last() + (c.width > 0 ? c.width : left / open);
}

Type Writer::type(int c) const {
  Type type = t.type;
  type.align = t.columns[c].align;
  if (!type.align) type.align = t.columns[c].look == Look::Plain ? Qt::AlignLeft : Qt::AlignRight;
  return type;
}

QString Writer::text(const Row &row, int c, const QString &name) const {
  const TableColumn &column = t.columns[c];
  const Value &v = row[name];
  if (!column.choices.isEmpty()) return column.choices.text(v);
  const bool nothing = v == Value(qint64(0)) || v == Value(Decimal());
  return nothing && column.look != Look::Plain && !t.zeros ? QString() : display(v, column.look);
}

void Writer::captions() {
  const auto upper = [&](int c) { return t.columns[c].caption.section('\n', 0, 0); };
  const auto lower = [&](int c) { return t.columns[c].caption.section('\n', 1); };
  const int columns = int(t.columns.size());
  int most = 1;
  for (const TableColumn &c : t.columns) most = qMax(most, int(c.caption.count('\n')) + 1);
  const double high = most * line + padding, half = high / 2;
  const auto set = [&](int c) {
    Type caption = t.type;
    caption.align = t.ruled ? Qt::AlignHCenter : type(c).align;
    return caption;
  };

  d.frame({x.first(), d.y, x.last() - x.first(), high}, {.line = 0, .grey = captionGrey});
  rule(0.2);
  from.fill(d.y, x.size());
  for (int c = 0; c < columns;) {
    int end = c + 1;
    while (end < columns && !lower(c).isEmpty() && !lower(end).isEmpty() && upper(end) == upper(c)) ++end;
    if (end == c + 1) {
      d.text({x[c] + inset, d.y, width(c), high}, t.columns[c].caption, set(c));
      c = end;
      continue;
    }
    Type heading = t.type;
    heading.align = Qt::AlignHCenter;
    d.text({x[c], d.y, x[end] - x[c], half}, upper(c), heading);
    d.line(x[c] + inset, d.y + half, x[end] - inset, d.y + half, 0.1);
    for (const int first = c; c < end; ++c) {
      if (c > first) from[c] += half;
      d.text({x[c] + inset, d.y + half, width(c), half}, lower(c), set(c));
    }
  }
  d.y += high;
  rule(0.2);
}

void Writer::close() {
  if (t.ruled)
    for (int i = 0; i < x.size(); ++i)
      if (from[i] < d.y) d.line(x[i], from[i], x[i], d.y);
  rule(0.2);
}

void Writer::turn(double height) {
  if (d.y + height <= d.bottom + 0.01) return;
  close();
  d.newPage();
  captions();
}

void Writer::row(const Row &row) {
  QList<QStringList> texts;
  QList<int> room;  // so many lines for the first name of every column that has several, for the second, …
  int single = 1;   // and for that of any other
  for (int c = 0; c < t.columns.size(); ++c) {
    const QStringList &names = t.columns[c].names;
    texts << QStringList();
    for (int n = 0; n < names.size(); ++n) {
      texts[c] << text(row, c, names[n]);
      if (names.size() > 1 && room.size() <= n) room << 1;
      int &lines = names.size() > 1 ? room[n] : single;
      lines = qMax(lines, linesOf(texts[c][n], t.type, width(c)));
    }
  }
  const int lines = qMax(single, std::accumulate(room.begin(), room.end(), 0));
  const double high = qMax(padding + lines * line, t.rowsAtLeast);
  const double most = d.bottom - d.top - 4 * line;  // a row is never taller than a page
  const double squeeze = qMin(1.0, most / high);
  const bool last = &row == &t.rows.last();  // sums and seals never stand on a page without a row
  turn(high * squeeze + (last ? qMin(ending(), most - high * squeeze) : 0));
  const Tone tone = t.tone ? t.tone(row) : Tone::Plain;
  if (tone == Tone::Notice || tone == Tone::Sum)
    d.frame({x.first(), d.y + 0.1, x.last() - x.first(), high * squeeze - 0.1}, {.line = 0, .grey = 0.12});
  for (int c = 0; c < texts.size(); ++c) {
    double y = d.y + padding / 2;
    const bool alone = texts[c].size() == 1;
    for (int n = 0; n < texts[c].size(); ++n) {
      const double place = alone ? high - padding : room[n] * line;
      Type set = type(c);
      set.bold |= tone == Tone::Alarm || tone == Tone::Sum;
      d.text({x[c] + inset, y, width(c), place * squeeze}, texts[c][n], set);
      y += place * squeeze;
    }
  }
  d.y += high * squeeze;
  rule(0.1);
}

double Writer::ending() const {
  for (int c = 0; c < t.columns.size(); ++c)
    if (summed(c)) return line + padding + t.foot;
  return t.foot;
}

// Empty rows never cost a page: they grow lower, and at last fewer.
void Writer::fill() {
  const double room = d.bottom - d.y - ending(), lowest = 4;
  const int rows = qMin(t.atLeast - int(t.rows.size()), int(room / lowest));
  qsizetype lines = 1;
  for (const TableColumn &c : t.columns) lines = qMax(lines, c.names.size());
  for (int i = 0; i < rows; ++i) {
    d.y += qMin(lines * line + padding, room / rows);
    rule(0.1);
  }
}

void Writer::sums() {
  const int columns = int(t.columns.size());
  int first = 0;
  while (first < columns && !summed(first)) ++first;
  if (first == columns) return;
  const double high = line + padding;
  turn(high);
  rule(0.2);
  Type heavy = t.type;
  heavy.bold = true;
  heavy.align = Qt::AlignRight;
  if (first) d.text({x[0] + inset, d.y, x[first] - x[0] - 2 * inset, high}, t.total, heavy);
  for (int c = 1; c < first; ++c) {  // no lines through the caption
    if (t.ruled) d.line(x[c], from[c], x[c], d.y);
    from[c] = d.y + high;
  }
  for (int c = first; c < columns; ++c) {
    if (!summed(c)) continue;
    const QString name = t.columns[c].names.value(0);
    Decimal sum;
    for (const Row &r : t.rows) {
      const Value &v = r[name];
      if (auto *n = std::get_if<qint64>(&v)) sum = sum + *n;
      if (auto *n = std::get_if<Decimal>(&v)) sum = sum + *n;
    }
    const QString plain = sum == 0 && !t.zeros ? QString() : display(sum, Look::Total);
    d.text({x[c] + inset, d.y, width(c), high}, t.sums.value(name, plain), heavy);
  }
  d.y += high;
}

void Writer::write() {
  d.need(6 * line);
  captions();
  for (int i = 0; i < t.rows.size(); ++i) {
    row(t.rows[i]);
    if (i % 100 == 99) meanwhile(i + 1, int(t.rows.size()));
  }
  fill();
  sums();
  close();
}
}  // namespace

void Document::table(const Table &t) {
  QStringList name{title, ":"};
  for (const TableColumn &c : t.columns.mid(0, 3)) name << c.caption;
  watchTables(name.join(' '), t.rows.size());
  Writer(*this, t).write();
}
