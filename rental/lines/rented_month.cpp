#include "rented_month.h"

#include "activity/schedule.h"
#include "agreed.h"
#include "app/goods.h"
#include "app/working_dates.h"
#include "claims/codes.h"
#include "claims/reclaims/doors.h"
#include "customers/user.h"
#include "exchanged.h"
#include "rental/exchange.h"
#include "rental/pickups/completion.h"
#include "vouchers/contract.h"
#include "vouchers/line_rules.h"
#include "vouchers/terms.h"
#include "vouchers/voucher.h"

static const QString startDay = "RENTARU_KAISIDAY", endDay = "RENTARU_SYURIXYOU_DAY",
                     ofEnd = "SYURIXYOU_KIKAN_F";

static bool hasEnded(const Row &line) { return line.integer("END_F") == LineEnd::Ended; }

RentedMonth::RentedMonth(const QString &lineTable, Record *record, Month opened)
    : head(record ? *record : card), lines(lineTable), opened(opened) {
  lines.keep("kakunin", Kind::Integer);
  lines.tone = [](const Row &line) {
    return line.integer("kakunin") == LineOk::Awaited ? Tone::Notice : Tone::Plain;
  };
}

Month RentedMonth::month() const {
  return isConfirmed() ? Month(int(head.integer("NEN")), int(head.integer("TUKI"))) : opened;
}

QDate RentedMonth::start() const {
  QDate first = isConfirmed() ? head.day("RENTARU_KAISI_DAY") : firstStart();
  for (const Row &line : lines.all())
    if (const QDate came = cameOn(line); came.isValid()) first = qMin(first, came);
  return first;
}

QDate RentedMonth::firstStart(const Value &DEN_NO) const {
  QDate first;
  for (const Row &line : lines.all()) {
    const QDate start = line.day(startDay);
    if (isEmpty(DEN_NO) || line["DEN_NO"] == DEN_NO)
      if (start.isValid() && (!first.isValid() || start < first)) first = start;
  }
  return first;
}

QDate RentedMonth::awaySince() const {
  return stays.isEmpty() ? head.day("RENTARU_KIYUSI_DAY") : leftOn(stays);
}

qint64 RentedMonth::suspension() const { return stateOf(head, stays, lines); }

bool RentedMonth::wasAway() const {
  return std::ranges::any_of(
      stays, [this](const Stay &s) { return !(s.back < month().first() && s.isOver()); });
}

// Its lines

// Last month's record, where he has one, tells his days until it is claimed. What else is over is corrected
// by itself: a day that is typed later reaches back into it, and the save says how (confirmOlderDays).
bool hasOpenRecord(const Value &HON_CODE, Month m) {
  const Cycle c = Cycle::read();
  return c.confirmed() && m == c.serviceMonth() &&
         connection->integer(
             "select count(*) from SERVICE_MASTER where HON_CODE = :USER and NEN + 0 = :NEN"
             " and TUKI = :TUKI and MUKOU_F = :VALID",
             {{"USER", HON_CODE}, {"NEN", m.year}, {"TUKI", m.month}, {"VALID", Validity::Valid}});
}
static bool reachesBack(QDate day, Month typedIn, const Value &HON_CODE) {
  const Month its(day);
  return day.isValid() && its < typedIn && its <= Cycle::read().lastConfirmed() &&
         !hasOpenRecord(HON_CODE, its);
}
static QString doorOf(QDate day, Month typedIn, const Value &HON_CODE) {
  const Month its(day);
  if (!day.isValid() || its == typedIn) return {};
  const QString door = its == Month::current()        ? "レンタル内容変更"
                       : hasOpenRecord(HON_CODE, its) ? "前月提供内容変更"
                                                      : "";
  if (door.isEmpty()) return {};
  return "\n" + its.text() + "分は、「" + door + "」で入力してください。" +
         (its < typedIn ? typedIn.text() + "分も、それに合わせて変わります。" : "");
}

Case endsBeforeItBegins(const Row &line) {
  return {line.has(endDay) && cameOn(line) > line.day(endDay),
      "レンタル終了日が、レンタル開始日の前の日付になっています。", endDay};
}

Case startsOutside(const Value &day, Month month) {
  const QString later = "\n翌月以降に届く場合は、「納品・引上予定表」で予定日を変更してください。";
  const bool comesLater = day.index() && std::get<QDate>(day) > month.last();
  return {!day.index() || Month(std::get<QDate>(day)) != month,
      "レンタル開始日が、違います。レンタル期間中の日付けを入力してください。" + (comesLater ? later : ""),
      startDay};
}

