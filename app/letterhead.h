// The firm's own block on what it sends out.
#pragma once
#include "platform/print/document.h"

// From the box's top on; gives where it ends. number: the care-service provider number stands there, too.
double letterhead(Page &, const Box &, bool number = true);
