#include "running_rentals.h"

#include "app/days.h"
#include "app/prices.h"
#include "app/working_dates.h"
#include "claims/codes.h"
#include "claims/reclaims/doors.h"
#include "customers/certificate.h"
#include "customers/handover.h"
#include "customers/month_end.h"
#include "customers/service.h"
#include "customers/user.h"
#include "customers/user_fields.h"
#include "purchasing/order.h"
#include "rental/delivery/doors.h"
#include "vouchers/charge.h"
#include "vouchers/line.h"
#include "vouchers/line_rules.h"
#include "vouchers/purchase.h"
#include "vouchers/terms.h"
#include "vouchers/trips.h"

// An earlier end that last month's record doesn't tell was typed since, and may be a slip.
static const QString running = R"(R.HON_CODE = :USER and R.HAJIME <= :LAST and (R.OWARI >= :FIRST or exists (
  select 1 from TEIKYOU_YUKOU where HON_CODE = :USER and SUBNO_ID = R.NO_ID and NEN + 0 = :NEN
    and TUKI + 0 = :TUKI and END_F is distinct from :ENDED)))";

Parameters RunningRentals::given() const {
  const Month before = month() - 1;
  return {{"USER", card["HON_CODE"]}, {"FIRST", month().first()}, {"LAST", openedIn.last()},
      {"NEN", before.year}, {"TUKI", before.month}, {"ENDED", LineEnd::Ended}};
}

RunningRentals::RunningRentals(qint64 HON_CODE, Month since)
    : RentedMonth("DEN_SUB", nullptr, since), opened(userCard(HON_CODE)) {
  nameCodes(card);
  card.take({{opened}, opened.columns});
  terms = termsOf(opened);
  vouchers.load(QString(R"(
      select DEN_NO, REVISION, REN_SYOU_KAISI_DAY from DEN_MAIN
      where HON_CODE = :USER and DEN_NO in (select DEN_NO from RENTARU_TYU R where %1)
      order by DEN_NO)")
                    .arg(running),
      given());
  for (const char *word : {"KEIZOKUKUBUN", "DAY2", "HIYOU", "SEIKATUHOGO"}) lines.keep(word, Kind::Text);
  for (const QString column : {"RENTARU_KIKAN_F", "TANI2", "M_KINGAKU", "UTI_ZEI", "SOTO_ZEI", "M_ZEIGAKU",
           "M_SEIKYU", "KOKUHO_SEIKYU", "KOUHI_SEIKYU", "RIYOUSA_SEIKYU", "M_SIIREGAKU", "M_RIEKI"})
    lines.compute(charged + column, Kind::Integer, [this, column](const Row &l) -> Value {
      if (isCounted(l)) return l[column];
      return column == "RENTARU_KIKAN_F" ? qint64(Period::NoCharge) : 0;
    });
  lines.load(QString(R"(
      select S.* from RENTARU_TYU R left join DEN_SUB S on S.NO_ID = R.NO_ID
      where %1 order by R.SERVISE_CODE, R.SYOHIN_CODE, R.NO_ID)")
                 .arg(running),
      given());
  describe(0, lines.size());
  for (int i = 0; i < lines.size(); ++i) lines.catchUp(lines[i], i);  // those words change nothing
  {
    Transaction t;
    stays = staysOf(t, HON_CODE);
    loadDays(t, days, HON_CODE, month());
  }
  lines.recompute();
  if (days.isNew(0)) days.set("NIXTUSUU", daysServed(lines.all(), stays, month()));
  salesBefore = total("M_KINGAKU");
  profitBefore = total("M_RIEKI");
  difference.start();
  bindRules();
  bindChecks();
  card.set("BIRTHDAY", card["BIRTHDAY"]);  // a year older by now, perhaps
}

void RunningRentals::bindRules() {
  card.rule("BIRTHDAY",
      [this] { card.set("AGE", card.has("BIRTHDAY") ? Value(age(card.day("BIRTHDAY"))) : Value()); });
  followCareLevel(
      card, [this](const QString &what) { tell(what); },
      [this](const QString &question) { return asks(question, "変更する", "変更しない"); });
  const auto linesFollow = [this](const QString &column) {
    if (followTerms())
      askForOk((column == "HIYOU_F" ? "費用負担" : "生活保護利用状況") +
               QString("が、変更されました。レンタル商品の費用負担を再度チェックしてください。"));
  };
  bindTerms(card, {.then = linesFollow});
  card.rule("YOBOU_F", [this] { followService(lines, card.integer("YOBOU_F")); });
}

