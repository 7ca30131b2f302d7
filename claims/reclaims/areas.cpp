// What a correction shows above its lines: the decision or the hold that it is about, and who pays.
#include "activity/mail.h"
#include "app/carried.h"
#include "app/code_names.h"
#include "app/masters/chosen.h"
#include "correction_form.h"
#include "customers/doors.h"
#include "customers/user.h"
#include "deadline.h"
#include "doors.h"
#include "payments/doors.h"
#include "rental/lines/changing.h"
#include "rental/lines/month_dialogs.h"

namespace Correcting {
QWidget *mail(CorrectionScreen &s) {
  return s.button("メール", [&s] {
    s.requireUser();
    mailAboutServiceRecord(&s, concerned(s.record.row()), s.record.integer("NO_ID"));
  });
}

QWidget *runningRentals(CorrectionScreen &s) {
  return s.button("当月レンタル内容変更", [&s] {
    Cycle::read().requireLastMonthConfirmed();
    const Month now = Month::current();
    const qint64 user = s.record.integer("HON_CODE");
    if (!connection->integer(
            "select count(*) from RENTARU_TYU where HON_CODE = :USER and HAJIME <= :LAST and OWARI >= :FIRST",
            {{"USER", user}, {"FIRST", now.first()}, {"LAST", now.last()}}))
      throw Refused("当月期間のレンタルは、ありません。");
    if (changeRentalsOf(&s, user)) s.c.rereadCard();
  });
}

// Heads

QWidget *userAndMonth(CorrectionScreen &s) {
  const auto pickUser = [&s] {
    if (pickAnyUser(&s)) s.c.chooseUser(dmdata.dmHON_CODE);
  };
  const auto correctPaidMonth = [&s] {
    s.requireUser();
    dmdata.dmDEN_NO = recordOfMonth(s.record.integer("HON_CODE"), s.c.month());
    dmdata.dmMNO_ID = 0;
    if (s.show<TSAISEIKYUGENFRM>(&s)) s.accept();
  };
  QWidget *user = s.picked(s.record, "NAME", pickUser, 24);
  return s.row({s.captioned("利用者名", user), s.captioned("提供月", s.month(s.record, "NEN", "TUKI")),
      nullptr, s.aside("自己負担分の訂正", correctPaidMonth)});
}

static QWidget *chosen(CorrectionScreen &s, int width) {
  return s.fixed(s.c.typed, "chosen", width, Look::Plain, chosenWords);
}

static QWidget *decision(CorrectionScreen &s, const QList<QWidget *> &decided) {
  static const Choices kinds{{Verdict::Returned, "返戻"}, {Verdict::Held, "保留"},
      {Verdict::UnitsChanged, "増減"}, {Verdict::TakenBack, "過誤調整"}, {Verdict::AppliedFor, "過誤申請"}};
  Record &v = s.c.verdict;
  const auto pickContent = [&s, &v] {
    if (s.show<TTAISYO_FRM>(&s))
      take(v, 0, {{"TEI_NAIYOU", &dmdata.dmKOUDOU_NAIYOU}, {"TEI_TAIOU", &dmdata.dmMIKOMI_NAIYOU}});
  };
  const QList<QWidget *> claimed{s.captioned("区分", s.fixed(v, "HENREI_F", 9, Look::Plain, kinds)),
      s.captioned("単位", s.fixed(v, "TANI", 7, Look::Amount))};
  return s.column({s.row(claimed + decided + QList<QWidget *>{nullptr}),
      s.row({s.captioned("原因", s.fixed(v, "GENIN", 9)),
          s.captioned("訂正内容", s.withPicker(s.box(v, "TEI_NAIYOU", 32), pickContent)),
          s.captioned("訂正処理", s.box(v, "TEI_TAIOU", 40)),
          s.captioned("入金予定日", s.box(v, "NYUKIN_YO_DAY")), nullptr})});
}

QWidget *assessment(CorrectionScreen &s) {
  Record &v = s.c.verdict;
  QList<QWidget *> decided{s.captioned("単位(減）", s.fixed(v, "STANDING", 7, Look::Amount)),
      s.captioned("過誤内容", s.fixed(v, "NAIYOU", 56)), s.fixed(v, "BIKOU", 12)};
  if (s.c.isWaitingReclaim()) decided << s.button("請求確認", [&s] { s.c.chooseReclaim(); });
  decided << s.captioned("再請求", chosen(s, 6));
  return decision(s, decided);
}

QWidget *withdrawal(CorrectionScreen &s) {
  return decision(s, {s.captioned("申し立て事由", s.fixed(s.c.verdict, "MOUSITATE_JIKOU", 40)),
                         s.button("再請求", [&s] { s.c.chooseReclaim(); }), chosen(s, 8)});
}

static QList<QWidget *> claimOrHold(
    CorrectionScreen &s, const QString &caption, const std::function<void()> &hold) {
  return {s.button(caption, hold), s.button("請求", [&s] { s.c.chooseClaim(); }), chosen(s, 6)};
}

QWidget *holdOfLastMonth(CorrectionScreen &s) {
  QList<QWidget *> all{s.captioned("保留期限", heldUntilBoxes(s, s.c.typed)),
      s.captioned("保留理由", s.box(s.c.typed, "FB_MESSAGE", 30))};
  all << claimOrHold(s, s.form.words.hold, [&s] {
    s.c.hold();
    const bool isBilled = s.c.cycle.isClosed(s.c.month().last());
    s.message(isBilled ? "保留になるのは、国保・公費への請求だけです。利用者分は、すでに請求されています。"
                       : "保留にした場合は、売上･利用者分の請求は、発生します");
  });
  if (s.record.integer("HORIXYU_F") == Hold::Held)
    all << s.note("保留中です。請求する場合は「請求」を押してください。");
  return s.row(all << nullptr);
}

QWidget *assessmentOrHold(CorrectionScreen &s) {
  return s.c.isOwnHold() ? holdOfLastMonth(s) : assessment(s);
}

QWidget *claimOfHeldMonth(CorrectionScreen &s) {
  return s.row(
      {s.button("請求確認", [&s] { s.c.typed.set("chosen", Chosen::ClaimOfHeld); }), chosen(s, 10), nullptr});
}

// Who pays

static QWidget *fundsAnd(CorrectionScreen &s, const QList<Entry> &more) {
  Record &r = s.record;
  const QList<Entry> funds{{"生活保護", s.choice(r, "SEIKATUHOGO_F", publicAssistance())},
      {"受給者番号", s.box(r, "JIXYUKIXYUUSYA_NO", 8)}, {"負担者番号", s.box(r, "FUTANSYA_NO", 9)},
      {"公負担率",
          s.row({s.box(r, "KOUHI_RITU", 3), s.captioned("公費負担2", s.box(r, "KOUHI_RITU2", 3)), nullptr})}};
  return s.panel("生活保護", funds + more, 1);
}
QWidget *funds(CorrectionScreen &s) { return fundsAnd(s, {}); }
QWidget *fundsAndRemarks(CorrectionScreen &s) {
  const Choices remarks = userRemarks();
  return fundsAnd(s, {{"備考", s.row({s.choice(s.card, "BI_CODE1", remarks, 10),
                                   s.choice(s.card, "BI_CODE2", remarks, 10)})}});
}

static QWidget *addressed(CorrectionScreen &s, Record &r, QList<QWidget *> code) {
  return s.panel("請求先",
      {{"コード", s.row(code << nullptr)}, {"氏名", s.box(r, "SNAME", 22)},
          {"〒", s.row({s.postal(r, "SYUBIN"), s.captioned("電話", s.box(r, "STEL", 14)), nullptr})},
          {"住所", s.box(r, "SADDRESS", 34)}, {"建物名", s.box(r, "STATEMONO", 34)}},
      1);
}
QWidget *addressee(CorrectionScreen &s) {
  const auto billHimself = [&s] {
    s.card.copy(s.card.row(), {{"NAME", "SNAME"}, {"HON_CODE", "SHON_CODE"}, {"ADDRESS", "SADDRESS"},
                                  {"TATEMONO", "STATEMONO"}, {"YUBIN", "SYUBIN"}, {"TEL", "STEL"}});
  };
  QLineEdit *code = s.fixed(s.card, "SHON_CODE", 7);
  return addressed(s, s.card, {code, s.aside("請求先同一", billHimself)});
}
QWidget *shownAddressee(CorrectionScreen &s) {
  s.onlyShown << QStringList{"SNAME", "STEL", "SYUBIN", "SADDRESS", "STATEMONO"};
  return addressed(s, s.record, {s.fixed(s.record, "SHON_CODE", 7)});
}

QWidget *account(CorrectionScreen &s) {
  Record &r = s.card;
  const auto pickBank = [&s] {
    searchBank(s, s.card, {"BANK_CODE", "GINKOU_MEI", "BANK_SITENCODE", "GINKOU_SYUTENMEI"});
  };
  const auto bank = [&] {
    return s.row(
        {s.fixed(r, "BANK_CODE", 4), s.fixed(r, "GINKOU_MEI", 18), s.aside("銀行検索", pickBank), nullptr});
  };
  return s.panel("利用者支払・引落口座",
      {
          {"支払方法", s.row({s.choice(r, "SIHARA_F", paymentWays()),
                           s.captioned("集金・引落日", s.choice(r, "SYUKIN", paydays(), 5)), nullptr})},
          {"銀行名", bank()},
          {"支店名", s.row({s.fixed(r, "BANK_SITENCODE", 4), s.fixed(r, "GINKOU_SYUTENMEI", 18), nullptr})},
          {"口座種類", s.row({s.choice(r, "GINKOU_YOKINSYURUI", texts({"普通", "当座"})),
                           s.captioned("口座番号", s.box(r, "GINKOU_KOUZANO", 10)), nullptr})},
          {"口座名", s.box(r, "KOZA_NAME", 30)},
      },
      1);
}

static QWidget *paidAnd(CorrectionScreen &s, const QList<Entry> &more) {
  const auto yen = [&s](const QString &column) { return s.fixed(s.c.claim, column, 9, Look::Amount); };
  const QList<Entry> totals{{"国保入金", yen("KOKU_NYUKIN")}, {"国保残額", yen("KOKUHO_ZAN")},
      {"公費入金", yen("KOUHI_NYUKIN")}, {"公費残額", yen("KOUHI_ZAN")},
      {"入金額合計", yen("KOKUKOUNYUKIN_GOUKEI")}, {"合計残額", yen("KOKUKOUHI_ZAN")}};
  return s.panel("国保・公費入金確認", totals + more);
}
QWidget *paid(CorrectionScreen &s) { return paidAnd(s, {}); }
QWidget *paidInDetail(CorrectionScreen &s) {
  const auto payments = [&s] {
    if (!s.c.claim.integer("KOKUKOUNYUKIN_GOUKEI")) throw Refused("入金は、ありません");
    handTerms(s.c);
    s.show<TKOKUHONYUKINSYOUSAI>(&s);
  };
  return paidAnd(s, {{"", s.row({s.aside("国保・公費入金確認", payments), nullptr}), 2}});
}
}  // namespace Correcting
