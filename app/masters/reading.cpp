#include "reading.h"

#include "app/dm_data.h"
#include "platform/forms/kana.h"

static std::function<bool(const Row &)> readAs(const QString &column, const QString &typed) {
  return [column, beginning = folded(typed)](
             const Row &r) { return folded(r.text(column)).startsWith(beginning); };
}

QLineEdit *readingBox(Screen &s, Record &record, const QString &column, int width) {
  record.rule(column, [=, &record] {
    const QString katakana = fullWidthKana(record.text(column));
    if (katakana != record.text(column)) record.set(column, katakana);
  });
  return s.box(record, column, width);
}

void handReading(const QString &typed, const QString &table, const QString &column, const QString &nobody) {
  if (typed.trimmed().isEmpty()) throw Refused("振り仮名を入力してください。", column);
  const Rows all = connection->rows("select " + column + " from " + table);
  if (std::none_of(all.begin(), all.end(), readAs(column, typed))) throw Refused(nobody, column);
  dmdata.dmFURIGANA = typed.trimmed() + "%";
}

void handUserReading(const QString &typed) {
  handReading(typed, "HON_MASTER", "FURIGANA", "該当する利用者は存在しません");
}

std::function<bool(const Row &)> readAsHanded(const QString &column) {
  return readAs(column, QString(dmdata.dmFURIGANA).remove('%'));
}

bool searchByReading(QWidget *owner, const ReadingSearch &search) {
  Screen s(owner, search.title);
  Record typed(QList<Column>{{"FURIGANA"}});
  bool chosen = false;
  const auto leave = [&](bool (*open)(QWidget *)) {
    chosen = open(&s);
    s.accept();
  };
  const auto find = [&] {
    search.hand(typed.text("FURIGANA"));
    leave(search.byReading);
  };
  s.arrange(s.column({
      s.panel("", {{"振り仮名検索", s.searching(s.box(typed, "FURIGANA", 30), find)}}),
      s.row({s.button(search.allCaption, [&] { leave(search.all); }), nullptr, s.closeButton()}),
  }));
  s.exec();
  return chosen;
}
