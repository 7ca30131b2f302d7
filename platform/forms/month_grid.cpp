#include "month_grid.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QPainter>
#include <QStyledItemDelegate>

namespace {
constexpr int week = 7, dayRole = Qt::UserRole;

class DayCell : public QStyledItemDelegate {
public:
  using QStyledItemDelegate::QStyledItemDelegate;

  void paint(QPainter *p, const QStyleOptionViewItem &o, const QModelIndex &i) const override {
    const QDate day = i.data(dayRole).toDate();
    if (day.isNull()) return p->fillRect(o.rect, o.palette.window());
    const bool sunday = day.dayOfWeek() == Qt::Sunday;
    p->save();
    p->setClipRect(o.rect);
    p->fillRect(
        o.rect, sunday ? QColor("#E1F1FB") : o.palette.base());  // over the dark ground of a selection
    if (day == Clock::today()) p->fillRect(o.rect, QColor("#FFF7D8"));
    if (o.state & QStyle::State_Selected) {
      p->setPen(QPen(o.palette.color(QPalette::Active, QPalette::Highlight), 4));
      p->drawRect(o.rect);
    }
    const QRect inside = o.rect.adjusted(6, 3, -6, 0);
    const QString text = i.data().toString();
    p->setPen(sunday ? QColor("#B3261E") : o.palette.color(QPalette::Text));
    p->drawText(inside.adjusted(0, o.fontMetrics.height(), 0, 0), Qt::AlignLeft, text.section('\n', 1));
    QFont bold = o.font;
    bold.setBold(true);
    p->setFont(bold);
    p->drawText(inside, Qt::AlignLeft, QString("%1 日").arg(day.day()));
    p->drawText(inside, Qt::AlignRight, text.section('\n', 0, 0));
    p->restore();
  }
};

int placeOf(QDate day) { return Month(day).first().dayOfWeek() % week + day.day() - 1; }
}  // namespace

MonthGrid::MonthGrid(QWidget *parent) : QTableWidget(0, week, parent) {
  setHorizontalHeaderLabels({"日", "月", "火", "水", "木", "金", "土"});
  horizontalHeader()->setSectionsClickable(false);
  horizontalHeader()->setHighlightSections(false);
  for (QHeaderView *cells : {horizontalHeader(), verticalHeader()})
    cells->setSectionResizeMode(QHeaderView::Stretch);
  verticalHeader()->hide();
  setItemDelegate(new DayCell(this));
  setEditTriggers(NoEditTriggers);
  setSelectionMode(SingleSelection);
  setTabKeyNavigation(false);
  connect(this, &QTableView::doubleClicked, this, &MonthGrid::open);
}

void MonthGrid::turnTo(Month to, const std::function<QStringList(QDate)> &lines) {
  const QDate before = day();
  month = to;
  setRowCount(0);
  setRowCount(placeOf(month.last()) / week + 1);
  for (QDate d = month.first(); d <= month.last(); d = d.addDays(1)) {
    auto *cell = new QTableWidgetItem(lines(d).join('\n'));
    cell->setData(dayRole, d);
    setItem(placeOf(d) / week, placeOf(d) % week, cell);
  }
  go(Month(before) == month ? before : Month::current() == month ? Clock::today() : month.first());
}

QTableWidgetItem *MonthGrid::cellOf(QDate d) const {
  return Month(d) == month ? item(placeOf(d) / week, placeOf(d) % week) : nullptr;
}

QDate MonthGrid::day() const { return currentIndex().data(dayRole).toDate(); }
void MonthGrid::go(QDate d) { setCurrentItem(cellOf(d)); }
QStringList MonthGrid::lines(QDate d) const {
  return cellOf(d) ? cellOf(d)->text().split('\n', Qt::SkipEmptyParts) : QStringList();
}

QSize MonthGrid::sizeHint() const {  // six weeks of four lines
  return {week * 19 * fontMetrics().horizontalAdvance('0'), (6 * 4 + 4) * fontMetrics().lineSpacing()};
}

void MonthGrid::open() {
  if (opened && day().isValid()) opened(day());
}

void MonthGrid::keyPressEvent(QKeyEvent *e) {
  if (e->key() == Qt::Key_Return || e->key() == Qt::Key_Enter)
    open();
  else
    QTableWidget::keyPressEvent(e);
}
