// Service records as the lists and views of the monthly claim show them, the steps that close a month, and
// the deletion of a temporary voucher.
#pragma once
#include "by_hand.h"
#include "platform/database/month.h"
#include "platform/forms/listing.h"
#include "platform/progress.h"

QList<Field> recordColumns();  // user, dates and amounts, named as in SERVICE_MASTER
QList<Search> userSearches();  // by HON_CODE and HIHOKENNNO
List recordList(
    const QString &title, const QString &where, const Parameters &);     // M is the record; opens its view
List runningMonth(const QString &title, Month, qint64 SYSETU_CODE = 0);  // by user, as it would be confirmed

// Steps that can't be undone ask first.
bool confirmForGood(Screen &, const QString &of, const QString &step, const QString &more = {});
struct FinalStep {
  QString caption, of;
  std::function<void()> require;  // before it is asked
  std::function<void(Transaction &, const Watcher &)> take;
  std::function<QString(const RowSet &checked)> doubts = nullptr;  // for its question
};
bool offerStep(QWidget *owner, List checked, const FinalStep &);  // by a button below the list

void loadShownRecord(Record &, qint64 NO_ID);  // with its user, its claim data and the texts of its codes
Row asVoucherLine(const Row &stored);          // which is what a line dialog knows

// The view of the record dmDEN_NO, with more below its lines.
using CasePanel = std::function<QWidget *(Screen &)>;
bool viewCase(QWidget *owner, const QString &title, const CasePanel &below);

// A copy of the stored record and its lines with every
// amount negated, and with these values. Gives its number.
qint64 addRedRecord(Transaction &, qint64 NO_ID, const Parameters &withLines, const Parameters &alone = {});
void deleteTemporaryVoucher(Transaction &, const Row &record);  // as it was read
