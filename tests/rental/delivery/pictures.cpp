#include "tests/operator/pictures.h"
#include "app/dm_data.h"
#include "rental/delivery/doors.h"

static void ordered() {
  dmdata.dmDEN_NO = connection->integer(
      "select first 1 DEN_NO from DEN_MAIN where KENMEI_F = 1 and MITUMORI_F = 12 and KANRIXYOU_F = 1 order by 1");
}

PICTURE(TRENTARU_KANRIXYOU_FRM, ordered());
