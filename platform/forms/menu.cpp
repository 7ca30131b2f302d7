#include "menu.h"

#include <QGroupBox>
#include <QVBoxLayout>

QWidget *menuGroup(Screen &s, const MenuGroup &g) {
  auto *group = new QGroupBox(g.title, &s);
  auto *column = new QVBoxLayout(group);
  for (const MenuButton &b : g.buttons) {
    auto *button = s.button(b.caption, [&s, open = b.open] { open(s); });
    button->setMinimumSize(button->fontMetrics().horizontalAdvance('0') * 28, button->fontMetrics().height() * 2);
    column->addWidget(button);
  }
  if (!g.note.isEmpty()) {
    auto *note = s.note(g.note);
    note->setFixedWidth(column->sizeHint().width() - 2 * group->contentsMargins().left());
    column->addWidget(note);
  }
  column->addStretch(1);
  return group;
}

bool menu(QWidget *owner, const Menu &m) {
  Screen s(owner, m.title);
  QList<Entry> pages;
  for (const MenuPage &p : m.pages) {
    auto *page = new QWidget(&s);
    auto *line = new QHBoxLayout(page);
    for (const MenuGroup &g : p.groups) line->addWidget(menuGroup(s, g), 0, Qt::AlignTop);
    line->addStretch(1);
    pages << Entry{p.tab, page};
  }
  s.arrange(s.column(
      {s.row({s.note(m.heading), nullptr, s.closeButton()}), pages.size() == 1 ? pages[0].widget : s.tabs(pages)}));
  return s.exec() == QDialog::Accepted;
}
