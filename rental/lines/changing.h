// How lists lead to a user's running rentals.
#pragma once
#include "platform/forms/listing.h"
#include "running_rentals.h"

bool changeRentalsOf(
    QWidget *owner, qint64 HON_CODE);             // true when they were saved; the new fees are printed then
void changeRentalsOfRow(Listing &, const Row &);  // for List::open; by its HON_CODE

// What the correction of a month has found wrong on the card: the same screen has it typed already, where it
// can be opened.
bool mayChangeRentals(qint64 HON_CODE);
void correctCard(Screen &owner, qint64 HON_CODE, const Parameters &corrected, Month since);

// What has begun since the first month that is not confirmed, to correct its start. Nothing else of a month
// can be changed once it is over.
List startsToCorrect(qint64 HON_CODE);

// All of them are suspended, resumed or ended, by their dialog. False when that was left.
bool decide(QWidget *owner, RunningRentals &, Decision::What);

List suspendedUsers(qint64 staff = 0);  // 0 is the whole firm
