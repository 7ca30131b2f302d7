// The papers on rentals that care managers get.
#include "rental/reports/reports.h"
#include "app/numbers.h"
#include "firm.h"
#include "vouchers/codes.h"

namespace sample {

static void fill(Record &report, const Parameters &texts) {
  const Parameters home{
      {"HAISETU", "―"}, {"GAISITU", "△"}, {"YAGAI_IDOU", "△"}, {"YANAI_IDOU", "―"}, {"NYUYOKU", "△"}};
  put(report, 0, texts + home);
}

static void reportSelection(Transaction &t, const Row &voucher) {
  const Value asked = voucher["NYURIXYOKU_DAY"], delivered = voucher["KANRIXYOU_DAY"];
  Record report("NINTEI_HOUKOKU");
  startSelection(report, voucher.integer("DEN_NO"));
  fill(report,
      {{"NYURIXYOKU_DAY", delivered}, {"SOUDAN_DAY", asked}, {"SOUDAN_SYA", "子供"},
          {"SOUDAN_NAIYOU", "起き上がりと移動に時間がかかるようになり、転倒が心配との相談。"},
          {"SENTEI_RIYU", "本人の体格と住まいの広さに合わせて選定。操作が簡単で、家族も使いやすい。"},
          {"HOUMON_DAY", asked}, {"HOUKOKU_DAY", delivered}, {"NOUHINJI_TAISYOU", "本人"},
          {"TEKIGOU", "適合"}, {"NOUHINJI_TEKIGOU", "高さを調整し、本人が操作できることを確認した。"},
          {"NOUHINGO_DAY", qMin(voucher.day("SYOKAI_TENKENBI"), Clock::today())},
          {"NOUHINGO_SOUDAN_TAISYOU", "本人"}, {"NOUHINGO_TEKIYOUJIXYOUKIXYOU", "問題なく使用している。"}});
  report.apply(t);
}

static void monitor(Transaction &t, qint64 user, QDate day) {
  Monitoring m;
  m.start(newNumber(t), user);
  fill(m.report,
      {{"NYURIXYOKU_DAY", day}, {"JIXTUSI_DAY", day}, {"ZENKAI_JIXTUSI_DAY", day.addMonths(-6)},
          {"MEN_TAI", "本人"}, {"ENJIXYO_TIXYOUKI_MOKU", "自宅での生活を続ける。"},
          {"TXYOUKI_TAXTUSEI_JIXYOUKIXYOU", "努力中"},
          {"TANKI_MOKUHIXYOU", "一人で起き上がり、トイレまで歩く。"}, {"TANKI_TAXTUSEIJIXYOU", "やや達成"},
          {"YOUSU_JIXYOUKIXYOU", "毎日使用している。表情も明るい。"},
          {"SONOTA_NIZU", "冬の外出時の防寒を相談された。"}, {"FUKUSIYOUGU_TOXTUKI", "各部に異常なし。"}});
  for (int i = 0; i < m.items.size(); ++i) {
    for (const char *check : {"SIYOU_KAKUNIN", "HONTAI"}) m.items.set(i, check, "◎");
    m.items.set(i, "KEIZOKU_RIYOU", "可能");
  }
  m.write(t);
}

static const struct {
  int user, daysAgo;
} monitored[] = {{1001, 68}, {1002, 33}, {1013, 12}, {1027, 5}, {1041, 2}};

static const int monitoredEarlier[] = {1008, 1023, 1046, 1029, 1017, 1034, 1055, 1026, 1044};  // one a month

void addReports(const Firm &firm) {
  Transaction t;
  for (const Row &voucher :
      t.rows("select first (:MANY) * from DEN_KANRYOU where KENMEI_F = :RENTAL and MITUMORI_F = :ORDERED"
             " order by DEN_NO desc",
          {{"MANY", firm.hasYear() ? 50 : 8}, {"RENTAL", Business::Rental}, {"ORDERED", Stage::Ordered}}))
    reportSelection(t, voucher);
  if (firm.hasYear())
    for (int i = 0; const int user : monitoredEarlier) monitor(t, user, firm.today.addMonths(-3 - i++));
  for (const auto &[user, daysAgo] : monitored) monitor(t, user, firm.today.addDays(-daysAgo));
  t.commit();
}

}  // namespace sample
