#include "by_hand.h"

#include "app/working_dates.h"
#include "claims/review/review.h"
#include "payments/codes.h"
#include "vouchers/codes.h"
#include "vouchers/discounts.h"

// The lines that stand on a user's next bill by now. A temporary voucher's get their day from the build.
static const QString nextBill = R"( from SERVICE_TEIKYOU L
    where L.HON_CODE = :USER and (L.RIYOU_SEIKYU_DAY >= :OPEN or L.RIYOU_SEIKYU_DAY is null
      and (L.TEISEI_DAY is not null or L.D_N in (select NO_ID from SERVICE_MIKEIJOU where HON_CODE = :USER))) and )";

static const QString ofRecords =
    "select count(*) LINES, coalesce(sum(L.RIYOUSA_SEIKYU), 0) MORE,"
    " max(L.RIYOU_SEIKYU_DAY) DATED" +
    nextBill + "L.NEN = :NEN and L.TUKI = :TUKI and L.TEISEI_DAY is null";

// His corrections since that month, the latest first, as far as the bill after them has carried them on: what
// followed a correction started from what it had left. OWN is what the next bill takes back of it for this
// month. What it or earlier ones take back for others has left the REST.
static const QString corrections = R"(
    select C.*, CORRECTED + TAKEN_BACK - OWN REST from (
      select K.FIRST_DAY, K.TEISEI_NO, K.NYURIXYOKU_DAY, K.TEISEI_RIYU, coalesce((
          select N.MOTO_ZAN_GAKU from RIYOU_SEIKYU_TEISEI N
          where N.HON_CODE = K.HON_CODE and N.FIRST_DAY = K.FIRST_DAY and N.TEISEI_NO = K.TEISEI_NO + 1
        ), (
          select first 1 coalesce(A.MOTO_ZAN_GAKU + B.NYUKIN_GOUKEI - B.SEIKYU_GOUKEI, B.ZEN_ZAN)
          from RIYOU_SEIKYUWORK B left join RIYOU_SEIKYU_TEISEI A
            on A.HON_CODE = B.HON_CODE and A.FIRST_DAY = B.FIRST_DAY and A.TEISEI_NO = 1
          where B.HON_CODE = K.HON_CODE and B.FIRST_DAY > K.FIRST_DAY order by B.FIRST_DAY
        ), K.ZAN_GAKU) - K.MOTO_ZAN_GAKU CORRECTED,
        coalesce((select sum(RIYOUSA_SEIKYU) from SERVICE_TEIKYOU
          where HON_CODE = K.HON_CODE and TEISEI_DAY = K.FIRST_DAY and coalesce(TEISEI_NO, 1) = K.TEISEI_NO
        ), 0) TAKEN_BACK,
        coalesce((select sum(RIYOUSA_SEIKYU) from SERVICE_TEIKYOU
          where HON_CODE = K.HON_CODE and TEISEI_DAY = K.FIRST_DAY and coalesce(TEISEI_NO, 1) = K.TEISEI_NO
            and NEN = :NEN and TUKI = :TUKI and coalesce(RIYOU_SEIKYU_DAY, :OPEN) >= :OPEN), 0) OWN
      from RIYOU_SEIKYU_TEISEI K where K.HON_CODE = :USER and K.FIRST_DAY >= :FIRST) C
    order by C.FIRST_DAY desc, C.TEISEI_NO desc)";

static BillCorrection named(const Row &correction) {
  return {correction.day("FIRST_DAY"), correction.integer("TEISEI_NO")};
}

static Parameters monthOf(const Row &record, QDate open) {
  return {{"USER", record["HON_CODE"]}, {"NEN", record["NEN"]}, {"TUKI", record["TUKI"]},
      {"FIRST", servedIn(record).first()}, {"OPEN", open}};
}

// As far as the record goes the same way
static Yen common(Yen more, Yen byHand) {
  return byHand < 0 ? qBound(byHand, more, Yen(0)) : qBound(Yen(0), more, byHand);
}

static QString yen(Yen amount) { return display(qAbs(amount), Look::Amount) + "円"; }

