// The card of a care manager (KEAMANETABLE) and the ways to
// register a new one: in passing, from an office, from the menu.
#include "activity/doors.h"
#include "analytics/doors.h"
#include "app/carried.h"
#include "app/codes.h"
#include "app/masters/chosen.h"
#include "app/masters/reading.h"
#include "app/numbers.h"
#include "customer.h"
#include "doors.h"
#include "handover.h"
#include "platform/database/month.h"

namespace {
class CareManagerScreen : public Screen {
public:
  using Screen::Screen;

protected:
  Record manager{"KEAMANETABLE"};

  qint64 code() const { return manager.integer("KEAMANECODE"); }
  Customer customer() const {
    return {Customer::CareManager, code(), manager.text("KEAMANENAME"), manager.text("SYAIN"),
        manager.integer("SYAINCODE")};
  }

  QWidget *basics(bool officeStays = false);
  void check(const QString &officeMissing) const;

private:
  QLineEdit *employer();
};

// The office, which brings its telephone number along
QLineEdit *CareManagerScreen::employer() {
  return picked(
      manager, "SYSETUNAME",
      [this] {
        if (!show<Tsysetuitifrm>(this)) return;
        take(manager, 0,
            {
                {"SYSETU_CODE", &dmdata.dmSYSETU_CODE},
                {"SYSETUNAME", &dmdata.dmSYSSETU_NME},
                {"SHISETUTEL", &dmdata.dmSISETU_TEL},
            });
      },
      40);
}

QWidget *CareManagerScreen::basics(bool officeStays) {
  return panel("ケアマネ",
      {
          {"氏名", box(manager, "KEAMANENAME", 30)},
          {"コード", fixed(manager, "KEAMANECODE", 8)},
          {"振り仮名", readingBox(*this, manager, "KEAFURIGANA", 30)},
          {"ﾗﾝｸ", choice(manager, "KMANERANK", texts({"A", "B", "C", "D", "E"}), 4)},
          {"事業者名", officeStays ? fixed(manager, "SYSETUNAME", 40) : employer(), 2},
          {"事業者電話", box(manager, "SHISETUTEL", 16)},
          {"携帯電話", box(manager, "KEITAITEL", 16)},
          {"役職", box(manager, "YAKUSHOKU", 30)},
          {"E-mail", box(manager, "EMAIL", 30)},
          {"宛名印刷", row({tick(manager, "NENGA", "年賀"), tick(manager, "OSEIBO", "お歳暮"), nullptr}), 2},
          {"特徴", memo(manager, "TOKUTYOU"), 2},
          {"その他", memo(manager, "SONOTA"), 2},
      });
}

void CareManagerScreen::check(const QString &officeMissing) const {
  refuseAny({
      needs(manager, "KEAMANENAME", "氏名が、入力されていません"),
      needs(manager, "KEAFURIGANA", "ふり仮名が入力されていません"),
      needs(manager, "SYAIN", "担当が、入力されていません"),
      needs(manager, "KMANERANK", "ﾗﾝｸが、入力されていません"),
      needs(manager, "SYSETUNAME", officeMissing, !officeMissing.isEmpty()),
  });
}

class CareManagerCard : public CareManagerScreen {
public:
  explicit CareManagerCard(QWidget *owner);

private:
  Plans plans{Customer::CareManager, dmdata.dmKEAMANECODE};
  UsersOf users{"HON_MASTER where KEA_KODE = :CODE", dmdata.dmKEAMANECODE};

