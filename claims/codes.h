// The codes of service records and claims.
#pragma once
#include <QtGlobal>

namespace Validity {  // MUKOU_F of SERVICE_TEIKYOU
enum Code : qint64 { Valid = 1, Superseded = 2 };
}
namespace RunningList {  // what the lists of running rentals expect in dmTAN_H_F, dmSAISEIKYU_KUBUN and dmSENTAKU_F
enum Code : qint64 { Scope = 1, Units = 2, Mode = 3 };
}
