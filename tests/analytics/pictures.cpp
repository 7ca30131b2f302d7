// Every screen of the analyses, for the term so far and one of the sales people.
#include "tests/operator/pictures.h"

#include "analytics/progress/provisional.h"
#include "analytics/targets/cards.h"
#include "app/carried.h"

using namespace analytics;

static void term() {
  const qint64 staff = 2;
  for (const Via v : {Via::Kikan, Via::Kikan2, Via::Sentaku, Via::Texts}) Scope::thisTerm().hand(v);
  hand(connection->row(R"(
           select first 1 T.* from RENTARU_URIAGE U join SERVICE_TEIKYOU T on T.HON_CODE = U.HON_CODE
           where U.KENMEI_F = 2 and T.SYAINCODE = :STAFF order by U.FIRSTDAY desc, T.NO_ID)",
           {{"STAFF", staff}}),
      {{"HON_CODE", &dmdata.dmHON_CODE}, {"SYISETU_CODE", &dmdata.dmSYSETU_CODE},
          {"KEA_KODE", &dmdata.dmKEAMANECODE}, {"SYOHIN_CODE", &dmdata.dmSYOHIN_CODE},
          {"SIIRESAKI_CODE", &dmdata.dmSIIRESAKI_CODE}, {"SIIRESAKI_NAME", &dmdata.dmSIIRESAKI_NAME}});
  focusStaff(staff);
  dmdata.dmKENMEI_F = Business::Sale;
  dmdata.dmFIRSTDAY = Month::current().last();
  dmdata.dmNEN = 2026;
  dmdata.dmTUKI = 6;
  handedStanding = standingOf(staff);
  Transaction t;
  handedCards = {cardsOf(t, Scope::thisMonth()), cardsOf(t, Scope::thisTerm())};
}

static void may() { Scope{{2026, 5, 1}, {2026, 5, 31}}.hand(Via::Kikan); }

static void soldProduct() {
  term();
  hand(
      connection->row(
          "select first 1 * from DEN_SUB where KENMEI_F = 2 and KANRIXYOU_F = 2 order by KANRIXYOU_DAY desc"),
      {{"SYOHIN_CODE", &dmdata.dmSYOHIN_CODE}, {"SYAINCODE", &dmdata.dmSYAINCODE}});
}

PICTURE(TTOUGETU_ZENSYA_SIN_FRM, term());
PICTURE(TTOUGETU_ZENSYA_SINTAN_FRM, term());
PICTURE(TEIGIXYOU_MANEMENUFRM, term());
PICTURE(TKEIRI_KIXYOUTU_FRM, term());
PICTURE(TURIAGE_MOKU_MENTEFRM, term());
PICTURE(Tmokuhixyou_syain_frm, term(); dmdata.dmTUKI = 7);
PICTURE(Tmokuhixyou_syain_HENFRM, term());
PICTURE(TGETU_URIAGE_FRM, term());
PICTURE(TNYUKIN_RIYOU_BETUFRM, term());
PICTURE(TURIAGEfrm, term());
PICTURE(TURIAGEYOUfrm, term());
static const Picture writeOffs(
    "sales-of-write-offs",
    [] {
      term();
      dmdata.dmKENMEI_F = Business::WriteOff;
    },
    [] { ::show<TURIAGEYOUfrm>(nullptr); });
