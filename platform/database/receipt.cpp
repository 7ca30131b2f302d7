#include "receipt.h"

#include <firebird/Interface.h>

#include <QRandomGenerator>

#include "server_clock.h"

Receipt::Receipt() : number(qint64(QRandomGenerator::system()->generate64() >> 1)) {}

void Receipt::leave(Transaction &t) const {
  t.run(QString("insert into SAVE_RECEIPT (NUMBER, MADE) values (:NUMBER, %1)").arg(serverNow),
      {{"NUMBER", number}});
}

// Its number is taken also while the save that has it may still be undone.
bool Receipt::isStored() const {
  try {
    Transaction t;
    leave(t);
    return false;
  } catch (const DatabaseError &e) {
    if (e.code != isc_unique_key_violation && e.code != isc_no_dup && e.code != isc_lock_timeout) throw;
  }
  if (connection->integer("select count(*) from SAVE_RECEIPT where NUMBER = :NUMBER", {{"NUMBER", number}}))
    return true;
  throw DatabaseError("サーバーが、前の保存をまだ終えていません。少し待ってから、もう一度確かめてください。");
}

// A question may stand open over the holidays.
void forgetReceipts(Transaction &t) {
  t.run(QString("delete from SAVE_RECEIPT where MADE < %1 - 35").arg(serverNow));
}
