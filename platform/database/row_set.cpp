#include "row_set.h"

#include <QLocale>
#include <QPointer>
#include <QRegularExpression>
#include <QScopedValueRollback>
#include <QSet>
#include <algorithm>
#include <numeric>

#include "../half_width.h"
#include "as_typed.h"
#include "batch.h"
#include "revision.h"

Choices::Choices(const Rows &rows) {
  for (const Row &r : rows) *this << std::pair(r.values[0], display(r.values[1]));
}

QString Choices::text(const Value &v) const {
  for (const auto &[code, text] : *this)
    if (code == v) return text;
  return {};
}

Choices choices(const QString &sql, const Parameters &given) { return Choices(connection->rows(sql, given)); }

Choices numberChoices(qint64 first, qint64 last) {
  Choices list;
  for (qint64 n = first; n <= last; ++n) list << std::pair(Value(n), QString::number(n));
  return list;
}

Choices texts(const QStringList &all) {
  Choices list;
  for (const QString &text : all) list << std::pair(text.isEmpty() ? Value() : Value(text), text);
  return list;
}

ColumnMap reversed(ColumnMap map) {
  for (auto &[from, to] : map) std::swap(from, to);
  return map;
}

QString display(const Value &v, Look look) {
  const QLocale japanese(QLocale::Japanese);
  const bool amount = look != Look::Plain;
  if (auto *n = std::get_if<qint64>(&v)) return amount ? japanese.toString(*n) : QString::number(*n);
  if (auto *n = std::get_if<Decimal>(&v)) {
    const QString s = n->text();
    if (!amount) return s;
    const QStringList parts = s.split('.');
    const QString whole = parts[0] == "-0" ? parts[0] : japanese.toString(parts[0].toLongLong());
    return parts.size() > 1 ? whole + "." + parts[1] : whole;
  }
  if (auto *s = std::get_if<QString>(&v)) return *s;
  if (auto *d = std::get_if<QDate>(&v)) return d->toString("yyyy/MM/dd");
  if (auto *t = std::get_if<QTime>(&v)) return t->toString("HH:mm");
  if (auto *m = std::get_if<QDateTime>(&v)) return m->toString("yyyy/MM/dd HH:mm");
  return {};
}

QString fromTo(QDate first, QDate last) { return display(first) + "～" + display(last); }

// A telephone's number, an insured person's, an account's: kept in half width, however it was typed.
static QString halfWidthNumber(const QString &typed) {
  static const QRegularExpression dash("[ー−‐–—]"), number(R"(^\(?\d[\d() -]*$)");
  const QString half = halfWidth(typed).replace(dash, "-");
  return number.match(half).hasMatch() ? half : typed;
}

static QDate plausible(QDate day) {
  if (day.year() < 1900 || day.year() > 2099)
    throw Unfit("日付が、正しく入力されていません。年を確認してください。");
  return day;
}

// Twelve digits leave room for the sum of any list.
static void refuseUnfit(const Column &c, const Value &v) {
  constexpr qint64 most = 999'999'999'999;
  const auto *whole = std::get_if<qint64>(&v);
  const auto *exact = std::get_if<Decimal>(&v);
  if ((whole && (*whole > most || *whole < -most)) || (exact && (*exact > most || *exact < -most)))
    throw Unfit("数が大きすぎます。桁を確認してください。", c.name);
  if (auto *d = std::get_if<QDate>(&v); d && d->year() < 1899)  // it would be read back as no date
    throw Unfit("日付が、正しく入力されていません。年を確認してください。", c.name);
  if (auto *s = std::get_if<QString>(&v); s && c.length && s->size() > c.length)
    if (const auto length = s->toUcs4().size(); length > c.length)  // 𠮷 is one character
      throw Unfit(QString("%1文字以内で入力してください（現在%2文字）").arg(c.length).arg(length), c.name);
}

