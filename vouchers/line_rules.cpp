#include "line_rules.h"

#include "charge.h"
#include "platform/database/month.h"

static Case halvedDays(const Value &period, const Row &charged) {
  return {period == Value(Period::Half) && charged.integer("HIWARI_F") == Proration::ByDay,
      "半月の場合は日割区分を通常にしていしてください"};
}

Case halvedDays(const Row &line) { return halvedDays(line["RENTARU_KIKAN_F"], line); }

void halfMonthOrByDay(Record &record, const QString &period) {
  record.check(period, [](const Row &r, const Value &v) { refuseAny({halvedDays(v, r)}); });
  record.check("HIWARI_F", [=](const Row &r, const Value &v) {
    if (v == Value(Proration::ByDay) && r.integer(period) == Period::Half)
      throw Refused("日割にする場合は、期間を全月にしてください");
  });
}

void priceByMonth(RowSet &lines, qint64 HOKEN_RITU) {
  QStringList products;
  for (const Row &line : lines.all()) products << QString::number(line.integer("SYOHIN_CODE"));
  if (products.isEmpty()) return;
  RowSet prices;
  prices.load(QString("select SYOCODE, STANI, M_TANKA, M_GENKA from SYOHIN_T where SYOCODE in (%1)")
                  .arg(products.join(',')));
  for (int i = 0; i < lines.size(); ++i) {
    const int product = prices.find("SYOCODE", lines[i]["SYOHIN_CODE"]);
    if (lines[i].integer("HIWARI_F") != Proration::ByDay || product < 0) continue;
    lines.copy(i, prices[product], {{"STANI", "STANI"}, {"M_TANKA", "M_TANKA"}, {"M_GENKA", "M_GENKA"}});
    lines.set(i, "HIWARI_F", Proration::None);
    MEISAI_KEISAN(lines, i, HOKEN_RITU);
  }
}

void limitTaxRate(RowSet &rows) {
  rows.check("ZEIRITU", [](const Row &, const Value &v) {
    const auto *rate = std::get_if<Decimal>(&v);
    if (rate && (*rate < 0 || *rate >= 1))
      throw Refused("税率は、0以上1未満で入力してください。（10%は0.1）", "ZEIRITU");
  });
}

void checkRentalStart(QDate start, Month open, QDate today) {
  refuseAny({
      {!start.isValid(), "商品レンタル開始日が、正しく入力されていません。"},
      {start >= today.addMonths(1).addDays(-10), "20日先以降は、入力できません。"},
      {start < open.first(), "前月以前は、入力できません。" + claimedApart},
  });
}

Case impossibleDays(qint64 days, int daysInMonth) {
  return {days < 0 || days > daysInMonth, "ありえない月日数が、入力されています", "RENTARU_NISUU"};
}

void limitMonthDays(Record &record, int daysInMonth) {
  record.check("RENTARU_NISUU", [=](const Row &, const Value &days) {
    if (days.index()) refuseAny({impossibleDays(std::get<qint64>(days), daysInMonth)});
  });
}

Case productMissing(const Row &line) {
  return needs(line, "SYOHIN_CODE", "商品をテーブルから選択してください。");
}

Case quantityMissing(const Row &line, const QString &message) {
  return {line.integer("M_SURIXYOU") < 1, message, "M_SURIXYOU"};
}

QList<Case> lentLineChecks(const Row &line) {
  const bool claimed = line.integer("HIYOU_F") != CostClass::SelfPay;
  return {
      productMissing(line),
      quantityMissing(line, chooseQuantity),
      needs(line, "SERVISE_CODE", "サービス名が選択されていません。", claimed).at("SYOHIN_CODE"),
  };
}

Case ofLine(const Row &line, const Case &c) {
  return {c.holds, "「" + line.text("HINMEI") + "」　" + c.message, "HINMEI"};
}

QList<Case> refusalsOf(const RowSet &lines, const std::function<QList<Case>(const Row &)> &ofOne) {
  QList<Case> all;
  for (int i = 0; i < lines.size(); ++i)
    if (const Row line = lines[i]; lines.isNew(i))
      for (const Case &c : ofOne(line)) all << ofLine(line, c);
  for (const Edited &line : lines.edited()) {
    const QList<Case> now = ofOne(line), before = ofOne(line.was);
    for (int i = 0; i < now.size(); ++i)
      if (!before[i].holds) all << ofLine(line, now[i]);
  }
  return all;
}
