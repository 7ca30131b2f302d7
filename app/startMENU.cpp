// The start menu: what waits for the signed-in staff member, and the way into every area.
#include "activity/doors.h"
#include "analytics/doors.h"
#include "app/dm_data.h"
#include "app/doors.h"
#include "app/settings.h"
#include "claims/monthly/doors.h"
#include "customers/doors.h"
#include "payments/doors.h"
#include "platform/forms/families.h"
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

Choices numbers(int from, int to) {
  Choices all;
  for (int n = from; n <= to; ++n) all << std::pair(Value(n), QString::number(n));
  return all;
}

Parameters days(Month m) { return {{"FIRST", m.first()}, {"LAST", m.last()}}; }

const QList<Column> counters{{"SINSEI"}, {"KIGEN"}, {"YOBOU"}, {"TANI"}, {"STOP"}, {"MIKAN"}, {"HIWARI"}, {"SEIKYU"}};
QList<Column> integers(QList<Column> columns) {
  for (Column &c : columns) c.kind = Kind::Integer;
  return columns;
}
QList<Column> period() { return {{"DAY1", Kind::Day}, {"DAY2", Kind::Day}}; }
QList<Column> target() { return {{"CODE", Kind::Integer}, {"NAME"}}; }
}  // namespace

class TstartMENUFRM : public Screen {
public:
  TstartMENUFRM(QWidget *owner) : Screen(owner, "スタートMENU") {
    const QDate today = QDate::currentDate();
    for (Record *r : {&received, &sent, &approved}) {
      r->set("DAY1", today.addDays(-10));
      r->set("DAY2", today);
    }
    inspect(Month(today));
    for (RowSet *mails : {&newMail, &unreadMail}) {
      mails->keep("DOK_F", Kind::Integer);
      mails->keep("DOKU", Kind::Text);
    }
    const Choices subjects = choices("select \"NO\", KENMEI from MAIL_KENMEIT");
    newMail.fields = {{"新着", "SIN", 6}, {"送信者", "SYAIN", 14}, {"件名", "KENMEI_F", 30, Look::Plain, subjects},
        {"送信日", "NYURIXYOKU_DAY", 11}, {"送信時間", "NYURIXYOKU_TIME", 9}, {"返答期間", "HENTOU_DAY", 11},
        {"読了", "DOKU", 6}};
    unreadMail.fields = {{"新送", "SIN", 6}, {"送信先", "TAISIXYOU_SYAIN", 14},
        {"件名", "KENMEI_F", 30, Look::Plain, subjects}, {"送信日", "NYURIXYOKU_DAY", 11},
        {"送信時間", "NYURIXYOKU_TIME", 9}, {"返答期限", "HENTOU_DAY", 11}};
    write([this](Transaction &t) {
      const Parameters me{{"ME", dmdata.dmKAKU_SYAIN_CODE}};
      newMail.load(t, "select * from MAIL_MASTER where TAISXYOU_SYAIN_CODE = :ME and DOKU_F = 1 order by M_NO", me);
      unreadMail.load(t, "select * from MAIL_MASTER where SYAIN_CODE = :ME and DOKU_F = 1 order by M_NO", me);
      fill(mine, deficiencies(t, Month::current(), dmdata.dmKAKU_SYAIN_CODE));
    });

    title = new QLabel(this);
    QFont large = font();
    large.setPointSize(15);
    large.setBold(true);
    title->setFont(large);
    auto *pages = tabs({{"営業MENU", salesPage()}, {"事務MENU", officePage()}, {"経営情報MENU", managementPage()},
        {"お客様サポート", supportPage()}, {"コミュニケーション", mailPage()}});
    arrange(column({row({title, nullptr, note("担当　" + dmdata.dmKAKU_SYAIN + "　　" + today.toString("yyyy年M月d日")),
                        button("メール",
                            [this] {
                              focusMe();
                              show<TMAIL_SOUFRM>(this);
                            }),
                        button("オンラインマニュアル", [] { openPage(settings.manualPage); }),
                        button("お問合わせ", [] { openPage(settings.contactPage); }), closeButton()}),
        pages}));

    connect(pages, &QTabWidget::currentChanged, this, [this](int page) { guarded([=, this] { turnTo(page); }); });
    turnTo(0);
    if (newMail.size()) {
      pages->setCurrentIndex(4);
      QTimer::singleShot(0, this, [this] { message(QString("未読メールが、%1件あります").arg(newMail.size())); });
    }
  }

private:
  QLabel *title = nullptr;
  RowSet newMail, unreadMail;
  Record mine{integers(counters)}, firm{integers(counters)}, writeOffs{integers({{"COUNT"}})};
  Record received{period()}, sent{period()}, approved{period()}, inspection{period()};
  Record currentOffice{target()}, pastOffice{target()}, pastUser{target()}, currentUser{target()};
  Record month{integers({{"NEN"}, {"TUKI"}})};

