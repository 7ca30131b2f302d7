// The stored codes that every room reads. A code is compared, stored and handed to a query by its name:
//   line.integer("ZEI_F") == TaxClass::Added    line.set("ZEI_F", TaxClass::None)    {{"KIND", Business::Sale}}
#pragma once
#include <QtGlobal>

namespace Business {  // KENMEI_F; a demo is a rental too
enum Code : qint64 { Rental = 1, Sale = 2, Renovation = 3, WriteOff = 10 };
}
namespace TaxClass {  // ZEI_F: in the price, on top of it, none
enum Code : qint64 { Included = 1, Added = 2, None = 3 };
}
