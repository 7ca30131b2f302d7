#include "decision.h"

#include "activity/schedule.h"
#include "agreed.h"
#include "app/goods.h"
#include "app/working_dates.h"
#include "vouchers/charge.h"
#include "vouchers/contract.h"
#include "vouchers/terms.h"

static const QString startDay = "RENTARU_KAISIDAY", endDay = "RENTARU_SYURIXYOU_DAY",
                     ofAlone = "KOBETU_KIKAN_F", ofEnd = "SYURIXYOU_KIKAN_F";

static void comeBack(Stays &stays, const Decision &d) {
  Stay again;
  for (const Stay &s : stays)
    if (s.covers(d.day)) again = s;
  comeBack(stays, d.day);
  if (!d.leftAgain) return;
  again.left = d.of.last();
  const bool wasHome = d.day < again.left;
  leave(stays, again, d.of, wasHome ? Leaving::AsItsDayTells : Leaving::NeverBack);
}

void take(Stays &stays, const Decision &d) {
  if (d.what == Decision::End) return;
  if (d.what == Decision::Suspend)
    leave(
        stays, {d.day, d.isOver ? d.of.last() : QDate(), d.reason, d.reasonCode, d.isOver}, d.of, d.leaving);
  if (d.what == Decision::Resume) comeBack(stays, d);
  for (Stay &s : stays)  // whoever says what the month costs knows those that follow
    if (!(s.isOver() && s.back < d.day)) s.agreed[d.of] = d.periodOfStay();
}

// What a later month tells of the last stay stands, though he was home and left again before.
static void keepWhatFollowed(Stays &stays, const Stays &before, Month of) {
  if (before.isEmpty()) return;
  const Stay &was = before.last();
  if (was.left > of.last() || (was.isOver() && was.back <= of.last())) return;
  for (Stay &s : stays)
    if (s.left <= of.last() && !s.isOver()) {
      s.back = was.back;
      s.isSupposed = was.isSupposed;
      s.anew.insert(was.anew.upper_bound(of.last()), was.anew.end());
      for (const auto &[then, period] : was.agreed.asKeyValueRange())
        if (then > of) s.agreed[then] = period;
    }
}

Stays decided(const Stays &known, const QList<Decision> &decisions) {
  Stays stays = known;
  for (const Decision &d : decisions) take(stays, d);
  if (!decisions.isEmpty()) keepWhatFollowed(stays, known, decisions.last().of);
  return stays;
}

void storeStays(Transaction &t, qint64 HON_CODE, const QList<Decision> &decisions) {
  store(t, HON_CODE, decided(staysOf(t, HON_CODE), decisions));
}

Decision decisionTaken(Decision::What what, const Row &line) {
  const QDate day = line.day(QStringList{"NYUIN_DAY", "TAIIN_DAY", endDay}[what]);
  Decision d{what, day, line.integer("RENTARU_KIKAN_F"), line.integer("RENTARU_NISUU")};
  if (what == Decision::Suspend) {
    d.reason = line.text("KIXYUSI_RIYU");
    d.reasonCode = line.integer("KIXYUSI_CODE");
  }
  if (what != Decision::End) return d;
  d.reason = line.text("SYURIYOURIYU");
  d.reasonCode = line.integer("SYURIYOU_CODE");
  d.pickupDay = line.day("HIKIAGE_DAY");
  d.pickupTime = line.text("HIKIAGE_TIME");
  if (line.integer("HIKI_TAN_F"))
    for (const char *column : {"HIKI_TAN_F", "HIKI_BUNRUI_F", "HIKI_NAME", "HIKI_YUBIN", "HIKI_ADRESS",
             "HIKI_TATEMONO", "HIKI_TEL"})
      d.pickupAddress << Parameter{column, line[column]};
  return d;
}

bool isApart(QDate day, const Row &line, QDate endOfAll) {
  const QDate end = line.day(endDay);
  const bool hasLeft = end.isValid() && end < day && end != endOfAll;
  return hasLeft || (Month(day) < Month::current() && cameOn(line) > day);
}

static bool isCard(const Record &cardOrRecord) { return cardOrRecord.table == "HON_MASTER"; }

QDate endOfAll(const Record &of) {
  const bool rents = isCard(of) && of.integer("REN_F") != Renting::Ended;
  return rents ? QDate() : of.day("RENTARU_END_DAY");
}

