// What a correction stores. It books no sale and no bill:
// the next build takes every record that is not booked yet.
#include "app/numbers.h"
#include "claims/monthly/records.h"
#include "correction.h"
#include "customers/user.h"
#include "payments/codes.h"
#include "platform/database/revision.h"
#include "vouchers/charge.h"

using enum Correcting;

static Parameters inClaimMonth(Month m) { return {{"M_NEN", m.year}, {"M_TUKI", m.month}}; }

// A new row of the table, with the values that a row has
// in columns of that table, and then these. Gives the row.
static Row addRow(Transaction &t, const QString &table, const Parameters &values, const Row *like = nullptr) {
  Record added(table);
  added.start();
  if (like)
    for (const Column &c : *like->columns)
      if (c.table == table) added.set(c.name, (*like)[c.name]);
  put(added, 0, values);
  added.apply(t);
  return added.row();
}

Month RecordCorrection::claimMonth() const {
  const auto monthOf = [](const Row &r, const QString &name) {
    return Month(int(r.integer(name + "_NEN")), int(r.integer(name + "_TUKI")));
  };
  const Month stored = monthOf(opened, "M");
  if (kind == Temporary) return stored;
  if (reduces())
    return stored.year ? stored : monthOf(verdict.row(), "SINSA");  // where the federation pays it
  const bool pending = record.integer("NIN_SINSEI_F") == Certification::Pending;
  return (answersVerdict() ? pending : holds()) ? Month() : cycle.claimMonth();
}

static bool hasEnded(const Row &line) { return line.integer("END_F") == LineEnd::Ended; }

// The record takes the sums of its lines, and the lines what the record says.
void RecordCorrection::finish() {
  static const ColumnMap sums{{"TANI2", "TANI"}, {"M_KINGAKU", "URIAGE"}, {"KOKUHO_SEIKYU", "KOKUHO_SEIKYU"},
      {"KOUHI_SEIKYU", "KOUHI_SEIKYU"}, {"RIYOUSA_SEIKYU", "RIYOU_SEIKYU"}, {"M_RIEKI", "RIEKI"},
      {"M_ZEIGAKU", "ZEI"}, {"M_SEIKYU", "SEIKYU"}, {"SOTO_ZEI", "SOTO_ZEI"}, {"UTI_ZEI", "UTI_ZEI"},
      {"SOTO_URIAGE", "SOTO_URIAGE"}, {"UTI_URIAGE", "UTI_URIAGE"}, {"HIKAZEI_URIAGE", "HIKAZEI_URIAGE"}};
  static const ColumnMap told{{"HON_CODE", "HON_CODE"}, {"NAME", "NAME"}, {"NEN", "NEN"}, {"TUKI", "TUKI"},
      {"M_NEN", "M_NEN"}, {"M_TUKI", "M_TUKI"}, {"FIRST_DAY", "FIRST_DAY"}, {"HOKENNO", "HOKENNO"},
      {"HIHOKENNNO", "HIHOKENNNO"}, {"NINTEI_F", "KAIGONINTEI"}, {"KAIGONINTEI_DAY1", "KAIGONINTEI_DAY1"},
      {"KAIGONINTEI_DAY2", "KAIGONINTEI_DAY2"}, {"KAIGONINTEI_DAY2", "KAIGONINTEI_KIKAN_END"}};
  record.unchecked([this] { record.set("HIHOKENNNO", insuredNumber(record.text("HIHOKENNNO").trimmed())); });
  put(record, 0, inClaimMonth(claimMonth()));
  if (isRedAndBlack() || kind == NewTemporary) record.set("FIRST_DAY", cycle.correctionDay());
  if (std::ranges::any_of(lines.edited(), [](const Edited &l) { return hasEnded(l.was) && !hasEnded(l); }))
    put(record, 0,
        {{"RENTARU_END_DAY", {}}, {"SYURIYORIYU", {}}, {"SYURIYORIYU_CODE", {}}});  // not all has ended
  const qint64 service = rentalService(record.integer("YOBOU_F"));
  for (int i = 0; i < lines.size(); ++i) {
    lines.copy(i, record.row(), told);
    put(lines, i,
        {{"SUBINDEX", i + 1}, {"MUKOU_F", Validity::Valid},
            {"AKA_KURO_F", isVoucher() ? Colour::Ordinary : Colour::Black},
            {"KOKUHO_SEIKYU_F", reduces() ? LineClaim::Withdrawn : LineClaim::Claimed},
            {"HOKEN2", record.text("HOKENNO") + "-" + record.text("HIHOKENNNO")}});
    if (service) lines.set(i, "SYURUI", service);
    if (isVoucher()) lines.copy(i, record.row(), {{"SYAIN", "SYAIN"}, {"SYAIN_CODE", "SYAINCODE"}});
    if (isVoucher()) lines.set(i, "NOUHIN_F", DeliveryNote::Issued);
    for (const char *column : {"SYISETU_CODE", "SISETU_NAME", "JIGYOSHANO", "KEA_KODE", "KEA_NAME"})
      if (isVoucher() && card[column] != openedCard[column]) lines.set(i, column, card[column]);
    splitSales(lines, i);
  }
  for (const auto &[ofLines, sum] : sums) record.set(sum, total(ofLines));
  if (record.integer("GENDOTANI") >= total("TANI2")) record.set("GEND_F", PlanUnits::Enough);
}

