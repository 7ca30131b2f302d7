// A correction in memory: how it opens, and what follows from each change.
#include <QScopedValueRollback>

#include "app/days.h"
#include "claims/balance.h"
#include "claims/monthly/records.h"
#include "claims/repeated.h"
#include "claims/review/review.h"
#include "correction_form.h"
#include "customers/certificate.h"
#include "customers/month_end.h"
#include "customers/service.h"
#include "customers/user.h"
#include "deadline.h"
#include "doors.h"
#include "vouchers/charge.h"
#include "vouchers/line.h"
#include "vouchers/terms.h"

RecordCorrection::RecordCorrection(const CorrectionForm &form, qint64 NO_ID, qint64 decisionLine)
    : RentedMonth("SERVICE_TEIKYOU", &record),
      form(form),
      typed({{"RIYUU", Kind::Text, {}, 80}, {"KIGEN_NEN", Kind::Integer}, {"KIGEN_TUKI", Kind::Integer},
          {"FB_MESSAGE", Kind::Text, {}, 80}, {"chosen", Kind::Integer}}) {
  record.keep("NAME", Kind::Text);
  keepOffices(record);
  card.compute("age", Kind::Integer,
      [](const Row &c) { return c.has("BIRTHDAY") ? Value(qint64(age(c.day("BIRTHDAY")))) : Value(); });
  lines.keep("ended with all", Kind::Integer);
  lines.keep("RENTARU_NISUU", Kind::Integer);  // a voucher line's name for the days
  lines.rule("RENTARU_NISUU", [this](int i) { lines.set(i, "RENTARU_DAY", lines[i]["RENTARU_NISUU"]); });
  if (NO_ID)
    load(NO_ID, decisionLine);
  else
    startTemporary();
  terms = termsOf(record.row());
  lines.load(R"(
      select T.*, S.HIKI_TAN_F, S.HIKI_BUNRUI_F, S.HIKI_NAME, S.HIKI_YUBIN, S.HIKI_ADRESS, S.HIKI_TATEMONO,
        S.HIKI_TEL, S.SYURIYOURIYU, S.SYUIYOU_CODE, S.NEBIKI_F, S.KANRIXYOU_DAY,
        S.HIKIAGE_DAY PLANNED_DAY, S.HIKIAGE_TIME PLANNED_TIME, S.END_F HAS_ENDED
      from SERVICE_TEIKYOU T left join DEN_SUB S on S.NO_ID = T.SUBNO_ID
      where T.D_N = :NO order by T.SUBNO_ID nulls last, T.NO_ID)",
      {{"NO", record["NO_ID"]}});
  showPickups();
  told = lines.all();
  record.copy(lines.size() ? lines[0] : card.row(), officeOfMonth());
  for (const auto &[column, same] : officeOfMonth()) opened.set(same, record[column]);
  claim.load("select * from SEIKYU_DATA where HON_CODE = :USER and NEN + 0 = :NEN and TUKI = :TUKI",
      {{"USER", record["HON_CODE"]}, {"NEN", record["NEN"]}, {"TUKI", record["TUKI"]}});
  if (!claim.size()) claim.add();
  readStays();
  reckonOpen();
  before = {
      sales(), total("M_RIEKI"), total("RIYOUSA_SEIKYU"), total("KOKUHO_SEIKYU"), total("KOUHI_SEIKYU")};
  limitDay(verdict, plannedDay("NYUKIN_YO_DAY"));
  bindTerms();
  bindRules();
  if (!record.isNew(0) && (form.replaced || record.integer("HORIXYU_F") != Hold::Held)) takeCertification();
  for (const auto rule : form.rules) rule(*this);
}

static bool isWaiting(const Row &record) { return insuranceOf(record) == Insurance::AppliedFor; }

