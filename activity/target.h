// Whom a mail, a schedule item, a prospect or a visit is
// about: a kind, and for customers their code and name.
#pragma once
#include "app/carried.h"
#include "app/staff.h"
#include "platform/forms/listing.h"

struct Concerned {  // the target, and the staff member who looks after it
  qint64 kind = 0;  // Target
  qint64 code = 0;
  QString name = {}, insuredNo = {};
  qint64 staffCode = 0;
  QString staff = {};
};
// The user of a row with HON_CODE, NAME, SYAIN, and the
// insured number and the staff code under any of their names
Concerned concerned(const Row &);
void handConcerned(
    const Concerned &);  // dmTAISXYOU_CODE, dmHON_CODE, dmHON_NAME, dmHIHOKENNNO, dmSYAIN, dmSYAINCODE

QList<qint64> usersIn(const QList<Row> &);  // those whom schedule items or a report's lines are about

bool hasCards(qint64 kind);  // users, offices and care managers
Choices targetKinds();
Choices actionNames(qint64 kind = 0);  // those of one target kind, or all
Choices resultNames();
Search searchByTargetKind(const QString &column, const QString &caption = "対象先");
Action targetCard(const QString &kindColumn);  // "対象先情報": of the current row's CODE

struct TargetColumns {
  QString kind, code, name, insuredNo;
};
QList<Carried> carriedTarget(const TargetColumns &);  // as handConcerned() hands it

struct TargetPickers {
  bool (*user)(QWidget *), (*office)(QWidget *);
  QString noCards;  // the message for a kind without a picker
};
void needTargetKind(const Record &, const TargetColumns &);  // before anybody is picked or registered
std::optional<Concerned> chooseTarget(Screen &, qint64 kind, const TargetPickers &);
void pickTarget(Screen &, Record &, const TargetColumns &, const TargetPickers &);

// From now on the target is who its code says: another kind empties it, and a name that is typed over loses
// its code and number, and these columns that belong to it.
void addTargetRules(Record &, const TargetColumns &, const QStringList &itsOwn = {});
// Its name, typed or picked. Enter in the empty box picks one, where the kind has cards.
QLineEdit *targetBox(Screen &, Record &, const TargetColumns &, int width, std::function<void()> pick);
