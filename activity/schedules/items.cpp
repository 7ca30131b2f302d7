// One schedule item in a dialog. It writes nothing: its opener takes the item and stores it.
#include "items.h"

#include "activity/codes.h"
#include "activity/doors.h"
#include "activity/target.h"
#include "app/business_names.h"
#include "app/carried.h"
#include "app/codes.h"
#include "app/days.h"
#include "app/masters/chosen.h"
#include "customers/codes.h"
#include "customers/doors.h"

namespace {
const TargetColumns target{"TAISXYOU_CODE", "CODE", "NAME", "HIHOKENNNO"};
const QList<Carried> whom = carriedTarget(target);
const QList<Carried> what{{"YOTEI_DAY", &dmdata.dmSENTAKU_DAY1},
    {"YOTEI_COUDOU_CODE", &dmdata.dmYOTEI_COUDOU_CODE}, {"YOTEI", &dmdata.dmYOTEI},
    {"BUNRUI_F", &dmdata.dmBUNRUI_F}, {"YOTEI_NAIYOU", &dmdata.dmYOTEI_NAIYOU}};
const QList<Carried> who{{"SYAIN_CODE", &dmdata.dmSYAINCODE}, {"SYAIN", &dmdata.dmSYAIN}};

enum class Use { New, Change, Card };

class ItemDialog : public Screen {
public:
  ItemDialog(QWidget *owner, Use use)
      : Screen(owner, use == Use::Change ? "予 定 内 容 変 更" : "予 定 新 規 登 録") {
    item.start();
    item.set("NYURIXYOKU_DAY", Clock::today());
    take(item, 0, who);
    if (use != Use::New) take(item, 0, whom);
    if (use == Use::Change) take(item, 0, what + QList<Carried>{{"NO_ID", &dmdata.dmDEN_NO}});
    if (use == Use::New)
      item.check("YOTEI_NAIYOU", [](const Row &, const Value &text) {
        if (display(text).size() > 125) throw Refused("125文字以内で入力してください", "YOTEI_NAIYOU");
      });
    if (use == Use::Card) onlyShown = {target.kind, target.name};
    limitDay(item, plannedDay("YOTEI_DAY"));
    addTargetRules(item, target);
    item.rule(target.kind, [this] { kindChanged(); });

    QWidget *staff =
        use == Use::Card ? staffBox(*this, item, "SYAIN", "SYAIN_CODE") : fixed(item, "SYAIN", 16);
    const auto pick = [this] {
      pickTarget(
          *this, item, target, {::show<Thonzenkenfrm>, ::show<Tsysetuitifrm>, "テーブルが、ありません"});
    };
    QWidget *kind = choice(item, target.kind, targetKinds(), 12);
    QWidget *name = targetBox(*this, item, target, 50, pick);
    arrange(column({
        panel("", {{"日付", fixed(item, "NYURIXYOKU_DAY")}, {"担当", staff}}),
        panel("予定先",
            {{"予定先選択", kind}, {"コード", fixed(item, "CODE", 8)},
                {"被保険者番号", fixed(item, "HIHOKENNNO", 12)}, {"予定先", name, 3}},
            3),
        panel("予定内容",
            {{"予定日", box(item, "YOTEI_DAY")},
                {"予定内容", picked(
                                 item, "YOTEI", [this] { pickAction(); }, 28)},
                {use == Use::New ? "予定詳細(125文字）" : "予定詳細", memo(item, "YOTEI_NAIYOU", 4), 2}}),
        row({nullptr, button("閉じる", [=, this] { finish(use); })}),
    }));
    focus(use == Use::New ? target.kind : "YOTEI_DAY");
  }

private:
  Record item{"NIXTUPOU_YOTEI"};

  void kindChanged() {
    for (const char *action : {"YOTEI_COUDOU_CODE", "YOTEI", "BUNRUI_F"})
      item.set(action, {});  // it was the old kind's
    static const Choices nobody{
        {Target::InHouse, "社内"}, {Target::Supplier, "仕入先"}, {Target::Other, "その他"}};
    item.set("NAME", nobody.text(item[target.kind]));
  }

