#include "booking.h"

#include <set>

#include "activity/schedule.h"
#include "app/goods.h"
#include "app/working_dates.h"
#include "charge.h"
#include "later.h"
#include "platform/database/revision.h"
#include "purchase.h"
#include "save.h"
#include "trips.h"

void clearPayments(Record &h) {
  for (const char *column : {"NYUKIN_F", "NYUKIN_GOUKEI", "NYU_ZAN", "GM_NYUKINGAKU", "GM_SEIKXYUZAN",
           "NYUDEN_NO", "NOUHIN_INF", "TXYUSI_DAY"})
    h.set(column, {});
}

static void awaitPayment(Record &h) {
  h.set("NYUKIN_F", Settlement::Unpaid);
  h.copy(h.row(), {{"GM_SEIKYUGAKU", "NYU_ZAN"}, {"GM_SEIKYUGAKU", "GM_SEIKXYUZAN"}});
}

void restateDebts(Transaction &t, const QString &which, const Parameters &given) {
  const QString open = "coalesce(" + billedOnVoucher + ", 0) - coalesce(NYUKIN_GOUKEI, 0)";
  t.run(QString(R"(
      update DEN_MAIN V set NYU_ZAN = %1, GM_SEIKXYUZAN = %1,
        NYUKIN_F = iif(%1 = 0 and NYUKIN_GOUKEI <> 0, :PAID, :UNPAID)
      where NYUKIN_F is not null and %2)")
            .arg(open, which),
      given + Parameters{{"PAID", Settlement::Paid}, {"UNPAID", Settlement::Unpaid}});
}

void billApart(Transaction &t, const Value &DEN_NO) {
  const QString voucher = "select * from DEN_MAIN where DEN_NO = :NO";
  Record black("DEN_MAIN"), red("DEN_MAIN");
  black.load(t, voucher, {{"NO", DEN_NO}});
  if (black.integer("AKA_KURO_F") != Colour::Black || black.has("NYUKIN_F")) return;
  red.load(t, voucher, {{"NO", black["MOTO_DEN_NO"]}});
  billApart(t, red["MOTO_DEN_NO"]);  // the source may be a black one itself

  // An invoice asks for what is left of the new amount, also where one for the former has gone out.
  black.set("NOUHIN_INF", Invoice::Due);
  for (Record *h : {&red, &black}) {
    awaitPayment(*h);
    h->apply(t);
  }
}

Row awaitsPayment(Transaction &t, const Row &header) {
  const bool itself = header.integer("AKA_KURO_F") != Colour::Black || header.has("NYUKIN_F") ||
                      header.integer("MITUMORI_F") == Stage::Cancelled;
  return itself ? header : awaitsPayment(t, correctedBy(t, header));
}

Row awaitsPayment(const Row &header) {
  Transaction t;
  return awaitsPayment(t, header);
}

static const QStringList instalments{"SYUKIN_DAY", "SYUKIN_DAY2", "SYUKIN_DAY3"};

QList<QDate> agreedDays(const Row &header) {
  std::set<QDate> days;
  for (const QString &instalment : instalments)
    if (header.has(instalment)) days.insert(header.day(instalment));
  return {days.begin(), days.end()};
}

void collectAs(Transaction &t, const Row &header, const Row &terms) {
  const Parameters awaiting{{"NO", awaitsPayment(t, header)["DEN_NO"]}};
  revise(t, "DEN_MAIN", "DEN_NO = :NO", awaiting);
  Record h("DEN_MAIN");
  h.load(t, "select * from DEN_MAIN where DEN_NO = :NO", awaiting);
  static const QStringList payer{"SHON_CODE", "SNAME", "SYUBIN", "SADDRESS", "STATEMONO", "STEL", "S_KEITAI",
      "SYUKIN_F", "NYUKIN", "SEIKYU_F"};
  for (const QString &column : payer + instalments) h.set(column, terms[column]);
  if (h.changed() && h.has("NOUHIN_INF")) h.set("NOUHIN_INF", Invoice::Due);  // the one that went out is void
  h.apply(t);
}

