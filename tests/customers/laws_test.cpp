// What a card says is typed in any order, in pieces, wrongly and late, and costs everybody the same.
#include <QRegularExpression>

#include "customers/handover.h"
#include "rental/delivery/beginning.h"
#include "rental/delivery/completion.h"
#include "tests/laws/insured.h"
#include "tests/vouchers/rental.h"

using namespace laws;

namespace {
const QDate d12(2026, 6, 12), d15(2026, 6, 15), d18(2026, 6, 18), late(2026, 7, 2), corrected(2026, 7, 5),
    nextDay(2026, 7, 6), j12(2026, 7, 12), j15(2026, 7, 15), nextCorrected(2026, 8, 5);

// Its terms hold from the month in which they are typed, also on the card itself.
bool isOfTheCard(const Fact &f) { return QStringList{"insurer", "limit", "other office"}.contains(f.name); }

Deed typed(const Fact &f, QDate day, const Parameters &values, const QString &what) {
  Fact part = f;
  part.now = values;
  part.name += what;
  return now(part, day);
}

QList<Law> ofPieces(const Fact &f) {
  QList<Law> all;
  for (int i = 0; f.now.size() > 1 && f.kind != Fact::Payment && i < f.now.size(); ++i) {
    Parameters rest = f.now;
    const Parameter one = rest.takeAt(i);
    const QString itsOne = "'s " + one.name, itsRest = "'s rest";
    for (const QDate second : {d15, late})
      if (second != late || f.kind == Fact::Certificate)
        all << Law{"pieces", {now(f, d12)}, {typed(f, d12, {one}, itsOne), typed(f, second, rest, itsRest)}}
            << Law{"pieces", {now(f, d12)}, {typed(f, d12, rest, itsRest), typed(f, second, {one}, itsOne)}};
  }
  return all;
}

QList<Law> ofOne(const Fact &a) {
  const Course atOnce{now(a, d12)};
  QList<Law> all = ofPieces(a);
  all << Law{"late", atOnce, {now(a, d15)}};
  if (a.kind != Fact::Rental) all << Law{"undo", {}, {now(a, d12), back(a, d15)}};
  if (a.kind == Fact::Certificate) all << Law{"late", atOnce, {now(a, late)}};
  if (a.kind != Fact::Payment) all << Law{"late", atOnce, {now(a, corrected)}};
  if (isOfTheCard(a)) all << Law{"late", {now(a, j12)}, {now(a, late, Door::Card)}};
  if (a.kind < Fact::Payment)
    all << Law{"undo late", {}, {now(a, d12), back(a, corrected)}}
        << Law{"late", {now(a, j12)}, {now(a, j15)}} << Law{"late", {now(a, j12)}, {now(a, nextCorrected)}};
  return all;
}

// One of two that contradict each other is wrong.
QList<Law> ofASlip(const Fact &a, const Fact &b) {
  QList<Law> all;
  if (a.kind != Fact::Rental)
    all << Law{"correction", {now(a, d12)}, {now(b, d12), back(b, d15), now(a, d15)}};
  // Only its first day was a slip. Nobody can tell another level from a certificate that was replaced.
  if (a.kind == Fact::Certificate && a.now.size() == 3 && a.now[0].value == b.now.value(0).value) {
    all << Law{"correction", {now(a, d12)}, {now(b, d12), now(a, d15)}}
        << Law{"correction", {now(a, d12)}, {now(b, d12), now(a, late)}};
    if (a.happensBy(june) == b.happensBy(june))  // else June's record says it, too, and is corrected apart
      all << Law{"correction", {now(a, d12)}, {now(b, d12), now(a, corrected)}};
  }
  return all;
}

QList<Law> ofTwo(const Fact &a, const Fact &b) {
  if (a.group == b.group) return ofASlip(a, b);
  QList<Law> all;
  const bool cost = a.kind != Fact::Payment && b.kind != Fact::Payment;
  const Course both{now(a, d12), now(b, d15)};
  if (&a < &b) {
    all << Law{"order", both, {now(b, d12), now(a, d15)}};
    if (cost)
      all << Law{"order late", both, {now(b, corrected), now(a, nextDay)}}
          << Law{"order late", both, {now(a, corrected), now(b, nextDay)}};
  }
  if (cost) all << Law{"late", both, {now(a, d12), now(b, corrected)}};
  // Last month's record is corrected, and another thing holds from this month on.
  if (cost && b.kind != Fact::Rental && a.happensBy(june) && !b.from.isValid())
    all << Law{"order", {now(a, corrected), now(b, nextDay, Door::Month)},
        {now(b, corrected, Door::Month), now(a, nextDay)}};
  if (a.kind != Fact::Rental)
    all << Law{"undo", {now(b, d12)}, {now(a, d12), now(b, d15), back(a, d18)}}
        << Law{"undo", {now(b, d12)}, {now(b, d12), now(a, d15), back(a, d18)}};
  return all;
}

// What is typed on the card in a month's first days, before the last one is confirmed, holds from then on.
QList<Law> ofFirstDays(const Fact &a) {
  QList<Law> all;
  if (!isOfTheCard(a) && a.from <= june.last()) return all;
  const QDate a2(2026, 8, 2), a12(2026, 8, 12);
  const Deed first = now(a, late, Door::Card), then = now(a, j12);
  all << Law{"first days", {then}, {first}} << Law{"undo", {}, {first, back(a, nextDay, Door::Month)}}
      << Law{"undo", {}, {first, back(a, late, Door::Card)}};
  if (isOfTheCard(a)) all << Law{"undo", {then, back(a, a12)}, {first, back(a, a2, Door::Card)}};
  for (const Fact &b : facts) {
    if (b.kind == Fact::Payment || a.group == b.group) continue;
    if (b.happensBy(june))
      all << Law{"late", {now(b, d15), first}, {first, now(b, corrected)}}
          << Law{"late", {now(b, d15), then}, {now(b, corrected), then}};
    if (b.kind == Fact::Rental) continue;
    all << Law{"first days", {then, now(b, j15)}, {first, now(b, j15)}};
    if (isOfTheCard(b)) all << Law{"first days", {then, now(b, a12)}, {first, now(b, a2, Door::Card)}};
  }
  return all;
}

// Who moves gets another insurer, number and certificate, all from that day.
QList<Law> ofMoves() {
  const Fact moves{"moves on 6/10",
      {{"HOKENNO", "202151"}, {"HIHOKENNNO", "0007"}, {"KAIGONINTEI_DAY1", QDate(2026, 6, 10)},
          {"KAIGONINTEI_DAY2", QDate(2026, 12, 9)}},
      {{"HOKENNO", "202029"}, {"HIHOKENNNO", "0001"}, {"KAIGONINTEI_DAY1", QDate(2025, 8, 1)},
          {"KAIGONINTEI_DAY2", QDate(2026, 8, 31)}},
      Fact::Certificate, 2, {2026, 6, 10}};
  QList<Law> all = ofOne(moves);
  all.removeIf(
      [](const Law &l) { return l.name == "doors" || told(l.is).contains(QRegularExpression("7/2 ")); });
  for (const Fact &b : facts)
    if (b.group > 3 || b.name.startsWith("share") || b.name.startsWith("funds")) all << ofTwo(moves, b);
  return all;
}

// Public funds for two months, and an August's share, whenever somebody comes to type it
QList<Law> ofSpells(const Fact &a) {
  const QDate a5(2026, 8, 5), a12(2026, 8, 12);
  const Course june{now(a, d12), back(a, j12)}, both{now(a, d12), back(a, a12)}, august{now(a, a12)};
  return {{"late", june, {now(a, corrected), back(a, j12)}},
      {"late", june, {now(a, corrected), back(a, nextDay, Door::Month)}},
      {"late", june, {now(a, d12), back(a, nextCorrected)}},
      {"late", both, {now(a, corrected), back(a, a12)}},
      {"late", both, {now(a, d12), back(a, a5, Door::Month)}},
      {"late", both, {now(a, corrected), back(a, a5, Door::Month)}},
      {"late", august, {now(a, a5, Door::Month)}}};
}

// Beside what he rents comes a handrail, whose voucher knows his card, too.
void sayOnVoucher(Voucher &v, qint64 user, const Fact &said) {
  static const std::map<QString, QString> itsColumns{{"HIHOKENNNO", "KAIGOHOKEN_NO"},
      {"SYISETU_CODE", "SYSETU_CODE"}, {"KEA_KODE", "KEAMANECODE"},
      {"JIXYUKIXYUUSYA_NO", "JIXYUKIXYUUSIA_NO"}, {"FUTANSYA_NO", "FUTANSA_NO"}, {"SIHARA_F", "SIHARAI_F"},
      {"GINKOU_MEI", "GINKOU_NAME"}, {"BANK_SITENCODE", "BANK_SITEN_CODE"},
      {"GINKOU_SYUTENMEI", "GINKOU_SYITEN"}, {"GINKOU_YOKINSYURUI", "GINKOUI_KOUZASYURUI"},
      {"KOZA_NAME", "KOUZA_NAME"}};
  for (const auto &[column, value] : itsOwn(user, said.now))
    v.header.set(itsColumns.contains(column) ? itsColumns.at(column) : column, value);
}
Deed orders(QDate day, const Fact &said = asItWas) {
  return {day, "a handrail is ordered, whose voucher says: " + said.name, [=](qint64 user) {
            Rental v(user);
            sayOnVoucher(v, user, said);
            v.rent(300, 3000);
            v.lines.set(0, "HINMEI", "手すり");
            v.complete();
            committed([&](Transaction &t) { writeRental(t, v, Stage::Ordered); });
          }};
}
Deed delivers(QDate day, const Fact &said = asItWas) {
  return {day, said.name == asItWas.name ? "it comes" : "it comes, with " + said.name, [=](qint64 user) {
            Voucher v;
            for (const auto rule : deliveryRules) rule(v);
            openDelivery(v, connection->integer(
                                "select max(DEN_NO) from DEN_MAIN where HON_CODE = :USER", {{"USER", user}}));
            sayOnVoucher(v, user, said);
            put(v.header, 0,
                {{"KANRIXYOU_DAY", day}, {"REN_SYOU_KAISI_DAY", day}, {"RENTARU_KAISIDAY", day},
                    {"RENTARU_NISUU", daysLeftInMonth(day)}});
            for (int i = 0; i < v.lines.size(); ++i) {
              if (!v.lines[i].has("HIYOU_F")) v.lines.set(i, "HIYOU_F", CostClass::Insured);
              put(v.lines, i, {{"RENTARU_KAISIDAY", day}, {"kakunin", LineOk::Given}});
              MEISAI_KEISAN(v.lines, i, v.terms.HOKEN_RITU);
            }
            committed([&](Transaction &t) { completeRental(t, v); });
          }};
}

QList<Law> ofVouchers(const Fact &a) {
  const QDate d10(2026, 6, 10);
  const Course before{now(a, d12), orders(d15), delivers(d18)};
  QList<Law> all{{"order", before, {orders(d10), now(a, d12), delivers(d18)}}};
  if (a.kind == Fact::Rental) return all;
  all << Law{"undo", {orders(d10), delivers(d18)}, {orders(d10), now(a, d12), back(a, d15), delivers(d18)}};
  if (a.kind != Fact::Payment) all << Law{"late", before, {orders(d10), delivers(d18), now(a, corrected)}};
  return all;
}

// What a card says is typed on it, where he rents, or on a voucher.
QList<Law> ofDoors(const Fact &a) {
  QList<Law> all;
  if (a.kind != Fact::Terms || isOfTheCard(a))  // else the card only shows it
    all << atEachDoor({{now(a, d12, Door::Month)}, {now(a, d12, Door::Card)}})
        << atEachDoor({{now(a, j12, Door::Month)}, {now(a, j12, Door::Card)}});
  if (a.name == "pays himself") return all;  // such a voucher speaks for itself alone
  all << atEachDoor({{now(a, d12), orders(d15), delivers(d18)}, {orders(d15, a), delivers(d18)}});
  if (a.kind == Fact::Payment) return all;
  all << atEachDoor({{now(a, d12), orders(d15), delivers(d18)}, {orders(d15), now(a, d15), delivers(d18)},
             {orders(d15), delivers(d18, a)}, {orders(d15), delivers(d18), now(a, d18)}})
      << atEachDoor({{now(a, j12, Door::Month), orders(j15), delivers(j15)}, {orders(j12, a), delivers(j15)},
             {orders(j12), delivers(j15, a)}});
  return all;
}

// A certification that is applied for: the month is held, and claimed once it is there.
QList<Law> ofApplications() {
  const Fact applied{
      .name = "a certification is applied for", .now = {{"NIN_SINSEI_F", 2}}, .kind = Fact::Certificate};
  Fact granted = factOf("higher from 6/1");
  granted.name = "it is granted";
  granted.now << Parameter{"NIN_SINSEI_F", 1};
  const auto claimed = [=](QDate day, Month m, const CorrectionForm &form) {
    return Deed{day, m.text() + " is claimed", [=, &form](qint64 user) {
                  RecordCorrection c(form, recordOfMonth(user, m));
                  save(c, granted, true);
                }};
  };
  const CorrectionForm &heldMonth = Correcting::HeldMonth;
  const QDate a15(2026, 8, 15);
  const Deed held = holds(corrected, june), heldAgain = holds(nextCorrected, july), asked = now(applied, d12);
  const Course atOnce{now(granted, d12)};
  QList<Law> all{{"late", atOnce, {asked, now(granted, d18)}}, {"late", atOnce, {asked, now(granted, late)}},
      {"late", atOnce, {asked, now(granted, corrected)}},
      {"late", atOnce, {asked, held, claimed(nextDay, june, Correcting::FreshHold), now(granted, j12)}},
      {"late", atOnce, {asked, held, now(granted, j12), claimed(j15, june, heldMonth)}, inTheEnd},
      {"late", atOnce, {asked, held, claimed(j15, june, heldMonth)}, inTheEnd},
      {"late", atOnce, {asked, held, heldAgain, claimed(a15, june, heldMonth), claimed(a15, july, heldMonth)},
          inTheEnd},
      {"order", atOnce,
          {asked, held, heldAgain, claimed(a15, july, heldMonth), claimed(a15, june, heldMonth)}, inTheEnd}};
  for (const Fact &a : facts)
    if (a.kind == Fact::Terms && a.group < 3)
      all << Law{"late", {now(a, d12), now(granted, d15)},
                 {asked, now(a, d15), held, now(granted, j12), claimed(j15, june, heldMonth)}, inTheEnd}
          << Law{"late", {now(a, d12), now(granted, d15)},
                 {now(a, d12), now(applied, d15), held, claimed(j15, june, heldMonth)}, inTheEnd};
  return all;
}

const QList<Exception> exceptions{// Meant
    {"Who gets public funds needs both their numbers at once.", "funds \\w+'s", "番号"}};
}  // namespace

struct CardLaws : Insured {
  CardLaws() { last = {2026, 10, 28}; }
};

static QList<Law> allOf() {
  QList<Law> all = ofApplications() + ofMoves();
  for (const Fact &a : facts) {
    all << ofOne(a) << ofFirstDays(a) << ofVouchers(a);
    if (a.kind == Fact::Terms) all << ofSpells(a);
    for (const Fact &b : facts)
      if (&a != &b) all << ofTwo(a, b);
  }
  return all;
}

TEST_F(CardLaws, holdAtEachDoor) {
  QList<Law> all;
  for (const Fact &a : facts)
    if (a.kind != Fact::Rental) all << ofDoors(a);
  judge("doors of cards", all + amongOthers(all), {}, 20);
}
TEST_F(CardLaws, hold) { judge("cards", allOf(), exceptions); }
TEST_F(CardLaws, holdForThree) { judge("cards in threes", amongOthers(allOf()), exceptions); }
