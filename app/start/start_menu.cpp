// The start menu: what waits for the signed-in staff member, and the way into every area.
#include <QGroupBox>

#include "activity/codes.h"
#include "activity/doors.h"
#include "analytics/codes.h"
#include "analytics/doors.h"
#include "app/carried.h"
#include "app/codes.h"
#include "app/masters/doors.h"
#include "app/masters/menu_tools.h"
#include "app/open_record.h"
#include "app/settings.h"
#include "claims/monthly/doors.h"
#include "customers/doors.h"
#include "customers/menu_boxes.h"
#include "customers/office_rentals.h"
#include "doors.h"
#include "payments/codes.h"
#include "payments/doors.h"
#include "platform/forms/soon.h"
#include "purchasing/doors.h"
#include "rental/delivery/doors.h"
#include "rental/lines/doors.h"
#include "rental/reports/reports.h"
#include "rental/vouchers/deficiencies.h"
#include "rental/vouchers/doors.h"
#include "sales/doors.h"
#include "sales/invoices.h"

namespace {

QList<Column> integers(const QStringList &names) {
  QList<Column> all;
  for (const QString &name : names) all << Column{name, Kind::Integer};
  return all;
}
const QStringList deficient{"SINSEI", "KIGEN", "YOBOU", "TANI", "STOP", "MIKAN"};

HandPeriod handedPeriod() { return into(dmdata.dmSENTAKU_DAY1, dmdata.dmSENTAKU_DAY2); }

qint64 countInvoices() { return connection->integer("select count(*) from " + invoicesDue); }

qint64 writeOffsAsked() {
  return connection->integer(
      "select count(*) from SONKIN_MASTER where SYOUNIN_F = :ASKED and SAKU_F = :IN_FORCE",
      {{"ASKED", Approval::AppliedFor}, {"IN_FORCE", WriteOff::InForce}});
}

// Customers

MenuGroup inspections() {
  const PeriodBoxes days(Month::current().first(), Clock::today(), handedPeriod());
  const auto monthsAgo = [days](int months) {
    return [=](Screen &) {
      const Month m = Month::current() - months;
      days.set(m.first(), qMin(m.last(), Clock::today()));
    };
  };
  return {"レンタル点検", {
                              {"期間", days},
                              {"", MenuBoxes(),
                                  {{"当月", monthsAgo(0)}, {"前月", monthsAgo(1)}, {"前々月", monthsAgo(2)},
                                      {"レンタル点検", given({days}, openInspectionReports)}}},
                          }};
}

MenuGroup currentServices() {
  const PickedBox office = officeChoice("事業者を選択してください"),
                  user = userChoice("利用者が、選択されていません");
  const Command ofUser = ifAny({user},
      {"RENTARU_TYU where HON_CODE = :USER and HAJIME <= :LAST and OWARI >= :FIRST",
          daysOf(Month::current())},
      "現在レンタルは、されていません", opens<Trentarugen_DENFRM>);
  return {"現在の提供",
      {
          {"事業者", office, {{"事業者実績表", given({office}, [](Screen &s) { showRunningRentals(&s); })}}},
          {"利用者", user, {{"確認", ofUser}}},
      }};
}

MenuGroup pastServices() {
  const MonthBoxes month(Month::current() - 1, [](Month chosen) {
    if (chosen >= Month::current()) throw Refused("前月以降の提供表は、作成されておりません。");
    handMonth(chosen);
  });
  const PickedBox office = officeChoice("事業者を選択してください");
  const PickedBox user = userChoice("利用者名が、選択されていません。先に事業者を選択してください。");
  const QString served = "TEIKYOU_YUKOU where NEN = :NEN and TUKI = :TUKI";
  const Command all =
      ifAny({month}, {served}, "前月の提供表は、まだ作成されていません", opens<Tservicefrm_kZEN>);
  const Command ofOffice = ifAny({office, month}, {served + " and SYISETU_CODE = :OFFICE"},
      "選択された施設の実績はありません", opens<Tservicefrm_k>);
  const Command ofUser = [=](Screen &s) {
    const Parameters whose = user.give();
    const qint64 record = connection->integer(
        "select min(D_N + 0) from " + served + " and HON_CODE = :USER", whose + month.give());
    if (!record) throw Refused("選択された利用者の実績はありません");
    openRecord(&s, {Link::ServiceRecord, record});
  };
  return {"過去の実績", {
                            {"年月", month, {{"過去全実績表", all}}},
                            {"事業者", office, {{"事業者実績表", ofOffice}}},
                            {"利用者", user, {{"確認", ofUser}}},
                        }};
}

MenuPage supportPage() {
  const MenuGroup cards{
      "カード",
      {
          {"利用者カードMENU", opens<Triyou_CARDMAINFRM>},
          {"事業者カードMENU", opens<TSISETU_CARDMAINFRM>},
          {"ケアマネカードMENU", opens<Tkeamane_menuFRM>},
          {"納品・管理スケジュール", opens<THAISOU_MAINFRM>},
      },
  };
  return {"", {cards}, {{inspections(), currentServices(), pastServices()}}};
}

MenuGroup mailHistory(const QString &title, const QString &whose, const QString &none, Command list) {
  const PeriodBoxes days = lastDays(10, handedPeriod());
  const Wanted mails{"MAIL_MASTER where " + whose + " = :STAFF and NYURIXYOKU_DAY between :FIRST and :LAST"};
  return {title, {{"期間", days, {{title + "履歴", ifAny({myself, days}, mails, none, list)}}}}};
}
}  // namespace