Value parse(const QString &typed, Kind kind) {
  if (kind == Kind::Text) return typed.trimmed().isEmpty() ? Value() : halfWidthNumber(typed.trimmed());
  static const QRegularExpression thousands(R"(^-?\d{1,3}(,\d{3})+(\.\d*)?$)");
  QString s = halfWidth(typed).trimmed();
  if (s.contains(thousands)) s.remove(',');                    // 1,5 is no 15
  if (kind == Kind::Day || kind == Kind::Time) s.remove(' ');  // of a mask
  if (s.isEmpty() || s == "//" || s == ":") return {};
  bool ok = false;
  if (kind == Kind::Integer)
    if (const qint64 n = s.toLongLong(&ok); ok) return n;
  if (kind == Kind::Decimal) {
    const QStringList parts = s.split('.');
    const qint64 units = (parts[0] + parts.value(1).leftJustified(4, '0')).toLongLong(&ok);
    if (ok && parts.size() < 3 && parts.value(1).size() < 5) return Decimal::ofUnits(units);
  }
  if (kind == Kind::Day)
    for (auto *f : {"yyyy/M/d", "yyyyMMdd", "yyyy-M-d"})
      if (const QDate d = QDate::fromString(s, f); d.isValid()) return plausible(d);
  if (kind == Kind::Time)
    for (auto *f : {"H:m", "HHmm"})
      if (const QTime t = QTime::fromString(s, f); t.isValid()) return t;
  throw Unfit(kind == Kind::Day    ? "日付が、正しく入力されていません。"
              : kind == Kind::Time ? "時刻で入力してください"
                                   : "数字で入力してください");
}

Value percent(Decimal part, Decimal whole, int places) {
  if (whole == 0) return {};
  qint64 scale = 1;
  for (int i = 0; i < places; ++i) scale *= 10;
  const qint64 n =
      Decimal::divide(__int128(part.inUnits()) * (whole < 0 ? -100 : 100) * scale, qAbs(whole.inUnits()));
  return places ? Value(Decimal(n) / scale) : Value(n);
}

static Decimal numberIn(const Value &v) {
  if (auto *n = std::get_if<qint64>(&v)) return *n;
  if (auto *n = std::get_if<Decimal>(&v)) return *n;
  return 0;
}

static QString textOf(const Value &v, const Field &f) {  // rates keep their places: 12.0 below 12.5
  const QString text = display(v, f.look);
  if (!f.rate || !f.rate->places || text.isEmpty()) return text;
  return text.section('.', 0, 0) + "." + text.section('.', 1).leftJustified(f.rate->places, '0');
}

Keep having(const QString &column, const Value &v) {
  return [=](const Row &r) { return r[column] == v; };
}

QList<Sum> sumsPerKind(const QString &kindColumn, const Choices &kinds, const QString &column) {
  QList<Sum> sums;
  for (const auto &[code, text] : kinds) sums << Sum{text, column, having(kindColumn, code)};
  return sums;
}

static std::shared_ptr<const Columns> columnsOf(const QList<Column> &list) {
  auto all = std::make_shared<Columns>();
  for (const Column &c : list) {
    all->byName.insert(c.name, int(all->size()));
    *all << c;
  }
  return all;
}

RowSet::RowSet(const QList<Column> &list) : columns(columnsOf(list)) {}

Rows rowsOf(const QList<Column> &columns, const QList<QList<Value>> &lines) {
  RowSet made(columns);  // it sees to the kinds of the values
  for (const QList<Value> &values : lines) {
    if (values.size() != columns.size()) throw std::logic_error("a row needs one value for each column");
    const int row = made.add();
    for (int c = 0; c < values.size(); ++c) made.set(row, columns[c].name, values[c]);
  }
  return {made.all(), columnsOf(columns)};
}

void RowSet::compute(const QString &name, Kind kind, std::function<Value(const Row &)> f) {
  computed << Computed{name, kind, std::move(f)};
}

void RowSet::load(const QString &sql, const Parameters &given) { take(connection->rows(sql, given)); }
void RowSet::load(Transaction &t, const QString &sql, const Parameters &given) { take(t.rows(sql, given)); }

void RowSet::clear() {
  // "where 1 = 0" would read through the whole table
  if (!table.isEmpty()) return load("select first 0 * from \"" + table + "\"");
  AsTyped::keep(*this);
  beginResetModel();
  lines.clear();
  shown.clear();
  endResetModel();
}

