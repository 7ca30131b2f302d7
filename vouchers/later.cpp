#include "later.h"

#include "activity/schedule.h"
#include "app/goods.h"
#include "app/numbers.h"
#include "header_rules.h"
#include "platform/database/batch.h"
#include "trips.h"

static QString named(const Row &line) { return display(line["NOUHIN_DAY"]) + "　" + line.text("HINMEI"); }

void askWhatHasCome(Voucher &v) {
  whenMoved(v.header, "NOUHIN_DAY", [&v](QDate before) {
    const QDate typed = v.header.day("NOUHIN_DAY"), today = Clock::today();
    if (!before.isValid() || typed == before) return;
    v.came = {};
    if (typed <= today) return;
    QStringList due;
    QList<qint64> lines;
    int goods = 0;
    for (const Row &line : v.lines.all()) {
      if (isDiscount(line)) continue;
      ++goods;
      if (!line.has("NOUHIN_DAY") || line.day("NOUHIN_DAY") > today) continue;
      due << named(line);
      lines << line.integer("NO_ID");
    }
    if (goods < 2 || due.isEmpty()) return;  // the only one has not come
    const auto came = v.ticks(
        "すでに届いている商品を選択してください。\nそのほかの商品を" + display(typed) + "に移します。", due);
    if (!came) return v.header.unchecked([&] { v.header.set("NOUHIN_DAY", before); });
    for (const int i : *came) v.came << lines[i];
  });
}

void takeWhatHasCome(Voucher &v) {
  const QDate today = Clock::today();
  QDate first;
  for (const Row &line : v.lines.all())
    if (const QDate day = line.day("NOUHIN_DAY"); day.isValid() && (!first.isValid() || day < first))
      first = day;
  const auto isDue = [=](const Row &line) { return isDiscount(line) || line.day("NOUHIN_DAY") <= today; };
  const auto waits = [=](const Row &line) {
    return !isDue(line) && Month(line.day("NOUHIN_DAY")) > Month(first);
  };
  QString later, missing;
  for (const Row &line : v.lines.all())
    if (!isDue(line)) (waits(line) ? later : missing) += "\n" + named(line);
  if (!later.isEmpty()) {
    v.lines.filter([=](const Row &line) { return !waits(line); });
    v.totals(v.header, v.lines);
    v.tell("次の商品は、翌月以降の配送予定です。完了の時に、別の伝票に移します。" + later +
           "\n\nすでに届いている場合は、先に納品・引上予定表で予定日を変更してください。");
  }
  if (first <= today && !missing.isEmpty())  // else all of it may have come early
    v.tell("次の商品は、配送予定日がまだ来ていません。" + missing +
           "\n\n完了すると、すべて届いたことになります。届いていない場合は、届いてから完了してください。");
}

// The insurance pays up to the same limit, however many vouchers there are.
static void leaveLimit(Voucher &v, Record &rest) {
  if (v.header.integer("HOKEN_F") != Cover::Insured) return;
  v.totals(v.header, v.lines);
  const Decimal limit = v.header.decimal("GM_SIKIXYU_GEND"),
                left = limit - qMin(limit, Decimal(qMax<Yen>(0, v.header.integer("HOKENTAISYOU_GAKU"))));
  put(rest, 0, {{"GM_SIKIXYU_GEND", left}, {"HOKEN_F", left > 0 ? Cover::Insured : Cover::Uninsured}});
}

void leaveWhatComesLater(Transaction &t, Voucher &v) {
  const Parameters given{{"NO", v.header["DEN_NO"]}, {"STAGE", v.header["MITUMORI_F"]}};
  Rows later = t.rows("select NO_ID from DEN_SUB where DEN_NO = :NO and MITUMORI_F = :STAGE", given);
  later.removeIf([&](const Row &line) { return v.lines.find("NO_ID", line["NO_ID"]) >= 0; });
  if (later.isEmpty()) return;

  const Row whole = t.row("select * from DEN_MAIN where DEN_NO = :NO", given);
  Record rest("DEN_MAIN");
  rest.start();
  for (const Column &c : *whole.columns) rest.set(c.name, whole[c.name]);
  put(rest, 0, {{"DEN_NO", newNumber(t)}, {"REVISION", 0}, {"KANRIXYOU_F", Progress::Open}});
  leaveLimit(v, rest);
  const Parameters moved{{"LATER", rest["DEN_NO"]}};
  for (const QString &some : numberLists(later, "NO_ID")) {
    t.run(QString("update DEN_SUB set DEN_NO = :LATER where NO_ID in (%1)").arg(some), moved);
    for (const QString table : {"HAXTUTIXYU_T", "HAISOU_YOTEI"})
      t.run(QString("update %1 set DEN_NO = :LATER where SUB_NO in (%2)").arg(table, some), moved);
  }
  RowSet lines("DEN_SUB");
  lines.load(t, "select * from DEN_SUB where DEN_NO = :LATER", moved);
  v.totals(rest, lines);
  rest.apply(t);
  shareVisits(t, v.header["DEN_NO"], rest["DEN_NO"]);
  for (const Value &voucher : {rest["DEN_NO"], v.header["DEN_NO"]}) planTrips(t, voucher);
  v.tell("翌月以降に届く商品は、伝票番号 " + display(rest["DEN_NO"]) + " に移しました。");
}
