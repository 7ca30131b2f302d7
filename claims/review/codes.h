// The codes of the federation's review. Those that the correction editors write too are in claims/codes.h.
#pragma once
#include "claims/codes.h"

namespace VerdictRole {  // H_F of a decision line: it opens a case, or answers the line MNO_ID
enum Code : qint64 { Opens = 1, Answers = 2 };
}
namespace Application {  // KAGO_F of an over/under application
enum Code : qint64 { Made = 1, Decided = 2 };
}
namespace WithdrawalCase {  // KAGO_KANRIXYOU_F of an application and of its decision
enum Code : qint64 { Followed = 1, Closed = 2 };
}
namespace WithdrawalReason {  // KAGO_J_CODE: only for this reason the decision is followed up beside its
                              // application
enum Code : qint64 { WrongClaim = 2 };
}
namespace Cause {  // FUBI_GEN_CODE
enum Code : qint64 { Unknown = 1, CareManager = 2, Firm = 3 };
}
namespace ReasonKind {  // K_F of HENREI_RIYU_T
enum Code : qint64 { Return = 1, UnitChange = 2 };
}
namespace Expected {  // SIN_KAGO_F of SEIKYU_NYUKIN_HOKAN
enum Code : qint64 { Claim = 1, Rereview = 2, Withdrawal = 3 };
}
