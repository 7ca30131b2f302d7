// Screens open each other by name alone. Each area's doors.h says what a screen takes from the data module
// and what it gives back there; nothing else gets through, neither in nor out.
//   DOOR(Thenkoufrm, takes(dmHON_CODE));           // the user's card
//   DOOR(Tsyainfrm, gives(dmSYAINCODE, dmSYAIN));  // an active staff member
#pragma once
#include <functional>
#include <vector>

#include "dm_data.h"
#include "platform/forms/show.h"

// Values of the data module as they are now, to be put back when the rest has changed.
class Kept {
public:
  void add(const Kept &group) { values.insert(values.end(), group.values.begin(), group.values.end()); }
  template <class T>
  void add(T &value) {
    values.push_back([&value, kept = value] { value = kept; });
  }
  void putBack() const {
    for (const auto &value : values) value();
  }

private:
  std::vector<std::function<void()>> values;
};
Kept kept(auto &&...values) {
  Kept all;
  (all.add(std::forward<decltype(values)>(values)), ...);
  return all;
}

struct Taken : Kept {};
struct Given : Kept {};
Taken takes(auto &&...values) { return {kept(std::forward<decltype(values)>(values)...)}; }
Given gives(auto &&...values) { return {kept(std::forward<decltype(values)>(values)...)}; }

struct Passage {
  Taken in;
  Given out;
  Passage(Taken in = {}, Given out = {}) : in(std::move(in)), out(std::move(out)) {}
  Passage(Given out) : out(std::move(out)) {}
};

#define DOOR(T, ...)                      \
  class T;                                \
  template <>                             \
  inline Passage Handover::through<T>() { \
    return {__VA_ARGS__};                 \
  }                                       \
  template <>                             \
  bool show<T>(QWidget * owner)

// A screen that is built. It notes who passes, so that the tests can tell which screens they have never seen.
struct Door {
  const char *name;
  bool (*screen)(QWidget *);
  Passage (Handover::*through)();
  bool entered = false;
  Door *next = std::exchange(first, this);

  static inline Door *first = nullptr, *innermost = nullptr;

  bool pass(QWidget *owner);
};

// Heads the function that shows a screen, in the screen's own file.
#define SCREEN(T)                                              \
  static bool behind_##T(QWidget *);                           \
  static Door door_##T{#T, behind_##T, &Handover::through<T>}; \
  template <>                                                  \
  bool show<T>(QWidget * owner) {                              \
    return door_##T.pass(owner);                               \
  }                                                            \
  static bool behind_##T(QWidget *owner)
