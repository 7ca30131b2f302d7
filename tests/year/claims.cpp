// The federation returns, cuts, holds and takes back; the office corrects, holds and claims again.
#include <QTemporaryDir>

#include "app/carried.h"
#include "app/dm_data.h"
#include "claims/monthly/doors.h"
#include "claims/monthly/misfits.h"
#include "claims/monthly/records.h"
#include "claims/monthly/runs.h"
#include "claims/reclaims/correction_form.h"
#include "claims/reclaims/deadline.h"
#include "claims/reclaims/doors.h"
#include "claims/review/review.h"
#include "payments/doors.h"
#include "payments/federation/result_files.h"
#include "purchasing/codes.h"
#include "purchasing/payables/ledger.h"
#include "rental/lines/doors.h"
#include "rental/lines/month_dialogs.h"
#include "tests/claims/as_read.h"
#include "vouchers/line.h"
#include "vouchers/terms.h"
#include "windows.h"
#include "year.h"

namespace year {

// Discounts that a correction has taken back
static Yen takenBack(qint64 user) {
  return connection->integer(
      R"(select sum(M_NYUKINGOUKEI) from "NYUKIN-MASTER" where HON_CODE = :USER and KENMEI_F = :RENTAL
         and NYUDEN_NO2 > 0)",
      {{"USER", user}, {"RENTAL", Business::Rental}});
}

static qint64 store(Year &y, RecordCorrection &c) {
  c.typed.set("RIYUU", "その他");
  const qint64 user = c.record.integer("HON_CODE");
  const Yen before = takenBack(user);
  qint64 valid = 0;
  const auto agrees = [user](const Question &q) {
    if (q.answers[0] == "終了した") return true;  // what he has beside this record ends with it
    if (q.answers[0] != "同じ内容") return !q.unasked.isEmpty();
    const bool same = user % 2;
    Year::happened.add(same ? "(a record says what a bill said by hand)" : "(that was another matter)", 1);
    return same;
  };
  y.save([&](Transaction &t) { valid = c.write(t); }, agrees);
  y.noted.received.add(user, "OWN", takenBack(user) - before);
  return valid;
}

// What the editor shows when it is saved is what the month is charged as from then on. Gives its record.
static qint64 storeCharges(Year &y, RecordCorrection &c, const QMap<qint64, Rate> &typed = {}) {
  const qint64 user = c.record.integer("HON_CODE");
  y.say(user, c.month().text());
  const qint64 valid = store(y, c);
  for (const auto &[id, rate] : typed.asKeyValueRange()) y.noted.rented[id].rateIn[c.month()] = rate;
  for (Rented &line : y.noted.rented)
    if (line.user == user) line.period.remove(c.month());
  for (const Row &l : c.lines.all()) {
    const qint64 id = l.has("SUBNO_ID") ? l.integer("SUBNO_ID") : -user;
    y.noted.rented[id].period[c.month()] = l.integer("RENTARU_KIKAN_F");
    y.say("line", id, "period", l["RENTARU_KIKAN_F"]);
  }
  settle(y, user);
  return valid;
}

// In its dialog
static void changeLine(RecordCorrection &c, int line, const QList<Step> &steps) {
  handLine(c, line);
  visit([] { show<Trentanhenkoufrm_k>(nullptr); }, steps + QList<Step>{press("閉じる")});
  c.takeLine(line, dmdata.line);
}

static void chargeAnew(RecordCorrection &c) {
  for (int i = 0; i < c.lines.size(); ++i)
    c.setPeriod(i, Period::Code(c.lines[i].integer("RENTARU_KIKAN_F")));
}

static void addLine(Year &y, RecordCorrection &c, TaxClass::Code tax) {
  const qint64 user = c.record.integer("HON_CODE");
  const Rate rate{3000, 1300};
  Record typed("DEN_SUB");
  typed.start();
  typed.copy(c.record.row(), {{"HIYOU_F", "HIYOU_F"}, {"SEIKATUHOGO_F", "SEIKATUHOGO_F"}});
  set(typed, 0,
      {{"SYOHIN_CODE", 181}, {"SERVISE_CODE", "171003"}, {"RENTARU_NISUU", c.month().days()}, {"STANI", 300},
          {"M_TANKA", rate.price}, {"M_GENKA", rate.cost}, {"M_SURIXYOU", 1}, {"ZEI_F", tax},
          {"ZEIRITU", 0.1_dec}, {"SIIRESAKI_CODE", 301}, {"RENTARU_KAISIDAY", c.month().first()}});
  dmdata.line = typed.row();
  c.addLine(dmdata.line);
  c.setPeriod(c.lines.size() - 1, Period::Full);
  if (!y.noted.rented.contains(-user))
    y.noted.rented[-user] = {
        .user = user, .rateFrom = {{Month(), rate}}, .ended = c.month().last(), .stays = staysOf(y, user)};
}