// What has come after the day on which it was to be paid would be late at once.
static void proposeLaterPayment(Transaction &t, Record &h) {
  const QDate agreed = h.day("SYUKIN_DAY"), done = h.day("KANRIXYOU_DAY");
  if (!agreed.isValid() || agreed >= done || h.text("SIHARAI_JIXYOUKYOU") == paidThere) return;
  int months = 1;
  while (agreed.addMonths(months) < done) ++months;
  const QString next = display(agreed.addMonths(months));
  if (t.asks(QString("集金日（%1）が、完了日（%2）より前です。\n集金日を、%3に変更しますか。")
                 .arg(display(agreed), display(done), next),
          next + "に変更", "そのまま"))
    for (const QString &column : instalments)
      if (h.has(column)) h.set(column, h.day(column).addMonths(months));
}

void beginCompletion(Transaction &t, Voucher &v) {
  Record &h = v.header;
  Cycle::locked(t);
  refuseAny(bookedDay("KANRIXYOU_DAY", dayClosed, h.integer("KENMEI_F")).refusals(h["KANRIXYOU_DAY"]));
  askWhenItComes(t, v, "KANRIXYOU_DAY");  // however far ahead
  holdOpen(t, v, Stage::Ordered, "該当する伝票は、すでに完了されています。");
  Goods::ofVoucher(h["DEN_NO"]).requireDecided();
  leaveWhatComesLater(t, v);
  proposeLaterPayment(t, h);
  writeCard(t, v);
  v.totals(h, v.lines);
  h.set("KANRIXYOU_F", Progress::Completed);
  h.set("NOUHIN_INF", Invoice::Due);
  awaitPayment(h);
  for (int i = 0; i < v.lines.size(); ++i) {
    for (const char *column : {"KANRIXYOU_F", "KANRIXYOU_DAY", "NYURIXYOKU_DAY", "SYAIN", "SYAINCODE"})
      v.lines.set(i, column, h[column]);
    splitSales(v.lines, i);
  }
}

void bookCompletion(Transaction &t, const Voucher &v, QDate typed) {
  const Row h = v.header.row();
  writeSalesRow(t, v);
  deliveredOn(t, h["DEN_NO"], h.day("KANRIXYOU_DAY"), typed);
  expectPurchases(t, h);
  restatePurchases(t, h["HON_CODE"]);  // what has come for a deleted voucher may be this one's
  const bool wasDue = h["SYUKIN_DAY"] == h["KANRIXYOU_DAY"];  // though that is entered later
  planCollection(t, h["DEN_NO"], wasDue ? h.day("KANRIXYOU_DAY") : Clock::today());
  t.run("update HAXTUTIXYU_T set KANRIXYOU_F = :COMPLETED where DEN_NO = :NO",
      {{"NO", h["DEN_NO"]}, {"COMPLETED", Progress::Completed}});
}

static Row voucherOf(Transaction &t, const Value &DEN_NO) {
  return t.row("select * from DEN_MAIN where DEN_NO = :NO", {{"NO", DEN_NO}});
}

static Yen owedInAll(Transaction &t, const Row &h) {
  return t.integer(
      "select " + openWithCorrected("V") + " from DEN_MAIN V where DEN_NO = :NO", {{"NO", h["DEN_NO"]}});
}

Yen paidBefore(const Row &header) {
  if (header.integer("AKA_KURO_F") != Colour::Black) return 0;
  Transaction t;
  const Row h = awaitsPayment(t, voucherOf(t, header["DEN_NO"]));
  return h.integer("NYU_ZAN") - owedInAll(t, h);
}

void planCollection(Transaction &t, const Value &DEN_NO, QDate from) {
  const Row h = awaitsPayment(t, voucherOf(t, DEN_NO));  // which says whether he has paid since
  const Yen owed = owedInAll(t, h);
  if (owed <= 0) return;
  const bool hasBegun = owed < h.integer("GM_SEIKYUGAKU");
  if (!hasBegun && h.text("SIHARAI_JIXYOUKYOU") == paidThere)
    return t.tell(
        QString("入金状況は「%1」ですが、入金は、まだ登録されていません。\n"
                "「用品・住改入金処理」で、伝票番号 %2の%3円を入力してください。")
            .arg(paidThere, display(h["DEN_NO"]), display(owed, Look::Amount)));
  if (h.integer("SYUKIN_F") != Collection::InPerson) return;
  std::set<QDate> days;
  for (const QDate day : agreedDays(h))
    if (day >= from || !hasBegun) days.insert(qMax(day, from));
  if (days.empty()) days.insert(from);
  for (const QDate day : days) scheduleCollection(t, h, day);
}