void RowSet::take(Rows rows) {
  AsTyped::keep(*this);
  beginResetModel();
  auto all = std::make_shared<Columns>(*rows.columns);
  const auto add = [&](const Column &c) {
    all->byName.insert(c.name, int(all->size()));
    *all << c;
  };
  for (const Column &c : extras) add(c);
  for (const Field &f : std::as_const(fields))
    if (f.rate && !all->byName.contains(f.name) && !isComputed(f.name))
      compute(f.name, f.rate->places ? Kind::Decimal : Kind::Integer, [rate = *f.rate](const Row &r) {
        return percent(numberIn(r[rate.part]), numberIn(r[rate.whole]), rate.places);
      });
  for (const Computed &c : computed) add({c.name, c.kind});
  columns = all;
  lines.clear();
  lines.reserve(rows.size());
  for (Row &r : rows) {
    Line &l = lines.emplace_back(Line{std::move(r.values), {}});
    computeLine(l);
    l.was = l.now;
  }
  shown.resize(lines.size());
  std::iota(shown.begin(), shown.end(), 0);
  endResetModel();
}

bool RowSet::isComputed(const QString &name) const {
  return std::any_of(computed.begin(), computed.end(), [&](const Computed &c) { return c.name == name; });
}

static Value orNothing(Value v) {  // nothing typed is NULL
  if (auto *s = std::get_if<QString>(&v); s && s->isEmpty()) return {};
  if (auto *d = std::get_if<QDate>(&v); d && !d->isValid()) return {};
  if (auto *t = std::get_if<QTime>(&v); t && !t->isValid()) return {};
  return v;
}

void RowSet::computeLine(Line &l) {
  if (l.now.size() != columns->size())
    l.now.resize(columns->size());  // it would copy a row that others share
  for (const Computed &c : computed) {
    // First: written while that row lives, the whole line would be copied
    Value v = orNothing(c.f({columns, l.now}));
    l.now[columns->at(c.name)] = std::move(v);
  }
}

Row RowSet::operator[](int i) const {
  if (i < 0 || i >= size())
    throw std::logic_error(QString("no row %1 of %2 in %3").arg(i).arg(size()).arg(table).toStdString());
  return {columns, lines[shown[i]].now};
}

QList<Row> RowSet::all() const {
  QList<Row> rows;
  rows.reserve(size());
  for (int i = 0; i < size(); ++i) rows << (*this)[i];
  return rows;
}

void RowSet::recompute() {
  AsTyped::keep(*this);
  for (Line &l : lines) computeLine(l);
  if (size()) emit dataChanged(index(0, 0), index(size() - 1, qMax(0, columnCount() - 1)));
}

int RowSet::find(const QString &name, const Value &v) const {
  const int c = columns->at(name);
  for (int i = 0; i < size(); ++i)
    if (lines[shown[i]].now.at(c) == v) return i;
  return -1;
}

void RowSet::set(int row, const QString &name, Value v) {
  const int c = columns->at(name);
  const Column &column = (*columns)[c];
  if (column.kind == Kind::Decimal)
    if (auto *n = std::get_if<qint64>(&v)) v = Decimal(*n);
  v = orNothing(std::move(v));
  if (v.index() && Kind(v.index()) != column.kind)
    throw std::logic_error(("wrong kind of value for " + name).toStdString());
  refuseUnfit(column, v);
  for (const auto &[checked, check] : std::as_const(checks))
    if (checking && checked == name) check((*this)[row], v);
  AsTyped::keep(*this);
  Line &line = lines[shown[row]];
  line.now[c] = std::move(v);
  computeLine(line);
  emit dataChanged(index(row, 0), index(row, qMax(0, columnCount() - 1)));
  const auto itsRules = rules.value(name);  // const: else it is copied, and a rule forgets what it keeps
  for (const auto &rule : itsRules) rule(row);
}

void RowSet::checkAll() const {
  for (const Line &l : lines)
    for (const auto &[name, check] : checks) try {
        if (!l.gone && columns->byName.contains(name))  // one set of checks may serve several tables
          check({columns, l.now}, l.now.at(columns->at(name)));
      } catch (Refused &e) {
        if (e.column.isEmpty()) e.column = name;
        throw;
      }
}

