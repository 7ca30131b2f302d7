// The card of a care-support office (SISETU_T) and the registration of a new one.
#include "activity/doors.h"
#include "analytics/doors.h"
#include "app/carried.h"
#include "app/numbers.h"
#include "app/postal.h"
#include "chosen.h"
#include "claims/monthly/doors.h"
#include "customer.h"
#include "doors.h"
#include "platform/database/month.h"

namespace {
class OfficeScreen : public Screen {
public:
  using Screen::Screen;

protected:
  Record office{"SISETU_T"};
  RowSet managers;

  qint64 code() const { return office.integer("SYSETU_CODE"); }
  Customer customer() const {
    return {Customer::Office, code(), office.text("SYSSETU_NME"), office.text("SYAIN"), office.integer("SYAINCODE")};
  }

  QWidget *basics();
  QWidget *managersPanel();
  void check(const QString &nameMissing) const;
  void handOffice() const;

private:
  void loadManagers();
  void registerManager();
};

QWidget *OfficeScreen::basics() {
  const Choices ranks{{"A", "A"}, {"B", "B"}, {"C", "C"}, {"D", "D"}, {"E", "E"}};
  QWidget *address = panel("事業者",
      {
          {"コード", fixed(office, "SYSETU_CODE", 8)},
          {"事業者No", box(office, "JIGYOSHANO", 12)},
          {"ﾗﾝｸ", choice(office, "RANK", ranks, 4)},
          {"事業名", box(office, "SYSSETU_NME", 50), 2},
          {"電話", box(office, "TEL", 16)},
          {"振り仮名", box(office, "FRIGANA", 50), 2},
          {"FAX", box(office, "FAX", 16)},
          {"郵便番号", postalSearch(*this, office, "YUUBIN", "JUUSHO"), 2},
          {"E-mail", box(office, "EMAIL", 30)},
          {"住所", box(office, "JUUSHO", 60), 3},
          {"建物名", box(office, "SHISETUTATEMONO", 60), 3},
      },
      3);
  QWidget *character = panel("事業者の特徴",
      {
          {"併設ｻｰﾋﾞｽ有無", box(office, "SERVICEARINASI", 44)},
          {"規模", box(office, "KIBO", 44)},
          {"他社競合情報", memo(office, "KYUGOUJYOUHOU", 2)},
          {"よくある相談内容", memo(office, "YOKUALUSODAN", 2)},
          {"需要の高い商品", memo(office, "JYUYONOTAKAISHYOUHIN", 2)},
      },
      1);
  QWidget *forecast = panel("需要予測",
      {
          {"ケアプラン", row({box(office, "KEAPLAN", 8), note("件"), nullptr})},
          {"需要予測", row({box(office, "SOUJYUYOSOKUKINGAKU", 12, Look::Amount), note("円/月"),
                           box(office, "SOUJYUYOSOKUKEN", 8), note("件/月"), nullptr})},
          {"レンタル", memo(office, "RENTALYOSOKU", 2)},
          {"住宅改修", memo(office, "JYUTAKUYOSOKU", 2)},
          {"用品販売", memo(office, "YOUHINYOSOKU", 2)},
      },
      1);
  return column({address, row({character, forecast}), nullptr});
}

void OfficeScreen::check(const QString &nameMissing) const {
  const auto empty = [&](const char *column) { return office.text(column).isEmpty(); };
  refuseAny({
      {empty("TEL"), "電話番号が、入力されていません", "TEL"},
      {empty("FRIGANA"), "ふり仮名が入力されていません", "FRIGANA"},
      {empty("SYSSETU_NME"), nameMissing, "SYSSETU_NME"},
      {empty("JUUSHO"), "住所が、入力されていません", "JUUSHO"},
      {empty("SYAIN"), "担当が、入力されていません", "SYAIN"},
      {empty("RANK"), "ﾗﾝｸが、入力されていません", "RANK"},
      {empty("JIGYOSHANO"), "事業者番号が、入力されていません", "JIGYOSHANO"},
  });
}

void OfficeScreen::handOffice() const {
  hand(office.row(), {
                         {"SYSETU_CODE", &dmdata.dmSYSETU_CODE},
                         {"SYSSETU_NME", &dmdata.dmSYSSETU_NME},
                         {"JIGYOSHANO", &dmdata.dmJIGYOSHANO},
                         {"TEL", &dmdata.dmSHISETUTEL},
                         {"SYAINCODE", &dmdata.dmSYAINCODE},
                         {"SYAIN", &dmdata.dmSYAIN},
                     });
}

QWidget *OfficeScreen::managersPanel() {
  managers.fields = {{"氏名", "KEAMANENAME", 20}, {"コード", "KEAMANECODE", 8}, {"ﾗﾝｸ", "KMANERANK", 5},
      {"役職", "YAKUSHOKU", 14}, {"携帯電話", "KEITAITEL", 15}, {"E-mail", "EMAIL", 26}, {"特徴", "TOKUTYOU", 40}};
  loadManagers();
  Grid *grid = table(managers);
  grid->opened = [this](int row) {
    guarded([=, this] {
      dmdata.dmKEAMANECODE = managers[row].integer("KEAMANECODE");
      show<Tkeahenkoufrm>(this);
      loadManagers();
    });
  };
  return panel("ケアマネ",
      {{"",
          column({grid, row({button("ケアマネ新規登録", [this] { registerManager(); }), totals(managers), nullptr})})}},
      1);
}

void OfficeScreen::loadManagers() {
  managers.load("select * from KEAMANETABLE where SYSETU_CODE = :CODE order by TAISYA_F, KEAFURIGANA, KEAMANECODE",
      {{"CODE", code()}});
}

void OfficeScreen::registerManager() {
  refuseAny({
      {office.text("SYSSETU_NME").isEmpty(), "施設が、入力されていません", "SYSSETU_NME"},
      {office.text("TEL").isEmpty(), "電話番号が、入力されていません", "TEL"},
  });
  handOffice();
  dmdata.dmKAKUTEI_F = 0;
  if (show<Tkeasinkifrm>(this)) loadManagers();
}
}  // namespace

