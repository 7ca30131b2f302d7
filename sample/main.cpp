// Makes the sample firm in a new database file: build/sample FILE [--large] [--months N] [--today YYYY-MM-DD]
#include <QCoreApplication>
#include <QFile>
#include <QTemporaryDir>
#include <cstdio>

#include "app/open_database.h"
#include "firm.h"

static void make(const QString &file, const sample::Firm &firm) {
  createDatabase({file}, databaseDefinition());
  Connection opened({file}, Opening::Hasty);
  connection = &opened;
  sample::addMasters(firm);
  sample::addProducts(firm);
  sample::addOffices();
  sample::noteMonths(firm);
  sample::noteRentals(firm);
  sample::noteSales(firm);
  sample::noteDemos(firm);
  sample::liveUntil(firm.today);
  sample::correctPayment();
  sample::correctClaims(firm);
  sample::addTargets(firm);
  sample::addActivity(firm);
  sample::addReports(firm);
  sample::correctReceivables(firm);
  sample::runPayables(firm);
  sample::addDailyWork(firm);
}

int main(int argc, char **argv) {
  QTemporaryDir locks;
  qputenv("FIREBIRD_LOCK", locks.path().toUtf8());
  QCoreApplication app(argc, argv);
  QStringList words = app.arguments().mid(1);
  const bool large = words.removeAll("--large");
  if (const auto at = words.indexOf("--today"); at >= 0) {
    if (const QDate day = QDate::fromString(words.value(at + 1), Qt::ISODate); day.isValid()) {
      Clock::set(day);
      words.remove(at, 2);
    }
  }
  int pastMonths = large ? 24 : 12;
  if (const auto at = words.indexOf("--months"); at >= 0 && words.value(at + 1).toInt() > 0) {
    pastMonths = words[at + 1].toInt();
    words.remove(at, 2);
  }
  if (words.size() != 1 || words[0].startsWith('-') || QFile::exists(words[0])) {
    fputs("sample FILE [--large] [--months N] [--today YYYY-MM-DD]\nFILE must not exist yet.\n", stderr);
    return 2;
  }
  try {
    make(words[0], {Clock::today(), large, pastMonths});
    return 0;
  } catch (const std::exception &e) {
    fprintf(stderr, "%s\n", e.what());
    QFile::remove(words[0]);
    return 1;
  }
}
