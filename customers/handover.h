// Whose a user is, his card alone says, and which office looks after him. All else are copies.
//
// A name stands in its master, and all else are copies. The triggers …_NAMAE give a card its names from the
// masters at every write, whatever a screen still shows; the triggers …_SAKI say what each master feeds. A
// new copy is a line there. What is booked or was sent keeps its name. A screen that opens another card
// catches up with its own afterwards (RowSet::catchUp).
#pragma once
#include "platform/database/row_set.h"

// The one way to store a card that was loaded: a new staff member takes over what is to be done for the user,
// what he rents follows his care level, and what is still to be brought to his home follows his address. The
// voucher that is being saved along with the card sees to its own.
void saveCard(Transaction &, Record &card, const Value &voucher = {});
// Takes the control row where these changes concern the month. Before the card, as its confirmation does: for
// whoever holds the card before he saves it.
void holdMonthFor(Transaction &, const Record &card);
// What is sold is billed to whom its voucher names. Where the card gets another payer, a person says whether
// what the former one still owes, or will, goes along (salesGoAlong, user_fields.h).
extern const ColumnMap payersColumns;                   // of a card, and of a header
bool hasOtherPayer(const Row &before, const Row &now);  // of a card, or a voucher's header
qint64 salesOfFormerPayer(const Record &card);          // 0 where it keeps its payer
void billSalesToo(Transaction &, const Record &card);   // after saveCard
bool hasMoved(const Row &before, const Row &now);
// What was ordered to the home that a card leaves, and is still to come: a line for each
QString orderedToFormerHome(const Record &card);
bool isBilledAtHome(const Row &);

// His lines and demos, and every drive, pickup, inspection and collection still to come. What was done stays
// with whoever did it, what he planned himself with him, and a delivered rental with whoever won it.
void handOver(Transaction &, const Value &HON_CODE, const Value &SYAINCODE);

// After a care manager has moved: her users come along, or claims would name her beside an office that she
// has left.
void bringUsersAlong(Transaction &, const Value &KEAMANECODE);
