// Lists of prospects: a staff member's with their months, the whole firm's, one customer's.
#include "activity/doors.h"
#include "activity/target.h"
#include "app/business_names.h"
#include "app/carried.h"
#include "app/masters/chosen.h"
#include "app/masters/doors.h"
#include "app/masters/menu_tools.h"
#include "app/open_record.h"
#include "customers/codes.h"
#include "platform/forms/list_paper.h"
#include "prospect.h"

namespace {
const QString noneDue = "期限内の見込みは、ありません";

QList<Field> columns(const QStringList &captions) {
  const QList<Field> known{{"担当", "SYAIN", 12}, oneOf({"対象先", "TAISYOU_CODE", 8}, targetKinds()),
      {"コード", "CODE", 7}, {"氏名", "NAME", 22}, oneOf({"件名", "MIKOMI_T", 9}, businessNames()),
      oneOf({"見込項目", "MIKOMI_KOUMOKU_CODE", 18}, prospectItems()), {"見込内容", "MIKOMI_NAIYOU", 40},
      {"入力日", "NYURIXYOKU_DAY", 10}, {"見込期限", "MIKOMI_KIGEN", 10},
      {"見込額", "MIKOMI_GAKU", 11, Look::Total}};
  return fieldsCaptioned(known, captions.join(' '));
}
const QStringList usual{"対象先", "コード", "氏名", "件名", "見込項目", "見込内容", "見込期限", "見込額"};

Action printing(const QString &title, const QString &heading, const QStringList &captions) {
  ListPaper paper{title, heading, without(columns(captions), {"MIKOMI_KOUMOKU_CODE"}), A4};
  for (Field &f : paper.columns)
    if (f.name == "MIKOMI_T") f.caption = "見込件名";
  return ::printing(paper);
}

Action analysis(const Prospects &p) {
  return {"見込項目分析", [p](Listing &s) {
            p.hand();
            s.show<TMIKOMI_KOUMOKU_BUNFRM>(&s);
          }};
}

Search bySubject(const QString &caption) {
  Search s = searchByBusiness();
  s.caption = caption;
  s.column = "MIKOMI_T";
  return s;
}

}  // namespace

List prospectList(
    const QString &title, const QString &heading, const Prospects &p, const QStringList &captions) {
  return {
      .title = title,
      .period = heading,
      .rows = "select * from " + p.rows() + " order by MIKOMI_KIGEN, SYAIN_CODE, NO_ID",
      .with = p.with(),
      .columns = columns(captions),
      .open =
          [](Listing &s, const Row &r) {
            if (r.integer("NIXTUPOU_NO") > 0) openRecord(&s, {Link::DailyReport, r.integer("NIXTUPOU_NO")});
          },
      .buttons = {targetCard("TAISYOU_CODE")},
      .searches = {searchByTargetKind("TAISYOU_CODE"), bySubject("件名"),
          {.caption = "件名+対象", .column = {}, .missing = {}, .together = {"TAISYOU_CODE", "MIKOMI_T"}}},
      .closeCaption = "終了",
  };
}

namespace {
// What is added and deleted is stored by the closing button.
void keptBy(qint64 staff, List &l) {
  const auto add = [staff](Listing &s) {
    handStaff(staff);
    if (s.show<Tmikomi_sinki_frm>(&s)) s.grid->go(addProspect(s.rows));
  };
  l.buttons << Action{"追加", add} << removal("削除", "この見込み内容を削除します。");
  l.table = "NIXTUPOU_MIKOMI";
}

QString staffHeading(qint64 staff) { return "担当　" + staffName(staff); }

QWidget *bucket(Listing &s, qint64 staff, int monthsAhead, bool andLater) {
  const Month month = Month::current() + monthsAhead;
  const Prospects p = andLater ? Prospects{.staff = staff, .from = month.first()} : Prospects{staff, month};
  auto *sums = new Record;
  sums->setParent(&s);
  const auto addUp = [=] {
    sums->load("select count(*) KEN, cast(sum(MIKOMI_GAKU) as bigint) GAKU from " + p.rows(), p.with());
  };
  addUp();
  const auto open = [=, &s] {  // both lists show the same prospects, and both change them
    if (!s.store()) return;
    needRows({p.rows(), p.with()}, noneDue);
    p.hand();
    focusMonth(month);
    if (andLater)
      s.show<TMIKOMI_ITIRANKIKANIKOUFRM>(&s);
    else
      s.show<TMIKOMI_ITIRANKIKANFRM>(&s);
    s.reload();
  };
  const QString later = andLater ? "以降" : "";
  const QString caption =
      QStringList{"当月", "翌月"}.value(monthsAhead, QString("%1ヵ月後").arg(monthsAhead)) + later;
  QWidget *count = s.row({s.fixed(*sums, "KEN", 4), s.note("件"), nullptr});
  QWidget *amount = s.fixed(*sums, "GAKU", 11, Look::Amount);
  s.follow(s.rows, amount, addUp);
  return s.panel(
      caption, {{"", s.column({s.note(month.text() + later), count, amount, s.button("内訳", open)})}}, 1);
}

QWidget *buckets(Listing &s, qint64 staff) {
  constexpr int last = 8;
  QList<Entry> all;
  for (int ahead = 0; ahead <= last; ++ahead) all << Entry{"", bucket(s, staff, ahead, ahead == last)};
  return s.panel("担　当　見　込 月　別　集　計", all, last + 1);
}

List ofStaffInPeriod(const Prospects &p, const QString &ending, const QStringList &captions) {
  const QString heading = "見込期間　" + monthInFocus().text() + ending + "　　" + staffHeading(p.staff);
  List l = prospectList("担　当　　見　込　一　覧　期　間", heading, p, captions);
  if (p.due.year) l.buttons << analysis(p);
  keptBy(p.staff, l);
  l.buttons << printing("見　込　一　覧（担当期間）", heading, usual);
  return l;
}

QWidget *toStaffList(Screen &s) {
  const PickedBox staff = staffChoice("担当者を選択してください。");
  return s.row({s.captioned("担当", staff.make(s)),
      s.button("担当者", [=, &s] { given({staff}, opens<TMIKOMI_ITIRANFRM>)(s); }),
      s.button("担当者別", [&s] { s.show<TMIKOMI_SYUKEIFRM>(&s); })});
}

QWidget *toMonthList(Screen &s) {
  auto *due = new Record({{"MIKOMI_NEN", Kind::Integer}, {"MIKOMI_TUKI", Kind::Integer}});
  due->setParent(&s);
  const auto open = [=, &s] {
    if (isEmpty((*due)["MIKOMI_NEN"]) || isEmpty((*due)["MIKOMI_TUKI"]))
      throw Refused("見込期限年または、月が入力されていません");
    const Prospects p{.due = Month(due->integer("MIKOMI_NEN"), due->integer("MIKOMI_TUKI"))};
    needRows({p.rows(), p.with()}, noneDue);
    p.hand();
    s.show<TMIKOMI_ITIRANZENKIKANFRM>(&s);
  };
  return s.row({s.captioned("見込期限", dueMonthBoxes(s, *due, 2007, "月")), s.button("期間検索", open)});
}

List ofCompany(const Prospects &p, const QString &ending, const QString &heading) {
  const QStringList captions = QStringList{"担当"} + usual;
  List l = prospectList("全　社　見　込　　一　覧" + ending, heading, p, captions);
  l.buttons << analysis(p) << printing("全　社　見　込　一　覧" + ending, heading, captions);
  l.above = [p](Listing &s) {
    return p.due.year ? s.row({toStaffList(s), nullptr}) : s.row({toStaffList(s), nullptr, toMonthList(s)});
  };
  return l;
}

const QStringList ofOneTarget{"件名", "見込項目", "見込内容", "見込額", "入力日", "見込期限", "担当"};
}  // namespace