// The month has waited for it, and by now it stands on the card: nobody types it twice. Where the card says
// the same as when the month ended, none has come, and somebody has said here that he waits. What was typed
// here stays.
void RecordCorrection::takeCertification() {
  static const ColumnMap its =
      officeOfMonth() + sameNames(R"(KEAPLAN_SAKUSEI_F HOKENNO HIHOKENNNO NINTEI_F YOBOU_F YOBOU KEIKAKU_TANI
          KAIGONINTEI_DAY1 KAIGONINTEI_DAY2 NINTEI_NEN NINTEI_TUKI)") +
      ColumnMap{{"GENDO_TANI", "GENDOTANI"}, {"NIN_SINSEI_F", "NIN_SINSEI_F"}};
  if (!isWaiting(record.row()) || insuranceOf(cardThen) != Insurance::Certified ||
      endsBefore(cardThen, month()))
    return;
  Transaction t;
  const Row was = cardFoundBy(t, openedCard, month() + 1);
  const auto isOther = [this](const QString &day) { return record[day] != cardThen[day]; };
  if (!isOther("KAIGONINTEI_DAY1") && !isOther("KAIGONINTEI_DAY2") &&
      insuranceOf(was) != Insurance::AppliedFor)
    return;
  ColumnMap come = its;
  come.removeIf([&](const auto &column) {
    const auto &[onCard, here] = column;
    return isEmpty(cardThen[onCard]) || (!isEmpty(record[here]) && record[here] != was[onCard]);
  });
  record.unchecked([&] { record.copy(cardThen, come); });
}

void RecordCorrection::load(qint64 NO_ID, qint64 decisionLine) {
  Transaction t;
  record.load(t, "select * from SERVICE_MASTER where NO_ID = :NO", {{"NO", NO_ID}});
  if (!record.size()) throw Refused("該当するレンタル実績は、ありません。");
  opened = record.row();
  loadVerdict(decisionLine);
  requireCorrectable(t);
  readCard(record.integer("HON_CODE"));
  card.take({{openedCard}, openedCard.columns});
  put(record, 0, {{"NAME", card["NAME"]}, {"NYURIXYOKU_DAY", Clock::today()}});
}

void RecordCorrection::startTemporary() {
  const Month served = cycle.lastConfirmed();
  card.start();
  record.start();
  put(record, 0,
      {{"NEN", served.year}, {"TUKI", served.month}, {"SERVICE_DAY", served.days()},
          {"NYURIXYOKU_DAY", Clock::today()}, {"AKA_KURO_F", RecordKind::Temporary},
          {"SAI_GEN_F", Correction::Temporary}, {"MUKOU_F", Validity::Valid}, {"HORIXYU_F", Hold::None},
          {"AKAKURO_RINJI_F", Storage::Stored}, {"KENMEI_F", Business::Rental}});
  opened = record.row();
  openedCard = cardThen = card.row();
  Transaction t;
  requireCorrectable(t);
}

qint64 recordOfMonth(qint64 HON_CODE, Month served) {
  const Rows record = connection->rows(R"(
      select first 1 NO_ID from SERVICE_MASTER
      where HON_CODE = :USER and NEN + 0 = :NEN and TUKI = :TUKI and MUKOU_F = :VALID order by NO_ID + 0 desc)",
      {{"USER", HON_CODE}, {"NEN", served.year}, {"TUKI", served.month}, {"VALID", Validity::Valid}});
  if (record.isEmpty()) throw Refused("この利用者には、この提供月の実績がありません。", "TUKI");
  return record[0].integer("NO_ID");
}

void RecordCorrection::readCard(qint64 HON_CODE) {
  openedCard = userCard(HON_CODE);
  Transaction t;
  cardThen = cardOfMonth(t, openedCard, month());
}

void RecordCorrection::chooseUser(qint64 HON_CODE) {
  static const ColumnMap ofCard =
      cardToRecord() + sameNames(R"(HON_CODE NAME SIHARA_F SYUKIN BANK_CODE GINKOU_MEI BANK_SITENCODE
          GINKOU_SYUTENMEI GINKOU_YOKINSYURUI GINKOU_KOUZANO KOZA_NAME SHON_CODE SNAME SYUBIN SADDRESS
          STATEMONO STEL RENTARU_KAISI_DAY)");
  if (lines.size()) throw Refused("利用者を変更する場合は、先に商品を削除してください。");
  readCard(HON_CODE);
  card.take({{openedCard}, openedCard.columns});
  const QScopedValueRollback asItStands(loading, true);
  record.unchecked([&] { record.copy(cardThen, ofCard); });
  proposed = record.row();
  terms = termsOf(record.row());
  startLife();
}