class TstartMENUFRM : public Screen {
public:
  explicit TstartMENUFRM(QWidget *owner) : Screen(owner, "スタートMENU") {
    read();

    title = new QLabel(this);
    QFont large = font();
    large.setPointSize(15);
    large.setBold(true);
    title->setFont(large);
    auto *pages = tabs({
        {"営業MENU", salesPage()},
        {"事務MENU", officePage()},
        {"経営情報MENU", managementPage()},
        {"お客様サポート", menuPage(*this, supportPage())},
        {"コミュニケーション", mailPage()},
    });
    heading = note(menuHeading());
    QList<QWidget *> head{title, nullptr, heading,
        button("メール",
            [this] {
              writeMail(*this);
              fetchMail();
            }),
        button("オンラインマニュアル", openManual)};
    if (!settings.contactPage.isEmpty()) head << button("お問合わせ", [] { openPage(settings.contactPage); });
    arrange(column({row(head << closeButton()), pages}));

    connect(pages, &QTabWidget::currentChanged, this, &TstartMENUFRM::turnTo);
    turnTo(0);
    if (newMail.size()) {
      pages->setCurrentIndex(4);
      soon(this, [this] {
        inbox->go(0);
        inbox->setFocus();
      });
    }
  }

protected:
  void keyPressEvent(QKeyEvent *e) override {  // an Esc too many on the way back doesn't end the program
    if (e->key() != Qt::Key_Escape) Screen::keyPressEvent(e);
  }

  void changeEvent(QEvent *e) override {  // left open overnight, it says the new day
    Screen::changeEvent(e);
    if (heading && e->type() == QEvent::ActivationChange) heading->setText(menuHeading());
  }

private:
  QLabel *title = nullptr, *heading = nullptr;
  RowSet newMail, unreadMail;
  Grid *inbox = nullptr;
  Record mine{integers(deficient)}, firm{integers(deficient)};
  const Counter byDay{usersChargedByDay}, invoices{countInvoices}, writeOffs{writeOffsAsked};
  const PeriodBoxes approved = lastDays(10, handedPeriod());

  void read() {
    const Choices subjects = choices("select \"NO\", KENMEI from MAIL_KENMEIT");
    newMail.keep("DOK_F", Kind::Integer);
    newMail.keep("DOKU", Kind::Text);
    newMail.fields = {
        {"新着", "SIN", 6},
        {"送信者", "SYAIN", 14},
        {"件名", "KENMEI_F", 30, Look::Plain, subjects},
        {"送信日", "NYURIXYOKU_DAY", 11},
        {"送信時間", "NYURIXYOKU_TIME", 9},
        {"返答期間", "HENTOU_DAY", 11},
        {"読了", "DOKU", 6},
    };
    unreadMail.fields = {
        {"新送", "SIN", 6},
        {"送信先", "TAISIXYOU_SYAIN", 14},
        {"件名", "KENMEI_F", 30, Look::Plain, subjects},
        {"送信日", "NYURIXYOKU_DAY", 11},
        {"送信時間", "NYURIXYOKU_TIME", 9},
        {"返答期限", "HENTOU_DAY", 11},
    };
    write([this](Transaction &t) {
      loadNewMail(t);
      loadUnreadMail(t);
      fill(mine, deficiencies(t, Month::current(), dmdata.dmKAKU_SYAIN_CODE));
    });
  }

