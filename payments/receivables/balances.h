// Balances that are entered by hand: the one a user came with, and the corrections of a month's balances and
// bills. The accounts (URIKAKE_MASTER) and the bills are corrected apart, on purpose.
#pragma once
#include "platform/database/month.h"
#include "platform/database/row_set.h"

// The user's row of SYOKI_ZANDAKA, or a new one; with today, and his name as the card has it.
class OpeningBalance : public Record {
public:
  explicit OpeningBalance(qint64 user);
  void save(Transaction &);  // refuses a part that a build has carried forward

private:
  Row stored;
};

// A month's balances computed afresh, under the names of URIKAKE_MASTER. A correction of the month before
// replaces what was carried in. They are noted in URIKAKE_DATE.
Rows computeReceivables(Transaction &, Month);

// Corrections of the accounts: rows of URIKAKE_SYUSEI

inline const QString balanceCorrectedAlready = "選択した利用者は、残高修正登録済みです。";

// The parts of a balance, in the columns of a correction and of the stored balance.
struct BalancePart {
  QString carried, sold, paid, before, corrected, stored;
};
const QList<BalancePart> &balanceParts();  // sales, the user's share, insurance, public funds; last their sum

Row balanceToCorrect(qint64 user, Month);  // refuses where there is none, or it has its correction
Row correctedBalance(qint64 correction);   // refuses one that was made in the computed list
void takeBalance(RowSet &corrections, int row, const Row &balance);  // all but the corrected amounts
void addBalanceRules(RowSet &corrections);  // the sums and what was carried in follow the corrected amounts
// Stores them, and applies all that the month has
void storeBalanceCorrections(Transaction &, RowSet &corrections, Month);

// The same in one amount, for the computed list. Where the stored balance is corrected too, that follows.
class CarriedBalance : public Record {
public:
  CarriedBalance(qint64 user, Month, Yen uncorrected);
  void save(Transaction &);

private:
  Yen stored;
};

// Corrections of the bills: rows of RIYOU_SEIKYU_TEISEI. Each has its own reason, and starts from what the
// one before has left: only the last one of a bill is changed.

inline const QString billCorrectedAlready = "すでに訂正済みです。訂正内容の変更で、変更を行ってください";

Row billToCorrect(qint64 user, Month served);  // refuses where there is none, or it has its correction
void takeBill(RowSet &corrections, int row, const Row &bill);
// What was typed over a correction may put it right, or have another reason. A reason that was left standing
// tells on the same day, and whenever it takes the correction back. Else only the person knows. Once the next
// bill is built, nothing depends on it.
bool mayHaveAnotherReason(const Row &correction, const Row &typed);
void startNext(Record &correction, const Row &before);  // it keeps what was typed
void addBillRules(RowSet &corrections);                 // what was carried in follows the corrected amount
// Stores them, and applies all that the month has
void storeBillCorrections(Transaction &, RowSet &corrections, Month served);
