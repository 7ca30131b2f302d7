// The codes of balances and of the lists of what is owed.
#pragma once
#include <QtGlobal>

namespace Amended {  // SYUSEI_F of a balance, TEISEI_F of a bill and of its row in the collection schedule
enum Code : qint64 { Yes = 2 };
}
namespace LedgerEntry {  // F of a row of a user's ledger
enum Code : qint64 { Sale = 1, Payment = 2, Opening = 3 };
}
namespace OwedOn {  // SOURCE of a row in the lists of what is still to come in
enum Code : qint64 { Bill = 1, Claim = 2, Voucher = 3, Card = 4 };
}
