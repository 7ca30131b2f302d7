// What a user, his care manager and the suppliers get when
// rentals have changed, and the three menus that print it.
#include <QMap>

#include "app/carried.h"
#include "app/code_names.h"
#include "claims/reclaims/doors.h"
#include "doors.h"
#include "platform/database/batch.h"
#include "platform/forms/menu.h"
#include "platform/print/preview.h"
#include "rental/codes.h"
#include "rental/delivery/doors.h"
#include "rental/lines/agreed.h"
#include "rental/lines/running_rentals.h"
#include "rental/month_lines.h"
#include "rental/pickups/completion.h"
#include "vouchers/charge.h"
#include "vouchers/line_rules.h"
#include "vouchers/pickup_request.h"
#include "vouchers/voucher.h"

namespace {
Parameters handed() { return {{"USER", dmdata.dmHON_CODE}, {"RECORD", dmdata.dmDEN_NO}}; }

Row card() {
  return connection->row(R"(
      select H.*, SISETU_NAME SYSSETU_NME, KEA_NAME KEAMANENAME, GENDO_TANI GENDOTANI,
        cast(:RECORD as bigint) DEN_NO
      from HON_MASTER H where HON_CODE = :USER)",
      handed());
}

// Fees and units

// Of what a line costs in a full month, or its units. Who is away pays for no other month until he is back,
// and nothing is said of the month in which he returns.
Value nextMonths(const Row &line, qint64 full, const Stays &stays) {
  const Month next = Month::current() + 1;
  const bool ended = line.integer("END_F") == LineEnd::Ended;
  if ((ended && line.day("RENTARU_SYURIXYOU_DAY") < next.first()) || isAwayAll(line, stays, next)) return 0;
  if (isFreeWhileAway(line)) return {};
  const qint64 period = ended ? agreedWithEnd(line).period : Period::Full;
  return period == Period::NoCharge ? 0 : period == Period::Half ? Decimal::divide(full, 2) : full;
}

QString chargedAs(const Row &line) {
  const bool byDay = line.integer("HIWARI_F") == Proration::ByDay;
  return byDay && line.integer("RENTARU_KIKAN_F") == Period::Full
             ? prorations.text(line["HIWARI_F"])
             : chargedPeriods.text(line["RENTARU_KIKAN_F"]);
}

// The column as NOW and as NEXT. A line without charge may still hold its amounts.
QList<Row> twoMonthsOf(const QString &column) {
  const Rows rented = linesOfThisMonth(dmdata.dmHON_CODE),
             inFull = asFullMonths(rented, termsOf(card()).HOKEN_RITU);
  RowSet lines;
  for (auto *month : {"NOW", "NEXT"}) lines.keep(month, Kind::Integer);
  lines.compute("PERIOD", Kind::Text, chargedAs);
  lines.take(rented);
  waiveSuspended(lines);
  const Stays stays = staysOf(dmdata.dmHON_CODE);
  for (int i = 0; i < lines.size(); ++i) {
    const Row line = lines[i];
    lines.set(i, "NOW", line.integer("RENTARU_KIKAN_F") == Period::NoCharge ? 0 : line.integer(column));
    lines.set(i, "NEXT", nextMonths(line, inFull[i].integer(column), stays));
  }
  return lines.all();
}

Pages feeGuide() {
  const Printed v{card(), {}};
  VoucherPaper p(v, {"レンタルご利用料金", "（お客様用）"}, {.numberCaption = {}});
  p.parties();
  const auto month = [](const QString &column, Month m) {
    return amountColumn(QString("%1月分（円）").arg(m.month), column, Look::Total, 26);
  };
  p.table({.columns = {{"区分", 13, {"KEIZOKUKUBUN"}}, {"日付", 32, {"DAY2"}},
               {"サービス名", 40, {"SERVICE_NAME"}}, {"商品名", 0, {"HINMEI"}},
               month("NOW", Month::current()), month("NEXT", Month::current() + 1)},
      .rows = twoMonthsOf("RIYOUSA_SEIKYU"),
      .atLeast = 15,
      .type = {.size = 10},
      .zeros = true,
      .foot = p.footHeight});
  p.remarks("備考", {});
  return p;
}

struct Usage {
  QString title;
  Month month;
  QString monthIs;  // "実績分"
  Value began;
  qint64 days;
  QString daysColumn;
  QList<TableColumn> amounts;
  QList<Row> lines;
  int atLeast;
};

