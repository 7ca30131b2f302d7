#include "insured.h"

#include <QTemporaryDir>

#include "customers/certificate.h"
#include "customers/handover.h"
#include "customers/user.h"
#include "customers/user_fields.h"
#include "payments/federation/result_files.h"
#include "payments/invoices/debits.h"
#include "payments/receivables/balances.h"
#include "payments/users/user_payment.h"
#include "rental/lines/changing.h"
#include "rental/lines/stays.h"
#include "vouchers/terms.h"

namespace laws {

// Facts

Parameters itsOwn(qint64 user, Parameters values) {
  for (auto &[column, value] : values)
    if (column == "HIHOKENNNO") value = display(value) + QString::number(user);
  return values;
}

void Fact::type(RentedMonth &r) const {
  for (const auto &[column, value] : itsOwn(r.card.integer("HON_CODE"), now))
    r.head.set(&r.head != &r.card && column == "GENDO_TANI" ? "GENDOTANI" : column, value);
  if (happen) happen(r);
}
Fact notSo(const Fact &f) {
  Fact back = f;
  back.name = "not " + f.name;
  std::swap(back.now, back.before);
  std::swap(back.happen, back.unhappen);
  return back;
}

void typeLine(RentedMonth &r, int i, const Parameters &values) {
  Record line("DEN_SUB");
  const Row was = r.voucherLine(i);
  line.take({{was}, was.columns});
  put(line, 0, values);
  if (!MEISAI_KEISAN(line, 0, r.chargedBy().HOKEN_RITU)) waiveCharge(line, 0);
  r.takeLine(i, line.row());
}

void decide(RentedMonth &r, Decision::What what, QDate day) {
  Decision d{.what = what,
      .day = day,
      .period = Period::Half,
      .reason = what == Decision::End ? "転居" : "入院",
      .pickupDay = day.addDays(3),
      .pickupTime = "AM",
      .of = r.month()};
  const Value days = r.daysAfter(d);
  d.days = days.index() ? std::get<qint64>(days) : 0;
  r.decide(d);
}

static Change bedCosts(qint64 units) {
  return [=](RentedMonth &r) {
    typeLine(r, r.lines.find("HINMEI", "ベッド"), {{"STANI", units}, {"M_TANKA", units * 10}});
  };
}

static Change chairs(int pieces) {
  return [=](RentedMonth &r) { typeLine(r, r.lines.find("HINMEI", "車いす"), {{"M_SURIXYOU", pieces}}); };
}

Parameters endedOn(QDate day, QDate fetched) {
  const auto ifSo = [=](const Value &is) { return day.isValid() ? is : Value(); };
  return {{"RENTARU_SYURIXYOU_DAY", ifSo(day)}, {"HIKIAGE_DAY", ifSo(fetched)}, {"HIKIAGE_TIME", ifSo("AM")},
      {"HIKI_TAN_F", ifSo(1)}, {"HIKI_NAME", ifSo("A")}, {"HIKI_TEL", ifSo("026")},
      {"HIKI_ADRESS", ifSo("町")}, {"END", ifSo("終了")}, {"END_F", ifSo(LineEnd::Ended)}};
}
Parameters runsOn() { return endedOn({}, {}); }

static Change chairsEnd(const Parameters &how) {
  return [=](RentedMonth &r) {
    const int i = r.lines.find("HINMEI", "車いす");
    if (i >= 0) typeLine(r, i, how);  // else its voucher line has ended already
  };
}

constexpr int stays = 7;  // in June

QList<Fact> ofInsured() {
  const Parameters billedHimself{{"S_KANKEI", "本人"}},
      funds{{"FUTANSYA_NO", "12200001"}, {"JIXYUKIXYUUSYA_NO", "1234567"}},
      firstCertificate{{"NINTEI_F", "23"}, {"KAIGONINTEI_DAY1", QDate(2025, 8, 1)},
          {"KAIGONINTEI_DAY2", QDate(2026, 8, 31)}, {"GENDO_TANI", 19705}};
  const auto certificate = [&](const QString &name, const QString &level, QDate first) {
    return Fact{name,
        {{"NINTEI_F", level}, {"KAIGONINTEI_DAY1", first}, {"KAIGONINTEI_DAY2", QDate(2028, 7, 31)}},
        firstCertificate, Fact::Certificate, 3, first};
  };
  return {
      {"share 70", {{"HOKEN_RITU", 70}}, {{"HOKEN_RITU", 80}}, Fact::Terms, 1},
      {"funds beside", Parameters{{"SEIKATUHOGO_F", 2}} + funds, {{"SEIKATUHOGO_F", 1}}, Fact::Terms, 1},
      {"funds alone", Parameters{{"SEIKATUHOGO_F", 3}} + funds, {{"SEIKATUHOGO_F", 1}}, Fact::Terms, 1},
      {"pays himself", {{"HIYOU_F", CostClass::SelfPay}}, {{"HIYOU_F", CostClass::Insured}}, Fact::Terms, 1},
      {"insurer", {{"HOKENNO", "202151"}, {"HIHOKENNNO", "0009"}},
          {{"HOKENNO", "202029"}, {"HIHOKENNNO", "0001"}}, Fact::Terms, 2},
      {"number", {{"HIHOKENNNO", "0008"}}, {{"HIHOKENNNO", "0001"}}, Fact::Certificate, 2},
      {"limit", {{"GENDO_TANI", 15000}}, {{"GENDO_TANI", 19705}}, Fact::Terms, 3},
      certificate("renewed from 8/1", "24", {2026, 8, 1}),
      certificate("support from 8/1", "13", {2026, 8, 1}),
      certificate("higher from 7/1", "25", {2026, 7, 1}),
      certificate("support from 7/1", "13", {2026, 7, 1}),
      certificate("higher from 6/1", "25", {2026, 6, 1}),
      certificate("support from 6/1", "13", {2026, 6, 1}),
      certificate("higher from 6/15", "25", {2026, 6, 15}),
      certificate("lower from 7/15", "22", {2026, 7, 15}),
      certificate("higher from 5/1", "25", {2026, 5, 1}),
      certificate("support from 5/1", "13", {2026, 5, 1}),
      {"wrong level", {{"NINTEI_F", "22"}}, firstCertificate, Fact::Certificate, 3},
      {"prolonged", {{"KAIGONINTEI_DAY2", QDate(2027, 8, 31)}}, firstCertificate, Fact::Certificate, 3},
      {"other office", {{"SYISETU_CODE", 102}, {"KEA_KODE", 203}}, {{"SYISETU_CODE", 101}, {"KEA_KODE", 201}},
          Fact::Terms, 6},
      {"other care manager", {{"KEA_KODE", 202}}, {{"KEA_KODE", 201}}, Fact::Terms, 6},
      {"debit on 28",
          {{"SIHARA_F", 2}, {"SYUKIN", "28"}, {"BANK_CODE", "0001"}, {"GINKOU_MEI", "銀行"},
              {"GINKOU_KOUZANO", "1234567"}, {"KOZA_NAME", "A"}, {"GINKOU_SYUTENMEI", "本店"},
              {"BANK_SITENCODE", "001"}, {"GINKOU_YOKINSYURUI", "普通"}},
          {{"SIHARA_F", 1}, {"SYUKIN", "20"}}, Fact::Payment, 4},
      {"collected on 25", {{"SYUKIN", "25"}}, {{"SYUKIN", "20"}}, Fact::Payment, 4},
      {"payer", {{"SNAME", "親族"}, {"SYUBIN", "1000001"}, {"SADDRESS", "東京都"}}, billedHimself,
          Fact::Payment, 5},
      {"bills go to his shop", {{"SYUBIN", "3900811"}, {"SADDRESS", "松本市中央"}}, billedHimself,
          Fact::Payment, 5},
      {"moves in town", {{"YUBIN", "3900874"}, {"ADDRESS", "松本市大手"}},
          {{"YUBIN", "1"}, {"ADDRESS", "町"}}, Fact::Payment, 10},
      {"another name", {{"NAME", "C"}, {"FURIGANA", "シ"}}, {{"NAME", "A"}, {"FURIGANA", "エ"}},
          Fact::Payment, 11},
      {"away since 6/10", {}, {}, Fact::Rental, stays, {},
          [](RentedMonth &r) {
            decide(r, Decision::Suspend, {2026, 6, 10});
          }},
      {"ended on 6/11", {}, {}, Fact::Rental, stays, {},
          [](RentedMonth &r) {
            decide(r, Decision::End, {2026, 6, 11});
          }},
      {"away from 6/5 to 6/25", {}, {}, Fact::Rental, stays, {},
          [](RentedMonth &r) {
            decide(r, Decision::Suspend, {2026, 6, 5});
            decide(r, Decision::Resume, {2026, 6, 25});
          }},
      {"two chairs", {}, {}, Fact::Rental, 9, {}, chairs(2), chairs(3)},
      {"the chairs end on 6/20", {}, {}, Fact::Rental, stays, {2026, 6, 20},
          chairsEnd(endedOn({2026, 6, 20}, {2026, 6, 23})), chairsEnd(runsOn())},
      {"cheaper bed", {}, {}, Fact::Rental, 8, {}, bedCosts(900), bedCosts(1001)},
  };
}
const Fact &factOf(const QString &name) { return *std::ranges::find(facts, name, &Fact::name); }

// The doors

void agreed(const std::function<void(Transaction &)> &work) {
  committed([&](Transaction &t) {
    t.answer = [](const Question &q) {
      const qsizetype table = q.answers.indexOf("卓");  // he goes on paying it
      return q.kind == Question::EitherWay ? QList<int>{0} : table >= 0 ? QList{int(table)} : q.unasked;
    };
    work(t);
  });
}

// Who has paid all himself goes on paying the table.
static void confirmLines(RentedMonth &r) {
  for (int i = 0; i < r.lines.size(); ++i) {
    if (r.lines[i].integer("kakunin") != LineOk::Awaited) continue;
    const bool insured = r.head.integer("HIYOU_F") == CostClass::Insured && r.lines[i].text("HINMEI") != "卓";
    typeLine(r, i, {{"HIYOU_F", insured ? CostClass::Insured : CostClass::SelfPay}});
  }
}

static void onCard(qint64 user, const Parameters &values) {  // 利用者カード
  Record card("HON_MASTER");
  nameCodes(card);
  card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}});
  limitNumbers(card);
  followCareLevel(
      card, [](const QString &) {}, [](const QString &) { return true; });
  put(card, 0, itsOwn(user, values));
  if (values[0].name == "S_KANKEI")  // 請求先同一
    card.copy(card.row(), {{"NAME", "SNAME"}, {"YUBIN", "SYUBIN"}, {"ADDRESS", "SADDRESS"}});
  checkUser(card);
  committed([&](Transaction &t) { saveCard(t, card); });
}

