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

// renovation

// purchasing

// activity
NOT_BUILT(TNYIXTUPOU_DENWA_FRM)
NOT_BUILT(TNIXTUPOU_BUNSEKI_SYOSI_TAI_FRM)
NOT_BUILT(TJIXTUSI_KEIKAKUDENWA)
NOT_BUILT(TJIXTUSI_KEIKAKUDENWASINFRM)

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
NOT_BUILT(TKOKUHO_SINSA_MENYUFRM)
NOT_BUILT(TSINSA_KAKUNIN_FRM)
NOT_BUILT(TSINSA_KEXTUTEI_KENFRM)
NOT_BUILT(TKOKUHO_MIKETU_FRM)
NOT_BUILT(TRIYOUSXYA_SEIKYU_INSAIfrm)
NOT_BUILT(TSEIKYU_INMAIN)
NOT_BUILT(Tyubinitifrm)
NOT_BUILT(TRIYOU_SEIKYU_ZANTEI_MENU)
NOT_BUILT(TRENTARU_RIYOU_NYUKIN_FRM)
NOT_BUILT(TNYUKINKEN_MAINFRM)
NOT_BUILT(TNYUKIN_HENKOUFRM)
NOT_BUILT(TNYUKIN_HENKOUFRM2)
NOT_BUILT(TSIHARAI_TUUTI_MENU_FRM)
NOT_BUILT(TNYUKIN_KAKUNIN_YO_FRM)
NOT_BUILT(TKOKU_NYUKIN_MENYU)
NOT_BUILT(Tkoku_NYUKIN_KAKUNINFRM)
NOT_BUILT(TKOKUHONYUKINSYOUSAI)
NOT_BUILT(TSEIKYU_DATA_FRM)
NOT_BUILT(ThokenSYA_SEIKYU_NYUKINFRm)
NOT_BUILT(TSONKIN_MENYU_FRM)
