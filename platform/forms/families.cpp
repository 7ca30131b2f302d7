#include "families.h"

#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

#include "kana.h"
#include "messages.h"

namespace {
// Typing narrows the rows; the arrows walk through them without leaving the box.
class Narrow : public QLineEdit {
public:
  Narrow(Listing &list) : QLineEdit(&list), list(list) {
    setPlaceholderText("絞り込み");
    setClearButtonEnabled(true);
    list.clearing << [this] { clear(); };
    connect(this, &QLineEdit::textChanged, this, [&list](const QString &typed) {
      list.narrow([&list, wanted = folded(typed)](const Row &r) {
        for (const Field &f : list.rows.fields)
          if (folded(f.choices.isEmpty() ? display(r[f.name], f.look) : f.choices.text(r[f.name]))
                  .contains(wanted))
            return true;
        return false;
      });
    });
  }

protected:
  void keyPressEvent(QKeyEvent *e) override {
    switch (e->key()) {
      case Qt::Key_Up:
      case Qt::Key_Down:
      case Qt::Key_PageUp:
      case Qt::Key_PageDown:
      case Qt::Key_Return:
      case Qt::Key_Enter:
        if (list.rows.size()) QCoreApplication::sendEvent(list.grid, e);
        break;
      default: QLineEdit::keyPressEvent(e);
    }
  }

private:
  Listing &list;
};
}  // namespace

bool pick(QWidget *owner, const Picker &p) {
  Listing s(owner, p.title, p.columns);
  s.load(p.rows, p.with);
  const auto choose = [&] {
    p.chosen(s.current());
    s.accept();
  };
  s.grid->opened = [&](int) { s.guarded(choose); };
  if (p.only) s.search(p.only);
  auto *narrow = new Narrow(s);
  QWidget *searches = s.searches(p.searches);
  auto *foot = s.row({s.button("選択", choose), s.totals(s.rows), nullptr});
  for (const Action &a : p.buttons) foot->layout()->addWidget(s.button(a.caption, [&s, &a] { a.run(s); }));
  foot->layout()->addWidget(s.closeButton());
  s.arrange(s.column({s.note(p.heading), narrow, s.grid, searches, foot}));
  s.fit();
  narrow->setFocus();
  return s.exec() == QDialog::Accepted;
}

namespace {
class TableScreen : public Screen {
public:
  TableScreen(QWidget *owner, const TableEditor &e) : Screen(owner, e.title), e(e), rows(e.table) {
    rows.fields = e.columns;
    rows.load("select * from \"" + e.table + "\"" + (e.order.isEmpty() ? "" : " order by " + e.order));
    if (!e.unique.isEmpty())
      rows.check(e.unique, [this, &e](const Row &r, const Value &v) {
        if (v.index() && rows.find(e.unique, v) >= 0) throw Refused(e.duplicate);
        if (e.lasting && !rows.isNew(rows.find(e.unique, r[e.unique])))
          throw Refused("登録済みのコードは、変更できません");
      });
    grid = table(rows, Typing::Yes);
    auto *foot = new QWidget(this);
    auto *line = new QHBoxLayout(foot);
    line->setContentsMargins(0, 0, 0, 0);
    if (!e.addCaption.isEmpty()) line->addWidget(button(e.addCaption, [this] { add(); }));
    if (!e.deleteQuestion.isEmpty()) line->addWidget(button("削除", [this] { remove(); }));
    for (const auto &[caption, run] : e.buttons)
      line->addWidget(button(caption, [this, run = run] { run(*this, rows, grid->row()); }));
    line->addStretch(1);
    line->addWidget(button("閉じる", [this] { close(); }));
    arrange(column({note(e.note), grid, foot}));
    resize(grid->windowSize({480, 520}));
    if (rows.size())
      grid->go(0);
    else if (!e.addCaption.isEmpty() && !e.added && e.numbered.isEmpty())
      add();  // an empty table starts with a row to type into
  }

private:
  const TableEditor &e;
  RowSet rows;
  Grid *grid;

  void add() {
    const int row = rows.add();
    try {
      if (!e.numbered.isEmpty()) rows.set(row, e.numbered, highest(connection->integer(e.highest)) + 1);
      if (e.added) e.added(rows, row);
    } catch (...) {
      rows.remove(row);
      throw;
    }
    for (const Field &f : e.columns)
      if (!f.fixed && !rows[row].has(f.name)) return grid->go(row, f.name);
  }

  void remove() {
    if (grid->row() >= 0 && confirm("削除確認", e.deleteQuestion)) rows.remove(grid->row());
  }

  qint64 highest(qint64 stored) const {
    for (int row = 0; row < rows.size(); ++row) stored = qMax(stored, rows[row].integer(e.numbered));
    return stored;
  }

  // Others may have added rows of the same numbers since.
  void numberAfresh(Transaction &t) {
    qint64 last = t.integer(e.highest);
    for (int row = 0; row < rows.size(); ++row)
      if (rows.isNew(row)) rows.set(row, e.numbered, ++last);
  }

  void close() {
    rows.dropUntyped();
    for (int row = 0; row < rows.size(); ++row)
      for (const Field &f : e.columns)
        if (e.required.contains(f.name) && !rows[row].has(f.name)) {
          if (!rows.isNew(row))
            tellRefusal(this, windowTitle(), "「" + f.caption + "」を入力してください");
          else if (confirm("入力確認",
                       "「" + f.caption + "」が、入力されていません。この行を登録せずに閉じます")) {
            rows.remove(row--);
            break;
          }
          return grid->go(row, f.name);
        }
    save([this](Transaction &t) {
      if (!e.numbered.isEmpty()) numberAfresh(t);
      if (e.typed) e.typed(t, rows);
      rows.apply(t);
      if (e.written) e.written(t);
    });
  }
};
}  // namespace

bool edit(QWidget *owner, const TableEditor &e) { return TableScreen(owner, e).exec() == QDialog::Accepted; }
