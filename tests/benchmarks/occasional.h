// Every screen counts as used all day, but for those named
// here: they hold thousands of rows, or come once a month.
#pragma once
#include <QString>

bool isOccasional(const QString &door);
