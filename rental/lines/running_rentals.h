// What a user rents in this month, with the card and the
// month's days: changed in memory, written in one save.
//
// A Decision suspends, resumes or ends them all; a correction of a month that is over writes it by
// recordDecision. Papers for users and care managers (rental/reports/) read the month from linesOfThisMonth,
// and foretell the next one as the confirmation will charge it.
#pragma once
#include "customers/terms.h"
#include "decision.h"

class RunningRentals {
public:
  explicit RunningRentals(qint64 HON_CODE);

  const Month month = Month::current();
  Record card{"HON_MASTER"};  // with the texts of nameCodes()
  // With "kakunin" ("確認" asks for an OK, "OK" has it), and the words KEIZOKUKUBUN, "day2" and "hiyou"
  RowSet lines{"DEN_SUB"};
  Record days{"HON_RENTARU_DAY"};
  Record difference{"RENTARU_SAGAKU"};  // its RIYUU is asked for when sales or profit have fallen

  std::function<void(QString)> tell = [](const QString &) {};  // what the person has to know
  Asks asks = [](auto &&...) { return false; };

  void requireLines() const;                // refuses without one, and tells what nobody has completed
  void decide(Decision);                    // every line then asks for an OK
  void handState(Decision::What) const;     // for its dialog: the last stay, the earliest start, the days
  Value daysAfter(const Decision &) const;  // which the month then has
  void handAddresses() const;               // for the buttons of a pickup address
  void handLine(int line) const;            // with its own period and the card's share
  void takeLine(int line);

  QString deficiency() const;  // empty where the month can be claimed
  void check() const;          // refuses what can't be saved
  void write(Transaction &);

private:
  Stays stays;
  QList<Decision> decisions;
  RowSet vouchers{"DEN_MAIN"};
  Row opened;   // the card
  Terms terms;  // by which the lines are charged
  Yen salesBefore = 0, profitBefore = 0;

  Parameters given() const;
  void describe(int line, int count = 1);
  QDate firstStart(const Value &DEN_NO = {}) const;  // of one voucher's lines, or of all
  bool awaitsOk() const;
  // Which vouchers nobody has completed, and what to do with them
  QString undelivered(Decision::What decided) const;
  void askForOk(const QString &why);
  bool onlyShareChanged() const;
  void bindRules();
  void bindChecks();
  QList<Case> refusals() const;
  bool exceedsPlan() const;
  bool isCounted(const Row &line) const;   // among the month's sales
  Yen total(const QString &column) const;  // of what is; never below 0
  qint64 typedDays() const;
  bool hasFallen() const;
  void hold(Transaction &);
  void writeDays(Transaction &);
  void writeDifference(Transaction &);
};
