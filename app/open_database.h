// The program's database: where its definition is, and how the program comes to it.
#pragma once
#include "platform/database/schema.h"

QString databaseDefinition();  // the definition that travels with the program

// Reads the settings, opens their database and sets `connection`; an older
// database is brought up to date, a missing one is made if the person wants
// that. Whatever stands in the way is told, and there is nothing to work with.
std::unique_ptr<Connection> openDatabase(const QString &settingsFile);
