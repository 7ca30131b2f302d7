// Users who all rent the same, a bed, a wheelchair and a table that they pay alone, and whose months are
// confirmed, claimed, reviewed and paid. Their facts are typed by the program's own doors, without windows.
#pragma once
#include "claims/reclaims/correction_form.h"
#include "laws.h"
#include "rental/lines/running_rentals.h"
#include "tests/claims/reviewed.h"

namespace laws {
using namespace claimTests;

using Change = std::function<void(RentedMonth &)>;

// What is true of a user. Once it is typed, it stands on his card or in a month's record.
struct Fact {
  QString name;
  Parameters now = {}, before = {};
  enum Kind { Terms, Certificate, Payment, Rental } kind = Terms;
  int group = 0;    // facts of one group contradict each other
  QDate from = {};  // a certificate says itself from when it holds
  Change happen = {}, unhappen = {};

  bool happensBy(Month m) const { return !from.isValid() || from <= m.last(); }
  bool canBeUndone() const { return !before.isEmpty() || unhappen; }
  void type(RentedMonth &) const;
};
Fact notSo(const Fact &);
inline const Fact asItWas{.name = "nothing"};
QList<Fact> ofInsured();
inline const QList<Fact> facts = ofInsured();
const Fact &factOf(const QString &name);

// For the facts of rentals
void typeLine(RentedMonth &, int line, const Parameters &);  // in its dialog
void decide(RentedMonth &, Decision::What, QDate);
Parameters endedOn(QDate day, QDate fetched);  // what a line's dialog leaves
Parameters runsOn();
Parameters itsOwn(qint64 user, Parameters);  // insured numbers differ from user to user

// Whoever is asked says yes: all goods have come, and a bill's correction says the same.
void agreed(const std::function<void(Transaction &)> &);

void inMonth(qint64 user, const Fact &);                  // レンタル当月変更
void save(RecordCorrection &, const Fact &, bool since);  // it was so in this month alone, or has been since

enum class Door { Any, Card, Month };  // by default the one that is meant for its day
Deed now(const Fact &, QDate, Door = Door::Any);
Deed back(const Fact &, QDate, Door = Door::Any);
Deed holds(QDate, Month);  // the office, until something is known
Deed pays(QDate typed, Yen amount, QDate day = {});
Deed pays(QDate typed, Yen amount, const Parameters &more);  // by whom, for instance
Deed hasNoMoney(QDate);                                      // when the bank draws next
void askAnewIfTold();                                        // that the bank was asked for another amount

// The federation decides on the claim that was sent in the month before this day. Typed wrongly at first, it
// is put right before the review is confirmed; without a decision it was nobody's.
Deed decides(QDate, Month served, const QString &what, ReviewStep, const Parameters &decision = {},
    const std::optional<Parameters> &first = {});

// The same of people about whom something else has been true since May, each law with another fact
QList<Law> amongOthers(const QList<Law> &);

Outcome inTheEnd(Outcome);  // whenever it was claimed and billed

// Each has a neighbour to whom nothing happens, with the same insured number of another insurer.
constexpr qint64 ofTwins = 100000;  // he has this more in his code
struct Insured : Reviewed, Firm {
  Insured();
  void SetUp() override {}
  void found() override;
  void settle(const QList<qint64> &all) override;
  void runOn(QDate today) override;
  Outcomes outcomes() override;

  bool isPaidByResultFiles = false;
  int reviewDay = 4;  // before the build of the 8th, or after it
};

}  // namespace laws