void inMonth(qint64 user, const Fact &f) {
  RunningRentals r(user);
  r.asks = [](auto &&...) { return true; };
  r.tell = hear;
  if (f.kind == Fact::Rental) r.requireLines();
  f.type(r);
  if (!r.lines.size()) return agreed([&](Transaction &t) { r.write(t); });  // only his card is left
  confirmLines(r);
  r.difference.set("RIYUU", "その他");
  r.check();
  agreed([&](Transaction &t) { r.write(t); });
}

// Then the card, the month that is sent next and the rentals that go on are put right where that is offered.
void save(RecordCorrection &c, const Fact &f, bool since) {
  c.asks = [](auto &&...) { return true; };
  c.tell = hear;
  f.type(c);
  confirmLines(c);
  const bool staysHeld = &c.form == &Correcting::LastMonth;
  if ((c.holds() && !staysHeld) || (c.form.replaced && !c.reduces()) || c.isWaitingReclaim())
    c.chooseReclaim();
  c.typed.set("RIYUU", "その他");
  const QList<WrongRental> rentals = c.leftOnRentals();
  const qint64 next = c.leftOnNextRecord(), user = c.record.integer("HON_CODE");
  agreed([&](Transaction &t) { c.write(t); });
  if (!since) return;
  Parameters left;
  for (const auto &l : c.leftOnCard()) left << l.values;
  if (!left.isEmpty() && mayChangeRentals(user))
    inMonth(user, {.name = "left", .happen = [&](RentedMonth &r) { put(r.card, 0, left); }});
  else if (!left.isEmpty())
    agreed([&](Transaction &t) { correctAtOnce(t, user, left, c.month()); });
  if (next) {
    RecordCorrection later(Correcting::LastMonth, next);
    save(later, f, true);
  } else if (!rentals.isEmpty() && mayChangeRentals(user))
    inMonth(user, f);
  else if (!rentals.isEmpty())
    agreed([&](Transaction &t) { correctAtOnce(t, user, rentals); });
}

