// Who signs in: the staff members of today, in their own order
#include "app/dm_data.h"
#include "app/doors.h"
#include "platform/forms/families.h"

SCREEN(TsyainLOGfrm) {
  return pick(owner, {
      .title = "担当者選択",
      .rows = "select s.SYAINCODE, s.SYAIN, b.BUMON_NAME from SYAIN s left join BUMON_T b on b.BUMON_CODE = s.BUMOM_CODE "
              "where s.TAISYA_F = 1 order by s.SYAINCODE2",
      .columns = {{"社員", "SYAIN", 18}, {"部門名", "BUMON_NAME", 18}},
      .chosen = [](const Row &r) {
        dmdata.dmSYAINCODE = r.integer("SYAINCODE");
        dmdata.dmSYAIN = r.text("SYAIN");
      },
  });
}
