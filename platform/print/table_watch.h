// For the walk: is told of every table that is put on a
// paper or into a sheet, and how many rows it was given.
#pragma once
#include <QString>
#include <functional>

inline std::function<void(const QString &paper, qsizetype rows)> watchTables = [](const QString &,
                                                                                   qsizetype) {};