static void takeOff(Year &y, RecordCorrection &c, int line) {
  if (c.lines[line].has("SUBNO_ID"))
    y.noted.rented[c.lines[line].integer("SUBNO_ID")].freed.insert(c.month());
  c.removeLine(line);
}

// Gives what was typed over a line's price and cost.
static QMap<qint64, Rate> changeSomething(Year &y, RecordCorrection &c) {
  y.need(c.lines.size());
  const int line = y.roll(0, c.lines.size() - 1), what = y.roll(1, 8);
  const bool shared = c.record.integer("HOKEN_RITU") && c.record.integer("SEIKATUHOGO_F") == Assistance::None;
  if (what <= 2) c.setPeriod(line, what == 1 ? Period::Full : Period::Half);
  if (what == 3 && c.lines.size() > 1) takeOff(y, c, line);
  if (what == 5 && std::ranges::all_of(c.lines.all(), [](const Row &l) { return l.has("SUBNO_ID"); })) {
    addLine(y, c, TaxClass::None);
    Year::happened.add("(a line is added to a record)", 1);
  }
  if (what == 6 && c.record.integer("HIYOU_F") == CostClass::Insured) {
    set(c.record, 0,
        {{"SEIKATUHOGO_F",
             y.oneOf<qint64>({Assistance::None, Assistance::BesideInsurance, Assistance::Alone})},
            {"JIXYUKIXYUUSYA_NO", "1234567"}, {"FUTANSYA_NO", "12345678"}});
    y.say("funds", c.record["SEIKATUHOGO_F"]);
    chargeAnew(c);
    Year::happened.add("(public funds of a record change)", 1);
  }
  if (what == 7 && c.lines[line].has("SUBNO_ID")) {
    const Row was = c.lines[line];
    const qint64 pieces = was.integer("M_SURIXYOU") == 1 ? 2 : 1, id = was.integer("SUBNO_ID");
    y.say("line", id, "pieces", pieces);
    changeLine(c, line, {type("数量", QString::number(pieces))});
    Year::happened.add("(a quantity changes in a record)", 1);
    return {{id, {pieces * was.integer("M_TANKA"), pieces * was.integer("M_GENKA")}}};
  }
  if (what == 8 && c.lines[line].has("SUBNO_ID")) {
    const Row was = c.lines[line];
    const qint64 pieces = was.integer("M_SURIXYOU"), id = was.integer("SUBNO_ID"), units = y.roll(100, 900);
    const Rate rate{units * 10, units * 4};
    y.say("line", id, "price", rate.price);
    changeLine(c, line, typeFigures(units, rate.price, rate.cost));
    Year::happened.add("(a price changes in a record)", 1);
    return {{id, {pieces * rate.price, pieces * rate.cost}}};
  }
  if (what != 4 || !shared) return {};
  c.record.set("HOKEN_RITU", y.oneOf<qint64>({70, 80, 90}));
  y.say("share", c.record["HOKEN_RITU"]);
  chargeAnew(c);
  return {};
}

static void hold(RecordCorrection &c) {
  const Month deadline = Month::current() + 2;
  set(c.typed, 0, {{"KIGEN_NEN", deadline.year}, {"KIGEN_TUKI", deadline.month}, {"FB_MESSAGE", "申請中"}});
  c.hold();
}

// Between confirmation and build

static qint64 lastMonthsRecord(Year &y) {
  const Cycle c = Cycle::read();
  requireBuildable(c, c.serviceMonth());  // as the menu does
  dmdata.dmNEN = c.serviceMonth().year;
  dmdata.dmTUKI = c.serviceMonth().month;
  return chosenFrom<Tservice_HENFRM>(y).integer("NO_ID");
}

static void correctLastMonth(Year &y) {
  RecordCorrection c(Correcting::LastMonth, lastMonthsRecord(y));
  const auto typed = changeSomething(y, c);
  if (y.oneIn(2)) {
    hold(c);
    y.say("held");
  }
  storeCharges(y, c, typed);
}

