// Who looks after a user. A month that has ended keeps whom it had, however late it is confirmed.
#include "customers/handover.h"
#include "tests/operator/stored.h"
#include "year.h"

namespace year {

static QString caredFor(const QString &from, const QString &where) {
  return told("select distinct SYAINCODE, SYISETU_CODE, KEA_KODE from " + from + " where " + where);
}

void noteCare(Year &y, qint64 user) {
  y.noted.caredFor[user][Month::current()] = caredFor("HON_MASTER", "HON_CODE = " + QString::number(user));
}

void checkCare(const Year &y, Month served) {
  for (const Row &r : read("select NO_ID, HON_CODE from SERVICE_MASTER where NEN = :NEN and TUKI = :TUKI"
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

const QList<Event> cardEvents{
    {"a user is handed over", 12,
        [](Year &y) { changeCard(y, y.any("select SYAINCODE from SYAIN order by 1")); }, "Thenkoufrm"},
    {"a user gets another care manager", 12,
        [](Year &y) {
          changeCard(
              y, y.any("select KEAMANECODE KEA_KODE, SYSETU_CODE SYISETU_CODE from KEAMANETABLE order by 1"));
        }},
    {"a care manager moves", 6, move, "Tkeahenkoufrm"},
    {"a user pays in another way", 12,
        [](Year &y) {
          Row way = y.any("select SIHARAI_F SIHARA_F, '' SYUKIN from SIHARAI_T order by 1");
          way.set("SYUKIN", y.oneOf<QString>({"5", "20", "27", "月末"}));
          changeCard(y, way);
        }},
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
