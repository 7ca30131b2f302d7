// Who looks after a user. A month that has ended keeps whom it had, however late it is confirmed.
#include "app/dm_data.h"
#include "app/masters/doors.h"
#include "app/numbers.h"
#include "customers/doors.h"
#include "customers/handover.h"
#include "customers/registration.h"
#include "tests/operator/stored.h"
#include "windows.h"
#include "year.h"

namespace year {

static QString caredFor(const QString &from, const QString &where) {
  return told("select distinct SYAINCODE, SYISETU_CODE, KEA_KODE from " + from + " where " + where);
}

static QString insuranceOf(qint64 user, const QString &insurer) {
  return QString::number(user) + ' ' + insurer;
}

void noteCare(Year &y, qint64 user) {
  // Whoever is registered late may have rented in the month before.
  const Month since = y.noted.caredFor.contains(user) ? Month::current() : Month();
  y.noted.caredFor[user][since] = caredFor("HON_MASTER", "HON_CODE = " + QString::number(user));
  const Row card =
      read("select HOKENNO, HIHOKENNNO, SNAME from HON_MASTER where HON_CODE = :USER", {{"USER", user}})[0];
  if (!y.noted.billed.contains(user)) y.noted.billed[user] = card.text("SNAME");
  y.noted.insurer[user][since] = card.text("HOKENNO");
  y.noted.insuredNumber[insuranceOf(user, card.text("HOKENNO"))] = card.text("HIHOKENNNO");
}

void checkCare(const Year &y, Month served) {
  for (const Row &r :
      read("select NO_ID, HON_CODE, HOKENNO, HIHOKENNNO from SERVICE_MASTER where NEN = :NEN and TUKI = :TUKI"
           " and AKA_KURO_F <> :TEMPORARY order by 1",
          {{"NEN", served.year}, {"TUKI", served.month}})) {
    const qint64 user = r.integer("HON_CODE");
    const QString his = *std::prev(y.noted.caredFor[user].upperBound(served)),
                  its = caredFor("SERVICE_TEIKYOU", "D_N = " + display(r["NO_ID"]));
    if (his != its)
      throw std::runtime_error(QString("%1 was looked after by %2 in %3, not by %4")
                                   .arg(user)
                                   .arg(his, served.text(), its)
                                   .toStdString());
    const QString insurer = *std::prev(y.noted.insurer[user].upperBound(served)),
                  number = y.noted.insuredNumber[insuranceOf(user, insurer)];
    if (insurer != r.text("HOKENNO") || number != r.text("HIHOKENNNO"))
      throw std::runtime_error(
          QString("%1 was insured by %2 as %3 in %4, not by %5 as %6")
              .arg(user)
              .arg(insurer, number, served.text(), r.text("HOKENNO"), r.text("HIHOKENNNO"))
              .toStdString());
  }
}

void billElsewhere(Year &y, qint64 user, bool salesToo) {
  const QString payer = "親族 " + QString::number(y.roll(100, 999)), former = y.noted.billed[user];
  Rows open;  // also what a colleague has sold him meanwhile
  Record card("HON_MASTER");
  card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}});
  set(card, 0, {{"SNAME", payer}, {"SYUBIN", "1000001"}, {"SADDRESS", "東京都千代田区" + payer}});
  y.say(user, "by", payer, salesToo ? "with his goods" : "");
  y.save(
      [&](Transaction &t) {
        open = read(
            "select DEN_NO from DEN_MAIN where HON_CODE = :USER and KENMEI_F in (:SALE, :WORKS)"
            " and (KANRIXYOU_F = :OPEN or NYUKIN_F = :UNPAID)"
            " and coalesce(NYU_ZAN, 0) >= 0",  // what is paid back stays with whoever has paid
            {{"USER", user}});
        saveCard(t, card);
      },
      [=](const Question &) { return salesToo; });
  y.noted.billed[user] = payer;
  for (const Row &v : open)
    if (const auto its = y.noted.soldTo.find(v.integer("DEN_NO"));
        salesToo && its != y.noted.soldTo.end() && *its == former)
      *its = payer;
}

static void changeCard(Year &y, const Parameters &next) {
  const qint64 user = y.oneOf(y.users);
  Record card("HON_MASTER");
  card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}});
  set(card, 0, next);
  y.say(user, next.first().value);
  y.save([&](Transaction &t) { saveCard(t, card); });
  noteCare(y, user);
}

