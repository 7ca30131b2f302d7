// Every active care-support office: to open its card, to mark it for address printing, to print the list.
#include "activity/doors.h"
#include "address_list.h"
#include "app/dm_data.h"
#include "doors.h"

static Sheet officeSheet() {
  Sheet s("事業者", A4Across);
  s.heading = "事業者一覧";
  s.list("A1", {
                   {"ﾗﾝｸ", "RANK", 5},
                   {"事業者番号", "JIGYOSHANO", 12},
                   {"コード", "SYSETU_CODE", 7},
                   {"事業者名", "SYSSETU_NME", 30},
                   {"ＴＥＬ", "TEL", 14},
                   {"〒", "YUUBIN", 9},
                   {"住所", "JUUSHO", 36},
                   {"建物名", "SHISETUTATEMONO", 20},
                   {"ケア人数", "KEANINZU", 8, Look::Amount},
                   {"利用者数", "HONNINZU", 8, Look::Amount},
                   {"担当", "SYAIN", 12},
                   {"E_MAIL", "EMAIL", 24},
               });
  return s;
}

SCREEN(TJIGIXYOU_ITIRANFRM) {
  const AddressList offices{
      .title = "事業者一覧",
      .rows =
          "select O.SYSETU_CODE, O.SYSSETU_NME, O.FRIGANA, O.JIGYOSHANO, O.RANK,"
          " O.YUUBIN, O.JUUSHO, O.SHISETUTATEMONO, O.TEL, O.EMAIL, O.SYAIN, O.HOUMON_DAY,"
          " (select count(*) from KEAMANE_ZAISYOKU K where K.SYSETU_CODE = O.SYSETU_CODE) KEANINZU,"
          " (select count(*) from HON_YUKOU H where H.SYISETU_CODE = O.SYSETU_CODE) HONNINZU"
          " from SISETU_YUKOU O order by O.FRIGANA, O.SYSETU_CODE",
      .columns = {{"担当", "SYAIN", 14}, {"ﾗﾝｸ", "RANK", 5}, {"事業者番号", "JIGYOSHANO", 13},
          {"コード", "SYSETU_CODE", 8}, {"事業者名", "SYSSETU_NME", 32}, {"フリカナ", "FRIGANA", 26},
          {"TEL", "TEL", 14}, {"住所", "JUUSHO", 40}, {"ケア人数", "KEANINZU", 9, Look::Amount},
          {"利用者数", "HONNINZU", 9, Look::Amount}, {"最新訪問日", "HOUMON_DAY", 11}},
      .code = "SYSETU_CODE",
      .name = "SYSSETU_NME",
      .open =
          [](Listing &s, qint64 code) {
            dmdata.dmSYSETU_CODE = code;
            s.show<Tsysetuhenfrm>(&s);
          },
      .address = {{"SYSETU_CODE", "CODE"}, {"SYSSETU_NME", "NAME"}, {"YUUBIN", "YUBIN"}, {"JUUSHO", "ADRESS"},
          {"SHISETUTATEMONO", "TATEMONO"}, {"SYAIN", "SYAIN"}},
      .printMenu = ::show<Tatenainmainfrm>,
      .sheet = officeSheet(),
      .perPage = 34,
  };
  return listAddresses(owner, offices);
}
