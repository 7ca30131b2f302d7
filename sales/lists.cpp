// Lists of sales and renovations.
#include "app/dm_data.h"
#include "app/open_record.h"
#include "customers/chosen.h"
#include "doors.h"
#include "vouchers/selling.h"

static const QString named =
    "DEN_NO, KENMEI_F, NYURIXYOKU_DAY, KANRIXYOU_DAY, HON_CODE, KAIGOHOKEN_NO, NAME, FURIGANA, SYAIN, SYAINCODE,"
    " SYSETU_CODE, SYSSETU_NME, KEAMANENAME";
static const QList<Field> user{{"コード", "HON_CODE", 6}, {"被保健者番号", "KAIGOHOKEN_NO", 11},
    {"利用者名", "NAME", 12}, {"振り仮名", "FURIGANA", 14}};
static const QList<Field> office{{"事業所", "SYSSETU_NME", 20}, {"ケアマネ名", "KEAMANENAME", 10}};
static const Field number{"伝票番号", "DEN_NO", 8}, entered{"入力日", "NYURIXYOKU_DAY", 10}, staff{"担当", "SYAIN", 10};

static void complete(Listing &l, const Row &voucher) {
  dmdata.dmDEN_NO = voucher.integer("DEN_NO");
  if (!show<Tyohin_KANRIXYOU_FRM>(&l)) return;
  show<Tinsatufrm>(&l);
  l.accept();
}

static void lookUp(Listing &l, const Row &voucher) {
  dmdata.dmDEN_NO = voucher.integer("DEN_NO");
  show<Tyohindenfrm>(&l);
}

SCREEN(Tyouhin_MIKANRIXYOU_FRM) {
  dmdata.dmDEN_NO = 0;
  Search byStaff = searchByStaff();
  byStaff.caption = "担当選択";
  const List undelivered{
      .title = "用品販売未完了一覧",
      .rows = "select " + named +
              ", ADDRESS from DEN_MIKANRYOU where KENMEI_F = :SALE and MITUMORI_F = :ORDERED"
              " order by KANRIXYOU_DAY, SYAINCODE",
      .with = {{"SALE", Business::Sale}, {"ORDERED", Stage::Ordered}},
      .columns = QList<Field>{{"伝票番号", "DEN_NO", 11}, {"完了予定日", "KANRIXYOU_DAY", 10}} + user +
                 QList<Field>{{"住所", "ADDRESS", 24}, staff} + office + QList{entered},
      .open = complete,
      .cellButtons = {{"DEN_NO", lookUp}},
      .searches = {byStaff},
      .nothing = "すべて納品完了済みです",
      .allCaption = "全体表示",
  };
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

static List ofPeriod(const QString &which, const QList<Field> &first, const QList<Field> &last) {
  const QDate from = dmdata.dmKAIGONINTEI_DAY1, to = dmdata.dmKAIGONINTEI_DAY2;
  dmdata.dmDEN_NO = 0;
  Search byOffice = searchByOffice();
  byOffice.missing = "事業者氏名が、選択されていません";
  const QList<Field> amounts{{"売上合計", "GM_URIAGEGOUKEI", 9, Look::Total},
      {"請求合計", "GM_SEIKYUGAKU", 9, Look::Total}, {"利益合計", "GM_SOURIEKIGAKU", 9, Look::Total}};
  return {
      .title = soldKinds.text(dmdata.dmKENMEI_F) + "伝票一覧",
      .period = "期間選択　" + display(from) + "～" + display(to),
      .rows = "select " + named +
              ", MITUMORI_F, KANRIXYOU_F, AKA_KURO_F, GM_URIAGEGOUKEI, GM_SEIKYUGAKU, GM_SOURIEKIGAKU from DEN_MAIN"
              " where NYURIXYOKU_DAY between :FIRST and :LAST and KENMEI_F = :KIND" +
              which + " order by DEN_NO",
      .with = {{"FIRST", from}, {"LAST", to}, {"KIND", dmdata.dmKENMEI_F}, {"STAFF", dmdata.dmSYAINCODE}},
      .prepare = addStage,
      .columns = first + user + amounts + last,
      .tone = [](const Row &v) { return v.integer("MITUMORI_F") == Stage::Cancelled ? Tone::Done : Tone::Plain; },
      .open = [](Listing &l, const Row &v) { openRecord(&l, voucherLink(v.integer("KENMEI_F"), v.integer("DEN_NO"))); },
      .searches = {{"コード", "HON_CODE", "コードが、選択されていません"},
          {"被保健者番号", "KAIGOHOKEN_NO", "被保健者番号が、入力されていません"}, byOffice},
      .allCaption = "全体表示",
  };
}

static const Field done{"完了日", "done", 10};
static Field colour() { return oneOf({"備考", "AKA_KURO_F", 4}, redOrBlack); }

SCREEN(TYOUHINJIXYUKAIITIRANFRM) {
  return list(owner, ofPeriod("", {number, entered, done, colour(), {"段階", "stage", 8}}, QList{staff} + office));
}

SCREEN(Tdenzenitiranfrm3) {
  List ofStaff =
      ofPeriod(" and SYAINCODE = :STAFF", {number, done, entered, colour(), {"伝票段階", "stage", 8}}, office);
  ofStaff.period += "　担当　" + dmdata.dmSYAIN;
  return list(owner, ofStaff);
}
