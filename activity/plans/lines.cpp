#include "lines.h"

#include "activity/target.h"
#include "app/codes.h"
#include "app/masters/reading.h"
#include "app/numbers.h"
#include "app/open_record.h"
#include "customers/codes.h"
#include "customers/doors.h"
#include "platform/forms/menu.h"
#include "targets.h"

namespace {
const QList<Carried> goal{{"MIKOMI_GAKU", &dmdata.dmMIKOMI_GAKU}, {"MIKOMI_NAIYOU", &dmdata.dmMIKOMI_NAIYOU}};
const QList<Carried> offered =
    plannedTarget() + goal + QList<Carried>{{"TAISYOU_CODE", &dmdata.dmTAISXYOU_CODE}};
const QList<Carried> confirmed =
    offered + QList<Carried>{{"NO_ID", &dmdata.dmNYUDEN_NO}, {"KOUDOU_CODE", &dmdata.dmKOUDOU_CODE},
                  {"HOUMON_YODAY", &dmdata.dmTOUGETU_FIRSTDAY}, {"HOUMON_YO_SUU", &dmdata.dmM_SURIXYOU}};

QString periodOf(Month m) { return "期間　" + fromTo(m.first(), m.last()); }

void requireDayIn(Month month, const Record &line) {
  if (Month(line.day("HOUMON_YODAY")) != month)
    throw Refused("訪問予定日が、未入力もしくは、期間中ではありません", "HOUMON_YODAY");
}

bool pickPlanTarget(Screen &s, PlanSource source, bool (*userPicker)(QWidget *)) {
  const auto ofKind = [](Target::Code kind, bool chosen) {
    dmdata.dmTAISXYOU_CODE = kind;
    return chosen;
  };
  if (source == PlanSource::Prospect) return s.show<TMIKOMI_JIXTUSIKEIKAKU>(&s);
  clear(goal);
  if (source == PlanSource::Office) return ofKind(Target::Office, s.show<TSYSETU_JIXTUSI>(&s));
  if (source == PlanSource::CareManager) return ofKind(Target::CareManager, s.show<TKEA_JIXTUSIITIFRM>(&s));
  return ofKind(Target::User, userPicker(&s) && handPlannedTarget(Target::User, dmdata.dmHON_CODE));
}
}  // namespace

class TJIXTUSI_KEIKAKUNAIYOUFRM : public Screen {
public:
  TJIXTUSI_KEIKAKUNAIYOUFRM(QWidget *owner) : Screen(owner, "実 施 計 画 追 加 内 容 登 録") {
    line.start();
    take(line, 0, offered);
    if (!dmdata.dmMIKOMI_GAKU) line.set("MIKOMI_GAKU", {});
    line.set("HOUMON_YO_SUU", 1);
    line.set("HOUMON_YODAY", month.first().addDays(1));
    line.set("NO_ID", drawn(newPlanLine));
    card.start();
    arrange(column({
        row({note(month.text() + "計画書"), nullptr, note(periodOf(month))}),
        panel("対象先",
            {{"コード", fixed(line, "CODE", 8)}, {"氏名", fixed(line, "NAME", 34)},
                {"電話", fixed(line, "TEL", 14)}, {"住所", fixed(line, "ADDRESS", 60), 3}},
            3),
        cardPanel(),
        panel("行動内容を選択肢予定日を入力してください。",
            {{"行動内容", choice(line, "KOUDOU_CODE", actionNames(line.integer("TAISYOU_CODE")), 24)},
                {"予定日", box(line, "HOUMON_YODAY")},
                {"実施目標", box(line, "MIKOMI_GAKU", 11, Look::Amount)},
                {"見込内容・備考", memo(line, "MIKOMI_NAIYOU"), 3}},
            3),
        row({nullptr, button("閉じる", [this] { finish(); })}),
    }));
    focus("KOUDOU_CODE");
  }

private:
  const Month month{dmdata.dmFIRSTDAY};
  const qint64 prospect = dmdata.dmCRE_F == PlanTarget::Prospect ? dmdata.dmMNO_ID : 0;
  Record line{"JIXTUSIKEIKAKU_SUB"}, card{"HON_MASTER"}, sought{QList<Column>{{"FURIGANA"}}};
  std::optional<QString> matchedInsuredNo;

