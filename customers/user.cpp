#include "user.h"

#include "app/carried.h"
#include "app/codes.h"
#include "certificate.h"
#include "codes.h"
#include "handover.h"
#include "vouchers/codes.h"

bool isFunded(const Row &r) { return r.integer("SEIKATUHOGO_F") > Assistance::None; }

void refuseSelfPayWithFunds(const Row &r, const Value &HIYOU_F) {
  if (isFunded(r) && HIYOU_F == Value(CostClass::SelfPay))
    throw Refused("生活保護の場合は、介護保険を選択してください。");
}

Row userCard(qint64 code) {
  return connection->row("select * from HON_MASTER where HON_CODE = :CODE", {{"CODE", code}});
}

void handUser(const Row &card) {
  hand(card,
      {{"HON_CODE", &dmdata.dmHON_CODE}, {"NAME", &dmdata.dmHON_NAME}, {"FURIGANA", &dmdata.dmFURIGANA},
          {"HIHOKENNNO", &dmdata.dmHIHOKENNNO}, {"YUBIN", &dmdata.dmYUBIN}, {"ADDRESS", &dmdata.dmADDRESS},
          {"TATEMONO", &dmdata.dmTATEMONO}, {"STOP_F", &dmdata.dmSTOP_F}});
}

const ColumnMap payersColumns{
    {"SHON_CODE", "SHON_CODE"},
    {"SNAME", "SNAME"},
    {"SYUBIN", "SYUBIN"},
    {"SADDRESS", "SADDRESS"},
    {"STATEMONO", "STATEMONO"},
    {"STEL", "STEL"},
    {"S_KEITI", "S_KEITAI"},
};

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
    {"NINTEI_F", "NINTEI_F"},
    {"GENDO_TANI", "GENDO_TANI"},
};
const ColumnMap payers{
    {"SEIKATUHOGO_F", "SEIKATUHOGO_F"},
    {"JIXYUKIXYUUSYA_NO", "JIXYUKIXYUUSIA_NO"},
    {"FUTANSYA_NO", "FUTANSA_NO"},
    {"HOKEN_RITU", "HOKEN_RITU"},
    {"KOUHI_RITU1", "KOUHI_RITU"},
    {"KOUHI_RITU2", "KOUHI_RITU2"},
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

// What a rule of the header refuses stays out, and the rest comes in. Who pays
// is the card's to say: a share that is asked about when it is typed stands there.
QStringList copyAllowed(Record &header, const Row &card, const ColumnMap &map) {
  QStringList refused;
  for (const auto &column : map) try {
      const auto copy = [&] { header.copy(card, {column}); };
      if (payers.contains(column))
        header.unchecked(copy);
      else
        copy();
    } catch (const Refused &e) { refused << e.what(); }
  return refused;
}

bool hasUsualLimit(const Row &card) {  // none, or that of his care level
  const qint64 limit = card.integer("GENDO_TANI");
  return !limit || limit == unitLimit(card.text("NINTEI_F"));
}

// Beside a card that names another payer, a self-pay rental or demo speaks for itself alone, and so does what
// was sold: the insurance bears the share of then.
bool standsApart(const Row &header, const Row &card) {
  if (header.integer("KENMEI_F") != Business::Rental)
    return header.integer("KANRIXYOU_F") == Progress::Completed;
  return termsOf(header).isSelfPay() && !termsOf(card).isSelfPay();
}

// What is lent is billed to the card's payer. What is sold is billed to whom its own voucher names: a card
// and such a voucher take a payer from each other only where they have none.
ColumnMap payerFor(const Row &taker, const Row &header) {
  const bool lent = header.integer("KENMEI_F") == Business::Rental;
  return lent || !taker.has("SNAME") ? payersColumns : ColumnMap();
}

// Whoever is billed himself is so under his present name.
ColumnMap payerOf(const Row &header) {
  const ColumnMap cards = payerFor(header, header);
  return cards.isEmpty() && header["SNAME"] == header["NAME"] ? ColumnMap{{"NAME", "SNAME"}} : cards;
}

// A neighbour may have asked for an estimate.
bool isMereEstimate(const Row &header) {
  return header.integer("KENMEI_F") != Business::Rental &&
         header.integer("RENTARU_UKETUKEDANKAI") == Stage::Made;
}

// The voucher's own first rental day and inspection stand where the card has none: they are planned with it.
ColumnMap refreshed(const Row &card, bool apart) {
  return office + careManager + person + insurance + (apart ? ColumnMap() : payers) + payment +
         certification + whatIsSet(card, firstRental + inspection);
}
}  // namespace