static void decideForLastMonth(Year &y, bool corrects) {
  RecordCorrection c(Correcting::LastMonth, lastMonthsRecord(y));
  const qint64 user = c.record.integer("HON_CODE");
  const Month m = c.month();
  QList<std::pair<Decision, bool>> decided;
  std::optional<bool> agreed;
  c.asks = [&](auto &&...) { return answer(y, agreed); };
  for (int n = y.oneIn(3) ? 2 : 1; n; --n) {
    Decision d{.what = y.oneOf<Decision::What>({Decision::Suspend, Decision::Resume, Decision::End}),
        .day = m.first().addDays(y.roll(0, m.days() - 1))};
    d.reason = reasonFor(d.what);
    if (corrects) d = correctionOfStay(y, user, m);
    d.period = y.roll(Period::Full, Period::NoCharge);
    d.days = 1;
    d.pickupDay = Clock::today();
    y.say(user, QStringList{"suspended", "resumed", "ended"}[d.what], "on", d.day, "period", d.period);
    visit([&] { changeState(nullptr, c, d.what); }, entered(d) << press("閉じる"));
    chargeAnew(c);
    d = decisionTaken(d.what, dmdata.line);
    d.of = m;
    d.neverHome = wasNeverHome(c);
    d.leftAgain = hasLeftAgain(c);
    decided << std::pair(d, std::exchange(agreed, {}).value_or(false));
  }
  storeCharges(y, c);
  for (const auto &[d, agreed] : decided) noteDecision(y, user, d, agreed);
}

// One line had ended after all, or had not. That holds for the month that has begun too.
static void turnLastMonthsEnd(Year &y) {
  RecordCorrection c(Correcting::LastMonth, lastMonthsRecord(y));
  QList<qint64> lent;  // the office's own additions end with their month
  for (const Row &l : c.lines.all())
    if (l.has("SUBNO_ID")) lent << l.integer("SUBNO_ID");
  const qint64 id = y.oneOf(lent);
  const int i = c.lines.find("SUBNO_ID", id);
  const bool ends = c.lines[i].integer("END_F") != LineEnd::Ended;
  const Month m = c.month();
  const QDate day = m.first().addDays(y.roll(0, m.days() - 1));
  y.say("line", id, ends ? "ended on" : "runs again", ends ? day : QDate());
  QList<Step> steps{press("終了取消")};
  if (ends)
    steps = {type("レンタル終了日", day.toString("yyyyMMdd")),
        type("引上日", Clock::today().toString("yyyyMMdd")), type("引上時間", "AM"),
        pickIn("引上依頼区分", "当社が引上"), press("利用者"), press("終了確認")};
  changeLine(c, i, steps << press("全月"));
  const Rate rate = rateOf(c.lines[i]);
  storeCharges(y, c);
  Rented &line = y.noted.rented[id];
  if (ends) {
    line.end(day);
  } else {
    line.rateIn[m] = rate;
    if (!line.endedBefore.isValid()) line.rateFrom[m + 1] = rate;
    noteNoEnd(y, line, m);
  }
  settle(y, line.user);
}

static void claimOwnHold(Year &y) {
  const Row held = chosenFrom<Tsaiseikixyufrm>(y);
  const bool fresh = Month(held.integer("NEN"), held.integer("TUKI")) == Cycle::read().serviceMonth();
  RecordCorrection c(fresh ? Correcting::FreshHold : Correcting::HeldMonth, held.integer("D_N"));
  QMap<qint64, Rate> typed;
  if (!fresh) typed = changeSomething(y, c);
  c.chooseReclaim();
  storeCharges(y, c, typed);
}

// Its user has paid it alone, and is insured after all.
static void claimPaidMonth(Year &y) {
  const Month served = Cycle::read().lastConfirmed() - y.roll(0, 5);
  QMap<qint64, bool> alone;
  for (const Rented &line : y.noted.rented)
    if (line.charged(served).price)
      alone[line.user] = alone.value(line.user, true) && line.paysHimself(served);
  RecordCorrection c(Correcting::PaidAlone, recordOfMonth(y.oneOf(alone.keys(true)), served));
  c.record.set("HIYOU_F", CostClass::Insured);
  for (int i = 0; i < c.lines.size(); ++i) c.lines.set(i, "HIYOU_F", CostClass::Insured);
  chargeAnew(c);
  storeCharges(y, c);
  for (const Row &l : c.lines.all()) {
    if (!l.has("SUBNO_ID")) continue;
    Rented &line = y.noted.rented[l.integer("SUBNO_ID")];
    line.himself[c.month() + 1] = line.paysHimself(c.month() + 1);
    line.himself[c.month()] = false;
  }
}

