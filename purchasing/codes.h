// The codes of purchases (KAIGAKE_URIAGE_MASTER), and of the deliveries that an order plans.
#pragma once
#include "vouchers/codes.h"

namespace PurchaseCause {  // K_F: a delivery, or a month of a running rental
enum Code : qint64 { New = 1, Continued = 2 };
}
namespace PurchaseSource {  // TAN_H_F
enum Code : qint64 { Voucher = 1, OrderAlone = 2 };
}
namespace PurchaseCheck {  // KAKUNIN_F: whether what came was inspected
enum Code : qint64 { Awaited = 1, Done = 2 };
}
namespace PurchaseMark {  // SIIRE_HENKOU_F, MATIGAI_F, FUBI_F and M_F; else they are empty
enum Code : qint64 { Set = 2 };
}
namespace SupplierClosing {  // SIME_F of a supplier's closing, S_SIME_F of the purchases that it took
enum Code : qint64 { Open = 1, Closed = 2 };
}
namespace OrderSource {  // T_F of an order's line; a voucher's has none
enum Code : qint64 { Alone = 1 };
}
namespace Trip {  // C_F of HAISOU_YOTEI, HIKIAGE_F of HAISOU_MASTER
enum Code : qint64 { Delivery = 1, Pickup = 2, PickedUp = 3 };
}
namespace TripState {  // H_F of HAISOU_YOTEI
enum Code : qint64 { Outstanding = 0, Closed = 2 };
}
