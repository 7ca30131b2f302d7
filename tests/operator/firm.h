// The copy of the sample firm that a test works on.
#pragma once
#include <QString>

QString scratch(const QString &name);     // a place in this process's own folder, which goes when it ends
QString copyOfFirm(const QString &name);  // the path of a new copy there
void freshFirm();                         // whatever was written is forgotten
void leaveFirm();
