// What staff do besides vouchers: mails, visits and prospects.
#include "activity/codes.h"
#include "activity/mail.h"
#include "activity/prospects/prospect.h"
#include "activity/schedule.h"
#include "customers/codes.h"
#include "firm.h"

namespace sample {

enum Kind { NoTarget, AUser, AnOffice, ACareManager, InHouse };

static const struct {
  int from, to, daysAgo, subject;  // of MAIL_KENMEIT
  Kind kind;
  int code;
  bool read;
  int deadline;  // in so many days from then, 0 for none
  const char *text;
} mails[] = {
    {3, 1, 6, 13, ACareManager, 206, true, 0, "北原さんが、新しいスロープのカタログを希望されています。"},
    {1, 3, 5, 13, ACareManager, 206, true, 0, "カタログは、今週中に届けてください。"},
    {6, 7, 4, 11, AUser, 1053, false, 5, "今井様の口座振替の用紙が、まだ届いていません。"},
    {5, 4, 3, 11, AUser, 1045, true, 2, "中島様の歩行車は、予定どおり入荷します。"},
    {4, 5, 2, 11, AUser, 1050, false, 0, "鳥羽様の改修の見積書を机の上に置きました。確認をお願いします。"},
    {2, 1, 1, 11, AUser, 1015, false, 3,
        "降旗様の認定期限が切れています。ケアマネの古畑さんに、新しい被保険者証の写しをお願いしました。"},
    {5, 1, 0, 11, AUser, 1040, false, 0, "原様の車いすは昨日配送の予定でした。納品完了処理をお願いします。"},
    {1, 2, 0, 12, AnOffice, 102, false, 2,
        "カッコウさんから、来月のサービス担当者会議の日程の相談が来ています。"},
};

static const struct {
  Kind kind;
  int code, business, item, amount,
      months;  // business: 1 rental, 2 sale, 3 renovation; expected in so many months
  const char *text;
} prospects[] = {
    {AUser, 1056, 1, 0, 15000, 0, "車いすを試用中。気に入ればレンタルへ切替え。"},
    {AUser, 1011, 2, 4, 26180, 0, "浴槽手すりと浴槽台。見積りを渡した。"},
    {AUser, 1010, 2, 4, 22000, 1, "退院後の入浴に、シャワーチェアを検討。"},
    {AUser, 1023, 3, 10, 90000, 2, "玄関の上がり框に手すりと踏み台。"},
    {AUser, 1032, 1, 0, 3000, 1, "歩行車の追加を相談。"},
    {AUser, 1045, 3, 10, 168000, 3, "和式便器の取替え。家族の同意待ち。"},
    {AnOffice, 102, 1, 0, 120000, 1, "新しい担当利用者10名の紹介が見込める。"},
    {AnOffice, 105, 2, 11, 60000, 2, "デイサービスの消耗品をまとめて。"},
    {ACareManager, 207, 1, 0, 45000, 0, "退院予定の方へベッド一式。"},
    {ACareManager, 201, 1, 0, 30000, 5, "春に在宅復帰の予定。"},
    {AnOffice, 101, 2, 12, 240000, 10, "来年度の予算で、貸出用の車いすを買替え。"},
};

static const struct {
  int days, staff, action;  // from now; of NIXTUPOU_KOUDOU_T
  Kind kind;
  int code;
  const char *text;
} visits[] = {
    {0, 1, 12, ACareManager, 201, "新しいベッドのカタログを届ける"},
    {1, 1, 6, AUser, 1001, "車いすの使い心地を確認"},
    {2, 2, 11, AnOffice, 102, "来月の担当者会議の打合せ"},
    {2, 3, 13, ACareManager, 206, "征矢野様の担当者会議"},
    {3, 4, 5, AUser, 1045, "トイレの改修の相談"},
    {4, 1, 15, InHouse, 0, "営業会議"},
    {4, 2, 15, InHouse, 0, "営業会議"},
    {6, 3, 11, AnOffice, 105, "年末の挨拶"},
    {9, 1, 11, AnOffice, 101, "利用者の状況報告"},
    {12, 7, 6, AUser, 1053, "ベッドの高さを調整"},
};

// Anybody whom a mail, a visit or a prospect is about.
static Row target(Kind kind, int code) {
  return connection->row(R"(
      select * from (
        select 1 KIND, HON_CODE CODE, NAME, HIHOKENNNO, SYAINCODE, SYAIN from HON_MASTER union all
        select 2, SYSETU_CODE, SYSSETU_NME, null, SYAINCODE, SYAIN from SISETU_T union all
        select 3, KEAMANECODE, KEAMANENAME, null, SYAINCODE, SYAIN from KEAMANETABLE union all
        select 4, 0, '社内', null, null, null from RDB$DATABASE)
      where KIND = :KIND and CODE = :CODE)",
      {{"KIND", int(kind)}, {"CODE", code}});
}

