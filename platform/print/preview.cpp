#include "preview.h"

#include <QDir>
#include <QKeyEvent>
#include <QPainter>
#include <QPrintDialog>
#include <QPrinter>
#include <QPrinterInfo>
#include <QScreen>
#include <QScrollArea>
#include <QScrollBar>
#include <QShortcut>
#include <QStandardPaths>

#include "../forms/file_dialog.h"
#include "../forms/messages.h"
#include "../forms/progress_window.h"
#include "../forms/screen.h"

namespace {
// The pages one below the other; only those in sight are painted.
class Roll : public QWidget {
public:
  explicit Roll(const Pages &pages) : pages(pages) {}

  static constexpr int gap = 12;
  double dots = 0;  // to the millimetre
  QList<QRect> places;

  void setDots(double to) {
    dots = to;
    places.clear();
    int width = 0, y = gap;
    for (const Page &p : pages) width = qMax(width, qRound(p.size.width() * dots));
    for (const Page &p : pages) {
      const QSize size = (p.size * dots).toSize();
      places << QRect({gap + (width - size.width()) / 2, y}, size);
      y += size.height() + gap;
    }
    resize(width + 2 * gap, y);
    update();
  }

protected:
  void paintEvent(QPaintEvent *e) override {
    QPainter p(this);
    for (int i = 0; i < places.size(); ++i) {
      if (!places[i].intersects(e->rect())) continue;
      p.fillRect(places[i].translated(2, 2), QColor("#AEBAB6"));
      p.fillRect(places[i], Qt::white);
      p.translate(places[i].topLeft());
      pages[i].paint(p, dots);
      p.resetTransform();
    }
  }

private:
  const Pages &pages;
};

class View : public QScrollArea {
public:
  using QScrollArea::QScrollArea;
  std::function<void()> resized;

protected:
  void resizeEvent(QResizeEvent *e) override {
    QScrollArea::resizeEvent(e);
    resized();
  }
};

class Preview : public Screen {
public:
  Preview(QWidget *owner, const Pages &pages);
  bool printed = false;  // or saved

protected:
  void keyPressEvent(QKeyEvent *) override;

private:
  const Pages &pages;
  Roll *roll = new Roll(pages);
  View *view = new View(this);
  QLabel *place = new QLabel(this);
  bool whole = true;  // a page fills the window, whatever its size

