// Every active care manager, or those read in a certain way: to open the card, to mark for greeting cards and
// address printing, to print the list.
#include "activity/doors.h"
#include "address_list.h"
#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "app/masters/reading.h"
#include "doors.h"

static const QString usersOfManager =
    "(select count(*) from HON_YUKOU H where H.KEA_KODE = K.KEAMANECODE) HONSU";

static void openCard(Listing &s, qint64 code) {
  dmdata.dmKEAMANECODE = code;
  s.show<Tkeahenkoufrm>(&s);
}

SCREEN(Tkeaitiranzenfrifrm) {
  const List managers{
      .title = "ケアマネフリ仮名検索",
      .rows =
          "select K.SYSETUNAME, K.KEAMANECODE, K.KMANERANK, K.KEAMANENAME, K.KEAFURIGANA, K.KEITAITEL,"
          " K.SHISETUTEL, K.SYAIN, " +
          usersOfManager + " from KEAMANE_ZAISYOKU K order by K.SYSETU_CODE, K.KEAFURIGANA",
      .columns = {{"事業者名", "SYSETUNAME", 34}, {"コード", "KEAMANECODE", 8}, {"ケアﾗﾝｸ", "KMANERANK", 8},
          {"氏名", "KEAMANENAME", 20}, {"フリ仮名", "KEAFURIGANA", 22}, {"携帯電話", "KEITAITEL", 15},
          {"事業者電話", "SHISETUTEL", 15}, {"利用者数", "HONSU", 9, Look::Amount}, {"担当", "SYAIN", 14}},
      .open = [](Listing &s, const Row &r) { openCard(s, r.integer("KEAMANECODE")); },
      .only = readAsHanded("KEAFURIGANA"),
  };
  return list(owner, managers);
}

static Sheet managerSheet() {
  Sheet s("ケアマネ", A4Across);
  s.heading = "ケアマネ一覧";
  s.list("A1", {
                   {"事業者名", "SYSSETU_NME", 34},
                   {"コード", "KEAMANECODE", 7},
                   {"ﾗﾝｸ", "KMANERANK", 5},
                   {"ケアマネ名", "KEAMANENAME", 18},
                   {"携帯電話", "KEITAITEL", 14},
                   {"E_MAIL", "EMAIL", 26},
                   {"事業者電話", "SHISETUTEL", 14},
                   {"利用数", "HONSU", 7, Look::Amount},
                   {"担当", "SYAIN", 14},
               });
  return s;
}

SCREEN(Tkeaitiranzenfrm) {
  const AddressList managers{
      .title = "ケアマネ一覧",
      .rows =
          "select K.KEAMANECODE, K.KEAMANENAME, K.KEAFURIGANA, K.KMANERANK, K.KEITAITEL,"
          " K.EMAIL, K.SHISETUTEL, K.SYAIN, K.SYAINCODE, K.NENGA, K.OSEIBO, K.HOUMON_DAY,"
          " O.SYSETU_CODE, O.SYSSETU_NME, O.YUUBIN, O.JUUSHO, O.SHISETUTATEMONO, " +
          usersOfManager +
          " from KEAMANE_ZAISYOKU K join SISETU_T O on O.SYSETU_CODE = K.SYSETU_CODE"
          " order by K.SYSETU_CODE, K.KEAFURIGANA",
      .columns = {{"担当", "SYAIN", 14}, {"事業者名", "SYSSETU_NME", 30}, {"住所", "JUUSHO", 36},
          {"コード", "KEAMANECODE", 8}, {"ケアﾗﾝｸ", "KMANERANK", 8}, {"氏名", "KEAMANENAME", 16},
          {"フリ仮名", "KEAFURIGANA", 20}, {"携帯電話", "KEITAITEL", 14}, {"事業者電話", "SHISETUTEL", 14},
          {"利用者数", "HONSU", 9, Look::Amount}, {"最新訪問日", "HOUMON_DAY", 11}},
      .searches = {searchByStaff(), searchByOffice()},
      .code = "KEAMANECODE",
      .name = "KEAMANENAME",
      .open = openCard,
      .greetings = {{"年賀", "NENGA"}, {"歳暮", "OSEIBO"}},
      .address = {{"KEAMANECODE", "CODE"}, {"SYSSETU_NME", "NAME"}, {"KEAMANENAME", "KEA_NAME"},
          {"YUUBIN", "YUBIN"}, {"JUUSHO", "ADRESS"}, {"SHISETUTATEMONO", "TATEMONO"}, {"SYAIN", "SYAIN"}},
      .printMenu = ::show<TatenaKEAINMAINFRM>,
      .sheet = managerSheet(),
      .perPage = 34,
      .printCaption = "印刷",
  };
  return listAddresses(owner, managers);
}
