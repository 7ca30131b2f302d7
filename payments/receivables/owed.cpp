#include "owed.h"

#include "app/working_dates.h"
#include "claims/codes.h"
#include "codes.h"
#include "customers/billing.h"
#include "payments/codes.h"
#include "vouchers/codes.h"

Parameters owedCodes() {
  return {{"UNPAID", Settlement::Unpaid}, {"SALE", Business::Sale}, {"RENOVATION", Business::Renovation},
      {"CANCELLED", Stage::Cancelled}, {"COMPLETED", Progress::Completed}, {"RENTAL", Business::Rental},
      {"OPEN", ClaimPayment::Open}, {"USER_SHARE", Share::User}, {"FEDERAL_SHARE", Share::Federation},
      {"TRANSFER", PaymentWay::Debit}, {"COLLECTED", CardReceivable::Collected},
      {"UNITS_CHANGED", Verdict::UnitsChanged}};
}

namespace {

// All sources give the same columns; each names the SQL of those in which it differs. What nobody collects,
// as of a user who was deleted, stands on everybody's list.
Rows owed(OwedOn::Code source, qint64 staff, const QHash<QString, QString> &own, const QString &from,
    const Parameters &with = {}) {
  static const QList<std::array<QString, 3>> columns{{"KENMEI_F", "bigint", ":RENTAL"},
      {"DEN_NO", "bigint", "null"}, {"HON_CODE", "bigint", "V.HON_CODE"}, {"NAME", "varchar(160)", "V.NAME"},
      {"HIHOKENNO", "insured_no", "V.HIHOKENNNO"}, {"SELLER", "bigint", "null"}, {"NEN", "bigint", "null"},
      {"TUKI", "bigint", "null"}, {"SIHARAI_F", "bigint", ":TRANSFER"}, {"SYUKIN_DAY", "date", "null"},
      {"MOTO_DEN_NO", "bigint", "null"}, {"SYUKIN_DAY2", "date", "null"}, {"SYUKIN_DAY3", "date", "null"},
      {"DUE", "bigint", "0"}, {"PAID", "bigint", "0"}, {"TOU_SEIKYU", "bigint", "0"},
      {"KOUHI_ZAN", "bigint", "0"}, {"HEN2", "varchar(40)", "null"}};
  QStringList selected;
  for (const auto &[name, type, usual] : columns)
    selected << QString("cast(%1 as %2) %3").arg(own.value(name, usual), type, name);
  Rows rows = connection->rows(QString(R"(
      select O.*, S.SYAIN, S.SYAINCODE SYAIN_CODE, cast(0 as bigint) SEIKYU_ZAN
      from (select cast(:SOURCE as bigint) "SOURCE", %1 from %2) O
        left join SYAIN S on S.SYAINCODE = SYUKIN_TANTOU(O.SELLER, O.HON_CODE)
      where :STAFF in (0, coalesce(S.SYAINCODE, :STAFF)))")
                                   .arg(selected.join(", "), from),
      with + owedCodes() + Parameters{{"SOURCE", source}, {"STAFF", staff}});
  // The server would reckon a bill's sums again for each column that names them.
  for (Row &r : rows) r.set("SEIKYU_ZAN", r.integer("DUE") - r.integer("PAID"));
  return rows;
}

Rows joined(Rows first, const QList<Rows> &others) {
  for (const Rows &more : others) first.append(more);
  return first;
}

Rows keeping(Rows rows, const std::function<bool(const Row &)> &keep) {
  rows.removeIf([&](const Row &r) { return !keep(r); });
  return rows;
}

Rows vouchers(qint64 staff) {
  return byInstalment(owed(OwedOn::Voucher, staff,
      {{"KENMEI_F", "KENMEI_F"}, {"DEN_NO", "DEN_NO"}, {"HIHOKENNO", "KAIGOHOKEN_NO"},
          {"MOTO_DEN_NO", "MOTO_DEN_NO"}, {"SELLER", "V.SYAINCODE"}, {"SIHARAI_F", "SYUKIN_F"},
          {"SYUKIN_DAY", "SYUKIN_DAY"}, {"SYUKIN_DAY2", "SYUKIN_DAY2"}, {"SYUKIN_DAY3", "SYUKIN_DAY3"},
          {"DUE", expectedOnVoucher}, {"PAID", "coalesce(NYUKIN_GOUKEI, 0)"},
          {"HEN2", "nullif(SIHARAI_JIXYOUKYOU, '" + paysAsAgreed + "')"}},
      owingVouchers + andCompleted));
}

// What a bill still asks for: less what was lowered or forgiven since. What was raised is due with the next
// one. Its new charges take long to reckon: only whoever needs them asks.
Rows bills(Month claimed, qint64 staff, const QString &newCharges = "0") {
  return keeping(
      owed(OwedOn::Bill, staff,
          {{"NEN", "M_NEN"}, {"TUKI", "M_TUKI"}, {"SIHARAI_F", "SIHARAI_F"}, {"SYUKIN_DAY", "SYUKIN_DAY1"},
              {"DUE", "ZAN_GAKU + M_TYOUSEI"}, {"PAID", "M_NYUKINGOUKEI"}, {"TOU_SEIKYU", newCharges}},
          "RIYOU_SEIKYUWORK V where M_NEN = :NEN and M_TUKI = :TUKI",
          {{"NEN", claimed.year}, {"TUKI", claimed.month}}),
      [](const Row &r) { return r.integer("SEIKYU_ZAN") > 0; });
}
Month latestBilled() { return Month(Cycle::read().closedUntil()) + 1; }

// What is open on the claims whose case is, less what the federation still pays of a claim that it has cut.
// Of several cases of a claim the last tells it.
Rows unsettledClaims(qint64 staff) {
  return keeping(
      owed(OwedOn::Claim, staff,
          {{"DEN_NO", "V.D_N"}, {"NEN", "V.NEN"}, {"TUKI", "V.TUKI"}, {"SYUKIN_DAY", "V.NYUKIN_YO_DAY"},
              {"HEN2", "K.NAIYOU"}, {"DUE", R"(C.KOKUKOUHI_ZAN - coalesce((
                  select sum(A.HOKENSYA_FUTANGAKU) from SEIKYU_NYUKIN_HOKAN A
                  where A.HON_CODE = V.HON_CODE and A.NEN = V.NEN and A.TUKI = V.TUKI
                    and A.HENREI_F = :UNITS_CHANGED and A.NYUKIN_SYORI_DAY is null), 0))"}},
          R"(SINSA_MIKETU V
            join SEIKYU_DATA C on C.HON_CODE = V.HON_CODE and C.NEN = V.NEN and C.TUKI = V.TUKI
            left join HENREI_T K on K.CODE = V.HENREI_F
          where not exists (
            select 1 from SINSA_MIKETU L
            where L.HON_CODE = V.HON_CODE and L.NEN = V.NEN and L.TUKI = V.TUKI and L.NO_ID > V.NO_ID))"),
      [](const Row &r) { return r.integer("SEIKYU_ZAN") > 0; });
}

}  // namespace