  QWidget *cardPanel() {
    QLineEdit *reading = readingBox(*this, sought, "FURIGANA", 20);
    onEnter(reading, [this] { find(); });
    return panel("利用者カード",
        {{"振り仮名",
             row({reading, button("振り仮名検索", [this] { find(); }),
                 button("利用者一致", [this] { match(); }), button("新規利用者", [this] { registerUser(); }),
                 nullptr}),
             3},
            {"コード", fixed(card, "HON_CODE", 8)}, {"被保険者番号", fixed(card, "HIHOKENNNO", 12)},
            {"ﾗﾝｸ", fixed(card, "RANKU", 4)}, {"氏名", fixed(card, "NAME", 24)},
            {"電話", fixed(card, "TEL", 14), 2}, {"住所", fixed(card, "ADDRESS", 60), 3},
            {"",
                note("※利用者カードがあるもしくは、新規で作成した場合は、振り仮検索で、利用者を呼び出して、"
                     "利用者一致ボタンをクリックしてください。"),
                3}},
        3);
  }

  void find() {
    handUserReading(sought.text("FURIGANA"));
    if (!show<THON_FURI_SEKIFRM>(this)) return;
    card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", dmdata.dmHON_CODE}});
  }

  void match() {
    refuseAny({{!card.has("HON_CODE"), "振り仮名検索されていません", "FURIGANA"},
        {line.integer("TAISYOU_CODE") != Target::User, "見込み対象が、利用者ではありません"}});
    handPlannedTarget(Target::User, card.integer("HON_CODE"));
    take(line, 0, plannedTarget());
    matchedInsuredNo = card.text("HIHOKENNNO");
  }

  void registerUser() {
    static_cast<OfficeBlock &>(dmdata) = {};
    dmdata.dmSYAIN.clear();
    dmdata.dmSYAINCODE = dmdata.dmHON_CODE = 0;
    if (show<Ttourokufrm>(this)) sought.set("FURIGANA", dmdata.dmFURIGANA);
  }

  void tieProspect(Transaction &t) {
    t.run(
        "update NIXTUPOU_MIKOMI set CODE = :CODE, HIHOKENNO = :INSURED, NAME = :NAME,"
        " MIKOMI_NAIYOU = :REMARKS, MIKOMI_GAKU = coalesce(nullif(cast(:AMOUNT as bigint), 0), MIKOMI_GAKU)"
        " where NO_ID = :PROSPECT",
        {{"CODE", line["CODE"]}, {"INSURED", *matchedInsuredNo}, {"NAME", line["NAME"]},
            {"AMOUNT", line["MIKOMI_GAKU"]}, {"REMARKS", line.text("MIKOMI_NAIYOU").trimmed()},
            {"PROSPECT", prospect}});
  }

  void finish() {
    refuseAny({needs(line, "KOUDOU_CODE", "行動が、選択されていません")});
    requireDayIn(month, line);
    if (matchedInsuredNo && prospect && !write([this](Transaction &t) { tieProspect(t); })) return;
    hand(line.row(), confirmed);
    accept();
  }
};
SCREEN(TJIXTUSI_KEIKAKUNAIYOUFRM) { return TJIXTUSI_KEIKAKUNAIYOUFRM(owner).exec() == QDialog::Accepted; }

int addPlanLine(Screen &s, Plan &plan, PlanSource source, bool (*userPicker)(QWidget *)) {
  dmdata.dmMNO_ID = 0;
  dmdata.dmCRE_F = PlanTarget::Card;
  dmdata.dmTANTOU_SYAINCODE = plan.staffCode;
  dmdata.dmKIKAN2_DAY2 = (plan.month - 1).first();
  if (!pickPlanTarget(s, source, userPicker ? userPicker : show<THONKENMAINFRM>)) return -1;
  plan.hand();
  if (!s.show<TJIXTUSI_KEIKAKUNAIYOUFRM>(&s)) return -1;
  const int row = plan.addLine(dmdata.dmNYUDEN_NO);
  take(plan.lines, row, confirmed);
  return row;
}

