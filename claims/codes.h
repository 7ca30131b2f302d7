// The codes of service records and claims.
#pragma once
#include <QtGlobal>

// AKA_KURO_F of a record. Red and black are the other way
// round on its lines and its sales row: those have a Colour.
namespace RecordKind {
enum Code : qint64 { Ordinary = 1, Red = 2, Black = 3, Temporary = 4, Held = 5, HoldClaimed = 6 };
}
namespace Correction {  // SAI_GEN_F of a record; empty on those that the confirmation wrote
enum Code : qint64 { Temporary = 1, Reclaim = 2, Reduction = 3, HoldClaimed = 5, HoldCancelled = 6 };
}
namespace Validity {  // MUKOU_F of a record and its lines; red ones are never valid
enum Code : qint64 { Valid = 1, Superseded = 2 };
}
namespace Hold {  // HORIXYU_F; a held record has the claim month 0/0
enum Code : qint64 { None = 1, Held = 2 };
}
namespace HoldClaim {  // SEIKIXYU_HORIXYU_F, HORIXYU_SEIKYU_F of a record
enum Code : qint64 { Claimed = 5 };
}
namespace Storage {  // AKAKURO_RINJI_F: no editor stores a record before its save, so there is no other
enum Code : qint64 { Stored = 0 };
}
namespace LineClaim {  // KOKUHO_SEIKYU_F: whether a line goes to the federation
enum Code : qint64 { Claimed = 1, Withdrawn = 2 };
}
namespace ClaimPayment {  // NYUKIN_F of claim data, of a bill and of the collection schedule
enum Code : qint64 { Open = 1, Paid = 2, NothingClaimed = 5 };
}
namespace Share {  // KOKUHO_F of the collection schedule: the other way round than a payment's Payer
enum Code : qint64 { Federation = 1, User = 2 };
}
namespace Debtor {  // HON_CODE of a receivable
enum Code : qint64 { Federation = 1 };
}
namespace DifferenceSource {  // DEN_SYURUI_F of RENTARU_SAGAKU
enum Code : qint64 {
  RunningRental = 1,
  LastMonth = 2,
  Temporary = 3,
  Red = 4,
  Black = 5,
  TemporaryChanged = 6,
  ReclaimChanged = 7
};
}
namespace Difference {  // its CT_F: below 10 new sales, above 10 a change
enum Code : qint64 {
  Temporary = 1,
  Red = 2,
  Black = 3,
  LastMonth = 11,
  TemporaryChanged = 12,
  RunningRental = 14,  // its DEN_SYURUI_F tells it from the next
  ReclaimChanged = 14
};
}
namespace HoldRow {  // FB_F of HORIXYU_RIST
enum Code : qint64 { Held = 2 };
}
namespace ClaimedWhen {  // TOUGETU_SEIKIXYU_F of red and black records
enum Code : qint64 { Later = 2 };
}
namespace PlanUnits {  // GEND_F of a record
enum Code : qint64 { Enough = 0 };
}
namespace LineOrigin {  // TUIKA_F of a record's line
enum Code : qint64 { Added = 2 };
}
namespace Verdict {  // HENREI_F of a decision line: what the federation made of a claim
enum Code : qint64 {
  Returned = 1,
  Held = 2,
  UnitsChanged = 3,
  TakenBack = 4,
  Revived = 6,
  Reviewed = 7,
  AppliedFor = 8
};
}
namespace VerdictState {  // its KAKUNIN_F; settled when its month was corrected to nothing
enum Code : qint64 { Open = 1, Confirmed = 2, Settled = 10 };
}
namespace VerdictAnswer {  // its AKA_KURO_F
enum Code : qint64 { None = 1, Corrected = 2 };
}
namespace HoldResult {  // dmINSATU_KUBUN or dmSENTAKU2_F, for the hold list
enum Code : qint64 { Claimed = 1, Kept = 2 };
}
namespace PaymentRound {  // CHAN_F: Over once the federation's payment is booked, until the next notice can
                          // be entered
enum Code : qint64 { Over = 1, Open = 2 };
}
namespace RunningList {  // dmTAN_H_F for the list of who rents a product
enum Code : qint64 { ToChange = 1 };
}
namespace BillList {  // dmSAISEIKYU_KUBUN for the list of bills
enum Code : qint64 { ToIssue = 1, Past = 2 };
}
namespace RecordScreen {  // what the view of a record leaves in dmSENTAKU_F
enum Code : qint64 { Closed = 2 };
}
