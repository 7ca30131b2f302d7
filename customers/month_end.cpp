#include "month_end.h"

#include "codes.h"

namespace {
struct Part {
  const char *key;  // another one replaces the whole part
  QStringList rest;
};
const QList<Part> parts{
    {"SYAINCODE", {"SYAIN"}},
    {"SYISETU_CODE", {"SISETU_NAME", "JIGYOSHANO", "KEA_KODE", "KEA_NAME", "KEAPLAN_SAKUSEI_F"}},
    {"HOKENNO", {"HIHOKENNNO"}},
    {"KAIGONINTEI_DAY1", {"KAIGONINTEI_DAY2", "NINTEI_F", "NIN_SINSEI_F", "YOBOU_F", "YOBOU", "GENDO_TANI",
                             "KEIKAKU_TANI", "NINTEI_NEN", "NINTEI_TUKI"}},
    {"HIYOU_F",
        {"HOKEN_RITU", "SEIKATUHOGO_F", "KOUHI_RITU1", "KOUHI_RITU2", "JIXYUKIXYUUSYA_NO", "FUTANSYA_NO"}},
};

bool hasCome(const Row &kept, const Row &card, Month m) {  // a certification for that month
  const QDate from = card.day("KAIGONINTEI_DAY1");
  if (isEmpty(kept["NINTEI_F"])) return true;
  return from.isValid() && from <= m.last() &&
         (from != kept.day("KAIGONINTEI_DAY1") || kept.integer("NIN_SINSEI_F") == Certification::Pending);
}
}  // namespace

Row cardOfMonth(const Row &kept, const Row &card, Month m) {
  Row then = card;
  for (const auto &[key, rest] : parts) {
    if (key == QString("KAIGONINTEI_DAY1") ? hasCome(kept, card, m) : isEmpty(kept[key])) continue;
    const bool same = kept[key] == card[key];
    then.set(key, kept[key]);
    for (const QString &column : rest) {
      const bool corrected = same && column == "HIHOKENNNO";  // an insurer gives only one
      if (!corrected && !(same && isEmpty(kept[column]))) then.set(column, kept[column]);
    }
  }
  return then;
}

bool differsFrom(const Row &ofMonth, const Row &card) {
  return std::ranges::any_of(parts.mid(1), [&](const Part &p) {
    return std::ranges::any_of(
        p.rest + QStringList{p.key}, [&](const QString &c) { return ofMonth[c] != card[c]; });
  });
}

QHash<qint64, Row> keptCards(Transaction &t, Month m) {
  QHash<qint64, Row> kept;
  for (const Row &r :
      t.rows("select * from HON_GETUMATU where FIRST_DAY > :L order by FIRST_DAY desc", {{"L", m.last()}}))
    kept[r.integer("HON_CODE")] = r;  // the first change counts
  return kept;
}