// Whatever holds for the month that is sent next is typed into its record.
Deed now(const Fact &f, QDate day, Door door) {
  const QString at = door == Door::Card ? " (card)" : door == Door::Month ? " (this month)" : "";
  return {day, f.name + at, [=](qint64 user) {
            const Cycle c = Cycle::read();
            const Month before = Month(day) - 1;
            const bool isConfirmed = c.lastConfirmed() == before;
            if (door == Door::Card || (door == Door::Any && f.kind == Fact::Payment) ||
                (door == Door::Any && !isConfirmed && f.kind == Fact::Certificate))
              onCard(user, f.now);
            else if (door == Door::Any && isConfirmed && !c.isClosed(before.last()) && f.happensBy(before)) {
              RecordCorrection last(Correcting::LastMonth, recordOfMonth(user, before));
              save(last, f, true);
            } else
              inMonth(user, f);
          }};
}
Deed back(const Fact &f, QDate day, Door door) { return now(notSo(f), day, door); }

Deed holds(QDate day, Month m) {
  return {day, QLocale::c().monthName(m.month) + " is held by the office", [=](qint64 user) {
            const bool isLast = m == Cycle::read().serviceMonth();  // else it was claimed by mistake
            RecordCorrection c(isLast ? Correcting::LastMonth : Correcting::Reclaim, recordOfMonth(user, m));
            put(c.typed, 0, {{"KIGEN_NEN", 2026}, {"KIGEN_TUKI", 12}, {"FB_MESSAGE", "確認中"}});
            c.hold();
            save(c, asItWas, false);
          }};
}

