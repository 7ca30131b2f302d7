// One writer at a time for a record that is more than one row: its head has a column REVISION, which every
// save raises. A record that is held in a row set does this by RowSet::lockAsRead; these are for saves in
// plain SQL. Both come first in their transaction: from then on the next writer waits.
#pragma once
#include "database.h"

// For a save that builds on what was read earlier. Refuses when somebody else has saved since, or deleted the
// record. The row has the table's key and REVISION under their own names; read it again after the commit.
void lockAsRead(Transaction &, const QString &table, const Row &read);

inline const QString savedMeanwhile =  // what it refuses with
    "この画面を開いた後に、他の端末または画面で変更されたため、保存できません。\n"
    "入力内容を控えて画面を閉じ、開き直してから、もう一度入力してください。";

// For a save that reads what it needs by itself. Whoever has one of these records open can't save over it.
void revise(Transaction &, const QString &table, const QString &condition, const Parameters & = {});
