// The dialog of one action: new, changed or only shown.
// It writes nothing; the report's screen takes the line.
#include "line.h"

#include "activity/doors.h"
#include "activity/links.h"
#include "activity/prospects/prospect.h"
#include "activity/target.h"
#include "app/business_names.h"
#include "app/codes.h"
#include "app/days.h"
#include "customers/codes.h"
#include "customers/doors.h"
#include "platform/forms/menu.h"
#include "rental/delivery/doors.h"
#include "report.h"

namespace {
const TargetColumns target{"TAISXYOU_CODE", "CODE", "NAME", "HIHOKENNO"};
const QStringList voucher{"DEN_NO", "KENMEI_F", "RENDAN_F"}, item{"YOTEI_NOID", "J_F", "J_NO"},
    action{"KOUDOU_CODE", "KOUDOU"}, outcome{"KEXTUKA_T", "KOUDOU_NAIYOU", "SEIYAKU_GAKU"},
    prospect{"MIKOMI_T", "MIKOMI_KOUMOKU_CODE", "MIKOMI_GAKU", "MIKOMI_NEN", "MIKOMI_TUKI", "MIKOMI_KIGEN",
        "MIKOMI_NAIYOU"},
    nextAction{"YOTEI_COUDOU_CODE", "YOTEI", "YOTEI_DAY", "YOTEI__NAIYOU", "YOTEI_BUNRUI_F"};
const QStringList everything =
    QStringList{"NYURIXYOKU_DAY", "KAISI_TIME", "SYURIXYOU_TAIMU", target.kind, "CODE", "NAME", "HIHOKENNO"} +
    voucher + item + action + outcome + prospect + nextAction;

enum class Use { New, Change, View };

// What the line reports was due, and now stands on a later day.
const QString movedVisit = R"(
    select first 1 NO_ID, YOTEI_DAY from NIXTUPOU_YOTEI
    where TAISXYOU_CODE = :KIND and CODE = :USER and YOTEI_COUDOU_CODE = :ACTION and RENDAN_F > 0
      and NO_ID is distinct from :OWN and TENKEN_F is distinct from :TIED and J_F is distinct from :BY_PLAN
    order by YOTEI_DAY, NO_ID)";

class ActionDialog : public Screen {
public:
  ActionDialog(QWidget *owner, Use use)
      : Screen(owner, use == Use::View ? "日　報　内　容　確　認" : "日　報　内　容"), use(use) {
    line.start();
    line.set("SYAINCODE", dmdata.dmTANTOU_SYAINCODE);
    if (use == Use::New)
      line.set("NYURIXYOKU_DAY", dmdata.dmNYURIXYOKU_DAY);
    else
      takeReportLine(line, 0);
    for (const char *chosen : {"MIKOMI_T", "J_F"})
      if (!line.integer(chosen)) line.set(chosen, {});
    onlyShows = use == Use::View;
    opened = line.row();
    addRules();
    QList<QWidget *> buttons{aside(onlyShows ? "行動先情報" : "対象カード", [this] { openCard(); }), nullptr};
    arrange(column({
        row({timePanel(), sourcePanel()}),
        targetPanel(),
        actionPanel(),
        row({prospectPanel(), nextPanel()}),
        row(buttons << (onlyShows ? closeButton() : button("閉じる", [this] { finish(); }))),
    }));
    focus("KAISI_TIME");
  }

private:
  const Use use;
  Record line{"NIXTUPOU_MASTER"};
  Row opened;
  const Value planned = use == Use::Change ? dmdata.line["JIKAI_NOID"] : Value();  // its own next visit

  void empty(const QStringList &columns) {
    for (const QString &column : columns) line.set(column, {});
  }

