// The copy of the sample firm that a test works on.
#pragma once
#include <QString>

// The benchmarks take a larger one, and may reach it through a server on this machine: "localhost:".
inline QString madeFirm = "sample.fdb", firmServer;

QString scratch(const QString &name);  // a place in this process's own folder, which goes when it ends
QString copyOfFirm(const QString &name, const QString &firm = madeFirm);  // the path of a new copy there
void freshFirm();                                                         // whatever was written is forgotten
void leaveFirm();

// A firm at work has long filled the database's memory: getting it from the system is no screen's doing.
void fillMemory();