QString endReasonCode(const Record &of) { return isCard(of) ? "SYURIYOU_CODE" : "SYURIYORIYU_CODE"; }

void endRentals(Record &of, const Decision &d) {
  put(of, 0, {{"RENTARU_END_DAY", d.day}, {"SYURIYORIYU", d.reason}, {endReasonCode(of), d.reasonCode}});
  if (isCard(of))
    put(of, 0,
        {{"RENTARU_END", "一括終了・引上"}, {"REN_F", Renting::Ended}, {"STOP_F", Suspension::None},
            {"RENTARU_KAISI_DAY", Value()}});
}

void markEnd(RowSet &lines, int row, const Decision &d) {
  put(lines, row,
      {{"END", "終了"}, {"END_F", LineEnd::Ended}, {"RENTARU_SYURIXYOU_DAY", d.day},
          {"SYURIYOURIYU", d.reason}, {"SYUIYOU_CODE", d.reasonCode}, {"HIKIAGE_DAY", {}},
          {"HIKIAGE_TIME", {}}});
  if (isDiscount(lines[row])) return;  // it goes with the goods
  put(lines, row, {{"HIKIAGE_DAY", d.pickupDay}, {"HIKIAGE_TIME", d.pickupTime}});
  put(lines, row, d.pickupAddress);
}

void showPeriod(RowSet &lines, int row, qint64 period) {
  const auto todayIf = [&](Period::Code chosen) {
    return period == chosen ? Value(Clock::today()) : Value();
  };
  put(lines, row,
      {{"RENTARU_KIKAN_F", period}, {"RENTARU_KIKAN", chargedPeriods.text(period)},
          {"HANTUKI_DAY", todayIf(Period::Half)}, {"KIXYUSI_DAY", todayIf(Period::NoCharge)}});
}

// What came while he was away is no part of that stay, and is charged on.
QString notSuspended(const RowSet &lines, const Stays &stays) {
  if (!isAway(stays)) return {};
  QStringList goods;
  QDate last;
  for (const Row &line : lines.all())
    if (line.integer("END_F") != LineEnd::Ended && !isAway(staysOf(line, stays))) {
      goods << line.text("HINMEI");
      last = qMax(last, cameOn(line));
    }
  if (goods.isEmpty()) return {};
  return "休止開始日の後に届いた商品は、休止になりません（" + goods.join("、") +
         "）。\n休止にする場合は、休止開始日を" + display(last) + "以降にしてください。";
}

QList<Row> lineWords(const QList<Row> &lines, QDate (*start)(const Row &), Month month) {
  static const QString ofLine = R"(
      select KUBUN, KEIZOKU_DAY(KUBUN, :START%1, :NYUIN_DAY%1, :TAIIN_DAY%1, :RENTARU_SYURIXYOU_DAY%1) DAY2,
        HIYOU_MOJI(:HIYOU_F%1, :SEIKATUHOGO_F%1) HIYOU,
        (select RIYOU from SEIKATUHOGO_T where RIYOU_CODE = :SEIKATUHOGO_F%1) SEIKATUHOGO
      from (select KEIZOKU_KUBUN(:START%1, :END_F%1, :STOP_F%1, :TAIIN_DAY%1, :FIRST) KUBUN
            from RDB$DATABASE))";
  constexpr int atOnce = 20;  // a statement has room for only so many selects
  QList<Row> words;
  for (int first = 0; first < lines.size(); first += atOnce) {
    Parameters values{{"FIRST", month.first()}};
    QStringList selects;
    for (const Row &line : lines.mid(first, atOnce)) {
      const QString n = QString::number(selects.size());
      values << Parameter{"START" + n, start(line)};
      for (const char *column :
          {"END_F", "STOP_F", "NYUIN_DAY", "TAIIN_DAY", "RENTARU_SYURIXYOU_DAY", "HIYOU_F", "SEIKATUHOGO_F"})
        values << Parameter{column + n, line[column]};
      selects << ofLine.arg(n);
    }
    words << connection->rows(selects.join(" union all "), values);
  }
  return words;
}

// Half of the month since its start was for one in which it would be rented on.
static bool isForRentingOn(const Agreed &alone, const Row &line, Month month) {
  const QDate start = line.day(startDay);
  return alone == Agreed{Period::Half} && periodByContract(start, {}, month) == Period::Half &&
         periodByContract(start, line.day(endDay), month) == Period::Full;
}

