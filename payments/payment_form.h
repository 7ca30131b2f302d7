// What the screens of one payment are made of, and the list that collects a run of them.
#pragma once
#include <QScopedValueRollback>

#include "activity/codes.h"
#include "payment.h"
#include "platform/forms/list_paper.h"

namespace Payments {

class Form : public Screen {
public:
  enum Use { Typing, Reading };
  Form(QWidget *owner, const QString &title, Payment &, Use = Typing);
  Payment &p;

  void guardDay(const QString &closed);  // refuses a payment day as it is typed

  QWidget *head(const QList<Entry> &more = {}, const QString &number = "入金番号");
  QWidget *parties(const QString &payer = "請求先");  // the user and who pays, side by side
  // "S" is whoever pays, and may be somebody else than the bill names. The receipt for rentals is made out to
  // him, that of a sale to whom its voucher names.
  QWidget *party(const QString &title, const QList<Entry> &first, const QString &prefix);
  QWidget *federationParties();
  Entry servedMonth();

  Entry day();
  Entry amount(const QString &caption, const QString &column);
  Entry figure(const QString &caption, const QString &column);  // only read
  Entry shown(const QString &caption, const QString &column, int width = 20);
  Entry reason(const QString &further = {});
  Entry memo();
  Entry receipt();
  Entry staff();
  Entry collector();
  Entry account();
  Entry rentalKind();
  QList<Entry> amounts();  // received, discount, offset, total
  QList<Entry> terms();    // of a sale or a renovation

  QPushButton *card(
      const QString &caption = "利用者", const std::function<void()> &closed = [] {});
  QPushButton *pastOfUser(const QString &caption = "過去入金");
  QPushButton *pastOfVoucher();
  QPushButton *voucher();
  QPushButton *record(const QString &caption);  // that the federation pays for
  QPushButton *mail(MailSubject::Code);
  bool isMeant(const QString &doubt);  // asks about an unusual payment
  QPushButton *finishing(const QString &caption, void (*finish)(Payment &));

  struct Parts {  // one braced list, so that they are made, and visited by Enter, in this order
    QList<QWidget *> areas, asides;
    QPushButton *closing;
  };
  bool ask(const Parts &);

private:
  Entry askedFor(PaidBy::Code, const Entry &);
  Entry person(const QString &caption, const QString &column, const QString &codeColumn);
};
QWidget *salePaymentPanel(Form &);  // for reading

QString businessName(const Row &);
Field servedMonthColumn(const QString &caption);  // see withServedMonth
std::function<void(RowSet &)> withServedMonth(const QString &ending);

// The payment that an entry dialog works on; its number is drawn as it opens.
inline Payment *entering = nullptr;
void drawNumber(Payment &);
template <class Dialog>
bool enter(QWidget *owner, Payment &p) {
  drawNumber(p);
  const QScopedValueRollback handed(entering, &p);
  return show<Dialog>(owner);
}

// Payments wait here until the finishing button books them all and prints them. A failure keeps them.
struct Run {
  QString finish, none;
  std::function<QList<Row>(Transaction &, const QList<Row> &)> book;
  ListPaper paper;
  struct Debts {                         // a list's columns, each with that of a payment
    std::pair<QString, QString> number;  // of what is paid
    ColumnMap paid;                      // these grow
    QString open;                        // this goes down by the payment's total
  };
  std::optional<Debts> debts = {};
  QList<Row> entered = {};
  Listing *list = nullptr;  // that collects it

  void enter(Listing &, const Payment &);
  void show(Listing &, const Row &payment) const;
  void reread() const;  // the debts afresh, with what was entered for them
};
bool collect(QWidget *owner, const List &, Run &);
Rows asRows(const QList<Row> &payments);

void keepLastPayment(RowSet &);  // for a list of debts: what was last entered for a row

}  // namespace Payments
