// The papers on rentals that care managers get, and the write-offs that wait for the manager.
#include "app/numbers.h"
#include "firm.h"
#include "payments/codes.h"
#include "vouchers/codes.h"

namespace sample {

static const char *const selectionReports = R"(
    insert into NINTEI_HOUKOKU (DEN_NO, HON_CODE, NAME, ADRESS, TEL, SYAIN, SYAIN_CODE, NYURIXYOKU_DAY, SOUDAN_DAY,
      SOUDAN_SYA, SOUDAN_NAIYOU, SENTEI_RIYU, HOUMON_DAY, HOUKOKU_DAY, NOUHIN_DAY, NOUHINJI_TAISYOU, TEKIGOU,
      NOUHINJI_TEKIGOU, NOUHINGO_DAY, NOUHINGO_SOUDAN_TAISYOU, NOUHINGO_TEKIYOUJIXYOUKIXYOU, JIKAI_YOTEI_DAY, HAISETU,
      GAISITU, YAGAI_IDOU, YANAI_IDOU, NYUYOKU, FIRST_DAY, NEN, TUKI, SISETU_CODE, SISETU_NAME, KEA_CODE, KEA_NAME, TANI)
    select first 8 DEN_NO, HON_CODE, NAME, ADDRESS, TEL, SYAIN, SYAINCODE, KANRIXYOU_DAY, NYURIXYOKU_DAY, '子供',
      '起き上がりと移動に時間がかかるようになり、転倒が心配との相談。',
      '本人の体格と住まいの広さに合わせて選定。操作が簡単で、家族も使いやすい。', NYURIXYOKU_DAY, KANRIXYOU_DAY,
      KANRIXYOU_DAY, '本人', '適合', '高さを調整し、本人が操作できることを確認した。', SYOKAI_TENKENBI, '本人',
      '問題なく使用している。', SYOKAI_TENKENBI, ' ―', '△', '△', '―', '△', REN_SYOU_KAISI_DAY,
      extract(year from REN_SYOU_KAISI_DAY), extract(month from REN_SYOU_KAISI_DAY), SYSETU_CODE, SYSSETU_NME,
      KEAMANECODE, KEAMANENAME, TANI_GOUKEI
    from DEN_MAIN where KENMEI_F = 1 and MITUMORI_F = 12 and KANRIXYOU_F = 2 order by DEN_NO desc)";

static const char *const monitoringReport = R"(
    insert into MONITARING_MASTER (NO_ID, HON_CODE, NAME, TEL, HIHOKENNNO, SYAIN, SYAIN_CODE, NINTEI_F, KAIGONINTEI_DAY1,
      KAIGONINTEI_DAY2, KEA_CODE, KEA_NAME, SYSETU_CODE, SYSETU_NAME, NYURIXYOKU_DAY, JIXTUSI_DAY, ZENKAI_JIXTUSI_DAY,
      MEN_TAI, ENJIXYO_TIXYOUKI_MOKU, TXYOUKI_TAXTUSEI_JIXYOUKIXYOU, TANKI_MOKUHIXYOU, TANKI_TAXTUSEIJIXYOU, HAISETU,
      GAISITU, YAGAI_IDOU, YANAI_IDOU, NYUYOKU, YOUSU_JIXYOUKIXYOU, SONOTA_NIZU, FUKUSIYOUGU_TOXTUKI)
    select :NO, HON_CODE, NAME, TEL, HIHOKENNNO, SYAIN, SYAINCODE, NINTEI_F, KAIGONINTEI_DAY1, KAIGONINTEI_DAY2, KEA_KODE,
      KEA_NAME, SYISETU_CODE, SISETU_NAME, :DAY, :DAY, dateadd(-6 month to :DAY), '本人', '自宅での生活を続ける。',
      '努力中', '一人で起き上がり、トイレまで歩く。', 'やや達成', ' ―', '△', '△', '―', '△',
      '毎日使用している。表情も明るい。', '冬の外出時の防寒を相談された。', '各部に異常なし。'
    from HON_MASTER where HON_CODE = :CODE)";