qint64 RecordCorrection::write(Transaction &t) {
  Cycle::locked(t).requireNoBuildSince(cycle);
  requireCorrectable(t);
  record.claim(t);
  if (kind == FreshHold) return writeHoldDecision(t);
  finish();
  const qint64 valid = isRedAndBlack() ? writeRedAndBlack(t) : writeInPlace(t);
  if (answersVerdict()) writeClaim(t, valid), answerVerdict(t, valid);
  return valid;
}

qint64 RecordCorrection::writeRedAndBlack(Transaction &t) {
  const QDate day = cycle.correctionDay();
  const Parameters claimed{{"NO", record["NO_ID"]}, {"VOID", Validity::Superseded}};
  const Parameters dated{{"FIRST_DAY", day},
      {"RIYOU_SEIKYU_DAY", total("RIYOUSA_SEIKYU") == before.usersShare ? Value() : Value(day)}};
  const Parameters fresh{{"HORIXYU_F", Hold::None}, {"TOUGETU_SEIKIXYU_F", ClaimedWhen::Later},
      {"NYURIXYOKU_DAY", Clock::today()}, {"SAI_GEN_F", {}}, {"HORIXYU_SEIKYU_F", {}},
      {"SEIKIXYU_HORIXYU_F", {}}};
  Parameters ofRed{{"SERVICE_DAY", {}}};
  Parameters ofBlack{{"AKA_KURO_F", RecordKind::Black},
      {"SAI_GEN_F", reduces() ? Correction::Reduction : Correction::Reclaim}};
  if (kind == HeldMonth) {
    ofRed << Parameter{"SAI_GEN_F", Correction::HoldCancelled};
    ofBlack << Parameters{{"SAI_GEN_F", Correction::HoldClaimed}, {"HORIXYU_SEIKYU_F", HoldClaim::Claimed},
        {"SEIKIXYU_HORIXYU_F", HoldClaim::Claimed}};
  }
  t.run("update SERVICE_MASTER set MUKOU_F = :VOID where NO_ID = :NO", claimed);
  t.run("update SERVICE_TEIKYOU set MUKOU_F = :VOID where D_N = :NO", claimed);
  t.run("delete from HORIXYU_RIST where D_N = :NO", claimed);
  const qint64 red = addRedRecord(t, record.integer("NO_ID"),
      dated + inClaimMonth(reduces() ? claimMonth() : cycle.claimMonth()), fresh + ofRed);
  const Row corrected = record.row();
  const qint64 black = addRow(t, record.table, dated + fresh + ofBlack, &corrected).integer("NO_ID");
  for (const Row &line : lines.all()) addRow(t, lines.table, dated + Parameters{{"D_N", black}}, &line);
  // What the federation takes back must stay with the record that it paid.
  if (kind != TakenBack)
    t.run("update SEIKYU_NYUKIN_HOKAN set D_N = :BLACK where D_N = :NO",
        claimed + Parameters{{"BLACK", black}});

  const auto newSales = [&](const QString &colour, bool served, Yen sales, Yen profit) -> Parameters {
    return {{"RIYUU", colour + "伝票分" + month().text() + (served ? "提供分" : "実績分")},
        {"NYURIXYOKU_DAY", day}, {"HENKOUGO_URIAGE", sales}, {"URIAGE_SAGAKU", sales},
        {"HENKOUGO_RIEKI", profit}, {"RIEKI_SAGAKU", profit}, {"URIAGE_F", Mark::On}};
  };
  writeDifference(t, red, Difference::Red, DifferenceSource::Red,
      newSales("赤", kind != Returned, -before.sales, -before.profit) +
          Parameters{{"SYAIN", opened["SYAIN"]}, {"SYAIN_CODE", opened["SYAIN_CODE"]}});
  writeDifference(t, black, Difference::Black, DifferenceSource::Black,
      newSales("黒", kind == TakenBack || reduces(), sales(), total("M_RIEKI")));
  return black;
}

