// Write-offs on screen: their menu, the four lists, and the one record that all their dialogs show.
#include "activity/mail.h"
#include "app/carried.h"
#include "app/masters/chosen.h"
#include "app/masters/menu_tools.h"
#include "app/open_record.h"
#include "customers/codes.h"
#include "customers/doors.h"
#include "doors.h"
#include "lists.h"
#include "platform/print/paper.h"
#include "write_off.h"

using namespace receivables;

namespace {

const QString noRows = "損金が、入力されていません";
const Choices decisions{
    {Approval::Approved, "承認"}, {Approval::Rejected, "却下"}, {Approval::Cancelled, "承認取消"}};
const Choices withdrawal{{WriteOff::Withdrawn, "削除"}};

const QList<Carried> application{{"HON_CODE", &dmdata.dmHON_CODE}, {"NAME", &dmdata.dmHON_NAME},
    {"HIHOMENNO", &dmdata.dmHIHOKENNNO}, {"NEN", &dmdata.dmNEN}, {"TUKI", &dmdata.dmTUKI},
    {"RIYOU_SEIKYU", &dmdata.dmRIYOUSA_SEIKYU}, {"M_URIAGE", &dmdata.dmM_KINGAKU}, {"SYAIN", &dmdata.dmSYAIN},
    {"SYAIN_CODE", &dmdata.dmSYAINCODE}, {"RIYUU", &dmdata.dmMIKOMI_NAIYOU}, {"D_N", &dmdata.dmDEN_NO}};
const QList<Carried> decision{{"SYOUNIN_F", &dmdata.dmSYOUNIN_F}, {"MISYOUNIN_RIYU", &dmdata.dmMIKOMI_NAIYOU},
    {"SYOUNIN_SYAIN", &dmdata.dmSYAIN}, {"SYOUNIN_SYAIN_CODE", &dmdata.dmSYAINCODE}};

class WriteOffDialog : public Screen {
public:
  Record r{"SONKIN_MASTER"};
  bool isView = false;  // Enter opened it, and a second Enter only closes it

  WriteOffDialog(QWidget *owner, const QString &title, qint64 NO_ID) : Screen(owner, title) {
    if (NO_ID)
      r.load("select * from SONKIN_MASTER where NO_ID = :NO", {{"NO", NO_ID}});
    else
      r.start();
    if (!r.size()) throw Refused(noRows);
    if (NO_ID && r.integer("SYOUNIN_F") == Approval::AppliedFor) takeBilling(r);  // as it is by now
    onlyShows = NO_ID;
    parts << panel("損金",
        {{"提供年月", row({month(r, "NEN", "TUKI"), nullptr}), 3},
            {"氏名", picked(
                         r, "NAME", [this] { pickUser(); }, 22)},
            {"コード", fixed(r, "HON_CODE", 11)}, {"被保険者番号", fixed(r, "HIHOMENNO", 12)},
            {"担当", fixed(r, "SYAIN", 22)}, {"伝票番号", fixed(r, "D_N", 11)},
            {"利用者請求額", fixed(r, "RIYOU_SEIKYU", 12, Look::Amount)},
            {"損金額", box(r, "M_URIAGE", 12, Look::Amount), 3}, {"損金理由", box(r, "RIYUU", 76), 3}},
        3);
    onlyShows = false;
  }

  void add(const QString &title, const QList<Entry> &entries) { parts << panel(title, entries, 1); }
  QWidget *state(const QString &column, const Choices &words, QList<QWidget *> buttons = {}) {
    return row(buttons << fixed(r, column, 10, Look::Plain, words) << nullptr);
  }
  void confirmWith(const QList<Carried> &results) {
    hand(r.row(), results);
    accept();
  }

  bool run(const std::function<void()> &close = {}) {
    const QList<QWidget *> foot{ofUser("実績", {Link::ServiceRecord}, "D_N"),
        ofUser("利用者", {Link::User}, "HON_CODE"), aside("メール", [this] { mail(); }), nullptr,
        close ? button("閉じる", close) : closeButton()};
    arrange(column(parts << row(foot)));
    if (isView) foot.last()->setFocus();
    return exec() == QDialog::Accepted;
  }

private:
  QList<QWidget *> parts;

