#include "listing.h"

#include <QGroupBox>
#include <QHeaderView>
#include <QKeyEvent>
#include <QRegularExpression>
#include <QScreen>

#include "../print/paper.h"
#include "progress_window.h"

static bool writes(const List &l) { return l.write || !l.table.isEmpty(); }

static bool isTypedInto(const List &l) { return std::ranges::any_of(l.columns, &Field::typed); }

static bool keeps(const List &l) { return l.keeps || writes(l) || isTypedInto(l); }

static void declare(RowSet &rows, const List &l) {
  rows.fields = l.columns;
  rows.sums = l.sums;
  rows.tone = l.tone;
  if (l.prepare) l.prepare(rows);
}

// The server sorts every text at its full width, and on disk:
// for many wide rows that takes longer than finding them.
static Rows sorted(Rows rows, const QStringList &by) {
  if (by.isEmpty()) return rows;
  QList<int> keys;
  for (const QString &name : by) keys << rows.columns->at(name);
  std::stable_sort(rows.begin(), rows.end(), [&](const Row &a, const Row &b) {
    for (const int k : std::as_const(keys))
      if (a.values[k] != b.values[k]) return a.values[k] < b.values[k];
    return false;
  });
  return rows;
}

static Rows fetched(const List &l) {
  return sorted(l.made ? l.made() : connection->rows(l.rows, l.with), l.sortedBy);
}

Listing::Listing(QWidget *owner, const QString &title, const QList<Field> &columns)
    : Screen(owner, title), declared{.title = title, .columns = columns} {
  declare(rows, declared);
}

Listing::Listing(QWidget *owner, const List &l) : Screen(owner, l.title), rows(l.table), declared(l) {
  declare(rows, l);
  read();
  if (l.open) grid->opened = [this](int row) { act(declared.open, row); };
  for (const CellButton &b : l.cellButtons)
    grid->addButton(b.column, [this, b](int row) { act(b.run, row); });
}

void Listing::act(const std::function<void(Listing &, const Row &)> &action, int row) {
  guarded([&] {
    action(*this, rows[row]);
    if (!keeps(declared)) reload();
  });
}

void Listing::load(const QString &sql, const Parameters &with) {
  declared.rows = sql;
  declared.with = with;
  read();
}

// A list over any period may turn out to be very long: then it says that it is still at work.
void Listing::read() {
  const ProgressIfFelt waiting(this);
  rows.take(fetched(declared));
  if (!grid) grid = table(rows);
  filter();
}

// Where the row stands that was seen before, though some of its columns have changed since. The fewer rows
// share a value, the more it tells.
static int nowAt(const RowSet &rows, const Row &seen) {
  const QList<Row> now = rows.all();
  QList<double> alike(now.size());
  for (int c = 0; c < seen.values.size(); ++c) {
    QList<int> sharing;
    for (int i = 0; i < now.size(); ++i)
      if (now[i].values[c] == seen.values[c]) sharing << i;
    for (const int i : sharing) alike[i] += 1.0 / double(sharing.size());
  }
  return int(std::ranges::max_element(alike) - alike.begin());
}

void Listing::reload() {
  const int at = grid->row(), before = rows.size();
  const Row seen = at < 0 ? Row() : rows[at];
  read();
  const QHeaderView *titles = grid->horizontalHeader();
  rows.sort(titles->sortIndicatorSection(), titles->sortIndicatorOrder());
  if (!rows.size()) return;
  const bool gone = at < 0 || rows.size() < before;  // the next one then takes its place
  grid->selectRow(gone ? qBound(0, at, rows.size() - 1) : nowAt(rows, seen));
}

Row Listing::current() {
  if (grid->row() < 0) throw Refused("選択してください");
  return rows[grid->row()];
}

void Listing::set(const QString &column, const Value &v) {
  current();
  rows.set(grid->row(), column, v);
}

