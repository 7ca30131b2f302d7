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
namespace Proration {  // HIWARI_F
enum Code : qint64 { None = 1, ByDay = 2 };
}
namespace Booking {  // DENDANF
enum Code : qint64 { Entered = 1, Booked = 3 };
}
namespace Colour {  // AKA_KURO_F of a voucher and its sales row: a red one reverses, a black one replaces
enum Code : qint64 { Ordinary = 1, Black = 2, Red = 3, Deletion = 10 };  // the last: of a temporary claim
}
namespace DemoSwitch {  // DK_F, DEMO_KIRIKAE_F
enum Code : qint64 { Switched = 2 };
}
namespace Ordering {  // H_F of a line and its order; from stock counts as no order
enum Code : qint64 { Undecided = 0, Ordered = 1, NotOrdered = 2, DemoFetched = 3 };
}
namespace Shipping {  // HAISOU_F; kinds that the firm adds go to its shop too
enum Code : qint64 { ToUser = 1, FromSupplier = 2, ToShop = 3 };
}
namespace Recipient {  // HAISOUKUBUN_F, of a line HAISOU_KUBUN_F: whose address it is
enum Code : qint64 { User = 1, Payer = 2, Shop = 3 };
}
namespace DeliveryNote {  // NOUHIN_F
enum Code : qint64 { Due = 1, Issued = 2 };
}
namespace PickupNote {  // HIKIAGE_F of a line
enum Code : qint64 { Due = 1, Issued = 2 };
}
namespace LineChange {  // HENKOU_F. When a demo is switched, what stays Changed is fetched.
enum Code : qint64 { Changed = 2, TakenOff = 3, Switched = 5 };
}
namespace LineEnd {  // END_F of a line
enum Code : qint64 { Running = 0, Ended = 1 };
}
namespace Cover {  // HOKEN_TAI_F, in the header HOKEN_F: whether a sale or a work counts for the insurance's
                   // benefit
enum Code : qint64 { Insured = 1, Uninsured = 2 };
}
namespace Settlement {  // NYUKIN_F of a sale or a renovation; empty where nothing is owed
enum Code : qint64 { Unpaid = 1, Paid = 2 };
}
namespace Invoice {  // NOUHIN_INF
enum Code : qint64 { Due = 1, Issued = 2 };
}
namespace InvoiceWish {  // SEIKYU_F
enum Code : qint64 { Wanted = 1, None = 2 };
}
namespace Collection {  // SYUKIN_F
enum Code : qint64 { InPerson = 1, Transfer = 2 };
}
namespace BillingKind {  // TUDOTEIKI_F
enum Code : qint64 { EachTime = 1, Periodic = 2 };
}
namespace LineKind {  // NEBIKI_F of a product and its lines
enum Code : qint64 { Goods = 1, Discount = 2 };
}
namespace ProductItem {  // KOUMOKU_CODE: only who sets NEBIKI_F asks for it
enum Code : qint64 { Discount = 14 };
}
namespace AfterSave {  // dmHAXTUTYU_INSATU_F: what the menu goes on with
enum Code : qint64 { Nothing = 0, OrderAndPrint = 1, Print = 2 };
}
