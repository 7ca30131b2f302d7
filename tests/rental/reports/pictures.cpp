#include "tests/operator/pictures.h"
#include "app/dm_data.h"
#include "platform/database/database.h"
#include "rental/delivery/doors.h"
#include "rental/reports/doors.h"
#include "tests/operator/stored.h"

static const Parameters longText{
    {"LONG", QString("毎日の起き上がりと移動に使っており、ご家族も安心されている。").repeated(26)}};

static void endedNow() { dmdata.dmHON_CODE = 1028; }
static void endedLastMonth() {
  dmdata.dmHON_CODE = 1014;
  dmdata.dmDEN_NO = connection->integer("select max(NO_ID) from SERVICE_MASTER where HON_CODE = 1014");
}
static void stillOut() {
  endedLastMonth();
  run("update HIKIAGE_DATA set HIKI_F = 1 where HON_CODE = :USER");
}
static void manyLines() {
  endedNow();
  for (int i = 0; i < 4; ++i) run("insert into DEN_SUB select * from DEN_SUB where HON_CODE = 1028");
}

PICTURE(TRIYOURIXYOUKINFRM, endedNow());
PICTURE(Triyoufrm, dmdata.dmHON_CODE = 1029);
PICTURE(Triyoufrm2, endedNow());
PICTURE(TRENTARU_HIKIAGE_ITAIIN, endedNow());
PICTURE(TRENHIKI_IN_FRM, endedNow());
PICTURE(TRENTARU_HIKIAGE_JIRINFRM, manyLines());
static const Picture longGuide("fee-guide-of-many-lines", manyLines, [] { ::show<Triyoufrm>(nullptr); });
static const Picture longReport("usage-report-of-many-lines", manyLines, [] { ::show<Triyoufrm2>(nullptr); });
PICTURE(TREN_HIKI_MENU_FRm, endedLastMonth());
PICTURE(TREN_HEN_HOU_INFRM, endedLastMonth());
PICTURE(TRENTARU_HIKI_INGO, stillOut());
PICTURE(TRENHIKI_GOINFRM, endedLastMonth());
PICTURE(TRENHIKI_JIXYURIXYOU_INFRM, endedLastMonth());
PICTURE(TRINJI_TEISEI_INMAINFRM, endedLastMonth());
PICTURE(TKEAMANE_HOUKOKU_INFRM, endedLastMonth());

static void monitored() { dmdata.dmDEN_NO = connection->integer("select min(NO_ID) from MONITARING_MASTER"); }
static void selected() { dmdata.dmDEN_NO = connection->integer("select min(DEN_NO) from NINTEI_HOUKOKU"); }
static void quarter() {
  dmdata.dmKIKAN_DAY2 = testDay.addMonths(-3);
  dmdata.dmFIRSTDAY = testDay;
  dmdata.dmSYAINCODE = connection->integer("select min(SYAIN_CODE) from MONITARING_MASTER");
}

PICTURE(TMONITARING_MASTER_FRM, dmdata.dmHON_CODE = 1029);
PICTURE(TMONITARING_MASTER_HEN_FRM, monitored(), {tab("福祉用具"), choose("可能")});
PICTURE(TMONITARING_MASTER_DEN_FRM, monitored());
PICTURE(TMONITARING_KEN_FRM, quarter());
PICTURE(TMONITARING_KEN_SYAIFRM, quarter());
PICTURE(TMONITARING_INFRM, monitored(), {press("モニタリング印刷")});
static const Picture longMonitoring(
    "monitoring-of-many-items",
    [] {
      monitored();
      for (int i = 0; i < 2; ++i)
        run("insert into MONITARING_SUB select * from MONITARING_SUB where NO_ID = :NO");
      run("update MONITARING_MASTER set YOUSU_JIXYOUKIXYOU = :LONG, TANKI_MOKUHIXYOU = :LONG"
          " where NO_ID = :NO",
          longText);
    },
    [] { ::show<TMONITARING_INFRM>(nullptr); }, {press("モニタリング印刷")});
PICTURE(
    TSENTEI_HOUKOKU_FRM, dmdata.dmDEN_NO = connection->integer("select min(DEN_NO) from DEN_SUB_KEIYAKU"));
PICTURE(TSENTEI_HOUKOKU_HEN_FRM, selected());
PICTURE(TNINTEI_HOUKOKU_KENFRM, quarter());
PICTURE(TSENTEI_IN_MENYU_FRM, selected(), {press("選定報告印刷")});
static const Picture longSelection(
    "selection-of-many-products",
    [] {
      selected();
      run("update DEN_SUB_KEIYAKU set DEN_NO = :NO rows 12");
      run("update NINTEI_HOUKOKU set SOUDAN_NAIYOU = :LONG, SENTEI_RIYU = :LONG where DEN_NO = :NO",
          longText);
    },
    [] { ::show<TSENTEI_IN_MENYU_FRM>(nullptr); }, {press("選定報告印刷")});

static void inspected() {
  dmdata.dmSENTAKU_DAY1 = testDay.addMonths(-1);
  dmdata.dmSENTAKU_DAY2 = testDay;
  run("execute procedure RENTARU_HOUKOKU(dateadd(-1 month to cast(:TODAY as date)), :TODAY)");
  dmdata.dmHON_CODE = connection->integer("select min(HON_CODE) from TMP_RENTARU_TENKEN");
}
PICTURE(TRENTARU_HOUKOKU_FRM, inspected());
static const Picture inspections(
    "TRENHOU_IN_FRM",
    [] {
      inspected();
      run("update TMP_RENTARU_TENKEN set KOUDOU_NAIYOU = left(cast(:LONG as varchar(800)), 400),"
          " SISETU_CODE = 1, KEA_CODE = 1",
          longText);
    },
    [] { ::show<TRENTARU_HOUKOKU_FRM>(nullptr); }, {press("全印刷")});
PICTURE(Trentaru_tenken_rirekifrm, inspected());
