#include "exchange.h"

#include "app/goods.h"
#include "app/working_dates.h"
#include "decision.h"
#include "vouchers/terms.h"

static const QString startDay = "RENTARU_KAISIDAY", endDay = "RENTARU_SYURIXYOU_DAY",
                     periodOfEnd = "SYURIXYOU_KIKAN_F";

static bool hasEnded(const Row &l) { return l.integer("END_F") == LineEnd::Ended; }
static bool isCharged(const Row &l) {
  return !isDiscount(l) && l.integer("M_KINGAKU") && l.integer("RENTARU_KIKAN_F") != Period::NoCharge;
}

// In the month of its end, which may follow the one that is open
static bool isInFull(const Row &l, Month open) {
  const bool endsLater = Month(l.day(endDay)) > open;
  return isCharged(l) && l.integer(endsLater ? periodOfEnd : "RENTARU_KIKAN_F") <= Period::Full &&
         l.integer("HIWARI_F") != Proration::ByDay;
}

static bool replaces(const Row &come, const Row &gone) {
  return !hasEnded(come) && isCharged(come) && come.text("SERVISE_CODE") == gone.text("SERVISE_CODE") &&
         come.day(startDay) > gone.day(startDay) && Month(come.day(startDay)) == Month(gone.day(endDay));
}

void askAboutExchanges(Transaction &t, RowSet &lines, const Keep &isNew, qint64 HOKEN_RITU) {
  const auto amount = [](const Row &l) {
    return "「" + l.text("HINMEI") + "」（" + display(l["M_SEIKYU"], Look::Amount) + "円）";
  };
  const Month open = Cycle::read().openMonth();
  for (int i = 0; i < lines.size(); ++i) {
    const Row gone = lines[i];
    if (!hasEnded(gone) || !isInFull(gone, open)) continue;
    QStringList instead;
    bool isKnown = true;
    for (const Row &come : lines.all())
      if (replaces(come, gone)) {
        instead << amount(come);
        isKnown &= !isNew(gone) && !isNew(come);
      }
    const QString month = QString("%1月分").arg(gone.day(endDay).month());
    if (isKnown || t.asks(display(gone[endDay]) + "に終了する" + amount(gone) + "は、" + month +
                              "が全月分の請求です。\n同じサービスの" + instead.join("と") + "も、" + month +
                              "から請求します。\n\n両方を請求しますか。",
                       "両方を請求", "新しい商品だけ請求", true))
      continue;
    lines.set(i, periodOfEnd, Period::NoCharge);
    if (Month(gone.day(endDay)) <= open) chargeAs(lines, i, Period::NoCharge, HOKEN_RITU);
  }
}

void askAboutExchanges(Transaction &t, const Row &voucher) {
  RowSet lines("DEN_SUB");
  lines.load(t,
      "select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID"
      " where R.HON_CODE = :USER and R.OWARI >= :FIRST order by S.NO_ID",
      {{"USER", voucher["HON_CODE"]}, {"FIRST", Month(voucher.day("REN_SYOU_KAISI_DAY")).first()}});
  const auto isOfVoucher = [&](const Row &line) { return line["DEN_NO"] == voucher["DEN_NO"]; };
  askAboutExchanges(t, lines, isOfVoucher, voucher.integer("HOKEN_RITU"));
  applyLines(t, lines);
}
