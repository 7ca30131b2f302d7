// While one lives, every row set that changes keeps what it held before: a save that is undone is undone in
// memory, too. What it finds there when it runs again is what the person has typed.
#pragma once
#include "row_set.h"

class AsTyped {
public:
  AsTyped() : outer(std::exchange(now, this)) {}
  ~AsTyped() { now = outer; }
  AsTyped(const AsTyped &) = delete;
  void restore() {
    for (const auto &its : std::exchange(before, {})) its();
  }

  static void keep(RowSet &rows) {  // before it changes
    if (now && !now->before.contains(&rows)) now->before[&rows] = rows.restorer();
  }

private:
  static inline AsTyped *now = nullptr;
  AsTyped *const outer;
  QHash<const RowSet *, std::function<void()>> before;
};