  static Rows unread(Transaction &t, const QString &whose) {
    return t.rows("select * from MAIL_MASTER where " + whose + " = :ME and DOKU_F = :UNREAD order by M_NO",
        {{"ME", dmdata.dmKAKU_SYAIN_CODE}, {"UNREAD", Mail::Unread}});
  }
  void loadNewMail(Transaction &t) { newMail.take(unread(t, "TAISXYOU_SYAIN_CODE")); }
  void loadUnreadMail(Transaction &t) { unreadMail.take(unread(t, "SYAIN_CODE")); }
  void fetchMail() {  // the menu stays open all day
    write([this](Transaction &t) {
      loadNewMail(t);
      loadUnreadMail(t);
    });
  }

  void turnTo(int page) {
    title->setText(QStringList{
        "営 業 M E N U", "事務 M E N U", "管 理 M E N U", "お客様サポート", "コミュニケーション"}[page]);
    if (page == 1) guarded([this] { countFirm(); });
    if (page == 4) fetchMail();
    if (page != 2) return;
    guarded([this] {
      approved.set(Clock::today().addDays(-10), Clock::today());
      writeOffs.recount();
    });
  }

  // Counters

  static void fill(Record &counters, const Deficiencies &d) {
    const qint64 all[] = {d.applications, d.expired, d.prevention, d.units, d.suspended, d.undelivered};
    for (int i = 0; i < deficient.size(); ++i) counters.set(deficient[i], all[i]);
  }

  void countMine() {
    write(
        [this](Transaction &t) { fill(mine, deficiencies(t, Month::current(), dmdata.dmKAKU_SYAIN_CODE)); });
  }

  void countFirm() {
    write([this](Transaction &t) { fill(firm, deficiencies(t, Month::current(), 0)); });
    byDay.recount();
    invoices.recount();
  }

  // What the pages are made of

  QWidget *page(QWidget *menu, const QList<QWidget *> &beside) {
    return row({column({menu, nullptr}), column(beside + QList<QWidget *>{nullptr}), nullptr});
  }

  QWidget *count(Record &r, const QString &column) { return fixed(r, column, 6, Look::Amount); }

  // Sales

  QWidget *salesPage() {
    const Command rentals = [this](Screen &s) {
      opens<Trentarumainfrm>(s);
      countMine();
    };
    const MenuGroup areas{
        "営業",
        {
            {"レンタル営業", rentals},
            {"用品・住宅改修", opens<Thanmainfrm>},
            {"発注", opens<Thaxtutixyu_main_frm>},
            {"営業マネージメント", given({myself}, allowed(Right::Sales, opens<TEIGIXYOU_MANEMENUFRM>))},
        },
    };
    QWidget *menu = menuGroup(*this, areas);
    QWidget *counters = panel("レンタル不備",
        {
            {"申請中", count(mine, "SINSEI")},
            {"認定期限切", count(mine, "KIGEN")},
            {"予防確認", count(mine, "YOBOU")},
            {"計画単位", count(mine, "TANI")},
            {"休止人数", count(mine, "STOP")},
            {"レンタル開始前 未完了", count(mine, "MIKAN")},
            {"", button("レンタルチェック", [this] { checkMine(); })},
        },
        1);
    return page(menu, {counters});
  }

  void checkMine() {
    focusSignedIn();
    guarded([this] { show<TRENTARU_FUBI_KAKUNINFRM>(this); });
    countMine();
  }

  // The office

  QWidget *officePage() {
    const MenuGroup areas{
        "事務",
        {
            {"用品・住宅改修事務", allowed(Right::Accounting, opens<TYOUHIN_MAIN>)},
            {"レンタル事務", allowed(Right::Accounting, opens<Trentaru_kmainfrm>)},
            {"会計処理", allowed(Right::Accounting, opens<TKEIRI_KIXYOUTU_FRM>)},
            {"事務チェック", allowed(Right::Accounting, opens<TJIMU_TIEXTUKUFUM>)},
            {"買掛処理", allowed(Right::Accounting, opens<TKAIGO_SIIREFRM>)},
            {"メンテナンス", allowed(Right::Maintenance, given({myself}, opens<TmenteNANSU_menu_frm>))},
        },
    };
    QWidget *menu = menuGroup(*this, areas);
    QWidget *counters = panel("会社全体のレンタル不備",
        {
            {"申請中", count(firm, "SINSEI")},
            {"認定期限", count(firm, "KIGEN")},
            {"予防確認", count(firm, "YOBOU")},
            {"計画単位", count(firm, "TANI")},
            {"休止中", count(firm, "STOP")},
            {"未完了", count(firm, "MIKAN")},
            {"", button("レンタルチェック", [this] { checkFirm(); }), 2},
        },
        2);
    const Command issue =
        ifCounted(invoices, "請求書は、すべて発行済みです", opens<Tyouhin_nouhin_itiranFRM>);
    QWidget *others = menuGroup(
        *this, {"日割・請求書",
                   {
                       {"日割", byDay,
                           {{"日割", ifCounted(byDay, "日割は、ありません", opens<THIWARI_KAKUNIN_FRM>)}}},
                       {"本日請求書発行", invoices, {{"用品･住改請求書発行", issue}}},
                   }});
    return page(menu, {counters, others});
  }