  void addRules() {
    line.check("SYURIXYOU_TAIMU", [](const Row &r, const Value &end) {
      refuseAny({needs(r, "KAISI_TIME", "先に開始時間を入力してください", end.index())});
    });
    limitDay(line, plannedDay("YOTEI_DAY")
                       .notBefore(line.day("NYURIXYOKU_DAY"), "予定日が、日報の日付より前になっています。"));
    addTargetRules(line, target, voucher + item);
    line.rule(target.kind, [this] {
      empty(voucher + item + action);
      if (!hasCards(line.integer(target.kind))) line.set("NAME", targetKinds().text(line[target.kind]));
    });
    if (use == Use::New)
      line.check("MIKOMI_GAKU", [](const Row &r, const Value &amount) {
        refuseAny({needs(r, "MIKOMI_T", "見込件名を入力してください", amount.index() && amount != Value(0))});
      });
  }

  // Only where the line is typed; Enter passes them by.
  QWidget *tools(QList<QWidget *> before, const QList<std::pair<QString, std::function<void()>>> &buttons) {
    if (!onlyShows)
      for (const auto &[caption, run] : buttons) before << aside(caption, run);
    return row(before << nullptr);
  }

  QWidget *timePanel() {
    return panel("行動時間",
        {{"日付", fixed(line, "NYURIXYOKU_DAY")}, {"開始時間", box(line, "KAISI_TIME")},
            {"終了時間", box(line, "SYURIXYOU_TAIMU")}},
        1);
  }

  QWidget *sourcePanel() {
    const QDate day = line.day("NYURIXYOKU_DAY"), today = Clock::today();
    QList<Entry> entries;
    if (!onlyShows)
      entries << Entry{"",
          tools(
              {}, {{"本日スケジュール", [=, this] { takeFromPeriod(day, day); }},
                      {"全スケジュール",
                          [=, this] { takeFromPeriod(today.addMonths(-1).addDays(20), today.addMonths(1)); }},
                      {"実施計画", [this] { takeFromPlan(); }}}),
          3};
    entries << Entry{"実施計画",
                   row({fixed(line, "J_F", 8, Look::Plain, {{Planned::ByActionPlan, "実施計画"}}),
                       aside("実施確認", [this] { openPlanLine(); })})}
            << Entry{"件名", fixed(line, "KENMEI_F", 8, Look::Plain, businessNames())}
            << Entry{"伝票番号", tools({fixed(line, "DEN_NO", 8)}, {{"伝票確認", [this] { openVoucher(); }}})}
            << Entry{"", note("※実施計画について活動は、必ず実施計画から選択して入力してください。"), 3};
    return panel("スケジュール・計画選択", entries, 3);
  }

  QWidget *targetPanel() {
    QWidget *kind = choice(line, target.kind, targetKinds(), 10);
    QWidget *name = targetBox(*this, line, target, 40, [this] { pick(); });
    return panel(
        "対象先", {{"対象･訪問先", kind},
                      {"氏名", tools({name}, {{"新", [this] { registerTarget(); }},
                                                 {"スケジュール", [this] { takeFromTarget(); }}})},
                      {"コード", fixed(line, "CODE", 8)}, {"被保険者番号", fixed(line, "HIHOKENNO", 12)}});
  }

  QWidget *actionPanel() {
    QList<Entry> entries{
        {"行動", picked(
                     line, "KOUDOU",
                     [this] {
                       pickAction({{"KOUDOU_CODE", &dmdata.dmKOUDOU_CODE}, {"KOUDOU", &dmdata.dmKOUDOU}});
                     },
                     26)},
        {"結果", choice(line, "KEXTUKA_T", resultNames(), 10)},
        {"成約額", box(line, "SEIYAKU_GAKU", 11, Look::Amount)}};
    QWidget *notes = memo(line, "KOUDOU_NAIYOU", 2);
    notes->setAccessibleName("備考");
    QWidget *forInspections =
        tools({}, {{"点検例文", [this] { pickSentence(); }}, {"モニタリング作成", [this] { monitor(); }}});
    QSizePolicy keepsRoom = forInspections->sizePolicy();
    keepsRoom.setRetainSizeWhenHidden(true);
    forInspections->setSizePolicy(keepsRoom);
    entries << Entry{"",
                   row({note("備考（レンタル点検の場合は点検内容を入力してください。）125文字"), nullptr,
                       forInspections}),
                   3}
            << Entry{"", notes, 3};
    if (!onlyShows)
      entries << Entry{"",
          note("※行動内容が、レンタル点検の場合は、報告内容を必ず入力してください。備考に入力してください。"),
          3};
    follow(line, forInspections,
        [=, this] { forInspections->setVisible(isInspection(line.integer("KOUDOU_CODE"))); });
    return panel("行動内容", entries, 3);
  }