// Where a pickup was put off into another month, the end has gone along, and stays.
Case endsOutside(const Edited &line, Month month) {
  const QDate end = line.day(endDay);
  const bool isNew = line[endDay] != line.was[endDay];
  return {!end.isValid() || (isNew && Month(end) != month && !reachesBack(end, month, line["HON_CODE"])),
      "レンタル終了日は、レンタル期間の間で入力してください。" + doorOf(end, month, line["HON_CODE"]),
      endDay};
}

Case pickupDayMissing(const Row &line) {
  return needs(line, "HIKIAGE_DAY",
      "引き上げ日が、入力されていません。\n利用者宅に残る商品は、引上時間を「" + notFetched +
          "」にしてください。",
      !staysThere(line) && !isDiscount(line));
}

// Who is back is charged, unless his month is over and somebody knows better.
Case runsForNothing(const Row &l, const Value &period, bool isOver) {
  const bool isAway = isOver ? l.integer("STOP_F") : l.integer("STOP_F") == Suspension::Suspended;
  return {period == Value(Period::NoCharge) && !hasEnded(l) && !isAway,
      "請求をなしにできる場合は、レンタル終了、休止の場合のみです。", "RENTARU_KIKAN_F"};
}

// The record of a later month may still name what had ended before it.
static bool hasGone(const Row &l, Month month) { return l.has(endDay) && l.day(endDay) < month.first(); }

// What a line consists of: old ones may go on lacking it.
static QList<Case> contents(const Row &l, Month month) {
  const bool isFree =
      isShownAway(l, month) || hasGone(l, month) || l.integer("RENTARU_KIKAN_F") == Period::NoCharge;
  return {
      productMissing(l),
      quantityMissing(l),
      needs(l, "SERVISE_CODE", "介護保険を利用する場合は、サービス名を選択してください。",
          l.integer("HIYOU_F") == CostClass::Insured)
          .at("SYOHIN_CODE"),
      needs(l, "RENTARU_NISUU", "日数を入力してください。", !isFree),
      impossibleDays(l.integer("RENTARU_NISUU"), month.days()),
  };
}

QList<Case> rentedLineChecks(const Edited &l, Month month, bool isOver) {
  const bool isNew = !l.was.columns;
  const auto isTyped = [&](const QString &column) { return !isNew && l[column] != l.was[column]; };
  QList<Case> all = contents(l, month);
  if (!isNew) {
    const QList<Case> before = contents(l.was, month);
    for (int i = 0; i < all.size(); ++i) all[i].holds &= !before[i].holds;
  }
  const auto costsNothing = [=](const Row &its) {
    return runsForNothing(its, agreedAlone(its).period, isOver);
  };
  Case forNothing = costsNothing(l);
  if (!isNew) forNothing.holds &= !costsNothing(l.was).holds;
  all << needs(l, "RENTARU_KIKAN_F", "請求期間を選択してください。") << endsBeforeItBegins(l)
      << Case{!hasEnded(l) && (l.has(endDay) || l.has("HIKIAGE_DAY")), "終了確認を押してください。", endDay}
      << forNothing;
  if (isTyped(startDay) && !isOver) all << startsOutside(l.was[startDay], month);  // claimed by then
  if (isTyped(startDay) || l.day(startDay) > month.last()) all << startsOutside(l[startDay], month);
  if (hasEnded(l) && !isNew) all << endsOutside(l, month);
  if (hasEnded(l) && (isTyped("END_F") || isTyped("HIKIAGE_DAY"))) all << pickupDayMissing(l);
  if (isTyped("RENTARU_KIKAN_F") || isTyped("HIWARI_F")) all << halvedDays(l);
  return all;
}

void RentedMonth::checkLines(LineReckoning charge) const {
  QList<Edited> all = lines.edited();
  for (int i = 0; i < lines.size(); ++i)
    if (lines.isNew(i)) all << Edited{lines[i], {}};
  const auto asAgreed = [this](const Row &line, qint64 period) {  // others may be charged for it
    Row its = asVoucherLine(line);
    its.set("KOBETU_KIKAN_F", period);
    return its;
  };
  for (const Edited &line : all) {
    const Row was = line.was.columns ? asAgreed(line.was, agreedAlone(line.was).period) : Row();
    for (const Case &c : rentedLineChecks({asAgreed(line, agreedPeriod(line)), was}, month(), isConfirmed()))
      refuseAny({ofLine(line, c)});
  }
  refuseMisfits(lines, terms, charge);
}

