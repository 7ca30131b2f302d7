// Rules of the house that no compiler checks, read from the sources themselves.
#include <gtest/gtest.h>

#include <QCryptographicHash>
#include <QDirIterator>
#include <QMap>
#include <QProcess>

#include "tests/operator/pictures.h"
#include "tests/year/left_out.h"
#include "tests/year/year.h"

namespace {
// One staircase: a room calls only those that stand before it.
const QStringList rooms{"database", "platform", "app", "app/masters", "activity", "customers", "vouchers",
    "purchasing", "rental", "renovation", "claims", "payments", "demo", "sales", "analytics", "app/start",
    "sample", "tests"};

int floorOf(const QString &path) {
  for (int i = int(rooms.size()) - 1; i >= 0; --i)
    if (path.startsWith(rooms[i] + "/")) return i;
  return -1;
}

QMap<QString, QString> sources() {  // by their paths
  const QDir root(SOURCES);
  QMap<QString, QString> all;
  for (const QString &room : rooms)
    for (QDirIterator i(
             root.filePath(room), {"*.h", "*.cpp", "*.sql"}, QDir::Files, QDirIterator::Subdirectories);
         i.hasNext();)
      if (QFile f(i.next()); f.open(QIODevice::ReadOnly))
        all[root.relativeFilePath(f.fileName())] = f.readAll();
  return all;
}

// Types, inline variables, and inline functions with the types that they take. Formatted sources have them,
// and the namespaces around them, at the start of a line.
QStringList sharedNames(QString text) {
  static const QRegularExpression definition(
      R"(^(?:namespace ?(?<space>[\w:]*) \{|(?<end>\}  // namespace)|)"
      R"((?:class|struct|union|enum(?: class)?) (?<type>\w+)(?: final)?\s+[:{]|)"
      R"(inline [^=({;]*?(?<inline>\w+) ?(?:\((?<takes>[^{]*)\)[^{;]*\{|[={;])))",
      QRegularExpression::MultilineOption);
  static const QRegularExpression parameterName(R"((?<=[\w>] |[&*])\w+( = [^,]*)?(?=,|$))");
  static const QRegularExpression shortSpace(
      R"(^(namespace .*\n.*\n\})$)", QRegularExpression::MultilineOption);
  text.replace(shortSpace, "\\1  // namespace");
  QStringList names, spaces;
  for (const auto &m : definition.globalMatch(text)) {
    if (m.hasCaptured("space"))
      spaces << m.captured("space");
    else if (m.hasCaptured("end"))
      spaces = spaces.mid(0, spaces.size() - 1);
    else if (!spaces.contains(""))
      names << (spaces + QStringList{m.captured("type") + m.captured("inline")}).join("::") +
                   (m.hasCaptured("takes") ? "(" + m.captured("takes").remove(parameterName).remove(' ') + ")"
                                           : "");
  }
  return names;
}
}  // namespace

// The linker would take one of the two for both, without a word.
TEST(Sources, noTwoFilesDefineOneName) {
  QHash<QString, QString> definedIn;
  auto all = sources();
  for (const auto &[path, text] : all.asKeyValueRange())
    for (const QString &name : sharedNames(text)) {
      if (const QString other = definedIn.value(name, path); other != path)
        ADD_FAILURE() << qPrintable(name + " is defined in " + other + " and in " + path)
                      << ": rename one, or put it into an anonymous namespace";
      definedIn[name] = path;
    }
  EXPECT_TRUE(definedIn.contains("Screen") && definedIn.contains("connection"));
}