static bool isCertified(const Row &card) { return card.integer("NIN_SINSEI_F") == Certification::Certified; }
static bool paysHimself(const Row &card) { return card.integer("SEIKATUHOGO_F") == Assistance::None; }

void RunningRentals::bindChecks() {
  const auto need = [this](const QString &column, const Keep &when, const QString &message) {
    card.check(column, [=](const Row &c, const Value &v) {
      if (when(c) && isEmpty(v)) throw Refused(message, column);
    });
  };
  const Keep insured = [](const Row &c) { return insuranceOf(c) == Insurance::Certified; };
  const Keep funded = [](const Row &c) { return isFunded(c) && isCertified(c); };
  need("HOKENNO", insured, "介護保険を利用する場合は、保険者番号を入力してください。");
  need("HIHOKENNNO", insured, "介護保険を利用する場合は、被保険者番号を入力してください。");
  need("SYUKIN", paysHimself, "集金引き落とし日を入力してください。");
  need("HOKEN_RITU", insured, "介護保険を利用する場合は、必ず保険負担率を入力してください");
  need("KOUHI_RITU1", funded, "生活保護を利用する場合、生活保護負担率を入力してください。");
  need("JIXYUKIXYUUSYA_NO", funded, "生活保護を利用する場合、受領者番号が必要です");
  card.check("HIYOU_F", refuseSelfPayWithFunds);
  limitNumbers(card);
  limitPrices(lines);
  limitTaxRate(lines);
  limitDay(card, birthday());
  limitDay(card, plannedDay("TENKEN_YOTEIDAY"));
}

// An end can be taken back until its month is claimed. Afterwards the goods stay, and are rented anew.
QString RunningRentals::howToRentOn() const {
  const QDate end = endOfAll(card);
  if (!end.isValid()) return {};
  return "\nレンタルは、" + display(end) + "に終了しています。" +
         (hasOpenRecord(card["HON_CODE"], Month(end))
                 ? "終了を取り消す場合は、「前月提供内容変更」で、商品の行を開いてください。"
                 : "続けて借りる場合は、「引上完了処理」で「引上取消」を押し、"
                   "新しいレンタル伝票を作成してください。");
}

QString RunningRentals::endedLastMonth() const {
  const Month last = month() - 1;
  const bool mayRunOn =
      hasOpenRecord(card["HON_CODE"], last) &&
      connection->integer(
          "select count(*) from RENTARU_TYU where HON_CODE = :USER and OWARI between :FIRST and :LAST",
          {{"USER", card["HON_CODE"]}, {"FIRST", last.first()}, {"LAST", last.last()}});
  return mayRunOn ? "前月に終了した商品は、「前月提供内容変更」で終了を取り消せます。" : "";
}

void RunningRentals::requireLines() const {
  if (lines.size()) return;
  const QString open = undelivered(Decision::End);
  throw Refused(
      "当月レンタル中の商品が、ありません。" + howToRentOn() + (open.isEmpty() ? open : "\n" + open));
}

void RunningRentals::decide(Decision d) {
  requireLines();
  // The confirmation takes no line that was suspended all month, whatever period it ends with.
  const bool unclaimed =
      d.what == Decision::End && d.period != Period::NoCharge &&
      std::ranges::all_of(lines.all(), [this](const Row &l) { return isAwayAll(l, stays, month()); });
  if (unclaimed)
    tell("前月以前から休止中のため、当月分は請求されません。請求する場合は、先に全再開をしてください。");
  take(d, stays);
  mark(d);
  lines.recompute();
  QStringList notes = notesOn(d, stays);
  if (awaitingOk() < 0) notes << "商品の個別内容確認を、行ってください";  // he knows after the first decision
  askForOk(notes.join("\n\n"));
}

Row RunningRentals::asVoucherLine(const Row &line) const {
  Row l = line;
  l.set("SYAIN", card["SYAIN"]);
  l.set("KOBETU_KIKAN_F", {});  // what its dialog sets there was chosen
  l.set("HENKOU_F", LineChange::Changed);
  return l;
}

