// What the sales staff's menu and the office's have in
// common. Each has a tab for sales and one for renovations.
#pragma once
#include "vouchers/codes.h"
#include "vouchers/menu_calls.h"

using VoucherAction = std::function<void(Screen &, const Row &header)>;

// Refuses a rental, and the kind of the other tab.
VoucherAction onlyOf(Business::Code, const QString &ifOther, VoucherAction,
    const QString &ifRental = "該当する伝票は、レンタルです。");

bool showPrintMenu(QWidget *owner);  // of dmDEN_NO, by its kind

struct VoucherSearch {
  Business::Code kind;
  QString numberButton, ifRental, ifOther;
  QString periodCaption, periodButton;
  QDate from;  // until today
  QString staffCaption;
  PickedBox staff;
  QList<NumberBox> filled;  // with the voucher that was opened from a list
};
QList<MenuLine> searchLines(const VoucherSearch &);
