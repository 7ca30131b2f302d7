// What a correction stores. It books no sale and no bill:
// the next build takes every record that is not booked yet.
#include "app/numbers.h"
#include "claims/balance.h"
#include "claims/monthly/records.h"
#include "claims/repeated.h"
#include "correction_form.h"
#include "customers/billing.h"
#include "customers/handover.h"
#include "customers/user.h"
#include "deadline.h"
#include "payments/codes.h"
#include "vouchers/charge.h"
#include "vouchers/purchase.h"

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
  if (!reduces()) return holds() ? Month() : cycle.claimMonth();
  const Month stored = monthOf(opened, "M");
  return stored.year ? stored : monthOf(verdict.row(), "SINSA");  // where the federation pays it
}

qint64 RecordCorrection::write(Transaction &t) {
  check();
  Cycle::locked(t).requireNoBuildSince(cycle);
  requireCorrectable(t);
  askAboutExchanges(t);
  if (chargesMore() < 0) refuseWrittenOff(t, record["HON_CODE"], month(), total("RIYOUSA_SEIKYU"));
  if (chargesMore() > 0) collectWhatIsRaised(t, record.integer("HON_CODE"));
  record.lockAsRead(t);
  askAboutPickups(t);
  t.confirm("負担率の確認", questionAboutShare(), "HOKEN_RITU");
  askWhetherHeIsBack(t);
  askWhetherHeWasThere(t);
  askWhatElseEnded(t);
  const QList<BillCorrection> same = saidByHand(t, record.row(), chargesMore());
  tellOfLaterClaims(t);
  const Stays before = staysOf(t, record.integer("HON_CODE"));
  for (const CorrectionStep step : form.write) (this->*step)(t);
  confirmOlderDays(t, before);
  counterByHand(t, record.row(), same);
  restateClaim(t, record.row());
  restatePurchases(t, record["HON_CODE"]);
  return valid;
}

void RecordCorrection::reckon(Transaction &t) {
  static const ColumnMap sums{{"TANI2", "TANI"}, {"M_KINGAKU", "URIAGE"}, {"KOKUHO_SEIKYU", "KOKUHO_SEIKYU"},
      {"KOUHI_SEIKYU", "KOUHI_SEIKYU"}, {"RIYOUSA_SEIKYU", "RIYOU_SEIKYU"}, {"M_RIEKI", "RIEKI"},
      {"M_ZEIGAKU", "ZEI"}, {"M_SEIKYU", "SEIKYU"}, {"SOTO_ZEI", "SOTO_ZEI"}, {"UTI_ZEI", "UTI_ZEI"},
      {"SOTO_URIAGE", "SOTO_URIAGE"}, {"UTI_URIAGE", "UTI_URIAGE"}, {"HIKAZEI_URIAGE", "HIKAZEI_URIAGE"}};
  if (record["HIHOKENNNO"] != (record.isNew(0) ? proposed : opened)["HIHOKENNNO"])
    completeNumber(t, record, "HIHOKENNNO");
  put(record, 0, inClaimMonth(claimMonth()));
  if (form.replaced || record.isNew(0)) record.set("FIRST_DAY", cycle.correctionDay());
  showEnd();
  const bool black = form.replaced || record.integer("AKA_KURO_F") == RecordKind::Black;
  for (int i = 0; i < lines.size(); ++i) {
    repeatRecord(lines, i, record.row());
    put(lines, i,
        {{"NAME", record["NAME"]}, {"SUBINDEX", i + 1}, {"MUKOU_F", Validity::Valid},
            {"AKA_KURO_F", black ? Colour::Black : Colour::Ordinary},
            {"KOKUHO_SEIKYU_F", reduces() ? LineClaim::Withdrawn : LineClaim::Claimed}});
    splitSales(lines, i);
  }
  for (const auto &[ofLines, sum] : sums) record.set(sum, total(ofLines));
  if (record.integer("GENDOTANI") >= total("TANI2")) record.set("GEND_F", PlanUnits::Enough);
}

void RecordCorrection::takeFromCard(Transaction &) {  // who is billed, and how he pays
  for (const char *column : {"SHON_CODE", "SNAME", "SYUBIN", "SADDRESS", "STATEMONO", "STEL", "SIHARA_F",
           "SYUKIN", "BANK_CODE", "GINKOU_MEI", "BANK_SITENCODE", "GINKOU_SYUTENMEI", "GINKOU_YOKINSYURUI",
           "GINKOU_KOUZANO", "KOZA_NAME"})
    record.set(column, card[column]);
}

