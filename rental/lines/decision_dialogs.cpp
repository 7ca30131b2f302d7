// The six dialogs that suspend, resume or end all rentals of
// a user: in the month at hand, or in one that is corrected.

#include "app/carried.h"
#include "app/days.h"
#include "decision.h"
#include "doors.h"
#include "ending.h"
#include "platform/forms/families.h"
#include "platform/forms/soon.h"
#include "rental/codes.h"
#include "vouchers/charge.h"
#include "vouchers/line_dialog.h"
#include "vouchers/line_rules.h"

SCREEN(TEND_TFRM) {
  return pick(
      owner, {.title = "理由選択",
                 .rows = "select CODE, RIYU from SIXYURIXYOU_T order by CODE",
                 .columns = {{"理由", "RIYU", 30}},
                 .chosen = handing({{"RIYU", &dmdata.dmSYURIYOURIYU}, {"CODE", &dmdata.dmSYURIYOU_CODE}})});
}

namespace {
struct Subject {  // what is decided, by the columns of a voucher line
  Decision::What what;
  QString word, wordColumn, flagColumn;
  qint64 flag;
  QString dayCaption, day;
  QString reason, reasonCode;  // a resumption has none
};
const Subject suspension{Decision::Suspend, "休止", "STOP", "STOP_F", Suspension::Suspended, "休止開始日",
    "NYUIN_DAY", "KIXYUSI_RIYU", "KIXYUSI_CODE"};
const Subject resumption{
    Decision::Resume, "再開", "STOP", "STOP_F", Suspension::Resumed, "再開日", "TAIIN_DAY", {}, {}};
const Subject ending{Decision::End, "終了", "END", "END_F", LineEnd::Ended, "レンタル終了日",
    "RENTARU_SYURIXYOU_DAY", "SYURIYOURIYU", "SYURIYOU_CODE"};

struct Window {
  QDate first, last;
  bool lacks(QDate day) const { return day < first || day > last; }
  QString text() const { return fromTo(first, last); }
};

struct DecisionForm {
  QString title;
  const Subject &subject;
  QString heading;
  Window window;
  bool ofClaim = false;  // a month that is corrected: no pickup address, and days even without a charge
  std::pair<QString, QDate> since = {};                     // the day that it follows
  bool prefilled = false;                                   // it starts from the decision before
  std::function<QList<Case>(const Row &)> confirmRefusals;  // of "…確認"
  QString unconfirmed;
};

class DecisionDialog : public Screen {
public:
  DecisionDialog(QWidget *owner, const DecisionForm &);

private:
  const DecisionForm &form;
  const Subject &subject;
  Record line{"DEN_SUB"};
  bool isFree = false;  // he is away from the month's first day to its last, or has ended before it