void RecordCorrection::rereadCard() {
  const Row before = cardThen;
  readCard(record.integer("HON_CODE"));
  card.catchUp(openedCard);
  if (!record.isNew(0) || lines.size()) return;
  ColumnMap unchanged = cardToRecord();
  unchanged.removeIf([&](const auto &column) { return record[column.second] != before[column.first]; });
  const QScopedValueRollback asItStands(loading, true);
  record.unchecked([&] { record.copy(cardThen, unchanged); });
  for (const auto &[column, here] : unchanged) proposed.set(here, record[here]);
  terms = termsOf(record.row());
}

void RecordCorrection::loadVerdict(qint64 decisionLine) {
  verdict.keep("GENIN", Kind::Text);
  // Without a line, the one that this record has answered
  verdict.load("select first 1 L.*, " + standingUnits() + " STANDING from SINSA_ZOUGEN_NAIYOU L where " +
                   QString(decisionLine ? "NO_ID = :LINE" : "D_N = :NO and AKA_KURO_F = :CORRECTED") +
                   " order by NO_ID + 0 desc",
      standingCodes + Parameters{{"LINE", decisionLine}, {"NO", record["NO_ID"]},
                          {"CORRECTED", VerdictAnswer::Corrected}});
  if (!verdict.size()) verdict.add();
  for (const char *column : {"HON_CODE", "NEN", "TUKI"})
    if (!verdict.isNew(0) && verdict[column] != record[column])
      throw Refused("審査結果と実績が、一致しません。");
  const bool careManagers = verdict.integer("FUBI_GEN_CODE") == Cause::CareManager;
  put(verdict, 0,
      {{"GENIN", careManagers ? "ケアマネ誤り" : "当社誤り"}, {"NYUKIN_YO_DAY", (claimMonth() + 1).last()}});
}

// Who pays, and which share: of the month as it was, whatever the card says today.
void RecordCorrection::bindTerms() {
  const auto after = [this](const QString &column, const std::function<void()> &rule) {
    record.rule(column, [=, this] {
      if (!loading) rule();
    });
  };
  const auto linesFollow = [this](const QString &column) {
    if (followTerms())
      askForOk(column == "SEIKATUHOGO_F" ? assistanceChanged : costsChanged);
    else
      describe(0, lines.size());
  };
  ::bindTerms(record, {.then = linesFollow,
                          .isLoading = [this] { return loading; },
                          .cardsShare = [this] { return ownShare(cardThen); }});
  const auto proposeShare = [this] {
    const qint64 own = ownShare(cardThen);
    if (givesShare()) record.unchecked([=, this] { record.set("HOKEN_RITU", own ? own : usualShare); });
  };
  after("HIYOU_F", proposeShare);
  after("NIN_SINSEI_F", [=, this] {
    if (record["HOKEN_RITU"] == opened["HOKEN_RITU"]) proposeShare();  // else somebody has typed it
  });
  limitNumbers(record);
}

void RecordCorrection::bindRules() {
  limitDay(
      record, {"RENTARU_KAISI_DAY", {}, Clock::today(), {}, "レンタル開始日が、明日以降になっています。"});
  record.rule("NINTEI_F", [this] {
    const auto lent = rentalKind(record.text("NINTEI_F"));
    if (lent && !loading) put(record, 0, {{"YOBOU_F", lent->YOBOU_F}, {"YOBOU", lent->YOBOU}});
    if (lent && !loading) followService(lines, lent->YOBOU_F);
  });
  record.rule("NINTEI_F", [this, level = record.text("NINTEI_F")]() mutable {
    const qint64 usual = unitLimit(std::exchange(level, record.text("NINTEI_F")));
    if (!loading && record.integer("GENDOTANI") == usual) record.set("GENDOTANI", unitLimit(level));
  });
  for (const char *part : {"NEN", "TUKI"})
    record.rule(part, [this] {
      if (record.isNew(0) && record.integer("HON_CODE")) rereadCard();
      startLife();
    });
}

// It was paid privately, or waited for a certification.
bool RecordCorrection::givesShare() const {
  if (record.integer("HIYOU_F") != CostClass::Insured || isFunded(record.row())) return false;
  const bool waited = opened.integer("NIN_SINSEI_F") == Certification::Pending &&
                      record.integer("NIN_SINSEI_F") == Certification::Certified;
  return waited || opened.integer("HIYOU_F") != CostClass::Insured;
}

