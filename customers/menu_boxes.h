// Users and offices as menus ask for them.
#pragma once
#include "platform/forms/menu.h"

PickedBox officeChoice(const QString &missing);  // :OFFICE
PickedBox userChoice(const QString &missing);    // :USER, from the whole list

// A box with "検索" for the first user of this code, insured number or telephone number
QWidget *userLookupBox(Screen &, Record &, const QString &column, const QString &missing,
    std::function<void(const Row &card)> found, const QString &table = "HON_MASTER");

// One user, and the ways to find him that a menu chooses to offer. Whichever finds him fills the others.
class UserFinder {
public:
  UserFinder();
  MenuLine byOffice() const;
  MenuLine byCode() const;
  MenuLine byInsuredNumber() const;
  MenuLine lookup(const QString &caption, const QString &column, const QString &missing) const;
  MenuLine byReading(const QString &caption, const QString &ifSuspended = {}) const;
  MenuLine name() const;  // with the whole list
  MenuLine shown(const QString &caption, const QString &column, int width) const;

  MenuBoxes chosen(const QString &missing, const QString &needed = "NAME") const;  // :USER, dmHON_CODE

private:
  std::shared_ptr<Record> user;
};
