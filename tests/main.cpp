// Every test begins anew: on a copy of the sample firm, on
// the test day, on the smallest screen in use.
#include <gtest/gtest.h>

#include "platform/forms/theme.h"
#include "tests/operator/firm.h"
#include "tests/operator/pictures.h"
#include "tests/operator/workplace.h"
#include "tests/workstations/deeds.h"

int main(int argc, char **argv) {
  testing::InitGoogleTest(&argc, argv);
  if (testing::GTEST_FLAG(list_tests)) return RUN_ALL_TESTS();
  setUpWorkplace();
  QApplication app(argc, argv);
  dress(app);
  Clock::set(testDay);
  const QStringList words = app.arguments();
  if (words.value(1) == "--station") return workAtStation(words.value(2), words.value(3), words.value(4));
  freshFirm();
  const auto left = qScopeGuard(leaveFirm);
  if (words.value(1) == "--pictures") return takePictures(words.value(2, "."), words.mid(3));
  struct EachOnItsOwn : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo &) override { beginAnew(); }
  };
  testing::UnitTest::GetInstance()->listeners().Append(new EachOnItsOwn);
  return RUN_ALL_TESTS();
}
