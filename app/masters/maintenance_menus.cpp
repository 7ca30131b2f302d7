// The ways to the masters and code tables, for who may maintain them.
#include "activity/doors.h"
#include "analytics/doors.h"
#include "app/dm_data.h"
#include "doors.h"
#include "menu_tools.h"

SCREEN(TmenteNANSU_menu_frm) {
  const Menu ways{
      .title = "メンテナンス",
      .heading = QString("担当　%1　%2　　%3")
                     .arg(dmdata.dmSYAIN)
                     .arg(dmdata.dmSYAINCODE)
                     .arg(Clock::today().toString("yyyy年M月d日")),
      .pages = {{"メンテナンス",
          {
              {"", {{"各種メンテナンス", opens<TMENTE_MENU_FRM>}},
                  "・基本情報（会社・社員その他）売上伝票（売上・サービスコード、その他）\n"
                  "・日報関連（行動先、内容、結果その他）・コミュニケーション（件名）"},
              {"", {{"売上・カード目標設定", opens<TURIAGE_MOKU_MENTEFRM>}},
                  "担当者別売上・利益目標設定・顧客獲得目標設定"},
              {"", {{"メール", writeMail}}},
          }}},
  };
  return menu(owner, ways);
}

SCREEN(TMENTE_MENU_FRM) {
  const Menu editors{
      .title = "各種メンテナンス",
      .pages = {{"",
          {
              {"基本情報",
                  {
                      {"社員マスタ登録", opens<Tsyain_frm>},
                      {"会社情報登録", opens<TCAMPANY_INF_FRM>},
                      {"保険者メンテ", opens<THOKEN_MEMTE_FRM>},
                      {"振込金融機関", opens<Tfurikomi_KINYU_frm>},
                      {"認定区分単位", opens<TNINTEI_MENTE>},
                  }},
              {"積算伝票",
                  {
                      {"商品マスタメンテ", opens<Tsyohin_masterfrm>},
                      {"サービスコードメンテナンス", opens<Tservice_mente_frm>},
                      {"メーカーメンテナンス", opens<TMEKER_MENTE_FRM>},
                      {"仕入先メンテナンス", opens<TSIIRE_MASTER_FRM>},
                      {"項目メンテナンス", opens<TKOUMOKU_MENTEFRM>},
                      {"配送区分", opens<THAISOU_MASTERMENTEFRM>},
                  }},
              {"カード・日報入力・メール",
                  {
                      {"行動先メンテ", opens<TKOUDOUSAKI_MENTEFRM>},
                      {"行動内容メンテ", opens<TKOUDOU_NAIYOU_MENTE_FRM>},
                      {"行動結果メンテ", opens<TKOUDOU_KEXTUKA_MENTE_FRM>},
                      {"メール件名", opens<TMAIL_KENMEMTE>},
                      {"点検報告メンテ", opens<Ttenken_mente_frm>},
                      {"利用者備考項目", opens<TBIKOUHENFRM>},
                  }},
          }}},
  };
  return menu(owner, editors);
}
