#include "fitting.h"

#include <QApplication>
#include <QBoxLayout>
#include <QPushButton>
#include <QScreen>
#include <QScrollArea>
#include <QTabWidget>

namespace {
// A note that wraps would make the scroll area ask for all
// the height that its tables would like, not what they need.
struct Tight : QVBoxLayout {
  using QVBoxLayout::QVBoxLayout;
  bool hasHeightForWidth() const override { return false; }
};

class Scroller : public QScrollArea {
public:
  explicit Scroller(QWidget *parent) : QScrollArea(parent) {
    setFrameShape(NoFrame);
    setFocusPolicy(Qt::NoFocus);
    setWidgetResizable(true);
    setWidget(new QWidget(this));
    widget()->setAutoFillBackground(false);
    viewport()->setAutoFillBackground(false);
    (new Tight(widget()))->setContentsMargins(0, 0, 0, 0);
    connect(qApp, &QApplication::focusChanged, this, [this] {
      if (!QApplication::mouseButtons()) showCursor();  // what is being clicked must not slide away
    });
  }

protected:
  void resizeEvent(QResizeEvent *e) override {
    QScrollArea::resizeEvent(e);
    showCursor();
  }

private:
  void showCursor() {  // the whole box, with some air
    QWidget *box = window()->focusWidget();
    if (!box || !widget()->isAncestorOf(box)) return;
    const QPoint middle = box->mapTo(widget(), box->rect().center());
    ensureVisible(middle.x(), middle.y(), box->width() / 2 + 12, box->height() / 2 + 24);
  }
};

void scroll(QBoxLayout *column, int first, int end) {
  auto *scroller = new Scroller(column->parentWidget());
  auto *inside = static_cast<QBoxLayout *>(scroller->widget()->layout());
  for (int i = first; i < end; ++i) {
    const int stretch = column->stretch(first);
    const std::unique_ptr<QLayoutItem> item(column->takeAt(first));
    if (item->widget())
      inside->addWidget(item->widget(), stretch);
    else
      inside->addStretch(stretch);
  }
  column->insertWidget(first, scroller, 1);
  scroller->show();
}

bool isButtonRow(const QWidget *w) {
  return w && w->findChild<QPushButton *>() && w->sizeHint().height() < 4 * w->fontMetrics().height();
}

// Tabs stay where they are, and their pages scroll.
void scrollBody(QWidget *all) {
  const auto tabs = all->findChildren<QTabWidget *>(Qt::FindDirectChildrenOnly);
  for (QTabWidget *t : tabs)
    for (int i = 0; i < t->count(); ++i)
      if (auto *page = qobject_cast<QVBoxLayout *>(t->widget(i)->layout())) scroll(page, 0, page->count());
  auto *column = qobject_cast<QVBoxLayout *>(all->layout());
  if (!column) return;
  for (QTabWidget *t : tabs) column->setStretchFactor(t, 1);
  if (!tabs.isEmpty() || column->count() < 2) return;
  const int count = column->count();
  scroll(column, isButtonRow(column->itemAt(0)->widget()),
      count - isButtonRow(column->itemAt(count - 1)->widget()));
}

QSize needed(QWidget *window) {
  const auto all = window->findChildren<QWidget *>();
  for (QWidget *w : all) w->updateGeometry();  // hidden widgets don't tell their parents of a change
  for (QLayout *l : window->findChildren<QLayout *>()) l->invalidate();
  return window->layout()->totalMinimumSize();
}
}  // namespace

QSize roomFor(const QWidget *window) {
  const QSize frame(4, 36);  // not known before the window is shown
  return window->screen()->availableSize() - frame;
}

int widthOfTitle(const QWidget *window) {
  return window->fontMetrics().horizontalAdvance(window->windowTitle()) + 140;
}

void fitToScreen(QWidget *window) {
  auto *layout = qobject_cast<QVBoxLayout *>(window->layout());
  if (!layout || layout->isEmpty()) return;
  window->ensurePolished();
  const QSize room = roomFor(window), least = layout->totalMinimumSize();
  const QSize wanted =
      (window->testAttribute(Qt::WA_Resized) ? window->size() : window->sizeHint()).expandedTo(least);
  const auto fits = [&](QSize size) { return size.boundedTo(room) == size; };
  if (!fits(least) && !window->findChild<QScrollArea *>("scrolled")) {
    QWidget *cursor = window->focusWidget();  // it is lost on the way to another parent
    scrollBody(layout->itemAt(0)->widget());
    if (!fits(needed(window))) scroll(layout, 0, layout->count());
    for (auto *area : window->findChildren<QScrollArea *>()) area->setObjectName("scrolled");
    layout->activate();
    if (cursor) cursor->setFocus();
  }
  const int bar = fits(least) ? 0 : window->style()->pixelMetric(QStyle::PM_ScrollBarExtent);
  window->resize((wanted + QSize(bar, bar)).expandedTo({widthOfTitle(window), 0}).boundedTo(room));
}
