#include "sale_payment.h"

#include "app/codes.h"
#include "app/numbers.h"
#include "customers/handover.h"
#include "payments/receivables/owed.h"
#include "platform/database/filling.h"
#include "platform/database/revision.h"
#include "vouchers/codes.h"

namespace Payments {

static Rows vouchers(const QString &which, const Parameters &given) {
  return connection->rows(QString(R"(
      select DEN_NO, KENMEI_F, AKA_KURO_F, KANRIXYOU_DAY, HON_CODE, NAME, FURIGANA,
        trim(KAIGOHOKEN_NO) HIHOKENNNO, ADDRESS, TATEMONO, TEL, SHON_CODE, SNAME, SADDRESS, STATEMONO, STEL,
        SYAIN, SYAINCODE, SYUKIN_F, SYUKIN_DAY, SYUKIN_DAY2, SYUKIN_DAY3, NYUKIN, NYUDEN_NO,
        nullif(SIHARAI_JIXYOUKYOU, '%3') SIHARAI_JIXYOUKYOU,
        coalesce(NYUKIN_GOUKEI, 0) PAID, coalesce(%1, 0) BILLED,
        coalesce(%1, 0) - coalesce(NYUKIN_GOUKEI, 0) OWED
      from %2 order by DEN_NO + 0)")
                              .arg(billedOnVoucher, which, paysAsAgreed),
      given + owedCodes());
}

Rows unpaidVouchers(const QString &condition, const Parameters &given) {
  return vouchers(owingVouchers + " and " + condition, given);
}

Rows paidVoucher(const Value &DEN_NO) {
  return vouchers(
      "DEN_MAIN V where DEN_NO = :NO and NYUKIN_F = :PAID and KENMEI_F in (:SALE, :RENOVATION)"
      " and MITUMORI_F is distinct from :CANCELLED",
      {{"NO", DEN_NO}, {"PAID", Settlement::Paid}});
}

static const QString parties =
    "DEN_NO KENMEI_F HON_CODE HIHOKENNNO NAME ADDRESS TATEMONO TEL SHON_CODE SADDRESS STEL SYAIN SYAINCODE "
    "SYUKIN_DAY ";

Payers payersOf(const Row &voucher) {
  return payersOf(R"(HON_CODE = :USER and KENMEI_F = :KIND and DEN_NO in (
      with recursive C as (
        select DEN_NO, MOTO_DEN_NO from DEN_MAIN where DEN_NO = :NO
        union all select M.DEN_NO, M.MOTO_DEN_NO from C join DEN_MAIN M on M.DEN_NO = C.MOTO_DEN_NO)
      select DEN_NO from C))",
      {{"NO", voucher["DEN_NO"]}, {"USER", voucher["HON_CODE"]}, {"KIND", voucher["KENMEI_F"]}});
}

void takeVoucher(Payment &p, const Row &voucher) {
  p.take(voucher, parties + "SNAME STATEMONO SYUKIN_DAY2 SYUKIN_DAY3");
  p.copy(voucher, {{"KANRIXYOU_DAY", "JIXYUTIXYU_DAY"}, {"NYUKIN", "KNYUKIN"}, {"BILLED", "GM_SEIKYUGAKU"},
                      {"OWED", "GM_ZENSEIKIXYUZAN"}});
  p.set("RIXYOUSIXYU_NO", display(voucher["DEN_NO"]));  // as on its receipt
  payBack(p, payersOf(voucher));
}

void setSaleKind(Payment &p, qint64 kind) {
  p.copy(connection->row("select * from NYUKIN_T where KNYUKIN_F = :KIND", {{"KIND", kind}}),
      {{"KNYUKIN_F", "NYUKINSYURUI_F"}, {"NYUKINSYURUI", "NYUKINSYURUI"}, {"CRE_F", "CRE_F"}});
}

void finishSalePayment(Payment &p) {
  const Row r = p.row();
  const qint64 kind = r.integer("NYUKINSYURUI_F");
  Case exceeds = exceedsBalance(r);
  exceeds.holds &= r.text("NEBIKINAIYOU").trimmed() != paidAboveBill;
  if (r.integer("GM_ZENSEIKIXYUZAN") >= 0)
    exceeds.message += "もし値増入金の場合は値引内容を値増入金にしてください。";
  refuseAny({
      lacksReason(r),
      lacksDay(r),
      lacksStaff(r),
      lacksCollector(r),
      needs(r, "RIXYOUSIXYU_NO", "領収書番号が、入力されていません。", kind == PaidBy::Collection),
      exceeds,
      lacksAmount(r),
      needs(
          r, "M_NYUKINGAKU", "カードの入金額が、入力されていません。", r.integer("CRE_F") == Credit::ByCard),
      needs(r, "NYUKINSYURUI", "入金種類が選択、されていません。"),
      lacksAccount(r),
      lacksPayer(r),
  });
  if (kind != PaidBy::Transfer) p.setAccount({});
  p.set("YOU_NYUKIN", r["M_NYUKINGOUKEI"]);
}

