// The mails that a staff member received or sent in a period.
#include "activity/doors.h"
#include "app/carried.h"
#include "app/masters/chosen.h"
#include "customers/doors.h"
#include "parts.h"
#include "platform/forms/list_paper.h"

namespace {
struct Direction {
  QString word, title;
  QString mine;                         // the column with the staff member's own code
  QString other, otherName, otherCode;  // who stands at the other end: caption and columns
};

QList<Search> searches(const Direction &d) {
  Search staff = searchByStaff(d.otherCode);
  staff.caption = d.other;
  staff.missing = "送信者が、選択されていません";
  const auto kind = std::make_shared<qint64>();
  const auto pickKind = [kind](Screen &s) -> Sought {
    if (!s.show<TTAISYOU_FRM>(&s)) return {};
    *kind = dmdata.dmHOUMON_CODE;
    static_cast<Listing &>(s).clearing << [kind] { *kind = 0; };
    return {{*kind, dmdata.dmHOUMON_BUNRUI}};
  };
  const auto pickTarget = [kind](Screen &s) -> Sought {
    if (!*kind) throw Refused("対象先を選択してください");
    const auto target =
        chooseTarget(s, *kind, {show<Thonzenkenfrm>, show<Tsysetuitifrm>, "テーブル、ありません"});
    return target ? Sought({target->code, target->name}) : Sought();
  };
  return {
      staff,
      {"対象", "TAISYOU", "対象先が、選択されていません", pickKind},
      {"対象先", "TAI_CODE", "対象先名が、選択されていません", pickTarget},
      searchByPicker("件名", "KENMEI_F", "件名が、選択されていません", show<TMAIL_KENFRM>, dmdata.dmKENMEI_F,
          dmdata.dmKENMEI),
      searchButton("積算", having("NIXTUPOU_F", MailLink::Voucher)),
      searchButton("入金", having("NIXTUPOU_F", MailLink::Payment)),
      searchButton("日報", having("NIXTUPOU_F", MailLink::DailyReport)),
      searchButton("実施計画", having("NIXTUPOU_F", MailLink::Plan)),
  };
}

List history(const Direction &d) {
  const QDate first = dmdata.dmSENTAKU_DAY1, last = dmdata.dmSENTAKU_DAY2;
  const QString heading = "期間　" + fromTo(first, last) + "　　担当　" + staffName(dmdata.dmSYAINCODE);
  const Choices links{{MailLink::DailyReport, "日報"}, {MailLink::Voucher, "積算"},
      {MailLink::Payment, "入金"}, {MailLink::Plan, "実施計画"}};
  List l{
      .title = d.title,
      .period = d.word + heading,
      .rows = "select * from MAIL_MASTER where " + d.mine +
              " = :STAFF and NYURIXYOKU_DAY between :FIRST and :LAST order by NYURIXYOKU_DAY, M_NO",
      .with = {{"STAFF", dmdata.dmSYAINCODE}, {"FIRST", first}, {"LAST", last}},
      .columns = {{"新規", "SIN", 4}, oneOf({"分類", "NIXTUPOU_F", 8}, links), {d.other, d.otherName, 11},
          {"送信日", "NYURIXYOKU_DAY", 10}, {"送信時間", "NYURIXYOKU_TIME", 8},
          oneOf({"対象", "TAISYOU", 8}, targetKinds()), {"対象コード", "TAI_CODE", 10},
          {"対象先", "TAISYOU_NAME", 15}, oneOf({"件名", "KENMEI_F", 16}, mailSubjects()), {"年", "M_NEN", 4},
          {"月", "M_TUKI", 2}, {"内容", "NAIYOU", 28},
          oneOf({"読了", "DOKU_F", 4}, {{Mail::Unread, "未読"}, {Mail::Read, "読了"}})},
      .open =
          [](Listing &s, const Row &mail) {
            dmdata.dmDEN_NO = mail.integer("M_NO");
            s.show<TMAIL_DENFRM>(&s);
          },
      .searches = searches(d),
  };
  l.buttons = {
      printing({"メール" + d.word + "履歴", heading, without(l.columns, {"NIXTUPOU_F", "M_NEN", "M_TUKI"})})};
  return l;
}
}  // namespace

SCREEN(TMAIK_JIXYUSINFRM) {
  return list(owner,
      history({"受信", "メ ー ル 受 信 履 歴", "TAISXYOU_SYAIN_CODE", "送信者", "SYAIN", "SYAIN_CODE"}));
}

SCREEN(TMAIK_SOUSINRIREKIITI) {
  return list(owner, history({"送信", "メ ー ル  送 信 履 歴", "SYAIN_CODE", "送信先", "TAISIXYOU_SYAIN",
                         "TAISXYOU_SYAIN_CODE"}));
}

SCREEN(TMAIL_KENFRM) {
  const QList<Carried> subject{{"NO", &dmdata.dmKENMEI_F}, {"KENMEI", &dmdata.dmKENMEI}};
  clear(subject);
  const Picker subjects{
      .title = "メール件名選択",
      .rows = "select * from MAIL_KENMEIT order by \"NO\"",
      .columns = {{"件名", "KENMEI", 36}},
      .chosen = handing(subject),
  };
  return pick(owner, subjects);
}
