// What is found out about a month is put right by the door that stands open that day, and costs the same.
#include "claims/balance.h"
#include "claims/monthly/records.h"
#include "payments/receivables/balances.h"
#include "purchasing/inspection/inspection.h"
#include "tests/claims/as_read.h"
#include "tests/laws/insured.h"
#include "vouchers/purchase.h"
#include "vouchers/terms.h"

using namespace laws;

namespace {
const QDate m20(2026, 5, 20), j3(2026, 6, 3), j4(2026, 6, 4), j9(2026, 6, 9), j12(2026, 6, 12),
    j20(2026, 6, 20), y3(2026, 7, 3), y5(2026, 7, 5), y6(2026, 7, 6), y7(2026, 7, 7), y9(2026, 7, 9),
    y10(2026, 7, 10), y12(2026, 7, 12), y15(2026, 7, 15), y26(2026, 7, 26), y28(2026, 7, 28), a2(2026, 8, 2),
    a3(2026, 8, 3), a5(2026, 8, 5), a6(2026, 8, 6), a15(2026, 8, 15), a26(2026, 8, 26), s3(2026, 9, 3),
    s5(2026, 9, 5);
// Whenever it is found out, and whatever the federation has made of the claim by then
const QList<QDate> days{j9, j20, {2026, 7, 2}, y5, y9, y26, a5, a15};

QString nameOf(Month m) { return QLocale::c().monthName(m.month); }

// Facts

RecordCorrection &record(RentedMonth &r) { return dynamic_cast<RecordCorrection &>(r); }
Change charges(Period::Code period, const QString &goods = "車いす") {
  return [=](RentedMonth &r) { record(r).setPeriod(r.lines.find("HINMEI", goods), period); };
}
Change pieces(const QString &goods, int count) {
  return [=](RentedMonth &r) { typeLine(r, r.lines.find("HINMEI", goods), {{"M_SURIXYOU", count}}); };
}
Change tableCosts(Yen price) {
  return [=](RentedMonth &r) { typeLine(r, r.lines.find("HINMEI", "卓"), {{"M_TANKA", price}}); };
}
Change bedIsBoughtFor(Yen cost) {
  return [=](RentedMonth &r) { typeLine(r, r.lines.find("HINMEI", "ベッド"), {{"M_GENKA", cost}}); };
}
Change tableIsTaxed(TaxClass::Code how) {
  return [=](RentedMonth &r) { typeLine(r, r.lines.find("HINMEI", "卓"), {{"ZEI_F", how}}); };
}
Change without(const QString &goods) {
  return [=](RentedMonth &r) {
    if (const int i = r.lines.find("HINMEI", goods); i >= 0) record(r).removeLine(i);
  };
}
Fact ofRental(const QString &name, int group, const Change &happen, const Change &unhappen = {}) {
  return {.name = name, .kind = Fact::Rental, .group = group, .happen = happen, .unhappen = unhappen};
}
const QList<Fact> lasting{factOf("share 70"), factOf("funds beside"), factOf("funds alone"),
    factOf("pays himself"), factOf("insurer"), factOf("cheaper bed"),
    ofRental("two beds", 9, pieces("ベッド", 2), pieces("ベッド", 1)),
    ofRental("tax within", 10, tableIsTaxed(TaxClass::Included), tableIsTaxed(TaxClass::Added)),
    ofRental("dearer supplier", 11, bedIsBoughtFor(6000), bedIsBoughtFor(200)), factOf("number"),
    factOf("other office")};
const Fact half = ofRental("half a month of the chair", 7, charges(Period::Half), charges(Period::Full));
const QList<Fact> found =
    lasting + QList<Fact>{half, ofRental("no chair", 7, without("車いす")),
                  ofRental("no table", 10, without("卓")), factOf("wrong level"), factOf("higher from 5/1"),
                  factOf("limit"), factOf("support from 5/1"), factOf("other care manager"),
                  ofRental("half a month of the bed", 9, charges(Period::Half, "ベッド")),
                  ofRental("one chair", 7, pieces("車いす", 1), pieces("車いす", 3)),
                  ofRental("dearer table", 10, tableCosts(1800), tableCosts(1500)),
                  ofRental("away from 5 to 25", 7, [](RentedMonth &r) {
                    decide(r, Decision::Suspend, r.month().first().addDays(4));
                    decide(r, Decision::Resume, r.month().first().addDays(24));
                  })};
const QList<Fact> foundOrNot = QList<Fact>{asItWas} + found;
const Fact &alone = lasting[3], &twoBeds = lasting[6], &cheaper = lasting[5];
const Fact insured = notSo(alone);

// The doors

void applyForWithdrawal(qint64 user, Month m) {  // 過誤申請追加
  Record line("SINSA_ZOUGEN_NAIYOU");
  committed([&](Transaction &t) { startApplication(line, withdrawableClaim(t, user, m).integer("D_N")); });
  giveReason(line, WithdrawalReason::WrongClaim);
  committed([&](Transaction &t) { storeApplication(t, line); });
}

// 国保未決請求進捗, 実績修正, on the newer of two rows
void answer(qint64 user, Month m, const Fact &f, bool since) {
  const Row open = connection->row(
      "select first 1 NO_ID, HENREI_F from SINSA_MIKETU"
      " where HON_CODE = :USER and NEN + 0 = :NEN and TUKI + 0 = :TUKI order by 1 desc",
      {{"USER", user}, {"NEN", m.year}, {"TUKI", m.month}});
  const Row line = leadingLine(open.integer("NO_ID"));
  const qint64 verdict = open.integer("HENREI_F");
  const bool withdrawn = verdict == Verdict::TakenBack || verdict == Verdict::AppliedFor;
  RecordCorrection c(line.integer("UNSENT") ? Correcting::Reclaim
                     : withdrawn            ? Correcting::TakenBack
                                            : Correcting::Returned,
      line.integer("D_N"), line.integer("NO_ID"));
  save(c, f, since);
}

// By the door that is open, or as soon as one is
void putRight(qint64 user, Month m, const Fact &f, bool since) {
  ClaimState s;
  {
    Transaction t;
    s = standingOf(t, t.row("select cast(:USER as bigint) HON_CODE, cast(:NEN as bigint) NEN,"
                            " cast(:TUKI as bigint) TUKI from rdb$database",
                          {{"USER", user}, {"NEN", m.year}, {"TUKI", m.month}}));
  }
  const auto correct = [&](const CorrectionForm &form) {
    RecordCorrection c(form, recordOfMonth(user, m));
    save(c, f, since);
  };
  if (s.held)
    return correct(m == Cycle::read().serviceMonth() ? Correcting::FreshHold : Correcting::HeldMonth);
  if (s.unbuilt) return correct(Correcting::LastMonth);
  if (s.unsent) {
    const qint64 kind = connection->integer(
        "select SAI_GEN_F from SERVICE_MASTER where NO_ID = :NO", {{"NO", recordOfMonth(user, m)}});
    if (kind != Correction::Reduction)
      return correct(kind == Correction::Temporary ? Correcting::Temporary : Correcting::Reclaim);
    if (s.unanswered || s.awaited || s.applied) throw NotYet();  // what was cut stays so until it is paid
  }
  if (s.unanswered) return answer(user, m, f, since);
  if (s.awaited || s.applied) throw NotYet();
  if (s.paid > 0) {
    applyForWithdrawal(user, m);
    throw NotYet();
  }
  correct(Correcting::PaidAlone);
}

Deed is(QDate day, Month m, const Fact &f) {
  return {day, nameOf(m) + ": " + f.name, [=](qint64 user) { putRight(user, m, f, false); }};
}
Deed isNot(QDate day, Month m, const Fact &f) { return is(day, m, notSo(f)); }
Deed isSince(QDate day, Month m, const Fact &f) {
  return {day, "since " + nameOf(m) + ": " + f.name, [=](qint64 user) { putRight(user, m, f, true); }};
}
Deed changes(QDate day, const Fact &f) {
  return {day, f.name + " from now on", [=](qint64 user) { inMonth(user, f); }};
}

Deed applies(QDate day, Month m) {
  return {day, nameOf(m) + " is applied for", [=](qint64 user) { applyForWithdrawal(user, m); }};
}
Deed withdraws(QDate day) {  // 過誤申請削除
  return {day, "that is withdrawn", [](qint64 user) {
            const qint64 line = connection->integer(
                "select max(NO_ID) from SINSA_MIKETU where HON_CODE = :USER and HENREI_F = :APPLIED",
                {{"USER", user}, {"APPLIED", Verdict::AppliedFor}});
            committed([=](Transaction &t) { deleteApplication(t, line); });
          }};
}

// 前月提供内容変更 of a month that stays held
Deed isWhileHeld(QDate day, Month m, const Fact &f, bool since = false) {
  return {day, nameOf(m) + ", still held" + (since ? ", since then: " : ": ") + f.name, [=](qint64 user) {
            RecordCorrection c(Correcting::LastMonth, recordOfMonth(user, m));
            save(c, f, since);
          }};
}

// 臨時伝票作成, for who was entered a month late, or two. Its user or its month is chosen first.
Deed forgotten(Month until) {
  return {{2026, 5, 12}, "his rentals are entered from " + nameOf(until) + " on", [=](qint64 user) {
            run("update DEN_SUB set NOUHIN_DAY = :CAME, RENTARU_KAISIDAY = :FIRST, KANRIXYOU_DAY = :FIRST"
                " where HON_CODE = :USER",
                {{"CAME", may.first()}, {"FIRST", until.first()}, {"USER", user}});
          }};
}
void lay(RecordCorrection &c, const QString &goods) {
  Row line = connection->row("select * from DEN_SUB where HON_CODE = :USER and HINMEI = :GOODS",
      {{"USER", c.record["HON_CODE"]}, {"GOODS", goods}});
  line.set("RENTARU_KAISIDAY", c.month().first());
  line.set("RENTARU_NISUU", qint64(c.month().days()));
  if (goods != "卓") line.set("HIYOU_F", c.record["HIYOU_F"]);
  line.set("SEIKATUHOGO_F", lineAssistance(line.integer("HIYOU_F"), c.chargedBy()));
  c.addLine(line);
  c.setPeriod(c.lines.size() - 1, Period::Full);
}
const QStringList allGoods{"ベッド", "車いす", "卓"};
void claim(qint64 user, Month m, const Fact &f, const QStringList &goods, bool userFirst, bool since) {
  RecordCorrection c(Correcting::NewTemporary);
  if (userFirst) c.chooseUser(user);
  put(c.record, 0, {{"NEN", m.year}, {"TUKI", m.month}});
  if (!userFirst) c.chooseUser(user);
  c.record.set("RENTARU_KAISI_DAY", may.first());
  for (const QString &each : goods) lay(c, each);
  save(c, f, since);
}
Deed claims(QDate day, Month m, const Fact &f = asItWas, const QStringList &goods = allGoods,
    bool userFirst = false) {
  return {day,
      nameOf(m) + " is claimed after all: " + goods.join("") + ", " + f.name +
          (userFirst ? " (user first)" : ""),
      [=](qint64 user) { claim(user, m, f, goods, userFirst, false); }};
}
Deed claimsSince(QDate day, Month m, const Fact &f) {
  return {day, nameOf(m) + " is claimed after all, since then: " + f.name,
      [=](qint64 user) { claim(user, m, f, allGoods, false, true); }};
}
Deed drops(QDate day, Month m) {
  return {day, nameOf(m) + "'s temporary voucher is deleted", [=](qint64 user) {
            committed(
                [&](Transaction &t) { deleteTemporaryVoucher(t, recordAsRead(recordOfMonth(user, m))); });
          }};
}

// 利用者請求残高訂正, on the bill of this service month
Deed byHand(QDate day, Month billed, Yen more) {
  return {day, QString("%1's bill is changed by %2").arg(nameOf(billed)).arg(more), [=](qint64 user) {
            Record c("RIYOU_SEIKYU_TEISEI");
            addBillRules(c);
            c.load(
                "select first 1 * from RIYOU_SEIKYU_TEISEI where HON_CODE = :USER and FIRST_DAY = :FIRST"
                " order by TEISEI_NO desc",
                {{"USER", user}, {"FIRST", billed.first()}});
            if (!c.size()) {
              c.start();
              takeBill(c, 0, billToCorrect(user, billed));
            }
            put(c, 0, {{"ZAN_GAKU", c.integer("ZAN_GAKU") + more}, {"TEISEI_RIYU", "その他"}});
            committed([&](Transaction &t) { storeBillCorrections(t, c, billed); });
          }};
}

// The federation
const Parameters toReturn{{"HENREI_F", Verdict::Returned}}, toHold{{"HENREI_F", Verdict::Held}};
Deed returned(QDate day, Month m) { return decides(day, m, "returned", Returns, toReturn); }
Deed held(QDate day, Month m) { return decides(day, m, "held", Returns, toHold); }
Deed revived(QDate day, Month m) { return decides(day, m, "revived", Revivals); }
Deed cut(QDate day, Month m, qint64 units) {
  return decides(day, m, QString("cut to %1").arg(units), UnitChanges, {{"KAKUTEI_TANI", units}});
}
Deed givenBack(QDate day, Month m) { return decides(day, m, "given back its cut", Rereviews); }
Deed mistyped(ReviewStep step, const Parameters &first, const Parameters &decision = {}) {
  return decides(y3, may,
      "decided wrongly first, then " + (decision.isEmpty() ? "not" : display(decision[0].value)), step,
      decision, first);
}
const Deed mayBack = returned(y3, may);

// Laws

Course atOnce(const Fact &f) { return f.name == asItWas.name ? Course{} : Course{is(j3, may, f)}; }

QList<Law> ofDoors(const Fact &a) {
  QList<Law> all;
  for (const QDate day : days) {
    all << Law{"late", atOnce(a), {is(day, may, a)}};
    if (day > y3) all << Law{"returned", atOnce(a), {mayBack, is(day, may, a)}};
    if (a.canBeUndone()) all << Law{"undo", {}, {is(j3, may, a), isNot(day, may, a)}};
  }
  return all;
}

// What is found out about two months
QList<Law> ofMonths(const Fact &a, const Fact &b) {
  QList<Law> all;
  const Course each{is(j3, may, a), is(y5, june, b)};
  const Deed juneBack = returned(a3, june);
  for (const Course &other :
      QList<Course>{{is(y5, june, b), is(y6, may, a)}, {is(y5, may, a), is(y6, june, b)},
          {is(a5, june, b), is(a6, may, a)}, {mayBack, is(y5, june, b), is(y6, may, a)},
          {mayBack, is(y5, may, a), is(y6, june, b)}, {mayBack, juneBack, is(a5, june, b), is(a6, may, a)},
          {mayBack, juneBack, is(a5, may, a), is(a6, june, b)}})
    all << Law{"months", each, other};
  return all;
}

// Two things are found out about one month, or two.
QList<Law> ofTwo(const Fact &a, const Fact &b) {
  QList<Law> all;
  if (a.group != b.group) {
    const Course both =
        &a < &b ? Course{is(j3, may, a), is(j4, may, b)} : Course{is(j3, may, b), is(j4, may, a)};
    for (const auto &[one, other] :
        {std::pair{j3, j4}, {j4, y9}, {y5, y6}, {y9, a5}, {j9, j20}, {a5, a6}, {a6, a15}})
      all << Law{"order", both, {is(one, may, a), is(other, may, b)}};
    for (const auto &[one, other] : {std::pair{y5, y6}, {y5, y9}, {y9, y15}, {y15, a5}})
      all << Law{"order", both, {mayBack, is(one, may, a), is(other, may, b)}};
    if (a.canBeUndone())
      all << Law{"undo", {is(j3, may, b)}, {mayBack, is(y5, may, a), is(y6, may, b), isNot(y15, may, a)}};
  } else if (a.canBeUndone())
    all << Law{"correction", {is(j3, may, b)}, {mayBack, is(y5, may, a), isNot(y6, may, a), is(y9, may, b)}};
  return all + ofMonths(a, b);
}

// It has been so since May. It is put right month by month, or a correction offers to put right what follows.
QList<Law> ofLasting(const Fact &a) {
  QList<Law> all;
  const Course atOnce{changes(m20, a)};
  for (const int month : {6, 7, 8}) {
    const QDate day(2026, month, 12);
    Course forth{changes(day, a)}, since{};
    for (Month m = may; m < Month(day); m = m + 1) {
      forth << is(day, m, a);
      since.prepend(is(day, m, a));
    }
    all << Law{"late", atOnce, forth} << Law{"late", atOnce, since + Course{changes(day, a)}};
  }
  const Deed juneBack = returned(a3, june);
  for (const Course &other : QList<Course>{{isSince(j3, may, a)}, {mayBack, isSince(y5, may, a)},
           {mayBack, isSince(y9, may, a), is(y10, june, a)}, {mayBack, is(y9, june, a), isSince(y10, may, a)},
           {mayBack, isSince(a2, may, a), is(a5, june, a)},  // July isn't confirmed
           {mayBack, juneBack, is(y5, may, asItWas), isSince(a5, june, a), is(a6, may, a)},
           {mayBack, juneBack, is(a5, may, a), isSince(a6, june, a)},
           {mayBack, juneBack, isSince(a5, june, a), is(a6, may, a)}})
    all << Law{"since", atOnce, other};
  all << Law{"undo", {}, {isSince(j3, may, a), mayBack, isSince(y5, may, notSo(a))}};
  for (const Fact &b : lasting) {
    if (a.group == b.group) continue;
    const QDate next = m20.addDays(1);
    const Course both =
        &a < &b ? Course{changes(m20, a), changes(next, b)} : Course{changes(m20, b), changes(next, a)};
    for (const Course &other : QList<Course>{{mayBack, isSince(y5, may, a), isSince(y6, may, b)},
             {isSince(j3, may, a), mayBack, isSince(y6, may, b)},
             {changes(m20, a), mayBack, isSince(y5, may, b)},
             {mayBack, isSince(y9, may, a), is(y10, june, a), isSince(a5, may, b), is(a6, june, b)}})
      all << Law{"order", both, other};
    // Something else holds from this month on.
    all << Law{"order", {mayBack, isSince(y12, may, a), changes(y15, b)},
        {mayBack, changes(y12, b), isSince(y15, may, a)}};
  }
  return all;
}

QList<Law> ofHolds(const Fact &a) {
  QList<Law> all;
  const Course right = atOnce(a);
  const auto hold = [&](const QString &name, const Course &other) { all << Law{name, right, other}; };
  const Deed mayHeld = holds(j3, may), juneHeld = holds(y5, june);
  for (const QDate day : QList<QDate>{j4} + days) {
    hold("hold", {mayHeld, is(day, may, a)});
    if (day > j4) hold("pieces", {mayHeld, isWhileHeld(j4, may, a), is(day, may, asItWas)});
    if (day < y3)
      hold("hold, then returned", {mayHeld, is(day, may, asItWas), returned(day == j4 ? y3 : a3, may),
                                      is(day == j4 ? y9 : a5, may, a)});
  }
  hold("two holds", {mayHeld, juneHeld, is(y6, june, asItWas), is(y9, may, a)});
  hold("two holds", {mayHeld, juneHeld, is(a5, june, asItWas), is(a6, may, a)});
  hold("two holds", {mayHeld, juneHeld, is(a5, may, a), is(a6, june, asItWas)});
  hold("hold, then returned", {mayHeld, is(y5, may, asItWas), returned(a3, may), is(a5, may, a)});
  // By the federation
  const Deed out = held(y3, may);
  hold("held", {out, is(y5, may, a)});
  hold("held", {out, is(a5, may, a)});
  hold("held", {out, revived(a3, may), is(a5, may, a)});
  hold("held", {out, revived(a3, may), is(a26, may, a)});
  hold("held", {out, is(y9, may, a), returned(s3, may), is(s5, may, asItWas)});
  hold("held", {out, returned(a3, may), is(a5, may, a)});
  hold("held", {out, held(a3, may), revived(s3, may), is(s5, may, a)});
  hold("claimed by mistake", {mayHeld, is(y9, may, asItWas), holds(y10, may), is(a5, may, a)});
  hold("returned twice", {mayBack, is(y5, may, asItWas), returned(a3, may), is(a5, may, a)});
  hold("returned twice", {mayBack, is(y5, may, a), returned(a3, may), is(a5, may, asItWas)});
  hold("returned twice", {mayBack, is(y9, may, a), returned(s3, may), is({2026, 9, 15}, may, asItWas)});
  // A cut by half a month of the chair, that turns out to be wrong
  const Deed less = cut(y3, may, 1501);
  hold("cut", {less, givenBack(a3, may), is(a5, may, a)});
  hold("cut", {less, givenBack(a3, may), is(a26, may, a)});
  return all;
}

QList<Law> ofForgotten(QDate day) {
  const Deed late = forgotten(june), then = claims(day, may);
  const Course whole{late, claims(j3, may)}, userFirst{late, claims(day, may, asItWas, allGoods, true)};
  const Deed dropped = drops(day.addDays(1), may), again = claims(day.addDays(2), may);
  const Fact emptied = ofRental("nothing was rented", 7, [](RentedMonth &r) {
    while (r.lines.size()) record(r).removeLine(0);
  });
  const Fact chairToo = ofRental("車いす too", 7, [](RentedMonth &r) { lay(record(r), "車いす"); });
  QList<Law> all{{"order", {late, then}, userFirst}, {"order", whole, userFirst},
      {"late", whole, {late, then}}, {"undo", {late}, {late, then, dropped}},
      {"undo", whole, {late, then, dropped, again}},
      {"pieces", whole, {late, claims(j4, may, asItWas, {"ベッド", "卓"}), is(day, may, chairToo)}}};
  if (day > y5)
    all << Law{"undo", {}, {mayBack, is(y5, may, emptied), then}}
        << Law{"undo", {}, {mayBack, is(y5, may, emptied), then, dropped, again}};
  if (day > a5) {
    const Course sent{late, claims(j9, may), returned(a3, may), drops(day, may)};
    all << Law{"undo", {late}, sent} << Law{"undo", whole, sent + Course{claims(day.addDays(1), may)}};
  }
  return all;
}
QList<Law> ofForgotten(const Fact &a) {
  const Deed late = forgotten(june), later = forgotten(july);
  const Course right{late, claims(j3, may, a)}, both{later, claims(y5, may, a), claims(y6, june)};
  QList<Law> all{{"returned", right, {late, claims(j9, may), returned(a3, may), is(a5, may, a)}},
      {"two months", both, {later, claims(y5, june), claims(y6, may, a)}},
      {"two months", both, {later, claims(y9, june), claims(a5, may, a)}},
      {"two months", both, {later, claims(y9, may, a), claims(a5, june)}}};
  for (const QDate day : days) all << Law{"correction", right, {late, claims(j3, may), is(day, may, a)}};
  return all;
}

// He pays all himself, and was insured all the time.
QList<Law> ofPrivateMonths() {
  const Deed pays = changes(m20, alone), again = changes(y12, insured);
  const Course one{pays, is(j3, may, insured)}, both = one + Course{is(y5, june, insured)};
  QList<Law> all{{"since", {}, {pays, again, is(y12, may, insured), is(y12, june, insured)}},
      {"since", {}, {pays, is(y12, june, insured), is(y12, may, insured), again}}};
  for (const QDate day : days) {
    all << Law{"late", one, {pays, is(day, may, insured)}}
        << Law{"returned", one,
               {pays, is(j20, may, insured), returned(a3, may), is(qMax(day, a5), may, asItWas)}}
        << Law{"undo", {pays}, {pays, is(j3, may, insured), is(day, may, alone)}};
    for (const Fact &a : found)
      if (a.group > 1)
        all << Law{"order", one + Course{is(j4, may, a)}, {pays, is(j3, may, a), is(day, may, insured)}}
            << Law{"order", one + Course{is(j4, may, a)}, {pays, is(j9, may, insured), is(day, may, a)}};
  }
  for (const auto &[first, second] : {std::pair{y5, y6}, {y6, y9}, {y9, a5}, {a5, a6}})
    all << Law{"two months", both, {pays, is(first, may, insured), is(second, june, insured)}}
        << Law{"two months", both, {pays, is(first, june, insured), is(second, may, insured)}};
  return all;
}

// The bill says by hand what the month turns out to cost. Once the next one is built, it can't be changed.
QList<Law> ofBills(const Fact &a, Yen more) {
  const Deed takenBack = byHand(y7, may, -more);
  QList<Law> all{{"undo", {}, {byHand(j12, may, more), byHand(j20, may, -more)}},
      {"undo", {}, {byHand(j12, may, more), mayBack, is(y5, may, a), isNot(y6, may, a), takenBack}},
      {"undo", {}, {byHand(j12, may, more), mayBack, is(y5, may, a), takenBack, isNot(y15, may, a)}}};
  if (a.group != twoBeds.group)
    all << Law{"said twice", {is(j3, may, a), is(j4, may, twoBeds)},
        {byHand(j12, may, more), mayBack, is(y5, may, a), is(a5, may, twoBeds)}};
  for (const QDate day : days)
    for (const Yen said : {more, more / 2}) {
      const Deed then = is(day, may, a), early = byHand(j12, may, said), later = byHand(y15, june, said);
      all << Law{"said twice", atOnce(a), {early, then}};
      if (day > y3) all << Law{"said twice", atOnce(a), {early, mayBack, then}};
      if (day > y15)
        all << Law{"said twice", atOnce(a), {later, then}}
            << Law{"said twice", atOnce(a), {later, mayBack, then}};
    }
  return all;
}

Outcome money(Outcome all) {
  std::erase_if(all, [](const auto &row) {
    return !QStringList{"received", "owes", "case", "hold"}.contains(row.first.section(' ', 0, 0));
  });
  return all;
}

QList<Law> ofDecisions(const Fact &a) {
  const Course right = atOnce(a);
  const Fact wholeChair = notSo(half);
  const Deed less = cut(y3, may, 1501);
  QList<Law> all{{"correction", right, {mistyped(Returns, toHold, toReturn), is(y5, may, a)}},
      {"correction", right, {mistyped(Returns, toReturn, toHold), is(y5, may, a)}},
      {"correction", right, {mistyped(Returns, toReturn, toHold), revived(a3, may), is(a5, may, a)}},
      {"undo", right, {applies(y26, may), withdraws(y28), is(a5, may, a)}},
      {"cut", right,
          {less, is(y5, may, half), givenBack(a3, may), is(a5, may, wholeChair), is(a26, may, a)}}};
  // A cut is right, and then there is something else.
  if (a.group != half.group)
    for (const auto &[one, other] : {std::pair{y5, y6}, {y5, y9}, {y9, y10}, {y9, y26}, {y26, a5}, {a5, a6}})
      all << Law{
          "cut, and more", Course{is(j4, may, half)} + right, {less, is(one, may, half), is(other, may, a)}};
  // Both months come back at once.
  const Course both = right + Course{is(y5, june, cheaper)};
  const Deed mayAgain = returned(a3, may), juneBack = returned(a3, june), claimed = is(y5, may, asItWas);
  all << Law{"both", both, {mayBack, claimed, mayAgain, juneBack, is(a5, may, a), is(a6, june, cheaper)}}
      << Law{"both", both, {mayBack, claimed, juneBack, mayAgain, is(a5, june, cheaper), is(a6, may, a)}}
      << Law{"both", both, {applies(y26, may), juneBack, is(a5, june, cheaper), is(a6, may, a)}}
      << Law{"both", both, {applies(y26, may), juneBack, is(a5, may, a), is(a6, june, cheaper)}};
  const Deed paid = pays(j20, 5650);
  for (const QDate day : {j9, j20, y5, y9, a5})
    all << Law{"paid", right + Course{paid}, {paid, is(day, may, a)}, money}
        << Law{"paid", right + Course{paid}, {mayBack, is(qMax(day, y5), may, a), pays({2026, 8, 20}, 5650)},
               money};
  return all;
}
QList<Law> ofDecisions() {
  QList<Law> all{{"correction", {}, {mistyped(Returns, toHold)}},
      {"correction", {}, {mistyped(UnitChanges, {{"KAKUTEI_TANI", 1501}})}},
      {"undo", {}, {applies(y26, may), withdraws(y28)}},
      {"undo", {}, {applies(y26, may), is(a5, may, asItWas)}},
      {"undo", {}, {applies(y26, may), withdraws(y28), applies(y28.addDays(1), may), is(a5, may, asItWas)}}};
  for (const QDate day : days)
    if (day > y3)
      all << Law{"cut", {is(j3, may, half)}, {cut(y3, may, 1501), is(day, may, half)}}
          << Law{"raised", {is(j3, may, twoBeds)}, {cut(y3, may, 3001), is(day, may, twoBeds)}};
  for (const Fact &a : foundOrNot) all << ofDecisions(a);
  return all;
}

// What becomes known about June is typed in whichever record of it is open, and holds from then on.

Change typed(const QString &goods, const Parameters &values) {
  return [=](RentedMonth &r) {
    const int i = r.lines.find("HINMEI", goods);
    if (i >= 0) typeLine(r, i, values);
  };
}
Change decided(Decision::What what, int day) {
  return [=](RentedMonth &r) { decide(r, what, {2026, 6, day}); };
}
Fact ofJune(const QString &name, const Change &happen) { return ofRental(name, 7, happen); }

struct Known {
  Fact is, seemed = asItWas;  // before it was found out
  bool isGone = false;        // and 当月変更 shows it no longer in July
};
const Fact awaySince2 = ofJune("away since 6/2", decided(Decision::Suspend, 2)),
           allEndedOn10 = ofJune("all ended on 6/10", decided(Decision::End, 10)),
           chairsEndedOn10 =
               ofJune("the chairs end on 6/10", typed("車いす", endedOn({2026, 6, 10}, {2026, 9, 23})));
const QList<Known> ofALife{{factOf("away since 6/10")}, {factOf("away from 6/5 to 6/25")},
    {factOf("ended on 6/11")},
    {ofJune("the chairs end on 6/20", typed("車いす", endedOn({2026, 6, 20}, {2026, 9, 23})))},
    {ofJune("back on 6/15", decided(Decision::Resume, 15)), awaySince2},
    {ofJune("was never away", decided(Decision::Resume, 2)), awaySince2},
    {ofJune("the chairs run on", typed("車いす", runsOn())), chairsEndedOn10, true},
    {ofJune("all run on",
         [](RentedMonth &r) {
           for (int i = 0; i < r.lines.size(); ++i) typeLine(r, i, runsOn());
         }),
        allEndedOn10},
    {ofJune("the chairs are fetched later", typed("車いす", {{"HIKIAGE_DAY", QDate(2026, 9, 28)}})),
        chairsEndedOn10, true},
    {ofJune("the chairs ended on 6/20", typed("車いす", {{"RENTARU_SYURIXYOU_DAY", QDate(2026, 6, 20)}})),
        chairsEndedOn10, true},
    {ofJune("two chairs", pieces("車いす", 2))}, {factOf("cheaper bed")},
    {ofJune("he pays the bed alone", typed("ベッド", {{"HIYOU_F", CostClass::SelfPay}}))},
    {ofJune("the bed is bought for 900", bedIsBoughtFor(900))}, {factOf("share 70")}, {factOf("insurer")},
    {factOf("number")}, {factOf("other office")}, {factOf("wrong level")}, {factOf("pays himself")},
    {factOf("funds beside")},
    {ofJune("away twice",
        [](RentedMonth &r) {
          decide(r, Decision::Suspend, {2026, 6, 3});
          decide(r, Decision::Resume, {2026, 6, 8});
          decide(r, Decision::Suspend, {2026, 6, 20});
        })},
    {ofJune("left on 6/12",
         [](RentedMonth &r) {
           r.asks = [](const QString &question, auto &&...) {
             return !question.contains("も、休止していましたか");
           };
           decide(r, Decision::Suspend, {2026, 6, 12});
         }),
        awaySince2},
    {ofJune("all ended on 6/25", decided(Decision::End, 25)), allEndedOn10},
    {ofJune("the table ended on 6/15", typed("卓", endedOn({2026, 6, 15}, {2026, 9, 23})))},
    {ofJune("its supplier fetches the chairs",
        typed("車いす",
            endedOn({2026, 6, 20}, {2026, 9, 23}) + Parameters{{"HIKI_TAN_F", FetchedBy::Supplier}}))},
    {ofJune("the table isn't taxed", tableIsTaxed(TaxClass::None))},
    {ofJune("half a month of the chairs", typed("車いす", {{"RENTARU_KIKAN_F", Period::Half}}))},
    {notSo(factOf("funds beside")), factOf("funds beside")}, {factOf("funds alone")}, {factOf("limit")},
    {factOf("higher from 6/15")}, {factOf("support from 6/1")}, {factOf("higher from 7/1")}};

// What was charged meanwhile is corrected month by month. Whatever costs nothing may stand there or not.
Outcome fromThenOn(Outcome all) {
  std::erase_if(all, [](const auto &row) {
    static const QRegularExpression seen("^(runs|card|away|fetched|visited|owed|(record|line) (9|10|11))"),
        free("^(URIAGE|M_KINGAKU|M_ZEINUKI_SIIRE2) -$");
    return !row.first.contains(seen) || !row.second.filter(free).isEmpty();
  });
  return all;
}

QList<Law> doorsOf(const Known &k) {
  const Deed inTime = changes({2026, 6, 26}, k.is), juneHeld = holds(y5, june), juneBack = returned(a3, june);
  QList<Law> all;
  const auto doors = [&](const Course &before, const QList<Course> &ways) {
    QList<Course> courses;
    for (const Course &way : ways)
      courses << (k.seemed.name == asItWas.name ? before : before + Course{changes(j12, k.seemed)}) + way;
    all << atEachDoor(courses, fromThenOn);
  };
  doors({}, {{inTime}, {isSince(y5, june, k.is)}, {juneHeld, isSince(y6, june, k.is)},
                {juneHeld, isSince(a5, june, k.is)}, {juneBack, isSince(a5, june, k.is)},
                {juneBack, is(a5, june, asItWas), isSince(a6, june, k.is)},
                {applies(a26, june), isSince(s5, june, k.is)}, {held(a3, june), isSince(a5, june, k.is)},
                {held(a3, june), revived(s3, june), isSince(s5, june, k.is)},
                {juneHeld, isWhileHeld(y6, june, k.is, true), is(a5, june, asItWas)}});
  if (!k.isGone) doors({}, {{inTime}, {changes(y5, k.is)}, {changes(y12, k.is)}});
  if (k.is.kind == Fact::Rental) doors({changes(m20, alone)}, {{inTime}, {isSince(y12, june, k.is)}});
  const Deed late = forgotten(july);  // a temporary voucher claims June
  if (k.seemed.name == asItWas.name)
    doors(
        {}, {{inTime}, {late, claimsSince(y5, june, k.is)}, {late, claims(y5, june), isSince(y6, june, k.is)},
                {late, claims(y5, june), drops(y6, june), claimsSince(y9, june, k.is)},
                {late, claims(y5, june), returned(a3, june), isSince(a5, june, k.is)},
                {late, claimsSince(y15, june, k.is)}, {late, claims(y5, june), changes(y12, k.is)},
                {late, claims(y5, june), isSince(a5, july, k.is)}});
  if (k.seemed.name == asItWas.name) doors({}, {{inTime}, {isSince(a5, july, k.is)}});
  return all;
}

// Whoever delivers the bed is owed for it every month, at his price.
QList<Law> ofSupplierDoors() {
  const Parameters other{{"SIIRESAKI_CODE", 302}, {"SIIRESAKI_NAME", supplierName(302)}, {"M_GENKA", 300}};
  const Fact comes = ofJune("another supplier has brought the bed", typed("ベッド", other));
  const Deed inspected{
      y12, "so says its inspection", [=](qint64 user) {
        Inspection p(purchaseRow(connection->integer(
            "select max(NO_ID) from KAIGAKE_URIAGE_MASTER where HON_CODE = :USER and HINMEI = 'ベッド'",
            {{"USER", user}})));
        for (const auto &[column, value] : other) p.set(column + "2", value);
        p.confirm();
        committed([&](Transaction &t) { saveInspections(t, {{p.result()}}); });
      }};
  return atEachDoor({{changes(y12, comes)}, {isSince(y5, june, comes)}, {inspected}}, fromThenOn);
}

QList<Law> allOf() {
  QList<Law> all = ofDecisions() + ofPrivateMonths();
  for (const QDate day : days) all << Law{"undo", {}, {mayBack, is(day, may, asItWas)}} << ofForgotten(day);
  for (const Fact &a : foundOrNot) all << ofHolds(a) << ofForgotten(a);
  for (const auto &[fact, more] : {std::pair{"share 70", 2000}, {"half a month of the chair", -1000},
           {"funds beside", -4000}, {"two beds", 2002}})
    all << ofBills(*std::ranges::find(found, QString(fact), &Fact::name), more);
  for (const Fact &a : lasting) all << ofLasting(a);
  for (const Fact &a : found) {
    all << ofDoors(a) << ofMonths(a, a);
    for (const Fact &b : found)
      if (&a != &b) all << ofTwo(a, b);
  }
  for (Law &l : all)
    if (!l.seen) l.seen = inTheEnd;
  return all;
}

const QList<Exception> exceptions{// Meant
    {"What he pays alone is claimed from nobody, and can't be returned.",
        "(May: pays himself|pays himself from now on), ./\\d+ May is returned",
        "decision can't be registered"}};
}  // namespace

