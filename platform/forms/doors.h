// Screens open each other by name alone. An area's header lists its doors: DOOR(Tname); and what goes in and
// out.
#pragma once
#include <QScopeGuard>
#include <utility>

class QWidget;

template <class T>
bool show(QWidget *owner) = delete;  // true when the person chose or confirmed

#define DOOR(T) \
  class T;      \
  template <>   \
  bool show<T>(QWidget * owner)

// A screen that is built. It notes who passes, so that the tests can tell which screens they have never seen.
struct Door {
  const char *name;
  bool entered = false;
  Door *next = std::exchange(first, this);

  static inline Door *first = nullptr, *innermost = nullptr;

  bool pass(bool (*screen)(QWidget *), QWidget *owner) {
    entered = true;
    const auto back = qScopeGuard([outer = std::exchange(innermost, this)] { innermost = outer; });
    return screen(owner);
  }
};

// Heads the function that shows a screen, in the screen's own file.
#define SCREEN(T)                            \
  static bool behind_##T(QWidget *);         \
  static Door door_##T{#T};                  \
  template <>                                \
  bool show<T>(QWidget * owner) {            \
    return door_##T.pass(behind_##T, owner); \
  }                                          \
  static bool behind_##T(QWidget *owner)
