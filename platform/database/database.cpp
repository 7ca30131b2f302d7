#include "database.h"
#include <firebird/Interface.h>
#include <QDeadlineTimer>
#include <QDir>
#include <QStandardPaths>
#include <atomic>
#include <clocale>
#include <csignal>
#include <cstring>
#include <future>
#include <set>
#include <thread>

#include "../files.h"
#include "../meanwhile.h"
#include "receipt.h"
#include "requests.h"
#include "schema.h"
#include "sql_names.h"
#include "watchdog.h"
using namespace Firebird;

namespace {
IMaster *const master = fb_get_master_interface();
constexpr int utf8 = 4, longestVarchar = 32000;
const QDate dayZero(1858, 11, 17), firstDay(1899, 12, 31);  // earlier ones are the old "no date"

// The line or the server is gone, or not there yet.
bool isOutOfReach(long code) {
  static const std::set<long> codes{isc_network_error, isc_net_connect_err, isc_net_read_err,
      isc_net_write_err, isc_lost_db_connection, isc_att_shutdown, isc_shutdown, isc_connect_reject};
  return codes.contains(code);
}

// Somebody else has changed the row, or deleted it, while this one waited for it.
bool isContested(long code) {
  return code == isc_deadlock || code == isc_update_conflict || code == isc_no_cur_rec;
}

// What happened and what to do, in the words of the person at the screen.
QString explained(long code, const QString &detail) {
  const auto says = [&](const char *words) { return detail.contains(words, Qt::CaseInsensitive); };
  QString text;
  if (says("No space left") || says("disk full"))
    text = diskIsFull;
  else if (says("already opened"))
    text = "データベースは、すでに開かれています。このプログラムがもう1つ動いていないか確認してください。";
  else if (code == isc_lock_timeout)
    text = "他の端末が使用中です。終わるのを待って、もう一度実行してください。";
  else if (isOutOfReach(code))
    text = "データベースサーバーに接続できません。サーバーの電源とネットワークを確認してください。";
  else if (code == isc_login)
    text = "データベースのユーザー名またはパスワードが違います。接続設定を確認してください。";
  else if (code == isc_bad_db_format || says("File size is less than expected"))
    text = "データベースファイルが壊れているか、データベースではありません。控えから戻してください。";
  else if (code == isc_io_error)
    text = "データベースファイルを開けません。接続設定の場所と、ファイルの読み書きの権限を確認してください。";
  else if (code == isc_unique_key_violation || code == isc_no_dup)
    text = "同じコードがすでに登録されています。";
  else if (code == isc_not_valid || code == isc_not_valid_for_var)
    text = "必須項目が入力されていません。";
  else if (isContested(code))
    text = "他の端末で変更中です。もう一度実行してください。";
  else if (says("string right truncation"))
    text = "入力された文字が長すぎます。短くしてから、もう一度実行してください。";
  else if (says("divide by zero"))
    text = "0で割ることになるため、計算できません。数量や率を確認してください。";
  else if (says("Integer overflow") || says("out of range"))
    text = "数が大きすぎて、計算できません。金額と数量を確認してください。";
  else
    text =
        "データベースが、この操作を受け付けませんでした。\n"
        "もう一度実行しても同じ場合は、行った操作と「詳細」の内容を、システムの担当者にお知らせください。";
  return text + "\n\n" + detail;
}

const QString tryAgain = "サーバーの電源とネットワークを確認してから、もう一度実行してください。";

DatabaseError silence() { return {"データベースサーバーが応答しません。" + tryAgain, isc_net_read_err}; }

struct Status : BaseStatusWrapper<Status> {  // makes every call of the client throw
  Status() : BaseStatusWrapper(master->getStatus()) {}
  ~Status() { dispose(); }
  static void checkException(Status *s) {
    if (!s->hasData()) return;
    char text[2000];
    master->getUtilInterface()->formatStatus(text, sizeof text, s->status);
    // What somebody else has deleted has no code of its own.
    const bool isGone = strstr(text, "erased record");
    const long code = isGone ? long(isc_update_conflict) : long(s->getErrors()[1]);
    throw DatabaseError(explained(code, QString::fromUtf8(text)), code);
  }
};

struct Release {
  void operator()(auto *i) const { i->release(); }
};
template <class I>
using Held = std::unique_ptr<I, Release>;
template <class I>
Held<I> hold(I *i) {
  return Held<I>(i);
}

using Message = std::vector<uchar>;
template <class T>
T &at(Message &m, unsigned offset) {
  return *reinterpret_cast<T *>(&m[offset]);
}

// An unset day or time is NULL.
Value settled(const Value &v) {
  return std::visit(
      [&]<class T>(const T &x) -> Value {
        if constexpr (std::is_same_v<T, QDate> || std::is_same_v<T, QTime> || std::is_same_v<T, QDateTime>)
          if (!x.isValid()) return {};
        return v;
      },
      v);
}

// Each value brings its own type; otherwise the server takes that of the column beside it, and refuses longer
// text. A text has one of three widths: a wide one costs the server time in every row.
QString typed(const Value &v) {
  static const char *const types[] = {"null", "cast(? as bigint)", "cast(? as numeric(18,4))",
      "cast(? as varchar(100))", "cast(? as date)", "cast(? as time)", "cast(? as timestamp)"};
  const auto *text = std::get_if<QString>(&v);
  if (text && text->size() > 100)
    return text->size() > 8000 ? "cast(? as blob sub_type text)" : "cast(? as varchar(8000))";
  return types[v.index()];
}

// A batch sends one: it declares its parameters itself, takes them in their order, and answers with one row.
bool isBlock(const QString &sql) { return sql.startsWith(u"execute block"); }

// Puts "?" for ":NAME".
QString positional(const QString &sql, const Parameters &given, QList<Value> &ordered) {
  if (isBlock(sql)) {
    for (const Parameter &p : given) ordered << settled(p.value);
    return sql;
  }
  if (given.isEmpty() && !sql.contains(":TODAY")) return sql;
  return replaceNames(sql, [&](const QString &name) {
    const auto p = std::find_if(given.begin(), given.end(), [&](auto &p) { return p.name == name; });
    if (p == given.end() && name != u"TODAY") throw DatabaseError("no value for :" + name);
    const Value v = p == given.end() ? Clock::today() : settled(p->value);
    if (v.index()) ordered << v;
    return typed(v);
  });
}

struct Statement {
  struct Place {
    unsigned type, offset, null;
  };
  Held<IStatement> statement;
  Held<IMessageMetadata> shape;  // of the row that comes out
  Message row;
  std::vector<Place> places;
  std::shared_ptr<Columns> columns = std::make_shared<Columns>();
};
}  // namespace