// On his card the office is chosen first, then one of hers.
static void chooseManager(Year &y) {
  const Row office = chosenFrom<Tsysetuitifrm>(y);
  dmdata.dmSYSETU_CODE = office.integer("SYSETU_CODE");
  const Row her = chosenFrom<Tkeathontofrm>(y);
  changeCard(y, {{"KEA_KODE", her["KEAMANECODE"]}, {"SYISETU_CODE", office["SYSETU_CODE"]}});
}

static void move(Year &y) {
  const Row manager = chosenFrom<Tkeaitiranfrm>(y), office = chosenFrom<Tsysetuitifrm>(y);
  y.say(manager["KEAMANECODE"], "to", office["SYSETU_CODE"]);
  dmdata.dmKEAMANECODE = manager.integer("KEAMANECODE");
  visit([] { show<Tkeahenkoufrm>(nullptr); },
      {openPicker("事業者名"), choose(office.text("SYSSETU_NME")), press("閉じる")});
  for (qint64 user : y.users) noteCare(y, user);
}

static QList<Step> enterManager(const QString &name) {
  return {type("氏名", name), type("振り仮名", "ケアマネ"), pickIn("ﾗﾝｸ", "A")};
}

// One user comes to her.
static void bringUser(Year &y, const QString &name) {
  for (const Row &her : listed<Tkeaitiranfrm>())
    if (her.text("KEAMANENAME") == name)
      changeCard(y, {{"KEA_KODE", her["KEAMANECODE"]}, {"SYISETU_CODE", her["SYSETU_CODE"]}});
}

static void registerManager(Year &y) {
  const QString name = "新川 " + QString::number(y.roll(1000, 9999));
  const QString office = chosenFrom<Tsysetuitifrm>(y).text("SYSSETU_NME");
  y.say(name, "of", office);
  visit([] { show<Tkeasinki2frm>(nullptr); },
      enterManager(name) + QList<Step>{openPicker("事業者名"), choose(office), press("登録")});
  bringUser(y, name);
}

static void registerOffice(Year &y) {
  const QString number = QString::number(y.roll(1000, 9999)), name = "開田 " + number;
  y.say(number);
  visit([] { show<Tsysetusinkifrm>(nullptr); },
      QList<Step>{type("事業所名", "ケアプラン " + number), type("振り仮名", "ケアプラン"),
          pickIn("ﾗﾝｸ", "A"), type("事業者No", "207000" + number), type("住所", "長野県松本市"),
          type("電話", "0263-99-" + number), openPicker("担当者"), choose(dmdata.dmKAKU_SYAIN),
          press("ケアマネ新規登録")} +
          enterManager(name) + QList<Step>{press("登録"), reads(name), press("登録")});
  bringUser(y, name);
}

// Its name goes into all that is not booked yet. One without users may close.
static void changeOffice(Year &y) {
  const Row office = chosenFrom<Tsysetuitifrm>(y);
  dmdata.dmSYSETU_CODE = office.integer("SYSETU_CODE");
  const bool closes = y.oneIn(3);
  y.say(office["SYSETU_CODE"], closes ? "closes" : "is renamed");
  QList<Step> steps{press("カード削除")};
  if (!closes) steps = {type("事業所名", "ケアプラン " + QString::number(y.roll(1000, 9999))), press("終了")};
  visit([] { show<Tsysetuhenfrm>(nullptr); }, steps);
}

// In his card's own window. Without a new insurer his number was mistyped.
static void insure(Year &y, bool moves) {
  const qint64 user = dmdata.dmHON_CODE = y.oneOf(y.users);
  const QString number = "00" + QString::number(y.roll(10000000, 99999999));
  QList<Step> steps{type("被保険番号", number), press("終了")};
  if (moves) {
    const QString insurer = y.any("select HOKENSYA_NAME from HOKEN_T order by HOKENNO").text("HOKENSYA_NAME");
    y.say("by", insurer);
    steps.prepend(pickIn("保険者", insurer));
  }
  y.say(user, "as", number);
  visit([] { show<Thenkoufrm>(nullptr); }, steps);
  noteCare(y, user);
}