QHash<qint64, QStringList> misfitsOfTerms(const QString &records) {
  Misfits found = misfitsOfRecords(records, {});
  for (const qint64 record : found.keys()) {
    for (const char *other : {"サービス種類", "日割確認"}) found[record].removeAll(other);
    if (found[record].isEmpty()) found.remove(record);
  }
  return found;
}

// What the confirmation has named. In a month that was free nobody was asked about prices that public funds,
// which pay from then on, don't bear.
void correctMisfits(Year &y, Month served) {
  const QString its = QString("M.NEN = %1 and M.TUKI = %2").arg(served.year).arg(served.month);
  for (const qint64 record : misfitsOfTerms(its).keys()) {
    RecordCorrection c(Correcting::LastMonth, record);
    QMap<qint64, Rate> typed;
    for (int i = 0; i < c.lines.size(); ++i) {
      const Row line = c.lines[i];
      if (!unfit(line, termsOf(c.record.row())).holds) continue;
      const qint64 id = line.integer("SUBNO_ID"), units = line.integer("STANI"),
                   pieces = line.integer("M_SURIXYOU");
      const Decimal tax = y.noted.rented[id].taxOnTop;
      const Yen price = tax > 0 ? (Decimal(units * 10) / (1 + tax)).rounded() + 1 : units * 10;
      changeLine(c, i, typeFigures(units, price, line.integer("M_GENKA")));
      typed[id] = {pieces * price, pieces * line.integer("M_GENKA")};
    }
    if (c.record.has("KAIGONINTEI_DAY2") && c.record.day("KAIGONINTEI_DAY2") < served.first())
      c.record.set("NIN_SINSEI_F", Certification::Pending);                   // he has applied for the next
    if (c.record.integer("NIN_SINSEI_F") == Certification::Pending) hold(c);  // as it can't be claimed yet
    storeCharges(y, c, typed);
    Year::happened.add("(a month's price is put right before its build)", 1);
  }
}

// Temporary vouchers

// For an earlier record of that month, which was corrected to nothing
static bool wasBought(const Year &y, qint64 user, Month served, const Value &SYOHIN_CODE) {
  for (const auto &[id, line] : y.noted.rented.asKeyValueRange())
    if (id > 0 && line.user == user && line.bought.contains(served) &&
        !read("select 1 from DEN_SUB where NO_ID = :LINE and SYOHIN_CODE = :CODE",
            {{"LINE", id}, {"CODE", SYOHIN_CODE}})
             .isEmpty())
      return true;
  return false;
}

static void addTemporaryVoucher(Year &y) {
  const Month served = Cycle::read().lastConfirmed() - y.roll(0, 2);
  const qint64 user = y.oneOf(y.users);
  RecordCorrection c(Correcting::NewTemporary);
  c.chooseUser(user);
  set(c.record, 0, {{"NEN", served.year}, {"TUKI", served.month}, {"RENTARU_KAISI_DAY", served.first()}});
  {
    Transaction t;
    c.requireCorrectable(t);  // as its first line does
  }
  addLine(y, c, y.oneIn(2) ? TaxClass::Included : TaxClass::None);
  std::optional<Decision> decided;
  if (served == Cycle::read().lastConfirmed() && y.oneIn(2)) {
    Decision d{.what = y.oneOf<Decision::What>({Decision::Suspend, Decision::End}),
        .day = served.first().addDays(y.roll(1, served.days() - 1)),
        .period = y.roll(Period::Full, Period::Half),
        .days = 5,
        .pickupDay = Clock::today()};
    d.reason = reasonFor(d.what);
    y.say(d.what == Decision::End ? "ended on" : "suspended on", d.day);
    c.decide(d);
    chargeAnew(c);
    decided = d;
    Year::happened.add("(a decision on a temporary voucher)", 1);
  }
  y.noted.temporary << storeCharges(y, c);
  if (decided) noteDecision(y, user, *decided, false);  // it is true of him, whichever record tells it
  Rented &line = y.noted.rented[-user];
  (wasBought(y, user, served, c.lines[0]["SYOHIN_CODE"]) ? line.bought : line.forgotten).insert(served);
}