namespace {
struct Debt {  // as it stands by now, while a run is booked
  Yen billed, paid;
  bool cancelled = false, saidPaid = false;  // when it was completed
  Yen owed() const { return billed - paid; }
};
using Debts = QHash<qint64, Debt>;
}  // namespace

static Debts heldVouchers(Transaction &t, const QList<Row> &payments) {
  Debts all;
  for (const QString &numbers : numberLists(payments, "DEN_NO")) {
    const QString these = "DEN_NO in (" + numbers + ")";
    revise(t, "DEN_MAIN", these);
    for (const Row &v :
        t.rows(QString("select DEN_NO, MITUMORI_F, NYUKIN_GOUKEI, SIHARAI_JIXYOUKYOU, %1 BILLED"
                       " from DEN_MAIN V where %2")
                   .arg(billedOnVoucher, these)))
      all[v.integer("DEN_NO")] = {v.integer("BILLED"), v.integer("NYUKIN_GOUKEI"),
          v.integer("MITUMORI_F") == Stage::Cancelled, v.text("SIHARAI_JIXYOUKYOU") == paidThere};
  }
  for (const Row &p : payments)
    if (!all.contains(p.integer("DEN_NO")))
      throw Unbookable(p, "伝票 " + display(p["DEN_NO"]) + " は、他の端末で削除されています。");
  return all;
}

static void addToVoucher(Batch &batch, Debts &vouchers, const Row &payment, Yen amount) {
  const Yen paid = vouchers[payment.integer("DEN_NO")].paid += amount;
  batch.add("update DEN_MAIN set NYUKIN_GOUKEI = :PAID, GM_NYUKINGAKU = :PAID where DEN_NO = :NO",
      {{"NO", payment["DEN_NO"]}, {"PAID", paid}});
}

static void restate(Transaction &t, const QList<Row> &payments) {
  for (const QString &numbers : numberLists(payments, "DEN_NO"))
    restateDebts(t, "DEN_NO in (" + numbers + ")");
}

static void chargeCardCompanies(Transaction &t, QList<Row> payments) {
  const Filling owed =
      alike("N", parties + "NYUDEN_NO SNAME STATEMONO NYUKINSYURUI_F NYUKINSYURUI CRE_F") +
      alike("V", "YUBIN SYUBIN JIXYUTIXYU_DAY NYURIXYOKU_DAY") +
      Filling{{"M_CREJIT", "N.M_NYUKINGOUKEI"}, {"GM_SEIKYUGAKU", "N.M_NYUKINGOUKEI"},
          {"GM_SEIKXYUZAN", "N.M_NYUKINGOUKEI"}, {"M_NYUKINGOUKEI", "0"}, {"NYUKIN_F", ":OPEN"}};
  payments.removeIf([](const Row &p) { return p.integer("CRE_F") != Credit::ByCard; });
  for (const QString &numbers : numberLists(payments, "NYUDEN_NO"))
    t.run(inserting(R"("CREJIT-MASTER")", owed,
              QString(R"(
                  from "NYUKIN-MASTER" N join DEN_MAIN V on V.DEN_NO = N.DEN_NO
                  where N.NYUDEN_NO in (%1))")
                  .arg(numbers)),
        {{"OPEN", CardReceivable::Open}});
}

