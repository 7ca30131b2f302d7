// Rows in memory with the rules of their columns. Qt's views show it; apply() writes what changed.
#pragma once
#include <QAbstractTableModel>
#include <optional>

#include "database.h"

struct Refused : std::runtime_error {  // thrown by a check: the old value stays
  QString column;                      // takes the focus
  Refused(const QString &message, const QString &column = {})
      : runtime_error(message.toStdString()), column(column) {}
};
struct Unfit : Refused {  // the text doesn't fit its column; whoever knows the caption puts it in front
  using Refused::Refused;
};

// The texts that stand for a column's codes.
struct Choices : QList<std::pair<Value, QString>> {
  using QList::QList;
  explicit Choices(const Rows &);  // first column the code, second the text
  QString text(const Value &) const;
};
Choices choices(const QString &sql, const Parameters & = {});
Choices texts(const QStringList &);  // stored as they are shown; an empty one clears the column
Choices numberChoices(qint64 first, qint64 last);

enum class Look {
  Plain,
  Amount,
  Total
};  // amounts have separators and stand right; totals are also summed up

// How a row stands out. Each differs by more than its colour: pale type, a grey ground, heavy type, both.
enum class Tone { Plain, Done, Notice, Alarm, Sum };

struct Rate {  // one column in per cent of another
  QString part, whole;
  int places = 0;
};
Value percent(
    Decimal part, Decimal whole, int places = 0);  // halves go to the even neighbour; none of a whole of 0

struct Field {  // a column as a view or a paper shows it
  QString caption, name;
  int width = 12;  // in half-width characters
  Look look = Look::Plain;
  Choices choices = {};
  bool fixed = false;   // not typed into, where the others are
  bool secret = false;  // a view tells only that there is a value
  bool typed = false;   // typed into, where the others are not
  std::optional<Rate> rate = {};
};

inline Field readOnly(Field f) {
  f.fixed = true;
  return f;
}
inline Field editable(Field f) {
  f.typed = true;
  return f;
}
inline Field sumOf(const QString &caption, const QString &name, int width = 10) {
  return {caption, name, width, Look::Total};
}
// Its total is total over total. Rows that don't bring a column of this name get their own rate computed.
inline Field rateOf(Field f, const QString &part, const QString &whole, int places = 0) {
  f.look = Look::Amount;
  f.rate = Rate{part, whole, places};
  return f;
}
inline Field oneOf(Field f, Choices choices) {
  f.choices = std::move(choices);
  return f;
}

using Keep = std::function<bool(const Row &)>;
Keep having(const QString &column, const Value &);

struct Sum {  // among the totals, beside those of the columns shown
  QString caption;
  QString column = {};  // none: only counted
  Keep of = {};         // some of the rows, which are then counted too
};
QList<Sum> sumsPerKind(const QString &kindColumn, const Choices &kinds, const QString &column = {});

Rows rowsOf(const QList<Column> &, const QList<QList<Value>> &);  // made in memory

struct Edited : Row {
  Row was;  // as it was loaded
};

using ColumnMap = QList<std::pair<QString, QString>>;  // from one row's column to another's, in this order
ColumnMap reversed(ColumnMap);

QString display(const Value &, Look = Look::Plain);
QString fromTo(QDate first, QDate last);
Value parse(const QString &typed, Kind);  // throws Unfit

class RowSet : public QAbstractTableModel {
public:
  explicit RowSet(QString table = {}) : table(std::move(table)) {}
  explicit RowSet(const QList<Column> &columns);  // lives in memory only, empty at first
  RowSet(const RowSet &) = delete;

  const QString table;                  // written by apply(); empty for what is only read
  QList<Field> fields;                  // what a view shows
  std::function<void(QString)> refuse;  // tells the person why a typed value was not taken
  QList<Sum> sums;                      // on screen and on paper, as are the tones
  std::function<Tone(const Row &)> tone;

  // Columns beside the query's: kept in memory, or computed from the rest of the row at every change.
  void keep(const QString &name, Kind kind) { extras << Column{name, kind}; }
  void compute(const QString &name, Kind, std::function<Value(const Row &)>);

  void recompute();  // after something else changed that the computed columns look at

  void load(const QString &sql, const Parameters & = {});
  void load(Transaction &, const QString &sql, const Parameters & = {});
  void clear();  // no rows, the table's own columns
  void take(Rows);

  int size() const { return int(shown.size()); }
  Row operator[](int i) const;
  QList<Row> all() const;  // the rows shown, in their order
  const Column &column(const QString &name) const { return (*columns)[columns->at(name)]; }
  int find(const QString &name, const Value &) const;  // the first row with this value, else -1
  Decimal total(const QString &name) const;            // of the rows shown
  QString totalText(const Field &) const;              // its sum or its rate; empty where it has neither
  QString totalText(const Sum &) const;                // with its caption

