#include "sold_papers.h"

#include "app/code_names.h"
#include "booking.h"
#include "charge.h"
#include "payments/codes.h"
#include "platform/forms/screen.h"
#include "platform/print/preview.h"
#include "renovation/codes.h"

Printed asBuilt(Printed v) {
  for (Row &line : v.lines) {
    line.set("M_SURIXYOU", orderedQuantity(line));
    if (line.text("SIYOU") == Use::Unused) line.set("HINMEI", line.text("HINMEI") + "（未使用）");
  }
  return v;
}

Printed asOrdered(Printed v) {
  v.lines.removeIf([](const Row &line) { return !wasOrdered(line); });
  for (Row &line : v.lines) line.set("M_SURIXYOU", orderedQuantity(line));
  return v;
}

TableColumn coverColumn(const QString &caption) {
  return {caption, 12, {"HOKEN_TAI"}, Look::Plain, Qt::AlignHCenter};
}
TableColumn taxClassColumn(double width) {
  return {"税区", width, {"ZEIKUBUN"}, Look::Plain, Qt::AlignHCenter};
}

Fact sexOf(const Printed &v) { return {"性別", v.named("SEIBETU_F", sexes())}; }

void billingAndTerms(VoucherPaper &p) {
  p.billing({p.fact("コード", "SHON_CODE"), p.fact("支払方法", "NYUKIN"), p.fact("集金日1", "SYUKIN_DAY"),
      p.fact("集金日2", "SYUKIN_DAY2"), p.fact("集金日3", "SYUKIN_DAY3"),
      p.fact("特記事項", "TOXTUKI_MEMO", 3)});
}

QList<Fact> soldSums(const VoucherPaper &p, const Printed &v) {
  return {{"支給基準額", display(v.header["GM_SIKIXYU_GEND"], Look::Amount), 1, true},
      p.figure("保険対象額", "HOKENTAISYOU_GAKU"), p.figure("保険対象外額", "HOKENTAISYOU_GAIGAKU"),
      p.figure("保険支給額", "GM_HO_SIKIXYUGAKU"), p.figure("利用者負担額", "RIYOU_GOUKEI"),
      p.figure("売上（税抜）", "GM_URIAGEGOUKEI"), p.figure("消費税", "GM_SYOHIZEI"),
      p.figure("売上合計（税込）", "GM_SEIKYUGAKU"), p.figure("仕入額（税抜）", "GM_SOUSIIREGAKU"),
      p.figure("利益額", "GM_SOURIEKIGAKU"), {"利益率", v.percent("GM_RIEKIRITU")}};
}

QString withRefund(const QString &sentence, const Printed &v, const QString &when) {
  if (!v.header.integer("GM_HO_SIKIXYUGAKU")) return sentence;
  return sentence + "\n介護保険制度を利用した場合は以下の通りです。（" + when +
         "保険者への申請・償還払い方式）";
}

void billAndBenefit(VoucherPaper &p, const QString &billCaption) {
  p.amounts({p.yen(billCaption, "GM_SEIKYUGAKU"), p.yen("消費税", "GM_SYOHIZEI"),
      p.yen("保険支給額", "GM_HO_SIKIXYUGAKU"), p.yen("お客様負担額", "RIYOU_GOUKEI")});
}

// A card company's payment is the customer's own once more.
Yen moneyReceived(const Printed &v) {
  if (!v.header.integer("NYUKIN_GOUKEI")) return 0;
  return connection->integer(R"(
      select sum(M_NYUKINGAKU) from "NYUKIN-MASTER"
      where DEN_NO = :NO and KENMEI_F = :KIND and CRE_F is distinct from :FROM_COMPANY)",
      {{"NO", v.paidOn}, {"KIND", v.header["KENMEI_F"]}, {"FROM_COMPANY", Credit::FromCompany}});
}