static Agreed agreedAlone(const Row &line, Month month) {
  const Agreed its = agreedAlone(line);
  return line.has(ofEnd) && isForRentingOn(its, line, month) ? Agreed{} : its;
}

qint64 ownPeriod(const Row &line) { return agreedAlone(line, Month(line.day(endDay))).period; }

qint64 agreedPeriod(const Row &line, const Stays &stays, Month month) {
  const bool endsLater = Month(line.day(endDay)) > month;  // its period is for that month
  const qint64 byStay = std::max<qint64>(Period::Full, periodByStay(staysOf(line, stays), month));
  const Agreed withEnd = endsLater ? Agreed{} : agreedWithEnd(line), alone = agreedAlone(line, month);
  const qint64 period = withEnd.beside(alone.beside(byStay));
  const bool isTyped = period == Period::Half && line.integer("HIWARI_F") == Proration::ByDay;
  return isTyped ? qint64(Period::Full) : period;
}

// In a month of its own: what was agreed for the line was agreed for that of its end.
static void runOn(Transaction &t, Record &line, Month month) {
  const Stays stays = staysOf(t, line.integer("HON_CODE"));
  put(line, 0,
      {{ofAlone, Period::Full}, {ofEnd, {}}, {"KOUKAN_F", {}},
          {"RENTARU_NISUU", daysOfLine(line.row(), stays, month)}});
  showPeriod(line, 0, agreedPeriod(line.row(), stays, month));
}

static void followCard(Transaction &t, Record &line, const Terms &was) {
  const Terms now =
      termsOf(t.row("select * from HON_MASTER where HON_CODE = :USER", {{"USER", line["HON_CODE"]}}));
  if (was.isSelfPay()) line.set("HIYOU_F", now.HIYOU_F);  // he paid for all: there was no choice
  follow(line, was, now);
  if (line.integer("RENTARU_KIKAN_F") == Period::NoCharge) waiveCharge(line, 0);
  splitSales(line, 0);
}

// A month's correction may move an end that was decided since. When it is taken back, that counts again.
static void markEarlierEnd(RowSet &lines, int row, Month corrected) {
  if (lines[row].day(endDay) > corrected.last()) lines.set(row, "MOTO_SYURIXYOU_DAY", lines[row][endDay]);
}

static bool takeBackEarlierEnd(Record &line) {
  if (!line.has("MOTO_SYURIXYOU_DAY")) return false;
  put(line, 0, {{endDay, line["MOTO_SYURIXYOU_DAY"]}, {"MOTO_SYURIXYOU_DAY", {}}});
  return true;
}

// What a line's end consists of
static const QStringList ending{"END", "END_F", endDay, "SYURIYOURIYU", "SYUIYOU_CODE", "HIKIAGE_DAY",
    "HIKIAGE_TIME", "HIKI_TAN_F", "HIKI_BUNRUI_F", "HIKI_NAME", "HIKI_YUBIN", "HIKI_ADRESS", "HIKI_TATEMONO",
    "HIKI_TEL"};
// What one that goes on after all costs, as its last month has it
static const QStringList figures{
    "STANI", "M_TANKA", "M_GENKA", "M_SURIXYOU", "HIYOU_F", "HIWARI_F", "HIWARI_DAY"};

Edited runningOn(const Row &ended) {
  Edited line{ended, ended};
  for (const QString &column : ending) line.set(column, {});
  return line;
}

void chargeAs(RowSet &lines, int row, qint64 period, qint64 HOKEN_RITU) {
  agree(lines, row, agreedAlone(lines[row]));
  showPeriod(lines, row, period);
  if (MEISAI_KEISAN(lines, row, HOKEN_RITU))
    splitSales(lines, row);
  else
    waiveCharge(lines, row);
}

// Nobody fetches it. One that was ended by itself has a pickup all the same.
static bool endedWithGoods(const Row &discount) {
  return discount.integer("END_F") == LineEnd::Ended && !discount.has("HIKIAGE_DAY") &&
         !discount.has("HIKIAGE_TIME");
}

