// Reading a mail: the way to its record, and for its recipient the reply.
#include "activity/doors.h"
#include "activity/links.h"
#include "app/dm_data.h"
#include "parts.h"

namespace {
// The plan as it stood at the mail's stage; where nothing was kept of that, as it stands now.
void openPlan(Screen &s, const Row &mail) {
  const QDate month(mail.integer("M_NEN"), mail.integer("M_TUKI"), 1);
  const QString ofPlan = " where FIRSTDAY = :FIRST and SYAIN_CODE = :STAFF";
  const Parameters plan{{"FIRST", month}, {"STAFF", mail["JI_SYAIN_CODE"]}};
  if (month.isNull() || !connection->integer("select count(*) from JIXTUSIKEIKAKU_MAIN" + ofPlan, plan))
    throw Refused("該当する実施計画は、ありません");
  const bool kept =
      connection->integer("select count(*) from JIXTUSIKEIKAKU_SUB_HOZON" + ofPlan + " and DAN_F = :STAGE",
          plan + Parameters{{"STAGE", mail["DEN_DAN_F"]}});
  dmdata.dmFIRSTDAY = month;
  dmdata.dmSYAINCODE = mail.integer("JI_SYAIN_CODE");
  dmdata.dmSYAIN = mail.text("JI_SYAIN");
  dmdata.dmCRE_F = mail.integer("DEN_DAN_F");
  if (kept)
    s.show<TJIXTUSI_KEIKAKUDENWA>(&s);
  else
    s.show<TJIXTUSI_KEIKAKUDENWASINFRM>(&s);
}

class Reading : public Screen {
protected:
  Record mail;

  Reading(QWidget *owner, const QString &title) : Screen(owner, title) {
    mail.load("select * from MAIL_MASTER where M_NO = :M_NO", {{"M_NO", dmdata.dmDEN_NO}});
    if (!mail.size()) throw Refused("該当するメールは、ありません");
  }

  QWidget *shown(const QString &planCaption) {
    onlyShows = true;
    QWidget *head = panel("",
        {{"送信日", fixed(mail, "NYURIXYOKU_DAY")}, {"送信時間", fixed(mail, "NYURIXYOKU_TIME")},
            {"送信者", row({fixed(mail, "SYAIN", 16), fixed(mail, "SIN", 4)})},
            {"件名", choice(mail, "KENMEI_F", mailSubjects(), 34), 2},
            {"返答期限", fixed(mail, "HENTOU_DAY")}},
        3);
    QWidget *to =
        panel("送信先", {{"", row({addressingBoxes(*this, mail), fixed(mail, "TAISIXYOU_SYAIN", 16)})}}, 1);
    QWidget *target = targetPanel(*this, mail, "対象先");
    QWidget *body =
        panel("メール内容", {{"メール本文", memo(mail, "NAIYOU", 7)}, {"", links(planCaption)}}, 1);
    onlyShows = false;
    return column({head, to, target, body});
  }

private:
  QWidget *links(const QString &planCaption) {
    const auto opening = [this](const QString &caption, Link (*link)(const Row &)) {
      return aside(caption, [=, this] { openRecord(this, link(mail.row())); });
    };
    return panel("",
        {
            {"伝票番号", row({fixed(mail, "DEN_NO", 10), opening("伝票確認", mailVoucherLink),
                             captioned("件名", fixed(mail, "DEN_KEN", 10))})},
            {"日報番号", row({fixed(mail, "NIXTUPOU_NO", 14), opening("日報確認", mailReportLink)})},
            {"入金番号", row({fixed(mail, "NYUKIN_NO", 10), opening("入金確認", mailPaymentLink), nullptr})},
            {planCaption, row({fixed(mail, "JIXTUSINENTUKI", 14),
                              aside("実施計画確認", [this] { openPlan(*this, mail.row()); })})},
        });
  }
};
}  // namespace

class TMAIL_DENFRM : public Reading {
public:
  TMAIL_DENFRM(QWidget *owner) : Reading(owner, "メ　ー　ル　確認") {
    QWidget *all = shown("実施計画書");
    QPushButton *leave = closeButton();
    arrange(column({all, row({nullptr, leave})}));
    leave->setFocus();
  }
};
SCREEN(TMAIL_DENFRM) { return TMAIL_DENFRM(owner).exec() == QDialog::Accepted; }

class TMAIL_HENSINFRM : public Reading {
public:
  TMAIL_HENSINFRM(QWidget *owner) : Reading(owner, "メ　ー　ル　確認・返信") {
    startReply(reply, mail.row());
    mail.set("DOKU_F", Mail::Read);
    // First, so that a refusal's cursor goes to the reply's boxes and not to the mail's.
    QWidget *answer = panel("メール返信",
        {{"返信メール文", memo(reply, "NAIYOU", 4)}, {"返答期限", deadlineBoxes(*this, reply)}}, 1);
    QWidget *all = shown("実施計画");
    onlyShown = {"DOKU_F"};
    arrange(column({all, answer,
        row({aside("メール確認", [this] { showAnswered(); }),
            note("※返信メールの場合のみ送信内容を確認できます。"), nullptr,
            tick(mail, "DOKU_F", "読了", Mail::Read), button("閉じる", [this] { finish(); })})}));
    focus("NAIYOU");
  }

private:
  Record reply{"MAIL_MASTER"};

  void showAnswered() {
    if (mail.text("SIN").trimmed() != "返信") throw Refused("このメールは返信メールでは、ありません");
    dmdata.dmDEN_NO = mail.integer("M_NO2");
    show<TMAIL_DENFRM>(this);
  }

  void finish() {
    const bool answered = !reply.text("NAIYOU").trimmed().isEmpty();
    const bool hasLeft = !reply.integer("TAISXYOU_SYAIN_CODE");
    refuseAny({
        {mail.has("HENTOU_DAY") && !answered && !hasLeft, "返信コメントを入力してください", "NAIYOU"},
        {answered && hasLeft,
            "送信者は退社しています。返信文を消して閉じ、別の担当にメールを作成してください。", "NAIYOU"},
    });
    if (answered) checkDeadline(reply);
    reply.set("NYURIXYOKU_TIME", Clock::now().time());
    const auto work = [=, this](Transaction &t) {
      const bool wasUnread =
          t.run("update MAIL_MASTER set DOKU_F = :READ where M_NO = :M_NO and DOKU_F = :UNREAD",
              {{"READ", Mail::Read}, {"UNREAD", Mail::Unread}, {"M_NO", mail["M_NO"]}});
      if (!answered) return;
      if (!wasUnread) throw Refused("読了済みです");  // at another desk: a mail is answered once
      reply.apply(t);
    };
    save(work);
  }
};
SCREEN(TMAIL_HENSINFRM) { return TMAIL_HENSINFRM(owner).exec() == QDialog::Accepted; }
