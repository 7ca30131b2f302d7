// The lists of demo vouchers: of a period, switched to a rental, and awaiting their completion.
#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "doors.h"
#include "rental/vouchers/doors.h"
#include "vouchers/codes.h"
#include "vouchers/lent_lists.h"
#include "vouchers/voucher.h"

namespace {
const Field code{"コード", "HON_CODE", 6}, insured{"被保険者番号", "KAIGOHOKEN_NO", 13},
    stage{"積算段階", "DANKAI", 10}, deliveredOn{"納品日", "DEMO_KANRIXYOU_DAY"},
    name{"利用者名", "NAME", 16}, reading{"振仮名", "FURIGANA", 18}, address{"住所", "ADDRESS", 30},
    staff{"担当", "SYAIN", 12}, careManager{"ケアマネ名", "KEAMANENAME", 14};
}  // namespace

static List demos(const QString &more = {}, const Parameters &with = {}) {
  return enteredVouchers("デモ伝票一覧", "MITUMORI_F <= :DEMO" + more,
      with + Parameters{{"DEMO", Stage::DemoOrdered}}, [](const Row &r) -> Value {
        if (r.integer("KANRIXYOU_F") == Progress::Completed) return "納品完了";
        return r.integer("MITUMORI_F") == Stage::DemoOrdered ? "発注済" : "作成中";
      });
}

SCREEN(Tdemoitiranfrm) {
  List l = demos();
  l.columns << stage << code << insured << deliveredOn << Field{"件名", "KENMEI", 8} << name << reading
            << address << lentAmounts() << staff;
  l.searches << searchesByStaff();
  return list(owner, l);
}

SCREEN(TDEMO_ITIRAN_TAN_FRM) {
  List l = demos(" and SYAINCODE = :STAFF", {{"STAFF", dmdata.dmSYAINCODE}});
  const Choices notes{{DeliveryNote::Due, "未発行"}, {DeliveryNote::Issued, "発行済"}};
  l.columns << code << insured << stage << deliveredOn << name << reading << lentAmounts() << address
            << Field{"事業者", "SYSSETU_NME", 24} << staff << careManager
            << oneOf({"納品書", "NOUHIN_F", 7}, notes);
  return list(owner, l);
}

static Value switchedStage(const Row &r) {
  switch (r.integer("MITUMORI_F")) {
    case Stage::DemoMade: return "デモ作成中";
    case Stage::Cancelled: return "伝票中止";
    case Stage::DemoOrdered:
      if (r.has("DEMO_KANRIXYOU_DAY")) return "納品完了済";
      if (r.integer("NOUHIN_F") != DeliveryNote::Issued) return "発注済み";
  }
  return r["DEN_DANKAI"];
}

SCREEN(Tdemoitirankirikaefrm) {
  List l = enteredVouchers("デモレンタル切替伝票一覧", "DEMO_KIRIKAE_F = :SWITCHED",
      {{"SWITCHED", DemoSwitch::Switched}}, switchedStage);
  l.columns << code << stage << deliveredOn << name << reading << address << lentAmounts() << staff;
  l.searches << searchesByStaff();
  l.open = [](Listing &list, const Row &r) {
    dmdata.dmDEN_NO = r.integer("DEN_NO");
    if (show<Trendenwafrm>(&list)) show<Tidemonsatufrm>(&list);
  };
  l.note =
      "デモからレンタルに切り替えた中でデモのまま引上になった商品が、ある伝票を表示します。"
      "ダブルクリックすると内容が、確認でき、引き上げ印刷ができます";
  return list(owner, l);
}

SCREEN(TDEMO_MIKANRIXYOU_FRM) {
  dmdata.dmDEN_NO = 0;
  Search ofStaff = searchByStaff();
  ofStaff.caption = "担当選択";
  const List awaiting{
      .title = "デモ未完了一覧",
      .rows = R"(
          select V.DEN_NO, V.HON_CODE, H.HIHOKENNNO KAIGOHOKEN_NO, H.NAME, H.FURIGANA, H.ADDRESS, V.SYAINCODE,
            V.SYAIN, H.SISETU_NAME SYSSETU_NME, H.KEA_NAME KEAMANENAME, V.NYURIXYOKU_DAY, V.NOUHIN_DAY,
            V.HIKIAGE_DAY, V.MITUMORI_F
          from DEN_MIKANRYOU V join HON_MASTER H on H.HON_CODE = V.HON_CODE
          where V.KENMEI_F = :RENTAL and V.MITUMORI_F in (:MADE, :ORDERED)
          order by V.KANRIXYOU_DAY, V.SYAINCODE, V.DEN_NO)",
      .with = {{"RENTAL", Business::Rental}, {"MADE", Stage::DemoMade}, {"ORDERED", Stage::DemoOrdered}},
      .columns = {{"伝票番号", "DEN_NO", 8}, orderState, code, insured, name, {"振り仮名", "FURIGANA", 18},
          address, staff, {"事業所", "SYSSETU_NME", 24}, careManager, {"入力日", "NYURIXYOKU_DAY"},
          {"納品日", "NOUHIN_DAY"}, {"引上日", "HIKIAGE_DAY"}},
      .tone = toneOfOrder,
      .open =
          [](Listing &l, const Row &r) {
            dmdata.dmDEN_NO = r.integer("DEN_NO");
            if (!isOrdered(r)) return void(show<Tdemohenmenufrm>(&l));
            if (show<TDEMO_KANRIXYOUFRM>(&l)) show<Tinsatufrm2>(&l);
          },
      .searches = {ofStaff},
      .allCaption = "全体表示",
  };
  return list(owner, awaiting);
}
