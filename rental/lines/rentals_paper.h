// A user's running rentals on paper, for the firm itself, as they stand on screen.
#pragma once
#include "platform/print/document.h"
#include "running_rentals.h"

enum class RentalsPaper { Change, View };  // TGENZAIRENTARUINFRM, TRENTARU_NAIYOUKAKUNINDEN_FRM
Pages rentalsPaper(const RunningRentals &, RentalsPaper);
void addRentalLines(Document &, const RowSet &lines,
    const QString &prefix = {});  // their sums and their table; with DAY2 and HIYOU
