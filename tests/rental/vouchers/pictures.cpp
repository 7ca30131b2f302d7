#include "tests/operator/pictures.h"
#include "app/dm_data.h"
#include "rental/vouchers/doors.h"

PICTURE(Trentarusinkiuketukefrm, dmdata.signIn("管理者", 1, {}),
    {type("振り仮名", "ヤマダ"), press("検索"), choose("山田 花子")});
