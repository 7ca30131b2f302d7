// The program's own windows, in which the year's people choose and are refused
#pragma once
#include "app/doors.h"
#include "platform/database/database.h"
#include "tests/operator/operator.h"
#include "year.h"

namespace year {

// Opens a window and takes the steps, each as soon as the window on top allows it. Whoever is refused there
// leaves it: then this refuses too. Questions are answered by yes. Gives what its messages have told.
QStringList visit(const std::function<void()> &open, const QList<Step> &steps);

QList<Row> listed(const std::function<void()> &open);  // the rows of the list that it opens
template <class Door>
QList<Row> listed() {
  return listed([] { show<Door>(nullptr); });
}
template <class Door>
Row chosenFrom(Year &y) {  // one of them
  return y.oneOf(listed<Door>());
}

void handLastMonths();  // the period of lists that ask for one

Step typeIfEmpty(const QString &caption, qint64 number);  // also where it says 0

}  // namespace year
