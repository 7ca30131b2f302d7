// A care-support office's own columns (SISETU_T), alike on its card and at its registration.
#pragma once
#include "platform/forms/screen.h"

QWidget *officeFields(Screen &, Record &office);
void checkOffice(const Record &office, const QString &nameMissing);

// Registers a care manager who works there; gives whether one was.
bool registerCareManager(Screen &, const Record &office);
