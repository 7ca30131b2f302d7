// The dialogs for one line of a voucher: it is entered, confirmed, settled or only shown. Each member says what
// differs. The line comes from the data module and goes back there when it is registered.
#pragma once
#include "platform/forms/screen.h"

class LineDialog;
struct LinePanel {
  QString title;
  QList<Field> boxes;
};
struct LinePick {
  QString column;  // its box opens the picker
  void (*pick)(LineDialog &);
};

// The texts of YOBOU_KUBUN, HIYOU_F and SEIKATUHOGO_F
inline const Choices rentalKinds{{1, "福祉用具貸与"}, {2, "予防福祉用具貸与"}, {3, "自己負担貸与"}};
Choices payers();
Choices publicAssistance();

QList<Field> rentedProduct();      // what is rented, from whom
QList<LinePanel> rentalFigures();  // what it costs and who pays
void chargeRental(Record &line);

// Members stand in the order of the struct; those with a value may be left out.
struct LineForm {
  QString title;
  LinePanel conditions;  // from the voucher
  QList<Field> product = rentedProduct();
  QList<LinePanel> figures = rentalFigures();
  QStringList typed = {};  // columns that the person may change here; the others are only shown
  QList<LinePick> picks = {};
  bool repeats = false;  // "前入力" copies the product entered last in this voucher
  QString note = {};
  std::function<QWidget *(LineDialog &)> own = {};  // its own rules, and a panel below the figures or nothing
  void (*charge)(Record &line) = chargeRental;      // runs when a column that it reads has changed
  std::function<QList<Case>(const Record &line)> refusals = {};  // of "閉じる", in their order
};
bool editLine(QWidget *owner, const LineForm &);  // true when the line was registered
bool showLine(QWidget *owner, const LineForm &);  // nothing can be changed, nothing goes back

class LineDialog : public Screen {
public:
  LineDialog(QWidget *owner, const LineForm &);

  Record line{"DEN_SUB"};

  void charge();
  void fill(const std::function<void()> &columns);  // several columns, charged once
  QWidget *panel(const LinePanel &, int boxesInARow);

private:
  const LineForm &form;
  bool filling = false;
  QWidget *boxOf(const Field &);
};

QWidget *orderOfLine(LineDialog &);  // its order and where it is delivered, for reading

// Pickers for the boxes of a line
void pickRentalProduct(LineDialog &);  // a care service, then one of its products
void pickTaxClass(LineDialog &);
void pickSupplier(LineDialog &);
void pickMaker(LineDialog &);