// Payments

static void book(qint64 user, Yen amount, QDate day, const Parameters &more = {}) {
  Payments::Payment p;
  Payments::takeUser(p, Payments::debtor(user));
  p.put({{"NYUKIN_DAY2", day}, {"M_NYUKINGAKU", amount}, {"NYUKIN_SYAIN", "手塚 誠一"}});
  p.setAccount(Payments::receivingAccount(Payer::User));
  Payments::setKind(p, PaidBy::Transfer);
  p.put(more);
  committed([&](Transaction &t) { Payments::bookUserPayments(t, {p.row()}); });
}

void askAnewIfTold() {
  const Month last = Cycle::read().serviceMonth();
  for (const Month claimed : {last - 1, last})  // what couldn't be drawn then may stand for another day
    if (Payments::haveDebitsChanged(claimed))
      committed([=](Transaction &t) {
        Payments::noteRequest(t, claimed, Payments::debits(claimed, Payments::Asking::Anew));
      });
}

Deed pays(QDate typed, Yen amount, QDate day) {
  if (!day.isValid()) day = typed;
  return {typed, QString("pays %1 on %2").arg(amount).arg(display(day)), [=](qint64 user) {
            book(user, amount, day);
            askAnewIfTold();
          }};
}

Deed pays(QDate typed, Yen amount, const Parameters &more) {
  return {typed, QString("pays %1 as %2").arg(amount).arg(display(more[0].value)), [=](qint64 user) {
            book(user, amount, typed, more);
            askAnewIfTold();
          }};
}

static QSet<qint64> emptyAccounts;
static QList<qint64> overdrawn;  // who has paid more than he owed
Deed hasNoMoney(QDate day) {
  return {day, "his account is empty", [](qint64 user) { emptyAccounts << user; }};
}

static void draw() {
  for (const Row &bill :
      connection->rows("select HON_CODE, sum(HIKIOTOSI_GAKU) YEN from RIYOU_SEIKYUWORK"
                       " where SYUKIN_DAY1 = :TODAY and SIHARAI_F = 2 and HIKIOTOSI_GAKU > 0"
                       " group by 1",
          {{"TODAY", Clock::today()}}))
    if (const qint64 user = bill.integer("HON_CODE"); !emptyAccounts.remove(user)) {
      if (Payments::debtor(user).integer("OWED") < bill.integer("YEN")) overdrawn << user;
      book(user, bill.integer("YEN"), Clock::today());
    }
}

