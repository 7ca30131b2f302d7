#include "save.h"

#include "app/codes.h"
#include "app/goods.h"
#include "app/numbers.h"
#include "customers/certificate.h"
#include "customers/handover.h"
#include "customers/user.h"
#include "purchasing/codes.h"
#include "sold_line.h"
#include "terms.h"
#include "trips.h"

void confirmDoubt(Transaction &t, const QString &title, const Case &doubt) {
  if (doubt.holds) t.confirm(title, doubt.message, doubt.column);
}

static void newCard(Transaction &t, Voucher &v) {
  Record &h = v.header;
  h.set("HON_CODE", newCode(t));
  h.set("SHON_CODE", newCode(t));
  Record card("HON_MASTER");
  card.start();
  returnUser(h.row(), card);
  card.set("SHON_CODE", h["SHON_CODE"]);                                         // whoever pays
  const QString contact = h.integer("MADO_SYAINCODE") ? "MADO_SYAIN" : "SYAIN";  // only purchases ask for one
  card.copy(h.row(), {{contact + "CODE", "SYAINCODE"}, {contact, "SYAIN"}});
  card.set("TOUROKU_DAY", Clock::today());
  refuseTyped(card);
  refuseAny({certificationReversed(card.row())});
  fitCertification(card);
  confirmNumber(t, card.row(), "KAIGOHOKEN_NO");
  confirmDoubt(t, "保険適用", insuresNothing(v));
  card.apply(t);
}

// What is to be brought to his home goes to the new one, and is fetched from there. So does his own bill, and
// he is called on his new telephones.
static void moveWithUser(Voucher &v) {
  static const ColumnMap home{
      {"YUBIN", "HAISOU_YUBIN"}, {"ADDRESS", "HAISOU_ADRESS"}, {"TATEMONO", "HAISOU_TATEMONO"}},
      pickup{{"YUBIN", "HIKI_YUBIN"}, {"ADDRESS", "HIKI_ADRESS"}, {"TATEMONO", "HIKI_TATEMONO"}},
      bill{{"YUBIN", "SYUBIN"}, {"ADDRESS", "SADDRESS"}, {"TATEMONO", "STATEMONO"}},
      telephones{{"TEL", "STEL"}, {"KEITAITEL", "S_KEITAI"}};
  Record &h = v.header;
  const Value &former = v.card["ADDRESS"];
  const bool paysHimself = h["SNAME"] == h["NAME"] || h["SNAME"] == v.card["NAME"];
  for (const auto &[own, payers] : telephones)
    if (paysHimself && h[payers] == v.card[own]) h.set(payers, h[own]);
  if (v.card.has("TEL")) {
    if (h["HAISOU_TEL"] == v.card["TEL"]) h.set("HAISOU_TEL", h["TEL"]);
    for (int i = 0; i < v.lines.size(); ++i)
      if (v.lines[i]["HIKI_TEL"] == v.card["TEL"]) v.lines.set(i, "HIKI_TEL", h["TEL"]);
  }
  if (!hasMoved(v.card, h.row())) return;
  if (paysHimself && h["SADDRESS"] == former) h.copy(h.row(), bill);
  if (h.integer("KENMEI_F") == Business::Renovation) return;
  if (h["HAISOU_ADRESS"] == former) h.copy(h.row(), home);
  for (int i = 0; i < v.lines.size(); ++i)
    if (v.lines[i]["HIKI_ADRESS"] == former && v.lines[i].integer("KANRIXYOU_F") != Progress::Completed)
      v.lines.copy(i, h.row(), pickup);
}

// With his card, his new name has come to his vouchers, also to this one. What is typed here goes over it.
static void takeNewName(Transaction &t, RowSet &rows, const QString &number, const QStringList &names) {
  const QList<Edited> typed = rows.edited();
  for (const Row &stored :
      t.rows("select * from " + rows.table + " where DEN_NO = :NO", {{"NO", rows[0]["DEN_NO"]}})) {
    const int i = rows.find(number, stored[number]);
    if (i < 0) continue;
    const auto his =
        std::ranges::find_if(typed, [&](const Edited &e) { return e[number] == stored[number]; });
    const Edited its = his == typed.end() ? Edited{rows[i], rows[i]} : *his;
    Row renamed = its.was;
    for (const QString &name : names) renamed.set(name, stored[name]);
    rows.catchUp(renamed, i);
    for (const QString &name : names)
      if (its[name] != its.was[name]) rows.set(i, name, its[name]);
  }
}

