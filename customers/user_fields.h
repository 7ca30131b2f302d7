// The columns of a user's card (HON_MASTER) that the card and the registration show alike.
#pragma once
#include "customer.h"

// The buttons, those that both screens have, and the staff member in charge
QWidget *userHead(Screen &, Record &user, std::function<void()> close, const QList<QPushButton *> &more = {});
QWidget *userTabs(Screen &, Record &user, const QList<Entry> &pages);  // beside them stands whose they are

QWidget *personPage(Screen &, Record &user, bool registering);  // 本人基本情報
QWidget *conditionPage(Screen &, Record &user);                 // 身体状況
QWidget *billingFields(Screen &, Record &user, bool registering);
QWidget *accountFields(Screen &, Record &user);  // the account that the user's share is drawn from

Customer userAsCustomer(const Record &user);

// Computed columns: the texts of codes as "care level", "insurer", "cost class", "public assistance" and
// "payment"; the codes of the user's own "office" and "care manager"
void nameCodes(Record &user);
