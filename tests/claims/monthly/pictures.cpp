#include "tests/operator/pictures.h"

#include "app/dm_data.h"
#include "claims/monthly/doors.h"
#include "platform/database/database.h"

static void lastMonth() {
  dmdata.dmNEN = dmdata.dmM_NEN = 2026;
  dmdata.dmTUKI = 5;
  dmdata.dmM_TUKI = 6;
  dmdata.dmHON_CODE = 1001;
  dmdata.dmSYSETU_CODE = 101;
  dmdata.dmDEN_NO = connection->integer("select max(NO_ID) from SERVICE_MASTER where HON_CODE = 1001");
}

PICTURE(Trentaru_kmainfrm, {});
PICTURE(Tservice_MASTERSAKU_FRM, {});
PICTURE(Tkokuhofrm, {});
PICTURE(Tservice_mainFRM, {});
PICTURE(Tservice_SAISEI_FRM, {});
PICTURE(Tservice_MASTER_JIGIXYOU, lastMonth());
PICTURE(Tservice_HENFRM, lastMonth());
PICTURE(Tservicefrm_kZEN, lastMonth());
PICTURE(Tservicefrm_k, lastMonth(), {press("提供表印刷")});
PICTURE(TSERVICE_JIGIXYOUFRM, lastMonth());
PICTURE(TSERVISE_RIFRMDENWA2, lastMonth());
PICTURE(Tserviceyofrm, lastMonth());
PICTURE(TSERVISE_DEN_SAKU, lastMonth());
PICTURE(Tservicefrm_SEIKYUFRM, lastMonth());
PICTURE(Tservicefrm_k33, lastMonth());