static void postponeHold(Year &y) {
  Record hold;
  hold.load("select * from HORIXYU_RIST where D_N = :NO", {{"NO", chosenFrom<Tsaiseikixyufrm>(y)["D_N"]}});
  const Month later = Month::current() + 2;
  put(hold, 0, {{"KIGEN_NEN", later.year}, {"KIGEN_TUKI", later.month}, {"FB_MESSAGE", "申請中"}});
  y.save([&](Transaction &t) { changeDeadline(t, hold); });
}

static void withdrawApplication(Year &y) {
  QList<Row> cases = listed<TKOKUHO_MIKETU_FRM>();
  cases.removeIf([](const Row &r) { return r.integer("HENREI_F") != Verdict::AppliedFor; });
  const Row line = y.oneOf(cases);
  y.say(monthOf(line));
  y.save([&](Transaction &t) { deleteApplication(t, line.integer("NO_ID")); });
}

static Row ofThisClaim(Year &y, bool temporary) {
  QList<Row> records = listed<Tservice_SAISEI_FRM>();
  records.removeIf(
      [=](const Row &r) { return (r.integer("SAI_GEN_F") == Correction::Temporary) != temporary; });
  return y.oneOf(records);
}

static void changeTemporaryVoucher(Year &y) {
  RecordCorrection c(Correcting::Temporary, ofThisClaim(y, true).integer("NO_ID"));
  const auto typed = changeSomething(y, c);
  storeCharges(y, c, typed);
}

static void changeReclaim(Year &y) {
  const Row black = ofThisClaim(y, false);
  RecordCorrection c(Correcting::Reclaim, black.integer("NO_ID"));
  if (black.integer("SAI_GEN_F") == Correction::Reduction) {
    y.say("a reduction");
    Year::happened.add("(a reduction is changed)", 1);
  }
  const auto typed = changeSomething(y, c);
  if (c.isOwnHold() && y.oneIn(2)) {
    hold(c);
    y.say("held again");
    Year::happened.add("(a claimed hold is put back)", 1);
  }
  storeCharges(y, c, typed);
}

// By the number on its paper, from any month
static void dropTemporaryVoucher(Year &y) {
  Record r;
  loadShownRecord(r, y.oneOf(y.noted.temporary));
  const Month served(r.integer("NEN"), r.integer("TUKI"));
  y.say(r["HON_CODE"], served.text());
  const Payables payables = Payables::read();
  Rows bought = read(
      "select HON_CODE, SIIRESAKI_CODE2, FIRST_DAY from KAIGAKE_URIAGE_MASTER"
      " where DEN_NO = :NO and K_F = :CONTINUED and KENSYU_DAY is null",
      {{"NO", r["NO_ID"]}, {"CONTINUED", PurchaseCause::Continued}});
  bought.removeIf(
      [&](const Row &p) { return payables.isClosed(p.integer("SIIRESAKI_CODE2"), p.day("FIRST_DAY")); });
  const Row shown = recordAsRead(r.integer("NO_ID"));  // a colleague may delete it meanwhile
  y.save([&](Transaction &t) { deleteTemporaryVoucher(t, shown); });
  for (auto [id, lent] : y.noted.rented.asKeyValueRange())
    if (lent.user == r.integer("HON_CODE") && id > 0) lent.freed.insert(served);  // a person has chosen that
  Rented &line = y.noted.rented[-r.integer("HON_CODE")];
  if (!bought.isEmpty()) {
    y.noted.bought.add(line.user, "COST", -line.charged(served).cost);
    line.bought.erase(served);
    Year::happened.add("(a temporary voucher's purchase is dropped)", 1);
  }
  line.period.remove(served);
}

// The review. The federation reckons by itself what it will pay.

static Yen worth(qint64 units, const Value &record) {
  const Row r =
      read("select SEIKATUHOGO_F, HOKEN_RITU from SERVICE_MASTER where NO_ID = :NO", {{"NO", record}})[0];
  return units * (r.integer("SEIKATUHOGO_F") == Assistance::None ? r.integer("HOKEN_RITU") / 10 : 10);
}

// What a line would have more by half a month in place of a full one, or the other way round
static qint64 unitsByOtherPeriod(const Row &line) {
  const qint64 units = line.integer("TANI2"), full = line.integer("STANI") * line.integer("M_SURIXYOU");
  const qint64 period = units ? line.integer("RENTARU_KIKAN_F") : Period::NoCharge;
  return period == Period::Full   ? Decimal::divide(full, 2) - units
         : period == Period::Half ? full - units
                                  : 0;
}

static Row anyLine(Year &y, const Row &offered) {
  return y.any("select * from SERVICE_TEIKYOU where D_N = :NO order by NO_ID", {{"NO", offered["D_N"]}});
}

