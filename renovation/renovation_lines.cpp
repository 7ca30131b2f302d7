// The dialogs for one line of a renovation: it is entered, checked or added at the completion, or only shown.
#include "app/carried.h"
#include "app/goods.h"
#include "app/masters/doors.h"
#include "checks.h"
#include "codes.h"
#include "doors.h"
#include "platform/forms/listing.h"
#include "profit.h"
#include "vouchers/charge.h"
#include "vouchers/line_rules.h"
#include "vouchers/sold_line.h"

namespace {
Field unit() {
  return {"単位", "SU_NAME", 6, Look::Plain,
      texts({"㎡", "ｍ", "式", "ヶ所", "個", "枚", "基", "本", "台", "坪", "㎏", "t", "日", "人"})};
}

Field amount(const QString &caption, const QString &column) { return {caption, column, 10, Look::Amount}; }

QList<Field> worksProduct() {
  return {
      {"商コード", "SYOHIN_CODE", 10},
      {"項目", "KOUMOKU", 40},
      {"品名・内容", "HINMEI", 40},
      {"品番・詳細", "KATASIKI", 40},
      {"仕入・発注先", "SIIRESAKI_NAME", 40},
      {"メーカー", "MEKER", 40},
  };
}

QList<LinePanel> plannedFigures() {
  QList<LinePanel> figures = soldFigures();
  figures[0].boxes.insert(1, unit());
  figures[1].boxes.last().caption = "保険対象外額";
  return figures;
}

QList<LinePanel> settledFigures() {
  QList<LinePanel> figures = plannedFigures();
  figures[0].boxes[0].caption = "実使用数";
  figures[0].boxes.prepend(amount("予定数", "M_SUURIXYOU2"));
  figures[2].boxes = {amount("完了前仕入額", "SYOKI_GENKA"), amount("最終仕入額", "M_SIIREGAKU"),
      amount("完了前利益", "SYOKI_RIEKI"), amount("完了利益", "M_RIEKI"), amount("利益差額", "RIEKI_SAGAKU"),
      {"利益率 %", "RIEKI_RITU", 10}};
  return figures;
}

// Any text is taken; the arrow offers the usual ones.
QWidget *usually(LineDialog &d, const QString &caption, const QString &column, const QStringList &usual) {
  QLineEdit *typed = d.box(d.line, column, 16);
  if (d.onlyShows) return typed;
  QList<QList<Value>> rows;
  for (const QString &text : usual) rows << QList<Value>{text};
  const auto choose = [&d, column](Listing &l, const Row &chosen) {
    d.line.set(column, chosen[column]);
    l.accept();
  };
  const List offered{.title = caption + "選択",
      .made = [=] { return rowsOf({{column}}, rows); },
      .columns = {{caption, column, 20}},
      .open = choose};
  return d.withPicker(typed, [&d, offered] { list(&d, offered); });
}

QWidget *placeOfWork(LineDialog &d) {
  if (!d.line.integer("J_SYURUI_F")) d.line.set("J_SYURUI_F", {});  // 0 is no choice
  return d.Screen::panel("改修箇所",
      {
          {"住宅改修内容",
              d.choice(d.line, "J_SYURUI_F", choices("select CODE, NAIYOU from J_SYURUI_T order by 1")), 2},
          {"部屋名",
              usually(d, "部屋名", "HEYA_NAME",
                  {"玄関", "リビング", "台所", "寝室", "廊下", "トイレ", "浴室", "子供部屋", "1階", "2階"})},
          {"部分", usually(d, "部分", "BUBIN", {"階段", "床", "壁", "便器", "戸"})},
      },
      2);
}

LineForm lineEntry(const QString &title, const QString &uninsured, void (*pickProduct)(LineDialog &)) {
  return {
      .title = title,
      .decisions = [uninsured](LineDialog &d) { return coverTicks(d, "保険対象確認", uninsured); },
      .product = worksProduct(),
      .figures = plannedFigures(),
      .typed = {"M_SURIXYOU", "SU_NAME", "M_GENKA", "ZEIRITU", "HINMEI", "KATASIKI"},
      .picks = {{"SYOHIN_CODE", pickProduct}, {"ZEIKUBUN", pickAnyTaxClass}, {"SIIRESAKI_NAME", pickSupplier},
          {"MEKER", pickMaker}},
      .note = "※保険対象の場合、改修内容、部屋名、部分を必ず選択してください。\n",
      .own = placeOfWork,
      .charge = saleCharge(),
      .refusals = worksLineChecks,
  };
}

// A finished line is billed by what was ordered, and bought in by what was used.
void correctFinished(LineForm &line) {
  QList<Field> &price = line.figures[0].boxes;
  price[0].name = "M_SUURIXYOU2";
  price.append(amount("実使用数", "M_SURIXYOU"));
  line.typed.prepend("M_SUURIXYOU2");
  line.charge.reads << "M_SUURIXYOU2";
  line.own = [](LineDialog &d) {
    d.line.rule("M_SUURIXYOU2", [&l = d.line, cost = orderedCost(d.line.row())] {
      l.set("SYOKI_GENKA", cost * l.integer("M_SUURIXYOU2"));
    });
    return placeOfWork(d);
  };
  line.refusals = [](const Record &l) {
    const Case none{l.integer("M_SUURIXYOU2") < 1, chooseQuantity, "M_SUURIXYOU2"};
    return QList{none} + pricedLineChecks(l);
  };
}

// No order entry follows: the product itself says whether it is bought in.
void pickAtCost(LineDialog &d) {
  if (!d.show<TKOUMOKU_TFRM2>(&d)) return;
  d.fill([&] {
    takeSoldProduct(d.line, 0);
    d.line.set("M_TANKA", 0);
    d.line.set("H_F", dmdata.dmH_F);
  });
  d.focus("M_SURIXYOU");
}

QWidget *useAndCover(LineDialog &d) {
  const auto isUnused = [&d] { return d.line.text("SIYOU") == Use::Unused; };
  const auto otherCost = std::make_shared<Yen>(isUnused() ? orderedCost(d.line.row()) : 0);
  const auto decide = [=, &d](const QString &use) {
    return d.button(use, [=, &d] {
      const bool before = isUnused();
      d.line.set("SIYOU", use);
      if (isUnused() != before) d.line.set("M_GENKA", std::exchange(*otherCost, d.line.integer("M_GENKA")));
      d.focus("M_SURIXYOU");
    });
  };
  QWidget *used = decide(Use::Used), *unused = decide(Use::Unused), *decided = d.fixed(d.line, "SIYOU", 8);
  decided->setFocusProxy(used);
  QWidget *use = d.row({used, unused, decided, nullptr});
  return d.row({d.Screen::panel("使用確認", {{"", use}}, 1), coverTicks(d, "保険対象確認", "保険対象外")});
}

QList<Case> checkRefusals(const Record &line) {
  return {
      productMissing(line.row()),
      quantityMissing(line.row(), chooseQuantity),
      needs(line, "SIYOU", "使用もしくは、未使用を選択してください。"),
  };
}
}  // namespace

