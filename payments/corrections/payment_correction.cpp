#include "payment_correction.h"

#include "claims/balance.h"

#include "app/codes.h"
#include "app/numbers.h"
#include "customers/billing.h"
#include "payments/federation/federation_payment.h"
#include "payments/invoices/debits.h"
#include "payments/users/user_payment.h"

namespace Payments {

// A reduction is no money: it belongs to its re-claim.
Row correctable(qint64 number, bool onlyFederation) {
  const Row p = stored(number);
  refuseAny({
      {p.integer("KENMEI_F") != Business::Rental || p.integer("AKAKURO_F") == PaymentKind::Reduction ||
              (onlyFederation && p.integer("KOKUHO_F") != Payer::Federation),
          "該当する入金番号は、ありません"},
      {p.integer("AKAKURO_F") == PaymentKind::Red, "この入金伝票は、赤伝票のため変更・取り消しできません。"},
      {p.integer("AKA_HENKOUZUMI_F") == PaymentMark::TakenBack,
          "この入金伝票は、すでに赤黒伝票訂正が、されております。"
          "入金の修正を行なう場合は修正された新しい黒伝票を変更してください"},
  });
  return p;
}

// What was taken back of its discount stays so, and needs the discount.
static void keepTakenBack(Transaction &t, const Row &base, const Row &edited) {
  const Parameters given{{"USER", base["HON_CODE"]}, {"NO", base["NYUDEN_NO"]}, {"NEW", edited["NYUDEN_NO"]},
      {"DISCOUNT", edited.integer("M_SYUKINNEBIKI")}};
  for (const Row &back : t.rows(R"(
      select max(NYUDEN_NO) NYUDEN_NO from "NYUKIN-MASTER" where HON_CODE = :USER and NYUDEN_NO2 = :NO
      having sum(M_SYUKINNEBIKI) < minvalue(0, -:DISCOUNT))",
           given))
    throw Refused("この入金の値引は、後の訂正で取り消されています。先に、入金番号 " +
                  display(back["NYUDEN_NO"]) + " を取り消してください。");
  t.run(R"(update "NYUKIN-MASTER" set NYUDEN_NO2 = :NEW where HON_CODE = :USER and NYUDEN_NO2 = :NO)", given);
}

PaymentCorrection::PaymentCorrection(qint64 number)
    : base(correctable(number)),
      byRedAndBlack(Cycle::read().isClosed(base.day("NYUKIN_DAY2"))),
      edited(base) {
  if (!ofFederation())  // the number as his card has it by now
    edited.set("HIHOKENNNO", debtor(base.integer("HON_CODE"))["HIHOKENNNO"]);
  takeBalance();
  if (!byRedAndBlack) return;
  Transaction t;
  red = newNumber(t);
  copyInto(edited, newNumber(t), PaymentKind::Black);
  t.commit();
  edited.set("TEKIYOU", QString("黒伝票、赤金番号=%1,元入金番号=%2").arg(red).arg(number));
}

// What the user would owe today without this payment.
void PaymentCorrection::takeBalance() {
  if (ofFederation()) return;
  const Yen owed = debtor(base.integer("HON_CODE")).integer("OWED") + base.integer("M_NYUKINGOUKEI");
  edited.put({{"NYURIXYOKU_DAY", Clock::today()}, {"GM_ZENSEIKIXYUZAN", owed}});
}

// Red and black belong to no month's run.
void PaymentCorrection::copyInto(Payment &p, qint64 number, PaymentKind::Code colour) const {
  p.put({{"NYUDEN_NO", number}, {"AKAKURO_F", colour}, {"AKA_KURO_MTNYUDEN_NO", base["NYUDEN_NO"]},
      {"NYURIXYOKU_DAY", Clock::today()}, {"NYUKIN_DAY2", Clock::today()}, {"AKA_HENKOUZUMI_F", {}},
      {"J_F", {}}, {"KN_NEN", {}}, {"KN_TUKI", {}}, {"KEN", {}}, {"CRE_F", Credit::None},
      {"KOKUHO_F", ofFederation() ? Payer::Federation : Payer::User}});
}

