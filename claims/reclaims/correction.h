// One user's service record while it is corrected: changed
// in memory, written in one save. docs/monthly-claim.md
#pragma once
#include "app/working_dates.h"
#include "claims/codes.h"
#include "rental/lines/decision.h"

enum class Correcting {
  // In place, while the record is not booked
  LastMonth,     // between confirmation and build; it may be held
  NewTemporary,  // a month that was not claimed for this user
  Temporary,
  Reclaim,    // the black record of a re-claim or a reduction
  FreshHold,  // of the month being claimed: only claimed or kept
  // By a red and a black record
  Returned,   // or assessed, or held by the federation
  TakenBack,  // an over/under decision: the federation takes its payment back
  HeldMonth,  // an older hold of the office
};

class RecordCorrection {
public:
  explicit RecordCorrection(Correcting, qint64 NO_ID = 0, qint64 decisionLine = 0);

  const Correcting kind;
  const Cycle cycle = Cycle::read();
  Record record{"SERVICE_MASTER"};  // as it will be: of red and black, the black one
  RowSet lines{
      "SERVICE_TEIKYOU"};     // with "kakunin" ("確認" asks for an OK, "OK" has it) and the pickup address
  Record card{"HON_MASTER"};  // with "age"; not written by red and black
  Record verdict{
      "SINSA_ZOUGEN_NAIYOU"};   // the decision line that is answered, with the note on it; may be blank
  Record claim{"SEIKYU_DATA"};  // to be shown: what was paid, and what the lines leave open
  // RIYUU of a changed total; a hold's KIGEN_NEN, KIGEN_TUKI
  // and FB_MESSAGE; "chosen": what the person has decided on
  Record typed;

  std::function<void(QString)> tell = [](const QString &) {};  // what the person has to know

  bool isRedAndBlack() const { return kind >= Correcting::Returned; }
  bool isVoucher() const {
    return kind <= Correcting::Temporary;
  }  // it shows and checks how the user pays, too
  bool answersVerdict() const {
    return !isVoucher() && kind != Correcting::FreshHold && kind != Correcting::HeldMonth;
  }
  Month month() const { return Month(int(record.integer("NEN")), int(record.integer("TUKI"))); }
  Yen total(const QString &column) const { return lines.total(column).rounded(); }
  bool holds() const { return typed.text("chosen") == "保留"; }
  bool reduces() const;
  bool endsRental() const;

  void chooseUser(qint64 HON_CODE);  // of a new temporary voucher
  void rereadCard();                 // what was changed here stays
  void hold();                       // refuses without a deadline
  void chooseReclaim();

  void handTerms() const;  // what every dialog reads: the month, the record's share, the addresses
  void addLine();          // from the data module
  void takeLine(int line);
  void setPeriod(int line, Period::Code);  // as its dialog would
  void removeLine(int line);
  void decide(const Decision &);  // every line then asks for an OK

  void check();                 // refuses what can't be saved
  qint64 write(Transaction &);  // gives the number of the valid record

private:
  Row opened, openedCard;
  struct {
    Yen sales = 0, profit = 0, usersShare = 0, insurance = 0, funds = 0;
  } before;
  QList<Decision> decisions;
  bool loading = false;

  void load(qint64 NO_ID);
  void startTemporary();
  void loadVerdict(qint64 decisionLine);
  void bindRules();
  void bindChecks();
  void askForOk(const QString &why, const QString &changedColumn = {});
  void readDialog(int line);
  void changed(int line, int count = 1);
  void restate(int line, const Row &words);
  void reckonOpen();
  Yen sales() const { return total("M_SEIKYU") - total("M_ZEIGAKU"); }
  bool totalsChanged() const { return sales() != before.sales || total("M_RIEKI") != before.profit; }

  void requireCorrectable(Transaction &) const;
  QList<Case> voucherRefusals() const;
  QList<Case> cardRefusals() const;
  QList<Case> reclaimRefusals() const;

  Month claimMonth() const;  // 0/0 when held
  void finish();
  qint64 writeRedAndBlack(Transaction &);
  qint64 writeInPlace(Transaction &);
  qint64 writeHoldDecision(Transaction &);
  void writeHold(Transaction &);
  void writeRentals(Transaction &);
  void writeDifference(
      Transaction &, qint64 NO_ID, Difference::Code, DifferenceSource::Code, const Parameters &);
  void writeChange(Transaction &, Difference::Code, DifferenceSource::Code, QDate);
  void writeClaim(Transaction &, qint64 NO_ID);
  void writeReduction(Transaction &);
  void answerVerdict(Transaction &, qint64 NO_ID);
};

// How the correction of a temporary voucher prices a line.
// Unlike MEISAI_KEISAN it leaves included tax in the amount.
void chargeTemporaryLine(RowSet &lines, int row, qint64 HOKEN_RITU);

Month deadlineIn(const Row &hold);  // refuses while KIGEN_NEN or KIGEN_TUKI is empty
void changeDeadline(Transaction &, qint64 heldRecord, Month deadline, const QString &reason);