QList<int> endDiscounts(RowSet &lines, const Stays &stays, Month month, qint64 HOKEN_RITU) {
  const auto last = lastEnd(lines.all());
  const auto follows = [&](const Row &line) {
    if (!isDiscount(line) || (last && last->day(endDay) < line.day(startDay))) return false;
    if (line.integer("END_F") != LineEnd::Ended) return last.has_value();
    return endedWithGoods(line) && line.day(endDay) >= month.first();
  };
  QList<int> changed;
  for (int i = 0; i < lines.size(); ++i) {
    const Row was = lines[i];
    if (!follows(was) || (last && (*last)[endDay] == was[endDay])) continue;
    for (const QString &column : ending + QStringList{ofEnd}) lines.set(i, column, {});
    if (last) {
      for (const QString &column : QStringList{"END", "END_F", endDay, "SYURIYOURIYU", "SYUIYOU_CODE", ofEnd})
        lines.set(i, column, (*last)[column]);
      moveEnd(lines, i, *last);
    }
    lines.set(i, "RENTARU_NISUU", daysOfLine(lines[i], stays, month));
    chargeAs(lines, i, agreedPeriod(lines[i], stays, month), HOKEN_RITU);
    changed << i;
  }
  return changed;
}

void endWithOthers(Transaction &t, const Row &voucher) {
  const Parameters given{{"NO", voucher["DEN_NO"]}, {"USER", voucher["HON_CODE"]}, {"ENDED", LineEnd::Ended},
      {"ORDERED", Stage::Ordered}};
  Rows others = t.rows(R"(
      select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID
      where R.HON_CODE = :USER and R.DEN_NO <> :NO and R.END_F = :ENDED
      order by R.OWARI desc, S.HIKIAGE_DAY desc)",
      given);
  others.removeIf([last = others[0].day(endDay)](const Row &l) { return l.day(endDay) != last; });
  // Less may have been agreed for one of them alone. A discount has no pickup.
  const Row other = *std::ranges::min_element(
      others, {}, [](const Row &l) { return std::pair(isDiscount(l), agreedWithEnd(l).period); });
  RowSet lines("DEN_SUB");
  lines.load(t,
      "select * from DEN_SUB where DEN_NO = :NO and MITUMORI_F = :ORDERED and RENTARU_KAISIDAY <= :END",
      given + Parameters{{"END", other[endDay]}});
  QList<qint64> ended;
  for (int i = 0; i < lines.size(); ++i) {
    if (isDiscount(lines[i])) continue;      // it follows
    agree(lines, i, agreedAlone(lines[i]));  // stands, should that end be taken back
    for (const QString &column : ending + QStringList{ofEnd}) lines.set(i, column, other[column]);
    moveEnd(lines, i, other);
    if (!lines[i].has(ofEnd)) leaveEndToContract(lines, i);  // the others' only repeats a stay
    ended << lines[i].integer("NO_ID");
  }
  applyLines(t, lines);
  requestPickups(t, ended);
}

void chargeWithOthers(Transaction &t, const Row &voucher) {
  const Stays stays = staysOf(t, voucher.integer("HON_CODE"));
  RowSet lines("DEN_SUB");
  lines.load(t, "select * from DEN_SUB where DEN_NO = :NO and MITUMORI_F = :ORDERED",
      {{"NO", voucher["DEN_NO"]}, {"ORDERED", Stage::Ordered}});
  for (int i = 0; i < lines.size(); ++i) {
    const Month first(lines[i].day("RENTARU_KAISIDAY"));
    const qint64 agreed = agreedPeriod(lines[i], stays, first);
    lines.set(
        i, "RENTARU_NISUU", qMin(lines[i].integer("RENTARU_NISUU"), daysOfLine(lines[i], stays, first)));
    if (agreed != lines[i].integer("RENTARU_KIKAN_F"))
      chargeAs(lines, i, agreed, voucher.integer("HOKEN_RITU"));
  }
  if (lines.edited().isEmpty()) return;
  applyLines(t, lines);
}

void recordEnd(
    Transaction &t, const Edited &line, Month month, const Terms &was, const PickupOrigin &origin) {
  QStringList changed = ending;
  changed.removeIf([&](const QString &column) { return line[column] == line.was[column]; });
  if (changed.isEmpty()) return;
  const bool ends = line.integer("END_F") == LineEnd::Ended;
  Record rented("DEN_SUB");
  rented.load(t, "select * from DEN_SUB where NO_ID = :LINE", {{"LINE", line["SUBNO_ID"]}});
  if (!rented.size()) return;
  if (ends) markEarlierEnd(rented, 0, month);
  if (ends || !takeBackEarlierEnd(rented)) {
    for (const QString &column : ends ? changed : ending + figures) rented.set(column, line[column]);
    if (!ends) runOn(t, rented, Cycle::read().openMonth());
  }
  if (!ends) followCard(t, rented, was);  // which may have changed while it had ended
  applyLines(t, rented);
  requestPickups(t, {line.integer("SUBNO_ID")}, origin);
  showLife(t, rented.integer("HON_CODE"));
}

