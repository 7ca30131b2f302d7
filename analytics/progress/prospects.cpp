// The stock of prospects, by staff member and the month in which they are due.
#include "activity/doors.h"
#include "activity/prospects/prospect.h"
#include "analytics/board.h"

using namespace analytics;

namespace {
constexpr int buckets = 9;  // the last takes all later months too

Month monthOf(int bucket) { return Month(Scope::thisMonth().first) + bucket; }
bool isLast(int bucket) { return bucket == buckets - 1; }
QString labelOf(int bucket) { return monthOf(bucket).text() + (isLast(bucket) ? "以降" : ""); }
QString headingOf(int bucket) {
  return isLast(bucket) ? "8ヶ月以降"
                        : QStringList{"当月", "翌月"}.value(bucket, QString("%1ヵ月後").arg(bucket));
}

void openBucket(Screen &s, int bucket) {
  const Prospects p =
      isLast(bucket) ? Prospects{.from = monthOf(bucket).first()} : Prospects{.due = monthOf(bucket)};
  needRows({p.rows(), p.with()}, "期限内の見込みは、ありません");
  p.hand();
  if (isLast(bucket))
    s.show<TMIKOMI_ITIRANZENFRM>(&s);
  else
    s.show<TMIKOMI_ITIRANZENKIKANFRM>(&s);
}

QWidget *totals(Listing &s) {
  QList<QWidget *> cards;
  for (int b = 0; b < buckets; ++b) {
    const auto total = [&](const char *name) { return s.rows.total(name + QString::number(b)).rounded(); };
    cards << card(s, headingOf(b),
        {s.note(labelOf(b)), new Board(&s, {"件数 見込額", {{{}, {total("KEN"), total("GAKU")}}}})},
        {{"内容", [b](Screen &s) { openBucket(s, b); }}});
  }
  return evenly(s, cards);
}
}  // namespace

SCREEN(TMIKOMI_SAKIKAKUNINFRM1) {
  const Prospects open{.from = monthOf(0).first()};
  QStringList sums;
  QList<Field> shown{{"担当", "SYAIN", 12}}, onPaper = shown;
  for (int b = 0; b < buckets; ++b) {
    const QString n = QString::number(b);
    sums << QString("sum(iif(AHEAD = %1, 1, 0)) KEN%1, sum(iif(AHEAD = %1, GAKU, 0)) GAKU%1").arg(n);
    shown << Field{"\n件数", "KEN" + n, 4, Look::Amount}
          << Field{headingOf(b) + "\n見込額", "GAKU" + n, 9, Look::Amount};
    onPaper << countOf("件", "KEN" + n) << sumOf(labelOf(b).mid(2) + "\n見込み額", "GAKU" + n);
  }
  return showAnalysis(
      owner, {
                 .title = "月　別　ス　ト　ッ　ク　一　覧　",
                 .rows = byStaff(QString(R"(
                     select STAFF, %1
                     from (
                       select coalesce(SYAIN_CODE, 0) STAFF, coalesce(MIKOMI_GAKU, 0) GAKU,
                         minvalue(datediff(month, cast(:FIRST as date), MIKOMI_KIGEN), %2) AHEAD
                       from %3)
                     group by 1)")
                                     .arg(sums.join(", "), QString::number(buckets - 1), open.rows())),
                 .with = open.with(),
                 .columns = shown,
                 .buttons = {printing({"月別ストック一覧", {}, onPaper})},
                 .above = totals,
             });
}
