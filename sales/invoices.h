// The invoice of a sale or a renovation.
#pragma once
#include "activity/schedule.h"
#include "platform/print/document.h"
#include "platform/progress.h"

// V; whoever has paid by the former invoice of corrected works gets none over nothing.
inline const QString invoicesDue = "SEIKYU_MATI V where " + openWithCorrected("V") + " > 0";
Pages firstInvoices(const QList<qint64> &vouchers, const Watcher & = unwatched);  // of at least one
void markInvoiced(Transaction &, const QList<qint64> &vouchers);
