// A voucher while it is written or shown: its header, its lines, and the user's card that the header takes after.
#pragma once
#include "platform/database/month.h"
#include "platform/database/row_set.h"

inline const QString userSuspended =
    "選択した利用者は、現在休止中です。そのため新規に伝票は、作成できません."
    "新規にレンタルを開始するには、先にレンタルを再開してください。";

inline const QString costsChanged = "費用負担の変更がありました。個別商品のOK確認を実施してください";

Decimal profitRate(const RowSet &lines);  // in percent of their sales

Row voucherHeader(qint64 DEN_NO);  // refuses when there is none

struct Voucher {
  Record header{"DEN_MAIN"};
  RowSet lines{"DEN_SUB"};  // with "kakunin": "確認" asks for an OK, "OK" has it
  Record units{{{"GENTAN", Kind::Integer}, {"KINGAKU", Kind::Integer}, {"RIYOU_KANOUTANI", Kind::Integer}}};
  bool isNew = false;
  Row card;  // as the header took it over; without columns while the user is only typed in

  std::function<void(QString)> tell = [](const QString &) {};  // what the person has to know

  Voucher();
  void start(qint64 KENMEI_F, const QString &KENMEI);  // a new one, with its number
  void open(qint64 DEN_NO);                            // one that was saved
  void refreshUser();                                  // from the card as it is today
  void followCard();  // takes what has changed on it since, and asks for an OK where the charge depends on that

  // Refuses a user who can't be chosen. Nothing of a user chosen before stays, but an office or a care manager that was
  // chosen before any user does.
  void takeUser(qint64 HON_CODE);
  void resumePayment();  // public funds pay no longer: the account that was left on the card comes in
  bool isLoading() const { return copying; }  // what the card says stands, whether it could be typed or not
  bool hasCard() const { return card.columns != nullptr; }

  // Of every line: something has changed that its charge depends on, perhaps a column that it takes from the header.
  void askForOk(const QString &why, const QString &column = {});
  bool awaitsOk() const;
  void settleShare();     // before the save; lines that were charged by another share are charged again
  void remove(int line);  // those behind it move up

  void readUnits();          // in use by the user's running rentals
  void countUnits();         // and what the plan has left for this voucher
  bool exceedsPlan() const;  // its lines need more
  void watchPlan();          // tells so

private:
  bool copying = false;  // the card comes in: nothing is asked or told meanwhile
  bool ownOffice = false, ownCareManager = false, paymentLeftOut = false;
  void copyCard(const std::function<QStringList(Record &, const Row &)> &copy);
};