  qint64 user() const {
    refuseAny({needs(r, "HON_CODE", "利用者が、選択されていません")});
    return r.integer("HON_CODE");
  }
  QWidget *ofUser(const QString &caption, Link link, const QString &number) {
    return aside(caption, [=, this] { openRecord(this, {link.to, r.integer(number), user()}); });
  }
  void mail() {
    mailAboutServiceRecord(this,
        {Target::User, user(), r.text("NAME"), r.text("HIHOMENNO"), r.integer("SYAIN_CODE"), r.text("SYAIN")},
        r.integer("D_N"));
  }
  void pickUser() {
    refuseAny(
        {needs(r, "NEN", "提供年を入力してください。"), needs(r, "TUKI", "提供月を入力してください。")});
    if (!show<ThonzenkenSAKUfrm>(this)) return;  // who has died owes, too
    const QList<Carried> chosen = application.first(3);
    take(r, 0, chosen);
    const QString nothing = takeBilling(r);
    if (nothing.isEmpty()) return;
    for (const Carried &c : chosen) r.set(c.column, {});
    throw Refused(nothing);
  }
};

QList<Field> columns(const QString &captions) {
  static const QList<Field> all{{"損金番号", "NO_ID", 8}, oneOf({"削除", "SAKU_F", 4}, withdrawal),
      oneOf({"承認", "SYOUNIN_F", 8}, decisions), {"承認者", "SYOUNIN_SYAIN", 10},
      {"却下理由", "MISYOUNIN_RIYU", 24}, {"登録日", "NYURIXYOKU_DAY", 10}, {"申請日", "NYURIXYOKU_DAY", 10},
      {"承認日", "SYOUNIN_DAY", 10}, {"登録者", "TOU_SYAIN"}, {"コード", "HON_CODE", 6},
      {"被保険者番号", "HIHOMENNO", 11}, {"氏名", "NAME", 14}, {"利用者名", "NAME"},
      {"提供年", "NENTUKI", 16}, {"提供月", "NENTUKI"}, {"提供年月", "NENTUKI"},
      sumOf("損金額", "M_URIAGE", 7), sumOf("損金", "M_URIAGE", 9), {"担当", "SYAIN", 10},
      {"理由", "RIYUU", 28}, {"損金理由", "RIYUU"}};
  return fieldsCaptioned(all, captions);
}

List writeOffs(const QString &title, const QString &condition, const QString &firstCaptions) {
  const auto addMonth = [](RowSet &rows) {
    rows.compute("NENTUKI", Kind::Text, [](const Row &r) { return monthIn(r, "", "提供分"); });
  };
  return {.title = title,
      .period = menuHeading(),
      .rows = "select * from SONKIN_MASTER where " + condition + " order by NO_ID",
      .with = {{"APPLIED", Approval::AppliedFor}, {"IN_FORCE", WriteOff::InForce},
          {"FIRST", dmdata.dmSENTAKU_DAY1}, {"LAST", dmdata.dmSENTAKU_DAY2}},
      .prepare = addMonth,
      .columns = columns(firstCaptions + " コード 被保険者番号 氏名 提供年 損金額 担当 理由"),
      .table = "SONKIN_MASTER"};
}

const QString pending = "SYOUNIN_F = :APPLIED and SAKU_F = :IN_FORCE",
              pendingInPeriod = pending + " and NYURIXYOKU_DAY between :FIRST and :LAST",
              decidedInPeriod = "SYOUNIN_DAY between :FIRST and :LAST";

template <class Dialog>
bool confirmed(Listing &s, const Row &r) {
  hand(r, {{"NO_ID", &dmdata.dmMNO_ID}, {"SAKU_F", &dmdata.dmSAKU_F}});
  return s.show<Dialog>(&s);
}

bool writeEach(Listing &s, const std::function<void(Transaction &, const Row &)> &write) {
  if (!s.rows.size()) throw Refused(noRows);
  return s.write([&](Transaction &t) {
    for (const Edited &r : s.rows.edited()) write(t, r);
    s.rows.written(t);
  });
}

}  // namespace

SCREEN(TSONKIN_SINKI_FRM) {
  WriteOffDialog d(owner, "損 金 新 規 申 請 登　録", 0);
  for (const char *column : {"NEN", "TUKI"}) d.r.rule(column, [&] { takeBilling(d.r); });
  return d.run([&] {
    checkApplication(d.r);
    d.confirmWith(application);
  });
}

