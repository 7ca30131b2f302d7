#include "menu.h"

#include <QGroupBox>
#include <QVBoxLayout>

static std::shared_ptr<Record> record(const QList<Column> &columns) {
  return std::make_shared<Record>(columns);
}

NumberBox::NumberBox(qint64 &variable, const QString &missing) : handedIn(&variable) {
  const auto r = typed = record({{"NUMBER", Kind::Integer}});
  make = [r](Screen &s) { return s.box(*r, "NUMBER", 8); };
  give = [r, missing, &variable] {
    variable = r->integer("NUMBER");
    if (!variable) throw Refused(missing);
    return Parameters{{"NUMBER", variable}};
  };
}

HandPeriod into(QDate &first, QDate &last) {
  return [&first, &last](QDate from, QDate to) {
    first = from;
    last = to;
  };
}

PeriodBoxes::PeriodBoxes(QDate first, QDate last, HandPeriod hand) {
  const auto r = typed = record({{"FIRST", Kind::Day}, {"LAST", Kind::Day}});
  set(first, last);
  make = [r](Screen &s) {
    QWidget *from = s.box(*r, "FIRST", 10);
    return s.row({from, s.note("～"), s.box(*r, "LAST", 10)});
  };
  give = [r, hand] {
    hand(r->day("FIRST"), r->day("LAST"));
    return Parameters{{"FIRST", (*r)["FIRST"]}, {"LAST", (*r)["LAST"]}};
  };
}

void PeriodBoxes::set(QDate first, QDate last) const {
  typed->set("FIRST", first);
  typed->set("LAST", last);
}

static Month monthIn(const Record &r) {
  refuseAny(
      {{isEmpty(r["NEN"]), "年が、選択されていません"}, {isEmpty(r["TUKI"]), "月が、選択されていません"}});
  return Month(r.integer("NEN"), r.integer("TUKI"));
}

MonthBoxes::MonthBoxes(Month first, std::function<void(Month)> hand) {
  const auto r = typed = record({{"NEN", Kind::Integer}, {"TUKI", Kind::Integer}});
  r->set("NEN", first.year);
  r->set("TUKI", first.month);
  make = [r](Screen &s) { return s.month(*r, "NEN", "TUKI"); };
  give = [r, hand] {
    const Month m = monthIn(*r);
    hand(m);
    return daysOf(m) + Parameters{{"NEN", m.year}, {"TUKI", m.month}};
  };
}

Month MonthBoxes::month() const { return monthIn(*typed); }

Parameters daysOf(Month m) { return {{"FIRST", m.first()}, {"LAST", m.last()}}; }

PickedBox::PickedBox(const QString &parameter, bool (*picker)(QWidget *), qint64 &code, QString &name,
    const QString &missing, int width) {
  const auto r = typed = record({{"CHOSEN_CODE", Kind::Integer}, {"CHOSEN"}});
  make = [=, &code, &name](Screen &s) {
    const auto pick = [=, &s, &code, &name] {
      if (!picker(&s)) return;
      r->set("CHOSEN_CODE", code);
      r->set("CHOSEN", name);
    };
    return s.picked(*r, "CHOSEN", pick, width);
  };
  give = [=, &code, &name] {
    if (isEmpty((*r)["CHOSEN"])) throw Refused(missing);
    code = r->integer("CHOSEN_CODE");
    name = r->text("CHOSEN");
    return Parameters{{parameter, code}};
  };
}

void PickedBox::set(qint64 code, const QString &name) const {
  typed->set("CHOSEN_CODE", code);
  typed->set("CHOSEN", name);
}

MenuBoxes PickedBox::fixed() const {
  return {[r = typed](Screen &s) { return s.fixed(*r, "CHOSEN", 16); }, give, typed};
}

Counter::Counter(std::function<qint64()> count) {
  const auto r = typed = record({{"COUNT", Kind::Integer}});
  make = [r](Screen &s) { return s.fixed(*r, "COUNT", 6, Look::Amount); };
  recount = [r, count] { r->set("COUNT", count()); };
}

void needRows(const Wanted &wanted, const QString &otherwise) {
  if (!connection->integer("select first 1 1 from " + wanted.rows, wanted.with)) throw Refused(otherwise);
}

static Parameters valuesOf(const QList<MenuBoxes> &all) {
  Parameters values;
  for (const MenuBoxes &boxes : all) values += boxes.give();
  return values;
}

Command given(const QList<MenuBoxes> &boxes, Command open) {
  return [=](Screen &s) {
    valuesOf(boxes);
    open(s);
  };
}

Command ifAny(const QList<MenuBoxes> &boxes, const Wanted &wanted, const QString &otherwise, Command open) {
  return [=](Screen &s) {
    needRows({wanted.rows, wanted.with + valuesOf(boxes)}, otherwise);
    open(s);
  };
}