QString RecordCorrection::questionAboutShare() const {
  if (!givesShare()) return {};
  const qint64 former = termsOf(opened).HOKEN_RITU;  // the card's may hold only since
  const QString was =
      former && former != terms.HOKEN_RITU ? QString("\nこれまでは、%1%でした。").arg(former) : "";
  return QString("%1提供分を、負担率%2%で請求します。").arg(month().text()).arg(terms.HOKEN_RITU) + was;
}

// Where the card or a later month said the same as this one, it may be as wrong. What belongs to a
// certification is right where there is a newer one.
QList<RecordCorrection::Left> RecordCorrection::leftAsItWas(const Row &later) const {
  struct Part {
    QString word;
    ColumnMap columns;  // the first tells whether it was corrected
    bool ofCertification = false;
  };
  static const Part parts[]{{"費用負担", sameNames("HIYOU_F")}, {"生活保護", sameNames("SEIKATUHOGO_F")},
      {"負担率", sameNames("HOKEN_RITU")}, {"負担者番号", sameNames("FUTANSYA_NO")},
      {"受給者番号", sameNames("JIXYUKIXYUUSYA_NO")}, {"保険者", sameNames("HOKENNO")},
      {"被保険者番号", sameNames("HIHOKENNNO")}, {"認定開始日", sameNames("KAIGONINTEI_DAY1"), true},
      {"認定期限", sameNames("KAIGONINTEI_DAY2"), true}, {"認定区分", sameNames("NIN_SINSEI_F"), true},
      {"介護認定", sameNames("NINTEI_F"), true}, {"計画単位", {{"GENDO_TANI", "GENDOTANI"}}, true},
      {"事業者", officeOfMonth()}, {"ケアマネ", sameNames("KEA_KODE KEA_NAME")}};
  QList<Left> left;
  const Row &was =
      opened.has("HON_CODE") ? opened : proposed;  // a new temporary voucher has it from his card
  if (!was.has("HON_CODE")) return left;
  const auto in = [](const Row &r, const QString &column) {
    if (column == "HIYOU_F" && r[column] == Value(CostClass::AppliedFor)) return Value(CostClass::Insured);
    return column == "HIHOKENNNO" ? Value(insuredNumber(r.text(column).trimmed())) : r[column];
  };
  const QString from = "KAIGONINTEI_DAY1";
  const bool certifiedSince = later.day(from) > qMax(record.day(from), was.day(from));
  for (const Part &p : parts) {
    const auto &[onCard, here] = p.columns.first();
    if (in(record.row(), here) == in(was, here) || in(later, onCard) != in(was, here) ||
        (p.ofCertification && certifiedSince))
      continue;
    Parameters values;
    for (const auto &[column, ofMonth] : p.columns) values << Parameter{column, record[ofMonth]};
    left << Left{p.word, values};
  }
  return left;
}

QList<RecordCorrection::Left> RecordCorrection::leftOnCard() const { return leftAsItWas(card.row()); }

// Both tell of the same goods at his home: by their voucher line, LENT or SUBNO_ID. What was typed by hand
// has none.
static bool isSame(const Row &told, const Row &lent) {
  const qint64 its = told.integer("SUBNO_ID"), other = lent.integer("LENT");
  return its && other ? its == other : told["SYOHIN_CODE"] == lent["SYOHIN_CODE"];
}