// The federation

struct Decided {
  ReviewStep step;
  qint64 user;
  Month served;
  Parameters decision;
  std::optional<Parameters> first;
};
static std::map<Month, QList<Decided>> verdicts;  // by claim month, until its review
static std::map<QString, QStringList> files;      // what it writes into its result files, by their kind

Deed decides(QDate day, Month served, const QString &what, ReviewStep step, const Parameters &decision,
    const std::optional<Parameters> &first) {
  return {day, QLocale::c().monthName(served.month) + " is " + what, [=](qint64 user) {
            verdicts[Month(day) - 1] << Decided{step, user, served, decision, first};
          }};
}

static void tellInFiles(const DecisionLine &l) {
  const QString served = l["NEN"].index() ? QString::number(l.integer("NEN") * 100 + l.integer("TUKI")) : "";
  const QString insurer = l.text("HOKENNO"), insured = l.text("HIHOKENNNO");
  if (l.step == Returns)
    files["741"]
        << QString("2,3,,,%1,x,%2,A,,%3,,%4,A,x,x").arg(insurer, insured, served).arg(l.integer("TANI"));
  if (l.step == UnitChanges)
    files["731"] << QString("2,3,,,,%1,A,%2,,,%3,A,x,x").arg(insured, served).arg(l.integer("ZOUGEN_TANI"));
  if (l.step == Rereviews)
    files["762"] << QString(",,,D1,%1,x,%2,A,%3,,,,x,,,,,,%4,%5")
                        .arg(insurer, insured, served)
                        .arg(l.integer("TIXYOUSEI_TANI"))
                        .arg(l.integer("HOKENSYA_SIHARAI_GAKU"));
}

// Whatever was applied for is taken back. Gives whose decision can't be registered.
static QList<qint64> review(Month m) {
  QList<qint64> notOffered;
  files.clear();
  ReviewSheet opened(m);
  put(opened, 0, {{"TOUROKU_DAY", Clock::today()}, {"TOU_SYAIN_CODE", 5}});
  committed([&](Transaction &t) { opened.write(t); });
  for (const ReviewStep step : {Returns, UnitChanges, Revivals, Rereviews, Withdrawals}) {
    Registration r(step, m);
    const Rows offered = Reviewed::offered(step, m);
    QList<Decided> decided = verdicts[m];
    decided.removeIf([=](const Decided &d) { return d.step != step; });
    if (step == Withdrawals)
      for (const Row &each : offered)
        decided << Decided{step, each.integer("HON_CODE"), servedIn(each),
            {{"KAGO_J_CODE", WithdrawalReason::WrongClaim}}, {}};
    bool mistakes = false;
    for (const Decided &v : decided) {
      DecisionLine line(step);
      for (const Row &each : offered)
        if (each.integer("HON_CODE") == v.user && servedIn(each) == v.served) line.concern(each);
      if (!line.integer("HON_CODE")) {
        notOffered << v.user;
        continue;
      }
      mistakes |= v.first.has_value();
      put(line, 0, v.first.value_or(v.decision) + Parameters{{"NAIYOU", "審査"}});
      r.put(line);
      if (!v.first) tellInFiles(line);
    }
    if (r.lines.size()) agreed([&](Transaction &t) { r.write(t); });
    if (!mistakes) continue;
    Registration again(step, m);
    for (const Decided &v : decided) {
      if (!v.first) continue;
      int i = 0;
      while (again.lines[i].integer("HON_CODE") != v.user || servedIn(again.lines[i]) != v.served) ++i;
      if (v.decision.isEmpty()) {
        again.lines.remove(i);
        continue;
      }
      DecisionLine line(step);
      line.resume(again.lines[i]);
      put(line, 0, v.decision);
      again.put(line, i);
      tellInFiles(line);
    }
    committed([&](Transaction &t) { again.write(t); });
  }
  ReviewSheet sheet(m);
  sheet.copy(sheet.row(),
      {{"JT_HENREIGAKU", "HENREI_GAKU"}, {"JT_HORIXYUGAKU", "HORIXYU_GAKU"}, {"JT_ZOUGENGAKU", "ZOUGEN_GAKU"},
          {"JT_FUXTUKATU_GAKU", "HORIXYU_FU_GAKU"}, {"ZOUGEN_KEXTUTEI_GAKU2", "ZOUGEN_KEXTUTEI_GAKU"},
          {"KAGO_SINSEI_GAKU2", "KAGO_SINSEI_GAKU"}});
  committed([&](Transaction &t) { sheet.write(t); });
  committed([&](Transaction &t) { confirmReview(t, m); });
  return notOffered;
}

