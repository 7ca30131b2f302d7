// The codes of running rentals and their inspections.
#pragma once
#include "vouchers/codes.h"

namespace RentalService {  // SYURUI of a line: the insurance's number for the kind of service
enum Code : qint64 { Care = 17, Prevention = 67, SelfPay = 1 };
}
inline qint64 rentalService(qint64 YOBOU_F) {  // 0 without a kind
  if (YOBOU_F == ServiceKind::Care) return RentalService::Care;
  if (YOBOU_F == ServiceKind::Prevention) return RentalService::Prevention;
  if (YOBOU_F == ServiceKind::SelfPay) return RentalService::SelfPay;
  return 0;
}
inline qint64 insuredService(qint64 YOBOU_F) {
  return YOBOU_F == ServiceKind::SelfPay ? 0 : rentalService(YOBOU_F);
}
namespace RentalStart {  // dmHANTUKI_F: when the rental began, seen from the month that is corrected
enum Code : qint64 { Earlier = 1, InMonth = 2 };
}
namespace FetchedBy {  // HIKI_TAN_F of a line
enum Code : qint64 { Firm = 1, Supplier = 2 };
}
namespace EndReason {  // of the list from which it is chosen
enum Code : qint64 { Died = 4 };
}
namespace PickupState {  // HIKI_F of a pickup and of its row in the schedule
enum Code : qint64 { Open = 1, Completed = 2, CalledOff = 3 };
}
namespace Lateness {  // TIXYOUKA_F of a completed pickup
enum Code : qint64 { InTime = 0, Late = 5 };
}
namespace InspectionState {  // KANRIXYOU_F of RENTARU_TENKEN
enum Code : qint64 { Planned = 0, Performed = 2 };
}
namespace InspectionForce {  // MUKOU_F of RENTARU_TENKEN
enum Code : qint64 { InForce = 0, Retired = 2 };
}