  QWidget *prospectPanel() {
    Choices subjects = businessNames();
    subjects.prepend({Value(), ""});
    return panel("見込情報", {{"見込み件名", choice(line, "MIKOMI_T", subjects, 10)},
                                 {"見込項目", choice(line, "MIKOMI_KOUMOKU_CODE", prospectItems(), 22)},
                                 {"見込金額", row({box(line, "MIKOMI_GAKU", 11, Look::Amount), note("円")})},
                                 {"見込期限", tools({dueMonthBoxes(*this, line, Clock::today().year(), "月")},
                                                  {{"見込取消", [this] { empty(prospect); }}})},
                                 {"見込詳細125文字", memo(line, "MIKOMI_NAIYOU", 2), 2}});
  }

  QWidget *nextPanel() {
    const auto pick = [this] {
      pickAction({{"YOTEI_COUDOU_CODE", &dmdata.dmKOUDOU_CODE}, {"YOTEI", &dmdata.dmKOUDOU},
          {"YOTEI_BUNRUI_F", &dmdata.dmBUNRUI_F}});
    };
    QLineEdit *next =
        box(line, "YOTEI", 26);  // most lines have none: Enter goes on without opening the picker
    next->setReadOnly(true);
    return panel("次回予定",
        {{"次回予定行動", onlyShows ? next : withPicker(next, pick)},
            {"予定日", tools({box(line, "YOTEI_DAY")}, {{"予定取消", [this] { empty(nextAction); }}})},
            {"予定内容125文字", memo(line, "YOTEI__NAIYOU", 2)}},
        1);
  }

  // What the line was taken from was the former target's.
  void setTarget(const Concerned &c) {
    if (c.kind != line.integer(target.kind)) line.set(target.kind, c.kind);
    if (c.code != line.integer("CODE")) empty(voucher + item);
    line.set("NAME", c.name);
    line.set("CODE", c.code);
    line.set("HIHOKENNO", c.insuredNo);
  }

  void pick() {
    needTargetKind(line, target);
    const TargetPickers pickers{::show<THONKENMAINFRM>, ::show<TJIGIXYOUKENFRM>,
        "利用者、事業者、ケアマネ以外は参照テーブルが、ありません"};
    if (const auto chosen = chooseTarget(*this, line.integer(target.kind), pickers)) setTarget(*chosen);
  }

  void registerTarget() {
    needTargetKind(line, target);
    const qint64 kind = line.integer(target.kind);
    if (!hasCards(kind)) throw Refused("テーブルが、ありません");
    static_cast<OfficeBlock &>(dmdata) = {};
    handStaff(line.integer("SYAINCODE"));
    if (kind == Target::User && show<Ttourokufrm>(this))
      setTarget({kind, dmdata.dmHON_CODE, dmdata.dmHON_NAME, dmdata.dmHIHOKENNNO});
    if (kind == Target::Office && show<Tsysetusinkifrm>(this))
      setTarget({kind, dmdata.dmSYSETU_CODE, dmdata.dmSYSSETU_NME});
    if (kind == Target::CareManager && show<Tkeasinkifrm>(this))
      setTarget({kind, dmdata.dmKEAMANECODE, dmdata.dmKEAMANENAME});
  }

  void pickAction(const QList<Carried> &into) {
    refuseAny({needs(line, target.kind, "対象が、選択されていません.")});
    dmdata.dmTAISXYOU_CODE = line.integer(target.kind);
    if (show<TKOUDOU_T_FRM>(this)) take(line, 0, into);
  }

  void pickSentence() {
    if (show<Ttenken_reibun_FRM>(this)) line.set("KOUDOU_NAIYOU", dmdata.dmKOUDOU_NAIYOU);
  }

