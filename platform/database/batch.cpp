// A request is one "execute block". Each statement stands in it once, with
// variables for its parameters, in a loop that gives them the values of one step
// after the other. Requests of like steps have one text, which is prepared once.
#include "batch.h"

#include <QRegularExpression>

#include "sql_names.h"

namespace {
// What one request carries. The server allows it 255 mentions of tables, those inside views too; and the more
// values, the longer it takes to prepare.
constexpr int mostSteps = 200, mostStatements = 12, mostBytes = 500'000, mostValues = 700;
constexpr int longestVarchar = 8000;

struct Variable {
  QString parameter, name;
  Value first;
  Kind kind = Kind::Null;
  qsizetype length = 0;  // of the longest text, rounded up
  bool varies = false;

  void take(const Value &v) {
    varies |= v != first;
    if (const auto *text = std::get_if<QString>(&v)) length = qMax(length, (text->size() / 50 + 1) * 50);
    const Kind its = Kind(v.index());
    if (its == Kind::Null || its == kind) return;
    if (kind != Kind::Null && qMax(kind, its) != Kind::Decimal)
      throw std::logic_error(("values of two kinds for :" + parameter).toStdString());
    kind = qMax(kind, its);
  }

  QString type() const {
    static const char *const types[] = {
        "", "bigint", "numeric(18,4)", "blob sub_type text", "date", "time", "timestamp"};
    return kind == Kind::Text && length <= longestVarchar ? QString("varchar(%1)").arg(length)
                                                          : types[int(kind)];
  }
};

bool returnsNumber(const QString &sql) {
  static const QRegularExpression ending(R"(\breturning\s+[^\s,]+\s*$)");
  return sql.contains(ending);
}

Value valueOf(const QString &name, const Parameters &given) {
  for (const Parameter &p : given)
    if (p.name == name) return p.value;
  if (name != u"TODAY") throw DatabaseError("no value for :" + name);
  return Clock::today();
}

struct Statement {
  QString sql;
  QList<Variable> variables = {};

  Statement(const QString &sql, const Parameters &first, qsizetype number) : sql(sql) {
    replaceNames(sql, [&](const QString &name) {
      if (!find(name))
        variables << Variable{
            name, QString("V%1_%2").arg(number).arg(variables.size()), valueOf(name, first)};
      return name;
    });
  }

  const Variable *find(const QString &parameter) const {
    const auto found = std::ranges::find(variables, parameter, &Variable::parameter);
    return found == variables.end() ? nullptr : &*found;
  }

  QList<Value> take(const Parameters &given) {
    QList<Value> values;
    for (Variable &v : variables) {
      const qsizetype i = values.size();  // a long list is mostly in the statement's order
      values << (i < given.size() && given[i].name == v.parameter ? given[i].value
                                                                  : valueOf(v.parameter, given));
      v.take(values.last());
    }
    return values;
  }

  QString inBlock() const {
    const QString text = replaceNames(sql, [this](const QString &name) {
      return find(name)->kind == Kind::Null ? QString("null") : ':' + find(name)->name;
    });
    return text + (returnsNumber(sql) ? "\ninto :ANSWER;" : "\n; ANSWER = row_count;");
  }
};

class Block {
public:
  bool hasRoomFor(const Statement &s) const {
    return steps < mostSteps && bytes < mostBytes && values.size() < mostValues &&
           (statements.size() < mostStatements || statements.contains(&s));
  }

  void add(const Statement &s, const QList<Value> &given) {
    if (!statements.contains(&s)) declare(s);
    choosing += QString("if (TURN = %1) then begin CHOSEN = %2;").arg(steps++).arg(statements.indexOf(&s));
    for (int i = 0; i < given.size(); ++i) {
      const Variable &v = s.variables[i];
      if (!v.varies || v.kind == Kind::Null) continue;
      const QString carrier = "P" + QString::number(values.size());
      carry(carrier, v, given[i]);
      choosing += v.name + " = " + carrier + ';';
    }
    choosing += " end\n";
  }

  QStringList answers(Transaction &t) const {
    const QString text = "execute block " + (head.isEmpty() ? QString() : '(' + head.join(", ") + ')') +
                         " returns (ANSWERS varchar(8000) character set ascii) as\n"
                         "declare TURN integer = 0; declare CHOSEN integer; declare ANSWER bigint;\n" +
                         declared + "begin ANSWERS = ''; while (TURN < " + QString::number(steps) +
                         ") do begin\n" + choosing + "ANSWER = 0;\n" + running +
                         "ANSWERS = ANSWERS || coalesce(ANSWER, 0) || ' '; TURN = TURN + 1; end suspend; end";
    return t.row(text, values).text("ANSWERS").split(' ');
  }

private:
  QList<const Statement *> statements;
  QStringList head;
  Parameters values;
  QString declared, choosing, running;
  qsizetype steps = 0, bytes = 0;

  void carry(const QString &name, const Variable &v, const Value &value) {
    head << name + ' ' + v.type() + " = ?";
    values << Parameter{name, value};
    bytes += 8 + (v.length <= longestVarchar ? 4 * v.length : 0);
  }

  // What is the same in all steps travels once.
  void declare(const Statement &s) {
    running += QString("if (CHOSEN = %1) then begin ").arg(statements.size()) + s.inBlock() + " end\n";
    statements << &s;
    for (const Variable &v : s.variables) {
      if (v.kind == Kind::Null) continue;
      if (v.varies)
        declared += "declare " + v.name + ' ' + v.type() + ";\n";
      else
        carry(v.name, v, v.first);
    }
  }
};
}  // namespace

void Batch::add(const QString &sql, const Parameters &with, Answered answered) {
  steps << Step{sql, with, answered ? std::move(answered) : [](qint64) {}};
}

void Batch::run(Transaction &t, const Watcher &progress) {
  const QList<Step> all = std::exchange(steps, {});
  if (all.size() <= 3) {  // a block would have to be prepared, and these mostly are
    for (const Step &s : all)
      s.answered(returnsNumber(s.sql) ? t.integer(s.sql, s.with) : t.run(s.sql, s.with));
    return;
  }
  std::map<QString, Statement> statements;
  QList<std::pair<const Statement *, QList<Value>>> bound;
  for (const Step &step : all) {
    Statement &s = statements.try_emplace(step.sql, step.sql, step.with, statements.size()).first->second;
    bound.emplaceBack(&s, s.take(step.with));
  }
  for (int done = 0; done < all.size();) {
    Block block;
    for (int i = done; i < all.size() && block.hasRoomFor(*bound[i].first); ++i)
      block.add(*bound[i].first, bound[i].second);
    for (const QString &answer : block.answers(t)) all[done++].answered(answer.toLongLong());
    progress(done, int(all.size()));
  }
}

QStringList numberLists(QList<qint64> numbers) {
  constexpr int atOnce = 1000;
  std::ranges::sort(numbers);
  numbers.erase(std::unique(numbers.begin(), numbers.end()), numbers.end());
  QStringList lists;
  for (int i = 0; i < numbers.size(); ++i) {
    if (i % atOnce == 0) lists << QString();
    lists.last() += (i % atOnce ? "," : "") + QString::number(numbers[i]);
  }
  return lists;
}

QStringList numberLists(const QList<Row> &rows, const QString &column) {
  QList<qint64> numbers;
  for (const Row &r : rows) numbers << r.integer(column);
  return numberLists(numbers);
}
