#include "tests/operator/pictures.h"

#include "app/carried.h"
#include "app/masters/menu_tools.h"
#include "purchasing/doors.h"
#include "purchasing/payables/ledger.h"

static const Month closed = Month(testDay) - 2, underWay = Month(testDay) - 1;
static constexpr qint64 supplier = 301;

static void numbered(const QString &sql) { dmdata.dmDEN_NO = dmdata.dmNO_ID = connection->integer(sql); }
static void orderedAlone() { numbered("select max(DEN_NO) from HAXTUTIXYU_T where T_F = 1"); }
static void paid() { numbered("select first 1 NO_ID from SIHARAI_MASTER order by SIHARAI_DAY desc"); }

static void orderedFor(const QString &kinds) {
  hand(connection->row(
           "select first 1 * from HAXTUTIXYU_ZUMI where SUB_NO > 0 and " + kinds + " order by NO_ID desc"),
      {{"DEN_NO", &dmdata.dmDEN_NO}, {"SIIRE_CODE", &dmdata.dmSIIRESAKI_CODE}});
}

static void recently() {
  dmdata.dmSENTAKU_DAY1 = dmdata.dmKIKAN2_DAY1 = dmdata.dmKIKAN_DAY2 = closed.first();
  dmdata.dmSENTAKU_DAY2 = dmdata.dmKIKAN2_DAY2 = dmdata.dmFIRSTDAY = testDay;
  asTexts(closed.first(), testDay);
  dmdata.dmSIIRESAKI_CODE = supplier;
  dmdata.dmSYAINCODE = connection->integer("select max(SYAIN_CODE) from HAXTUTIXYU_T where SIIRE_CODE = 301");
}

static void scheduledLine() {
  hand(connection->row("select first 1 O.* from HAXTUTIXYU_ZUMI O join DEN_MIKANRYOU using (DEN_NO)"
                       " where O.KANRIXYOU_F is null and O.SUB_NO > 0 order by O.NO_ID"),
      {{"DEN_NO", &dmdata.dmDEN_NO}, {"SUB_NO", &dmdata.dmSUB_NO}, {"SYOU_CODE", &dmdata.dmSYOHIN_CODE},
          {"NYUKA_YO_DAY", &dmdata.dmSENTAKU_DAY1}});
}

static void differences() {
  dmdata.dmKIKAN_DAY1 = testDay.addYears(-1);
  dmdata.dmKIKAN_DAY2 = testDay;
  dmdata.dmSYAINCODE = connection->integer("select max(SYAIN_CODE) from SIIRE_KENSYU_ZUMI where FUBI_F = 2");
}

static void allSuppliersClosed() {
  handMonth(underWay);
  Transaction t;
  for (const Row &open : t.rows("select SIIRE_CODE from KAIGAKE_SIIRE_MASTER where SIME_F = 1"))
    closeSupplier(t, supplierClosing(t, underWay, open.integer("SIIRE_CODE")));
  t.commit();
}

PICTURE(Thaxtutixyu_main_frm, {});
PICTURE(THAXTUTIXYUU_ITIRANfrm, recently());
PICTURE(ThaxtutixyDENFRM, numbered("select max(DEN_NO) from HAXTUTIXYU_T where KANRIXYOU_F = 2"));
PICTURE(Tyou_HAXTUTIXYUFRM,
    numbered(
        "select max(DEN_NO) from HAXTUTIXYU_ZUMI join DEN_MIKANRYOU M using (DEN_NO) where M.KENMEI_F > 1"));
PICTURE(Trenin_ha_frm, orderedFor("KENMEI_F = 1"));
PICTURE(TYOU_JIXYU_HA_FRM, orderedFor("KENMEI_F > 1"));
PICTURE(THAXTUTIYU_TANDOKUFRM, {});
PICTURE(THAXTUTIYU_TANDOKUHENFRM, orderedAlone());
PICTURE(THAXTUTIYU_TANDOKUDENFRM, orderedAlone());
PICTURE(Thaxtutixyutandokuinfrm, orderedAlone());
PICTURE(THAXTUTIYU_TANDOKUHENYOTEI, scheduledLine());
PICTURE(THAXTUTIYU_KIKANFRM, recently());
PICTURE(THAXTUTIYU_SIIREFRM, recently());
PICTURE(THAXTUTIYU_TANTOUFRM, recently());

PICTURE(TKAIGO_SIIREFRM, {});
PICTURE(TSIIRE_NOUHIN_KAKUNINFRM, {});
PICTURE(Trentaru_kakunin_frm, handMonth(underWay));
PICTURE(TRENTARU_NYUKO_KAKUNINFRM, recently());
PICTURE(TSIIRE_HEN_FRM,
    numbered("select first 1 NO_ID from SIIRE_KENSYU_ZUMI where S_SIME_F is null order by FIRST_DAY desc"));
PICTURE(TSIIRE_DEN_FRM, numbered("select max(NO_ID) from SIIRE_KENSYU_ZUMI where FUBI_F = 2"));
PICTURE(TNYUKO_KENSAK_zenDENWA, recently());
PICTURE(TNYUKO_KENSAK_DENWA, recently());
PICTURE(TNYUKO_KENSAKU, recently());
PICTURE(TSIIRE_SAGAKU_TANFRM, differences());

PICTURE(TSIHARAI_SIN_MASTER_FRM, {});
PICTURE(TSIHARAI_HENKOU_FRM, paid());
PICTURE(TSIHARAI_DENWA_FRM, paid());
PICTURE(TSIHARAI_KEN_FRM, recently());
PICTURE(TSIHARAI_KEN_SIIREFRM, recently());

PICTURE(TSIIRE_SIMEBI_FRM, handMonth(underWay));
PICTURE(TSIIRE_SIMEBI_HENFRM, handMonth(underWay));
PICTURE(TNYUKO_KENSAK_SIME_FRM, (handMonth(underWay), dmdata.dmSIIRESAKI_CODE = supplier));
PICTURE(TKAIGAKE_HON_SIMEFRM, allSuppliersClosed(), {press("締める")});
PICTURE(TSIIRE_SIMEBI_DENFRM, handMonth(closed));
PICTURE(TKAIGAKE_HON_SIMEDENFRM, handMonth(closed));

static const Picture entry(
    "TSIIRE_TEXTUKU", [] {}, [] { show<TSIIRE_NOUHIN_KAKUNINFRM>(nullptr); }, {key(Qt::Key_Return)});

static const Picture choice(
    "TKAIGAKE_SENTAKU_FRM", [] { handMonth(closed); }, [] { show<TKAIGAKE_HON_SIMEDENFRM>(nullptr); },
    {key(Qt::Key_Return)});
static const Picture purchases(
    "TKIXYOUTUU_SIIRE_INFRM",
    [] {
      recently();
      dmdata.dmKIKAN_DAY2 = testDay.addYears(-1);
    },
    [] { show<TNYUKO_KENSAK_zenDENWA>(nullptr); }, {press("印刷")});
static const Picture orders(
    "THAXTUTIYU_INFRM", recently, [] { show<THAXTUTIYU_KIKANFRM>(nullptr); }, {press("印刷")});
static const Picture payments(
    "TSIHARAI_KENINFRM", recently, [] { show<TSIHARAI_KEN_FRM>(nullptr); }, {press("印刷")});
static const Picture month(
    "TKAIGAKE_ZAN_KEN_INFRM", [] { handMonth(closed); }, [] { show<TKAIGAKE_HON_SIMEDENFRM>(nullptr); },
    {press("印刷")});
