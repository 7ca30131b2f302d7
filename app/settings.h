// What differs from workstation to workstation: the database connection, named "ZEMU", and where workbooks
// go. Kept as plain text that can be edited by hand; readable by its owner alone, because it may hold the
// server's password.
#pragma once
#include "platform/database/database.h"

struct Settings {
  QString file;  // where they stand
  Place database;
  QString excelFolder;              // lists and letters
  QString csvFolder;                // analyses
  QString manualPage, contactPage;  // addresses; often there is none
};
inline Settings settings;  // read by the start

QString settingsFile();  // this person's own
Settings readSettings(
    const QString &file);  // a missing file is written; nonsense is refused, the file stays as it is

void openPage(const QString &address);  // in the browser
void openManual();                      // the one that comes with the program, unless another is set
