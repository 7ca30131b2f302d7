// Lists of users, offices and care managers: marked for
// address printing, printed on a sheet, the way to each card.
#pragma once
#include "platform/forms/families.h"
#include "platform/sheets/sheet.h"

struct AddressList {
  QString title;
  QString heading = {};
  QString rows;
  Parameters with = {};
  QList<Field> columns;
  std::function<void(RowSet &)> compute = {};  // columns beside the query's
  QList<Search> searches = {};
  QString code, name;                           // the columns that are the addressee's own
  std::function<void(Listing &, qint64)> open;  // its card
  ColumnMap greetings = {};  // caption and column: marks those who get such a card, and nobody else
  ColumnMap address;         // the rows' columns and those of ADRESINSATUWORK
  bool (*printMenu)(QWidget *owner);
  Sheet sheet;
  int perPage;
  int left = 4;  // margins in millimetres
  QString printCaption = "一覧印刷";
};
bool listAddresses(QWidget *owner, const AddressList &);