bool RentedMonth::followTerms() {
  const Terms was = std::exchange(terms, termsOf(head.row()));
  follow(lines, was, terms);
  return !was.hasPayersOf(terms);  // a share is only reckoned
}

void RentedMonth::askForOk(const QString &why) {
  if (!lines.size()) return;
  for (int i = 0; i < lines.size(); ++i) lines.set(i, "kakunin", LineOk::Awaited);
  describe(0, lines.size());
  if (!why.isEmpty()) tell(why + howToConfirm);
}

// Some are completed before they come.
QString RentedMonth::undelivered(Decision::What decided) const {
  QStringList open, ahead;
  for (const Row &r : connection->rows(
           "select DEN_NO, KANRIXYOU_F from DEN_MAIN where HON_CODE = :USER and KENMEI_F = :RENTAL"
           " and MITUMORI_F = :ORDERED and (KANRIXYOU_F = :OPEN or KANRIXYOU_DAY > :TODAY) order by 1",
           {{"USER", card["HON_CODE"]}, {"RENTAL", Business::Rental}, {"ORDERED", Stage::Ordered},
               {"OPEN", Progress::Open}}))
    (r.integer("KANRIXYOU_F") == Progress::Open ? open : ahead) << display(r["DEN_NO"]);
  const bool ends = decided == Decision::End;
  QStringList notes;
  if (!open.isEmpty())
    notes << "納品完了していないレンタル伝票があります（" + open.join("、") + "）。\n" +
                 (ends ? "レンタルした商品は、納品完了にしてください。レンタルしない場合は、伝票を削除してく"
                         "ださい。\n"
                         "利用者宅にある商品は、削除の時に選択すると、引上予定に入ります。"
                       : "休止中に届けた商品は、請求されます。戻られてから届ける場合は、配送日を変更してくだ"
                         "さい。");
  if (!ahead.isEmpty())
    notes << "納品完了済みで、これから届けるレンタル伝票があります（" + ahead.join("、") + "）。\n" +
                 (ends ? "届けない場合は、伝票の変更で納品完了を取り消し、伝票を削除してください。"
                       : "戻られてから届ける場合は、「納品・引上予定表」で予定日を変更してください。");
  return notes.join("\n\n");
}

// Deliveries are told by their vouchers.
QString RentedMonth::visitsWhileAway(const Stays &known) const {
  if (!isAway(known)) return {};
  QString all;
  for (const Row &visit : connection->rows(neededItems("TAISXYOU_CODE = :USER and CODE = :CODE"
                                                       " and YOTEI_DAY >= :FROM"
                                                       " and YOTEI_COUDOU_CODE <> :RENTAL_DELIVERY") +
                                               " order by YOTEI_DAY, NO_ID",
           neededCodes +
               Parameters{{"CODE", card["HON_CODE"]}, {"FROM", qMax(known.last().left, Clock::today())}}))
    all += "\n" + display(visit["YOTEI_DAY"]) + "　" + visit.text("YOTEI") + "　" + visit.text("SYAIN");
  return all.isEmpty() ? all : "次の訪問が予定されています。お留守の場合は、予定日を変更してください。" + all;
}

QStringList RentedMonth::notesOn(const Decision &d, const Stays &known) const {
  QStringList notes;
  if (d.what == Decision::End || (d.what == Decision::Suspend && isAway(known))) notes << undelivered(d.what);
  if (d.what == Decision::Suspend) notes << notSuspended(lines, stays) << visitsWhileAway(known);
  notes << billedToTheDead(d);
  notes.removeAll(QString());
  return notes;
}

void RentedMonth::describe(int line, int count) {
  const auto start = [](const Row &l) { return l.day(l.has(startDay) ? startDay : "KANRIXYOU_DAY"); };
  for (const Row &words : lineWords(lines.all().mid(line, count), start, month()))
    lines.copy(line++, words,
        {{"KUBUN", "KEIZOKUKUBUN"}, {"DAY2", "DAY2"}, {"HIYOU", "HIYOU"}, {"SEIKATUHOGO", "SEIKATUHOGO"}});
}

void RentedMonth::takeLine(int line, const Row &voucherLine) {
  const qint64 typed = typedDays();
  const Row was = lines[line];
  readLine(line, voucherLine);
  notePeriod(line, was);
  priceWithoutEnd(line, was);
  if (!hasEnded(lines[line]) && staysThere(lines[line]))
    lines.set(line, "HIKIAGE_TIME", {});  // a later end is asked anew
  if (const Row l = lines[line];
      isDiscount(l) && hasEnded(l) && l[endDay] != was[endDay] && !l.has("HIKIAGE_TIME"))
    lines.set(line, "HIKIAGE_TIME", notFetched);  // by itself, and not with the goods
  if (hasEnded(lines[line]) && !hasEnded(was)) explain("レンタル商品終了のため");
  if (hasEnded(was) && !hasEnded(lines[line]))
    lines.set(line, "KOUKAN_F", {});  // what was said of that end goes with it
  followExchanges(line, was);
  for (const int discount : endDiscounts(lines, stays, month(), terms.HOKEN_RITU)) describe(discount, 1);
  countDays(typed);
  lines.set(line, "kakunin", LineOk::Given);
  describe(line, 1);
}

