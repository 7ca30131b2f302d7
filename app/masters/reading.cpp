#include "reading.h"

#include "app/dm_data.h"
#include "platform/forms/kana.h"

static std::function<bool(const Row &)> readAs(const QString &column, const QString &typed) {
  return [column, beginning = folded(typed)](
             const Row &r) { return folded(r.text(column)).startsWith(beginning); };
}

// Holds for all who may be read so, and for few others: their reading begins with the first character in one
// of its writings, or with a blank. So an index finds them.
static QString mayBeReadAs(const QString &column, const QString &typed) {
  const QString beginning = folded(typed);
  if (beginning.isEmpty()) return "1 = 1";
  const QChar first = beginning[0], bare = QString(first).normalized(QString::NormalizationForm_D)[0];  // ｶﾞ
  QStringList writings{QString(first)};
  for (char16_t c = u' '; c < 0xFFF0; ++c) {
    if (c == 0x3400) c = 0xF900;  // ideographs have one writing
    const QString written(c), read = folded(written);
    if (c != first && (read.isEmpty() || read[0] == first || read[0] == bare)) writings << written;
  }
  for (QString &w : writings)  // to an index, a blank at the end is nothing
    w = column + (w == " " ? " < '!'" : " starting with '" + w.replace("'", "''") + "'");
  return "(" + writings.join(" or ") + ")";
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
  const Rows all =
      connection->rows("select " + column + " from " + table + " where " + mayBeReadAs(column, typed));
  if (std::none_of(all.begin(), all.end(), readAs(column, typed))) throw Refused(nobody, column);
  dmdata.dmFURIGANA = typed.trimmed() + "%";
}

void handUserReading(const QString &typed) {
  handReading(typed, "HON_MASTER", "FURIGANA", "該当する利用者は存在しません");
}

static QString handed() { return QString(dmdata.dmFURIGANA).remove('%'); }
std::function<bool(const Row &)> readAsHanded(const QString &column) { return readAs(column, handed()); }
QString mayBeReadAsHanded(const QString &column) { return mayBeReadAs(column, handed()); }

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
