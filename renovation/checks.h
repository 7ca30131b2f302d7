// What a renovation is checked for at each of its stages, in the order that it is told.
#pragma once
#include "vouchers/header_rules.h"

inline const QString correctedIntoClosedMonth =
    "完了月日が閉め日以前の日付です。完了月日を閉め日以後の日付けに変更してください。";

DayWindow worksToBegin();        // as a sale is delivered: up to five days ago
QList<DayWindow> plannedDays();  // with their end, the completion and the collection
DayWindow worksBegun();          // once they are finished
DayWindow worksEnded();
DayWindow worksEndAtCompletion();
DayWindow completionDay();
DayWindow correctedDay();  // of the completion

QList<Case> worksLineChecks(const Row &line);
QList<Case> pricedLineChecks(const Row &line);     // until the order: also whether the insurance pays
QList<Case> worksEstimateChecks(const Voucher &);  // it is kept without an order
QList<Case> worksOrderChecks(const Voucher &);     // it is ordered, or changed after the order
QList<Case> finishedWorksChecks(const Voucher &);
QList<Case> correctionChecks(const Voucher &);
QList<Case> blackVoucherChecks(const Voucher &);
