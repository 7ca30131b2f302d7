// What a line that is lent, and the voucher above it, may say.
#pragma once
#include "codes.h"
#include "platform/database/month.h"
#include "platform/database/row_set.h"

inline const Choices periods{{Period::Full, "全月"}, {Period::Half, "半月"}};
inline const Choices prorations{{Proration::None, "通常"}, {Proration::ByDay, "日割"}};
inline Choices timesOfDay() { return texts({"AM", "PM", "指定無し", "未定"}); }  // of a delivery or a pickup
inline const QString byDayTyped =
    "日割区分を日割にする場合は、単位、単価、原価を日割分の金額に修正してください";
Case halvedDays(const Row &line);  // half a month is never charged by the day
void halfMonthOrByDay(Record &, const QString &period);
void priceByMonth(RowSet &lines, qint64 HOKEN_RITU);  // lines by the day, as their products cost a month

// Throws unless a rental can be confirmed to start on this day:
// from the first month that isn't confirmed to some three weeks ahead.
void checkRentalStart(QDate start, Month open, QDate today = Clock::today());
inline const QString claimedApart = "\n確定済みの月の分の請求は、レンタル事務に臨時伝票を依頼してください。";

Case impossibleDays(qint64 days, int daysInMonth);
void limitMonthDays(Record &, int daysInMonth);  // RENTARU_NISUU

Case productMissing(const Row &line);
inline const QString chooseQuantity = "数量をテーブルから選択してください。";
Case quantityMissing(const Row &line, const QString &message = "数量を入力してください。");  // or below 1
QList<Case> lentLineChecks(const Row &line);
Case ofLine(const Row &line, const Case &);  // named, where there are several

void limitTaxRate(RowSet &);  // ZEIRITU is a fraction, from 0 to below 1
