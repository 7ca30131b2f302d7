// How menus call a voucher by its number, and what follows when one was saved.
#pragma once
#include "platform/forms/menu.h"

NumberBox voucherNumber(const QString &missing = "伝票番号を入力してください。");  // dmDEN_NO

// The box and its button; refuses a number that no voucher has.
MenuLine voucherCall(
    const NumberBox &, const QString &button, std::function<void(Screen &, const Row &header)>);

// Whoever calls a completed voucher to change or to complete it may take that back, where nothing has come.
Row reopened(Screen &, const Row &header);

// The voucher is then ordered and printed, as its screen was left.
Command thenOrderAndPrint(Command edit, Command printMenu);