static void decide(Year &y, Registration &r, const Row &offered, const char *what, Parameters decision = {}) {
  DecisionLine line(r.step);
  line.concern(offered);
  set(line, 0, decision << Parameter{"NAIYOU", what});
  r.put(line);
  y.say("\n             ", what, offered["HON_CODE"], offered["NENTUKI"]);
  Year::happened.add(QString("the federation: ") + what, 1);
}

// Each changes what is paid beside the month's claims, and writes its line of the result files.
static void judge(Year &y, Registration &r, const Row &offered, QSet<qint64> &judged) {
  Reckoning &told = y.noted.federation[r.sheet.month];
  const Row claim = y.any("select * from SEIKYU_DATA where HON_CODE = :USER and NEN = :NEN and TUKI = :TUKI",
      {{"USER", offered["HON_CODE"]}, {"NEN", offered["NEN"]}, {"TUKI", offered["TUKI"]}});
  const QString insured = offered.text("HIHOKENNNO"), insurer = claim.text("HOKENO"),
                served = QString::number(offered.integer("NEN") * 100 + offered.integer("TUKI"));
  const Yen claimed = offered.integer("KOKU_SEIKYU") + offered.integer("KOU_SEIKYU");
  const qint64 units = offered.integer("TANI");
  if (r.step == ReviewStep::Withdrawals) {
    if (Month(claim.integer("M_NEN"), claim.integer("M_TUKI")) == r.sheet.month) return;  // just claimed anew
    decide(y, r, offered, "taken back", {{"KAGO_J_CODE", WithdrawalReason::WrongClaim}});
    const Yen paid = offered.integer("PAID"), back = paid > 0 ? paid : worth(units, offered["D_N"]);
    told.pays -= back;
    told.notInFiles -= back;
    return;
  }
  if (r.step >= ReviewStep::Revivals) {
    const bool waits = !read(R"(select 1 from SINSA_ZOUGEN_NAIYOU L join SERVICE_MASTER M on M.NO_ID = L.D_N
                                where L.NO_ID = :NO and L.AKA_KURO_F <> :CORRECTED and M.MUKOU_F = :VALID
                                  and not exists (select 1 from SINSA_ZOUGEN_NAIYOU where MNO_ID = L.NO_ID)
                                  and not exists (select 1 from SINSA_ZOUGEN_NAIYOU R
                                    where R.D_N = L.D_N and R.NO_ID > L.NO_ID and R.HENREI_F <= :HELD))",
        {{"NO", offered["MNO_ID"]}})
                            .isEmpty();
    if (!waits || y.oneIn(3)) return;
    const bool revived = r.step == ReviewStep::Revivals;
    const qint64 cut = units - offered.integer("KAKUTEI_TANI"),
                 less = revived && y.oneIn(2) ? qMin<qint64>(0, unitsByOtherPeriod(anyLine(y, offered))) : 0;
    if (less)
      decide(y, r, offered, "revived in part", {{"TANI", units + less}});
    else
      decide(y, r, offered, revived ? "revived" : "cut given back");
    const Yen given = less      ? worth(units + less, offered["D_N"])
                      : revived ? claimed
                                : worth(cut, offered["D_N"]);
    told.pays += given;
    if (revived)
      told.notInFiles += given;
    else
      told.files["762"]
          << QString(",,,D1,%1,x,%2,x,%3,,,,x,,,,,,%4,%5").arg(insurer, insured, served).arg(cut).arg(given);
    return;
  }
  if (!y.oneIn(6) || judged.contains(offered.integer("D_N")) || told.early.contains(monthOf(offered))) return;
  judged << offered.integer("D_N");
  if (r.step == ReviewStep::Returns) {
    const bool held = y.oneIn(3),
               wasHeld = Month(claim.integer("M_NEN"), claim.integer("M_TUKI")) != r.sheet.month;
    decide(y, r, offered,
        wasHeld ? "decided on after a hold"
        : held  ? "held"
                : "returned",
        {{"HENREI_F", held ? Verdict::Held : Verdict::Returned}});
    if (!wasHeld) told.pays -= claimed;
    told.files["741"] << QString("2,3,,,%1,x,%2,x,,%3,,%4,A,x,x").arg(insurer, insured, served).arg(units);
    return;
  }
  const qint64 more = unitsByOtherPeriod(anyLine(y, offered));
  if (!more) return;
  decide(y, r, offered, more < 0 ? "cut" : "raised", {{"KAKUTEI_TANI", units + more}});
  told.pays += worth(units + more, offered["D_N"]) - claimed;
  told.files["731"] << QString("2,3,,,,%1,x,%2,,,%3,A,x,x").arg(insured, served).arg(more);
}