QList<Fact> insuranceFacts(const Printed &v, const VoucherPaper &p, const Usage &u) {
  const Choices certified{{Certification::Certified, "認定済"}, {Certification::Pending, "申請中"}};
  const QString period = v.text("KAIGONINTEI_DAY1") + "～" + v.text("KAIGONINTEI_DAY2");
  return {p.fact("被保険者番号", "HIHOKENNNO"), p.fact("保険者番号", "HOKENNO"),
      {"介護認定", v.named("NINTEI_F", careLevels())},
      {"認定期間", period.size() > 1 ? period : QString(), 2},
      {"区分", certified.text(v.header["NIN_SINSEI_F"])},
      {"計画単位", display(v.header["GENDOTANI"], Look::Amount)}, {"保険区分", v.named("HIYOU_F", payers())},
      {"生活保護", v.named("SEIKATUHOGO_F", publicAssistance())}, {"レンタル開始日", display(u.began)},
      {"当月レンタル日数", QString("%1日間").arg(u.days)}, p.fact("再開日", "RENTARU_SAIKAI_DAY"),
      p.fact("休止日", "RENTARU_KIYUSI_DAY"), p.fact("休止理由", "KIXYUSI_RIYU", 2),
      p.fact("終了日", "RENTARU_END_DAY"), p.fact("終了理由", "SYURIYORIYU", 2)};
}

Pages usageReport(const Row &header, const Usage &u) {
  const Printed v{header, {}};
  const Choices service{
      {ServiceKind::Care, "(福祉用具貸与)"}, {ServiceKind::Prevention, "(予防福祉用具貸与)"}};
  const bool insured = header.integer("YOBOU_F") != ServiceKind::SelfPay;
  VoucherPaper p(v, {u.title, "（ケアマネ用）"}, {.numberCaption = {}});
  p.parties();
  p.careManager();
  p.section(u.month.text() + u.monthIs + (insured ? service.text(header["YOBOU_F"]) : QString()),
      insuranceFacts(v, p, u), 3);
  p.table({.columns = QList<TableColumn>{{"区分\n日付", 27, {"KEIZOKUKUBUN", "DAY2"}},
                          {"サービスコード\nサービス名", 38, {"SERVISE_CODE", "SERVICE_NAME"}},
                          {"品名\nTAISUコード", 0, {"HINMEI", "TAISU_CODE"}},
                          {"日数", 11, {u.daysColumn}, Look::Amount}, periodColumn()} +
                      u.amounts,
      .rows = u.lines,
      .atLeast = u.atLeast,
      .zeros = true});
  return p;
}

Pages reportOfThisMonth() {
  const Row user = card();
  return usageReport(user, {.title = "レンタルご利用報告",
                               .month = Month::current(),
                               .monthIs = "実績分",
                               .began = user["RENTARU_KAISI_DAY"],
                               .days = RunningRentals(dmdata.dmHON_CODE).days.integer("NIXTUSUU"),
                               .daysColumn = "RENTARU_NISUU",
                               .amounts = {amountColumn("当月単位", "NOW", Look::Total, 18),
                                   amountColumn("翌月単位予定", "NEXT", Look::Total, 23)},
                               .lines = twoMonthsOf("TANI2"),
                               .atLeast = 15});
}

QString borneBy(qint64 HIYOU_F, qint64 SEIKATUHOGO_F) {
  if (HIYOU_F == CostClass::SelfPay && SEIKATUHOGO_F == Assistance::None) return "個人負担";
  if (HIYOU_F == CostClass::SelfPay && SEIKATUHOGO_F == Assistance::Alone) return "公費負担";
  if (HIYOU_F == CostClass::Insured && SEIKATUHOGO_F == Assistance::None) return "国保・個人";
  if (HIYOU_F == CostClass::Insured && SEIKATUHOGO_F == Assistance::BesideInsurance) return "国保・公費";
  return {};
}

Row serviceRecord() {
  const Rows found = connection->rows(R"(
      select M.*, H.NAME, H.YUBIN, H.ADDRESS, H.TATEMONO, O.SISETU_NAME SYSSETU_NME, O.KEA_NAME KEAMANENAME,
        H.SEIBETU_F
      from SERVICE_MASTER M
        left join HON_MASTER H on H.HON_CODE = M.HON_CODE
        left join SERVICE_SISETU O on O.D_N = M.NO_ID
      where M.NO_ID = :RECORD)",
      handed());
  if (found.isEmpty()) throw Refused("利用者のレンタル実績は、ありません");
  return found[0];
}

