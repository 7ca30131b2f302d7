// One user's service record while it is corrected: changed
// in memory, written in one save. docs/monthly-claim.md
#pragma once
#include "app/working_dates.h"
#include "claims/codes.h"
#include "claims/monthly/by_hand.h"
#include "customers/terms.h"
#include "rental/lines/decision.h"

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
extern const CorrectionForm TakenBack;  // an over/under decision: the federation takes its payment back
extern const CorrectionForm HeldMonth;  // an older hold of the office
extern const CorrectionForm PaidAlone;  // its user has paid all, and perhaps he is insured
}  // namespace Correcting

class RecordCorrection {
public:
  explicit RecordCorrection(const CorrectionForm &, qint64 NO_ID = 0, qint64 decisionLine = 0);

  const CorrectionForm &form;
  const Cycle cycle = Cycle::read();
  // As it will be: of red and black, the black one. With the month's office and care manager
  Record record{"SERVICE_MASTER"};
  // With "kakunin" ("確認" asks for an OK, "OK" has it) and the pickup address
  RowSet lines{"SERVICE_TEIKYOU"};
  Record card{"HON_MASTER"};  // with "age"
  // The decision line that is answered, with the note on it; may be blank
  Record verdict{"SINSA_ZOUGEN_NAIYOU"};
  Record claim{"SEIKYU_DATA"};  // to be shown: what was paid, and what the lines leave open
  // RIYUU of a changed total; a hold's KIGEN_NEN, KIGEN_TUKI
  // and FB_MESSAGE; "chosen": what the person has decided on
  Record typed;

  std::function<void(QString)> tell = [](const QString &) {};  // what the person has to know
  Asks asks = [](auto &&...) { return false; };

  Month month() const { return Month(int(record.integer("NEN")), int(record.integer("TUKI"))); }
  Yen total(const QString &column) const { return lines.total(column).rounded(); }
  bool holds() const { return typed.text("chosen") == "保留"; }
  bool reduces() const;         // nothing is claimed again
  QString outcome() const;      // as the claim's lists call it
  bool totalsChanged() const;   // since it was opened
  bool reachesRentals() const;  // its save: what it says of ends and stays holds for the running month, too
  bool endedRental = false;     // by its save

  void chooseUser(qint64 HON_CODE);  // of a new temporary voucher
  void rereadCard();                 // what was changed here stays
  void hold();
  void chooseReclaim();

  void handTerms() const;  // what every dialog reads: the month, the record's share, the addresses
  void requireCorrectable(Transaction &) const;  // by this form, also of the user and month that were chosen
  void handLine(int line) const;
  void addLine();  // from the data module
  void takeLine(int line);
  void setPeriod(int line, Period::Code);  // as its dialog would
  void removeLine(int line);
  void decide(Decision);                    // every line then asks for an OK
  Value daysAfter(const Decision &) const;  // the month's
  void handIf(Decision::What) const;        // for its dialog

  void check();                        // refuses what can't be saved
  QString questionAboutShare() const;  // before the save; empty where the month keeps its own
  struct Left {
    QString word;
    Parameters values;  // by the card's columns
  };
  QList<Left> leftOnCard() const;            // what was corrected for this month alone, by the card's columns
  void askAboutBills(const IsSameMatter &);  // that were corrected by hand, before the save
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
  void dateCard(Transaction &);  // when all was suspended, resumed or ended
  void storeCard(Transaction &);
  void changeRentals(Transaction &);   // the voucher lines, by what has ended, stopped or gone on
  void noteDifference(Transaction &);  // of the sales
  void noteReduction(Transaction &);   // as a payment of the federation
  void replace(Transaction &);         // by a red and a black record
  void storeClaim(Transaction &);
  void answerVerdict(Transaction &);

private:
  Row opened, openedCard;
  Terms terms;  // by which the lines are charged
  struct {
    Yen sales = 0, profit = 0, usersShare = 0, insurance = 0, funds = 0;
  } before;
  QList<BillCorrection> billsThatSaySo;  // since they were corrected by hand
  QList<Decision> decisions;
  Stays stays;                     // as far as the month's end
  Record days{"HON_RENTARU_DAY"};  // what the month is charged as by the last of them
  qint64 typedDays() const;
  void countDays(qint64 typed);
  bool loading = false;
  qint64 valid = 0;  // the record that the save leaves

  void load(qint64 NO_ID, qint64 decisionLine);
  void showPickups();
  void readStays();
  Stays knownStays() const;
  void addReturned(const Stays &before);
  void startTemporary();
  void loadVerdict(qint64 decisionLine);
  void bindTerms();
  void bindRules();
  void askForOk(const QString &why);
  bool givesShare() const;  // the month had none that its claim could go by
  Yen chargesMore() const { return total("RIYOUSA_SEIKYU") - before.usersShare; }
  void readDialog(int line);
  void showEnd();  // none while a line runs on
  void changed(int line, int count = 1);
  void restate(int line, const Row &words);
  void reckonOpen();
  QList<Edited> correctedEnds() const;
  Yen sales() const { return total("M_SEIKYU") - total("M_ZEIGAKU"); }
  Month claimMonth() const;  // 0/0 when held
  void noteSales(Transaction &, qint64 NO_ID, const Parameters &figures);
};

qint64 recordOfMonth(qint64 HON_CODE, Month served);  // the latest valid one; refuses without one

// How the correction of a temporary voucher prices a line.
// Unlike MEISAI_KEISAN it leaves included tax in the amount.
void chargeTemporaryLine(RowSet &lines, int row, qint64 HOKEN_RITU);

Month deadlineIn(const Row &hold);      // refuses while KIGEN_NEN or KIGEN_TUKI is empty
void requireDeadline(const Row &hold);  // also once it is over, and without its reason, FB_MESSAGE
void changeDeadline(Transaction &, const Row &hold);