Row lastCorrection(Transaction &t, const Value &DEN_NO) {
  const Rows next = t.rows(
      "select DEN_NO from DEN_MAIN"
      " where MOTO_DEN_NO = :NO and KANRIXYOU_F = :COMPLETED and MITUMORI_F is distinct from :CANCELLED",
      {{"NO", DEN_NO}, {"COMPLETED", Progress::Completed}, {"CANCELLED", Stage::Cancelled}});
  return next.isEmpty() ? voucherOf(t, DEN_NO) : lastCorrection(t, next[0]["DEN_NO"]);
}

// Its visits that nobody has reported yet
static Rows collections(Transaction &t, const Row &h) {
  return t.rows(R"(
      select NO_ID, YOTEI_DAY, HAISOU_DAY from NIXTUPOU_YOTEI
      where DEN_NO = :NO and RENDAN_F = :OWN and YOTEI_COUDOU_CODE in (:SALE, :WORKS)
      order by YOTEI_DAY)",
      {{"NO", h["DEN_NO"]}, {"OWN", ScheduleSource::Voucher}, {"SALE", Activity::SaleCollection},
          {"WORKS", Activity::RenovationCollection}});
}

static bool isToCome(const Row &visit) { return visit.day("YOTEI_DAY") >= Clock::today(); }

QDate collectedUntil(const Row &header) {
  Transaction t;
  const Rows visits = collections(t, awaitsPayment(t, voucherOf(t, header["DEN_NO"])));
  const auto next = std::ranges::find_if(visits, isToCome);  // its collector may have moved it
  return next == visits.end() ? Clock::today() : next->day("HAISOU_DAY");
}

void collectAgain(Transaction &t, const Value &DEN_NO) {  // as collectRentalsAgain
  const Row h = awaitsPayment(t, lastCorrection(t, DEN_NO));
  if (owedInAll(t, h) > 0)
    t.run(
        "update DEN_MAIN set SIHARAI_JIXYOUKYOU = :AGREED where DEN_NO = :NO and SIHARAI_JIXYOUKYOU = :PAID",
        {{"NO", h["DEN_NO"]}, {"AGREED", paysAsAgreed}, {"PAID", paidThere}});
  QList<QDate> days;
  for (const Row &visit : collections(t, h)) days << visit.day("YOTEI_DAY");
  if (std::ranges::any_of(days, [](QDate day) { return day > Clock::today(); })) return;
  if (!days.contains(Clock::today())) dropCollection(t, h);
  planCollection(t, h["DEN_NO"], Clock::today().addDays(1));
}

Row correctedBy(Transaction &t, const Row &black) {
  return voucherOf(t, voucherOf(t, black["MOTO_DEN_NO"])["MOTO_DEN_NO"]);
}

void dropCollection(Transaction &t, const Row &h) {
  for (const auto visit : {Activity::SaleCollection, Activity::RenovationCollection})
    unschedule(t, h.integer("DEN_NO"), visit);
  if (h.integer("AKA_KURO_F") == Colour::Black) dropCollection(t, correctedBy(t, h));
}

void moveCollection(Transaction &t, const Row &before, const Row &now) {
  const auto same = [&](const QString &column) { return before[column] == now[column]; };
  const bool asAgreed =
      std::ranges::all_of(instalments, same) && same("SYUKIN_F") && same("SIHARAI_JIXYOUKYOU");
  if (asAgreed && same("GM_SEIKYUGAKU")) return;
  const Row h = awaitsPayment(t, voucherOf(t, now["DEN_NO"]));
  const Rows visits = collections(t, awaitsPayment(t, before));
  if (!asAgreed || visits.isEmpty() || !std::ranges::all_of(visits, isToCome) || owedInAll(t, h) <= 0) {
    dropCollection(t, before);
    return planCollection(t, h["DEN_NO"]);
  }
  for (const Row &visit : visits)  // on the day to which its collector may have moved it
    t.run("update NIXTUPOU_YOTEI set DEN_NO = :NO where NO_ID = :VISIT",
        {{"NO", h["DEN_NO"]}, {"VISIT", visit["NO_ID"]}});
}