Pages reportOfRecord(const QString &title, const QString &monthIs) {
  const Row record = serviceRecord();
  RowSet lines;
  lines.compute("PERIOD", Kind::Text, chargedAs);
  lines.compute("FUTAN", Kind::Text,
      [](const Row &line) { return borneBy(line.integer("HIYOU_F"), line.integer("SEIKATUHOGO_F")); });
  lines.load("select * from SERVICE_TEIKYOU where D_N = :RECORD order by NO_ID", handed());
  return usageReport(record,
      {.title = title,
          .month = {int(record.integer("NEN")), int(record.integer("TUKI"))},
          .monthIs = monthIs,
          .began = record["RENTARU_KAISI_DAY"],
          .days = record.integer("SERVICE_DAY"),
          .daysColumn = "RENTARU_DAY",
          .amounts = {amountColumn("当月単位", "TANI2", Look::Total, 18), {"費用負担", 20, {"FUTAN"}}},
          .lines = lines.all(),
          .atLeast = 13});
}

// Pickups

// What never came has no pickup day.
const QString isOut = "exists (select 1 from HIKIAGE_MATI where SUB_NO = R.NO_ID)",
              endedInMonth = "R.OWARI between :FIRST and :LAST and R.HIKIAGE_DAY is not null";

Rows ended(const QString &which, Month month) {
  return connection->rows("select * from RENTARU_TYU R where HON_CODE = :USER and MITUMORI_F = :RENTED and " +
                              which + " order by DEN_NO, SUBINDEX",
      handed() + daysOf(month) + Parameters{{"RENTED", Stage::Ordered}});
}

// The record of a line's last month tells what was charged, also when that was corrected since.
Rows asCharged(Rows lines) {
  for (const QString &some : numberLists(lines, "NO_ID"))
    for (const Row &charged :
        connection->rows(QString("select SUBNO_ID, NEN, TUKI, TANI2, RIYOUSA_SEIKYU from TEIKYOU_YUKOU"
                                 " where HON_CODE = :USER and SUBNO_ID in (%1) order by NO_ID")
                             .arg(some),
            handed()))
      for (Row &line : lines)
        if (line["NO_ID"] == charged["SUBNO_ID"] &&
            Month(line.day("OWARI")) == Month(charged.integer("NEN"), charged.integer("TUKI")))
          for (const char *column : {"TANI2", "RIYOUSA_SEIKYU"}) line.set(column, charged[column]);
  return lines;
}

// What is still to be fetched needs its papers whenever it ended.
Rows endedOrOut() { return asCharged(ended('(' + endedInMonth + " or " + isOut + ')', Month::current())); }

Rows endedInRecord() {
  return connection->rows(R"(select * from SERVICE_TEIKYOU
                             where D_N = :RECORD and HIKIAGE_DAY is not null
                               and RENTARU_SYURIXYOU_DAY between :FIRST and :LAST
                             order by NO_ID)",
      handed() + daysOf(Month::current() - 1));
}

Rows needed(const Rows &ended) {
  if (ended.isEmpty()) throw Refused("引上予定はありません。");
  return ended;
}

Rows fetched(const Rows &ended) {
  return withPickupDays(needed(ended), ended.columns->byName.contains("SUBNO_ID") ? "SUBNO_ID" : "NO_ID");
}

Pages pickupPaper(const Printed &v, const Copy &copy, const QString &sentence, const QStringList &seals) {
  VoucherPaper p(v, copy, {.numberCaption = {}});
  p.parties();
  p.careManager();
  p.say(sentence);
  p.lines({codeColumn("商品番号"), productColumn(), amountColumn("数量", "M_SURIXYOU", Look::Total, 11),
              dayColumn("レンタル\n終了日", "RENTARU_SYURIXYOU_DAY"), dayColumn("引上日", "HIKIAGE_DAY"),
              amountColumn("単位", "TANI2", Look::Total, 15),
              amountColumn("利用者\n請求額", "RIYOUSA_SEIKYU", Look::Total, 18)},
      13);
  p.foot(seals);
  return p;
}

Pages pickupNotes(const Rows &ended) {
  const Printed v{card(), fetched(ended)};
  const auto copy = [&](const Copy &c) {
    return pickupPaper(v, c, "以下のとおりレンタル商品の引上を終了いたしました。", {"確認", "担当", "査印"});
  };
  return copy({"レンタル引上確認書", "(お客様用)"}) + copy({"レンタル引上報告書", "(ケアマネ確認用)"});
}

Pages pickupReceipts(const Rows &ended) {
  const Printed v{card(), fetched(ended)};
  const auto copy = [&](const QString &mark) {
    return pickupPaper(v, {"レンタル引上受領書", mark}, "以下のレンタル商品の引上を終了いたしました。",
        {"引上", "担当", "利用者確認"});
  };
  return copy("(お客様用)") + copy("(当社控え用)");
}

Pages requests(const Printed &v, bool ofVoucher) {
  const PickupRequest how{.title = "レンタル 引 取 依 頼 書",
      .numberCaption = ofVoucher ? "伝票番号" : "",
      .whoCaption = "引上依頼先",
      .whereCaption = "引上先内容"};
  Pages all;
  for (const Pages &fax : pickupRequests(v, how)) all = all + fax;
  return all;
}

