// What the cards of users, care-support offices and care managers have in common.
#pragma once
#include "codes.h"
#include "platform/forms/screen.h"

struct Customer {
  enum Kind { User = Target::User, Office = Target::Office, CareManager = Target::CareManager } kind;
  qint64 code;
  QString name;
  QString staff;  // the firm's own, in charge of the customer
  qint64 staffCode;
  QString insuredNo = {};
};

// In-house mail about the customer
void mailAbout(Screen &, const Customer &);

// The period of the sales list that a card opens; and what sales lists don't tell yet
QWidget *salesPanel(Screen &, std::function<void(QDate from, QDate to)> open);
extern const QString salesNote;

// A card's schedules from today on and its prospects: read when the card opens, written when it is saved.
class Plans {
public:
  RowSet schedules{"NIXTUPOU_YOTEI"}, prospects{"NIXTUPOU_MIKOMI"};

  Plans(Customer::Kind, qint64 code);
  QWidget *schedulePanel(Screen &, std::function<Customer()> whose);
  QWidget *prospectPanel(Screen &, std::function<Customer()> whose);
  QWidget *page(Screen &, Record &card, std::function<Customer()> whose);  // both, with the latest visit
  void apply(Transaction &);
};

// The users of an office or a care manager, on its card
class UsersOf : public RowSet {
public:
  UsersOf(const QString &whose, qint64 code);  // what follows "from", with :CODE
  void reload();
  QWidget *panel(Screen &, const QString &title, QPushButton *beside = nullptr);

private:
  const QString whose;
  const qint64 code;
};