qint64 RentedMonth::agreedPeriod(const Row &line) const {
  return isConfirmed() && hasGone(line, month()) ? qint64(Period::NoCharge)
                                                 : ::agreedPeriod(line, stays, month());
}

// What is chosen while it has ended was agreed with that end, and goes with it. What nobody has chosen
// follows the contract; by the day it has no half.
void RentedMonth::notePeriod(int line, const Row &was) {
  const Row l = lines[line];
  const qint64 period = l.integer("RENTARU_KIKAN_F");
  const bool isFreeAnyway =
      period == Period::NoCharge && !hasEnded(l) && isFreeForOthers(l, lines.all(), stays, month());
  const bool isChosen = l.integer("KOBETU_KIKAN_F") && !isFreeAnyway;  // its dialog is handed none
  const QDate start = l.day(startDay), startBefore = was.day(startDay), end = l.day(endDay);
  const auto since = [this](QDate day) { return periodByContract(day, {}, qMax(month(), Month(day))); };
  const auto choose = hasEnded(l) ? agreeWithEnd : agree;
  Agreed alone = agreedAlone(was);
  if (const qint64 now = followContract(alone.period, since(startBefore), since(start)); now != alone.period)
    alone = {now};
  agree(lines, line, alone);
  if (!hasEnded(l))
    lines.set(line, ofEnd, {});
  else if (!hasEnded(was) || start != startBefore || end != was.day(endDay))
    moveEnd(lines, line, was);
  if (isChosen) {
    if (period != Period::NoCharge && hasEnded(l) == hasEnded(was)) chargeBoth(lines, line, stays, month());
    choose(lines, line, {period});
    if (agreedPeriod(lines[line]) != period) choose(lines, line, {period, true});  // although less was agreed
    return;
  }
  const qint64 agreed = agreedPeriod(lines[line]), before = was.integer("RENTARU_KIKAN_F");
  if (period != agreed && (period != before || before == agreedPeriod(was)))
    chargeAs(lines, line, agreed, terms.HOKEN_RITU);
}

void RentedMonth::followExchanges(int changed, const Row &was) {
  for (const int line : chargeExchanged(lines, stays, month(), terms.HOKEN_RITU)) {
    if (line != changed || lines[line]["M_KINGAKU"] != was["M_KINGAKU"])
      tell(isChargedNow(lines[line], month()));
    describe(line, 1);
  }
}

// What a month of it cost before its days were typed, beginning with the nearest month
static Rows monthlyPrices(const Value &voucherLine, const Row &now, Month nearTo) {
  return connection->rows(R"(
      select STANI, M_TANKA, M_GENKA from (
        select SYOHIN_CODE, STANI, M_TANKA, M_GENKA, HIWARI_F, cast(:OPEN as date) SINCE from DEN_SUB
        where NO_ID = :LINE
        union all
        select SYOHIN_CODE, STANI, M_TANKA, M_GENKA, HIWARI_F, FIRST_DAY from TEIKYOU_YUKOU
        where HON_CODE = :USER and SUBNO_ID = :LINE and FIRST_DAY <= :MONTH)
      where HIWARI_F is distinct from :BY_DAY and coalesce(SYOHIN_CODE, 0) = :PRODUCT
      order by abs(datediff(month, SINCE, cast(:MONTH as date))))",
      {{"LINE", voucherLine}, {"USER", now["HON_CODE"]}, {"PRODUCT", now.integer("SYOHIN_CODE")},
          {"OPEN", Month::current().first()}, {"MONTH", nearTo.first()}, {"BY_DAY", Proration::ByDay}});
}

Row RentedMonth::byTheMonth(int line) const {
  RowSet its;
  its.take({{lines[line]}, lines[line].columns});
  const Rows known = monthlyPrices(lines[line][isConfirmed() ? "SUBNO_ID" : "NO_ID"], lines[line], month());
  if (known.isEmpty())
    priceByMonth(its, terms.HOKEN_RITU);
  else
    its.copy(0, known[0], {{"STANI", "STANI"}, {"M_TANKA", "M_TANKA"}, {"M_GENKA", "M_GENKA"}});
  put(its, 0,
      {{"HIWARI_F", Proration::None}, {"HIWARI_DAY", {}},
          {"RENTARU_NISUU", daysOfLine(lines[line], stays, month())}});
  return its[0];
}

