// The dialogs for one line of a sale.
#include "doors.h"
#include "sale.h"
#include "vouchers/line_rules.h"
#include "vouchers/sold_line.h"

// What the user pays is known only for the whole voucher: "お客様負担額 0" beside an insured line would
// mislead.
static QList<LinePanel> figures() {
  QList<LinePanel> all = soldFigures();
  for (LinePanel &p : all) p.boxes.removeIf([](const Field &f) { return f.name == "M_TAISYOUGAI"; });
  return all;
}

SCREEN(TYOUHIN_SYOUHINT) {
  const LineForm line{
      .title = "用品販売品入力",
      .decisions = [](LineDialog &d) { return coverTicks(d, "保険対象確認", "保険対象外"); },
      .product = soldProduct(),
      .figures = figures(),
      .typed = soldTyped,
      .picks = soldPicks(),
      .note =
          "※値引を入力する場合は、数量を1にして単価（値引額）をマイナスにして入力してください。\n"
          "保険対象金額は、上限9万円までです。",
      .charge = saleCharge(),
      .startsAt = undecidedCover(),
      .refusals = saleLineChecks,
  };
  return editLine(owner, line);
}

SCREEN(TYOUHIN_SYOUHINT2) {
  const LineForm line{
      .title = "用品販売商品確認（発注済）",
      .product = soldProduct(),
      .figures = figures(),
      .note =
          "※商品は、発注済のためここでは、商品の変更、数量変更はできません。"
          "変更する場合は、商品を削除してから新たに追加してください。",
  };
  return showLine(owner, line);
}

SCREEN(TYOUHIN_SYOUHIND) {
  return showLine(owner,
      {.title = "用品販売商品確認", .product = soldProduct(), .figures = figures(), .own = orderOfLine});
}