static const char *const monitoredGoods = R"(
    insert into MONITARING_SUB (NO_ID, SYOU_CODE, HINMEI, KATASIKI, SERVICE_NAME, SIYOU_KAKUNIN, HONTAI, KEIZOKU_RIYOU)
    select :NO, SYOHIN_CODE, HINMEI, KATASIKI, SERVICE_NAME, '◎', '◎', '可能'
    from DEN_SUB where HON_CODE = :CODE and KENMEI_F = 1 and MITUMORI_F = 12 and KANRIXYOU_F = 2)";

static const struct { int user, daysAgo; } monitored[] = {{1001, 68}, {1002, 33}, {1013, 12}, {1027, 5}, {1041, 2}};

static const struct {
  int user, monthsAgo, amount, state, daysAgo;  // 1 applied, 2 approved
  const char *reason;
} writeOffs[] = {
    {1059, 9, 2010, 2, 4, "ご逝去のため。ご遺族と連絡が取れない。"},
    {1060, 14, 1260, 1, 6, "転居先不明のため。"},
    {1014, 2, 300, 1, 1, "請求もれの端数。"},
};

static const char *const writtenOffSales = R"(
    insert into RENTARU_URIAGE (NO_ID, KENMEI_F, DEN_NO, AKA_KURO_F, HON_CODE, NAME, HIHOKENNNO, NEN, TUKI, M_URIAGE,
      M_RIEKI, M_SEIKYU, SON_SEIKYU, FIRSTDAY, SYAIN, SYAIN_CODE, KEA_CODE, KEA_NAME, SISETU_CODE, SISETU_NAME, HOKENNO)
    select 0, :KIND, W.NO_ID, :COLOUR, W.HON_CODE, W.NAME, W.HIHOMENNO, W.NEN, W.TUKI, -W.M_URIAGE, -W.M_URIAGE,
      -W.M_URIAGE, -W.M_URIAGE, W.SYOUNIN_DAY, W.SYAIN, W.SYAIN_CODE, H.KEA_KODE, H.KEA_NAME, H.SYISETU_CODE,
      H.SISETU_NAME, H.HOKENNO
    from SONKIN_MASTER W join HON_MASTER H on H.HON_CODE = W.HON_CODE where W.SYOUNIN_DAY is not null)";

void addReports(const Firm &firm) {
  Transaction t;
  t.run(selectionReports);
  for (const auto &[user, daysAgo] : monitored) {
    const Parameters p = {{"NO", newNumber(t)}, {"CODE", user}, {"DAY", firm.today.addDays(-daysAgo)}};
    t.run(monitoringReport, p);
    t.run(monitoredGoods, p);
  }
  for (const auto &w : writeOffs) {
    const Month service = firm.month() - w.monthsAgo;
    const QDate day = firm.today.addDays(-w.daysAgo);
    const Row user = connection->row("select * from HON_MASTER where HON_CODE = :CODE", {{"CODE", w.user}});
    add(t, "SONKIN_MASTER",
        {{"HON_CODE", w.user}, {"NAME", user["NAME"]}, {"HIHOMENNO", user["HIHOKENNNO"]}, {"NEN", service.year},
            {"TUKI", service.month}, {"RIYOU_SEIKYU", w.amount}, {"M_URIAGE", w.amount}, {"RIYUU", w.reason},
            {"SYAIN", user["SYAIN"]}, {"SYAIN_CODE", user["SYAINCODE"]}, {"TOU_SYAIN", "青柳 恵子"},
            {"TOU_SYAIN_CODE", 5}, {"NYURIXYOKU_DAY", day.addDays(-3)}, {"SYOUNIN_F", w.state},
            {"SAKU_F", WriteOff::InForce}, {"SYOUNIN_DAY", w.state == 2 ? day : QDate()},
            {"SYOUNIN_SYAIN", w.state == 2 ? "手塚 誠一" : ""}, {"SYOUNIN_SYAIN_CODE", w.state == 2 ? 1 : 0}});
  }
  t.run(writtenOffSales, {{"KIND", Business::WriteOff}, {"COLOUR", Colour::Ordinary}});
  t.commit();
}

}  // namespace sample
