// Care-support offices, their care managers, and the users they send to the firm.
#include "customers/codes.h"
#include "customers/handover.h"
#include "customers/registration.h"
#include "customers/user.h"
#include "firm.h"

namespace sample {

// Addresses are a street here; the town comes from the postal code.
static const Table offices = {"SISETU_T",
    {"SYSETU_CODE", "SYSSETU_NME", "FRIGANA", "JIGYOSHANO", "RANK", "YUUBIN", "JUUSHO", "TEL", "SYAINCODE",
        "SERVICEARINASI", "KEAPLAN", "SAKUJIXYO_F", "SHISETUTATEMONO", "KIBO", "YOKUALUSODAN",
        "JYUYONOTAKAISHYOUHIN", "SOUJYUYOSOKUKINGAKU", "SOUJYUYOSOKUKEN"},
    {
        {101, "ケアプラン オオルリ", "ケアプラン オオルリ", "2070299101", "A", "390-0303", "3丁目2-8",
            "0263-00-1010", 1, "デイサービス", "120", 1, "オオルリ会館2階", "ケアマネ3名、事務1名",
            "退院前のベッドと手すりの手配", "特殊寝台、手すり", 250000, "6"},
        {102, "ケアプランセンター カッコウ", "ケアプランセンター カッコウ", "2070299102", "A", "390-0852",
            "4570-3", "0263-00-1020", 2, "訪問介護、デイサービス", "160", 1, "", "ケアマネ5名",
            "車いすの試し乗り、福祉用具の入れ替え", "車いす、床ずれ防止用具", 380000, "9"},
        {103, "居宅介護支援 ジョウビタキ", "キョタクカイゴシエン ジョウビタキ", "2070299103", "B", "399-0033",
            "6155-2", "0263-00-1030", 3, "なし", "45", 1, "", "ケアマネ1名", "", "", "", ""},
        {104, "介護相談室 ヒバリ", "カイゴソウダンシツ ヒバリ", "2070299104", "B", "399-0732", "3-14",
            "0263-00-1040", 4, "訪問看護", "80", 1, "大門ビル1階", "ケアマネ2名、看護師1名",
            "医療依存度の高い方の床ずれ予防", "床ずれ防止用具、特殊寝台", 180000, "4"},
        {105, "ケアプラン シジュウカラ", "ケアプラン シジュウカラ", "2070299105", "C", "399-8205", "4280-11",
            "0263-00-1050", 3, "デイサービス", "70", 1, "", "ケアマネ2名", "住宅改修の理由書", "歩行器",
            90000, "3"},
        {106, "居宅支援事業所 アカショウビン", "キョタクシエンジギョウショ アカショウビン", "2070299106", "C",
            "399-8303", "5822-1", "0263-00-1060", 2, "なし", "35", 1, "", "ケアマネ1名", "", "手すり", 40000,
            "1"},
        {107, "地域相談センター メジロ", "チイキソウダンセンター メジロ", "2070299107", "D", "399-0021",
            "648-5", "0263-00-1070", 1, "訪問介護", "60", 1, "寿豊丘福祉センター内", "ケアマネ2名",
            "一人暮らしの方の見守り", "歩行器、手すり", 60000, "2"},
        {108, "ケアプラン ツグミ", "ケアプラン ツグミ", "2070299108", "E", "390-0841", "2丁目8-20",
            "0263-00-1080", 4, "なし", "10", 2, "", "", "", "", "", ""},
        {109, "ケアプラン ミサゴ", "ケアプラン ミサゴ", "2070299109", "C", "390-0847", "2丁目6-1",
            "0263-00-1090", 2, "なし", "20", 1, "", "ケアマネ1名", "", "", "", ""},
    }};

// Active: 1; 2 has left.
static const Table careManagers = {"KEAMANETABLE",
    {"KEAMANECODE", "KEAMANENAME", "KEAFURIGANA", "KMANERANK", "SYSETU_CODE", "KEITAITEL", "YAKUSHOKU",
        "TAISYA_F", "NENGA", "OSEIBO"},
    {
        {201, "宮澤 千秋", "ミヤザワ チアキ", "A", 101, "080-0000-2010", "管理者", 1, 1, 1},
        {202, "務台 浩二", "ムタイ コウジ", "B", 101, "080-0000-2020", "", 1, 1, 0},
        {203, "古畑 直美", "フルハタ ナオミ", "A", 102, "080-0000-2030", "主任", 1, 1, 1},
        {204, "折井 雅人", "オリイ マサト", "B", 102, "080-0000-2040", "", 1, 1, 0},
        {205, "塩原 めぐみ", "シオハラ メグミ", "C", 102, "080-0000-2050", "", 1, 0, 0},
        {206, "北原 俊介", "キタハラ シュンスケ", "B", 103, "080-0000-2060", "管理者", 1, 1, 0},
        {207, "柳沢 香織", "ヤナギサワ カオリ", "A", 104, "080-0000-2070", "管理者", 1, 1, 1},
        {208, "横山 拓海", "ヨコヤマ タクミ", "C", 104, "080-0000-2080", "", 1, 0, 0},
        {209, "細萱 理恵", "ホソガヤ リエ", "B", 105, "080-0000-2090", "", 1, 1, 0},
        {210, "矢口 大地", "ヤグチ ダイチ", "C", 106, "080-0000-2100", "管理者", 1, 1, 0},
        {211, "寺島 陽子", "テラシマ ヨウコ", "B", 107, "080-0000-2110", "", 1, 1, 0},
        {212, "退社", "ミゾグチ ケン", "D", 107, "", "", 2, 0, 0},
        {213, "望月 さやか", "モチヅキ サヤカ", "C", 109, "080-0000-2130", "管理者", 1, 0, 0},
    }};
static constexpr int newOffice = 109;  // of this month; it has sent nobody yet

enum Pays {
  Tenth,         // a tenth, the insurance the rest
  Fifth,         // 20 %
  Third,         // 30 %
  All,           // rents privately
  Assisted,      // public funds pay the tenth
  OnlyAssisted,  // public funds pay everything
};
enum Certified {
  Yes,
  Applying,  // again, and still charged as before
  Applied,   // and charged so
};

struct User {
  int code;
  QString name, reading;
  int sex;  // 1 male, 2 female
  QDate born;
  const char *level;  // 12, 13 prevention; 22 to 26 care; 01 none
  int validFor;       // months after this one; -1 ended with last month
  Certified certified;
  Pays pays;
  int staff, careManager;
  QString postalCode, street, building = {};
};

static const QList<User> users = {
    {1001, "山田 花子", "ヤマダ ハナコ", 2, {1941, 5, 3}, "23", 9, Yes, Tenth, 1, 201, "390-0303",
        "2丁目14-5"},
    {1002, "百瀬 キヨ", "モモセ キヨ", 2, {1934, 11, 20}, "25", 4, Yes, Tenth, 1, 201, "390-0303",
        "1丁目8-12"},
    {1003, "藤森 正雄", "フジモリ マサオ", 1, {1939, 2, 8}, "24", -1, Yes, Tenth, 1, 202, "390-0302",
        "215-3"},
    {1004, "平林 千代", "ヒラバヤシ チヨ", 2, {1936, 7, 15}, "23", 6, Applying, Tenth, 1, 202, "390-0313",
        "880-1"},
    {1005, "赤羽 清", "アカハネ キヨシ", 1, {1943, 9, 1}, "24", 14, Yes, Tenth, 1, 211, "399-0021", "1024-7"},
    {1006, "上條 節子", "カミジョウ セツコ", 2, {1945, 1, 27}, "13", 8, Yes, Tenth, 1, 211, "399-0025",
        "4丁目3-16"},
    {1007, "丸山 勇", "マルヤマ イサム", 1, {1938, 6, 11}, "24", 3, Yes, Tenth, 1, 201, "390-0876",
        "2丁目5-1"},
    {1008, "塩原 ハル", "シオハラ ハル", 2, {1932, 3, 30}, "26", 11, Yes, Assisted, 1, 202, "390-0304",
        "1130-4"},
    {1009, "村山 昭", "ムラヤマ アキラ", 1, {1947, 12, 24}, "23", 7, Yes, Fifth, 1, 211, "399-0023",
        "3391-2"},
    {1010, "関 芳子", "セキ ヨシコ", 2, {1944, 8, 9}, "22", 16, Yes, Tenth, 1, 201, "390-0811", "3丁目7-20",
        "中央ハイツ305"},
    {1011, "小林 文子", "コバヤシ フミコ", 2, {1940, 10, 5}, "24", 0, Yes, Tenth, 1, 201, "390-0874",
        "1丁目2-9"},
    {1012, "中村 義雄", "ナカムラ ヨシオ", 1, {1937, 4, 18}, "12", 10, Yes, Tenth, 1, 202, "390-0872",
        "3丁目6-4"},
    {1013, "大月 静江", "オオツキ シズエ", 2, {1935, 5, 22}, "25", 5, Yes, Tenth, 2, 203, "390-0852",
        "4201-6"},
    {1014, "青木 茂", "アオキ シゲル", 1, {1942, 7, 7}, "23", 12, Yes, Tenth, 2, 203, "390-0852", "880-15"},
    {1015, "降旗 幸子", "フリハタ サチコ", 2, {1946, 2, 14}, "24", -1, Yes, Tenth, 2, 203, "390-0851",
        "5520-2"},
    {1016, "高山 武", "タカヤマ タケシ", 1, {1938, 9, 29}, "25", 2, Yes, Third, 2, 204, "390-1241", "2170-8"},
    {1017, "折井 トミ", "オリイ トミ", 2, {1931, 12, 1}, "26", 7, Yes, Assisted, 2, 204, "390-1242",
        "3318-1"},
    {1018, "深澤 敏子", "フカザワ トシコ", 2, {1943, 6, 25}, "22", 9, Yes, Tenth, 2, 205, "390-1401",
        "7721-5"},
    {1019, "宮下 三郎", "ミヤシタ サブロウ", 1, {1940, 1, 16}, "24", 13, Applying, Tenth, 2, 205, "390-1401",
        "10210-3"},
    {1020, "矢口 光子", "ヤグチ ミツコ", 2, {1944, 11, 11}, "23", 4, Yes, Tenth, 2, 210, "399-8303",
        "4471-2"},
    {1021, "等々力 博", "トドリキ ヒロシ", 1, {1948, 3, 4}, "24", 18, Yes, Fifth, 2, 210, "399-8301",
        "7240-6"},
    {1022, "曽根原 久子", "ソネハラ ヒサコ", 2, {1939, 8, 31}, "25", 6, Yes, Tenth, 2, 210, "399-8302",
        "2618-9"},
    {1023, "務台 良子", "ムタイ リョウコ", 2, {1941, 10, 19}, "13", 3, Yes, Tenth, 2, 203, "390-0851",
        "6021-1"},
    {1024, "二木 実", "フタツギ ミノル", 1, {1936, 5, 6}, "01", 0, Yes, All, 2, 204, "390-0845", "2丁目11-3"},
    {1025, "太田 美代子", "オオタ ミヨコ", 2, {1945, 7, 21}, "22", 8, Yes, Tenth, 2, 205, "390-1701",
        "3020-4"},
    {1026, "柳沢 辰男", "ヤナギサワ タツオ", 1, {1937, 2, 2}, "24", 5, Yes, Tenth, 2, 203, "390-0848",
        "612-7"},
    {1027, "征矢野 フミ", "ソヤノ フミ", 2, {1933, 9, 13}, "25", 10, Yes, Tenth, 3, 206, "399-0033",
        "4411-2"},
    {1028, "三溝 忠雄", "サミゾ タダオ", 1, {1942, 4, 28}, "23", 2, Yes, Tenth, 3, 206, "399-0033", "2855-6"},
    {1029, "田中 春江", "タナカ ハルエ", 2, {1940, 6, 8}, "24", 15, Yes, Tenth, 3, 206, "399-0036",
        "2丁目9-41"},
    {1030, "山崎 進", "ヤマザキ ススム", 1, {1946, 12, 17}, "24", -1, Yes, Tenth, 3, 206, "399-0035",
        "3丁目1-8"},
    {1031, "北原 澄子", "キタハラ スミコ", 2, {1938, 1, 9}, "25", 4, Yes, OnlyAssisted, 3, 206, "399-0006",
        "5丁目7-2", "市営野溝団地2-104"},
    {1032, "横山 邦夫", "ヨコヤマ クニオ", 1, {1949, 5, 30}, "22", 7, Yes, Third, 3, 209, "399-8205",
        "3112-5"},
    {1033, "細萱 貞子", "ホソガヤ サダコ", 2, {1935, 3, 12}, "24", 9, Yes, Tenth, 3, 209, "399-8204",
        "1886-3"},
    {1034, "寺島 喜一", "テラシマ キイチ", 1, {1934, 10, 26}, "26", 3, Yes, Tenth, 3, 209, "399-8101",
        "2240-1"},
    {1035, "清水 八重子", "シミズ ヤエコ", 2, {1943, 8, 3}, "23", 11, Yes, Tenth, 3, 209, "399-8102",
        "4905-8"},
    {1036, "池上 功", "イケガミ イサオ", 1, {1941, 2, 20}, "12", 6, Yes, Tenth, 3, 206, "399-0014",
        "1丁目14-6"},
    {1037, "古畑 信子", "フルハタ ノブコ", 2, {1947, 9, 7}, "13", 12, Yes, Tenth, 3, 206, "399-0004",
        "11-32"},
    {1038, "下里 勝", "シモザト マサル", 1, {1939, 11, 2}, "24", 8, Applied, Tenth, 3, 209, "399-8201",
        "1320-4"},
    {1039, "伊藤 照子", "イトウ テルコ", 2, {1944, 4, 1}, "23", 5, Yes, Tenth, 3, 206, "399-0039",
        "3丁目5-12"},
    {1040, "原 富美子", "ハラ フミコ", 2, {1942, 12, 10}, "25", 1, Yes, Tenth, 3, 209, "399-8211", "2690-7"},
    {1041, "高橋 一郎", "タカハシ イチロウ", 1, {1936, 6, 19}, "24", 7, Yes, Tenth, 4, 207, "399-0732",
        "5-21"},
    {1042, "鈴木 菊江", "スズキ キクエ", 2, {1937, 8, 14}, "25", 9, Yes, Tenth, 4, 207, "399-0742", "12-6"},
    {1043, "佐藤 嘉明", "サトウ ヨシアキ", 1, {1945, 3, 25}, "23", 4, Yes, Fifth, 4, 207, "399-0703",
        "1540-3"},
    {1044, "小松 豊子", "コマツ トヨコ", 2, {1940, 9, 16}, "24", -1, Yes, Tenth, 4, 207, "399-0702", "988-1"},
    {1045, "中島 弘", "ナカジマ ヒロシ", 1, {1943, 1, 5}, "22", 13, Yes, Tenth, 4, 208, "399-0701", "612-4"},
    {1046, "金井 初枝", "カナイ ハツエ", 2, {1933, 7, 23}, "26", 2, Yes, Assisted, 4, 208, "399-0721",
        "340-2"},
    {1047, "塩入 勲", "シオイリ イサオ", 1, {1941, 11, 28}, "24", 10, Yes, Tenth, 4, 208, "399-0705",
        "2210-9"},
    {1048, "永田 絹代", "ナガタ キヌヨ", 2, {1939, 5, 13}, "23", 6, Yes, Tenth, 4, 207, "399-0714", "76-3"},
    {1049, "奥原 利男", "オクハラ トシオ", 1, {1946, 10, 8}, "13", 3, Yes, Tenth, 4, 207, "399-6462",
        "1877-5"},
    {1050, "鳥羽 和江", "トバ カズエ", 2, {1942, 2, 26}, "24", 15, Yes, Tenth, 4, 208, "399-0737", "1-18",
        "コーポ大門201"},
    {1051, "山田 花子", "ヤマダ ハナコ", 2, {1936, 12, 15}, "25", 8, Yes, Tenth, 4, 207, "399-0736", "4-9"},
    {1052, "小口 哲夫", "オグチ テツオ", 1, {1938, 4, 4}, "23", 5, Yes, Tenth, 7, 204, "390-0861",
        "1丁目6-30"},
    {1053, "今井 きみ子", "イマイ キミコ", 2, {1944, 6, 2}, "24", 7, Yes, Tenth, 7, 204, "390-0863",
        "1870-2"},
    {1054, "草間 重雄", "クサマ シゲオ", 1, {1940, 8, 27}, "22", 11, Yes, Tenth, 7, 205, "390-0865", "9-14"},
    {1055, "胡桃沢 しづ", "クルミザワ シヅ", 2, {1930, 1, 18}, "26", 4, Yes, Tenth, 7, 205, "390-0877",
        "3丁目3-3"},
    {1056, "大澤 恵美", "オオサワ エミ", 2, {1950, 7, 12}, "22", 14, Yes, Tenth, 1, 201, "390-0815",
        "2丁目4-17"},
    {1057, "竹内 守", "タケウチ マモル", 1, {1947, 5, 9}, "23", 9, Yes, Tenth, 2, 203, "390-0847",
        "1丁目3-5"},
    {1058, "吉田 トシ", "ヨシダ トシ", 2, {1935, 10, 30}, "24", 6, Yes, Tenth, 3, 206, "399-0022",
        "1丁目30-11"},
    {1059, "滝沢 源治", "タキザワ ゲンジ", 1, {1932, 2, 17}, "25", -9, Yes, Tenth, 1, 202, "390-0222",
        "1260-1"},
    {1060, "市川 みさを", "イチカワ ミサオ", 2, {1931, 9, 4}, "24", -14, Yes, Tenth, 3, 209, "399-7102",
        "3755-2"},
};

// Nobody new has to be thought up: names, towns and care managers of the users above, mixed.
static User invented(int code) {
  Dice dice(code);
  const User &family = dice.one(users), &given = dice.one(users), &place = dice.one(users);
  const auto mixed = [](const QString &a, const QString &b) {
    return a.section(' ', 0, 0) + ' ' + b.section(' ', 1);
  };
  User u = place;
  u.code = code;
  u.name = mixed(family.name, given.name);
  u.reading = mixed(family.reading, given.reading);
  u.sex = given.sex;
  u.born = QDate{dice.roll(1927, 1955), dice.roll(1, 12), dice.roll(1, 28)};
  u.level = given.level;
  u.pays = given.pays;
  u.certified = given.certified;
  u.validFor = dice.roll(0, 23);
  u.street = QString("%1-%2").arg(dice.roll(100, 9900)).arg(dice.roll(1, 30));
  return u;
}

static User userOf(int code) {
  return code > Firm::lastNamedUser ? invented(code) : users[code - Firm::firstUser];
}
int careLevelOf(int HON_CODE) { return QString(userOf(HON_CODE).level).toInt(); }

static Parameters certification(const Firm &firm, const User &u) {
  if (u.pays == All) return {{"NIN_SINSEI_F", Certification::Certified}};
  const Month end = firm.month() + u.validFor;
  const bool forOneYear =
      u.validFor < 12 && !firm.hasYear();  // else for three: it covers every claimed month
  const QDate from = (end - (forOneYear ? 11 : 35)).first();
  return {{"NIN_SINSEI_F", u.certified == Yes ? Certification::Certified : Certification::Pending},
      {"KAIGONINTEI_DAY1", from}, {"KAIGONINTEI_DAY2", end.last()}, {"NINTEI_NEN", from.year()},
      {"NINTEI_TUKI", from.month()},
      {"HIHOKENNNO", QString("00010%1").arg(u.code * 7 % 100000, 5, 10, QChar('0'))}};
}

// The card's rules do the rest.
static Parameters shares(const User &u) {
  Parameters p{{"HIYOU_F", u.pays == All ? CostClass::SelfPay : CostClass::Insured},
      {"SEIKATUHOGO_F", u.pays == Assisted       ? Assistance::BesideInsurance
                        : u.pays == OnlyAssisted ? Assistance::Alone
                                                 : Assistance::None}};
  if (u.certified == Applied) p << Parameter{"HIYOU_F", CostClass::AppliedFor};
  if (u.pays == Fifth || u.pays == Third) p << Parameter{"HOKEN_RITU", u.pays == Fifth ? 80 : 70};
  if (u.pays < Assisted) return p;
  return p +
         Parameters{{"FUTANSYA_NO", "12209901"}, {"JIXYUKIXYUUSYA_NO", QString::number(9000000 + u.code)}};
}

struct Child {
  const char *name, *reading;
  const char *relation = "子";
};

static const Child &childOf(const User &u) {
  static const Child children[] = {{"健一", "ケンイチ"}, {"由紀子", "ユキコ"}, {"浩", "ヒロシ"},
      {"恵", "メグミ"}, {"誠", "マコト"}, {"裕子", "ユウコ", "嫁"}, {"隆", "タカシ"},
      {"真由美", "マユミ", "嫁"}};
  return children[u.code % std::size(children)];
}

static QString inFamily(const QString &user, const char *given) {
  return user.section(' ', 0, 0) + ' ' + given;
}

// Every third user has a child who pays; one in two pays by bank debit.
static Parameters payment(const User &u, Dice &dice) {
  const bool debit = dice.roll(1, 2) == 1, child = dice.roll(1, 3) == 1;
  Parameters p{{"SYUKIN", "27"}, {"SIHARA_F", debit ? PaymentWay::Debit : PaymentWay::Collection}};
  if (debit) {
    static const char *const branches[][2] = {
        {"0143", "411"}, {"0143", "415"}, {"1391", "003"}, {"2390", "075"}};
    const auto &branch = dice.one(branches);
    p << Parameter{"BANK_CODE", branch[0]} << Parameter{"BANK_SITENCODE", branch[1]}
      << Parameter{"GINKOU_YOKINSYURUI", "普通"}
      << Parameter{"GINKOU_KOUZANO", QString::number(1000000 + u.code * 37)}
      << Parameter{"KOZA_NAME", u.reading};
  }
  p << Parameter{"SHON_CODE", child ? u.code + 50000 : u.code};
  if (child)
    p << Parameter{"SNAME", inFamily(u.name, childOf(u).name)} << Parameter{"S_KANKEI", "子供"}
      << Parameter{"STEL", QString("0263-00-%1").arg(4000 + u.code % 1000)}
      << Parameter{"S_KEITI", QString("090-0000-%1").arg(4000 + u.code % 1000)};
  return p;
}

// Who looks after the user and is asked about him, and his doctor
static Parameters surroundings(const User &u, Dice &dice) {
  static const char *const clinics[][2] = {{"ヒガラ内科医院", "深沢 医師"}, {"コマドリ整形外科", "西牧 医師"},
      {"キビタキ総合病院", "荻原 医師"}, {"ルリビタキ在宅クリニック", "古田 医師"}};
  const auto &clinic = dice.one(clinics);
  Parameters p = {{"HOSPITAL", clinic[0]}, {"DOCTOR1", clinic[1]},
      {"TEL_DOC", "0263-00-70" + QString::number(u.code % 4 + 10)}};
  if (dice.roll(1, 4) == 1) return p;  // lives alone
  const Child &child = childOf(u);
  const QString name = inFamily(u.name, child.name);
  const QDate born = u.born.addYears(28).addDays(dice.roll(0, 2000));
  return p + Parameters{{"NAME_SOU", name}, {"FURIGANA_SOU", inFamily(u.reading, child.reading)},
                 {"KANNKEI", child.relation}, {"KITAI_SOU", QString("090-0000-%1").arg(4000 + u.code % 1000)},
                 {"KAIJIXYOSIXYA", name}, {"KAIJIYO_KANKEI", child.relation}, {"KAIJIXYO_BIRTH", born},
                 {"KAIJIXYO_AGE", age(born)}};
}

static Parameters home(const User &u, Dice &dice) {
  static const char *const structures[] = {"木造", "木造", "2×4", "プレハブ"};
  const bool flat = !u.building.isEmpty();
  return {{"SIXYOYUU", flat ? "借家" : "所有"}, {"TATE", flat ? "集合住宅" : "戸建"},
      {"KOUZOU", flat ? "RC" : dice.one(structures)}, {"TYUSIXYAJIXYOU", dice.roll(1, 4) > 1 ? "有" : "無し"},
      {"EREBETER", flat && dice.roll(0, 1) ? "有" : "無し"}};
}

// As the card's lists offer them; heavier care levels need more help.
static Parameters condition(const User &u, Dice &dice) {
  static const char *const illnesses[] = {
      "脳血管障害", "リュウマチ", "間接疾患", "パーキンソン病", "虚弱高齢", "その他"};
  const bool heavy = QString(u.level) > "24", light = QString(u.level) < "22";
  const char *const help = heavy ? "全介助" : light ? "自立" : "一部介助";
  return {{"SINTAIJIXYOUKIXYOU", dice.one(illnesses)},
      {"JIRITU", heavy   ? "寝たきり"
                 : light ? "自立"
                         : "座位"},
      {"SINTIXYOU", dice.roll(142, 158) + (u.sex == 1 ? 12 : 0)}, {"TAIJIXYU", dice.roll(40, 62)},
      {"OKUNAIIDOU", light ? "自立" : "介助"}, {"YAGAIIDOU", "介助"}, {"NIXYUUYOKU", help}, {"KISIYO", help},
      {"KOUI", help}, {"SIXYOKUJI", heavy ? "一部介助" : "自立"}, {"SIKAKU", "見える"}};
}

// What the card's pickers copy
static Row picked(const Record &card) {
  return connection->row(R"(
      select Y.ADRESS1 || Y.ADRESS2 TOWN, I.HOKENNO, S.SYAIN, K.KEAMANENAME KEA_NAME,
        O.SYSETU_CODE SYISETU_CODE, O.SYSSETU_NME SISETU_NAME, O.JIGYOSHANO, B.MANK_NAME GINKOU_MEI,
        R.SITEN_NAME GINKOU_SYUTENMEI
      from YUBIN_T Y
        left join HOKEN_T I on Y.ADRESS1 like '%' || I.HOKENSYA_NAME
        left join SYAIN S on S.SYAINCODE = :STAFF
        left join KEAMANETABLE K on K.KEAMANECODE = :MANAGER
        left join SISETU_T O on O.SYSETU_CODE = K.SYSETU_CODE
        left join BANK_T B on B.BANK_CODE = :BANK
        left join BANK_SITENT R on R.BANK_CODDE2 = B.BANK_CODE2 and R.SITEN_CODE = :BRANCH
      where Y.YUBINBANGOU = :POSTAL)",
      {{"POSTAL", card.text("YUBIN").remove('-').toLongLong()}, {"STAFF", card["SYAINCODE"]},
          {"MANAGER", card["KEA_KODE"]}, {"BANK", card["BANK_CODE"]}, {"BRANCH", card["BANK_SITENCODE"]}});
}