// Where a figure of theirs says the same as the month did, it may be as wrong. What was typed by hand is held
// against the rental itself. A cut is for its month alone.
QList<WrongRental> RecordCorrection::leftIn(const Rows &later) const {
  if (reduces()) return {};
  const bool allEnded = endOfAll(record).isValid();
  const auto hasEnded = [this](const Row &l) {
    return l.integer("END_F") == LineEnd::Ended && l.day("RENTARU_SYURIXYOU_DAY") <= month().last();
  };
  const auto isByDay = [](const Row &l) { return l.integer("HIWARI_F") == Proration::ByDay; };
  static const QStringList product{"SYOHIN_CODE", "HINMEI", "KATASIKI", "TAISU_CODE", "KOUMOKU",
      "SERVISE_CODE", "SERVICE_NAME", "YOBOU_F", "SIIRESAKI_CODE", "SIIRESAKI_NAME", "MEKER", "MAKERCODE",
      "ZEIKUBUN"};
  QStringList figures{"STANI", "M_TANKA", "M_SURIXYOU", "M_GENKA", "ZEI_F", "ZEIRITU"};
  const Row &saidBefore = opened.has("HON_CODE") ? opened : proposed;
  if (record["HIYOU_F"] == saidBefore["HIYOU_F"])
    figures << "HIYOU_F";  // else the card has it for all of them
  const QList<Row> now = lines.all();
  QList<WrongRental> left;
  for (const Row &rented : later) {
    const auto tells = [&](const Row &l) { return isSame(l, rented); };
    const auto then = std::ranges::find_if(told, tells), its = std::ranges::find_if(now, tells);
    const bool removed = its == now.end();
    if ((removed && then == told.end()) || (removed ? allEnded || hasEnded(rented) : hasEnded(*its)))
      continue;
    const Row &was = then == told.end() ? rented : *then;
    WrongRental found{rented.integer("LENT"), rented.text("HINMEI")};
    for (const QString &f : removed ? QStringList() : figures)
      if ((*its)[f] != was[f] && rented[f] == was[f]) found.figures << Parameter{f, (*its)[f]};
    if (!removed && isByDay(*its) != isByDay(was) && isByDay(rented) == isByDay(was))
      for (const char *day : {"HIWARI_F", "HIWARI_DAY"}) found.figures << Parameter{day, (*its)[day]};
    if (!removed && (*its)["SYOHIN_CODE"] != was["SYOHIN_CODE"] &&
        rented["SYOHIN_CODE"] == was["SYOHIN_CODE"])
      for (const QString &column : product) found.figures << Parameter{column, (*its)[column]};
    if (removed || !found.figures.isEmpty()) left << found;
  }
  return left;
}

QList<WrongRental> RecordCorrection::leftOnRentals() const {
  return leftIn(
      connection->rows("select S.*, S.NO_ID LENT from RENTARU_TYU S"
                       " where S.HON_CODE = :USER and S.OWARI >= :OPEN order by S.NO_ID",
          {{"USER", record["HON_CODE"]}, {"OPEN", cycle.openMonth().first()}}));
}

Rows RecordCorrection::atHome(QDate last) const {
  return connection->rows(
      "select S.* from RENTARU_TYU R join DEN_SUB S on S.NO_ID = R.NO_ID"
      " where R.HON_CODE = :USER and R.HAJIME <= :LAST and R.OWARI >= :FIRST"
      " order by R.NO_ID",
      {{"USER", record["HON_CODE"]}, {"FIRST", month().first()}, {"LAST", last}});
}

std::optional<Row> RecordCorrection::rentedAs(const Row &line, const Rows &atHome) const {
  const qint64 its = line.integer("SUBNO_ID");
  const QDate end = line.day("RENTARU_SYURIXYOU_DAY"),  // what came from then on is another
      last = end.isValid() ? qMax(line.day("RENTARU_KAISIDAY"), end.addDays(-1)) : month().last();
  for (const Row &rented : atHome)
    if (its ? rented.integer("NO_ID") == its
            : rented["SYOHIN_CODE"] == line["SYOHIN_CODE"] && cameOn(rented) <= last &&
                  lines.find("SUBNO_ID", rented["NO_ID"]) < 0)
      return rented;
  return {};
}

Stays RecordCorrection::staysSaid() const { return decided(staysOf(record.integer("HON_CODE")), decisions); }

// Whether that month charges other goods now than it would have, and its record doesn't say so yet
bool RecordCorrection::livesOtherwise(Month later) const {
  const QList<Edited> ends = correctedEnds();
  if (decisions.isEmpty() && ends.isEmpty()) return false;
  Transaction t;
  const QSet<qint64> charged = chargedIn(t, record["HON_CODE"], later);
  const Stays before = staysOf(record.integer("HON_CODE")), now = staysSaid();
  return std::ranges::any_of(atHome(later.last()), [&](const Row &rented) {
    Row its = rented;
    for (const Edited &end : ends)
      if (end["SUBNO_ID"] == rented["NO_ID"]) its.set("RENTARU_SYURIXYOU_DAY", end["RENTARU_SYURIXYOU_DAY"]);
    const bool isNow = !isAwayAll(its, now, later);
    return isNow == isAwayAll(rented, before, later) && isNow != charged.contains(rented.integer("NO_ID"));
  });
}