struct Connection::Client {
  Place place;
  Opening opening;
  Held<IAttachment> attachment = {};
  QDate told = {};                        // today, as the server's triggers know it
  QHash<QString, QStringList> keys = {};  // of the tables
  using Statements = QHash<QString, std::shared_ptr<Statement>>;
  Statements prepared = {};  // a key update takes 5 µs instead of 40
  Statements idle = {};      // they go, unless they are used again before the others are 500
  void forgetStatements() {
    prepared.clear();
    idle.clear();
  }

  std::atomic<bool> cutOff = false;  // from a server that kept silent
  std::unique_ptr<Watchdog> watchdog = {};

  // Readings that follow each other share a transaction: beginning and ending one are two more trips to the
  // server. It sees whatever is committed and holds nothing back. It is soon renewed, since the server keeps
  // its memos until then.
  std::shared_ptr<ITransaction> reading = {};
  QDeadlineTimer readingLasts = {};

  std::mutex turn = {};  // what is drawn while a request is awaited may ask too

  void attach(Making = Making::No);
  void attachAgain();
  void ask(const std::function<void()> &request);
  void askWatched(const std::function<void()> &request);
  void askAttached(const std::function<void()> &request);
  std::shared_ptr<ITransaction> readingTransaction();
  qint64 execute(ITransaction *, const QString &sql, const Parameters &, Rows &);
};