static void bookResultFiles() {
  files["752"] << ",,,T3,1,1,1,,0";
  QTemporaryDir folder;
  QStringList paths;
  for (const auto &[kind, lines] : files) {
    QFile file(folder.filePath("1234567" + kind + ".csv"));
    if (file.open(QIODevice::WriteOnly)) file.write(lines.join("\r\n").toLatin1());
    paths << file.fileName();
  }
  Payments::ResultFiles read(paths);
  committed([&](Transaction &t) { read.store(t); });
  committed([](Transaction &t) { Payments::bookFromResults(t); });
}

// The firm

Insured::Insured() {
  first = {2026, 5, 11};
  last = {2026, 10, 28};
}

void Insured::found() {
  Claim::SetUp();
  for (const char *table : {"DEN_SUB", "HON_KYUSI", "RIYOU_SEIKYU_TEISEI", "SONKIN_MASTER"})
    run(QString("delete from ") + table);
  verdicts.clear();
  emptyAccounts.clear();
  overdrawn.clear();
  insureAll();
  const auto lend = [&](const QString &name, int units, Yen price, int pieces, const Parameters &more = {}) {
    rent(A, units, price,
        Parameters{{"HINMEI", name}, {"SYOHIN_CODE", qint64(price)}, {"SERVISE_CODE", "171001"},
            {"RENTARU_NISUU", 31}, {"RENTARU_KIKAN", "全月"}, {"MITUMORI_F", Stage::Ordered},
            {"M_SURIXYOU", pieces}} +
            more);
  };
  // Half a month, and each share, rounds their amounts.
  lend("ベッド", 1001, 10010, 1);
  lend("車いす", 333, 3330, 3);
  lend("卓", 0, 1500, 1,
      {{"HIYOU_F", CostClass::SelfPay}, {"ZEI_F", TaxClass::Added}, {"SERVISE_CODE", "200001"}});
  run(R"(update HON_MASTER set NINTEI_F = '23', GENDO_TANI = 19705, KAIGONINTEI_DAY1 = date '2025-08-01',
      KAIGONINTEI_DAY2 = date '2026-08-31', HOKENNO = '202029', FURIGANA = 'エ', SYAIN = '手塚 誠一',
      SYISETU_CODE = 101, KEA_KODE = 201, SYUKIN = '20', REN_F = 2 where HON_CODE = 11)");
  run("update DEN_SUB set YOBOU_F = 1, SYURUI = 17 where HON_CODE = 11");
}

// Each rents what A rents.
void Insured::settle(const QList<qint64> &all) {
  RowSet cards("HON_MASTER"), lines("DEN_SUB");
  cards.load("select * from HON_MASTER where false");
  lines.load("select * from DEN_SUB where false");
  const Row his = connection->row("select * from HON_MASTER where HON_CODE = 11");
  const Rows rented = connection->rows("select * from DEN_SUB where HON_CODE = 11 order by NO_ID");
  const auto copy = [](RowSet &into, const Row &from, const Parameters &own) {
    const int i = into.add();
    for (const Column &c : *from.columns)
      if (c.name != "NO_ID" && c.name != "REVISION") into.set(i, c.name, from[c.name]);
    put(into, i, own);
  };
  const auto add = [&](qint64 code, const Parameters &own) {
    copy(cards, his, own + Parameters{{"HON_CODE", code}});
    for (const Row &line : rented) copy(lines, line, {{"HON_CODE", code}});
  };
  strangers.clear();
  for (const qint64 user : all) {
    const Parameters number = itsOwn(user, {{"HIHOKENNNO", "0001"}});
    add(user, number);
    add(user + ofTwins, number + Parameters{{"HOKENNO", "202207"}, {"NAME", "B"}});
    strangers << user + ofTwins;
  }
  committed([&](Transaction &t) {
    cards.apply(t);
    lines.apply(t);
  });
  run("delete from DEN_SUB where HON_CODE = 11");
}