Command ifCounted(const Counter &counter, const QString &otherwise, Command open) {
  return [=](Screen &s) {
    if (counter.typed->has("COUNT")) counter.recount();  // an old 0 must not keep the list shut
    if (!counter.typed->integer("COUNT")) throw Refused(otherwise);
    open(s);
    counter.recount();
  };
}

Command filling(const QList<NumberBox> &boxes, Command list) {
  return [=](Screen &s) {
    for (const NumberBox &box : boxes) *box.handedIn = 0;
    list(s);
    for (const NumberBox &box : boxes)
      if (*box.handedIn) box.typed->set("NUMBER", *box.handedIn);
  };
}

QWidget *lookupBox(Screen &s, Record &typed, const Lookup &l) {
  QLineEdit *box = s.box(typed, l.column, 14);
  const auto refusal = [box](const QString &why) {  // not by the column's name: other tabs may have it too
    box->setFocus();
    box->selectAll();
    return Refused(why);
  };
  return s.searching(box, [=, &typed] {
    if (isEmpty(typed[l.column])) throw refusal(l.missing);
    const QString order = l.order.isEmpty() ? QString() : " order by " + l.order;
    const Value wanted = l.typed ? Value(l.typed(typed.text(l.column).trimmed())) : typed[l.column];
    const Rows found = connection->rows("select first 1 * from " + l.table + " where " +
                                            (l.stored.isEmpty() ? l.column : l.stored) + " = :WANTED" + order,
        {{"WANTED", wanted}});
    if (found.isEmpty()) throw refusal(l.none);
    l.found(found[0]);
  });
}

static QPushButton *menuButton(Screen &s, const MenuButton &b) {
  return s.button(b.caption, [&s, open = b.open] { open(s); });
}

static QWidget *largeButtons(Screen &s, const MenuGroup &g) {
  auto *group = new QGroupBox(g.title, &s);
  auto *column = new QVBoxLayout(group);
  for (const MenuLine &line : g.lines)
    for (const MenuButton &b : line.buttons) {
      auto *button = menuButton(s, b);
      button->setMinimumSize(
          button->fontMetrics().horizontalAdvance('0') * 28, button->fontMetrics().height() * 2);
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

static QWidget *menuLine(Screen &s, const MenuLine &line) {
  QList<QWidget *> all;
  if (line.boxes.make) {
    all << line.boxes.make(s);
    QObject::connect(
        &s, &QObject::destroyed, [kept = line.boxes] {});  // what is typed lives as long as its boxes
    auto *box = qobject_cast<QLineEdit *>(all[0]);
    if (box && !box->isReadOnly() && !line.buttons.isEmpty())
      s.onEnter(box, [&s, open = line.buttons[0].open] { open(s); });
  }
  for (const MenuButton &b : line.buttons) all << menuButton(s, b);
  return s.row(all << nullptr);
}

QWidget *menuGroup(Screen &s, const MenuGroup &g) {
  if (std::none_of(g.lines.begin(), g.lines.end(), [](const MenuLine &l) { return bool(l.boxes.make); }))
    return largeButtons(s, g);
  QList<Entry> entries;
  for (const MenuLine &line : g.lines) entries << Entry{line.caption, menuLine(s, line)};
  for (const QString &text : g.note.split('\n', Qt::SkipEmptyParts)) entries << Entry{"", s.note(text)};
  return s.panel(g.title, entries, 1);
}

QWidget *menuPage(Screen &s, const MenuPage &page) {
  QList<QList<MenuGroup>> columns;
  for (const MenuGroup &g : page.groups) columns.append(QList<MenuGroup>{g});
  QList<QWidget *> across;
  for (const QList<MenuGroup> &groups : columns + page.columns) {
    QList<QWidget *> down;
    for (const MenuGroup &g : groups) down << menuGroup(s, g);
    across << s.column(down << nullptr);
  }
  return s.row(across << nullptr);
}

bool menu(QWidget *owner, const Menu &m) {
  Screen s(owner, m.title);
  QList<Entry> pages;
  for (const MenuPage &p : m.pages) pages << Entry{p.tab, menuPage(s, p)};
  QTabWidget *tabs = pages.size() > 1 ? s.tabs(pages) : nullptr;
  if (tabs) tabs->setCurrentIndex(m.firstPage);
  QList<QWidget *> head{s.note(m.heading), nullptr};
  for (const MenuButton &b : m.corner) head << menuButton(s, b);
  s.arrange(s.column({s.row(head << s.closeButton()), tabs ? tabs : pages[0].widget}));
  return s.exec() == QDialog::Accepted;
}