class Tsysetuhenfrm : public OfficeScreen {
public:
  explicit Tsysetuhenfrm(QWidget *owner);

private:
  Plans plans{Customer::Office, dmdata.dmSYSETU_CODE};
  RowSet users;
  Record period{{{"FROM", Kind::Day}, {"TO", Kind::Day}, {"NEN", Kind::Integer}, {"TUKI", Kind::Integer}}};

  QWidget *usersPanel();
  QWidget *incomePanel();
  QWidget *visitsPanel();
  void loadUsers();
  void registerUser();
  void showRunning();
  void showProvided();
  void showSales();
  void printAddress();
  void store();
  void remove();
};

Tsysetuhenfrm::Tsysetuhenfrm(QWidget *owner) : OfficeScreen(owner, "事業者カード確認・変更") {
  office.load("select * from SISETU_T where SYSETU_CODE = :CODE", {{"CODE", dmdata.dmSYSETU_CODE}});
  if (!office.size()) throw Refused("該当する事業者は、ありません");
  office.set("NYURIXYOLU_DAY", QDate::currentDate());

  arrange(column({
      row({panel("", {{"日付", fixed(office, "NYURIXYOLU_DAY")}, {"担当者", staffBox(*this, office)}}), nullptr,
          button("終了", [this] { store(); }), button("メール送信", [this] { mailAbout(*this, customer()); }),
          button("宛名印刷", [this] { printAddress(); }), button("カード削除", [this] { remove(); })}),
      tabs({
          {"基本情報", basics()},
          {"ケアマネ・利用者", column({managersPanel(), usersPanel()})},
          {"売上情報", incomePanel()},
          {"訪問・見込・予定", visitsPanel()},
      }),
  }));
}

