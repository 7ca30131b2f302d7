// One month of what a user rents, while it is changed in memory. What is decided for all his lines, what each
// has to confirm and which days the month counts is told here for the month at hand (RunningRentals) and for
// one that is confirmed (RecordCorrection). These two only add where their lines are stored, and the save.
#pragma once
#include "customers/terms.h"
#include "decision.h"
#include "vouchers/line_ok.h"
#include "vouchers/terms.h"

bool hasOpenRecord(const Value &HON_CODE, Month);  // last month's, until it is claimed
Case endsBeforeItBegins(const Row &line);
Case startsOutside(const Value &day, Month);
Case endsOutside(const Edited &line, Month);
Case pickupDayMissing(const Row &line);
Case runsForNothing(const Row &line, const Value &period, bool isOver);
// The rules of a line that is rented in a month, whether that is over or not, for its dialog and for the
// save. A new one `was` nothing.
QList<Case> rentedLineChecks(const Edited &line, Month, bool isOver);

class RentedMonth {
public:
  virtual ~RentedMonth() = default;

  Record card{"HON_MASTER"};
  Record &head;  // who pays, the last stay and the end of all: the card, or the record of a confirmed month
  RowSet lines;  // with "kakunin" and their state in words: KEIZOKUKUBUN, DAY2, HIYOU
  Record days{"HON_RENTARU_DAY"};

  std::function<void(QString)> tell = [](const QString &) {};  // what the person has to know
  Asks asks = [](auto &&...) { return false; };                // while it is typed

  Month month() const;
  QDate start() const;        // his first day, as a decision's dialog compares it
  QDate awaySince() const;    // since when he is, or was, last away
  qint64 suspension() const;  // a Suspension
  bool wasAway() const;       // in this month, whatever has ended since
  const Terms &chargedBy() const { return terms; }

  virtual void decide(Decision) = 0;        // every line then asks for an OK
  Value daysAfter(const Decision &) const;  // which the month then has
  // The same for its dialog, which refuses the days that the decision does. Where a suspension tells 0, he is
  // away from the month's first day to its last.
  std::function<Value(QDate, const QString &reason)> daysIf(Decision::What) const;

  Row voucherLine(int line) const { return asVoucherLine(lines[line]); }  // as its dialog knows it
  void takeLine(int line, const Row &voucherLine);  // as that has left it; it is its OK, too
  qint64 periodWithoutEnd(int line) const;
  qint64 suspensionWithoutEnd(int line) const;
  std::function<Value(QDate, const QString &)> daysIfEnded(int line) const;  // on that day, or never
  // As before its days were typed or, if nobody knows that, as its product costs
  Row byTheMonth(int line) const;
  int awaitingOk() const { return lines.find("kakunin", LineOk::Awaited); }  // the first of them, or -1

protected:
  virtual void explain(const QString &difference) = 0;  // why the month's total is another now

  explicit RentedMonth(const QString &lineTable, Record *record = nullptr, Month opened = Month::current());

  Terms terms;  // by which the lines are charged
  Stays stays;
  QList<Decision> decisions;

  bool followTerms();  // the head has others; true when somebody else pays now, which each line's OK confirms
  void askForOk(const QString &why);
  // Which vouchers nobody has completed, and what to do with them
  QString undelivered(Decision::What decided) const;
  QString visitsWhileAway(const Stays &known) const;                // which nobody has put off yet
  QStringList notesOn(const Decision &, const Stays &known) const;  // what else has to be done about it
  virtual void describe(int line, int count);  // anew, in the words that a service record has

  // In its save, before the lines are written: what ends unpaid may have been completed by mistake, and what
  // was fetched is to be fetched again.
  void askAboutPickups(Transaction &);
  void askAboutExchanges(Transaction &);  // which this save makes
  // After them: whether a day of a month that is claimed already is meant
  void confirmOlderDays(Transaction &, const Stays &before) const;

  void take(Decision &, const Stays &known);        // into the stays, the head and the days
  QList<int> mark(const Decision &);                // on the lines; gives those that it concerns
  QString billedToTheDead(const Decision &) const;  // for whoever decides; empty where somebody else pays

  void checkLines(LineReckoning charge = nullptr) const;  // what a save refuses of those that it changes
  virtual Row asVoucherLine(const Row &line) const = 0;
  virtual void readLine(int line, const Row &voucherLine) = 0;
  QDate firstStart(const Value &DEN_NO = {}) const;  // of one voucher's lines, or of all
  qint64 typedDays() const;                          // by the office, beside those counted
  void countDays(qint64 typed);
  qint64 agreedPeriod(const Row &line) const;
  void notePeriod(int line, const Row &was);  // which was chosen for it alone
  // Whoever has changed what is charged for them is told. This line was another before.
  void followExchanges(int line = -1, const Row &was = {});

private:
  const Month opened;
  void priceWithoutEnd(int line, const Row &was);
  bool isConfirmed() const { return &head != &card; }
  bool wasCharged(Transaction &, const Row &line) const;
  void askWhatNeverCame(Transaction &);
  void askWhatIsStillThere(Transaction &);
  QList<Row> countedLines() const;
  qint64 shownDays() const;
  void showDays(qint64);
  void refuseDay(Decision::What, QDate) const;
  void settle(Decision &, const Stays &known) const;
  qint64 periodByStay(const Row &line) const;
  bool repeatsStay(const Decision &end) const;
  bool endedWithAll(const Row &line) const;
  qint64 periodOfAll() const;
  qint64 daysAfter(const Row &line, const Decision &) const;
};