void Insured::runOn(QDate today) {
  const Month m = Month(today) - 1;
  const auto step = [&](int day, const std::function<void(Transaction &)> &work) {
    if (today.day() == day) committed(work);
  };
  step(m == may ? 1 : 3, [=](Transaction &t) { confirmMonth(t, m); });
  if (today.day() == reviewDay && m > may)
    for (const qint64 user : review(m)) refused[user] << "the federation's decision can't be registered";
  step(8, [=](Transaction &t) { buildMonth(t, m); });
  if (today.day() == 24 && m > may && isPaidByResultFiles) bookResultFiles();
  if (today.day() == 25 && m > may) federationPays(m);
  if (m < may) return;
  step(26,
      [](Transaction &t) { Payments::noteRequest(t, Month::current(), Payments::debits(Month::current())); });
  if (today.day() == 28) draw();
}

Outcomes Insured::outcomes() {
  Outcomes all;
  read(all, "record", R"(
      select HON_CODE, TUKI, M_TUKI, HIYOU_F, SEIKATUHOGO_F, HOKEN_RITU, KOUHI_RITU, YOBOU_F, NINTEI_F,
        NIN_SINSEI_F, KAIGONINTEI_DAY1, KAIGONINTEI_DAY2, GENDOTANI, HOKENNO, left(HIHOKENNNO, 4) HIHOKENNNO,
        FUTANSYA_NO, JIXYUKIXYUUSYA_NO, SERVICE_DAY, TANI, URIAGE, KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOU_SEIKYU,
        ZEI, SEIKYU
      from SERVICE_MASTER where MUKOU_F = 1 and HON_CODE > 500000 order by HON_CODE, NEN, TUKI)");
  read(all, "line", R"(
      select M.HON_CODE, M.TUKI || T.HINMEI, T.HIYOU_F, T.SEIKATUHOGO_F, T.SYISETU_CODE, T.KEA_KODE,
        T.SERVISE_CODE, T.RENTARU_KIKAN_F, T.RENTARU_DAY, T.TANI2, T.M_KINGAKU, T.M_SEIKYU, T.KOKUHO_SEIKYU,
        T.KOUHI_SEIKYU, T.RIYOUSA_SEIKYU, T.M_SIIREGAKU, T.RIYOU_SEIKYU_DAY, T.KAIGONINTEI_DAY1,
        T.KAIGONINTEI, left(T.HIHOKENNNO, 4) HIHOKENNNO
      from SERVICE_MASTER M join SERVICE_TEIKYOU T on T.D_N = M.NO_ID
      where M.MUKOU_F = 1 and M.HON_CODE > 500000 order by M.HON_CODE, M.TUKI, T.HINMEI)");
  read(all, "claim", R"(
      select HON_CODE, TUKI, M_TUKI, SAISEI, TANI2, KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOUSA_SEIKYU, HOKENO,
        left(HIHOKENNNO, 4) HIHOKENNNO, SEIKATUHOGO_F, KOKU_NYUKIN, KOUHI_NYUKIN, KOKUKOUHI_ZAN, NYUKIN_F
      from SEIKYU_DATA where HON_CODE > 500000 and (GOUKEI_SEIKYU <> 0 or KOKUKOUNYUKIN_GOUKEI <> 0)
      order by HON_CODE, TUKI)");
  read(all, "received", R"(
      select HON_CODE, TUKI, sum(KOKUHO_NYUKIN) INSURANCE, sum(KOUHI_NYUKIN) FUNDS from "NYUKIN-MASTER"
      where HON_CODE > 500000 and KOKUHO_F = :FEDERATION and NYUKINSYURUI_F is distinct from :REDUCTION
      group by 1, 2 having sum(KOKUHO_NYUKIN) <> 0 or sum(KOUHI_NYUKIN) <> 0)",
      paidCodes);
  read(all, "case",
      "select HON_CODE, TUKI || '/' || HENREI_F, NYUKIN_F from SINSA_MIKETU where HON_CODE > 500000");
  read(all, "hold", "select HON_CODE, TUKI, 1 YES from HORIXYU_RIST where HON_CODE > 500000");
  read(all, "bill", R"(
      select HON_CODE, M_TUKI, SNAME, SADRESS, SIHARAI_F, SYUKIN_DAY1, ZEN_ZAN, SEIKYU_GOUKEI, ZAN_GAKU,
        TOU_SEIKYU, HIKIOTOSI_GAKU
      from RIYOU_SEIKYUWORK where HON_CODE > 500000 order by HON_CODE, M_TUKI)");
  read(all, "sales", R"(
      select HON_CODE, TUKI, sum(M_URIAGE) YEN from RENTARU_URIAGE where HON_CODE > 500000 group by 1, 2
      having sum(M_URIAGE) <> 0)");
  read(all, "bought", R"(
      select HON_CODE, TUKI, sum(M_SIIREGAKU) YEN from KAIGAKE_URIAGE_MASTER where HON_CODE > 500000
      group by 1, 2)");
  read(all, "card", R"(
      select HON_CODE, 0, HIYOU_F, SEIKATUHOGO_F, HOKEN_RITU, KOUHI_RITU1, YOBOU_F, NINTEI_F, NIN_SINSEI_F,
        KAIGONINTEI_DAY1, KAIGONINTEI_DAY2, GENDO_TANI, HOKENNO, left(HIHOKENNNO, 4) HIHOKENNNO, FUTANSYA_NO,
        JIXYUKIXYUUSYA_NO, SIHARA_F, SYUKIN, SNAME, iif(STOP_F = 1, 1, 0) AWAY, REN_F, RENTARU_END_DAY
      from HON_MASTER where HON_CODE > 500000 order by 1)");
  read(all, "runs", R"(
      select HON_CODE, HINMEI, HIYOU_F, SEIKATUHOGO_F, SERVISE_CODE, RENTARU_KIKAN_F, TANI2, M_KINGAKU,
        KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOUSA_SEIKYU, OWARI
      from RENTARU_TYU where HON_CODE > 500000 and OWARI > date '2026-08-31' order by HON_CODE, HINMEI)");
  read(all, "owes", R"(
      select HON_CODE, 0, V_ZAN from HON_MASTER, RIYOU_MISYUU(HON_CODE) where HON_CODE > 500000 order by 1)");
  for (const qint64 user : overdrawn) all[user]["the bank has drawn too much"] = {};
  return all;
}

