// The codes of running rentals and their inspections.
#pragma once
#include "vouchers/codes.h"

namespace RentalService {  // SYURUI of a line: the insurance's number for the kind of service
enum Code : qint64 { Care = 17, Prevention = 67, SelfPay = 1 };
}
namespace PickupState {  // HIKI_F of a pickup and of its row in the schedule
enum Code : qint64 { Open = 1, Completed = 2 };
}
namespace InspectionState {  // KANRIXYOU_F of RENTARU_TENKEN
enum Code : qint64 { Planned = 0, Performed = 2 };
}
namespace InspectionForce {  // MUKOU_F of RENTARU_TENKEN
enum Code : qint64 { InForce = 0 };
}