void Listing::filter() {
  rows.filter([this](const Row &r) {
    return (!declared.only || declared.only(r)) && (!searched || searched(r)) && (!narrowed || narrowed(r));
  });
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

Search searchByPeriod(const QString &caption, const QString &column, const QString &missing) {
  return {.caption = caption, .column = column, .missing = missing, .period = true};
}

Search searchByPicker(const QString &caption, const QString &column, const QString &missing,
    bool (*picker)(QWidget *), qint64 &code, QString &name) {
  return {caption, column, missing, [=, &code, &name](Screen &s) {
            return picker(&s) ? Sought({code, name}) : Sought();
          }};
}

Action removal(const QString &caption, const QString &question) {
  return {caption, [=](Listing &s) {
            s.current();
            if (s.confirm("削除確認", question)) s.rows.remove(s.grid->row());
          }};
}

QList<Field> without(QList<Field> columns, const QStringList &names) {
  columns.removeIf([&](const Field &f) { return names.contains(f.name); });
  return columns;
}

Search searchButton(const QString &caption, Keep keep) {
  return {.caption = caption, .column = {}, .missing = {}, .keep = std::move(keep)};
}

Record &Listing::ask(const QList<Column> &columns) {
  Record &r = asked.emplace_back(columns);
  onlySearches(r);
  for (const Column &c : columns) clearing << [&r, name = c.name] { r.set(name, {}); };
  return r;
}

QWidget *Listing::searchBox(const Search &s) {
  Record &r = ask({{"SOUGHT"}});
  wantedIn[s.column] = [this, s, &r]() -> Keep {
    if (isEmpty(r["SOUGHT"])) throw Refused(s.missing);
    const Kind kind = rows.column(s.column).kind;
    if (kind != Kind::Text) {
      const Value typed = parse(r.text("SOUGHT"), kind);
      return having(s.column, s.meant ? s.meant(typed) : typed);
    }
    return [s, text = r.text("SOUGHT")](const Row &row) { return row.text(s.column).trimmed() == text; };
  };
  const auto find = [this, s] { search(wantedIn[s.column]()); };
  QLineEdit *typed = box(r, "SOUGHT", 12);
  onEnter(typed, find);
  return row({typed, button("検索", find)});
}

QWidget *Listing::pickedBox(const Search &s) {
  Record &r = ask({{"SOUGHT"}});
  const auto value = std::make_shared<Value>();
  clearing << [value] { *value = {}; };
  wantedIn[s.column] = [s, value] {
    if (isEmpty(*value)) throw Refused(s.missing);
    return having(s.column, *value);
  };
  const auto find = [this, s] { search(wantedIn[s.column]()); };
  const auto choose = [=, this, &r] {
    const auto choice = s.pick(*this);
    if (!choice) return;
    *value = choice->first;
    r.set("SOUGHT", choice->second);
    find();
  };
  QLineEdit *chosen = picked(r, "SOUGHT", choose, 22);
  return row({chosen, button("検索", find)});
}

QWidget *Listing::periodBoxes(const Search &s) {
  Record &r = ask({{"FIRST", Kind::Day}, {"LAST", Kind::Day}});
  r.set("FIRST", s.first);
  r.set("LAST", s.last);
  wantedIn[s.column] = [s, &r]() -> Keep {
    const QDate first = r.day("FIRST"), last = r.day("LAST");
    refuseAny({
        {first.isNull() && last.isNull(), s.missing, "FIRST"},
        {last.isValid() && first > last, "期間の終わりが、始まりより前になっています", "LAST"},
    });
    return [=](const Row &row) {
      const auto *moment = std::get_if<QDateTime>(&row[s.column]);
      const QDate day = moment ? moment->date() : row.day(s.column);
      return day.isValid() && day >= first && (last.isNull() || day <= last);
    };
  };
  const auto find = [this, s] { search(wantedIn[s.column]()); };
  QLineEdit *first = box(r, "FIRST"), *last = box(r, "LAST");
  onEnter(last, find);
  return row({first, captioned("～", last), button("検索", find)});
}

QWidget *Listing::searchWidget(const Search &s) {
  if (s.keep) return button(s.caption, [this, s] { search(s.keep); });
  if (!s.together.isEmpty()) return button(s.caption, [this, s] { searchTogether(s.together); });
  return captioned(s.caption, s.pick ? pickedBox(s) : s.period ? periodBoxes(s) : searchBox(s));
}

void Listing::searchTogether(const QStringList &columns) {
  QList<Keep> all;
  for (const QString &column : columns) all << wantedIn[column]();
  search(
      [=](const Row &r) { return std::all_of(all.begin(), all.end(), [&](auto &keep) { return keep(r); }); });
}

void Listing::showAll(const QList<Search> &all) {
  for (const auto &clear : std::as_const(clearing)) clear();
  for (const Search &s : all)
    for (int i = 0; i < rows.fields.size(); ++i)
      if (s.leads && rows.fields[i].name == s.column) grid->sortByColumn(i, Qt::AscendingOrder);
  search({});
}

QWidget *Listing::searches(const QList<Search> &all) {
  auto *group = new QGroupBox("検索条件", this);
  auto *lines = new QVBoxLayout(group);
  QHBoxLayout *line = nullptr;
  int width = 0;
  const auto add = [&](QWidget *w) {  // in another line where the screen would become too wide
    width += w->sizeHint().width() + 12;
    if (!line || width > qMin(screen()->availableSize().width(), 1366) - 100) {
      lines->addLayout(line = new QHBoxLayout);
      line->setSpacing(12);
      line->addStretch(1);
      width = w->sizeHint().width() + 12;
    }
    line->insertWidget(line->count() - 1, w);
  };
  for (const Search &s : all) add(searchWidget(s));
  add(button(declared.allCaption, [=, this] { showAll(all); }));
  if (all.isEmpty()) group->hide();
  return group;
}

void Listing::print() { preview(this, Paper{declared.title, declared.period, rows}); }

void Listing::writeEdits(Transaction &t) {
  if (!rows.table.isEmpty()) rows.apply(t);
  if (declared.write)
    for (const Edited &row : rows.edited()) declared.write(t, row);
  rows.written(t);
}

bool Listing::store() {
  return write([this](Transaction &t) { writeEdits(t); });
}

static QWidget *madeLast(QWidget *w) {  // for Tab and Enter, which go by the order of making
  QWidget *last = w->window()->previousInFocusChain();
  while (last != w && (last->focusPolicy() == Qt::NoFocus || last->window() != w->window()))
    last = last->previousInFocusChain();
  if (last != w) QWidget::setTabOrder(last, w);
  return w;
}

QWidget *Listing::body(QPushButton *closing) {
  const List &l = declared;
  QWidget *found = searches(l.searches);
  QLabel *sums = totals(rows);
  const bool ownLine = sums->sizeHint().width() > 400 || sums->text().contains('\n');
  QList<QWidget *> foot{nullptr};
  if (!ownLine) foot.prepend(sums);
  for (const Action &a : l.buttons) {
    QPushButton *b = button(a.caption, [this, a] { a.run(*this); });
    foot << (a.caption.endsWith("取消") ? deleting(b) : b);
  }
  if (l.printed) foot << button("印刷", [this] { print(); });
  if (closing) foot << madeLast(closing);
  QList<QWidget *> all{note(l.period), note(l.note), grid, found, row(foot)};
  QWidget *above = l.above ? l.above(*this) : nullptr;  // Tab comes round to it after the foot
  if (above) all.insert(all.indexOf(grid), above);
  if (ownLine) all.insert(all.indexOf(found), sums);
  return column(all);
}

void Listing::fit() { resize(grid->windowSize({380, 480})); }

bool Listing::holdsWork() const {
  if (!writes(declared) && !isTypedInto(declared)) return Screen::holdsWork();
  return !rows.edited().isEmpty() || (!rows.table.isEmpty() && rows.changed());
}

bool list(QWidget *owner, const List &l) {
  Listing s(owner, l);
  if (!s.rows.size() && !l.nothing.isEmpty()) throw Refused(l.nothing);
  const auto writeAndClose = [&] {
    if (s.store()) s.accept();
  };
  s.arrange(s.body(writes(l) ? s.button(l.closeCaption, writeAndClose) : s.closeButton(l.closeCaption)));
  s.fit();
  s.grid->setFocus();
  return s.exec() == QDialog::Accepted;
}

qint64 countOf(const List &l) {
  if (!l.made && !l.only) {  // the server would sort what it only counts
    static const QRegularExpression order(R"(\border by(?!.*\b(rows?|fetch|offset)\b)[\w\s,."]+$)",
        QRegularExpression::CaseInsensitiveOption | QRegularExpression::DotMatchesEverythingOption);
    return connection->integer(
        QString("select count(*) from (%1\n)").arg(QString(l.rows).remove(order)), l.with);
  }
  RowSet rows;
  declare(rows, l);
  rows.take(fetched(l));
  if (l.only) rows.filter(l.only);
  return rows.size();
}

namespace {
// No window of its own: what a window does is left to the host.
class Embedded : public Listing {
public:
  Embedded(Screen &host, const List &l) : Listing(&host, l), host(host) {
    host.adopt(*this);
    grid->rowsWanted = 12;
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(body());
  }
  void setVisible(bool visible) override { QWidget::setVisible(visible); }
  void done(int result) override { host.done(result); }

protected:
  void showEvent(QShowEvent *) override {}
  void keyPressEvent(QKeyEvent *e) override {
    if (e->key() == Qt::Key_Return || e->key() == Qt::Key_Enter) return Listing::keyPressEvent(e);
    e->ignore();
  }

private:
  Screen &host;
};
}  // namespace

Listing *embed(Screen &host, const List &l) { return new Embedded(host, l); }
