#include "open_database.h"

#include <QCoreApplication>
#include <QDir>
#include <QFileInfo>
#include <QMessageBox>
#include <QResource>

#include "codes.h"
#include "new_password.h"
#include "platform/forms/messages.h"
#include "settings.h"
#include "working_dates.h"

QString databaseSteps() {
  static const bool there = QResource::registerResource(QCoreApplication::applicationDirPath() + "/tsue.rcc");
  if (!there) throw DatabaseError("プログラムのファイル tsue.rcc がありません。プログラムを入れ直してください。");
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

bool wantsNew(const Place &place, const QString &settingsFile) {
  QMessageBox question(QMessageBox::Question, "データベース",
      "データベースがありません。新しく作りますか。\n\n" + place.database +
          "\n\nすでに使用しているデータベースが別の場所にある場合は、「閉じる」を押し、設定ファイルの database に"
          "その場所を書いてください。\n\n" +
          settingsFile);
  const auto *make = question.addButton("新しく作る", QMessageBox::AcceptRole);
  question.setDefaultButton(question.addButton("閉じる", QMessageBox::RejectRole));
  question.exec();
  return question.clickedButton() == make;
}

void make(const Place &place) {
  QApplication::setOverrideCursor(Qt::WaitCursor);
  const auto usual = qScopeGuard([] { QApplication::restoreOverrideCursor(); });
  QLabel wait("データベースを作っています。しばらくお待ちください。");
  wait.setWindowTitle("データベース");
  wait.setMargin(30);
  wait.show();
  QEventLoop painted;
  QTimer::singleShot(100, &painted, &QEventLoop::quit);
  painted.exec();
  if (!place.onServer()) QDir().mkpath(QFileInfo(place.database).path());
  createDatabase(place, databaseSteps());
}
}  // namespace

std::unique_ptr<Connection> openDatabase(const QString &settingsFile) try {
  settings = readSettings(settingsFile);
  const Place &place = settings.database;
  if (!databaseExists(place)) {
    if (!wantsNew(place, settingsFile)) return {};
    make(place);
  }
  updateDatabase(place, databaseSteps());
  auto opened = std::make_unique<Connection>(place, place.onServer() ? Opening::Existing : Opening::Safe);
  connection = opened.get();
  Transaction t;
  setUpWorkingDates(t, Clock::today());
  t.commit();
  const bool known = connection->integer("select count(*) from SYAIN where PASSWORD is not null");
  if (!known && !setFirstPassword()) return {};
  return opened;
} catch (const std::exception &e) {
  tellFailure(nullptr, "データベース", e.what());
  return {};
}
