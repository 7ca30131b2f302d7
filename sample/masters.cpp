// The firm itself, its staff and suppliers, and the short lists that screens choose from.
#include "app/password.h"
#include "app/working_dates.h"
#include "firm.h"

namespace sample {

static const Table company = {"CAMPANY_INF",
    {"No", "CAMPANY_NAME", "JIGIXYOUSIXYA_NO", "CAMPANY_YUBIN", "CAMPANY_ADDRESS", "CAMPAMY_TATEMONO",
        "CAMPANY_TEL", "CAMPANY_FAX", "CAMPANY_EMAIL", "GINKOU_CODE", "SITEN_NO", "KOUZA_SYURUI", "KOUZA_NO",
        "KOUZA_NAME"},
    {{1, "つばくろ福祉用具株式会社", "2070299001", "390-0815", "長野県松本市深志3丁目15-7", "つばくろビル1階",
        "0263-00-1200", "0263-00-1201", "info@tsubakuro.example", "0143", "411", "普通", "0012001",
        "ツバクロフクシヨウグ（カ"}}};

// Rights: 1 allows, 2 refuses. Employed: 1; 2 has left.
static const Table staff = {"SYAIN",
    {"SYAINCODE", "SYAINCODE2", "SYAIN", "BUMOM_CODE", "EIGIXYOU_KENGEN", "KEIRI_KENGEN", "KANRI_KENGEN",
        "MENTE_KENGEN", "TAISYA_F"},
    {
        {1, 1, "手塚 誠一", 1, 1, 1, 1, 1, 1},
        {2, 2, "小口 真理", 1, 1, 2, 2, 2, 1},
        {3, 3, "百瀬 大輔", 1, 1, 2, 2, 2, 1},
        {4, 4, "上條 由美", 1, 1, 2, 2, 2, 1},
        {5, 6, "青柳 恵子", 2, 2, 1, 2, 1, 1},
        {6, 7, "赤羽 拓也", 2, 2, 1, 2, 2, 1},
        {7, 5, "丸山 健", 3, 2, 2, 2, 2, 1},
        {8, 8, "太田 和子", 2, 2, 1, 2, 2, 2},
    }};

static const Table suppliers = {"SIIRE_T",
    {"SIIRESAKICODE", "SIIRESAKI_NAME", "SIIRE_ADDRESS", "SIIRE_TEL", "SIIRE_TANTOU", "SIME_DAY", "KIGEN",
        "SIHARAI_DAY"},
    {
        {301, "ヤマセミ福祉用具卸", "長野県松本市笹賀5652-81", "0263-00-3010", "宮下 信夫", 20, 5, 31},
        {302, "キセキレイレンタル", "長野県塩尻市広丘吉田1044-2", "0263-00-3020", "小松 亜希", 31, 10, 31},
        {303, "コガラ寝台商事", "長野県安曇野市豊科高家1178-9", "0263-00-3030", "降旗 隆", 25, 5, 25},
        {304, "ホトトギス衛材", "長野県松本市島立1062-3", "0263-00-3040", "中村 美穂", 15, 7, 10},
        {305, "カケス建材", "長野県松本市和田4010-18", "0263-00-3050", "二木 晃", 31, 10, 20},
        {306, "ミソサザイ工務店", "長野県安曇野市穂高柏原2190-4", "0263-00-3060", "等々力 進", 10, 5, 31},
    }};

static const Table makers = {"MAKER_T", {"MAKER_CODE", "MAKER_NAME"},
    {
        {"101", "カワセミ福祉機器"},
        {"102", "コマクサ寝台"},
        {"103", "ユキワリ化成"},
        {"104", "ヤマガラ技研"},
        {"105", "ツユクサ製作所"},
        {"106", "イワヒバ住建部材"},
        {"107", "ホシガラス電機"},
        {"108", "オダマキ衛生材"},
    }};

static const Table insurers = {"HOKEN_T", {"HOKENNO", "HOKENSYA_NAME"},
    {{"202029", "松本市"}, {"202151", "塩尻市"}, {"202207", "安曇野市"}}};

static const Table remarks = {"BIKOU_T", {"CODE", "NAIYOU"},
    {
        {1, "犬を飼っている"},
        {2, "耳が遠い（大きな声で）"},
        {3, "家族の在宅時に訪問"},
        {4, "駐車は裏側へ"},
        {5, "納品書は家族へ郵送"},
    }};

static const Table inspectionSentences = {"TENKEN_KOMENTO", {"KOMENTO"},
    {
        {"各部の緩み、がたつきはありません。安全にお使いいただいています。"},
        {"ブレーキの効きを調整しました。ほかに異常はありません。"},
        {"手元スイッチの接触不良のため、交換しました。"},
        {"使用方法をご家族にもう一度説明しました。"},
    }};

// Federation, users: 1 receives their payments.
static const Table accounts = {"FURIKOMI_KINYU_T",
    {"GIKOU_CODE", "SITENCODE", "KOUZA_SYURUI", "KOUZABANGOU", "KOUZA_NAME", "RENTARUKOKUHO_F",
        "RENTARU_RIYOU_F", "SAKUJIXYO_F"},
    {
        {"0143", "411", "普通預金", "0012001", "ツバクロフクシヨウグ（カ", 1, 0, 1},
        {"0143", "415", "普通預金", "0012002", "ツバクロフクシヨウグ（カ", 0, 1, 1},
        {"1391", "002", "当座預金", "0001203", "ツバクロフクシヨウグ（カ", 0, 0, 1},
    }};

void addMasters(const Firm &firm) {
  Transaction t;
  for (const Table *table :
      {&company, &staff, &suppliers, &makers, &insurers, &remarks, &inspectionSentences, &accounts})
    put(t, *table);
  setUpWorkingDates(t, firm.today.addYears(-6));  // before the oldest voucher, until the first start
  // Banks and branches by their codes, as their pickers copy them.
  t.run(R"(
    update CAMPANY_INF set
      GINKOU_NAME = (select MANK_NAME from BANK_T where BANK_CODE = GINKOU_CODE),
      SITEN_NAME = (select SITEN_NAME from BANK_SITENT s
        where s.BANK_CODE = GINKOU_CODE and SITEN_CODE = SITEN_NO))");
  t.run(R"(
    update FURIKOMI_KINYU_T f set
      GINKOU_NAME = (select MANK_NAME from BANK_T where BANK_CODE = GIKOU_CODE),
      SITEN_NAME = (select SITEN_NAME from BANK_SITENT s
        where s.BANK_CODE = GIKOU_CODE and SITEN_CODE = f.SITENCODE))");
  t.run("update SYAIN set PASSWORD = :HASH", {{"HASH", hashed("tsue")}});
  t.run("update MENTE_CODE set KOUDOU_CODE = 1001");
  t.commit();
}

}  // namespace sample
