#include "targets.h"

#include "activity/doors.h"
#include "activity/prospects/prospect.h"
#include "activity/target.h"
#include "app/codes.h"
#include "customers/codes.h"
#include "platform/forms/families.h"

namespace {
const QString users =
    "select HON_CODE CODE, NAME, ADDRESS, TEL, RANKU, HOUMON_DAY SAISIN_HOUMON_DAY from HON_MASTER";
const QString offices = R"(
    select SYSETU_CODE CODE, SYSSETU_NME NAME, JUUSHO ADDRESS, TEL, "RANK" RANKU,
      HOUMON_DAY SAISIN_HOUMON_DAY, JIGYOSHANO, SYAIN, FRIGANA, EMAIL, TOUROKU_DAY, NYURIXYOLU_DAY
    from SISETU_T)";

QString careManagers(const QString &table, const QString &telephone) {
  return QString(R"(
      select K.KEAMANECODE CODE, K.KEAMANENAME NAME, O.JUUSHO ADDRESS, %2 TEL, K.KMANERANK RANKU,
        K.HOUMON_DAY SAISIN_HOUMON_DAY, K.KEAFURIGANA, O.SYSSETU_NME, K.EMAIL, K.TOUROKU_DAY,
        K.NYURIXYOKU_DAY, K.SYAIN
      from %1 K left join SISETU_T O on O.SYSETU_CODE = K.SYSETU_CODE)")
      .arg(table, telephone);
}

void handProspect(const Row &prospect) {
  if (!handPlannedTarget(prospect.integer("TAISYOU_CODE"), prospect.integer("CODE")))
    dmdata.dmHON_NAME = prospect.text("NAME");
  hand(prospect, {{"NO_ID", &dmdata.dmMNO_ID}, {"TAISYOU_CODE", &dmdata.dmTAISXYOU_CODE},
                     {"MIKOMI_GAKU", &dmdata.dmMIKOMI_GAKU}, {"MIKOMI_KIGEN", &dmdata.dmMIKOMI_KIGEN},
                     {"MIKOMI_NAIYOU", &dmdata.dmMIKOMI_NAIYOU}});
  dmdata.dmCRE_F = PlanTarget::Prospect;
}
}  // namespace

QList<Carried> plannedTarget() {
  return {{"CODE", &dmdata.dmHON_CODE}, {"NAME", &dmdata.dmHON_NAME}, {"ADDRESS", &dmdata.dmADDRESS},
      {"TEL", &dmdata.dmTEL}, {"RANKU", &dmdata.dmRANKU}, {"SAISIN_HOUMON_DAY", &dmdata.dmSAISIN_HOUMON_DAY}};
}

Kept planTarget() {
  const auto all = plannedTarget();
  return kept(all);
}

bool handPlannedTarget(qint64 kind, qint64 code) {
  clear(plannedTarget());
  if (!hasCards(kind)) return false;
  const QString cards = kind == Target::User     ? users
                        : kind == Target::Office ? offices
                                                 : careManagers("KEAMANETABLE", "O.TEL");
  const Rows found =
      connection->rows(QString("select * from (%1) where CODE = :CODE").arg(cards), {{"CODE", code}});
  if (!found.isEmpty()) hand(found[0], plannedTarget());
  return !found.isEmpty();
}

SCREEN(TSYSETU_JIXTUSI) {
  const Picker all{
      .title = "事業者一覧（実施計画）",
      .rows = offices + " order by FRIGANA",
      .columns = {{"事業者コード", "CODE", 12}, {"事業者番号", "JIGYOSHANO", 11}, {"ﾗﾝｸ", "RANKU", 3},
          {"事業者名", "NAME", 24}, {"最新訪問日", "SAISIN_HOUMON_DAY", 10}, {"担当", "SYAIN", 10},
          {"フリ仮名", "FRIGANA", 12}, {"住所", "ADDRESS", 20}, {"TEL", "TEL", 12}, {"EMAIL", "EMAIL", 10},
          {"登録日", "TOUROKU_DAY", 10}, {"メンテ日", "NYURIXYOLU_DAY", 10}},
      .chosen = handing(plannedTarget()),
  };
  return pick(owner, all);
}

SCREEN(TKEA_JIXTUSIITIFRM) {
  const Picker all{
      .title = "ケアマネ一覧（実施計画追加）",
      .rows = careManagers("KEAMANE_ZAISYOKU", "K.KEITAITEL") + " order by K.KEAFURIGANA",
      .columns = {{"ﾗﾝｸ", "RANKU", 3}, {"ケアコード", "CODE", 10}, {"ケアマネ名", "NAME", 14},
          {"最新訪問日", "SAISIN_HOUMON_DAY", 10}, {"フリ仮名", "KEAFURIGANA", 16},
          {"事業者名", "SYSSETU_NME", 26}, {"携帯電話", "TEL", 13}, {"メール", "EMAIL", 14},
          {"登録日", "TOUROKU_DAY", 10}, {"メンテ日", "NYURIXYOKU_DAY", 10}, {"担当", "SYAIN", 10}},
      .chosen = handing(plannedTarget()),
  };
  return pick(owner, all);
}

SCREEN(TMIKOMI_JIXTUSIKEIKAKU) {
  const Prospects p{.staff = dmdata.dmTANTOU_SYAINCODE, .from = dmdata.dmKIKAN2_DAY2.addDays(1)};
  List l = prospectList("見　込　　一　覧（計画追加用）", {}, p,
      {"対象先", "コード", "氏名", "件名", "見込内容", "見込期限", "見込額"});
  l.open = [](Listing &s, const Row &prospect) {
    handProspect(prospect);
    s.accept();
  };
  l.searches << l.searches.last();
  l.searches.last().caption = "期間検索";
  return list(owner, l);
}
