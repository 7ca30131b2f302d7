// Draws the boards.
#include "board.h"

#include <QGridLayout>
#include <QGroupBox>
#include <QPainter>
#include <QStyledItemDelegate>

namespace analytics {

namespace {
const QColor reached("#2F6F64"), underWay("#6FA69B"), coming("#B9D6CF"), track("#E3E9E7"), quiet("#5B6B67"),
    faint("#9AA6A3"), alarm("#B3261E");

void paintBar(QPainter &p, const QRect &cell, qint64 perCent, bool onDark = false) {
  QRect bar(cell.left(), cell.bottom() - 2, cell.width(), 3);
  p.fillRect(bar, onDark ? underWay : track);
  bar.setWidth(int(cell.width() * std::clamp<qint64>(perCent, 0, 100) / 100));
  p.fillRect(bar, onDark ? QColor(Qt::white) : perCent >= 100 ? reached : underWay);
}

class FigureLabel : public QLabel {
public:
  FigureLabel(const QString &text, QWidget *parent, Qt::Alignment side, const QColor &colour = {},
      bool bold = false, qreal points = 0)
      : QLabel(text, parent) {
    setAlignment(side | Qt::AlignTop);
    QFont f = font();
    f.setBold(bold);
    if (points) f.setPointSizeF(points);
    setFont(f);
    setFixedHeight(fontMetrics().height());
    if (!colour.isValid()) return;
    QPalette p = palette();
    p.setColor(QPalette::WindowText, colour);
    setPalette(p);
  }
  std::optional<qint64> bar;

protected:
  void paintEvent(QPaintEvent *e) override {
    QLabel::paintEvent(e);
    if (!bar) return;
    QPainter p(this);
    paintBar(p, rect(), *bar);
  }
};

QLabel *labelOf(const Shown &figure, bool bold, QWidget *parent) {
  const qint64 n = figure.value.index() ? get<qint64>(figure.value) : 0;
  const bool due = figure.style == Shown::Waiting && n;
  auto *l = new FigureLabel(figure.text(), parent, Qt::AlignRight,
      due || n < 0 ? alarm
      : n          ? QColor()
                   : faint,
      bold || due);
  if (figure.style != Shown::Rate || !n) return l;
  l->bar = n;
  l->setFixedHeight(l->height() + 2);
  return l;
}

class Gauge : public QWidget {
public:
  Gauge(QWidget *parent, Yen target, Yen actual, Yen ordered)
      : QWidget(parent), target(target), actual(actual), ordered(ordered) {
    setFixedHeight(16);
  }

protected:
  void paintEvent(QPaintEvent *) override {
    QPainter p(this);
    const Yen end = std::max({target, actual, actual + ordered, Yen(1)});
    const auto at = [&](Yen amount) { return int((width() - 2) * qMax<Yen>(amount, 0) / end); };
    for (const auto &[amount, colour] :
        {std::pair{end, track}, {actual + ordered, coming}, {actual, reached}})
      p.fillRect(0, 3, at(amount), height() - 6, colour);
    if (target > 0) p.fillRect(at(target), 0, 2, height(), palette().windowText());
  }

private:
  const Yen target, actual, ordered;
};

class Barred : public QStyledItemDelegate {
public:
  explicit Barred(Grid &grid) : QStyledItemDelegate(&grid), cell(grid.itemDelegate()) {}
  void paint(QPainter *p, const QStyleOptionViewItem &o, const QModelIndex &i) const override {
    cell->paint(p, o, i);
    if (const qint64 n = i.data(Qt::EditRole).toLongLong())
      paintBar(*p, o.rect.adjusted(6, 0, -5, -1), n, o.state & QStyle::State_Selected);
  }

private:
  const QAbstractItemDelegate *cell;
};
}  // namespace

QString Shown::text() const {
  if (style != Rate) return display(value, Look::Amount);
  return value.index() ? display(value, Look::Amount) + "%" : "－";
}

Table Figures::onPaper(const QString &corner) const {
  Table t{.columns = {{corner, 34, {"0"}}}, .rows = {}};
  QList<Column> columns{{"0"}};
  for (const QString &head : heads.split(' ')) {
    columns << Column{QString::number(columns.size())};
    t.columns << TableColumn{head, 0, {columns.last().name}, Look::Plain, Qt::AlignRight};
  }
  QList<QList<Value>> texts;
  QStringList sums;
  for (const BoardLine &line : lines) {
    texts << QList<Value>{line.caption};
    for (const Shown &figure : line.figures) texts.last() << figure.text();
    if (line.tone == Tone::Sum) sums << line.caption;
  }
  t.rows = rowsOf(columns, texts);
  t.tone = [sums](const Row &r) { return sums.contains(r.text("0")) ? Tone::Sum : Tone::Plain; };
  return t;
}

Board::Board(QWidget *parent, const Figures &figures) : QWidget(parent) { show(figures); }

void Board::show(const Figures &figures) {
  delete layout();
  qDeleteAll(findChildren<QWidget *>(Qt::FindDirectChildrenOnly));
  auto *grid = new QGridLayout(this);
  grid->setContentsMargins(2, 0, 2, 0);
  grid->setHorizontalSpacing(10);
  grid->setVerticalSpacing(dense() ? 2 : 5);
  int column = 0, row = 0;
  for (const QString &head : figures.heads.split(' ', Qt::SkipEmptyParts)) {
    grid->addWidget(new FigureLabel(head, this, Qt::AlignRight, quiet, false, 8.5), row, ++column);
    grid->setColumnStretch(column, 1);
  }
  for (const BoardLine &line : figures.lines) {
    const bool sum = line.tone == Tone::Sum;
    if (sum) {
      auto *rule = new QWidget(this);
      rule->setFixedHeight(1);
      rule->setAutoFillBackground(true);
      rule->setPalette(QPalette(coming));
      grid->addWidget(rule, ++row, 0, 1, -1);
    }
    ++row;
    column = 0;
    if (!line.caption.isEmpty())
      grid->addWidget(new FigureLabel(line.caption, this, Qt::AlignLeft, sum ? QColor() : quiet, sum), row, 0,
          Qt::AlignTop);
    for (const Shown &figure : line.figures)
      grid->addWidget(labelOf(figure, sum, this), row, ++column, Qt::AlignTop);
  }
  setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
}

QPushButton *smallButton(Screen &s, const MenuButton &b) {
  QPushButton *button = s.button(b.caption, [&s, open = b.open] { open(s); });
  button->setFixedWidth(button->fontMetrics().horizontalAdvance(b.caption) + 20);
  return button;
}

QWidget *card(
    Screen &s, const QString &title, const QList<QWidget *> &body, const QList<MenuButton> &buttons) {
  auto *box = new QGroupBox(title, &s);
  auto *column = new QVBoxLayout(box);
  for (QWidget *w : body) column->addWidget(w);
  column->addStretch(1);
  QList<QWidget *> foot{nullptr};
  for (const MenuButton &b : buttons) foot << smallButton(s, b);
  if (!buttons.isEmpty()) column->addWidget(s.row(foot));
  return box;
}

QWidget *evenly(Screen &s, const QList<QWidget *> &widgets, const QList<int> &shares) {
  QWidget *all = s.row(widgets);
  for (int i = 0; i < shares.size(); ++i) static_cast<QBoxLayout *>(all->layout())->setStretch(i, shares[i]);
  all->layout()->setSpacing(6);
  all->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
  return all;
}

QWidget *heading(Screen &s, const QString &large, const QString &beside) {
  return s.row({new FigureLabel(large + "　", &s, Qt::AlignLeft, {}, true, 13),
      new FigureLabel(beside, &s, Qt::AlignLeft, quiet)});
}

QWidget *footnote(Screen &s, const QString &text) {
  auto *l = new FigureLabel(text, &s, Qt::AlignLeft, quiet, false, 8.5);
  if (text.isEmpty()) l->hide();
  return l;
}

QWidget *headline(
    Screen &s, const QString &title, const QString &heads, Yen target, Yen actual, Yen ordered) {
  auto *large =
      new FigureLabel(rate(actual + ordered, target).text(), &s, Qt::AlignHCenter, reached, true, 22);
  large->setMinimumWidth(large->fontMetrics().horizontalAdvance("1,000%"));
  QWidget *figures = s.column({new Board(&s, {heads, {{{}, {target, actual, ordered, actual + ordered}}}}),
      new Gauge(&s, target, actual, ordered)});
  QWidget *named = s.column({large, new FigureLabel("裏付率", &s, Qt::AlignHCenter, quiet, false, 8.5)});
  named->layout()->setSpacing(0);
  return card(s, title, {evenly(s, {named, figures}, {0, 1})});
}

void addBars(Grid &grid, const RowSet &rows, const QStringList &rateColumns) {
  for (int c = 0; c < rows.fields.size(); ++c)
    if (rateColumns.contains(rows.fields[c].name)) grid.setItemDelegateForColumn(c, new Barred(grid));
}

std::function<QWidget *(Listing &)> withBars(const QStringList &rateColumns) {
  return [=](Listing &s) -> QWidget * {
    addBars(*s.grid, s.rows, rateColumns);
    return nullptr;
  };
}

std::function<QWidget *(Listing &)> keepingOrder(const QStringList &rateColumns) {
  return [=](Listing &s) {
    s.grid->setSortingEnabled(false);
    return withBars(rateColumns)(s);
  };
}

}  // namespace analytics
