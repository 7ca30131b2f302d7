// For long work that can't tell how far it has come: a window that waits for it stays drawn all the same.
#pragma once
#include <functional>
#include <future>

inline std::function<void()> whoeverWaits;  // a progress window, while it has no steps to show

// To be called now and then.
inline void meanwhile() {
  if (const auto draw = whoeverWaits) draw();  // a copy: it may hand over to another
}

// For work that is one call, and touches no widget: while somebody waits, it runs on a thread of its own.
inline void awaited(const std::function<void()> &work) {
  meanwhile();
  if (!whoeverWaits) return work();
  auto done = std::async(std::launch::async, work);
  while (done.wait_for(std::chrono::milliseconds(50)) != std::future_status::ready) meanwhile();
  done.get();
}
