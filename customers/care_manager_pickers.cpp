// Choosing a care manager, for users, vouchers, daily reports and lists. Retired ones are not offered.
#include "app/carried.h"
#include "app/codes.h"
#include "app/masters/chosen.h"
#include "doors.h"
#include "platform/forms/families.h"

static const Carried code{"KEAMANECODE", &dmdata.dmKEAMANECODE}, name{"KEAMANENAME", &dmdata.dmKEAMANENAME};

SCREEN(Tkeathonfrm) {
  const Picker managers{
      .title = "ケアマネ選択テーブル",
      .rows = "select * from KEAMANE_ZAISYOKU order by SYSETU_CODE, KEAFURIGANA",
      .columns = {{"コード", "KEAMANECODE", 8}, {"ﾗﾝｸ", "KMANERANK", 5}, {"氏名", "KEAMANENAME", 20},
          {"事業者名", "SYSETUNAME", 34}, {"担当", "SYAIN", 14}},
      .chosen =
          [](const Row &r) {
            hand(r, {code, name});
          },
  };
  return pick(owner, managers);
}

SCREEN(Tkeathontofrm) {
  const Picker managers{
      .title = "ケアマネ選択テーブル",
      .rows = "select * from KEAMANE_ZAISYOKU where SYSETU_CODE = :OFFICE order by KEAFURIGANA",
      .with = {{"OFFICE", dmdata.dmSYSETU_CODE}},
      .columns = {{"ﾗﾝｸ", "KMANERANK", 5}, {"氏名", "KEAMANENAME", 20}, {"振り仮名", "KEAFURIGANA", 20},
          {"携帯電話", "KEITAITEL", 15}, {"担当", "SYAIN", 14}},
      .chosen =
          [](const Row &r) {
            hand(r, {code, name});
          },
  };
  return pick(owner, managers);
}

SCREEN(Tkeaitiranfrm) {
  const Picker managers{
      .title = "ケアマネ一覧",
      .rows = "select * from KEAMANE_ZAISYOKU order by SYSETU_CODE, KEAFURIGANA",
      .columns = {{"事業者名", "SYSETUNAME", 34}, {"ﾗﾝｸ", "KMANERANK", 5}, {"氏名", "KEAMANENAME", 20},
          {"振り仮名", "KEAFURIGANA", 20}, {"携帯電話", "KEITAITEL", 15}, {"事業者電話", "SHISETUTEL", 15},
          {"担当", "SYAIN", 14}},
      .chosen =
          [](const Row &r) {
            hand(r, {code, name});
          },
      .searches = {searchByStaff(), searchByOffice()},
  };
  return pick(owner, managers);
}
