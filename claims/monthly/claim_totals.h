// What the federation owes on a claim (SEIKYU_DATA), for SQL with claimStates.
#pragma once
#include "claims/codes.h"
#include "platform/database/database.h"
#include "platform/database/filling.h"

// The columns that follow from what insurance and public funds are asked for and have paid. It is open while
// anything is owed, also where nothing is claimed and more was taken back than paid.
inline Filling claimTotals(
    const QString &insurance, const QString &funds, const QString &insurancePaid, const QString &fundsPaid) {
  const QString claimed = "(" + insurance + " + " + funds + ")",
                paid = "(" + insurancePaid + " + " + fundsPaid + ")";
  return {{"KOKUKOUHI_SEIKYU", claimed}, {"KOKU_NYUKIN", insurancePaid}, {"KOUHI_NYUKIN", fundsPaid},
      {"KOKUKOUNYUKIN_GOUKEI", paid}, {"KOKUHO_ZAN", insurance + " - " + insurancePaid},
      {"KOUHI_ZAN", funds + " - " + fundsPaid}, {"KOKUKOUHI_ZAN", claimed + " - " + paid},
      {"NYUKIN_F", "case when " + claimed + " > " + paid + " then :OPEN when " + claimed +
                       " > 0 then :PAID else :NOTHING end"}};
}

inline const Parameters claimStates{
    {"OPEN", ClaimPayment::Open}, {"PAID", ClaimPayment::Paid}, {"NOTHING", ClaimPayment::NothingClaimed}};