void RunningRentals::readLine(int line, const Row &voucherLine) {
  const Value DEN_NO = lines[line]["DEN_NO"];
  const QDate first = firstStart(), firstOfVoucher = firstStart(DEN_NO);
  ::takeLine(lines, line, voucherLine);
  const QDate start = lines[line].day("RENTARU_KAISIDAY");
  if (start >= month().first() && Month(start) < Month(lines[line].day("KANRIXYOU_DAY")))
    lines.set(line, "KANRIXYOU_DAY", start);  // its month is charged
  if (card.day("RENTARU_KAISI_DAY") == first) card.set("RENTARU_KAISI_DAY", firstStart());
  if (const int v = vouchers.find("DEN_NO", DEN_NO);
      v >= 0 && vouchers[v].day("REN_SYOU_KAISI_DAY") == firstOfVoucher)
    vouchers.set(v, "REN_SYOU_KAISI_DAY", firstStart(DEN_NO));
  showStays(lines, stays);
  showLastStay(card, stays, lines);
  if (lines[line].integer("END_F") == LineEnd::Ended) return;
  for (const char *reason : {"SYURIYOURIYU", "SYUIYOU_CODE"}) lines.set(line, reason, {});
  lines.set(line, "HIKIAGE_F", PickupNote::Due);  // a later end needs its own papers
}

bool RunningRentals::isCounted(const Row &line) const {
  return line.integer("RENTARU_KIKAN_F") != Period::NoCharge && !isAwayAll(line, stays, month());
}

Yen RunningRentals::total(const QString &column) const {
  Yen all = 0;
  for (const Row &line : lines.all()) all += isCounted(line) ? line.integer(column) : 0;
  return qMax<Yen>(all, 0);
}

bool RunningRentals::hasFallen() const {
  return total("M_KINGAKU") < salesBefore || total("M_RIEKI") < profitBefore;
}

bool RunningRentals::exceedsPlan() const {
  return ::exceedsPlan(card.row(), total("TANI2"), planUnits(card.row(), month()));
}

QString RunningRentals::deficiency() const {
  if (card.integer("HIYOU_F") >= CostClass::SelfPay || paysAllHimself(lines)) return {};
  QStringList words;
  if (hasExpired(card.row(), month())) words << "認定切";
  if (exceedsPlan()) words << "計画単位";
  return words.isEmpty() ? QString() : words.join(' ') + "不備確認";
}

QList<Case> RunningRentals::refusals() const {
  const Row c = card.row();
  const bool insured = c.integer("HIYOU_F") == CostClass::Insured && !paysAllHimself(lines),
             claimed = insuranceOf(c) == Insurance::Certified && !paysAllHimself(lines) &&
                       std::ranges::any_of(lines.all(), [this](const Row &l) { return isCounted(l); });
  const bool billed = total("RIYOUSA_SEIKYU") > 0;
  const bool pays = paysHimself(c) || billed;  // beside public funds, what they don't bear
  static const QList<OwnWords> ownWords{
      {Need::End, "介護保険を利用する場合は、認定期限日を必ず入力してください"},
      {Need::Coverage,
          "介護保険を利用する場合は、介護認定期間を修正するか、認定区分を申請中に変更してください。"}};
  const QList<Case> first{
      {exceedsPlan(), "単位合計が、計画単位を超えています。単位数を調整してください。"},
      lacks(c, Need::Office, insured),
      lacks(c, Need::CareManager, insured),
      lacks(c, Need::State),
      needs(c, "SNAME",
          "請求先名が、入力されていません。利用者と請求者が、同一の場合は同一ボタンを押してください", billed),
      needs(c, "SYUBIN", "請求先郵便番号名が、入力されていません", billed),
      needs(c, "SADDRESS", "請求先住所が、入力されていません", billed),
      needs(c, "FUTANSYA_NO", "生活保護を利用する場合は、必ず負担者番号を入力してください。",
          isFunded(c) && isCertified(c)),
      certificationReversed(c),
  };
  const QList<Case> last{
      lacks(c, Need::PlanMaker, claimed),
      needs(c, "SIHARA_F", "支払方法が、入力されていません", pays && isCertified(c)),
  };
  const QList<Case> fallen{needs(difference, "RIYUU",
      "売上合計または、利益合計が減少しました。差額発生理由を選択してください。", hasFallen())};
  return first + lacks(c, month(), claimed, ownWords) + last + accountMissing(c, pays) + fallen;
}

// Many users get a new share on one day. That is no time to refuse what has long been so.
bool RunningRentals::onlyShareChanged() const {
  const auto same = [this](const Column &c) {
    return c.name == "HOKEN_RITU" || c.name == "AGE" || card[c.name] == opened[c.name];
  };
  const bool opensNoLine = lines.find("kakunin", LineOk::Given) < 0 && awaitingOk() < 0;
  return card["HOKEN_RITU"] != opened["HOKEN_RITU"] && opensNoLine &&
         std::ranges::all_of(*opened.columns, same);
}