  void takeItem(bool (*picker)(QWidget *)) {
    dmdata.dmTANTOU_SYAINCODE = dmdata.dmSYAINCODE = line.integer("SYAINCODE");
    if (!picker(this)) return;
    setTarget({dmdata.dmTAISXYOU_CODE, dmdata.dmHON_CODE, dmdata.dmHON_NAME, dmdata.dmHIHOKENNNO});
    take(line, 0,
        {{"KOUDOU_CODE", &dmdata.dmYOTEI_COUDOU_CODE}, {"KOUDOU", &dmdata.dmYOTEI},
            {"KOUDOU_NAIYOU", &dmdata.dmYOTEI_NAIYOU}, {"YOTEI_NOID", &dmdata.dmYOTEI_NOID},
            {"J_F", &dmdata.dmJ_F}, {"J_NO", &dmdata.dmJ_NO}});
    if (dmdata.dmJ_F == Planned::ByActionPlan) return;
    line.set("J_F", Planned::No);
    take(line, 0,
        {{"DEN_NO", &dmdata.dmDEN_NO}, {"KENMEI_F", &dmdata.dmKENMEI_F}, {"RENDAN_F", &dmdata.dmRENDAN_F}});
    if (!dmdata.dmDEN_NO) line.set("DEN_NO", {});
  }

  void takeFromPeriod(QDate first, QDate last) {
    dmdata.dmKIKAN_DAY2 = first;
    dmdata.dmFIRSTDAY = last;
    takeItem(::show<TNIXTUPOU_NYUHONJITUFRM>);
  }

  void takeFromTarget() {
    refuseAny({needs(line, "CODE", "対象者を選択していない又は、対象が、利用者、ケアマネ、事業者以外です")});
    dmdata.dmHON_CODE = line.integer("CODE");
    takeItem(::show<TSUKE_NYU_TA_FRM>);
  }

  void takeFromPlan() {
    dmdata.dmFIRSTDAY = Month(line.day("NYURIXYOKU_DAY")).first();
    takeItem(::show<TSUKE_NYU_JIXTUSI>);
  }

  void openCard() {
    refuseAny({needs(line, "CODE", "対象が、入力されていないもしくは、対象が社内、取引先、その他です")});
    openRecord(this, cardLink(line.integer(target.kind), line.integer("CODE")));
  }

  void openPlanLine() {
    const Rows planned =
        connection->rows("select * from JIXTUSIKEIKAKU_SUB where NO_ID = :LINE", {{"LINE", line["J_NO"]}});
    if (planned.isEmpty()) throw Refused("実施計画は、ありません");
    dmdata.line = planned[0];
    show<TJIXTUSI_NAIYOUNIDENFRM>(this);
  }

  void openVoucher() { openRecord(this, reportLineLink(line.row())); }

  void monitor() {
    dmdata.dmHON_CODE = line.integer("CODE");
    needRows({"RENTARU_TYU where HON_CODE = :USER and RENTARU_KAISIDAY is not null"
              " and KANRIXYOU_DAY + 0 <= :LAST and OWARI >= :FIRST",
                 daysOf(Month::current()) + Parameters{{"USER", dmdata.dmHON_CODE}}},
        "当月期間のレンタルは、ありません。");
    if (show<TMONITARING_MASTER_FRM>(this)) show<TMONITARING_INFRM>(this);
  }

  // He was there in vain and comes again, but not on the day to which the office has moved this visit.
  void settleNextVisit() {
    if (!comesAgain(line.row()) || line.integer("YOTEI_NOID") || line.integer(target.kind) != Target::User)
      return;
    const Rows moved = connection->rows(
        movedVisit, {{"KIND", Target::User}, {"USER", line["CODE"]}, {"ACTION", line["KOUDOU_CODE"]},
                        {"OWN", planned}, {"TIED", InspectionTie::Tied}, {"BY_PLAN", Planned::ByActionPlan}});
    if (moved.isEmpty() || moved[0].day("YOTEI_DAY") <= line.day("NYURIXYOKU_DAY")) return;
    const Value day = moved[0]["YOTEI_DAY"];
    if (day == line["YOTEI_DAY"]) return;
    const QString question =
        QString("この訪問は、事務所が%1に変更しています。次回は、いつ訪問しますか。").arg(display(day));
    if (asks(question, display(day), display(line["YOTEI_DAY"]))) line.set("YOTEI_DAY", day);
    line.set("YOTEI_NOID", moved[0]["NO_ID"]);  // either way it is this one
  }