void RowSet::unchecked(const std::function<void()> &load) {
  const QScopedValueRollback off(checking, false);
  load();
}

void RowSet::copy(int row, const Row &from, const ColumnMap &map) {
  for (const auto &[source, target] : map) set(row, target, from[source]);
}

int RowSet::add() {
  AsTyped::keep(*this);
  const int i = size();
  beginInsertRows({}, i, i);
  computeLine(lines.emplace_back());
  shown.push_back(int(lines.size()) - 1);
  endInsertRows();
  return i;
}

void RowSet::remove(int row) {
  AsTyped::keep(*this);
  beginRemoveRows({}, row, row);
  lines[shown[row]].gone = true;
  shown.erase(shown.begin() + row);
  endRemoveRows();
}

void RowSet::dropUntyped() {
  for (int row = size() - 1; row >= 0; --row)
    if (isNew(row) && !lines[shown[row]].typed) remove(row);
}

Decimal RowSet::total(const QString &name) const {
  const int c = columns->at(name);
  Decimal sum;
  for (int l : shown) sum = sum + numberIn(lines[l].now.at(c));
  return sum;
}

QString RowSet::totalText(const Field &f) const {
  if (!f.rate) return f.look == Look::Total ? display(total(f.name), f.look) : QString();
  const Value rate = percent(total(f.rate->part), total(f.rate->whole), f.rate->places);
  return rate.index() ? textOf(rate, f) + "%" : "－";
}

QString RowSet::totalText(const Sum &s) const {
  int count = 0;
  Decimal sum;
  for (const Row &r : all()) {
    if (s.of && !s.of(r)) continue;
    ++count;
    if (!s.column.isEmpty()) sum = sum + numberIn(r[s.column]);
  }
  QStringList parts{s.caption};
  if (s.of || s.column.isEmpty()) parts << QString("%1件").arg(count);
  if (!s.column.isEmpty()) parts << display(sum, Look::Amount);
  return parts.join(' ');
}

void RowSet::filter(const std::function<bool(const Row &)> &keep) {
  AsTyped::keep(*this);
  beginResetModel();
  shown.clear();
  for (int l = 0; l < int(lines.size()); ++l)
    if (!lines[l].gone && keep({columns, lines[l].now})) shown.push_back(l);
  endResetModel();
}

void RowSet::sort(int column, Qt::SortOrder order) {
  if (column >= 0) sortShown(columns->at(fields[column].name), order, fields[column].choices);
}

void RowSet::order(const QString &name, Qt::SortOrder order) { sortShown(columns->at(name), order, {}); }

// The hidden rows too: they come back in this order.
void RowSet::sortShown(int c, Qt::SortOrder order, const Choices &texts) {
  AsTyped::keep(*this);
  emit layoutAboutToBeChanged();
  const auto less = [&](int a, int b) {
    const Value &x = lines[a].now.at(c), &y = lines[b].now.at(c);
    return texts.isEmpty() ? x < y : texts.text(x) < texts.text(y);
  };
  std::vector<int> sorted(lines.size()), place(lines.size());
  std::iota(sorted.begin(), sorted.end(), 0);
  std::stable_sort(sorted.begin(), sorted.end(),
      [&](int a, int b) { return order == Qt::AscendingOrder ? less(a, b) : less(b, a); });
  std::vector<Line> moved;
  moved.reserve(lines.size());
  for (int l : sorted) {
    place[l] = int(moved.size());
    moved.push_back(std::move(lines[l]));
  }
  lines = std::move(moved);
  for (int &l : shown) l = place[l];
  const auto before = shown;
  std::sort(shown.begin(), shown.end());
  for (const QModelIndex &i : persistentIndexList()) {
    const auto now = std::lower_bound(shown.begin(), shown.end(), before[i.row()]);
    changePersistentIndex(i, index(int(now - shown.begin()), i.column()));
  }
  emit layoutChanged();
}

bool RowSet::changed() const {
  return std::any_of(lines.begin(), lines.end(), [&](const Line &l) {
    if (l.gone || l.was.isEmpty()) return l.gone != l.was.isEmpty();
    for (int c = 0; c < columns->size(); ++c)
      if ((*columns)[c].table == table && l.now.at(c) != l.was.at(c)) return true;
    return false;
  });
}

