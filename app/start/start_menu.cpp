// The start menu: what waits for the signed-in staff member, and the way into every area.
#include "activity/doors.h"
#include "analytics/doors.h"
#include "app/carried.h"
#include "app/masters/doors.h"
#include "app/settings.h"
#include "claims/monthly/doors.h"
#include "customers/doors.h"
#include "customers/office_rentals.h"
#include "doors.h"
#include "payments/doors.h"
#include "platform/forms/menu.h"
#include "purchasing/doors.h"
#include "rental/delivery/doors.h"
#include "rental/lines/doors.h"
#include "rental/vouchers/deficiencies.h"
#include "rental/vouchers/doors.h"
#include "sales/doors.h"

namespace {
constexpr auto noSales = "売上が、発生していません。伝票を作成していないか、納品完了処理をしていません。";

void need(qint64 right, const QString &refusal) {
  if (right == 2) throw Refused(refusal);
}
void needAccounting() { need(dmdata.dmKEIRI_KENGEN, "経理内容アクセス権限が、ありません。"); }
void needManagement() { need(dmdata.dmKANRI_KENGEN, "管理内容アクセス権限が、ありません。"); }

Parameters days(Month m) { return {{"FIRST", m.first()}, {"LAST", m.last()}}; }

QList<Column> integers(const QStringList &names) {
  QList<Column> all;
  for (const QString &name : names) all << Column{name, Kind::Integer};
  return all;
}
const QStringList deficient{"SINSEI", "KIGEN", "YOBOU", "TANI", "STOP", "MIKAN"};
const QList<Column> period{{"DAY1", Kind::Day}, {"DAY2", Kind::Day}};
const QList<Column> target{{"CODE", Kind::Integer}, {"NAME"}};
}  // namespace

class TstartMENUFRM : public Screen {
public:
  explicit TstartMENUFRM(QWidget *owner) : Screen(owner, "スタートMENU") {
    const QDate today = Clock::today();
    for (Record *r : {&received, &sent, &approved}) {
      r->set("DAY1", today.addDays(-10));
      r->set("DAY2", today);
    }
    inspect(Month(today));
    past.set("NEN", (Month(today) - 1).year);
    past.set("TUKI", (Month(today) - 1).month);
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
        {"お客様サポート", supportPage()},
        {"コミュニケーション", mailPage()},
    });
    QWidget *head = row({
        title,
        nullptr,
        note("担当　" + dmdata.dmKAKU_SYAIN + "　　" + today.toString("yyyy年M月d日")),
        button("メール", [this] { writeMail(); }),
        button("オンラインマニュアル", [] { openPage(settings.manualPage); }),
        button("お問合わせ", [] { openPage(settings.contactPage); }),
        closeButton(),
    });
    arrange(column({head, pages}));

    connect(pages, &QTabWidget::currentChanged, this, &TstartMENUFRM::turnTo);
    turnTo(0);
    if (newMail.size()) {
      pages->setCurrentIndex(4);
      QTimer::singleShot(0, this, [this] { message(QString("未読メールが、%1件あります").arg(newMail.size())); });
    }
  }

protected:
  void keyPressEvent(QKeyEvent *e) override {  // an Esc too many on the way back doesn't end the program
    if (e->key() != Qt::Key_Escape) Screen::keyPressEvent(e);
  }