static QString inWords(const Row &correction, Yen rest) {
  const Yen whole = correction.integer("CORRECTED");
  return QString(
      "この利用者の%1請求分は、%2に「利用者請求残高訂正」で、%3%4しています。\n"
      "理由：%5")
      .arg((Month(correction.day("FIRST_DAY")) + 1).text(), display(correction["NYURIXYOKU_DAY"]),
          yen(whole) + (rest == whole ? QString() : "（残り" + yen(rest) + "）"), rest < 0 ? "減ら" : "増や",
          correction.text("TEISEI_RIYU"));
}

static QString question(const Row &record, Yen more, Yen rest, const QString &said) {
  const Yen beyond = more - common(more, rest);
  const QString next = beyond ? "残りの" + yen(beyond) + "だけ%4します。" : "二重に%4しません。";
  return QString(
      "%1提供分の利用者負担が、%2%3ます。\n%5\n\n"
      "今回の訂正は、これと同じ内容ですか。同じ内容の場合は、次の請求で" +
      next)
      .arg(servedIn(record).text(), yen(more), more < 0 ? "減り" : "増え", more < 0 ? "減ら" : "増や", said);
}

static QList<Discount> discountsSince(Transaction &t, const Value &HON_CODE, QDate day) {
  return discountsOn(t,
      "HON_CODE = :USER and KENMEI_F = :RENTAL and KOKUHO_F is distinct from :FEDERATION"
      " and NYUKIN_DAY2 >= :DAY",
      {{"USER", HON_CODE}, {"RENTAL", Business::Rental}, {"FEDERATION", Payer::Federation}, {"DAY", day}});
}

// What is taken back for a bill's correction says so, and goes with it.
static void nameBill(Row &payment, Month served) {
  payment.set("NEN", served.year);
  payment.set("TUKI", served.month);
}

void askWhatHeWasLetOff(Transaction &t, const Value &HON_CODE, Month served, Yen lowered) {
  refuseWrittenOff(t, HON_CODE, served, std::numeric_limits<Yen>::max());
  QList<Discount> all = discountsSince(t, HON_CODE, (served + 1).first());
  for (Discount &d : all) nameBill(d.payment, served);
  takeBackSame(t, all, lowered);
}

void letOffAgain(Transaction &t, const Value &HON_CODE, Month served) {
  const Parameters bill{{"USER", HON_CODE}, {"FIRST", served.first()}, {"NEN", served.year},
      {"TUKI", served.month}, {"OPEN", Cycle::locked(t).firstOpenDay()}};
  Yen lowered = t.integer(R"(
      select coalesce(sum(maxvalue(MOTO_ZAN_GAKU - ZAN_GAKU, 0)), 0) from RIYOU_SEIKYU_TEISEI
      where HON_CODE = :USER and FIRST_DAY = :FIRST)",
      bill);
  for (Row &p : t.rows(R"(
      select P.*, B.NYUDEN_NO BACK, -B.M_SYUKINNEBIKI YEN
      from "NYUKIN-MASTER" B join "NYUKIN-MASTER" P on P.NYUDEN_NO = B.NYUDEN_NO2
      where B.HON_CODE = :USER and B.NEN = :NEN and B.TUKI = :TUKI and B.NYUKIN_DAY2 >= :OPEN
      order by B.NYUDEN_NO)",
           bill)) {
    const Yen stays = qMin(lowered, p.integer("YEN"));
    lowered -= stays;
    if (stays == p.integer("YEN")) continue;
    t.run(R"(delete from "NYUKIN-MASTER" where NYUDEN_NO = :BACK)", {{"BACK", p["BACK"]}});
    nameBill(p, served);
    if (stays) takeBack(t, {p, stays, {}}, stays);
  }
}

