// What the bank is asked to draw for a claim month: what its bills charge anew, as far as it is due on the
// day. The request is noted on them (HIKIOTOSI_GAKU), because payments of that time are still entered,
// corrected and deleted afterwards.
#pragma once
#include "platform/database/database.h"
#include "platform/database/month.h"

namespace Payments {

Rows debits(Month claimed);  // HIKIOTOSI as the bank was asked, else as it would be; with the user's account

enum class Asking { Once, Anew };  // anew for all whose day is still to come
void requestDebits(Transaction &, Month claimed, Asking = Asking::Once);
bool haveDebitsChanged(Month claimed);  // since they were requested
// Shows a screen that changes what users owe. The bank would draw what it was asked for before, unless the
// office is told to ask anew.
bool besideDebits(QWidget *owner, const std::function<bool()> &screen);

// Whether the bank has drawn his latest bill. What he owes again since then is on no request.
bool isDebitOver(qint64 HON_CODE);

}  // namespace Payments