// What waits takes its certification from the card.
std::optional<Row> RecordCorrection::saidAgainIn(Month later) const {
  for (const Row &its : connection->rows(R"(
           select first 1 M.*, M.GENDOTANI GENDO_TANI, S.SYISETU_CODE, S.KEA_KODE
           from SERVICE_MASTER M left join SERVICE_SISETU S on S.D_N = M.NO_ID
           where M.HON_CODE = :USER and M.NEN = :NEN and M.TUKI = :TUKI and M.MUKOU_F = :VALID
           order by M.NO_ID + 0 desc)",
           {{"USER", record["HON_CODE"]}, {"NEN", later.year}, {"TUKI", later.month},
               {"VALID", Validity::Valid}}))
    if (livesOtherwise(later) || (!isWaiting(its) && !leftAsItWas(its).isEmpty()) ||
        !leftIn(connection->rows("select S.*, S.SUBNO_ID LENT from SERVICE_TEIKYOU S where S.D_N = :LATER"
                                 " and S.SUBNO_ID > 0 order by S.NO_ID",
                    {{"LATER", its["NO_ID"]}}))
             .isEmpty())
      return its;
  return {};
}

qint64 RecordCorrection::leftOnNextRecord() const {
  const Month next = cycle.lastConfirmed();
  if (next <= month() || cycle.isClosed(next.last())) return 0;
  const std::optional<Row> its = saidAgainIn(next);
  return its ? its->integer("NO_ID") : 0;
}

// A month in which he seemed to be away has no record at all.
void RecordCorrection::tellOfLaterClaims(Transaction &t) const {
  std::map<QString, QStringList> months;  // by what the office can do with them
  QStringList without;
  for (Month m = month() + 1; m <= cycle.lastConfirmed(); m = m + 1) {
    const std::optional<Row> its = saidAgainIn(m);
    if (its && cycle.isClosed(m.last())) months[standingOf(t, *its).wayOn()] << m.text();
    if (!its && livesOtherwise(m)) without << m.text();
  }
  for (const auto &[wayOn, its] : months)
    t.tell(its.join("・") + "提供分の実績も、訂正前と同じ内容です。\nまちがいの場合は、" + wayOn);
  if (!without.isEmpty())
    t.tell(without.join("・") + "提供分の実績は、ありません。「臨時伝票作成」で作成してください。");
}

void RecordCorrection::describe(int first, int count) {
  if (!count) return;
  RentedMonth::describe(first, count);
  for (int line = first; line < first + count; ++line) {
    const Row l = lines[line];
    if (l.integer("TUIKA_F") == LineOrigin::Added && l.text("KEIZOKUKUBUN") == "開始")
      lines.set(line, "KEIZOKUKUBUN", form.words.added);
    if (form.charge) form.charge(lines, line, terms.HOKEN_RITU);
  }
  reckonOpen();
}

void RecordCorrection::reckonOpen() {
  const Yen insurance = total("KOKUHO_SEIKYU") - claim.integer("KOKU_NYUKIN");
  const Yen funds = total("KOUHI_SEIKYU") - claim.integer("KOUHI_NYUKIN");
  put(claim, 0, {{"KOKUHO_ZAN", insurance}, {"KOUHI_ZAN", funds}, {"KOKUKOUHI_ZAN", insurance + funds}});
}

void RecordCorrection::hold() {
  requireDeadline(typed.row());
  typed.set("chosen", Chosen::Hold);
}

void RecordCorrection::chooseClaim() {
  takeCertification();
  typed.set("chosen", Chosen::Claim);
}

void RecordCorrection::chooseReclaim() {
  if (record.integer("NIN_SINSEI_F") == Certification::Pending)
    throw Refused("認定区分が、申請中の場合は、請求できません。", "NIN_SINSEI_F");
  typed.set("chosen", Chosen::Reclaim);
}

bool RecordCorrection::isWaitingReclaim() const {
  return verdict.size() && !verdict.isNew(0) && !record.integer("M_NEN") &&
         record.integer("HORIXYU_F") != Hold::Held;
}

bool RecordCorrection::isOwnHold() const {
  return form.write.contains(&RecordCorrection::keepHold) &&
         (opened.integer("AKA_KURO_F") != RecordKind::Black ||
             opened.integer("SAI_GEN_F") == Correction::HoldClaimed);
}

// A re-claim stays what it was decided to be. A decision asks for it by the units, and a revived hold is as
// good as a cut. It is asked before the lines are loaded, too.
bool RecordCorrection::reduces() const {
  if (!form.replaced) return opened.integer("SAI_GEN_F") == Correction::Reduction;
  const qint64 kind = verdict.integer("HENREI_F"), stands = verdict.integer("STANDING");
  return kind == Verdict::UnitsChanged || (kind == Verdict::Held && stands) ||
         (kind == Verdict::Returned && stands && lines.size() && total("TANI2") == stands);
}

