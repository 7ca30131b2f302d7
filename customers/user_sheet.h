// One page about a user for the firm's own use, as his card shows him, unsaved changes included.
#pragma once
#include "platform/forms/screen.h"
#include "platform/print/document.h"

Pages userSheet(const Record &user);
void printUserSheet(Screen &, const Record &user);  // asks first: it is personal information
