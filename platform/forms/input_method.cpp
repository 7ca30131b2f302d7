#include "input_method.h"

#include <QApplication>
#include <QInputMethodEvent>
#include <QPointer>

namespace {
// Input methods differ: asked to confirm, one does nothing, and another sends the text a second time, a
// moment later, to whichever box has the cursor by then.
class Watch : public QObject {
public:
  using QObject::QObject;

protected:
  bool eventFilter(QObject *o, QEvent *e) override {
    switch (e->type()) {
      case QEvent::InputMethod: return isEcho(o, *static_cast<QInputMethodEvent *>(e));
      case QEvent::KeyPress: confirmed.clear(); break;
      case QEvent::MouseButtonPress:
      case QEvent::FocusAboutToChange: confirm(); break;
      default: break;
    }
    return false;
  }

private:
  QPointer<QObject> box;
  QString unconfirmed, confirmed;

  bool isEcho(QObject *to, const QInputMethodEvent &e) {
    const bool echo = !confirmed.isEmpty() && e.commitString() == confirmed;
    if (!e.commitString().isEmpty() || !e.preeditString().isEmpty()) confirmed.clear();
    box = to;
    unconfirmed = e.preeditString();
    return echo;
  }

  void confirm() {
    if (!box || unconfirmed.isEmpty()) return;
    const QString text = unconfirmed;
    QInputMethodEvent e;
    e.setCommitString(text);
    QCoreApplication::sendEvent(box, &e);
    confirmed = text;
    QGuiApplication::inputMethod()->reset();
  }
};
}  // namespace

void watchInputMethod(QApplication &app) { app.installEventFilter(new Watch(&app)); }
