// A list of usual texts that takes any other text too.
#pragma once
#include "screen.h"

QWidget *openList(Screen &, Record &, const QString &column, const QStringList &usual, int width);
