#include "later.h"

#include "activity/codes.h"
#include "activity/reports/report.h"
#include "activity/schedule.h"
#include "app/goods.h"
#include "app/numbers.h"
#include "app/working_dates.h"
#include "header_rules.h"
#include "platform/database/batch.h"
#include "save.h"
#include "trips.h"

static QString named(const Row &line) { return display(line["NOUHIN_DAY"]) + "　" + line.text("HINMEI"); }

// Where several goods were due before the typed day, it may be that of all or only of the rest. A day that is
// past says when the first came: that matters where it would take a line out of the month that it began in.
static QList<int> mayHaveCome(const Voucher &v) {
  const QDate typed = v.header.day("NOUHIN_DAY"), today = Clock::today();
  const bool rented = v.header.integer("KENMEI_F") == Business::Rental && !isDemo(v.header.row());
  const auto goods = std::ranges::count_if(v.lines.all(), std::not_fn(isDiscount));
  QList<int> lines;
  for (int i = 0; goods > 1 && i < v.lines.size(); ++i) {
    const QDate due = v.lines[i].day("NOUHIN_DAY");
    const bool matters = typed > today || (rented && Month(due) < Month(typed));
    if (!isDiscount(v.lines[i]) && due.isValid() && due <= today && matters) lines << i;
  }
  return lines;
}

// Of these lines; nothing where he thinks better of it
static std::optional<QList<qint64>> cameAsPlanned(
    const Voucher &v, const QList<int> &lines, QDate others, const QString &why = {}) {
  QStringList goods;
  for (const int i : lines) goods << named(v.lines[i]);
  const auto ticked = v.ticks(why + "予定どおりに届いた商品を選択してください。\nそのほかの商品の配送日を、" +
                                  display(others) + "にします。",
      goods);
  if (!ticked) return {};
  QList<qint64> came;
  for (const int i : *ticked) came << v.lines[lines[i]].integer("NO_ID");
  return came;
}

void askWhatHasCome(Voucher &v) {
  whenMoved(v.header, "NOUHIN_DAY", [&v](QDate before) {
    const QDate typed = v.header.day("NOUHIN_DAY");
    if (!before.isValid() || !typed.isValid() || typed == before) return;
    v.came = {};
    if (!typedDay(v.header, "NOUHIN_DAY").isValid())  // it came as planned, though somebody came again
      for (const Edited &line : v.lines.edited())
        if (const int its = v.lines.find("NO_ID", line["NO_ID"]); its >= 0)
          v.lines.set(its, "NOUHIN_DAY", line.was["NOUHIN_DAY"]);
    const QList<int> lines = mayHaveCome(v);
    if (lines.isEmpty()) return;
    const auto came = cameAsPlanned(v, lines, typed);
    if (!came) return v.header.unchecked([&] { v.header.set("NOUHIN_DAY", before); });
    v.came = *came;
  });
}

// Whoever met somebody may have left some of the goods, or all of another voucher, that were put off with the
// rest.
static void leaveWhatHasStayed(const Voucher &v, QMap<qint64, QDate> &again) {
  QList<int> lines;
  for (int i = 0; i < v.lines.size(); ++i)
    if (again.contains(v.lines[i].integer("NO_ID"))) lines << i;
  if (lines.isEmpty()) return;
  const Value planned = v.lines[lines[0]]["NOUHIN_DAY"];
  if (!connection->integer(R"(
          select count(*) from NIXTUPOU_YOTEI_ZUMI V join NIXTUPOU_MASTER L on L.YOTEI_NOID = V.NO_ID
          where V.CODE = :USER and :PLANNED in (V.HAISOU_DAY, V.YOTEI_DAY) and V.BUNRUI_F = :DRIVE
            and L.KEXTUKA_T = :FAILED)",
          {{"USER", v.header["HON_CODE"]}, {"PLANNED", planned}, {"DRIVE", ScheduleKind::Delivery},
              {"FAILED", ActionResult::Failed}}))
    return;
  const auto came =
      cameAsPlanned(v, lines, again.last(), "日報では、" + display(planned) + "の配送は「不成立」でした。\n");
  if (!came) throw Refused("");  // back to the list
  for (const qint64 line : *came) again.remove(line);
}

