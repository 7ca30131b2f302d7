#include "print_menu.h"

#include "app/dm_data.h"
#include "codes.h"
#include "platform/forms/menu.h"
#include "platform/print/preview.h"
#include "voucher.h"

// Who only looks at a note that is issued already is asked nothing.
static void print(Screen &s, const PrintButton &button, qint64 DEN_NO) {
  const Row header = voucherHeader(DEN_NO);
  if (button.check) button.check(header);
  dmdata.dmDEN_NO = DEN_NO;
  const bool printed = button.preview(&s), issued = header.integer("NOUHIN_F") == DeliveryNote::Issued;
  if (button.printed && (printed || !issued) && countAsIssued(&s, printed))
    s.write([&](Transaction &t) { button.printed(t, DEN_NO); });
}

bool printMenu(QWidget *owner, const QString &title, const QList<PrintGroup> &groups) {
  const qint64 DEN_NO = dmdata.dmDEN_NO;
  const Row header = voucherHeader(DEN_NO);
  MenuPage page{"印刷", {}};
  for (const PrintGroup &group : groups) {
    page.groups << MenuGroup{group.title, {}};
    for (const PrintButton &b : group.buttons)
      page.groups.last().lines << MenuLine{b.caption, [&b, DEN_NO](Screen &s) { print(s, b, DEN_NO); }};
  }
  if (!isOrdered(header)) page.groups[0].note = "※まだ発注されていません。" + howToOrder(header);
  return menu(owner, {.title = title, .heading = QString("伝票番号　%1").arg(DEN_NO), .pages = {page}});
}

std::function<void(const Row &)> onceCompleted(const QString &refusal) {
  return [refusal](const Row &header) {
    if (header.integer("KANRIXYOU_F") != Progress::Completed) throw Refused(refusal);
  };
}

void markDelivered(Transaction &t, qint64 DEN_NO) {
  for (auto *table : {"DEN_MAIN", "DEN_SUB"})
    t.run(QString("update %1 set NOUHIN_F = :ISSUED where DEN_NO = :NO").arg(table),
        {{"ISSUED", DeliveryNote::Issued}, {"NO", DEN_NO}});
}