// By what stands in its own file: a definition that saves, or names one that does. They begin and end at the
// start of a line.
static QStringList screensThatSave(const QString &text) {
  static const QRegularExpression saving(
      R"re(\b(?:save|write)\(\s*(?:\[|\w+\))|\.(?:write|table) = |Endings\(|keepOrOrder\(|)re"
      R"re(\.endings = \{(?!\}|\{"[^"]*"\}\}))re");
  static const QRegularExpression definition(
      R"(^(?:SCREEN\((?<screen>\w+)\)|(?:class|struct) (\w+)|\w[^\n(=]*?(\w+)::~?\w+\(|\w[^\n(={]*?(\w+)(?:[({;]| =)))",
      QRegularExpression::MultilineOption);
  struct Definition {
    QString name, text;
    bool isScreen, saves;
  };
  QList<Definition> all;
  static const QRegularExpression end(R"(\n(?=\w[^\n]*[({]|\w[^\n]* =|template))");
  for (const QString &part : text.split(end))
    if (const auto m = definition.match(part); m.hasMatch())
      all << Definition{m.captured("screen") + m.captured(2) + m.captured(3) + m.captured(4), part,
          m.hasCaptured("screen"), part.contains(saving)};
  for (bool more = true; std::exchange(more, false);)
    for (Definition &d : all)
      for (const Definition &other : all)
        if (!d.saves && other.saves && !other.isScreen &&
            d.text.contains(QRegularExpression("\\b" + other.name + "\\b")))
          d.saves = more = true;
  QStringList names;
  for (const Definition &d : all)
    if (d.isScreen && d.saves) names << d.name;
  return names;
}

// Where two things meet, users are billed wrongly. The year tries it only with what it does.
TEST(Sources, everyScreenThatSavesHasItsEventInTheYear) {
  QStringList named = year::Year::screensOfSteps.split(' ');
  for (const year::Event &e : year::Year::events()) named += e.screens.split(' ');
  for (const QStringList &screens : year::leftOut) named += screens;
  auto all = sources();
  for (const auto &[path, text] : all.asKeyValueRange()) {
    if (path.startsWith("tests/") || named.contains(path.section('/', 0, 0))) continue;
    for (const QString &screen : screensThatSave(text))
      EXPECT_TRUE(named.contains(screen))
          << qPrintable(screen + " in " + path)
          << ": name it at an event of the year, or in tests/year/left_out.cpp with the reason";
  }
}

// Each record has many doors. What one of them asks or forgets, the others don't know of.
TEST(Sources, noScreenAsksWhatASaveCouldNorSaysWhatFollowsFromIt) {
  static const QRegularExpression saving(R"(\b(?:save|write)\(\s*(?:\[|\w+\)))"),
      nextDefinition(R"(\n(?=\w[^\n]*[({]|\w[^\n]* =|template))"),
      following(
          R"(\b(restate\w+|requestPickups|planTrips|moveTrips|planVisits|showLife|followServicesOf|tellOfDebits|)"
          R"(askWhoPays|handOver|readdressBill|collect\w*Again|reopenPickups|lastly)\()"),
      asking(R"((?<![\w.>])(?:s\.|l\.)?(?:confirm|confirmForGood|asks|ticks)\()");
  // What a screen asks itself is about what he has before his eyes.
  static const QStringList aboutWhatHeSees{
      "claims/monthly/record_lists.cpp",     // the list that he has checked, before a month's last step
      "claims/reclaims/editor.cpp",          // what else is as wrong, once its own save is through
      "payments/payment_form.cpp",           // one payment of a run, which would hold up the others
      "activity/reports/screens.cpp",        // a line that he takes off
      "claims/review/decision_screens.cpp",  // the same
      "analytics/monitor/dashboard.cpp",     // which of two months he opens
  };
  auto all = sources();
  for (const auto &[path, text] : all.asKeyValueRange()) {
    if (path.startsWith("tests/") || path.startsWith("sample/") || path.startsWith("platform/")) continue;
    for (const QString &part : text.split(nextDefinition)) {
      if (part.contains(saving) && part.contains(asking) && !aboutWhatHeSees.contains(path))
        ADD_FAILURE() << qPrintable(path) << ": ask inside the save (Question)";
      if (const auto m = following.match(part); part.contains(saving) && m.hasMatch())
        ADD_FAILURE() << qPrintable(path + ": " + m.captured(1)) << " belongs to whoever makes the change";
    }
  }
}

