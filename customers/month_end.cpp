#include "month_end.h"

#include "app/code_names.h"
#include "app/working_dates.h"
#include "certificate.h"
#include "codes.h"
#include "platform/database/batch.h"
#include "terms.h"

namespace {
using Part = QStringList;
const Part staff{"SYAINCODE", "SYAIN"}, office{"SYISETU_CODE", "SISETU_NAME", "JIGYOSHANO"},
    careManager{"KEA_KODE", "KEA_NAME"}, planMaker{"KEAPLAN_SAKUSEI_F"}, insurer{"HOKENNO", "HIHOKENNNO"},
    careLevel{"NINTEI_F", "YOBOU_F", "YOBOU"},
    certificate =
        careLevel + Part{"KAIGONINTEI_DAY1", "KAIGONINTEI_DAY2", "NIN_SINSEI_F", "NINTEI_NEN", "NINTEI_TUKI"},
    limit{"GENDO_TANI", "KEIKAKU_TANI"}, costs{"HIYOU_F", "SEIKATUHOGO_F"},
    shares{"HOKEN_RITU", "HONRAI_RITU", "KOUHI_RITU1", "KOUHI_RITU2"},
    assistance{"FUTANSYA_NO", "JIXYUKIXYUUSYA_NO"};

bool same(const Row &a, const Row &b, const Part &part) {
  return std::ranges::all_of(part, [&](const QString &column) { return a[column] == b[column]; });
}

void take(Row &into, const Row &from, const Part &part) {
  for (const QString &column : part) into.set(column, from[column]);
}

bool beginsBy(const Row &card, QDate last) {  // his certification
  return card.has("KAIGONINTEI_DAY1") && card.day("KAIGONINTEI_DAY1") <= last;
}

bool isPending(const Row &r) { return r.integer("NIN_SINSEI_F") == Certification::Pending; }
bool covers(const Row &card, Month m) { return beginsBy(card, m.last()) && !endsBefore(card, m); }

// The next month's card, as this month had it
Row monthBefore(const Row &kept, const Row &next, Month m) {
  Row then = next;
  const auto keep = [&](const Part &part) {
    if (!isEmpty(kept[part[0]])) take(then, kept, part);
  };
  keep(staff);
  keep(office);
  if (same(then, next, {office[0]}))
    keep(careManager);
  else
    take(then, kept, careManager);  // hers is the office
  keep(planMaker);
  keep(insurer);

  const bool corrected = kept["KAIGONINTEI_DAY1"] == next["KAIGONINTEI_DAY1"];
  if (!corrected && !beginsBy(next, m.last())) take(then, kept, certificate + limit);
  if (corrected && kept["NINTEI_F"] == next["NINTEI_F"]) keep(limit);

  if (isEmpty(kept["HIYOU_F"])) return then;
  const bool samePayers = termsOf(kept).hasPayersOf(termsOf(next)),
             sameFunds = isEmpty(kept["FUTANSYA_NO"]) || kept["FUTANSYA_NO"] == next["FUTANSYA_NO"];
  take(then, kept, costs);
  const bool isRenewed = kept.has("KAIGONINTEI_DAY1") &&  // one follows the other, and brings no share
                         kept.day("KAIGONINTEI_DAY2").addDays(1) >= next.day("KAIGONINTEI_DAY1"),
             cameWithCertification = isPending(kept) && !isPending(then) && !covers(kept, m) && !isRenewed;
  if (!samePayers || !cameWithCertification) take(then, kept, shares);
  if (!samePayers || !sameFunds) take(then, kept, assistance);
  return then;
}
}  // namespace

Row cardOfMonth(Transaction &t, const Row &card, Month m) {
  const qint64 user = card.integer("HON_CODE");
  return changedCards(t, m, user).value(user, {card, card}).then;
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
      {"保険者", insurer}, {"計画単位", limit}, {"費用負担", costs + shares + assistance}};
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