struct Transaction::Handle {
  Held<ITransaction> transaction;
};

int Columns::at(const QString &name) const {
  const auto i = byName.find(name);
  if (i == byName.end())
    throw DatabaseError("no column " + name + (isEmpty() ? ": nothing was loaded" : " in " + first().table));
  return *i;
}

// "C:\\zemu.fdb" is a file, "server:/data/zemu.fdb" and "server/3051:zemu" are not.
bool Place::onServer() const { return database.indexOf(':') > 1; }

// What the client library takes from its surroundings once, at the first connection.
static bool prepareClient() {
  // Without a UTF-8 locale no file with a Japanese name opens.
  if (QByteArray(std::setlocale(LC_CTYPE, nullptr)) == "C") std::setlocale(LC_CTYPE, "C.UTF-8");
  // Its lock files usually go to one folder, which belongs to whoever came first on this machine.
  if (qEnvironmentVariableIsSet("FIREBIRD_LOCK")) return true;
  const QString folder = QStandardPaths::writableLocation(QStandardPaths::GenericCacheLocation) + "/firebird";
  return QDir().mkpath(folder) && qputenv("FIREBIRD_LOCK", folder.toUtf8());
}

static Held<IAttachment> attached(const Place &place, Opening opening, Making making) {
  Status st;
  auto *dpb = master->getUtilInterface()->getXpbBuilder(&st, IXpbBuilder::DPB, nullptr, 0);
  const auto disposed = std::unique_ptr<IXpbBuilder, decltype([](auto *b) { b->dispose(); })>(dpb);
  dpb->insertString(&st, isc_dpb_user_name, place.user.toUtf8());
  if (!place.password.isEmpty()) dpb->insertString(&st, isc_dpb_password, place.password.toUtf8());
  dpb->insertString(&st, isc_dpb_lc_ctype, "UTF8");
  dpb->insertTag(&st, isc_dpb_utf8_filename);
  // Of a large firm, a month's runs touch 200 MB. To make room takes 0.1 s: tests open too often for that,
  // and a server has a setting of its own.
  if (!place.onServer() && opening != Opening::Hasty)
    dpb->insertString(&st, isc_dpb_config, "DefaultDbCachePages=16384");
  const bool create = making == Making::Yes;
  if (create) {
    dpb->insertString(&st, isc_dpb_set_db_charset, "UTF8");
    dpb->insertInt(&st, isc_dpb_page_size, 16384);
  }
  if (opening != Opening::Existing) dpb->insertInt(&st, isc_dpb_force_write, opening != Opening::Hasty);
  const auto provider = hold(master->getDispatcher());
  const auto open = create ? &IProvider::createDatabase<Status> : &IProvider::attachDatabase<Status>;
  return hold(
      (provider.get()->*open)(&st, place.database.toUtf8(), dpb->getBufferLength(&st), dpb->getBuffer(&st)));
}

void Connection::Client::attach(Making making) {
  forgetStatements();
  told = {};
  reading.reset();
  if (!place.onServer()) return void(attachment = attached(place, opening, making));
  // Nothing can break this wait off: a thread of its own does it, and is left behind if need be.
  std::packaged_task attempt(
      [=, place = place, opening = opening] { return attached(place, opening, making); });
  auto answer = attempt.get_future();
  std::thread(std::move(attempt)).detach();
  awaited([&] {
    if (answer.wait_for(std::chrono::seconds(place.patience)) != std::future_status::ready) throw silence();
  });
  attachment = answer.get();
  cutOff = false;
  if (watchdog) return;
  watchdog = std::make_unique<Watchdog>(std::chrono::seconds(place.patience), [this] {
    const std::unique_ptr<IStatus, decltype([](IStatus *s) { s->dispose(); })> ignored(master->getStatus());
    CheckStatusWrapper st(ignored.get());
    attachment->cancelOperation(
        &st, fb_cancel_abort);  // closes the line: the server rolls back when it wakes
  });
}

void Connection::Client::ask(const std::function<void()> &request) {
  awaited([&] {
    const std::lock_guard mine(turn);
    if (watchdog)
      askWatched(request);
    else
      request();
  });
}

