#include "certificate.h"

#include "codes.h"

namespace {
struct Asked {
  QStringList columns;  // a card's, and what a header or a record calls it
  QString message;
  QStringList boxes = {};  // which take the cursor, where these columns don't
};

const Asked &asked(Need need) {
  static const QString insurance = "介護保険を利用する場合は、";
  static const QHash<Need, Asked> all{
      {Need::Office, {{"SYISETU_CODE", "SYSETU_CODE"}, "事業者名が、入力されていません",
                         {"SISETU_NAME", "SYSSETU_NME"}}},
      {Need::CareManager,
          {{"KEA_KODE", "KEAMANECODE"}, "ケアマネ名が、入力されていません", {"KEA_NAME", "KEAMANENAME"}}},
      {Need::PlanMaker,
          {{"KEAPLAN_SAKUSEI_F", "KEAPLAN_F"}, insurance + "ケアプラン作成区分を選択してください"}},
      {Need::State, {{"NIN_SINSEI_F"}, "認定区分を選択入力してください"}},
      {Need::Insurer, {{"HOKENNO"}, insurance + "保険者を必ず入力してください"}},
      {Need::Number, {{"HIHOKENNNO", "KAIGOHOKEN_NO"}, insurance + "被保険番号を必ず入力してください"}},
      {Need::Level, {{"NINTEI_F"}, "介護認定が、入力されていません"}},
      {Need::Begin, {{"KAIGONINTEI_DAY1"}, insurance + "認定開始日を必ず入力してください"}},
      {Need::End, {{"KAIGONINTEI_DAY2"}, insurance + "認定終了日を必ず入力してください"}},
      {Need::Coverage, {{"KAIGONINTEI_DAY2"}, certificationEnded, {"NIN_SINSEI_F"}}},
      {Need::Units, {{"GENDO_TANI", "GENDOTANI"}, insurance + "計画単位を入力してください"}},
  };
  return *all.find(need);
}

QString columnOf(const Row &r, const QStringList &names) {
  for (const QString &name : names)
    if (r.columns->byName.contains(name)) return name;
  return names.first();  // whoever reads it is told that it is missing
}

bool isMissing(const Row &r, Need need) {
  if (need == Need::Level) return !hasLevel(r);
  return isEmpty(r[columnOf(r, asked(need).columns)]) && (need != Need::State || hasLevel(r));
}
}  // namespace

Insurance insuranceOf(const Row &r) {
  const qint64 payer = r.integer("HIYOU_F"), state = r.integer("NIN_SINSEI_F");
  if (!payer || payer == CostClass::SelfPay) return Insurance::None;
  if (state == Certification::Certified) return Insurance::Certified;
  return state == Certification::Pending || payer == CostClass::AppliedFor ? Insurance::AppliedFor
                                                                           : Insurance::Unknown;
}

Case lacks(const Row &r, Need need, bool when) {
  const Asked &a = asked(need);
  return {when && isMissing(r, need), a.message, columnOf(r, a.boxes.isEmpty() ? a.columns : a.boxes)};
}

QList<Case> lacks(const Row &r, Month month, bool when, const QList<OwnWords> &own) {
  QList<Case> all;
  for (const Need need :
      {Need::Insurer, Need::Number, Need::Level, Need::Begin, Need::End, Need::Coverage, Need::Units}) {
    Case c = lacks(r, need, when);
    if (need == Need::Coverage) c.holds = when && endsBefore(r, month);
    for (const OwnWords &words : own)
      if (words.need == need) c = {c.holds, words.message, columnOf(r, asked(need).columns)};
    all << c;
  }
  return all;
}

bool hasLevel(const Row &r) { return r.text("NINTEI_F").toInt() >= CareLevel::Support; }

bool exceedsPlan(const Row &r, qint64 units, qint64 planned) {
  return units > planned && (planned || insuranceOf(r) != Insurance::AppliedFor);
}

bool endsBefore(const Row &r, Month month) { return r.day("KAIGONINTEI_DAY2") < month.last().addDays(-1); }

bool hasExpired(const Row &r, Month month) {
  return endsBefore(r, month) && (r.has("KAIGONINTEI_DAY2") || insuranceOf(r) != Insurance::AppliedFor);
}

Case certificationReversed(const Row &r) {
  return {r.has("KAIGONINTEI_DAY2") && r.day("KAIGONINTEI_DAY2") < r.day("KAIGONINTEI_DAY1"),
      "認定期間の終了日が、開始日の前の日付けになっています。", "KAIGONINTEI_DAY2"};
}