void recordStart(Transaction &t, const Edited &line) {
  const Parameters given{{"LINE", line["SUBNO_ID"]}, {"USER", line["HON_CODE"]}, {"WAS", line.was[startDay]}};
  Record rented("DEN_SUB");
  rented.load(t, "select * from DEN_SUB where NO_ID = :LINE and RENTARU_KAISIDAY = :WAS", given);
  if (!rented.size()) return;
  rented.set(startDay, line[startDay]);
  applyLines(t, rented);
  t.run(R"(
      update DEN_MAIN M set REN_SYOU_KAISI_DAY = (
        select min(RENTARU_KAISIDAY) from DEN_SUB where DEN_NO = M.DEN_NO)
      where DEN_NO = :NO and REN_SYOU_KAISI_DAY = :WAS)",
      given + Parameters{{"NO", rented["DEN_NO"]}});
  t.run(R"(
      update HON_MASTER H set RENTARU_KAISI_DAY = (
        select min(RENTARU_KAISIDAY) from RENTARU_TYU where HON_CODE = H.HON_CODE)
      where HON_CODE = :USER and RENTARU_KAISI_DAY = :WAS)",
      given);
  showLife(t, rented.integer("HON_CODE"));
}

static void end(Transaction &t, qint64 HON_CODE, const Decision &d, const PickupOrigin &origin) {
  // An end of the same month may be corrected by another, whichever is the later.
  const Parameters given{{"USER", HON_CODE}, {"DAY", d.day}, {"SINCE", d.of.first()}};
  Record card("HON_MASTER");
  card.load(t, "select * from HON_MASTER where HON_CODE = :USER", given);
  RowSet lines("DEN_SUB");
  lines.load(t,
      "select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID where R.HON_CODE = :USER"
      " and R.OWARI >= :SINCE",
      given);
  QList<qint64> ended;
  for (int i = 0; i < lines.size(); ++i) {
    if (cameOn(lines[i]) > d.day || d.goOn.contains(lines[i].integer("NO_ID")) ||
        isApart(d.day, lines[i], endOfAll(card)))
      continue;
    markEarlierEnd(lines, i, d.of);
    markEnd(lines, i, d);
    fetchAtHome(lines, i, card);
    ended << lines[i].integer("NO_ID");
  }
  applyLines(t, lines);
  requestPickups(t, ended, origin);
  showLife(t, HON_CODE);
  if (t.integer("select count(*) from RENTARU_TYU where HON_CODE = :USER and OWARI > :DAY", given))
    return;  // he rents on after that end
  endRentals(card, d);
  card.apply(t);
}

// Among what he rents, R: an end without a pickup says so where nothing was charged, or all is over.
static const QString neverCameOrIsHis =
    "(R.HIKIAGE_TIME = :STAYS and (R.RENTARU_KIKAN_F = :FREE or R.OWARI < :TODAY))";