// Whoever was there in vain has come again: since then the goods are there.
static void takeSecondVisits(Voucher &v) {
  QMap<qint64, QDate> again = [&v] {
    Transaction t;
    return comingOrCameAgain(t, v.header["DEN_NO"]);
  }();
  if (v.header.integer("KENMEI_F") == Business::Rental && !isDemo(v.header.row()))  // begins in an open month
    again.removeIf([open = Cycle::read().openMonth().first()](const auto &line) { return *line < open; });
  leaveWhatHasStayed(v, again);
  if (again.isEmpty()) return;
  const auto comesOn = [&v](int i, QDate day) {
    if (!v.lines[i].has("KAISI_YOTEI_DAY"))  // whoever completes it is asked since when it is charged
      v.lines.set(i, "KAISI_YOTEI_DAY", v.lines[i]["RENTARU_KAISIDAY"]);
    v.lines.set(i, "NOUHIN_DAY", day);
    const QDate start = v.lines[i].day("RENTARU_KAISIDAY");
    if (!start.isValid() || start >= day) return;
    v.lines.set(i, "RENTARU_KAISIDAY", day);
    if (Month(start) != Month(day)) v.lines.set(i, "KAKUNIN", "確認");
  };
  QDate first;
  for (int i = 0; i < v.lines.size(); ++i) {
    if (isDiscount(v.lines[i])) continue;
    const QDate day = again.value(v.lines[i].integer("NO_ID"), v.lines[i].day("NOUHIN_DAY"));
    comesOn(i, day);
    if (day.isValid()) first = first.isValid() ? qMin(first, day) : day;
  }
  for (int i = 0; i < v.lines.size(); ++i)
    if (isDiscount(v.lines[i])) comesOn(i, first);
  v.header.set("NOUHIN_DAY", first);
}

void takeWhatHasCome(Voucher &v) {
  const auto isItsOwn = [demo = isDemo(v.header.row())](const Row &line) {
    return demo || line.integer("MITUMORI_F") != Stage::DemoOrdered;  // else it was only lent
  };
  v.lines.filter(isItsOwn);
  takeSecondVisits(v);
  const QDate today = Clock::today();
  QDate first;
  for (const Row &line : v.lines.all())
    if (const QDate day = line.day("NOUHIN_DAY"); day.isValid() && (!first.isValid() || day < first))
      first = day;
  const auto waits = [=](const Row &line) {
    const QDate day = line.day("NOUHIN_DAY");
    return !isDiscount(line) && day > today && Month(day) > Month(first);
  };
  QString later;
  for (const Row &line : v.lines.all())
    if (waits(line)) later += "\n" + named(line);
  if (later.isEmpty()) return;
  v.lines.filter([=](const Row &line) { return isItsOwn(line) && !waits(line); });
  v.totals(v.header, v.lines);
  v.tell("次の商品は、翌月以降の配送予定です。完了の時に、別の伝票に移します。" + later +
         "\n\nすでに届いている場合は、先に納品・引上予定表で予定日を変更してください。");
}

// The insurance pays up to the same limit, however many vouchers there are.
static void leaveLimit(Voucher &v, Record &rest) {
  if (v.header.integer("HOKEN_F") != Cover::Insured) return;
  v.totals(v.header, v.lines);
  const Decimal limit = v.header.decimal("GM_SIKIXYU_GEND"),
                left = limit - qMin(limit, Decimal(qMax<Yen>(0, v.header.integer("HOKENTAISYOU_GAKU"))));
  put(rest, 0, {{"GM_SIKIXYU_GEND", left}, {"HOKEN_F", left > 0 ? Cover::Insured : Cover::Uninsured}});
}

Value moveToOwnVoucher(Transaction &t, Voucher &v, const QList<qint64> &some) {
  const Row whole = t.row("select * from DEN_MAIN where DEN_NO = :NO", {{"NO", v.header["DEN_NO"]}});
  Record rest("DEN_MAIN");
  rest.start();
  for (const Column &c : *whole.columns) rest.set(c.name, whole[c.name]);
  put(rest, 0, {{"DEN_NO", newNumber(t)}, {"REVISION", 0}, {"KANRIXYOU_F", Progress::Open}});
  leaveLimit(v, rest);
  const Parameters moved{{"OTHER", rest["DEN_NO"]}};
  for (const QString &ids : numberLists(some)) {
    t.run(QString("update DEN_SUB set DEN_NO = :OTHER where NO_ID in (%1)").arg(ids), moved);
    t.run(QString("update HAXTUTIXYUSYO set MOTO_DEN_NO = coalesce(MOTO_DEN_NO, DEN_NO) where SUB_NO in (%1)")
              .arg(ids));
    for (const QString table : {"HAXTUTIXYU_T", "HAXTUTIXYUSYO", "HAISOU_YOTEI"})
      t.run(QString("update %1 set DEN_NO = :OTHER where SUB_NO in (%2)").arg(table, ids), moved);
  }
  RowSet lines("DEN_SUB");
  lines.load(t, "select * from DEN_SUB where DEN_NO = :OTHER", moved);
  v.totals(rest, lines);
  rest.apply(t);
  return rest["DEN_NO"];
}