QHash<qint64, CardOfMonth> changedCards(Transaction &t, Month m, qint64 onlyUser) {
  const auto since = [&](const QString &table) {  // by user, the latest first
    QHash<qint64, QList<Row>> rows;
    for (const Row &r : t.rows(QString("select * from %1 where FIRST_DAY > :LAST%2 order by FIRST_DAY desc")
                                   .arg(table, onlyUser ? " and HON_CODE = :USER" : ""),
             {{"LAST", m.last()}, {"USER", onlyUser}}))
      rows[r.integer("HON_CODE")] << r;
    return rows;
  };
  const auto kept = since("HON_GETUMATU"), replaced = since("HON_ZEN_NINTEI");
  QHash<qint64, CardOfMonth> changed;
  for (const QString &users : numberLists(kept.keys() + replaced.keys()))
    for (const Row &card : t.rows(QString("select * from HON_MASTER where HON_CODE in (%1)").arg(users))) {
      const qint64 user = card.integer("HON_CODE");
      const QList<Row> found = kept[user];
      Row then = card;
      if (replaced.contains(user)) take(then, replaced[user].last(), certificate + limit);
      for (const Row &each : found) then = monthBefore(each, then, m);
      if (certifiedAlready(then).holds) then.set("HIYOU_F", CostClass::Insured);
      const auto isOther = [&](const Row &former) { return former["YOBOU_F"] != card["YOBOU_F"]; };
      const bool otherService = isOther(then) || (!found.isEmpty() && isOther(found.last()));
      if (otherService || then.values != card.values) changed[user] = {then, card, otherService};
    }
  return changed;
}

Row cardFoundBy(Transaction &t, const Row &card, Month m) {
  const Rows kept = t.rows(
      "select first 1 * from HON_GETUMATU where HON_CODE = :USER and FIRST_DAY >= :FIRST order by FIRST_DAY",
      {{"USER", card["HON_CODE"]}, {"FIRST", m.first()}});
  return kept.isEmpty() ? card : kept[0];
}

// As it was before anybody typed the new one, whose level may have been typed first
static Row formerCertification(Transaction &t, const Row &before, const Row &now, const Row &then) {
  Row former = before;
  if (then["KAIGONINTEI_DAY1"] != before["KAIGONINTEI_DAY1"]) return former;
  const auto typedAhead = [&](const QString &column) {
    return before[column] == now[column] && before[column] != then[column];
  };
  const bool hasEnd = typedAhead("KAIGONINTEI_DAY2");
  if (hasEnd) take(former, then, {"KAIGONINTEI_DAY2"});
  const auto level = [](const Row &r) { return careLevels().text(r["NINTEI_F"]); };
  if (typedAhead("NINTEI_F") &&
      (hasEnd || t.asks(QString("%1から、%2の認定になります。\nそれまでの介護認定は、どちらですか。")
                            .arg(display(now["KAIGONINTEI_DAY1"]), level(now)),
                     level(then), level(before), true)))
    take(former, then, careLevel + limit);
  if (before.integer("NIN_SINSEI_F") == Certification::Pending)  // it was the new one that he waited for
    take(former, then, {"NIN_SINSEI_F"});
  return former;
}

// One certification follows the other. Where the one before it still held in the month before the new one
// begins, this one was a slip; where that had ended, it was needed.
static bool isNeeded(Transaction &t, const Row &certification, Month next) {
  const Rows earlier = t.rows(
      "select first 1 * from HON_ZEN_NINTEI"
      " where HON_CODE = :USER and KAIGONINTEI_DAY1 < :BEGAN order by FIRST_DAY desc",
      {{"USER", certification["HON_CODE"]}, {"BEGAN", certification["KAIGONINTEI_DAY1"]}});
  return covers(certification, next - 1) && (earlier.isEmpty() || endsBefore(earlier[0], next - 1));
}

static void keepUntil(Transaction &t, const Row &certification, Month next) {
  const QStringList columns = certificate + limit;
  Parameters given{{"USER", certification["HON_CODE"]}, {"NEXT", next.first()}};
  for (const QString &column : columns) given << Parameter{column, certification[column]};
  t.run("insert into HON_ZEN_NINTEI (HON_CODE, FIRST_DAY, " + columns.join(", ") +
            ") values (:USER, :NEXT, :" + columns.join(", :") + ")",
      given);
}

// Nobody can renew earlier than 60 days before the end, so until then he applies for another level. In the
// first days of a month he may have done so in the last one.
static Month waitsSince(Transaction &t, const Row &certification) {
  const QDate until = certification.day("KAIGONINTEI_DAY2"), today = Clock::today();
  const bool isRenewed =
      until < today ||
      (until <= today.addDays(60) &&
          t.asks(QString("いまの認定は、%1までです。どちらの申請ですか。").arg(display(until)), "更新",
              "区分変更", true));
  if (isRenewed) return Month(until.addDays(2));  // see endsBefore
  const Month now = Month::current(), open = Cycle::read().lastConfirmed() + 1;
  const bool isEarlier = open < now && t.asks("申請中になるのは、何月分からですか。", open.text() + "分から",
                                           now.text() + "分から");
  return isEarlier ? open : now;
}

