// What a month costs its user says its record. A bill that was corrected by hand may have said the same
// already.
#include "app/codes.h"
#include "app/working_dates.h"
#include "claims/codes.h"
#include "claims/review/review.h"
#include "records.h"
#include "vouchers/codes.h"

// A temporary voucher's lines get their billing day only from the build. Red and black ones without a day
// leave the share as it was billed.
static const QString onNextBill = R"( from SERVICE_TEIKYOU L
    where L.HON_CODE = :USER and (L.RIYOU_SEIKYU_DAY >= :OPEN or L.RIYOU_SEIKYU_DAY is null
      and (L.TEISEI_DAY is not null or L.D_N in (select NO_ID from SERVICE_MIKEIJOU
        where HON_CODE = :USER and AKA_KURO_F not in (:RED, :BLACK)))) and )";
static const QString charged =
                         "select coalesce(sum(L.RIYOUSA_SEIKYU), 0) MORE, max(L.RIYOU_SEIKYU_DAY) DATED" +
                         onNextBill,
                     ofMonth = "L.NEN = :NEN and L.TUKI = :TUKI and L.TEISEI_DAY is null";
static Parameters nextBillOf(const Value &HON_CODE, QDate open) {
  return {{"USER", HON_CODE}, {"OPEN", open}, {"RED", RecordKind::Red}, {"BLACK", RecordKind::Black}};
}

Yen correctedOnNextBill(qint64 user) {
  const Month next(Cycle::read().firstOpenDay());
  return connection->integer(charged + "L.NEN * 12 + L.TUKI < :NEN * 12 + :TUKI",
      nextBillOf(user, next.first()) + Parameters{{"NEN", next.year}, {"TUKI", next.month}});
}

// His corrections since that month, the latest first. COUNTERED is what records have said of them since, OWN
// what this month's does on the next bill. One that came after the next bill has changed nothing that he
// owes.
static const QString corrections = R"(
    select C.FIRST_DAY, C.NYURIXYOKU_DAY, C.TEISEI_RIYU, C.ZAN_GAKU - C.MOTO_ZAN_GAKU CORRECTED,
      coalesce(sum(T.RIYOUSA_SEIKYU), 0) COUNTERED,
      coalesce(sum(iif(T.NEN = :NEN and T.TUKI = :TUKI and coalesce(T.RIYOU_SEIKYU_DAY, :OPEN) >= :OPEN,
        T.RIYOUSA_SEIKYU, 0)), 0) OWN
    from RIYOU_SEIKYU_TEISEI C
      left join SERVICE_TEIKYOU T on T.HON_CODE = C.HON_CODE and T.TEISEI_DAY = C.FIRST_DAY
    where C.HON_CODE = :USER and C.FIRST_DAY >= :FIRST and not exists (
      select 1 from RIYOU_SEIKYUWORK B left join RIYOU_SEIKYU_TEISEI K
        on K.HON_CODE = B.HON_CODE and K.FIRST_DAY = B.FIRST_DAY
      where B.HON_CODE = C.HON_CODE and B.FIRST_DAY = (
          select min(FIRST_DAY) from RIYOU_SEIKYUWORK where HON_CODE = C.HON_CODE and FIRST_DAY > C.FIRST_DAY)
        and coalesce(K.MOTO_ZAN_GAKU + B.NYUKIN_GOUKEI - B.SEIKYU_GOUKEI, B.ZEN_ZAN) <> C.ZAN_GAKU)
    group by 1, 2, 3, 4 order by 1 desc)";
static Parameters monthOf(const Row &record, QDate open) {
  return {{"USER", record["HON_CODE"]}, {"NEN", record["NEN"]}, {"TUKI", record["TUKI"]},
      {"FIRST", servedIn(record).first()}, {"OPEN", open}};
}
static Yen leftOf(const Row &correction) {
  return correction.integer("CORRECTED") + correction.integer("COUNTERED") - correction.integer("OWN");
}
// As far as both go the same way
static Yen common(Yen more, Yen byHand) {
  return more < 0 ? qBound(more, byHand, Yen(0)) : qBound(Yen(0), byHand, more);
}

