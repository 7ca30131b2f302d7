#include "open_list.h"

QWidget *openList(Screen &s, Record &record, const QString &column, const QStringList &usual, int width) {
  QLineEdit *typed = s.box(record, column, width);
  if (s.onlyShows) return typed;
  auto *list = new QComboBox(&s);
  list->addItems(usual);
  list->setFixedWidth(typed->maximumWidth() + 24);
  list->setLineEdit(typed);
  list->setInsertPolicy(QComboBox::NoInsert);
  list->setCompleter(nullptr);
  list->setCurrentIndex(list->findText(record.text(column)));
  typed->setText(record.text(column));
  QObject::connect(
      list, &QComboBox::activated, &s, [=, &record](int i) { record.set(column, list->itemText(i)); });
  return list;
}
