#include "lists.h"

#include "app/codes.h"
#include "app/masters/menu_tools.h"

namespace receivables {

Days Days::handed() {
  const auto day = [](const QString &text) {
    const Value v = parse(text, Kind::Day);
    return v.index() ? std::get<QDate>(v) : QDate();
  };
  return {day(dmdata.dmDAY11), day(dmdata.dmDAY22)};
}

Command Days::handing(Command open) const {
  return [days = *this, open](Screen &s) {
    asTexts(days.first, days.last);
    open(s);
  };
}

Value monthIn(const Row &r, const QString &prefix, const QString &ending) {
  const Month month(r.integer(prefix + "NEN"), r.integer(prefix + "TUKI"));
  return month.year ? Value(month.text() + ending) : Value();
}

void addDaysOverdue(RowSet &rows, const QString &dueColumn) {
  rows.compute("KEIKABI", Kind::Integer, [dueColumn, today = Clock::today()](const Row &r) {
    const qint64 days = r.day(dueColumn).daysTo(today);  // 0 from no day
    return days > 0 ? Value(days) : Value();
  });
}

void addBilled(RowSet &rows) {
  const auto add = [&](const QString &name, qint64 (*reckon)(const Row &)) {
    rows.compute(name, Kind::Integer, reckon);
  };
  add("CARRIED", [](const Row &r) { return r.integer("ZEN_ZAN") - r.integer("NYUKIN_GOUKEI"); });
  add("LOWERED", [](const Row &r) { return r.integer("SEIKYU_GOUKEI") - r.integer("TOU_SEIKYU"); });
  add("ADJUSTED", [](const Row &r) { return r.integer("LOWERED") + r.integer("M_TYOUSEI"); });
  add("TOTAL", [](const Row &r) { return r.integer("ZAN_GAKU") + r.integer("M_TYOUSEI"); });
}

static QWidget *low(QWidget *panel) {  // the rows take the room
  panel->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
  return panel;
}

Above factBoxes(const QString &title, const Facts &facts) {
  QList<Column> columns;
  for (const auto &[caption, text] : facts) columns << Column{caption};
  const auto record = std::make_shared<Record>(columns);
  for (const auto &[caption, text] : facts) record->set(caption, text);
  return [=](Listing &s) {
    QList<Entry> boxes;
    for (const auto &[caption, text] : facts) {
      const int width = s.fontMetrics().horizontalAdvance(text) / s.fontMetrics().horizontalAdvance('0') + 1;
      boxes << Entry{caption, s.fixed(*record, caption, qMax(8, width))};
    }
    return low(s.panel(title, boxes, 4));
  };
}

QString inALine(const Facts &facts) {
  QStringList all;
  for (const auto &[caption, text] : facts) all << caption + "　" + text;
  return all.join("　　");
}

Above menuLine(const MenuLine &line) {
  return [=](Listing &s) { return low(menuGroup(s, {"", {line}})); };
}

Above sideBySide(const QList<Above> &parts) {
  return [=](Listing &s) {
    QList<QWidget *> all;
    for (const Above &part : parts) all << part(s);
    return low(s.row(all));
  };
}

Modes::Modes(const QList<Mode> &modes, const QString &all)
    : modes(modes), all(all), shown(std::make_shared<Record>(QList<Column>{{"MODE"}})) {
  shown->set("MODE", all);
}

QWidget *Modes::operator()(Listing &s) const {
  const auto showAll = [&s, shown = shown, all = all] {
    s.narrow({});
    shown->set("MODE", all);
  };
  s.clearing << showAll;
  QList<QWidget *> line{s.captioned("選択条件", s.fixed(*shown, "MODE", 14))};
  for (const Mode &m : modes)
    line << s.button(m.button, [=, &s, shown = shown] {
      if (!m.keep) return showAll();
      s.narrow(m.keep);
      shown->set("MODE", m.caption.isEmpty() ? m.button : m.caption);
      if (s.rows.size() || m.otherwise.isEmpty()) return;
      showAll();
      throw Refused(m.otherwise);
    });
  return s.row(line << nullptr);
}

Action doing(const QString &caption, Command command) { return {caption, std::move(command)}; }

Action closingAfter(const Action &first) {
  return {first.caption, [first](Listing &s) {
            first.run(s);
            s.accept();
          }};
}

Action ofUserInRow(const QString &caption, Command open) {
  return {caption, [open](Listing &s) {
            dmdata.dmHON_CODE = s.current().integer("HON_CODE");
            open(s);
          }};
}

bool listClosedBy(QWidget *owner, const List &l, const std::function<void(Listing &)> &close) {
  Listing s(owner, l);
  s.arrange(s.body(s.button("閉じる", [&] { close(s); })));
  s.fit();
  s.grid->setFocus();
  return s.exec() == QDialog::Accepted;
}

}  // namespace receivables