void RecordCorrection::moveLines(Transaction &) {
  for (int i = 0; i < lines.size(); ++i) lines.set(i, "NOUHIN_F", DeliveryNote::Issued);
}

void RecordCorrection::replace(Transaction &t) {
  const Replacement &r = *form.replaced;
  const QDate day = cycle.correctionDay();
  const Parameters claimed{{"NO", record["NO_ID"]}, {"VOID", Validity::Superseded}};
  const Parameters dated{{"FIRST_DAY", day},
      {"RIYOU_SEIKYU_DAY", total("RIYOUSA_SEIKYU") == before.usersShare ? Value() : Value(day)}};
  const Parameters fresh{{"HORIXYU_F", Hold::None}, {"TOUGETU_SEIKIXYU_F", ClaimedWhen::Later},
      {"NYURIXYOKU_DAY", Clock::today()}, {"HORIXYU_SEIKYU_F", {}}, {"SEIKIXYU_HORIXYU_F", {}}};
  Parameters ofBlack = fresh + Parameters{{"AKA_KURO_F", RecordKind::Black}} + r.ofBlack;
  if (reduces()) ofBlack << Parameter{"SAI_GEN_F", Correction::Reduction};
  t.run("update SERVICE_MASTER set MUKOU_F = :VOID where NO_ID = :NO", claimed);
  t.run("update SERVICE_TEIKYOU set MUKOU_F = :VOID where D_N = :NO", claimed);
  t.run("delete from HORIXYU_RIST where D_N = :NO", claimed);
  const qint64 red = addRedRecord(t, record.integer("NO_ID"),
      dated + inClaimMonth(reduces() ? claimMonth() : cycle.claimMonth()),
      fresh + Parameters{{"SERVICE_DAY", {}}} + r.ofRed);
  const Row corrected = record.row();
  valid = addRow(t, record.table, dated + ofBlack, &corrected).integer("NO_ID");
  for (const Row &line : lines.all()) addRow(t, lines.table, dated + Parameters{{"D_N", valid}}, &line);
  if (r.takesExpected) {
    const Parameters given = claimed + Parameters{{"BLACK", valid}};
    t.run("update SEIKYU_NYUKIN_HOKAN set D_N = :BLACK where D_N = :NO", given);
    // The federation may have been asked to take the claim back: it will take it as it stands now.
    t.run(R"(update SINSA_ZOUGEN_NAIYOU set D_N = :BLACK, TANI = :UNITS, KAKUTEI_TANI = :UNITS,
               KOKU_SEIKYU = :INSURANCE, KOU_SEIKYU = :FUNDS
             where D_N = :NO and HENREI_F = :APPLIED and AKA_KURO_F <> :CORRECTED)",
        given + Parameters{{"UNITS", total("TANI2")}, {"INSURANCE", total("KOKUHO_SEIKYU")},
                    {"FUNDS", total("KOUHI_SEIKYU")}, {"APPLIED", Verdict::AppliedFor},
                    {"CORRECTED", VerdictAnswer::Corrected}});
  }

  const auto newSales = [&](const QString &colour, Yen sales, Yen profit) -> Parameters {
    return {{"RIYUU", colour}, {"NYURIXYOKU_DAY", day}, {"HENKOUGO_URIAGE", sales}, {"URIAGE_SAGAKU", sales},
        {"HENKOUGO_RIEKI", profit}, {"RIEKI_SAGAKU", profit}, {"URIAGE_F", Mark::On}};
  };
  noteSales(t, red,
      newSales("赤伝票分" + month().text() + r.red, -before.sales, -before.profit) +
          Parameters{{"CT_F", Difference::Red}, {"DEN_SYURUI_F", DifferenceSource::Red},
              {"SYAIN", opened["SYAIN"]}, {"SYAIN_CODE", opened["SYAIN_CODE"]}});
  noteSales(t, valid,
      newSales("黒伝票分" + month().text() + (reduces() ? "提供分" : r.black), sales(), total("M_RIEKI")) +
          Parameters{{"CT_F", Difference::Black}, {"DEN_SYURUI_F", DifferenceSource::Black}});
}

