// What the bank is asked to draw for a claim month: what its bills charge anew, as far as it is due on the
// day. The request is noted on them (HIKIOTOSI_GAKU), because payments of that time are still entered,
// corrected and deleted afterwards.
#pragma once
#include "platform/database/database.h"
#include "platform/database/month.h"

namespace Payments {

enum class Asking { Once, Anew };  // anew for all whose day is still to come
// Of all who pay so, with the user's account: HIKIOTOSI as the bank was asked, else as it would be
Rows debits(Month claimed, Asking = Asking::Once);
void noteRequest(Transaction &, Month claimed, const Rows &debits);  // once they have gone to the bank
bool haveDebitsChanged(Month claimed);                               // since they were requested
// What the users of these rows owe is changed: the bank would draw what it was asked for before, unless the
// office asks anew. What it could not draw of an older bill may stand for another day. All are told together.
void tellOfDebits(Transaction &, const QList<Row> &owing);

}  // namespace Payments
