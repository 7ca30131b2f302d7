#include "doors.h"

#include <QScopeGuard>

bool Door::pass(QWidget *owner) {
  entered = true;
  Handover &values = dmdata;
  const Passage entering = (values.*through)();
  const auto back =
      qScopeGuard([&, opener = std::exchange(values, {}), outer = std::exchange(innermost, this)]() mutable {
        const Passage leaving = (values.*through)();
        values = std::move(opener);
        leaving.out.putBack();
        innermost = outer;
      });
  entering.in.putBack();
  return screen(owner);
}
