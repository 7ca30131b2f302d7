#include "tests/operator/pictures.h"
#include "app/dm_data.h"
#include "app/masters/doors.h"
#include "app/start/doors.h"

PICTURE(TTANTOU_SENTAKU_FRM, {});
PICTURE(TsyainLOGfrm, {});
PICTURE(TstartMENUFRM, dmdata.signIn("手塚 誠一", 1, {}));
