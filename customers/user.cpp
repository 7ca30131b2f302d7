#include "user.h"

#include "app/carried.h"
#include "app/working_dates.h"
#include "codes.h"
#include "vouchers/codes.h"

bool isFunded(const Row &r) { return r.integer("SEIKATUHOGO_F") > Assistance::None; }

Row userCard(qint64 code) {
  return connection->row("select * from HON_MASTER where HON_CODE = :CODE", {{"CODE", code}});
}

void handUser(const Row &card) {
  hand(card,
      {{"HON_CODE", &dmdata.dmHON_CODE}, {"NAME", &dmdata.dmHON_NAME}, {"FURIGANA", &dmdata.dmFURIGANA},
          {"HIHOKENNNO", &dmdata.dmHIHOKENNNO}, {"YUBIN", &dmdata.dmYUBIN}, {"ADDRESS", &dmdata.dmADDRESS},
          {"TATEMONO", &dmdata.dmTATEMONO}, {"STOP_F", &dmdata.dmSTOP_F}});
}

namespace {
// The card's column first, the voucher's second. In this order: the header's rules run at every copy, and
// what the card holds has to stand at the end.
const ColumnMap person{
    {"HON_CODE", "HON_CODE"},
    {"NAME", "NAME"},
    {"FURIGANA", "FURIGANA"},
    {"RANKU", "RANKU"},
    {"SEIBETU_F", "SEIBETU_F"},
    {"BIRTHDAY", "BIRTHDAY"},
    {"TEL", "TEL"},
    {"KEITAITEL", "KEITAITEL"},
    {"YUBIN", "YUBIN"},
    {"ADDRESS", "ADDRESS"},
    {"TATEMONO", "TATEMONO"},
    {"TATE", "TATE"},
    {"TYUSIXYAJIXYOU", "TYUSIXYAJIXYOU"},
    {"EREBETER", "EREBETER"},
    {"KANSEN_F", "KANSEN_F"},
    {"BI_CODE1", "BI_CODE"},
    {"BI_CODE2", "BI_CODE2"},
    {"SHON_CODE", "SHON_CODE"},
    {"SNAME", "SNAME"},
    {"SYUBIN", "SYUBIN"},
    {"SADDRESS", "SADDRESS"},
    {"STATEMONO", "STATEMONO"},
    {"STEL", "STEL"},
    {"S_KEITI", "S_KEITAI"},
};
const ColumnMap office{
    {"SYISETU_CODE", "SYSETU_CODE"}, {"SISETU_NAME", "SYSSETU_NME"}, {"JIGYOSHANO", "JIGYOSHANO"}};
const ColumnMap careManager{{"KEA_KODE", "KEAMANECODE"}, {"KEA_NAME", "KEAMANENAME"}};
const ColumnMap insurance{
    {"HOKENNO", "HOKENNO"},
    {"HIHOKENNNO", "KAIGOHOKEN_NO"},
    {"NIN_SINSEI_F", "NIN_SINSEI_F"},
    {"NINTEI_NEN", "NINTEI_NEN"},
    {"NINTEI_TUKI", "NINTEI_TUKI"},
    {"KEAPLAN_SAKUSEI_F", "KEAPLAN_F"},
    {"YOBOU_F", "YOBOU_F"},
    {"YOBOU", "YOBOU"},
    {"SEIKATUHOGO_F", "SEIKATUHOGO_F"},
    {"JIXYUKIXYUUSYA_NO", "JIXYUKIXYUUSIA_NO"},
    {"FUTANSYA_NO", "FUTANSA_NO"},
    {"HOKEN_RITU", "HOKEN_RITU"},
    {"KOUHI_RITU1", "KOUHI_RITU"},
    {"KOUHI_RITU2", "KOUHI_RITU2"},
    {"NINTEI_F", "NINTEI_F"},
    {"GENDO_TANI", "GENDO_TANI"},
    {"HIYOU_F", "HIYOU_F"},
};
const ColumnMap payment{
    {"SIHARA_F", "SIHARAI_F"},
    {"SYUKIN", "SYUKIN"},
    {"SYUKIN_DAY_F", "SYUKIN_DAY_F"},
    {"BANK_CODE", "BANK_CODE"},
    {"GINKOU_MEI", "GINKOU_NAME"},
    {"BANK_SITENCODE", "BANK_SITEN_CODE"},
    {"GINKOU_SYUTENMEI", "GINKOU_SYITEN"},
    {"GINKOU_YOKINSYURUI", "GINKOUI_KOUZASYURUI"},
    {"GINKOU_KOUZANO", "GINKOU_KOUZANO"},
    {"KOZA_NAME", "KOUZA_NAME"},
};
const ColumnMap certification{
    {"KAIGONINTEI_DAY1", "KAIGONINTEI_DAY1"}, {"KAIGONINTEI_DAY2", "KAIGONINTEI_DAY2"}};
const ColumnMap firstRental{{"RENTARU_KAISI_DAY", "RENTARU_KAISIDAY"}};
const ColumnMap staff{{"SYAINCODE", "SYAINCODE"}, {"SYAIN", "SYAIN"}};
const ColumnMap inspection{{"TENKEN_YOTEIDAY", "TEIKI_TENKENBI"}};
const ColumnMap onlyTaken{
    // never written back
    {"HOKENSYA", "HOKENSYA"},
    {"HOKENSYAKUBUN", "HOKENSYAKUBUN"},
    {"KAIGONINTEI", "KAIGONINTEI"},
    {"KEIKAKU_TANI", "KEIKAKU_TANI"},
    {"TUDO_TEKI", "TUDO_TEIKI"},
    {"TUDOTEIKI_F", "TUDOTEIKI_F"},
    {"SIME_DAY", "SIME_DAY"},
    {"KAISYU_DAY", "KAISYU_DAY"},
    {"SYHARAIHOUHOU", "SYHARAIHOUHOU"},
};

ColumnMap whatIsSet(const Row &from, ColumnMap map) {
  map.removeIf([&](const auto &column) { return !from.has(column.first); });
  return map;
}

// What a rule of the header refuses stays out, and the rest comes in.
QStringList copyAllowed(Record &header, const Row &card, const ColumnMap &map) {
  QStringList refused;
  for (const auto &column : map) try {
      header.copy(card, {column});
    } catch (const Refused &e) { refused << e.what(); }
  return refused;
}

// The voucher's own first rental day and inspection stand where the card has none: they are planned with it.
ColumnMap refreshed(const Row &card) {
  return office + careManager + person + insurance + payment + certification +
         whatIsSet(card, firstRental + inspection);
}

const QStringList terms{"HIYOU_F", "SEIKATUHOGO_F", "HOKEN_RITU", "YOBOU_F"};

// The card says who pays for all that the user rents: the month's record copies it, and lines are charged
// again by it. So it stays insured while insured lines are still to be confirmed, and a self-pay voucher
// beside them stays as it is. The lines count that have run since the last confirmed month, or since this day
// if it is earlier.
bool isBesideInsurance(const Row &header, const Row &card, QDate since = {}) {
  if (header.integer("KENMEI_F") != Business::Rental || header.integer("HIYOU_F") != CostClass::SelfPay)
    return false;
  if (!card.integer("HON_CODE") || card.integer("HIYOU_F") == CostClass::SelfPay) return false;
  const QDate unconfirmed = (Cycle::read().lastConfirmed() + 1).first();
  return connection->integer(
      "select count(*) from RENTARU_TYU where HON_CODE = :USER and HIYOU_F < :SELF_PAY and OWARI >= :SINCE",
      {{"USER", card["HON_CODE"]}, {"SELF_PAY", CostClass::SelfPay},
          {"SINCE", since.isValid() ? qMin(since, unconfirmed) : unconfirmed}});
}

ColumnMap withoutCost(ColumnMap map) {
  map.removeIf([](const auto &column) { return column.first == "HIYOU_F" || column.first == "HOKEN_RITU"; });
  return map;
}
}  // namespace

