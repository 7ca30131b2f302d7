// One user's service record while it is corrected: changed
// in memory, written in one save. docs/monthly-claim.md
#pragma once
#include "app/working_dates.h"
#include "claims/codes.h"
#include "claims/monthly/by_hand.h"
#include "rental/lines/running_rentals.h"

struct CorrectionForm;
namespace Correcting {  // corrections.cpp says what each of them shows, refuses and writes
// In place, while the record is not booked
extern const CorrectionForm LastMonth;     // between confirmation and build; it may be held
extern const CorrectionForm NewTemporary;  // a month that was not claimed for this user
extern const CorrectionForm Temporary;
extern const CorrectionForm Reclaim;    // the black record of a re-claim or a reduction
extern const CorrectionForm FreshHold;  // of the month being claimed: only claimed or kept
// By a red and a black record
extern const CorrectionForm Returned;   // or assessed, or held by the federation
extern const CorrectionForm Resent;     // after a return: its record was right, and stays as it was
extern const CorrectionForm TakenBack;  // an over/under decision: the federation takes its payment back
extern const CorrectionForm HeldMonth;  // an older hold of the office
extern const CorrectionForm PaidAlone;  // its user has paid all, and perhaps he is insured
}  // namespace Correcting

namespace Chosen {  // "chosen": what the person has decided on
enum Code : qint64 { Hold = 1, Claim = 2, ClaimOfHeld = 3, Reclaim = 4 };
}
inline const Choices chosenWords{{Chosen::Hold, "保留"}, {Chosen::Claim, "請求"},
    {Chosen::ClaimOfHeld, "請求確認"}, {Chosen::Reclaim, "再請求"}};

class RecordCorrection : public RentedMonth {
public:
  explicit RecordCorrection(const CorrectionForm &, qint64 NO_ID = 0, qint64 decisionLine = 0);

  const CorrectionForm &form;
  const Cycle cycle = Cycle::read();
  // As it will be: of red and black, the black one. With the month's office and care manager
  Record record{"SERVICE_MASTER"};
  // The decision line that is answered, with the note on it; may be blank
  Record verdict{"SINSA_ZOUGEN_NAIYOU"};
  Record claim{"SEIKYU_DATA"};  // to be shown: what was paid, and what the lines leave open
  Record typed;  // RIYUU of a changed total; a hold's KIGEN_NEN, KIGEN_TUKI and FB_MESSAGE; "chosen"

  Yen total(const QString &column) const { return lines.total(column).rounded(); }
  bool holds() const { return typed.integer("chosen") == Chosen::Hold; }
  bool isOwnHold() const;      // or may become one: the office alone decides when it is claimed
  bool reduces() const;        // nothing is claimed again
  QString outcome() const;     // as the claim's lists call it
  bool totalsChanged() const;  // since it was opened
  bool endedRental = false;    // by its save

  void chooseUser(qint64 HON_CODE);  // of a new temporary voucher
  void rereadCard();                 // also of another month; what was only changed here stays
  void hold();
  void chooseClaim();  // of what the office holds: with the certification that has come meanwhile
  void chooseReclaim();
  bool isWaitingReclaim() const;  // for a certification: only chooseReclaim claims it

  void requireCorrectable(Transaction &) const;  // by this form, also of the user and month that were chosen
  void addLine(const Row &voucherLine);
  void setPeriod(int line, Period::Code);  // as its dialog would
  void removeLine(int line);
  void decide(Decision) override;

  void check();                        // what its save refuses
  QString questionAboutShare() const;  // by the save; empty where the month keeps its own
  struct Left {
    QString word;
    Parameters values;  // by the card's columns
  };
  QList<Left> leftOnCard() const;            // what was corrected for this month alone, by the card's columns
  QList<WrongRental> leftOnRentals() const;  // goods that are still rented as was found wrong here
  qint64 leftOnNextRecord() const;           // the month that is sent next, where it still says so
  qint64 write(Transaction &);               // gives the number of the valid record

  // What a save can do; a form names its steps in their order
  void replaceEmptied(Transaction &);  // a record of the same month that was corrected to nothing
  void keepHold(Transaction &);        // lists it, or takes it off the list
  void claimHeld(Transaction &);       // with the month that is claimed now
  void reckon(Transaction &);  // the record takes the sums of its lines, and the lines what the record says
  void moveLines(Transaction &);  // their delivery notes are out
  void takeFromCard(Transaction &);
  void billAgain(Transaction &);  // where the user's share has changed
  void store(Transaction &);
  void storeCard(Transaction &);
  void changeRentals(Transaction &);   // the voucher lines, by what has ended, stopped or gone on
  void noteDifference(Transaction &);  // of the sales
  void noteReduction(Transaction &);   // as a payment of the federation
  void replace(Transaction &);         // by a red and a black record
  void storeClaim(Transaction &);
  void answerVerdict(Transaction &);

private:
  void explain(const QString &why) override { typed.set("RIYUU", why); }
  Row opened, proposed, openedCard;
  QList<Row> told;  // its lines, as it was opened
  Row cardThen;     // what the card said in that month
  struct {
    Yen sales = 0, profit = 0, usersShare = 0, insurance = 0, funds = 0;
  } before;
  bool loading = false;
  qint64 valid = 0;  // the record that the save leaves

  void load(qint64 NO_ID, qint64 decisionLine);
  void readCard(qint64 HON_CODE);
  QList<Left> leftAsItWas(const Row &later) const;  // by the card's columns
  QList<WrongRental> leftIn(const Rows &later) const;
  bool livesOtherwise(Month later) const;             // by what is said here of stays and ends
  std::optional<Row> saidAgainIn(Month later) const;  // its record, where that still says so
  void tellOfLaterClaims(Transaction &) const;        // which may be as wrong, and where nobody would look
  void showPickups();
  void readStays();
  void startLife();
  Stays knownStays() const;
  QString addReturned(const Stays &before);
  void startTemporary();
  void takeCertification();
  void loadVerdict(qint64 decisionLine);
  void bindTerms();
  void bindRules();
  bool givesShare() const;  // the month had none that its claim could go by
  Yen chargesMore() const { return total("RIYOUSA_SEIKYU") - before.usersShare; }
  Row asVoucherLine(const Row &line) const override;
  void readLine(int line, const Row &voucherLine) override;
  void fill(int line, const Row &voucherLine);
  void describe(int line, int count) override;  // and charges them, where the form has its own way
  void showEnd();                               // none while a line runs on
  void reckonOpen();
  // What he has rented since this month began, and has got by that day
  Rows atHome(QDate last = {9999, 12, 31}) const;
  // Which of it a line tells of: by its number, or where it was typed by hand, by its product
  std::optional<Row> rentedAs(const Row &line, const Rows &atHome) const;
  Stays staysSaid() const;  // all that are known, with what is said here
  QList<Edited> correctedEnds() const;
  void askWhetherHeIsBack(Transaction &);
  void askWhetherHeWasThere(Transaction &);
  void askWhatElseEnded(Transaction &);
  Yen sales() const { return total("M_SEIKYU") - total("M_ZEIGAKU"); }
  Month claimMonth() const;  // 0/0 when held
  void noteSales(Transaction &, qint64 NO_ID, const Parameters &figures);
};

qint64 recordOfMonth(qint64 HON_CODE, Month served);  // the latest valid one; refuses without one

// How the correction of a temporary voucher prices a line.
// Unlike MEISAI_KEISAN it leaves included tax in the amount.
void chargeTemporaryLine(RowSet &lines, int row, qint64 HOKEN_RITU);
