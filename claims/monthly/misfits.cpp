#include "misfits.h"

#include "claims/codes.h"
#include "claims/reclaims/correction.h"
#include "customers/certificate.h"
#include "customers/codes.h"
#include "customers/terms.h"
#include "vouchers/charge.h"
#include "vouchers/terms.h"

QString uncertified(const Row &r, Month month, qint64 plannedUnits) {
  QStringList words;
  if (r.integer("RIYOU_SEIKYU") < 0) words << "値引超過";
  if (r.integer("KOKUHO_SEIKYU") + r.integer("KOUHI_SEIKYU") == 0) return words.join(' ');
  const bool applied = insuranceOf(r) == Insurance::AppliedFor;
  const std::pair<bool, QString> all[]{{applied, "申請中"}, {!applied && !hasLevel(r), "認定なし"},
      {r.day("KAIGONINTEI_DAY1") > month.last(), "認定開始前"}, {hasExpired(r, month), "認定切"},
      {!r.has("HOKENNO"), "保険者なし"}, {!r.has("HIHOKENNNO"), noNumber},
      {exceedsPlan(r, r.integer("TANI"), plannedUnits), "計画単位超過"}};
  for (const auto &[holds, word] : all)
    if (holds) words << word;
  return words.join(' ');
}

static void note(Misfits &found, qint64 whose, const QString &what) {
  if (!what.isEmpty() && !found[whose].split(' ').contains(what)) found[whose] += " " + what;
}

// What is held is claimed only after its correction.
Misfits misfitsOfRecords(const QString &where, const Parameters &given) {
  Misfits found;
  QHash<qint64, Row> records;
  QStringList columns = chargedColumns();
  for (QString &column : columns) column.prepend("T.");
  const QString claimed =
      QString(" where M.MUKOU_F = :VALID and M.HORIXYU_F is distinct from :HELD and (%1)").arg(where);
  const Parameters p = given + Parameters{{"VALID", Validity::Valid}, {"HELD", Hold::Held}};
  for (const Row &r : connection->rows(
           "select M.NO_ID, M.HIYOU_F, M.SEIKATUHOGO_F, M.HOKEN_RITU, M.SAI_GEN_F from SERVICE_MASTER M" +
               claimed,
           p))
    records[r.integer("NO_ID")] = r;
  for (const Row &line : connection->rows(
           QString("select T.D_N, %1 from SERVICE_MASTER M join SERVICE_TEIKYOU T on T.D_N = M.NO_ID + 0")
                   .arg(columns.join(", ")) +
               claimed,
           p)) {
    const Row record = records[line.integer("D_N")];
    const bool temporary = record.integer("SAI_GEN_F") == Correction::Temporary;
    note(
        found, line.integer("D_N"), misfit(line, termsOf(record), temporary ? chargeTemporaryLine : nullptr));
  }
  return found;
}
