#include "windows.h"

#include <QtWidgets>

#include "app/dm_data.h"
#include "platform/forms/listing.h"
#include "platform/meanwhile.h"

namespace year {
namespace {

class Visitor {
public:
  explicit Visitor(const QList<Step> &steps) : left(steps) {
    next.setSingleShot(true);
    QObject::connect(&next, &QTimer::timeout, [this] { goOn(); });
    next.start();
  }
  void tellRefusal() const {
    if (!refusal.isEmpty()) throw Refused(refusal);
    if (!failure.isEmpty()) throw std::runtime_error(failure.toStdString());
  }
  QStringList told;

private:
  QList<Step> left;
  QString refusal, failure;
  QPointer<QWidget> seen;
  int waits = 0;
  QTimer next;  // of its own: what is posted would act on a screen that still saves

  void goOn() {
    QWidget *top = QApplication::activeModalWidget();
    const bool settled = top && std::exchange(seen, top) == top;
    if (!settled) return next.start();
    if (!QApplication::activeWindow()) QApplication::setActiveWindow(top);  // as a desktop does
    next.start();  // first: a step may open a window, and return only when that closes
    if (auto *message = qobject_cast<QMessageBox *>(top)) return answer(*message);
    if (!refusal.isEmpty() || !failure.isEmpty()) return void(top->close());
    if (reads("完了済みです").find(top)) {  // what has not come, or gone: none of it
      for (auto *box : top->findChildren<QCheckBox *>()) box->setChecked(true);
      return press("決定").find(top)();
    }
    if (const auto act = left.isEmpty() ? nullptr : left.first().find(top)) {
      left.removeFirst();
      waits = 0;
      act();
    } else if (++waits > 1000)  // the last step closes it
      failure =
          "nobody can " + (left.isEmpty() ? "leave" : left.first().what + " on") + " " + top->windowTitle();
  }

  void answer(QMessageBox &message) {
    told << message.text();
    if (message.icon() == QMessageBox::Warning && refusal.isEmpty()) refusal = message.text();
    if (message.icon() == QMessageBox::Critical) failure = message.text() + message.detailedText();
    QAbstractButton *yes = message.button(QMessageBox::Ok);
    const bool endsAsPlanned = message.text().contains("その日までレンタルしますか");
    if (const auto otherwise = endsAsPlanned && !left.isEmpty() ? left.first().find(&message) : nullptr) {
      left.removeFirst();
      return otherwise();
    }
    for (QAbstractButton *own : message.buttons())
      if (message.buttonRole(own) == (endsAsPlanned ? QMessageBox::NoRole : QMessageBox::YesRole)) yes = own;
    (yes ? yes : message.buttons().first())->click();
  }
};

// Nobody sees these windows, and painting them took a quarter of a year.
class Unpainted : public QObject {
public:
  Unpainted() { qApp->installEventFilter(this); }
  bool eventFilter(QObject *, QEvent *e) override {
    return e->type() == QEvent::Expose || e->type() == QEvent::UpdateRequest || e->type() == QEvent::Paint;
  }

private:
  const QScopedValueRollback<bool> unseen{windowsAreSeen, false};
};

}  // namespace

QStringList visit(const std::function<void()> &open, const QList<Step> &steps) {
  const Unpainted unpainted;
  const Visitor visitor(steps);
  open();
  visitor.tellRefusal();
  return visitor.told;
}

QList<Row> listed(const std::function<void()> &open) {
  QList<Row> all;
  visit(open, {{"read the list", [&](QWidget *top) -> std::function<void()> {
                  auto *list = dynamic_cast<Listing *>(top);
                  if (!list) return {};
                  return [&all, list] {
                    all = list->rows.all();
                    list->close();
                  };
                }}});
  return all;
}

void handLastMonths() {
  const QDate first = Clock::today().addDays(-60), last = Clock::today();
  dmdata.dmDAY11 = display(first);
  dmdata.dmDAY22 = display(last);
  for (QDate *from : {&dmdata.dmSENTAKU_DAY1, &dmdata.dmKIKAN2_DAY1}) *from = first;
  for (QDate *to : {&dmdata.dmSENTAKU_DAY2, &dmdata.dmKIKAN2_DAY2}) *to = last;
}

Step typeIfEmpty(const QString &caption, qint64 number) {
  const Step typing = type(caption, QString::number(number));
  return {typing.what, [=](QWidget *top) -> std::function<void()> {
            for (auto *box : top->findChildren<QLineEdit *>())
              if (box->accessibleName() == caption && box->text().toInt() > 0) return [] {};
            return typing.find(top);
          }};
}

}  // namespace year
