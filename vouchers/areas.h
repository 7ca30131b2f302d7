// Areas of a voucher's header that kinds of vouchers share.
// Enter goes through boxes in the order they are made in.
#pragma once
#include "voucher_form.h"

QWidget *userArea(VoucherScreen &);  // who gets it
QWidget *insuranceArea(
    VoucherScreen &, bool (*runningRentals)(QWidget *));  // care level, plan and units in use
QWidget *payerArea(VoucherScreen &);                      // who pays each month, and how
QWidget *sideBySide(
    VoucherScreen &, const QList<QWidget *> &areas);  // panels of two columns, all of one width
QWidget *inOneLine(VoucherScreen &, const QList<Entry> &);

// For a member's own panels of two columns
QList<Entry> officeEntries(VoucherScreen &);  // the office and its care manager
QList<Entry> addresseeEntries(
    VoucherScreen &, const QString &next);        // "利用請求同一" goes on to the column `next`
QList<Entry> assistanceEntries(VoucherScreen &);  // what public funds pay
QList<Entry> certificationEntries(VoucherScreen &);
QList<Entry> insurerEntries(VoucherScreen &);
QList<Entry> remarkEntries(VoucherScreen &);  // of the user's card
QList<Entry> deliveryEntries(VoucherScreen &);

QWidget *wide(QWidget *);  // as its place
// A button no wider than its caption, which Enter passes
// by. A tool changes the voucher, and is not in a view.
QPushButton *tool(VoucherScreen &, const QString &caption, std::function<void()> action);
// The first box of an address, and a tool that fills all of it. Enter in the empty box does the same, else it
// goes on to `next`: nothing that is there is replaced on the way through.
QWidget *address(VoucherScreen &, const QString &column, const QString &next, const QString &caption,
    std::function<void()> fill);

QWidget *planWarning(VoucherScreen &);  // one of the form's tools: the lines need more units than are left

// The planned day, where a completion stores that. It comes last in its row: a button that moves while a day
// is typed would miss its click.
QWidget *plannedCompletion(VoucherScreen &, const QString &column);
// At a completion, for a user who has open prospects
void remindOfProspects(VoucherScreen &);
QWidget *prospectsButton(VoucherScreen &);
