// One line of a rental or demo voucher to look at, with its order, delivery and pickup.
#include "app/dm_data.h"
#include "doors.h"
#include "line_dialog.h"

static QWidget *orderAndPickup(LineDialog &d) {
  return d.column({
      orderOfLine(d),
      d.panel(
          {"引上指定",
              {
                  {"引上依頼区分", "HIKI_TAN_F", 0, Look::Plain, choices("select TAN_F, BUNRUI from HIKI_TAN_BUNT")},
                  {"引上内容", "HIKI_BUNRUI_F", 0, Look::Plain, choices("select BUN_F, BUNRUI from HIKI_BUNRUI_T")},
                  {"引き上げ先", "HIKI_NAME", 40},
                  {"電話", "HIKI_TEL", 20},
                  {"〒", "HIKI_YUBIN", 9},
                  {"住所", "HIKI_ADRESS", 50},
                  {"建物", "HIKI_TATEMONO", 40},
              }},
          2),
  });
}

SCREEN(TrensyouDENfrm) {
  const qint64 stage = dmdata.dmMITUMORI_F;
  const LineForm form{
      .title = stage < 3    ? "デモ商品内容確認"
               : stage > 10 ? "レンタル商品内容確認"
                            : "レンタル・デモ商品確認",
      .conditions = {"商品レンタル条件",
          {
              {"生活保護", "SEIKATUHOGO_F", 0, Look::Plain, publicAssistance()},
              {"レンタル期間", "RENTARU_KIKAN", 8},
              {"費用負担", "HIYOU_F", 0, Look::Plain, payers()},
              {"当月開始日", "RENTARU_KAISIDAY"},
          }},
      .own = orderAndPickup,
  };
  return showLine(owner, form);
}
