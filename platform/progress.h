// How a long run tells how far it has come, without knowing who listens:
//   void closeMonth(Transaction &, Month, const Progress &progress = unwatched) { …; progress(1, 4); … }
#pragma once
#include <functional>

using Progress = std::function<void(int done, int of)>;
inline const Progress unwatched = [](int, int) {};
