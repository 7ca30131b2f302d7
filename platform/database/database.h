// The Firebird database: a connection, transactions, rows. Failures are thrown as DatabaseError.
#pragma once
#include <QDateTime>
#include <QHash>
#include <QList>
#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <variant>

#include "decimal.h"
#include "platform/clock.h"

struct DatabaseError
    : std::runtime_error {  // what() is a Japanese text that says what to do, then the server's own words
  long code;                // as in iberror.h, 0 when found here
  DatabaseError(const QString &message, long code = 0) : runtime_error(message.toStdString()), code(code) {}
};

// A column's value; monostate is NULL. A double does not fit, and does not compile.
using Value = std::variant<std::monostate, qint64, Decimal, QString, QDate, QTime, QDateTime>;
enum class Kind { Null, Integer, Decimal, Text, Day, Time, Moment };

struct Column {
  QString name;
  Kind kind = Kind::Text;
  QString table = {};  // empty for what the query computes
  int length = 0;      // of text, in characters
};

struct Columns : QList<Column> {
  QHash<QString, int> byName;
  int at(const QString &name) const;  // throws for an unknown name
};

struct Row {
  std::shared_ptr<const Columns> columns;
  QList<Value> values;

  const Value &operator[](const QString &name) const { return values[columns->at(name)]; }
  bool has(const QString &name) const { return (*this)[name].index() != 0; }

  // NULL reads as 0, "" or no date
  qint64 integer(const QString &name) const { return get<qint64>(name); }
  Decimal decimal(const QString &name) const { return get<Decimal>(name); }
  QString text(const QString &name) const { return get<QString>(name); }
  QDate day(const QString &name) const { return get<QDate>(name); }
  QTime time(const QString &name) const { return get<QTime>(name); }
  QDateTime moment(const QString &name) const { return get<QDateTime>(name); }

  void set(const QString &name, Value v) { values[columns->at(name)] = std::move(v); }

private:
  template <class T>
  T get(const QString &name) const {
    const Value &v = (*this)[name];
    return v.index() ? std::get<T>(v) : T();
  }
};

struct Rows : QList<Row> {
  std::shared_ptr<const Columns> columns;
};

struct Parameter {
  QString name;  // stands for :NAME. :TODAY needs none: it is the clock's
  Value value;
};
using Parameters = QList<Parameter>;

struct Place {
  QString database;  // a file, or "host:path" on a server
  QString user = "sysdba", password = {};
  int patience = 60;  // seconds for which a server may keep silent over one request
  bool onServer() const;
};

// Hasty spares the disk: until Safe has opened the file, a power cut may cost what was written last.
enum class Opening { Existing, Safe, Hasty };
enum class Making { No, Yes };

class Connection {
public:
  explicit Connection(const Place &, Opening = Opening::Existing, Making = Making::No);
  ~Connection();

  // One reading in a short transaction of its own.
  Rows rows(const QString &sql, const Parameters & = {});
  Row row(const QString &sql, const Parameters & = {});  // exactly one
  qint64 integer(
      const QString &sql, const Parameters & = {});  // the first value of the first row, 0 without one

  QStringList keyOf(const QString &table);  // names of the primary key's columns

private:
  friend class Transaction;
  struct Client;
  std::unique_ptr<Client> client;
};

inline Connection *connection;  // the program's one connection, opened by the start

// What only a person knows. A rule asks it where it stands, in the middle of a save, once that holds what the
// question is about:
//   if (t.asks("「長男」に請求しますか。", "「長男」に請求", "「妻」のまま")) …
// Nobody waits for a lock while he thinks: the screen undoes the save, asks him, and runs it again with what
// he has typed and said (Screen::write). What a colleague has changed meanwhile makes another question, or
// none at all. What a save notes beside its row sets, it notes anew each time.
struct Question {
  enum Kind { EitherWay, Doubt, Which } kind;
  QString text;
  QStringList answers = {};  // yes, no and at times a third, or all that he can choose from
  QString title = {}, column = {};
  std::function<void()> back = {};  // what is taken back when he goes back to the screen
  QList<int> unasked = {};          // the answer where nobody is there
};

// Read committed, waiting for locks. Rolls itself back unless committed.
class Transaction {
public:
  explicit Transaction(Connection & = *connection);
  ~Transaction();
  Transaction(const Transaction &) = delete;

  Rows rows(const QString &sql, const Parameters & = {});
  Row row(const QString &sql, const Parameters & = {});  // exactly one; also "... returning"
  qint64 integer(
      const QString &sql, const Parameters & = {});         // the first value of the first row, 0 without one
  qint64 run(const QString &sql, const Parameters & = {});  // says how many rows changed
  void define(const QString &sql);                          // create, alter, drop: nothing is kept prepared
  void commit();
  void afterCommit(std::function<void()> f) { later << std::move(f); }

  // Both answers go on, Esc goes back to the screen.
  bool asks(const QString &question, const QString &yes, const QString &no, bool unasked = false);
  // Goes on when he means it; else the cursor goes to the column.
  void confirm(const QString &title, const QString &doubt, const QString &column = {},
      std::function<void()> back = {});
  QList<int> ticks(const QString &question, const QStringList &);  // which of them
  // Which of the answers: 0 is yes, 2 the third, and nothing is no, none, or no doubt
  std::function<QList<int>(const Question &)> answer = [](const Question &q) { return q.unasked; };
  std::function<void(const QString &)> tell = [](const QString &) {};  // once it is stored; empty is nothing

  // What follows a change is done once for each user, before the commit, however many changes ask for it. The
  // lower turn comes first.
  void lastly(int turn, qint64 whose, std::function<void()>);

  static inline int open = 0;          // so many hold locks now: no time to ask a person anything
  static inline qint64 committed = 0;  // since the program started

private:
  friend class Connection;
  Connection::Client &client;
  struct Handle;
  std::unique_ptr<Handle> handle;
  QList<std::function<void()>> later;
  std::map<std::pair<int, qint64>, std::function<void()>> last;
  qint64 execute(const QString &sql, const Parameters &, Rows &);
};
