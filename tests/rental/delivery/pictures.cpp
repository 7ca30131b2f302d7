#include "tests/operator/pictures.h"
#include "app/dm_data.h"
#include "rental/delivery/doors.h"

// The first voucher of the user 1045, who pays everything since the order.
static void ordered() {
  Transaction t;
  t.run("update HON_MASTER set HIYOU_F = 3, HOKEN_RITU = 0 where HON_CODE = 1045");
  t.commit();
  dmdata.dmDEN_NO = connection->integer("select DEN_NO from DEN_MAIN where HON_CODE = 1045 and KANRIXYOU_F = 1");
}

PICTURE(TRENTARU_KANRIXYOU_FRM, ordered(), {press("OK"), press("納品完了"), press("OK")});