void RunningRentals::check() const {
  if (!onlyShareChanged()) {
    card.checkAll();
    refuseAny(refusals());
    checkLines();
  }
  const auto isClaimed = [this](const Row &line) { return line.integer("TANI2") > 0 && isCounted(line); };
  const qint64 served = days.integer("NIXTUSUU");
  const bool unserved = !served && std::ranges::any_of(lines.all(), isClaimed);
  refuseAny(
      {{served < 0 || served > month().days() || unserved, "当月サービス日数に誤りがあります", "NIXTUSUU"}});
}

// Nothing has happened meanwhile that the lines' charges or a decision for all of them should have known.
void RunningRentals::hold(Transaction &t) {
  const Cycle cycle = Cycle::locked(t);
  if (month() == openedIn) cycle.requireLastMonthConfirmed();
  for (int i = 0; i < vouchers.size(); ++i) vouchers.lockAsRead(t, i);
  const Row now =
      t.row("select HIYOU_F, SEIKATUHOGO_F, HOKEN_RITU from HON_MASTER where HON_CODE = :USER", given());
  bool same = openedIn == Month::current() && month() == cycle.openMonth() &&
              t.integer("select count(*) from RENTARU_TYU R where " + running, given()) == lines.size();
  for (const Column &c : *now.columns) same &= now[c.name] == opened[c.name];
  if (!same)
    throw Refused(
        "この画面を開いた後に、レンタル内容が変更されています。開き直してから、もう一度入力してください。");
}

void RunningRentals::writeDifference(Transaction &t) {
  static const ColumnMap whose{{"HON_CODE", "CODE"}, {"NAME", "NAME"}, {"HIHOKENNNO", "HIHOKENNNO"},
      {"SYAIN", "SYAIN"}, {"SYAINCODE", "SYAIN_CODE"}};
  difference.copy(card.row(), whose);
  const auto compare = [this](const QString &what, Yen before, Yen after) {
    difference.set("HENKOUMAE_" + what, before);
    difference.set("HENKOUGO_" + what, after);
    difference.set(what + "_SAGAKU", after - before);
  };
  compare("URIAGE", salesBefore, total("M_KINGAKU"));
  compare("RIEKI", profitBefore, total("M_RIEKI"));
  difference.set("NYURIXYOKU_DAY", Clock::today());
  difference.set("CT_F", Difference::RunningRental);
  difference.set("DEN_SYURUI_F", DifferenceSource::RunningRental);
  difference.apply(t);
}

// Where he has paid all himself, a person opens each line, unless the card alone is corrected.
void RunningRentals::askWhatHePays(Transaction &t) {
  QList<int> open;
  QStringList goods;
  for (int i = 0; i < lines.size(); ++i)
    if (!lines[i].integer("HIYOU_F")) {
      open << i;
      goods << lines[i].text("HINMEI");
    }
  if (open.isEmpty()) return;
  for (const int line : open) lines.set(line, "HIYOU_F", terms.HIYOU_F);
  for (const int each : t.ticks("これからも、利用者が全額を負担する商品を選択してください。", goods))
    lines.set(open[each], "HIYOU_F", CostClass::SelfPay);
  follow(lines, terms, terms);
}

// A correction of last month may have counted them meanwhile.
void RunningRentals::writeDays(Transaction &t, qint64 typed) {
  Record now("HON_RENTARU_DAY");
  loadDays(t, now, card.integer("HON_CODE"), month());
  now.set("TE_NISUU", typed);
  now.apply(t);
}

// What has changed costs what its dialog has shown.
void RunningRentals::chargeLines() {
  for (const Edited &line : lines.edited())
    chargeMonth(lines, lines.find("NO_ID", line["NO_ID"]), terms.HOKEN_RITU);
}

static void refuseStart(const Edited &line, Month open) {
  const QString start = "RENTARU_KAISIDAY";
  if (line[start] != line.was[start]) checkRentalStart(line.day(start), open);
  refuseAny({endsBeforeItBegins(line)});
}

// Of a month that is over only starts can be changed. What else is wrong there waits for its confirmation.
void RunningRentals::write(Transaction &t) {
  chargeLines();
  if (month() == openedIn)
    check();
  else
    for (const Edited &line : lines.edited()) refuseStart(line, month());
  store(t);
  if (month() == openedIn) tellOfLastMonth(t, {card.row(), opened}, lines.edited());
}