QStringList takeUser(Record &header, const Row &card) {
  ColumnMap map = person + payersColumns + staff + onlyTaken;
  const bool sameOffice = !header.integer("SYSETU_CODE") || header["SYSETU_CODE"] == card["SYISETU_CODE"];
  if (!header.integer("SYSETU_CODE")) map += office;
  if (!header.integer("KEAMANECODE") && sameOffice) map += careManager;
  map += insurance + payers + certification + whatIsSet(card, firstRental);
  if (card.day("TENKEN_YOTEIDAY") > Clock::today()) map += inspection;
  const QStringList refused = copyAllowed(header, card, map);
  const bool funded =
      header.integer("SEIKATUHOGO_F") > Assistance::None;  // public funds pay: the voucher gets no account
  for (const auto &[mine, its] : payment) header.set(its, funded ? Value() : card[mine]);
  return refused;
}

void takePayer(Record &header, const Row &card) { header.copy(card, payersColumns); }
void givePayer(const Row &header, Record &card) { card.copy(header, reversed(payersColumns)); }

void takePayment(Record &header, const Row &card) {
  ColumnMap missing = payment;
  missing.removeIf([&](const auto &column) { return header.has(column.second); });
  header.copy(card, missing);
}

QStringList refreshUser(Record &header, const Row &card) {
  const Row h = header.row();
  return copyAllowed(header, card, payerOf(h) + refreshed(card, standsApart(h, card)));
}

QStringList followUser(Record &header, const Row &before, const Row &card) {
  const Row h = header.row();
  ColumnMap changed =
      (header.isNew(0) ? payersColumns : payerOf(h)) + refreshed(card, standsApart(h, before)) + staff;
  const bool toOtherOffice =
      card["SYISETU_CODE"] != before["SYISETU_CODE"] && header["SYSETU_CODE"] == before["SYISETU_CODE"];
  changed.removeIf([&](const auto &column) {
    const auto &[mine, its] = column;
    if (toOtherOffice && careManager.contains(column)) return false;  // who may have moved there with him
    const bool typedHere = header[its] != before[mine];
    return card[mine] == before[mine] || (typedHere && !payers.contains(column) && mine != "YOBOU_F");
  });
  return copyAllowed(header, card, changed);
}

void followOffice(Record &r) {
  ColumnMap its = office + careManager;  // a header's
  if (r.row().columns->byName.contains("KEA_KODE"))
    for (auto &[card, column] : its) column = card;
  const Rows now = connection->rows(R"(
      select O.SYSETU_CODE SYISETU_CODE, O.SYSSETU_NME SISETU_NAME, O.JIGYOSHANO, K.KEAMANECODE KEA_KODE,
        K.KEAMANENAME KEA_NAME
      from SISETU_T O left join KEAMANETABLE K on K.KEAMANECODE = :HER and K.TAISYA_F = :EMPLOYED
      where O.SYSETU_CODE = coalesce(K.SYSETU_CODE, :OFFICE))",
      {{"OFFICE", r[its.first().second]}, {"HER", r[its[office.size()].second]},
          {"EMPLOYED", Employment::Employed}});
  if (!now.isEmpty()) r.copy(now[0], its);
}

bool sameTerms(const Row &a, const Row &b) {
  return termsOf(a) == termsOf(b) && a["YOBOU_F"] == b["YOBOU_F"];
}

Terms cardsTerms(const Row &header, const Row &card) {
  return termsOf(standsApart(header, card) && card.integer("HIYOU_F") ? card : header);
}