  bool ends() const { return subject.what == Decision::End; }
  bool asksAddress() const { return ends() && !form.ofClaim; }
  void bindDay();
  void countDays();
  void charge(Period::Code);
  void prefill();
  QWidget *reasonBox();
  QWidget *dayPanel();
  QWidget *periodPanel();
  void confirmDay();
  QList<Case> refusals() const;
  void handBack();
};

DecisionDialog::DecisionDialog(QWidget *owner, const DecisionForm &f)
    : Screen(owner, f.title), form(f), subject(f.subject) {
  line.start();
  bindDay();
  if (form.prefilled) prefill();
  if (asksAddress()) fetchAtHome(line);
  QList<QWidget *> all{note(form.heading), dayPanel(), periodPanel()};
  if (asksAddress()) all << pickupPanelOf(*this, line);
  arrange(column(all << row({nullptr, button("閉じる", [this] { handBack(); })})));
  focus(subject.day);
}

void DecisionDialog::bindDay() {
  line.check(subject.day, [this](const Row &, const Value &day) {
    if (day.index()) dmdata.daysIf(std::get<QDate>(day), {});  // refuses what the month does
  });
  limitMonthDays(line, form.window.last.day());
  line.rule(subject.day, [this] { countDays(); });
  if (subject.what == Decision::Suspend) line.rule(subject.reason, [this] { countDays(); });
  limitDay(line, plannedDay("HIKIAGE_DAY", form.window.first));
  withdrawWithDays(line, {subject.day, "HIKIAGE_DAY"}, subject.wordColumn, subject.flagColumn);
}

void DecisionDialog::countDays() {
  const QDate day = line.day(subject.day);
  if (!day.isValid()) return;
  const Value days = dmdata.daysIf(day, subject.reason.isEmpty() ? "" : line.text(subject.reason));
  line.set("RENTARU_NISUU", days);
  const bool mayBeFree = ends() ? day < form.window.first : subject.what == Decision::Suspend;
  const bool wasFree = std::exchange(isFree, mayBeFree && days == Value(qint64(0)));
  if (isFree == wasFree) return;
  if (isFree)
    charge(Period::NoCharge);
  else
    put(line, 0, {{"RENTARU_KIKAN_F", {}}, {"RENTARU_KIKAN", {}}});
}

void DecisionDialog::charge(Period::Code period) {
  static const Choices inClaim{
      {Period::Full, "全月分"}, {Period::Half, "半月分"}, {Period::NoCharge, "休止"}};
  line.set("RENTARU_KIKAN_F", period);
  line.set("RENTARU_KIKAN", (form.ofClaim ? inClaim : chargedPeriods).text(qint64(period)));
  if (period == Period::NoCharge && !form.ofClaim) line.set("RENTARU_NISUU", 0);
}

void DecisionDialog::prefill() {
  try {
    take(line, 0, dmdata.line, {subject.day});
    if (!subject.reason.isEmpty()) take(line, 0, dmdata.line, {subject.reason, subject.reasonCode});
  } catch (const Refused &e) {
    soon(this, [this, why = QString(e.what())] { message(why); });
  }
}

QWidget *DecisionDialog::reasonBox() {
  const auto choose = [this] {
    if (show<TEND_TFRM>(this))
      take(
          line, 0, {{subject.reason, &dmdata.dmSYURIYOURIYU}, {subject.reasonCode, &dmdata.dmSYURIYOU_CODE}});
  };
  const bool typed = !ends() && !form.ofClaim;
  return typed ? withPicker(box(line, subject.reason, 30), choose) : picked(line, subject.reason, choose, 30);
}

QWidget *DecisionDialog::dayPanel() {
  QList<Entry> entries;
  if (!form.since.first.isEmpty())
    entries << Entry{form.since.first, new QLabel(display(form.since.second), this)};
  entries << Entry{subject.dayCaption, box(line, subject.day)};
  if (ends()) {
    entries << Entry{"引き上げ日", box(line, "HIKIAGE_DAY")};
    entries << Entry{"引上時間", pickupTimeBox(*this, line, "連絡待ち")};
  }
  if (!subject.reason.isEmpty()) entries << Entry{subject.word + "理由", reasonBox()};
  entries << Entry{" ", row({button(subject.word + "確認", [this] { confirmDay(); }),
                            fixed(line, subject.wordColumn, 5), nullptr})};
  return panel(subject.word, entries, 1);
}

QWidget *DecisionDialog::periodPanel() {
  const auto offer = [this](const QString &caption, Period::Code period) {
    return aside(caption, [=, this] {  // one Enter too many must not cost anybody money
      charge(period);
      focus("RENTARU_NISUU");
    });
  };
  QWidget *days = row({box(line, "RENTARU_NISUU", 3), note("日間"), nullptr});
  QList<QWidget *> periods{offer("全月分", Period::Full), offer("半月分", Period::Half)};
  if (form.ofClaim || subject.what != Decision::Resume)  // who rents again is charged
    periods << offer("請求無し", Period::NoCharge);
  periods << fixed(line, "RENTARU_KIKAN", 7) << nullptr;
  return panel("請求",
      {{subject.what == Decision::Suspend ? "月日数" : "当月日数", days}, {"当月請求期間", row(periods)}}, 1);
}

void DecisionDialog::confirmDay() {
  refuseAny(form.confirmRefusals(line.row()));
  line.set(subject.wordColumn, subject.word);
  line.set(subject.flagColumn, subject.flag);
  focus("RENTARU_NISUU");
}

QList<Case> DecisionDialog::refusals() const {
  const qint64 period = line.integer("RENTARU_KIKAN_F");
  const bool noDays = line.integer("RENTARU_NISUU") <= 0,
             isFetched = asksAddress() && !staysThere(line.row());
  return {
      {!line.integer(subject.flagColumn), form.unconfirmed, subject.day},
      needs(line, "HIKI_TAN_F", "引上依頼区分が、選択されていません。", isFetched),
      needs(line, "HIKI_NAME", "引き上先氏名が、入力されていません。", isFetched),
      needs(line, "HIKI_ADRESS", "引き上先住所が、入力されていません。", isFetched),
      {!period, "請求期間を選択してください.", "RENTARU_NISUU"},
      {noDays && period != Period::NoCharge, "月レンタル日数を入力してください。", "RENTARU_NISUU"},
  };
}

void DecisionDialog::handBack() {
  refuseAny(refusals());
  dmdata.line = line.row();
  accept();
}

bool decide(QWidget *owner, const DecisionForm &form) {
  return DecisionDialog(owner, form).exec() == QDialog::Accepted;
}

Window handedWindow() { return {dmdata.dmSENTAKU_DAY1, dmdata.dmSENTAKU_DAY2}; }

QString headingOf(Window month, const QString &what) {
  return Month(month.first).text() + what + "　" + month.text();
}

QList<Case> suspensionMissing(const Row &l) {
  return {needs(l, "NYUIN_DAY", "休止開始日が、入力されていません。"),
      needs(l, "KIXYUSI_RIYU", "休止理由が、入力されていません。")};
}

Case endedTooEarly(QDate day, QDate start) {
  return {day < start, "レンタル終了日が、レンタル開始日の前の日付になっています。", ending.day};
}

Case endReasonMissing(const Row &l) { return needs(l, "SYURIYOURIYU", "終了理由が選択されていません。"); }
}  // namespace

