// How a sale or a renovation is taken back. Each takes the header as it was read, and refuses when it has
// moved on. Its purchases stay, open or closed: the supplier has delivered, and what goes back to him is
// settled in his ledger.
#pragma once
#include "platform/database/database.h"

void refusePaid(const Row &header);
// By a black voucher or a red one: its sale would count twice, or below zero
void refuseFollowed(const Row &header);
bool inClosedMonth(const Row &header);  // completed there: only a red voucher takes it back

// It stays, marked, and leaves the books. Deleting the red voucher of a cancellation brings its source back.
void deleteSold(Transaction &, const Row &header);
void cancelByRed(Transaction &, const Row &header, qint64 redNumber);
