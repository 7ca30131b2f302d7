// The codes of payments and write-offs.
#pragma once
#include <QtGlobal>

namespace Payer {  // KOKUHO_F of a payment
enum Code : qint64 { User = 1, Federation = 2 };
}
namespace PaymentKind {  // AKAKURO_F of a payment; empty is ordinary too
enum Code : qint64 { Ordinary = 1, Red = 2, Black = 3, Cancelled = 4, Reduction = 9 };
}
namespace FederationPayment {  // its NYUKINSYURUI_F
enum Code : qint64 { Reduction = 9 };
}
namespace Credit {  // CRE_F of a payment
enum Code : qint64 { ByCard = 1, None = 2, FromCompany = 3 };
}
namespace Approval {  // SYOUNIN_F of a write-off
enum Code : qint64 { AppliedFor = 1 };
}
namespace WriteOff {  // SAKU_F of a write-off
enum Code : qint64 { InForce = 1 };
}
namespace CardReceivable {  // NYUKIN_F of CREJIT-MASTER; below it something is still owed
enum Code : qint64 { Collected = 3 };
}
namespace LedgerRow {  // BF of MOTODEN_MAIN
enum Code : qint64 { Voucher = 1 };
}
