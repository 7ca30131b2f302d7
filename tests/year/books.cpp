// The equations of the books. Their queries read tables only: no view, procedure or function of the program.
// What is no table, such as a ledger, is asked of the program and stands on one side alone.
#include "analytics/analysis.h"
#include "claims/codes.h"
#include "claims/monthly/misfits.h"
#include "payments/federation/federation_payment.h"
#include "payments/invoices/debits.h"
#include "payments/receivables/ledger.h"
#include "payments/sales/sale_payment.h"
#include "payments/users/user_payment.h"
#include "windows.h"
#include "year.h"

namespace year {
namespace {

const QString served = "HON_CODE || ' ' || NEN || '/' || TUKI";
const QString money = R"((select * from "NYUKIN-MASTER" where AKAKURO_F is distinct from :REDUCTION
                            and (KENMEI_F = :RENTAL or CRE_F <> :BY_CARD)))";

// Every sale and, below zero, every payment, in the four parts of a balance
const QString moves = QString(R"((
    select HON_CODE, NEN, TUKI, FIRSTDAY DATED, iif(KENMEI_F in (:SALE, :WORKS), M_SEIKYU, 0) GOODS,
      decode(KENMEI_F, :RENTAL, RIYOUSA_SEIKYU, :WRITE_OFF, M_SEIKYU, 0) OWN,
      iif(KENMEI_F = :RENTAL, KOKUHO_SEIKYU, 0) INSURANCE, iif(KENMEI_F = :RENTAL, KOUHI_SEIKYU, 0) FUNDS
    from RENTARU_URIAGE
    union all
    select HON_CODE, NEN, TUKI, NYUKIN_DAY2, iif(KENMEI_F = :RENTAL, 0, -M_NYUKINGOUKEI),
      iif(KENMEI_F = :RENTAL and KOKUHO_F <> :FEDERATION, -M_NYUKINGOUKEI, 0),
      iif(KOKUHO_F = :FEDERATION, -KOKUHO_NYUKIN, 0), iif(KOKUHO_F = :FEDERATION, -KOUHI_NYUKIN, 0)
    from %1))")
                          .arg(money);

// What a record has taken back of a bill that was corrected by hand
const QString countered =
    " from SERVICE_TEIKYOU where TEISEI_DAY is not null and RIYOU_SEIKYU_DAY is not null";

QString latest(const QString &table, const QString &owner, const QString &also = "true") {
  return QString(" from %1 B where FIRST_DAY = (select max(FIRST_DAY) from %1 where %2 = B.%2 and %3)")
      .arg(table, owner, also);
}

Sums only(Sums all, const QString &part) {
  all.removeIf([&](Sums::iterator i) { return !i.key().endsWith(part); });
  return all;
}

Sums carried(const QList<ByHand> &corrections) {
  Sums all;
  for (const ByHand &c : corrections) all.add(c.user, "OWN", c.until == ByHand::always ? c.more : 0);
  return all;
}

// What a list adds up to
template <class Analysis>
Sums totalsOn(const ColumnMap &columns) {
  Sums all;
  for (const Row &r : listed<Analysis>())
    for (const auto &[column, name] : columns) all.add("firm " + name, r.integer(column));
  return all;
}

class Audit {
public:
  explicit Audit(const Year &y) : noted(y.noted), users(y.users) {
    whatHappened();
    receivables();
    ledgers();
    bills();
    debits();
    everyMonth("every month's receivable stays true", "URIKAKE_MASTER", "RIYOU_ZAN", noted.balanceByHand);
    everyMonth("every month's bill stays true", "RIYOU_SEIKYUWORK", "ZAN_GAKU", noted.billByHand);
    payers();
    vouchers();
    rentals();
    federation();
    redRecords();
    purchases();
    analyses();
    lists();
    goods();
  }
  QStringList wrong;

private:
  const Notebook &noted;
  const QList<qint64> users;
  const Month built = Cycle::read().serviceMonth() - 1;

