// The invoice of a sale or a renovation.
#pragma once
#include "activity/schedule.h"
#include "platform/print/document.h"
#include "platform/progress.h"
#include "vouchers/booking.h"

// V; whoever has paid by the former invoice of corrected works gets none over nothing, and whoever has paid
// at the door none at all.
inline const QString invoicesDue = "SEIKYU_MATI V where " + openWithCorrected("V") +
                                   " > 0 and (SIHARAI_JIXYOUKYOU is distinct from '" + paidThere + "' or " +
                                   openWithCorrected("V") + " < GM_SEIKYUGAKU)";
Pages firstInvoices(const QList<qint64> &vouchers, const Watcher & = unwatched);  // of at least one
void markInvoiced(Transaction &, const QList<qint64> &vouchers);
