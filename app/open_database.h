// The program's database: where its definition is, how it is opened.
#pragma once
#include "platform/database/schema.h"

QString databaseSteps();  // the steps that travel with the program
