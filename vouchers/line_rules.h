// What a rental line, and the voucher above it, may say.
#pragma once
#include "platform/database/row_set.h"

inline const Choices periods{{1, "全月"}, {2, "半月"}};     // RENTARU_KIKAN_F, in the header RENTARU_KAISI_F
inline const Choices prorations{{1, "通常"}, {2, "日割"}};  // HIWARI_F
void halfMonthOrByDay(Record &, const QString &period);     // half a month is never charged by the day

// Throws unless a rental can be confirmed to start on this day: from this month's first to some three weeks ahead.
void checkRentalStart(QDate start, QDate today = Clock::today());

bool unitsExceedPrice(const Row &line);  // an insured line bills ten yen for a unit at least

void limitTaxRate(RowSet &);  // ZEIRITU is a fraction, from 0 to below 1
