#include "reports.h"

#include "app/days.h"
#include "app/goods.h"
#include "customers/user.h"
#include "platform/database/month.h"
#include "rental/month_lines.h"
#include "vouchers/voucher.h"

Monitoring::Monitoring() {
  for (const char *visit : {"ZENKAI_JIXTUSI_DAY", "JIXTUSI_DAY"}) limitDay(report, actualDay(visit));
}

void Monitoring::start(qint64 NO_ID, qint64 HON_CODE) {
  static const ColumnMap fromCard{{"HON_CODE", "HON_CODE"}, {"NAME", "NAME"}, {"TEL", "TEL"},
      {"HIHOKENNNO", "HIHOKENNNO"}, {"SYAIN", "SYAIN"}, {"SYAINCODE", "SYAIN_CODE"}, {"NINTEI_F", "NINTEI_F"},
      {"KEA_KODE", "KEA_CODE"}, {"KEA_NAME", "KEA_NAME"}, {"SYISETU_CODE", "SYSETU_CODE"},
      {"SISETU_NAME", "SYSETU_NAME"}, {"KAIGONINTEI_DAY1", "KAIGONINTEI_DAY1"},
      {"KAIGONINTEI_DAY2", "KAIGONINTEI_DAY2"}};
  report.start();
  report.set("NO_ID", NO_ID);
  report.set("NYURIXYOKU_DAY", Clock::today());
  report.copy(
      connection->row("select * from HON_MASTER where HON_CODE = :USER", {{"USER", HON_CODE}}), fromCard);
  items.clear();
  for (const Row &line : linesOfThisMonth(HON_CODE)) {
    if (isDiscount(line)) continue;
    const int item = items.add();
    items.set(item, "NO_ID", NO_ID);
    items.copy(item, line,
        {{"SYOHIN_CODE", "SYOU_CODE"}, {"HINMEI", "HINMEI"}, {"KATASIKI", "KATASIKI"},
            {"SERVICE_NAME", "SERVICE_NAME"}});
  }
}

void Monitoring::open(qint64 NO_ID) {
  report.load("select * from MONITARING_MASTER where NO_ID = :NO", {{"NO", NO_ID}});
  if (!report.size()) throw Refused("該当する番号のモニタリング記録は、ありません");
  items.load("select * from MONITARING_SUB where NO_ID = :NO order by SUB_NO", {{"NO", NO_ID}});
}

void Monitoring::write(Transaction &t) {
  report.apply(t);
  items.apply(t);
}

// The report goes to the user on a day to come, perhaps with the goods.
static void limitDays(Record &report) {
  for (const char *past : {"SOUDAN_DAY", "HOUMON_DAY", "NOUHINGO_DAY"}) limitDay(report, actualDay(past));
  for (const char *planned : {"HOUKOKU_DAY", "NOUHIN_DAY", "JIKAI_YOTEI_DAY"})
    limitDay(report, plannedDay(planned, {}));
}

void startSelection(Record &report, qint64 DEN_NO) {
  static const ColumnMap fromVoucher{{"DEN_NO", "DEN_NO"}, {"HON_CODE", "HON_CODE"}, {"NAME", "NAME"},
      {"ADDRESS", "ADRESS"}, {"TEL", "TEL"}, {"KANRIXYOU_DAY", "NOUHIN_DAY"},
      {"REN_SYOU_KAISI_DAY", "FIRST_DAY"}, {"RENTARU_KAISI_F", "KIKAN_F"}, {"RENTARU_KIKAN", "KIKAN"},
      {"SYOKAI_TENKENBI", "JIKAI_YOTEI_DAY"}, {"SYSSETU_NME", "SISETU_NAME"}, {"SYSETU_CODE", "SISETU_CODE"},
      {"KEAMANENAME", "KEA_NAME"}, {"KEAMANECODE", "KEA_CODE"}, {"TANI_GOUKEI", "TANI"}};
  report.start();
  report.copy(voucherHeader(DEN_NO), fromVoucher);
  report.copy(userCard(report.integer("HON_CODE")), {{"SYAIN", "SYAIN"}, {"SYAINCODE", "SYAIN_CODE"}});
  limitDays(report);
  report.set("NYURIXYOKU_DAY", Clock::today());
  if (!report.has("FIRST_DAY")) return;
  const Month first(report.day("FIRST_DAY"));
  report.set("NEN", first.year);
  report.set("TUKI", first.month);
  report.set("JIXTUSEKI", first.text() + "実績分");
}

void openSelection(Record &report, qint64 DEN_NO) {
  report.load("select * from NINTEI_HOUKOKU where DEN_NO = :NO", {{"NO", DEN_NO}});
  if (!report.size()) throw Refused("該当する伝票の選定報告書は、ありません");
  limitDays(report);
}

Rows selectedProducts(qint64 DEN_NO) {
  return connection->rows(
      "select SERVICE_NAME, HINMEI, TANI2 from DEN_SUB_KEIYAKU where DEN_NO = :NO and TANI2 > 0"
      " order by SUBINDEX",
      {{"NO", DEN_NO}});
}