// The card company owes what was charged to the card. A discount beside it is a payment of its own, which
// names the payment by card (NYUDEN_NO2) and is taken back with it.
static QList<Row> discountApart(Payment &p) {
  const Yen charged = p.integer("M_NYUKINGAKU"), total = p.integer("M_NYUKINGOUKEI");
  if (p.integer("CRE_F") != Credit::ByCard || charged == total) return {};
  Payment discount(p.row());
  discount.put({{"NYUDEN_NO", {}}, {"NYUDEN_NO2", p["NYUDEN_NO"]}, {"CRE_F", Credit::None},
      {"NYUKINSYURUI_F", PaidBy::SetOff}, {"NYUKINSYURUI", "相殺"}, {"M_NYUKINGAKU", 0},
      {"YOU_NYUKIN", total - charged}, {"GM_ZENSEIKIXYUZAN", p.integer("GM_ZENSEIKIXYUZAN") - charged}});
  p.put({{"M_SYUKINNEBIKI", 0}, {"M_SYUKINNSOUSAI", 0}, {"NEBIKINAIYOU", {}}, {"YOU_NYUKIN", charged}});
  return {discount.row()};
}

// He gets money back that he owed, or has paid less than he was said to.
static void collectRest(Transaction &t, const Debts &vouchers, const QList<Row> &payments) {
  for (const Row &p : payments) {
    const Debt now = vouchers[p.integer("DEN_NO")];
    const bool goesBack = p.integer("M_NYUKINGOUKEI") < p.integer("M_SYUKINNSOUSAI");
    if (goesBack || (now.saidPaid && now.owed() > 0)) collectAgain(t, p["DEN_NO"]);
    if (goesBack) askWhoPaysAgain(t, p["DEN_NO"]);
  }
}

static QList<Row> bookOnVouchers(Transaction &t, const QList<Row> &payments) {
  Debts vouchers = heldVouchers(t, payments);
  QList<Row> entered, discounts;
  const QList<Row> booked = bookRun(t, payments, [&](Batch &batch, Payment &p) {
    const Debt before = vouchers[p.integer("DEN_NO")];
    if (before.cancelled)
      throw Unbookable(p, "伝票 " + display(p["DEN_NO"]) + " は、他の端末で中止されています。");
    p.set("GM_ZENSEIKIXYUZAN", before.owed());
    addToVoucher(batch, vouchers, p.row(), p.integer("M_NYUKINGOUKEI"));
    entered << p.row();
    discounts << discountApart(p);
    return before.owed();
  });
  restate(t, booked);
  chargeCardCompanies(t, booked);
  bookRun(t, discounts, [](Batch &, Payment &p) { return p.integer("GM_ZENSEIKIXYUZAN"); });
  collectRest(t, vouchers, entered);
  return entered;
}

QList<Row> bookSalePayments(Transaction &t, const QList<Row> &entered) {
  return bookOnVouchers(t, beginBooking(t, entered, finishSalePayment));
}

Rows openReceivables(const QString &condition, const Parameters &given) {
  return connection->rows(
      "select * from " + owingCards + " and " + condition + " order by NYUDEN_NO", given + owedCodes());
}

void takeReceivable(Payment &p, const Row &owed) {
  p.take(owed, parties);
  const QString payer = owed.text("NYUKINSYURUI").trimmed() + "(" + owed.text("NAME").trimmed() + ")";
  p.put({{"NYUDEN_NO2", owed["NYUDEN_NO"]}, {"SNAME", payer.left(p.column("SNAME").length)},
      {"GM_ZENSEIKIXYUZAN", owed["GM_SEIKXYUZAN"]}, {"NYUKINSYURUI", "振込"},
      {"NYUKINSYURUI_F", PaidBy::Transfer}, {"CRE_F", Credit::FromCompany}});
}

void finishSettlement(Payment &p) {
  const Row r = p.row();
  refuseAny({lacksReason(r), lacksDay(r), lacksStaff(r), exceedsBalance(r), lacksAmount(r), lacksAccount(r)});
}

static Debts receivablesOf(Transaction &t, const QList<Row> &settlements) {
  Debts all;
  for (const QString &numbers : numberLists(settlements, "NYUDEN_NO2"))
    for (const Row &r :
        t.rows(QString(R"(select * from "CREJIT-MASTER" where NYUDEN_NO in (%1))").arg(numbers)))
      all[r.integer("NYUDEN_NO")] = {r.integer("GM_SEIKYUGAKU"), r.integer("M_NYUKINGOUKEI")};
  for (const Row &s : settlements)
    if (!all.contains(s.integer("NYUDEN_NO2")))
      throw Unbookable(
          s, "顧客入金番号 " + display(s["NYUDEN_NO2"]) + " のクレジット売掛は、取り消されています。");
  return all;
}

