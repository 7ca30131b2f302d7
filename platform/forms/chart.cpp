#include "chart.h"

#include <QPainter>
#include <QPainterPath>
#include <QtMath>

#include "../print/preview.h"
#include "screen.h"

namespace {
constexpr double letter = 14, lineHeight = 22;  // in dots of 96 to the inch

struct Part {
  QString name, amount;
  qint64 value;
  int place;  // among all, drawn or not: a part looks the same in every chart
};

QList<Part> drawn(const Chart &chart) {
  qint64 whole = 0;
  for (const auto &[name, value] : chart.parts) whole += qMax<qint64>(value, 0);
  QList<Part> all;
  for (int i = 0; i < chart.parts.size(); ++i) {
    const auto &[name, value] = chart.parts[i];
    if (value <= 0) continue;
    const QString share = chart.shares ? "（" + display(percent(value, whole)) + "%）" : QString();
    all << Part{name, display(value, Look::Amount) + chart.unit + share, value, i};
  }
  return all;
}

void setType(QPainter &p, double size, bool bold = false) {
  QFont font = Type{.bold = bold}.font(4);
  font.setPixelSize(qMax(6, qRound(size)));
  p.setFont(font);
}

// Its own lines, not a brush's pattern: that would shrink with the dots of the printer.
void fill(QPainter &p, const QPainterPath &shape, int place) {
  static const struct {
    const char *ground;
    QList<int> angles;
  } looks[] = {{"#4F8A7B", {}}, {"#DCEAF6", {45}}, {"#F6E7C8", {0}}, {"#C9CFCD", {}}, {"#F3DAD6", {45, 135}},
      {"#E3EFD5", {90}}, {"#FFFFFF", {}}};
  const auto &look = looks[place % std::size(looks)];
  p.fillPath(shape, QColor(look.ground));
  const QRectF box = shape.boundingRect();
  const double reach = box.width() + box.height();
  for (int angle : look.angles) {
    p.save();
    p.setClipPath(shape, Qt::IntersectClip);
    p.translate(box.center());
    p.rotate(angle);
    p.setPen(QPen(QColor("#44504D"), 0.8));
    for (double y = -reach; y < reach; y += 7) p.drawLine(QLineF(-reach, y, reach, y));
    p.restore();
  }
  p.strokePath(shape, QPen(Qt::black, 1));
}

struct Mark {
  QString text;
  QPointF edge, bend;
};

// The marks of one side, from the top down; those of thin slices move apart.
void drawMarks(QPainter &p, QList<Mark> marks, double x, int direction, const QRectF &room) {
  std::sort(marks.begin(), marks.end(), [](const Mark &a, const Mark &b) { return a.bend.y() < b.bend.y(); });
  double free = room.top() + lineHeight / 2;
  for (int i = 0; i < marks.size(); ++i) {
    const double y =
        qMin(qMax(marks[i].bend.y(), free), room.bottom() - (marks.size() - i - 0.5) * lineHeight);
    free = y + lineHeight;
    p.drawPolyline(QPolygonF({marks[i].edge, {marks[i].bend.x(), y}, {x, y}}));
    const QRectF place(
        direction > 0 ? x + 4 : x - 4 - room.width(), y - lineHeight / 2, room.width(), lineHeight);
    p.drawText(place, Qt::AlignVCenter | (direction > 0 ? Qt::AlignLeft : Qt::AlignRight), marks[i].text);
  }
}

void drawPie(QPainter &p, const QRectF &room, const QList<Part> &parts) {
  double whole = 0, widest = 0, from = 90;
  for (const Part &part : parts) {
    whole += part.value;
    widest = qMax<double>(widest, p.fontMetrics().horizontalAdvance(part.name + ' ' + part.amount));
  }
  const double radius = qMax(30.0, qMin(room.height() / 2 - 30, room.width() / 2 - widest - 34));
  const QPointF centre = room.center(), corner(radius, radius);
  QList<Mark> left, right;
  for (const Part &part : parts) {
    const double sweep = 360 * part.value / whole, middle = qDegreesToRadians(from - sweep / 2);
    QPainterPath slice(centre);
    parts.size() > 1 ? slice.arcTo({centre - corner, centre + corner}, from, -sweep)
                     : slice.addEllipse(centre, radius, radius);
    slice.closeSubpath();
    fill(p, slice, part.place);
    const QPointF outwards(qCos(middle), -qSin(middle));
    (outwards.x() < 0 ? left : right)
        << Mark{part.name + ' ' + part.amount, centre + outwards * radius, centre + outwards * (radius + 14)};
    from -= sweep;
  }
  drawMarks(p, left, centre.x() - radius - 26, -1, room);
  drawMarks(p, right, centre.x() + radius + 26, 1, room);
}

// They lie, so that their names can be read across.
void drawBars(QPainter &p, const QRectF &room, const QList<Part> &parts) {
  const double step = qMin(36.0, room.height() / parts.size());
  setType(p, qMin(letter, step * 0.75));
  double names = 0, amounts = 0, most = 0;
  for (const Part &part : parts) {
    names = qMax<double>(names, p.fontMetrics().horizontalAdvance(part.name));
    amounts = qMax<double>(amounts, p.fontMetrics().horizontalAdvance(part.amount));
    most = qMax<double>(most, part.value);
  }
  const double axis = room.left() + names + 10, longest = qMax(20.0, room.right() - axis - amounts - 10);
  double y = room.top();
  for (const Part &part : parts) {
    QPainterPath bar;
    bar.addRect(axis, y + step * 0.18, longest * part.value / most, step * 0.64);
    fill(p, bar, 0);
    p.drawText(QRectF(room.left(), y, names + 2, step), Qt::AlignVCenter | Qt::AlignRight | Qt::TextDontClip,
        part.name);
    p.drawText(QRectF(bar.boundingRect().right() + 6, y, amounts + 4, step),
        Qt::AlignVCenter | Qt::TextDontClip, part.amount);
    y += step;
  }
  p.drawLine(QLineF(axis, room.top(), axis, y));
}
}  // namespace

