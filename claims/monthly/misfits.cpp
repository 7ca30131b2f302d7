#include "misfits.h"

#include "claims/codes.h"
#include "claims/reclaims/correction.h"
#include "customers/certificate.h"
#include "customers/codes.h"
#include "customers/terms.h"
#include "vouchers/charge.h"
#include "vouchers/terms.h"

// Another number with the same insurer: zeros in front don't count.
static bool hasOtherNumber(const Row &r, const QString &there) {
  const auto number = [&](const QString &column) {
    QString digits = r.text(column).trimmed();
    while (digits.startsWith('0')) digits.remove(0, 1);
    return digits;
  };
  return r.has("HOKENNO") && r["HOKENNO"] == r[there + "HOKENNO"] && r.has("HIHOKENNNO") &&
         r.has(there + "HIHOKENNNO") && number("HIHOKENNNO") != number(there + "HIHOKENNNO");
}

QString uncertified(const Row &r, Month month, qint64 plannedUnits) {
  QStringList words;
  if (r.integer("RIYOU_SEIKYU") < 0) words << "値引超過";
  if (r.integer("KOKUHO_SEIKYU") + r.integer("KOUHI_SEIKYU") == 0) return words.join(' ');
  const bool applied = insuranceOf(r) == Insurance::AppliedFor;
  const QDate begins = r.day("IMA_KAIGONINTEI_DAY1");
  const bool otherLevel = r.has("IMA_NINTEI_F") && r["IMA_NINTEI_F"] != r["NINTEI_F"] &&
                          begins >= r.day("KAIGONINTEI_DAY1") && begins <= month.last();
  const std::pair<bool, QString> all[]{{applied, "申請中"}, {!applied && !hasLevel(r), "認定なし"},
      {r.day("KAIGONINTEI_DAY1") > month.last(), "認定開始前"}, {hasExpired(r, month), "認定切"},
      {!r.has("HOKENNO"), "保険者なし"}, {!r.has("HIHOKENNNO"), noNumber},
      {exceedsPlan(r, r.integer("TANI"), plannedUnits), "計画単位超過"}, {otherLevel, "認定変更"},
      {hasOtherNumber(r, "IMA_") || hasOtherNumber(r, "ZEN_"), "番号変更"},
      {r.has("HOKENNO") && r.has("ZEN_HOKENNO") && r["HOKENNO"] != r["ZEN_HOKENNO"], "保険者変更"}};
  for (const auto &[holds, word] : all)
    if (holds) words << word;
  return words.join(' ');
}

QString misfitsOf(const Row &whose, Month month, qint64 plannedUnits, QStringList ofLines) {
  ofLines.removeDuplicates();
  return (uncertified(whose, month, plannedUnits) + " " + ofLines.join(' ')).simplified();
}

QStringList misfitColumns() { return chargedColumns() + QStringList{"YOBOU_F", "HIWARI_DAY"}; }

QStringList misfitsOfLine(const Row &line, const Row &whose, Month month, LineReckoning charge) {
  const bool claimed = line.integer("KOKUHO_SEIKYU") + line.integer("KOUHI_SEIKYU") > 0;
  const std::pair<bool, QString> all[]{
      {claimed && line.has("YOBOU_F") && line["YOBOU_F"] != whose["YOBOU_F"], "サービス種類"},
      {line.integer("HIWARI_F") == Proration::ByDay && line.has("HIWARI_DAY") &&
              line.day("HIWARI_DAY") < month.first(),
          "日割確認"}};
  QStringList words;
  for (const auto &[holds, word] : all)
    if (holds) words << word;
  if (const QString word = misfit(line, termsOf(whose), charge); !word.isEmpty()) words << word;
  return words;
}

// What is held is claimed only after its correction.
Misfits misfitsOfRecords(const QString &where, const Parameters &given) {
  Misfits found;
  QHash<qint64, Row> records;
  QStringList columns = misfitColumns();
  for (QString &column : columns) column.prepend("T.");
  const QString claimed =
      QString(" where M.MUKOU_F = :VALID and M.HORIXYU_F is distinct from :HELD and (%1)").arg(where);
  const Parameters p = given + Parameters{{"VALID", Validity::Valid}, {"HELD", Hold::Held}};
  for (const Row &r :
      connection->rows("select M.NO_ID, M.NEN, M.TUKI, M.HIYOU_F, M.SEIKATUHOGO_F, M.HOKEN_RITU,"
                       " M.YOBOU_F, M.SAI_GEN_F from SERVICE_MASTER M" +
                           claimed,
          p))
    records[r.integer("NO_ID")] = r;
  for (const Row &line : connection->rows(
           QString("select T.D_N, %1 from SERVICE_MASTER M join SERVICE_TEIKYOU T on T.D_N = M.NO_ID + 0")
                   .arg(columns.join(", ")) +
               claimed,
           p)) {
    const Row record = records[line.integer("D_N")];
    const Month served(int(record.integer("NEN")), int(record.integer("TUKI")));
    const bool temporary = record.integer("SAI_GEN_F") == Correction::Temporary;
    const QStringList words = misfitsOfLine(line, record, served, temporary ? chargeTemporaryLine : nullptr);
    if (!words.isEmpty()) found[line.integer("D_N")] << words;
  }
  return found;
}
