// The one form of all corrections of a service record. Each of the ten says what differs: corrections.cpp
#pragma once
#include "app/open_record.h"
#include "correction.h"
#include "platform/forms/screen.h"

class CorrectionScreen;
using CorrectionArea = QWidget *(CorrectionScreen &);
using CorrectionRule = void(RecordCorrection &);
using CorrectionSubject = Case(const RecordCorrection &, Transaction &);
using CorrectionRefusals = QList<Case>(const RecordCorrection &);
using CorrectionStep = void (RecordCorrection::*)(Transaction &);

struct CorrectionWords {
  QString close = "閉じる", details = "詳細", money = "生活保護・請求先・入金",
          rentalStart = "利用者レンタル開始日";
  QString addLine = "商品追加", hold = "国保保留";
  QString untilCertified = {};  // what else can be done with it
  QString added = "追加";       // such a line, where it began in the month
  QString removeQuestion = {};  // without one, at once
};

struct StateWork {  // a dialog that suspends or resumes all lines
  bool (*dialog)(QWidget *owner) = nullptr;
  CorrectionRefusals *refusals = nullptr;  // before it opens
};

struct Noted {  // how a change of the totals is noted among the sales differences
  Difference::Code what{};
  DifferenceSource::Code source{};
  bool onItsDay = false;  // the record's, else today
};

struct Replacement {                         // by a red and a black record
  QString red = "提供分", black = "実績分";  // what their sales are called
  Parameters ofRed = {{"SAI_GEN_F", {}}}, ofBlack = {{"SAI_GEN_F", Correction::Reclaim}};
  bool takesExpected = true;  // what the federation is expected to pay goes to the black record
};

struct Answered {  // what the decision line then says
  QString progress = "修正済み";
  VerdictState::Code state = VerdictState::Confirmed;
  QString done = "画面で修正";
};

// Members stand in the order of the struct; those with a value may be left out.
struct CorrectionForm {
  QString title;                  // "%1" is the service month
  QList<CorrectionSubject *> of;  // what it corrects; asked again in its save
  QList<CorrectionRule *> rules;

  CorrectionWords words = {};
  QList<CorrectionArea *> buttons = {};  // its own, in the first row
  CorrectionArea *head = nullptr;
  QList<CorrectionArea *> money;  // who pays, on the second page

  QList<Case> (*toAdd)(const RecordCorrection &, const Row &line) = nullptr;
  void (*charge)(RowSet &lines, int row, qint64 HOKEN_RITU) = nullptr;  // after its dialog has charged it
  StateWork suspend = {}, resume = {};

  CorrectionRefusals *refusals;  // the save's
  QList<CorrectionStep> write;
  std::optional<Noted> noted = {};
  std::optional<Replacement> replaced = {};
  Answered answered = {};
  bool (*results)(const RecordCorrection &) = nullptr;  // for the opener; false without a record to print
};

class CorrectionScreen : public Screen {
public:
  CorrectionScreen(QWidget *owner, RecordCorrection &);
  RecordCorrection &c;
  const CorrectionForm &form = c.form;
  Record &record = c.record, &card = c.card;
  void requireUser() const;

private:
  Grid *grid = nullptr;
  QWidget *top();
  QWidget *personPanel();
  QWidget *insurancePanel();
  QWidget *statePanel();
  QWidget *linesPart();
  void openCard(Link::To, const QString &column, const QString &missing = {});
  void addLine();
  void openLine(int line);
  void removeLine();
  void changeState(Decision::What);
  void offerToCard();
  void offerToRentals(const QList<WrongRental> &);  // which are still charged as before
  bool correctsNext(qint64 record);
  void close();
};

// All its lines are suspended, resumed or ended, by their dialog. False when that was left.
bool changeState(QWidget *owner, RecordCorrection &, Decision::What);

// What the forms are made of
namespace Correcting {
// checks.cpp
CorrectionSubject valid, unbooked, unclaimed, ofLastMonth, held, temporary, black, confirmedMonth,
    sinceFirstRental, monthWithoutRecord, withdrawn, unanswered;
CorrectionRule showHold, heldWhilePending, reclaimWhilePending, voucherTerms, reclaimTerms, claimedTerms;
CorrectionRefusals voucherIncomplete, newVoucherIncomplete, returnUnanswered, withdrawalUnanswered,
    reclaimIncomplete, unclaimable, heldMonthUnconfirmed;
QList<Case> lineTwice(const RecordCorrection &, const Row &line);
QList<Case> lineTwiceOrTooEarly(const RecordCorrection &, const Row &line);
CorrectionRefusals endedOrWithoutPeriod, voucherRuns, recordRuns;
// areas.cpp
CorrectionArea mail, runningRentals;
CorrectionArea userAndMonth, holdOfLastMonth, claimOfHeldMonth, assessment, assessmentOrHold, withdrawal;
CorrectionArea funds, fundsAndRemarks, addressee, shownAddressee, account, paid, paidInDetail;
}  // namespace Correcting
