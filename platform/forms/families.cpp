#include "families.h"

#include <QGridLayout>
#include <QGroupBox>
#include <QHeaderView>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QScreen>
#include <QTabWidget>

#include "../print/paper.h"
#include "kana.h"

Listing::Listing(QWidget *owner, const QString &title, const QList<Field> &columns) : Screen(owner, title) {
  rows.fields = columns;
}

void Listing::load(const QString &query, const Parameters &given) {
  sql = query;
  with = given;
  rows.load(sql, with);
  if (!grid) grid = table(rows);
  if (rows.size()) grid->selectRow(0);
}

// Where the row stands that was seen before, though some of its columns have changed since.
static int nowAt(const RowSet &rows, const Row &seen) {
  int found = 0, most = -1;
  for (int i = 0; i < rows.size(); ++i) {
    const Row r = rows[i];
    int same = 0;
    for (int c = 0; c < r.values.size(); ++c) same += r.values[c] == seen.values[c];
    if (same > most) most = same, found = i;
  }
  return found;
}

void Listing::reload() {
  const int at = grid->row(), before = rows.size();
  const Row seen = at < 0 ? Row() : rows[at];
  rows.load(sql, with);
  filter();
  const QHeaderView *titles = grid->horizontalHeader();
  rows.sort(titles->sortIndicatorSection(), titles->sortIndicatorOrder());
  if (!rows.size()) return;
  const bool gone = at < 0 || rows.size() < before;  // the next one then takes its place
  grid->selectRow(gone ? qBound(0, at, rows.size() - 1) : nowAt(rows, seen));
}

void Listing::filter() {
  rows.filter([this](const Row &r) { return (!searched || searched(r)) && (!narrowed || narrowed(r)); });
  if (rows.size()) grid->selectRow(0);
}

void Listing::search(Keep keep) {
  searched = std::move(keep);
  filter();
}

void Listing::narrow(Keep keep) {
  narrowed = std::move(keep);
  filter();
}

Row Listing::current() {
  if (grid->row() < 0) throw Refused("選択してください");
  return rows[grid->row()];
}

void Listing::fit() {
  int width = 60;
  for (int i = 0; i < rows.fields.size(); ++i) width += grid->columnWidth(i);
  const int height = 260 + rows.size() * grid->verticalHeader()->defaultSectionSize();
  const QSize room = screen()->availableSize();
  resize(qBound(380, width, room.width() - 60), qBound(480, height, room.height() * 3 / 4));
}

QWidget *Listing::searchBox(const Search &s) {
  auto *box = new QLineEdit(this);
  box->setFixedWidth(fontMetrics().horizontalAdvance('0') * (s.pick ? 26 : 16));
  const auto picked = std::make_shared<Value>();
  wantedIn[s.column] = [=, this]() -> Keep {
    if (box->text().trimmed().isEmpty()) throw Refused(s.missing);
    const Value v = s.pick ? *picked : parse(box->text(), rows.column(s.column).kind);
    return [=](const Row &r) { return r[s.column] == v; };
  };
  const auto find = [=, this] { search(wantedIn[s.column]()); };
  auto *go = button("検索", find);
  if (!s.pick) {
    onEnter(box, find);
    return captioned(s.caption, row({box, go}));
  }
  box->setReadOnly(true);
  box->setFocusPolicy(Qt::NoFocus);
  auto *choose = button("▼", [=, this] {
    const auto choice = s.pick(*this);
    if (!choice) return;
    *picked = choice->first;
    box->setText(choice->second);
    find();
  });
  return captioned(s.caption, row({box, choose, go}));
}

void Listing::searchTogether(const QStringList &columns) {
  QList<Keep> all;
  for (const QString &column : columns) all << wantedIn[column]();
  search([=](const Row &r) { return std::all_of(all.begin(), all.end(), [&](auto &keep) { return keep(r); }); });
}

