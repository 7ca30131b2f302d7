// Write-offs (SONKIN_MASTER): applied for, withdrawn or decided, and cancelled. An approval books a negative
// sale, which the user's next bill and his balance take; its cancellation books it back.
#pragma once
#include "payments/codes.h"
#include "platform/database/row_set.h"

// What the user HON_CODE was billed for NEN, TUKI goes into
// the application. Gives why there is nothing to write off.
QString takeBilling(Record &application);
void checkApplication(Record &application);
void applyForWriteOffs(Transaction &, RowSet &applications);  // today, by whoever is signed in

// The user's, by their numbers and amounts
QString writeOffsOf(Transaction &, const Value &HON_CODE, Approval::Code, const Value &except = {});

// Each refuses when a colleague has moved the write-off on meanwhile.
void withdrawWriteOff(Transaction &, qint64 NO_ID);
// NO_ID, SYOUNIN_F, MISYOUNIN_RIYU, SYOUNIN_SYAIN and its code
void decideWriteOff(Transaction &, const Row &);
void cancelWriteOff(Transaction &, qint64 NO_ID);