// What is on order for him goes along. Works are done where the building stands.
static void moveHome(Year &y) {
  const qint64 user = dmdata.dmHON_CODE = y.oneOf(y.users);
  const QString address = "長野県塩尻市" + QString::number(y.roll(1, 999));
  y.say(user, "to", address);
  const Value former =
      read("select ADDRESS from HON_MASTER where HON_CODE = :USER", {{"USER", user}})[0]["ADDRESS"];
  visit([] { show<Thenkoufrm>(nullptr); }, {type("住所", address), press("終了")});
  if (former != Value(address) &&
      !read("select DEN_NO from DEN_MAIN where HON_CODE = :USER and KANRIXYOU_F = :OPEN"
            " and KENMEI_F <> :WORKS and HAISOU_ADRESS = :FORMER",
          {{"USER", user}, {"FORMER", former}})
           .isEmpty())
    throw std::runtime_error("somebody would drive to the home that he has left");
}

static void registerUser(Year &y) {
  y.need(!y.isDense);
  Record card("HON_MASTER");
  addRegistrationRules(card);
  card.start();
  for (const char *code : {"HON_CODE", "SHON_CODE"}) card.set(code, drawn(newCode));
  const qint64 user = card.integer("HON_CODE");
  const QString name = "新田 " + QString::number(user);
  card.copy(y.any("select SYAINCODE, SYAIN from SYAIN order by 1"),
      {{"SYAINCODE", "SYAINCODE"}, {"SYAIN", "SYAIN"}});
  card.copy(y.any("select KEAMANECODE, SYSETU_CODE from KEAMANETABLE order by 1"),
      {{"KEAMANECODE", "KEA_KODE"}, {"SYSETU_CODE", "SYISETU_CODE"}});
  card.copy(y.any("select HOKENNO from HOKEN_T order by 1"), {{"HOKENNO", "HOKENNO"}});
  set(card, 0,
      {{"NAME", name}, {"FURIGANA", "ニツタ"}, {"YUBIN", "3900303"}, {"ADDRESS", "長野県松本市浅間温泉"},
          {"TEL", "0263-99-0001"}, {"RANKU", "顧客"}, {"SEIBETU_F", 1}, {"BIRTHDAY", QDate(1940, 5, 3)},
          {"TOUROKU_DAY", Clock::today()}, {"HIHOKENNNO", QString::number(user)}, {"NINTEI_F", "23"},
          {"NIN_SINSEI_F", Certification::Certified}, {"KAIGONINTEI_DAY1", Month::current().first()},
          {"KAIGONINTEI_DAY2", QDate(2040, 3, 31)}, {"HIYOU_F", CostClass::Insured},
          {"SEIKATUHOGO_F", Assistance::None}, {"KEAPLAN_SAKUSEI_F", 1}, {"SIHARA_F", PaymentWay::Collection},
          {"SYUKIN", "20"}, {"SNAME", name}, {"SYUBIN", "3900303"}, {"SADDRESS", "長野県松本市浅間温泉"}});
  y.say(user);
  y.save([&](Transaction &t) { saveCard(t, card); });
  y.users << user;
  noteCare(y, user);
  startRental(y, user);
}

const QList<Event> cardEvents{
    {"a user is registered", 3, registerUser, "Ttourokufrm"},
    {"an insured number is corrected", 6, [](Year &y) { insure(y, false); }},
    {"a user gets another insurer", 8, [](Year &y) { insure(y, true); }},
    {"a user is handed over", 12,
        [](Year &y) {
          changeCard(y, {{"SYAINCODE", chosenFrom<Tsyainfrm>(y)["SYAINCODE"]}});
        },
        "Thenkoufrm"},
    {"a user gets another care manager", 12, chooseManager},
    {"a user moves", 8, moveHome},
    {"somebody else pays for a user", 8,
        [](Year &y) {
          const qint64 user = y.oneOf(y.users);
          billElsewhere(y, user, y.oneIn(2));
        }},
    {"a care manager moves", 6, move, "Tkeahenkoufrm"},
    {"a care manager is registered", 3, registerManager, "Tkeasinki2frm Tkeasinkihonfrm"},
    {"an office is registered", 3, registerOffice, "Tsysetusinkifrm Tkeasinkifrm"},
    {"an office's card changes", 6, changeOffice, "Tsysetuhenfrm"},
    {"a certification runs out", 2,
        [](Year &y) {
          changeCard(y, {{"KAIGONINTEI_DAY2", Clock::today().addMonths(-1)}});
        }},
    {"a certification is renewed", 12,
        [](Year &y) {
          changeCard(y, {{"KAIGONINTEI_DAY2", Clock::today().addYears(10)}});
        }},
};

}  // namespace year