// Of several instalments, all that are due by the next visit, or the next that is open
static Yen collectedNext(const Row &header, Yen paid) {
  const Yen billed = header.integer("GM_SEIKYUGAKU");
  const QList<QDate> agreed = agreedDays(header);
  const qsizetype days = qMax<qsizetype>(1, agreed.size());
  const QDate until = collectedUntil(header);
  qsizetype due = qMax<qsizetype>(1, std::ranges::count_if(agreed, [=](QDate day) { return day <= until; }));
  while (due < days && dueAfter(due, days, billed) <= paid) ++due;
  return dueAfter(due, days, billed) - paid;
}

// Each payment has its own receipt; a discount or a set-off has none. These are the last day's, the last one
// first.
static QList<Received> lastReceived(const Printed &v) {
  const Rows all = connection->rows(R"(
      select M_NYUKINGAKU, NYUKIN_DAY2 from "NYUKIN-MASTER"
      where DEN_NO = :NO and KENMEI_F = :KIND and M_NYUKINGAKU > 0 and CRE_F is distinct from :FROM_COMPANY
        and AKAKURO_F is distinct from :RED and AKA_HENKOUZUMI_F is distinct from :TAKEN_BACK
      order by NYUKIN_DAY2 desc, NYUDEN_NO desc)",
      {{"NO", v.paidOn}, {"KIND", v.header["KENMEI_F"]}, {"FROM_COMPANY", Credit::FromCompany},
          {"RED", PaymentKind::Cancelled}, {"TAKEN_BACK", PaymentMark::TakenBack}});
  QList<Received> last;
  for (const Row &r : all)
    if (const Received one{r.integer("M_NYUKINGAKU"), r["NYUKIN_DAY2"]};
        one.day == all[0]["NYUKIN_DAY2"] && !last.contains(one))
      last << one;
  return last;
}

// Each button says what it prints.
static Received chosen(QWidget *owner, const QList<Received> &all) {
  if (all.size() < 2) return all.value(0);
  Screen s(owner, "領収書");
  Received which;
  QList<QWidget *> parts{s.note("どの領収書を印刷しますか。")};
  for (const Received &one : all)
    parts << s.button((isEmpty(one.day) ? "これから集金する" : display(one.day) + "に入金された") +
                          display(one.sum, Look::Amount) + "円",
        [&s, &which, one] {
          which = one;
          s.accept();
        });
  s.arrange(s.column(parts));
  if (s.exec() != QDialog::Accepted) throw Refused("");
  return which;
}

// Whoever goes to collect takes the receipt along, with room for the day. Of several instalments the next is
// meant; else only a person knows whether he wants that or the last payment's.
Received received(QWidget *owner, const Printed &v) {
  const Row &h = v.header;
  const Yen booked = h.integer("NYUKIN_GOUKEI");
  const bool paidAtDelivery = h.text("SIHARAI_JIXYOUKYOU") == paidThere;
  const Received next{
      collectedNext(h, booked + paidBefore(h)), paidAtDelivery ? h["KANRIXYOU_DAY"] : Value()};
  if (!booked) return next;
  QList<Received> all = lastReceived(v);
  if (h.integer("SYUKIN_F") == Collection::InPerson && next.sum > 0) {
    if (agreedDays(h).size() > 1) all.clear();
    all << Received{next.sum, {}};
  }
  return chosen(owner, all);
}

VoucherPaper beginReceipt(const Printed &v, const Copy &copy, const Received &money) {
  VoucherPaper p(
      v, copy, {.paper = A4Across, .dayCaption = "入金日", .day = money.day, .numberCaption = "NO"});
  p.parties();
  p.factsBetween({p.fact("振り仮名", "FURIGANA"), sexOf(v),
      {"生年月日", v.header.has("BIRTHDAY") ? v.text("BIRTHDAY") + "　" + v.text("AGE") + "歳" : QString()},
      p.fact("被保険者番号", "KAIGOHOKEN_NO"), p.fact("電話番号", "TEL")});
  if (money.sum <= 0) throw Refused("領収する金額が、ありません。");  // of a red voucher, say
  p.sayBesideFirm(
      "金　" + display(money.sum, Look::Amount) + "　円正に領収いたしました。", {.size = 14, .bold = true});
  return p;
}
