// How a long run tells how far it has come, without knowing who listens:
//   void closeMonth(Transaction &, Month, const Watcher &progress = unwatched) { …; progress(1, 4); … }
#pragma once
#include <functional>

using Watcher = std::function<void(int done, int of)>;
inline const Watcher unwatched = [](int, int) {};