static Concerned concerning(Kind kind, int code, qint64 staff) {
  const Row whom = target(kind, code);
  return {kind, code, whom.text("NAME"), whom.text("HIHOKENNNO"), staff, staffName(staff)};
}

static void addMails(Transaction &t, QDate today) {
  for (const auto &m : mails) {
    const As sender(m.from);
    Clock::set(today.addDays(-m.daysAgo), {9, 10 + m.to * 7});
    handMail(MailLink::Card, MailSubject::Code(m.subject), concerning(m.kind, m.code, m.to));
    Record mail("MAIL_MASTER");
    startHandedMail(mail);
    mail.set("NAIYOU", m.text);
    if (m.deadline) mail.set("HENTOU_DAY", Clock::today().addDays(m.deadline));
    if (m.read) mail.set("DOKU_F", Mail::Read);
    mail.apply(t);
  }
}

// A question about a voucher, and its answer
static void addConversation(Transaction &t, QDate today) {
  const As sender(6);
  Clock::set(today.addDays(-2), {11, 20});
  sendNotice(t,
      t.row(
          "select first 1 * from DEN_KANRYOU where KENMEI_F = :RENTAL and SYAINCODE = 1 order by DEN_NO desc",
          {{"RENTAL", Business::Rental}}),
      MailSubject::Voucher, "契約書の控えが、まだ事務に届いていません。");
  Record question("MAIL_MASTER"), reply("MAIL_MASTER");
  question.load(t, "select first 1 * from MAIL_MASTER order by M_NO desc");
  question.set("DOKU_F", Mail::Read);
  question.apply(t);
  Clock::set(today.addDays(-1));
  startReply(reply, question.row());
  reply.set("NAIYOU", "明日の朝、事務所へ持っていきます。");
  reply.apply(t);
}

// The large firm's five years: everybody writes each colleague a mail a day.
static void addOldMails(Transaction &t, QDate today) {
  for (QDate day = today.addYears(-5); day < today; day = day.addDays(1))
    t.run(R"(
        insert into MAIL_MASTER (SYAIN_CODE, SYAIN, TAISXYOU_SYAIN_CODE, TAISIXYOU_SYAIN, NYURIXYOKU_DAY,
          NYURIXYOKU_TIME, KENMEI_F, NAIYOU, DOKU_F, HB_F, HEN_F, SIN)
        select A.SYAINCODE, A.SYAIN, B.SYAINCODE, B.SYAIN, :SENT, time '17:00', :SUBJECT,
          '本日の日報を登録しました。', :SEEN, :NAMED, :TURN, '新規'
        from SYAIN_ZAISYOKU A join SYAIN_ZAISYOKU B on B.SYAINCODE <> A.SYAINCODE)",
        {{"SENT", day}, {"SUBJECT", MailSubject::DailyReport}, {"SEEN", Mail::Read},
            {"NAMED", Addressing::Named}, {"TURN", MailTurn::New}});
}

static void addProspects(Transaction &t, const Firm &firm) {
  Clock::set(firm.today.addDays(-9));
  RowSet all("NIXTUPOU_MIKOMI");
  all.clear();
  for (const auto &p : prospects) {
    const Row whose = target(p.kind, p.code);
    const Month deadline = firm.month() + p.months;
    Record typed("NIXTUPOU_MIKOMI");
    typed.start();
    ::put(typed, 0,
        {{"TAISYOU_CODE", int(p.kind)}, {"CODE", p.code}, {"HIHOKENNO", whose["HIHOKENNNO"]},
            {"NAME", whose["NAME"]}, {"MIKOMI_T", p.business}, {"MIKOMI_KOUMOKU_CODE", p.item},
            {"MIKOMI_GAKU", p.amount}, {"MIKOMI_NAIYOU", p.text}, {"SYAIN_CODE", whose["SYAINCODE"]},
            {"SYAIN", whose["SYAIN"]}, {"MIKOMI_NEN", deadline.year}, {"MIKOMI_TUKI", deadline.month}});
    handProspect(typed);
    addProspect(all);
  }
  all.apply(t);
}

static void addVisits(Transaction &t, QDate today) {
  Clock::set(today);
  for (const auto &v : visits) {
    const Row action =
        connection->row("select * from NIXTUPOU_KOUDOU_T where KOUDOU_CODE = :CODE", {{"CODE", v.action}});
    schedule(t, concerning(v.kind, v.code, v.staff),
        {.day = today.addDays(v.days),
            .BUNRUI_F = action.integer("BUNRUI_F"),
            .YOTEI_COUDOU_CODE = v.action,
            .YOTEI = action.text("KOUDOU_NAIYOU"),
            .YOTEI_NAIYOU = v.text});
  }
}

void addActivity(const Firm &firm) {
  Transaction t;
  addMails(t, firm.today);
  addConversation(t, firm.today);
  if (firm.large) addOldMails(t, firm.today);
  addProspects(t, firm);
  addVisits(t, firm.today);
  t.commit();
}

}  // namespace sample