QStringList Chart::marks() const {
  QStringList all;
  for (const Part &part : drawn(*this)) all << part.name + ' ' + part.amount;
  return all;
}

void Chart::paint(QPainter &p, const QRectF &room) const {
  p.save();
  p.setRenderHint(QPainter::Antialiasing);
  p.setPen(QPen(Qt::black, 1));
  setType(p, letter + 2, true);
  p.drawText(room, Qt::AlignLeft | Qt::AlignTop, title);
  setType(p, letter);
  const QRectF below = room.adjusted(0, 34, 0, 0);
  if (const QList<Part> all = drawn(*this); all.isEmpty())
    p.drawText(below, Qt::AlignCenter, "表示する内容は、ありません");
  else if (shape == Pie)
    drawPie(p, below, all);
  else
    drawBars(p, below, all);
  p.restore();
}

Pages Chart::pages() const {
  Document d(shape == Pie ? "構成グラフ" : "集計グラフ", A4Across);
  d.head("（社内用）", {{"", display(Clock::today())}});
  d.draw({d.left, d.y + 2, d.right - d.left, d.bottom - d.y - 4},
      [chart = *this](QPainter &p, const QRectF &room) { chart.paint(p, room); });
  return d;
}

void ChartView::setChart(const Chart &chart) {
  shown = chart;
  setAccessibleName(chart.title);
  setAccessibleDescription(chart.marks().join("、"));
  update();
}

void ChartView::paintEvent(QPaintEvent *) {
  QPainter p(this);
  p.fillRect(rect(), Qt::white);
  shown.paint(p, QRectF(rect()).adjusted(14, 10, -14, -10));
}

void showChart(QWidget *owner, const QString &title, const Chart &chart) {
  Screen s(owner, title);
  auto *view = new ChartView(&s);
  view->setChart(chart);
  view->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
  s.arrange(s.column(
      {view, s.row({nullptr, s.button("印刷", [&] { preview(&s, chart.pages()); }), s.closeButton()})}));
  s.exec();
}
