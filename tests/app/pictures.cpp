#include "tests/operator/pictures.h"
#include "app/dm_data.h"
#include "app/doors.h"

PICTURE(TTANTOU_SENTAKU_FRM, {});
PICTURE(TsyainLOGfrm, {});
PICTURE(TstartMENUFRM, dmdata.signIn("田中 一郎", 1, {}));
