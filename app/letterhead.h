// The firm's own block on what it sends out.
#pragma once
#include "platform/print/document.h"

Row ownFirm();  // as in CAMPANY_INF. Who sets many papers reads it once

// From the box's top on; gives where it ends. staff: who is
// in charge. number: the care-service provider number, too.
double letterhead(
    Page &, const Box &, const QList<Fact> &staff, bool number = true, const Row &firm = ownFirm());
