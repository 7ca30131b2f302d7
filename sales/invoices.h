// The invoice of a sale or a renovation.
#pragma once
#include "platform/print/document.h"
#include "platform/progress.h"

Pages firstInvoices(const QList<qint64> &vouchers, const Watcher & = unwatched);  // of at least one
void markInvoiced(Transaction &, const QList<qint64> &vouchers);
