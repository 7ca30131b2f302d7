// Users start, are suspended, resume, end and change their share; single lines end and change their price.
#include "app/dm_data.h"
#include "app/goods.h"
#include "app/working_dates.h"
#include "customers/user.h"
#include "purchasing/codes.h"
#include "purchasing/order.h"
#include "purchasing/orders/voucher_order.h"
#include "rental/delivery/beginning.h"
#include "rental/delivery/completion.h"
#include "rental/lines/changing.h"
#include "rental/lines/doors.h"
#include "rental/lines/month_dialogs.h"
#include "rental/vouchers/doors.h"
#include "rental/vouchers/rental.h"
#include "vouchers/charge.h"
#include "vouchers/contract.h"
#include "vouchers/later.h"
#include "vouchers/save.h"
#include "windows.h"
#include "year.h"

namespace year {

void startVoucher(Voucher &v, qint64 user) {
  const Row card = userCard(user);
  v.staffGoesWithUser = true;
  v.header.copy(card, {{"SYAIN", "SYAIN"}, {"SYAINCODE", "SYAINCODE"}});  // who looks after him enters it
  v.takeUser(user);
  for (const char *day : {"NOUHIN_DAY", "KANRIXYOU_DAY"}) v.header.set(day, Clock::today());
  Record &h = v.header;
  h.copy(h.row(), {{"NAME", "HAISOU_NAME"}, {"ADDRESS", "HAISOU_ADRESS"}});
  if (!h.has("SNAME")) h.copy(h.row(), {{"NAME", "SNAME"}, {"YUBIN", "SYUBIN"}, {"ADDRESS", "SADDRESS"}});
  set(h, 0, {{"NOHIN_TIME", "AM"}, {"KANSEN_F", 1}, {"HAXTUTYU_SYAIN", dmdata.dmKAKU_SYAIN}});
}

// With all that its dialog asks for
int addProduct(Voucher &v, const Row &product) {
  const int i = v.lines.add();
  v.lines.copy(i, product,
      {{"SYOCODE", "SYOHIN_CODE"}, {"SYOHIN", "HINMEI"}, {"KOUMOKU_CODE", "KOUMOKU_CODE"},
          {"KOUMOKU", "KOUMOKU"}, {"STANI", "STANI"}, {"M_TANKA", "M_TANKA"}, {"M_GENKA", "M_GENKA"},
          {"DEI_F", "ZEI_F"}, {"ZEIRITU", "ZEIRITU"}, {"SIIRESAKICODE", "SIIRESAKI_CODE"},
          {"SIIRE", "SIIRESAKI_NAME"}, {"SERVICE_CODE", "SERVISE_CODE"}, {"SERVICE_NAME", "SERVICE_NAME"},
          {"NEBIKI_F", "NEBIKI_F"}});
  set(v.lines, i, {{"SUBINDEX", i + 1}, {"M_SURIXYOU", 1}, {"H_F", Ordering::Ordered}});
  const Row h = v.header.row();
  if (h.integer("KENMEI_F") != Business::Rental)
    set(v.lines, i,
        {{"HOKEN_TAI_F", Cover::Uninsured}, {"SIKIXYU_TAI_F", Mark::On}, {"SU_NAME", "式"},
            {"HEYA_NAME", "玄関"}, {"BUBIN", "壁"}, {"J_SYURUI_F", 1}});
  else if (isDemo(h) && h.has("HIKIAGE_DAY"))
    set(v.lines, i,
        {{"HIKI_TAN_F", FetchedBy::Firm}, {"HIKI_NAME", h["NAME"]}, {"HIKI_ADRESS", h["ADDRESS"]}});
  return i;
}

// Another month has no period yet.
static void choosePeriod(Voucher &v) {
  if (v.header.integer("KENMEI_F") == Business::Rental && !v.header.has("RENTARU_KAISI_F"))
    v.header.set("RENTARU_KAISI_F", Period::Full);
}

// An old estimate is planned anew.
static void planAnew(Voucher &v, const Writing &how) {
  for (const DayWindow &w : how.days())
    if (std::ranges::any_of(w.refusals(v.header[w.column]), &Case::holds))
      v.header.set(w.column, Clock::today());
  choosePeriod(v);
}

void order(Year &y, Voucher &v, const Writing &how, QList<Case> (*checks)(const Voucher &)) {
  planAnew(v, how);
  refuseAny(checks(v));
  y.save([&](Transaction &t) { writeVoucher(t, v, how, how.ordered); });
  decideOrder(y, v.header.integer("DEN_NO"));
}

void keep(Year &y, Voucher &v, const Writing &how, QList<Case> (*checks)(const Voucher &)) {
  refuseAny(checks(v));
  y.say("is kept");
  y.save([&](Transaction &t) { writeVoucher(t, v, how, how.made); });
}

// Some suppliers bring it to the customer themselves, others to the firm in time.
void decideOrder(Year &y, qint64 DEN_NO) {
  VoucherOrder order(DEN_NO);
  for (int i = 0; i < order.lines.size(); ++i) {
    const bool himself = y.oneIn(3);
    set(order.lines, i,
        {{"H_F", Ordering::Ordered}, {"HAISOU_F", himself ? Shipping::FromSupplier : Shipping::ToUser},
            {"NYUKA_YO_DAY", order.neededOn(order.lines[i]).addDays(himself ? 0 : -y.roll(0, 1))}});
    order.confirm(i);
  }
  y.save([&](Transaction &t) { order.write(t, true); });
  notePromises(y, DEN_NO);
}

static QList<qint64> linesOf(Year &y, qint64 user, bool (*which)(const Rented &)) {
  QList<qint64> all;
  for (const auto &[id, line] : y.noted.rented.asKeyValueRange())
    if (id > 0 && line.user == user && which(line)) all << id;
  return all;
}
static bool isOut(const Rented &l) { return l.isOut(); }
static bool runs(const Rented &l) { return l.runs(); }
static bool isSuspended(const Rented &l) { return l.isOut() && l.isSuspended(); }
static bool isInsured(const Rented &l) { return l.isOut() && !l.atOwnCost; }
static bool beganNow(const Rented &l) { return l.isOut() && Month(l.start) == Month::current(); }
static bool goesNow(const Rented &l) { return Month(l.ended) == Month::current(); }
static bool runsByDay(const Rented &l) { return l.runs() && l.isByDay(Month::current()); }

static qint64 renter(Year &y, bool (*withLine)(const Rented &)) {
  QList<qint64> all = y.users;
  all.removeIf([&](qint64 user) { return linesOf(y, user, withLine).isEmpty(); });
  const qint64 user = y.oneOf(all);
  y.say(user);
  return user;
}

bool rentsAnything(Year &y, qint64 user) { return !linesOf(y, user, isOut).isEmpty(); }

void planStart(Voucher &v, qint64 period) {
  const QDate today = Clock::today();
  if (!v.header.has("RENTARU_KAISIDAY")) v.header.set("RENTARU_KAISIDAY", today);
  if (!v.header.has("SIHARAI_F"))  // he may pay a line himself
    set(v.header, 0, {{"SIHARAI_F", PaymentWay::Collection}, {"SYUKIN", "20"}});
  set(v.header, 0,
      {{"REN_SYOU_KAISI_DAY", today}, {"RENTARU_KAISI_F", period},
          {"RENTARU_KIKAN", period == Period::Half ? "半月" : "全月"}, {"HIWARI_F", Proration::None},
          {"RENTARU_NISUU", today.daysTo(Month(today).last()) + 1}, {"SYOKAI_TENKENBI", today.addDays(10)},
          {"TEIKI_TENKENBI", today.addMonths(6)}});
}

// Who gives something back this month gets another of its kind.
static Row toLend(Year &y, qint64 user) {
  Row product = y.any("select * from SYOHIN_T where REN_F = :ON order by SYOCODE");
  for (const auto &[id, line] : y.noted.rented.asKeyValueRange())
    if (line.user == user && goesNow(line))
      for (const Row &same : read("select P.* from DEN_SUB S join SYOHIN_T P on P.SYOCODE = S.SYOHIN_CODE"
                                  " where S.NO_ID = :ID",
               {{"ID", id}}))
        product = same;
  return product;
}

// Some prices end in 5 yen, which public funds and the insurance cannot share out. They pay by units, so it
// is never more. Some lines he pays himself, whoever pays for the rest.
int addLent(Year &y, Voucher &v) {
  const Row h = v.header.row();
  const int i = addProduct(v, toLend(y, h.integer("HON_CODE")));
  v.lines.copy(i, h,
      {{"HIYOU_F", "HIYOU_F"}, {"SEIKATUHOGO_F", "SEIKATUHOGO_F"}, {"RENTARU_KAISI_F", "RENTARU_KIKAN_F"}});
  if (y.oneIn(8)) set(v.lines, i, {{"HIYOU_F", CostClass::SelfPay}, {"SEIKATUHOGO_F", Assistance::None}});
  if (y.oneIn(4))
    v.lines.set(i, "M_TANKA", v.lines[i].integer("M_TANKA") + 5);
  else if (y.oneIn(4))
    v.lines.set(i, "M_SURIXYOU", 2);
  if (v.lines[i].integer("HIYOU_F") == CostClass::SelfPay && y.oneIn(2))
    set(v.lines, i, {{"ZEI_F", TaxClass::Added}, {"ZEIRITU", 0.1_dec}});
  MEISAI_KEISAN(v.lines, i, h.integer("HOKEN_RITU"));
  return i;
}

// Units, price and cost of so many days in thirty are typed over those of the month.
static void typeDays(RowSet &lines, int i, qint64 days) {
  const qint64 units = (lines[i].integer("STANI") * days + 29) / 30;
  set(lines, i,
      {{"STANI", units}, {"M_TANKA", units ? units * 10 : lines[i].integer("M_TANKA") * days / 30},
          {"M_GENKA", lines[i].integer("M_GENKA") * days / 30}});
}

Rate rateOf(const Row &line) {
  const qint64 pieces = line.integer("M_SURIXYOU");
  return {pieces * line.integer("M_TANKA"), pieces * line.integer("M_GENKA")};
}

// an OK in its dialog brings a line to the user's terms.
void openLine(Voucher &v, int i) {
  const Terms terms = termsOf(v.header.row());
  if (terms.isSelfPay())
    set(v.lines, i, {{"HIYOU_F", CostClass::SelfPay}, {"SEIKATUHOGO_F", Assistance::None}});
  else if (v.lines[i].integer("HIYOU_F") != CostClass::SelfPay)
    set(v.lines, i, {{"HIYOU_F", terms.HIYOU_F}, {"SEIKATUHOGO_F", lineAssistance(terms.HIYOU_F, terms)}});
}

// One may be announced ahead, and a delivery entered late.
QMap<QDate, Away> staysOf(const Year &y, qint64 user) {
  for (const Rented &line : y.noted.rented)
    if (line.user == user && !line.stays.isEmpty()) return line.stays;
  return {};
}

// In place of no, some always choose the third answer where there is one.
static bool isThird(qint64 user, const Question &q) { return q.answers.size() > 2 && user % 2; }

// The notebook can follow an end only where all lines had the same.
static bool agrees(Year &y, qint64 user, const Question &q) {
  bool agrees = y.oneIn(2) && !q.text.contains("その日までレンタルしますか");  // all goes as planned
  if (q.text.contains("終了しましたか")) {
    std::set<qint64> periods;
    for (const Rented &line : y.noted.rented)
      if (line.user == user && line.ended.isValid())
        periods.insert(line.withEnd.value(Month(line.ended), Period::Full));
    agrees &= periods.size() == 1;
  }
  const int answer = agrees ? 0 : isThird(user, q) ? 2 : 1;
  Year::happened.add("(" + QString(q.answers[answer]).remove(QRegularExpression("[0-9,]")) + ")", 1);
  return agrees;
}

// What only a person knows
void answer(Year &y, Voucher &v) {
  v.tell = [&](const QString &told) { y.hear(told); };
  v.ticks = [&](const QString &, const QStringList &goods) {
    QList<int> came;
    for (int i = 0; i < goods.size(); ++i)
      if (y.oneIn(2)) came << i;
    Year::happened.add("(some goods came as planned)", 1);
    return came;
  };
}

static qint64 periodByStay(const Rented &line, Month m) {
  qint64 period = Period::Full;
  for (const auto &[left, stay] : line.itsStays().asKeyValueRange())
    if (Month(left) == m || Month(stay.back) == m) period = stay.agreed.value(m, period);
  return period;
}

// The least of what was agreed for the line, for its end, and for the last stay for which it was there. What
// was chosen against these is below zero, and stands. Half of the month since its start was for renting on.
static qint64 agreedPeriod(const Rented &line, Month m) {
  const auto least = [](qint64 others, qint64 its) { return its < 0 ? -its : std::max(others, its); };
  const bool isOver = line.withEnd.contains(m) && line.start.day() > 15 && Month(line.start) == m;
  const qint64 own = line.alone.value(m, Period::Full),
               its = isOver && own == Period::Half ? Period::Full : own;
  return line.asChosen(least(least(periodByStay(line, m), its), line.withEnd.value(m, Period::Full)), m);
}

static void choose(const Rented &line, QMap<Month, qint64> &its, qint64 period, Month m) {
  its[m] = period;
  if (agreedPeriod(line, m) != period) its[m] = -period;
}

static void noteEndWithOthers(Year &y, Rented &line) {
  const Rented *last = nullptr;
  for (const Rented &other : y.noted.rented)
    if (other.user == line.user && other.ended.isValid() && !(last && last->ended >= other.ended))
      last = &other;
  const Month m(line.ended = last->ended);
  line.withEnd = last->withEnd;
  if (line.withEnd.value(m) == periodByContract(last->start, line.ended, m))
    line.withEnd[m] = periodByContract(line.start, line.ended, m);
}

using Answers = QList<std::pair<QString, Charged>>;  // by question, as they were asked

static bool cameLater(const Rented &come, const Rented &gone) {
  return come.user == gone.user && come.service == gone.service && come.start > gone.start;
}
static bool replaces(const Rented &come, const Rented &gone) {
  const Month m(gone.ended);
  return cameLater(come, gone) && Month(come.start) <= m && Month(come.start.addDays(14)) >= m &&
         (come.isOut() || come.ended > gone.ended);
}

// The questions name the goods. Alike ones are asked about one after the other, by their lines.
static void noteExchanges(Year &y, qint64 user, Answers answers) {
  std::vector<std::pair<Rented *, QString>> lines;
  if (!answers.isEmpty())
    for (const Row &l :
        read("select NO_ID, HINMEI from DEN_SUB where HON_CODE = :USER order by NO_ID", {{"USER", user}}))
      if (const auto its = y.noted.rented.find(l.integer("NO_ID")); its != y.noted.rented.end())
        lines.emplace_back(&*its, "「" + l.text("HINMEI") + "」");
  std::ranges::stable_sort(
      lines, {}, [](const auto &line) {  // nobody is asked about less, if it costs the same
        return std::abs(line.first->withEnd.value(Month(line.first->ended), Period::Full)) > Period::Full;
      });
  QSet<Rented *> paid;
  for (const auto &[gone, name] : lines) {
    const Month m(gone->ended);
    if (!gone->ended.isValid() || gone->due(m) == Period::NoCharge) continue;
    const Yen price = gone->charged(m).price;
    const QString itself = display(gone->ended) + "に終了する" + name + "（" +
                           display(price + (gone->taxOnTop * price).rounded(), Look::Amount) + "円）";
    const auto its =
        std::ranges::find_if(answers, [&](const auto &one) { return one.first.startsWith(itself); });
    if (its == answers.end()) continue;
    const auto [question, which] = answers.takeAt(its - answers.begin());
    gone->exchanged = which;
    for (const auto &[come, goods] : lines) {
      if (!replaces(*come, *gone) || come->due(m) == Period::NoCharge ||
          !question.section('\n', 1).contains(goods))
        continue;
      if (which != Charged::OnlyFormer) paid << come;
      come->freeIn = paid.contains(come) ? Month() : m;
    }
  }
}

static bool isFreeForFormer(const Year &y, const Rented &come, Month m) {
  return come.freeIn == m && std::ranges::any_of(y.noted.rented, [&](const Rented &gone) {
    return gone.exchanged != Charged::NotAsked && gone.ended >= m.first() && cameLater(come, gone) &&
           gone.due(m) != Period::NoCharge;
  });
}
static bool isFreeForNew(const Year &y, const Rented &gone, Month m) {
  return gone.exchanged == Charged::OnlyNew && gone.ended.isValid() && Month(gone.ended) == m &&
         std::ranges::any_of(y.noted.rented, [&](Rented come) {
           come.stays = {};  // who is away all month pays for neither
           return replaces(come, gone) && agreedPeriod(come, m) != Period::NoCharge &&
                  !isFreeForFormer(y, come, m);
         });
}

static void chargeExchanged(Year &y, qint64 user, Month m) {
  for (Rented &line : y.noted.rented)
    if (line.user == user) line.forOthers.erase(m);
  QList<qint64> free;
  for (const auto &[id, line] : std::as_const(y.noted.rented).asKeyValueRange())
    if (line.user == user && id > 0 && (isFreeForNew(y, line, m) || isFreeForFormer(y, line, m))) free << id;
  for (const qint64 id : free) y.noted.rented[id].forOthers.insert(m);
}

// Its purchase stays, at what it cost, whatever becomes of the delivery.
static bool wasInspected(qint64 line) {
  return !read(
      "select NO_ID from KAIGAKE_URIAGE_MASTER where SUB_NO = :LINE and KENMEI_F = :RENTAL"
      " and K_F = :NEW and KENSYU_DAY is not null",
      {{"LINE", line}})
              .isEmpty();
}

// As the completion's screen does it, with an OK for each line. Some type when it came, or from when it is
// rented.
void deliverRental(Year &y, qint64 DEN_NO) {
  Voucher v;
  for (const auto rule : deliveryRules) rule(v);
  answer(y, v);
  openDelivery(v, DEN_NO);
  const QDate today = Clock::today(), from = Cycle::read().openMonth().first(), to = Month::current().last(),
              planned = v.header.day("REN_SYOU_KAISI_DAY"), start = today.addDays(y.roll(-8, 8));
  v.header.set("KANRIXYOU_DAY", today.addDays(-y.roll(0, 10)));
  if (y.oneIn(4)) v.header.set("NOUHIN_DAY", today.addDays(-y.roll(0, 8)));
  if (y.oneIn(4) || planned < from || planned > to)
    v.header.set("REN_SYOU_KAISI_DAY", qBound(from, start, to));
  choosePeriod(v);
  for (int i = 0; i < v.lines.size(); ++i) {
    v.lines.set(i, "RENTARU_KAISIDAY", qBound(from, v.lines[i].day("RENTARU_KAISIDAY"), to));
    openLine(v, i);
    v.lines.copy(i, v.header.row(), {{"RENTARU_KAISI_F", "RENTARU_KIKAN_F"}});
    MEISAI_KEISAN(v.lines, i, v.header.integer("HOKEN_RITU"));
  }
  for (int i = 0; i < v.lines.size(); ++i) v.lines.set(i, "kakunin", LineOk::Given);
  const QDate typed = typedDay(v.header, "NOUHIN_DAY");
  const qint64 user = v.header.integer("HON_CODE");
  Answers exchanged;
  y.save(
      [&](Transaction &t) {
        exchanged.clear();  // a colleague's save may have made another question of it
        t.answer = [&, answer = t.answer](const Question &q) {
          QList<int> said = answer(q);
          if (!q.text.contains("両方を請求")) return said;
          if (said.isEmpty() && isThird(user, q)) said = {2};
          exchanged << std::pair(q.text, Charged(said.value(0, int(Charged::OnlyNew))));
          return said;
        };
        completeRental(t, v);
      },
      [&](const Question &q) { return agrees(y, user, q); });
  y.say("from", earliestStart(v), v.endsWithOthers ? "until the others ended" : "");
  for (const Row &l : v.lines.all()) {
    const Month month(l.day("RENTARU_KAISIDAY"));
    Rented line{.user = user,
        .rateFrom = {{month, rateOf(l)}},
        .taxOnTop = l.integer("ZEI_F") == TaxClass::Added ? l.decimal("ZEIRITU") : Decimal(),
        .atOwnCost =
            l.integer("HIYOU_F") == CostClass::SelfPay && l.integer("SEIKATUHOGO_F") == Assistance::None,
        .lastByDay = l.integer("HIWARI_F") == Proration::ByDay ? month + 1200 : Month(),
        .delivered = month,
        .supplier = l.integer("SIIRESAKI_CODE"),
        .start = l.day("RENTARU_KAISIDAY"),
        .stays = staysOf(y, user),
        .period = {{month, l.integer("RENTARU_KIKAN_F")}},
        .alone = {{month, l.integer("RENTARU_KIKAN_F")}}};
    line.service = l.text("SERVISE_CODE");
    const Rented first = y.noted.again.value(l.integer("NO_ID"));
    line.freeIn = first.freeIn;
    if (line.stays.isEmpty()) line.stays = first.stays;  // he rents nothing else
    const bool asPlanned = !typed.isValid() || v.came.contains(l.integer("NO_ID"));
    line.came = qMin(asPlanned ? l.day("NOUHIN_DAY") : typed, v.header.day("KANRIXYOU_DAY"));
    if (v.endsWithOthers) noteEndWithOthers(y, line);
    line.chosen[month] = line.period[month] = agreedPeriod(line, month);
    Rented &noted = y.noted.rented[l.integer("NO_ID")] = line;
    if (!wasInspected(l.integer("NO_ID")))
      y.noted.bought.add(user, "COST", noted.firstCost = line.charged(month).cost);
    y.say("line", l["NO_ID"]);
  }
  noteExchanges(y, user, exchanged);
  settle(y, user);
}

void deliverAgain(Year &y, qint64 DEN_NO) {
  for (const Row &l : read("select NO_ID from DEN_SUB where DEN_NO = :NO", {{"NO", DEN_NO}}))
    if (const Rented was = y.noted.rented.take(l.integer("NO_ID")); was.user) {
      y.noted.again[l.integer("NO_ID")] = was;
      if (!wasInspected(l.integer("NO_ID"))) y.noted.bought.add(was.user, "COST", -was.firstCost);
    }
  deliverRental(y, DEN_NO);
}

static Row oneOrdered(Year &y) {
  QList<Row> open = listed<TRENTARU_MIKANRIXYOU_FRM>();
  open.removeIf(std::not_fn(isOrdered));
  return y.oneOf(open);
}

// A demo that was switched can only be completed.
static void openOrdered(Year &y, Voucher &v) {
  answer(y, v);
  v.open(oneOrdered(y).integer("DEN_NO"));
  y.say(v.header["HON_CODE"], "voucher", v.header["DEN_NO"]);
  y.leaveIf(v.header.integer("DK_F") == DemoSwitch::Switched);
  bringUpToDate(v);
}

// Its delivery is put off, brought forward or typed late.
static void moveDelivery(Year &y) {
  Voucher v;
  for (const auto rule : rentalRules + VoucherRules{assistanceOrSelfPay, askWhatHasCome, startWithDelivery,
                                           inspectionsByDelivery})
    rule(v);
  openOrdered(y, v);
  v.header.set("NOUHIN_DAY", y.anotherDay(v.header.integer("DEN_NO"), v.header.day("NOUHIN_DAY")));
  y.say("to", v.header["NOUHIN_DAY"]);
  choosePeriod(v);
  y.save([&](Transaction &t) { writeAndTellSuppliers(t, v, rentalWriting); });
}

enum class Start { Usual, Estimate, DeliveredLater, ByDay, OwnCost, OtherShare };

static void start(Year &y, qint64 user, Start how) {
  const qint64 period = how != Start::ByDay && y.oneIn(3) ? Period::Half : Period::Full;
  Voucher v;
  for (const auto rule : rentalRules + VoucherRules{assistanceOrSelfPay, startWithDelivery,
                                           inspectionsByDelivery, deliveryNeedsAddress})
    rule(v);
  v.start(Business::Rental, "レンタル");
  startVoucher(v, user);
  planStart(v, period);
  if (how == Start::OwnCost) v.header.set("HIYOU_F", CostClass::SelfPay);
  if (how == Start::ByDay) v.header.set("HIWARI_F", Proration::ByDay);
  if (how == Start::OtherShare) {
    y.leaveIf(v.terms.HIYOU_F != CostClass::Insured || v.terms.SEIKATUHOGO_F != Assistance::None);
    v.header.set("HOKEN_RITU", y.oneOf<qint64>({70, 80, 90}));
    y.say("share", v.header["HOKEN_RITU"]);
  }
  for (int n = y.roll(1, 2); n; --n) {
    const int i = addLent(y, v);
    if (how == Start::ByDay) typeDays(v.lines, i, v.header.integer("RENTARU_NISUU"));
    MEISAI_KEISAN(v.lines, i, v.header.integer("HOKEN_RITU"));
  }
  y.say(user, "period", period);
  if (how == Start::Estimate) return keep(y, v, rentalWriting, printChecks);
  order(y, v, rentalWriting, orderChecks);
  if (how != Start::DeliveredLater) deliverRental(y, v.header.integer("DEN_NO"));
}

// As it was typed weeks ago
static void orderEstimate(Year &y) {
  handLastMonths();
  QList<Row> vouchers = listed<Trentaruitiranfrm>();
  vouchers.removeIf(isOrdered);
  Voucher v;
  for (const auto rule : rentalRules + VoucherRules{startWithDelivery, inspectionsByDelivery}) rule(v);
  v.open(y.oneOf(vouchers).integer("DEN_NO"));
  y.say(v.header["HON_CODE"], "voucher", v.header["DEN_NO"]);
  bringUpToDate(v);
  order(y, v, rentalWriting, orderChecks);
  if (y.oneIn(2)) deliverRental(y, v.header.integer("DEN_NO"));
}

// Its month may be over by now, and the user's share another.
static void deliverLate(Year &y) {
  const Row h = oneOrdered(y);
  const qint64 number = h.integer("DEN_NO");
  y.say(h["HON_CODE"], "voucher", number);
  if (!Goods::ofVoucher(number).areDecided() && y.oneIn(2)) decideOrder(y, number);  // else it is refused
  deliverRental(y, number);
}

// The order entry is left by its window button: the line waits there until somebody comes back to it.
static void addToOrder(Year &y) {
  Voucher v;
  openOrdered(y, v);
  addLent(y, v);
  choosePeriod(v);
  y.save([&](Transaction &t) { writeAndTellSuppliers(t, v, rentalWriting); });
}

// What is at the user's home already, for a trial, is fetched after all.
void callOff(Year &y, qint64 DEN_NO) {
  Voucher v;
  v.open(DEN_NO);
  const bool out = Goods::ofVoucher(DEN_NO).areOut();
  y.save([&](Transaction &t) { deleteRental(t, v); });
  y.say("called off");
  if (Goods::ofVoucher(DEN_NO).areOut() != out) throw std::runtime_error("lent goods are forgotten");
}

static void callOffOrdered(Year &y) {
  const Row h = oneOrdered(y);
  y.say(h["HON_CODE"], "voucher", h["DEN_NO"]);
  callOff(y, h.integer("DEN_NO"));
}

void startRental(Year &y, qint64 user) { start(y, user, Start::Usual); }

// An exchange misses no day: where something else begins on the day after, the day of the end counts.
static qint64 served(const Year &y, qint64 user, Month month) {
  qint64 days = 0;
  for (QDate day = month.first(); day <= month.last(); day = day.addDays(1))
    days += std::ranges::any_of(y.noted.rented, [&](Rented l) {
      if (l.user != user) return false;
      const bool exchanged = l.ended == day && std::ranges::any_of(y.noted.rented, [&](const Rented &next) {
        return next.user == user && next.start == day.addDays(1);
      });
      if (exchanged) l.ended = day.addDays(1);
      return l.isHome(day);
    });
  return days;
}

static bool isFree(const Year &y, qint64 user, Month month) {
  return std::ranges::none_of(y.noted.rented, [&](const Rented &l) {
    return l.user == user && l.start.isValid() && l.due(month) != Period::NoCharge;
  });
}

// None is what the dialog shows where nothing more is charged: nobody has typed it. Nor is the one day that a
// charged month has at least.
static void typeDays(Year &y, qint64 user, qint64 days) {
  const Month m = Month::current();
  const qint64 counted = served(y, user, m);
  const bool isLeast = days == 1 && !counted && !isFree(y, user, m);
  y.noted.typedDays[user][m] = days && !isLeast ? days - counted : 0;
}

void checkServed(const Year &y, Month month) {
  for (const Row &r :
      read("select HON_CODE, SERVICE_DAY from SERVICE_MASTER where NEN = :NEN and TUKI = :TUKI"
           " and AKA_KURO_F <> :TEMPORARY order by 1",
          {{"NEN", month.year}, {"TUKI", month.month}})) {
    const qint64 user = r.integer("HON_CODE"), typed = y.noted.typedDays[user][month];
    const qint64 least = !isFree(y, user, month);
    const qint64 days =
        typed || least ? std::clamp<qint64>(served(y, user, month) + typed, least, month.days()) : 0;
    if (days != r.integer("SERVICE_DAY"))
      throw std::runtime_error(QString("%1 was served on %2 days of %3, not on %4")
                                   .arg(user)
                                   .arg(days)
                                   .arg(month.text())
                                   .arg(r.integer("SERVICE_DAY"))
                                   .toStdString());
  }
}

// Until it is inspected, a delivery costs what the line does in its month.
static void noteFirstCosts(Year &y, qint64 user) {
  for (const Row &p : read("select SUB_NO from KAIGAKE_URIAGE_MASTER where HON_CODE = :USER"
                           " and KENMEI_F = :RENTAL and K_F = :NEW and KENSYU_DAY is null",
           {{"USER", user}, {"NEW", PurchaseCause::New}})) {
    Rented &line = y.noted.rented[p.integer("SUB_NO")];
    const Yen before = std::exchange(line.firstCost, line.charged(line.delivered).cost);
    y.noted.bought.add(user, "COST", line.firstCost - before);
  }
}

void settle(Year &y, qint64 user) {
  for (Month m = Cycle::read().lastConfirmed() + 1; m <= Month::current(); m = m + 1)
    chargeExchanged(y, user, m);
  for (Rented &line : y.noted.rented)
    if (line.user == user && line.start.isValid())
      for (Month m = Cycle::read().lastConfirmed() + 1; m <= Month::current(); m = m + 1)
        line.period[m] = line.due(m);
  noteFirstCosts(y, user);
}

// When he had given back the last, as far as that month knows
static QDate endOfAll(const Year &y, qint64 user, Month m) {
  QDate last;
  for (const auto &[id, line] : y.noted.rented.asKeyValueRange()) {
    if (id < 0 || line.user != user || Month(line.start) > m) continue;
    if (line.isOut() || Month(line.ended) > m) return {};
    last = qMax(last, line.ended);
  }
  return last;
}

void noteDecision(Year &y, qint64 user, const Decision &d, bool agreed) {
  const QDate ended = endOfAll(y, user, d.of);
  const QMap<qint64, Rented> before = y.noted.rented;
  const QMap<QDate, Away> known = staysOf(y, user);
  if (d.what == Decision::Resume && !known.isEmpty() && !known.last().back.isValid()) {
    qint64 &typed = y.noted.typedDays[user][d.of];  // more than he had until then are counted from now on
    typed = qMin<qint64>(typed, 0);
  }
  for (auto [id, line] : y.noted.rented.asKeyValueRange()) {
    if (line.user != user) continue;
    if (d.what == Decision::Suspend) line.leave(d.day, d.reason, d.of, agreed);
    if (d.what == Decision::Resume) line.comeBack(d.day, d.leftAgain ? d.of.last() : QDate());
    if (d.what != Decision::End) line.agree(d.day, d.of, d.periodOfStay());
    if (id < 0) continue;  // a temporary voucher's only knows that he was away, before he rents anything
    for (Month m = d.of + 1; m <= Month::current(); m = m + 1)
      if (const qint64 now = agreedPeriod(line, m); now != agreedPeriod(before[id], m)) line.chosen[m] = now;
    if (line.ended.isValid() && line.ended < d.of.first()) continue;
    const bool hasLeft = line.ended.isValid() && line.ended < d.day && line.ended != ended,
               cameSince = Month(d.day) < Month::current() && line.cameOn() > d.day;
    if (d.what == Decision::End && !hasLeft && !cameSince) {
      line.end(d.day);
      const qint64 byStay = line.isAwayAll(d.of) ? qint64(Period::NoCharge) : periodByStay(line, d.of);
      const qint64 its = followContract(
          d.period, periodByContract({}, d.day, d.of), periodByContract(line.start, d.day, d.of));
      if (!line.withEnd.contains(d.of)) line.withEnd[d.of] = periodByContract(line.start, d.day, d.of);
      if (!agreed || std::max(agreedPeriod(line, d.of), byStay) >= d.period) line.withEnd[d.of] = its;
      if (its == byStay && its > Period::Full) line.withEnd.remove(d.of);
    }
    line.chosen[d.of] = agreedPeriod(line, d.of);
  }
  settle(y, user);
}

// Unless that end had moved another, the line goes on as it was agreed without it. It goes by today's terms.
void noteNoEnd(Year &y, Rented &line, Month of) {
  line.ended = std::exchange(line.endedBefore, {});
  const Month open = qMax(of, Cycle::read().lastConfirmed() + 1);
  line.withEnd.remove(of);
  if (!line.ended.isValid()) line.exchanged = Charged::NotAsked;
  if (line.isByDay(of) && Month(line.start) < of) line.lastByDay = of - 1;  // its days went with its end
  if (!line.ended.isValid()) line.chosen[open] = agreedPeriod(line, open);
  const QMap<Month, bool> &all = y.noted.paysAll[line.user];
  if (all.isEmpty()) return;
  const bool before = *std::prev(all.upperBound(of)), now = *std::prev(all.upperBound(open));
  if (before != now) line.himself[open] = now;
}

// Each line is opened and closed, as its OK asks for.
static void store(Year &y, RunningRentals &r) {
  for (int i = 0; i < r.lines.size(); ++i) {
    r.lines.set(i, "kakunin", LineOk::Given);
    if (!MEISAI_KEISAN(r.lines, i, r.card.integer("HOKEN_RITU"))) waiveCharge(r.lines, i);
  }
  r.difference.set("RIYUU", "その他");
  r.check();
  const QList<Edited> typed = r.card.edited();  // a colleague may have changed his payer meanwhile
  y.save([&](Transaction &t) { r.write(t); });
  for (const Edited &card : typed)
    if (card["SNAME"] != card.was["SNAME"]) y.noted.billed[card.integer("HON_CODE")] = card.text("SNAME");
}

bool answer(Year &y, std::optional<bool> &agreed) {
  if (agreed == false) return false;  // he was home in between: that holds for the next question, too
  agreed = y.oneIn(2);
  y.say(*agreed ? "he was never home" : "he was home");
  Year::happened.add(*agreed ? "(a stay has lasted on)" : "(a stay was another)", 1);
  return *agreed;
}

QString reasonFor(Decision::What what) { return QStringList{"入院", "", "転居"}[what]; }

// By the answer to that question, a month later or earlier than its dialog could tell
static const Decision &settled(const RentedMonth &m) {
  struct Decided : RentedMonth {
    static const QList<Decision> &of(const RentedMonth &m) { return m.*&Decided::decisions; }
  };
  return Decided::of(m).last();
}
bool wasNeverHome(const RentedMonth &m) { return settled(m).neverHome; }
bool hasLeftAgain(const RentedMonth &m) { return settled(m).leftAgain; }

// What is known of a stay was wrong: its first day, its reason or its return, or that he came back at all.
Decision correctionOfStay(Year &y, qint64 user, Month m) {
  QMap<QDate, Away> its = staysOf(y, user);
  its.removeIf([=](auto s) { return s.key() > m.last() || (s->back.isValid() && s->back < m.first()); });
  const QDate left = y.oneOf(its.keys());
  const auto within = [m](QDate day) { return qBound(m.first(), day, m.last()); };
  Decision d{.what = Decision::Suspend, .day = left, .reason = its[left].reason, .of = m};
  switch (y.roll(1, 4)) {
    case 1: d.day = within(left.addDays(y.roll(-4, 4))); break;
    case 2: d.reason = d.reason == "入院" ? "短期入所" : "入院"; break;
    case 3: d = {.what = Decision::Resume, .day = within(left.addDays(y.roll(0, 9))), .of = m};
  }
  y.say("from", left, d.what == Decision::Resume ? "back on" : d.reason, d.day);
  return d;
}

QList<Step> entered(const Decision &d) {
  const auto day = [](QDate of) { return of.toString("yyyyMMdd"); };
  static const QStringList word{"休止", "再開", "終了"}, caption{"休止開始日", "再開日", "レンタル終了日"},
      periods{"", "全月分", "半月分", "請求無し"};
  const bool ends = d.what == Decision::End;
  QList<Step> steps{type(caption[d.what], day(d.day))};
  if (ends) steps << type("引き上げ日", day(d.pickupDay)) << type("引上時間", "AM");
  if (d.what != Decision::Resume) steps << openPicker(word[d.what] + "理由") << choose(d.reason);
  steps << press(word[d.what] + "確認") << press(periods[d.period]);
  if (d.period != Period::NoCharge)
    steps << typeIfEmpty(d.what == Decision::Suspend ? "月日数" : "当月日数", qMax<qint64>(1, d.days));
  return steps;
}

static void decide(Year &y, qint64 user, Decision d) {
  RunningRentals r(user);
  std::optional<bool> agreed;
  r.asks = [&](auto &&...) { return answer(y, agreed); };
  d.of = r.month();
  const Value counted = r.daysAfter(d);
  if (d.what == Decision::Resume && d.period == Period::NoCharge) d.period = Period::Full;  // isn't offered
  d.pickupDay = qMax(d.day, Clock::today()).addDays(3);
  d.days = y.roll(1, d.day.day());
  QList<Step> steps = entered(d);
  if (d.what == Decision::End) steps << pickIn("引上依頼区分", "当社が引上") << press("利用者");
  visit([&] { ::decide(nullptr, r, d.what); }, steps << press("閉じる"));
  d = decisionTaken(d.what, dmdata.line);
  d.of = r.month();
  d.neverHome = wasNeverHome(r);
  store(y, r);
  noteDecision(y, user, d, agreed.value_or(false));
  if (counted != Value(d.days)) typeDays(y, user, d.days);
}

// Some tell it days later, some days ahead.
static void decide(Year &y, Decision::What what, qint64 user) {
  const Month m = Month::current();
  const QDate today = Clock::today(),
              day = qBound(m.first(), today.addDays(y.oneIn(3) ? y.roll(1, 12) : -y.roll(0, 10)), m.last());
  const Decision d{
      .what = what, .day = day, .period = y.roll(Period::Full, Period::NoCharge), .reason = reasonFor(what)};
  y.say("of", d.day, "period", d.period);
  decide(y, user, d);
}

void suspend(Year &y, qint64 user) {
  y.need(rentsAnything(y, user));
  decide(y, Decision::Suspend, user);
}

static void correctStay(Year &y) {
  const qint64 user = renter(y, isOut);
  decide(y, user, correctionOfStay(y, user, Month::current()));
}

// Some go more than once in a month.
static void stayInHospital(Year &y) {
  const qint64 user = renter(y, isOut);
  const QDate known = Month::current().first(), today = Clock::today();
  y.need(known.addDays(2) < today);
  for (QDate back = known; back.addDays(2) < today && !(back > known && y.oneIn(3));) {
    const QDate gone = back.addDays(y.roll(1, 2));
    back = qMin(gone.addDays(y.roll(0, 6)), today);
    y.say("from", gone, "to", back);
    decide(y, user, {.what = Decision::Suspend, .day = gone, .reason = reasonFor(Decision::Suspend)});
    decide(y, user, {.what = Decision::Resume, .day = back});
  }
}

// One line is opened in its dialog. What is entered there is noted on the line once it is saved.
static void changeLine(Year &y, bool (*which)(const Rented &),
    const std::function<QList<Step>(const Row &, Rented &)> &entered) {
  const qint64 user = renter(y, which), id = y.oneOf(linesOf(y, user, which));
  Rented line = y.noted.rented[id];
  y.say("line", id);
  RunningRentals r(user);
  const int i = r.lines.find("NO_ID", id);
  handLine(r, i);
  const QList<Step> steps = entered(r.lines[i], line);
  visit([] { show<Trentanhenkoufrm>(nullptr); }, steps + QList<Step>{press("閉じる")});
  r.takeLine(i, dmdata.line);
  store(y, r);
  line.rateFrom[Month::current()] = rateOf(r.lines[i]);
  const Rented &now = y.noted.rented[id];  // a colleague may have corrected an older month
  line.period = now.period;
  line.firstCost = now.firstCost;
  for (const auto &[m, himself] : now.himself.asKeyValueRange())
    if (m < Month::current() || !line.himself.contains(m)) line.himself[m] = himself;
  y.noted.rented[id] = line;
  settle(y, user);
}

static Step pressPeriod(qint64 period) { return press(QStringList{"", "全月", "半月", "請求無"}[period]); }

QList<Step> typeFigures(qint64 units, Yen price, Yen cost) {
  return {type("単位", QString::number(units)), type("単価", QString::number(price)),
      type("原価", QString::number(cost))};
}

static void endOneLine(Year &y) {
  changeLine(y, isOut, [&](const Row &, Rented &line) -> QList<Step> {
    const Month m = Month::current();
    const QDate day = qBound(m.first(), Clock::today().addDays(y.roll(-8, 8)), m.last());
    const qint64 period = y.roll(Period::Full, Period::NoCharge);
    y.say("on", day, "period", period);
    line.ended = day;
    line.chosen[m] = line.asChosen(period, m);
    choose(line, line.withEnd, line.chosen[m], m);
    return {type("レンタル終了日", day.toString("yyyyMMdd")),
        type("引上日", Clock::today().toString("yyyyMMdd")), type("引上時間", "AM"),
        pickIn("引上依頼区分", "当社が引上"), press("利用者"), press("終了確認"), pressPeriod(period)};
  });
}

void takeEndBack(RowSet &lines, int i) {
  set(lines, i,
      {{"END", {}}, {"END_F", LineEnd::Running}, {"RENTARU_SYURIXYOU_DAY", {}}, {"HIKIAGE_DAY", {}}});
}

// It came a few days earlier or later than was typed.
static void correctStart(Year &y) {
  changeLine(y, beganNow, [&](const Row &, Rented &line) -> QList<Step> {
    const Month m = Month::current();
    const bool isAgreed = line.chosen.value(m, Period::Full) == agreedPeriod(line, m);
    const QDate before =
        std::exchange(line.start, qBound(m.first(), line.start.addDays(y.roll(-5, 5)), m.last()));
    if (qint64 &own = line.alone[m]; std::abs(own) == firstPeriod(before) && own != firstPeriod(line.start))
      own = firstPeriod(line.start);
    if (isAgreed) line.chosen[m] = agreedPeriod(line, m);  // it may have come before he left, after all
    y.say("since", line.start);
    return {type("レンタル開始日", line.start.toString("yyyyMMdd"))};
  });
}

static void letRunAgain(Year &y) {
  const auto justEnded = [](const Rented &l) { return l.ended >= Month::current().first(); };
  changeLine(y, justEnded, [&](const Row &, Rented &line) -> QList<Step> {
    noteNoEnd(y, line, Month::current());
    return {press("終了取消")};
  });
}

// 当月のみ半月, and back again
static void changePeriod(Year &y) {
  changeLine(y, isOut, [&](const Row &, Rented &line) -> QList<Step> {
    const Month m = Month::current();
    const qint64 period = line.chosen.value(m, Period::Full) == Period::Full ? Period::Half : Period::Full;
    y.say("period", period);
    line.chosen[m] = period;
    choose(line, line.alone, period, m);
    if (!line.forOthers.contains(m)) return {pressPeriod(period)};
    line.freeIn = {};  // it is charged, too
    if (line.exchanged != Charged::NotAsked) line.exchanged = Charged::Both;
    return {pressPeriod(period)};
  });
}

static void changePrice(Year &y) {
  changeLine(y, runs, [](const Row &l, Rented &) {
    const qint64 units = (l.integer("STANI") * 33 + 29) / 30;
    return typeFigures(
        units, units ? units * 10 : l.integer("M_TANKA") * 33 / 30, l.integer("M_GENKA") * 33 / 30);
  });
}

static void goByTheMonth(Year &y) {
  changeLine(y, runsByDay, [&y](const Row &l, Rented &line) {
    const Row product = read("select * from SYOHIN_T where SYOCODE = :CODE", {{"CODE", l["SYOHIN_CODE"]}})[0];
    const Month m = Month::current();
    const bool isAgreed = line.chosen.value(m, Period::Full) == agreedPeriod(line, m);
    line.lastByDay = m - 1;
    if (isAgreed) line.chosen[m] = agreedPeriod(line, m);
    return QList<Step>{press("通常")} +
           typeFigures(product.integer("STANI"), product.integer("M_TANKA"), product.integer("M_GENKA"));
  });
}

static void changeShare(Year &y) {
  RunningRentals r(renter(y, isOut));
  const qint64 funds = r.card.integer("SEIKATUHOGO_F");
  y.leaveIf(r.card.integer("HIYOU_F") != CostClass::Insured || funds == Assistance::Alone);
  if (funds == Assistance::BesideInsurance) {
    set(r.card, 0,
        {{"SEIKATUHOGO_F", Assistance::None}, {"SIHARA_F", PaymentWay::Collection}, {"SYUKIN", "20"}});
    r.card.copy(r.card.row(), {{"NAME", "SNAME"}, {"YUBIN", "SYUBIN"}, {"ADDRESS", "SADDRESS"}});
  } else if (y.oneIn(4))
    set(r.card, 0,
        {{"SEIKATUHOGO_F", Assistance::BesideInsurance}, {"JIXYUKIXYUUSYA_NO", "1234567"},
            {"FUTANSYA_NO", "12345678"}});
  else
    r.card.set("HOKEN_RITU", y.oneOf<qint64>({70, 80, 90}));
  y.say("share", r.card["HOKEN_RITU"], "funds", r.card["SEIKATUHOGO_F"]);
  store(y, r);
}

// An earlier month is found to have been claimed by another share, while last month waits for its
// confirmation.
static void correctCard(Year &y) {
  const Cycle c = Cycle::read();
  y.need(c.openMonth() < Month::current());
  const qint64 user = renter(y, isOut);
  const Terms terms = termsOf(userCard(user));
  y.leaveIf(terms.HIYOU_F != CostClass::Insured || terms.SEIKATUHOGO_F != Assistance::None);
  const qint64 share = y.oneOf<qint64>({70, 80, 90});
  y.say("share", share);
  y.save([=](Transaction &t) { correctAtOnce(t, user, {{"HOKEN_RITU", share}}, c.lastConfirmed()); });
}

// On another day, and by the bank or to somebody who comes
static void changePayment(Year &y) {
  RunningRentals r(renter(y, isOut));
  const bool debited = y.oneIn(2);
  set(r.card, 0,
      {{"SYUKIN", y.oneOf<QString>({"5", "12", "27", "月末"})},
          {"SIHARA_F", debited ? PaymentWay::Debit : PaymentWay::Collection}});
  if (debited)
    set(r.card, 0,
        {{"BANK_CODE", "0143"}, {"GINKOU_MEI", "八十二銀行"}, {"BANK_SITENCODE", "001"},
            {"GINKOU_SYUTENMEI", "本店営業部"}, {"GINKOU_YOKINSYURUI", "普通"}, {"GINKOU_KOUZANO", "1234567"},
            {"KOZA_NAME", "シケン"}});
  y.say(debited ? "is debited" : "is visited", r.card["SYUKIN"]);
  store(y, r);
}

// who pays changes, for all that he rents.
static void changePayer(Year &y) {
  const qint64 user = renter(y, isOut);
  RunningRentals r(user);
  const qint64 was = r.card.integer("HIYOU_F"),
               payer = was == CostClass::Insured
                           ? y.oneOf<qint64>({CostClass::SelfPay, CostClass::AppliedFor})
                           : qint64(CostClass::Insured);
  r.card.set("HIYOU_F", payer);
  r.card.set(
      "NIN_SINSEI_F", payer == CostClass::AppliedFor ? Certification::Pending : Certification::Certified);
  set(r.card, 0, {{"SIHARA_F", PaymentWay::Collection}, {"SYUKIN", "20"}});
  r.card.copy(r.card.row(), {{"NAME", "SNAME"}, {"YUBIN", "SYUBIN"}, {"ADDRESS", "SADDRESS"}});
  for (int i = 0; i < r.lines.size(); ++i)
    if (!r.lines[i].integer("HIYOU_F"))  // its dialog asks
      set(r.lines, i, {{"HIYOU_F", CostClass::Insured}, {"SEIKATUHOGO_F", Assistance::None}});
  y.say(QStringList{"", "the insurance pays", "a certification is applied for", "he pays himself"}[payer]);
  store(y, r);
  QMap<Month, bool> &all = y.noted.paysAll[user];
  if (all.isEmpty()) all[Month()] = was == CostClass::SelfPay;
  all[Month::current()] = payer == CostClass::SelfPay;
  for (const Row &l : r.lines.all())
    y.noted.rented[l.integer("NO_ID")].himself[Month::current()] =
        l.integer("HIYOU_F") == CostClass::SelfPay && l.integer("SEIKATUHOGO_F") <= Assistance::None;
}

const QList<Event> rentalEvents{
    {"who pays changes", 6, changePayer},
    {"a rental starts", 7, [](Year &y) { startRental(y, y.oneOf(y.users)); },
        "Trentarusinkiuketukefrm Thaxtutixyufrm2 TRENTARU_KANRIXYOU_FRM"},
    {"goods are exchanged", 12, [](Year &y) { startRental(y, renter(y, goesNow)); }},
    {"a rental is estimated", 5, [](Year &y) { start(y, y.oneOf(y.users), Start::Estimate); }},
    {"an estimated rental is ordered", 10, orderEstimate, "Trenhenf"},
    {"a rental is ordered", 5, [](Year &y) { start(y, y.oneOf(y.users), Start::DeliveredLater); }},
    {"a line is added to an order", 5, addToOrder, "Trenhenfrm2"},
    {"an ordered rental is delivered", 12, deliverLate},
    {"an ordered rental's day is typed", 12, moveDelivery},
    {"an ordered rental is called off", 4, callOffOrdered, "Trendenwasakujixyofrm"},
    {"a rental by the day starts", 5, [](Year &y) { start(y, y.oneOf(y.users), Start::ByDay); }},
    {"a self-pay voucher beside insured lines", 6,
        [](Year &y) { start(y, renter(y, isInsured), Start::OwnCost); }},
    {"a voucher with other terms", 12, [](Year &y) { start(y, renter(y, isInsured), Start::OtherShare); }},
    {"a suspension", 8, [](Year &y) { decide(y, Decision::Suspend, renter(y, isOut)); },
        "Trentarugensyohinfrm"},
    {"a resumption", 10, [](Year &y) { decide(y, Decision::Resume, renter(y, isSuspended)); }},
    {"a stay in hospital", 6, stayInHospital},
    {"a stay is corrected", 8, correctStay},
    {"all rentals end", 6, [](Year &y) { decide(y, Decision::End, renter(y, isOut)); }},
    {"a user dies", 4,
        [](Year &y) {
          const qint64 user = renter(y, isOut);
          decide(y, Decision::End, user);
          billElsewhere(y, user, true);
        }},
    {"one line ends", 8, endOneLine},
    {"a line's end is taken back", 6, letRunAgain},
    {"a line's start is corrected", 8, correctStart},
    {"a line's price changes", 5, changePrice},
    {"a line's period changes", 12, changePeriod},
    {"a line by the day goes by the month", 5, goByTheMonth},
    {"a share changes", 8, changeShare},
    {"the card is corrected before the confirmation", 30, correctCard},
    {"how a user pays changes", 12, changePayment},
};

}  // namespace year
