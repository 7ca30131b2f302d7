// Pictures of the office and care-manager screens.
#include "tests/operator/pictures.h"
#include "app/dm_data.h"
#include "customers/doors.h"

PICTURE(Tsysetutfrm, {});
PICTURE(Tsysetuitifrm, {});
PICTURE(Tkeathonfrm, {});
PICTURE(Tkeathontofrm, dmdata.dmSYSETU_CODE = 101);
PICTURE(Tkeaitiranfrm, {});
PICTURE(Tsysetuhenfrm, dmdata.dmSYSETU_CODE = 101);
PICTURE(Tsysetusinkifrm, {});
PICTURE(Tkeahenkoufrm, dmdata.dmKEAMANECODE = 201);
PICTURE(Tkeasinkihonfrm, dmdata.dmSYSETU_CODE = 101; dmdata.dmSYSSETU_NME = "さくら居宅介護支援事業所");
PICTURE(TJIGIXYOUKENFRM, {});
PICTURE(TSISETU_CARDMAINFRM, {});
PICTURE(Tkeamane_menuFRM, {});
