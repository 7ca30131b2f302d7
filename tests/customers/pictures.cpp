// Pictures of the screens about users, offices and care managers.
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
PICTURE(Tkeasinkihonfrm, dmdata.dmSYSETU_CODE = 101; dmdata.dmSYSSETU_NME = "ケアプラン オオルリ");
PICTURE(TJIGIXYOUKENFRM, {});
PICTURE(TsysetuitiFURI_KENFRM, dmdata.dmFURIGANA = "ケ%");
PICTURE(TsysetuitiFURI_FRM, dmdata.dmFURIGANA = "ケ%");
PICTURE(TSISETU_CARDMAINFRM, {});
PICTURE(Tkeamane_menuFRM, {});
PICTURE(TJIGIXYOU_ITIRANFRM, {});
PICTURE(Tkeaitiranzenfrm, {}, {press("年賀")});
PICTURE(Tkeaitiranzenfrifrm, dmdata.dmFURIGANA = "%");

PICTURE(ThonTfrm, dmdata.dmSYSETU_CODE = 101; dmdata.dmSYSSETU_NME = "ケアプラン オオルリ");
PICTURE(THON_FURI_SEKIFRM, dmdata.dmFURIGANA = "や%");
PICTURE(Thonzenkenfrm, {});
PICTURE(THONKENMAINFRM, {});
PICTURE(THON_FURI_FRM, dmdata.dmFURIGANA = "ﾔ%");
PICTURE(Thenkoufrm, dmdata.dmHON_CODE = 1001);
PICTURE(Ttourokufrm, {});
PICTURE(Triyou_CARDMAINFRM, {});
PICTURE(TBIKOU_TFRM, {});

static const Picture userSheet(
    "THONNININFRM", [] { dmdata.dmHON_CODE = 1001; }, [] { ::show<Thenkoufrm>(nullptr); },
    {press("印刷"), press("OK")});

static const Picture userList(
    "user-list-sheet", [] {}, [] { ::show<ThonzenkenITIFRM>(nullptr); }, {press("一覧印刷")});
static const Picture officeSheet(
    "office-sheet", [] {}, [] { ::show<TJIGIXYOU_ITIRANFRM>(nullptr); }, {press("一覧印刷")});
static const Picture managerSheet(
    "care-manager-sheet", [] {}, [] { ::show<Tkeaitiranzenfrm>(nullptr); }, {press("印刷")});

PICTURE(ThonzenkenITIFRM, dmdata.dmINSATU_KUBUN = 1);

static const Picture userListSheet(
    "ThonzenkenITIFRM-sheet", [] { dmdata.dmINSATU_KUBUN = 1; }, [] { ::show<ThonzenkenITIFRM>(nullptr); },
    {press("一覧印刷")});