QList<BillCorrection> saidByHand(Transaction &t, const Row &record, Yen more) {
  const Cycle c = Cycle::read();
  QList<BillCorrection> same;
  if (!more || !c.isClosed(servedIn(record).last())) return same;  // nothing new, or not billed yet
  const Parameters month = monthOf(record, c.firstOpenDay());
  more += t.row(ofRecords, month).integer("MORE");
  const auto isSame = [&](Yen rest, const QString &said) {
    return t.asks(question(record, more, rest, said), "同じ内容", "別の内容");
  };
  for (const Row &correction : t.rows(corrections, month)) {
    const Yen rest = correction.integer("REST"), both = common(more, rest);
    if (!both || !(correction.integer("OWN") || isSame(rest, inWords(correction, rest)))) continue;
    same << named(correction);
    more -= both;
  }
  for (const Discount &d : discountsSince(t, record["HON_CODE"], (servedIn(record) + 1).first())) {
    const Yen both = common(more, -d.rest);
    if (!both || !isSame(-d.rest, d.said)) continue;
    takeBack(t, d, -both);
    more -= both;
  }
  return same;
}

// What was once called the same stays so, whatever the record says next, until no record says anything.
static Yen takenBack(const Row &charged, Yen more, const Row &correction) {
  const Yen rest = correction.integer("REST"), soFar = -correction.integer("OWN");
  if (!charged.integer("LINES")) return 0;
  return -common(rest < 0 ? qMin(more, soFar) : qMax(more, soFar), rest);
}

void counterByHand(Transaction &t, const Row &record, const QList<BillCorrection> &same) {
  const Parameters month = monthOf(record, Cycle::locked(t).firstOpenDay());
  const Row charged = t.row(ofRecords, month);
  Yen more = charged.integer("MORE");
  for (const Row &correction : t.rows(corrections, month)) {
    if (!correction.integer("OWN") && !same.contains(named(correction))) continue;
    const Yen back = takenBack(charged, more, correction);
    const Parameters line =
        month + Parameters{{"BILL", correction["FIRST_DAY"]}, {"NO", correction["TEISEI_NO"]},
                    {"DAY", charged["DATED"]}, {"YEN", back}, {"WORDS", "請求残高訂正"},
                    {"WHAT", (Month(correction.day("FIRST_DAY")) + 1).text() + "請求分で訂正済"}};
    t.run(
        "delete from SERVICE_TEIKYOU where HON_CODE = :USER and TEISEI_DAY = :BILL"
        " and coalesce(TEISEI_NO, 1) = :NO and NEN = :NEN and TUKI = :TUKI"
        " and coalesce(RIYOU_SEIKYU_DAY, :OPEN) >= :OPEN",
        line);
    if (back)
      t.run(
          "insert into SERVICE_TEIKYOU (HON_CODE, NAME, NEN, TUKI, TEISEI_DAY, TEISEI_NO, RIYOU_SEIKYU_DAY,"
          " SERVICE_NAME, HINMEI, M_SURIXYOU, RIYOUSA_SEIKYU)"
          " select HON_CODE, NAME, :NEN, :TUKI, :BILL, :NO, :DAY, :WORDS, :WHAT, 1, :YEN"
          " from HON_MASTER where HON_CODE = :USER",
          line);
    more -= common(more, correction.integer("REST"));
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

QStringList loweredByHand(Transaction &t, const Row &month) {
  QStringList all;
  for (const Row &correction : t.rows(corrections, monthOf(month, Cycle::read().firstOpenDay())))
    if (const Yen rest = correction.integer("CORRECTED") + correction.integer("TAKEN_BACK"); rest < 0)
      all << inWords(correction, rest);
  return all;
}

Yen correctedOnNextBill(qint64 user) {
  const Month next(Cycle::read().firstOpenDay());
  const Parameters p{{"USER", user}, {"OPEN", next.first()}, {"NEN", next.year}, {"TUKI", next.month},
      {"WRITE_OFF", Business::WriteOff}};
  Yen letOff = 0;
  Transaction t;
  for (const Discount &d : discountsSince(t, user, next.first())) letOff += d.rest;
  return t.integer("select coalesce(sum(L.RIYOUSA_SEIKYU), 0)" + nextBill +
                       "L.NEN * 12 + L.TUKI < :NEN * 12 + :TUKI",
             p) +
         t.integer(
             "select coalesce(sum(SON_SEIKYU), 0) from RENTARU_URIAGE"
             " where HON_CODE = :USER and FIRSTDAY >= :OPEN and KENMEI_F = :WRITE_OFF",
             p) -
         letOff;
}
