#include "misfits.h"

#include "claims/codes.h"
#include "claims/reclaims/correction.h"
#include "customers/month_end.h"
#include "runs.h"
#include "vouchers/charge.h"
#include "vouchers/terms.h"

static void note(Misfits &found, qint64 whose, const QString &what) {
  if (!what.isEmpty() && !found[whose].split(' ').contains(what)) found[whose] += " " + what;
}

static QString lineColumns(const QString &table) {
  QStringList all = chargedColumns();
  for (QString &column : all) column.prepend(table + ".");
  return all.join(", ");
}

Misfits misfitsOfUsers(Month month) {
  Misfits found;
  Transaction t;
  QHash<qint64, Terms> cards = termsOfAll(t);
  // The month keeps what the card said at its end. Whoever meant this month too corrects its record.
  for (const auto &[user, card] : changedCards(t, month).asKeyValueRange()) {
    if (const QString parts = card.changed(); !parts.isEmpty())
      note(found, user, "カード変更（" + parts + "）");
    if (const Terms then = termsOf(card.then); !then.hasPayersOf(cards[user])) cards[user] = then;
  }
  for (const Row &line : t.rows("select S.HON_CODE, " + lineColumns("S") +
                                    " from RENTARU_JISSEKI(:F, :L) J join DEN_SUB S on S.NO_ID = J.SUBNO_ID",
           monthsOf(month)))
    note(found, line.integer("HON_CODE"), misfit(line, cards[line.integer("HON_CODE")]));
  return found;
}

// What is held is claimed only after its correction.
Misfits misfitsOfRecords(const QString &where, const Parameters &given) {
  Misfits found;
  QHash<qint64, Row> records;
  const QString claimed =
      " where M.MUKOU_F = :VALID and M.HORIXYU_F is distinct from :HELD and (" + where + ")";
  const Parameters p = given + Parameters{{"VALID", Validity::Valid}, {"HELD", Hold::Held}};
  for (const Row &r : connection->rows(
           "select M.NO_ID, M.HIYOU_F, M.SEIKATUHOGO_F, M.HOKEN_RITU, M.SAI_GEN_F from SERVICE_MASTER M" +
               claimed,
           p))
    records[r.integer("NO_ID")] = r;
  for (const Row &line :
      connection->rows("select T.D_N, " + lineColumns("T") +
                           " from SERVICE_MASTER M join SERVICE_TEIKYOU T on T.D_N = M.NO_ID + 0" + claimed,
          p)) {
    const Row record = records[line.integer("D_N")];
    const bool temporary = record.integer("SAI_GEN_F") == Correction::Temporary;
    note(
        found, line.integer("D_N"), misfit(line, termsOf(record), temporary ? chargeTemporaryLine : nullptr));
  }
  return found;
}
