// The entry of one inspection, for the lists that hold their inspections until they are closed.
#pragma once
class Inspection;
class QWidget;

bool enterInspection(QWidget *owner, Inspection &);  // true when it was confirmed; nothing is written