QWidget *Tsysetuhenfrm::usersPanel() {
  users.fields = {{"氏名", "NAME", 20}, {"コード", "HON_CODE", 8}, {"ﾗﾝｸ", "RANKU", 6},
      {"被保険者番号", "HIHOKENNNO", 13}, {"電話", "TEL", 15}, {"住所", "ADDRESS", 44}, {"担当", "SYAIN", 14}};
  loadUsers();
  Grid *grid = table(users);
  grid->opened = [this](int row) {
    guarded([=, this] {
      dmdata.dmHON_CODE = users[row].integer("HON_CODE");
      show<Thenkoufrm>(this);
      loadUsers();
    });
  };
  return panel("利用者",
      {{"", column({grid, row({button("利用者登録", [this] { registerUser(); }), totals(users), nullptr})})}}, 1);
}

void Tsysetuhenfrm::loadUsers() {
  users.load(
      "select HON_CODE, NAME, RANKU, HIHOKENNNO, TEL, ADDRESS, SYAIN from HON_MASTER"
      " where SYISETU_CODE = :CODE and SAKUJIXYO_F = 1 order by FURIGANA, HON_CODE",
      {{"CODE", code()}});
}

void Tsysetuhenfrm::registerUser() {
  handOffice();
  dmdata.dmKAKUTEI_F = 0;
  if (show<Ttourokufrm>(this)) loadUsers();
}

QWidget *Tsysetuhenfrm::incomePanel() {
  Choices years, months;
  for (int y = Month::current().year + 1; y >= 2006; --y) years << std::pair(Value(y), QString::number(y));
  for (int m = 1; m <= 12; ++m) months << std::pair(Value(m), QString::number(m));
  const QDate today = QDate::currentDate();
  period.set("FROM", Month(today).first());
  period.set("TO", today);
  return column({
      panel("サービス提供",
          {
              {"", button("現在提供中", [this] { showRunning(); })},
              {"提供月", row({choice(period, "NEN", years, 6), note("年"), choice(period, "TUKI", months, 4),
                             note("月"), button("提供表", [this] { showProvided(); }), nullptr})},
          },
          1),
      panel("売上",
          {{"期間", row({box(period, "FROM"), note("～"), box(period, "TO"),
                        button("売上一覧", [this] { showSales(); }), nullptr})}},
          1),
      note("※当月レンタルの売上は、サービス提供表の現在提供中で確認してください。レンタルの売上は、確定後（前月提供分）"
           "か"
           "ら表示されます。"),
      nullptr,
  });
}

static void handMonth(const Month &month) {
  dmdata.dmNEN = month.year;
  dmdata.dmTUKI = month.month;
  dmdata.dmKAIGONINTEI_DAY1 = month.first();
  dmdata.dmKAIGONINTEI_DAY2 = month.last();
}

void Tsysetuhenfrm::showRunning() {
  const Month month = Month::current();
  if (!connection->integer("select count(*) from RENTARU_TYU(:F, :L) R join HON_MASTER H on H.HON_CODE = R.HON_CODE"
                           " where H.SYISETU_CODE = :CODE",
          {{"F", month.first()}, {"L", month.last()}, {"CODE", code()}}))
    throw Refused("選択した事業者で提供中は、ありません");
  handOffice();
  handMonth(month);
  dmdata.dmKIKAN_DAY1 = month.first().addMonths(-1);
  dmdata.dmKIKAN_DAY2 = month.last().addMonths(-1);
  dmdata.dmTAN_H_F = 1;
  dmdata.dmSENTAKU_F = 3;
  show<Tservice_MASTER_JIGIXYOU>(this);
}

void Tsysetuhenfrm::showProvided() {
  const qint64 year = period.integer("NEN"), month = period.integer("TUKI");
  refuseAny({{!year, "提供年が、選択されていません", "NEN"}, {!month, "提供月が、選択されていません", "TUKI"}});
  if (!connection->integer("select count(*) from SERVICE_TEIKYOU"
                           " where NEN = :NEN and TUKI = :TUKI and SYISETU_CODE = :CODE and MUKOU_F = 1",
          {{"NEN", year}, {"TUKI", month}, {"CODE", code()}}))
    throw Refused("選択された施設の実績はありません");
  handOffice();
  handMonth(Month(int(year), int(month)));
  show<Tservicefrm_k>(this);
}