// The user's share has changed on a bill that he may have had. All red and black ones of the month stand on
// his next one together, or not at all once they leave his share as it was billed.
void RecordCorrection::billAgain(Transaction &t) {
  const Yen less = before.usersShare - total("RIYOUSA_SEIKYU");
  if (!less) return;
  const QString others = R"(
      SERVICE_MIKEIJOU
      where HON_CODE = :USER and NEN + 0 = :NEN and TUKI = :TUKI and AKA_KURO_F in (:RED, :BLACK)
        and NO_ID <> :ITSELF)";
  Parameters given{{"USER", record["HON_CODE"]}, {"NEN", record["NEN"]}, {"TUKI", record["TUKI"]},
      {"RED", RecordKind::Red}, {"BLACK", RecordKind::Black}, {"ITSELF", record["NO_ID"]}};
  const bool asBilled =
      t.integer("select sum(RIYOU_SEIKYU) from " + others, given) + total("RIYOUSA_SEIKYU") == 0;
  const Value day = asBilled ? Value() : record["FIRST_DAY"];
  t.run(
      "update SERVICE_TEIKYOU set RIYOU_SEIKYU_DAY = :DAY where HON_CODE = :USER"
      " and D_N in (select NO_ID from " +
          others + ")",
      given << Parameter{"DAY", day});
  record.set("RIYOU_SEIKYU_DAY", day);
  for (int i = 0; i < lines.size(); ++i) lines.set(i, "RIYOU_SEIKYU_DAY", day);
  t.run("update HON_MASTER set NYUKIN_ZAN = coalesce(NYUKIN_ZAN, 0) + :LESS where HON_CODE = :USER",
      {{"LESS", less}, {"USER", record["HON_CODE"]}});
}

void RecordCorrection::store(Transaction &t) {
  record.apply(t);
  valid = record.integer("NO_ID");
  for (int i = 0; i < lines.size(); ++i) lines.set(i, "D_N", valid);
  lines.apply(t);
}

void RecordCorrection::storeCard(Transaction &t) { saveCard(t, card); }

void RecordCorrection::noteSales(Transaction &t, qint64 NO_ID, const Parameters &figures) {
  addRow(t, "RENTARU_SAGAKU",
      Parameters{{"DEN_NO", NO_ID}, {"CODE", record["HON_CODE"]}, {"NAME", card["NAME"]},
          {"HIHOKENNNO", card["HIHOKENNNO"]}, {"SYAIN", record["SYAIN"]},
          {"SYAIN_CODE", record["SYAIN_CODE"]}} +
          figures);
}

void RecordCorrection::noteDifference(Transaction &t) {
  const Noted &n = *form.noted;
  const bool isNew = n.what == Difference::Temporary;
  if (!isNew && !totalsChanged()) return;
  noteSales(t, valid,
      {{"CT_F", n.what}, {"DEN_SYURUI_F", n.source},
          {"NYURIXYOKU_DAY", n.onItsDay ? record["FIRST_DAY"] : Value(Clock::today())},
          {"RIYUU", isNew ? "臨時伝票分" + month().text() + "提供分" : typed.text("RIYUU")},
          {"URIAGE_F", isNew ? Value(Mark::On) : Value()}, {"HENKOUMAE_URIAGE", before.sales},
          {"HENKOUGO_URIAGE", sales()}, {"URIAGE_SAGAKU", sales() - before.sales},
          {"HENKOUMAE_RIEKI", before.profit}, {"HENKOUGO_RIEKI", total("M_RIEKI")},
          {"RIEKI_SAGAKU", total("M_RIEKI") - before.profit}});
}

void RecordCorrection::replaceEmptied(Transaction &t) {
  for (const Row &emptied :
      t.rows("select NO_ID from SERVICE_MASTER"
             " where HON_CODE = :USER and NEN + 0 = :NEN and TUKI = :TUKI and MUKOU_F = :VALID",
          {{"USER", record["HON_CODE"]}, {"NEN", record["NEN"]}, {"TUKI", record["TUKI"]},
              {"VALID", Validity::Valid}})) {
    const Parameters p{{"NO", emptied["NO_ID"]}, {"VOID", Validity::Superseded}};
    t.run("update SERVICE_MASTER set MUKOU_F = :VOID where NO_ID = :NO", p);
    t.run("delete from HORIXYU_RIST where D_N = :NO", p);
  }
}

// Holds