// The figures of the days until its end go with that, unless they are those since its start.
void RentedMonth::priceWithoutEnd(int line, const Row &was) {
  const Row l = lines[line];
  const bool isAsWas =
      l["STANI"] == was["STANI"] && l["M_TANKA"] == was["M_TANKA"] && l["M_GENKA"] == was["M_GENKA"];
  if (!hasEnded(was) || hasEnded(l) || l.integer("HIWARI_F") != Proration::ByDay || !isAsWas) return;
  if (l.day(startDay) >= month().first() &&
      connection->integer("select count(*) from DEN_SUB S join DEN_MAIN M on M.DEN_NO = S.DEN_NO"
                          " where S.NO_ID = :LINE and M.HIWARI_F = :BY_DAY",
          {{"LINE", l[isConfirmed() ? "SUBNO_ID" : "NO_ID"]}, {"BY_DAY", Proration::ByDay}}))
    return tell(stillByDay);
  lines.copy(line, byTheMonth(line), chargedByTheMonth);
  chargeAs(lines, line, agreedPeriod(lines[line]), terms.HOKEN_RITU);
  tell("「" + l.text("HINMEI") + "」は、日割から1ヶ月分の単価（" +
       display(lines[line]["M_TANKA"], Look::Amount) + "円）に戻しました。");
}

qint64 RentedMonth::periodWithoutEnd(int line) const {
  Row running = lines[line];
  for (const QString &column : QStringList{"RENTARU_SYURIXYOU_DAY", ofEnd, "RENTARU_KIKAN_F", "HIWARI_F"})
    running.set(column, {});
  return agreedPeriod(running);
}

qint64 RentedMonth::suspensionWithoutEnd(int line) const {
  RowSet running;
  running.take({{lines[line]}, lines[line].columns});
  running.set(0, endDay, {});
  showStays(running, stays);
  return running[0].integer("STOP_F");
}

std::function<Value(QDate, const QString &)> RentedMonth::daysIfEnded(int line) const {
  return [l = lines[line], stays = stays, month = month()](QDate day, auto &&) -> Value {
    Row its = l;
    its.set(endDay, day.isValid() ? Value(day) : Value());
    return daysOfLine(its, stays, month);
  };
}

// Of these lines, which had ended. An end that is taken back forgets that the goods were fetched.
static void askWhatRunsAgain(Transaction &t, const QList<Row> &hadEnded, const QString &NO_ID) {
  QStringList goods;
  for (const Row &line : hadEnded) {
    if (hasEnded(line)) continue;
    for (const Row &pickup :
        t.rows("select JITU_HIKI_DAY from HIKIAGE_ZUMI where SUB_NO = :LINE and MITUMORI_F = :RENTED",
            {{"LINE", line[NO_ID]}, {"RENTED", Stage::Ordered}}))
      goods << line.text("HINMEI") + "　" + display(pickup["JITU_HIKI_DAY"]);
  }
  if (!goods.isEmpty())
    t.confirm("終了取消", "次の商品は、引上済みです。\n" + goods.join('\n') +
                              "\n\n終了を取り消すと、引上の記録もなくなり、レンタルが続きます。"
                              "利用者宅に商品がある場合だけ、取り消してください。");
}

void RentedMonth::askAboutPickups(Transaction &t) {
  askWhatNeverCame(t);
  QList<Row> hadEnded;
  for (const Edited &line : lines.edited())
    if (hasEnded(line.was)) hadEnded << line;
  const QString NO_ID = isConfirmed() ? "SUBNO_ID" : "NO_ID";
  askWhatRunsAgain(t, hadEnded, NO_ID);
  t.tell(fetchersToTell(t, hadEnded, NO_ID));
  askWhatIsStillThere(t);
}

void RentedMonth::askAboutExchanges(Transaction &t) {
  QList<qint64> come;
  for (int i = 0; i < lines.size(); ++i)
    if (lines.isNew(i)) come << lines[i].integer("NO_ID");
  ::askAboutExchanges(t, lines, come, month(), stays, terms.HOKEN_RITU);
}

