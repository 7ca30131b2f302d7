// A voucher while it is written or shown: its header, its
// lines, and the user's card that the header takes after.
//
// It has no windows; tests and other screens use it as it is. Nothing holds on it that no rule has asked
// for. The card and the voucher share one map of columns, used both ways (customers/user.h). While it is
// loaded the card's values stand (isLoading); before a save the voucher takes what has changed on the card
// since, and asks for an OK where the charge depends on it. Back to the card goes only what the voucher
// changed.
//
// A demo and its rental are one voucher. A delivered demo line is completed like a running one, and only its
// empty KANRIXYOU_DAY keeps it out of RENTARU_TYU and the claims: never fill that column on a demo line.
// After a switch the lines that are fetched stay at the demo's stage, so whoever reads a rental's lines asks
// for MITUMORI_F. A switch that fetches every line leaves a delivered demo: there is no rental without
// lines.
#pragma once
#include "codes.h"
#include "customers/terms.h"
#include "line_ok.h"
#include "platform/database/month.h"
#include "platform/database/row_set.h"

inline const QString userSuspended = "選択した利用者は、現在休止中です。";

inline const QString costsChanged = "費用負担の変更がありました。個別商品のOK確認を実施してください";
inline const QString assistanceChanged =
    "生活保護利用区分の変更が、ありました。商品を個別にOK確認してください。";
inline const QString howToConfirm = "\n商品の行を開いて「閉じる」を押すと、OKになります。";

Decimal profitRate(const RowSet &lines, const QString &prefix = {});  // in percent of their sales
void writeTotals(Record &header, const RowSet &lines);                // each total is the sum of its column

Row voucherHeader(qint64 DEN_NO);    // refuses when there is none
bool isDemo(const Row &voucher);     // what is only lent for trial; it becomes a rental under the same number
bool isOrdered(const Row &voucher);  // whoever only keeps and prints one orders nothing
QString howToOrder(const Row &voucher);  // from its menu

enum class UserSearch { List, Reading, Office };

struct Voucher {
  Record header{"DEN_MAIN"};
  RowSet lines{"DEN_SUB"};  // with "kakunin": line_ok.h
  Record units{{{"GENTAN", Kind::Integer}, {"KINGAKU", Kind::Integer},
      {"RIYOU_KANOUTANI", Kind::Integer}}};  // units.h
  bool isNew = false;
  bool endsWithOthers = false;  // what is completed has ended with all else that its user rented
  UserSearch foundBy = UserSearch::List;
  Row card;     // as the header took it over; without columns while the user is only typed in
  Terms terms;  // by which its lines are charged

  std::function<void(QString)> tell = [](const QString &) {};  // what the person has to know
  // Which of them, while he types, or nothing at all where he thinks better of it
  std::function<std::optional<QList<int>>(const QString &question, const QStringList &goods)> ticks =
      [](const QString &, const QStringList &) { return QList<int>(); };
  QList<qint64> came;  // lines that have come: the typed 配送日 is that of the others (later.h)

  // What a kind of voucher adds by its rules. Those that come before something refuse it by throwing.
  QList<std::function<void()>> afterCard,
      afterUser;  // the card was copied; a user was chosen and all of him is in
  QList<std::function<void(const Row &headerBefore)>>
      afterTerms;                                   // a change on the card has changed who pays
  QList<std::function<void(int line)>> beforeLine;  // it is still in the data module; -1 is a new one
  QList<std::function<void(int line)>> afterNewLine;
  QList<std::function<void()>> afterLines;  // one was added, changed or removed
  QString lineOrder = "SUBINDEX";
  bool staffGoesWithUser = false;                                // 担当 is settled once a user is chosen
  void (*totals)(Record &header, const RowSet &) = writeTotals;  // at every save

  Voucher();
  void start(qint64 KENMEI_F, const QString &KENMEI);  // a new one, with its number
  void open(qint64 DEN_NO);                            // one that was saved
  void refreshUser();                                  // from the card as it is today
  void followCard();                                   // takes what has changed on it since

  // Nothing of a user chosen before stays, but an office or
  // a care manager that was chosen before any user does.
  void takeUser(qint64 HON_CODE);
  void resumePayment();  // public funds pay no longer: the account that was left on the card comes in
  bool isLoading() const { return copying; }  // what the card says stands, whether it could be typed or not
  bool hasCard() const { return card.columns != nullptr; }

  // The line that a dialog has left in the data module (line.h)
  int takeNewLine();
  void takeChangedLine(int line);
  void remove(int line);  // those behind it move up

  void askForOk(const QString &why);  // of every line: something has changed that its charge depends on
  bool awaitsOk() const;

private:
  bool copying = false;  // the card comes in: nothing is asked or told meanwhile
  bool ownOffice = false, ownCareManager = false, paymentLeftOut = false;
  void copyCard(const std::function<QStringList(Record &, const Row &)> &copy);
};

using VoucherRules = QList<void (*)(Voucher &)>;  // each binds one rule, before the voucher is opened