void writeCard(Transaction &t, Voucher &v) {
  if (!v.hasCard() || v.header["KAIGOHOKEN_NO"] != v.card["HIHOKENNNO"])
    completeNumber(t, v.header, "KAIGOHOKEN_NO");
  if (!v.hasCard()) return newCard(t, v);
  refuseAny({needs(v.header, "KEAMANECODE", "ケアマネ名が、入力されていません",
      v.card.integer("KEA_KODE") && v.header.integer("SYSETU_CODE") &&
          v.header["SYSETU_CODE"] != v.card["SYISETU_CODE"])
                 .at("KEAMANENAME")});
  Record changed("HON_MASTER"), card("HON_MASTER");
  changed.take({{v.card}, v.card.columns});
  returnUser(v.header.row(), changed, !v.isNew);
  for (const char *day : {"KAIGONINTEI_DAY1", "KAIGONINTEI_DAY2"})
    if (changed[day] != v.card[day]) refuseAny({certificationReversed(changed.row())});
  holdMonthFor(t, changed);
  // The card may have been changed elsewhere since this voucher took it over: that stays.
  card.load(t, "select * from HON_MASTER where HON_CODE = :USER with lock", {{"USER", v.card["HON_CODE"]}});
  if (!sameTerms(card.row(), v.card))
    throw Refused("利用者カードが、変更されました。もう一度ボタンを押してください。");
  if (askAboutTerms(t, v)) givePayer(v.header.row(), changed);
  // A corrected name corrects the card. Another person's name over a chosen user's would rename him.
  if (v.card["NAME"] != v.header["NAME"])
    t.confirm("利用者名変更",
        "利用者カードの氏名「" + v.card.text("NAME") + "」を「" + v.header.text("NAME") + "」に変更します。",
        "NAME");
  confirmNumber(t, changed.row(), "KAIGOHOKEN_NO");
  confirmDoubt(t, "保険適用", insuresNothing(v));
  if (v.header.integer("KENMEI_F") == Business::Rental && v.header["SYAINCODE"] == v.card["SYAINCODE"])
    v.header.copy(
        card.row(), {{"SYAINCODE", "SYAINCODE"}, {"SYAIN", "SYAIN"}});  // he may be handed over by now
  for (const char *part : {"YUBIN", "ADDRESS", "TATEMONO"})             // or have moved
    if (changed[part] == v.card[part]) v.header.set(part, card[part]);
  for (const Column &c : *v.card.columns)
    if (changed[c.name] != v.card[c.name]) card.set(c.name, changed[c.name]);
  moveWithUser(v);
  saveCard(t, card, v.header["DEN_NO"]);
  if (card["NAME"] != v.card["NAME"]) {
    takeNewName(t, v.header, "DEN_NO", {"NAME", "SNAME", "HAISOU_NAME"});
    if (v.lines.size()) takeNewName(t, v.lines, "NO_ID", {"H_NAME", "HIKI_NAME"});
  }
  writeTerms(t, v);
}

namespace {
// What an order takes from its line, again whenever that is confirmed
const ColumnMap product{
    {"SYOHIN_CODE", "SYOU_CODE"},
    {"HINMEI", "HINMEI"},
    {"KATASIKI", "KATASIKI"},
    {"TAISU_CODE", "TAISU_CODE"},
    {"M_SURIXYOU", "M_SUURIXYOU"},
    {"M_GENKA", "M_GENKA"},
    {"M_SIIREGAKU", "M_SIIRE"},
    {"SIIRESAKI_NAME", "SIIRESAKI_NAME"},
    {"MEKER", "MEKER"},
    {"MAKERCODE", "MEKER_CODE"},
    {"H_F", "H_F"},
};
// What lines take from their header: all of them; those not ordered before; those that are ordered
const ColumnMap owner{
    {"DEN_NO", "DEN_NO"},
    {"HON_CODE", "HON_CODE"},
    {"KENMEI_F", "KENMEI_F"},
    {"SYAIN", "SYAIN"},
    {"SYAINCODE", "SYAINCODE"},
};
const ColumnMap entry{
    {"HAXTUTYU_SYAIN", "HAXTUTYU_SYAIN"},
    {"HAXTUTYU_SYAINCODE", "HAXTUTYU_SYAINCODE"},
    {"NYURIXYOKU_DAY", "NYURIXYOKU_DAY"},
    {"HAISOUKUBUN_F", "HAISOU_KUBUN_F"},
};
const ColumnMap place{
    // the address comes first: it tells whether a line goes where its voucher goes
    {"HAISOU_ADRESS", "H_ADDRESS"},
    {"HAISOU_NAME", "H_NAME"},
    {"HAISOU_YUBIN", "H_YUBIN"},
    {"HAISOU_TATEMONO", "H_TATEMONO"},
};
const ColumnMap placeOfOrder{
    {"HAISOU_ADRESS", "H_ADRESS"},
    {"HAISOU_NAME", "H_NAME"},
    {"HAISOU_YUBIN", "H_YUBIN"},
    {"HAISOU_TATEMONO", "H_TATEMONO"},
};
const ColumnMap day{{"NOUHIN_DAY", "NOUHIN_DAY"}};  // from the order on it follows the trips
const ColumnMap delivery{
    {"NOHIN_TIME", "NOHIN_TIME"},
    {"HAISOU_TOUSIXAY KUBUN", "HAISOU_TOUSIXAY KUBUN"},
    {"HAISOU_TOUSIXAY KUBUN", "HAISOU_TOUKUBUN"},
};
}  // namespace

