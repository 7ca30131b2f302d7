// The card of a care-support office (SISETU_T) and the registration of a new one.
#include "activity/doors.h"
#include "analytics/doors.h"
#include "app/carried.h"
#include "app/codes.h"
#include "app/masters/chosen.h"
#include "app/masters/reading.h"
#include "app/numbers.h"
#include "app/postal.h"
#include "claims/monthly/doors.h"
#include "customer.h"
#include "doors.h"
#include "handover.h"
#include "office_rentals.h"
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
    return {Customer::Office, code(), office.text("SYSSETU_NME"), office.text("SYAIN"),
        office.integer("SYAINCODE")};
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
  QWidget *address = panel("事業者",
      {
          {"事業所名", box(office, "SYSSETU_NME", 50), 2},
          {"ﾗﾝｸ", choice(office, "RANK", texts({"A", "B", "C", "D", "E"}), 4)},
          {"振り仮名", readingBox(*this, office, "FRIGANA", 50), 2},
          {"事業者No", box(office, "JIGYOSHANO", 12)},
          {"郵便番号", postalSearch(*this, office, "YUUBIN", "JUUSHO"), 2},
          {"コード", fixed(office, "SYSETU_CODE", 8)},
          {"住所", box(office, "JUUSHO", 50), 2},
          {"電話", box(office, "TEL", 16)},
          {"建物名", box(office, "SHISETUTATEMONO", 50), 2},
          {"FAX", box(office, "FAX", 16)},
          {"E-mail", box(office, "EMAIL", 50), 2},
          {"登録日", fixed(office, "TOUROKU_DAY")},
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
  refuseAny({
      needs(office, "TEL", "電話番号が、入力されていません"),
      needs(office, "FRIGANA", "ふり仮名が入力されていません"),
      needs(office, "SYSSETU_NME", nameMissing),
      needs(office, "JUUSHO", "住所が、入力されていません"),
      needs(office, "SYAIN", "担当が、入力されていません"),
      needs(office, "RANK", "ﾗﾝｸが、入力されていません"),
      needs(office, "JIGYOSHANO", "事業者番号が、入力されていません"),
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
      {"役職", "YAKUSHOKU", 14}, {"携帯電話", "KEITAITEL", 15}, {"E-mail", "EMAIL", 26},
      {"特徴", "TOKUTYOU", 40}};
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
      {{"", column({grid, row({aside("ケアマネ新規登録", [this] { registerManager(); }), totals(managers),
                              nullptr})})}},
      1);
}

void OfficeScreen::loadManagers() {
  managers.load(
      "select * from KEAMANETABLE where SYSETU_CODE = :CODE order by TAISYA_F, KEAFURIGANA, KEAMANECODE",
      {{"CODE", code()}});
}

void OfficeScreen::registerManager() {
  refuseAny({
      needs(office, "SYSSETU_NME", "施設が、入力されていません"),
      needs(office, "TEL", "電話番号が、入力されていません"),
  });
  handOffice();
  if (show<Tkeasinkifrm>(this)) loadManagers();
}

class OfficeCard : public OfficeScreen {
public:
  explicit OfficeCard(QWidget *owner);

private:
  Plans plans{Customer::Office, dmdata.dmSYSETU_CODE};
  UsersOf users{"HON_YUKOU where SYISETU_CODE = :CODE", dmdata.dmSYSETU_CODE};
  Record provided{{{"NEN", Kind::Integer}, {"TUKI", Kind::Integer}}};

  QWidget *incomePanel();
  void registerUser();
  void showProvided();
  void showSales(QDate from, QDate to);
  void printAddress();
  void store();
  void remove();
};

OfficeCard::OfficeCard(QWidget *owner) : OfficeScreen(owner, "事業者カード確認・変更") {
  office.load("select * from SISETU_T where SYSETU_CODE = :CODE", {{"CODE", dmdata.dmSYSETU_CODE}});
  if (!office.size()) throw Refused("該当する事業者は、ありません");
  office.set("NYURIXYOLU_DAY", Clock::today());

  QWidget *basic =
      basics();  // before the head: the card opens with the cursor on the name, which no stray key wipes
  arrange(column({
      row({panel("", {{"日付", fixed(office, "NYURIXYOLU_DAY")}, {"担当者", staffBox(*this, office)}}),
          nullptr, button("終了", [this] { store(); }),
          button("メール送信", [this] { mailAbout(*this, customer()); }),
          button("宛名印刷", [this] { printAddress(); }), button("カード削除", [this] { remove(); })}),
      tabs({
          {"基本情報", basic},
          {"ケアマネ・利用者",
              column({managersPanel(),
                  users.panel(*this, "利用者", aside("利用者登録", [this] { registerUser(); }))})},
          {"売上情報", incomePanel()},
          {"訪問・見込・予定", plans.page(*this, office, [this] { return customer(); })},
      }),
  }));
}

void OfficeCard::registerUser() {
  handOffice();
  if (show<Ttourokufrm>(this)) users.reload();
}

QWidget *OfficeCard::incomePanel() {
  return column({
      panel("サービス提供",
          {
              {"", button("現在提供中",
                       [this] {
                         handOffice();
                         showRunningRentals(this);
                       })},
              {"提供月", row({month(provided, "NEN", "TUKI"), button("提供表", [this] { showProvided(); }),
                             nullptr})},
          },
          1),
      salesPanel(*this, [this](QDate from, QDate to) { showSales(from, to); }),
      nullptr,
  });
}

void OfficeCard::showProvided() {
  refuseAny({needs(provided, "NEN", "提供年が、選択されていません"),
      needs(provided, "TUKI", "提供月が、選択されていません")});
  const qint64 NEN = provided.integer("NEN"), TUKI = provided.integer("TUKI");
  if (!connection->integer("select count(*) from TEIKYOU_YUKOU"
                           " where NEN = :NEN and TUKI = :TUKI and SYISETU_CODE = :CODE",
          {{"NEN", NEN}, {"TUKI", TUKI}, {"CODE", code()}}))
    throw Refused("選択された施設の実績はありません");
  handOffice();
  handMonth(Month(int(NEN), int(TUKI)));
  show<Tservicefrm_k>(this);
}

void OfficeCard::showSales(QDate from, QDate to) {
  if (!connection->integer(
          "select count(*) from RENTARU_URIAGE where FIRSTDAY between :FROM and :TO and SISETU_CODE = :CODE",
          {{"FROM", from}, {"TO", to}, {"CODE", code()}}))
    throw Refused("該当期間に売上がない、もしくは売上データが確定されていません");
  handOffice();
  dmdata.dmKIKAN_DAY1 = from;
  dmdata.dmKIKAN_DAY2 = to;
  show<TURIAGESISETUFRM>(this);
}

void OfficeCard::printAddress() {
  dmdata.dmKEAMANENAME.clear();  // none beside the office's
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

void OfficeCard::store() {
  check("施設が、入力されていません");
  save([this](Transaction &t) {
    plans.apply(t);
    saveOffice(t, office);
  });
}

void OfficeCard::remove() {
  save([this](Transaction &t) { deleteOffice(t, office); });
}

class OfficeRegistration : public OfficeScreen {
public:
  explicit OfficeRegistration(QWidget *owner);
  void abandon();  // and the care managers that were registered for it

private:
  void store();
};

OfficeRegistration::OfficeRegistration(QWidget *owner) : OfficeScreen(owner, "事業者カード登録") {
  office.start();
  office.set("SYSETU_CODE", drawn(newCode));
  for (const char *day : {"TOUROKU_DAY", "NYURIXYOLU_DAY"}) office.set(day, Clock::today());
  office.set("SAKUJIXYO_F", Card::Active);

  arrange(column({
      row({panel("", {{"日付", fixed(office, "NYURIXYOLU_DAY")}, {"担当者", staffBox(*this, office)}}),
          nullptr, button("登録", [this] { store(); }),
          button("メール", [this] { mailAbout(*this, customer()); })}),
      basics(),
      managersPanel(),
  }));
  focus("SYSSETU_NME");
}

void OfficeRegistration::abandon() {
  write([this](Transaction &t) {
    t.run("delete from KEAMANETABLE where SYSETU_CODE = :CODE", {{"CODE", code()}});
  });
}

void OfficeRegistration::store() {
  check("事業者名が、入力されていません");
  save([this](Transaction &t) { saveOffice(t, office); },
      [this] {
        hand(office.row(), {
                               {"SYSETU_CODE", &dmdata.dmSYSETU_CODE},
                               {"SYSSETU_NME", &dmdata.dmSYSSETU_NME},
                               {"JIGYOSHANO", &dmdata.dmJIGYOSHANO},
                           });
      });
}
}  // namespace

SCREEN(Tsysetuhenfrm) { return OfficeCard(owner).exec() == QDialog::Accepted; }

SCREEN(Tsysetusinkifrm) {
  OfficeRegistration registration(owner);
  if (registration.exec() == QDialog::Accepted) return true;
  registration.abandon();
  return false;
}
