// Screens open each other by name alone. An area's header lists its doors: DOOR(Tname); and what goes in and out.
#pragma once
class QWidget;

template <class T>
bool show(QWidget *owner) = delete;  // true when the person chose or confirmed

#define DOOR(T) \
  class T;      \
  template <>   \
  bool show<T>(QWidget * owner)

// Heads the function that shows a screen, in the screen's own file.
#define SCREEN(T) \
  template <>     \
  bool show<T>(QWidget * owner)
