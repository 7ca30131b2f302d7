// The dialogs for one line of a rental voucher.
#include "app/code_names.h"
#include "app/dm_data.h"
#include "app/working_dates.h"
#include "doors.h"
#include "platform/database/month.h"
#include "vouchers/lent_forms.h"
#include "vouchers/line_rules.h"

// One line of a rental voucher before the order: the product, its price and who pays.
SCREEN(Trensyoufrm) { return editLine(owner, lentLineEntry("レンタル商品入力")); }

// One line of a rental or demo voucher to look at, with its order, delivery and pickup.
SCREEN(TrensyouDENfrm) {
  const qint64 stage = dmdata.line.integer("MITUMORI_F");
  const LineForm form{
      .title = stage <= Stage::DemoOrdered ? "デモ商品内容確認"
               : stage >= Stage::Made      ? "レンタル商品内容確認"
                                           : "レンタル・デモ商品確認",
      .conditions = {"商品レンタル条件",
          {
              {"生活保護", "SEIKATUHOGO_F", 0, Look::Plain, publicAssistance()},
              {"レンタル期間", "RENTARU_KIKAN", 8},
              {"費用負担", "HIYOU_F", 0, Look::Plain, payers()},
              {"当月開始日", "RENTARU_KAISIDAY"},
          }},
      .own =
          [](LineDialog &d) {
            return d.column({orderOfLine(d), pickupPanel(d)});
          },
  };
  return showLine(owner, form);
}

static QList<LinePanel> confirmedFigures() {
  static const QHash<QString, QString> captions{
      {"KOKUHO_SEIKYU", "国保請求額"}, {"RIYOUSA_SEIKYU", "利用者請求額"}, {"M_SEIKYU", "請求合計額"}};
  QList<LinePanel> all = monthlyFigures();
  for (Field &f : all.last().boxes) f.caption = captions.value(f.name, f.caption);
  return all;
}

static QWidget *startWindow(LineDialog &d) {
  d.line.check("RENTARU_KAISIDAY", [open = Cycle::read().openMonth()](const Row &, const Value &day) {
    checkRentalStart(day.index() ? std::get<QDate>(day) : QDate(), open);
  });
  return nullptr;
}

// One line of an ordered rental is confirmed: above all the day it starts, from which it is charged.
SCREEN(Ttanhaxtutixyuufrm2) {
  const LineForm form{
      .title = "レンタル商品確認",
      .conditions = {"レンタル条件",
          {
              {"レンタル開始日", "RENTARU_KAISIDAY"},
              {"日割確認", "HIWARI_F", 6, Look::Plain, prorations},
              {"請求期間", "RENTARU_KIKAN", 8},
              {"費用区分", "HIYOU_F", 0, Look::Plain, payers()},
              {"生活保護", "SEIKATUHOGO_F", 0, Look::Plain, publicAssistance()},
          }},
      .figures = confirmedFigures(),
      .typed = {"RENTARU_KAISIDAY", "HIYOU_F", "M_TANKA", "M_GENKA", "STANI", "ZEIRITU"},
      .picks = {{"ZEIKUBUN", pickTaxClass}},
      .note =
          "※商品が発注済のため商品変更または数量の変更は、できません。"
          "変更する場合は商品を取り消して、再度発注してください。",
      .own = startWindow,
      .refusals = [](const Record &line) -> QList<Case> {
        const QDate start = line.day("RENTARU_KAISIDAY");
        return {
            needs(line, "SYOHIN_CODE", "商品をテーブルから選択してください。"),
            {!start.isValid(), "レンタル開始日を入力してください。", "RENTARU_KAISIDAY"},
            {start < Cycle::read().openMonth().first(),
                "レンタル開始日は、当月1日以降の日付けを入力してください。" + claimedApart,
                "RENTARU_KAISIDAY"},
            needs(line, "NOUHIN_DAY", "配送日を入力してください。"),
            needs(line, "NOHIN_TIME", "配送時間を入力してください。"),
            needs(line, "RENTARU_KIKAN", "レンタル利用期間を入力してください。"),
            needs(line, "HIYOU_F", "費用区分を必ず入力してください。"),
        };
      },
  };
  return editLine(owner, form);
}

// A line is added to a rental that is ordered already.
SCREEN(Ttanhaxtutixyuufrmsin) {
  if (Row &line = dmdata.line; line.day("RENTARU_KAISIDAY") < Cycle::read().openMonth().first())
    line.set("RENTARU_KAISIDAY", {});
  LineForm form = lentLineEntry("レンタル商品追加");
  form.conditions.boxes.prepend({"レンタル開始日", "RENTARU_KAISIDAY"});
  for (Field &f : form.conditions.boxes)
    if (f.name == "HIYOU_F") f.caption = "費用区分";
  form.typed << "RENTARU_KAISIDAY";
  form.repeats = false;
  form.note =
      "※日割の場合は、商品を選択後日割分の単位、単価、原価を計算し、変更してください。\n"
      "※同一商品を複数登録する場合は、複数行で入力してください。数量は1で固定になっています。\n"
      "※雑口座を利用して商品を登録する場合異なる商品は、必ず違う商コードで入力してください。";
  form.own = startWindow;
  form.refusals = [ofProduct = form.refusals](const Record &line) {
    return ofProduct(line) + QList{needs(line, "RENTARU_KAISIDAY", "レンタル開始日を入力してください。"),
                                 needs(line, "HIYOU_F", "費用区分を必ず入力してください。")};
  };
  return editLine(owner, form);
}