void review(Year &y, Month m) {
  using enum ReviewStep;
  y.noted.federation[m].pays =
      read(R"(select coalesce(sum(KOKUHO_SEIKYU + KOUHI_SEIKYU), 0) SENT from SERVICE_MASTER
                                       where M_NEN = :NEN and M_TUKI = :TUKI and MUKOU_F = :VALID)",
          {{"NEN", m.year}, {"TUKI", m.month}})[0]
          .integer("SENT");
  for (const Yen early : y.noted.federation[m].early) y.noted.federation[m].pays -= early;
  ReviewSheet opened(m);
  set(opened, 0, {{"TOUROKU_DAY", Clock::today()}, {"TOU_SYAIN_CODE", 5}});
  y.save([&](Transaction &t) { opened.write(t); });
  QSet<qint64> judged;
  for (const ReviewStep step : {Returns, UnitChanges, Revivals, Rereviews, Withdrawals}) {
    Registration r(step, m);
    const Offer offer = offeredFor(step, m);
    Reckoning &told = y.noted.federation[m], withoutLast = told;
    qint64 last = 0;
    for (const Row &offered : connection->rows(offer.rows, offer.with)) {
      const Reckoning before = told;
      const int decided = r.lines.size();
      judge(y, r, offered, judged);
      if (r.lines.size() > decided) {
        withoutLast = before;
        last = offered.integer("D_N");
      }
    }
    if (!r.lines.size()) continue;
    y.save([&](Transaction &t) { r.write(t); });
    if (!y.oneIn(5)) continue;
    Registration again(step, m);  // the last one was somebody else's
    again.lines.remove(again.lines.find("D_N", last));
    y.save([&](Transaction &t) { again.write(t); });
    told = withoutLast;
    y.say("taken out again");
    Year::happened.add("(a decision of the review is taken out again)", 1);
  }
  ReviewSheet sheet(m);
  sheet.copy(sheet.row(),
      {{"JT_HENREIGAKU", "HENREI_GAKU"}, {"JT_HORIXYUGAKU", "HORIXYU_GAKU"}, {"JT_ZOUGENGAKU", "ZOUGEN_GAKU"},
          {"JT_FUXTUKATU_GAKU", "HORIXYU_FU_GAKU"}, {"ZOUGEN_KEXTUTEI_GAKU2", "ZOUGEN_KEXTUTEI_GAKU"},
          {"KAGO_SINSEI_GAKU2", "KAGO_SINSEI_GAKU"}});
  y.save([&](Transaction &t) { sheet.write(t); });
  y.saveOnce([&](Transaction &t) { confirmReview(t, m); });
}

// They may come after the office has followed up a case of their review.
void bookResultFiles(Year &y, Month claimed) {
  Reckoning &told = y.noted.federation[claimed];
  told.files["752"] << QString(",,,T3,1,1,1,,%1").arg(told.pays);
  QTemporaryDir folder;
  QStringList paths;
  for (const auto &[kind, lines] : told.files.asKeyValueRange()) {
    QFile file(folder.filePath("1234567" + kind + ".csv"));
    if (file.open(QIODevice::WriteOnly)) file.write(lines.join("\r\n").toLatin1());
    paths << file.fileName();
  }
  Payments::ResultFiles files(paths);
  y.save([&](Transaction &t) { files.store(t); });
  y.save([](Transaction &t) { Payments::bookFromResults(t); });
  told.booked = told.pays - told.notInFiles;
  y.noted.received.add(Debtor::Federation, "CLAIMS", told.booked);
}

// The follow-up

static void followUnits(RecordCorrection &c) {
  const qint64 more = c.verdict.integer("STANDING") - c.total("TANI2");
  for (int i = 0; i < c.lines.size(); ++i)
    if (unitsByOtherPeriod(c.lines[i]) == more) return c.setPeriod(i, more < 0 ? Period::Half : Period::Full);
}

static void empty(Year &y, RecordCorrection &c) {
  while (c.lines.size()) takeOff(y, c, 0);
  Year::happened.add("(a month is corrected to nothing)", 1);
}