static void addToReceivable(Batch &batch, Debts &receivables, const Row &settlement, Yen amount) {
  Debt &d = receivables[settlement.integer("NYUDEN_NO2")];
  d.paid += amount;
  batch.add(R"(update "CREJIT-MASTER" set M_NYUKINGOUKEI = :PAID, GM_SEIKXYUZAN = :OWED, NYUKIN_F = :STATE
           where NYUDEN_NO = :NO)",
      {{"NO", settlement["NYUDEN_NO2"]}, {"PAID", d.paid}, {"OWED", d.owed()},
          {"STATE", d.owed() ? CardReceivable::Open : CardReceivable::Collected}});
}

QList<Row> bookSettlements(Transaction &t, const QList<Row> &entered) {
  const QList<Row> settlements = beginBooking(t, entered, finishSettlement);
  Debts receivables = receivablesOf(t, settlements);
  return bookRun(t, settlements, [&](Batch &batch, Payment &p) {
    const Yen before = receivables[p.integer("NYUDEN_NO2")].owed();
    p.set("GM_ZENSEIKIXYUZAN", before);
    p.put({{"GM_SEIKYUGAKU", p["GM_SEIKXYUZAN"]},
        {"NAME", ("（クレ）" + p.text("NAME").trimmed()).left(p.column("NAME").length)}});
    addToReceivable(batch, receivables, p.row(), p.integer("M_NYUKINGOUKEI"));
    batch.add(R"(update "CREJIT-MASTER" set NYUKIN_DAY2 = :DAY, SNAME = :PAYER where NYUDEN_NO = :NO)",
        {{"DAY", p["NYUKIN_DAY2"]}, {"PAYER", p["SNAME"]}, {"NO", p["NYUDEN_NO2"]}});
    return before;
  });
}

void requireCancellable(const Row &p) {
  const qint64 business = p.integer("KENMEI_F");
  refuseAny({
      {business != Business::Sale && business != Business::Renovation,
          "入力された入金番号に該当するものは、ありません。"},
      {p.integer("AKAKURO_F") == PaymentKind::Cancelled, "この入金伝票は、赤伝票のため取り消しできません。"},
      {p.integer("AKA_HENKOUZUMI_F") == PaymentMark::TakenBack,
          "この入金伝票は、すでに赤伝票で取り消されています。"},
  });
}

static void writeRedRow(Transaction &t, const Row &payment, qint64 number) {
  const QString before = "GM_ZENSEIKIXYUZAN ",
                amounts =
                    "M_NYUKINGAKU M_SYUKINNEBIKI M_SYUKINNSOUSAI M_NYUKINGOUKEI YOU_NYUKIN GM_SEIKXYUZAN";
  const QString memo =
      payment.integer("CRE_F") == Credit::FromCompany ? "クレ入金伝票赤伝（元伝%1)" : "赤伝票（元伝%1)";
  Payment red;
  red.take(payment,
      parties + R"(SNAME NYUDEN_NO2 NEBIKINAIYOU NYUKINSYURUI NYUKINSYURUI_F NYUKIN_SYAIN NYUKIN_SYAINCODE
      SYUKIN_SYAIN SYUKIN_SYAIN_CODE RIXYOUSIXYU_NO CRE_F FURIKOMI_CODE FURIKOMISAKI )" +
          before + amounts);
  red.negate(amounts);
  red.put({{"NYUDEN_NO", number}, {"AKAKURO_F", PaymentKind::Cancelled}, {"NYUKIN_DAY2", Clock::today()},
      {"AKA_KURO_MTNYUDEN_NO", payment["NYUDEN_NO"]}, {"TEKIYOU", memo.arg(payment.integer("NYUDEN_NO"))}});
  insert(t, red.row());
  t.run(R"(update "NYUKIN-MASTER" set AKA_HENKOUZUMI_F = :MARK where NYUDEN_NO = :NO)",
      {{"MARK", PaymentMark::TakenBack}, {"NO", payment["NYUDEN_NO"]}});
}

static void deletePayment(Transaction &t, const Row &payment) {
  const Parameters p{{"NO", payment["NYUDEN_NO"]}, {"VOUCHER", LedgerRow::Voucher}};
  if (t.integer(R"(select M_NYUKINGOUKEI from "CREJIT-MASTER" where NYUDEN_NO = :NO)", p))
    throw Refused(
        "クレジット会社からの入金が済んでいます。取り消す場合は先にクレジット入金をとりけしてください");
  t.run(R"(delete from "NYUKIN-MASTER" where NYUDEN_NO = :NO)", p);
  t.run(R"(delete from "CREJIT-MASTER" where NYUDEN_NO = :NO)", p);
  t.run("delete from MOTODEN_MAIN where DEN_NO = :NO and BF is distinct from :VOUCHER", p);
}

