// What follows a change of what a user has, in its turn: whoever makes the change asks for it, and it is done
// once for him, before the commit (Transaction::lastly).
#pragma once

namespace Turn {
enum Order { Services, Life, Inspections, Purchases, Debits, Trips };
}