void leaveWhatComesLater(Transaction &t, Voucher &v) {
  const Parameters given{{"NO", v.header["DEN_NO"]}, {"STAGE", v.header["MITUMORI_F"]}};
  QList<qint64> later;
  for (const Row &line :
      t.rows("select NO_ID from DEN_SUB where DEN_NO = :NO and MITUMORI_F = :STAGE", given))
    if (v.lines.find("NO_ID", line["NO_ID"]) < 0) later << line.integer("NO_ID");
  if (later.isEmpty()) return;
  const Value rest = moveToOwnVoucher(t, v, later);
  giveVisits(t, v.header["DEN_NO"], rest);  // that of a day on which only some of it has come
  shareVisits(t, v.header["DEN_NO"], rest);
  for (const Value &voucher : {rest, v.header["DEN_NO"]}) planTrips(t, voucher);
  for (const auto &[line, day] : comingAgain(t, rest).asKeyValueRange()) moveTrips(t, rest, {line}, day);
  v.tell("翌月以降に届く商品は、伝票番号 " + display(rest) + " に移しました。");
}

QDate comesOn(const Voucher &v, const Row &line) {
  const QDate typed = typedDay(v.header, "NOUHIN_DAY"), planned = line.day("NOUHIN_DAY");
  const auto isOnIt = [&](const Row &l) { return !isDiscount(l) && !v.came.contains(l.integer("NO_ID")); };
  if (!typed.isValid() || !isOnIt(line)) return planned;
  QDate first = planned;
  for (const Row &other : v.lines.all())
    if (isOnIt(other)) first = qMin(first, other.day("NOUHIN_DAY"));
  return planned <= qMax(first, typed) ? typed : planned;
}

namespace {
struct Outlook {  // as seen from the day of the completion
  QDate last;     // when all will be there, or done
  QString later;  // what isn't yet, in words
  bool someAreDue = false;
};

Outlook outlook(const Voucher &v, QDate done) {
  const Row h = v.header.row();
  if (h.integer("KENMEI_F") == Business::Renovation) {
    const QDate end = h.day("KOUJI_DAY2");
    return {qMax(done, end), end > done ? display(end) : QString(), h.day("KOUJI_DAY1") <= done};
  }
  Outlook all{done, {}};
  for (const Row &line : v.lines.all()) {
    if (isDiscount(line)) continue;
    const QDate day = comesOn(v, line);
    if (day > done) all.later += "\n" + display(day) + "　" + line.text("HINMEI");
    all.someAreDue |= day <= done;
    all.last = qMax(all.last, day);
  }
  return all;
}
}  // namespace

QDate completedAhead(const Voucher &v, const QString &completion) {
  const QDate done = v.header.day(completion);
  if (!done.isValid() || done < Clock::today()) return {};  // he has typed on which day they came
  const Outlook all = outlook(v, done);
  return all.later.isEmpty() || all.someAreDue ? QDate() : all.last;
}

void askWhenItComes(Transaction &t, Voucher &v, const QString &completion) {
  const QDate done = v.header.day(completion);
  if (done < Clock::today()) return;
  const Outlook all = outlook(v, done);
  if (all.later.isEmpty()) return;
  const bool works = v.header.integer("KENMEI_F") == Business::Renovation;
  const bool haveCome =
      all.someAreDue &&
      (works ? t.asks("完成日は、" + all.later + "の予定です。\n工事は、もう終わりましたか。", "終わった",
                   "予定日に終わる")
             : t.asks("次の商品は、配送予定日がまだ来ていません。" + all.later + "\n\nもう届きましたか。",
                   "届いた", "予定日に届ける", true));
  if (!haveCome) v.header.unchecked([&] { v.header.set(completion, all.last); });
}
