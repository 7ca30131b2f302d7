// The one form of all vouchers: new, copied, changed, completed or only shown. Each member says what differs.
#pragma once
#include "header_rules.h"
#include "platform/forms/screen.h"

class VoucherScreen;

struct LineWork {  // a line passes through a dialog
  bool (*dialog)(QWidget *owner) = nullptr;
  QList<Case> (*refusals)(const Voucher &) = nullptr;  // before it opens
};

struct Ending {  // a button that leaves the voucher
  QString caption;
  QList<Case> (*refusals)(const Voucher &) = nullptr;
  std::function<void(Transaction &, Voucher &)> write = {};
  std::function<void()> results = {};  // for the opener, after the commit
};

// Members stand in the order of the struct; those with a value may be left out.
struct VoucherForm {
  QString title, stage = {};
  std::function<void(Voucher &)> open;  // a new number, or the voucher of dmdata.dmDEN_NO
  QList<void (*)(Voucher &)> rules = {};
  QList<DayWindow> days = {};
  bool onlyShows = false;
  QStringList onlyShown = {};                        // columns that can't be changed here
  QString startsAt = {};                             // the column that has the cursor first
  bool takesUser = false;                            // the user is chosen here, else the voucher is bound to one
  std::function<QWidget *(VoucherScreen &)> header;  // its areas, between the buttons and the lines
  QList<Field> lines, totals;
  LineWork add = {}, change = {};
  QString removeCaption = {};
  std::function<QWidget *(VoucherScreen &)> tools = {};  // its own, beside the buttons of the lines
  QList<Ending> endings;
};
bool editVoucher(QWidget *owner, const VoucherForm &);  // true when it was left by an ending

class VoucherScreen : public Screen {
public:
  VoucherScreen(QWidget *owner, const VoucherForm &);
  const VoucherForm &form;
  Voucher v;
  QWidget *end = nullptr;  // the button of the first ending

  void takeUser(bool (*picker)(QWidget *owner));

private:
  Grid *lines = nullptr;
  QWidget *top();
  QWidget *bottom();
  void addLine();
  void changeLine(int line);
  void removeLine();
  void leave(const Ending &);
};
