// The invoice of a sale or a renovation.
#pragma once
#include "platform/print/document.h"

Pages firstInvoice(qint64 DEN_NO);
