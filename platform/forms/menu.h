// Menus: buttons that open screens, and the boxes that say for what.
#pragma once
#include "screen.h"

// Buttons that open screens, in groups, on tabs.
struct MenuButton {
  QString caption;
  std::function<void(Screen &)> open;  // may refuse: the message is shown and nothing opens
};
struct MenuGroup {
  QString title;
  QList<MenuButton> buttons;
  QString note = {};
};
struct MenuPage {
  QString tab;
  QList<MenuGroup> groups;
};
struct Menu {
  QString title;
  QString heading = {};  // the staff member, the day
  QList<MenuPage> pages;
};
bool menu(QWidget *owner, const Menu &);
QWidget *menuGroup(Screen &, const MenuGroup &);