QString RecordCorrection::outcome() const {
  if (!reduces()) return "再請求";
  return verdict.integer("ZOUGEN_TANI") > 0 ? "増額" : "減額";
}

bool RecordCorrection::totalsChanged() const {
  return sales() != before.sales || total("M_RIEKI") != before.profit;
}

Row RecordCorrection::asVoucherLine(const Row &line) const {
  Row l = ::asVoucherLine(line);
  l.set("KOBETU_KIKAN_F", {});  // what its dialog sets there was chosen
  return l;
}

void RecordCorrection::readLine(int line, const Row &voucherLine) {
  fill(line, voucherLine);
  showEnd();
}

// A day that comes back empty stays, unless the end was taken back.
void RecordCorrection::fill(int line, const Row &voucherLine) {
  Record given("DEN_SUB");
  given.start();
  const Row blank = given.row(), was = lines[line];
  const auto shared = [&](const Column &c) { return blank.columns->byName.contains(c.name); };
  for (const Column &c : *was.columns)
    if (shared(c)) given.set(c.name, was[c.name]);
  ::takeLine(given, 0, voucherLine);
  const bool runsAgain = was.integer("END_F") == LineEnd::Ended && given.integer("END_F") != LineEnd::Ended;
  const auto mayBeEmptied = [&](const QString &day) {
    return day == "HIWARI_DAY" || day == "HANTUKI_DAY" || (day == "HIKIAGE_DAY" && staysThere(given.row()));
  };
  for (const Column &c : *was.columns) {
    const bool stays = c.name == "HENKOU_F" || (c.kind == Kind::Day && shared(c) && !given.has(c.name) &&
                                                   !runsAgain && !mayBeEmptied(c.name));
    if (shared(c) && !stays) lines.set(line, c.name, given[c.name]);
  }
  lines.set(line, "RENTARU_DAY", voucherLine["RENTARU_NISUU"]);
}

void RecordCorrection::showEnd() {
  if (const auto last = lastEnd(lines.all()))
    record.copy(*last, {{"RENTARU_SYURIXYOU_DAY", "RENTARU_END_DAY"}, {"SYURIYOURIYU", "SYURIYORIYU"},
                           {"SYUIYOU_CODE", "SYURIYORIYU_CODE"}});
  else
    put(record, 0, {{"RENTARU_END_DAY", {}}, {"SYURIYORIYU", {}}, {"SYURIYORIYU_CODE", {}}});
}

void RecordCorrection::addLine(const Row &voucherLine) {
  if (form.toAdd) refuseAny(form.toAdd(*this, voucherLine));
  const qint64 typed = typedDays();
  const bool daysStand = !lines.size() && typed;
  const int line = lines.add();
  fill(line, voucherLine);
  if (!daysStand) countDays(typed);  // they were typed before there was a line
  lines.copy(line, card.row(), sameNames("ADDRESS TEL"));
  put(lines, line,
      {{"TUIKA_F", LineOrigin::Added}, {"NOUHIN_F", DeliveryNote::Issued}, {"NYURIXYOKU_DAY", Clock::today()},
          {"kakunin", LineOk::Given}});
  followService(lines, record.integer("YOBOU_F"));
  describe(line, 1);
  followExchanges();
}

void RecordCorrection::setPeriod(int line, Period::Code period) {
  const Row was = lines[line];
  put(lines, line,
      {{"RENTARU_KIKAN_F", period}, {"RENTARU_KIKAN", chargedPeriods.text(qint64(period))},
          {"KOBETU_KIKAN_F",
              was["RENTARU_KIKAN_F"] == Value(qint64(period)) ? Value() : Value(qint64(period))},
          {"kakunin", LineOk::Given}});
  notePeriod(line, was);
  if (!MEISAI_KEISAN(lines, line, terms.HOKEN_RITU)) waiveCharge(lines, line);
  describe(line, 1);
  followExchanges();
}

void RecordCorrection::removeLine(int line) {
  const qint64 typed = typedDays();
  lines.remove(line);
  followExchanges();
  if (lines.size() || !typed) countDays(typed);
  reckonOpen();
}