static void addOrder(RowSet &orders, const Row &header, const Row &line, const Writing &how) {
  static const ColumnMap fromLine{
      {"NO_ID", "SUB_NO"},
      {"HAISOU_TOUSIXAY KUBUN", "H_TOUSYA_KUBUN"},
      {"MITUMORI_F", "MITUMORI_F"},
  };
  static const ColumnMap fromHeader{
      {"DEN_NO", "DEN_NO"},
      {"HON_CODE", "HON_CODE"},
      {"KENMEI_F", "KENMEI_F"},
      {"HAXTUTYU_SYAINCODE", "SYAIN_CODE"},
      {"HAXTUTYU_SYAIN", "SYAIN"},
      {"HAISOU_F", "HAISOU_F"},
  };
  const int order = orders.add();
  orders.copy(order, line, product + fromLine);
  orders.copy(order, header, fromHeader + placeOfOrder);
  const bool ownDay = how.arrival == "NOUHIN_DAY" && line.has("NOUHIN_DAY");
  orders.set(order, "NYUKA_YO_DAY", ownDay ? line["NOUHIN_DAY"] : header[how.arrival]);
  orders.set(order, "HAXTUTIYU_DAY", Clock::today());
  const qint64 supplier = line.integer("SIIRESAKI_CODE");
  if (supplier < 1) return;
  orders.set(order, "SIIRE_CODE", supplier);
  const Rows found = connection->rows(
      "select SIIRE_TANTOU from SIIRE_T where SIIRESAKICODE = :SUPPLIER", {{"SUPPLIER", supplier}});
  if (!found.isEmpty()) orders.set(order, "HAXTUTISYUSAKI_TANTOU", found[0].text("SIIRE_TANTOU"));
}

void replaceOrders(Transaction &t, const Voucher &v, const Writing &how) {
  t.run("delete from HAXTUTIXYU_T where DEN_NO = :NUMBER", {{"NUMBER", v.header["DEN_NO"]}});
  RowSet orders("HAXTUTIXYU_T");
  orders.clear();
  for (const Row &line : v.lines.all())
    if (line.integer("MITUMORI_F") == how.ordered && !isDiscount(line))
      addOrder(orders, v.header.row(), line, how);
  if (!v.isNew || !how.ordersAsProduct)
    for (int i = 0; i < orders.size(); ++i)
      orders.set(i, "H_F", Ordering::Undecided);  // to be confirmed afresh
  orders.apply(t);
}

static void follow(RowSet &rows, int row, const Record &header, const ColumnMap &columns) {
  const QList<Edited> changed = header.edited();
  const Row now = header.row(), was = changed.isEmpty() ? now : changed[0].was;
  for (const auto &[from, to] : columns) {
    const Row r = rows[row];
    if (r[to] == was[from] || (rows.isNew(row) && !r.has(to))) rows.set(row, to, now[from]);
  }
}

void goWithHeader(Voucher &v, int line, const ColumnMap &columns) {
  const qint64 stage = v.header.integer("MITUMORI_F");
  if (stage == Stage::Ordered || stage == Stage::DemoOrdered)
    follow(v.lines, line, v.header, columns);
  else
    v.lines.copy(line, v.header.row(), columns);
}