static const ColumnMap salesSums{
    {"M_KINGAKU", "M_URIAGE"},
    {"M_ZEIGAKU", "M_ZEIGOUKEI"},
    {"M_SEIKYU", "M_SEIKYU"},
    {"M_SEIKYU", "YOUHIN_SEIKYU"},
    {"M_SIIREGAKU", "M_SIIRE"},
    {"M_RIEKI", "M_RIEKI"},
    {"UTI_ZEI", "UTIZEI"},
    {"SOTO_ZEI", "SOTOZEI"},
    {"UTI_URIAGE", "UTI_URIAGE"},
    {"SOTO_URIAGE", "SOTO_URIAGE"},
    {"HIKAZEI_URIAGE", "HIKAZEI_URIAGE"},
};

// A service record can have the voucher's number.
static Rows salesRowsOf(Transaction &t, const Row &header) {
  return t.rows("select * from RENTARU_URIAGE where DEN_NO = :NO and KENMEI_F = :KIND order by NO_ID",
      {{"NO", header["DEN_NO"]}, {"KIND", header["KENMEI_F"]}});
}

void writeSalesRow(Transaction &t, const Row &header, const RowSet &lines, Colour::Code colour) {
  static const ColumnMap fromHeader{
      {"DEN_NO", "DEN_NO"},
      {"KENMEI_F", "KENMEI_F"},
      {"KANRIXYOU_DAY", "FIRSTDAY"},
      {"HON_CODE", "HON_CODE"},
      {"NAME", "NAME"},
      {"HOKENNO", "HOKENNO"},
      {"KAIGOHOKEN_NO", "HIHOKENNNO"},
      {"SYAIN", "SYAIN"},
      {"SYAINCODE", "SYAIN_CODE"},
      {"KEAMANECODE", "KEA_CODE"},
      {"KEAMANENAME", "KEA_NAME"},
      {"SYSETU_CODE", "SISETU_CODE"},
      {"SYSSETU_NME", "SISETU_NAME"},
  };
  Record row("RENTARU_URIAGE");
  row.take(salesRowsOf(t, header));
  const bool first = !row.size();
  if (first) row.set(row.add(), "AKA_KURO_F", colour);
  if (!first || colour != Colour::Ordinary) row.set("RIYOUSA_SEIKYU", 0);
  row.copy(header, fromHeader);
  for (const auto &[column, sum] : salesSums) row.set(sum, lines.total(column).rounded());
  row.apply(t);
  restateDebts(t, "DEN_NO = :NO", {{"NO", header["DEN_NO"]}});
}

void writeSalesRow(Transaction &t, const Voucher &v, Colour::Code colour) {
  writeSalesRow(t, v.header.row(), v.lines, colour);
}

void refuseReversed(const Row &header) {
  if (header.integer("AKA_KURO_F") == Colour::Red)
    throw Refused("赤伝票は、変更も赤伝票での取り消しもできません。");
  const qint64 red = connection->integer(
      "select DEN_NO from DEN_KANRYOU where MOTO_DEN_NO = :NO", {{"NO", header["DEN_NO"]}});
  if (red)
    throw Refused(QString("該当する伝票は、すでに赤伝票（伝票番号 %1）で取り消されています。").arg(red));
}

// A new row like the source, with these columns negated
static int addNegated(RowSet &rows, const Row &source, const QStringList &amounts) {
  const int row = rows.add();
  const auto columns = rows[row].columns;
  for (const Column &c : *columns) {
    const bool negated = source.has(c.name) && amounts.contains(c.name);
    rows.set(row, c.name,
        !negated                  ? source[c.name]
        : c.kind == Kind::Decimal ? Value(0 - source.decimal(c.name))
                                  : Value(-source.integer(c.name)));
  }
  return row;
}

