// What the lists of sales and renovations have in common.
#pragma once
#include "codes.h"
#include "platform/forms/listing.h"

inline const QString soldNames =  // for a query of headers
    "DEN_NO, KENMEI_F, NYURIXYOKU_DAY, KANRIXYOU_DAY, HON_CODE, KAIGOHOKEN_NO, NAME, FURIGANA, SYAIN,"
    " SYAINCODE, SYSETU_CODE, SYSSETU_NME, KEAMANENAME";
QList<Field> userColumns();
QList<Field> officeColumns();

// Ordered and not completed. Completing one leads to its print
// menu and closes the list; dmDEN_NO is the last opened.
List unfinishedVouchers(Business::Code, bool (*completion)(QWidget *), bool (*printMenu)(QWidget *));