static QString question(const Row &record, Yen more, const Row &correction) {
  const auto yen = [](Yen amount) { return display(qAbs(amount), Look::Amount) + "円"; };
  const Yen whole = correction.integer("CORRECTED"), left = leftOf(correction);
  return QString(
      "%1提供分の利用者負担が、%2%3ます。\n"
      "この利用者の%4請求分は、%5に「利用者請求残高訂正」で、%6%7しています。\n"
      "理由：%8\n\n"
      "今回の訂正は、これと同じ内容ですか。同じ内容の場合は、次の請求で二重に%7しません。")
      .arg(servedIn(record).text(), yen(more), more < 0 ? "減り" : "増え",
          (Month(correction.day("FIRST_DAY")) + 1).text(), display(correction.day("NYURIXYOKU_DAY")),
          yen(whole) + (left == whole ? QString() : "（残り" + yen(left) + "）"), more < 0 ? "減ら" : "増や",
          correction.text("TEISEI_RIYU"));
}

SameAsByHand sameAsByHand(Screen &s) {
  return [&s](const QString &question) { return s.asks(question, "同じ内容", "別の内容"); };
}

QList<QDate> saidByHand(const Row &record, Yen more, const SameAsByHand &isSame) {
  const Cycle c = Cycle::read();
  QList<QDate> same;
  if (!c.isClosed(servedIn(record).last())) return same;  // not billed yet
  more += connection->integer(
      charged + ofMonth, nextBillOf(record["HON_CODE"], c.firstOpenDay()) +
                             Parameters{{"NEN", record["NEN"]}, {"TUKI", record["TUKI"]}});
  for (const Row &correction : connection->rows(corrections, monthOf(record, c.firstOpenDay()))) {
    const Yen both = common(more, leftOf(correction));
    if (!both || !(correction.integer("OWN") || isSame(question(record, more, correction)))) continue;
    same << correction.day("FIRST_DAY");
    more -= both;
  }
  return same;
}

void counterByHand(Transaction &t, const Row &record, const QList<QDate> &same) {
  const QDate open = Cycle::locked(t).firstOpenDay();
  const Parameters month = monthOf(record, open);
  const Row now = t.row(charged + ofMonth, nextBillOf(record["HON_CODE"], open) + month);
  Yen more = now.integer("MORE");
  for (const Row &correction : t.rows(corrections, month)) {
    const Yen own = correction.integer("OWN");
    if (!own && !same.contains(correction.day("FIRST_DAY"))) continue;
    // It is the same matter, also once the record says again what was billed.
    const Yen both = common(own && more * own >= 0 ? -own : more, leftOf(correction));
    const Parameters given =
        month + Parameters{{"BILL", correction["FIRST_DAY"]}, {"DAY", now["DATED"]}, {"YEN", -both},
                    {"WORDS", "請求残高訂正"},
                    {"WHAT", (Month(correction.day("FIRST_DAY")) + 1).text() + "請求分で訂正済"}};
    t.run(
        "delete from SERVICE_TEIKYOU where HON_CODE = :USER and TEISEI_DAY = :BILL and NEN = :NEN"
        " and TUKI = :TUKI and coalesce(RIYOU_SEIKYU_DAY, :OPEN) >= :OPEN",
        given);
    if (both)
      t.run(
          "insert into SERVICE_TEIKYOU (HON_CODE, NAME, NEN, TUKI, TEISEI_DAY, RIYOU_SEIKYU_DAY,"
          " SERVICE_NAME, HINMEI, M_SURIXYOU, RIYOUSA_SEIKYU)"
          " select HON_CODE, NAME, :NEN, :TUKI, :BILL, :DAY, :WORDS, :WHAT, 1, :YEN"
          " from HON_MASTER where HON_CODE = :USER",
          given);
    more -= both;
  }
}

void counterAgain(Transaction &t, const Row &correction) {
  for (const Row &month : t.rows("select distinct HON_CODE, NEN, TUKI from SERVICE_TEIKYOU"
                                 " where HON_CODE = :USER and TEISEI_DAY = :BILL"
                                 " and coalesce(RIYOU_SEIKYU_DAY, :OPEN) >= :OPEN",
           {{"USER", correction["HON_CODE"]}, {"BILL", correction["FIRST_DAY"]},
               {"OPEN", Cycle::locked(t).firstOpenDay()}}))
    counterByHand(t, month, {});
}
