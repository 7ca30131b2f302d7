#include "receipt.h"

#include <firebird/Interface.h>

#include <QRandomGenerator>

Receipt::Receipt() : number(qint64(QRandomGenerator::system()->generate64() >> 1)) {}

void Receipt::leave(Transaction &t) const {
  t.run("insert into SAVE_RECEIPT (NUMBER, MADE) values (:NUMBER, :TODAY)", {{"NUMBER", number}});
}

bool Receipt::isStored() const {
  Transaction t;
  try {
    leave(t);
    return false;
  } catch (const DatabaseError &e) {
    if (e.code == isc_unique_key_violation || e.code == isc_no_dup) return true;
    if (e.code != isc_lock_timeout) throw;
    throw DatabaseError("サーバーが、前の保存をまだ終えていません。少し待ってから、もう一度押してください。");
  }
}

void forgetReceipts(Transaction &t) { t.run("delete from SAVE_RECEIPT where MADE < :TODAY - 1"); }
