#include "menu_parts.h"

#include "app/masters/menu_tools.h"
#include "app/open_record.h"
#include "doors.h"
#include "renovation/doors.h"
#include "vouchers/voucher.h"

VoucherAction onlyOf(
    Business::Code kind, const QString &ifOther, VoucherAction act, const QString &ifRental) {
  return [=](Screen &s, const Row &v) {
    refuseAny(
        {{v.integer("KENMEI_F") == Business::Rental, ifRental}, {v.integer("KENMEI_F") != kind, ifOther}});
    act(s, v);
  };
}

bool showPrintMenu(QWidget *owner) {
  const bool works = voucherHeader(dmdata.dmDEN_NO).integer("KENMEI_F") == Business::Renovation;
  return works ? show<TJYUTAKU_INFRM>(owner) : show<Tinsatufrm>(owner);
}

static MenuLine byNumber(const VoucherSearch &v) {
  const NumberBox number = voucherNumber("伝票番号が、入力されていません.");
  const auto view = [](Screen &s, const Row &h) {
    openRecord(&s, voucherLink(h.integer("KENMEI_F"), h.integer("DEN_NO")));
  };
  const Command open = [view = onlyOf(v.kind, v.ifOther, view, v.ifRental)](
                           Screen &s) { view(s, voucherHeader(dmdata.dmDEN_NO)); };
  return {"伝票番号", number,
      {{v.numberButton,
          ifAny({number}, {"DEN_MAIN where DEN_NO = :NUMBER"}, "該当する伝票は、ありません。", open)}}};
}

QList<MenuLine> searchLines(const VoucherSearch &v) {
  const PeriodBoxes days(v.from, Clock::today(), [kind = v.kind](QDate first, QDate last) {
    dmdata.dmKENMEI_F = kind;
    dmdata.dmSENTAKU_DAY1 = first;
    dmdata.dmSENTAKU_DAY2 = last;
  });
  const QString entered = "DEN_MAIN where NYURIXYOKU_DAY between :FIRST and :LAST and KENMEI_F = :KIND";
  const Parameters kind{{"KIND", v.kind}};
  const Command all = ifAny({days}, {entered, kind}, "該当期間に伝票は、ありません。",
      filling(v.filled, opens<TYOUHINJIXYUKAIITIRANFRM>));
  const Command ofStaff = ifAny({v.staff, days}, {entered + " and SYAINCODE = :STAFF", kind},
      "該当する条件に当てはまる伝票は、ありません。", filling(v.filled, opens<Tdenzenitiranfrm3>));
  return {byNumber(v), {v.periodCaption, days, {{v.periodButton, all}}},
      {v.staffCaption, v.staff, {{"期間+担当", ofStaff}}}};
}