  void turnTo(int page) {
    title->setText(
        QStringList{"営 業 M E N U", "事務 M E N U", "管 理 M E N U", "お客様サポート", "コミニュケーション"}[page]);
    if (page == 1) countFirm();
    if (page == 2)
      writeOffs.set(
          "COUNT", connection->integer("select count(*) from SONKIN_MASTER where SYOUNIN_F = 1 and SAKU_F = 1"));
  }

  // The staff member in focus, whom the opened screens read, is the signed-in one.
  void focusMe() {
    dmdata.dmSYAIN = dmdata.dmTANTOU_SYAIN = dmdata.dmKAKU_SYAIN;
    dmdata.dmSYAINCODE = dmdata.dmTANTOU_SYAINCODE = dmdata.dmKAKU_SYAIN_CODE;
  }

  static void fill(Record &counters, const Deficiencies &d) {
    const std::pair<const char *, qint64> all[] = {{"SINSEI", d.applications}, {"KIGEN", d.expired},
        {"YOBOU", d.prevention}, {"TANI", d.units}, {"STOP", d.suspended}, {"MIKAN", d.undelivered}};
    for (const auto &[column, count] : all) counters.set(column, count);
  }

  static qint64 sum(const Record &counters) {
    qint64 all = 0;
    for (auto *column : {"SINSEI", "KIGEN", "YOBOU", "TANI", "STOP", "MIKAN"}) all += counters.integer(column);
    return all;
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

  QWidget *count(Record &r, const QString &column) { return fixed(r, column, 6, Look::Amount); }

  QWidget *salesPage() {
    return row({column({menuGroup(*this, {"営業",
                                             {
                                                 {"レンタル営業", [this](Screen &) { show<Trentarumainfrm>(this); }},
                                                 {"用品・住宅改修", [this](Screen &) { show<Thanmainfrm>(this); }},
                                                 {"発注", [this](Screen &) { show<Thaxtutixyu_main_frm>(this); }},
                                                 {"営業マネージメント", [this](Screen &) { openSalesManagement(); }},
                                             }}),
                    nullptr}),
        column({panel("レンタル不備",
                    {
                        {"申請中", count(mine, "SINSEI")},
                        {"認定期限切", count(mine, "KIGEN")},
                        {"予防確認", count(mine, "YOBOU")},
                        {"計画単位", count(mine, "TANI")},
                        {"休止人数", count(mine, "STOP")},
                        {"レンタル開始前 未完了", count(mine, "MIKAN")},
                        {"", button("レンタルチェック",
                                 [this] {
                                   if (!sum(mine)) throw Refused("レンタル不備は、ありません");
                                   focusMe();
                                   show<TRENTARU_FUBI_KAKUNINFRM>(this);
                                   countMine();
                                 })},
                    },
                    1),
            nullptr}),
        nullptr});
  }

  void openSalesManagement() {
    if (!connection->integer("select count(*) from DEN_MAIN where KANRIXYOU_F = 2 and SYAINCODE = :ME",
            {{"ME", dmdata.dmKAKU_SYAIN_CODE}}))
      throw Refused(QString("担当者の") + noSales);
    need(dmdata.dmEIGIXYOU_KENGEN, "営業マネージメントMENUのアクセス権限が、ありません。");
    focusMe();
    show<TEIGIXYOU_MANEMENUFRM>(this);
  }

  QWidget *officePage() {
    const auto accounting = [this](auto open) {
      return [=](Screen &) {
        needAccounting();
        open();
      };
    };
    return row(
        {column({menuGroup(*this, {"事務",
                                      {
                                          {"用品・住宅改修事務", accounting([this] { show<TYOUHIN_MAIN>(this); })},
                                          {"レンタル事務", accounting([this] { show<Trentaru_kmainfrm>(this); })},
                                          {"会計処理", accounting([this] { show<TKEIRI_KIXYOUTU_FRM>(this); })},
                                          {"事務チェック", accounting([this] { show<TJIMU_TIEXTUKUFUM>(this); })},
                                          {"買掛処理", accounting([this] { show<TKAIGO_SIIREFRM>(this); })},
                                          {"メンテナンス",
                                              [this](Screen &) {
                                                need(dmdata.dmMENTE_KENGEN, "メンテナンス権限が、ありません。");
                                                focusMe();
                                                show<TmenteNANSU_menu_frm>(this);
                                              }},
                                      }}),
             nullptr}),
            column({panel("会社全体のレンタル不備",
                        {
                            {"申請中", count(firm, "SINSEI")},
                            {"認定期限", count(firm, "KIGEN")},
                            {"予防確認", count(firm, "YOBOU")},
                            {"計画単位", count(firm, "TANI")},
                            {"休止中", count(firm, "STOP")},
                            {"未完了", count(firm, "MIKAN")},
                            {"",
                                button("レンタルチェック",
                                    [this] {
                                      if (!sum(firm)) throw Refused("レンタル不備は、ありません");
                                      show<TRENTARU_FUBI_KAKUNIN_ZEN_FRM>(this);
                                      countFirm();
                                    }),
                                2},
                        }),
                panel("日割・請求書",
                    {
                        {"日割", row({count(firm, "HIWARI"), button("日割",
                                                                 [this] {
                                                                   if (!firm.integer("HIWARI"))
                                                                     throw Refused("日割は、ありません");
                                                                   show<THIWARI_KAKUNIN_FRM>(this);
                                                                   countByDay();
                                                                 })})},
                        {"本日請求書発行", row({count(firm, "SEIKYU"), button("用品･住改請求書発行",
                                                                           [this] {
                                                                             if (!firm.integer("SEIKYU"))
                                                                               throw Refused(
                                                                                   "請求書は、すべて発行済みです");
                                                                             show<Tyouhin_nouhin_itiranFRM>(this);
                                                                             countInvoices();
                                                                           })})},
                    },
                    1),
                nullptr}),
            nullptr});
  }

  QWidget *managementPage() {
    const auto management = [this](auto open) {
      return [=](Screen &) {
        needManagement();
        open();
      };
    };
    return row({column(
                    {menuGroup(*this, {"経営情報",
                                          {
                                              {"管理マネージメントモニター",
                                                  [this](Screen &) {
                                                    if (!connection->integer(
                                                            "select first 1 1 from DEN_MAIN where KANRIXYOU_F = 2"))
                                                      throw Refused(noSales);
                                                    needManagement();
                                                    show<TTOUGETU_ZENSYA_SIN_FRM>(this);
                                                  }},
                                              {"売上分析", management([this] { show<Turiage_BUNSEKIMAINFRM>(this); })},
                                              {"利益分析", management([this] {
                                                 dmdata.dmSENTAKU_F = 2;  // confirmed profit
                                                 show<TRIEKI_BUNSEKIMAINFRM>(this);
                                               })},
                                          }}),
                        nullptr}),
        column({panel("損金処理申請",
                    {{"申請件数", row({count(writeOffs, "COUNT"), button("承認処理",
                                                                      [this] {
                                                                        if (!writeOffs.integer("COUNT"))
                                                                          throw Refused("期間中に申請中は、ありません");
                                                                        show<TSONKIN_KENSAKU_FRM>(this);
                                                                        turnTo(2);
                                                                      })})}},
                    1),
            periodPanel("損金処理承認", approved, "承認検索",
                [this] {
                  openPeriod<TSONKIN_SYOUNIN_ZUMI_KENSAKU_FRM>(approved,
                      "select count(*) from SONKIN_MASTER where SYOUNIN_DAY between :DAY1 and :DAY2",
                      "期間中に承認はありません");
                }),
            nullptr}),
        nullptr});
  }

  QWidget *periodPanel(const QString &title, Record &r, const QString &caption, std::function<void()> action) {
    return panel(
        title, {{"期間", row({box(r, "DAY1"), note("から"), box(r, "DAY2"), button(caption, std::move(action))})}}, 1);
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

  void inspect(Month m) {
    inspection.set("DAY1", m.first());
    inspection.set("DAY2", qMin(m.last(), QDate::currentDate()));
  }

  QWidget *supportPage() {
    month.set("NEN", (Month::current() - 1).year);
    month.set("TUKI", (Month::current() - 1).month);
    return row(
        {column({menuGroup(*this, {"カード",
                                      {
                                          {"利用者カードMENU", [this](Screen &) { show<Triyou_CARDMAINFRM>(this); }},
                                          {"事業者カードMENU", [this](Screen &) { show<TSISETU_CARDMAINFRM>(this); }},
                                          {"ケアマネカードMENU", [this](Screen &) { show<Tkeamane_menuFRM>(this); }},
                                          {"納品・管理スケジュール", [this](Screen &) { show<THAISOU_MAINFRM>(this); }},
                                      }}),
             nullptr}),
            column({panel("レンタル点検",
                        {
                            {"期間", row({box(inspection, "DAY1"), note("から"), box(inspection, "DAY2")})},
                            {"", row({button("当月", [this] { inspect(Month::current()); }),
                                     button("前月", [this] { inspect(Month::current() - 1); }),
                                     button("前々月", [this] { inspect(Month::current() - 2); }),
                                     button("レンタル点検", [this] { openInspections(); })})},
                        },
                        1),
                panel("現在の提供",
                    {
                        {"事業者", targetBox(
                                       currentOffice, [this] { pickOffice(currentOffice); }, "事業者実績表",
                                       [this] { openCurrentOffice(); })},
                        {"利用者", targetBox(
                                       currentUser, [this] { pickUser(currentUser); }, "確認",
                                       [this] { openCurrentRentals(); })},
                    },
                    1),
                panel("過去の実績",
                    {
                        {"年月", row({choice(month, "NEN", numbers(2006, QDate::currentDate().year() + 1), 5),
                                     note("年"), choice(month, "TUKI", numbers(1, 12), 3), note("月"),
                                     button("過去全実績表",
                                         [this] {
                                           openPastMonth<Tservicefrm_kZEN>(
                                               "", 0, "前月の提供表は、まだ作成されていません");
                                         })})},
                        {"事業者", targetBox(
                                       pastOffice, [this] { pickOffice(pastOffice); }, "事業者実績表",
                                       [this] {
                                         if (!pastOffice.has("NAME")) throw Refused("事業者を選択してください");
                                         dmdata.dmSYSETU_CODE = pastOffice.integer("CODE");
                                         dmdata.dmSYSSETU_NME = pastOffice.text("NAME");
                                         openPastMonth<Tservicefrm_k>(" and SYISETU_CODE = :CODE", dmdata.dmSYSETU_CODE,
                                             "選択された施設の実績はありません");
                                       })},
                        {"利用者", targetBox(
                                       pastUser, [this] { pickUser(pastUser); }, "確認", [this] { openPastRecord(); })},
                    },
                    1),
                nullptr}),
            nullptr});
  }

  QWidget *targetBox(Record &r, std::function<void()> pick, const QString &caption, std::function<void()> open) {
    return row({fixed(r, "NAME", 26), button("▼", std::move(pick)), button(caption, std::move(open))});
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

  static void setPeriod(Month m) {
    dmdata.dmKAIGONINTEI_DAY1 = m.first();
    dmdata.dmKAIGONINTEI_DAY2 = m.last();
    dmdata.dmNEN = m.year;
    dmdata.dmTUKI = m.month;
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
    const Month now = Month::current();
    dmdata.dmSYSETU_CODE = currentOffice.integer("CODE");
    dmdata.dmSYSSETU_NME = currentOffice.text("NAME");
    dmdata.dmTAN_H_F = 1;
    dmdata.dmSENTAKU_F = 3;
    setPeriod(now);
    dmdata.dmKIKAN_DAY1 = (now - 1).first();
    dmdata.dmKIKAN_DAY2 = (now - 1).last();
    if (!connection->integer("select first 1 1 from HON_MASTER h join RENTARU_TYU r on r.HON_CODE = h.HON_CODE"
                             " where h.SYISETU_CODE = :CODE and r.HAJIME <= :LAST and r.OWARI >= :FIRST",
            days(now) << Parameter{"CODE", dmdata.dmSYSETU_CODE}))
      throw Refused("選択した事業者で提供中は、ありません");
    show<Tservice_MASTER_JIGIXYOU>(this);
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
    refuseAny({{!month.has("NEN"), "年が、選択されていません", "NEN"},
        {!month.has("TUKI"), "月が、選択されていません", "TUKI"}});
    const Month chosen(month.integer("NEN"), month.integer("TUKI"));
    if (chosen >= Month::current()) throw Refused("前月以降の提供表は、作成されておりません。");
    setPeriod(chosen);
    const Rows found = connection->rows(
        "select distinct D_N from SERVICE_TEIKYOU where NEN = :NEN and TUKI = :TUKI and MUKOU_F = 1" + condition,
        {{"NEN", chosen.year}, {"TUKI", chosen.month}, {"CODE", code}});
    if (found.isEmpty()) throw Refused(none);
    return found;
  }

  template <class T>
  void openPastMonth(const QString &condition, qint64 code, const QString &none) {
    pastRecords(condition, code, none);
    show<T>(this);
  }

  void openPastRecord() {
    if (!pastUser.has("NAME")) throw Refused("利用者名が、選択されていません。先に事業者を選択してください。");
    dmdata.dmHON_CODE = pastUser.integer("CODE");
    dmdata.dmHON_NAME = pastUser.text("NAME");
    dmdata.dmDEN_NO =
        pastRecords(" and HON_CODE = :CODE", dmdata.dmHON_CODE, "選択された利用者の実績はありません")[0].integer("D_N");
    show<TSERVISE_RIFRMDENWA2>(this);
  }

  QWidget *mailPage() {
    auto *arrived = table(newMail), *waiting = table(unreadMail);
    arrived->opened = [=, this](int row) { guarded([=, this] { readMail(row); }); };
    waiting->opened = [=, this](int row) {
      guarded([=, this] {
        dmdata.dmDEN_NO = unreadMail[row].integer("M_NO");
        show<TMAIL_DENFRM>(this);
      });
    };
    const auto counted = [](const QString &caption, const RowSet &mails) {
      return mails.size() ? caption + QString("%1件").arg(mails.size()) : caption;
    };
    return column({panel(counted("新着メール", newMail), {{"", arrived}}, 1),
        panel(counted("送信済み相手先未読", unreadMail), {{"", waiting}}, 1),
        row({periodPanel("受信", received, "受信履歴",
                 [this] {
                   focusMe();
                   openPeriod<TMAIK_JIXYUSINFRM>(received,
                       "select count(*) from MAIL_MASTER where TAISXYOU_SYAIN_CODE = :ME and NYURIXYOKU_DAY between "
                       ":DAY1 and :DAY2",
                       "期間中の受信履歴は、ありません");
                 }),
            periodPanel("送信", sent, "送信履歴",
                [this] {
                  focusMe();
                  openPeriod<TMAIK_SOUSINRIREKIITI>(sent,
                      "select count(*) from MAIL_MASTER where SYAIN_CODE = :ME and NYURIXYOKU_DAY between :DAY1 and "
                      ":DAY2",
                      "期間中の送信履歴は、ありません");
                }),
            nullptr})});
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
};

SCREEN(TstartMENUFRM) { return TstartMENUFRM(owner).exec() == QDialog::Accepted; }
