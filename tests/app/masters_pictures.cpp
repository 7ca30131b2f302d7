#include "app/dm_data.h"
#include "app/masters/doors.h"
#include "tests/operator/pictures.h"

PICTURE(Tsyainfrm, {});
PICTURE(TBANKSITEN_frm, dmdata.dmBANK_CODE2 = 1; dmdata.dmGINKOU_NAME = "みずほ", {keys("しぶや")});
PICTURE(Tbankkenfrm, {}, {type("振り仮名", "ゆうちょ"), key(Qt::Key_Return), key(Qt::Key_Return)});
PICTURE(Tkoumokufrm, {});
PICTURE(TNINTEI_MENTE, {});
PICTURE(TBIKOUHENFRM, {},
    {press("追加"), keys("集合住宅"), key(Qt::Key_Return), press("追加"),
        keys("長い備考の例です長い備考の例です")});
PICTURE(Ttenken_mente_frm, {}, {keys("異常ありません。"), key(Qt::Key_Return)});
PICTURE(THAISOU_MASTERMENTEFRM, {});
PICTURE(TKOUMOKU_MENTEFRM, {}, {cell("腰掛便座", "支給対象", "対象外")});
PICTURE(TMAIL_KENMEMTE, {});
PICTURE(TKOUDOU_KEXTUKA_MENTE_FRM, {});
PICTURE(TKOUDOUSAKI_MENTEFRM, {});
PICTURE(TKOUDOU_NAIYOU_MENTE_FRM, {}, {press("登録追加")});
PICTURE(THOKEN_MEMTE_FRM, {}, {keys("131011")});
PICTURE(Tservice_mente_frm, {});
PICTURE(TMEKER_MENTE_FRM, {}, {press("登録追加"), keys("山田製作所"), key(Qt::Key_Return)});
PICTURE(Tsyain_frm, {}, {press("登録追加")});
PICTURE(Tsyohin_masterfrm, {});
PICTURE(Tsyohin_NEWfrm, {});
PICTURE(Tsyohin_subfrm, dmdata.dmSYOHIN_CODE = 121);
PICTURE(Tsyohin_SAKUJIXYOFRM, dmdata.dmSYOHIN_CODE = 121, {press("削除確認")});
PICTURE(TSIIRE_MASTER_FRM, {});
PICTURE(TSIIRE_MASTER_SINFRM, {});
PICTURE(Tfurikomi_KINYU_frm, {});
PICTURE(TfurikomiKINYUTOUROKU, {});
PICTURE(TCAMPANY_INF_FRM, {});
PICTURE(TmenteNANSU_menu_frm, dmdata.dmSYAIN = "手塚 誠一"; dmdata.dmSYAINCODE = 1);
PICTURE(TMENTE_MENU_FRM, {});
PICTURE(TsixyohinTfrm, dmdata.dmSERVISE_CODE = "171003"; dmdata.dmSERVICE_NAME = "特殊寝台貸与");
PICTURE(TyousixyohinTfrm, dmdata.dmKOUMOKU_CODE = 4; dmdata.dmKOUMOKU = "入浴補助用具");