  void pickAction() {
    refuseAny({needs(item, target.kind, "対象が、選択されていません.")});
    dmdata.dmTAISXYOU_CODE = item.integer(target.kind);
    if (!show<TKOUDOU_T_FRM>(this)) return;
    take(item, 0,
        {{"YOTEI_COUDOU_CODE", &dmdata.dmKOUDOU_CODE}, {"YOTEI", &dmdata.dmKOUDOU},
            {"BUNRUI_F", &dmdata.dmBUNRUI_F}});
  }

  void finish(Use use) {
    refuseAny({
        needs(item, target.kind, "対象先が、選択されていません。"),
        needs(item, "NAME", "対象先が、入力されていません。"),
        needs(item, "YOTEI_COUDOU_CODE", "予定内容が、入力されていません。").at("YOTEI"),
        {item.day("YOTEI_DAY") < Clock::today(), "予定日が、未入力または、本日以前の日付けです。",
            "YOTEI_DAY"},
    });
    hand(item.row(), whom + what + who);
    if (use == Use::Change) dmdata.dmDEN_NO = item.integer("NO_ID");
    accept();
  }
};
}  // namespace

Kept scheduleItem() { return kept(kept(whom), kept(what)); }

SCREEN(TYOTEI_SINKI_FRM) { return ItemDialog(owner, Use::New).exec() == QDialog::Accepted; }
SCREEN(TYOTEI_HENKOU_FRM) { return ItemDialog(owner, Use::Change).exec() == QDialog::Accepted; }
SCREEN(TYOTEI_TOUROKUCARDfrm) { return ItemDialog(owner, Use::Card).exec() == QDialog::Accepted; }

bool changeScheduleItem(QWidget *owner, const Row &item) {
  hand(item, whom + what + who);
  dmdata.dmDEN_NO = item.integer("NO_ID");
  return show<TYOTEI_HENKOU_FRM>(owner);
}

void takeScheduleItem(RowSet &rows, int row, qint64 staffCode, const QString &staff) {
  const Row before = rows[row];
  take(rows, row, whom + what);
  rows.set(row, "SYAIN_CODE", staffCode);
  rows.set(row, "SYAIN", staff);
  rows.set(row, "NYURIXYOKU_DAY", Clock::today());
  // An inspection that is only put off stays one.
  for (const char *of : {"TAISXYOU_CODE", "CODE", "YOTEI_COUDOU_CODE"})
    if (rows[row][of] != before[of]) rows.set(row, "TENKEN_F", InspectionTie::None);
}

int addScheduleItem(RowSet &rows, qint64 staffCode, const QString &staff) {
  const int row = rows.add();
  takeScheduleItem(rows, row, staffCode, staff);
  rows.set(row, "J_F", Planned::Ordinary);
  rows.set(row, "N_F", ScheduleItem::Standing);
  return row;
}

QString whatIsNotCalledOff(const Row &item) {
  const bool drives = item.integer("RENDAN_F") && item.integer("BUNRUI_F") < ScheduleKind::Inspection;
  return drives ? "\n配送・引上・工事は、中止されません。中止する場合は、伝票で取り消してください。" : "";
}

void computeScheduleColumns(RowSet &rows) {
  rows.compute("details", Kind::Text, [](const Row &r) -> Value {
    QStringList all;
    if (r.has("PAYER")) all << "支払先 " + r.text("PAYER");
    if (r.has("OWED"))
      all << "訂正前の入金を差し引いて、" + display(qMax<Yen>(0, r.integer("OWED")), Look::Amount) + "円";
    if (r.has("YOTEI_NAIYOU")) all << r.text("YOTEI_NAIYOU");
    return all.join("　");
  });
  rows.compute("voucher", Kind::Integer,
      [](const Row &r) -> Value { return r.integer("DEN_NO") ? r["DEN_NO"] : Value(); });
  rows.compute("subject", Kind::Text, [kinds = businessNames()](const Row &r) -> Value {
    return r.integer("J_F") == Planned::ByActionPlan ? "実施計画" : kinds.text(r["KENMEI_F"]);
  });
}
