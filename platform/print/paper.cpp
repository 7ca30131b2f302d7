#include "paper.h"

#include <algorithm>
#include <numeric>

#include "../forms/progress_window.h"
#include "../meanwhile.h"

namespace {
const double margin = 10;

struct Wish {  // of a column, in ems
  double width = 0;
  bool breaks = false;  // texts may take more lines; numbers and days may not
};

const QList<Field> &columnsOf(const Paper &paper) {
  return paper.columns.isEmpty() ? paper.rows.fields : paper.columns;
}

QList<Wish> wishes(const Paper &paper) {
  const RowSet &rows = paper.rows;
  QList<Wish> all;
  const Type em{.size = 1 / 0.3528};
  for (const Field &f : columnsOf(paper)) {
    Wish wish{widthOf(f.caption, em), f.look == Look::Plain && rows.column(f.name).kind == Kind::Text};
    for (int r = 0; r < rows.size(); ++r) {
      const Value v = rows[r][f.name];
      wish.width =
          qMax(wish.width, widthOf(f.choices.isEmpty() ? display(v, f.look) : f.choices.text(v), em));
    }
    wish.width = qMax(wish.width, widthOf(rows.totalText(f), em) * 1.08);
    all << wish;
    meanwhile();
  }
  const double smallest = 7.5 * 0.3528;  // the type that a list takes before its texts give way
  all.last().width = qMax(all.last().width, paper.seal / smallest);
  return all;
}

// The columns' widths in type of this size, or none when they don't fit. Long texts then give way, each as
// far as the longest must, but keep room for so many letters.
QList<double> widths(const QList<Wish> &wishes, double size, double room, double letters) {
  const double em = size * 0.3528, edge = 2 * cellPadding + 0.3;
  QList<double> all, giving;
  for (const Wish &w : wishes) {
    all << w.width * em + edge;
    room -= all.last();
    if (w.breaks) giving << all.last();
  }
  if (room >= 0) {
    const double wide = std::accumulate(all.begin(), all.end(), 0.0), stretch = qMin(1 + room / wide, 2.0);
    double *last = &all.last();  // a short list still runs across the page
    for (int i = 0; i < all.size(); ++i) {
      all[i] *= stretch;
      if (wishes[i].breaks) last = &all[i];
    }
    *last += room - wide * (stretch - 1);
    return all;
  }
  std::sort(giving.rbegin(), giving.rend());
  double most = 0;
  for (int i = 0; i < giving.size() && room < 0; ++i) {  // the i + 1 widest come down to the next one
    const double next = i + 1 < giving.size() ? giving[i + 1] : 0, gain = (giving[i] - next) * (i + 1);
    most = next + qMax(0.0, gain + room) / (i + 1);
    room += gain;
  }
  if (room < 0 || most < letters * em + edge) return {};
  for (int i = 0; i < all.size(); ++i)
    if (wishes[i].breaks) all[i] = qMin(all[i], most);
  return all;
}

struct Layout {
  QSizeF paper;
  double size;
  QList<double> widths;
};

Layout layout(const Paper &paper) {
  const QList<Wish> wanted = wishes(paper);
  for (double letters : {1000, 24, 12, 6})
    for (QSizeF sheet : {A4, A4Across}) {
      if (!paper.paper.isEmpty()) sheet = paper.paper;
      for (double size = 9; size >= (letters > 12 ? 7.5 : 6); size -= 0.5)
        if (const auto w = widths(wanted, size, sheet.width() - 2 * margin, letters); !w.isEmpty())
          return {sheet, size, w};
    }
  const QSizeF sheet =
      paper.paper.isEmpty() ? A4Across : paper.paper;  // too many columns: their texts grow smaller
  double all = 0;
  for (const Wish &w : wanted) all += w.width + 2;
  QList<double> squeezed;
  for (const Wish &w : wanted) squeezed << (w.width + 2) / all * (sheet.width() - 2 * margin);
  return {sheet, 6, squeezed};
}
}  // namespace

Pages pages(const Paper &paper) {
  const Layout l = layout(paper);
  Document d(paper.title, l.paper);
  const double width = l.paper.width() - 2 * margin;
  d.left = margin;
  d.right = margin + width;
  d.head(paper.mark, {{"", display(Clock::today())}});
  double y = d.y - 1;
  for (const QString &note : QStringList(paper.period) + paper.notes)
    if (!note.isEmpty()) y = d.every.text({margin, y, width}, note, {.size = 8.5});
  d.y = d.top = y + 1;
  d.bottom = l.paper.height() - 13;

  Table t{
      .columns = {}, .rows = paper.rows.all(), .sums = paper.sums, .type = {.size = l.size}, .zeros = true};
  t.ruled = paper.seal > 0;
  t.rowsAtLeast = paper.seal;
  t.total = QString("合計 %1件").arg(paper.rows.size());
  for (int c = 0; c < l.widths.size(); ++c) {
    const Field &f = columnsOf(paper)[c];
    t.columns << TableColumn{f.caption, l.widths[c], {f.name}, f.look, {}, f.choices};
    if (f.rate && !t.sums.contains(f.name)) t.sums[f.name] = paper.rows.totalText(f);
  }
  t.tone = paper.rows.tone;
  d.table(t);
  for (const Sum &sum : paper.rows.sums) {
    d.need(5);
    d.y = d.text({d.left, d.y + 1, width - cellPadding}, paper.rows.totalText(sum),
        {.size = l.size, .align = Qt::AlignRight});
  }
  return d;
}

void preview(QWidget *owner, const Paper &paper) {
  const Pages all = [&] {
    const ProgressIfFelt waiting(owner);
    return pages(paper);
  }();
  preview(owner, all);
}
