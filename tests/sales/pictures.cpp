#include "tests/operator/pictures.h"

#include "app/masters/menu_tools.h"
#include "platform/print/preview.h"
#include "sales/doors.h"
#include "sales/invoices.h"
#include "vouchers/codes.h"
#include "vouchers/line.h"

static void saleOf(qint64 user) {
  dmdata.dmDEN_NO =
      connection->integer("select DEN_NO from DEN_MAIN where KENMEI_F = :SALE and HON_CODE = :USER",
          {{"SALE", Business::Sale}, {"USER", user}});
}
static void estimated() { saleOf(1011); }
static void ordered() { saleOf(1017); }
static void delivered() { saleOf(1056); }
static void closed() { saleOf(1001); }

static void line() {
  delivered();
  dmdata.line =
      connection->row("select first 1 * from DEN_SUB where DEN_NO = :NO", {{"NO", dmdata.dmDEN_NO}});
}

static void halfAYear() {
  dmdata.dmKENMEI_F = Business::Sale;
  asTexts(dmdata.dmSENTAKU_DAY1 = testDay.addMonths(-6), dmdata.dmSENTAKU_DAY2 = testDay);
  const Row user = connection->row("select SYAIN, SYAINCODE from HON_MASTER where HON_CODE = 1011");
  dmdata.dmSYAIN = user.text("SYAIN");
  dmdata.dmSYAINCODE = user.integer("SYAINCODE");
}

PICTURE(Thanmainfrm, {});
PICTURE(TYOUHIN_MAIN, {});
PICTURE(Tyohin_sinki_frm, {});
PICTURE(Tyohin_COPY_FRM, delivered());
PICTURE(Tyohin_henkou_frm, estimated());
PICTURE(Tyohin_henkouZUM_frm, ordered());
PICTURE(Tyohin_KANRIXYOU_FRM, ordered());
PICTURE(Tyohin_denwa_frm, delivered());
PICTURE(TYOUHIN_SYOUHINT, line());
PICTURE(TYOUHIN_SYOUHINT2, line());
PICTURE(TYOUHIN_SYOUHIND, line());
PICTURE(Tinsatufrm, delivered());
PICTURE(TYOHIN_DEN_INFRM, delivered());
PICTURE(TYOU_MITU_INFRM, estimated());
PICTURE(TYOUHIN_NOUHIN_IN_FRM, delivered());
PICTURE(TFUKUSI_YOUGU_RIXYOUSYU_IN, delivered());
PICTURE(Tyohin_sakujiyu_frm, ordered());
PICTURE(Tyohin_SAKUJIXYO_AKAFRM, closed());
PICTURE(Tyouhin_nouhin_itiranFRM, {});
static const Picture invoice(
    "Tyouhin_seikyu_infrm", delivered, [] { preview(nullptr, firstInvoices({dmdata.dmDEN_NO})); });
PICTURE(Tyouhin_seikyu_saiinfrm, delivered());
PICTURE(Tyohindenfrm, delivered());
PICTURE(Tyohinhenkoufrm1, estimated());
PICTURE(Tdenken_eihenfrm, {});
PICTURE(Tdensakufrm, halfAYear());
PICTURE(Tyouhin_MIKANRIXYOU_FRM, {});
PICTURE(TYOUHINJIXYUKAIITIRANFRM, halfAYear());
PICTURE(Tdenzenitiranfrm3, halfAYear());