void RowSet::lockAsRead(Transaction &t, int row) {
  if (isNew(row)) return;
  const Row read{columns, lines[shown[row]].was};
  ::lockAsRead(t, table, read);
  t.afterCommit([this, row, raised = read.integer("REVISION") + 1, alive = QPointer(this)] {
    if (!alive) return;
    Line &l = lines[shown[row]];
    const int c = columns->at("REVISION");
    l.now[c] = l.was[c] = raised;
  });
}

QList<Edited> RowSet::edited() const {
  QList<Edited> all;
  const qsizetype own = columns->size() - computed.size();  // the computed ones stand last
  for (const Line &l : lines)
    if (!l.gone && !l.was.isEmpty() && !std::equal(l.now.begin(), l.now.begin() + own, l.was.begin()))
      all << Edited{{columns, l.now}, {columns, l.was}};
  return all;
}

// A changed row that is gone by now, or whose changed columns somebody else has changed, ends the save. A
// deleted row that is gone by now is what was wanted.
void RowSet::apply(Transaction &t) {
  AsTyped::keep(*this);
  const QStringList key = connection->keyOf(table);
  const auto quoted = [](const QString &name) { return "\"" + name + "\""; };
  const auto bound = [](QChar kind, int c) { return QString(":%1%2").arg(kind).arg(c); };
  const bool numbered =
      key.size() == 1 && columns && columns->byName.contains(key[0]) && column(key[0]).kind == Kind::Integer;
  Batch batch;
  for (Line &l : lines) {
    const bool added = l.was.isEmpty();
    if (l.gone && added) continue;
    Parameters p;
    QStringList set, names, values, where;
    for (int c = 0; c < columns->size(); ++c) {
      const Column &column = (*columns)[c];
      if (column.table != table) continue;
      const bool changed = !l.gone && (added ? l.now.at(c).index() != 0 : l.now.at(c) != l.was.at(c));
      if (changed) {
        p << Parameter{bound('N', c).mid(1), l.now.at(c)};
        names << quoted(column.name);
        values << bound('N', c);
        set << names.last() + " = " + values.last();
      }
      const bool keyed = key.contains(column.name);
      if (!added && (changed || keyed)) {
        p << Parameter{bound('W', c).mid(1), l.was.at(c)};
        const QString is = quoted(column.name) + " is not distinct from ";
        QString same = keyed ? "" : " or " + is + bound('N', c);  // somebody else made the very same change
        if (column.kind == Kind::Day && !l.was.at(c).index())     // such a day was read as none
          same += " or " + quoted(column.name) + " < date '1899-12-31'";
        where << "(" + is + bound('W', c) + same + ")";
      }
    }
    if (added) {
      QString insert = "insert into " + quoted(table);
      insert += names.isEmpty() ? " default values"
                                : " (" + names.join(", ") + ") values (" + values.join(", ") + ")";
      if (!key.isEmpty()) insert += " returning \"" + key.join("\", \"") + "\"";
      if (key.isEmpty()) {
        batch.add(insert, p);
      } else if (numbered) {
        batch.add(insert, p, [&l, c = columns->at(key[0])](qint64 number) { l.now[c] = number; });
      } else {  // a batch answers with one number
        batch.run(t);
        const Row given = t.row(insert, p);
        for (const QString &k : key) l.now[columns->at(k)] = given[k];
      }
    } else if (l.gone || !set.isEmpty()) {
      if (key.isEmpty()) throw std::logic_error(("no key to write by: " + table).toStdString());
      const QString what =
          l.gone ? "delete from " + quoted(table) : "update " + quoted(table) + " set " + set.join(", ");
      batch.add(what + " where " + where.join(" and "), p, [gone = l.gone](qint64 found) {
        if (found != 1 && !gone)
          throw DatabaseError(
              "他の端末で変更または削除されています。開き直してから、もう一度入力してください。");
      });
    }
  }
  batch.run(t);
  written(t);
}

