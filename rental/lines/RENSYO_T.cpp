// One line of a rental voucher before the order: the product, its price and who pays.
#include "app/dm_data.h"
#include "doors.h"
#include "line_dialog.h"
#include "rules.h"

SCREEN(Trensyoufrm) {
  const QString byDay =
      dmdata.dmHIWARI_F == 2 ? "※日割の場合は、商品を選択後日割分の単位、単価、原価を計算し、変更してください。\n" : "";
  const LineForm form{
      .title = "レンタル商品入力",
      .conditions = {"",
          {
              {"期間", "RENTARU_KIKAN", 8},
              {"日割区分", "HIWARI_F", 6, Look::Plain, prorations},
              {"介護・予防", "YOBOU_KUBUN", 16, Look::Plain, rentalKinds},
              {"費用負担", "HIYOU_F", 0, Look::Plain, payers()},
              {"生活保護", "SEIKATUHOGO_F", 0, Look::Plain, publicAssistance()},
          }},
      .typed = {"M_TANKA", "M_GENKA", "STANI", "ZEIRITU", "HINMEI", "KATASIKI", "HIYOU_F"},
      .picks = {{"SYOHIN_CODE", pickRentalProduct}, {"ZEIKUBUN", pickTaxClass}, {"SIIRESAKI_NAME", pickSupplier},
          {"MEKER", pickMaker}},
      .repeats = true,
      .note = byDay +
              "※同一商品を複数個数登録する場合は、複数行で入力してください。数量は1で固定になっています。"
              "前入力ボタンをクリックすると直前で入力した商品が、コピーされます。",
      .refusals = [](const Record &line) -> QList<Case> {
        return {
            {!line.integer("SYOHIN_CODE"), "商品をテーブルから選択してください。", "SYOHIN_CODE"},
            {!line.integer("M_SURIXYOU"), "数量をテーブルから選択してください。"},
            {unitsExceedPrice(line.row()), "単位または、単価入力が、違います。", "M_TANKA"},
            {line.integer("HIYOU_F") < 3 && line.text("SERVISE_CODE").trimmed().isEmpty(),
                "サービス名が選択されていません。", "SYOHIN_CODE"},
        };
      },
  };
  return editLine(owner, form);
}
