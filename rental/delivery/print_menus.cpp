// What is printed for a rental: the voucher sheet, the
// estimate, the contract with its terms, the delivery note.
#include "documents.h"
#include "doors.h"
#include "vouchers/print_menu.h"

SCREEN(Tinsaturenfrm) {
  const QList<PrintButton> papers{
      {"レンタル伝票印刷", show<Trendeninsatufrm>},
      {"利用料金の御見積", printEstimate},
      {"レンタル契約書", show<Trentaru_keiyaku_infrm>, onceCompleted("納品完了処理が、行なわれていません.")},
      {"レンタル契約条項", printTerms},
      {"納品書（受領書含）", show<Trennoufrm2>, onceCompleted("納品完了処理がされていません."),
          markDelivered},
  };
  return printMenu(owner, "レンタル印刷MENU", {{"", papers}});
}

SCREEN(TKEIYAKU_INFRM) {
  const QList<PrintButton> papers{
      {"レンタル契約書", show<TrentarukeiyakuINfrm2>, onceCompleted("納品完了処理が、行なわれていません.")},
      {"レンタル契約条項", printTerms},
      {"納品書（受領書含）", show<Trennouhin_infrm2>, onceCompleted("納品完了処理がされていません.")},
  };
  return printMenu(owner, "レンタル契約書再印刷", {{"", papers}});
}
