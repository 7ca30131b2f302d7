// Many rows in few requests, where no single statement can say it: over a server every request is a trip.
//   Batch batch;
//   for (const Row &r : rows) batch.add("update T set A = :A where ID = :ID", {{"A", reckoned(r)}, {"ID",
//   r["ID"]}}); batch.run(t);
#pragma once
#include "database.h"
#include "platform/progress.h"

class Batch {
public:
  // How many rows the statement changed, or, where it ends in "returning"
  // and one column, that number (0 without a row). Later statements may have
  // run by then: whoever objects throws, and the transaction is rolled back.
  using Answered = std::function<void(qint64)>;

  void add(const QString &sql, const Parameters & = {}, Answered = {});
  void run(Transaction &, const Watcher & = unwatched);  // in the order added; the batch is empty again

private:
  struct Step {
    QString sql;
    Parameters with;
    Answered answered;
  };
  QList<Step> steps;
};

// For "in (…)": these numbers, each once, in as many lists as the server needs.
QStringList numberLists(QList<qint64>);
QStringList numberLists(const QList<Row> &, const QString &column);