SCREEN(TSONKIN_SINKDENWA) {
  WriteOffDialog d(owner, "損　金　　確　認", dmdata.dmMNO_ID);
  d.isView = true;
  d.r.set("SAKU_F", dmdata.dmSAKU_F);
  d.add("申請", {{"状態", d.state("SAKU_F", withdrawal,
                              {d.aside("削除", [&] { d.r.set("SAKU_F", WriteOff::Withdrawn); })})}});
  return d.run([&] { d.confirmWith({{"SAKU_F", &dmdata.dmSAKU_F}}); });
}

SCREEN(TSONKIN_SYOUNINFRM) {
  WriteOffDialog d(owner, "損　金 承　認", dmdata.dmMNO_ID);
  d.r.set("SYOUNIN_F", {});
  d.r.set("SYOUNIN_SYAIN", dmdata.dmKAKU_SYAIN);
  d.r.set("SYOUNIN_SYAIN_CODE", dmdata.dmKAKU_SYAIN_CODE);
  const auto decide = [&](Approval::Code code) {
    return d.aside(decisions.text(code), [&, code] {
      d.r.set("SYOUNIN_F", code);
      d.focus("MISYOUNIN_RIYU");
    });
  };
  d.add("決裁",
      {{"決定", d.state("SYOUNIN_F", decisions, {decide(Approval::Approved), decide(Approval::Rejected)})},
          {"却下理由", d.box(d.r, "MISYOUNIN_RIYU", 76)},
          {"承認者", staffBox(d, d.r, "SYOUNIN_SYAIN", "SYOUNIN_SYAIN_CODE")}});
  return d.run([&] {
    refuseAny({needs(d.r, "SYOUNIN_F", "承認または、却下を選択してください"),
        needs(d.r, "MISYOUNIN_RIYU", "却下の場合却下理由を必ず入力してください",
            d.r.integer("SYOUNIN_F") == Approval::Rejected)});
    d.confirmWith(decision);
  });
}

SCREEN(TSONKIN_SYOUNINDENFRM) {
  WriteOffDialog d(owner, "損　金 承　認", dmdata.dmMNO_ID);
  d.isView = true;
  d.add("決裁", {{"決定", d.state("SYOUNIN_F", decisions)}, {"却下理由", d.fixed(d.r, "MISYOUNIN_RIYU", 76)},
                    {"承認者", d.fixed(d.r, "SYOUNIN_SYAIN", 16)}});
  return d.run();
}

SCREEN(TSONKIN_SYOUNIN_DEL_FRM) {
  WriteOffDialog d(owner, "損　金 取　消", dmdata.dmMNO_ID);
  QWidget *cancel = deleting(d.button("損金取消", [&] { d.r.set("SYOUNIN_F", Approval::Cancelled); }));
  d.add("決裁",
      {{"承認者", d.fixed(d.r, "SYOUNIN_SYAIN", 16)}, {"状態", d.state("SYOUNIN_F", decisions, {cancel})}});
  return d.run([&] {
    if (d.r.integer("SYOUNIN_F") != Approval::Cancelled)
      throw Refused("損金取り消ボタンをクリックしてください");
    d.save([&](Transaction &t) { cancelWriteOff(t, d.r.integer("NO_ID")); });
  });
}

SCREEN(TSONKIN_TOUROKU_SINKI_FRM) {
  List l = writeOffs("損 金 登 録", "false", "");
  const auto enter = [](Listing &s) {
    if (!s.show<TSONKIN_SINKI_FRM>(&s)) return;
    const int row = s.rows.add();
    take(s.rows, row, application);
    s.grid->selectRow(row);
  };
  l.buttons = {{"登録", enter}, removal("削除", "選択中の登録を削除します")};
  return listClosedBy(owner, l, [](Listing &s) {
    if (!s.rows.size()) throw Refused(noRows);
    if (!s.write([&](Transaction &t) { applyForWriteOffs(t, s.rows); })) return;
    preview(&s, Paper{.title = "損金承認申請書",
                    .period = "登録者　" + dmdata.dmKAKU_SYAIN,
                    .rows = s.rows,
                    .paper = A4,
                    .columns = columns("被保険者番号 コード 氏名 提供月 損金理由 担当 損金 承認"),
                    .seal = 15});
    s.accept();
  });
}

