#include "voucher.h"

#include "app/dm_data.h"
#include "app/numbers.h"
#include "app/prices.h"
#include "customers/user.h"
#include "header_rules.h"
#include "line.h"
#include "line_rules.h"

static void run(const auto &rules, const auto &...given) {
  for (const auto &rule : rules) rule(given...);
}

Decimal profitRate(const RowSet &lines, const QString &prefix) {
  const Decimal sales = lines.total(prefix + "M_KINGAKU");
  return sales == 0 ? Decimal() : lines.total(prefix + "M_RIEKI") * 100 / sales;
}

void writeTotals(Record &header, const RowSet &lines) {
  static const ColumnMap totals{
      {"TANI2", "TANI_GOUKEI"},
      {"M_KINGAKU", "GM_URIAGEGOUKEI"},
      {"M_ZEIGAKU", "GM_SYOHIZEI"},
      {"M_SEIKYU", "GM_SEIKYUGAKU"},
      {"M_SIIREGAKU", "GM_SOUSIIREGAKU"},
      {"M_RIEKI", "GM_SOURIEKIGAKU"},
      {"KOKUHO_SEIKYU", "KOKUHO_GOUKEI"},
      {"KOUHI_SEIKYU", "KOUHI_GOUKEI"},
      {"RIYOUSA_SEIKYU", "RIYOU_GOUKEI"},
  };
  for (const auto &[column, total] : totals) header.set(total, lines.total(column).rounded());
  header.set("GM_RIEKIRITU", profitRate(lines));
}

Row voucherHeader(qint64 DEN_NO) {
  const Rows found = connection->rows("select * from DEN_MAIN where DEN_NO = :NUMBER", {{"NUMBER", DEN_NO}});
  if (found.isEmpty()) throw Refused("該当する伝票が、ありません。");
  return found[0];
}

bool isDemo(const Row &voucher) {
  return voucher.integer("KENMEI_F") == Business::Rental &&
         voucher.integer("MITUMORI_F") <= Stage::DemoOrdered;
}

bool isOrdered(const Row &voucher) {
  const qint64 stage = voucher.integer("MITUMORI_F");
  return stage != Stage::DemoMade && stage != Stage::Made;
}

QString howToOrder(const Row &voucher) {
  return isDemo(voucher)
             ? "発注する時は、「変更・レンタル切替」の「デモ内容変更」で、「デモ発注」を押してください。"
             : "発注する時は、「伝票変更」で、「発注・印刷」を押してください。";
}

Voucher::Voucher() {
  lines.keep("kakunin", Kind::Integer);
  limitNumbers(header);
  limitTaxRate(lines);
  limitPrices(lines);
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
  header.set("DENDANF", Booking::Entered);
  header.set("DEN_DANKAI", "作成");
  for (const QString staff : {"SYAIN", "HAXTUTYU_SYAIN"}) {
    header.set(staff, dmdata.dmKAKU_SYAIN);
    header.set(staff + "CODE", dmdata.dmKAKU_SYAIN_CODE);
  }
}

void Voucher::open(qint64 DEN_NO) {
  const Row found = voucherHeader(DEN_NO);
  header.take({{found}, found.columns});
  terms = termsOf(found);
  lines.load("select * from DEN_SUB where DEN_NO = :NUMBER order by " + lineOrder, {{"NUMBER", DEN_NO}});
}

void Voucher::refreshUser() {
  card = userCard(header.integer("HON_CODE"));
  copyCard(::refreshUser);
}

void Voucher::followCard() {
  if (!hasCard()) return followOffice(header);
  const Row before = std::exchange(card, userCard(header.integer("HON_CODE"))), charged = header.row();
  if (card.values == before.values) return;
  copyCard([&](Record &h, const Row &now) { return followUser(h, before, now); });
  if (!sameTerms(charged, header.row())) run(afterTerms, charged);
}

void Voucher::takeUser(qint64 HON_CODE) {
  const Row chosen = userCard(HON_CODE);
  if (hasCard()) {
    if (!ownOffice) header.set("SYSETU_CODE", {});
    if (!ownCareManager)
      for (const char *column : {"KEAMANECODE", "KEAMANENAME"}) header.set(column, {});
    if (header["RENTARU_KAISIDAY"] == card["RENTARU_KAISI_DAY"])
      header.set("RENTARU_KAISIDAY", {});  // else typed
    for (const char *column : {"TEIKI_TENKENBI", "HAISOU_RENRAKU"}) header.set(column, {});
  } else {
    ownOffice = header.integer("SYSETU_CODE");
    ownCareManager = header.integer("KEAMANECODE");
  }
  const Row former = header.row();
  card = chosen;
  copyCard(::takeUser);
  paymentLeftOut = header.integer("SEIKATUHOGO_F") > Assistance::None;
  try {
    header.set("HAISOU_F", Shipping::ToUser);
  } catch (const Refused &e) { tell(e.what()); }
  run(afterUser);
  moveHome(*this, former);
}

void Voucher::resumePayment() {
  if (std::exchange(paymentLeftOut, false)) takePayment(header, card);
}

void Voucher::copyCard(const std::function<QStringList(Record &, const Row &)> &copy) {
  const Row before = header.row();
  copying = true;
  const QStringList refused = copy(header, card);
  if (!staffGoesWithUser) header.copy(before, {{"SYAINCODE", "SYAINCODE"}, {"SYAIN", "SYAIN"}});
  header.set("HOKEN_RITU", termsOf(header.row()).HOKEN_RITU);
  copying = false;
  run(afterCard);
  for (const QString &why : refused) tell(why);
}

int Voucher::takeNewLine() {
  run(beforeLine, -1);
  const int line = lines.add();
  takeLine(lines, line);
  lines.set(line, "SUBINDEX", lines.size());
  run(afterNewLine, line);
  run(afterLines);
  return line;
}

void Voucher::takeChangedLine(int line) {
  run(beforeLine, line);
  takeLine(lines, line);
  lines.set(line, "kakunin", LineOk::Given);
  run(afterLines);
}

void Voucher::askForOk(const QString &why) {
  if (copying || !lines.size()) return;
  for (int i = 0; i < lines.size(); ++i) lines.set(i, "kakunin", LineOk::Awaited);
  tell(why + howToConfirm);
}

bool Voucher::awaitsOk() const {
  return std::ranges::any_of(
      lines.all(), [](const Row &l) { return l.has("kakunin") && l.integer("kakunin") != LineOk::Given; });
}

void Voucher::remove(int line) {
  const qint64 place = lines[line].integer("SUBINDEX");
  lines.remove(line);
  for (int i = 0; i < lines.size(); ++i)
    if (const qint64 now = lines[i].integer("SUBINDEX"); now > place) lines.set(i, "SUBINDEX", now - 1);
  run(afterLines);
}