qint64 RecordCorrection::writeInPlace(Transaction &t) {
  if (kind == LastMonth) writeHold(t);
  const Yen billedLess = before.usersShare - total("RIYOUSA_SEIKYU");
  if (kind == Reclaim && billedLess) {
    record.set("RIYOU_SEIKYU_DAY", record["FIRST_DAY"]);
    for (int i = 0; i < lines.size(); ++i) lines.set(i, "RIYOU_SEIKYU_DAY", record["FIRST_DAY"]);
    t.run("update HON_MASTER set NYUKIN_ZAN = coalesce(NYUKIN_ZAN, 0) + :LESS where HON_CODE = :USER",
        {{"LESS", billedLess}, {"USER", record["HON_CODE"]}});
  }
  record.apply(t);
  for (int i = 0; i < lines.size(); ++i) lines.set(i, "D_N", record["NO_ID"]);
  lines.apply(t);
  card.apply(t);
  if (kind == LastMonth) {
    writeRentals(t);
    writeChange(t, Difference::LastMonth, DifferenceSource::LastMonth, Clock::today());
  }
  if (kind == NewTemporary)
    writeChange(t, Difference::Temporary, DifferenceSource::Temporary, cycle.correctionDay());
  if (kind == Temporary)
    writeChange(t, Difference::TemporaryChanged, DifferenceSource::TemporaryChanged, Clock::today());
  if (kind == Reclaim)
    writeChange(t, Difference::ReclaimChanged, DifferenceSource::ReclaimChanged, record.day("FIRST_DAY"));
  if (reduces()) writeReduction(t);
  return record.integer("NO_ID");
}

void RecordCorrection::writeDifference(Transaction &t, qint64 NO_ID, Difference::Code what,
    DifferenceSource::Code source, const Parameters &figures) {
  addRow(t, "RENTARU_SAGAKU",
      Parameters{{"DEN_NO", NO_ID}, {"CT_F", what}, {"DEN_SYURUI_F", source}, {"CODE", record["HON_CODE"]},
          {"NAME", card["NAME"]}, {"HIHOKENNNO", card["HIHOKENNNO"]}, {"SYAIN", record["SYAIN"]},
          {"SYAIN_CODE", record["SYAIN_CODE"]}} +
          figures);
}

void RecordCorrection::writeChange(
    Transaction &t, Difference::Code what, DifferenceSource::Code source, QDate day) {
  const bool isNew = kind == NewTemporary;
  if (!isNew && !totalsChanged()) return;
  writeDifference(t, record.integer("NO_ID"), what, source,
      {{"NYURIXYOKU_DAY", day},
          {"RIYUU", isNew ? "臨時伝票分" + month().text() + "提供分" : typed.text("RIYUU")},
          {"URIAGE_F", isNew ? Value(Mark::On) : Value()}, {"HENKOUMAE_URIAGE", before.sales},
          {"HENKOUGO_URIAGE", sales()}, {"URIAGE_SAGAKU", sales() - before.sales},
          {"HENKOUMAE_RIEKI", before.profit}, {"HENKOUGO_RIEKI", total("M_RIEKI")},
          {"RIEKI_SAGAKU", total("M_RIEKI") - before.profit}});
}

// Holds

static void listHold(Transaction &t, const Row &record, const Row &typed, const QString &reason) {
  const Month deadline = deadlineIn(typed);
  addRow(t, "HORIXYU_RIST",
      {{"KIGEN_NEN", deadline.year}, {"KIGEN_TUKI", deadline.month}, {"KIGEN_DAY", deadline.first()},
          {"D_N", record["NO_ID"]}, {"HON_CODE", record["HON_CODE"]}, {"NAME", record["NAME"]},
          {"NEN", record["NEN"]}, {"TUKI", record["TUKI"]}, {"FB_F", HoldRow::Held}, {"FB_MESSAGE", reason},
          {"H_DAY", Clock::today()}, {"HORIXYU_KIKAN", 0}});
}