QStringList takeUser(Record &header, const Row &card) {
  ColumnMap map = person + staff + onlyTaken;
  if (!header.integer("KEAMANECODE")) map += careManager;
  if (!header.integer("SYSETU_CODE")) map += office;
  map += insurance + certification + whatIsSet(card, firstRental);
  if (card.day("TENKEN_YOTEIDAY") > Clock::today()) map += inspection;
  const QStringList refused = copyAllowed(header, card, map);
  const bool funded =
      header.integer("SEIKATUHOGO_F") > Assistance::None;  // public funds pay: the voucher gets no account
  for (const auto &[mine, its] : payment) header.set(its, funded ? Value() : card[mine]);
  return refused;
}

void takePayment(Record &header, const Row &card) {
  ColumnMap missing = payment;
  missing.removeIf([&](const auto &column) { return header.has(column.second); });
  header.copy(card, missing);
}

// A voucher that left the card insured when it was last
// written doesn't become insured once those lines are over.
QStringList refreshUser(Record &header, const Row &card) {
  const QDate written = header.day("NYURIXYOKU_DAY");
  const bool ownCost =
      !isFunded(card) && isBesideInsurance(header.row(), card, written.addDays(1 - written.day()));
  return copyAllowed(header, card, ownCost ? withoutCost(refreshed(card)) : refreshed(card));
}

QStringList followUser(Record &header, const Row &before, const Row &card) {
  ColumnMap changed = refreshed(card) + staff;
  changed.removeIf([&](const auto &column) {
    const auto &[mine, its] = column;
    const bool typedHere = header[its] != before[mine];
    return card[mine] == before[mine] || (typedHere && !terms.contains(mine));
  });
  return copyAllowed(header, card, changed);
}

