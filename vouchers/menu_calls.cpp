#include "menu_calls.h"

#include "app/dm_data.h"
#include "codes.h"
#include "purchasing/doors.h"
#include "rental/delivery/doors.h"
#include "voucher.h"

NumberBox voucherNumber(const QString &missing) { return {dmdata.dmDEN_NO, missing}; }

MenuLine voucherCall(
    const NumberBox &number, const QString &button, std::function<void(Screen &, const Row &)> act) {
  return {"伝票番号", number,
      {{button, given({number}, [act](Screen &s) { act(s, voucherHeader(dmdata.dmDEN_NO)); })}}};
}

Row reopened(Screen &s, const Row &header) {
  if (!canBeTakenBack(header["DEN_NO"])) return header;
  s.write([&](Transaction &t) { takeDeliveryBack(t, header["DEN_NO"]); });
  return voucherHeader(header.integer("DEN_NO"));
}

Command thenOrderAndPrint(Command edit, Command printMenu) {
  return [=](Screen &s) {
    dmdata.dmHAXTUTYU_INSATU_F = AfterSave::Nothing;
    edit(s);
    const qint64 left = std::exchange(dmdata.dmHAXTUTYU_INSATU_F, AfterSave::Nothing);
    if (left == AfterSave::Nothing) return;
    const bool orders = connection->integer(
        "select count(*) from HAXTUTIXYU_T where DEN_NO = :NUMBER", {{"NUMBER", dmdata.dmDEN_NO}});
    if (left == AfterSave::OrderAndPrint && orders) s.show<Thaxtutixyufrm2>(&s);
    printMenu(s);
  };
}