void RecordCorrection::writeHold(Transaction &t) {
  t.run("delete from HORIXYU_RIST where D_N = :NO", {{"NO", record["NO_ID"]}});
  if (holds()) listHold(t, record.row(), typed.row(), typed.text("FB_MESSAGE"));
  qint64 free = opened.integer("AKA_KURO_F");
  if (free == RecordKind::Held)
    free =
        opened.integer("SAI_GEN_F") == Correction::Temporary ? RecordKind::Temporary : RecordKind::Ordinary;
  put(record, 0,
      {{"AKA_KURO_F", holds() ? RecordKind::Held : free}, {"HORIXYU_F", holds() ? Hold::Held : Hold::None}});
}

qint64 RecordCorrection::writeHoldDecision(Transaction &t) {
  const Month claimed = claimMonth();
  t.run("delete from HORIXYU_RIST where D_N = :NO", {{"NO", record["NO_ID"]}});
  if (holds()) listHold(t, record.row(), typed.row(), "任意保留");
  put(record, 0,
      inClaimMonth(claimed) + Parameters{{"AKA_KURO_F", holds() ? RecordKind::Held : RecordKind::HoldClaimed},
                                  {"HORIXYU_F", holds() ? Hold::Held : Hold::None}});
  for (int i = 0; i < lines.size(); ++i) {
    lines.copy(i, card.row(),
        {{"NINTEI_F", "KAIGONINTEI"}, {"KAIGONINTEI_DAY1", "KAIGONINTEI_DAY1"},
            {"KAIGONINTEI_DAY2", "KAIGONINTEI_KIKAN_END"}});
    put(lines, i, inClaimMonth(claimed));
    if (holds()) continue;
    // Their day stays: it is that of the sale, by which the analyses count them.
    put(lines, i, {{"RIYOU_SEIKYU_DAY", Clock::today()}, {"KOKUHO_SEIKYU_F", LineClaim::Claimed}});
  }
  record.apply(t);
  lines.apply(t);
  return record.integer("NO_ID");
}

void changeDeadline(Transaction &t, qint64 heldRecord, Month deadline, const QString &reason) {
  const Parameters p{{"NO", heldRecord}, {"NEN", deadline.year}, {"TUKI", deadline.month},
      {"FIRST", deadline.first()}, {"REASON", reason}};
  revise(t, "SERVICE_MASTER", "NO_ID = :NO", p);
  if (!t.run("update HORIXYU_RIST set KIGEN_NEN = :NEN, KIGEN_TUKI = :TUKI, KIGEN_DAY = :FIRST,"
             " FB_MESSAGE = :REASON where D_N = :NO",
          p))
    throw Refused("この実績は、保留中ではありません。");
}

// What last month's correction says of the rentals also holds for the months that follow.
void RecordCorrection::writeRentals(Transaction &t) {
  static const QStringList ending{"END", "END_F", "RENTARU_SYURIXYOU_DAY", "SYURIYOURIYU", "SYUIYOU_CODE",
      "HIKIAGE_DAY", "HIKIAGE_TIME", "HIKI_TAN_F", "HIKI_BUNRUI_F", "HIKI_NAME", "HIKI_YUBIN", "HIKI_ADRESS",
      "HIKI_TATEMONO", "HIKI_TEL"};
  const PickupOrigin origin{ScheduleSource::Claim, record.integer("NO_ID")};
  const Parameters user{{"USER", record["HON_CODE"]}};
  for (const Decision &d : decisions) recordDecision(t, record.integer("HON_CODE"), d, origin);
  for (const Edited &line : lines.edited()) {  // a single line's end, or one that was taken back
    const bool differs =
        std::ranges::any_of(ending, [&](const QString &c) { return line[c] != line.was[c]; });
    const bool decided =
        line.integer("ended with all") || (differs && (hasEnded(line) || hasEnded(line.was)));
    if (!line.integer("SUBNO_ID") || !decided) continue;
    const Parameters own{{"LINE", line["SUBNO_ID"]}};
    revise(t, "DEN_MAIN", "DEN_NO = (select DEN_NO from DEN_SUB where NO_ID = :LINE)", own);
    Record rented("DEN_SUB"), now("HON_MASTER");
    rented.load(t, "select * from DEN_SUB where NO_ID = :LINE", own);
    if (!rented.size()) continue;
    for (const QString &column : ending)
      if (!hasEnded(line) || line.has(column)) rented.set(column, line[column]);
    if (!hasEnded(line)) {
      now.load(t, "select * from HON_MASTER where HON_CODE = :USER", user);
      runOnInFull(rented, 0, now.integer("HOKEN_RITU"));
      rentAgain(now, rented);
      now.apply(t);
    }
    rented.apply(t);
    requestPickups(t, {line.integer("SUBNO_ID")}, origin);
  }
}