SCREEN(TMIKOMI_ITIRANFRM) {
  const Prospects p = Prospects::handed(ProspectScope::Staff);
  List l = prospectList("担　当　全　見　込　一　覧", staffHeading(p.staff), p, usual);
  l.buttons << analysis(p);
  keptBy(p.staff, l);
  l.buttons << printing("見　込　一　覧", l.period, usual);
  l.above = [p](Listing &s) { return buckets(s, p.staff); };
  return list(owner, l);
}

SCREEN(TMIKOMI_ITIRANKIKANFRM) {
  return list(owner, ofStaffInPeriod(Prospects::handed(ProspectScope::StaffMonth), {}, usual));
}

SCREEN(TMIKOMI_ITIRANKIKANIKOUFRM) {
  QStringList captions = usual;
  captions.removeOne("見込項目");
  return list(
      owner, ofStaffInPeriod({.staff = dmdata.dmSYAINCODE, .from = dmdata.dmKIKAN2_DAY1}, "以降", captions));
}

SCREEN(TMIKOMI_ITIRANZENFRM) {
  return list(owner, ofCompany(Prospects::handed(ProspectScope::Company), {}, {}));
}

SCREEN(TMIKOMI_ITIRANZENKIKANFRM) {
  const Prospects p = Prospects::handed(ProspectScope::CompanyMonth);
  return list(owner, ofCompany(p, "（期間指定）", "見込期限　" + p.due.text()));
}

SCREEN(TMIKOMI_TA_FRM) {
  const Prospects p{.target = dmdata.dmHON_CODE};
  const Rows first = connection->rows("select first 1 NAME, HIHOKENNO from " + p.rows(), p.with());
  const auto of = [&](const char *column) { return first.isEmpty() ? QString() : first[0].text(column); };
  const QString code = QString("コード　%1　　").arg(p.target);
  List l = prospectList("見　込　　一　覧", code + "対象先　" + of("NAME"), p,
      {"対象先", "件名", "見込内容", "見込額", "入力日", "見込期限", "担当"});
  l.searches = {bySubject("件名絞込")};
  l.buttons.clear();
  keptBy(dmdata.dmSYAINCODE, l);
  l.buttons << printing("見　込　一　覧",
      code + "被保険者番号　" + of("HIHOKENNO") + "　　氏名　" + of("NAME"),
      {"件名", "見込内容", "見込期限", "見込額", "担当"});
  return list(owner, l);
}

SCREEN(Tmikomi_mente_RIYOU_FRM) {
  const qint64 staff = dmdata.dmSYAINCODE ? dmdata.dmSYAINCODE : dmdata.dmKAKU_SYAIN_CODE;
  const Concerned user{
      Target::User, dmdata.dmHON_CODE, dmdata.dmHON_NAME, dmdata.dmHIHOKENNNO, staff, staffName(staff)};
  const Prospects p{.target = user.code};
  const auto add = [user](Listing &s) {
    handConcerned(user);
    dmdata.dmMIKOMI_KOUMOKU_CODE = 0;
    if (s.show<Tmikomi_sinki_CARDfrm>(&s)) s.grid->go(addProspect(s.rows));
  };
  const List l{
      .title = "見込みメンテナンス",
      .period = QString("コード　%1　　氏名　").arg(user.code) + user.name,
      .rows = "select * from " + p.rows() + " order by MIKOMI_KIGEN, NO_ID",
      .with = p.with(),
      .columns = columns(ofOneTarget),
      .buttons = {{"見込追加", add}, removal("見込削除", "この見込み内容を削除します。")},
      .table = "NIXTUPOU_MIKOMI",
  };
  return list(owner, l);
}
