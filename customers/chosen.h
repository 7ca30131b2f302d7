// Staff members, offices and care managers as they are chosen everywhere: by their picker. One that is closed without
// a choice changes nothing.
#pragma once
#include "platform/forms/families.h"

// Boxes of a card or a voucher, for the columns with the name and the code
QLineEdit *staffBox(Screen &, Record &, const QString &name = "SYAIN", const QString &code = "SYAINCODE");
QLineEdit *officeBox(Screen &, Record &, const QString &name, const QString &code);  // and JIGYOSHANO
QLineEdit *careManagerBox(Screen &, Record &, const QString &name, const QString &code, const QString &officeCode,
    const QString &officeMissing = "先に施設を選択してください。");

// An account's bank and branch, by the bank search; the codes stand beside the names.
struct BankColumns {
  QString code, name, branchCode, branchName;
  QString payment;  // how is paid: Enter asks for the account only when it is debited
};
QWidget *bankBoxes(Screen &, Record &, const BankColumns &);

// Searches of a list
Search searchByStaff(const QString &code = "SYAINCODE");
Search searchByOffice(const QString &code = "SYSETU_CODE");
Search searchByCareManager(const QString &code = "KEAMANECODE");