// The federation

// What the federation has still to take back counts as gone
// already. That is usually all it paid; a rest stays paid.
static void anticipateWithdrawal(Transaction &t, Record &claim, const Value &paidRecord) {
  const Row back = t.row(R"(
      select sum(KOKUHO_SEIKYU) INSURANCE, sum(KOUHI_SEIKYU) FUNDS from SEIKYU_NYUKIN_HOKAN
      where D_N = :NO and HENREI_F = :TAKEN_BACK and NYUKIN_SYORI_DAY is null)",
      {{"NO", paidRecord}, {"TAKEN_BACK", Verdict::TakenBack}});
  const Yen insurance = claim.integer("KOKU_NYUKIN") + back.integer("INSURANCE");
  const Yen funds = claim.integer("KOUHI_NYUKIN") + back.integer("FUNDS");
  put(claim, 0,
      {{"KOKU_NYUKIN", insurance}, {"KOUHI_NYUKIN", funds}, {"KOKUKOUNYUKIN_GOUKEI", insurance + funds}});
}

void RecordCorrection::writeClaim(Transaction &t, qint64 NO_ID) {
  Record data("SEIKYU_DATA");  // as it is now: a payment may have come in meanwhile
  data.load(t, "select * from SEIKYU_DATA where NO_ID = :NO", {{"NO", claim["NO_ID"]}});
  if (!data.size()) return;  // not built yet
  if (kind == TakenBack) anticipateWithdrawal(t, data, record["NO_ID"]);
  const Yen insurance = total("KOKUHO_SEIKYU"), funds = total("KOUHI_SEIKYU");
  const Yen insuranceOpen = insurance - data.integer("KOKU_NYUKIN"),
            fundsOpen = funds - data.integer("KOUHI_NYUKIN");
  const bool open = kind == TakenBack || insuranceOpen + fundsOpen > 0;
  data.copy(
      record.row(), {{"TANI", "TANI2"}, {"SERVICE_DAY", "SERVICE_DAY"}, {"SEIKATUHOGO_F", "SEIKATUHOGO_F"},
                        {"HIYOU_F", "HIYOU_F"}, {"HOKENNO", "HOKENO"}, {"HIHOKENNNO", "HIHOKENNNO"},
                        {"SEIKYU", "GOUKEI_SEIKYU"}, {"RIYOU_SEIKYU", "RIYOUSA_SEIKYU"}, {"SYAIN", "SYAIN"},
                        {"SYAIN_CODE", "SYAIN_CODE"}, {"M_NEN", "M_NEN"}, {"M_TUKI", "M_TUKI"}});
  put(data, 0,
      {{"D_N", NO_ID}, {"HOKEN2", record.text("HOKENNO") + "-" + record.text("HIHOKENNNO")},
          {"KOKUHO_SEIKYU", insurance}, {"KOUHI_SEIKYU", funds}, {"KOKUKOUHI_SEIKYU", insurance + funds},
          {"KOKUHO_ZAN", insuranceOpen}, {"KOUHI_ZAN", fundsOpen},
          {"KOKUKOUHI_ZAN", insuranceOpen + fundsOpen},
          {"NYUKIN_F", open ? ClaimPayment::Open : ClaimPayment::Paid},
          {"SAISEI", reduces() ? "減額" : "再請求"}});
  const Month claimed = claimMonth(), paid = claimed + 1;
  if (!claimed.year)  // held: no money is expected
    put(data, 0, {{"J_DAY", {}}, {"KN_NEN", {}}, {"KN_TUKI", {}}, {"SYUKIN_DAY", {}}});
  else if (!reduces() || !data.has("J_DAY"))
    put(data, 0,
        {{"J_DAY", claimed.first()}, {"KN_NEN", paid.year}, {"KN_TUKI", paid.month},
            {"SYUKIN_DAY", paid.first().addDays(24)}});
  data.apply(t);
}