  // Every assignment, typed or by code, passes the column's check, then runs its rules in their order.
  void set(int row, const QString &name, Value);
  void copy(int row, const Row &from, const ColumnMap &);
  void check(const QString &name, std::function<void(const Row &, const Value &)> f) {
    checks.append({name, f});
  }
  void rule(const QString &name, std::function<void(int row)> f) { rules[name] << std::move(f); }
  void checkAll() const;  // before a save: every check again, in their order, on every row, hidden ones too
  void unchecked(
      const std::function<void()> &load);  // stored values are taken as they are; the rules still run

  int add();  // gives the new row
  void remove(int row);
  bool isNew(int row) const { return lines[shown[row]].was.isEmpty(); }  // not in the table yet
  void dropUntyped();                                                    // new rows that nobody typed into
  void filter(const std::function<bool(const Row &)> &keep);
  void order(const QString &name, Qt::SortOrder = Qt::AscendingOrder);

  bool changed() const;
  // First in a save, where the table has a REVISION (revision.h):
  // refuses when somebody else has saved since it was read.
  void lockAsRead(Transaction &, int row = 0);
  QList<Edited> edited() const;  // loaded rows that differ now, kept columns included; hidden ones too
  void apply(Transaction &);     // new rows, changed columns of changed rows, deletions
  void written(Transaction &);   // by other means than apply(): after the commit, nothing counts as changed
  std::function<void()> restorer();  // brings the rows back as they are now, whatever a save makes of them
  // Takes the row as another screen has just saved it. What
  // was changed only here stays; no check or rule runs.
  void catchUp(const Row &stored, int row = 0);

  int rowCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : size(); }
  int columnCount(const QModelIndex &parent = {}) const override {
    return parent.isValid() ? 0 : int(fields.size());
  }
  QVariant data(const QModelIndex &, int role) const override;
  QVariant headerData(int, Qt::Orientation, int role) const override;
  Qt::ItemFlags flags(const QModelIndex &) const override;
  bool setData(const QModelIndex &, const QVariant &, int role) override;
  void sort(int column, Qt::SortOrder) override;

private:
  struct Line {
    QList<Value> now, was;  // a new line was nothing
    bool gone = false, typed = false;
    bool operator==(const Line &) const = default;
  };
  struct Computed {
    QString name;
    Kind kind;
    std::function<Value(const Row &)> f;
  };
  std::shared_ptr<const Columns> columns = std::make_shared<Columns>();
  std::vector<Line> lines;
  std::vector<int> shown;  // filtered and sorted
  QList<std::pair<QString, std::function<void(const Row &, const Value &)>>> checks;
  bool checking = true;
  QHash<QString, QList<std::function<void(int)>>> rules;
  QList<Column> extras;
  QList<Computed> computed;
  bool isComputed(const QString &name) const;
  void computeLine(Line &);
  void sortShown(int column, Qt::SortOrder, const Choices &);
};

// One row with names for its columns: a voucher's header, a card, the boxes of a search.
class Record : public RowSet {
public:
  explicit Record(QString table = {}) : RowSet(std::move(table)) {}
  explicit Record(const QList<Column> &columns) : RowSet(columns) { add(); }

  void start() {  // a new one
    clear();
    add();
  }

  Value operator[](const QString &name) const { return row()[name]; }
  bool has(const QString &name) const { return row().has(name); }
  Row row() const { return RowSet::operator[](0); }
  operator Row() const { return row(); }
  qint64 integer(const QString &name) const { return row().integer(name); }
  Decimal decimal(const QString &name) const { return row().decimal(name); }
  QString text(const QString &name) const { return row().text(name); }
  QDate day(const QString &name) const { return row().day(name); }
  QTime time(const QString &name) const { return row().time(name); }

  using RowSet::copy;
  using RowSet::rule;
  using RowSet::set;
  void set(const QString &name, Value v) { RowSet::set(0, name, std::move(v)); }
  void copy(const Row &from, const ColumnMap &map) { RowSet::copy(0, from, map); }
  void rule(const QString &name, std::function<void()> f) {
    RowSet::rule(name, [f = std::move(f)](int) { f(); });
  }
};

// The first case that holds refuses, in the order of the list.
struct Case {
  bool holds;
  QString message, column = {};  // the column's box takes the cursor
  Case at(const QString &box) const { return {holds, message, box}; }
};
void refuseAny(const QList<Case> &);

// Empty is what nobody has answered: nothing typed, only blanks, or 0, which is no code, year or quantity.
// Where 0 is an answer, such as an amount of nothing, ask `has` instead.
bool isEmpty(const Value &);
Case needs(const Row &, const QString &column, const QString &message, bool when = true);

void put(RowSet &, int row, const Parameters &);  // sets these columns, in this order