// Where they have ended, the voucher lines alone know when they are fetched: that may have been put off.
void RecordCorrection::showPickups() {
  for (int i = 0; i < lines.size(); ++i)
    if (lines[i].integer("END_F") == LineEnd::Ended && lines[i].integer("HAS_ENDED") == LineEnd::Ended)
      lines.copy(i, lines[i], {{"PLANNED_DAY", "HIKIAGE_DAY"}, {"PLANNED_TIME", "HIKIAGE_TIME"}});
}

void RecordCorrection::readStays() {
  const qint64 user = record.integer("HON_CODE");
  stays = knownBy(staysOf(user), month());
  Transaction t;
  loadDays(t, days, user, month());
}

// A new voucher shows the stay that its days leave out.
void RecordCorrection::startLife() {
  readStays();
  if (record.isNew(0)) {
    showNoStay(record);
    showLastStay(record, stays, lines);
  }
  countDays(0);
}

// Later ones, too: one of them may have begun in this month.
Stays RecordCorrection::knownStays() const {
  Stays later = staysSaid();
  later.removeIf([this](const Stay &s) { return s.left <= month().last(); });
  return stays + later;
}

// What was away all month is missing from its record, until he is known to have been home. It costs what was
// agreed then, as far as that was kept. What stands on a temporary voucher, a person chooses.
QString RecordCorrection::addReturned(const Stays &before) {
  if (record.integer("SAI_GEN_F") == Correction::Temporary) return {};
  const qint64 typed = typedDays();
  QStringList goods;
  const Terms today = termsOf(openedCard);  // by which the rental is charged
  RowSet agreed;
  agreed.load(
      "select K.* from KYUSI_TEIKYOU K join DEN_SUB S on S.NO_ID = K.SUBNO_ID"
      " where S.HON_CODE = :USER and K.FIRST_DAY = :FIRST",
      {{"USER", record["HON_CODE"]}, {"FIRST", month().first()}});
  for (const Row &rented : atHome(month().last())) {
    if (!isAwayAll(rented, before, month()) || isAwayAll(rented, stays, month())) continue;
    if (lines.find("SUBNO_ID", rented["NO_ID"]) >= 0) continue;
    const bool endsThen =
        rented.has("RENTARU_SYURIXYOU_DAY") && rented.day("RENTARU_SYURIXYOU_DAY") <= month().last();
    RowSet returned;
    returned.take({{endsThen ? rented : runningOn(rented)}, rented.columns});
    if (today != terms) follow(returned, today, terms);
    followService(returned, record.integer("YOBOU_F"));
    const int line = lines.add(), then = agreed.find("SUBNO_ID", rented["NO_ID"]);
    fill(line, returned[0]);
    lines.copy(line, card.row(), sameNames("ADDRESS TEL"));
    put(lines, line, {{"SUBNO_ID", rented["NO_ID"]}, {"NYURIXYOKU_DAY", Clock::today()}});
    if (endsThen)
      lines.copy(line, rented, sameNames("KOBETU_KIKAN_F SYURIXYOU_KIKAN_F KOUKAN_F KOUKAN_DAY"));
    else
      lines.set(line, "RENTARU_KIKAN_F", Period::Full);  // it has that of a later month
    if (then >= 0)
      lines.copy(line, agreed[then], sameNames("STANI M_TANKA M_GENKA M_SURIXYOU KOBETU_KIKAN_F"));
    goods << rented.text("HINMEI");
  }
  if (goods.isEmpty()) return {};
  countDays(typed);
  return "休止中だった商品を、追加しました（" + goods.join("、") + "）。\n単価と請求期間が、" +
         month().text() + "分として正しいか、確認してください。";
}

void RecordCorrection::decide(Decision d) {
  const Stays before = stays;
  if (d.what == Decision::Resume) d.leftAgain = hasLeftAgain(d.day, staysSaid(), month(), asks);
  take(d, knownStays());
  QStringList notes;
  if (d.what != Decision::End) notes << addReturned(before);
  for (const int line : mark(d)) {
    if (d.what != Decision::End) continue;
    lines.set(line, "ended with all", true);
    fetchAtHome(lines, line, card.row());
  }
  showEnd();  // something may have come later, and runs on
  notes += notesOn(d, knownStays());
  notes.removeAll(QString());
  askForOk(notes.join("\n\n"));
}
