#include "terms.h"

#include "app/working_dates.h"
#include "charge.h"
#include "customers/handover.h"
#include "customers/user.h"
#include "line_rules.h"
#include "platform/database/batch.h"
#include "platform/database/revision.h"

void follow(RowSet &lines, const Terms &was, const Terms &now) {
  for (int i = 0; i < lines.size(); ++i) {
    qint64 payer = now.HIYOU_F;
    if (!lines[i].integer("HIYOU_F") && was.HIYOU_F && was.hasPayersOf(now))
      payer = 0;  // his dialog is still to ask
    if (lines[i].integer("HIYOU_F") == CostClass::SelfPay && now.HIYOU_F != CostClass::SelfPay) {
      if (was.HIYOU_F != CostClass::SelfPay) payer = CostClass::SelfPay;
      if (was.isSelfPay())
        payer = 0;  // he paid for all: nobody can tell what he goes on paying, so its dialog asks
    }
    lines.set(i, "HIYOU_F", payer ? Value(payer) : Value());
    lines.set(i, "SEIKATUHOGO_F", lineAssistance(payer, now));
    MEISAI_KEISAN(lines, i, now.HOKEN_RITU);
  }
}

bool followHeader(Voucher &v) {
  const Terms now = termsOf(v.header.row());
  if (!now.HIYOU_F || now == v.terms) return false;
  const Terms was = std::exchange(v.terms, now);
  follow(v.lines, was, now);
  return !was.hasPayersOf(now);
}

bool paysAllHimself(const RowSet &lines) {
  const auto himself = [](const Row &line) { return line.integer("HIYOU_F") == CostClass::SelfPay; };
  return lines.size() && std::ranges::all_of(lines.all(), himself);
}

static bool isChargedBy(const Row &line, qint64 HOKEN_RITU, LineReckoning charge) {
  const auto asked = [](const ChargedLine &l) {
    return std::tuple(l.TANI2, l.KOKUHO_SEIKYU, l.KOUHI_SEIKYU, l.RIYOUSA_SEIKYU);
  };
  const ChargedLine before = chargedLine(line);
  ChargedLine now = before;
  MEISAI_KEISAN(now, HOKEN_RITU);
  if (asked(now) == asked(before) || !charge) return asked(now) == asked(before);
  RowSet again;
  again.take({{line}, line.columns});
  charge(again, 0, HOKEN_RITU);
  return asked(chargedLine(again[0])) == asked(before);
}

// The insurance and public funds pay by units, of ten yen
// each. Half a month, or some days of it, may round them up.
static bool isPricedByUnits(const Row &line, bool funded) {
  const Yen above = line.integer("M_SEIKYU") - (TANI_TANKA * line.integer("TANI2")).rounded();
  const bool rounded =
      line.integer("RENTARU_KIKAN_F") == Period::Half || line.integer("HIWARI_F") == Proration::ByDay;
  const bool fixed = funded || line.integer("TANI2") > 0;
  const bool tooLow = fixed && above < 0 && (!rounded || above <= -10);
  return !tooLow && !(funded && above >= 10);
}

QString misfit(const Row &line, const Terms &terms, LineReckoning charge) {
  const qint64 period = line.integer("RENTARU_KIKAN_F");
  if (period != Period::Full && period != Period::Half) return {};
  const Terms its{line.integer("HIYOU_F"), qMax<qint64>(line.integer("SEIKATUHOGO_F"), Assistance::None)};
  if (!its.isSelfPay() && !its.hasPayersOf(terms)) return "費用負担";
  if (!isChargedBy(line, terms.HOKEN_RITU, charge)) return "負担率";
  if (!its.isSelfPay() && !isPricedByUnits(line, its.SEIKATUHOGO_F > Assistance::None)) return "単価";
  return {};
}

static Case refusal(const Row &line, const QString &what) {
  if (what == "単価") return {true, "単位または、単価入力が、違います。", "M_TANKA"};
  if (what == "負担率")
    return {true, "商品の請求額が、負担率と違います。商品を開いて確認してください。", "HINMEI"};
  if (!line.integer("HIYOU_F")) return {!what.isEmpty(), "費用区分を必ず入力してください。", "HIYOU_F"};
  return {!what.isEmpty(), "費用負担が、利用者と違います。商品ごとに変更できるのは、自己負担だけです。",
      "HIYOU_F"};
}

Case unfit(const Row &line, const Terms &terms) { return refusal(line, misfit(line, terms)); }

void refuseMisfits(const RowSet &lines, const Terms &terms, LineReckoning charge) {
  for (const Row &line : lines.all()) refuseAny({ofLine(line, refusal(line, misfit(line, terms, charge)))});
}

// Saving

// What ended before this month keeps the terms that it had.
static const QString runsOn = " where R.HON_CODE = :USER and R.OWARI >= :SINCE";
static Parameters rented(const Value &HON_CODE) {
  return {{"USER", HON_CODE}, {"SINCE", Month::current().first()}};
}

