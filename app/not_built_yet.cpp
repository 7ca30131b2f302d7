// Screens that others open before they exist. Building one takes its line out; when none is left, the house is
// finished. The linker objects to a name that is built and still here, or neither.
#include <QMessageBox>

#include "activity/doors.h"
#include "analytics/doors.h"
#include "app/masters/doors.h"
#include "claims/monthly/doors.h"
#include "customers/doors.h"
#include "payments/doors.h"
#include "purchasing/doors.h"
#include "renovation/doors.h"
#include "rental/delivery/doors.h"
#include "rental/lines/doors.h"
#include "rental/vouchers/doors.h"
#include "sales/doors.h"

static bool tell(QWidget *owner) {
  QMessageBox::information(owner, "お知らせ", "この画面は、まだ使用できません。");
  return false;
}

#define NOT_BUILT(T)              \
  template <>                     \
  bool show<T>(QWidget * owner) { \
    return tell(owner);           \
  }

// app

// customers

// rental/vouchers

// rental/lines
NOT_BUILT(Trentarugensyohinfrm)
NOT_BUILT(Trentanhenkoufrm)
NOT_BUILT(Ttaiinfrm2)
NOT_BUILT(Trentarugen_DENFRM)
NOT_BUILT(Trentanhenkoufrm_T)
NOT_BUILT(Trentanhenkoufrm_k)

// rental/delivery
NOT_BUILT(Thaisouyofrm3)
NOT_BUILT(Thaisouyofrm2)
NOT_BUILT(Thaisouyo_KAKO_FRM)
NOT_BUILT(THAISOU_MAINFRM)
NOT_BUILT(TKEIYAKU_INFRM)
NOT_BUILT(TRIYOURIXYOUKINFRM)
NOT_BUILT(TREN_HIKI_MENU_FRm)
NOT_BUILT(TRINJI_TEISEI_INMAINFRM)
NOT_BUILT(TMONITARING_MASTER_FRM)
NOT_BUILT(TMONITARING_MASTER_HEN_FRM)
NOT_BUILT(TMONITARING_MASTER_DEN_FRM)
NOT_BUILT(TMONITARING_KEN_FRM)
NOT_BUILT(TMONITARING_INFRM)
NOT_BUILT(TSENTEI_HOUKOKU_FRM)
NOT_BUILT(TSENTEI_HOUKOKU_HEN_FRM)
NOT_BUILT(TSENTEI_HOUKOKU_DEN_FRM)
NOT_BUILT(TNINTEI_HOUKOKU_KENFRM)
NOT_BUILT(TSENTEI_IN_MENYU_FRM)
NOT_BUILT(THIKIAGE_KANRIXYOU)
NOT_BUILT(THIKIAGE_KANRIXYOU_TANFRM)
NOT_BUILT(THIKIAGE_RIREKIZEN_FRM)
NOT_BUILT(THIKIAGE_KANRIXYOURIREKITANFRM)
NOT_BUILT(TDEMOTIXYU_ITIRAN_FRM)
NOT_BUILT(TDEMOTIXYU_TAN_FRM)
NOT_BUILT(TDEMO_RENTARU_TIXYOUKAFRM)
NOT_BUILT(TRENTARU_HOUKOKU_FRM)
NOT_BUILT(Trentaru_tenken_rirekifrm)