Pages toSend(const Pages &requests) {
  if (requests.isEmpty()) throw Refused("引き上げ予定は、ありません");
  return requests;
}

Pages requestsOfThisMonth() {
  QMap<qint64, Rows> bySupplier;  // each is headed by a voucher of his own
  for (const Row &line : ended(isOut, Month::current())) bySupplier[line.integer("SIIRESAKI_CODE")] << line;
  Pages all;
  for (const Rows &lines : std::as_const(bySupplier))
    all = all + requests({voucherHeader(lines[0].integer("DEN_NO")), lines}, true);
  return toSend(all);
}

Pages requestsOfLastMonth() {
  needed(endedInRecord());
  return toSend(requests({card(), ended(endedInMonth + " and " + isOut, Month::current() - 1)}, false));
}

bool shown(QWidget *owner, const Pages &pages) { return !pages.isEmpty() && preview(owner, pages); }

// The menus

template <class Paper>
void printAndMark(Screen &s) {
  QList<qint64> due;
  for (const Row &line : endedOrOut())
    if (line.integer("HIKIAGE_F") != PickupNote::Issued) due << line.integer("NO_ID");
  const bool printed = s.show<Paper>(&s);
  if (!due.isEmpty() && countAsIssued(&s, printed)) s.write([&](Transaction &t) { markPickupNotes(t, due); });
}

void printContents(Screen &s) {
  serviceRecord();  // refuses without one
  opens<TRINJI_TEISEIINFRM>(s);
}

bool papersMenu(QWidget *owner, const QString &title, const QList<MenuLine> &papers) {
  const Rows user = connection->rows("select NAME from HON_MASTER where HON_CODE = :USER", handed());
  const QString heading = user.isEmpty() ? QString() : "利用者　" + user[0].text("NAME");
  return menu(owner, {.title = title, .heading = heading, .pages = {{"印刷", {{"", papers}}}}});
}
}  // namespace

SCREEN(Triyoufrm) { return shown(owner, feeGuide()); }
SCREEN(Triyoufrm2) { return shown(owner, reportOfThisMonth()); }
SCREEN(TRENTARU_HIKIAGE_ITAIIN) { return shown(owner, requestsOfThisMonth()); }
SCREEN(TRENHIKI_IN_FRM) { return shown(owner, pickupNotes(endedOrOut())); }
SCREEN(TRENTARU_HIKIAGE_JIRINFRM) { return shown(owner, pickupReceipts(endedOrOut())); }

SCREEN(TREN_HEN_HOU_INFRM) { return shown(owner, reportOfRecord("レンタルご利用内容変更報告", "実績分")); }
SCREEN(TRENTARU_HIKI_INGO) { return shown(owner, requestsOfLastMonth()); }
SCREEN(TRENHIKI_GOINFRM) { return shown(owner, pickupNotes(endedInRecord())); }
SCREEN(TRENHIKI_JIXYURIXYOU_INFRM) { return shown(owner, pickupReceipts(endedInRecord())); }

SCREEN(TKEAMANE_HOUKOKU_INFRM) { return shown(owner, reportOfRecord("レ ン タ ル 利 用 報 告", "提供分")); }

SCREEN(TRIYOURIXYOUKINFRM) {
  const QList<MenuLine> papers{
      {"利用者向け利用料金案内", opens<Triyoufrm>},
      {"ケアマネ用利用内容報告", opens<Triyoufrm2>},
      {"レンタル引上依頼", opens<TRENTARU_HIKIAGE_ITAIIN>},
      {"引き上げ書印刷", printAndMark<TRENHIKI_IN_FRM>},
      {"レンタル引上受領書印刷", printAndMark<TRENTARU_HIKIAGE_JIRINFRM>},
  };
  return papersMenu(owner, "利用料金案内・引上書印刷", papers);
}

SCREEN(TREN_HIKI_MENU_FRm) {
  const QList<MenuLine> papers{
      {"ケアマネ報告", opens<TREN_HEN_HOU_INFRM>},
      {"レンタル引上依頼", opens<TRENTARU_HIKI_INGO>},
      {"引き上げ書印刷", opens<TRENHIKI_GOINFRM>},
      {"レンタル引上受領書印刷", opens<TRENHIKI_JIXYURIXYOU_INFRM>},
  };
  return papersMenu(owner, "前月レンタル訂正印刷", papers);
}

SCREEN(TRINJI_TEISEI_INMAINFRM) {
  return papersMenu(owner, "レンタル訂正印刷",
      {{"内容印刷", printContents}, {"ケアマネ報告", opens<TKEAMANE_HOUKOKU_INFRM>}});
}
