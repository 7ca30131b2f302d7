// "kakunin" of a line, in a voucher or a rented month: something has changed that its charge depends on, and
// somebody has to open it before the save. KAKUNIN is another column, which is stored.
#pragma once
#include "platform/database/row_set.h"

namespace LineOk {
enum Code : qint64 {
  Awaited = 1,
  Given = 2,
  StartAwaited = 3,   // of a delivery: from when he pays
  ServiceAwaited = 4  // of a demo: by which service he rents
};
}
inline const Choices lineOks{{LineOk::Awaited, "確認"}, {LineOk::Given, "OK"},
    {LineOk::StartAwaited, "開始日"}, {LineOk::ServiceAwaited, "予確認"}};
