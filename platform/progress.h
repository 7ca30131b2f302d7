// How a long run tells how far it has come, without knowing who listens:
//   void closeMonth(Transaction &, Month, const Watcher &progress = unwatched) { …; progress(1, 4); … }
//
// A screen hands it that of a ProgressWindow, which may stand inside the transaction. Work that is handed
// none keeps the window drawn by meanwhile.h: while a window waits, each request to the database runs on a
// thread of its own. Lists and their papers, saves, printing and workbooks have a ProgressIfFelt, which
// comes only after 0.4 seconds. While a window stands, keys and clicks are dropped, and timers wait. So does
// what was put off by soon (platform/forms/soon.h); a bare timer of 0 ms would not.
#pragma once
#include <functional>

using Watcher = std::function<void(int done, int of)>;
inline const Watcher unwatched = [](int, int) {};