SCREEN(TJIXYUTAKU_SYOUHINFRM) {
  LineForm line = lineEntry("住宅改修内容登録", "保険対象外", pickSoldProduct);
  line.typed << "M_TANKA";
  line.note += "※値引の入力は、数量1で、単価をマイナスにして入力してください。";
  line.startsAt = undecidedCover();
  line.refusals = pricedLineChecks;
  if (dmdata.line.integer("M_SUURIXYOU2")) correctFinished(line);
  return editLine(owner, line);
}

SCREEN(TJIXYUTAKU_SYOHIN_T) {
  LineForm line = lineEntry("住宅改修完了時追加", "保険対象外", pickAtCost);
  line.note +=
      "※完了時の追加では単価、見積金額の変更となるため原価のみの追加となります。\n"
      "売上が、新たに発生する場合は、差額分の伝票を新規で発行するか、"
      "この伝票を破棄して新しい伝票を作成してください。";
  return editLine(owner, line);
}

SCREEN(TJIXYUTAKU_SYOUHINTZ) {
  const bool ofBlack = dmdata.line.has("MOTO_SUB_NO");
  const LineForm line{
      .title = "住宅改修完了",
      .decisions = useAndCover,
      .product = worksProduct(),
      .figures = settledFigures(),
      .typed = {"M_SURIXYOU", "SU_NAME", "M_GENKA"},
      .picks = {{"MEKER", pickMaker}},
      .note =
          "※使用、未使用を選択してください。"
          "また仕入額が変更した場合は、原価または、実使用数を訂正してください。\n"
          "単価を変更することは、できません。金額が、変わる場合は、" +
          QString(ofBlack ? "黒伝票と赤伝票を順に削除してから、元の伝票を訂正してください。"
                          : "伝票を取り消して新しい伝票を作成してください。"),
      .own = placeOfWork,
      .charge = {[](Record &used) { settleLine(used, 0); }, {"M_SURIXYOU", "M_GENKA", "HOKEN_TAI_F"}},
      .startsAt = dmdata.line.text("SIYOU").isEmpty() ? "SIYOU" : "M_SURIXYOU",
      .refusals = checkRefusals,
  };
  return editLine(owner, line);
}

SCREEN(TJIXYUTAKU_SYOUHINFRM2) {
  const LineForm line{
      .title = "住宅改修内容変更確認",
      .product = worksProduct() << Field{"TAISUコード", "TAISU_CODE", 20},
      .figures = plannedFigures(),
      .note =
          "※改修は、発注済のためここでは、改修内容の変更、数量変更はできません。"
          "変更する場合は、商品を削除してから新たに追加してください。",
      .own = placeOfWork,
  };
  return showLine(owner, line);
}

SCREEN(TJIXYUTAKU_SYOUHINDFRM) {
  const LineForm line{
      .title = "住宅改修内容確認",
      .product = worksProduct() << Field{"使用", "SIYOU", 8},
      .figures = settledFigures(),
      .own =
          [](LineDialog &d) {
            return d.column({placeOfWork(d), orderOfLine(d)});
          },
  };
  return showLine(owner, line);
}