SCREEN(Tnyuinfrm) {
  const Window w = handedWindow();
  const DecisionForm form{
      .title = "レンタル全休止",
      .subject = suspension,
      .heading = "期間　" + w.text(),
      .window = w,
      .prefilled = dmdata.line.integer("STOP_F") == Suspension::Suspended,
      .confirmRefusals = suspensionMissing,
      .unconfirmed = "休止確認が、されていません。",
  };
  return decide(owner, form);
}

SCREEN(Ttaiinfrm) {
  const Window w = handedWindow();
  const DecisionForm form{
      .title = "レンタル再開",
      .subject = resumption,
      .heading = "当月期間　" + w.text(),
      .window = w,
      .since = {"休止日", dmdata.line.day("NYUIN_DAY")},
      .prefilled =
          dmdata.line.integer("STOP_F") == Suspension::Resumed && dmdata.line.day("TAIIN_DAY") > w.first,
      .confirmRefusals = [](const Row &l) -> QList<Case> {
        return {needs(l, "TAIIN_DAY", "再開日が、入力されていません。")};
      },
      .unconfirmed = "退院確認が、されていません。再開確認を押してください。",
  };
  return decide(owner, form);
}

SCREEN(Trensyurixyoufrm1) {
  const Window w = handedWindow();
  const QDate start = dmdata.line.day("RENTARU_KAISIDAY");
  const DecisionForm form{
      .title = "レンタル全終了処理",
      .subject = ending,
      .heading = "当月期間　" + w.text(),
      .window = w,
      .confirmRefusals =
          [=](const Row &l) {
            return QList{endDayMissing(l), endedTooEarly(l.day(ending.day), start)} + pickupMissing(l) +
                   QList{endReasonMissing(l)};
          },
      .unconfirmed = "終了確認が、されていません。",
  };
  return decide(owner, form);
}

SCREEN(Tnyuinfrm2) {
  const Window month = handedWindow();
  const QDate start = dmdata.line.day("RENTARU_KAISIDAY");
  const DecisionForm form{
      .title = "レンタル休止処理",
      .subject = suspension,
      .heading = headingOf(month, "提供分"),
      .window = month,
      .ofClaim = true,
      .since = {"レンタル開始日", start},
      .prefilled = dmdata.line.day("NYUIN_DAY") > month.first,
      .confirmRefusals = suspensionMissing,
      .unconfirmed = "入院確認が、されていません。休止確認を押してください。",
  };
  return decide(owner, form);
}

SCREEN(Ttaiinfrm2) {
  const Window month = handedWindow();
  const QDate suspended = dmdata.line.day("NYUIN_DAY");
  const DecisionForm form{
      .title = "レンタル再開",
      .subject = resumption,
      .heading = headingOf(month, "提供"),
      .window = month,
      .ofClaim = true,
      .since = {"休止日", suspended},
      .prefilled = dmdata.line.day("TAIIN_DAY") > qMax(month.first, suspended),  // not from an earlier stay
      .confirmRefusals = [](const Row &l) -> QList<Case> {
        return {needs(l, "TAIIN_DAY", "退院日が、入力されていません。")};
      },
      .unconfirmed = "退院確認が、されていません。再開確認を押してください。",
  };
  return decide(owner, form);
}

SCREEN(TRENSYURIXYOUFRM) {
  const Window month = handedWindow();
  const QDate start = dmdata.line.day("RENTARU_KAISIDAY");
  const DecisionForm form{
      .title = "レンタル全終了処理",
      .subject = ending,
      .heading = headingOf(month, "実績分"),
      .window = month,
      .ofClaim = true,
      .since = {"レンタル開始日", start},
      .prefilled = dmdata.line.day("RENTARU_SYURIXYOU_DAY") > month.first,
      .confirmRefusals =
          [=](const Row &l) {
            return QList{endDayMissing(l), endedTooEarly(l.day(ending.day), start)} + pickupMissing(l) +
                   QList{endReasonMissing(l)};
          },
      .unconfirmed = "終了確認が、されていません。",
  };
  return decide(owner, form);
}