  void showSales(QDate from, QDate to);
  void printAddress();
  void retire();
  void store();
};

CareManagerCard::CareManagerCard(QWidget *owner) : CareManagerScreen(owner, "ケアマネカード確認") {
  manager.load("select * from KEAMANETABLE where KEAMANECODE = :CODE", {{"CODE", dmdata.dmKEAMANECODE}});
  if (!manager.size()) throw Refused("該当するケアマネは、ありません");
  manager.set("NYURIXYOKU_DAY", Clock::today());

  QWidget *basic =
      basics();  // before the head: the card opens with the cursor on the name, which no stray key wipes
  arrange(column({
      row({panel("", {{"日付", fixed(manager, "NYURIXYOKU_DAY")}, {"担当", staffBox(*this, manager)}}),
          nullptr, button("閉じる", [this] { store(); }),
          button("メール", [this] { mailAbout(*this, customer()); }),
          button("宛名", [this] { printAddress(); }), deleting(button("退社", [this] { retire(); }))}),
      tabs({
          {"基本情報", column({basic, users.panel(*this, "担当利用者一覧")})},
          {"売上",
              column({salesPanel(*this, [this](QDate from, QDate to) { showSales(from, to); }), nullptr})},
          {"訪問・見込・予定", plans.page(*this, manager, [this] { return customer(); })},
      }),
  }));
}

void CareManagerCard::showSales(QDate from, QDate to) {
  if (!connection->integer(
          "select count(*) from RENTARU_URIAGE where FIRSTDAY between :FROM and :TO and KEA_CODE = :CODE",
          {{"FROM", from}, {"TO", to}, {"CODE", code()}}))
    throw Refused("期間中に売上は、ありません");
  dmdata.dmKIKAN_DAY1 = from;
  dmdata.dmKIKAN_DAY2 = to;
  dmdata.dmKEAMANECODE = code();
  dmdata.dmKEAMANENAME = manager.text("KEAMANENAME");
  show<TURIAGEKEAMANE>(this);
}

// A care manager is addressed at the office.
void CareManagerCard::printAddress() {
  const Rows office = connection->rows(
      "select * from SISETU_T where SYSETU_CODE = :CODE", {{"CODE", manager.integer("SYSETU_CODE")}});
  if (office.isEmpty()) throw Refused("施設が、入力されていません", "SYSETUNAME");
  hand(office[0], {
                      {"YUUBIN", &dmdata.dmYUBIN},
                      {"JUUSHO", &dmdata.dmADDRESS},
                      {"SHISETUTATEMONO", &dmdata.dmTATEMONO},
                      {"SYSETU_CODE", &dmdata.dmSYSETU_CODE},
                      {"SYSSETU_NME", &dmdata.dmSYSSETU_NME},
                      {"TEL", &dmdata.dmSISETU_TEL},
                      {"FAX", &dmdata.dmFAX},
                  });
  hand(manager.row(), {
                          {"KEAMANECODE", &dmdata.dmKEAMANECODE},
                          {"KEAMANENAME", &dmdata.dmKEAMANENAME},
                          {"SYAIN", &dmdata.dmSYAIN},
                      });
  show<TKEAATENAINTANFRM>(this);
}

void CareManagerCard::retire() {
  users.reload();
  if (users.size())
    throw Refused("先に担当してる利用者の担当を利用者画面で、変更してから、退社処理を実施してください");
  manager.set("TAISYA_F", Employment::Retired);
  manager.set("KEAMANENAME", "退社");
}

void CareManagerCard::store() {
  check("施設が、入力されていません");
  save([this](Transaction &t) {
    saveCareManager(t, manager);
    plans.apply(t);
  });
}

// Registers a new one. Code and day are given as soon as the screen opens.
class CareManagerRegistration : public CareManagerScreen {
public:
  // What is known already comes from the data module. Without a message for a missing office it may be
  // missing; the one that the person registers from stays.
  CareManagerRegistration(
      QWidget *owner, const QString &title, const QList<Carried> &known, const QString &officeMissing = {});

private:
  const QString officeMissing;
  void store();
};

CareManagerRegistration::CareManagerRegistration(
    QWidget *owner, const QString &title, const QList<Carried> &known, const QString &officeMissing)
    : CareManagerScreen(owner, title), officeMissing(officeMissing) {
  manager.start();
  manager.set("KEAMANECODE", drawn(newCode));
  manager.set("TAISYA_F", Employment::Employed);
  for (const char *day : {"TOUROKU_DAY", "NYURIXYOKU_DAY"}) manager.set(day, Clock::today());
  for (const char *mark : {"NENGA", "OSEIBO"}) manager.set(mark, Mark::Off);
  take(manager, 0, known);

  arrange(column({
      row({panel("", {{"日付", fixed(manager, "NYURIXYOKU_DAY")}, {"担当", staffBox(*this, manager)}}),
          nullptr, button("登録", [this] { store(); }),
          button("メール", [this] { mailAbout(*this, customer()); })}),
      basics(officeMissing.isEmpty() && manager.integer("SYSETU_CODE")),
  }));
  focus("KEAMANENAME");
}

void CareManagerRegistration::store() {
  check(officeMissing);
  save([this](Transaction &t) { saveCareManager(t, manager); },
      [this] {
        hand(manager.row(), {
                                {"KEAMANECODE", &dmdata.dmKEAMANECODE},
                                {"KEAMANENAME", &dmdata.dmKEAMANENAME},
                            });
      });
}

const QList<Carried> ofStaff{{"SYAINCODE", &dmdata.dmSYAINCODE}, {"SYAIN", &dmdata.dmSYAIN}};
const QList<Carried> ofOffice{
    {"SYSETU_CODE", &dmdata.dmSYSETU_CODE},
    {"SYSETUNAME", &dmdata.dmSYSSETU_NME},
    {"SHISETUTEL", &dmdata.dmSHISETUTEL},
};
}  // namespace

SCREEN(Tkeahenkoufrm) { return CareManagerCard(owner).exec() == QDialog::Accepted; }

SCREEN(Tkeasinkihonfrm) {
  const Rows office = connection->rows(
      "select TEL from SISETU_T where SYSETU_CODE = :CODE", {{"CODE", dmdata.dmSYSETU_CODE}});
  dmdata.dmSHISETUTEL = office.isEmpty() ? QString() : office[0].text("TEL");
  CareManagerRegistration s(owner, "ケアマネカード", ofOffice, "事業者が、入力されていません");
  return s.exec() == QDialog::Accepted;
}

SCREEN(Tkeasinkifrm) {
  return CareManagerRegistration(owner, "ケアマネカード登録", ofOffice + ofStaff).exec() == QDialog::Accepted;
}

SCREEN(Tkeasinki2frm) {
  dmdata.dmSYAINCODE = dmdata.dmKAKU_SYAIN_CODE;
  dmdata.dmSYAIN = dmdata.dmKAKU_SYAIN;
  CareManagerRegistration s(owner, "ケアマネカード", ofStaff, "事業者が、選択されていません");
  return s.exec() == QDialog::Accepted;
}