void RecordCorrection::keepHold(Transaction &t) {
  if (!isOwnHold()) return;
  t.run("delete from HORIXYU_RIST where D_N = :NO", {{"NO", record["NO_ID"]}});
  if (holds()) {
    const Month deadline = deadlineIn(typed.row());
    addRow(t, "HORIXYU_RIST",
        {{"KIGEN_NEN", deadline.year}, {"KIGEN_TUKI", deadline.month}, {"KIGEN_DAY", deadline.first()},
            {"D_N", record["NO_ID"]}, {"HON_CODE", record["HON_CODE"]}, {"NAME", record["NAME"]},
            {"NEN", record["NEN"]}, {"TUKI", record["TUKI"]}, {"FB_F", HoldRow::Held},
            {"FB_MESSAGE", typed["FB_MESSAGE"]}, {"H_DAY", Clock::today()}, {"HORIXYU_KIKAN", 0}});
  }
  record.set("HORIXYU_F", holds() ? Hold::Held : Hold::None);
  const qint64 kind = opened.integer("AKA_KURO_F");
  if (kind == RecordKind::Black) return;  // it is sold beside its red one
  if (holds())
    record.set("AKA_KURO_F", RecordKind::Held);
  else if (kind == RecordKind::Held)
    record.set("AKA_KURO_F",
        opened.integer("SAI_GEN_F") == Correction::Temporary ? RecordKind::Temporary : RecordKind::Ordinary);
}

void RecordCorrection::claimHeld(Transaction &) {
  if (!holds()) record.set("AKA_KURO_F", RecordKind::HoldClaimed);
}

// Those that have changed, by their rentals. Of what was decided for all at once their lines may differ in
// the pickup's day, which one of them may not need.
QList<Edited> RecordCorrection::correctedEnds() const {
  const auto hasEnded = [](const Row &line) { return line.integer("END_F") == LineEnd::Ended; };
  QDate fetched;
  for (const Decision &d : decisions)
    if (d.what == Decision::End) fetched = d.pickupDay;
  QList<Edited> all = lines.edited(), ends;
  for (int i = 0; i < lines.size(); ++i)
    if (lines.isNew(i)) {
      all << Edited{lines[i], lines[i]};
      all.last().was.values.fill({});
    }
  const Rows rentals = atHome();
  for (Edited &line : all) {
    const bool withAll = line.integer("ended with all");
    if (!withAll && !hasEnded(line) && !hasEnded(line.was)) continue;
    if (!line.integer("SUBNO_ID"))
      if (const auto rented = rentedAs(line, rentals)) line.set("SUBNO_ID", (*rented)["NO_ID"]);
    if (!line.integer("SUBNO_ID")) continue;
    if (withAll) {
      line.was.values.fill({});
      line.was.set("HIKIAGE_DAY", fetched);
    } else
      for (const QString part : {"DAY", "TIME"}) line.was.set("HIKIAGE_" + part, line["PLANNED_" + part]);
    ends << line;
  }
  return ends;
}

static bool rents(Transaction &t, const Value &HON_CODE) {
  return t.integer("select count(*) from RENTARU_TYU where HON_CODE = :USER and OWARI >= :OPEN",
      {{"USER", HON_CODE}, {"OPEN", Cycle::read().openMonth().first()}});
}

// A return of a later month can't be typed here, and whoever seems to be away is charged nothing.
void RecordCorrection::askWhetherHeIsBack(Transaction &t) {
  if (decisions.isEmpty() || decisions.last().what != Decision::Suspend) return;
  bool &isOver = decisions.last().isOver;
  isOver = false;  // a save runs again for each question
  const Stays now = staysSaid();
  isOver =
      month() < cycle.lastConfirmed() && isAway(now) && !isAway(staysOf(record.integer("HON_CODE"))) &&
      rents(t, record["HON_CODE"]) &&
      !t.asks(display(now.last().left) + "からの休止は、今も続いていますか。", "続いている", "戻っている");
}

// A temporary voucher charges a month that he seemed to be away. If he was at home, nobody has said so yet,
// and every later month is charged nothing. What was only lent to him, and has ended, tells nothing.
void RecordCorrection::askWhetherHeWasThere(Transaction &t) {
  const Stays now = staysSaid();
  if (record.integer("SAI_GEN_F") != Correction::Temporary || !isAway(now) || !rents(t, record["HON_CODE"]))
    return;
  const Rows rentals = atHome();
  QStringList goods;
  for (const Row &line : lines.all())
    if (line.integer("RENTARU_KIKAN_F") != Period::NoCharge && line.integer("END_F") != LineEnd::Ended)
      if (const auto rented = rentedAs(line, rentals); rented && isAwayAll(*rented, now, month()))
        goods << line.text("HINMEI");
  if (!goods.isEmpty())
    t.confirm("休止中の確認", display(leftOn(now)) + "から休止中です（" + goods.join("、") +
                                  "）。このままでは、これからのレンタルは請求されません。\n"
                                  "戻られた場合は、「再開」で、その日付を入力してください。");
}

