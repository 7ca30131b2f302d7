// What a card says is typed in any order, in pieces, wrongly and late, and costs everybody the same.
#include <QRegularExpression>

#include "app/numbers.h"
#include "customers/handover.h"
#include "customers/registration.h"
#include "demo/demo.h"
#include "demo/switch.h"
#include "purchasing/orders/voucher_order.h"
#include "renovation/renovation.h"
#include "rental/delivery/beginning.h"
#include "rental/delivery/completion.h"
#include "sales/sale.h"
#include "tests/laws/insured.h"
#include "tests/laws/months.h"
#include "tests/vouchers/rental.h"
#include "tests/year/year.h"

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
      {"SYISETU_CODE", "SYSETU_CODE"}, {"KEA_KODE", "KEAMANECODE"}, {"KEAPLAN_SAKUSEI_F", "KEAPLAN_F"},
      {"JIXYUKIXYUUSYA_NO", "JIXYUKIXYUUSIA_NO"}, {"FUTANSYA_NO", "FUTANSA_NO"}, {"SIHARA_F", "SIHARAI_F"},
      {"GINKOU_MEI", "GINKOU_NAME"}, {"BANK_SITENCODE", "BANK_SITEN_CODE"},
      {"GINKOU_SYUTENMEI", "GINKOU_SYITEN"}, {"GINKOU_YOKINSYURUI", "GINKOUI_KOUZASYURUI"},
      {"KOZA_NAME", "KOUZA_NAME"}};
  for (const auto &[column, value] : itsOwn(user, said.now))
    v.header.set(itsColumns.contains(column) ? itsColumns.at(column) : column, value);
}
Deed orders(QDate day, const Fact &said = asItWas, bool isNewUser = false) {
  return {day, "a handrail is ordered, whose voucher says: " + said.name, [=](qint64 user) {
            Rental v(isNewUser ? 0 : user);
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

// Whoever asks what something else would cost says it then, or when its estimate is changed.
struct Estimate {
  QString name, also;  // what its voucher shows beside the rest
  VoucherRules rules, whenChanged;
  void (*start)(Voucher &);
  const Writing *writing;
  qint64 product;
};
QList<Estimate> estimates() {
  return {{"a sale", "", newSaleRules, unorderedSaleRules,
              [](Voucher &v) { startSelling(v, Business::Sale); }, &saleWriting, 302},
      {"works", "", newWorksRules, changedWorksRules, startWorks, &worksWriting, 412},
      {"a demo", "|GENDO|RITU|HOGO|FUTANSYA|JIXYUKI|^S(NAME|YUBIN|ADDRESS)", demoRules, demoRules, startDemo,
          &demoWriting, 102}};
}
Fact partOf(const Fact &f, const Estimate &e) {
  Fact part = f;
  const QRegularExpression shown(
      "^(HOKENNO|HIHOKEN|NIN|KAIGO|SYISETU|KEA_|YUBIN|ADDRESS|NAME|FURI|RAN|SEI|BI|"
      "TEL|KAN)" +
      e.also);
  part.now.removeIf([&](const Parameter &p) { return !p.name.contains(shown); });
  return part;
}
Deed estimated(QDate day, const Estimate &e, const Fact &said, bool isNewUser = false) {
  return {
      day, "an estimate of " + e.name + " says: " + said.name, [=](qint64 user) {
        Voucher v;
        for (const auto rule : e.rules) rule(v);
        e.start(v);
        if (!isNewUser) year::startVoucher(v, user);
        sayOnVoucher(v, user, partOf(said, e));
        if (isNewUser) {
          put(v.header, 0, {{"MADO_SYAIN", "手塚 誠一"}, {"MADO_SYAINCODE", 1}});
          v.header.copy(v.header.row(), {{"NAME", "SNAME"}, {"YUBIN", "SYUBIN"}, {"ADDRESS", "SADDRESS"}});
        }
        v.header.set("HIKIAGE_DAY", day.addDays(7));  // of a demo
        year::addProduct(
            v, connection->row("select * from SYOHIN_T where SYOCODE = :CODE", {{"CODE", e.product}}));
        committed([&](Transaction &t) { writeVoucher(t, v, *e.writing, e.writing->made); });
      }};
}
Deed isChanged(QDate day, const Estimate &e, const Fact &said) {
  return {day, "it is changed and says: " + said.name, [=](qint64 user) {
            Voucher v;
            for (const auto rule : e.whenChanged) rule(v);
            v.open(connection->integer(
                "select max(DEN_NO) from DEN_MAIN where HON_CODE = :USER", {{"USER", user}}));
            v.refreshUser();
            sayOnVoucher(v, user, said);
            committed([&](Transaction &t) { writeVoucher(t, v, *e.writing, e.writing->made); });
          }};
}
QList<Law> ofEstimates(const Fact &a) {
  QList<Law> all;
  for (const Estimate &e : estimates())
    if (partOf(a, e).now.size() == a.now.size())
      for (const QDate day : {d12, j12})
        all << atEachDoor({{now(a, day, Door::Month)}, {estimated(day, e, a)},
            {estimated(day, e, asItWas), isChanged(day.addDays(1), e, a)}});
  return all;
}

// He tries a wheelchair, and keeps it.
Deed tries(QDate day, const Fact &said = asItWas) {
  return {day, "he tries a wheelchair, which comes with: " + said.name, [=](qint64 user) {
            dmdata.signIn("手塚 誠一", 1, {});
            Voucher v;
            for (const auto rule : demoRules + VoucherRules{endByDelivery}) rule(v);
            startDemo(v);
            year::startVoucher(v, user);
            put(v.header, 0, {{"KANRIXYOU_DAY", {}}, {"NOUHIN_DAY", day}, {"HIKIAGE_TIME", "AM"}});
            const int i = year::addProduct(v, connection->row("select * from SYOHIN_T where SYOCODE = 102"));
            v.lines.copy(i, v.header.row(),
                {{"HIYOU_F", "HIYOU_F"}, {"SEIKATUHOGO_F", "SEIKATUHOGO_F"},
                    {"RENTARU_KAISI_F", "RENTARU_KIKAN_F"}});
            MEISAI_KEISAN(v.lines, i, v.header.integer("HOKEN_RITU"));
            const qint64 number = v.header.integer("DEN_NO");
            committed([&](Transaction &t) { writeVoucher(t, v, demoWriting, demoWriting.ordered); });
            VoucherOrder order(number);
            order.lines.set(0, "H_F", Ordering::NotOrdered);
            order.confirm(0);
            committed([&](Transaction &t) { order.write(t, true); });
            Voucher lent;
            for (const auto rule : deliveredRules) rule(lent);
            lent.open(number);
            lent.refreshUser();
            lent.header.set("DEMO_KANRIXYOU_DAY", day);
            sayOnVoucher(lent, user, said);
            committed([&](Transaction &t) { completeDemoDelivery(t, lent); });
          }};
}
Deed keepsIt(QDate day, const Fact &said = asItWas) {
  return {day, "he keeps it, and says: " + said.name, [=](qint64 user) {
            Voucher v;
            for (const auto rule : switchRules) rule(v);
            v.open(connection->integer(
                "select max(DEN_NO) from DEN_MAIN where HON_CODE = :USER", {{"USER", user}}));
            beginSwitch(v);
            sayOnVoucher(v, user, said);
            year::planStart(v, Period::Full);
            put(v.header, 0, {{"REN_SYOU_KAISI_DAY", day}, {"TEIKI_TENKENBI", day.addMonths(6)}});
            for (int i = 0; i < v.lines.size(); ++i) {
              v.lines.copy(i, v.header.row(), {{"RENTARU_KAISI_F", "RENTARU_KIKAN_F"}});
              rentLine(v.lines, i, {}, v.header.integer("HOKEN_RITU"));
              v.lines.set(i, "kakunin", LineOk::Given);
            }
            refuseAny(switchChecks(v));
            committed([&](Transaction &t) { writeSwitch(t, v); });
          }};
}
QList<Law> ofTrials(const Fact &a) {
  QList<Course> all{{now(a, d12, Door::Month), tries(d15), keepsIt(d18), delivers(d18)},
      {tries(d15), keepsIt(d18, a), delivers(d18)},
      {tries(d15), now(a, d15, Door::Month), keepsIt(d18), delivers(d18)}};
  if (partOf(a, estimates()[0]).now.size() == a.now.size())
    all << Course{tries(d15, a), keepsIt(d18), delivers(d18)};
  return atEachDoor(all);
}

// Somebody new is registered first, or comes in with what he orders or asks for.
const Fact newcomer{"somebody new",
    {{"NAME", "新人"}, {"FURIGANA", "シ"}, {"YUBIN", "3900874"}, {"ADDRESS", "松本市大手"}, {"RANKU", "顧客"},
        {"SEIBETU_F", 1}, {"BIRTHDAY", QDate(1940, 1, 1)}, {"KANSEN_F", 1}, {"HOKENNO", "202029"},
        {"HIHOKENNNO", "0001"}, {"NIN_SINSEI_F", 1}, {"NINTEI_F", "13"},
        {"KAIGONINTEI_DAY1", QDate(2026, 6, 1)}, {"KAIGONINTEI_DAY2", QDate(2027, 5, 31)},
        {"SYISETU_CODE", 101}, {"KEA_KODE", 201}, {"KEAPLAN_SAKUSEI_F", 1}, {"SNAME", "新人"},
        {"SYUBIN", "3900874"}, {"SADDRESS", "松本市大手"}, {"HIYOU_F", 1}, {"SEIKATUHOGO_F", 1},
        {"HOKEN_RITU", 80}, {"SIHARA_F", 1}, {"SYUKIN", "20"}}};
Deed firstSeen(Deed d) {
  d.happen = [happen = d.happen](qint64 user) {
    dmdata.signIn("手塚 誠一", 1, {});
    for (const char *table : {"DEN_SUB", "HON_MASTER"})
      run(QString("delete from %1 where HON_CODE = :USER").arg(table), {{"USER", user}});
    connection->integer("select gen_id(CODEWORK_NO, :USER - 1 - gen_id(CODEWORK_NO, 0)) from rdb$database",
        {{"USER", user}});  // his code is drawn next
    happen(user);
  };
  return d;
}
QList<Law> ofNewcomers() {
  const Deed registered{d12, "he is registered", [](qint64 user) {
                          Record card("HON_MASTER");
                          card.start();
                          for (const char *code : {"HON_CODE", "SHON_CODE"}) card.set(code, drawn(newCode));
                          put(card, 0, {{"SYAINCODE", 1}, {"SYAIN", "手塚 誠一"}});
                          addRegistrationRules(card);
                          put(card, 0, itsOwn(user, newcomer.now));
                          committed([&](Transaction &t) { saveCard(t, card); });
                        }};
  QList<Course> all{{firstSeen(registered), orders(d15), delivers(d18)},
      {firstSeen(orders(d15, newcomer, true)), delivers(d18)}};
  for (const Estimate &e : estimates())
    all << Course{firstSeen(estimated(d12, e, newcomer, true)), orders(d15, newcomer), delivers(d18)};
  return atEachDoor(all);
}

// His care manager, who looks after him alone, goes to another office.
Deed getsHisOwn(QDate day) {
  return {day, "he gets a care manager of his own", [](qint64 user) {
            copyFor({user}, "KEAMANETABLE",
                connection->row("select * from KEAMANETABLE where KEAMANECODE = 201"), [](qint64 her) {
                  return Parameters{{"KEAMANECODE", her}};
                });
            now(Fact{.name = "she", .now = {{"KEA_KODE", user}}}, Clock::today(), Door::Card).happen(user);
          }};
}
Deed sheMoves(QDate day) {
  return {day, "she goes to another office", [](qint64 user) {
            Record manager("KEAMANETABLE");
            manager.load("select * from KEAMANETABLE where KEAMANECODE = :USER", {{"USER", user}});
            put(manager, 0, {{"SYSETU_CODE", 102}, {"SYSETUNAME", "ケアプランセンター カッコウ"}});
            agreed([&](Transaction &t) { saveCareManager(t, manager); });
          }};
}
QList<Law> ofCareManagers() {
  const Deed own = getsHisOwn({2026, 5, 20});
  const Fact &office = factOf("other office");
  const auto butHer = [](Outcome o) {
    for (auto &[row, values] : o) values = values.filter(QRegularExpression("^(?!KEA_KODE)"));
    return o;
  };
  QList<Law> all;
  for (const QDate day : {d12, late, corrected, j12})
    all << atEachDoor({{own, now(office, day, Door::Card)}, {own, sheMoves(day)}}, butHer)
        << atEachDoor({{own, orders({2026, 6, 10}), now(office, d12, Door::Card), delivers(d18)},
                          {own, orders({2026, 6, 10}), sheMoves(d12), delivers(d18)}},
               butHer);
  return all;
}

// What a card says is typed on it, where he rents, or on a voucher.
QList<Law> ofDoors(const Fact &a) {
  QList<Law> all;
  if (a.kind != Fact::Terms || isOfTheCard(a))  // else the card only shows it
    all << atEachDoor({{now(a, d12, Door::Month)}, {now(a, d12, Door::Card)}})
        << atEachDoor({{now(a, j12, Door::Month)}, {now(a, j12, Door::Card)}});
  all << ofEstimates(a);
  if (a.name == "pays himself") return all;  // such a voucher speaks for itself alone
  all << ofTrials(a);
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
  const Fact applied{
      .name = "a certification is applied for", .now = {{"NIN_SINSEI_F", 2}}, .kind = Fact::Certificate};
  const Fact marries{.name = "another name, and his wife pays",
      .now = {{"NAME", "C"}, {"FURIGANA", "シ"}, {"SNAME", "妻"}, {"SYUBIN", "1"}, {"SADDRESS", "町"}},
      .kind = Fact::Payment};
  all << ofDoors(applied) << ofCareManagers() << ofDoors(marries)
      << atEachDoor({{now(marries, d12), orders(d15), delivers(d18)}, {orders(d15), delivers(d18, marries)}});
  judge("doors of cards", all + amongOthers(all) + ofNewcomers(), {}, 20);
}
TEST_F(CardLaws, hold) { judge("cards", allOf(), exceptions); }
TEST_F(CardLaws, holdForThree) { judge("cards in threes", amongOthers(allOf()), exceptions); }
