#include "month_end.h"

#include "codes.h"
#include "platform/database/batch.h"
#include "terms.h"

namespace {
using Part = QStringList;
const Part staff{"SYAINCODE", "SYAIN"}, office{"SYISETU_CODE", "SISETU_NAME", "JIGYOSHANO"},
    careManager{"KEA_KODE", "KEA_NAME"}, planMaker{"KEAPLAN_SAKUSEI_F"}, insurer{"HOKENNO", "HIHOKENNNO"},
    certificate{"KAIGONINTEI_DAY1", "KAIGONINTEI_DAY2", "NINTEI_F", "NIN_SINSEI_F", "YOBOU_F", "YOBOU",
        "NINTEI_NEN", "NINTEI_TUKI"},
    limit{"GENDO_TANI", "KEIKAKU_TANI"}, payers{"HIYOU_F", "SEIKATUHOGO_F"},
    shares{"HOKEN_RITU", "KOUHI_RITU1", "KOUHI_RITU2"}, assistance{"FUTANSYA_NO", "JIXYUKIXYUUSYA_NO"};

bool same(const Row &a, const Row &b, const Part &part) {
  return std::ranges::all_of(part, [&](const QString &column) { return a[column] == b[column]; });
}

void take(Row &into, const Row &from, const Part &part) {
  for (const QString &column : part) into.set(column, from[column]);
}

bool beginsBy(const Row &card, QDate last) {  // his certification
  return card.has("KAIGONINTEI_DAY1") && card.day("KAIGONINTEI_DAY1") <= last;
}
}  // namespace

Row cardOfMonth(const Row &kept, const Row &card, Month m) {
  Row then = card;
  const auto keep = [&](const Part &part) {
    if (!isEmpty(kept[part[0]])) take(then, kept, part);
  };
  keep(staff);
  keep(office);
  if (same(then, card, {office[0]}))
    keep(careManager);
  else
    take(then, kept, careManager);  // hers is the office
  keep(planMaker);
  keep(insurer);

  const bool corrected = kept["KAIGONINTEI_DAY1"] == card["KAIGONINTEI_DAY1"];
  if (!corrected && !beginsBy(card, m.last())) take(then, kept, certificate + limit);
  if (corrected && kept["NINTEI_F"] == card["NINTEI_F"]) keep(limit);

  if (isEmpty(kept["HIYOU_F"])) return then;
  take(then, kept, payers + shares);
  const bool sameFunds = isEmpty(kept["FUTANSYA_NO"]) || kept["FUTANSYA_NO"] == card["FUTANSYA_NO"];
  if (!same(kept, card, payers) || !sameFunds) take(then, kept, assistance);
  return then;
}

qint64 planUnits(const Row &cardOrHeader, Month m) {
  const qint64 its = cardOrHeader.integer("GENDO_TANI");
  if (cardOrHeader.day("KAIGONINTEI_DAY1") <= m.last()) return its;
  const qint64 former = connection->integer(
      "select TUKI_KEIKAKU(HON_CODE, KAIGONINTEI_DAY1, GENDO_TANI, :LAST) from HON_MASTER"
      " where HON_CODE = :USER",
      {{"USER", cardOrHeader["HON_CODE"]}, {"LAST", m.last()}});
  return former ? former : its;
}

QString CardOfMonth::changed() const {
  static const std::pair<const char *, Part> words[]{{"事業者", office + careManager + planMaker},
      {"保険者", insurer}, {"計画単位", limit}, {"費用負担", payers + shares + assistance}};
  QStringList all;
  for (const auto &[word, part] : words)
    if (!same(then, now, part) && (part != limit || same(then, now, certificate))) all << word;
  return all.join("・");
}

std::optional<qint64> CardOfMonth::formerShare() const {
  const Terms was = termsOf(then), is = termsOf(now);
  if (was == is || !was.hasPayersOf(is)) return {};
  return was.HOKEN_RITU;
}

QHash<qint64, CardOfMonth> changedCards(Transaction &t, Month m) {
  const Parameters last{{"LAST", m.last()}};
  QHash<qint64, Row> kept, replaced;  // by the first change of a later month; by a certification of one
  for (const Row &r :
      t.rows("select * from HON_GETUMATU where FIRST_DAY > :LAST order by FIRST_DAY desc", last))
    kept[r.integer("HON_CODE")] = r;
  for (const Row &r : t.rows("select Z.* from HON_ZEN_NINTEI Z join HON_MASTER H on H.HON_CODE = Z.HON_CODE"
                             " where H.KAIGONINTEI_DAY1 > :LAST",
           last))
    replaced[r.integer("HON_CODE")] = r;
  QHash<qint64, CardOfMonth> changed;
  for (const QString &users : numberLists(kept.keys() + replaced.keys()))
    for (const Row &card : t.rows(QString("select * from HON_MASTER where HON_CODE in (%1)").arg(users))) {
      const qint64 user = card.integer("HON_CODE");
      Row then = card;
      if (replaced.contains(user)) take(then, replaced[user], certificate + limit);
      if (kept.contains(user)) then = cardOfMonth(kept[user], then, m);
      const auto isOther = [&](const Row &former) { return former["YOBOU_F"] != card["YOBOU_F"]; };
      const bool otherService = isOther(then) || (kept.contains(user) && isOther(kept[user]));
      if (otherService || then.values != card.values) changed[user] = {then, card, otherService};
    }
  return changed;
}