static void changeApplication(Year &y, qint64 NO_ID) {
  Record line("SINSA_ZOUGEN_NAIYOU");
  line.load("select * from SINSA_ZOUGEN_NAIYOU where NO_ID = :NO", {{"NO", NO_ID}});
  giveReason(line, y.any("select CODE from KAGO_JIYU_T order by 1").integer("CODE"));
  y.say(monthOf(line.row()), "its application is changed");
  y.save([&](Transaction &t) { storeApplication(t, line); });
}

RecordCorrection correctionOf(const Row &open) {
  const Row line = leadingLine(open.integer("NO_ID"));
  const qint64 verdict = open.integer("HENREI_F");
  const bool withdrawn = verdict == Verdict::TakenBack || verdict == Verdict::AppliedFor;
  return RecordCorrection(line.integer("UNSENT") ? Correcting::Reclaim
                          : withdrawn            ? Correcting::TakenBack
                                                 : Correcting::Returned,
      line.integer("D_N"), line.integer("NO_ID"));
}

// "実績修正" of every open case
static void followUp(Year &y) {
  const Row open = chosenFrom<TKOKUHO_MIKETU_FRM>(y);
  const qint64 verdict = open.integer("HENREI_F");
  if (verdict == Verdict::AppliedFor && open.integer("KAGO_F") != Application::Decided)
    return changeApplication(y, open.integer("NO_ID"));
  y.say(monthOf(open), "verdict", verdict, "line", open["NO_ID"], "record", open["D_N"]);
  RecordCorrection c = correctionOf(open);
  const bool unsent = &c.form == &Correcting::Reclaim;
  const bool waits = !unsent && !c.reduces() && y.oneIn(6);
  if (waits) y.say("waits");
  QMap<qint64, Rate> typed;
  if (c.reduces())
    followUnits(c);
  else if (y.oneIn(6))
    empty(y, c);
  else
    typed = changeSomething(y, c);
  c.record.set("NIN_SINSEI_F", waits ? Certification::Pending : Certification::Certified);
  if (!waits && (!unsent || c.isWaitingReclaim())) c.chooseReclaim();
  storeCharges(y, c, typed);
}

// Of the last claim months that were paid, and the first that was not
static void applyForWithdrawal(Year &y) {
  focusMonth(Cycle::read().month("KOKU_NYUKIN") - 1 - y.roll(0, 4));
  const Row claim = chosenFrom<TSEIKYU_DATA_FRM>(y);
  const Month served(claim.integer("NEN"), claim.integer("TUKI"));
  y.say(claim["HON_CODE"], served.text());
  Record line("SINSA_ZOUGEN_NAIYOU");
  startApplication(line, claim.integer("D_N"));
  giveReason(line, WithdrawalReason::WrongClaim);
  y.save([&](Transaction &t) { storeApplication(t, line); });
}

const QList<Event> claimEvents{
    {"last month is corrected", 45, correctLastMonth, "TSAISEIKYUFRM"},
    {"a decision for last month", 20, [](Year &y) { decideForLastMonth(y, false); }},
    {"a stay of last month is corrected", 15, [](Year &y) { decideForLastMonth(y, true); }},
    {"last month's end of a line is changed", 20, turnLastMonthsEnd},
    {"a hold is claimed", 12, claimOwnHold, "TSAISEIKYUFRM2 TSAISEIKYUHORIXYU_FUXTUKIFRM"},
    {"a month that was paid alone is claimed", 20, claimPaidMonth},
    {"a hold is postponed", 5, postponeHold, "THORIXYU_MENTE_FRM"},
    {"an application is withdrawn", 8, withdrawApplication, "TKOKUHO_MIKETU_FRM"},
    {"a temporary voucher", 20, addTemporaryVoucher, "TRINJI_DENFRM"},
    {"a temporary voucher is changed", 12, changeTemporaryVoucher, "TSAISEIKYU_TEISEIFRM"},
    {"a temporary voucher is deleted", 6, dropTemporaryVoucher, "TSERVISE_DEN_SAKU"},
    {"a case is followed up", 35, followUp,
        "THENREI_SATEI_HENFRM TSAISEIKYUGENFRM TKAGO_KAKUNIN_FRM TSAISEIKYUGENKAGO_FRM "
        "TKAGO_MOUSITATE_HENFRM"},
    {"a re-claim is changed", 10, changeReclaim, "TSAISEIKYUGEN_TEISEIFRM"},
    {"an over/under application", 10, applyForWithdrawal, "TKAGO_SINSEI_SAKUSEI TKAGO_MOUSITATE_FRM"},
};

}  // namespace year
