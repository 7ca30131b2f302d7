#include "tests/operator/pictures.h"
#include "app/dm_data.h"
#include "rental/delivery/documents.h"
#include "rental/delivery/doors.h"
#include "tests/operator/stored.h"

// The first voucher of the user 1045, who pays everything since the order.
static void ordered() {
  run("update HON_MASTER set HIYOU_F = 3, HOKEN_RITU = 0 where HON_CODE = 1045");
  dmdata.dmDEN_NO =
      connection->integer("select DEN_NO from DEN_MAIN where HON_CODE = 1045 and KANRIXYOU_F = 1");
}

PICTURE(TRENTARU_KANRIXYOU_FRM, ordered(), {press("OK"), press("納品完了"), press("OK")});

static void delivered() {
  dmdata.dmDEN_NO = connection->integer(
      "select first 1 m.DEN_NO from DEN_MAIN m where KENMEI_F = 1 and KANRIXYOU_F = 2 order by"
      " (select count(*) from DEN_SUB where DEN_NO = m.DEN_NO) desc, DEN_NO desc");
}

PICTURE(Tinsaturenfrm, delivered());
PICTURE(TKEIYAKU_INFRM, delivered());
PICTURE(Trendeninsatufrm, delivered());
PICTURE(Trentaru_keiyaku_infrm, delivered());
PICTURE(Trennoufrm2, delivered());
PICTURE(TrentarukeiyakuINfrm2, delivered());
PICTURE(Trennouhin_infrm2, delivered());
static const Picture longContract(
    "contract-of-many-lines",
    [] {
      delivered();
      Transaction t;
      for (int i = 0; i < 2; ++i)
        t.run(
            R"(insert into DEN_SUB (DEN_NO, MITUMORI_F, SYOHIN_CODE, HINMEI, KATASIKI, M_SEIKYU,
                   RIYOUSA_SEIKYU)
                 select DEN_NO, MITUMORI_F, SYOHIN_CODE, HINMEI, KATASIKI, M_SEIKYU, RIYOUSA_SEIKYU
                 from DEN_SUB where DEN_NO = :NO)",
            {{"NO", dmdata.dmDEN_NO}});
      t.commit();
    },
    [] { ::show<Trentaru_keiyaku_infrm>(nullptr); });
static const Picture estimate("利用料金の御見積", delivered, [] { printEstimate(nullptr); });
static const Picture terms(
    "レンタル契約条項", [] {}, [] { printTerms(nullptr); });
