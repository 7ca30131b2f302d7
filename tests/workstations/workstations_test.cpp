// Two workstations at the same books: nothing is booked twice or by half. Without a server their processes
// share a file. With one on this machine, and a folder that it can write to:
//   TEST_SERVER=localhost:/var/lib/firebird/3.0/data ISC_PASSWORD=… build/tests --gtest_filter='Two/*'
#include <gtest/gtest.h>

#include <QDir>
#include <QProcess>
#include <QRandomGenerator>
#include <QRegularExpression>
#include <QThread>

#include "deeds.h"
#include "tests/operator/firm.h"
#include "tests/operator/operator.h"
#include "tests/operator/stored.h"

namespace {
const QString server = qEnvironmentVariable("TEST_SERVER");

// The engine's settings for a file that several processes open.
QString sharingEngine() {
  const QString folder = scratch("engine");
  QDir().mkpath(folder);
  QFile f(folder + "/firebird.conf");
  if (f.open(QIODevice::WriteOnly)) f.write("ServerMode = Classic\nDeadlockTimeout = 1\n");
  return folder;
}

class Station {
public:
  Station(const QString &deed, const QString &database) {
    QProcessEnvironment around = QProcessEnvironment::systemEnvironment();
    if (server.isEmpty()) around.insert("FIREBIRD", sharingEngine());
    process.setProcessEnvironment(around);
    process.start(
        QCoreApplication::applicationFilePath(), {"--station", deed, database, scratch("shared-lock")});
    EXPECT_EQ(says(), "open");
  }
  ~Station() { kill(); }

  QString says(int patience = -1) {  // nothing when it has ended, or is still silent after so many ms
    while (!process.canReadLine())
      if (!process.waitForReadyRead(patience)) return {};
    return process.readLine().trimmed();
  }
  void goOn(int steps = 1) {
    process.write(QByteArray(steps, '\n'));
    process.waitForBytesWritten();
  }
  QString outcome() {
    const QString said = says();
    return said == "written" ? says() : said;
  }
  void kill() {
    process.kill();
    process.waitForFinished();
  }

