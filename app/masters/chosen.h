// Staff members, offices and care managers as they are chosen everywhere: by their picker. One that is closed
// without a choice changes nothing.
#pragma once
#include "app/masters/bank_search.h"
#include "platform/forms/families.h"

// These columns belong to the value beside them, as a code to its name and a care manager to his office:
// another value there, typed or picked, empties them. Whoever sets them all sets that value first.
void bindTo(Record &, const QString &owner, const QStringList &columns);

// Boxes of a card or a voucher, for the columns with the name and the code
QLineEdit *staffBox(Screen &, Record &, const QString &name = "SYAIN", const QString &code = "SYAINCODE");
QLineEdit *officeBox(Screen &, Record &, const QString &name, const QString &code);  // and JIGYOSHANO
QLineEdit *careManagerBox(Screen &, Record &, const QString &name, const QString &code,
    const QString &officeCode, const QString &officeMissing = "先に施設を選択してください。");

// An account's bank and branch, by the bank search; the codes stand beside the names. Enter asks for them
// only when the payment is a debit.
QWidget *bankBoxes(Screen &, Record &, const BankColumns &, const QString &payment);

// Searches of a list
Search searchByStaff(const QString &code = "SYAINCODE");
Search searchByOffice(const QString &code = "SYSETU_CODE");
Search searchByCareManager(const QString &code = "KEAMANECODE");
Search searchBySupplier(const QString &code);
Search searchByBusiness();  // KENMEI_F
