// When the answer to a commit is lost, only the database knows whether it was stored. So a save leaves a
// receipt there, which is taken only once.
//
// Every save and run leaves one (platform/forms/storing.h), and asks for it when no answer comes. A server
// that keeps silent over one request for 60 seconds is cut off with a message; the next action connects
// again.
#pragma once
#include "database.h"

class Receipt {
public:
  Receipt();
  void leave(Transaction &) const;
  bool isStored() const;  // waits while the server may still be at it

private:
  qint64 number;
};

// Thrown by a commit whose answer was lost
struct Unanswered : DatabaseError {
  std::function<void()> finish;  // what follows once it is known to be stored
  Unanswered(const DatabaseError &e, std::function<void()> finish) : DatabaseError(e), finish(finish) {}
};

void forgetReceipts(Transaction &);  // whose answers nobody awaits any more
