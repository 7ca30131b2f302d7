// Where a user's bill goes, and how and when he pays it: his card says so. The latest bill follows the card.
#pragma once
#include "platform/database/database.h"
#include "platform/database/filling.h"
#include "platform/database/month.h"

// For a run's SQL: when the user H pays the bill of the month :F to :L, claimed in :M_FIRST to :M_LAST. A day
// that is over is next month's, as the bill was not ready by then.
extern const QString collectionDay;

// For SQL: when the bank draws the bill B. Who has no day is debited at the end of the claim month.
inline const QString debitDay = "coalesce(B.SYUKIN_DAY1, dateadd(2 month to B.FIRST_DAY) - 1)";
// What the bank may draw of it on a day
inline QString drawableOn(const QString &day) {
  return "HIKIOTOSI_ZAN(B.HON_CODE, B.FIRST_DAY, " + day + ")";
}
inline const QString tomorrow = "dateadd(1 day to cast(:TODAY as date))";
// On which day and from which account, as the card has it now, and as the bank has it
extern const QString debitTerms;
inline const QString askedTerms = "coalesce(B.HIKIOTOSI_SAKI, replace(" + debitDay + ", '-', '/'))";
// Since that day, no money of what the bank was asked for has been entered.
inline const QString debitUnentered =
    "B.HIKIOTOSI_GAKU > 0 and coalesce((select sum(SINKI_NYUKIN) from RIYOU_NYUKIN"
    " where HON_CODE = B.HON_CODE and NYUKIN_DAY2 >= " +
    debitDay + "), 0) = 0";

// To whoever has changed what it was asked for
inline const QString askBankAnew =
    "引落日に間に合う場合は、「当月引落依頼作成」でもう一度印刷して、銀行に伝えてください。";
inline const QString collectWhatLacks =
    "\n間に合わない場合は、足りない分を、引落日の後に集金するか、引落日を変えて依頼し直してください。";

// What a bill takes from his card H
extern const Filling billedUser;
extern const Filling billAddress;  // of whoever pays
extern const Filling billTerms;
extern const Parameters billCodes;

// Once a card is stored. Where somebody else pays from now on, a person says whether the open bill is his,
// too; what the bank was asked for stays with the former payer. The card's terms hold for the bill as long as
// its day is still to come. Once the bank was asked for the month, no bill is put on the request or taken off
// it, and the office is told what stands.
void readdressBill(Transaction &, const Row &before, const Row &now);
void renewBillTerms(Transaction &, const Value &HON_CODE);
void tellOfFormerAccount(Transaction &, const Value &HON_CODE);  // from which the open bill is still drawn

// To those who pay in cash and owe something. A visit that is planned already stays as it is: it may have
// been moved, or made.
void planRentalCollections(Transaction &, Month claimed, const QString &whose = "true",
    const Parameters & = {}, QDate from = Clock::today());
// He owes again: his payment was somebody else's or less than was entered, or was paid back, a write-off was
// cancelled, or his bill was raised by hand. Somebody goes tomorrow, unless whoever is on his way today
// reports that he was there (activity/schedule.h). Whose debit is over is named: the bank draws it no more.
void collectRentalsAgain(Transaction &, const Value &HON_CODE);
// Before a month is charged more. What an earlier correction had taken off his latest bill may be due on it
// again, though it was paid by then, or the bank was asked for less.
void collectWhatIsRaised(Transaction &, qint64 HON_CODE);
