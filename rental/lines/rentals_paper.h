// A user's running rentals on paper, for the firm itself, as they stand on screen.
#pragma once
#include "platform/print/document.h"
#include "running_rentals.h"

Pages rentalsPaper(const RunningRentals &, const QString &title);
