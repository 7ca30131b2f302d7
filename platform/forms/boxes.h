// The boxes that a screen puts together, as they answer to
// keys and clicks. Screens get them from Screen's functions.
#pragma once
#include <QApplication>
#include <QComboBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPainter>
#include <QPlainTextEdit>
#include <QStyleOption>
#include <QToolTip>
#include <functional>

#include "../database/database.h"
#include "soon.h"

// Something opens when Tab or Enter enters a box; not when the focus only
// passes through, as at the turn of a tab, nor behind the refusal of the box
// that was left: an open list would take the keys and the click meant for "OK".
inline void onEntry(QWidget *box, const std::function<void()> &open) {
  soon(box, [=] {
    const QWidget *top = QApplication::activeModalWidget();
    if (box->property("turnedTo").toBool()) return;
    if (box->window()->focusWidget() == box && (!top || top == box->window())) open();
  });
}

// Behind a picker that has just closed, the window is not active yet, and a box isn't told that Enter has led
// to it: it would neither open its list nor select its text. So it is told as soon as the cursor shows there.
inline void tellEntered(QWidget *box) {
  if (!box || box->isActiveWindow()) return;
  auto *wait = new QObject(box);
  QObject::connect(qApp, &QApplication::focusChanged, wait, [=](QWidget *, QWidget *now) {
    if (!now) return;
    qApp->disconnect(wait);  // it may be long until it is deleted
    wait->deleteLater();
    auto *line = qobject_cast<QLineEdit *>(box);
    if (now != box || (line && (line->isModified() || line->isReadOnly()))) return;  // no second picker
    QFocusEvent entered(QEvent::FocusIn, Qt::TabFocusReason);
    QApplication::sendEvent(box, &entered);
  });
}

// The turn of a tab has just brought the cursor here: nothing opens.
inline void noEntry(QWidget *box) {
  box->setProperty("turnedTo", true);
  soon(box, [=] { box->setProperty("turnedTo", false); });
}