// 全終了 in a record ends what stands there. Of what else he has, only a person knows.
void RecordCorrection::askWhatElseEnded(Transaction &t) {
  for (Decision &d : decisions) {
    if (d.what != Decision::End) continue;
    d.goOn.clear();
    Rows others = atHome();
    QSet<qint64> onRecord;
    for (const Row &line : lines.all())
      if (const auto rented = rentedAs(line, others)) onRecord << rented->integer("NO_ID");
    others.removeIf([&](const Row &r) {
      const bool hasEnded = r.has("RENTARU_SYURIXYOU_DAY") && r.day("RENTARU_SYURIXYOU_DAY") <= d.day;
      return hasEnded || cameOn(r) > d.day || onRecord.contains(r.integer("NO_ID"));
    });
    QString goods;
    for (const Row &r : others) goods += "\n" + r.text("HINMEI");
    if (!others.isEmpty() && !t.asks("この実績にない商品も、" + display(d.day) + "に終了しましたか。" + goods,
                                 "終了した", "続いている"))
      for (const Row &r : others) d.goOn << r.integer("NO_ID");
  }
}

// What a record says of starts, stays and ends is true of him, whichever month it tells.
void RecordCorrection::changeRentals(Transaction &t) {
  const PickupOrigin origin{ScheduleSource::Claim, valid};
  const QList<Edited> ends = correctedEnds();
  endedRental = std::ranges::any_of(ends, [](const Edited &l) {
    return l.integer("END_F") == LineEnd::Ended && l.has("HIKIAGE_DAY") &&
           (l["RENTARU_SYURIXYOU_DAY"] != l.was["RENTARU_SYURIXYOU_DAY"] ||
               l["HIKIAGE_DAY"] != l.was["HIKIAGE_DAY"]);
  });
  recordDecisions(t, record.integer("HON_CODE"), decisions, origin);
  for (const Edited &line : ends) recordEnd(t, line, month(), terms, origin);
  for (const Edited &line : lines.edited())
    if (line["RENTARU_KAISIDAY"] != line.was["RENTARU_KAISIDAY"]) recordStart(t, line);
}

// The federation

void RecordCorrection::storeClaim(Transaction &t) {
  Record data("SEIKYU_DATA");  // as it is now: a payment may have come in meanwhile
  data.load(t, "select * from SEIKYU_DATA where NO_ID = :NO", {{"NO", claim["NO_ID"]}});
  if (!data.size()) return;  // not built yet
  const Yen insurance = total("KOKUHO_SEIKYU"), funds = total("KOUHI_SEIKYU");
  data.copy(
      record.row(), {{"TANI", "TANI2"}, {"SERVICE_DAY", "SERVICE_DAY"}, {"SEIKATUHOGO_F", "SEIKATUHOGO_F"},
                        {"HIYOU_F", "HIYOU_F"}, {"HOKENNO", "HOKENO"}, {"HIHOKENNNO", "HIHOKENNNO"},
                        {"SEIKYU", "GOUKEI_SEIKYU"}, {"RIYOU_SEIKYU", "RIYOUSA_SEIKYU"}, {"SYAIN", "SYAIN"},
                        {"SYAIN_CODE", "SYAIN_CODE"}, {"M_NEN", "M_NEN"}, {"M_TUKI", "M_TUKI"}});
  put(data, 0,
      {{"D_N", valid}, {"HOKEN2", record.text("HOKENNO") + "-" + record.text("HIHOKENNNO")},
          {"KOKUHO_SEIKYU", insurance}, {"KOUHI_SEIKYU", funds}, {"SAISEI", outcome()}});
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
void RecordCorrection::noteReduction(Transaction &t) {
  const Yen insuranceLess = before.insurance - total("KOKUHO_SEIKYU"),
            fundsLess = before.funds - total("KOUHI_SEIKYU");
  if (!reduces() || (!insuranceLess && !fundsLess)) return;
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

void RecordCorrection::answerVerdict(Transaction &t) {
  if (verdict.isNew(0)) return;
  const bool settled = total("KOKUHO_SEIKYU") + total("KOUHI_SEIKYU") == 0;
  put(verdict, 0,
      inClaimMonth(claimMonth()) + Parameters{{"D_N", valid}, {"AKA_KURO_F", VerdictAnswer::Corrected},
                                       {"FUBI_TAIYOU", form.answered.done},
                                       {"FUBI_SINTIXYOKU", holds() ? "修正済保留中" : form.answered.progress},
                                       {"HORIXYU_F", record["NIN_SINSEI_F"]},
                                       {"NIXYURIXYOKU_DAY", Clock::today()},
                                       {"KAKUNIN_F", settled ? VerdictState::Settled : form.answered.state}});
  if (holds()) verdict.set("NYUKIN_YO_DAY", {});
  verdict.apply(t);
}