private:
  QLabel *title = nullptr;
  RowSet newMail, unreadMail;
  Record mine{integers(deficient)}, firm{integers(deficient + QStringList{"HIWARI", "SEIKYU"})};
  Record writeOffs{integers({"COUNT"})}, past{integers({"NEN", "TUKI"})};
  Record received{period}, sent{period}, approved{period}, inspection{period};
  Record currentOffice{target}, pastOffice{target}, pastUser{target}, currentUser{target};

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
      const Parameters me{{"ME", dmdata.dmKAKU_SYAIN_CODE}};
      newMail.load(t, "select * from MAIL_MASTER where TAISXYOU_SYAIN_CODE = :ME and DOKU_F = 1 order by M_NO", me);
      unreadMail.load(t, "select * from MAIL_MASTER where SYAIN_CODE = :ME and DOKU_F = 1 order by M_NO", me);
      fill(mine, deficiencies(t, Month::current(), dmdata.dmKAKU_SYAIN_CODE));
    });
  }

  void turnTo(int page) {
    title->setText(
        QStringList{"営 業 M E N U", "事務 M E N U", "管 理 M E N U", "お客様サポート", "コミニュケーション"}[page]);
    if (page == 1) guarded([this] { countFirm(); });
    if (page == 2) guarded([this] { countWriteOffs(); });
  }

  // The staff member in focus, whom the opened screens read, is the signed-in one.
  void focusMe() {
    dmdata.dmSYAIN = dmdata.dmTANTOU_SYAIN = dmdata.dmKAKU_SYAIN;
    dmdata.dmSYAINCODE = dmdata.dmTANTOU_SYAINCODE = dmdata.dmKAKU_SYAIN_CODE;
  }

  void writeMail() {
    focusMe();
    show<TMAIL_SOUFRM>(this);
  }

  // Counters

  static void fill(Record &counters, const Deficiencies &d) {
    const qint64 all[] = {d.applications, d.expired, d.prevention, d.units, d.suspended, d.undelivered};
    for (int i = 0; i < deficient.size(); ++i) counters.set(deficient[i], all[i]);
  }

  static void needDeficient(const Record &counters) {
    for (const QString &column : deficient)
      if (counters.integer(column)) return;
    throw Refused("レンタル不備は、ありません");
  }

  void countMine() {
    write([this](Transaction &t) { fill(mine, deficiencies(t, Month::current(), dmdata.dmKAKU_SYAIN_CODE)); });
  }

  void countFirm() {
    write([this](Transaction &t) { fill(firm, deficiencies(t, Month::current(), 0)); });
    countByDay();
    countInvoices();
  }

  void countByDay() {
    firm.set("HIWARI", connection->integer("select count(distinct HON_CODE) from RENTARU_TYU where HIWARI_F = 2 and "
                                           "HAJIME <= :LAST and OWARI >= :FIRST",
                           days(Month::current())));
  }

  void countInvoices() {
    firm.set("SEIKYU",
        connection->integer("select count(*) from DEN_MAIN where NYUKIN_F = 1 and KENMEI_F > 1 and NOUHIN_INF = 1"
                            " and SEIKYU_F = 1 and KANRIXYOU_F = 2"));
  }

  void countWriteOffs() {
    writeOffs.set(
        "COUNT", connection->integer("select count(*) from SONKIN_MASTER where SYOUNIN_F = 1 and SAKU_F = 1"));
  }

  // What the pages are made of

  template <class T>
  std::function<void(Screen &)> opens(std::function<void()> before = [] {}) {
    return [=, this](Screen &) {
      before();
      show<T>(this);
    };
  }

  QWidget *page(QWidget *menu, const QList<QWidget *> &beside) {
    return row({column({menu, nullptr}), column(beside + QList<QWidget *>{nullptr}), nullptr});
  }

  QWidget *count(Record &r, const QString &column) { return fixed(r, column, 6, Look::Amount); }

  QWidget *periodBoxes(Record &r, const QList<QWidget *> &more = {}) {
    return row(QList<QWidget *>{box(r, "DAY1"), note("から"), box(r, "DAY2")} + more + QList<QWidget *>{nullptr});
  }

  template <class T>
  void openPeriod(Record &r, const QString &counted, const QString &none) {
    dmdata.dmKAIGONINTEI_DAY1 = r.day("DAY1");
    dmdata.dmKAIGONINTEI_DAY2 = r.day("DAY2");
    if (!connection->integer(
            counted, {{"DAY1", r.day("DAY1")}, {"DAY2", r.day("DAY2")}, {"ME", dmdata.dmKAKU_SYAIN_CODE}}))
      throw Refused(none);
    show<T>(this);
  }

  // Sales

  QWidget *salesPage() {
    const MenuGroup areas{
        "営業",
        {
            {"レンタル営業", opens<Trentarumainfrm>()},
            {"用品・住宅改修", opens<Thanmainfrm>()},
            {"発注", opens<Thaxtutixyu_main_frm>()},
            {"営業マネージメント", opens<TEIGIXYOU_MANEMENUFRM>([this] { needSales(); })},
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

  void needSales() {
    if (!connection->integer("select first 1 1 from DEN_MAIN where KANRIXYOU_F = 2 and SYAINCODE = :ME",
            {{"ME", dmdata.dmKAKU_SYAIN_CODE}}))
      throw Refused(QString("担当者の") + noSales);
    need(dmdata.dmEIGIXYOU_KENGEN, "営業マネージメントMENUのアクセス権限が、ありません。");
    focusMe();
  }

  void checkMine() {
    needDeficient(mine);
    focusMe();
    show<TRENTARU_FUBI_KAKUNINFRM>(this);
    countMine();
  }

  // The office

  QWidget *officePage() {
    const auto maintenance = [this] {
      need(dmdata.dmMENTE_KENGEN, "メンテナンス権限が、ありません。");
      focusMe();
    };
    const MenuGroup areas{
        "事務",
        {
            {"用品・住宅改修事務", opens<TYOUHIN_MAIN>(needAccounting)},
            {"レンタル事務", opens<Trentaru_kmainfrm>(needAccounting)},
            {"会計処理", opens<TKEIRI_KIXYOUTU_FRM>(needAccounting)},
            {"事務チェック", opens<TJIMU_TIEXTUKUFUM>(needAccounting)},
            {"買掛処理", opens<TKAIGO_SIIREFRM>(needAccounting)},
            {"メンテナンス", opens<TmenteNANSU_menu_frm>(maintenance)},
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
    QWidget *others = panel("日割・請求書",
        {
            {"日割", row({count(firm, "HIWARI"), button("日割", [this] { openByDay(); })})},
            {"本日請求書発行", row({count(firm, "SEIKYU"), button("用品･住改請求書発行", [this] { openInvoices(); })})},
        },
        1);
    return page(menu, {counters, others});
  }

  void checkFirm() {
    needDeficient(firm);
    show<TRENTARU_FUBI_KAKUNIN_ZEN_FRM>(this);
    countFirm();
  }

  void openByDay() {
    if (!firm.integer("HIWARI")) throw Refused("日割は、ありません");
    show<THIWARI_KAKUNIN_FRM>(this);
    countByDay();
  }

  void openInvoices() {
    if (!firm.integer("SEIKYU")) throw Refused("請求書は、すべて発行済みです");
    show<Tyouhin_nouhin_itiranFRM>(this);
    countInvoices();
  }

  // Management

  QWidget *managementPage() {
    const auto anySales = [] {
      if (!connection->integer("select first 1 1 from DEN_MAIN where KANRIXYOU_F = 2")) throw Refused(noSales);
      needManagement();
    };
    const auto confirmedProfit = [] {
      needManagement();
      dmdata.dmSENTAKU_F = 2;
    };
    const MenuGroup areas{
        "経営情報",
        {
            {"管理マネージメントモニター", opens<TTOUGETU_ZENSYA_SIN_FRM>(anySales)},
            {"売上分析", opens<Turiage_BUNSEKIMAINFRM>(needManagement)},
            {"利益分析", opens<TRIEKI_BUNSEKIMAINFRM>(confirmedProfit)},
        },
    };
    QWidget *menu = menuGroup(*this, areas);
    QWidget *asked = row({count(writeOffs, "COUNT"), button("承認処理", [this] { approve(); }), nullptr});
    QWidget *granted = periodBoxes(approved, {button("承認検索", [this] { openApproved(); })});
    return page(menu, {panel("損金処理申請", {{"申請件数", asked}}, 1), panel("損金処理承認", {{"期間", granted}}, 1)});
  }

  void approve() {
    if (!writeOffs.integer("COUNT")) throw Refused("期間中に申請中は、ありません");
    show<TSONKIN_KENSAKU_FRM>(this);
    countWriteOffs();
  }

  void openApproved() {
    openPeriod<TSONKIN_SYOUNIN_ZUMI_KENSAKU_FRM>(approved,
        "select count(*) from SONKIN_MASTER where SYOUNIN_DAY between :DAY1 and :DAY2", "期間中に承認はありません");
  }

  // Customers

  QWidget *supportPage() {
    const MenuGroup cards{
        "カード",
        {
            {"利用者カードMENU", opens<Triyou_CARDMAINFRM>()},
            {"事業者カードMENU", opens<TSISETU_CARDMAINFRM>()},
            {"ケアマネカードMENU", opens<Tkeamane_menuFRM>()},
            {"納品・管理スケジュール", opens<THAISOU_MAINFRM>()},
        },
    };
    QWidget *menu = menuGroup(*this, cards);
    const auto inspected = [this](const QString &caption, int monthsAgo) {
      return button(caption, [=, this] { inspect(Month::current() - monthsAgo); });
    };
    QWidget *inspections = panel("レンタル点検",
        {
            {"期間", periodBoxes(inspection)},
            {"", row({inspected("当月", 0), inspected("前月", 1), inspected("前々月", 2),
                     button("レンタル点検", [this] { openInspections(); })})},
        },
        1);
    QWidget *now = panel("現在の提供",
        {
            {"事業者", office(currentOffice, [this] { openCurrentOffice(); })},
            {"利用者", user(currentUser, [this] { openCurrentRentals(); })},
        },
        1);
    QWidget *before = panel("過去の実績",
        {
            {"年月", row({month(past, "NEN", "TUKI"), button("過去全実績表", [this] { openPast(); }), nullptr})},
            {"事業者", office(pastOffice, [this] { openPastOffice(); })},
            {"利用者", user(pastUser, [this] { openPastRecord(); })},
        },
        1);
    return page(menu, {inspections, now, before});
  }

  void inspect(Month m) {
    inspection.set("DAY1", m.first());
    inspection.set("DAY2", qMin(m.last(), Clock::today()));
  }

  QWidget *office(Record &r, std::function<void()> open) {
    return row({fixed(r, "NAME", 26), button("▼", [this, &r] { pickOffice(r); }), button("事業者実績表", open)});
  }

  QWidget *user(Record &r, std::function<void()> open) {
    return row({fixed(r, "NAME", 26), button("▼", [this, &r] { pickUser(r); }), button("確認", open)});
  }

  void pickOffice(Record &r) {
    static_cast<OfficeBlock &>(dmdata) = {};
    if (!show<Tsysetuitifrm>(this)) return;
    r.set("CODE", dmdata.dmSYSETU_CODE);
    r.set("NAME", dmdata.dmSYSSETU_NME);
  }

  void pickUser(Record &r) {
    static_cast<UserBlock &>(dmdata) = {};
    dmdata.dmSENTAKU_F = 0;
    if (!show<Thonzenkenfrm>(this)) return;
    r.set("CODE", dmdata.dmHON_CODE);
    r.set("NAME", dmdata.dmHON_NAME);
  }

  void openInspections() {
    dmdata.dmKAIGONINTEI_DAY1 = inspection.day("DAY1");
    dmdata.dmKAIGONINTEI_DAY2 = inspection.day("DAY2");
    qint64 found = 0;
    const bool read = write([&](Transaction &t) {
      t.run("execute procedure RENTARU_HOUKOKU(:DAY1, :DAY2)",
          {{"DAY1", dmdata.dmKAIGONINTEI_DAY1}, {"DAY2", dmdata.dmKAIGONINTEI_DAY2}});
      found = t.integer("select count(*) from TMP_RENTARU_TENKEN");
    });
    if (!read) return;
    if (!found) throw Refused("期間中に点検報告は、ありません");
    show<TRENTARU_HOUKOKU_FRM>(this);
  }

  void openCurrentOffice() {
    if (!currentOffice.has("NAME")) throw Refused("事業者を選択してください");
    dmdata.dmSYSETU_CODE = currentOffice.integer("CODE");
    dmdata.dmSYSSETU_NME = currentOffice.text("NAME");
    showRunningRentals(this);
  }

  void openCurrentRentals() {
    if (!currentUser.has("NAME")) throw Refused("利用者が、選択されていません");
    dmdata.dmHON_CODE = currentUser.integer("CODE");
    dmdata.dmHON_NAME = currentUser.text("NAME");
    if (!connection->integer(
            "select first 1 1 from RENTARU_TYU where HON_CODE = :CODE and HAJIME <= :LAST and OWARI >= :FIRST",
            days(Month::current()) << Parameter{"CODE", dmdata.dmHON_CODE}))
      throw Refused("現在レンタルは、されていません");
    show<Trentarugen_DENFRM>(this);
  }

  // The chosen past month; refuses when it has no valid record that fits the condition.
  Rows pastRecords(const QString &condition, qint64 code, const QString &none) {
    refuseAny({{!past.has("NEN"), "年が、選択されていません", "NEN"},
        {!past.has("TUKI"), "月が、選択されていません", "TUKI"}});
    const Month chosen(past.integer("NEN"), past.integer("TUKI"));
    if (chosen >= Month::current()) throw Refused("前月以降の提供表は、作成されておりません。");
    handMonth(chosen);
    const Rows found = connection->rows(
        "select distinct D_N from SERVICE_TEIKYOU where NEN = :NEN and TUKI = :TUKI and MUKOU_F = 1" + condition,
        {{"NEN", chosen.year}, {"TUKI", chosen.month}, {"CODE", code}});
    if (found.isEmpty()) throw Refused(none);
    return found;
  }

  void openPast() {
    pastRecords("", 0, "前月の提供表は、まだ作成されていません");
    show<Tservicefrm_kZEN>(this);
  }

  void openPastOffice() {
    if (!pastOffice.has("NAME")) throw Refused("事業者を選択してください");
    dmdata.dmSYSETU_CODE = pastOffice.integer("CODE");
    dmdata.dmSYSSETU_NME = pastOffice.text("NAME");
    pastRecords(" and SYISETU_CODE = :CODE", dmdata.dmSYSETU_CODE, "選択された施設の実績はありません");
    show<Tservicefrm_k>(this);
  }

  void openPastRecord() {
    if (!pastUser.has("NAME")) throw Refused("利用者名が、選択されていません。先に事業者を選択してください。");
    dmdata.dmHON_CODE = pastUser.integer("CODE");
    dmdata.dmHON_NAME = pastUser.text("NAME");
    dmdata.dmDEN_NO =
        pastRecords(" and HON_CODE = :CODE", dmdata.dmHON_CODE, "選択された利用者の実績はありません")[0].integer("D_N");
    show<TSERVISE_RIFRMDENWA2>(this);
  }

  // Mail

  QWidget *mailPage() {
    QWidget *arrived = mails("新着メール", newMail, [this](int row) { readMail(row); });
    QWidget *waiting = mails("送信済み相手先未読", unreadMail, [this](int row) {
      dmdata.dmDEN_NO = unreadMail[row].integer("M_NO");
      show<TMAIL_DENFRM>(this);
    });
    QWidget *in = periodBoxes(received, {button("受信履歴", [this] { openReceived(); })});
    QWidget *out = periodBoxes(sent, {button("送信履歴", [this] { openSent(); })});
    return column(
        {arrived, waiting, row({panel("受信", {{"期間", in}}, 1), panel("送信", {{"期間", out}}, 1), nullptr})});
  }

  QWidget *mails(const QString &caption, RowSet &all, const std::function<void(int row)> &open) {
    if (!all.size()) return panel(caption, {{"", note("メールは、ありません")}}, 1);
    Grid *grid = table(all);
    grid->setMinimumHeight(4 * grid->verticalHeader()->defaultSectionSize());  // both fit on a laptop's screen
    grid->opened = [=, this](int row) { guarded([=] { open(row); }); };
    return panel(caption + QString("%1件").arg(all.size()), {{"", grid}}, 1);
  }

  void readMail(int row) {
    if (newMail[row].integer("DOK_F") == 1) throw Refused("読了済みです");
    dmdata.dmINSATU_KUBUN = 0;
    dmdata.dmDEN_NO = newMail[row].integer("M_NO");
    show<TMAIL_HENSINFRM>(this);
    if (dmdata.dmINSATU_KUBUN != 1) return;
    newMail.set(row, "DOK_F", 1);
    newMail.set(row, "DOKU", "読了");
  }

  void openReceived() {
    focusMe();
    openPeriod<TMAIK_JIXYUSINFRM>(received,
        "select count(*) from MAIL_MASTER where TAISXYOU_SYAIN_CODE = :ME and NYURIXYOKU_DAY between :DAY1 and :DAY2",
        "期間中の受信履歴は、ありません");
  }

  void openSent() {
    focusMe();
    openPeriod<TMAIK_SOUSINRIREKIITI>(sent,
        "select count(*) from MAIL_MASTER where SYAIN_CODE = :ME and NYURIXYOKU_DAY between :DAY1 and :DAY2",
        "期間中の送信履歴は、ありません");
  }
};

SCREEN(TstartMENUFRM) { return TstartMENUFRM(owner).exec() == QDialog::Accepted; }
