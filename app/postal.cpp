#include "postal.h"

static void search(Record &record, const QString &postal, const QString &address) {
  const QString code = record.text(postal).remove('-');
  if (code.size() != 7) throw Refused("郵便番号が、正しく入力されていません", postal);
  const Rows found =
      connection->rows("select ADRESS1, ADRESS2 from YUBIN_T where YUBINBANGOU = :CODE", {{"CODE", code.toLongLong()}});
  if (found.isEmpty()) throw Refused("該当する郵便番号は、ありません", postal);
  record.set(address, found[0].text("ADRESS1") + found[0].text("ADRESS2"));
}

QWidget *postalSearch(Screen &screen, Record &record, const QString &postal, const QString &address) {
  if (screen.onlyShows) return screen.postal(record, postal);
  return screen.row({
      screen.postal(record, postal),
      screen.button("検索", [=, &record] { search(record, postal, address); }),
      nullptr,
  });
}
