// What the lists of sales and renovations have in common.
#pragma once
#include "codes.h"
#include "platform/forms/listing.h"

QList<Field> userColumns();
QList<Field> officeColumns();

// Ordered and not completed. Completing one leads to its print
// menu and closes the list; dmDEN_NO is the last opened.
List unfinishedVouchers(Business::Code, bool (*completion)(QWidget *), bool (*printMenu)(QWidget *));
