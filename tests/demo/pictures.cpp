#include "tests/operator/pictures.h"

#include "app/dm_data.h"
#include "demo/doors.h"
#include "platform/database/database.h"

static void of(qint64 user) {
  dmdata.dmDEN_NO = connection->integer(
      "select max(DEN_NO) from DEN_SUB where HON_CODE = :USER and MITUMORI_F <= 2", {{"USER", user}});
}
static void made() { of(1049); }
static void ordered() { of(1032); }
static void delivered() { of(1056); }
static void switched() { of(1052); }

static void thisMonth() {
  dmdata.dmDAY11 = "2026/05/01";
  dmdata.dmDAY22 = "2026/06/30";
  dmdata.dmSYAINCODE = 1;
}

static QList<Step> toDecision() {
  return {type("今回開始日", "20260618"), type("初回レンタル日", "20260618"), choose("KW-110")};
}

PICTURE(Tdemosinkifrm, );
PICTURE(Tdemohenmenufrm, delivered());
PICTURE(Tdemohenkoumaefrm, made());
PICTURE(Tdemohenkoufrm2, ordered());
PICTURE(TDEMO_KANRIXYOUFRM, ordered());
PICTURE(TDEMO_KANRIXYOU_HENFRM, delivered());
PICTURE(Trenhenfrm1, delivered());

static const Picture entry("TDEMOsyoufrm", made, [] { show<Tdemohenkoumaefrm>(nullptr); }, {choose("681")});
static const Picture confirmation(
    "TDEMOsyouHENfrm", ordered, [] { show<Tdemohenkoufrm2>(nullptr); }, {choose("162")});
static const Picture pickup(
    "TDEMOsyouKANFRM", delivered, [] { show<TDEMO_KANRIXYOU_HENFRM>(nullptr); }, {choose("KW-110")});
static const Picture decision(
    "Tdemorenfrm", delivered, [] { show<Trenhenfrm1>(nullptr); }, toDecision());

PICTURE(Tdemoitiranfrm, thisMonth());
PICTURE(TDEMO_ITIRAN_TAN_FRM, thisMonth());
PICTURE(Tdemoitirankirikaefrm, thisMonth());
PICTURE(TDEMO_MIKANRIXYOU_FRM, );

PICTURE(Tinsatufrm2, delivered());
PICTURE(Tidemonsatufrm, switched());
PICTURE(Tdemodeninfrm, delivered());
PICTURE(TDEMONOUFRM, delivered());
static const Picture receipt(
    "TDEMO_JIXYURIXYOUINFRM", delivered, [] { show<TDEMONOUFRM>(nullptr); });  // pages 2 and 4
PICTURE(TDEMO_HIKITORIIRAI_FRM, delivered());
PICTURE(TDEMOHIKIAGE_JIXYUFRM, delivered());
PICTURE(Tdemo_HIKI_INFRM, delivered());
PICTURE(TDEMO_HIKI_INKIRIFRM, switched());

static const Picture longGuide(
    "demo-fee-guide-of-many-lines",
    [] {
      delivered();
      Transaction t;
      for (int i = 0; i < 8; ++i)
        t.run(
            R"(insert into DEN_SUB (DEN_NO, SERVICE_NAME, HINMEI, RENTARU_KIKAN, HIYOU_F, M_SURIXYOU,
                   RIYOUSA_SEIKYU)
                 select first 2 DEN_NO, SERVICE_NAME, HINMEI, RENTARU_KIKAN, HIYOU_F, M_SURIXYOU,
                   RIYOUSA_SEIKYU
                 from DEN_SUB where DEN_NO = :NO)",
            {{"NO", dmdata.dmDEN_NO}});
      t.commit();
    },
    [] { show<Tinsatufrm2>(nullptr); }, {press("レンタルになった場合の料金案内")});
