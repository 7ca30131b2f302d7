#include "tests/operator/pictures.h"

#include "activity/doors.h"
#include "activity/mail.h"
#include "app/dm_data.h"

static const Picture aboutVoucher(
    "TMAIL_SOUFRM2", [] {},
    [] { mailAboutVoucher(nullptr, connection->row("select first 1 * from DEN_MAIN order by DEN_NO")); });
PICTURE(TMAIL_SOUFRM, {});
PICTURE(TTAISYOU_FRM, {});
PICTURE(TTAISYOU_TFRM, {});
PICTURE(TKOUDOU_T_FRM, dmdata.dmTAISXYOU_CODE = 1);
