// A box that takes any text, and offers the usual ones behind its arrow.
#pragma once
#include "screen.h"

QLineEdit *suggesting(Screen &, Record &, const QString &column, const QStringList &usual, int width);
