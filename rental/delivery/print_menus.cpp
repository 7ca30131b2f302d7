// What is printed for a rental: the voucher sheet, the estimate, the contract with its terms, the delivery note.
#include "app/dm_data.h"
#include "doors.h"
#include "platform/forms/menu.h"
#include "vouchers/voucher.h"
#include "workbooks.h"

static void needDelivery(const QString &refusal) {
  if (voucherHeader(dmdata.dmDEN_NO).integer("KANRIXYOU_F") != 2) throw Refused(refusal);
}

static void markDelivered(Transaction &t) {
  for (auto *table : {"DEN_MAIN", "DEN_SUB"})
    t.run(QString("update %1 set NOUHIN_F = 2 where DEN_NO = :NO").arg(table), {{"NO", dmdata.dmDEN_NO}});
}

SCREEN(Tinsaturenfrm) {
  return menu(
      owner, {
                 .title = "レンタル印刷MENU",
                 .heading = QString("伝票番号　%1").arg(dmdata.dmDEN_NO),
                 .pages = {{"印刷", {{"",
                                        {
                                            {"レンタル伝票印刷", [](Screen &s) { s.show<Trendeninsatufrm>(&s); }},
                                            {"利用料金の御見積", [](Screen &s) { printEstimate(&s); }},
                                            {"レンタル契約書",
                                                [](Screen &s) {
                                                  needDelivery("納品完了処理が、行なわれていません.");
                                                  s.show<Trentaru_keiyaku_infrm>(&s);
                                                }},
                                            {"レンタル契約条項", [](Screen &s) { printTerms(&s); }},
                                            {"納品書（受領書含）",
                                                [](Screen &s) {
                                                  needDelivery("納品完了処理がされていません.");
                                                  s.show<Trennoufrm2>(&s);
                                                  s.write(markDelivered);
                                                }},
                                        }}}}},
             });
}