// The client library would wait for ever for a server that has stopped.
void Connection::Client::askWatched(const std::function<void()> &request) {
  if (cutOff) throw silence();
  try {
    const auto rest = qScopeGuard([this] { cutOff = watchdog->rest(); });
    watchdog->watch();
    request();
  } catch (const DatabaseError &e) {
    if (cutOff) throw silence();
    if (!isOutOfReach(e.code)) throw;
    const QString detail = QString(e.what()).section("\n\n", 1);
    throw DatabaseError("データベースサーバーとの接続が切れました。" + tryAgain + "\n\n" + detail, e.code);
  }
}

void Connection::Client::attachAgain() {
  attach();
  if (!whenBack) return;
  auto asksNextTimeToo = qScopeGuard([this] { cutOff = true; });
  whenBack();
  asksNextTimeToo.dismiss();
}

// For a request that may be repeated: the server may have been away for a while.
void Connection::Client::askAttached(const std::function<void()> &request) {
  if (cutOff) attachAgain();
  try {
    ask(request);
  } catch (const DatabaseError &e) {
    if (cutOff || !isOutOfReach(e.code)) throw;
    attachAgain();
    ask(request);
  }
}

std::shared_ptr<ITransaction> Connection::Client::readingTransaction() {
  static const uchar wishes[] = {isc_tpb_version3, isc_tpb_read, isc_tpb_read_committed, isc_tpb_rec_version};
  if (reading && !readingLasts.hasExpired()) return reading;
  Status st;
  reading.reset();
  reading = hold(attachment->startTransaction(&st, sizeof wishes, wishes));
  readingLasts.setRemainingTime(1000);
  return reading;
}

static Row onlyRow(const Rows &all) {
  if (all.size() != 1) throw DatabaseError("one row expected, found " + QString::number(all.size()));
  return all[0];
}

static qint64 firstInteger(const Rows &all) {
  if (all.isEmpty()) return 0;
  const Value &v = all[0].values[0];
  if (const auto *d = std::get_if<Decimal>(&v)) return d->rounded();
  return v.index() ? std::get<qint64>(v) : 0;
}

Connection::Connection(const Place &place, Opening how, Making making) {
  [[maybe_unused]] static const bool ready = prepareClient();
  client.reset(new Client{place, how});
  client->attach(making);
  // Asked to end, the program ends. The engine would only close
  // the database, and leave a window that can do nothing.
  for (int ending : {SIGINT, SIGTERM}) std::signal(ending, SIG_DFL);
}

Connection::~Connection() = default;

Rows Connection::rows(const QString &sql, const Parameters &given) {
  Rows rows;
  client->askAttached([&] { client->execute(client->readingTransaction().get(), sql, given, rows = {}); });
  return rows;
}

Row Connection::row(const QString &sql, const Parameters &given) { return onlyRow(rows(sql, given)); }
qint64 Connection::integer(const QString &sql, const Parameters &given) {
  return firstInteger(rows(sql, given));
}

QStringList Connection::keyOf(const QString &table) {
  QStringList &key = client->keys[table];
  if (key.isEmpty())
    for (const Row &r : rows("select trim(s.RDB$FIELD_NAME) K from RDB$RELATION_CONSTRAINTS c"
                             " join RDB$INDEX_SEGMENTS s on s.RDB$INDEX_NAME = c.RDB$INDEX_NAME"
                             " where c.RDB$RELATION_NAME = :T and c.RDB$CONSTRAINT_TYPE = 'PRIMARY KEY'",
             {{"T", table}}))
      key << r.text("K");
  return key;
}

Transaction::Transaction(Connection &c) : client(*c.client) {
  static const uchar wishes[] = {isc_tpb_version3, isc_tpb_write, isc_tpb_read_committed, isc_tpb_rec_version,
      isc_tpb_wait, isc_tpb_lock_timeout, 4, 10, 0, 0, 0};
  client.askAttached([this] {
    Status st;
    handle.reset(new Handle{hold(client.attachment->startTransaction(&st, sizeof wishes, wishes))});
    if (client.told == Clock::today()) return;
    Rows answer;
    client.execute(handle->transaction.get(),
        "select rdb$set_context('USER_SESSION', 'KYOU', :TODAY) from RDB$DATABASE", {}, answer);
    client.told = Clock::today();
  });
  ++open;
}