void Tsysetuhenfrm::showSales() {
  const QDate from = period.day("FROM"), to = period.day("TO");
  if (!connection->integer(
          "select count(*) from RENTARU_URIAGE where FIRSTDAY between :FROM and :TO and SISETU_CODE = :CODE",
          {{"FROM", from}, {"TO", to}, {"CODE", code()}}))
    throw Refused("該当期間に売上がない、もしくは売上データが確定されていません");
  handOffice();
  dmdata.dmKIKAN_DAY1 = from;
  dmdata.dmKIKAN_DAY2 = to;
  show<TURIAGESISETUFRM>(this);
}

QWidget *Tsysetuhenfrm::visitsPanel() {
  const auto self = [this] { return customer(); };
  return column({
      row({panel("", {{"最新訪問日", fixed(office, "HOUMON_DAY")}}),
          button("過去訪問履歴", [this] { showVisits(*this, code()); }), nullptr}),
      plans.prospectPanel(*this, self),
      plans.schedulePanel(*this, self),
  });
}

void Tsysetuhenfrm::printAddress() {
  static_cast<OfficeBlock &>(dmdata) = {};  // no care manager's name beside the office's
  handOffice();
  hand(office.row(), {
                         {"YUUBIN", &dmdata.dmYUBIN},
                         {"JUUSHO", &dmdata.dmADDRESS},
                         {"SHISETUTATEMONO", &dmdata.dmTATEMONO},
                         {"SYSSETU_NME", &dmdata.dmHON_NAME},
                         {"TEL", &dmdata.dmSISETU_TEL},
                         {"FAX", &dmdata.dmFAX},
                     });
  show<TATENATANFRM>(this);
}

void Tsysetuhenfrm::store() {
  check("施設が、入力されていません");
  save([this](Transaction &t) {
    plans.apply(t);
    office.apply(t);
    t.run(
        "update SISETU_T O set"
        " KEANINZU = (select count(*) from KEAMANETABLE K where K.SYSETU_CODE = O.SYSETU_CODE),"
        " HONNINZU = (select count(*) from HON_MASTER H where H.SYISETU_CODE = O.SYSETU_CODE and H.SAKUJIXYO_F = 1)"
        " where SYSETU_CODE = :CODE",
        {{"CODE", code()}});
  });
}

void Tsysetuhenfrm::remove() {
  loadUsers();
  if (users.size()) throw Refused("利用者が、登録されていますのでカード削除は、できません");
  if (!confirm("削除確認", "事業者カードを削除します。")) return;
  save([this](Transaction &t) {
    office.apply(t);
    t.run("update SISETU_T set SAKUJIXYO_F = 2, SAKUJIXYO_DAY = :TODAY where SYSETU_CODE = :CODE",
        {{"TODAY", QDate::currentDate()}, {"CODE", code()}});
  });
}

SCREEN(Tsysetuhenfrm) { return Tsysetuhenfrm(owner).exec() == QDialog::Accepted; }

class Tsysetusinkifrm : public OfficeScreen {
public:
  explicit Tsysetusinkifrm(QWidget *owner);

private:
  void store();
};

Tsysetusinkifrm::Tsysetusinkifrm(QWidget *owner) : OfficeScreen(owner, "事業者カード登録") {
  Transaction t;
  const qint64 code = newCode(t);
  t.commit();
  office.start();
  office.set("SYSETU_CODE", code);
  office.set("NYURIXYOLU_DAY", QDate::currentDate());
  office.set("SAKUJIXYO_F", 1);

  arrange(column({
      row({panel("", {{"日付", fixed(office, "NYURIXYOLU_DAY")}, {"担当者", staffBox(*this, office)}}), nullptr,
          button("登録", [this] { store(); }), button("メール", [this] { mailAbout(*this, customer()); })}),
      basics(),
      managersPanel(),
  }));
  focus("JIGYOSHANO");
}

void Tsysetusinkifrm::store() {
  check("事業者名が、入力されていません");
  save([this](Transaction &t) { office.apply(t); },
      [this] {
        handOffice();
        dmdata.dmSENTAKU_F = 1;
      });
}

SCREEN(Tsysetusinkifrm) { return Tsysetusinkifrm(owner).exec() == QDialog::Accepted; }