static Row writeRedHeader(Transaction &t, const Row &source, const Reversal &r) {
  static const QStringList amounts{"GM_URIAGEGOUKEI", "GM_SYOHIZEI", "GM_SEIKYUGAKU", "GM_SOUSIIREGAKU",
      "GM_SOURIEKIGAKU", "GM_NEBIKIGAKU", "GM_SIKIXYU_GEND", "GM_HO_SIKIXYUGAKU", "RIYOU_GOUKEI",
      "HOKENTAISYOU_GAKU", "HOKENTAISYOU_GAIGAKU", "GMSYOKI_SIIRE", "GM_SYOKI_RIEKI", "GM_RIEKISA"};
  Record red("DEN_MAIN");
  red.clear();
  addNegated(red, source, amounts);
  clearPayments(red);
  for (const char *day : {"NYURIXYOKU_DAY", "JIXYUTIXYU_DAY", "KANRIXYOU_DAY"}) red.set(day, Clock::today());
  red.set("DEN_NO", r.number);
  red.set("REVISION", 0);
  red.set("MOTO_DEN_NO", source["DEN_NO"]);
  red.set("AKA_KURO_F", Colour::Red);
  red.set("KANRIXYOU_F", Progress::Completed);
  red.set("DENDANF", Booking::Booked);
  red.set("DEN_DANKAI", "受注");
  red.set("TOXTUKI_MEMO", QString("赤黒伝票(赤伝)..元伝票番号%1").arg(source.integer("DEN_NO")) +
                              (r.black ? QString("黒伝番号%1").arg(r.black) : QString()));
  red.apply(t);
  return red.row();
}

static void writeRedLines(Transaction &t, const Row &source, const Row &red) {
  static const QStringList amounts{"M_SURIXYOU", "M_SUURIXYOU2", "M_KINGAKU", "M_ZEIGAKU", "M_SEIKYU",
      "M_SIIREGAKU", "M_RIEKI", "UTI_ZEI", "SOTO_ZEI", "UTI_URIAGE", "SOTO_URIAGE", "HIKAZEI_URIAGE",
      "RIYOUSA_SEIKYU", "M_TAISYOU", "M_TAISYOUGAI", "SYOKI_GENKA", "SYOKI_RIEKI", "RIEKI_SAGAKU"};
  RowSet lines("DEN_SUB");
  lines.clear();
  for (const Row &sold :
      t.rows("select * from DEN_SUB where DEN_NO = :NO order by NO_ID", {{"NO", source["DEN_NO"]}})) {
    const int line = addNegated(lines, sold, amounts);
    for (const char *column : {"DEN_NO", "KENMEI_F", "KANRIXYOU_F", "KANRIXYOU_DAY", "NYURIXYOKU_DAY"})
      lines.set(line, column, red[column]);
    lines.set(line, "MOTO_SUB_NO", {});
  }
  lines.apply(t);
}

static void writeRedSalesRow(Transaction &t, const Row &source, const Row &red) {
  QStringList amounts;
  for (const auto &[column, sum] : salesSums) amounts << sum;
  RowSet rows("RENTARU_URIAGE");
  rows.clear();
  for (const Row &booked : salesRowsOf(t, source)) {
    const int row = addNegated(rows, booked, amounts);
    rows.copy(row, red, {{"DEN_NO", "DEN_NO"}, {"AKA_KURO_F", "AKA_KURO_F"}, {"KANRIXYOU_DAY", "FIRSTDAY"}});
    rows.set(row, "RIYOUSA_SEIKYU", 0);
  }
  rows.apply(t);
}

void writeRedVoucher(Transaction &t, const Row &source, const Reversal &r) {
  Cycle::locked(t).refuseClosed(Clock::today(), dayClosed);
  lockAsRead(t, "DEN_MAIN", source);
  refuseReversed(source);
  const Row red = writeRedHeader(t, source, r);
  writeRedLines(t, source, red);
  writeRedSalesRow(t, source, red);
}