// A combo box opens its list when Tab or Enter enters it; Enter chooses there and goes on. The wheel scrolls
// the page behind it.
class Combo : public QComboBox {
public:
  explicit Combo(QWidget *parent) : QComboBox(parent) {
    view()->installEventFilter(this);
    view()->window()->installEventFilter(this);
  }
  void showPopup() override {
    QComboBox::showPopup();
    if (currentIndex() < 0)
      view()->selectionModel()->clear();  // else Enter would take the first text unasked
  }

protected:
  bool eventFilter(
      QObject *o, QEvent *e) override {  // in the list these keys choose, then do what they always do
    if (e->type() == QEvent::MouseButtonPress && o == view()->window())
      return passOn(*static_cast<QMouseEvent *>(e));
    if (e->type() != QEvent::KeyPress || o != view()) return QComboBox::eventFilter(o, e);
    const int key = static_cast<QKeyEvent *>(e)->key();
    const QList<int> leaving{Qt::Key_Return, Qt::Key_Enter, Qt::Key_Tab, Qt::Key_Backtab, Qt::Key_F6};
    if (!leaving.contains(key)) return QComboBox::eventFilter(o, e);
    const int chosen = view()->currentIndex().row();
    hidePopup();
    if (chosen >= 0 && chosen != currentIndex()) {
      setCurrentIndex(chosen);
      emit activated(chosen);
    }
    onEntry(this, [this, key, held = static_cast<QKeyEvent *>(e)->modifiers()] {
      QKeyEvent again(QEvent::KeyPress, key, held);
      if (QApplication::activeModalWidget() == window()) QCoreApplication::sendEvent(this, &again);
    });
    return true;
  }
  void focusInEvent(QFocusEvent *e) override {
    QComboBox::focusInEvent(e);
    if (e->reason() == Qt::TabFocusReason || e->reason() == Qt::BacktabFocusReason)
      onEntry(this, [this] {
        // The list takes the keyboard: not from the refusal of the box before, nor from a window that is just
        // opening and would then never show its cursor.
        const QWidget *top = QApplication::activeModalWidget();
        if (isActiveWindow() && (!top || top == window())) showPopup();
      });
  }
  void keyPressEvent(QKeyEvent *e) override {
    if (e->modifiers() & Qt::ControlModifier)
      return e->ignore();  // it would search its list for what turns the tabs
    if (e->key() != Qt::Key_Down && e->key() != Qt::Key_Up) return QComboBox::keyPressEvent(e);
    showPopup();  // nothing is chosen unseen
    if (currentIndex() < 0) QCoreApplication::sendEvent(view(), e);
  }
  void wheelEvent(QWheelEvent *e) override { e->ignore(); }
  void paintEvent(QPaintEvent *e) override {
    if (isEnabled()) return QComboBox::paintEvent(e);
    QStyleOptionFrame box;  // for reading: like a line of text
    box.initFrom(this);
    box.lineWidth = 1;
    box.state |= QStyle::State_ReadOnly;
    QPainter p(this);
    style()->drawPrimitive(QStyle::PE_PanelLineEdit, &box, &p, this);
    p.drawText(rect().adjusted(6, 0, -4, 0), Qt::AlignVCenter,
        currentIndex() < 0 ? placeholderText() : currentText());
  }

private:
  bool passOn(
      const QMouseEvent &e) {  // a click beside the list closes it, and then counts where it was aimed
    const QPoint at = e.globalPosition().toPoint();
    const auto hits = [&](const QWidget *w) { return w->rect().contains(w->mapFromGlobal(at)); };
    if (hits(view()->window()) || hits(this) || !hits(window())) return false;
    hidePopup();
    QWidget *aim = window()->childAt(window()->mapFromGlobal(at)), *box = aim;
    if (!aim || e.button() != Qt::LeftButton) return true;
    while (box && !(box->isEnabled() && box->focusPolicy() & Qt::ClickFocus)) box = box->parentWidget();
    if (box) box->setFocus(Qt::MouseFocusReason);  // only a click from the desktop moves the cursor by itself
    const auto send = [&](QEvent::Type type, Qt::MouseButtons held) {
      QCoreApplication::postEvent(
          aim, new QMouseEvent(type, aim->mapFromGlobal(at), at, e.button(), held, e.modifiers()));
    };
    send(QEvent::MouseButtonPress, e.button());
    send(QEvent::MouseButtonRelease, {});
    return true;
  }
};

// While nobody types in it, a text that is too long for its
// box ends in an ellipsis, and the mouse shows all of it.
class Shortened : public QLineEdit {
public:
  using QLineEdit::QLineEdit;

protected:
  void paintEvent(QPaintEvent *e) override {
    QStyleOptionFrame frame;
    initStyleOption(&frame);
    const QRect room = style()->subElementRect(QStyle::SE_LineEditContents, &frame, this) - textMargins();
    const QString whole = displayText(),
                  shown = fontMetrics().elidedText(whole, Qt::ElideRight, room.width());
    cut = shown != whole && inputMask().isEmpty();
    if (!cut || (hasFocus() && !isReadOnly())) return QLineEdit::paintEvent(e);
    QPainter p(this);
    style()->drawPrimitive(QStyle::PE_PanelLineEdit, &frame, &p, this);
    p.drawText(room.translated(2, 0), Qt::AlignVCenter, shown);
  }
  bool event(QEvent *e) override {
    if (e->type() != QEvent::ToolTip || !cut) return QLineEdit::event(e);
    QToolTip::showText(
        static_cast<QHelpEvent *>(e)->globalPos(), "<p>" + displayText().toHtmlEscaped(), this);
    return true;
  }

private:
  bool cut = false;
};

// A number, and whatever has a mask, is typed over as a whole, whether a key or a click has led there.
class Line : public Shortened {
public:
  using Shortened::Shortened;
  int room = 0;  // in its column. A longer text can be typed and is refused: cut, it might say the opposite