void returnUser(const Row &header, Record &card, bool emptyDatesToo) {
  const bool apart = standsApart(header, card.row()) && card.integer("HIYOU_F");
  if (header.integer("KEAMANECODE") || !card.integer("KEA_KODE"))  // an office comes with its care manager
    card.copy(header, reversed(office + careManager));
  card.copy(header, reversed(person + insurance + (apart ? ColumnMap() : payers)));
  if (header.has("SNAME") && !isMereEstimate(header))
    card.copy(header, reversed(payerFor(card.row(), header)));
  const bool paysHimself =
      header.integer("SEIKATUHOGO_F") <= Assistance::None;  // else the header was given no account
  card.copy(header, paysHimself ? reversed(payment) : whatIsSet(header, reversed(payment)));
  const ColumnMap dates = reversed(certification + firstRental);
  card.copy(header, emptyDatesToo ? dates : whatIsSet(header, dates));
  card.copy(header, whatIsSet(header, reversed(inspection)));
}

DayWindow birthday(const QString &column) {
  return {column, {}, Clock::today(), {}, "生年月日が、明日以降になっています。"};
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

static const QList<std::pair<QString, QString>> needed{{"NAME", "氏名が、入力されていません"},
    {"FURIGANA", "ふり仮名が入力されていません"}, {"ADDRESS", "住所が、入力されていません"},
    {"SYAIN", "担当が、入力されていません"}, {"RANKU", "ﾗﾝｸが、入力されていません"},
    {"SNAME", "請求先名が、入力されていません。利用者と請求者が、同一の場合は同一ボタンを押してください"},
    {"SADDRESS", "請求先住所が、入力されていません"}};

void checkUser(const Row &card, bool isNew) {
  QList<Case> all;
  for (const auto &[column, message] : needed) all << needs(card, column, message);
  all << needs(card, "SYUBIN", "請求先郵便番号名が、入力されていません", isNew)
      << certificationReversed(card);
  refuseAny(all + accountMissing(card, !isFunded(card)));
}

QList<Case> emptied(const Record &card) {
  QList<Case> all;
  for (const Edited &c : card.edited()) {
    for (const auto &[column, message] : needed) all << needs(c, column, message, !isEmpty(c.was[column]));
    Row former = c.was;  // an account may be there that was not debited
    former.set("SIHARA_F", PaymentWay::Debit);
    const QList<Case> account = accountMissing(c, !isFunded(c)), before = accountMissing(former, true);
    for (qsizetype i = 0; i < account.size(); ++i)
      if (!before[i].holds) all << account[i];
  }
  return all;
}

QList<Case> accountMissing(const Row &r, bool pays) {
  const bool debited = pays && r.integer("SIHARA_F") == PaymentWay::Debit;
  return {
      needs(r, "BANK_CODE", "銀行名が、入力されていません", debited).at("GINKOU_MEI"),
      needs(r, "GINKOU_KOUZANO", "口座番号が、入力されていません", debited),
      needs(r, "KOZA_NAME", "口座名が、入力されていません", debited),
      needs(r, "GINKOU_SYUTENMEI", "支店名が、入力されていません", debited).at("GINKOU_MEI"),
      needs(r, "BANK_SITENCODE", "支店コードが、入力されていません", debited).at("GINKOU_MEI"),
      needs(r, "GINKOU_YOKINSYURUI", "口座種類が、入力されていません", debited),
  };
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

void fitRentalKind(Record &r) {
  const auto kind = rentalKind(r.text("NINTEI_F"));
  const qint64 cost = r.integer("HIYOU_F");
  if (!kind || !cost) return;
  // Who pays all himself may have a service of that kind, and keeps it.
  const bool isCertified = kind->YOBOU_F != ServiceKind::SelfPay, paysAll = cost == CostClass::SelfPay,
             wasCertified = r.has("YOBOU_F") && r.integer("YOBOU_F") != ServiceKind::SelfPay;
  if (isCertified == paysAll && !(isCertified && wasCertified)) return;
  r.set("YOBOU_F", kind->YOBOU_F);
  r.set("YOBOU", kind->YOBOU);
}

void followRentalKind(Record &r) {
  for (const char *column : {"NINTEI_F", "HIYOU_F"}) r.rule(column, [&r] { fitRentalKind(r); });
}

qint64 unitLimit(const QString &NINTEI_F) {
  return connection->integer(
      "select KEIKAKU_TANI from NINTEI_T where NINTEI_F = :LEVEL", {{"LEVEL", NINTEI_F.trimmed()}});
}

void followCareLevel(
    Record &card, std::function<void(QString)> tell, std::function<bool(const QString &question)> asks) {
  const auto usual = std::make_shared<bool>(hasUsualLimit(card.row()));
  followRentalKind(card);
  card.rule("GENDO_TANI", [=, &card] { *usual = hasUsualLimit(card.row()); });
  card.rule("NINTEI_F", [=, &card] {
    const QString level = card.text("NINTEI_F");
    const auto kind = rentalKind(level);
    if (!kind) return;
    card.set("YOBOU_F", kind->YOBOU_F);
    card.set("YOBOU", kind->YOBOU);
    const qint64 limit = unitLimit(level), typed = card.integer("GENDO_TANI");
    if (limit != typed &&
        (*usual || asks(QString("計画単位は、%1単位で入力されています。介護認定の%2単位に変更します。")
                            .arg(display(typed, Look::Amount), display(limit, Look::Amount)))))
      card.set("GENDO_TANI", limit);
    if (kind->YOBOU_F == ServiceKind::SelfPay && card.integer("HIYOU_F") == CostClass::Insured)
      tell(
          "介護認定が、「認定なし」になりました。費用負担は、介護保険のままです。"
          "「レンタル内容変更」で確認してください。");
  });
}

// An authority's numbers are shorter than their columns. Headers call the last three their own way.
static const QList<std::pair<QString, int>> lengths{{"HIHOKENNNO", 10}, {"JIXYUKIXYUUSYA_NO", 7},
    {"FUTANSYA_NO", 8}, {"KAIGOHOKEN_NO", 10}, {"JIXYUKIXYUUSIA_NO", 7}, {"FUTANSA_NO", 8}};
static const QStringList shares{"HOKEN_RITU", "KOUHI_RITU", "KOUHI_RITU1", "KOUHI_RITU2"};

static void refuseLonger(const QString &column, int length, const Value &v) {
  if (display(v).size() > length) throw Unfit(QString("%1文字以内で入力してください").arg(length), column);
}

static void refuseNoShare(const QString &column, const Value &v) {
  const qint64 *percent = std::get_if<qint64>(&v);
  if (percent && (*percent < 0 || *percent > 100))
    throw Refused("負担率は、0から100の間で入力してください", column);
}

void refuseTyped(const Record &card) {
  const QList<Edited> changed = card.edited();
  const auto isTyped = [&](const QString &column) {
    return card.row().columns->byName.contains(column) &&
           (card.isNew(0) || (!changed.isEmpty() && changed[0][column] != changed[0].was[column]));
  };
  for (const auto &[column, length] : lengths)
    if (isTyped(column)) refuseLonger(column, length, card[column]);
  for (const QString &share : shares)
    if (isTyped(share)) refuseNoShare(share, card[share]);
  if (isTyped("BIRTHDAY")) refuseAny(birthday().refusals(card["BIRTHDAY"]));
  if (isTyped("HIYOU_F") || isTyped("SEIKATUHOGO_F")) refuseSelfPayWithFunds(card.row(), card["HIYOU_F"]);
  if (isTyped("HIYOU_F")) refuseAny({certifiedAlready(card.row())});
}

void limitNumbers(Record &record) {
  for (const auto &[column, length] : lengths)
    record.check(column, [=](const Row &, const Value &v) { refuseLonger(column, length, v); });
  for (const QString &share : shares)
    record.check(share, [share](const Row &, const Value &v) { refuseNoShare(share, v); });

  // 9 for 90 would change every bill. Whoever means it goes on: the second time it is taken.
  record.check("HOKEN_RITU", [asked = std::make_shared<Value>()](const Row &r, const Value &v) {
    static const QList<Value> usual{{}, 100, 90, 80, 70, 0};
    if (usual.contains(v) || r["HOKEN_RITU"] == v || std::exchange(*asked, v) == v) return;
    throw Refused("保険負担率が、" + display(v) + "%になっています。正しい場合は、このまま進んでください。",
        "HOKEN_RITU");
  });
}
