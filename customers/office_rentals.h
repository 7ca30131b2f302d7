// What the users of the office in focus are renting this month; refuses when that is nothing.
#pragma once
#include <QWidget>

void showRunningRentals(QWidget *owner);