QString PaymentCorrection::dayClosed() const {
  return byRedAndBlack ? "閉め日以前は、入力できません。" : "閉め日以前の日付けは、入力できません。";
}

void PaymentCorrection::cancel() {
  cancelled = true;
  if (ofFederation()) return edited.put({{"KOKUHO_NYUKIN", 0}, {"KOUHI_NYUKIN", 0}});
  edited.put({{"M_NYUKINGAKU", 0}, {"M_SYUKINNEBIKI", 0}, {"M_SYUKINNSOUSAI", 0}});
}

void PaymentCorrection::finish(const Cycle &c) {
  if (cancelled) return;
  takeBalance();
  const Row r = edited.row();
  if (ofFederation()) {
    refuseAny({lacksDay(r), lacksAmount(r)});
  } else {
    const bool ofAnother = r["HIHOKENNNO"] != debtor(base.integer("HON_CODE"))["HIHOKENNNO"];
    refuseAny({{lacksAccount(r).holds, "振込先を入力してください", "FURIKOMISAKI"},
        {ofAnother,
            "別の利用者の入金だった場合は、「入金取消」で取り消し、その利用者の入金として入力してください。",
            "HIHOKENNNO"}});
    requireUserPayment(r);
  }
  // The federation's payment may have been booked ahead of its day.
  if (byRedAndBlack || edited["NYUKIN_DAY2"] != base["NYUKIN_DAY2"])
    requireDay(c, edited.day("NYUKIN_DAY2"), dayClosed());
  edited.noteRemainder();
  if (ofFederation()) return;
  clearByKind(edited);
  edited.put({{"RIYOU_NYUKIN", edited["M_NYUKINGOUKEI"]}, {"KOKUHO_F", Payer::User}});
}

void PaymentCorrection::write(Transaction &t) {
  const Cycle c = Cycle::locked(t);
  requireUnchanged(t, base);
  if (byRedAndBlack) requireDay(c, Clock::today(), dayClosed());
  if (!byRedAndBlack && c.isClosed(base.day("NYUKIN_DAY2")))
    throw Refused("この画面を開いた後に入金日の月が締められました。画面を閉じて、呼び出し直してください。");
  finish(c);
  if (!ofFederation()) keepTakenBack(t, base, edited.row());
  if (!cancelled) t.confirm("入金確認", doubtAbout(edited.row()));
  if (byRedAndBlack)
    writeRedAndBlack(t);
  else
    writeInPlace(t);
  if (ofFederation()) return restateClaim(t, base);
  if (edited.integer("M_NYUKINGOUKEI") < base.integer("M_NYUKINGOUKEI"))
    collectRentalsAgain(t, base["HON_CODE"]);
  tellOfDebits(t, {base});
}

void PaymentCorrection::writeRedAndBlack(Transaction &t) {
  Payment taken(base);
  copyInto(taken, red, PaymentKind::Red);
  // Those that others follow come first.
  taken.negate(R"(KOKUHO_SEIKYU KOUHI_SEIKYU KOKUHO_NYUKIN KOUHI_NYUKIN KOKUHO_ZAN KOUHI_ZAN GM_ZENSEIKIXYUZAN
      M_NYUKINGAKU M_SYUKINNEBIKI M_SYUKINNSOUSAI M_NYUKINGOUKEI RIYOU_NYUKIN GM_SEIKXYUZAN)");
  taken.set("TEKIYOU", QString("赤伝票、黒入金番号=%1,元入金番号=%2")
                           .arg(edited.integer("NYUDEN_NO"))
                           .arg(base.integer("NYUDEN_NO")));
  insert(t, taken.row());
  if (!cancelled) insert(t, edited.row());
  t.run(R"(update "NYUKIN-MASTER" set AKA_HENKOUZUMI_F = :MARK where NYUDEN_NO = :NO)",
      {{"MARK", PaymentMark::TakenBack}, {"NO", base["NYUDEN_NO"]}});
}

void PaymentCorrection::writeInPlace(Transaction &t) {
  if (!cancelled) return edited.apply(t);
  t.run(R"(delete from "NYUKIN-MASTER" where NYUDEN_NO = :NO)", {{"NO", base["NYUDEN_NO"]}});
}

}  // namespace Payments
