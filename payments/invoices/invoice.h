// The users' invoices of a claim month, each with a receipt for what was paid in the month that it bills.
#pragma once
#include "platform/database/month.h"
#include "platform/print/document.h"
#include "platform/progress.h"

namespace Payments {

Pages invoices(Month claimed, const Watcher & = unwatched);  // every user on a page of his own
Pages reissuedInvoice(Month claimed, qint64 HON_CODE);       // refuses when he has no bill

enum class Visits { Planned, None };  // to those who pay in cash
void completeInvoices(Transaction &, Month claimed, Visits);

}  // namespace Payments
