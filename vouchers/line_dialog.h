// The dialogs for one line of a voucher: it is entered, confirmed, settled or only shown. Each member says
// what differs. The line comes from the data module and goes back there when it is registered.
#pragma once
#include "codes.h"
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
inline const Choices rentalKinds{{ServiceKind::Care, "福祉用具貸与"},
    {ServiceKind::Prevention, "予防福祉用具貸与"}, {ServiceKind::SelfPay, "自己負担貸与"}};

QList<Field> lentProduct();         // what is lent, from whom
QList<LinePanel> monthlyFigures();  // what it costs and who pays

struct LineCharge {
  void (*reckon)(Record &line);
  QStringList reads;     // it runs on opening, on registering, and when one of these columns has changed
  bool byTerms = false;  // of the user: a line that doesn't fit them is refused
};
LineCharge monthlyCharge();  // 0 for the period "請求無"
LineCharge runningCharge();  // the same, with the sales split by tax class
LineCharge saleCharge();

// Members stand in the order of the struct; those with a value may be left out.
struct LineForm {
  QString title;
  LinePanel conditions = {};                              // from the voucher
  std::function<QWidget *(LineDialog &)> decisions = {};  // its buttons, below the conditions
  QList<Field> product = lentProduct();
  QList<LinePanel> figures = monthlyFigures();
  QStringList typed = {};  // columns that the person may change here; the others are only shown
  QList<LinePick> picks = {};
  bool repeats = false;  // "前入力" copies the product entered last in this voucher
  QString note = {};
  std::function<QWidget *(LineDialog &)> own = {};  // its own rules, and a panel below the figures or nothing
  bool ownIsRare = false;  // Enter and F6 go from the figures to "閉じる", and only then to that panel
  LineCharge charge = monthlyCharge();
  bool (*costsNothing)(const Row &line) = nullptr;  // while this holds, the line's amounts stay 0
  QString startsAt = {};  // else the product, or with one the first column that is typed
  std::function<QList<Case>(const Record &line)> refusals = {};  // of "閉じる", in their order
};
bool editLine(QWidget *owner, const LineForm &);  // true when the line was registered
bool showLine(QWidget *owner, const LineForm &);  // nothing can be changed, nothing goes back

class LineDialog : public Screen {
public:
  LineDialog(QWidget *owner, const LineForm &);

  Record line{"DEN_SUB"};

  bool isFree() const;  // whatever its price is
  void charge();
  void fill(const std::function<void()> &columns);  // several columns, charged once
  QWidget *panel(const LinePanel &, int boxesInARow);

private:
  const LineForm &form;
  bool filling = false;
  QWidget *boxOf(const Field &);
};

QWidget *orderOfLine(LineDialog &);  // its order and where it is delivered, for reading

// Where the line is fetched from, and by whom. The buttons take the addresses that handHeader() has left.
QWidget *pickupPanel(LineDialog &);
QWidget *pickupPanelNaming(LineDialog &, const QString &user, const QString &payer);  // their captions
QWidget *pickupPanelOf(
    Screen &, Record &line, const QString &user = "利用者", const QString &payer = "支払先");
void fetchAtHome(Record &line);  // by the firm, as usual; what has been chosen stays
void clearPickupAddress(Record &line);

// "全月", "半月", "請求無": those that are named, with the text that each leaves in RENTARU_KIKAN.
// `chosen` runs after the period was set and the line charged.
QWidget *periodButtons(LineDialog &, const Choices &texts, std::function<void(Period::Code)> chosen = {});

// Pickers for the boxes of a line
void pickRentalProduct(LineDialog &);  // a care service, then one of its products
void pickTaxClass(LineDialog &);       // of what is lent: 外税 is refused
void pickAnyTaxClass(LineDialog &);
void pickSupplier(LineDialog &);
void pickMaker(LineDialog &);