// A start that is typed for what was completed may be the day on which it comes, or came: its driver and its
// supplier have to know, and in another month it is owed for that one.
static void askWhenItCame(Transaction &t, const QList<Edited> &lines) {
  const QDate today = Clock::today();
  QMap<std::pair<qint64, QDate>, QList<qint64>> moved;  // by voucher and day
  QString goods, calls;
  for (const Edited &line : lines) {
    const QDate before = line.day("NOUHIN_DAY"), now = line.day("RENTARU_KAISIDAY");
    const bool cameThen = before == line.was.day("RENTARU_KAISIDAY"),
               matters = qMax(before, now) >= today || Month(before) != Month(now);
    if (before == now || !cameThen || !matters) continue;
    moved[{line.integer("DEN_NO"), now}] << line.integer("NO_ID");
    goods += "\n" + line.text("HINMEI") + "　" + display(before) + "\u00A0→\u00A0" + display(now);
    for (const Row &order : t.rows(
             "select O.*, cast(null as date) DEMO_KANRIXYOU_DAY from HAXTUTIXYU_ZUMI O where SUB_NO = :LINE",
             {{"LINE", line["NO_ID"]}}))
      calls += "\n" + supplierToTell(order, before, now);
  }
  if (goods.isEmpty() || !t.asks("レンタル開始日が変わります。配送日も、同じ日に変更しますか。" + goods,
                             "配送日も変更", "開始日だけ変更", true))
    return;
  moveExchanges(t, {lines[0].integer("HON_CODE")}, [&] {
    for (const auto &[trip, its] : moved.asKeyValueRange()) moveTrips(t, trip.first, its, trip.second);
  });
  if (!calls.trimmed().isEmpty()) t.tell("配送日が変わりました。次の仕入先に連絡してください。" + calls);
}

void RunningRentals::store(Transaction &t) {
  hold(t);
  askWhatHePays(t);
  askAboutPickups(t);
  const qint64 typed = typedDays();  // beside what was charged when they were typed
  askAboutExchanges(t);
  const qint64 service = rentalService(card.integer("YOBOU_F"));
  QList<qint64> ids;
  for (int i = 0; i < lines.size(); ++i) {
    if (service && lines[i].integer("END_F") == LineEnd::Ended) lines.set(i, "SYURUI", service);
    splitSales(lines, i);
    ids << lines[i].integer("NO_ID");
  }
  for (RowSet *rows : std::initializer_list<RowSet *>{&vouchers, &lines}) rows->apply(t);
  askWhenItCame(t, lines.edited());
  writeDays(t, typed);
  saveCard(t, card);
  const Stays before = staysOf(t, card.integer("HON_CODE"));
  storeStays(t, card.integer("HON_CODE"), decisions);
  confirmOlderDays(t, before);
  askWhoPays(t, card["HON_CODE"], termsOf(opened), terms);
  requestPickups(t, ids);
  if (hasFallen()) writeDifference(t);
  restatePurchases(t, card["HON_CODE"]);
}

void correctAtOnce(Transaction &t, qint64 HON_CODE, const Parameters &corrected, Month since) {
  RunningRentals r(HON_CODE, Cycle::read().openMonth());
  const Row before = r.card.row();
  put(r.card, 0, corrected);
  r.store(t);  // what else is wrong, nobody can change now
  correctKept(t, before, corrected, since);
}

void correctAtOnce(Transaction &t, qint64 HON_CODE, const QList<WrongRental> &found) {
  RunningRentals r(HON_CODE, Cycle::read().openMonth());
  for (const WrongRental &each : found) {
    const int i = r.lines.find("NO_ID", each.NO_ID);
    if (i < 0 || each.figures.isEmpty()) continue;
    const Row was = r.voucherLine(i);
    RowSet line;
    line.take({{was}, was.columns});
    put(line, 0, each.figures);
    if (was["HIWARI_F"] == Value(Proration::ByDay) && line[0]["HIWARI_F"] != was["HIWARI_F"])
      line.copy(0, r.byTheMonth(i), {{"RENTARU_NISUU", "RENTARU_NISUU"}});
    if (!MEISAI_KEISAN(line, 0, r.chargedBy().HOKEN_RITU)) waiveCharge(line, 0);
    r.takeLine(i, line[0]);
  }
  r.difference.set("RIYUU", "レンタル単価変更のため");
  r.checkLines();
  r.store(t);
}
