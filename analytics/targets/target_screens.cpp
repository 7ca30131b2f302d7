// Entering and changing the targets of a month.
#include "analytics/board.h"
#include "platform/print/paper.h"
#include "targets.h"

using namespace analytics;

namespace {
class TargetEditor : public Screen {
public:
  explicit TargetEditor(QWidget *owner)
      : Screen(owner, "新規担当者売上目標設定"), targets(Month(int(dmdata.dmNEN), int(dmdata.dmTUKI))) {
    targets.fields = roomy({
        oneOf({"担当", "SYAIN_CODE", 14}, choices("select SYAINCODE, SYAIN from SYAIN order by SYAINCODE2")),
        sumOf("レンタル売上目標", "RENTARU_URIAGE"),
        sumOf("レンタル利益目標", "RENTARU_RIEKI"),
        sumOf("用品売上目標", "YOUHIN_URIAGE"),
        sumOf("用品利益目標", "YOUHIN_RIEKI"),
        sumOf("住改売上目標", "KOUJI_URIAGE"),
        sumOf("住宅改修利益", "KOUJI_RIEKI"),
        readOnly(sumOf("合計売上", "GOUKEI_URIAGE")),
        readOnly(sumOf("合計利益", "GOUKEI _RIEKI")),
        countOf("利用者カード", "RIYOU_CARD"),
        countOf("事業者カ", "JIGIXYOU_CARD"),
        countOf("ケアマネカ", "KEA_CARD"),
    });
    QWidget *sums = evenly(
        *this, {summed("合計売上目標", "レンタル 用品販売 住宅改修 合計", &TargetEditor::amounts),
                   summed("カード目標", "利用者カード 事業者カード ケアマネカード", &TargetEditor::cards)});
    Grid *grid = table(targets, Typing::Yes);
    const auto remove = [=, this] {
      if (grid->row() >= 0) targets.remove(grid->row());
    };
    arrange(column({note("設定年月　" + targets.month.text()), sums, grid,
        row({button("追加", [=, this] { grid->go(targets.add(), "SYAIN_CODE"); }), button("削除", remove),
            nullptr, button("閉じる", [this] { finish(); })})}));
    resize(grid->windowSize({0, 520}));
  }

private:
  Targets targets;

  Shown total(const QString &column) const { return targets.total(column).rounded(); }
  QList<BoardLine> amounts() const {
    return {{"売上", {total("RENTARU_URIAGE"), total("YOUHIN_URIAGE"), total("KOUJI_URIAGE"),
                         total("GOUKEI_URIAGE")}},
        {"利益",
            {total("RENTARU_RIEKI"), total("YOUHIN_RIEKI"), total("KOUJI_RIEKI"), total("GOUKEI _RIEKI")}}};
  }
  QList<BoardLine> cards() const {
    return {{{}, {total("RIYOU_CARD"), total("JIGIXYOU_CARD"), total("KEA_CARD")}}};
  }

  QWidget *summed(
      const QString &title, const QString &heads, QList<BoardLine> (TargetEditor::*lines)() const) {
    auto *board = new Board(this);
    follow(targets, board, [=, this] { board->show({heads, (this->*lines)()}); });
    return card(*this, title, {board});
  }

  void finish() {
    targets.prepare();
    if (!write([this](Transaction &t) { targets.store(t); })) return;
    const auto leave = qScopeGuard([this] { accept(); });  // it is stored, whatever becomes of the print
    const QList<Field> sales = without(targets.fields, {"RIYOU_CARD", "JIGIXYOU_CARD", "KEA_CARD"});
    preview(this, Paper{.title = "担　当　別　目　標　設　定　",
                      .period = targets.month.text(),
                      .rows = targets,
                      .mark = {},
                      .paper = A4,
                      .columns = recaptioned(
                          sales, {{"RENTARU_URIAGE", "レンタル売上"}, {"RENTARU_RIEKI", "レンタル利益"},
                                     {"YOUHIN_URIAGE", "用品販売売上"}, {"YOUHIN_RIEKI", "用品販売利益"},
                                     {"KOUJI_URIAGE", "住宅改修売上"}, {"KOUJI_RIEKI", "住宅改修利益"},
                                     {"GOUKEI_URIAGE", "売上合計"}, {"GOUKEI _RIEKI", "利益合計"}})});
  }
};
}  // namespace

SCREEN(Tmokuhixyou_syain_frm) { return TargetEditor(owner).exec() == QDialog::Accepted; }
SCREEN(Tmokuhixyou_syain_HENFRM) { return TargetEditor(owner).exec() == QDialog::Accepted; }

SCREEN(TURIAGE_MOKU_MENTEFRM) {
  const MonthBoxes month(Month::current(), [](Month m) {
    dmdata.dmNEN = m.year;
    dmdata.dmTUKI = m.month;
  });
  const QString stored = "MOKUHIXYOU_SYAIN where FIRSTDAY = :FIRST";
  const Command enter = [=](Screen &s) {
    if (connection->integer("select count(*) from " + stored, month.give()))
      throw Refused("該当月は、登録済みです。目標変更で処理してください");
    s.show<Tmokuhixyou_syain_frm>(&s);
  };
  const Command change =
      ifAny({month}, {stored}, "該当月は、目標が、登録されていません。新規目標設定で登録してください",
          opens<Tmokuhixyou_syain_HENFRM>);
  const MenuGroup group{
      "売上・カード目標設定", {{"設定年月", month, {{"新規目標設定", enter}, {"目標変更", change}}}}};
  return menu(owner, {.title = group.title, .pages = {{{}, {group}}}});
}