static void withdraw(Transaction &t, const Cycle &c, const Row &payment, qint64 red) {
  requireCancellable(payment);
  requireUnchanged(t, payment);
  const qint64 way = payment.integer("CRE_F");
  if (red || way != Credit::ByCard)
    c.refuseClosed(red ? Clock::today() : payment.day("NYUKIN_DAY2"), dayIsClosed);
  if (red)
    writeRedRow(t, payment, red);
  else
    deletePayment(t, payment);
  const bool ofCompany = way == Credit::FromCompany;
  Debts debt = (ofCompany ? receivablesOf : heldVouchers)(t, {payment});
  Batch batch;
  (ofCompany ? addToReceivable : addToVoucher)(batch, debt, payment, -payment.integer("M_NYUKINGOUKEI"));
  batch.run(t);
  if (!ofCompany) {
    restate(t, {payment});
    collectAgain(t, payment["DEN_NO"]);
  }
}

static qint64 redIfClosed(Transaction &t, const Cycle &c, const Row &payment) {
  return c.isClosed(payment.day("NYUKIN_DAY2")) ? newNumber(t) : 0;
}

static const Parameters stillCounts{{"RED", PaymentKind::Cancelled}, {"TAKEN_BACK", PaymentMark::TakenBack}};

// Beside a payment by card, or taken back by a correction
static Rows discountsOf(Transaction &t, const Row &payment) {
  return t.rows(R"(
      select * from "NYUKIN-MASTER"
      where DEN_NO = :VOUCHER and NYUDEN_NO2 = :NO and CRE_F = :NO_CARD and AKAKURO_F is distinct from :RED
        and AKA_HENKOUZUMI_F is distinct from :TAKEN_BACK)",
      stillCounts + Parameters{{"VOUCHER", payment["DEN_NO"]}, {"NO", payment["NYUDEN_NO"]},
                        {"NO_CARD", Credit::None}});
}

// A red voucher is set off against the one that it takes back, or against its black one: with the same amount
// on both.
static Rows otherHalf(Transaction &t, const Row &payment) {
  const Yen setOff = payment.integer("M_SYUKINNSOUSAI");
  if (!setOff) return {};
  return t.rows(R"(
      select first 1 P.* from DEN_MAIN M
        join DEN_MAIN V on V.DEN_NO = M.MOTO_DEN_NO or V.MOTO_DEN_NO = M.DEN_NO
        join "NYUKIN-MASTER" P on P.DEN_NO = V.DEN_NO and P.KENMEI_F = V.KENMEI_F
      where M.DEN_NO = :VOUCHER and P.M_SYUKINNSOUSAI = :OPPOSITE and P.AKAKURO_F is distinct from :RED
        and P.AKA_HENKOUZUMI_F is distinct from :TAKEN_BACK
      order by P.NYUKIN_DAY2 desc, P.NYUDEN_NO desc)",
      stillCounts + Parameters{{"VOUCHER", payment["DEN_NO"]}, {"OPPOSITE", -setOff}});
}

// Money that was paid or repaid beside a set-off stays booked.
static void keepMoney(Transaction &t, const Cycle &c, const Row &half) {
  Payment money(half);
  money.put({{"NYUDEN_NO", {}}, {"M_SYUKINNSOUSAI", 0}});
  if (!money.integer("M_NYUKINGOUKEI")) return;
  money.set("YOU_NYUKIN", money["M_NYUKINGOUKEI"]);
  if (c.isClosed(half.day("NYUKIN_DAY2"))) money.set("NYUKIN_DAY2", Clock::today());
  bookOnVouchers(t, {money.row()});
}

Rows cancelSalePayment(Transaction &t, const Row &payment, qint64 red) {
  const Cycle c = Cycle::locked(t);
  withdraw(t, c, payment, red);
  if (payment.integer("CRE_F") != Credit::FromCompany) askWhoPaysAgain(t, payment["DEN_NO"]);
  for (const Row &discount : discountsOf(t, payment)) withdraw(t, c, discount, redIfClosed(t, c, discount));
  const Rows setOff = otherHalf(t, payment);
  for (const Row &half : setOff) {
    withdraw(t, c, half, redIfClosed(t, c, half));
    keepMoney(t, c, half);
  }
  return setOff;
}

}  // namespace Payments
