#include "open_database.h"

#include <QCoreApplication>
#include <QDir>
#include <QFileInfo>
#include <QResource>

#include "codes.h"
#include "new_password.h"
#include "platform/database/receipt.h"
#include "platform/forms/messages.h"
#include "right_day.h"
#include "settings.h"
#include "working_dates.h"

QString databaseDefinition() {
  static const bool there = QResource::registerResource(QCoreApplication::applicationDirPath() + "/tsue.rcc");
  if (!there)
    throw DatabaseError("プログラムのファイル tsue.rcc がありません。プログラムを入れ直してください。");
  return ":/database";
}

namespace {
// A new database knows one staff member, who may do everything, and nobody signs in without a password.
bool setFirstPassword() {
  const auto hash = askNewPassword(nullptr, "最初のパスワード", "管理者",
      "最初にログインする社員「管理者」のパスワードを決めてください（15文字まで）。\n"
      "ほかの社員は、ログイン後に「メンテナンス」の社員マスタで登録します。");
  if (!hash) return false;
  Transaction t;
  t.run("update SYAIN set PASSWORD = :PASSWORD where SYAINCODE = :FIRST",
      {{"FIRST", firstStaffMember}, {"PASSWORD", *hash}});
  t.commit();
  return true;
}

bool agrees(const QString &button, const QString &text) {
  return ::agrees(nullptr, "データベース", text, button, "閉じる");
}

bool wantsNew(const Place &place, const QString &settingsFile) {
  return agrees("新しく作る", "データベースがありません。新しく作りますか。\n\n" + place.database +
                                  "\n\n"
                                  "すでに使用しているデータベースが別の場所にある場合は、「閉じる」を押し、"
                                  "設定ファイルの database にその場所を書いてください。\n\n" +
                                  settingsFile);
}

// Only an embedded file is kept as it was, and an update locks out every older program.
bool wantsUpdate(const Place &place) {
  return !place.onServer() ||
         agrees("更新する",
             "このプログラムを使うには、データベースの更新が必要です。"
             "更新の後は、これまでのプログラムでは開けません。\n\n"
             "すべての端末でプログラムを閉じ、データベースの控えを取ってから、更新してください。\n\n" +
                 place.database);
}

bool hasRightDay() {
  const QString other = otherDayOfServer();
  return other.isEmpty() ||
         agrees("このまま続ける",
             other +
                 "\n\n伝票も月の締めも、この端末の日付で記録されます。"
                 "「閉じる」を押し、違っている方の時計を合わせてから、もう一度開いてください。");
}

bool isInUse(const Place &place) {  // somebody has signed in
  Connection c(place);
  return c.integer("select count(*) from RDB$RELATIONS where RDB$RELATION_NAME = 'SYAIN'") &&
         c.integer("select count(*) from SYAIN where PASSWORD is not null");
}

void update(const Place &place) {
  Connection{place};  // whoever has started the program twice is told so, and to restore no backup
  try {
    updateDatabase(place, databaseDefinition());
  } catch (const DatabaseError &e) {
    if (!e.code) throw;  // it tells what to do
    // A server that stops during the first start leaves a database to which nothing can be added.
    if (place.onServer() && !isInUse(place)) throw neverFinished(place);
    throw DatabaseError(QString("データベースを更新できませんでした。これまでのプログラムを入れ直し、"
                                "データベースを更新前の控えに戻すと、仕事を続けられます。\n") +
                            e.what(),
        e.code);
  }
}

qint64 session() { return connection->integer("select current_connection from RDB$DATABASE"); }

// What was begun when the line broke would hold its locks until the server notices that, which takes hours.
void endSession(qint64 former) {
  Transaction t;
  t.run("delete from MON$ATTACHMENTS where MON$ATTACHMENT_ID = :FORMER and MON$REMOTE_PID = :MINE",
      {{"FORMER", former}, {"MINE", QCoreApplication::applicationPid()}});
  t.commit();
}

// Another program may have brought the database up to date meanwhile, or somebody a backup.
void requireSameDatabase() {
  if (!isUpToDate(*connection, databaseDefinition()))
    throw DatabaseError("データベースが、入れ替えられています。プログラムを閉じて、もう一度開いてください。");
}

void whileTelling(const QString &doing, const std::function<void()> &work) {
  QApplication::setOverrideCursor(Qt::WaitCursor);
  const auto usual = qScopeGuard([] { QApplication::restoreOverrideCursor(); });
  QLabel wait(doing + "しばらくお待ちください。");
  wait.setWindowTitle("データベース");
  wait.setMargin(30);
  wait.show();
  QEventLoop painted;
  QTimer::singleShot(100, &painted, &QEventLoop::quit);
  painted.exec();
  work();
}
}  // namespace

std::unique_ptr<Connection> openDatabase(const QString &settingsFile) try {
  settings = readSettings(settingsFile);
  const Place &place = settings.database;
  if (!databaseExists(place)) {
    if (!wantsNew(place, settingsFile)) return {};
    if (!place.onServer()) QDir().mkpath(QFileInfo(place.database).path());
    whileTelling("データベースを作っています。", [&] { createDatabase(place, databaseDefinition()); });
  }
  if (!place.onServer()) QFile::setPermissions(place.database, QFile::ReadOwner | QFile::WriteOwner);
  if (!isUpToDate(place, databaseDefinition())) {
    if (!wantsUpdate(place)) return {};
    whileTelling("データベースを更新しています。", [&] { update(place); });
  }
  auto opened = std::make_unique<Connection>(place, place.onServer() ? Opening::Existing : Opening::Safe);
  connection = opened.get();
  whenBack = [former = session()]() mutable {
    endSession(std::exchange(former, session()));
    requireSameDatabase();
  };
  if (!hasRightDay()) return {};
  Transaction t;
  setUpWorkingDates(t, Clock::today());
  forgetReceipts(t);
  t.commit();
  const bool known = connection->integer("select count(*) from SYAIN where PASSWORD is not null");
  if (!known && !setFirstPassword()) return {};
  return opened;
} catch (const std::exception &e) {
  tellFailure(nullptr, "データベース", e.what());
  return {};
}
