// What the cards of users, care-support offices and care managers have in common.
#pragma once
#include "platform/forms/screen.h"

struct Customer {
  enum Kind { User = 1, Office = 2, CareManager = 3 } kind;
  qint64 code;
  QString name;
  QString staff;  // the firm's own, in charge of the customer
  qint64 staffCode;
  QString insuredNo = {};
};

// In-house mail about the customer
void mailAbout(Screen &, const Customer &);

// What the daily reports tell of the customer
void showVisits(Screen &, qint64 code);

// A card's schedules from today on and its prospects: read when the card opens, written when it is saved.
class Plans {
public:
  RowSet schedules{"NIXTUPOU_YOTEI"}, prospects{"NIXTUPOU_MIKOMI"};

  Plans(Customer::Kind, qint64 code);
  QWidget *schedulePanel(Screen &, std::function<Customer()> whose);
  QWidget *prospectPanel(Screen &, std::function<Customer()> whose);
  void apply(Transaction &);
};
