#include "parts.h"

#include "app/days.h"
#include "app/open_record.h"
#include "customers/doors.h"

Choices mailSubjects() { return choices("select \"NO\", KENMEI from MAIL_KENMEIT order by \"NO\""); }

QWidget *addressingBoxes(Screen &s, Record &mail) {
  const Choices departments = choices("select BUMON_CODE, BUMON_NAME from BUMON_T order by BUMON_CODE");
  return s.row({s.tick(mail, "HB_F", "全社送信", Addressing::Everybody, {}),
      s.tick(mail, "HB_F", "部門送信", Addressing::Department, {}),
      s.captioned("部門", s.choice(mail, "BUKON_F", departments, 18)),
      s.tick(mail, "HB_F", "担当送信", Addressing::Named, {})});
}

QWidget *deadlineBoxes(Screen &s, Record &mail) {
  return s.row(
      {s.box(mail, "HENTOU_DAY"), s.aside("期限取消", [&] { mail.set("HENTOU_DAY", {}); }), nullptr});
}

void checkDeadline(Record &mail) {
  static const QDate lastEmptyDay(1905, 3, 15);  // up to here a day stands for "none"
  if (mail.day("HENTOU_DAY") <= lastEmptyDay) return mail.set("HENTOU_DAY", {});
  refuseAny(plannedDay("HENTOU_DAY")
                .notBefore(Clock::today(), "返答期限は、本日以降の日付を入力してください。")
                .refusals(mail["HENTOU_DAY"]));
}

QWidget *targetPanel(Screen &s, Record &mail, const QString &cardCaption) {
  addTargetRules(mail, mailTarget);
  const auto pick = [&] {
    pickTarget(s, mail, mailTarget, {show<THONKENMAINFRM>, show<TJIGIXYOUKENFRM>, "テーブル、ありません"});
  };
  const auto openCard = [&] {
    refuseAny({needs(mail, "TAI_CODE", "対象が、入力されていないもしくは、対象が社内、取引先、その他です")});
    openRecord(&s, cardLink(mail.integer("TAISYOU"), mail.integer("TAI_CODE")));
  };
  QWidget *kind = s.choice(mail, "TAISYOU", targetKinds(), 12);
  QLineEdit *name = s.picked(mail, "TAISYOU_NAME", pick, 40);
  if (!s.onlyShows)  // a mail needs no target: Enter asks for one only when its kind has cards
    s.follow(mail, name, [=, &mail] {
      name->setFocusPolicy(hasCards(mail.integer("TAISYOU")) ? Qt::StrongFocus : Qt::ClickFocus);
    });
  const QList<Entry> boxes{{"対象", kind}, {"コード", s.fixed(mail, "TAI_CODE", 8)},
      {"被保険者番号", s.fixed(mail, "TAI_HIHOKENNNO", 12)},
      {"対象先名", s.row({name, s.aside(cardCaption, openCard), nullptr}), 3}};
  return s.panel("対象先", boxes, 3);
}
