#include "pickup_request.h"

#include <QMap>

#include "app/goods.h"
#include "codes.h"
#include "platform/database/batch.h"

static QList<TableColumn> columns(const PickupRequest &how) {
  const auto named = [](const QString &caption, double width, const QString &column, const QString &sql) {
    return TableColumn{caption, width, {column}, Look::Plain, {}, choices(sql)};
  };
  return {codeColumn("商品コード"), productColumn("品名\n型式"), quantityColumn(),
      {"引上予定日\n予定時間", 22, {"HIKIAGE_DAY", "HIKIAGE_TIME"}},
      {"引上氏名\n引上先〒", 36, {"HIKI_NAME", "HIKI_YUBIN"}},
      {"引上先住所\n引上先建物", 62, {"HIKI_ADRESS", "HIKI_TATEMONO"}},
      named(how.whoCaption, 30, "HIKI_TAN_F", "select TAN_F, BUNRUI from HIKI_TAN_BUNT"),
      named(how.whereCaption, 20, "HIKI_BUNRUI_F", "select BUN_F, BUNRUI from HIKI_BUNRUI_T")};
}

static Pages request(const Printed &v, const PickupRequest &how) {
  const Row &first = v.lines[0];
  VoucherPaper p(v, {how.title, "（FAX用）"}, {.paper = A4Across, .numberCaption = how.numberCaption});
  QList<VoucherPaper::Section> sections{{"利用者",
      {{"氏名", v.sama("NAME"), 2}, p.fact("建物名", "TATEMONO", 2), p.fact("住所", "ADDRESS", 4)}}};
  p.toSupplier(first.text("SIIRESAKI_NAME"), p.fact("担当", "SYAIN"), sections << p.building());
  p.lines(columns(how), 6, 0);
  return p;
}

// The firm fetches itself what it has lent from its own stock.
static Rows ordered(Rows lines) {
  QSet<qint64> notOrdered;
  for (const QString &some : numberLists(lines, "NO_ID"))
    for (const Row &order : connection->rows(
             QString("select SUB_NO from HAXTUTIXYU_T where H_F = :NONE and SUB_NO in (%1)").arg(some),
             {{"NONE", Ordering::NotOrdered}}))
      notOrdered << order.integer("SUB_NO");
  lines.removeIf([&](const Row &line) { return notOrdered.contains(line.integer("NO_ID")); });
  return lines;
}

QList<Pages> pickupRequests(const Printed &v, const PickupRequest &how) {
  QMap<qint64, Rows> bySupplier;
  for (const Row &line : ordered(v.lines)) bySupplier[line.integer("SIIRESAKI_CODE")] << line;
  QList<Pages> all;
  for (const Rows &lines : std::as_const(bySupplier))
    if (!std::ranges::all_of(lines, isDiscount)) all << request({v.header, lines}, how);
  return all;
}