struct ReclaimLaws : Insured {
  ReclaimLaws() { last = {2026, 12, 28}; }
};

struct RecordDoors : ReclaimLaws {
  void found() override {
    ReclaimLaws::found();
    run("update DEN_SUB set SIIRESAKI_CODE = 301, SIIRESAKI_NAME = :NAME", {{"NAME", supplierName(301)}});
    run("update HON_MASTER set KAIGONINTEI_DAY2 = date '2027-08-31'");  // he is certified throughout
  }
  Outcomes outcomes() override {
    Outcomes all = ReclaimLaws::outcomes();
    read(all, "away", "select HON_CODE, KYUSI_DAY, SAIKAI_DAY from HON_KYUSI where HON_CODE > 500000");
    read(all, "fetched", R"(
        select S.HON_CODE, S.HINMEI, Y.YOTEI_DAY from HAISOU_YOTEI Y join DEN_SUB S on S.NO_ID = Y.SUB_NO
        where S.HON_CODE > 500000)");
    read(all, "owed", R"(
        select HON_CODE, TUKI || HINMEI2, SIIRESAKI_CODE2, M_ZEINUKI_SIIRE2 from KAIGAKE_URIAGE_MASTER
        where HON_CODE > 500000 and TUKI > 8)");
    read(all, "visited", "select CODE, YOTEI || YOTEI_DAY, 1 YES from NIXTUPOU_YOTEI where CODE > 500000");
    return all;
  }
};