PICTURE(TURIAGE_TANfrm, term());
PICTURE(TURIAGE_TAN_FRM, term());
PICTURE(TURIAGERIYOUfrm, term());
PICTURE(TRENURI_RIYOU_FRM, term());
PICTURE(TYOHIN_URIAGERIYOUfrm, term());
PICTURE(Turiage_BUNSEKIMAINFRM, term());
PICTURE(Turiage_BUNSEKI_TANMAIN, term());
PICTURE(TRIEKI_BUNSEKIMAINFRM, term());
PICTURE(TRIEKI_BUNSEKI_TANMAINFRM, term());
PICTURE(TURIAGE_SYUKEI_TANTOU_FRM, may());
PICTURE(TURIAGE_SYUKEI_ZENNEN_FRM, may());
PICTURE(Tsysetu_uri_frm, term());
PICTURE(Tsysetu_uri_SYAIN_frm, term());
PICTURE(TURIAGESISETUFRM, term());
PICTURE(TURIAGESISETU_SYAIN_FRM, term());
PICTURE(TRENTARU_URIAGESISETU, term());
PICTURE(TYOHIN_URIAGESISETUFRM, term());
PICTURE(Tkeamane_uri_frm, term());
PICTURE(Tkeamane_uri_SYAIN_frm, term());
PICTURE(TURIAGEKEAMANE, term());
PICTURE(TURIAGEKEAMANE_SYAINFRM, term());
PICTURE(TRENTARU_URIAGEKEAMANEFRM, term());
PICTURE(TYOHIN_URIAGEKEAMANEFRM, term());
PICTURE(TyouJIXYUURHOKENTEKI, term());
PICTURE(TSIIRESAKI_SYUKEI_FRM, term());
PICTURE(TSIIRESAKI_SYUKEI_TAN_FRM, term());
PICTURE(TSIIRE_URISYOUSAIFRM, term());
PICTURE(TSIIRE_URISYOUSAI_SYAINFRM, term());
PICTURE(TSIIRE_SAGAKU_FRM, term());
PICTURE(TCARDSAKUSEI_KIKAN_ZENFRM, term());
PICTURE(TTANTOU_CARDSYOUSAI_KIKANFRM, term());
PICTURE(TSYOUHIN_RENFRM, term());
PICTURE(TSYOUHIN_REN_TAN_FRM, term());
PICTURE(TSYOUHIN_RENSYOUFRM, term());
PICTURE(TSYOUHIN_RENSYOU_TANFRM, term());
PICTURE(TYOUHIN_SYOHINFRM, term());
PICTURE(TYOUHIN_SYOHIN_SYAINFRM, term());
PICTURE(TYOUHIN_SYOUSAIFRM, soldProduct());
PICTURE(TYOUHIN_SYOUSAI_SYAIN_FRM, soldProduct());
PICTURE(TRIEKI_SAGAKU_FRM, term());
PICTURE(TRIEKI_SAGAKU_TAN_FRM, term(); handStaff(1));
PICTURE(TyouJIXYUURISYAINFRM, term());
PICTURE(TdenzenitiranSYAINfrm, term());
PICTURE(TTANTOU_CARDSINTIXYOKUFRM, term());
PICTURE(TJIXYUTIXYUZAN_RISTOFRM, term());
PICTURE(TJIXYUTIXYUZAN_RISTOSYAINFRM, term());
PICTURE(TJIXYUTIXYUZAN_RISTKIKANFRM, term());
PICTURE(TJIXYUTIXYUZAN_RISTOSYAINKIKANFRM, term());
PICTURE(TJIXYUTIXYUUZAN_SYUKEIKIKIKANFRM2, term());
PICTURE(TJIXYUTIXYUUZAN_SYUKEIKIKIKANFRM, term());
PICTURE(THONJITU_ITIRANFRM, dmdata.dmSENTAKU_DAY1 = testDay);
PICTURE(THONJITU_ITIRANSYAINFRM, term(); dmdata.dmSENTAKU_DAY1 = testDay.addDays(-1));
PICTURE(TTOUGETU_ZENSYA_FRM, term());
PICTURE(TTANTOU_URIAGEKENMEIFRM, term());
PICTURE(TTANTOU_URIAGESINTIXYOKUFRM, term());
PICTURE(TTANTOU_URIAGE_KANRIFRM, term());
PICTURE(TTANTOU_URIAGE_TANGETUFRM, term());
PICTURE(Tservice_SYAmainFRM, term());
PICTURE(Trentaru_SINKI_UTIWAKEFRM, term());
PICTURE(TTUKI_TOUKI_KAKUNIN, term());
PICTURE(Trentaru_SINKI_ITIRAN_frm, term(); dmdata.dmFIRSTDAY = QDate(2026, 4, 1));
PICTURE(TYOUHIN_JIXYUKAI_SAKU_FRM, term());
PICTURE(TYOUHIN_JIXYUKAI_SAKU_ITIFRM, term());
PICTURE(TMIKOMI_SAKIKAKUNINFRM1, term());
PICTURE(TTANTOU_RENTEMSIN_FRM, term());
PICTURE(TTENKEN_SIN_MEIFRM, term());
PICTURE(TCARDSAKUSEIZEN_FRM, term());
PICTURE(TTANTOU_CARDSINTIXYOKUNENFRM, term());
PICTURE(TTANTOU_CARDITIFRM, term());
PICTURE(TTANTOU_CARDSYOUSAI_FRM, term());

static const Picture breakdown(
    "TTANURI_INKANFRM", term, [] { ::show<TTANTOU_URIAGE_KANRIFRM>(nullptr); }, {press("印刷")});

#define PRINTED(T, prepare)         \
  static const Picture printed_##T( \
      #T "_print", [] { prepare; }, [] { ::show<T>(nullptr); }, {press("印刷")})

PRINTED(TTOUGETU_ZENSYA_SIN_FRM, term());
PRINTED(TTANTOU_URIAGESINTIXYOKUFRM, term());
PRINTED(TTANTOU_URIAGEKENMEIFRM, term());
PRINTED(TURIAGEfrm, term());
PRINTED(TURIAGE_SYUKEI_TANTOU_FRM, may());
PRINTED(Tkeamane_uri_frm, term());
PRINTED(TSIIRESAKI_SYUKEI_FRM, term());
PRINTED(TSYOUHIN_RENSYOUFRM, term());
PRINTED(TMIKOMI_SAKIKAKUNINFRM1, term());
PRINTED(TTENKEN_SIN_MEIFRM, term());
PRINTED(TTANTOU_CARDSINTIXYOKUFRM, term());