void followInspections(Transaction &t, const Value &HON_CODE) {
  const Parameters user{{"USER", HON_CODE}};
  const Concerned now = concerned(t.row("select * from HON_MASTER where HON_CODE = :USER", user));
  for (const Row &i : t.rows(QString(R"(
           select * from (
             select I.*, iif(exists (select 1 from RENTARU_TYU R where R.HON_CODE = I.HON_CODE
               and R.NEBIKI_F is distinct from :DISCOUNT and I.VISIT <= R.OWARI and %1
               and %2 is not true), :IN_FORCE, :RETIRED) STATE
             from (
               select P.*, coalesce((select max(YOTEI_DAY) from NIXTUPOU_YOTEI
                 where CODE = P.HON_CODE and TENKEN_NO = P.TENKEN_NO), P.YOTEI_DAY) VISIT
               from RENTARU_TENKEN P
               where HON_CODE = :USER and KANRIXYOU_F = :PLANNED and YOTEI_DAY >= :SINCE) I)
           where MUKOU_F <> STATE)")
                                 .arg(isInspected("I", "I.VISIT"), neverCameOrIsHis),
           user + Parameters{{"PLANNED", InspectionState::Planned}, {"IN_FORCE", InspectionForce::InForce},
                      {"RETIRED", InspectionForce::Retired}, {"SINCE", inspectedSince()},
                      {"DISCOUNT", LineKind::Discount}, {"STAYS", notFetched}, {"FREE", Period::NoCharge}})) {
    const Parameters one =
        user + Parameters{{"NUMBER", i["TENKEN_NO"]}, {"STATE", i["STATE"]}, {"DAY", i["VISIT"]},
                   {"STAFF", now.staff}, {"STAFFCODE", now.staffCode}};
    t.run(
        "update RENTARU_TENKEN set MUKOU_F = :STATE, YOTEI_DAY = :DAY, SYAIN = :STAFF,"
        " SYAIN_CODE = :STAFFCODE where HON_CODE = :USER and TENKEN_NO = :NUMBER",
        one);
    t.run("delete from NIXTUPOU_YOTEI where CODE = :USER and TENKEN_NO = :NUMBER", one);
    if (i.integer("STATE") == InspectionForce::InForce)
      schedule(t, now,
          {.day = i.day("VISIT"),
              .BUNRUI_F = ScheduleKind::Inspection,
              .YOTEI_COUDOU_CODE = i.integer("KOUDOU_CODE"),
              .YOTEI = i.text("BIKOU"),
              .TENKEN_NO = i.integer("TENKEN_NO"),
              .KENMEI_F = Business::Rental});
  }
}

// The month that follows has other stays now. While he seemed to be away all of it, nobody had to look at
// what its lines cost: nor could anybody say whether an end was for half of it.
static void chargeAnew(Transaction &t, qint64 HON_CODE, const Stays &before, const Stays &now, Month month) {
  const Row card = t.row("select * from HON_MASTER where HON_CODE = :USER", {{"USER", HON_CODE}});
  const auto charged = [&](const Row &line, const Stays &stays) {
    return isAwayAll(line, stays, month) ? 0 : agreedPeriod(line, stays, month);
  };
  RowSet lines("DEN_SUB");
  lines.load(t,
      "select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID"
      " where R.HON_CODE = :USER and R.HAJIME <= :LAST and R.OWARI >= :FIRST",
      {{"USER", HON_CODE}, {"FIRST", month.first()}, {"LAST", month.last()}});
  QStringList ended;
  for (int i = 0; i < lines.size(); ++i) {
    if (const qint64 days = daysOfLine(lines[i], now, month); days != daysOfLine(lines[i], before, month))
      lines.set(i, "RENTARU_NISUU", days);
    const qint64 period = charged(lines[i], now), was = charged(lines[i], before);
    if (!period || period == was) continue;
    chargeAs(lines, i, period, termsOf(card).HOKEN_RITU);
    const bool endsThen = lines[i].has(endDay) && lines[i].day(endDay) <= month.last();
    if (!was && endsThen && !lines[i].has(ofEnd)) ended << lines[i].text("HINMEI");
  }
  applyLines(t, lines);
  const QString then = month.text();
  if (!ended.isEmpty())
    t.tell(then + "分も、請求されるようになりました。\n" + then + "に終了した商品（" + ended.join("、") +
           "）の請求期間を、「レンタル内容変更」で確認してください。");
}

// A return undoes what a later month has suspended after it.
static QString suspendedNoLonger(const Stays &before, const Stays &now, Month of) {
  if (!isAway(before) || isAway(now)) return {};
  const std::set<QDate> &anew = before.last().anew;
  const auto day = anew.upper_bound(of.last());
  if (day == anew.end()) return {};
  return display(*day) + "からの休止は、取り消されました。\n今も休止中の場合は、もう一度休止にしてください。";
}

void recordDecisions(
    Transaction &t, qint64 HON_CODE, const QList<Decision> &decisions, const PickupOrigin &origin) {
  if (decisions.isEmpty()) return;
  const Stays before = staysOf(t, HON_CODE);
  storeStays(t, HON_CODE, decisions);
  const Stays now = staysOf(t, HON_CODE);
  t.tell(suspendedNoLonger(before, now, decisions.last().of));
  for (const Decision &d : decisions)
    if (d.what == Decision::End) end(t, HON_CODE, d, origin);
  chargeAnew(t, HON_CODE, before, now, Cycle::read().openMonth());
}