  // Each further column is added up under the first one's value and its own name.
  Sums sums(const QString &sql) const {
    Sums all;
    for (const Row &r : read(sql, {{"F", built.first()}, {"L", built.last()}, {"TERM", termStart(built)}}))
      for (const Column &c : r.columns->mid(1))
        all.add(display(r.values[0]) + ' ' + c.name, r.integer(c.name));
    return all;
  }

  void equal(const QString &equation, const Sums &left, const Sums &right) {
    QStringList keys = left.keys() + right.keys();
    keys.removeDuplicates();
    for (const QString &key : keys)
      if (left.value(key) != right.value(key))
        wrong
            << QString("%1: %2: %3 against %4").arg(equation, key).arg(left.value(key)).arg(right.value(key));
  }

  void whatHappened() {
    equal("what came in is booked once", noted.received,
        sums(R"(
        select iif(KOKUHO_F = :FEDERATION, :DEBTOR, HON_CODE),
          iif(KOKUHO_F = :FEDERATION, M_NYUKINGOUKEI, 0) CLAIMS,
          iif(KENMEI_F = :RENTAL and KOKUHO_F <> :FEDERATION, M_NYUKINGOUKEI, 0) OWN,
          iif(KENMEI_F = :RENTAL, 0, M_NYUKINGOUKEI) GOODS from )" +
             money));
    equal("what was sold and written off is booked once", noted.sold + noted.writtenOff, sums(R"(
        select HON_CODE, iif(KENMEI_F = :WRITE_OFF, 0, M_SEIKYU) GOODS,
          iif(KENMEI_F = :WRITE_OFF, M_SEIKYU, 0) OWN
        from RENTARU_URIAGE where KENMEI_F <> :RENTAL)"));
  }

  void receivables() {
    const QString stored = latest("URIKAKE_MASTER", "HON_CODE");
    equal("sales less payments are the receivable",
        noted.opening + carried(noted.balanceByHand) +
            sums("select HON_CODE, GOODS, OWN from " + moves + " where DATED <= :L") +
            sums("select :DEBTOR, INSURANCE, FUNDS from " + moves + " where DATED <= :L"),
        sums(
            "select HON_CODE, YOU_ZAN GOODS, RIYOU_ZAN OWN, KOKUHO_ZAN INSURANCE, KOUHI_ZAN FUNDS" + stored));
    equal("a receivable is the sum of its parts", sums("select HON_CODE, ZAN" + stored),
        sums("select HON_CODE, YOU_ZAN + RIYOU_ZAN + KOKUHO_ZAN + KOUHI_ZAN ZAN" + stored));
  }

  void ledgers() {
    Sums apart, common;
    const auto endOf = [](qint64 user, LedgerOf kind, const char *column) {
      const Rows ledger = userLedger(user, kind);
      return ledger.isEmpty() ? 0 : ledger.last().integer(column);
    };
    Sums owed = sums("select HON_CODE, GOODS + OWN + INSURANCE + FUNDS ZAN from " + moves);
    for (qint64 user : users) {
      apart.add(user, "GOODS", endOf(user, LedgerOf::Sales, "ZAN"));
      apart.add(user, "OWN", endOf(user, LedgerOf::Rentals, "RIYOU_ZAN"));
      common.add(user, "ZAN", endOf(user, LedgerOf::Everything, "ZAN"));
    }
    for (const auto &[key, amount] : noted.opening.asKeyValueRange())
      owed.add(key.section(' ', 0, 0) + " ZAN", amount);
    equal("sales less payments are the two ledgers",
        noted.opening + sums("select HON_CODE, GOODS, OWN from " + moves), apart);
    equal("sales less payments are the common ledger", owed, common);
  }

  void bills() {
    const Sums beside = only(noted.opening, "OWN") + carried(noted.billByHand) +
                        sums("select HON_CODE, RIYOUSA_SEIKYU OWN" + countered);
    equal("rentals less payments are the bill",
        beside + sums("select HON_CODE, OWN from " + moves + " where DATED <= :L"),
        sums("select HON_CODE, ZAN_GAKU OWN" + latest("RIYOU_SEIKYUWORK", "HON_CODE")));
    Sums asked;
    for (const Row &r : Payments::debtors("true")) asked.add(r.integer("HON_CODE"), "OWN", r.integer("OWED"));
    equal("a user is asked for all that is open on his rentals",
        beside + sums("select HON_CODE, OWN from " + moves), asked);
  }