// By version 14, which Debian 12 has. Another one breaks some lines elsewhere.
TEST(Sources, areFormatted) {
  QStringList files = sources().keys();
  files.removeIf([](const QString &path) { return path.endsWith(".sql"); });
  QProcess formatter;  // several at once, as they take 13 seconds
  formatter.setWorkingDirectory(SOURCES);
  formatter.start("xargs", {"-P8", "-n50", "clang-format", "--dry-run", "--Werror"});
  formatter.write(files.join('\n').toUtf8());
  formatter.closeWriteChannel();
  ASSERT_TRUE(formatter.waitForFinished(-1));
  EXPECT_EQ(formatter.exitCode(), 0) << formatter.readAllStandardError().left(2000).toStdString()
                                     << "\nRun clang-format -i on these files.";
}

TEST(Sources, onlyTheClockKnowsTheDate) {
  const QRegularExpression asking(
      R"(\b(current(Date|Time|M?SecsSince)\w*|system_clock|time\((nullptr|0)\)|)"
      R"((?i:current_(date|time|timestamp)|localtime(stamp)?)\b)|(?i:'(now|today|tomorrow|yesterday)'))");
  auto all = sources();
  for (const char *clock : {"platform/clock.h", "platform/database/server_clock.h"})
    ASSERT_TRUE(all.take(clock).contains(asking));
  all.remove("tests/sources_test.cpp");
  for (const auto &[path, text] : all.asKeyValueRange())
    if (const auto m = asking.match(text); m.hasMatch())
      ADD_FAILURE() << qPrintable(path + " asks for " + m.captured())
                    << ": take Clock::today(), in SQL :TODAY";
}

TEST(Sources, whatIsPutOffWaitsForAProgressWindow) {
  auto all = sources();
  for (const auto &[path, text] : all.asKeyValueRange())
    if (text.contains("singleShot(0") && !path.startsWith("tests/") && path != "platform/forms/soon.h")
      ADD_FAILURE() << qPrintable(path) << " has a timer of 0 ms: take soon()";
}

// Else whoever opens that screen finds it. A name alone between quotes is used; what makes it is a step of
// the database, a query or a column in memory.
TEST(Sources, everyColumnThatIsNamedExists) {
  const QRegularExpression making(
      R"re((?|"(\w+)", Kind::|(?:Column|[{(]|\},?\s*)\{"(\w+)"(?=\})|)re"  // a column in memory
      R"re((?<!")\b([A-Z]\w*)|\b([A-Z]\w*)\b(?!")))re");                   // a word of SQL
  const QString calls =
      "integer|decimal|text|day|time|moment|has|set|find|order|check|rule|column|having|needs|at|"  // of rows
      "box|fixed|postal|picked|choice|tick|memo|focus";  // of screens
  const QRegularExpression naming(
      R"re((?:\b(?:)re" + calls + R"re()\((?:[\w.>*()\[\]-]+, )?|\.total\(|\[)"([A-Z]\w*)"(?=[,)\]]))re");
  auto all = sources();
  all.removeIf([](const auto &file) { return file.key().startsWith("tests/"); });
  QSet<QString> made;
  for (const auto &[path, text] : all.asKeyValueRange())
    for (const auto &m : making.globalMatch(path.endsWith(".sql") ? QString(text).remove('"') : text))
      made << m.captured(1);
  for (const auto &[path, text] : all.asKeyValueRange())
    for (const auto &m : naming.globalMatch(text))
      if (!made.contains(m.captured(1)))
        ADD_FAILURE() << qPrintable(path + " names a column that nothing makes: " + m.captured())
                      << "\nIf its name is put together from pieces, write it once and hand that on.";
}

// Doors and codes are only names, which any room but the workshop may use.
TEST(Sources, noRoomIncludesOneAboveIt) {
  const QRegularExpression include(R"(^#include "(.+)\")", QRegularExpression::MultilineOption);
  auto all = sources();
  for (const auto &[path, text] : all.asKeyValueRange())
    for (const auto &m : include.globalMatch(text)) {
      const QString beside = QDir::cleanPath(path + "/../" + m.captured(1));
      const QString header = all.contains(beside) ? beside : m.captured(1);
      if ((header.endsWith("/doors.h") || header.endsWith("/codes.h")) && !path.startsWith("platform/"))
        continue;
      if (floorOf(header) > floorOf(path))
        ADD_FAILURE() << qPrintable(path + " includes " + header + " from above");
    }
}

