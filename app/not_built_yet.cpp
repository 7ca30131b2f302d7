// Screens that others open before they exist. Building one takes its line out; when none is left, the house is
// finished. The linker objects to a name that is built and still here, or neither.
#include <QMessageBox>

#include "activity/doors.h"
#include "analytics/doors.h"
#include "app/masters/doors.h"
#include "claims/monthly/doors.h"
#include "claims/reclaims/doors.h"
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

// rental/delivery

// payments

// sales

// renovation

// purchasing

// activity
NOT_BUILT(TTANTOU_NIXTUPOUKANRENFRM)
NOT_BUILT(TNYIXTUPOU_SINKI_FRM)
NOT_BUILT(TNYIXTUPOU_HENKOU_FRM)
NOT_BUILT(TNYIXTUPOU_DENWA_FRM)
NOT_BUILT(TNYIXTUPOU_DENWA_FRM1)
NOT_BUILT(TNIXTUPOU_INFRM)
NOT_BUILT(TNIXTUPOU_NAIYOU_FRM)
NOT_BUILT(TNIXTUPOU_NAIYOU_HEN_FRM)
NOT_BUILT(TNIXTUPOU_NAIYOU_DENWAFRM)
NOT_BUILT(TNIXTUPOU_NYUHONJITUFRM)
NOT_BUILT(TSUKE_NYU_JIXTUSI)
NOT_BUILT(TSUKE_NYU_TA_FRM)
NOT_BUILT(Ttenken_reibun_FRM)
NOT_BUILT(TCARENDER_frm)
NOT_BUILT(TNIXTUPOU_KAKOITI_FRM)
NOT_BUILT(TNIXTUPOU_CHECK_FRM)
NOT_BUILT(TNIXTUPOU_BUNSEKIFRM)
NOT_BUILT(TNIXTUPOU_BUNSEKI_SYAIN)
NOT_BUILT(TNIXTUPOU_BUNSEKI_ZEN)
NOT_BUILT(TNIXTUPOU_BUNSEKI_FRM)
NOT_BUILT(TNIXTUPOU_BUNSEKI_SYOSYAIN_TAIFRM)
NOT_BUILT(TNIXTUPOU_BUNSEKI_SYOSYAIN_FRM)
NOT_BUILT(TNIXTUPOU_BUNSEKI_SYOSYAIN_ZENFRM)
NOT_BUILT(TNIXTUPOU_BUNSEKI_SYOUSAI_frm)
NOT_BUILT(TNIXTUPOU_BUNSEKI_SYOSI_TAI_FRM)
NOT_BUILT(TJIXTUSI_KEIKAKUMENUFRM)
NOT_BUILT(TJIXTUSI_SINKIFRM)
NOT_BUILT(TJIXTUSI_HENIFRM)
NOT_BUILT(TJIXTUSI_GEXTUTIXYUFRM)
NOT_BUILT(TJIXTUSI_GEXTUTIXYUdenFRM)
NOT_BUILT(TJIXTUSI_GEXTUMATU_FRM)
NOT_BUILT(TJIXTUSI_GEXTUMATU_DENFRM)
NOT_BUILT(TJIXTUSI_KEIKAKUSINSEIFRM)
NOT_BUILT(TJIXTUSI_KEIKAKUGETUNAKASYOUNINFRM)
NOT_BUILT(TJIXTUSI_KEIKAKUGETUmatuSYOUNINfrm)
NOT_BUILT(TJIXTUSI_KEIKAKUDENWA)
NOT_BUILT(TJIXTUSI_KEIKAKUDENWASINFRM)
NOT_BUILT(TJIXTUSI_COMEFRM)
NOT_BUILT(TJIXTUSI_COMENTMAILBUBUN)
NOT_BUILT(Tjixtusi_KAKOKENSAKUFRM)
NOT_BUILT(Tjixtusi_syouninfrm)
NOT_BUILT(TJIXTUSI_SYOUNINITIFRM)
NOT_BUILT(TJIXTUSI_SYOUNINTUKINAKAFRM)
NOT_BUILT(TJIXTUSI_SYOUNINGETUMATUFRM)
NOT_BUILT(TJIXTUSI_SINTIXYOKUFRM)
NOT_BUILT(TJIXTUSI_NIXTUPOU)

// analytics

// claims/monthly
