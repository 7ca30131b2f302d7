// The time of a delivery or a pickup: a time of day, AM or PM, or what was agreed, such as 15時頃.
#pragma once
#include "platform/forms/screen.h"

// 930 becomes 09:30. A day or another number that was typed into the wrong box is refused.
void limitTime(RowSet &, const QString &column);
void chooseTime(
    Screen &, const QString &title, const Choices &usual, const std::function<void(const Value &)> &chosen);
