// What vouchers are checked for before they are saved. Each
// kind lists the cases that it needs, in its own order:
//   const Checks c(v);
//   return QList{c.lines(), c.needs("NAME"), c.needs("SNAME", c.userPays)} + c.account();
#pragma once
#include "customers/certificate.h"
#include "voucher.h"

class Checks {
public:
  explicit Checks(const Voucher &);

  const Row h;
  const bool insured, certified, userPays;

  Case lines() const;  // there are some
  Case oks() const;    // none awaits its OK
  // What a line's dialog refuses, too. One that was stored may lack what it has long lacked.
  using LineRefusals = QList<Case> (*)(const Row &line);
  QList<Case> eachLine(LineRefusals) const;
  QList<Case> charges() const;                                // each line's fits who pays: terms.h
  Case needs(const QString &column, bool when = true) const;  // with the usual message of this column

  QList<Case> careLevel(bool evenIfPending = false) const;
  QList<Case> addressee(bool when = true) const;
  QList<Case> billedTo() const;  // the same, but only an invoice needs the postal code
  QList<Case> publicFunds() const;
  QList<Case> insurance() const;    // all that a claim needs, beside who plans his care
  QList<Case> account() const;      // when the user's share is debited
  QList<Case> rentalDates() const;  // of its start and its inspections
  QList<Case> worksDays(bool when = true) const;

private:
  const Voucher &v;
};