// What goes by way of the shop still does.
static void moveWithHeader(RowSet &rows, int row, const Record &header, const ColumnMap &place) {
  const auto &[address, its] = place[0];
  const QList<Edited> changed = header.edited();
  if (!changed.isEmpty() && rows[row][its] == changed[0].was[address]) follow(rows, row, header, place);
}

void amendOrders(Transaction &t, const Voucher &v, const Writing &how) {
  const Parameters number{{"NUMBER", v.header["DEN_NO"]}};
  t.run(
      "delete from HAXTUTIXYU_T O"
      " where DEN_NO = :NUMBER and not exists (select * from DEN_SUB where NO_ID = O.SUB_NO)",
      number);
  RowSet orders("HAXTUTIXYU_T");
  orders.load(t, "select * from HAXTUTIXYU_T where DEN_NO = :NUMBER", number);
  for (int i = 0; i < v.lines.size(); ++i) {
    const Row line = v.lines[i];
    const int order = orders.find("SUB_NO", line["NO_ID"]);
    if (v.lines.isNew(i) && !isDiscount(line)) addOrder(orders, v.header.row(), line, how);
    if (order >= 0) moveWithHeader(orders, order, v.header, placeOfOrder);
    if (order < 0 || line.integer("kakunin") != LineOk::Given) continue;
    orders.copy(order, line, product);
    if (line.integer("SIIRESAKI_CODE")) orders.set(order, "SIIRE_CODE", line["SIIRESAKI_CODE"]);
  }
  orders.apply(t);
}

QDate typedDay(const Record &header, const QString &column) {
  const QList<Edited> changed = header.edited();
  return !changed.isEmpty() && changed[0][column] != changed[0].was[column] ? header.day(column) : QDate();
}

void holdOpen(Transaction &t, Voucher &v, Stage::Code stage, const QString &otherwise) {
  lockForTerms(t, v);
  if (!v.isNew &&
      !t.run("update DEN_MAIN set MITUMORI_F = :STAGE"
             " where DEN_NO = :NUMBER and MITUMORI_F = :STAGE and coalesce(KANRIXYOU_F, :OPEN) = :OPEN",
          {{"NUMBER", v.header["DEN_NO"]}, {"STAGE", stage}, {"OPEN", Progress::Open}}))
    throw Refused(otherwise);
  v.header.lockAsRead(t);
}

void refuseDeletedUser(Transaction &t, const Value &HON_CODE) {
  const Rows card =
      t.rows("select SAKUJIXYO_F from HON_MASTER where HON_CODE = :USER with lock", {{"USER", HON_CODE}});
  if (!card.isEmpty() && card[0].integer("SAKUJIXYO_F") == Card::Deleted)
    throw Refused("この利用者のカードは、削除されています。");
}

void askWhetherHome(Transaction &t, const Record &header, const QString &day) {
  const Rows away = t.rows(
      "select RENTARU_KIYUSI_DAY, KIXYUSI_RIYU from HON_MASTER where HON_CODE = :USER and STOP_F = "
      ":SUSPENDED",
      {{"USER", header["HON_CODE"]}, {"SUSPENDED", Suspension::Suspended}});
  if (!away.isEmpty())
    t.answer({Question::Doubt,
        QString("利用者は、%1から休止中です（%2）。\n%3には、ご自宅に戻られていますか。")
            .arg(display(away[0]["RENTARU_KIYUSI_DAY"]), away[0].text("KIXYUSI_RIYU"), display(header[day])),
        {"戻られている", "日付を変更する"}, {}, day});
}

void writeHeaderAndLines(Transaction &t, Voucher &v) {
  v.totals(v.header, v.lines);
  v.header.apply(t);
  v.lines.apply(t);
}

static void orderLine(Voucher &v, int line, const Writing &how) {
  v.lines.set(line, "MITUMORI_F", how.ordered);
  v.lines.set(line, "NOUHIN_F", DeliveryNote::Due);
  if (isDiscount(v.lines[line]))
    v.lines.set(line, "H_F", Ordering::Undecided);  // no purchase follows from it
}

static void refuseIncomplete(const Voucher &v, Refusals refusals) {
  if (refusals) refuseAny(refusals(v));
}
static void refuseDays(const Voucher &v, const QList<DayWindow> &planned) {
  for (const DayWindow &w : planned) refuseAny(w.refusals(v.header[w.column]));
}

