#include "schema.h"

#include <QDir>
#include <QFileInfo>
#include <QRegularExpression>
#include <filesystem>
#ifdef Q_OS_WIN
#include <io.h>
#define fsync _commit
#else
#include <unistd.h>
#endif

namespace {
struct Step {
  int number;
  QString name, path;
};

QList<Step> stepsIn(const QString &folder) {
  static const QRegularExpression numbered(R"(^(\d+)-(.+)\.sql$)");
  QList<Step> steps;
  for (const QFileInfo &f : QDir(folder).entryInfoList({"*.sql"}, QDir::Files, QDir::Name))
    if (const auto m = numbered.match(f.fileName()); m.hasMatch())
      steps << Step{m.captured(1).toInt(), m.captured(2), f.filePath()};
  if (steps.isEmpty())
    throw DatabaseError("データベースの定義が見つかりません。プログラムを入れ直してください。\n\n" + folder);
  // The second would count as done.
  if (const auto twin = std::ranges::adjacent_find(steps, {}, &Step::number); twin != steps.end())
    throw DatabaseError("データベースの定義に、同じ番号が2つあります。\n\n" + twin->path);
  return steps;
}

QString contents(const QString &path) {
  QFile f(path);
  if (!f.open(QIODevice::ReadOnly))
    throw DatabaseError(path + "を読めません。プログラムを入れ直してください。");
  return f.readAll();
}

// As isql reads them: up to the terminator, which "set term" changes for procedures and triggers.
QStringList statements(const QString &sql) {
  static const QRegularExpression token(R"('[^']*'|"[^"]*"|--[^\n]*|/\*.*?\*/|set\s+term\s+(\S)\s*\S|[;^])",
      QRegularExpression::DotMatchesEverythingOption | QRegularExpression::CaseInsensitiveOption);
  QStringList all;
  QString end = ";", text;
  qsizetype done = 0;
  for (auto i = token.globalMatch(sql); i.hasNext();) {
    const auto m = i.next();
    const bool comment = m.captured().startsWith("--") || m.captured().startsWith("/*");
    const bool ends = m.captured() == end, newEnd = m.hasCaptured(1);
    if (!comment && !ends && !newEnd) continue;
    text += sql.mid(done, m.capturedStart() - done);
    done = m.capturedEnd();
    if (comment) continue;
    if (newEnd) end = m.captured(1);
    if (!text.trimmed().isEmpty()) all << text.trimmed();
    text.clear();
  }
  text += sql.mid(done);
  if (!text.trimmed().isEmpty()) all << text.trimmed();
  return all;
}

// Many rows at once: each statement is a trip to the server.
void load(Transaction &t, const QString &path, const QString &table, const QString &columns) {
  const qsizetype width = columns.count(',') + 1, atOnce = 30;
  const QStringList lines = contents(path).split('\n', Qt::SkipEmptyParts);
  for (qsizetype i = 0; i < lines.size(); i += atOnce) {
    Parameters given;
    QStringList rows;
    for (const QString &line : lines.mid(i, atOnce)) {
      const QStringList values = line.split('\t');
      if (values.size() != width) throw DatabaseError(path + ": " + line);
      QStringList row;
      for (const QString &v : values) {
        given << Parameter{QString::number(given.size()), v};
        row << "nullif(:" + given.last().name + ", '')";
      }
      rows << "select " + row.join(", ") + " from RDB$DATABASE";
    }
    t.run("insert into " + table + " (" + columns + ") " + rows.join(" union all "), given);
  }
}

// A view's "*" means the columns that there were when it was made, so it is made again, then those above it.
void remakeViewsOn(Transaction &t, const QString &relation) {
  static const QRegularExpression star(
      R"((\bselect|,)\s*(\w+\.)?\*)", QRegularExpression::CaseInsensitiveOption);
  const Rows above = t.rows(
      "select trim(RDB$RELATION_NAME) NAME, RDB$VIEW_SOURCE SOURCE from RDB$RELATIONS"
      " where RDB$RELATION_NAME in"
      " (select RDB$VIEW_NAME from RDB$VIEW_RELATIONS where RDB$RELATION_NAME = :RELATION)",
      {{"RELATION", relation}});
  for (const Row &view : above)
    if (view.text("SOURCE").contains(star)) {
      t.define("alter view \"" + view.text("NAME") + "\" as " + view.text("SOURCE"));
      remakeViewsOn(t, view.text("NAME"));
    }
}

void perform(Connection &c, const Step &step) try {
  static const QRegularExpression loading(R"(^load\s+'(.+)'\s+into\s+(\S+)\s*\((.+)\)$)",
      QRegularExpression::CaseInsensitiveOption | QRegularExpression::DotMatchesEverythingOption);
  static const QRegularExpression altering(R"(^(?:create\s+or\s+)?alter\s+(?:table|view)\s+"?([^\s"(]+))",
      QRegularExpression::CaseInsensitiveOption);
  Transaction t(c);
  t.run("insert into SCHEMA_STEP (NUMBER, NAME, DONE) values (:NUMBER, :NAME, :NOW)",
      {{"NOW", Clock::now()}, {"NUMBER", qint64(step.number)}, {"NAME", step.name}});
  for (const QString &s : statements(contents(step.path)))
    if (const auto m = loading.match(s); m.hasMatch())
      load(t, QFileInfo(step.path).dir().filePath(m.captured(1)), m.captured(2), m.captured(3));
    else {
      t.define(s);
      if (const auto m = altering.match(s); m.hasMatch()) remakeViewsOn(t, m.captured(1).toUpper());
    }
  t.commit();
} catch (const DatabaseError &e) {
  throw DatabaseError(
      QString("データベースを準備できません（%1 %2）。この手順の途中の変更は残っていません。\n\n%3")
          .arg(step.number)
          .arg(step.name, e.what()),
      e.code);
}

// A first start that was broken off may have left a database without a table.
bool isNew(Connection &c) {
  return !c.integer("select count(*) from RDB$RELATIONS where RDB$SYSTEM_FLAG = 0");
}

void prepare(Connection &c) {
  Transaction t(c);
  t.define(
      "create table SCHEMA_STEP (NUMBER bigint not null primary key, NAME varchar(100), "
      "DONE timestamp)");
  t.commit();
}

QList<Step> needs(Connection &c, QList<Step> steps) {
  if (isNew(c)) return steps;
  if (!c.integer("select count(*) from RDB$RELATIONS where RDB$RELATION_NAME = 'SCHEMA_STEP'"))
    throw DatabaseError(
        "このデータベースは、このプログラムのものではありません。接続設定の場所を確認してください。");
  for (const Row &done : c.rows("select NUMBER from SCHEMA_STEP"))
    if (!steps.removeIf([&](const Step &s) { return s.number == done.integer("NUMBER"); }))
      throw DatabaseError(
          "このデータベースは、より新しいプログラムで使われています。"
          "この端末のプログラムを更新してください。");
  return steps;
}

// A program that is open would go on writing by the old rules, and holds the tables that a step alters.
void requireAlone(Connection &c) {
  QStringList others;
  for (const Row &other : c.rows("select MON$REMOTE_HOST HOST from MON$ATTACHMENTS"
                                 " where MON$ATTACHMENT_ID <> current_connection and MON$SYSTEM_FLAG = 0"))
    others << other.text("HOST");
  if (others.isEmpty()) return;
  throw DatabaseError(
      "他の端末でプログラムが開かれているため、データベースを更新できません。"
      "すべての端末で閉じてから、もう一度開いてください。\n\n" +
      others.join("\n"));
}

void perform(const Place &place, const QList<Step> &steps) {
  Connection c(place);
  if (isNew(c)) prepare(c);
  for (const Step &s : steps) try {
      perform(c, s);
    } catch (const DatabaseError &) {  // another workstation may have been quicker
      if (!c.integer("select count(*) from SCHEMA_STEP where NUMBER = :N", {{"N", qint64(s.number)}})) throw;
    }
}

// An embedded file is worked on beside its place and moved there when it is complete: the program may be
// killed, a step may fail, the disk may be full.
struct Draft {
  Place place;

  explicit Draft(Place p) : place(std::move(p)) {
    place.database += ".new";
    QFile::remove(place.database);
  }
  ~Draft() { QFile::remove(place.database); }

  void moveTo(const QString &file) const {
    {
      QFile written(place.database);
      if (written.open(QIODevice::ReadWrite)) fsync(written.handle());
    }
    std::error_code failed;
    std::filesystem::rename(place.database.toStdU16String(), file.toStdU16String(), failed);
    if (failed)
      throw DatabaseError(
          "データベースファイルを置けません。フォルダーに書き込めるか確認してください。\n\n" + file);
  }
};

// Leaves a second name for the file as it is now.
void keep(const QString &file, const QString &as) {
  QFile::remove(as);
  std::error_code failed;
  std::filesystem::create_hard_link(file.toStdU16String(), as.toStdU16String(), failed);
  if (failed && !QFile::copy(file, as))
    throw DatabaseError(
        "データベースの控えを作れません。ディスクの空き容量を確認してください。"
        "データベースは元のままです。\n\n" +
        as);
}
}  // namespace

DatabaseError neverFinished(const Place &place) {
  return {
      "データベースを作る途中でサーバーが止まったため、このデータベースは使えません。"
      "サーバー上の次のファイルを削除してから、もう一度開いてください。新しく作り直します。\n\n" +
      place.database};
}

bool databaseExists(const Place &place) {
  if (!place.onServer()) return QFile::exists(place.database);
  try {
    Connection c(place);
    return true;
  } catch (const DatabaseError &e) {
    const QString why = e.what();
    if (why.contains("No such file") || why.contains("cannot find the file")) return false;
    if (why.contains("CHARACTER SET UTF8 is not defined")) throw neverFinished(place);
    throw;
  }
}

void createDatabase(const Place &place, const QString &folder) {
  const QList<Step> steps = stepsIn(folder);
  if (place.onServer()) {
    // Under any other name the server would make it in its temporary folder, where it doesn't last.
    static const QRegularExpression whole(R"(^(\w+://[^/]+/|(\[.*\])?[^:]*:(?!//))(/|[A-Za-z]:[/\\]))");
    if (!place.database.contains(whole))
      throw DatabaseError(
          "サーバーに、この名前のデータベースはありません。"
          "新しく作る場合は、設定ファイルの database に、サーバー上の場所を省略せずに書いてください（例 "
          "server:/var/lib/firebird/3.0/data/zemu.fdb）。\n\n" +
          place.database);
    Connection(place, Opening::Safe, Making::Yes);
    return perform(place, steps);
  }
  if (QFile::exists(place.database))
    throw DatabaseError("同じ名前のファイルがすでにあります。\n\n" + place.database);
  const Draft draft(place);
  Connection(draft.place, Opening::Hasty, Making::Yes);
  perform(draft.place, steps);
  Connection(draft.place, Opening::Safe);
  draft.moveTo(place.database);
}

bool isUpToDate(const Place &place, const QString &folder) {
  Connection c(place);
  return needs(c, stepsIn(folder)).isEmpty();
}

void updateDatabase(const Place &place, const QString &folder) {
  auto held = std::make_unique<Connection>(place);
  const QList<Step> steps = needs(*held, stepsIn(folder));
  if (steps.isEmpty()) return;
  if (place.onServer()) {
    requireAlone(*held);
    held.reset();
    return perform(place, steps);
  }
  const Draft draft(place);
  if (!QFile::copy(place.database, draft.place.database))
    throw DatabaseError(
        "データベースを更新できません。ディスクの空き容量を確認してください。データベースは元のままです。");
  perform(draft.place, steps);
  held.reset();
  keep(place.database, QString("%1.before-%2").arg(place.database).arg(steps[0].number, 3, 10, QChar('0')));
  draft.moveTo(place.database);
}
