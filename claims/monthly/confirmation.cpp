// The confirmation: a month's running lines become its service records, and move on into the next month.
#include "activity/codes.h"
#include "app/right_day.h"
#include "claims/repeated.h"
#include "customers/inspections.h"
#include "customers/month_end.h"
#include "customers/service.h"
#include "customers/terms.h"
#include "platform/database/batch.h"
#include "platform/database/filling.h"
#include "rental/codes.h"
#include "rental/lines/decision.h"
#include "rental/lines/exchanged.h"
#include "runs.h"
#include "vouchers/charge.h"
#include "vouchers/terms.h"

// Should somebody who seems to be away all month have been at home, his goods cost what was agreed then.
static void keepSuspended(Transaction &t, Month served) {
  const Filling agreed = alike("R", "STANI M_TANKA M_GENKA M_SURIXYOU KOBETU_KIKAN_F") +
                         Filling{{"SUBNO_ID", "R.NO_ID"}, {"FIRST_DAY", ":F"}};
  t.run(inserting("KYUSI_TEIKYOU", agreed, R"(
            from RENTARU_TYU R where R.HAJIME <= :L and R.ZEN_OWARI >= :F and R.NYUIN_DAY < :F
              and (R.STOP_F = :AWAY or R.STOP_F = :BACK and R.TAIIN_DAY > :L))"),
      monthsOf(served) + Parameters{{"AWAY", Suspension::Suspended}, {"BACK", Suspension::Resumed}});
}

static const QString movesOn = "R.HAJIME <= :L and R.ZEN_OWARI > :L";

// Half a month, or none, holds for one month only: also for who is away, as he may be back any day. What was
// agreed with an end holds for the month of that end.
static void chargeInFull(Transaction &t, Month served, const Parameters &given) {
  const Parameters p = given + Parameters{{"FULL", Period::Full}, {"HALF", Period::Half},
                                   {"FREE", Period::NoCharge}, {"TAKEN_OFF", LineChange::TakenOff}};
  RowSet lines("DEN_SUB");
  lines.load(t,
      QString(R"(
          select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID
          where %1 and (R.RENTARU_KIKAN_F = :HALF or R.SYURIXYOU_KIKAN_F <> :FULL
            or R.KOBETU_KIKAN_F <> :FULL or R.RENTARU_KIKAN_F = :FREE and R.HENKOU_F is distinct from :TAKEN_OFF))")
          .arg(movesOn),
      p);
  const QHash<qint64, Terms> cards = termsOfAll(t);
  for (int i = 0; i < lines.size(); ++i) {
    put(lines, i,
        {{"RENTARU_KIKAN_F", Period::Full}, {"RENTARU_KIKAN", "全月"}, {"HANTUKI_DAY", {}},
            {"KIXYUSI_DAY", {}}, {"KOBETU_KIKAN_F", {}}});
    const qint64 share = cards[lines[i].integer("HON_CODE")].HOKEN_RITU,
                 withEnd = agreedPeriod(lines[i], {}, served + 1);
    if (withEnd > Period::Full) {
      chargeAs(lines, i, withEnd, share);
      continue;
    }
    MEISAI_KEISAN(lines, i, share);
    splitSales(lines, i);
  }
  applyLines(t, lines);
}

// What was said already of goods that are exchanged in the next month
static void chargeExchanges(Transaction &t, Month next) {
  RowSet lines("DEN_SUB");
  lines.load(t, R"(
      select S.* from (
        select distinct HON_CODE from RENTARU_TYU where ZEN_OWARI >= :FIRST
          and (KOUKAN_DAY = :FIRST or KOUKAN_F = :FREE and ZEN_OWARI <= :LAST)) U
        join RENTARU_TYU R on R.HON_CODE = U.HON_CODE join DEN_SUB S on S.NO_ID = R.NO_ID
      where R.ZEN_OWARI >= :FIRST)",
      {{"FIRST", next.first()}, {"LAST", next.last()}, {"FREE", Period::NoCharge}});
  QHash<qint64, QList<Row>> rented;
  for (const Row &l : lines.all()) rented[l.integer("HON_CODE")] << l;
  const QHash<qint64, Terms> cards = rented.isEmpty() ? QHash<qint64, Terms>() : termsOfAll(t);
  for (int i = 0; i < lines.size(); ++i) {
    const qint64 user = lines[i].integer("HON_CODE");
    if (isFreeForOthers(lines[i], rented[user], {}, next))
      chargeAs(lines, i, Period::NoCharge, cards[user].HOKEN_RITU);
  }
  applyLines(t, lines);
}

// Those charged by the day keep their days, for the office to correct.
static void moveLinesOn(Transaction &t, Month served) {
  const Parameters p =
      monthsOf(served) + Parameters{{"BY_DAY", Proration::ByDay}, {"DAYS", (served + 1).days()}};
  chargeInFull(t, served, p);
  chargeExchanges(t, served + 1);
  const QString days = "minvalue(:DAYS, maxvalue(1, datediff(day from cast(:L as date) to R.OWARI) - 1))";
  t.run("update RENTARU_TYU R set RENTARU_NISUU = " + days + " where " + movesOn +
            " and R.HIWARI_F is distinct from :BY_DAY and R.RENTARU_NISUU is distinct from " + days,
      p);
}

