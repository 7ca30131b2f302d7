#include "postal.h"

// The cursor then stands behind the town, where the street is typed.
static void search(Screen &s, Record &record, const QString &postal, const QString &address) {
  const QString code = record.text(postal).remove('-');
  if (code.size() != 7) throw Refused("郵便番号が、正しく入力されていません", postal);
  const Rows found = connection->rows(
      "select ADRESS1, ADRESS2 from YUBIN_T where YUBINBANGOU = :CODE", {{"CODE", code.toLongLong()}});
  if (found.isEmpty()) throw Refused("該当する郵便番号は、ありません", address);
  record.set(address, found[0].text("ADRESS1") + found[0].text("ADRESS2"));
  s.focus(address);
  if (auto *box = qobject_cast<QLineEdit *>(s.focusWidget())) box->end(false);
}

QWidget *postalSearch(Screen &s, Record &record, const QString &postal, const QString &address) {
  QLineEdit *box = s.postal(record, postal);
  if (s.onlyShows) return box;
  const auto find = [=, &s, &record] { search(s, record, postal, address); };
  QPushButton *button = s.button("検索", find);
  button->setFocusPolicy(Qt::ClickFocus);
  s.onEnter(box, [=, &s, &record] {  // an address that is there stays
    if (record.text(postal).isEmpty() || !record.text(address).isEmpty())
      s.focus(address);
    else
      find();
  });
  return s.row({box, button, nullptr});
}
