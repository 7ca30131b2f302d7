// Lists of users, offices and care managers: marked for address printing, the way to each card.
#pragma once
#include "platform/forms/families.h"

struct AddressList {
  QString title;
  QString heading = {};
  QString rows;
  Parameters with = {};
  QList<Field> columns;
  QList<Search> searches = {};
  QString code;                                 // the column that is the addressee's own
  std::function<void(Listing &, qint64)> open;  // its card
  ColumnMap greetings = {};                     // caption and column: marks those who get such a card, and nobody else
  ColumnMap address;                            // the rows' columns and those of ADRESINSATUWORK
  bool (*printMenu)(QWidget *owner);
};
bool listAddresses(QWidget *owner, const AddressList &);
