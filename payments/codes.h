// The codes of payments and write-offs.
#pragma once
#include <QtGlobal>

namespace Payer {  // KOKUHO_F of a payment
enum Code : qint64 { User = 1, Federation = 2 };
}
namespace PaymentKind {  // AKAKURO_F of a payment; empty is ordinary too
enum Code : qint64 { Ordinary = 1, Red = 2, Black = 3, Cancelled = 4, Replacing = 5, Reduction = 9 };
}
namespace FederationPayment {  // its NYUKINSYURUI_F
enum Code : qint64 { Reduction = 9 };
}
namespace PaidBy {  // NYUKINSYURUI_F; a sale's has further kinds, from NYUKIN_T
enum Code : qint64 { Collection = 1, Transfer = 2, Otherwise = 3, SetOff = 7 };
}
namespace PaymentMark {  // AKA_HENKOUZUMI_F: a red row has taken the payment back
enum Code : qint64 { Free = 1, TakenBack = 2 };
}
namespace Remainder {  // NYUKIN_F of a payment that was corrected
enum Code : qint64 { Left = 2, None = 3 };
}
namespace Automatic {  // J_F of the federation's payment
enum Code : qint64 { Claim = 1, Reviewed = 2 };
}
namespace FederationTotal {  // SYURUI_F of KOKUHONYUKIN_UTIWAKE
enum Code : qint64 { Claimed = 1, Adjusted = 2, Paid = 3 };
}
namespace Credit {  // CRE_F of a payment
enum Code : qint64 { ByCard = 1, None = 2, FromCompany = 3 };
}
namespace Approval {  // SYOUNIN_F of a write-off
enum Code : qint64 { AppliedFor = 1, Approved = 2, Rejected = 3, Cancelled = 4 };
}
namespace WriteOff {  // SAKU_F of a write-off
enum Code : qint64 { InForce = 1, Withdrawn = 2 };
}
namespace CardReceivable {  // NYUKIN_F of CREJIT-MASTER; below it something is still owed
enum Code : qint64 { Open = 0, Collected = 3 };
}
namespace LedgerRow {  // BF of MOTODEN_MAIN
enum Code : qint64 { Voucher = 1 };
}