  void checkFirm() {
    guarded([this] { show<TRENTARU_FUBI_KAKUNIN_ZEN_FRM>(this); });
    countFirm();
  }

  // Management

  QWidget *managementPage() {
    const Command monitor = allowed(Right::Management, opens<TTOUGETU_ZENSYA_SIN_FRM>);
    const Command profit = [](Screen &s) {
      dmdata.dmSENTAKU_F = ProfitMode::Confirmed;
      opens<TRIEKI_BUNSEKIMAINFRM>(s);
    };
    const MenuGroup areas{
        "経営情報",
        {
            {"管理マネージメントモニター", monitor},
            {"売上分析", allowed(Right::Management, opens<Turiage_BUNSEKIMAINFRM>)},
            {"利益分析", allowed(Right::Management, profit)},
        },
    };
    const Command approve = allowed(
        Right::Management, ifCounted(writeOffs, "期間中に申請中は、ありません", opens<TSONKIN_KENSAKU_FRM>));
    const Command decided = ifAny({approved}, {"SONKIN_MASTER where SYOUNIN_DAY between :FIRST and :LAST"},
        "期間中に承認はありません", opens<TSONKIN_SYOUNIN_ZUMI_KENSAKU_FRM>);
    const MenuGroup asked{"損金処理申請", {{"申請件数", writeOffs, {{"承認処理", approve}}}}};
    const MenuGroup granted{"損金処理承認", {{"期間", approved, {{"承認検索", decided}}}}};
    return menuPage(*this, {"", {areas}, {{asked, granted}}});
  }

  // Mail

  QWidget *mailPage() {
    QWidget *arrived = mails("新着メール", newMail, [this](int row) { readMail(row); });
    QWidget *waiting = mails("送信済み相手先未読", unreadMail, [this](int row) {
      dmdata.dmDEN_NO = unreadMail[row].integer("M_NO");
      show<TMAIL_DENFRM>(this);
    });
    const MenuGroup in = mailHistory(
        "受信", "TAISXYOU_SYAIN_CODE", "期間中の受信履歴は、ありません", opens<TMAIK_JIXYUSINFRM>);
    const MenuGroup out =
        mailHistory("送信", "SYAIN_CODE", "期間中の送信履歴は、ありません", opens<TMAIK_SOUSINRIREKIITI>);
    return column({arrived, waiting, menuPage(*this, {"", {in, out}})});
  }

  QWidget *mails(const QString &caption, RowSet &all, const std::function<void(int row)> &open) {
    Grid *grid = table(all);
    if (&all == &newMail) inbox = grid;
    grid->setMinimumHeight(
        4 * grid->verticalHeader()->defaultSectionSize());  // both fit on a laptop's screen
    grid->opened = [=, this](int row) { guarded([=] { open(row); }); };
    QLabel *none = note("メールは、ありません");
    auto *group = static_cast<QGroupBox *>(panel(caption, {{"", none}, {"", grid}}, 1));
    follow(all, group, [=, &all] {
      group->setTitle(all.size() ? caption + QString("%1件").arg(all.size()) : caption);
      grid->setVisible(all.size());
      none->setVisible(!all.size());
    });
    return group;
  }

  void readMail(int row) {
    if (newMail[row].integer("DOK_F") == Mark::On) throw Refused("読了済みです");
    dmdata.dmDEN_NO = newMail[row].integer("M_NO");
    if (!show<TMAIL_HENSINFRM>(this)) return;
    newMail.set(row, "DOK_F", Mark::On);
    newMail.set(row, "DOKU", "読了");
    write([this](Transaction &t) { loadUnreadMail(t); });  // the reply
  }
};

SCREEN(TstartMENUFRM) { return TstartMENUFRM(owner).exec() == QDialog::Accepted; }
