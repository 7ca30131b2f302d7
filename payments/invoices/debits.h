// What the bank is asked to draw for a claim month: what its bills charge anew, as far as it is due on the
// day. The request is noted on them (HIKIOTOSI_GAKU), because payments of that time are still entered,
// corrected and deleted afterwards.
#pragma once
#include "platform/database/database.h"
#include "platform/database/month.h"
class Screen;

namespace Payments {

Rows debits(Month claimed);  // HIKIOTOSI as the bank was asked, else as it would be; with the user's account

enum class Asking { Once, Anew };  // anew for all whose day is still to come
void requestDebits(Transaction &, Month claimed, Asking = Asking::Once);
bool haveDebitsChanged(Month claimed);  // since they were requested
// After a save that changed what the users of these rows owe: the bank would draw what it was asked for
// before, unless the office asks anew. What it could not draw of an older bill may stand for another day.
void tellOfDebits(Screen &, const QList<Row> &saved);

}  // namespace Payments