QList<Law> amongOthers(const QList<Law> &all) {
  QList<Law> result;
  qsizetype next = 0;
  for (const Law &l : all) {
    const QString story = told(l.should) + told(l.is);
    const auto contradicts = [&](const Fact &f) {
      const bool certified = story.contains("moves") || story.contains("granted");  // by an insurer
      return (certified && (f.group == 2 || f.group == 3)) ||
             std::ranges::any_of(facts,
                 [&](const Fact &other) { return other.group == f.group && story.contains(other.name); });
    };
    for (qsizetype tried = 0; tried < facts.size(); ++tried) {
      const Fact &f = facts[next++ % facts.size()];
      if (f.kind == Fact::Payment || f.group == stays || f.from > may.last() || contradicts(f)) continue;
      const Deed since = now(f, {2026, 5, 20}, Door::Month);
      result << l;
      result.last().should.prepend(since);
      result.last().is.prepend(since);
      break;
    }
  }
  return result;
}

// What a build has bought stays: its supplier's invoice corrects it.
Outcome inTheEnd(Outcome all) {
  std::erase_if(all, [](const auto &row) {
    return QStringList{"bill", "bought"}.contains(row.first.section(' ', 0, 0));
  });
  for (auto &[row, values] : all)
    values = values.filter(QRegularExpression("^(?!M_TUKI|SAISEI|RIYOU_SEIKYU_DAY)"));
  return all;
}

}  // namespace laws
