// What is typed of a user's rentals in one month, and the records of the months before it, which don't
// follow.
#include "app/working_dates.h"
#include "claims/balance.h"
#include "claims/codes.h"
#include "claims/repeated.h"
#include "doors.h"
#include "rental/codes.h"
#include "rental/lines/stays.h"

QSet<qint64> chargedIn(Transaction &t, const Value &HON_CODE, Month m) {
  QSet<qint64> goods;
  for (const Row &line :
      t.rows("select T.SUBNO_ID from SERVICE_MASTER M join SERVICE_TEIKYOU T on T.D_N = M.NO_ID"
             " where M.HON_CODE = :USER and M.NEN + 0 = :NEN and M.TUKI = :TUKI"
             " and M.MUKOU_F = :VALID and T.RENTARU_KIKAN_F <> :FREE",
          {{"USER", HON_CODE}, {"NEN", m.year}, {"TUKI", m.month}, {"VALID", Validity::Valid},
              {"FREE", Period::NoCharge}}))
    goods << line.integer("SUBNO_ID");
  return goods;
}

// As his stays and ends are known now
static QSet<qint64> rentedIn(Transaction &t, const Value &HON_CODE, Month m) {
  const Stays stays = staysOf(t, std::get<qint64>(HON_CODE));
  QSet<qint64> goods;
  for (const Row &line : t.rows("select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID"
                                " where R.HON_CODE = :USER and R.HAJIME <= :LAST and R.OWARI >= :FIRST",
           {{"USER", HON_CODE}, {"FIRST", m.first()}, {"LAST", m.last()}}))
    if (!isAwayAll(line, stays, m)) goods << line.integer("NO_ID");
  return goods;
}

// Whether the month of the day itself costs something else now, only a person knows.
void confirmClaimedDay(Transaction &t, const Value &HON_CODE, QDate day, Month typedIn) {
  std::map<QString, QStringList> months;  // by what the office can do with them
  for (Month m(day); m < typedIn; m = m + 1) {
    const QSet<qint64> charged = chargedIn(t, HON_CODE, m), rented = rentedIn(t, HON_CODE, m);
    if (m != Month(day) && charged == rented) continue;
    const Rows record = t.rows(
        "select first 1 * from SERVICE_MASTER where HON_CODE = :USER"
        " and NEN + 0 = :NEN and TUKI = :TUKI and MUKOU_F = :VALID",
        {{"USER", HON_CODE}, {"NEN", m.year}, {"TUKI", m.month}, {"VALID", Validity::Valid}});
    if (!record.isEmpty())
      months[(charged == rented ? "提供分もちがう場合は、" : "提供分は、") + standingOf(t, record[0]).wayOn()]
          << m.text();
    else if (!rented.isEmpty())
      months["提供分の実績は、ありません。「臨時伝票作成」で作成してください。"] << m.text();
  }
  QString doors;
  for (const auto &[wayOn, its] : months) doors += "\n" + its.join("・") + wayOn;
  t.confirm("前の月の日付", display(day) + "は、確定済みの月の日付です。\n" + typedIn.text() +
                                "分からは、この日付に合わせて請求します。" + doors);
}

static bool saysAsBefore(Transaction &t, const Row &record, const QList<Edited> &lines) {
  const Rows its = t.rows("select * from SERVICE_TEIKYOU where D_N = :NO", {{"NO", record["NO_ID"]}});
  for (const Edited &now : lines)
    for (const Row &line : its)
      for (const char *figure : {"STANI", "M_TANKA", "M_SURIXYOU", "M_GENKA", "HIYOU_F"})
        if (line["SUBNO_ID"] == now["NO_ID"] && now[figure] != now.was[figure] &&
            line[figure] == now.was[figure])
          return true;
  return false;
}

void tellOfLastMonth(Transaction &t, const Edited &card, const QList<Edited> &lines) {
  const Cycle cycle = Cycle::read();
  const Month last = cycle.serviceMonth();
  if (!cycle.confirmed()) return;
  for (const Row &record :
      t.rows("select M.*, S.SYISETU_CODE, S.KEA_KODE from SERVICE_MIKEIJOU M"
             " left join SERVICE_SISETU S on S.D_N = M.NO_ID"
             " where M.HON_CODE = :USER and M.NEN + 0 = :NEN and M.TUKI = :TUKI and M.MUKOU_F = :VALID",
          {{"USER", card["HON_CODE"]}, {"NEN", last.year}, {"TUKI", last.month},
              {"VALID", Validity::Valid}})) {
    const bool hasOldCard = std::ranges::any_of(cardToRecord(), [&](const auto &column) {
      const auto &[onCard, here] = column;
      return card[onCard] != card.was[onCard] && record.columns->byName.contains(here) &&
             record[here] == card.was[onCard];
    });
    if (hasOldCard || saysAsBefore(t, record, lines))
      t.tell((last + 1).text() + "分から変わります。" + last.text() +
             "提供分もちがう場合は、「前月提供内容変更」で訂正してください。");
  }
}