// A right is asked for where its menu is opened, so a second way in would be open to everybody.
TEST(Sources, noOtherWayLeadsBehindARight) {
  const QRegularExpression guarded(
      "<(TEIGIXYOU_MANEMENUFRM|TYOUHIN_MAIN|Trentaru_kmainfrm|TKEIRI_KIXYOUTU_FRM|TJIMU_TIEXTUKUFUM|"
      "TKAIGO_SIIREFRM|TmenteNANSU_menu_frm|TTOUGETU_ZENSYA_SIN_FRM|Turiage_BUNSEKIMAINFRM|"
      "TRIEKI_BUNSEKIMAINFRM|TSONKIN_KENSAKU_FRM|TTOUGETU_ZENSYA_SINTAN_FRM)>");
  QStringList ways;
  auto all = sources();
  for (const auto &[path, text] : all.asKeyValueRange())
    if (!path.startsWith("tests/") && path != "app/start/start_menu.cpp")
      for (const auto &m : guarded.globalMatch(text)) ways << path + " " + m.captured(1);
  // Each of these lies behind a right itself.
  EXPECT_EQ(ways.join('\n').toStdString(),
      "analytics/menus/staff_menu.cpp TTOUGETU_ZENSYA_SINTAN_FRM\n"
      "analytics/monitor/monitor.cpp TTOUGETU_ZENSYA_SINTAN_FRM\n"
      "payments/receivables/menus.cpp TRIEKI_BUNSEKIMAINFRM");
}

// A firm's database has seen each step once, and would never learn of a change to it. Nor would it learn of a
// changed view if the definition's version stayed the same.
TEST(Sources, everyChangeOfTheDatabaseIsNoted) {
  const QDir folder(SOURCES "/database");
  const auto contents = [&](const QString &name) {
    QFile f(folder.filePath(name));
    return f.open(QIODevice::ReadOnly) ? f.readAll() : QByteArray();
  };
  QMap<QString, QStringList> noted;
  for (const QString &line : QString(contents("checksums")).split('\n', Qt::SkipEmptyParts))
    noted[line.section("  ", 1)] << line;
  for (const QString part : {"steps", "reference", "objects"})
    for (const QString &file : QDir(folder.filePath(part)).entryList({"*.sql", "*.tsv"})) {
      const QString name = part + '/' + file;
      const QString line =
          QCryptographicHash::hash(contents(name), QCryptographicHash::Sha256).toHex() + "  " + name;
      const QStringList lines = noted.take(name);
      EXPECT_EQ(lines.value(lines.size() - 1), line)
          << "add the new line at the end of database/checksums, and leave those that are there";
      EXPECT_TRUE(part == "objects" || lines.size() < 2)
          << qPrintable(name + " has changed: write a new step instead");
    }
  for (const QString &gone : noted.keys()) EXPECT_TRUE(gone.startsWith("objects/")) << qPrintable(gone);
}

// A package takes the manual's pictures anew, by these names.
TEST(Sources, theManualShowsOnlyPicturesThatAreDeclared) {
  QFile manual(SOURCES "/docs/manual/index.html");
  ASSERT_TRUE(manual.open(QIODevice::ReadOnly));
  static const QRegularExpression picture(R"re(<img src="((\w+?)(-\d+)?\.png)")re");
  int shown = 0;
  for (const auto &m : picture.globalMatch(QString(manual.readAll()))) {
    ++shown;
    EXPECT_TRUE(QFile::exists(SOURCES "/docs/manual/" + m.captured(1))) << qPrintable(m.captured(1));
    EXPECT_TRUE(std::ranges::count(scenes(), m.captured(2), &Scene::name)) << qPrintable(m.captured(2));
  }
  EXPECT_GT(shown, 0);
}
