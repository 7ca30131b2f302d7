// Who looks after a user. A month that has ended keeps whom it had, however late it is confirmed.
#include "app/dm_data.h"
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
  y.noted.caredFor[user][Month::current()] = caredFor("HON_MASTER", "HON_CODE = " + QString::number(user));
  const Row card =
      read("select HOKENNO, HIHOKENNNO from HON_MASTER where HON_CODE = :USER", {{"USER", user}})[0];
  y.noted.insurer[user][Month::current()] = card.text("HOKENNO");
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

static void changeCard(Year &y, const Row &next) {
  const qint64 user = y.oneOf(y.users);
  Record card("HON_MASTER");
  card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}});
  for (const Column &c : *next.columns) card.set(c.name, next[c.name]);
  y.say(user, next.values[0]);
  y.save([&](Transaction &t) { saveCard(t, card); });
  noteCare(y, user);
}

static void move(Year &y) {
  const Row manager = y.any("select KEAMANECODE, SYSETU_CODE from KEAMANETABLE order by 1"),
            office = y.any("select SYSETU_CODE from SISETU_T order by 1");
  y.say(manager["KEAMANECODE"], "to", office["SYSETU_CODE"]);
  y.save([&](Transaction &t) {
    t.run("update KEAMANETABLE set SYSETU_CODE = :OFFICE where KEAMANECODE = :HER",
        {{"OFFICE", office["SYSETU_CODE"]}, {"HER", manager["KEAMANECODE"]}});
    bringUsersAlong(t, manager["KEAMANECODE"]);
  });
  for (qint64 user : y.users) noteCare(y, user);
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
  finishRegistration(card);
  y.say(user);
  y.save([&](Transaction &t) { card.apply(t); });
  y.users << user;
  noteCare(y, user);
  startRental(y, user);
}

const QList<Event> cardEvents{
    {"a user is registered", 3, registerUser, "Ttourokufrm"},
    {"an insured number is corrected", 6, [](Year &y) { insure(y, false); }},
    {"a user gets another insurer", 8, [](Year &y) { insure(y, true); }},
    {"a user is handed over", 12,
        [](Year &y) { changeCard(y, y.any("select SYAINCODE from SYAIN order by 1")); }, "Thenkoufrm"},
    {"a user gets another care manager", 12,
        [](Year &y) {
          changeCard(
              y, y.any("select KEAMANECODE KEA_KODE, SYSETU_CODE SYISETU_CODE from KEAMANETABLE order by 1"));
        }},
    {"a care manager moves", 6, move, "Tkeahenkoufrm"},
    {"a certification runs out", 2,
        [](Year &y) {
          changeCard(y, y.any("select dateadd(-1 month to :TODAY) KAIGONINTEI_DAY2 from SERVICEDAY"));
        }},
    {"a certification is renewed", 12,
        [](Year &y) {
          changeCard(y, y.any("select dateadd(10 year to :TODAY) KAIGONINTEI_DAY2 from SERVICEDAY"));
        }},
};

}  // namespace year