static void fillAddresses(Record &card, const User &u) {
  const Row found = picked(card);
  for (const Column &c : found.columns->mid(1)) card.set(c.name, found[c.name]);
  card.set("ADDRESS", found.text("TOWN") + u.street);
  card.copy(card.row(), {{"YUBIN", "SYUBIN"}, {"ADDRESS", "SADDRESS"}, {"TATEMONO", "STATEMONO"}});
  if (card.has("SNAME")) return;
  card.copy(card.row(), {{"NAME", "SNAME"}, {"TEL", "STEL"}});
  card.set("S_KANKEI", "本人");
}

static void registerUser(const Firm &firm, const User &u) {
  Dice dice(u.code);
  static const char *const ranks[] = {"得意", "優良", "顧客", "顧客"};
  dice.numbers.discard(1);  // the first throw chose an invented user's family
  Parameters typed = {{"HON_CODE", u.code}, {"NAME", u.name}, {"FURIGANA", u.reading}, {"SEIBETU_F", u.sex},
      {"BIRTHDAY", u.born}, {"RANKU", dice.one(ranks)}, {"SYAINCODE", u.staff}, {"KEA_KODE", u.careManager},
      {"NINTEI_F", u.level}, {"AGE", age(u.born)}, {"YUBIN", u.postalCode}, {"TATEMONO", u.building},
      {"TEL", QString("0263-00-%1").arg(u.code % 10000, 4, 10, QChar('0'))}, {"TOUROKU_DAY", Clock::today()},
      {"NYURIXYOKU_DAY", Clock::today()},
      {"KANSEN_F", dice.roll(1, 20) == 1 ? Infection::Present : Infection::None},
      {"KEAPLAN_SAKUSEI_F", QString(u.level) < "22" ? 3 : 1}};
  if (dice.roll(1, 4) == 1) typed << Parameter{"BI_CODE1", dice.roll(1, 5)};
  typed += certification(firm, u) + shares(u);
  for (const auto part : {surroundings, condition, home, payment}) typed += part(u, dice);

  Record card("HON_MASTER");
  card.start();
  addRegistrationRules(card);
  ::put(card, 0, typed);
  fillAddresses(card, u);
  commit([&](Transaction &t) { saveCard(t, card); });
}

