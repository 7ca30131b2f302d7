// The codes that only demos have.
#pragma once
#include "vouchers/codes.h"

namespace AfterSwitch {  // dmTEISEI_KUBUN
enum Code : qint64 { AllRented = 0, SomeFetched = 2 };
}