// Months that are claimed already don't follow by themselves.
void RentedMonth::confirmOlderDays(Transaction &t, const Stays &before) const {
  const Stays now = staysOf(t, card.integer("HON_CODE"));
  QList<QDate> typed{changedSince(before, now)};
  for (const Row &line : lines.all()) typed << changedSince(staysOf(line, before), staysOf(line, now));
  for (const Edited &line : lines.edited())
    if (line[endDay] != line.was[endDay]) typed << line.day(endDay);
  typed.removeIf([this](QDate day) { return !day.isValid() || day >= month().first(); });
  if (!typed.isEmpty()) confirmClaimedDay(t, card["HON_CODE"], std::ranges::min(typed), month());
}

// In any month but this one, which is being changed
bool RentedMonth::wasCharged(Transaction &t, const Row &line) const {
  return t.integer(R"(
      select count(*) from TEIKYOU_YUKOU
      where HON_CODE = :USER and SUBNO_ID = :LINE and FIRST_DAY <> :MONTH and RENTARU_KIKAN_F <> :FREE)",
      {{"USER", card["HON_CODE"]}, {"LINE", line[isConfirmed() ? "SUBNO_ID" : "NO_ID"]},
          {"MONTH", month().first()}, {"FREE", Period::NoCharge}});
}

// Who has paid nothing for a line may never have had it.
void RentedMonth::askWhatNeverCame(Transaction &t) {
  const auto endsUnpaid = [](const Row &l) {
    return hasEnded(l) && l.integer("RENTARU_KIKAN_F") == Period::NoCharge && l.has("HIKIAGE_DAY");
  };
  QStringList goods;
  QList<int> unpaid;
  for (const Edited &l : lines.edited()) {
    if (!endsUnpaid(l) || endsUnpaid(l.was) || wasCharged(t, l)) continue;
    goods << l.text("HINMEI");
    unpaid << lines.find("NO_ID", l["NO_ID"]);
  }
  if (goods.isEmpty() ||
      t.asks("一度も請求せずに終了する商品です。\n" + goods.join('\n') + "\n\n利用者宅に届きましたか。",
          "届いた（引上予定に入れる）", "届いていない（引上なし）", true))
    return;
  for (const int line : unpaid) put(lines, line, {{"HIKIAGE_DAY", {}}, {"HIKIAGE_TIME", notFetched}});
}

// Whoever wants it fetched after all may type the same day again: it is enough that he confirms the line.
void RentedMonth::askWhatIsStillThere(Transaction &t) {
  QStringList goods;
  QList<qint64> fetched;
  const auto plannedFor = [this](const Value &voucherLine) {
    const int line = lines.find(isConfirmed() ? "SUBNO_ID" : "NO_ID", voucherLine);
    const bool isOpened = line >= 0 && lines[line].integer("kakunin") == LineOk::Given;
    return isOpened ? lines[line].day("HIKIAGE_DAY") : QDate();
  };
  for (const Row &pickup : doubtfulPickups(t, card["HON_CODE"], Stage::Ordered, plannedFor)) {
    goods << pickup.text("HINMEI") + "　" + display(pickup["JITU_HIKI_DAY"]);
    fetched << pickup.integer("SUB_NO");
  }
  if (!goods.isEmpty() &&
      t.asks("次の商品は、引上済みです。\n" + goods.join('\n') + "\n\nまだ、利用者宅にありますか。",
          "ある（引上予定に入れる）", "ない（引上済み）"))
    reopenPickups(t, fetched);
}

// Its days

qint64 RentedMonth::shownDays() const {
  return isConfirmed() ? head.integer("SERVICE_DAY") : days.integer("NIXTUSUU");
}

void RentedMonth::showDays(qint64 served) {
  if (isConfirmed())
    head.set("SERVICE_DAY", served);
  else
    days.set("NIXTUSUU", served);
}

// Until the goods of a new voucher are typed, it counts as if he rented something all along.
QList<Row> RentedMonth::countedLines() const {
  if (lines.size()) return lines.all();
  Record something("DEN_SUB");
  something.start();
  return {something.row()};
}

// A full month shows only a part of what was typed beside an earlier stay.
qint64 RentedMonth::typedDays() const {
  const qint64 typed = days.integer("TE_NISUU");
  const QList<Row> counted = countedLines();
  if (shownDays() == daysOfMonth(counted, stays, month(), typed)) return typed;
  return ::typedDays(counted, stays, month(), shownDays());
}

void RentedMonth::countDays(qint64 typed) { showDays(daysOfMonth(countedLines(), stays, month(), typed)); }