TEST_F(RecordDoors, areAlike) {
  QList<Law> all = ofSupplierDoors();
  for (const Known &k : ofALife) all << doorsOf(k);
  judge("doors of records", all, {}, 20);
}

TEST_F(ReclaimLaws, hold) { judge("reclaims", allOf(), exceptions); }

TEST_F(ReclaimLaws, holdForThree) {
  QList<Law> all = allOf();
  all.removeIf([](const Law &l) { return l.name == "said twice"; });  // that costs others something else
  all = amongOthers(all);
  const QRegularExpression otherUnits("^5/20 (pays himself|two chairs|cheaper bed)");  // decisions tell them
  all.removeIf([&](const Law &l) { return told(l.is).contains(otherUnits); });
  judge("reclaims in threes", all, exceptions);
}

// The review is registered only after the build, and what it tells is answered then. What is offered, held or
// sent between the two comes too late.
TEST_F(ReclaimLaws, holdAfterALateReview) {
  reviewDay = 12;
  QList<Law> all = allOf();
  for (Law &l : all)
    for (Course *c : {&l.should, &l.is})
      for (Deed &d : *c)
        if (d.day > y3) d.day = d.day.addDays(8);
  const QRegularExpression tooLate(
      "since (May|June)|June is held|7/1[34] May:.* 8/11 May is returned|7/15 May's bill");
  all.removeIf([&](const Law &l) { return told(l.is).contains(tooLate); });
  judge("reclaims after a late review", all, exceptions, 20);
}

TEST_F(ReclaimLaws, holdWithResultFiles) {
  isPaidByResultFiles = true;
  judge("reclaims paid by result files", allOf(), exceptions, 20);
}