// No balance counts this row: the black record has lowered the sales.
void RecordCorrection::writeReduction(Transaction &t) {
  const Yen insuranceLess = before.insurance - total("KOKUHO_SEIKYU"),
            fundsLess = before.funds - total("KOUHI_SEIKYU");
  const Yen insuranceOpen = claim.integer("KOKUHO_ZAN"), fundsOpen = claim.integer("KOUHI_ZAN");
  const Yen less = insuranceLess + fundsLess, open = insuranceOpen + fundsOpen;
  Record payment("NYUKIN-MASTER");
  payment.start();
  payment.copy(
      card.row(), {{"HON_CODE", "HON_CODE"}, {"NAME", "NAME"}, {"ADDRESS", "ADDRESS"}, {"TEL", "TEL"}});
  payment.copy(
      record.row(), {{"NO_ID", "DEN_NO"}, {"SYAIN", "SYAIN"}, {"SYAIN_CODE", "SYAINCODE"},
                        {"SYAIN", "NYUKIN_SYAIN"}, {"SYAIN_CODE", "NYUKIN_SYAINCODE"}, {"M_NEN", "M_NEN"},
                        {"M_TUKI", "M_TUKI"}, {"NEN", "NEN"}, {"TUKI", "TUKI"}, {"HOKENNO", "HOKENNO"},
                        {"HIHOKENNNO", "HIHOKENNNO"}, {"SAGAKU_RIYU", "TEKIYOU"}});
  put(payment, 0,
      {{"NYUDEN_NO", newNumber(t)}, {"SHON_CODE", Debtor::Federation},
          {"SNAME", ("国保連(" + card.text("NAME").trimmed() + "分)").left(payment.column("SNAME").length)},
          {"KOKUHO_SEIKYU", insuranceOpen + insuranceLess}, {"KOUHI_SEIKYU", fundsOpen + fundsLess},
          {"GM_ZENSEIKIXYUZAN", open + less}, {"ZEN_SEIKYUZAN", open + less}, {"KOKU_NEBIKI", insuranceLess},
          {"KOU_NEBIKI", fundsLess}, {"M_NYUKINGAKU", 0}, {"M_SYUKINNEBIKI", less}, {"M_SYUKINNSOUSAI", 0},
          {"M_NYUKINGOUKEI", less}, {"KOKUHO_ZAN", insuranceOpen}, {"KOUHI_ZAN", fundsOpen},
          {"GM_SEIKXYUZAN", open}, {"GM_SEIKYUGAKU", 0}, {"NYUKINSYURUI", "国保値引"},
          {"NYUKINSYURUI_F", FederationPayment::Reduction}, {"AKAKURO_F", PaymentKind::Reduction},
          {"KENMEI_F", Business::Rental}, {"KOKUHO_F", Payer::Federation}, {"CRE_F", Credit::None},
          {"NYURIXYOKU_DAY", Clock::today()}, {"NYUKIN_DAY2", Clock::today()}});
  payment.apply(t);
}

void RecordCorrection::answerVerdict(Transaction &t, qint64 NO_ID) {
  const bool settled = total("KOKUHO_SEIKYU") + total("KOUHI_SEIKYU") == 0 && !(kind == Reclaim && reduces());
  const bool pending = record.integer("NIN_SINSEI_F") == Certification::Pending;
  const auto unlessSettled = [=](VerdictState::Code state) {
    return settled ? VerdictState::Settled : state;
  };
  put(verdict, 0,
      inClaimMonth(claimMonth()) +
          Parameters{{"D_N", NO_ID}, {"AKA_KURO_F", VerdictAnswer::Corrected}, {"FUBI_TAIYOU", "画面で修正"},
              {"FUBI_SINTIXYOKU", kind == TakenBack ? "請求済み"
                                  : pending         ? "修正済保留中"
                                                    : "修正済み"},
              {"HORIXYU_F", record["NIN_SINSEI_F"]}, {"NIXYURIXYOKU_DAY", Clock::today()},
              {"KAKUNIN_F",
                  unlessSettled(kind == TakenBack ? VerdictState::Open : VerdictState::Confirmed)}});
  if (kind == Reclaim) verdict.set("KAGO_KANRIXYOU_F", unlessSettled(VerdictState::Open));
  if (!verdict.isNew(0)) verdict.apply(t);
}