// payments
NOT_BUILT(Tnyukinitiranfrm)
NOT_BUILT(Tklnyukinitiranfrm)
NOT_BUILT(Tklnyukinitiranfrm2)
NOT_BUILT(Tnyukintfrmc)
NOT_BUILT(Tnyukindensakufrm)
NOT_BUILT(TnyukindensakUAKAFRM)
NOT_BUILT(TnyukindensakuKUREURIfrm)
NOT_BUILT(TKLnyukindensakufrm)
NOT_BUILT(TKLnyukindensakuAKAFRM)
NOT_BUILT(Tnyukinkenfrm2)
NOT_BUILT(Tnyukinkensyorifrm)
NOT_BUILT(Tnyukinhibetufrm)
NOT_BUILT(Tnyukinkensekifrm)
NOT_BUILT(Tnyukindenfrm)
NOT_BUILT(Tnyukinkenhonfrm)
NOT_BUILT(TYOHIN_DEIRI_FRM)
NOT_BUILT(Tnyukindenwafrm)
NOT_BUILT(TRENNYUFRM1)
NOT_BUILT(TRENNYUKOKUHODENWA)
NOT_BUILT(TDEIRI_ITIRANN_frm)
NOT_BUILT(TKOKUHO_NYUKINFRM)
NOT_BUILT(TRIYOU_NYUKIN_FRM)
NOT_BUILT(TJIMU_TIEXTUKUFUM)
NOT_BUILT(TSONKIN_KENSAKU_FRM)
NOT_BUILT(TSONKIN_SYOUNIN_ZUMI_KENSAKU_FRM)

// sales
NOT_BUILT(Tyohindenfrm)
NOT_BUILT(Tinsatufrm)
NOT_BUILT(Tyohin_denwa_frm)
NOT_BUILT(Thanmainfrm)
NOT_BUILT(TYOUHIN_MAIN)
NOT_BUILT(Tyouhin_nouhin_itiranFRM)

// renovation
NOT_BUILT(TJYUTAKU_SINKIFRM)
NOT_BUILT(TJIXYUTAKU_COPYFRM)
NOT_BUILT(TJIXYUKAI_henkou_frm)
NOT_BUILT(TJIXYUKAI_henkouZUM_frm)
NOT_BUILT(TJIXYUKAI_KANRIXYOU_frm)
NOT_BUILT(TJIXYUTAKU_KANHEN_FRM)
NOT_BUILT(TJIXYUKAI_henkou_AKAKURO_FRM)
NOT_BUILT(TJIXYUTAKU_MIKANRIXYOU_FRM)
NOT_BUILT(TJYUTAKU_INFRM)
NOT_BUILT(TJIXYUKAI_denwa_frm)

// purchasing

// activity
NOT_BUILT(TNYIXTUPOU_DENWA_FRM)
NOT_BUILT(TNIXTUPOU_BUNSEKI_SYOSI_TAI_FRM)
NOT_BUILT(Tmikomi_sinki_CARDfrm)
NOT_BUILT(Tmikomi_mente_RIYOU_FRM)
NOT_BUILT(TATENATANFRM)
NOT_BUILT(TKEAATENAINTANFRM)
NOT_BUILT(Tatenainmainfrm)
NOT_BUILT(TatenaKEAINMAINFRM)
NOT_BUILT(TMAIL_HENSINFRM)
NOT_BUILT(TMAIL_DENFRM)
NOT_BUILT(TMAIK_JIXYUSINFRM)
NOT_BUILT(TMAIK_SOUSINRIREKIITI)
NOT_BUILT(TYOTEI_TOUROKUCARDfrm)

// analytics
NOT_BUILT(TTOUGETU_ZENSYA_SIN_FRM)
NOT_BUILT(TURIAGERIYOUfrm)
NOT_BUILT(Turiage_BUNSEKIMAINFRM)
NOT_BUILT(TURIAGESISETUFRM)
NOT_BUILT(TURIAGEKEAMANE)
NOT_BUILT(TRIEKI_BUNSEKIMAINFRM)
NOT_BUILT(TURIAGE_MOKU_MENTEFRM)
NOT_BUILT(TEIGIXYOU_MANEMENUFRM)
NOT_BUILT(TKEIRI_KIXYOUTU_FRM)

// claims/monthly
NOT_BUILT(Tservice_mainFRM)
NOT_BUILT(Tservice_HENFRM)
NOT_BUILT(TSAISEIKYUFRM)
NOT_BUILT(Trentaru_kmainfrm)
NOT_BUILT(TSERVISE_RIFRMDENWA2)
NOT_BUILT(Tservice_MASTER_JIGIXYOU)
NOT_BUILT(Tservicefrm_k)
NOT_BUILT(Tservicefrm_SEIKYUFRM)
NOT_BUILT(Tservicefrm_kZEN)
