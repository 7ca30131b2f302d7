// What a daily report's lines make of the inspections and the appointments that they were about.
//
// An inspection is done by the first line that was about it (TENKEN_NO) and not in vain, or about another one
// of its kind once it was due. Its appointment stands until then, or until it is planned anew.
// Any other appointment is used up while a line names it (YOTEI_NOID), as each line does that was taken from
// the schedule or could have been; a drive comes back only while it is still to be made. Whoever made one in
// vain and comes again does so for all of the user's vouchers that were due then.
#pragma once
#include "platform/database/database.h"

// After the report was written; its lines as they were stored before. Both follow what all reports say now,
// so it doesn't matter which of them was written or corrected last.
void followAppointments(Transaction &, const Row &header, const Rows &before);

// The visits on which somebody comes again have another day now. A supplier who brings or fetches his goods
// himself comes then, too, and nobody's may arrive later.
void tellWhoComesAgain(Transaction &, const QList<qint64> &visits, QDate before = {});