Row welcome(const Firm &firm, qint64 HON_CODE) {
  static QSet<qint64> known;
  if (!known.contains(HON_CODE)) registerUser(firm, userOf(int(HON_CODE)));
  known << HON_CODE;
  return userCard(HON_CODE);
}

void addOffices() {
  Transaction t;
  put(t, offices);
  put(t, careManagers);
  // What their pickers copy
  t.run(R"(
      update SISETU_T set
        JUUSHO = (select ADRESS1 || ADRESS2 from YUBIN_T
          where YUBINBANGOU = cast(replace(YUUBIN, '-', '') as bigint)) || JUUSHO,
        SYAIN = (select SYAIN from SYAIN s where s.SYAINCODE = SISETU_T.SYAINCODE),
        FAX = left(TEL, 11) || '9', EMAIL = 'plan' || SYSETU_CODE || '@example.jp',
        TOUROKU_DAY = dateadd(60 - SYSETU_CODE month to :TODAY))");
  t.run(R"(
      merge into KEAMANETABLE k using SISETU_T o on o.SYSETU_CODE = k.SYSETU_CODE when matched then update set
        SYSETUNAME = o.SYSSETU_NME, SHISETUTEL = o.TEL, SYAINCODE = o.SYAINCODE, SYAIN = o.SYAIN,
        EMAIL = 'care' || KEAMANECODE || '@example.jp',
        TOUROKU_DAY = dateadd(150 - KEAMANECODE month to :TODAY))");
  for (const char *table : {"SISETU_T", "KEAMANETABLE"})
    t.run(QString("update %1 set TOUROKU_DAY = :FIRST where SYSETU_CODE = :NEW").arg(table),
        {{"FIRST", Month::current().first()}, {"NEW", newOffice}});
  t.define(
      "alter sequence CODEWORK_NO restart with 60001");  // whoever comes next gets a code above the sample's
  t.commit();
}

}  // namespace sample