void writeVoucher(Transaction &t, Voucher &v, const Writing &how, Stage::Code stage) {
  refuseIncomplete(v, stage == how.ordered ? how.toOrder : how.toKeep);
  if (how.days && stage == how.ordered) refuseDays(v, how.days());
  holdOpen(t, v, how.made, "該当する伝票は、発注済みか削除済みです。");
  if (stage == how.ordered) refuseDeletedUser(t, v.header["HON_CODE"]);
  if (stage == how.ordered && v.header.integer("KENMEI_F") == Business::Rental) askWhetherHome(t, v.header);
  Record &h = v.header;
  h.set("RENTARU_UKETUKEDANKAI", stage);
  writeCard(t, v);
  h.set("KANRIXYOU_F", Progress::Open);
  const bool orders = stage == how.ordered && !std::ranges::all_of(v.lines.all(), isDiscount);
  h.set("MITUMORI_F", orders ? how.made : stage);  // the order entry makes it an ordered one
  if (stage == how.ordered) h.set("NOUHIN_F", DeliveryNote::Due);
  for (int i = 0; i < v.lines.size(); ++i) {
    v.lines.copy(i, h.row(), owner + entry + place);
    if (stage != how.ordered) {
      v.lines.set(i, "MITUMORI_F", how.made);
      continue;
    }
    v.lines.copy(i, h.row(), delivery + day);
    orderLine(v, i, how);
  }
  if (how.stamp) how.stamp(v, stage);
  writeHeaderAndLines(t, v);
  replaceOrders(t, v, how);
}

// A line whose quantity or price changes is taken off and added anew. Where its goods come later than the
// first, they still do.
static QHash<int, QDate> ownDays(Transaction &t, const Voucher &v, QDate first) {
  Rows gone = t.rows(R"(
      select L.NO_ID, L.SYOHIN_CODE, Y.YOTEI_DAY
      from DEN_SUB L join HAISOU_YOTEI Y on Y.SUB_NO = L.NO_ID and Y.DEN_NO = L.DEN_NO and Y.C_F = :DELIVERY
      where L.DEN_NO = :NO order by L.NO_ID)",
      {{"NO", v.header["DEN_NO"]}, {"DELIVERY", Trip::Delivery}});
  gone.removeIf([&](const Row &line) { return v.lines.find("NO_ID", line["NO_ID"]) >= 0; });
  QHash<int, QDate> days;
  for (int i = 0; i < v.lines.size(); ++i) {
    const auto same = std::ranges::find_if(
        gone, [&](const Row &line) { return line["SYOHIN_CODE"] == v.lines[i]["SYOHIN_CODE"]; });
    if (!v.lines.isNew(i) || same == gone.end()) continue;
    if (same->day("YOTEI_DAY") > first) days[i] = same->day("YOTEI_DAY");
    gone.erase(same);
  }
  return days;
}

void writeAfterOrder(Transaction &t, Voucher &v, const Writing &how) {
  refuseIncomplete(v, how.toOrder);
  holdOpen(t, v, how.ordered, "該当する伝票は、納品完了済みです。");
  const QDate typed = typedDay(v.header, how.arrival);
  const QList<Edited> changed = v.header.edited();
  const QHash<int, QDate> later = ownDays(
      t, v, qMax(v.header.day(how.arrival), changed.isEmpty() ? QDate() : changed[0].was.day(how.arrival)));
  writeCard(t, v);
  for (int i = 0; i < v.lines.size(); ++i) {
    v.lines.copy(i, v.header.row(), owner);
    goWithHeader(v, i, v.came.contains(v.lines[i].integer("NO_ID")) ? delivery : delivery + day);
    moveWithHeader(v.lines, i, v.header, place);
    orderLine(v, i, how);
    if (!v.lines.isNew(i)) continue;
    v.lines.copy(i, v.header.row(), entry + place);
    v.lines.set(i, "H_F", Ordering::Undecided);
  }
  if (how.stamp) how.stamp(v, how.ordered);
  writeHeaderAndLines(t, v);
  amendOrders(t, v, how);
  planTrips(t, v.header["DEN_NO"], typed, v.came);
  for (const auto &[line, day] : later.asKeyValueRange())
    moveTrips(t, v.header["DEN_NO"], {v.lines[line].integer("NO_ID")}, day);
}