SCREEN(TSONKIN_KENSAKU_FRM1) {
  List l = writeOffs("損 金 申 請 検 索", pendingInPeriod, "削除 登録日");
  const QString period = "登録日　" + fromTo(dmdata.dmSENTAKU_DAY1, dmdata.dmSENTAKU_DAY2);
  l.open = [](Listing &s, const Row &r) {
    if (confirmed<TSONKIN_SINKDENWA>(s, r)) s.set("SAKU_F", dmdata.dmSAKU_F);
  };
  return listClosedBy(owner, l, [=](Listing &s) {
    if (!writeEach(s, [](Transaction &t, const Row &r) { withdrawWriteOff(t, r.integer("NO_ID")); })) return;
    s.reload();
    if (s.rows.size())
      preview(s, {"損 金 申 請 一 覧", period,
                     columns("登録日 コード 被保険者番号 登録者 担当 提供年月 利用者名 損金 理由 承認")});
    s.accept();
  });
}

SCREEN(TSONKIN_KENSAKU_FRM) {
  List l = writeOffs("損 金 承　認　処　理", pending, "承認 却下理由 申請日");
  l.open = [](Listing &s, const Row &r) {
    if (confirmed<TSONKIN_SYOUNINFRM>(s, r)) take(s.rows, s.grid->row(), decision);
  };
  return listClosedBy(owner, l, [](Listing &s) {
    if (writeEach(s, decideWriteOff)) s.accept();
  });
}

SCREEN(TSONKIN_SYOUNIN_ZUMI_KENSAKU_FRM) {
  List l = writeOffs("損 金 承　認　検　索", decidedInPeriod, "損金番号 承認者 承認 却下理由 承認日");
  const QString period = "承認日" + fromTo(dmdata.dmSENTAKU_DAY1, dmdata.dmSENTAKU_DAY2) + "まで";
  l.period += "　　" + period;
  l.columns = untotalled(l.columns);  // rejected ones are among them
  l.open = confirmed<TSONKIN_SYOUNINDENFRM>;
  return listClosedBy(owner, l, [=](Listing &s) {
    preview(s, {"損 金 承 認　検　索 一 覧", period,
                   untotalled(columns(
                       "承認日 コード 承認者 担当 提供年月 利用者名 損金 理由 承認 却下理由 損金番号"))});
    s.accept();
  });
}

SCREEN(TSONKIN_MENYU_FRM) {
  const HandPeriod period = into(dmdata.dmSENTAKU_DAY1, dmdata.dmSENTAKU_DAY2);
  const PeriodBoxes applied = lastDays(10, period), decided = lastDays(10, period);
  const NumberBox number(dmdata.dmMNO_ID, "損金番号を入力してください");
  const auto where = [](const QString &condition) {
    return Wanted{"SONKIN_MASTER where " + condition,
        {{"APPLIED", Approval::AppliedFor}, {"APPROVED", Approval::Approved},
            {"IN_FORCE", WriteOff::InForce}}};
  };
  const Command search =
      ifAny({applied}, where(pendingInPeriod), "期間中に申請中は、ありません", opens<TSONKIN_KENSAKU_FRM1>);
  const Command past = ifAny(
      {decided}, where(decidedInPeriod), "期間中に承認はありません", opens<TSONKIN_SYOUNIN_ZUMI_KENSAKU_FRM>);
  const Command cancel =
      ifAny({number}, where("NO_ID = :NUMBER and SAKU_F = :IN_FORCE and SYOUNIN_F = :APPROVED"),
          "該当する損金登録は、ないもしくは、承認されていません", opens<TSONKIN_SYOUNIN_DEL_FRM>);
  const MenuGroup apply{"申請", {{"損金新規申請", opens<TSONKIN_TOUROKU_SINKI_FRM>}}};
  const MenuGroup searches{"検索", {{"申請日", applied, {{"損金申請検索・申請書再印刷", search}}},
                                       {"承認日", decided, {{"損金承認済検索", past}}}}};
  const MenuGroup cancelling{"取り消し", {{"承認番号", number, {{"損金取り消し", cancel}}}}};
  return menu(owner, {.title = "損　金　処　理",
                         .heading = menuHeading(),
                         .pages = {{"", {apply}, {{searches, cancelling}}}}});
}
