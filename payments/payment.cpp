#include "payment.h"

#include "app/codes.h"
#include "app/numbers.h"

namespace Payments {

static const Rows &noPayments() {
  static const Rows none = connection->rows(R"(select first 0 * from "NYUKIN-MASTER")");
  return none;
}

static void followAmounts(Payment &p) {
  const auto total = [&p] {
    p.set("M_NYUKINGOUKEI",
        p.integer("M_NYUKINGAKU") + p.integer("M_SYUKINNEBIKI") + p.integer("M_SYUKINNSOUSAI"));
    p.set("GM_SEIKXYUZAN", p.integer("GM_ZENSEIKIXYUZAN") - p.integer("M_NYUKINGOUKEI"));
  };
  for (const char *column : {"M_NYUKINGAKU", "M_SYUKINNEBIKI", "M_SYUKINNSOUSAI", "GM_ZENSEIKIXYUZAN"})
    p.rule(column, total);
  const auto parts = [&p] {
    p.set("KOKUHO_ZAN", p.integer("KOKUHO_SEIKYU") - p.integer("KOKUHO_NYUKIN"));
    p.set("KOUHI_ZAN", p.integer("KOUHI_SEIKYU") - p.integer("KOUHI_NYUKIN"));
    p.set("M_NYUKINGAKU", p.integer("KOKUHO_NYUKIN") + p.integer("KOUHI_NYUKIN"));
  };
  for (const char *column : {"KOKUHO_NYUKIN", "KOUHI_NYUKIN"}) p.rule(column, parts);
}

Payment::Payment() : Record("NYUKIN-MASTER") {
  RowSet::take(noPayments());
  add();
  put({{"NYURIXYOKU_DAY", Clock::today()}, {"M_NYUKINGAKU", 0}, {"M_SYUKINNEBIKI", 0}, {"M_SYUKINNSOUSAI", 0},
      {"M_NYUKINGOUKEI", 0}, {"CRE_F", Credit::None}, {"FURIKOMI_CODE", 0}, {"SYUKIN_SYAIN_CODE", 0}});
  followAmounts(*this);
}

Payment::Payment(const Row &payment) : Record("NYUKIN-MASTER") {
  RowSet::take(Rows{{payment}, payment.columns});
  followAmounts(*this);
}

void Payment::put(const Parameters &values) {
  for (const auto &[column, value] : values) set(column, value);
}

void Payment::take(const Row &from, const QString &columns) {
  for (const QString &column : columns.simplified().split(' ')) set(column, from[column]);
}

void Payment::negate(const QString &columns) {
  const Row before = row();
  for (const QString &column : columns.simplified().split(' '))
    if (before.has(column)) set(column, -before.integer(column));
}

void Payment::setAccount(const Account &a) { put({{"FURIKOMI_CODE", a.code}, {"FURIKOMISAKI", a.text}}); }

void Payment::noteRemainder() {
  const Yen left = integer("GM_SEIKXYUZAN");
  if (left >= 0) set("NYUKIN_F", left ? Remainder::Left : Remainder::None);
}

Account receivingAccount(Payer::Code payer) {
  const QString marked = payer == Payer::Federation ? "RENTARUKOKUHO_F" : "RENTARU_RIYOU_F";
  const Rows found = connection->rows(
      "select * from FURIKOMI_KINYU_T where SAKUJIXYO_F = :ACTIVE and " + marked + " = :ON order by CODE",
      {{"ACTIVE", Card::Active}, {"ON", Mark::On}});
  if (found.isEmpty()) return {};
  const auto text = [&](const char *column) { return found[0].text(column).trimmed(); };
  const QString name =
      text("GINKOU_NAME") + text("SITEN_NAME") + "(" + text("KOUZA_SYURUI") + ")" + text("KOUZA_NAME");
  return {found[0].integer("CODE"), name.left(Payment().column("FURIKOMISAKI").length)};
}

Payers payersOf(const QString &which, const Parameters &given) {
  return {QString(R"(
      select L.PAID, P.* from (
        select SNAME, max(NYUDEN_NO) LATEST, sum(M_NYUKINGAKU) PAID from "NYUKIN-MASTER" P
        where CRE_F is distinct from :COMPANY and %1
        group by SNAME having sum(M_NYUKINGAKU) > 0) L
      join "NYUKIN-MASTER" P on P.NYUDEN_NO = L.LATEST
      order by L.LATEST desc)")
              .arg(which),
      given + Parameters{{"COMPANY", Credit::FromCompany}}};
}

void payBackTo(Payment &p, const Row &payer) {
  const auto himself = [](const Row &r) { return r["SNAME"] == r["NAME"]; };
  if (payer["SNAME"] == p["SNAME"] || (himself(payer) && himself(p.row()))) return;  // he may have moved
  p.take(payer, "SHON_CODE SNAME SADDRESS STATEMONO STEL");
}

void payBack(Payment &p, const Payers &payers) {
  if (p.integer("GM_ZENSEIKIXYUZAN") >= 0) return;
  if (const Rows all = connection->rows(payers.rows, payers.with); !all.isEmpty()) payBackTo(p, all[0]);
}

static const char *const byNumber = R"(select * from "NYUKIN-MASTER" where NYUDEN_NO = :NO)";

Row stored(qint64 number) {
  const Rows found = connection->rows(byNumber, {{"NO", number}});
  if (found.isEmpty()) throw Refused("該当する入金番号は、ありません");
  return found[0];
}

void requireUnchanged(Transaction &t, const Row &read) {
  const Rows now = t.rows(byNumber, {{"NO", read["NYUDEN_NO"]}});
  if (now.isEmpty() || now[0].values != read.values)
    throw Refused(
        "この入金伝票は、他の端末で変更または削除されています。画面を閉じて、呼び出し直してください。");
}

static const QString &insertion() {
  static const QString statement = [] {
    QStringList names;
    for (const Column &c : *noPayments().columns) names << c.name;
    return R"(insert into "NYUKIN-MASTER" ()" + names.join(", ") + ") values (:" + names.join(", :") + ")";
  }();
  return statement;
}

static Parameters valuesOf(const Row &payment) {
  Parameters values;
  for (const Column &c : *noPayments().columns) values << Parameter{c.name, payment[c.name]};
  return values;
}

void insert(Transaction &t, const Row &payment) { t.run(insertion(), valuesOf(payment)); }

DayWindow paymentDay(const Cycle &c, const QString &closed) {
  return actualDay("NYUKIN_DAY2")
      .notBefore(c.firstOpenDay(),
          closed + "\n締めた月の入金は、" + display(c.firstOpenDay()) + "の日付で入力してください。");
}

void requireDay(const Cycle &c, QDate day, const QString &closed) {
  refuseAny(paymentDay(c, closed).refusals(day));
}

QList<Row> beginBooking(Transaction &t, const QList<Row> &entered, void (*finish)(Payment &)) {
  const DayWindow open = paymentDay(Cycle::locked(t));
  QList<Row> finished;
  for (const Row &each : entered) {
    Payment p(each);
    finish(p);
    for (const Case &refusal : open.refusals(p["NYUKIN_DAY2"]))
      if (refusal.holds) throw Unbookable(each, refusal.message);
    finished << p.row();
  }
  return finished;
}

Unbookable::Unbookable(const Row &p, const QString &why)
    : Refused(QString("%1\n%2　%3　%4円")
                  .arg(why, p.text("NAME"), display(p["NYUKIN_DAY2"]),
                      display(p["M_NYUKINGOUKEI"], Look::Amount))),
      number(p["NYUDEN_NO"]) {}

// Two people may have entered the same money: since the debt
// was read it has gone down by this very amount, or below it.
static void refusePaidMeanwhile(const Row &p, Yen owedNow) {
  const Yen since = p.integer("GM_ZENSEIKIXYUZAN") - owedNow, amount = p.integer("M_NYUKINGOUKEI");
  if (since && (since == amount || (since > 0 && amount > owedNow)))
    throw Unbookable(p, "入力している間に、他の端末で入金が登録されています。二重入金のおそれがあります。");
}

QList<Row> bookRun(
    Transaction &t, const QList<Row> &finished, const Lowering &lower, const Watcher &progress) {
  const qint64 unnumbered = std::ranges::count_if(finished, [](const Row &p) { return !p.has("NYUDEN_NO"); });
  qint64 number = unnumbered ? newNumbers(t, unnumbered) : 0;
  Batch batch;
  QList<Row> booked;
  for (const Row &entered : finished) {
    Payment p(entered);
    if (!p.has("NYUDEN_NO")) p.set("NYUDEN_NO", number++);
    refusePaidMeanwhile(entered, lower(batch, p));
    booked << p.row();
    batch.add(insertion(), valuesOf(booked.last()));
  }
  batch.run(t, progress);
  return booked;
}

QString doubtAboutRepeated(const Row &p) {
  QString alike;
  Parameters with{{"TAKENBACK", PaymentMark::TakenBack}, {"NO", p["NYUDEN_NO"]}};
  for (const QString column : {"HON_CODE", "NYUKIN_DAY2", "M_NYUKINGOUKEI", "KENMEI_F", "DEN_NO", "KOKUHO_F",
           "NEN", "TUKI", "CRE_F"}) {
    alike += QString(" and %1 is not distinct from :%1").arg(column);
    with << Parameter{column, p[column]};
  }
  const qint64 others = connection->integer(R"(select count(*) from "NYUKIN-MASTER"
      where NYUDEN_NO is distinct from :NO and AKA_HENKOUZUMI_F is distinct from :TAKENBACK)" +
                                                alike,
      with);
  return others ? "同じ日に、同じ額の入金が、すでに登録されています。このまま登録しますか。" : "";
}

