// Lists of sales and renovations.
#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "app/open_record.h"
#include "app/user_searches.h"
#include "doors.h"
#include "vouchers/selling.h"
#include "vouchers/sold_lists.h"

static const Field number{"伝票番号", "DEN_NO", 8}, entered{"入力日", "NYURIXYOKU_DAY", 10},
    staff{"担当", "SYAIN", 10};

static const QString soldNames =
    "DEN_NO, KENMEI_F, NYURIXYOKU_DAY, KANRIXYOU_DAY, HON_CODE, KAIGOHOKEN_NO, NAME, FURIGANA, SYAIN,"
    " SYAINCODE, SYSETU_CODE, SYSSETU_NME, KEAMANENAME";

SCREEN(Tyouhin_MIKANRIXYOU_FRM) {
  List undelivered = unfinishedVouchers(Business::Sale, show<Tyohin_KANRIXYOU_FRM>, show<Tinsatufrm>);
  undelivered.nothing = "すべて納品完了済みです";
  return list(owner, undelivered);
}

static bool isDelivered(const Row &v) {
  return v.integer("KANRIXYOU_F") == Progress::Completed && v.integer("MITUMORI_F") != Stage::Cancelled;
}

static void addStage(RowSet &rows) {
  rows.compute("stage", Kind::Text, [](const Row &v) -> Value {
    const qint64 stage = v.integer("MITUMORI_F");
    if (stage == Stage::Cancelled) return "伝票削除";
    return isDelivered(v) ? "納品完了" : stage == Stage::Ordered ? "受注確定" : "作成中";
  });
  rows.compute("done", Kind::Day, [](const Row &v) { return isDelivered(v) ? v["KANRIXYOU_DAY"] : Value(); });
}

// A deleted voucher is still listed, but no total counts it. A reversed one counts beside its red one.
static QString counted(const QList<Field> &amounts) {
  QString columns;
  for (const Field &f : amounts) columns += ", iif(KANRIXYOU_F = :DELETED, null, " + f.name + ") " + f.name;
  return columns;
}

static List ofPeriod(const QString &which, const QList<Field> &first, const QList<Field> &last) {
  const QDate from = dmdata.dmSENTAKU_DAY1, to = dmdata.dmSENTAKU_DAY2;
  dmdata.dmDEN_NO = 0;
  Search byOffice = searchByOffice();
  byOffice.missing = "事業者氏名が、選択されていません";
  const QList<Field> amounts{{"売上合計", "GM_URIAGEGOUKEI", 9, Look::Total},
      {"請求合計", "GM_SEIKYUGAKU", 9, Look::Total}, {"利益合計", "GM_SOURIEKIGAKU", 9, Look::Total}};
  return {
      .title = soldKinds.text(dmdata.dmKENMEI_F) + "伝票一覧",
      .period = "期間選択　" + fromTo(from, to),
      .rows = "select " + soldNames + ", MITUMORI_F, KANRIXYOU_F, AKA_KURO_F" + counted(amounts) +
              " from DEN_MAIN where NYURIXYOKU_DAY between :FIRST and :LAST and KENMEI_F = :KIND" + which +
              " order by DEN_NO",
      .with = {{"FIRST", from}, {"LAST", to}, {"KIND", dmdata.dmKENMEI_F}, {"STAFF", dmdata.dmSYAINCODE},
          {"DELETED", Progress::Deleted}},
      .prepare = addStage,
      .columns = first + userColumns() + amounts + last,
      .tone =
          [](const Row &v) { return v.integer("MITUMORI_F") == Stage::Cancelled ? Tone::Done : Tone::Plain; },
      .open = [](Listing &l,
                  const Row &v) { openRecord(&l, voucherLink(v.integer("KENMEI_F"), v.integer("DEN_NO"))); },
      .searches = {searchByCode(codeNotChosen), searchByInsuredNumber("KAIGOHOKEN_NO"), byOffice},
      .allCaption = "全体表示",
  };
}

static const Field done{"完了日", "done", 10};
static Field colour() { return oneOf({"備考", "AKA_KURO_F", 4}, redOrBlack); }

SCREEN(TYOUHINJIXYUKAIITIRANFRM) {
  return list(owner,
      ofPeriod("", {number, entered, done, colour(), {"段階", "stage", 8}}, QList{staff} + officeColumns()));
}

SCREEN(Tdenzenitiranfrm3) {
  List ofStaff = ofPeriod(" and SYAINCODE = :STAFF",
      {number, done, entered, colour(), {"伝票段階", "stage", 8}}, officeColumns());
  ofStaff.period += "　担当　" + dmdata.dmSYAIN;
  return list(owner, ofStaff);
}
