#include "discounts.h"

#include "app/numbers.h"
#include "booking.h"
#include "payments/codes.h"
#include "platform/database/row_set.h"

QList<Discount> discountsOn(Transaction &t, const QString &which, const Parameters &given) {
  QList<Discount> all;
  for (const Row &p : t.rows(R"(
      select P.*, M_SYUKINNEBIKI + coalesce((
          select sum(B.M_SYUKINNEBIKI) from "NYUKIN-MASTER" B
          where B.HON_CODE = P.HON_CODE and B.NYUDEN_NO2 = P.NYUDEN_NO), 0) REST
      from "NYUKIN-MASTER" P
      where M_SYUKINNEBIKI > 0 and AKA_HENKOUZUMI_F is distinct from :TAKEN_BACK
        and coalesce(AKAKURO_F, 0) not in (:RED, :CANCELLED)
        and NEBIKINAIYOU is distinct from '振込手数料' and )" +
                                 which + " order by NYUKIN_DAY2, NYUDEN_NO",
           given + Parameters{{"TAKEN_BACK", PaymentMark::TakenBack}, {"RED", PaymentKind::Red},
                       {"CANCELLED", PaymentKind::Cancelled}}))
    if (const Yen rest = p.integer("REST"); rest > 0)
      all << Discount{p, rest,
          QString("%1の入金で、%2円を値引しています。\n理由：%3")
              .arg(display(p["NYUKIN_DAY2"]), display(rest, Look::Amount), p.text("NEBIKINAIYOU"))};
  return all;
}

void takeBack(Transaction &t, const Discount &discount, Yen amount) {
  const Row &p = discount.payment;
  const Yen owed = p.integer("GM_SEIKXYUZAN");
  RowSet back("NYUKIN-MASTER");
  back.clear();
  const int row = back.add();
  const auto columns = back[row].columns;
  for (const Column &c : *columns) back.set(row, c.name, p[c.name]);
  put(back, row,
      {{"NYUDEN_NO", newNumber(t)}, {"NYUDEN_NO2", p["NYUDEN_NO"]}, {"NYUKIN_DAY2", Clock::today()},
          {"NYURIXYOKU_DAY", Clock::today()}, {"AKAKURO_F", PaymentKind::Ordinary},
          {"AKA_KURO_MTNYUDEN_NO", {}}, {"CRE_F", Credit::None}, {"M_NYUKINGAKU", 0}, {"M_SYUKINNSOUSAI", 0},
          {"M_SYUKINNEBIKI", -amount}, {"M_NYUKINGOUKEI", -amount}, {"GM_ZENSEIKIXYUZAN", owed},
          {"GM_SEIKXYUZAN", owed + amount}, {"RIXYOUSIXYU_NO", {}},
          {"TEKIYOU", QString("値引取消（元伝%1）").arg(p.integer("NYUDEN_NO"))}});
  for (const QString column : {"RIYOU_NYUKIN", "YOU_NYUKIN"})
    if (p.has(column)) back.set(row, column, -amount);
  back.apply(t);
}

Yen takeBackSame(Transaction &t, const QList<Discount> &all, Yen lowered) {
  Yen sum = 0;
  for (const Discount &d : all) {
    const Yen both = qMin(lowered - sum, d.rest);
    if (both <= 0 ||
        !t.asks(QString("%1　請求額が、%2円減ります。\n%3\n\n今回の訂正は、これと同じ内容ですか。"
                        "同じ内容の場合は、%4円の値引を取り消し、二重に減らしません。")
                    .arg(d.payment.text("NAME"), display(lowered, Look::Amount), d.said,
                        display(both, Look::Amount)),
            "同じ内容", "別の内容"))
      continue;
    takeBack(t, d, both);
    sum += both;
  }
  return sum;
}

void askAboutDiscounts(Transaction &t, const Row &before, const Row &now) {
  const Yen lowered = before.integer("GM_SEIKYUGAKU") - now.integer("GM_SEIKYUGAKU");
  const Parameters paid{{"NO", awaitsPayment(t, before)["DEN_NO"]}, {"KIND", before["KENMEI_F"]}};
  const Yen back = takeBackSame(t, discountsOn(t, "DEN_NO = :NO and KENMEI_F = :KIND", paid), lowered);
  if (!back) return;
  t.run(
      "update DEN_MAIN set NYUKIN_GOUKEI = NYUKIN_GOUKEI - :YEN, GM_NYUKINGAKU = NYUKIN_GOUKEI - :YEN"
      " where DEN_NO = :NO",
      paid + Parameters{{"YEN", back}});
  restateDebts(t, "DEN_NO = :NO", paid);
}
