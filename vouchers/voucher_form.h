// The one form of all vouchers: new, copied, changed, completed or only shown. Each member says what differs.
//
// A voucher screen is a VoucherForm, handed to editVoucher. The member says how the voucher is opened, which
// rules hold, which header areas it has, which dialogs its lines pass through, and its endings: the buttons
// that leave it, each with its write and its results. What a member takes, and where it finds it:
// - rules, each by its name (who can be chosen, what follows a value, one line a product, 順番):
//   header_rules.h
// - what is lent by the month (rules, plan units, line columns, bringUpToDate): lending.h, units.h; its
//   entry of a line, lists and pickup request: lent_forms.h, lent_lists.h, pickup_request.h
// - what is bought (rules, boxes, checks, the benefit, panels and pickers of a line): selling.h, benefit.h,
//   sold_line.h; its papers and lists: sold_papers.h, sold_lists.h; its books: booking.h
// - header areas, or their boxes for panels of its own: areas.h
// - the one line dialog, a LineForm with its panels, pickers and charge: line_dialog.h, charge.h
// - the cases of its checks, which it puts in its own order: checks.h
// - its write, a Writing that names its stages, refusals, days and own columns, or the steps one by one:
//   save.h
#pragma once
#include "header_rules.h"
#include "platform/forms/screen.h"
#include "save.h"

class VoucherScreen;
using VoucherArea = std::function<QWidget *(VoucherScreen &)>;

struct LineWork {  // a line passes through a dialog
  bool (*dialog)(QWidget *owner) = nullptr;
  Refusals refusals = nullptr;  // before it opens
  bool ownTerms = false;  // a line keeps its period and public assistance; else it is given the header's
  void (*then)(Voucher &, int line) = nullptr;           // after it was taken back
  void (*proposes)(const Voucher &) = nullptr;           // for a new line, in the data module
  void (*takes)(Voucher &, int line) = nullptr;          // a part of a changed line, in place of all of it
  QDate (*starts)(const Voucher &, int line) = nullptr;  // by its save, which the dialog shows ahead
};

struct Ending {  // a button that leaves the voucher
  QString caption;
  std::function<void(Transaction &, Voucher &)> write = {};  // refuses what the voucher lacks
  std::function<void()> results = {};                        // for the opener, after the commit
  Refusals refusals = nullptr;                               // of its screen: a button that wasn't pressed
};

QList<Ending> keepOrOrder(const Writing &);  // "印刷・終了" and "発注・印刷"

// Members stand in the order of the struct; those with a value may be left out.
struct VoucherForm {
  QString title, stage = {};
  std::function<void(Voucher &)> open;  // a new number, or the voucher of dmdata.dmDEN_NO
  VoucherRules rules = {};
  QList<DayWindow> days = {};
  bool onlyShows = false;
  QStringList onlyShown = {};  // columns that can't be changed here
  QString startsAt = {};       // the column that has the cursor first
  bool takesUser = false;      // the user is chosen here, else the voucher is bound to one
  bool picksStaff = false;     // 担当 is chosen here although the user is not
  VoucherArea header;          // its areas, between the buttons and the lines
  QList<Field> lines, totals;  // a column declared editable() is typed in the table itself
  LineWork add = {}, change = {};
  QString addCaption = "商品追加";
  QString removeCaption = {}, removeQuestion = "選択中の商品を削除します";  // without one, at once
  QList<VoucherArea> tools = {};  // its own, beside the buttons of the lines
  QList<Ending> endings;
};
bool editVoucher(QWidget *owner, const VoucherForm &);  // true when it was left by an ending

// Each below its caption, then the profit's rate. The prefix is that of their columns.
QLabel *lineSums(Screen &, RowSet &lines, const QList<Field> &totals, const QString &prefix = {});

class VoucherScreen : public Screen {
public:
  VoucherScreen(QWidget *owner, const VoucherForm &);
  const VoucherForm &form;
  Voucher v;
  QWidget *end = nullptr;  // the button of the first ending

  void takeUser(bool (*picker)(QWidget *owner), UserSearch);
  void judgeDays() const;  // on which something happened

private:
  Grid *lines = nullptr;
  QWidget *top();
  QWidget *bottom();
  void addLine();
  void changeLine(int line);
  void goToAwaitingOk();  // the first line that has to be opened before the save
  void removeLine();
  void leave(const Ending &);
};