// A stay since an earlier month is corrected by its own first day: another reason, or no return. And it may
// be an earlier stay than the last from which he is back.
void RentedMonth::refuseDay(Decision::What what, QDate day) const {
  const QDate left = awaySince(), end = endOfAll(head);
  const bool isOutside = Month(day) != month() && !reachesBack(day, month(), card["HON_CODE"]),
             isLongAway = left.isValid() && left < month().first();
  const QString door = doorOf(day, month(), card["HON_CODE"]);
  const QString orItsOwn =
      "\n" + display(left) + "からの休止の理由や再開を訂正する場合は、その日付を入力してください。";
  const Case afterAll{end.isValid() && day > end,
      "レンタルは、" + display(end) + "にすべて終了しています。その日までの日付を入力してください。"};
  switch (what) {
    case Decision::Suspend:
      return refuseAny({{isOutside && day != left, "休止日は、期間中の日付を入力してください。" +
                                                       (isLongAway ? orItsOwn : "") + door},
          {day < start(), "休止日が、レンタル開始日の前になっています。"}, afterAll});
    case Decision::Resume:
      return refuseAny({{isOutside, "再開日は、期間中の日付を入力してください。" + door},
          {!canComeBack(stays, day, month()), "再開日は、休止日の後の日付を入力してください。"}, afterAll});
    case Decision::End:
      return refuseAny({{isOutside, "レンタル終了日は、期間中の日付を入力してください。" + door}});
  }
}

// What the office has typed beside those counted stays, but an end asks for it anew. More than were counted,
// typed while he is away, are those after his return: it counts them itself.
Value RentedMonth::daysAfter(const Decision &d) const {
  qint64 typed = typedDays();
  if (d.what == Decision::End && typed) return {};
  if (d.what == Decision::Resume && isAway(stays)) typed = qMin<qint64>(typed, 0);
  Stays then = stays;
  ::take(then, d);
  QList<Row> left = countedLines();
  for (Row &line : left)
    if (d.what == Decision::End && !isApart(d.day, line, endOfAll(head)))
      line.set("RENTARU_SYURIXYOU_DAY", d.day);
  return std::clamp<qint64>(daysServed(left, then, d.of) + typed, 0, d.of.days());
}

std::function<Value(QDate, const QString &)> RentedMonth::daysIf(Decision::What what) const {
  return [what, this](QDate day, const QString &reason) {
    refuseDay(what, day);
    const Decision d{.what = what, .day = day, .reason = reason, .of = month()};
    Stays then = stays;
    ::take(then, d);
    const Value served = daysAfter(d);
    if (what == Decision::Suspend && served == Value(qint64(0)) && !areThroughout(then, month()))
      return Value();
    return served;
  };
}

// A decision for all lines

// What its month costs by his stay alone
qint64 RentedMonth::periodByStay(const Row &line) const {
  return isAwayAll(line, stays, month()) ? qint64(Period::NoCharge)
                                         : ::periodByStay(staysOf(line, stays), month());
}

// Whoever ends all also says what the month costs. Where that was agreed for his stay already, only he knows
// whether it holds as well for what came since, or was charged more on purpose.
bool RentedMonth::repeatsStay(const Decision &end) const {
  const QString period = "「" + chargedPeriods.text(end.period) + "」";
  QString others;
  bool isKnown = false;
  for (Row line : lines.all()) {
    if (isApart(end.day, line, endOfAll(head))) continue;
    line.set(endDay, end.day);
    if (!line.has(ofEnd)) line.set(ofEnd, 0);  // the contract's
    const qint64 byStay = periodByStay(line), agreed = std::max(agreedPeriod(line), byStay);
    isKnown |= byStay == end.period;
    if (agreed < end.period) others += "\n" + line.text("HINMEI") + "　" + chargedPeriods.text(agreed);
  }
  return isKnown && !others.isEmpty() &&
         asks("休止のため、この月の請求は、すでに" + period +
                  "です。\n次の商品は、休止とは別に請求しています。" + others +
                  "\n\nこの商品は、そのまま請求しますか。",
             "そのまま請求", period + "にする");
}

// Its dialog has proposed days and a charge for what a suspension's day tells; the answer may make them
// others.
void RentedMonth::settle(Decision &d, const Stays &known) const {
  d.of = month();
  if (d.what == Decision::End) d.repeatsStay = repeatsStay(d);
  if (d.what != Decision::Suspend) return;
  const Value proposed = daysAfter(d);
  d.leaving = meaningOf({d.day, {}, d.reason, d.reasonCode}, known, d.of, asks);
  const Value settled = daysAfter(d);
  if (settled == proposed) return;
  const bool wasHome = d.leaving == Leaving::Again;  // nobody has told yet how long
  if (proposed == Value(d.days)) d.days = qMax<qint64>(std::get<qint64>(settled), wasHome);
  Stays then = known;
  ::take(then, d);
  d.neverHome = !wasHome && areThroughout(then, d.of) && !daysServed(lines.all(), then, d.of);
}

