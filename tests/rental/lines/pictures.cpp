#include "tests/operator/pictures.h"
#include "app/dm_data.h"
#include "rental/lines/doors.h"

PICTURE(THON_KIXYUSIFRM, );