Case lacksReason(const Row &p) {
  return needs(p, "NEBIKINAIYOU", "値引理由が、入力されていません。",
      p.integer("M_SYUKINNEBIKI") || p.integer("M_SYUKINNSOUSAI"));
}

Case lacksPayer(const Row &p) { return needs(p, "SNAME", "請求先の氏名が、入力されていません。"); }

Case lacksDay(const Row &p) { return needs(p, "NYUKIN_DAY2", "実入金日が入力されていません。"); }

Case lacksStaff(const Row &p) { return needs(p, "NYUKIN_SYAIN", "入金者が入力されていません。"); }

Case lacksCollector(const Row &p) {
  return needs(
      p, "SYUKIN_SYAIN", "集金者が入力されていません。", p.integer("NYUKINSYURUI_F") == PaidBy::Collection);
}

Case lacksAmount(const Row &p) {
  return needs(p, "M_NYUKINGOUKEI", "入金処理が、されていません。").at("M_NYUKINGAKU");
}

Case lacksAccount(const Row &p) {
  return needs(
      p, "FURIKOMI_CODE", "振込先が選択、されていません。", p.integer("NYUKINSYURUI_F") == PaidBy::Transfer)
      .at("FURIKOMISAKI");
}

// What the firm owes back, as on a red voucher, is settled by amounts below 0, in parts too.
Case exceedsBalance(const Row &p) {
  const Yen before = p.integer("GM_ZENSEIKIXYUZAN"), total = p.integer("M_NYUKINGOUKEI");
  if (before < 0)
    return {total > 0 || total < before,
        "請求額が、マイナスです。返金・相殺は、請求額までの金額をマイナスで入力してください。",
        "M_NYUKINGAKU"};
  return {p.integer("GM_SEIKXYUZAN") < 0,
      "請求残額が、マイナスになっています。入金額を再度確認してください。", "M_NYUKINGAKU"};
}

}  // namespace Payments
