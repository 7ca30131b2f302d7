// How far a plan has come, and its staff member's sales beside it.
#pragma once
#include "plan.h"

// Up to today or to the month's last day, whichever comes first; named as the columns of the approved copy.
Parameters salesProgress(Transaction &, qint64 staffCode, Month);

// Plan::decide() with the sales of the plan's own month, whenever it is approved.
void decideOn(Transaction &, Plan &, PlanStage::Code, PlanState::Code);

// M_KEIKAKU, M_JIXTUSI, M_KOUDOUSINTIXYOKU; MIKOMI_GAKU,
// M_SEIYAKU, M_TAXTUSEI. Of rows prepared by countPlanLines().
Parameters planProgress(const RowSet &lines);