void RentedMonth::take(Decision &d, const Stays &known) {
  refuseDay(d.what, d.day);
  settle(d, known);
  const bool wasAway = !stays.isEmpty();
  ::take(stays, d);
  if (wasAway && stays.isEmpty()) showNoStay(head);
  decisions << d;
  if (d.what == Decision::End) days.set("TE_NISUU", {});  // its dialog has asked for them anew
  showDays(d.days);
}

QString RentedMonth::billedToTheDead(const Decision &d) const {
  const bool hasDied = d.what == Decision::End && d.reasonCode == EndReason::Died,
             isBilled = !isFunded(card.row()) || lines.total("RIYOUSA_SEIKYU").rounded();
  if (!hasDied || !isBilled || card["SNAME"] != card["NAME"]) return {};
  return "請求先は、亡くなったご本人のままです。ご家族が支払う場合は、請求先と支払方法を変更してください。";
}

bool RentedMonth::endedWithAll(const Row &line) const {
  return hasEnded(line) && line.day(endDay) == endOfAll(head);
}

// Whoever ends all says what it makes of older goods. Of what came in the same month the contract says more.
static qint64 periodForAll(const Row &ended) {
  const QDate end = ended.day(endDay);
  return followContract(agreedWithEnd(ended).period, periodByContract(ended.day(startDay), end, Month(end)),
      periodByContract({}, end, Month(end)));
}

// With which all have ended. For some of them less may have been agreed since: that stands where their end
// only moves to another day.
qint64 RentedMonth::periodOfAll() const {
  qint64 period = Period::NoCharge;
  for (const Row &line : lines.all())
    if (endedWithAll(line)) period = std::min(period, periodForAll(line));
  return period;
}

// Those of the month, but for what came, ended or is charged apart
qint64 RentedMonth::daysAfter(const Row &line, const Decision &d) const {
  const qint64 its = daysOfLine(line, stays, month());
  if (d.days && its == qMax<qint64>(1, daysServed(lines.all(), stays, month()))) return d.days;
  return agreedPeriod(line) == Period::NoCharge ? 0 : its;
}

QList<int> RentedMonth::mark(const Decision &d) {
  explain(d.what == Decision::End ? "レンタル終了（解約）のため" : "レンタル休止のため");
  QList<int> concerned;
  for (int i = 0; i < lines.size(); ++i)
    if (!isApart(d.day, lines[i], endOfAll(head))) concerned << i;
  const qint64 periodBefore = periodOfAll();
  for (const int line : concerned) {
    if (d.what != Decision::End) continue;
    const bool isApart = endedWithAll(lines[line]) && d.period == periodBefore &&
                         (periodForAll(lines[line]) != periodBefore || agreedWithEnd(lines[line]).stands);
    markEnd(lines, line, d);
    if (!lines[line].has(ofEnd)) leaveEndToContract(lines, line);
    const qint64 byStay = periodByStay(lines[line]),
                 its = followContract(d.period, periodByContract({}, d.day, month()),
                     periodByContract(lines[line].day(startDay), d.day, month()));
    const bool isChargedApart = d.repeatsStay && std::max(agreedPeriod(lines[line]), byStay) < d.period;
    if (isApart || isChargedApart) continue;
    agreeWithEnd(lines, line, {its});
    if (its == byStay && its > Period::Full)
      lines.set(line, ofEnd, {});  // what only repeats his stay is no agreement: he may be back later
  }
  for (int i = 0; i < lines.size(); ++i) agree(lines, i, agreedAlone(lines[i]));
  for (int i = 0; i < lines.size(); ++i) {
    const bool isFree =
        isAwayAll(lines[i], stays, month()) || isFreeForOthers(lines[i], lines.all(), stays, month());
    showPeriod(lines, i, isFree ? qint64(Period::NoCharge) : agreedPeriod(lines[i]));
  }
  for (int i = 0; i < lines.size(); ++i)  // what ended while he seemed to be away all month has none yet
    if (concerned.contains(i) || !lines[i].integer("RENTARU_NISUU"))
      lines.set(i, "RENTARU_NISUU", daysAfter(lines[i], d));
  if (d.what == Decision::End) endRentals(head, d);
  showStays(lines, stays);
  showLastStay(head, stays, lines);
  if (!d.days) countDays(0);  // what is charged no more has none, but something else may have ended before
  return concerned;
}
