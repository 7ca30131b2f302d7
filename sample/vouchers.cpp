#include "vouchers.h"

#include "activity/codes.h"
#include "app/codes.h"
#include "app/numbers.h"
#include "customers/codes.h"
#include "customers/user.h"
#include "purchasing/purchase.h"
#include "vouchers/codes.h"
#include "vouchers/save.h"

namespace sample {

static const ColumnMap productToLine = {
    {"SYOCODE", "SYOHIN_CODE"},
    {"SYOHIN", "HINMEI"},
    {"HINMEI", "KATASIKI"},
    {"TAISU_CODE", "TAISU_CODE"},
    {"KOUMOKU_CODE", "KOUMOKU_CODE"},
    {"KOUMOKU", "KOUMOKU"},
    {"MEKERCODE", "MAKERCODE"},
    {"MEKER", "MEKER"},
    {"SERVICE_CODE", "SERVISE_CODE"},
    {"SERVICE_NAME", "SERVICE_NAME"},
    {"YOBOU_F", "YOBOU_F"},
    {"STANI", "STANI"},
    {"M_TANKA", "M_TANKA"},
    {"M_GENKA", "M_GENKA"},
    {"DEI_F", "ZEI_F"},
    {"ZEIKUBUN", "ZEIKUBUN"},
    {"ZEIRITU", "ZEIRITU"},
    {"SIIRESAKICODE", "SIIRESAKI_CODE"},
    {"SIIRE", "SIIRESAKI_NAME"},
    {"SIKIXYU_TAI_F", "SIKIXYU_TAI_F"},
    {"HAXTUTYU_F", "H_F"},
    {"NEBIKI_F", "NEBIKI_F"},
};

static const ColumnMap headerToLine = {
    {"DEN_NO", "DEN_NO"},
    {"HON_CODE", "HON_CODE"},
    {"KENMEI_F", "KENMEI_F"},
    {"NYURIXYOKU_DAY", "NYURIXYOKU_DAY"},
    {"SYAIN", "SYAIN"},
    {"SYAINCODE", "SYAINCODE"},
    {"HAXTUTYU_SYAIN", "HAXTUTYU_SYAIN"},
    {"HAXTUTYU_SYAINCODE", "HAXTUTYU_SYAINCODE"},
    {"HIYOU_F", "HIYOU_F"},
    {"SEIKATUHOGO_F", "SEIKATUHOGO_F"},
    {"HAISOU_NAME", "H_NAME"},
    {"HAISOU_ADRESS", "H_ADDRESS"},
    {"HAISOU_TATEMONO", "H_TATEMONO"},
    {"HAISOU_YUBIN", "H_YUBIN"},
    {"HAISOUKUBUN_F", "HAISOU_KUBUN_F"},
    {"HAISOU_TOUSIXAY KUBUN", "HAISOU_TOUSIXAY KUBUN"},
    {"HAISOU_TOUSIXAY KUBUN", "HAISOU_TOUKUBUN"},
};

static const Row &product(qint64 code) {
  static QHash<qint64, Row> all;
  if (all.isEmpty())
    for (const Row &p : connection->rows("select p.*, k.SIKIXYU_TAI_F from SYOHIN_T p "
                                         "left join KOUMOKU_T k on k.KOUMOKU_CODE = p.KOUMOKU_CODE"))
      all.insert(p.integer("SYOCODE"), p);
  return all.find(code).value();
}

void Vouchers::start(qint64 HON_CODE, QDate entered, qint64 KENMEI_F) {
  static const char *const kinds[] = {"", "レンタル", "用品販売", "住宅改修"};
  header.start();
  lines.clear();
  header.set("DEN_NO", newNumber(t));
  header.set("NYURIXYOKU_DAY", entered);
  header.set("KENMEI_F", KENMEI_F);
  header.set("KENMEI", kinds[KENMEI_F]);
  header.set("DENDANF", Booking::Entered);
  header.set("DEN_DANKAI", "作成");
  takeUser(header, userCard(HON_CODE));
  header.set("AGE", age(header.day("BIRTHDAY"), entered));
  header.copy(header.row(), {{"SYAIN", "HAXTUTYU_SYAIN"}, {"SYAINCODE", "HAXTUTYU_SYAINCODE"}});
  header.set("HAISOU_F", Shipping::ToUser);
  header.set("HAISOUKUBUN_F", Recipient::User);
  header.set("HAISOU_TOUSIXAY KUBUN", "利用者宅へ配送");
  header.copy(header.row(), {{"NAME", "HAISOU_NAME"}, {"ADDRESS", "HAISOU_ADRESS"}, {"TATEMONO", "HAISOU_TATEMONO"},
                                {"YUBIN", "HAISOU_YUBIN"}, {"TEL", "HAISOU_TEL"}});
}

int Vouchers::add(qint64 SYOHIN_CODE, qint64 quantity) {
  const int i = lines.add();
  lines.copy(i, product(SYOHIN_CODE), productToLine);
  if (header.integer("KENMEI_F") > Business::Rental)  // sold, not rented
    lines.copy(i, product(SYOHIN_CODE), {{"M_TANKA2", "M_TANKA"}, {"M_GENKA2", "M_GENKA"}});
  lines.copy(i, header.row(), headerToLine);
  lines.set(i, "SUBINDEX", i + 1);
  if (header.integer("KENMEI_F") > Business::Rental) lines.set(i, "JIXYUN_NO", i + 1);
  lines.set(i, "M_SURIXYOU", quantity);
  lines.set(i, "HENKOU_F", LineChange::Changed);
  lines.set(i, "HIKIAGE_F", PickupNote::Due);
  for (const char *zero :
      {"TANI2", "M_KINGAKU", "M_ZEIGAKU", "M_SEIKYU", "M_SIIREGAKU", "M_RIEKI", "RIEKI_RITU", "UTI_ZEI", "SOTO_ZEI",
          "KOKUHO_SEIKYU", "KOUHI_SEIKYU", "RIYOUSA_SEIKYU", "END_F", "STOP_F", "HIKI_TAN_F", "HIKI_BUNRUI_F"})
    lines.set(i, zero, 0);
  return i;
}

void Vouchers::sum() { writeTotals(header, lines); }

void Vouchers::write() {
  lines.apply(t);
  header.apply(t);
}

void Vouchers::order(QDate arrival, qint64 decided) {
  const Row h = header.row();
  for (int i = 0; i < lines.size(); ++i) {
    const Row l = lines[i];
    sample::add(t, "HAXTUTIXYU_T",
        {{"DEN_NO", h["DEN_NO"]}, {"SUB_NO", l["NO_ID"]}, {"SYOU_CODE", l["SYOHIN_CODE"]}, {"HON_CODE", h["HON_CODE"]},
            {"HINMEI", l["HINMEI"]}, {"KATASIKI", l["KATASIKI"]}, {"TAISU_CODE", l["TAISU_CODE"]},
            {"M_SUURIXYOU", l["M_SURIXYOU"]}, {"M_GENKA", l["M_GENKA"]}, {"M_SIIRE", l["M_SIIREGAKU"]},
            {"NYUKA_YO_DAY", arrival}, {"KENMEI_F", h["KENMEI_F"]}, {"MITUMORI_F", l["MITUMORI_F"]},
            {"SIIRE_CODE", l["SIIRESAKI_CODE"]}, {"SIIRESAKI_NAME", l["SIIRESAKI_NAME"]}, {"MEKER", l["MEKER"]},
            {"MEKER_CODE", l["MAKERCODE"]}, {"HAXTUTIYU_DAY", h["NYURIXYOKU_DAY"]},
            {"SYAIN_CODE", h["HAXTUTYU_SYAINCODE"]}, {"SYAIN", h["HAXTUTYU_SYAIN"]}, {"H_NAME", h["HAISOU_NAME"]},
            {"H_ADRESS", h["HAISOU_ADRESS"]}, {"H_TATEMONO", h["HAISOU_TATEMONO"]}, {"H_YUBIN", h["HAISOU_YUBIN"]},
            {"HAISOU_F", h["HAISOU_F"]}, {"H_TOUSYA_KUBUN", h["HAISOU_TOUSIXAY KUBUN"]},
            {"RENTARU_KIKAN_F", l["RENTARU_KIKAN_F"]}, {"H_F", decided}, {"KANRIXYOU_F", l["KANRIXYOU_F"]}});
  }
  if (decided)
    t.run(
        "update HAXTUTIXYU_T o set HAXTUTISYUSAKI_TANTOU ="
        " (select SIIRE_TANTOU from SIIRE_T where SIIRESAKICODE = o.SIIRE_CODE) where DEN_NO = :NO",
        {{"NO", h["DEN_NO"]}});
}

void Vouchers::planDelivery(QDate day) {
  const Row h = header.row();
  for (int i = 0; i < lines.size(); ++i)
    sample::add(t, "HAISOU_YOTEI",
        {{"DEN_NO", h["DEN_NO"]}, {"SUB_INDEX", i + 1}, {"SUB_NO", lines[i]["NO_ID"]},
            {"SYOHIN_CODE", lines[i]["SYOHIN_CODE"]}, {"KENMEI_F", h["KENMEI_F"]}, {"C_F", 1}, {"H_F", 0},
            {"HAISOU_DAY", day}, {"YOTEI_DAY", day}, {"SYAIN_CODE", h["SYAINCODE"]}, {"SYAIN", h["SYAIN"]}});
}

void Vouchers::purchase(QDate delivered) {
  for (const Row &line : lines.all())
    if (line.integer("H_F") == ::Ordering::Ordered) expectPurchase(t, header.row(), line, delivered);
}

void Vouchers::schedule(QDate day, qint64 action, const Parameters &more) {
  static const Rows actions = connection->rows("select * from NIXTUPOU_KOUDOU_T");
  const auto is = [&](const Row &a) { return a.integer("KOUDOU_CODE") == action; };
  const Row &a = *std::find_if(actions.begin(), actions.end(), is), h = header.row();
  sample::add(t, "NIXTUPOU_YOTEI",
      Parameters{{"SYAIN_CODE", h["SYAINCODE"]}, {"SYAIN", h["SYAIN"]}, {"YOTEI_DAY", day},
          {"NYURIXYOKU_DAY", h["NYURIXYOKU_DAY"]}, {"BUNRUI_F", a["BUNRUI_F"]}, {"YOTEI_COUDOU_CODE", action},
          {"YOTEI", a["KOUDOU_NAIYOU"]}, {"TAISXYOU_CODE", Target::User}, {"CODE", h["HON_CODE"]}, {"NAME", h["NAME"]},
          {"HIHOKENNNO", h["KAIGOHOKEN_NO"]}, {"DEN_NO", h["DEN_NO"]}, {"KENMEI_F", h["KENMEI_F"]},
          {"RENDAN_F", ScheduleSource::Voucher}, {"J_F", Planned::Ordinary}, {"N_F", ScheduleItem::Standing}} +
          more);
}

void addVouchers(const Firm &firm) {
  Transaction t;
  Vouchers v(t);
  QList<Draft> all = rentalVouchers(firm) + saleVouchers(firm) + demoVouchers(firm);
  std::stable_sort(all.begin(), all.end(), [](const Draft &a, const Draft &b) { return a.age > b.age; });
  for (const Draft &e : all) e.write(v);
  t.commit();
}

}  // namespace sample
