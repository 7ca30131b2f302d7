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
  QList<double> x{0}, y{0};  // the edges of columns and rows, at full size
  double scale = 1;

  double heightOf(Span rows) const { return y[rows.last + 1] - y[rows.first]; }
  QList<Span> split() const;
  void draw(Document &, Span rows, double top) const;
};

SheetPrint::SheetPrint(const Sheet &sheet) : s(sheet) {
  for (const Sheet::Line &l : s.lines) area.lastColumn = qMax(area.lastColumn, int(l.cells.size()) - 1);
  area.lastRow = int(s.lines.size()) - 1;
  if (!s.area.isEmpty()) {
    const Sheet::Range r = Sheet::range(s.area);
    area = {r.column, qMax(0, r.row), r.lastColumn, r.lastRow < 0 ? area.lastRow : qMin(area.lastRow, r.lastRow)};
  }
  for (int c = 0; c <= area.lastColumn; ++c) x << x.last() + s.widthOf(c);
  for (const Sheet::Line &l : s.lines) y << y.last() + s.heightOf(l);

  const double wide = x[area.lastColumn + 1] - x[area.column];
  scale = qMin(s.largest, (s.paper.width() - s.left - s.right) / wide);
  const qsizetype most = qMax(qsizetype(s.pages), s.breaks.size() + 1);
  while (s.pages > 0 && split().size() > most && scale > 0.2) scale *= 0.98;
}

QList<SheetPrint::Span> SheetPrint::split() const {
  const double room = s.paper.height() - s.top - s.bottom;
  const Span head{0, s.repeated - 1};
  QList<Span> all;
  for (int row = area.row; row <= area.lastRow;) {
    double left = room / scale + 0.01;
    if (row >= s.repeated && s.repeated && !all.isEmpty()) left -= heightOf(head);
    Span page{row, row};
    while (page.last < area.lastRow && !s.breaks.contains(page.last + 1) && heightOf({row, page.last + 1}) <= left)
      ++page.last;
    all << page;
    row = page.last + 1;
  }
  return all;
}

void SheetPrint::draw(Document &d, Span rows, double top) const {
  const double room = s.paper.width() - s.left - s.right, wide = (x[area.lastColumn + 1] - x[area.column]) * scale;
  const auto left = [&](int column) {
    return s.left + (room - wide) / 2 + (x[qMin(column, area.lastColumn + 1)] - x[area.column]) * scale;
  };
  const auto above = [&](int row) { return top + (y[qMin(row, rows.last + 1)] - y[rows.first]) * scale; };
  std::set<std::array<int, 4>> drawn;  // neighbours share their lines
  const auto line = [&](double x1, double y1, double x2, double y2, double thick) {
    const auto place = [](double millimetres) { return qRound(millimetres * 100); };
    if (thick > 0 && drawn.insert({place(x1), place(y1), place(x2), place(y2)}).second) d.line(x1, y1, x2, y2, thick);
  };
  for (int r = rows.first; r <= rows.last; ++r) {
    const QList<Sheet::Cell> &cells = s.lines[r].cells;
    for (int c = area.column; c <= area.lastColumn && c < cells.size(); ++c) {
      const Sheet::Cell &cell = cells[c];
      if (!cell.across) continue;
      const Sheet::Style &style = s.styles[cell.style];
      const Box b{left(c), above(r), left(c + cell.across) - left(c), above(r + cell.down) - above(r)};
      d.frame(b, {.line = 0, .grey = style.grey});
      const double edge = 0.7 * scale;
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
  if (s.numbered) d.numberPages();
  const double width = s.paper.width() - s.left - s.right, high = 4;
  const QList<Span> all = split();
  for (int i = 0; i < all.size(); ++i) {
    if (i) d.newPage();
    if (!s.heading.isEmpty()) {
      const Type right{.size = 8, .align = Qt::AlignRight};
      d.text({s.left, s.head, width, high}, s.heading, {.size = 10, .align = Qt::AlignHCenter, .bold = true});
      d.text({s.left, s.head, width, high}, display(Clock::today()), right);
      d.text({s.left, s.paper.height() - s.foot - high, width, high}, QString::number(i + 1), right);
    }
    double top = s.top;
    if (i && s.repeated && all[i].first >= s.repeated) {
      const Span head{0, s.repeated - 1};
      draw(d, head, top);
      top += heightOf(head) * scale;
    }
    draw(d, all[i], top);
  }
  return d;
}

Pages pagesOf(const Sheet &sheet) { return SheetPrint(sheet).pages(); }
