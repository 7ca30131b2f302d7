// The user's card (HON_MASTER) as pickers hand it on and vouchers copy it.
#pragma once
#include <optional>

#include "app/days.h"
#include "terms.h"

Row userCard(qint64 code);
void refuseSelfPayWithFunds(const Row &, const Value &HIYOU_F);  // a check, for whoever may type the class
bool isFunded(const Row &);  // a card, a voucher, a record or a line: public funds pay, wholly or in part

void handUser(const Row &card);  // as the pickers give him
// As THONKENMAINFRM, deleted cards included: who has died still owes, and is still claimed for
bool pickAnyUser(QWidget *owner);

// A voucher's header (DEN_MAIN) holds a copy of the card's columns, by one map for every way and every
// voucher: What the header's rules refuse stays out; their messages come back. A self-pay rental or demo
// speaks for itself alone: unless the card is still to say who pays, neither changes the other's terms.
// The card says who gets the bills of what is lent; a sale and a renovation name their payer themselves.
QStringList takeUser(Record &header, const Row &card);     // the user was chosen for a new voucher
QStringList refreshUser(Record &header, const Row &card);  // an old voucher is opened again
void returnUser(
    const Row &header, Record &card, bool emptyDatesToo = false);  // the voucher is saved, and its card
QStringList followUser(Record &header, const Row &before, const Row &card);  // the card changed meanwhile
// Of somebody who has no card yet, on either: his office and care manager as their own cards are now. If she
// has moved, she brings her office.
void followOffice(Record &cardOrHeader);
void takePayer(Record &header, const Row &card);
void givePayer(const Row &header, Record &card);
void takePayment(
    Record &header, const Row &card);  // what a user of public funds was not given, now that he pays

bool sameTerms(
    const Row &, const Row &);  // two cards or headers: who pays which share, for which kind of service
Terms cardsTerms(const Row &header, const Row &card);  // once the voucher is saved

DayWindow birthday(const QString &column = "BIRTHDAY");
int age(QDate birthday, QDate today = Clock::today());
QString insuredNumber(const QString &typed);  // 3 to 9 characters are filled with zeros to 10

void checkUser(const Row &card, bool isNew = false);  // refuses one that lacks what it has to have
QList<Case> emptied(const Record &card);  // the same, where it was there before: no save may lose it
void refuseTyped(const Record &card);     // since it was read: no share, number or birthday can be so

// What the card of somebody lacks who pays by debit. Who has public funds pays only what they don't bear.
QList<Case> accountMissing(const Row &card, bool pays);
Choices paydays();  // SYUKIN: of the month after

struct RentalKind {
  qint64 YOBOU_F;
  QString YOBOU;
};
std::optional<RentalKind> rentalKind(
    const QString &NINTEI_F);  // which the care level allows; none for other levels
// By the level and by who pays, of a card or a voucher's header. An insurance that is applied for counts
// already: once the certification is there, nobody may choose the same level again.
void fitRentalKind(Record &);
void followRentalKind(Record &);            // from now on, whenever one of them is changed
qint64 unitLimit(const QString &NINTEI_F);  // a month

// The kind of rental and the limit of units follow the care level of somebody
// who has a card. A limit that was typed is replaced only when `asks` says so.
void followCareLevel(
    Record &card, std::function<void(QString)> tell, std::function<bool(const QString &question)> asks);

// For a card, a voucher's header and a month's record: no share outside 0
// to 100 from now on, and no number longer than its authority gives it.
void limitNumbers(Record &);
