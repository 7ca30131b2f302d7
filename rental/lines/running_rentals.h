// What a user rents in this month, with the card and the
// month's days: changed in memory, written in one save.
//
// A Decision suspends, resumes or ends them all; a correction of a month that is over writes it by
// recordDecisions. Papers for users and care managers (rental/reports/) read the month from linesOfThisMonth,
// and foretell the next one as the confirmation will charge it.
#pragma once
#include "rented_month.h"

struct WrongRental;

class RunningRentals : public RentedMonth {
public:
  // The card comes with the texts of nameCodes(). A month that is over can still be open: what has begun
  // since then is all there.
  explicit RunningRentals(qint64 HON_CODE, Month = Month::current());

  Record difference{"RENTARU_SAGAKU"};  // its RIYUU is asked for when sales or profit have fallen
  // Before the name of a line's amount, and of its period: as this month charges it. Who is away all of it
  // pays nothing, whatever the line costs once he is back.
  static inline const QString charged = "charged ";

  void requireLines() const;       // refuses without one, and tells what nobody has completed
  QString endedLastMonth() const;  // where such an end is taken back; empty where none can be
  void decide(Decision) override;

  QString deficiency() const;  // empty where the month can be claimed
  void check() const;          // what its save refuses; that a line awaits its OK, only a screen does
  void write(Transaction &);

private:
  friend void correctAtOnce(Transaction &, qint64, const Parameters &, Month);
  friend void correctAtOnce(Transaction &, qint64, const QList<WrongRental> &);
  RowSet vouchers{"DEN_MAIN"};
  Row opened;  // the card
  const Month openedIn = Month::current();
  Yen salesBefore = 0, profitBefore = 0;

  void explain(const QString &why) override { difference.set("RIYUU", why); }
  Parameters given() const;
  QString howToRentOn() const;
  Row asVoucherLine(const Row &line) const override;
  void readLine(int line, const Row &voucherLine) override;
  bool onlyShareChanged() const;
  void bindRules();
  void bindChecks();
  QList<Case> refusals() const;
  void chargeLines();
  void store(Transaction &);
  bool exceedsPlan() const;
  bool isCounted(const Row &line) const;   // among the month's sales
  Yen total(const QString &column) const;  // of what is; never below 0
  bool hasFallen() const;
  void hold(Transaction &);
  void askWhatHePays(Transaction &);
  void writeDays(Transaction &, qint64 typed);
  void writeDifference(Transaction &);
};

// What the correction of an earlier month has found wrong on his card, too, while nobody can change what he
// rents: he rents nothing, or last month is not confirmed yet. It holds for the month that is open as well.
void correctAtOnce(Transaction &, qint64 HON_CODE, const Parameters &corrected, Month since);

struct WrongRental {
  qint64 NO_ID = 0;  // its voucher line
  QString goods;
  Parameters figures = {};  // as they are right; none where it was never rented
};
void correctAtOnce(Transaction &, qint64 HON_CODE, const QList<WrongRental> &);