void removePlanLine(Screen &s, Plan &plan, int row) {
  if (row >= 0 && s.confirm("削除確認", "選択中の計画を削除します")) plan.lines.remove(row);
}

namespace {
struct LineLook {
  QString title = "計　画　内　容　確　認";
  QString number = "NO_ID";             // the column with the plan line's number
  QString goal = "見込額", notes = {};  // captions; without the second no result is shown
  bool typed = false, inPeriod = false, card = true;
};

class LineDialog : public Screen {
public:
  LineDialog(QWidget *owner, const LineLook &look) : Screen(owner, look.title) {
    line.take({{dmdata.line}, dmdata.line.columns});
    onlyShows = !look.typed;
    const Month month(line.day("FIRSTDAY"));
    const auto finish = [=, this] {
      if (look.inPeriod) requireDayIn(month, line);
      dmdata.line = line.row();
      accept();
    };
    QList<QWidget *> all{note(look.inPeriod ? periodOf(month) : QString()), planned(look)}, buttons;
    if (look.card)
      buttons << aside("カード確認",
          [this] { openRecord(this, cardLink(line.integer("TAISYOU_CODE"), line.integer("CODE"))); });
    if (!look.notes.isEmpty()) {
      all << result(look);
      buttons << aside("日報確認", [=, this] { openReports(line.integer(look.number)); });
    }
    buttons << nullptr << (look.typed ? button("閉じる", finish) : closeButton());
    arrange(column(all << row(buttons)));
  }

private:
  Record line{"JIXTUSIKEIKAKU_SUB"};

  QWidget *planned(const LineLook &look) {
    return panel("実施計画",
        {{"コード", fixed(line, "CODE", 8)}, {"ﾗﾝｸ", fixed(line, "RANKU", 4)},
            {"最終訪問日", fixed(line, "SAISIN_HOUMON_DAY")}, {"氏名", fixed(line, "NAME", 60), 3},
            {"住所", fixed(line, "ADDRESS", 60), 3},
            {"行動", choice(line, "KOUDOU_CODE", actionNames(line.integer("TAISYOU_CODE")), 24)},
            {"訪問予定日", box(line, "HOUMON_YODAY")},
            {look.goal, box(line, "MIKOMI_GAKU", 11, Look::Amount)},
            {"見込内容・備考", memo(line, "MIKOMI_NAIYOU"), 3}},
        3);
  }

  QWidget *result(const LineLook &look) {
    return panel("日報内容",
        {{"訪問日", fixed(line, "HOUMON_DAY")}, {"行動結果", choice(line, "KEXTUKA_CODE", resultNames(), 12)},
            {"成約額", box(line, "SEIYAKU_GAKU", 11, Look::Amount)},
            {look.notes, memo(line, "NIXTUPOU_NAIYOU"), 3}},
        3);
  }

  void openReports(qint64 number) {
    needRows({"NIXTUPOU_MASTER where J_NO = :LINE", {{"LINE", number}}}, "日報は、ありません");
    dmdata.dmJ_NO = number;
    show<TJIXTUSI_NIXTUPOU>(this);
  }
};

bool lineDialog(QWidget *owner, const LineLook &look) {
  return LineDialog(owner, look).exec() == QDialog::Accepted;
}
const QString changing = "計　画　内　容　変　更", checking = "実 施 計 画 内 容 確 認";
}  // namespace

