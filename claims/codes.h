// The codes of service records and claims.
#pragma once
#include <QtGlobal>

namespace Validity {  // MUKOU_F of SERVICE_TEIKYOU
enum Code : qint64 { Valid = 1, Superseded = 2 };
}