Transaction::~Transaction() {
  if (!handle->transaction) return;
  --open;
  if (!client.cutOff) client.ask([this] { handle.reset(); });  // rolling back waits for the server too
}

bool Transaction::asks(const QString &question, const QString &yes, const QString &no, bool unasked) {
  Question q{Question::EitherWay, question, {yes, no}};
  if (unasked) q.unasked = {0};
  return answer(q).contains(0);
}

void Transaction::confirm(
    const QString &title, const QString &doubt, const QString &column, std::function<void()> back) {
  if (!doubt.isEmpty()) answer({Question::Doubt, doubt, {}, title, column, std::move(back)});
}

QList<int> Transaction::ticks(const QString &question, const QStringList &all) {
  return all.isEmpty() ? QList<int>() : answer({Question::Which, question, all});
}

void Transaction::lastly(int turn, qint64 whose, std::function<void()> f) {
  last.insert_or_assign({turn, whose}, std::move(f));
}

void Transaction::commit() {
  while (!last.empty()) last.extract(last.begin()).mapped()();  // one may ask for others
  ++committed;
  const auto finish = [later = later] {
    for (auto &f : later) f();
  };
  Status st;
  try {
    client.ask([&] { handle->transaction->commit(&st); });
  } catch (const DatabaseError &e) {
    if (isOutOfReach(e.code)) throw Unanswered(e, finish);
    throw;
  }
  (void)handle->transaction.release();  // a successful commit has let go of it
  --open;
  finish();
}

// One execution: binds the values, runs, collects the rows.
struct Call {
  IAttachment &attachment;
  ITransaction *transaction;
  Status st;

  std::shared_ptr<Statement> prepare(const QString &sql) {
    const auto text = sql.toUtf8();
    auto s = std::make_shared<Statement>();
    s->statement = hold(
        attachment.prepare(&st, transaction, text.size(), text, 3, IStatement::PREPARE_PREFETCH_METADATA));
    const auto given = hold(s->statement->getOutputMetadata(&st));
    const auto wanted = hold(given->getBuilder(&st));
    for (unsigned i = 0, n = given->getCount(&st); i < n;
         ++i) {  // every number in 64 bits, every text as VARCHAR
      Column c{given->getAlias(&st, i), Kind::Text, given->getRelation(&st, i)};
      switch (const unsigned type = given->getType(&st, i)) {
        case SQL_TEXT:
        case SQL_VARYING:
          c.length = given->getLength(&st, i) / 4;
          wanted->setType(&st, i, SQL_VARYING);
          break;
        case SQL_SHORT:
        case SQL_LONG:
        case SQL_INT64:
        case SQL_FLOAT:
        case SQL_DOUBLE:
          c.kind = given->getScale(&st, i) || type == SQL_DOUBLE || type == SQL_FLOAT ? Kind::Decimal
                                                                                      : Kind::Integer;
          wanted->setType(&st, i, SQL_INT64);
          wanted->setLength(&st, i, 8);
          wanted->setScale(&st, i, c.kind == Kind::Decimal ? -4 : 0);
          break;
        case SQL_TYPE_DATE: c.kind = Kind::Day; break;
        case SQL_TYPE_TIME: c.kind = Kind::Time; break;
        case SQL_TIMESTAMP: c.kind = Kind::Moment; break;
      }
      s->columns->byName.insert(c.name, i);
      *s->columns << c;
    }
    s->shape = hold(wanted->getMetadata(&st));
    s->row.resize(s->shape->getMessageLength(&st));
    for (int i = 0; i < s->columns->size(); ++i)
      s->places.push_back(
          {s->shape->getType(&st, i), s->shape->getOffset(&st, i), s->shape->getNullOffset(&st, i)});
    return s;
  }

