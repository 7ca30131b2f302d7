// Files that a person chooses.
#pragma once
#include <QStringList>
class QWidget;
class Screen;

QStringList chooseFiles(QWidget *owner, const QString &title);  // for reading; none when the dialog was left
// For writing: the name gets the ending of the one proposed, and a file that is there is only replaced after
// a question. Empty when the dialog was left.
QString chooseNewFile(Screen &owner, const QString &title, const QString &proposed);
