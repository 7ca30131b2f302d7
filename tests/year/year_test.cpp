// The books balance after every month of a year. A year that goes wrong
// tells its story; YEAR_LOG=1 tells every story, and counts the events.
// More years: YEAR_SEEDS=1-300 build/tests --gtest_filter='*Year*'. With YEAR_USERS=2 everything happens to
// two users, so that rare things meet.
#include "year.h"

#include <gtest/gtest.h>

static const QList<int> usual{74, 43, 13};  // together they meet every event

struct Chosen {
  int seed, users;
};
static void PrintTo(const Chosen &year, std::ostream *out) { *out << year.seed; }

static std::vector<Chosen> years() {
  std::vector<Chosen> all;
  if (!qEnvironmentVariableIsSet("YEAR_SEEDS")) {
    for (int seed : usual) all.push_back({seed, 0});
    all.push_back({1, 2});
  }
  const int users = qEnvironmentVariableIntValue("YEAR_USERS");
  for (const QString &range : qEnvironmentVariable("YEAR_SEEDS").split(',', Qt::SkipEmptyParts))
    for (int seed = range.section('-', 0, 0).toInt(); seed <= range.section('-', -1).toInt(); ++seed)
      all.push_back({seed, users});
  return all;
}

struct AYear : testing::TestWithParam<Chosen> {
  static bool logged() { return qEnvironmentVariableIsSet("YEAR_LOG"); }
  static void TearDownTestSuite() {
    if (!logged()) return;
    for (const auto &[kind, times] : year::Year::happened.asKeyValueRange())
      qInfo("%7lld %s", times, qUtf8Printable(kind));
    for (const year::Event &e : year::Year::events())
      if (!year::Year::happened.contains(e.kind)) qInfo("  never %s", qUtf8Printable(e.kind));
  }
};

// An event that is refused only passes by, and books in which nothing happens balance too. Each of the usual
// years answers for its share.
static void expectABusyYear(const year::Sums &before, int seed) {
  if (qEnvironmentVariableIsSet("YEAR_SEEDS")) return;  // among hundreds, one is quiet by chance
  qsizetype turn = usual.indexOf(seed);
  for (const char *kind :
      {"a rental starts", "a suspension", "a resumption", "one line ends", "a share changes",
          "a voucher with other terms", "how a user pays changes", "a user gets another insurer",
          "the federation: returned", "the federation: cut", "the federation: held",
          "the federation: taken back", "a case is followed up", "last month is corrected",
          "(a price changes in a record)", "(a user pays in part)", "(a user pays twice)",
          "(a user pays in advance)", "(a month is written off again)", "(a payment is corrected in place)",
          "(a payment is corrected by red and black)", "a sale", "a renovation", "a voucher is paid",
          "a voucher is copied", "an inspection", "goods go back to their supplier", "a supplier is paid",
          "the federation pays", "the suppliers' closing", "(a save fails half way)", "a temporary voucher",
          "an over/under application", "a month that was paid alone is claimed", "a demo is switched",
          "an estimated demo is ordered", "a product's prices change", "an office is registered",
          "a visit is reported", "(a colleague saves while a question is open)"})
    if (turn++ % usual.size() == 0 && year::Year::happened.value(kind) == before.value(kind))
      ADD_FAILURE() << "never happened: " << kind;
}

TEST_P(AYear, leavesTheBooksBalanced) {
  const year::Sums before = year::Year::happened;
  const auto [seed, users] = GetParam();
  year::Year y(seed, users);
  try {
    y.work();
    if (logged()) qInfo("%s", qUtf8Printable(y.story.join('\n')));
  } catch (const std::exception &e) {
    FAIL() << y.story.join('\n').toStdString() << "\nSeed " << seed << " went wrong:\n" << e.what();
  }
  if (!users) expectABusyYear(before, seed);
}

INSTANTIATE_TEST_SUITE_P(Seeded, AYear, testing::ValuesIn(years()), testing::PrintToStringParamName());
