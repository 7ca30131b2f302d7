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

// One statement: SQL, or rows that are loaded from a file
void perform(Transaction &t, const QString &sql, const QDir &definition) {
  static const QRegularExpression loading(R"(^load\s+'(.+)'\s+into\s+(\S+)\s*\((.+)\)$)",
      QRegularExpression::CaseInsensitiveOption | QRegularExpression::DotMatchesEverythingOption);
  static const QRegularExpression altering(R"(^(?:create\s+or\s+)?alter\s+(?:table|view)\s+"?([^\s"(]+))",
      QRegularExpression::CaseInsensitiveOption);
  if (const auto m = loading.match(sql); m.hasMatch())
    return load(t, definition.filePath(m.captured(1)), m.captured(2), m.captured(3));
  t.define(sql);
  if (const auto m = altering.match(sql); m.hasMatch()) remakeViewsOn(t, m.captured(1).toUpper());
}

QStringList filesIn(const QDir &folder) {
  QStringList paths;
  for (const QFileInfo &f : folder.entryInfoList({"*.sql"}, QDir::Files, QDir::Name)) paths << f.filePath();
  return paths;
}

// Whatever needs another comes after it: what can't be made yet is tried again.
void defineAll(Transaction &t, QStringList all, const QDir &definition) {
  while (!all.isEmpty()) {
    QStringList later;
    std::optional<DatabaseError> why;
    for (const QString &sql : all) try {
        perform(t, sql, definition);
      } catch (const DatabaseError &e) {
        later << sql;
        if (!why) why = e;
      }
    if (later.size() == all.size()) throw *why;
    all = later;
  }
}

// Each file is one statement, as a whole.
QStringList objectsIn(const QDir &definition) {
  static const QRegularExpression comments(R"(^(--[^\n]*\n)+)"), end(R"(;?\s*$)");
  QStringList all;
  for (const QString &path : filesIn(definition.filePath("objects")))
    all << contents(path).remove(comments).remove(end);
  return all;
}

// Every change of the definition adds a line to "checksums". Their number is its version.
qint64 versionOf(const QDir &definition) {
  return definition.exists("checksums") ? contents(definition.filePath("checksums")).count('\n') : 0;
}

void noteVersion(Transaction &t, const QDir &definition) {
  t.define(QString("create or alter view SCHEMA_VERSION as select %1 NUMBER from RDB$DATABASE")
               .arg(versionOf(definition)));
}

// Those that the program once had and has no more. Functions go last: the server reads a view again before it
// drops it, and needs what the view calls.
void dropFormer(Transaction &t, const QDir &definition) {
  static const QRegularExpression noted(R"(  objects/(\S+)\.sql$)", QRegularExpression::MultilineOption);
  QStringList others, functions;
  for (const auto &m : noted.globalMatch(contents(definition.filePath("checksums")))) {
    if (definition.exists("objects/" + m.captured(1) + ".sql")) continue;
    for (const Row &r :
        t.rows("select 'view' KIND from RDB$RELATIONS where RDB$RELATION_NAME = :NAME and RDB$VIEW_BLR is "
               "not null"
               " union select 'procedure' from RDB$PROCEDURES where RDB$PROCEDURE_NAME = :NAME"
               " union select 'function' from RDB$FUNCTIONS where RDB$FUNCTION_NAME = :NAME"
               " union select 'trigger' from RDB$TRIGGERS where RDB$TRIGGER_NAME = :NAME",
            {{"NAME", m.captured(1)}}))
      (r.text("KIND").trimmed() == "function" ? functions : others)
          << "drop " + r.text("KIND").trimmed() + " \"" + m.captured(1) + '"';
  }
  QStringList all = others + functions;
  all.removeDuplicates();  // each has a line for each of its changes
  for (const QString &dropping : all) t.define(dropping);
}

// A database is brought up to date part by part, each in a transaction of its own.
struct Part {
  QString name;
  std::function<void(Transaction &)> bring;
};

struct Step {
  qint64 number;
  QString name, path;
};

QList<Step> stepsIn(const QDir &definition) {
  static const QRegularExpression numbered(R"((\d+)-([^/]+)\.sql$)");
  QList<Step> steps;
  for (const QString &path : filesIn(definition.filePath("steps")))
    if (const auto m = numbered.match(path); m.hasMatch())
      steps << Step{m.captured(1).toLongLong(), m.captured(2), path};
  if (steps.isEmpty())
    throw DatabaseError(
        "データベースの定義が見つかりません。プログラムを入れ直してください。\n\n" + definition.path());
  // The second would count as done.
  if (const auto twin = std::ranges::adjacent_find(steps, {}, &Step::number); twin != steps.end())
    throw DatabaseError("データベースの定義に、同じ番号が2つあります。\n\n" + twin->path);
  return steps;
}

void note(Transaction &t, const Step &step) {
  t.run("insert into SCHEMA_STEP (NUMBER, NAME, DONE) values (:NUMBER, :NAME, :NOW)",
      {{"NOW", Clock::now()}, {"NUMBER", step.number}, {"NAME", step.name}});
}

// A new database is made as it is today, and has no step to catch up with.
Part tables(const QDir &definition) {
  return {"tables", [=](Transaction &t) {
            t.define(
                "recreate table SCHEMA_STEP (NUMBER bigint not null primary key, NAME varchar(100), "
                "DONE timestamp)");
            if (!definition.exists("tables")) return;
            QStringList all;
            for (const QString &path : filesIn(definition.filePath("tables")))
              all << statements(contents(path));
            defineAll(t, all, definition);
          }};
}

Part firstRows(const QDir &definition) {
  return {"rows", [=](Transaction &t) {
            for (const Step &s : stepsIn(definition)) note(t, s);
            for (const QString &s : statements(contents(definition.filePath("rows.sql"))))
              perform(t, s, definition);
          }};
}

Part stepOf(const Step &step, const QDir &definition) {
  return {QString("%1 %2").arg(step.number).arg(step.name), [=](Transaction &t) {
            note(t, step);
            for (const QString &s : statements(contents(step.path))) perform(t, s, definition);
          }};
}

Part objects(const QDir &definition) {
  return {"objects", [=](Transaction &t) {
            defineAll(t, objectsIn(definition), definition);
            dropFormer(t, definition);
            noteVersion(t, definition);
          }};
}

// The next part that the database lacks
std::optional<Part> next(Connection &c, const QDir &definition) {
  const auto relations = [&](const QString &which) {
    return c.integer(
        "select count(*) from RDB$RELATIONS where RDB$SYSTEM_FLAG = 0 and RDB$RELATION_NAME " + which);
  };
  const bool hasSteps = relations("= 'SCHEMA_STEP'"), hasMore = relations("<> 'SCHEMA_STEP'"),
             isWhole = definition.exists("tables");
  if (!hasSteps && hasMore)
    throw DatabaseError(
        "このデータベースは、このプログラムのものではありません。接続設定の場所を確認してください。");
  // A first start that was broken off may have left a database without a table.
  if (!hasSteps || (isWhole && !hasMore)) return tables(definition);
  const Rows done = c.rows("select NUMBER from SCHEMA_STEP");
  const qint64 version = relations("= 'SCHEMA_VERSION'") ? c.integer("select NUMBER from SCHEMA_VERSION") : 0;
  if (isWhole && done.isEmpty()) return version ? firstRows(definition) : objects(definition);
  QList<Step> steps = stepsIn(definition);
  bool isNewer = version > versionOf(definition);
  for (const Row &r : done)
    isNewer |= !steps.removeIf([&](const Step &s) { return s.number == r.integer("NUMBER"); });
  if (isNewer)
    throw DatabaseError(
        "このデータベースは、より新しいプログラムで使われています。"
        "この端末のプログラムを更新してください。");
  if (!steps.isEmpty()) return stepOf(steps[0], definition);
  if (isWhole && version < versionOf(definition)) return objects(definition);
  return {};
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

void bringUpToDate(const Place &place, const QDir &definition) {
  Connection c(place);
  while (const auto part = next(c, definition)) try {
      Transaction t(c);
      part->bring(t);
      t.commit();
    } catch (const DatabaseError &e) {
      // Another workstation may have been quicker.
      if (const auto still = next(c, definition); still && still->name == part->name)
        throw DatabaseError(
            QString("データベースを準備できません（%1）。この手順の途中の変更は残っていません。\n\n%2")
                .arg(part->name, e.what()),
            e.code);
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

void createDatabase(const Place &place, const QString &definition) {
  stepsIn(definition);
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
    return bringUpToDate(place, definition);
  }
  if (QFile::exists(place.database))
    throw DatabaseError("同じ名前のファイルがすでにあります。\n\n" + place.database);
  const Draft draft(place);
  Connection(draft.place, Opening::Hasty, Making::Yes);
  bringUpToDate(draft.place, definition);
  Connection(draft.place, Opening::Safe);
  draft.moveTo(place.database);
}

bool isUpToDate(Connection &c, const QString &definition) { return !next(c, definition); }

bool isUpToDate(const Place &place, const QString &definition) {
  Connection c(place);
  return isUpToDate(c, definition);
}

void updateDatabase(const Place &place, const QString &definition) {
  auto held = std::make_unique<Connection>(place);
  if (!next(*held, definition)) return;
  if (place.onServer()) {
    requireAlone(*held);
    held.reset();
    return bringUpToDate(place, definition);
  }
  const Draft draft(place);
  if (!QFile::copy(place.database, draft.place.database))
    throw DatabaseError(
        "データベースを更新できません。ディスクの空き容量を確認してください。データベースは元のままです。");
  bringUpToDate(draft.place, definition);
  held.reset();
  keep(place.database, QString("%1.before-%2").arg(place.database).arg(versionOf(definition)));
  draft.moveTo(place.database);
}
