// The codes of the customers' cards. Vouchers, their lines and the claims copy them.
#pragma once
#include <QtGlobal>

namespace CostClass {  // HIYOU_F: who bears the cost
enum Code : qint64 { Insured = 1, AppliedFor = 2, SelfPay = 3 };
}
namespace ServiceKind {  // YOBOU_F
enum Code : qint64 { Care = 1, Prevention = 2, SelfPay = 3 };
}
namespace Assistance {  // SEIKATUHOGO_F: public funds pay nothing, what the insurance leaves, or all
enum Code : qint64 { None = 1, BesideInsurance = 2, Alone = 3 };
}