bool sameTerms(const Row &a, const Row &b) {
  return std::all_of(
      terms.begin(), terms.end(), [&](const QString &column) { return a[column] == b[column]; });
}

void returnUser(const Row &header, Record &card, bool emptyDatesToo) {
  const bool ownCost = isBesideInsurance(header, card.row());
  // Public funds pay for every line of a user, or for none.
  if (ownCost && isFunded(card.row())) throw Refused("生活保護の場合は、一般を選択してください。", "HIYOU_F");
  card.copy(header, reversed(office + careManager + person + (ownCost ? withoutCost(insurance) : insurance)));
  const bool paysHimself =
      header.integer("SEIKATUHOGO_F") <= Assistance::None;  // else the header was given no account
  card.copy(header, paysHimself ? reversed(payment) : whatIsSet(header, reversed(payment)));
  const ColumnMap dates = reversed(certification + firstRental);
  card.copy(header, emptyDatesToo ? dates : whatIsSet(header, dates));
  card.copy(header, whatIsSet(header, reversed(inspection)));
}

int age(QDate birthday, QDate today) {
  const bool stillToCome = std::pair(today.month(), today.day()) <
                           std::pair(birthday.month(), birthday.day());  // 29 February: 1 March
  return today.year() - birthday.year() - stillToCome;
}

QString insuredNumber(const QString &typed) {
  const QString n = typed.trimmed();
  return n.size() < 3 || n.size() > 9 ? typed : n.rightJustified(10, '0');
}

Choices paydays() {
  QStringList days;
  for (int day = 1; day < 29; ++day) days << QString::number(day);
  return texts(days << "月末");
}

std::optional<RentalKind> rentalKind(const QString &NINTEI_F) {
  const int level = NINTEI_F.trimmed().toInt();
  if (level > CareLevel::Care1) return RentalKind{ServiceKind::Care, "福祉用具貸与"};
  if (level >= CareLevel::Support) return RentalKind{ServiceKind::Prevention, "介護予防福祉用具貸与"};
  if (level == CareLevel::None) return RentalKind{ServiceKind::SelfPay, "自己負担貸与"};
  return {};
}

qint64 unitLimit(const QString &NINTEI_F) {
  return connection->integer(
      "select KEIKAKU_TANI from NINTEI_T where NINTEI_F = :LEVEL", {{"LEVEL", NINTEI_F.trimmed()}});
}

void addShareRules(Record &card) {
  card.rule("HIYOU_F", [&card] {
    const bool selfPay = card.integer("HIYOU_F") == CostClass::SelfPay;
    if (selfPay) card.set("SEIKATUHOGO_F", Assistance::None);
    if (selfPay || !card.integer("HOKEN_RITU")) card.set("HOKEN_RITU", selfPay ? 0 : 90);  // 80 and 70 stay
  });
  card.rule("SEIKATUHOGO_F", [&card] {
    const bool funded = card.integer("SEIKATUHOGO_F") != Assistance::None;
    card.set("KOUHI_RITU1", funded ? 100 : 0);
    if (funded) card.set("HIYOU_F", CostClass::Insured);
  });
}

void limitLength(Record &record, const QString &column, int characters) {
  record.check(column, [=](const Row &, const Value &v) {
    if (display(v).size() > characters)
      throw Unfit(QString("%1文字以内で入力してください").arg(characters), column);
  });
}

void limitShares(Record &record) {
  for (const QString share : {"HOKEN_RITU", "KOUHI_RITU", "KOUHI_RITU1", "KOUHI_RITU2"})
    record.check(share, [share](const Row &, const Value &v) {
      const qint64 *percent = std::get_if<qint64>(&v);
      if (percent && (*percent < 0 || *percent > 100))
        throw Refused("負担率は、0から100の間で入力してください", share);
    });

  // 9 for 90 would change every bill. Whoever means it goes on: the second time it is taken.
  record.check("HOKEN_RITU", [asked = std::make_shared<Value>()](const Row &r, const Value &v) {
    static const QList<Value> usual{{}, 100, 90, 80, 70, 0};
    if (usual.contains(v) || r["HOKEN_RITU"] == v || std::exchange(*asked, v) == v) return;
    throw Refused("保険負担率が、" + display(v) + "%になっています。正しい場合は、このまま進んでください。",
        "HOKEN_RITU");
  });
}

void settleShare(Record &record) {
  if (!record.integer("HIYOU_F")) return;  // who pays is still open
  const bool selfPay = record.integer("HIYOU_F") == CostClass::SelfPay,
             given = record.integer("HOKEN_RITU") != 0;
  if (selfPay && given) record.set("HOKEN_RITU", 0);
  if (!selfPay && !given) record.set("HOKEN_RITU", 90);
}
