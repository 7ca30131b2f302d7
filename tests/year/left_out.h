// What the year leaves out
#pragma once
#include <QMap>
#include <QStringList>

namespace year {

// Screens that save without an event, by their doors, or all of a room: below each reason.
// tests/sources_test.cpp asks for it.
extern const QMap<QString, QStringList> leftOut;

}  // namespace year
