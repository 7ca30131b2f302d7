#include "suggestions.h"

#include <QMenu>

QLineEdit *suggesting(Screen &s, Record &record, const QString &column, const QStringList &usual, int width) {
  QLineEdit *box = s.box(record, column, width);
  if (box->isReadOnly()) return box;
  auto *offer = new QMenu(box);
  for (const QString &text : usual)
    offer->addAction(text, box, [=, &s, &record] { s.guarded([&] { record.set(column, text); }); });
  return s.withPicker(box, [=] {
    offer->setMinimumWidth(box->width());
    offer->popup(box->mapToGlobal(box->rect().bottomLeft()));
    offer->setActiveAction(offer->actions().first());
  });
}
