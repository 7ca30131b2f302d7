// The codes and fixed words of a renovation.
#pragma once
#include "platform/database/row_set.h"
#include "vouchers/codes.h"

namespace Work {  // J_SYURUI_F of a line; the header ticks the same six in JIXYUKAI_NAIYOUF1 to 6
enum Code : qint64 { Handrail = 1, Step = 2, Floor = 3, Door = 4, Toilet = 5, Incidental = 6 };
inline QString tick(qint64 work) { return QString("JIXYUKAI_NAIYOUF%1").arg(work); }
}  // namespace Work

namespace Use {  // SIYOU of a line, from the completion on
inline constexpr auto Used = "使用", Unused = "未使用", Added = "追加";
}