  void suit(const Column &c) {
    if (c.kind == Kind::Day) setInputMask("0000/00/00");
    if (c.kind == Kind::Time) setInputMask("00:00");
    digits = c.kind != Kind::Text;
    room = c.length;
  }
  QVariant inputMethodQuery(Qt::InputMethodQuery q) const override {  // digits go past the input method
    if (q == Qt::ImEnabled && (digits || !inputMask().isEmpty())) return false;
    return QLineEdit::inputMethodQuery(q);
  }

protected:
  void focusInEvent(QFocusEvent *e) override {
    QLineEdit::focusInEvent(e);
    if (inputMask().isEmpty() && !digits) return;
    clicked = e->reason() == Qt::MouseFocusReason;
    if (e->reason() == Qt::TabFocusReason || e->reason() == Qt::BacktabFocusReason) selectAll();
  }
  void mouseReleaseEvent(QMouseEvent *e) override {
    QLineEdit::mouseReleaseEvent(e);
    const bool nothingYet =  // an empty mask, or a 0
        (digits || !inputMask().isEmpty()) && !text().contains(QRegularExpression("[1-9]"));
    if ((std::exchange(clicked, false) || nothingYet) && !hasSelectedText()) selectAll();
  }
  void mouseDoubleClickEvent(QMouseEvent *e) override {  // else only what stands between two commas
    if (digits)
      selectAll();
    else
      QLineEdit::mouseDoubleClickEvent(e);
  }

private:
  bool clicked = false, digits = false;
};

// Enter goes on from an empty note, and begins a new line in one that says something.
class Memo : public QPlainTextEdit {
public:
  explicit Memo(QWidget *parent) : QPlainTextEdit(parent) {
    viewport()->setAutoFillBackground(false);  // the frame fills it, with the colour of the focus
  }

protected:
  void focusInEvent(QFocusEvent *e) override {
    QPlainTextEdit::focusInEvent(e);
    update();
  }
  void focusOutEvent(QFocusEvent *e) override {
    QPlainTextEdit::focusOutEvent(e);
    update();
  }
  void keyPressEvent(QKeyEvent *e) override {
    const bool enter = e->key() == Qt::Key_Return || e->key() == Qt::Key_Enter, empty = document()->isEmpty();
    if (enter && empty)
      e->ignore();
    else
      QPlainTextEdit::keyPressEvent(e);
  }
};

// A box that only a picker fills. The picker opens when Tab or Enter enters the empty box, and by Space, the
// arrow down or a click.
class Picked : public Shortened {
public:
  explicit Picked(QWidget *parent) : Shortened(parent) { setReadOnly(true); }
  std::function<void()> open, enter;

protected:
  void focusInEvent(QFocusEvent *e) override {
    QLineEdit::focusInEvent(e);
    if (e->reason() == Qt::TabFocusReason && text().isEmpty()) onEntry(this, enter);
  }
  void mouseReleaseEvent(QMouseEvent *e) override {
    if (e->button() == Qt::LeftButton) open();
  }
  void keyPressEvent(QKeyEvent *e) override {
    const bool enters = e->key() == Qt::Key_Return || e->key() == Qt::Key_Enter;
    if (e->key() == Qt::Key_Space || e->key() == Qt::Key_Down)
      open();
    else if (enters && text().isEmpty())
      enter();
    else if (enters)
      e->ignore();
    else
      QLineEdit::keyPressEvent(e);
  }
  void paintEvent(QPaintEvent *e) override {
    Shortened::paintEvent(e);
    QStyleOption arrow;
    arrow.initFrom(this);
    arrow.rect = QRect(width() - 17, (height() - 10) / 2, 10, 10);
    QPainter p(this);
    style()->drawPrimitive(QStyle::PE_IndicatorArrowDown, &arrow, &p, this);
  }
};