  int page() const;  // the one in the middle of the window
  void turnTo(int page);
  void scrollBy(Qt::Key, QScrollBar *, int steps);
  void zoom(double dots);
  void fit();
  void print();
  void save();
};

Preview::Preview(QWidget *owner, const Pages &pages) : Screen(owner, pages.title), pages(pages) {
  view->resized = [this] {
    if (whole) fit();
  };
  view->setWidget(roll);
  view->setAlignment(Qt::AlignHCenter);
  view->setFocusPolicy(Qt::NoFocus);
  view->viewport()->setStyleSheet("background: #D5DDDA");
  connect(view->verticalScrollBar(), &QScrollBar::valueChanged, place,
      [this] { place->setText(QString("%1 / %2 ページ").arg(page() + 1).arg(this->pages.size())); });
  place->setMinimumWidth(place->fontMetrics().horizontalAdvance("0000 / 0000 ページ"));
  place->setAlignment(Qt::AlignCenter);
  auto *printing = button("印刷", [this] { print(); });
  arrange(column({
      row({
          printing,
          button("PDFで保存", [this] { save(); }),
          nullptr,
          button("前ページ", [this] { turnTo(page() - 1); }),
          place,
          button("次ページ", [this] { turnTo(page() + 1); }),
          nullptr,
          button("縮小", [this] { zoom(roll->dots / 1.25); }),
          button("拡大", [this] { zoom(roll->dots * 1.25); }),
          button("ページ全体", [this] { fit(); }),
          closeButton(),
      }),
      view,
  }));
  const QSize room = screen()->availableSize();
  resize(qMin(room.width() - 40, 1500), room.height() - 60);
  scrollBy(Qt::Key_Up, view->verticalScrollBar(), -1);
  scrollBy(Qt::Key_Down, view->verticalScrollBar(), 1);
  scrollBy(Qt::Key_Left, view->horizontalScrollBar(), -1);
  scrollBy(Qt::Key_Right, view->horizontalScrollBar(), 1);
  printing->setFocus();
}

// As a shortcut: the button that has the cursor would take the key for itself.
void Preview::scrollBy(Qt::Key key, QScrollBar *bar, int steps) {
  new QShortcut(key, this, bar, [=] { bar->setValue(bar->value() + 60 * steps); });
}

int Preview::page() const {
  const int middle = view->verticalScrollBar()->value() + view->viewport()->height() / 2;
  int i = 0;
  while (i + 1 < roll->places.size() && roll->places[i + 1].top() <= middle) ++i;
  return i;
}

void Preview::turnTo(int page) {
  page = qBound(0, page, int(pages.size()) - 1);
  view->verticalScrollBar()->setValue(roll->places[page].top() - Roll::gap);
}

void Preview::zoom(double dots) {
  const int before = page();
  whole = false;
  roll->setDots(qBound(1.0, dots, 20.0));
  turnTo(before);
}

void Preview::fit() {
  const int before = roll->places.isEmpty() ? 0 : page();
  const QSizeF room = view->maximumViewportSize() - QSize(2 * Roll::gap + 20, 2 * Roll::gap),
               paper = pages[before].size;
  roll->setDots(qMin(room.width() / paper.width(), room.height() / paper.height()));
  whole = true;
  turnTo(before);
  emit view->verticalScrollBar()->valueChanged(view->verticalScrollBar()->value());
}

void Preview::keyPressEvent(QKeyEvent *e) {
  if (e->matches(QKeySequence::Print)) return guarded([this] { print(); });
  if (e->matches(QKeySequence::Save)) return guarded([this] { save(); });
  switch (e->key()) {
    case Qt::Key_PageDown: return turnTo(page() + 1);
    case Qt::Key_PageUp: return turnTo(page() - 1);
    case Qt::Key_Home: return turnTo(0);
    case Qt::Key_End: return turnTo(int(pages.size()) - 1);
    case Qt::Key_Plus: return zoom(roll->dots * 1.25);
    case Qt::Key_Minus: return zoom(roll->dots / 1.25);
    case Qt::Key_0: return fit();
    default: Screen::keyPressEvent(e);
  }
}

void Preview::print() {
  if (QPrinterInfo::availablePrinterNames().isEmpty())
    throw Refused(
        "プリンターが登録されていません。\n"
        "プリンターを登録してから印刷するか、「PDFで保存」をお使いください。");
  QPrinter printer(QPrinter::HighResolution);
  printer.setFullPage(true);
  printer.setDocName(pages.fileName());
  pages.choosePaper(printer, page());  // the dialog shows it, and tells the printer which tray to take
  QPrintDialog dialog(&printer, this);
  dialog.setOptions(
      QPrintDialog::PrintToFile | QPrintDialog::PrintPageRange | QPrintDialog::PrintCurrentPage);
  dialog.setMinMax(1, int(pages.size()));
  if (dialog.exec() != QDialog::Accepted) return;
  int first = 0, last = int(pages.size()) - 1;
  if (dialog.printRange() == QPrintDialog::CurrentPage) first = last = page();
  if (dialog.printRange() == QPrintDialog::PageRange) {
    first = dialog.fromPage() - 1;
    last = dialog.toPage() - 1;
  }
  const ProgressIfFelt waiting(this);
  pages.print(printer, first, last);
  printed = true;
}

void Preview::save() {
  const QDir folder(QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation));
  const QString path = chooseNewFile(*this, "PDFで保存", folder.filePath(pages.fileName() + ".pdf"));
  if (path.isEmpty()) return;
  const ProgressIfFelt waiting(this);
  pages.savePdf(path);
  printed = true;
}
}  // namespace

bool preview(QWidget *owner, const Pages &pages) {
  if (Transaction::open)
    throw std::logic_error("a preview inside a save: everybody would wait until it is closed");
  if (pages.isEmpty()) {
    tellNotice(owner, pages.title, "印刷するものがありません");
    return false;
  }
  previewed = &pages;
  Preview shown(owner, pages);
  shown.exec();
  previewed = nullptr;
  return shown.printed;
}

void previewToSend(QWidget *owner, const Pages &pages) {
  while (!pages.isEmpty() && !preview(owner, pages))
    if (agrees(owner, pages.title,
            "印刷も保存も、されていません。\n内容は登録されていますが、このままでは相手に届きません。",
            "印刷しない", "もう一度開く"))
      return;
}

bool countAsIssued(QWidget *owner, bool printed) {
  return printed ||
         agrees(owner, "印刷", "印刷も保存も、されていません。\n発行済みにしますか。", "発行済みにする");
}