  std::pair<Held<IMessageMetadata>, Message> bind(const QList<Value> &values) {
    static const unsigned types[] = {SQL_VARYING, SQL_INT64, SQL_INT64, SQL_VARYING, SQL_TYPE_DATE,
        SQL_TYPE_TIME, SQL_TIMESTAMP},
                          lengths[] = {1, 8, 8, 0, 4, 4, 8};
    const auto wanted = hold(master->getMetadataBuilder(&st, values.size()));
    QList<QByteArray> texts;
    for (int i = 0; i < values.size(); ++i) {
      const auto *text = std::get_if<QString>(&values[i]);
      texts << (text ? text->toUtf8() : QByteArray());
      const bool memo = texts[i].size() > longestVarchar;
      wanted->setType(&st, i, memo ? SQL_BLOB : types[values[i].index()]);
      wanted->setLength(&st, i, memo ? 8 : lengths[values[i].index()] + texts[i].size());
      wanted->setScale(&st, i, std::get_if<Decimal>(&values[i]) ? -4 : 0);
      wanted->setCharSet(&st, i, utf8);
    }
    auto shape = hold(wanted->getMetadata(&st));
    Message m(shape->getMessageLength(&st));
    for (int i = 0; i < values.size(); ++i) {
      const unsigned o = shape->getOffset(&st, i);
      const auto put = [&]<class T>(const T &v) {
        if constexpr (std::is_same_v<T, std::monostate>) at<short>(m, shape->getNullOffset(&st, i)) = -1;
        if constexpr (std::is_same_v<T, qint64>) at<qint64>(m, o) = v;
        if constexpr (std::is_same_v<T, Decimal>) at<qint64>(m, o) = v.inUnits();
        if constexpr (std::is_same_v<T, QDate>) at<ISC_DATE>(m, o) = dayZero.daysTo(v);
        if constexpr (std::is_same_v<T, QTime>) at<ISC_TIME>(m, o) = v.msecsSinceStartOfDay() * 10;
        if constexpr (std::is_same_v<T, QDateTime>)
          at<ISC_TIMESTAMP>(m, o) = {
              ISC_DATE(dayZero.daysTo(v.date())), ISC_TIME(v.time().msecsSinceStartOfDay() * 10)};
        if constexpr (std::is_same_v<T, QString>) {
          if (texts[i].size() > longestVarchar) {
            at<ISC_QUAD>(m, o) = blob(texts[i]);
            return;
          }
          at<ushort>(m, o) = texts[i].size();
          memcpy(&m[o] + 2, texts[i].data(), texts[i].size());
        }
      };
      std::visit(put, values[i]);
    }
    return {std::move(shape), std::move(m)};
  }

  ISC_QUAD blob(const QByteArray &text) {
    ISC_QUAD id;
    auto b = hold(attachment.createBlob(&st, transaction, &id, 0, nullptr));
    for (int i = 0; i < text.size(); i += 32000)
      b->putSegment(&st, qMin<int>(32000, text.size() - i), text.data() + i);
    b.release()->close(&st);  // closing lets go of it
    return id;
  }

  QString blob(ISC_QUAD id) {
    const auto b = hold(attachment.openBlob(&st, transaction, &id, 0, nullptr));
    QByteArray text;
    char part[32000];
    for (unsigned n; b->getSegment(&st, sizeof part, part, &n) != IStatus::RESULT_NO_DATA;)
      text.append(part, n);
    return QString::fromUtf8(text);
  }

