// A sheet on paper.
#include <array>
#include <set>

#include "sheet.h"

class SheetPrint {
public:
  explicit SheetPrint(const Sheet &);
  Pages pages() const;

private:
  struct Span {
    int first, last;
  };

  const Sheet &s;
  Sheet::Range area{0, 0, 0, 0};
  using Edges = QList<double>;  // of columns or rows, at full size
  QList<Edges> sides;           // a column that a side leaves out has no width there
  Edges y{0};
  double scale = 1, top;

  double heightOf(Span rows) const { return y[rows.last + 1] - y[rows.first]; }
  QList<Span> split() const;
  Edges edges(const QString &columns) const;
  void draw(Document &, const Edges &x, Span rows, double from) const;
};

SheetPrint::SheetPrint(const Sheet &sheet) : s(sheet), top(s.heading.isEmpty() ? s.top : qMax(s.top, 19.5)) {
  for (const Sheet::Line &l : s.lines) area.lastColumn = qMax(area.lastColumn, int(l.cells.size()) - 1);
  area.lastRow = int(s.lines.size()) - 1;
  if (!s.area.isEmpty()) {
    const Sheet::Range r = Sheet::range(s.area);
    area = {
        r.column, qMax(0, r.row), r.lastColumn, r.lastRow < 0 ? area.lastRow : qMin(area.lastRow, r.lastRow)};
  }
  for (const QString &columns : s.sides) sides << edges(columns);
  if (sides.isEmpty()) sides << edges(Sheet::letters(area.column) + ":" + Sheet::letters(area.lastColumn));
  for (const Sheet::Line &l : s.lines) y << y.last() + s.heightOf(l);

  double wide = 0;
  for (const Edges &x : sides) wide = qMax(wide, x.last());
  scale = qMin(s.largest, (s.paper.width() - s.left - s.right) / wide);
  const qsizetype most = qMax(qsizetype(s.pages), s.breaks.size() + 1);
  while (s.pages > 0 && split().size() > most && scale > 0.2) scale *= 0.98;
}

SheetPrint::Edges SheetPrint::edges(const QString &columns) const {
  std::set<int> printed;
  for (const QString &part : columns.split(',')) {
    const Sheet::Range r = Sheet::range(part.endsWith(':') ? part + Sheet::letters(area.lastColumn) : part);
    for (int c = r.column; c <= r.lastColumn; ++c) printed.insert(c);
  }
  Edges x{0};
  for (int c = 0; c <= area.lastColumn; ++c) x << x.last() + (printed.contains(c) ? s.widthOf(c) : 0);
  return x;
}

QList<SheetPrint::Span> SheetPrint::split() const {
  const double room = s.paper.height() - top - s.bottom;
  const Span head{0, s.repeated - 1};
  QList<Span> all;
  for (int row = area.row; row <= area.lastRow;) {
    double left = room / scale + 0.01;
    if (row >= s.repeated && s.repeated && !all.isEmpty()) left -= heightOf(head);
    Span page{row, row};
    while (page.last < area.lastRow && !s.breaks.contains(page.last + 1) &&
           heightOf({row, page.last + 1}) <= left)
      ++page.last;
    all << page;
    row = page.last + 1;
  }
  return all;
}

void SheetPrint::draw(Document &d, const Edges &x, Span rows, double from) const {
  const double room = s.paper.width() - s.left - s.right;
  const double across =
      s.repeated ? room / x.last() : scale;  // a list runs from margin to margin, however small its type
  const auto left = [&](int column) {
    return s.left + (room - x.last() * across) / 2 + x[qMin(column, area.lastColumn + 1)] * across;
  };
  const auto above = [&](int row) { return from + (y[qMin(row, rows.last + 1)] - y[rows.first]) * scale; };
  std::set<std::array<int, 4>> drawn;  // neighbours share their lines
  const auto line = [&](double x1, double y1, double x2, double y2, double thick) {
    const auto place = [](double millimetres) { return qRound(millimetres * 100); };
    if (thick > 0 && drawn.insert({place(x1), place(y1), place(x2), place(y2)}).second)
      d.line(x1, y1, x2, y2, thick);
  };
  for (int r = rows.first; r <= rows.last; ++r) {
    const QList<Sheet::Cell> &cells = s.lines[r].cells;
    for (int c = area.column; c <= area.lastColumn && c < cells.size(); ++c) {
      const Sheet::Cell &cell = cells[c];
      if (!cell.across || x[c] == x[c + 1]) continue;
      const Sheet::Style &style = s.styles[cell.style];
      const Box b{left(c), above(r), left(c + cell.across) - left(c), above(r + cell.down) - above(r)};
      d.frame(b, {.line = 0, .grey = style.grey});
      const double edge = cellPadding * scale;
      Type type = style.type;
      type.size *= scale;
      d.text({b.x + edge, b.y, b.width - 2 * edge, b.height}, display(cell.value, style.look), type);
      line(b.x, b.y, b.right(), b.y, style.above);
      line(b.x, b.bottom(), b.right(), b.bottom(), style.below);
      line(b.x, b.y, b.x, b.bottom(), style.before);
      line(b.right(), b.y, b.right(), b.bottom(), style.after);
    }
  }
}

Pages SheetPrint::pages() const {
  Document d(s.heading.isEmpty() ? s.name : s.heading, s.paper);
  d.left = s.left;
  d.right = s.paper.width() - s.right;
  if (s.numbered) d.numberPages();
  if (!s.heading.isEmpty()) d.head({}, {{"", display(Clock::today())}});
  const Span head{0, s.repeated - 1};
  int page = 0;
  for (const Span rows : split())
    for (const Edges &x : sides) {
      if (page++) d.newPage();
      const bool again = rows.first > area.row && s.repeated && rows.first >= s.repeated;
      if (again) draw(d, x, head, top);
      draw(d, x, rows, top + (again ? heightOf(head) * scale : 0));
    }
  return d;
}

Pages pagesOf(const Sheet &sheet) { return SheetPrint(sheet).pages(); }