  void finish() {
    const QTime start = line.time("KAISI_TIME"), end = line.time("SYURIXYOU_TAIMU");
    const bool expects = line.integer("MIKOMI_T"), plans = line.integer("YOTEI_COUDOU_CODE"),
               isNew = use == Use::New;
    const QDate deadline =
        expects ? Month(line.integer("MIKOMI_NEN"), line.integer("MIKOMI_TUKI")).last() : QDate();
    const auto unreported = [&](Activity::Code inspection, const QString &name) {
      return needs(line, "KOUDOU_NAIYOU",
          name + "の場合は、必ず点検内容を" + (isNew ? "備考" : "行動詳細") + "に入力してください。",
          line.integer("KOUDOU_CODE") == inspection);
    };
    // A report is still corrected when what it has planned is over.
    const auto isTypedAnew = [this](const char *column, QDate day) {
      return day.isNull() || day != opened.day(column);
    };
    refuseAny({
        {start.isNull() || end.isNull() || start == end,
            "開始時間、終了時間が未入力もしくは入力が、違います"},
        {end < start, "開始時間が終了時間より後の時間になっています", "KAISI_TIME"},
        needs(line, target.kind, "対象先が、選択されていません"),
        needs(line, "NAME", "対象先名が、入力されていません"),
        needs(line, "KOUDOU_CODE", "行動内容が、選択されていません").at("KOUDOU"),
        needs(line, "KEXTUKA_T", "結果内容が、選択されていません"),
        {expects && line.integer("MIKOMI_GAKU") <= 0, "見込額が、入力されていません。", "MIKOMI_GAKU"},
        needs(line, "MIKOMI_NEN", "見込期限（年）が、入力されていません。", expects),
        needs(line, "MIKOMI_TUKI", "見込期限（月）が、入力されていません。", expects),
        needs(line, "YOTEI_DAY", "予定日が、入力されていません。", plans && isNew),
        {plans && !isNew && line.day("YOTEI_DAY") < Clock::today() &&
                isTypedAnew("YOTEI_DAY", line.day("YOTEI_DAY")),
            "予定日が、入力されていないか、予定日が、本日以前です。", "YOTEI_DAY"},
        unreported(Activity::FirstInspection, "レンタル10日後点検"),
        unreported(Activity::HalfYearInspection, "レンタル6ヶ月点検"),
        inspectsNobody(line),
        {expects && deadline <= Clock::today() && isTypedAnew("MIKOMI_KIGEN", deadline),
            "見込み期限が、本日以前になっています。"},
    });
    settleNextVisit();
    line.checkAll();  // the prospect's subject may have been emptied after its amount was typed
    line.set("MIKOMI_KIGEN", deadline);
    line.set("KOUDOU_NAIYOU", line.text("KOUDOU_NAIYOU").trimmed());
    dmdata.line = line.row();
    accept();
  }
};
}  // namespace

SCREEN(TNIXTUPOU_NAIYOU_FRM) { return ActionDialog(owner, Use::New).exec() == QDialog::Accepted; }
SCREEN(TNIXTUPOU_NAIYOU_HEN_FRM) { return ActionDialog(owner, Use::Change).exec() == QDialog::Accepted; }
SCREEN(TNIXTUPOU_NAIYOU_DENWAFRM) { return ActionDialog(owner, Use::View).exec() == QDialog::Accepted; }

void takeReportLine(RowSet &lines, int row) {
  take(lines, row, dmdata.line, everything);
  for (const char *shown :
      {"SEIYAKU_GAKU", "MIKOMI_GAKU", "MIKOMI_KOUMOKU_CODE", "MIKOMI_NEN", "MIKOMI_TUKI", "DEN_NO"})
    if (!lines[row].integer(shown)) lines.set(row, shown, {});
}