// One that was corrected after its month was closed is reckoned with its red and black vouchers, as by its
// visits: the last stands for all.
static Rows withCorrected(const Rows &vouchers) {
  QHash<qint64, Row> byNumber;
  QSet<qint64> corrected;
  for (const Row &r : vouchers) {
    byNumber[r.integer("DEN_NO")] = r;
    corrected << r.integer("MOTO_DEN_NO");
  }
  Rows all{{}, vouchers.columns};
  for (Row r : vouchers) {
    if (corrected.contains(r.integer("DEN_NO"))) continue;
    Yen open = 0;
    for (auto v = byNumber.find(r.integer("DEN_NO")); v != byNumber.end();
         v = byNumber.find(v->integer("MOTO_DEN_NO")))
      open += v->integer("SEIKYU_ZAN");
    r.set("PAID", r.integer("DUE") - open);
    r.set("SEIKYU_ZAN", open);
    if (open) all << r;
  }
  return all;
}

Rows byInstalment(const Rows &vouchers) {
  const auto within = [](Yen amount, Yen of) { return qBound(qMin<Yen>(0, of), amount, qMax<Yen>(0, of)); };
  Rows all{{}, vouchers.columns};
  for (Row r : withCorrected(vouchers)) {
    const Yen billed = r.integer("DUE"), paid = r.integer("PAID");
    const QList<QDate> days = agreedDays(r);
    if (days.size() < 2 || paid != within(paid, billed)) {
      if (!days.isEmpty()) r.set("SYUKIN_DAY", days[0]);
      all << r;
      continue;
    }
    for (qsizetype i = 0; i < days.size(); ++i) {
      const Yen before = dueAfter(i, days.size(), billed),
                due = dueAfter(i + 1, days.size(), billed) - before, covered = within(paid - before, due);
      if (covered == due) continue;
      for (const auto &[column, value] :
          Parameters{{"SYUKIN_DAY", days[i]}, {"DUE", due}, {"PAID", covered}, {"SEIKYU_ZAN", due - covered}})
        r.set(column, value);
      all << r;
    }
  }
  return all;
}