void RowSet::written(Transaction &t) {
  t.afterCommit([this, alive = QPointer(this)] {
    if (!alive) return;
    std::vector<Line> left;
    std::vector<int> place(lines.size());
    for (size_t l = 0; l < lines.size(); ++l) {
      if (lines[l].gone) continue;
      place[l] = int(left.size());
      left.push_back({lines[l].now, lines[l].now});
    }
    for (int &l : shown) l = place[l];
    lines = std::move(left);
  });
}

// Where the rows are as many as before, a view keeps its place among them.
std::function<void()> RowSet::restorer() {
  return [this, alive = QPointer(this), were = lines, order = shown, had = columns] {
    if (!alive || (lines == were && shown == order)) return;
    const bool inPlace = order.size() == shown.size();
    inPlace ? emit layoutAboutToBeChanged() : beginResetModel();
    lines = were;
    shown = order;
    columns = had;
    inPlace ? emit layoutChanged() : endResetModel();
  };
}

void RowSet::catchUp(const Row &stored, int row) {
  AsTyped::keep(*this);
  beginResetModel();  // it is loaded anew: dataChanged would say that somebody has typed
  Line &line = lines[shown[row]];
  for (const Column &column : *stored.columns) {
    const int c = columns->at(column.name);
    if (stored[column.name] != line.was.at(c)) line.now[c] = line.was[c] = stored[column.name];
  }
  computeLine(line);
  endResetModel();
}

QVariant RowSet::data(const QModelIndex &i, int role) const {
  const Field &f = fields[i.column()];
  if (role == Qt::DisplayRole || role == Qt::EditRole) {
    const Value &v = lines[shown[i.row()]].now.at(columns->at(f.name));
    if (f.secret) return v.index() && role == Qt::DisplayRole ? "設定済" : "";
    if (!f.choices.isEmpty()) return f.choices.text(v);
    return role == Qt::EditRole ? display(v) : textOf(v, f);
  }
  if (role == Qt::TextAlignmentRole)
    return int(Qt::AlignVCenter | (f.look == Look::Plain ? Qt::AlignLeft : Qt::AlignRight));
  return {};
}

QVariant RowSet::headerData(int section, Qt::Orientation o, int role) const {
  if (o == Qt::Horizontal && role == Qt::TextAlignmentRole)
    return int(Qt::AlignVCenter | (fields[section].look == Look::Plain ? Qt::AlignLeft : Qt::AlignRight));
  if (role != Qt::DisplayRole) return {};
  return o == Qt::Horizontal ? QVariant(fields[section].caption) : section + 1;
}

Qt::ItemFlags RowSet::flags(const QModelIndex &i) const {
  const Field &f = fields[i.column()];
  const bool typed = f.typed || (!f.fixed && columns && column(f.name).table == table);
  return QAbstractTableModel::flags(i) | (typed ? Qt::ItemIsEditable : Qt::NoItemFlags);
}

bool RowSet::setData(const QModelIndex &i, const QVariant &typed, int role) {
  if (role != Qt::EditRole) return false;
  const Field &f = fields[i.column()];
  try {
    Value v;
    if (f.choices.isEmpty())
      v = parse(typed.toString(), column(f.name).kind);
    else
      for (const auto &[code, text] : f.choices)
        if (text == typed.toString()) v = code;
    if (v == (*this)[i.row()][f.name]) return true;  // a cell that was only passed through
    set(i.row(), f.name, v);
    lines[shown[i.row()]].typed = true;
    return true;
  } catch (const std::exception &e) {
    if (refuse) refuse((dynamic_cast<const Unfit *>(&e) ? "「" + f.caption + "」" : QString()) + e.what());
    return false;
  }
}

void refuseAny(const QList<Case> &cases) {
  for (const Case &c : cases)
    if (c.holds) throw Refused(c.message, c.column);
}

bool isEmpty(const Value &v) {
  if (auto *text = std::get_if<QString>(&v)) return text->trimmed().isEmpty();
  return !v.index() || v == Value(qint64(0)) || v == Value(Decimal(0));
}

Case needs(const Row &row, const QString &column, const QString &message, bool when) {
  return {when && isEmpty(row[column]), message, column};
}

void put(RowSet &rows, int row, const Parameters &values) {
  for (const auto &[column, value] : values) rows.set(row, column, value);
}