  // Of each thread: its state, and how often it has run.
  QStringList threads() const {
    static const QRegularExpression telling("^State|ctxt_switches");
    QStringList all;
    for (const QFileInfo &thread : QDir(QString("/proc/%1/task").arg(process.processId()))
                                       .entryInfoList(QDir::Dirs | QDir::NoDotAndDotDot))
      if (QFile f(thread.filePath() + "/status"); f.open(QIODevice::ReadOnly))
        all << QString(f.readAll()).split('\n').filter(telling).join(' ');
    return all;
  }

private:
  QProcess process;
};

// On a busy machine silence doesn't yet mean waiting. And engines that share
// a file wake each other to hand over its pages: one that is killed just
// then takes the other's mutex with it. The program never shares its file.
void untilAsleep(const Station &one, const Station &other) {
  static const QRegularExpression awake(R"(State:\s+[RD])");
  for (QStringList before;; QThread::msleep(20)) {
    const QStringList now = one.threads() + other.threads();
    if (std::exchange(before, now) == now && !now.join(' ').contains(awake)) return;
  }
}

// Of every table: how many rows, and the sum of each column of numbers, but for those that are drawn.
QStringList books(const QString &database) {
  static const QRegularExpression drawn(R"((^|_)(NO|ID|N)\d?$)");
  Connection c({database});
  QMap<QString, QStringList> sums;
  for (const Row &r : c.rows(R"(
      select trim(RDB$RELATION_NAME) T, trim(F.RDB$FIELD_NAME) C
      from RDB$RELATIONS R join RDB$RELATION_FIELDS F using (RDB$RELATION_NAME)
        join RDB$FIELDS D on D.RDB$FIELD_NAME = F.RDB$FIELD_SOURCE
      where R.RDB$SYSTEM_FLAG = 0 and R.RDB$RELATION_TYPE = 0 and D.RDB$FIELD_PRECISION is not null)"))
    if (!r.text("C").contains(drawn)) sums[r.text("T")] << QString(R"(, sum("%1") "%1")").arg(r.text("C"));
  QStringList all;
  for (const auto &[table, columns] : sums.asKeyValueRange()) {
    const Row r = c.row("select count(*)" + columns.join("") + " from \"" + table + '"');
    for (const Column &column : *r.columns) all << table + "." + column.name + " " + display(r[column.name]);
  }
  return all;
}

struct Rivals {
  const char *first, *second = first;
  const char *outcome = "refused";  // of the second
};
void PrintTo(const Rivals &r, std::ostream *out) { *out << r.first << "_" << r.second; }

struct Workstations : testing::TestWithParam<Rivals> {
  const QString first = GetParam().first, second = GetParam().second;
  const QString due = copyOfFirm("due.fdb");
  QStringList copies;

  void SetUp() override {
    work(due, [&] { makeDue(first); });
  }
  void TearDown() override {
    for (const QString &file : copies) QFile::remove(file);
    Clock::set(testDay);
  }

  static void work(const QString &database, const std::function<void()> &doing) {
    Connection c({database}, Opening::Hasty);
    const auto back = qScopeGuard([usual = std::exchange(connection, &c)] { connection = usual; });
    doing();
  }
  QString newCopy() {
    const QString name = QString("test-%1.fdb").arg(QRandomGenerator::global()->generate64());
    copies << (server.isEmpty() ? scratch(name) : server.section(':', 1) + "/" + name);
    QFile::copy(due, copies.last());
    QFile::setPermissions(copies.last(), QFile::Permissions(0x6666));  // for the server's own user too
    return server.isEmpty() ? copies.last() : server + "/" + name;
  }
  QStringList afterOnly(const QString &deed) {
    const QString firm = newCopy();
    work(firm, [&] { committed(opened(deed)); });
    return books(firm);
  }
  static QString differing(const QStringList &found, const QStringList &expected) {
    QStringList all;
    for (int i = 0; i < found.size(); ++i)
      if (found[i] != expected[i]) all << found[i] + " for " + expected[i].section(' ', 1);
    return all.join(", ");
  }
};

TEST_P(Workstations, theSecondWaitsAndIsRefusedOrTakesOverFromOneThatIsKilled) {
  const QStringList ofFirst = afterOnly(first), ofSecond = first == second ? ofFirst : afterOnly(second);
  ASSERT_NE(differing(ofFirst, books(due)), "");
  for (const bool killed : {false, true}) {
    const QString firm = newCopy();
    {
      Station one(first, firm), other(second, firm);
      one.goOn();
      ASSERT_EQ(one.says(), "written");
      other.goOn(2);
      untilAsleep(one, other);
      ASSERT_EQ(other.says(200), "");
      if (killed)
        one.kill();
      else
        one.goOn();
      EXPECT_EQ(one.says(), killed ? "" : "committed");
      EXPECT_EQ(other.outcome(), killed ? "committed" : GetParam().outcome);
    }
    EXPECT_EQ(differing(books(firm), killed ? ofSecond : ofFirst), "") << (killed ? "killed" : "both");
  }
  if (server.isEmpty() || first != second) return;

  // Both at the same instant, and one killed wherever it is by then: --gtest_repeat tries other moments.
  const QString firm = newCopy();
  Station one(first, firm), other(second, firm);
  one.goOn(2);
  other.goOn(2);
  QThread::usleep(1ul << QRandomGenerator::global()->bounded(8, 19));
  one.kill();
  const QString outcome = other.outcome();
  EXPECT_TRUE(outcome == "committed" || outcome == "refused") << outcome.toStdString();
  EXPECT_EQ(differing(books(firm), ofFirst), "");
}

QList<Rivals> rivals() {
  const QList<Rivals> always{{"confirmation"}, {"build"}, {"review"}, {"federationPayment"}, {"oneClosing"},
      {"userPayment"}, {"cardSettlement"}, {"latePayment"}, {"paymentCorrection"}, {"reclaim"}, {"approval"},
      {"build", "userPayment"}, {"resultPayment"}, {"right", "otherRight"}};
  if (server.isEmpty()) return always;  // each takes seconds
  return always + QList<Rivals>{{"reviewSheet"}, {"notice"}, {"monthClosing"}, {"salePayment"},
                      {"paymentCancellation"}, {"saleDeletion"}, {"redVoucher"}, {"recordChange"},
                      {"writeOffCancellation"}, {"balanceCorrection"},
                      {"receivables", "receivables", "committed"}, {"approval", "withdrawal"},
                      {"build", "recordChange"}, {"build", "saleDeletion"}, {"oneClosing", "supplierPayment"},
                      {"supplierPayment", "oneClosing"}, {"salePayment", "redVoucher"},
                      {"redVoucher", "salePayment"}, {"federationPayment", "latePayment"},
                      {"federationPayment", "resultPayment"}, {"resultPayment", "latePayment"}};
}
INSTANTIATE_TEST_SUITE_P(Two, Workstations, testing::ValuesIn(rivals()));
}  // namespace
