// The codes of a voucher's header (DEN_MAIN) and its lines (DEN_SUB).
#pragma once
#include "app/codes.h"
#include "customers/codes.h"

namespace Stage {  // MITUMORI_F
enum Code : qint64 { DemoMade = 1, DemoOrdered = 2, Cancelled = 5, Made = 11, Ordered = 12 };
}
namespace Progress {  // KANRIXYOU_F
enum Code : qint64 { Open = 1, Completed = 2, Deleted = 5 };
}
namespace Period {  // RENTARU_KIKAN_F, in the header RENTARU_KAISI_F: what a month is charged as
enum Code : qint64 { Full = 1, Half = 2, NoCharge = 3 };
}
