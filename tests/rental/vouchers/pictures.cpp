#include "tests/operator/pictures.h"
#include "app/dm_data.h"
#include "rental/vouchers/doors.h"

static void called(const char *which) {
  dmdata.dmDEN_NO = connection->integer(QString("select first 1 DEN_NO from DEN_MAIN where KENMEI_F = 1 and ") + which);
}

PICTURE(Trentarumainfrm, dmdata.signIn("手塚 誠一", 1, {}));
PICTURE(Trentarusinkiuketukefrm, );
PICTURE(Trenhenf, called("MITUMORI_F = 11"));
PICTURE(Trendenwafrm, called("MITUMORI_F = 12 and KANRIXYOU_F = 2"));