  // Whatever is paid, corrected or written off afterwards
  void debits() {
    Sums told;
    for (Month m = built - 13; m <= built; m = m + 1)
      for (const Row &r : Payments::debits(m))
        if (r.day("SYUKIN_DAY1") <= Clock::today())  // else it is still to be asked for
          told.add(r.integer("HON_CODE"), m.text(), r.integer("HIKIOTOSI"));
    equal("the bank is asked for what is due on the day", noted.due, noted.debited);
    equal("a request stays as it was sent", noted.debited, told);
  }

  // Nothing slips into a month once it is closed.
  void everyMonth(
      const QString &equation, const QString &table, const QString &column, const QList<ByHand> &byHand) {
    const QString taken = " union all select HON_CODE, RIYOU_SEIKYU_DAY, RIYOUSA_SEIKYU" + countered;
    const Rows moved = read("select HON_CODE, DATED, OWN from " + moves + " where OWN <> 0" +
                            (table == "RIYOU_SEIKYUWORK" ? taken : QString()));
    Sums due, stored;
    for (const Row &b : read("select HON_CODE, FIRST_DAY, " + column + " from " + table)) {
      const qint64 user = b.integer("HON_CODE");
      const Month month(b.day("FIRST_DAY"));
      Yen own = noted.opening.value(QString::number(user) + " OWN");
      for (const Row &m : moved)
        if (m.integer("HON_CODE") == user && m.day("DATED") <= month.last()) own += m.integer("OWN");
      for (const ByHand &c : byHand)
        if (c.user == user && c.month <= month && month <= c.until) own += c.more;
      due.add(user, month.text(), own);
      stored.add(user, month.text(), b.integer(column));
    }
    equal(equation, due, stored);
  }

