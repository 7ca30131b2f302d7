#include "result_files.h"

#include <QFileInfo>
#include <QRegularExpression>

#include "app/codes.h"
#include "app/days.h"
#include "claims/balance.h"
#include "claims/codes.h"
#include "claims/review/review.h"
#include "customers/codes.h"
#include "federation_payment.h"
#include "platform/comma_text.h"

namespace Payments {

static Refused badField(int at, const QString &why) {
  return Refused(QString("%1番目の項目%2").arg(at + 1).arg(why));
}

static QString field(const QStringList &fields, int at) {
  if (at >= fields.size()) throw badField(at, "が、ありません。");
  return fields[at].trimmed();
}

static qint64 number(const QStringList &fields, int at) {
  static const QRegularExpression whole("^[-+]?[0-9]{1,12}$");
  if (!whole.match(field(fields, at)).hasMatch()) throw badField(at, "が、数字ではありません。");
  return field(fields, at).toLongLong();
}

static Parameters servedIn(const QStringList &fields, int at) {
  const qint64 year = number(fields, at) / 100, month = number(fields, at) % 100;
  if (year < 1900 || year > 2099 || month < 1 || month > 12) throw badField(at, "が、年月ではありません。");
  return {{"NEN", year}, {"TUKI", month}};
}

static bool isDetail(const QStringList &fields) { return number(fields, 0) == 2 && number(fields, 1) > 2; }

ResultFiles::ResultFiles(const QStringList &paths) {
  static const QHash<QString, void (ResultFiles::*)(const QStringList &)> readers{
      {"741", &ResultFiles::readReturn}, {"731", &ResultFiles::readChange}, {"762", &ResultFiles::readReview},
      {"752", &ResultFiles::readTotal}};
  for (RowSet *rows : {&returns, &changes, &reviews, &totals}) rows->clear();
  for (const QString &path : paths) {
    const QString name = QFileInfo(path).fileName();
    if (const auto read = readers.value(name.size() > 19 ? QString() : name.mid(7, 3)))
      readCommaText(path, [&](const QStringList &fields) { (this->*read)(fields); });
    else
      skipped << name;
  }
  if (skipped.size() == paths.size()) throw Refused(skippedNotice());
}

QString ResultFiles::skippedNotice() const {
  return "次のファイルは、名前から種類が分からないため、読み込んでいません。\n" + skipped.join('\n');
}

Row ResultFiles::add(RowSet &rows, const QStringList &fields, const QList<std::pair<int, QString>> &columns,
    const Parameters &more) {
  const int row = rows.add();
  for (const auto &[at, column] : columns) try {
      rows.set(row, column,
          rows.column(column).kind == Kind::Integer ? Value(number(fields, at)) : field(fields, at));
    } catch (const Unfit &) { throw badField(at, "が、長すぎます。"); }
  for (const auto &[column, value] : more + Parameters{{"M_NEN", claimed.year}, {"M_TUKI", claimed.month}})
    rows.set(row, column, value);
  return rows[row];
}

static Parameters today(const char *column = "NYURIXYOKU_DAY") { return {{column, Clock::today()}}; }

void ResultFiles::readReturn(const QStringList &f) {
  if (!isDetail(f)) return;
  const Row r = add(returns, f,
      {{0, "INDEX"}, {4, "HOKENNO"}, {5, "HOKENSYA"}, {6, "HIHOKENNNO"}, {7, "NAME"}, {9, "NENTUKI"},
          {11, "TANI"}, {12, "RIYU"}, {13, "NAIYOU"}, {14, "BIKOU"}},
      servedIn(f, 9) + today());
  decided << Decided{r["HIHOKENNNO"], r["HOKENNO"], r["NAME"], r["NEN"], r["TUKI"], r["TANI"], r["NAIYOU"]};
}

void ResultFiles::readChange(const QStringList &f) {
  if (!isDetail(f)) return;
  const Row r = add(changes, f,
      {{5, "HIHOKENNNO"}, {6, "NAME"}, {7, "MEMTUKI"}, {10, "ZOU_GENTANITANI"}, {11, "RIYUCODE"},
          {12, "RIYUU"}, {13, "NAIYOU2"}},
      servedIn(f, 7) + today("NYURIXYOLU_DAY"));
  constexpr int roomOnClaim = 80;  // the import keeps all of it
  decided << Decided{r["HIHOKENNNO"], {}, r["NAME"], r["NEN"], r["TUKI"], -r.integer("ZOU_GENTANITANI"),
      r.text("RIYUU").left(roomOnClaim)};
}

void ResultFiles::readReview(const QStringList &f) {
  if (f.value(3) != "D1") return;
  number(f, 4);
  add(reviews, f,
      {{4, "HOKENNO"}, {5, "HOKENSYA"}, {6, "HIHOKENNNO"}, {7, "NAME"}, {8, "NENTUKI"}, {12, "NAIYOU"},
          {18, "TANI"}, {19, "KINGAKU"}},
      servedIn(f, 8) + today());
}

void ResultFiles::readTotal(const QStringList &f) {
  static const QHash<QString, Parameters> kinds{
      {"T1", {{"SYURUI_F", FederationTotal::Claimed}, {"SYURUI", "申請分"}}},
      {"T2", {{"SYURUI_F", FederationTotal::Adjusted}, {"SYURUI", "過誤調整"}}},
      {"T3", {{"SYURUI_F", FederationTotal::Paid}, {"SYURUI", "支払合計"}}}};
  if (kinds.contains(f.value(3)))
    add(totals, f, {{4, "KEN"}, {5, "NIXTUSUU"}, {6, "TANI"}, {8, "KOKUHOKINGAKU"}}, kinds[f[3]] + today());
}

// Two insurers may give the same number. Their own are known with zeros before them, and without.
static QString sameInsurer(const QString &told) {
  return QString("coalesce(trim(leading '0' from trim(%1)) = trim(leading '0' from trim(D.HOKENO)), true)")
      .arg(told);
}

static const QString ofMonth = " where M_NEN = :M_NEN and M_TUKI = :M_TUKI";

void ResultFiles::store(Transaction &t) {
  Cycle::locked(t);
  const Parameters month{{"M_NEN", claimed.year}, {"M_TUKI", claimed.month}};
  for (RowSet *rows : {&returns, &changes, &reviews, &totals}) {
    t.run("delete from " + rows->table + ofMonth, month);
    rows->apply(t);
  }
  t.run("update SEIKYU_DATA set H_TANI = null, H_NAIYOU = null" + ofMonth + " and H_TANI is not null", month);
  const QString noting = QString(R"(
      merge into SEIKYU_DATA D using (
        select D.NO_ID from SEIKYU_DATA D
        where D.M_NEN = :M_NEN and D.M_TUKI = :M_TUKI and D.NEN + 0 = :NEN and D.TUKI + 0 = :TUKI
          and D.HIHOKENNNO = :INSURED and %1
          and (:INSURER is not null or replace(replace(D.NAME, ' ', ''), '　', '') = :NAME or not exists (
            select 1 from SEIKYU_DATA O
            where O.HON_CODE <> D.HON_CODE and O.M_NEN = D.M_NEN and O.M_TUKI = D.M_TUKI
              and O.HIHOKENNNO = D.HIHOKENNNO))
      ) F on D.NO_ID = F.NO_ID
      when matched then update set H_TANI = :UNITS, H_NAIYOU = :REASON)")
                             .arg(sameInsurer("cast(:INSURER as varchar(40))"));
  Batch batch;
  for (const Decided &d : decided)
    batch.add(noting, month + Parameters{{"UNITS", d.units}, {"REASON", d.reason}, {"NEN", d.year},
                                  {"TUKI", d.month}, {"INSURED", d.insuredNo}, {"INSURER", d.insurer},
                                  {"NAME", display(d.name).remove(' ').remove("　")}});
  batch.run(t);
}

static UnitValue valueOf(qint64 units, const Row &claim) {
  const Yen insurance = unitValue(units, Assistance::None, claim.integer("HOKEN_RITU")).insurance;
  return {insurance, unitValue(units, Assistance::Alone, 0).funds - insurance};
}

// What the federation pays for a claim by the units that its files name. What has come back is paid nothing.
static UnitValue decidedOn(const Row &claim) {
  const Yen insurance = claim.integer("KOKUHO_SEIKYU"), funds = claim.integer("KOUHI_SEIKYU");
  const qint64 units = claim.integer("H_TANI");
  if (units && units == claim.integer("TANI2")) return {};
  const UnitValue less = valueOf(units, claim);
  if (!funds) return {insurance - less.insurance, 0};
  return insurance ? UnitValue{insurance - less.insurance, funds - less.funds}
                   : UnitValue{0, funds - less.total()};
}

// A confirmed review has decided it in yen. Else what has come in for this claim month already is not paid
// again.
static UnitValue paidOn(const Row &claim) {
  if (claim.integer("DECIDED")) return {claim.integer("EXPECTED"), claim.integer("EXPECTED_FUNDS")};
  const UnitValue due = decidedOn(claim);
  return {due.insurance - claim.integer("KOKUHO"), due.funds - claim.integer("KOUHI")};
}

static UnitValue paidOnReview(const Row &claim) {
  const Yen amount = claim.integer("KINGAKU");
  if (claim.integer("KOUHI_SEIKYU") <= 0) return {amount, 0};
  if (claim.integer("KOKUHO_SEIKYU") <= 0) return {0, amount};
  const Yen insurance = (Decimal(amount) * valueOf(10, claim).insurance / 100).rounded();
  return {insurance, amount - insurance};
}

static void requireUnbooked(Transaction &t, const Cycle &c, const Parameters &month) {
  const bool byNotice =
      t.integer("select count(*) from SINSA_ZOUGEN_MASTER" + ofMonth + " and NYUKIN_F = :DONE", month);
  if (byNotice || c.day("KOKU_NYUKINSYORIDAY") >= Month::current().first())
    throw Refused("入金処理は、完了済みです");
}

QList<Row> bookFromResults(Transaction &t, const Watcher &progress) {
  const Month claimed = Month::current() - 1;
  const QDate payday = Month::current().first().addDays(23);
  const Parameters p{{"M_NEN", claimed.year}, {"M_TUKI", claimed.month}, {"FIRST", claimed.first()},
      {"NOTHING", ClaimPayment::NothingClaimed}, {"CLAIM", Expected::Claim}, {"DONE", CycleStep::Done}};
  const Cycle c = Cycle::locked(t);
  requireUnbooked(t, c, p);
  DayWindow received = paymentDay(c);
  received.tooLate = display(payday) + "の入金前です。入金を確認してから、処理してください。";
  refuseAny(received.refusals(payday));
  const Rows claims = t.rows(QString(R"(
      select D.*, M.HOKEN_RITU, P.KOKUHO, P.KOUHI, A.HENREI_F DECIDED,
        A.KOKUHO_SEIKYU EXPECTED, A.KOUHI_SEIKYU EXPECTED_FUNDS
      from SEIKYU_DATA D left join SERVICE_MASTER M on M.NO_ID = D.D_N %1
        left join SEIKYU_NYUKIN_HOKAN A on A.HON_CODE = D.HON_CODE
          and A.NEN = D.NEN and A.TUKI = D.TUKI and A.FIRST_DAY = :FIRST and A.SIN_KAGO_F = :CLAIM
      where D.J_DAY = :FIRST and D.NYUKIN_F <> :NOTHING
        and coalesce(P.KOKUHO, 0) + coalesce(P.KOUHI, 0) <> D.KOKUKOUHI_SEIKYU
      order by D.HOKENO, D.FIRST_DAY, D.HON_CODE)")
                                 .arg(withPaid("D")),
      p + paidCodes);
  const Rows reviewed = t.rows(QString(R"(
      select D.*, M.HOKEN_RITU, R.KINGAKU
      from KOKUHO_SAITIXYOUSA R
        join SEIKYU_DATA D on D.NEN = R.NEN and D.TUKI = R.TUKI and D.HIHOKENNNO = R.HIHOKENNNO and %1
        left join SERVICE_MASTER M on M.NO_ID = D.D_N
      where R.M_NEN = :M_NEN and R.M_TUKI = :M_TUKI
      order by R.NO_ID)")
                                   .arg(sameInsurer("R.HOKENNO")),
      p);
  const Account account = receivingAccount(Payer::Federation);
  QList<Row> payments;
  const int all = int(claims.size() + reviewed.size());
  const auto pay = [&](const Row &claim, UnitValue paid, Automatic::Code how, const QString &memo) {
    Payment payment;
    takeClaim(payment, claim, account);
    payment.put({{"KOKUHO_NYUKIN", paid.insurance}, {"KOUHI_NYUKIN", paid.funds}, {"NYUKIN_DAY2", payday},
        {"J_F", how}, {"TEKIYOU", memo}});
    payments << payment.row();
    progress(int(payments.size()), 2 * all);  // the other half is writing them
  };
  for (const Row &claim : claims) pay(claim, paidOn(claim), Automatic::Claim, "自動入金");
  for (const Row &claim : reviewed)
    pay(claim, paidOnReview(claim), Automatic::Reviewed, "自動入金再申請決定分");
  t.run("update SERVICEDAY set KOKU_NYUKINSYORIDAY = :TODAY");
  return bookUnderLock(
      t, payments, [&](int done, int steps) { progress(all + all * done / steps, 2 * all); });
}

}  // namespace Payments