QWidget *Listing::searches(const QList<Search> &all) {
  auto *group = new QGroupBox("検索条件", this);
  auto *lines = new QVBoxLayout(group);
  QHBoxLayout *line = nullptr;
  int width = 0;
  const auto add = [&](QWidget *w) {  // in another line where the screen would become too wide
    width += w->sizeHint().width() + 12;
    if (!line || width > screen()->availableSize().width() * 2 / 3) {
      lines->addLayout(line = new QHBoxLayout);
      line->setSpacing(12);
      line->addStretch(1);
      width = w->sizeHint().width() + 12;
    }
    line->insertWidget(line->count() - 1, w);
  };
  for (const Search &s : all)
    add(s.together.isEmpty() ? searchBox(s) : button(s.caption, [=, this] { searchTogether(s.together); }));
  add(button("全表示", [=, this] {
    for (auto *box : findChildren<QLineEdit *>()) box->clear();
    for (const Search &s : all)
      for (int i = 0; i < rows.fields.size(); ++i)
        if (s.leads && rows.fields[i].name == s.column) grid->sortByColumn(i, Qt::AscendingOrder);
    search({});
  }));
  if (all.isEmpty()) group->hide();
  return group;
}

namespace {
// Typing narrows the rows; the arrows walk through them without leaving the box.
class Narrow : public QLineEdit {
public:
  Narrow(Listing &list) : QLineEdit(&list), list(list) {
    setPlaceholderText("絞り込み");
    setClearButtonEnabled(true);
    connect(this, &QLineEdit::textChanged, this, [&list](const QString &typed) {
      list.narrow([&list, wanted = folded(typed)](const Row &r) {
        for (const Field &f : list.rows.fields)
          if (folded(f.choices.isEmpty() ? display(r[f.name], f.look) : f.choices.text(r[f.name])).contains(wanted))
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
  auto *foot = s.row({s.button("選択", choose), s.totals(s.rows), nullptr});
  for (const Action &a : p.buttons) foot->layout()->addWidget(s.button(a.caption, [&s, &a] { a.run(s); }));
  foot->layout()->addWidget(s.closeButton());
  s.arrange(s.column({s.note(p.heading), narrow, s.grid, s.searches(p.searches), foot}));
  s.fit();
  narrow->setFocus();
  return s.exec() == QDialog::Accepted;
}

bool list(QWidget *owner, const List &l) {
  Listing s(owner, l.title, l.columns);
  s.load(l.rows, l.with);
  if (l.only) s.search(l.only);
  if (l.open)
    s.grid->opened = [&](int row) {
      s.guarded([&] {
        l.open(s, s.rows[row]);
        s.reload();
      });
    };
  auto *foot = new QWidget(&s);
  auto *line = new QHBoxLayout(foot);
  line->setContentsMargins(0, 0, 0, 0);
  line->addWidget(s.totals(s.rows), 1);
  for (const Action &a : l.buttons) line->addWidget(s.button(a.caption, [&s, &a] { a.run(s); }));
  if (l.printed) line->addWidget(s.button("印刷", [&] { preview(&s, {l.title, l.period, s.rows}); }));
  line->addWidget(s.closeButton(l.closeCaption));
  s.arrange(s.column({s.note(l.period), s.grid, s.searches(l.searches), foot}));
  s.fit();
  s.grid->setFocus();
  return s.exec() == QDialog::Accepted;
}

namespace {
class TableScreen : public Screen {
public:
  TableScreen(QWidget *owner, const TableEditor &e) : Screen(owner, e.title), e(e), rows(e.table) {
    rows.fields = e.columns;
    rows.load("select * from \"" + e.table + "\"" + (e.order.isEmpty() ? "" : " order by " + e.order));
    if (!e.unique.isEmpty())
      rows.check(e.unique, [this, &e](const Row &, const Value &v) {
        if (v.index() && rows.find(e.unique, v) >= 0) throw Refused(e.duplicate);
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
    int width = 60;
    for (int i = 0; i < e.columns.size(); ++i) width += grid->columnWidth(i);
    resize(qMax(480, width), 520);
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
            message("「" + f.caption + "」を入力してください");
          else if (confirm("入力確認", "「" + f.caption + "」が、入力されていません。この行を登録せずに閉じます")) {
            rows.remove(row--);
            break;
          }
          return grid->go(row, f.name);
        }
    save([this](Transaction &t) {
      if (!e.numbered.isEmpty()) numberAfresh(t);
      rows.apply(t);
      if (e.written) e.written(t);
    });
  }
};
}  // namespace

bool edit(QWidget *owner, const TableEditor &e) { return TableScreen(owner, e).exec() == QDialog::Accepted; }
