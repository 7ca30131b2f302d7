// Finds people by how their name is read, typed in any kana and width, with or without blanks.
#pragma once
#include "platform/database/row_set.h"

// What was typed, on its way to a picker in dmdata.dmFURIGANA
QString readingPattern(const QString &typed);

// Keeps the rows whose reading begins with it
std::function<bool(const Row &)> readAs(const QString &column, const QString &pattern);

bool isAnybodyReadAs(const QString &table, const QString &column, const QString &pattern);