// Refuses what a voucher may not change.
static bool changesRentals(Transaction &t, const Value &HON_CODE, const Terms &was, const Terms &now) {
  if (was == now || !t.integer("select count(*) from RENTARU_TYU R" + runsOn, rented(HON_CODE))) return false;
  const bool othersPay = was.HIYOU_F && !was.hasPayersOf(now);
  refuseAny({
      {othersPay, "レンタル中の利用者の費用負担と生活保護は、「レンタル内容変更」で変更してください。",
          "HIYOU_F"},
  });
  return true;
}

static std::pair<Terms, Terms> change(const Voucher &v) {  // of the card, by this voucher
  if (!v.hasCard()) return {};
  return {termsOf(v.card), cardsTerms(v.header.row(), v.card)};
}

static bool namesOtherAddress(const Voucher &v) {
  const Row h = v.header.row();
  if (h.integer("KENMEI_F") == Business::Rental || h["SNAME"] != v.card["SNAME"] || !h.has("SADDRESS") ||
      !v.card.has("SADDRESS"))
    return false;
  const QList<Edited> changed = v.header.edited();
  const Value before = v.header.isNew(0)   ? v.card["SADDRESS"]
                       : changed.isEmpty() ? h["SADDRESS"]
                                           : changed[0].was["SADDRESS"];
  const bool followsHim = isBilledAtHome(v.card) && h["SADDRESS"] == h["ADDRESS"];
  return h["SADDRESS"] != before && h["SADDRESS"] != v.card["SADDRESS"] && !followsHim;
}

bool askAboutTerms(Transaction &t, Voucher &v) {
  const Row h = v.header.row();
  const QString former = v.card.text("SNAME"), payer = h.text("SNAME");
  if (const auto [was, now] = change(v);
      changesRentals(t, h["HON_CODE"], was, now) && was.HOKEN_RITU != now.HOKEN_RITU)
    t.confirm(
        "負担率の変更", QString("負担率が%1%から%2%になります。レンタル中の商品も、%3分から計算し直します。"
                                "翌月からの負担率は、翌月になってから入力してください。")
                            .arg(was.HOKEN_RITU)
                            .arg(now.HOKEN_RITU)
                            .arg(Month::current().text()));
  if (h.integer("KENMEI_F") == Business::Rental && hasOtherPayer(v.card, h))
    t.confirm("支払先の変更",
        QString("レンタルの請求書は、これまでに借りた商品の分も、「%1」ではなく「%2」に届きます。\n"
                "「キャンセル」を押すと、支払先は「%1」に戻ります。")
            .arg(former, payer),
        "SNAME", [&v] { takePayer(v.header, v.card); });
  return namesOtherAddress(v) && t.asks(QString("「%1」の住所は、利用者カードの請求先では「%2」です。\n"
                                                "レンタルの請求書も、「%3」に送りますか。")
                                            .arg(payer, v.card.text("SADDRESS"), h.text("SADDRESS")),
                                     "レンタルの請求書も", "この伝票だけ");
}

void lockForTerms(Transaction &t, const Voucher &v) {
  if (const auto [was, now] = change(v);
      was != now || (v.hasCard() && v.header["YOBOU_F"] != v.card["YOBOU_F"]))
    Cycle::locked(t);
}

void writeTerms(Transaction &t, const Voucher &v) {
  const auto [was, now] = change(v);
  const Value user = v.header["HON_CODE"];
  askWhoPays(t, user, was, now, v.header["DEN_NO"]);
  if (!changesRentals(t, user, was, now)) return;
  RowSet lines("DEN_SUB");
  lines.load(t, "select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID" + runsOn, rented(user));
  follow(lines, was, now);
  applyLines(t, lines);
}

void applyLines(Transaction &t, RowSet &lines) {
  QList<qint64> vouchers;
  for (const Edited &line : lines.edited()) vouchers << line.integer("DEN_NO");
  for (const QString &some : numberLists(vouchers)) revise(t, "DEN_MAIN", "DEN_NO in (" + some + ")");
  lines.apply(t);
}

void askWhoPays(
    Transaction &t, const Value &HON_CODE, const Terms &was, const Terms &now, const Value &exceptVoucher) {
  if (!was.isSelfPay() || now.isSelfPay()) return;
  const Parameters given{{"USER", HON_CODE}, {"NO", exceptVoucher}, {"RENTAL", Business::Rental},
      {"SELF_PAY", CostClass::SelfPay}, {"DEMO", Stage::DemoOrdered}, {"COMPLETED", Progress::Completed},
      {"COST", now.HIYOU_F}, {"ASSISTANCE", now.SEIKATUHOGO_F}, {"SHARE", now.HOKEN_RITU}};
  const QString waiting =
      "HON_CODE = :USER and DEN_NO <> :NO and KENMEI_F = :RENTAL and HIYOU_F = :SELF_PAY"
      " and (MITUMORI_F <= :DEMO or KANRIXYOU_F is distinct from :COMPLETED)";
  t.run(QString(R"(
      update DEN_SUB set HIYOU_F = null
      where HON_CODE = :USER and HIYOU_F = :SELF_PAY and DEN_NO in (select DEN_NO from DEN_MAIN where %1))")
            .arg(waiting),
      given);
  t.run(
      "update DEN_MAIN set REVISION = REVISION + 1, HIYOU_F = :COST,"
      " SEIKATUHOGO_F = :ASSISTANCE, HOKEN_RITU = :SHARE where " +
          waiting,
      given);
}
