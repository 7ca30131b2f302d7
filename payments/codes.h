// The codes of payments and write-offs.
#pragma once
#include <QtGlobal>

namespace Payer {  // KOKUHO_F of a payment
enum Code : qint64 { User = 1, Federation = 2 };
}
namespace Approval {  // SYOUNIN_F of a write-off
enum Code : qint64 { AppliedFor = 1 };
}
namespace WriteOff {  // SAKU_F of a write-off
enum Code : qint64 { InForce = 1 };
}