  Value value(Message &m, unsigned type, unsigned o, Kind kind) {
    const auto day = [](ISC_DATE d) {
      const QDate day = dayZero.addDays(d);
      return day < firstDay ? QDate() : day;
    };
    const auto time = [](ISC_TIME t) { return QTime::fromMSecsSinceStartOfDay(t / 10); };
    switch (type) {
      case SQL_INT64:
        return kind == Kind::Decimal ? Value(Decimal::ofUnits(at<qint64>(m, o))) : at<qint64>(m, o);
      case SQL_VARYING: {
        const char *text = (const char *)&m[o] + 2;
        int n = at<ushort>(m, o);
        while (n && text[n - 1] == ' ') --n;  // older data is padded with blanks
        return QString::fromUtf8(text, n);
      }
      case SQL_TYPE_DATE: {
        const QDate d = day(at<ISC_DATE>(m, o));
        return d.isNull() ? Value() : d;
      }
      case SQL_TYPE_TIME: return time(at<ISC_TIME>(m, o));
      case SQL_TIMESTAMP: {
        const auto t = at<ISC_TIMESTAMP>(m, o);
        return QDateTime(day(t.timestamp_date), time(t.timestamp_time));
      }
      case SQL_BLOB: return blob(at<ISC_QUAD>(m, o));
    }
    throw DatabaseError("column type " + QString::number(type) + " is not used here");
  }

  Row row(Statement &s) {
    Row r{s.columns, {}};
    r.values.reserve(s.places.size());
    for (const auto &p : s.places)
      r.values << (at<short>(s.row, p.null)
                       ? Value()
                       : value(s.row, p.type, p.offset, (*s.columns)[r.values.size()].kind));
    return r;
  }
};

qint64 Connection::Client::execute(
    ITransaction *transaction, const QString &sql, const Parameters &given, Rows &rows) {
  const Request counted(sql);
  Call call{*attachment, transaction, {}};
  QList<Value> values;
  const QString text = positional(sql, given, values);
  if (prepared.size() > 500) idle = std::exchange(prepared, {});
  auto &kept = prepared[text];
  if (!kept) kept = idle.take(text);
  if (!kept) kept = call.prepare(text);
  const auto s = kept;
  rows.columns = s->columns;
  auto [shape, message] = call.bind(values);
  if (s->statement->getFlags(&call.st) & IStatement::FLAG_HAS_CURSOR && !isBlock(sql)) {
    const auto cursor = hold(
        s->statement->openCursor(&call.st, call.transaction, shape.get(), message.data(), s->shape.get(), 0));
    while (cursor->fetchNext(&call.st, s->row.data()) == IStatus::RESULT_OK) rows << call.row(*s);
    return rows.size();
  }
  // The server gives up on a row that changed while it waited for it, however long that was. Asked again, it
  // takes the new one.
  for (QDeadlineTimer patience(QDeadlineTimer::Forever);;) try {
      s->statement->execute(
          &call.st, call.transaction, shape.get(), message.data(), s->shape.get(), s->row.data());
      break;
    } catch (const DatabaseError &e) {
      if (!isContested(e.code) || patience.hasExpired()) throw;
      if (patience.isForever()) patience.setRemainingTime(5000);
    }
  const qint64 changed = isBlock(sql) ? 1 : s->statement->getAffectedRecords(&call.st);
  if (changed && !s->places.empty())
    rows << call.row(*s);  // of "returning", which answers NULLs when nothing matched
  return changed;
}

qint64 Transaction::execute(const QString &sql, const Parameters &given, Rows &rows) {
  if (!handle->transaction) throw DatabaseError("this transaction is over");
  qint64 changed = 0;
  client.ask([&] { changed = client.execute(handle->transaction.get(), sql, given, rows); });
  return changed;
}

Rows Transaction::rows(const QString &sql, const Parameters &given) {
  Rows rows;
  execute(sql, given, rows);
  return rows;
}

Row Transaction::row(const QString &sql, const Parameters &given) { return onlyRow(rows(sql, given)); }
qint64 Transaction::integer(const QString &sql, const Parameters &given) {
  return firstInteger(rows(sql, given));
}

void Transaction::define(const QString &sql) {
  client.forgetStatements();  // they lock their tables, and don't know new columns
  client.reading.reset();
  Status st;
  const auto text = sql.toUtf8();
  client.attachment->execute(
      &st, handle->transaction.get(), text.size(), text, 3, nullptr, nullptr, nullptr, nullptr);
}

qint64 Transaction::run(const QString &sql, const Parameters &given) {
  Rows none;
  return execute(sql, given, none);
}