Rows expectedCollections(qint64 staff) {
  return joined(
      owed(OwedOn::Claim, staff,
          {{"DEN_NO", "D_N"}, {"HIHOKENNO", "HIHOKENNO"}, {"NEN", "NEN"}, {"TUKI", "TUKI"},
              {"SIHARAI_F", "SIHARAI_F"}, {"SYUKIN_DAY", "NYUKIN_YO_DAY"}, {"DUE", "NYUKIN_YOTEI_GAKU"}},
          "KOKU_SYUKINYOTEI V where KOKUHO_F = :FEDERAL_SHARE"),
      {bills(latestBilled(), staff), vouchers(staff)});
}

Rows overdueCollections(qint64 staff) {
  const Rows billed = bills(latestBilled(), staff, "SINKI_ZAN(V.HON_CODE, V.FIRST_DAY, date '9999-12-31')");
  const auto beyondNewBill = [](const Row &r) { return r.integer("SEIKYU_ZAN") > r.integer("TOU_SEIKYU"); };
  const auto late = [](const Row &r) { return r.has("SYUKIN_DAY") && r.day("SYUKIN_DAY") < Clock::today(); };
  return joined(unsettledClaims(staff), {keeping(billed, beyondNewBill), keeping(vouchers(staff), late)});
}

QString overdueLabel(const Row &r) {
  const auto months = [](qint64 n, qint64 least) {
    return n < least ? QString() : QString("%1ヶ月以上経過").arg(n);
  };
  if (r.integer("SOURCE") == OwedOn::Claim)
    return Month(r.integer("NEN"), r.integer("TUKI")).text() + "提供分";
  if (r.integer("SOURCE") == OwedOn::Voucher)
    return months(r.day("SYUKIN_DAY").daysTo(Clock::today()) / 30, 1);
  const Yen monthly = r.integer("TOU_SEIKYU");
  return monthly ? months(Decimal::divide(r.integer("SEIKYU_ZAN"), monthly), 2) : "終了・休止";
}

Rows everythingUnpaid(Month billed, qint64 staff) {
  const Rows claims = owed(OwedOn::Claim, staff,
      {{"DEN_NO", "D_N"}, {"NEN", "NEN"}, {"TUKI", "TUKI"}, {"SYUKIN_DAY", "SYUKIN_DAY"},
          {"DUE", "KOKUHO_SEIKYU + KOUHI_SEIKYU"},
          {"PAID", "coalesce(KOKU_NYUKIN, 0) + coalesce(KOUHI_NYUKIN, 0)"},
          {"KOUHI_ZAN", "KOUHI_SEIKYU - coalesce(KOUHI_NYUKIN, 0)"}},
      "SEIKYU_DATA V where NYUKIN_F = :OPEN");
  const Rows cards = owed(OwedOn::Card, staff,
      {{"KENMEI_F", "KENMEI_F"}, {"DEN_NO", "DEN_NO"},
          {"NAME", "coalesce(NAME, '') || '(' || coalesce(NYUKINSYURUI, '') || ')'"},
          {"SELLER", "V.SYAINCODE"}, {"DUE", "GM_SEIKXYUZAN"}},
      owingCards);
  Rows all = joined(bills(billed, staff), {claims, vouchers(staff), cards});
  const int due = all.columns->at("SYUKIN_DAY");
  std::stable_sort(
      all.begin(), all.end(), [=](const Row &a, const Row &b) { return a.values[due] < b.values[due]; });
  return all;
}
