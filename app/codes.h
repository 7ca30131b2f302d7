// The stored codes that every room reads. A code is compared, stored and handed to a query by its name:
//   line.integer("ZEI_F") == TaxClass::Added    line.set("ZEI_F", TaxClass::None)    {{"KIND",
//   Business::Sale}}
#pragma once
#include <QtGlobal>

namespace Business {  // KENMEI_F; a demo is a rental too
enum Code : qint64 { Rental = 1, Sale = 2, Renovation = 3, WriteOff = 10 };
}
namespace TaxClass {  // ZEI_F: in the price, on top of it, none
enum Code : qint64 { Included = 1, Added = 2, None = 3 };
}
namespace Card {  // SAKUJIXYO_F of a user, an office or an account of the firm
enum Code : qint64 { Active = 1, Deleted = 2 };
}
namespace Employment {  // TAISYA_F of a staff member or a care manager
enum Code : qint64 { Employed = 1, Retired = 2 };
}
namespace Access {  // the four rights …_KENGEN; whatever is not Denied allows
enum Code : qint64 { Granted = 1, Denied = 2 };
}
namespace Mark {  // a ticked box: a product's REN_F, YOU_F and JIXYU_F, SIKIXYU_TAI_F, NENGA, what an account
                  // is for
enum Code : qint64 { Off = 0, On = 1 };
}
namespace CycleStep {  // ZEN_KAKU_F, SIME_F and the other steps of the month in SERVICEDAY
enum Code : qint64 { Pending = 1, Done = 2 };
}
namespace Answer {  // what a screen leaves in a flag of the data module, such as dmSENTAKU_F
enum Code : qint64 { None = 0, Print = 5 };
}
namespace LastShown {  // dmDEMOREN_F: which kind the view of rentals and demos showed
enum Code : qint64 { Demo = 1, Rental = 2 };
}
namespace ProductOrder {  // HAXTUTYU_F of a product
enum Code : qint64 { Ordered = 1 };
}

constexpr qint64 firstStaffMember = 1;  // SYAINCODE: who sets the firm up
