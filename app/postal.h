// The address of a postal code, for every card and voucher that has one.
#pragma once
#include "platform/forms/screen.h"

// The postal code's box with "検索" beside it, which fills
// the address. A code that is not found leaves it alone.
QWidget *postalSearch(Screen &, Record &, const QString &postal, const QString &address);
