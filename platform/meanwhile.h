// For work deep in the workshop, which is handed no Watcher:
// a window that waits for it stays drawn all the same.
#pragma once
#include <functional>
#include <future>

#include "progress.h"

inline Watcher whoeverWaits;        // a progress window, or one that may come
inline bool windowsAreSeen = true;  // else nobody waits, and changing threads would take longer than the work

// To be called now and then; with how far it has come, if that is known.
inline void meanwhile(int done = 0, int of = 0) {
  if (const Watcher tell = whoeverWaits) tell(done, of);  // a copy: it may hand over to another
}

// For work that is one call, and touches no widget: while somebody waits, it runs on a thread of its own.
inline void awaited(const std::function<void()> &work) {
  meanwhile();
  if (!whoeverWaits || !windowsAreSeen) return work();
  auto done = std::async(std::launch::async, work);
  while (done.wait_for(std::chrono::milliseconds(50)) != std::future_status::ready) meanwhile();
  done.get();
}