  // Whoever else pays for his rentals meanwhile, and wherever he has moved
  void payers() {
    const auto named = [](const QMap<qint64, QString> &all, const Rows &bills) {
      std::pair<Sums, Sums> both;
      for (const Row &b : bills) {
        const qint64 number = b.integer(b.columns->first().name);
        if (!all.contains(number)) continue;
        both.first.add(number, all[number], 1);
        both.second.add(number, b.text("SNAME"), 1);
      }
      return both;
    };
    const auto [said, sold] =
        named(noted.soldTo, read("select DEN_NO, SNAME from DEN_MAIN where KENMEI_F in (:SALE, :WORKS)"));
    equal("what was sold is billed to whom its voucher named", said, sold);
    const auto [onCard, rented] = named(noted.billed,
        read("select HON_CODE, SNAME from RIYOU_SEIKYUWORK where FIRST_DAY = :F", {{"F", built.first()}}));
    equal("what is rented is billed to whom the card names", onCard, rented);
    equal("whoever pays himself is billed where he lives", {}, sums(R"(
        select M.DEN_NO, 1 ELSEWHERE from DEN_MAIN M join HON_MASTER H on H.HON_CODE = M.HON_CODE
        where M.KENMEI_F in (:SALE, :WORKS) and M.SNAME = M.NAME and M.SADDRESS <> H.ADDRESS)"));
  }

  void vouchers() {
    Sums offered;
    for (const Row &r : Payments::unpaidVouchers())
      offered.add(r.integer("HON_CODE"), "GOODS", r.integer("OWED"));
    const Sums owed = sums("select HON_CODE, GOODS from " + moves),
               cards = sums(R"(select HON_CODE, GM_SEIKXYUZAN GOODS from "CREJIT-MASTER")");
    equal("what is owed for goods can be paid", owed, offered + cards);
    equal("what is owed for goods stands on their vouchers", owed,
        sums("select HON_CODE, NYU_ZAN GOODS from DEN_MAIN where NYUKIN_F = :UNPAID") + cards);
  }

  void rentals() {
    Sums due, insured;
    for (const auto &[id, line] : noted.rented.asKeyValueRange())
      for (const Month m : line.period.keys()) {
        const Yen price = m <= built ? line.charged(m).price : 0;
        const QString month = QString("%1/%2").arg(m.year).arg(m.month);
        due.add(id, month + " BILLED", price + (line.taxOnTop * price).rounded());
        insured.add(id, month + " CLAIMED", id > 0 && price && !line.paysHimself(m));
      }
    equal("the federation is asked for what is insured, and for nothing else", insured, sums(R"(
        select SUBNO_ID || ' ' || NEN || '/' || TUKI, sign(KOKUHO_SEIKYU + KOUHI_SEIKYU) CLAIMED
        from SERVICE_TEIKYOU where MUKOU_F = :VALID and SUBNO_ID > 0)"));
    // nobody gets money back that he never paid
    Sums above;
    for (const Row &r :
        read(R"(select W.HON_CODE, W.NEN, W.TUKI, sum(W.M_URIAGE) WRITTEN, max(D.RIYOUSA_SEIKYU) CHARGED
          from SONKIN_MASTER W join SEIKYU_DATA D on D.HON_CODE = W.HON_CODE and D.NEN = W.NEN and D.TUKI = W.TUKI
          where W.SYOUNIN_F = 2 and W.SAKU_F = 1 group by 1, 2, 3)"))
      above.add(monthOf(r), qMax<Yen>(0, r.integer("WRITTEN") - r.integer("CHARGED")));
    equal("no more is written off than a month is charged", {}, above);
    equal("no claim on the insurance says self-pay", {},
        sums("select " + served + ", KOKUHO_SEIKYU from SEIKYU_DATA where HIYOU_F = :SELF_PAY"));
    equal("every month of every rental is claimed once", due, sums(R"(
        select coalesce(SUBNO_ID, -HON_CODE) || ' ' || NEN || '/' || TUKI, M_SEIKYU BILLED
        from SERVICE_TEIKYOU where MUKOU_F = :VALID)"));
    const Sums charged = sums(
        "select SUBNO_ID || ' ' || NEN || '/' || TUKI, 1 CHARGED from SERVICE_TEIKYOU"
        " where MUKOU_F = :VALID and SUBNO_ID > 0 and RENTARU_KIKAN_F <> :NO_CHARGE");
    Sums wasHome, once;  // what stands on a temporary voucher, a person has chosen
    for (const auto &[id, line] : noted.rented.asKeyValueRange())
      for (Month m(line.start); id > 0 && m <= built; m = m + 1)
        if (line.wasHome(m) && !line.isFree(m) && !noted.rented.value(-line.user).period.contains(m)) {
          const QString month = QString("%1 %2/%3 CHARGED").arg(id).arg(m.year).arg(m.month);
          wasHome.add(month, 1);
          once.add(month, charged.value(month));
        }
    equal("what was at his home is charged once, or was free by decision", wasHome, once);
    const Sums lines =
        sums("select " + served + R"(, M_SEIKYU BILLED, KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOUSA_SEIKYU
                                                    from SERVICE_TEIKYOU where MUKOU_F = :VALID)");
    const QString shares = " BILLED, KOKUHO_SEIKYU, KOUHI_SEIKYU, RIYOUSA_SEIKYU from ";
    equal("the valid lines are the claim data", lines,
        sums("select " + served + ", GOUKEI_SEIKYU" + shares + "SEIKYU_DATA"));
    equal("the valid lines are the sales", lines,
        sums("select " + served + ", M_SEIKYU" + shares + "RENTARU_URIAGE where KENMEI_F = :RENTAL"));
    equal("every record has one sales row", sums("select NO_ID, 1 TIMES, SEIKYU BILLED from SERVICE_MASTER"),
        sums("select DEN_NO, 1 TIMES, M_SEIKYU BILLED from RENTARU_URIAGE where KENMEI_F = :RENTAL"));
    // With public funds both shares are rounded to the even yen: 6,505 loses one, 6,515 gains one.
    equal("a month's sales name whom it belongs to as they are called", {}, sums(R"(
        select U.DEN_NO, 1 OTHERS from RENTARU_URIAGE U
          join SISETU_T O on O.SYSETU_CODE = U.SISETU_CODE
          join KEAMANETABLE K on K.KEAMANECODE = U.KEA_CODE
        where U.KENMEI_F = :RENTAL and U.NEN = extract(year from cast(:F as date))
          and U.TUKI = extract(month from cast(:F as date))
          and (U.SISETU_NAME <> O.SYSSETU_NME or U.KEA_NAME <> K.KEAMANENAME))"));
    equal("the three shares are what is billed", {}, sums(R"(
        select D_N, M_SEIKYU - KOKUHO_SEIKYU - KOUHI_SEIKYU - RIYOUSA_SEIKYU
          - iif(SEIKATUHOGO_F = :ASSISTED, decode(mod(M_SEIKYU, 20), 5, 1, 15, -1, 0), 0) MISSING
        from SERVICE_TEIKYOU where MUKOU_F = :VALID)"));
    for (const auto &[record, what] : misfitsOfTerms("true").asKeyValueRange())
      for (const Row &r : read("select HON_CODE, NEN, TUKI, HIYOU_F, SEIKATUHOGO_F, HOKEN_RITU, SAI_GEN_F "
                               "from SERVICE_MASTER where NO_ID = :NO",
               {{"NO", record}}))
        wrong << QString(
            "every line goes by its user's terms: record %1:%2 of %3, payer %4 funds %5 share %6 kind %7")
                     .arg(record)
                     .arg(what.join(' '))
                     .arg(monthOf(r))
                     .arg(r.integer("HIYOU_F"))
                     .arg(r.integer("SEIKATUHOGO_F"))
                     .arg(r.integer("HOKEN_RITU"))
                     .arg(r.integer("SAI_GEN_F"));
    equal("the insurance pays its share of the units", {}, sums(R"(
        select T.D_N, T.KOKUHO_SEIKYU - T.TANI2 * M.HOKEN_RITU / 10 BEYOND
        from SERVICE_TEIKYOU T
          join SERVICE_MASTER M on M.NO_ID = T.D_N
        where M.SEIKATUHOGO_F = :UNASSISTED)"));
  }

  // The claim data allows for money that the federation has still to take back.
  void federation() {
    equal("the federation's balance is the open claims",
        sums("select " + served + ", INSURANCE + FUNDS OWED from " + moves),
        sums("select " + served + ", KOKUKOUHI_ZAN OWED from SEIKYU_DATA") + sums("select " + served + R"(,
            HOKENSYA_FUTANGAKU OWED from SEIKYU_NYUKIN_HOKAN
            where HENREI_F = :TAKEN_BACK and NYUKIN_SYORI_DAY is null)"));
    cases();
    Sums announced, expected;
    for (const auto &[month, told] : noted.federation.asKeyValueRange()) {
      announced.add(month.text(), told.pays);
      expected.add(month.text(), Payments::decidedPayment(month));
    }
    equal("a review expects what the federation pays", announced, expected);
  }

  // Of several cases of a claim the last one tells. Below ten yen nothing is open but what was rounded.
  void cases() {
    const QString last = "select L.HON_CODE || ' ' || L.NEN || '/' || L.TUKI, 1 CASES" + QString(R"(
        from SINSA_ZOUGEN_NAIYOU L join SEIKYU_DATA D on D.HON_CODE = L.HON_CODE and D.NEN = L.NEN and D.TUKI = L.TUKI
        where L.HENREI_F in (:RETURNED, :HELD, :CHANGED, :APPLIED) and not exists (
          select 1 from SINSA_ZOUGEN_NAIYOU X where X.HON_CODE = L.HON_CODE and X.NEN = L.NEN and X.TUKI = L.TUKI
            and X.NO_ID > L.NO_ID and X.HENREI_F in (:RETURNED, :HELD, :CHANGED, :APPLIED)) and )");
    equal("no case is closed while its claim is open", {},
        sums(last + "L.NYUKIN_F = :PAID and (KOKUKOUHI_ZAN >= 10 or KOKUKOUHI_ZAN <= -10 and L.HENREI_F <> "
                    ":APPLIED)"));
    equal("no case is open while its claim is settled", {},
        sums(last + "L.NYUKIN_F <> :PAID and L.HENREI_F in (:RETURNED, :HELD) and abs(KOKUKOUHI_ZAN) < 10"));
  }

  void redRecords() {
    const QString voided = ", KOKUHO_SEIKYU, KOUHI_SEIKYU from %1 where MUKOU_F <> :VALID";
    equal("a red record cancels its original", {},
        sums("select " + served +
             R"(, iif(AKA_KURO_F = :RED_RECORD, -1, 1)
                   * (select sign(count(*)) from SERVICE_TEIKYOU where D_N = M.NO_ID) TIMES,
                 TANI, URIAGE, ZEI, SEIKYU, RIEKI, RIYOU_SEIKYU)" +
             voided.arg("SERVICE_MASTER M")) +
            sums("select " + served +
                 ", TANI2, M_KINGAKU, M_ZEIGAKU, M_SEIKYU, M_SIIREGAKU, M_RIEKI, RIYOUSA_SEIKYU" +
                 voided.arg("SERVICE_TEIKYOU")));
    equal("a red voucher cancels its original", {}, sums(R"(
        select R.DEN_NO, U.M_SEIKYU, U.M_URIAGE, U.M_ZEIGOUKEI, U.M_SIIRE, U.M_RIEKI
        from DEN_MAIN R
          join RENTARU_URIAGE U on U.DEN_NO in (R.DEN_NO, R.MOTO_DEN_NO) and U.KENMEI_F = R.KENMEI_F
        where R.AKA_KURO_F = :RED and R.KANRIXYOU_F = :COMPLETED)"));
  }

  void purchases() {
    equal("each purchase is written once", noted.bought,
        sums("select coalesce(HON_CODE, 0), M_ZEINUKI_SIIRE2 COST from KAIGAKE_URIAGE_MASTER"));
    Sums its, paid;  // a month's purchase names the line of its record
    for (const Row &r : read(R"(select distinct coalesce(T.SUBNO_ID, K.SUB_NO) LINE, K.SIIRESAKI_CODE2
          from KAIGAKE_URIAGE_MASTER K left join SERVICE_TEIKYOU T on T.NO_ID = K.SUB_NO and K.K_F = :CONTINUED
          where K.KENMEI_F = :RENTAL and (K.K_F = :NEW or T.SUBNO_ID > 0))")) {
      const qint64 line = r.integer("LINE");
      its[display(line)] = (noted.rented.contains(line) ? noted.rented : noted.again).value(line).supplier;
      paid.add(display(r["LINE"]), r.integer("SIIRESAKI_CODE2"));
    }
    equal("whoever has delivered a rental is paid for it", its, paid);
    equal("each payment to a supplier is booked once", noted.paidOut,
        sums("select SIIRE_CODE, M_SIHARAI_GOUKEI PAID from SIHARAI_MASTER"));
    const auto owedUntil = [this](const QString &day, const QString &closings) {
      return sums(QString(R"(select SIIRE_CODE,
          coalesce((select sum(M_ZEINUKI_SIIRE2 + M_ZEIGAKU2) from KAIGAKE_URIAGE_MASTER
                    where SIIRESAKI_CODE2 = B.SIIRE_CODE and KAKUNIN_F = :INSPECTED and FIRST_DAY <= %1), 0)
          - coalesce((select sum(M_SIHARAI_GOUKEI) from SIHARAI_MASTER
                      where SIIRE_CODE = B.SIIRE_CODE and SIHARAI_DAY <= %1), 0) ZAN_GAKU)")
                      .arg(day) +
                  closings);
    };
    const QString own = latest("KAIGAKE_SIIRE_MASTER", "SIIRE_CODE", "SIME_F = :CLOSED"),
                  monthly = latest("KAIGAKE_SIME_MASTER", "SIIRE_CODE");
    equal("each purchase is owed once at its supplier's closing", owedUntil("B.KONKAI_SIME_DAY", own),
        sums("select SIIRE_CODE, ZAN_GAKU" + own));
    equal("each purchase is owed once at the month's closing",
        owedUntil("(select dateadd(1 month to max(FIRST_DAY)) - 1 from KAIGAKE_SIME_MASTER)",
            " from (select SIIRESAKICODE SIIRE_CODE from SIIRE_T) B"),
        sums("select SIIRE_CODE, ZAN_GAKU" + monthly));
  }

  void goods() {
    Sums ended;
    for (const auto &[id, line] : noted.rented.asKeyValueRange())
      ended.add(id, "PICKUPS", id > 0 && !line.isOut() && !line.staysThere);
    equal("a line is fetched once it has ended", ended,
        sums("select SUB_NO, 1 PICKUPS from HIKIAGE_DATA where MITUMORI_F = :ORDERED and HIKI_F < 3"));
    equal("nobody is visited twice for one bill", {}, sums(R"(
        select CODE || ' ' || M_NEN || '/' || M_TUKI, count(*) - 1 AGAIN from NIXTUPOU_YOTEI Y
        where YOTEI_COUDOU_CODE = :COLLECTION and M_NEN > 0 and coalesce(NIXTUPOU_NO, 0) = 0
          and not exists (  -- the visit of the day before is still to be reported, and then this one goes
            select 1 from NIXTUPOU_YOTEI V
            where V.CODE = Y.CODE and V.YOTEI_COUDOU_CODE = :COLLECTION and V.M_TUKI = Y.M_TUKI
              and V.NO_ID < Y.NO_ID and V.YOTEI_DAY >= Y.NYURIXYOKU_DAY
              and Y.YOTEI_DAY = Y.NYURIXYOKU_DAY + 1)
        group by 1)"));
    const QString gone = " not in (select DEN_NO from DEN_MAIN) and ";
    equal("nothing is left of a voucher that is gone", {},
        sums("select DEN_NO, 1 TRIPS from HAISOU_YOTEI where DEN_NO" + gone + "true") +
            sums("select DEN_NO, 1 PICKUPS from HIKIAGE_DATA where DEN_NO" + gone + "true") +
            sums("select DEN_NO, 1 ORDERS from HAXTUTIXYU_T where DEN_NO" + gone +
                 "T_F is distinct from :ALONE") +
            sums("select DEN_NO, 1 VISITS from NIXTUPOU_YOTEI where DEN_NO" + gone + "RENDAN_F = :VOUCHER"));
  }

  void analyses() {
    Sums month, term;
    Transaction t;
    for (const Standing &s : standings(t, built.last()))
      for (const auto &[into, figure] : {std::pair{&month, s.month.total}, {&term, s.term.total}}) {
        into->add(s.staff, "M_URIAGE", figure.sales);
        into->add(s.staff, "M_RIEKI", figure.profit);
      }
    const QString sales = "select SYAIN_CODE, M_URIAGE, M_RIEKI from RENTARU_URIAGE where FIRSTDAY between ";
    equal("the month's analysis is its sales rows", sums(sales + ":F and :L"), month);
    equal("the term's analysis is its sales rows", sums(sales + ":TERM and :L"), term);
  }

  void lists() {
    for (const auto via : {analytics::Via::Kikan, analytics::Via::Sentaku})
      analytics::Scope{built.first(), built.last()}.hand(via);
    const QString rows = " from RENTARU_URIAGE where FIRSTDAY between :F and :L";
    const Sums sales = sums("select 'firm', M_URIAGE" + rows);
    equal("the suppliers' analysis is the sales rows", sales,
        totalsOn<TSIIRESAKI_SYUKEI_FRM>({{"GOUURI", "M_URIAGE"}}));
    equal("the offices' analysis is the sales rows", sales,
        totalsOn<Tsysetu_uri_frm>({{"GOUURI", "M_URIAGE"}}));
    equal("the rented products' analysis is the sales rows",
        sums("select 'firm', M_URIAGE, M_RIEKI" + rows + " and KENMEI_F = :RENTAL"),
        totalsOn<TSYOUHIN_RENFRM>({{"M_KINGAKU", "M_URIAGE"}, {"M_RIEKI", "M_RIEKI"}}));
  }
};
}  // namespace

QStringList imbalances(const Year &y) { return Audit(y).wrong; }

}  // namespace year