// Whoever applies has what he has until the month from which he waits, and keeps it if nothing comes of that.
static void keepWhileHeWaits(Transaction &t, const Row &before, const Row &now) {
  if (isPending(before) == isPending(now)) return;
  t.run("delete from HON_ZEN_NINTEI where HON_CODE = :USER and KAIGONINTEI_DAY1 = :BEGAN",
      {{"USER", now["HON_CODE"]}, {"BEGAN", now["KAIGONINTEI_DAY1"]}});
  Row had = before;
  const QString until = "KAIGONINTEI_DAY2";
  if (now.has(until)) had.set(until, now[until]);  // it was corrected at the same time
  if (insuranceOf(had) != Insurance::Certified || insuranceOf(now) != Insurance::AppliedFor ||
      !had.has(until))
    return;
  const Month since = waitsSince(t, had);
  keepUntil(t, had, since);
  correctKept(t, before, {{"NIN_SINSEI_F", now["NIN_SINSEI_F"]}}, since);
}

void keepCertification(Transaction &t, const Row &was, const Row &now) {
  const QString from = "KAIGONINTEI_DAY1";
  Row before = was;
  if (!was.has(from))  // somebody may have emptied it while he waits
    before.set(from, t.row("select max(KAIGONINTEI_DAY1) BEGAN from HON_ZEN_NINTEI where HON_CODE = :USER",
                         {{"USER", now["HON_CODE"]}})["BEGAN"]);
  if (!now.has(from) || before[from] == now[from]) return keepWhileHeWaits(t, before, now);
  const Month open = Cycle::read().lastConfirmed() + 1, begins(now.day(from));
  const QDate began = before.day(from);
  const Row then = cardFoundBy(t, before, open);
  const bool isSlip = then[from] != before[from] &&
                      same(before, now, {"NINTEI_F", "KAIGONINTEI_DAY2", "GENDO_TANI"}),
             wasClaimed = began < open.first() && !isSlip,
             isOther = (began <= Clock::today() && before["NINTEI_F"] != now["NINTEI_F"]) ||
                       (before["KAIGONINTEI_DAY2"] != now["KAIGONINTEI_DAY2"] && isNeeded(t, before, begins));
  const Parameters given{{"USER", now["HON_CODE"]}, {"BEGINS", begins.first()}, {"BEGAN", before[from]}};
  if (began.isValid() && (Month(began) >= begins || !(wasClaimed || isOther))) {
    t.run("delete from HON_ZEN_NINTEI where HON_CODE = :USER and KAIGONINTEI_DAY1 >= :BEGINS", given);
    const Row last = t.row("select max(FIRST_DAY) UNTIL from HON_ZEN_NINTEI where HON_CODE = :USER", given);
    t.run("update HON_ZEN_NINTEI set FIRST_DAY = :BEGINS where HON_CODE = :USER and FIRST_DAY = :UNTIL",
        given + Parameters{{"UNTIL", last["UNTIL"]}});
    return;
  }
  const bool wasKept = t.run(  // when he applied
      "update HON_ZEN_NINTEI set FIRST_DAY = :BEGINS where HON_CODE = :USER and KAIGONINTEI_DAY1 = :BEGAN",
      given);
  if (!wasKept) keepUntil(t, formerCertification(t, before, now, then), begins);
}

void correctKept(Transaction &t, const Row &before, const Parameters &corrected, Month since) {
  RowSet kept("HON_GETUMATU");
  kept.load(t, "select * from HON_GETUMATU where HON_CODE = :USER and FIRST_DAY >= :SINCE order by FIRST_DAY",
      {{"USER", before["HON_CODE"]}, {"SINCE", since.first()}});
  if (kept.size() && kept[0].day("FIRST_DAY") > since.first()) {  // earlier months keep what it said
    const Row next = kept[0];
    const int until = kept.add();
    for (const Column &c : *next.columns) kept.set(until, c.name, next[c.name]);
    kept.set(until, "FIRST_DAY", since.first());
  }
  Part columns;
  for (const auto &[column, value] : corrected) columns << column;
  for (const auto &[cause, followed] : {std::pair{costs, shares}, {careLevel, careLevel}})
    if (std::ranges::any_of(cause, [&](const QString &c) { return columns.contains(c); }))
      columns << followed;
  const Row now = t.row("select * from HON_MASTER where HON_CODE = :USER", {{"USER", before["HON_CODE"]}});
  for (int i = 0; i < kept.size(); ++i)
    for (const QString &column : columns)
      if (kept[i].day("FIRST_DAY") > since.first() && kept[i].columns->byName.contains(column) &&
          kept[i][column] == before[column])
        kept.set(i, column, now[column]);
  kept.apply(t);
}
