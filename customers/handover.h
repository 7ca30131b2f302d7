// Whose a user is, his card alone says, and which office looks after him. All else are copies.
//
// A name stands in its master, and all else are copies. The triggers …_NAMAE give a card its names from the
// masters at every write, whatever a screen still shows; the triggers …_SAKI say what each master feeds. A
// new copy is a line there. What is booked or was sent keeps its name. A screen that opens another card
// catches up with its own afterwards (RowSet::catchUp).
#pragma once
#include "platform/database/row_set.h"

// The one way to store a card: a new staff member takes over what is to be done for the user, what he rents
// follows his care level, and what is still to be brought to his home follows his address. The voucher that
// is being saved along with the card sees to its own.
//
// What only a person knows is asked here, for every door: whether he has another user's insured number, and
// where somebody else pays from now on, whose account is drawn from. What is sold is billed to whom its
// voucher names: whether what the former payer still owes, or will, goes along is asked too.
void saveCard(Transaction &, Record &card, const Value &voucher = {});
// A payment was taken back: what is open on its voucher again may be for whoever pays by now.
void askWhoPaysAgain(Transaction &, const Value &DEN_NO);
// A short insured number gets the zeros that it lacks, once whoever has typed it agrees.
void completeNumber(Transaction &, Record &, const QString &column);
// Another user of the same insurer may have that number already.
void confirmNumber(Transaction &, const Row &card, const QString &column = "HIHOKENNNO");
// Takes the control row where these changes concern the month. Before the card, as its confirmation does: for
// whoever holds the card before he saves it.
void holdMonthFor(Transaction &, const Record &card);
extern const ColumnMap payersColumns;                   // of a card, and of a header
bool hasOtherPayer(const Row &before, const Row &now);  // of a card, or a voucher's header
bool hasMoved(const Row &before, const Row &now);
bool isBilledAtHome(const Row &);

// His lines and demos, and every drive, pickup, inspection and collection still to come, also for what was
// sold by somebody who has left. What was done stays with whoever did it, what he planned himself with him,
// and a delivered rental with whoever won it.
void handOver(Transaction &, const Value &HON_CODE, const Value &SYAINCODE);

// His card stays, but nobody orders for him any more. He rents nothing then, and has nothing of the firm's.
void deleteUser(Transaction &, Record &card);
bool rentsNow(const Value &HON_CODE);  // in this month, or since his delivery from the next one on

// The one way to store a care manager's card. Where she has moved, her users come along, or claims would name
// her beside an office that she has left. Who retires has none.
void saveCareManager(Transaction &, Record &manager);

// The same for an office: its care managers are called on its new telephone, unless they have their own.
void saveOffice(Transaction &, Record &office);
void deleteOffice(Transaction &, Record &office);  // which looks after nobody any more