// The month's records of these users. "+ 0" begins with them, however many records there are.
static QString recordsOf(const QString &users) {
  return QString(R"(
      from HON_MASTER H join SERVICE_MASTER M
        on H.HON_CODE in (%1) and M.HON_CODE = H.HON_CODE + 0 and M.NEN = :NEN and M.TUKI = :TUKI)")
      .arg(users);
}

// These users have another share or service by now: the month's lines are charged by the former one, and each
// record takes the sums of its own.
static void chargeAsThen(
    Transaction &t, Month served, const QString &users, const QHash<qint64, CardOfMonth> &cards) {
  RowSet lines("SERVICE_TEIKYOU");
  lines.load(t, "select T.*" + recordsOf(users) + " join SERVICE_TEIKYOU T on T.D_N = M.NO_ID + 0",
      monthsOf(served));
  for (int i = 0; i < lines.size(); ++i)
    if (const auto share = cards[lines[i].integer("HON_CODE")].formerShare()) MEISAI_KEISAN(lines, i, *share);
  for (const qint64 kind : {ServiceKind::Care, ServiceKind::Prevention}) {
    lines.filter([&](const Row &l) { return cards[l.integer("HON_CODE")].then.integer("YOBOU_F") == kind; });
    followService(lines, kind);
  }
  lines.apply(t);
  t.run(QString(R"(
      merge into SERVICE_MASTER M using (
        select G.* %1 left join TEIKYOU_GOUKEI G on G.D_N = M.NO_ID
      ) G on M.NO_ID = G.D_N
      when matched then update set KOKUHO_SEIKYU = G.KOKUHO_SEIKYU, KOUHI_SEIKYU = G.KOUHI_SEIKYU,
        RIYOU_SEIKYU = G.RIYOU_SEIKYU)")
            .arg(recordsOf(users)),
      monthsOf(served));
}

// The procedure has copied the cards as they stand today. Where one was changed since the month ended, its
// record and lines get what held for the month, and are charged by the share that held.
static void takeCardsOfMonth(Transaction &t, Month served) {
  const QHash<qint64, CardOfMonth> cards = changedCards(t, served);
  for (const QString &users : numberLists(cards.keys())) {
    RowSet records("SERVICE_MASTER");
    keepOffices(records);
    records.load(t, "select M.*" + recordsOf(users), monthsOf(served));
    for (int i = 0; i < records.size(); ++i)
      records.copy(i, cards[records[i].integer("HON_CODE")].then, cardToRecord());
    records.apply(t);
    repeatRecords(t, records);
  }
  QList<qint64> otherwiseCharged;
  for (const auto &[user, card] : cards.asKeyValueRange())
    if (card.otherService || card.formerShare()) otherwiseCharged << user;
  for (const QString &users : numberLists(otherwiseCharged)) {
    chargeAsThen(t, served, users, cards);
    followServicesOf(t, users);
  }
}

// A pickup or a delivery was put off into this month before it had begun: nobody has counted its days yet.
static void countMissingDays(Transaction &t, Month served) {
  const Parameters given = monthsOf(served);
  for (const Row &user : t.rows(R"(
           select distinct HON_CODE from RENTARU_TYU R
           where HAJIME <= :L and ZEN_OWARI >= :F and (HAJIME >= :F or ZEN_OWARI <= :L)
             and not exists (select * from HON_RENTARU_DAY where HON_CODE = R.HON_CODE and FIRST_DAY = :F))",
           given)) {
    const qint64 HON_CODE = user.integer("HON_CODE");
    const Rows lines = t.rows("select * from RENTARU_TYU where HON_CODE = :USER and OWARI >= :F",
        given + Parameters{{"USER", HON_CODE}});
    Record days("HON_RENTARU_DAY");
    loadDays(t, days, HON_CODE, served);
    days.set("NIXTUSUU", daysOfMonth(lines, staysOf(t, HON_CODE), served, 0));
    days.apply(t);
  }
}

void confirmMonth(Transaction &t, Month served, const Watcher &progress) {
  requireConfirmable(Cycle::locked(t), served);
  confirmToday(t);
  const Parameters p =
      monthsOf(served) + Parameters{{"DONE", CycleStep::Done}, {"PENDING", CycleStep::Pending}};
  progress(0, 3);
  countMissingDays(t, served);
  t.run("execute procedure SERVICEMAINST(:F, :L, :NEN, :TUKI, :M_NEN, :M_TUKI)", p);
  takeCardsOfMonth(t, served);
  progress(1, 3);
  keepSuspended(t, served);
  moveLinesOn(t, served);
  progress(2, 3);
  planInspections(t, served + 1);
  t.run(R"(update SERVICEDAY set ZEN_KAKU_F = :DONE, SIME_F = :PENDING, TEIKIXYOU_IN_F = :PENDING,
             "DAY" = minvalue(:TODAY, :M_LAST))",
      p);
  progress(3, 3);
}
