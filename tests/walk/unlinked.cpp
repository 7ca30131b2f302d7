// The screens that no button leads to, each with what it
// needs in the data module. The walk opens them from here.
//   UNLINKED(Tname, dmdata.dmHON_CODE = 1001; dmdata.dmFURIGANA = "ヤ%");
#include "app/dm_data.h"
#include "platform/database/database.h"
#include "tests/operator/pictures.h"

// The screen is declared once more, so that the list needs no area's header.
#define UNLINKED(T, ...)             \
  class T;                           \
  template <>                        \
  bool show<T>(QWidget * owner);     \
  static const Picture unlinked_##T( \
      #T, [] { __VA_ARGS__; }, [] { ::show<T>(nullptr); })

static void deliveredRental() {
  dmdata.dmDEN_NO = connection->integer("select min(DEN_NO) from DEN_SUB_KEIYAKU");
}
static void finishedWorks() {
  dmdata.dmDEN_NO = connection->integer("select min(DEN_NO) from DEN_KANRYOU where KENMEI_F = 3");
}

// app/masters

// customers

// rental
UNLINKED(TRENTARU_JIXYURIXYOU_INFRM, deliveredRental());
UNLINKED(TRENTARU_JIXYURIXYOUIN22, deliveredRental());

// demo
UNLINKED(Treninfrm,
    dmdata.dmDEN_NO = connection->integer("select min(DEN_NO) from HIKIAGE_MATI where MITUMORI_F = 2"));

// sales
UNLINKED(Tdenken_eihenfrm);

// renovation
UNLINKED(Tkouji_yotei_frm);
UNLINKED(TjiXYUTAKU_SINSEIKAKUNININ, finishedWorks());
UNLINKED(TJIXYUTAKU_UIWAKE_IN, finishedWorks());

// claims
UNLINKED(TSYUSEI_FRM, dmdata.dmHON_CODE = connection->integer(
                          "select max(HON_CODE) from SERVICE_MASTER where AKA_KURO_F = 3");
         dmdata.dmNEN = dmdata.dmM_NEN = 2026; dmdata.dmTUKI = 4; dmdata.dmM_TUKI = 7);
UNLINKED(TKOKUHENFRM, dmdata.dmM_NEN = 2026; dmdata.dmM_TUKI = 5);

// payments
UNLINKED(Tkokuho_nyukin_inyufrm);
UNLINKED(TRIYOUSXYA_SEIKYU_INFRM, dmdata.dmM_NEN = 2026; dmdata.dmM_TUKI = 6);
UNLINKED(TRIYOUSYA_SEIKYU, dmdata.dmM_NEN = 2026; dmdata.dmM_TUKI = 6);

// payments/receivables
static void billedUser() {
  dmdata.dmKIKAN_DAY1 = QDate(2026, 5, 1);
  dmdata.dmKIKAN_DAY2 = QDate(2026, 5, 31);
  dmdata.dmM_NEN = 2026;
  dmdata.dmM_TUKI = 6;
  dmdata.dmHON_CODE =
      connection->integer("select min(HON_CODE) from RIYOU_SEIKYUWORK where M_TUKI = 6 and NYUKIN_F = 1");
}
static void unpaidSale() {
  const Row v = connection->row(
      "select first 1 * from DEN_KANRYOU where KENMEI_F = 2 and NYUKIN_F = 1 order by DEN_NO");
  dmdata.dmHON_CODE = v.integer("HON_CODE");
  dmdata.dmSYAINCODE = v.integer("SYAINCODE");
}
UNLINKED(TZANDAKA_SAKUSEI_WORKFRM);
UNLINKED(TURIKAKE_FRM, billedUser());
UNLINKED(TRENNYUDENFRM, billedUser(); dmdata.dmM_TUKI = 4);
UNLINKED(TRIYOPU_MINYUKIN_FRM, billedUser());
UNLINKED(Tyou_SYUKIN_YOTEI_SUKE_frm, unpaidSale());
UNLINKED(TYOU_SYUKINRIYOU_FRM, unpaidSale());
UNLINKED(Tmototyoufrm, dmdata.dmSHON_CODE = connection->integer("select max(SHON_CODE) from MOTODEN_MAIN"));

// purchasing
UNLINKED(THAXTUTIXYU_MENTEDENWAFRM,
    dmdata.line = connection->row("select first 1 * from HAXTUTIXYU_T order by NO_ID"));

// activity
UNLINKED(TNIXTUPOU_BUNSEKI_FRM, dmdata.dmSENTAKU_DAY1 = testDay.addMonths(-1);
         dmdata.dmSENTAKU_DAY2 = testDay);
UNLINKED(TMIKOMI_TA_FRM, dmdata.dmHON_CODE = 102);

// analytics
UNLINKED(TKANRI_MAIN_FRM);
UNLINKED(TRENTARU_URIAGEFRM, dmdata.dmDAY11 = "2026/05/01"; dmdata.dmDAY22 = "2026/05/31");
UNLINKED(TYOHIN_URIAGEfrm, dmdata.dmDAY11 = "2026/04/01"; dmdata.dmDAY22 = "2026/05/31");
UNLINKED(TJIXYUTIXYUUZAN_SYUKEIFRM);
UNLINKED(TrensyouSYUfrm, dmdata.dmTANTOU_SYAINCODE = 2);
