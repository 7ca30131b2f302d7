#include <gtest/gtest.h>

#include "app/masters/doors.h"
#include "customers/doors.h"
#include "platform/database/row_set.h"
#include "tests/operator/operator.h"

TEST(Doors, letThroughOnlyWhatTheyTakeAndGive) {
  dmdata.dmHON_CODE = 1001;
  dmdata.dmSYAINCODE = 99;
  const auto wander = [] {  // as screens do that are opened in between
    EXPECT_EQ(dmdata.dmHON_CODE + dmdata.dmSYAINCODE, 0);
    dmdata.dmHON_CODE = 7;
  };
  operate({check(wander), choose("青柳 恵子")});
  EXPECT_TRUE(show<Tsyainfrm>(nullptr));
  EXPECT_TRUE(allDone());
  EXPECT_EQ(dmdata.dmSYAIN, "青柳 恵子");
  EXPECT_EQ(dmdata.dmHON_CODE, 1001);

  dmdata.dmSYSETU_CODE = -1;
  EXPECT_THROW(show<Tsysetuhenfrm>(nullptr), Refused) << "there is no such office";
  EXPECT_EQ(dmdata.dmHON_CODE, 1001);
}
