// The books balance after every month of a year. More years: YEAR_SEEDS=1-300 build/tests --gtest_filter='*Year*'
// A year that goes wrong tells its story. YEAR_LOG=1 tells every story, and counts the events.
#include "year.h"

#include <gtest/gtest.h>

static std::vector<int> seeds() {
  std::vector<int> all;
  for (const QString &range : qEnvironmentVariable("YEAR_SEEDS", "3,4,5,7,60").split(','))  // they meet every event
    for (int seed = range.section('-', 0, 0).toInt(); seed <= range.section('-', -1).toInt(); ++seed)
      all.push_back(seed);
  return all;
}

struct AYear : testing::TestWithParam<int> {
  static bool logged() { return qEnvironmentVariableIsSet("YEAR_LOG"); }
  static void TearDownTestSuite() {
    if (!logged()) return;
    for (const auto &[kind, times] : year::Year::happened.asKeyValueRange())
      qInfo("%7lld %s", times, qUtf8Printable(kind));
    for (const year::Event &e : year::Year::events())
      if (!year::Year::happened.contains(e.kind)) qInfo("  never %s", qUtf8Printable(e.kind));
  }
};

TEST_P(AYear, leavesTheBooksBalanced) {
  year::Year y(GetParam());
  try {
    y.work();
    if (logged()) qInfo("%s", qUtf8Printable(y.story.join('\n')));
  } catch (const std::exception &e) {
    FAIL() << y.story.join('\n').toStdString() << "\nSeed " << GetParam() << " went wrong:\n" << e.what();
  }
}

INSTANTIATE_TEST_SUITE_P(Seeded, AYear, testing::ValuesIn(seeds()), testing::PrintToStringParamName());
