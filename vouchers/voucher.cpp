#include "voucher.h"

#include <QScopedValueRollback>

#include "app/dm_data.h"
#include "app/numbers.h"
#include "charge.h"
#include "codes.h"
#include "customers/user.h"

Decimal profitRate(const RowSet &lines) {
  const Decimal sales = lines.total("M_KINGAKU");
  return sales == 0 ? Decimal() : lines.total("M_RIEKI") * 100 / sales;
}

Row voucherHeader(qint64 DEN_NO) {
  const Rows found = connection->rows("select * from DEN_MAIN where DEN_NO = :NUMBER", {{"NUMBER", DEN_NO}});
  if (found.isEmpty()) throw Refused("該当する伝票が、ありません。");
  return found[0];
}

Voucher::Voucher() {
  lines.keep("kakunin", Kind::Text);
  limitShares(header);
}

void Voucher::start(qint64 KENMEI_F, const QString &KENMEI) {
  const qint64 number = drawn(newNumber);
  isNew = true;
  header.start();
  lines.clear();
  header.set("DEN_NO", number);
  header.set("NYURIXYOKU_DAY", Clock::today());
  header.set("KENMEI_F", KENMEI_F);
  header.set("KENMEI", KENMEI);
  header.set("DENDANF", 1);
  header.set("DEN_DANKAI", "作成");
  for (const QString staff : {"SYAIN", "HAXTUTYU_SYAIN"}) {
    header.set(staff, dmdata.dmKAKU_SYAIN);
    header.set(staff + "CODE", dmdata.dmKAKU_SYAIN_CODE);
  }
}

void Voucher::open(qint64 DEN_NO) {
  const Row found = voucherHeader(DEN_NO);
  header.take({{found}, found.columns});
  lines.load("select * from DEN_SUB where DEN_NO = :NUMBER order by SUBINDEX", {{"NUMBER", DEN_NO}});
}

void Voucher::refreshUser() {
  card = userCard(header.integer("HON_CODE"));
  copyCard(::refreshUser);
}

void Voucher::followCard() {
  if (!hasCard()) return;
  const Row before = std::exchange(card, userCard(header.integer("HON_CODE"))), charged = header.row();
  if (card.values == before.values) return;
  copyCard([&](Record &h, const Row &now) { return followUser(h, before, now); });
  if (sameTerms(charged, header.row())) return;
  for (int i = 0; i < lines.size(); ++i)
    if (lines[i]["HIYOU_F"] == charged["HIYOU_F"]) lines.set(i, "HIYOU_F", header["HIYOU_F"]);  // else it has its own
  askForOk(costsChanged);
}

void Voucher::takeUser(qint64 HON_CODE) {
  const Row chosen = userCard(HON_CODE);
  refuseAny({
      {chosen.integer("STOP_F") == 1, userSuspended},
      {chosen.integer("SYAINCODE") != header.integer("SYAINCODE"),
          "選択した利用者は、担当者が、違います。利用者カードの担当名を確認してください。担当名が違う場合は、利用者カー"
          "ドで担当を変更してください"},
  });
  if (hasCard()) {
    if (!ownOffice) header.set("SYSETU_CODE", {});
    if (!ownCareManager) header.set("KEAMANECODE", {});
    if (header["RENTARU_KAISIDAY"] == card["RENTARU_KAISI_DAY"]) header.set("RENTARU_KAISIDAY", {});  // else typed
    for (const char *column : {"TEIKI_TENKENBI", "HAISOU_RENRAKU"}) header.set(column, {});
  } else {
    ownOffice = header.integer("SYSETU_CODE");
    ownCareManager = header.integer("KEAMANECODE");
  }
  card = chosen;
  copyCard(::takeUser);
  paymentLeftOut = header.integer("SEIKATUHOGO_F") > Assistance::None;
  header.set("NOUHIN_DAY", header["NOUHIN_DAY"]);  // plans the inspections that the card doesn't
  try {
    header.set("HAISOU_F", 1);
  } catch (const Refused &e) { tell(e.what()); }
  askForOk(costsChanged, "HIYOU_F");
  watchPlan();
}

void Voucher::resumePayment() {
  if (std::exchange(paymentLeftOut, false)) takePayment(header, card);
}

void Voucher::settleShare() {
  const qint64 before = header.integer("HOKEN_RITU");
  const QScopedValueRollback quiet(copying, true);
  ::settleShare(header);
  if (const qint64 share = header.integer("HOKEN_RITU"); share != before)
    for (int i = 0; i < lines.size(); ++i) MEISAI_KEISAN(lines, i, share);
}

void Voucher::copyCard(const std::function<QStringList(Record &, const Row &)> &copy) {
  copying = true;
  const QStringList refused = copy(header, card);
  ::settleShare(header);
  copying = false;
  readUnits();
  for (const QString &why : refused) tell(why);
}

void Voucher::readUnits() {
  const Month now = Month::current();
  const Row inUse = connection->row(R"(
      select sum(TANI2) as GENTAN, sum(M_KINGAKU) as KINGAKU
      from RENTARU_TYU where HON_CODE = :USER and HAJIME <= :LAST and OWARI >= :FIRST)",
      {{"FIRST", now.first()}, {"LAST", now.last()}, {"USER", header["HON_CODE"]}});
  units.copy(inUse, {{"GENTAN", "GENTAN"}, {"KINGAKU", "KINGAKU"}});
  countUnits();
}

void Voucher::countUnits() { units.set("RIYOU_KANOUTANI", header.integer("GENDO_TANI") - units.integer("GENTAN")); }

bool Voucher::exceedsPlan() const {
  return lines.size() && header.integer("HIYOU_F") < 3 && lines.total("TANI2") > units.integer("RIYOU_KANOUTANI");
}

void Voucher::watchPlan() {
  if (!copying && exceedsPlan())
    tell("計画単位で利用可能な単位を超過しています。単位の調整を行なうか、ケアマネに単位を確認してください");
}

void Voucher::askForOk(const QString &why, const QString &column) {
  if (copying || !lines.size()) return;
  for (int i = 0; i < lines.size(); ++i) {
    lines.set(i, "kakunin", "確認");
    if (!column.isEmpty()) lines.set(i, column, header[column]);
  }
  tell(why);
}

bool Voucher::awaitsOk() const {
  for (int i = 0; i < lines.size(); ++i)
    if (const QString mark = lines[i].text("kakunin"); !mark.isEmpty() && mark != "OK") return true;
  return false;
}

void Voucher::remove(int line) {
  const qint64 place = lines[line].integer("SUBINDEX");
  lines.remove(line);
  for (int i = 0; i < lines.size(); ++i)
    if (const qint64 now = lines[i].integer("SUBINDEX"); now > place) lines.set(i, "SUBINDEX", now - 1);
}