SCREEN(TJIXTUSI_NAIYOUSINFRM) {
  return lineDialog(owner, {.title = changing, .goal = "実施目標", .typed = true, .inPeriod = true});
}
SCREEN(TJIXTUSI_NAIYOUHEN) { return lineDialog(owner, {.title = changing, .typed = true}); }
SCREEN(TJIXTUSI_NAIYOUHENTOUFRM) {
  return lineDialog(owner, {.title = changing, .goal = "実施目標", .notes = "備考", .typed = true});
}
SCREEN(TJIXTUSI_NAIYOUDENFRM) { return lineDialog(owner, {.typed = true}); }
SCREEN(TJIXTUSI_NAIYSINDENFRM22) { return lineDialog(owner, {.notes = "日報内容"}); }
SCREEN(TJIXTUSI_NAIYSINDENFRM) { return lineDialog(owner, {.notes = "日報内容"}); }
SCREEN(TJIXTUSI_NAIYOUNIDENFRM) {
  return lineDialog(owner, {.title = checking, .notes = "備考", .card = false});
}
SCREEN(TJIXTUSI_NAIYOUNIDEN_hozonFRM) {
  return lineDialog(owner, {.title = checking, .number = "J_NO", .notes = "備考", .card = false});
}

void openPlanLine(QWidget *owner, RowSet &lines, int row, bool (*dialog)(QWidget *)) {
  dmdata.line = lines[row];
  if (!dialog(owner)) return;
  for (const char *typed : {"KOUDOU_CODE", "HOUMON_YODAY", "MIKOMI_GAKU", "MIKOMI_NAIYOU", "KEXTUKA_CODE",
           "SEIYAKU_GAKU", "NIXTUPOU_NAIYOU"})
    lines.set(row, typed, dmdata.line[typed]);
}

QList<Field> plannedColumns(const QString &goal) {
  return {oneOf({"対象先", "TAISYOU_CODE", 8}, targetKinds()), {"ﾗﾝｸ", "RANKU", 3}, {"コード", "CODE", 6},
      {"氏名", "NAME", 20}, {"住所", "ADDRESS", 20}, {"最新訪問日", "SAISIN_HOUMON_DAY", 11},
      oneOf({"行動", "KOUDOU_CODE", 18}, actionNames()), {"訪問予定日", "HOUMON_YODAY", 11},
      {"見込内容・備考", "MIKOMI_NAIYOU", 22}, {goal, "MIKOMI_GAKU", 9, Look::Total},
      {"不備確認", "FUBI", 8}};
}

QList<Field> workedColumns() {
  return {oneOf({"対象", "TAISYOU_CODE", 8}, targetKinds()), {"ﾗﾝｸ", "RANKU", 3}, {"氏名", "NAME", 20},
      {"訪問予定日", "HOUMON_YODAY", 11}, {"見込み", "MIKOMI_NAIYOU", 20},
      oneOf({"行動", "KOUDOU_CODE", 18}, actionNames()), {"訪問日", "HOUMON_DAY", 10},
      oneOf({"結果", "KEXTUKA_CODE", 6}, resultNames()), {"結果内容", "NIXTUPOU_NAIYOU", 20},
      {"実施目標", "MIKOMI_GAKU", 9, Look::Total}, {"成約額", "SEIYAKU_GAKU", 9, Look::Total}};
}

void openPlanReport(Screen &s, qint64 staffCode, Month month, PlanStage::Code stage) {
  const Plan plan(staffCode, month);
  const bool mid = stage == PlanStage::MidMonth;
  const auto approved = [&](PlanStage::Code of) { return plan.state(of) == PlanState::Approved; };
  refuseAny({
      {!plan.exists(), "計画は、ありません"},
      {mid && !approved(PlanStage::MonthStart), "月初計画は、承認されません。"},
      {!mid && !approved(PlanStage::MidMonth), "月中報告が、承認されていません"},
  });
  plan.hand();
  if (mid && approved(stage))
    s.show<TJIXTUSI_GEXTUTIXYUdenFRM>(&s);
  else if (mid)
    s.show<TJIXTUSI_GEXTUTIXYUFRM>(&s);
  else if (approved(stage))
    s.show<TJIXTUSI_GEXTUMATU_DENFRM>(&s);
  else
    s.show<TJIXTUSI_GEXTUMATU_FRM>(&s);
}
