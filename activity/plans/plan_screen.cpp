#include "plan_screen.h"

#include "activity/mail.h"
#include "platform/forms/menu.h"

void openPlanCopy(
    Screen &s, qint64 staffCode, QDate firstDay, PlanStage::Code stage, const QString &missing) {
  needRows({"JIXTUSIKEIKAKU_SUB_HOZON where SYAIN_CODE = :STAFF and FIRSTDAY = :FIRST and DAN_F = :STAGE",
               {{"STAFF", staffCode}, {"FIRST", firstDay}, {"STAGE", stage}}},
      missing);
  handStaff(staffCode);
  dmdata.dmFIRSTDAY = firstDay;
  dmdata.dmCRE_F = stage;
  s.show<TJIXTUSI_KEIKAKUDENWA>(&s);
}

PlanScreen::PlanScreen(QWidget *owner, const QString &title)
    : Screen(owner, title.arg(Month(dmdata.dmFIRSTDAY).text())) {
  countComments();
}

void PlanScreen::requirePlan() const {
  if (!plan.exists()) throw Refused("計画は、ありません");
}

QWidget *PlanScreen::heading(const QList<QWidget *> &buttons) {
  auto *title = new QLabel(windowTitle() + "　　" + plan.header.text("SYAIN"), this);
  QFont large = font();
  large.setPointSize(13);
  title->setFont(large);
  return row(QList<QWidget *>{title, nullptr} + buttons);
}

QWidget *PlanScreen::stateBox(PlanStage::Code stage, const Choices &states) {
  return fixed(plan.header, phaseOf(stage).state, 4, Look::Plain, states);
}

QWidget *PlanScreen::counted(Record &r, const QString &column, const QString &unit, int width) {
  return row({fixed(r, column, width, Look::Amount), note(unit), nullptr});
}

void PlanScreen::countComments() {
  for (qint64 stage = 0; stage <= PlanStage::MonthEnd; ++stage)
    comments.set(QString::number(stage), plan.comments(stage));
  comments.set("ANY", comments.integer("0") ? "コメント有" : "無し");
}

void PlanScreen::openComments(qint64 stage, bool evenNone) {
  countComments();
  if (!evenNone && !comments.integer(QString::number(stage))) throw Refused("コメントは、ありません");
  plan.hand();
  dmdata.dmCRE_F = stage;
  if (stage)
    show<TJIXTUSI_COMENTMAILBUBUN>(this);
  else
    show<TJIXTUSI_COMEFRM>(this);
}

QWidget *PlanScreen::allComments(const QString &caption, bool evenNone) {
  return row({fixed(comments, "ANY", 10), fixed(comments, "0", 2), note("件"),
      aside(caption, [=, this] { openComments(0, evenNone); }), nullptr});
}

QWidget *PlanScreen::stageComments(PlanStage::Code stage) {
  return row({fixed(comments, QString::number(stage), 2), note("件"),
      aside("コメント", [=, this] { openComments(stage, false); }), nullptr});
}

QPushButton *PlanScreen::commentButton(PlanStage::Code stage) {
  return button("コメント入力", [=, this] {
    commented |= mailAboutPlan(this, plan.staffCode, plan.header.text("SYAIN"), plan.month, stage);
    countComments();
  });
}

QPushButton *PlanScreen::copyButton(const QString &caption, PlanStage::Code stage) {
  return aside(caption, [=, this] {
    openPlanCopy(
        *this, plan.staffCode, plan.month.first(), stage, phaseOf(stage).word + "報告が、承認されていません");
  });
}

QLabel *PlanScreen::total(const QString &caption) {
  auto *l = new QLabel(this);
  follow(plan.lines, l, [=, this] {
    l->setText(QString("計画数 %1件　%2 %3")
                   .arg(plan.lines.size())
                   .arg(caption, display(plan.lines.total("MIKOMI_GAKU"), Look::Amount)));
  });
  return l;
}
