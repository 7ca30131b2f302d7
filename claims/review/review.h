// The federation's review of a claim month, without windows: docs/monthly-claim.md
// The federation pays in the month after the review month. Every write takes the control row first.
#pragma once
#include "codes.h"
#include "platform/database/month.h"
#include "platform/database/row_set.h"
#include "platform/progress.h"

struct UnitValue {
  Yen insurance = 0, funds = 0;
  Yen total() const { return insurance + funds; }
};
// What the federation pays for units of 10 yen, at the share of the claim record.
UnitValue unitValue(qint64 units, qint64 SEIKATUHOGO_F, qint64 HOKEN_RITU);

// This service record, or the earlier one of its month by which the federation pays: what it has cut to
// nothing, the user may have paid alone since.
Row lastClaimed(qint64 NO_ID);

// The units that stand for the decision line L: those of its last re-review, or with which its hold was
// revived and not taken back, once that is confirmed; else its own. For SQL with standingCodes.
QString standingUnits();
extern const Parameters standingCodes;
// Whether a confirmed review has taken back what the line L is about. For SQL with :TAKEN_BACK and :DONE.
QString isTakenBack();

inline Month servedIn(const Row &line) { return Month(int(line.integer("NEN")), int(line.integer("TUKI"))); }

// For SQL: the review month as :M_NEN, :M_TUKI, :M_FIRST, the payment month
// as :FU_NEN, :FU_TUKI, :FU_FIRST, :FU_LAST, and the kinds of decision as
// :RETURNED, :HELD, :CHANGED, :TAKEN_BACK, :REVIVED, :REVIEWED, :APPLIED.
Parameters reviewOf(Month);

// The totals of the federation's summary sheet: the month's row, or a new one.
class ReviewSheet : public Record {
public:
  explicit ReviewSheet(Month);
  const Month month;
  void read(Transaction &);  // again
  bool confirmed() const;
  void requireOpen() const;
  void requireBalanced() const;  // what is registered adds up to the sheet
  void write(Transaction &);
};

enum class ReviewStep { Returns, UnitChanges, Revivals, Rereviews, Withdrawals };

// One decision while it is entered. Its amounts follow its units.
class DecisionLine : public Record {
public:
  explicit DecisionLine(ReviewStep);
  const ReviewStep step;
  void concern(const Row &offered);  // a row of offeredFor(), or one with the same columns
  void takeBack(Yen paid);           // the whole claim: also what was paid too much
  void resume(const Row &listed);    // a line of a Registration, to change it
  void requireComplete(Month reviewed) const;
};

// What a step's decisions can be about, as a query for reviewOf(): claim records, or the earlier lines that
// they answer, with their number in MNO_ID. What this month's stored decisions answer is still among them.
struct Offer {
  QString rows;
  Parameters with;
};
Offer offeredFor(ReviewStep, Month);

// The decisions of one step of a month, changed in memory and written in one save.
class Registration {
public:
  Registration(ReviewStep, Month);
  const ReviewStep step;
  ReviewSheet sheet;
  RowSet lines{"SINSA_ZOUGEN_NAIYOU"};

  bool answers(qint64 earlierLine) const { return lines.find("MNO_ID", earlierLine) >= 0; }
  // Refuses an incomplete one, and a second one for a user's service month.
  void put(const DecisionLine &, int inPlaceOf = -1);
  void write(Transaction &);

private:
  QList<Row> stored;
  Offer storedLines() const;
  void stamp(int line);
  void markAnswered(Transaction &, const QList<Row> &decisions, bool decided) const;
  void writeTotals(Transaction &) const;
};

// Every claim of the month once, as its decision leaves it, then the revived
// holds: a query with the columns of SEIKYU_NYUKIN_HOKAN. Returned and held
// claims expect 0. CLAIMED_… is what was claimed.
Offer evaluationOf(Month);
// Archives what the federation is expected to pay and moves the review month on. It cannot be undone.
void confirmReview(Transaction &, Month, const Watcher & = unwatched);

// What the office has done about a case (FUBI_TAIYOU), and how it stands since (FUBI_SINTIXYOKU)
struct CaseStep {
  QString done, standing;
};
inline const CaseStep appliedForWithdrawal{"過誤申立書提出", "過誤申請中"},
    askedToCorrect{"修正依頼書送付", "修正依頼中"}, inquired{"問合わせ書送付", "問合わせ中"};

// An application and its decision are one case: where either was claimed again, that line goes on. UNSENT
// tells that its re-claim is changed, until that is sent; one that is held is claimed by its first editor
// again.
Row leadingLine(qint64 NO_ID);
// The paid claim data of a user's service month, for which no application is open; refuses otherwise.
Row withdrawableClaim(Transaction &, qint64 HON_CODE, Month served);
// A new line of SINSA_ZOUGEN_NAIYOU, still without its reason
void startApplication(Record &line, qint64 claimRecord);
void giveReason(Record &application, qint64 KAGO_J_CODE);
void storeApplication(Transaction &, Record &application);
void deleteApplication(Transaction &, qint64 NO_ID);
