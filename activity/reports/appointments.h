// What a daily report's lines make of the inspections and the appointments that they were about.
#pragma once
#include "platform/database/database.h"

// After the report was written; its lines as they were stored before. Both follow what all reports say now,
// so it doesn't matter which of them was written or corrected last.
void followAppointments(Transaction &, const Row &header, const Rows &before);
