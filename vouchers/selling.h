// What sales and renovations share: their lines are sold, billed once, and the insurance may pay a benefit.
#pragma once
#include "benefit.h"
#include "voucher_form.h"

inline const QString paidAtOnce = "納品後即現金";  // NYUKIN: collected on the day of completion
void cashOnDelivery(Voucher &);
void payerWhoeverIsAssisted(
    Voucher &);  // public funds pay no purchase: the user's addressee always comes along

inline const VoucherRules sellingRules{
    contactByCard,
    payerWhoeverIsAssisted,
    ageByBirthday,
    serviceByCareLevel,
    limitByCareLevel,
    oneLineAProduct,
    numberedLines,
    benefitByLimit,
    cashOnDelivery,
};
QList<DayWindow> collectionDays();

// Opening
void startSelling(Voucher &, Business::Code);  // a new one
void copyLines(Voucher &, qint64 DEN_NO,
    const QStringList &more = {});  // as they were ordered there, with these columns
void reopenSelling(Voucher &);   // dmDEN_NO, to be changed: entered today, with the user's card as it is now
void refreshSelling(Voucher &);  // the same, for one that is in memory already
void openToComplete(Voucher &);  // the same, completed today; refuses one that is not ordered and open

void coverIsAsked(const Voucher &);  // for LineWork::proposes: the new line is neither insured nor uninsured

QString arrivalDay(const Row &header);  // the column with the day on which the goods are needed

// Checks
bool isCancelled(const Row &header);
QList<Case> coverRefusals(const Voucher &);                                     // before a line is added
QList<Case> limitChecks(const Voucher &, Yen highest, const QString &tooHigh);  // of 支給限度額基準
QList<Case> termsChecks(const Voucher &);  // 支払方法, 集金･振込, 請求書発行

// On the form
inline const Choices orderStates{
    {Stage::Ordered, "発注済"}, {Stage::Made, "発注前"}, {Stage::Cancelled, "取消"}};
inline const Choices redOrBlack{{Colour::Black, "黒伝"}, {Colour::Red, "赤伝"}};
extern const QList<Field> soldLines, soldTotals;
QWidget *careArea(VoucherScreen &,
    bool certifiedByMonth = false);  // office, care manager, certification, who looks after the user
QList<Entry> termsEntries(
    VoucherScreen &);  // how and when it is paid, and the invoice's remark; for two columns
Entry paymentStateEntry(VoucherScreen &);      // 入金状況, asked at the completion
Entry deliveryNoteEntry(VoucherScreen &);      // of a view
QList<Entry> benefitEntries(VoucherScreen &);  // four, for a panel of one line
QWidget *stateArea(VoucherScreen &);  // of a view: how far the voucher has come, what is paid, "入金確認"

// The view of dmDEN_NO: the form gets its endings, and the
// sums by kind of tax. True when it was left to print.
bool showSold(QWidget *owner, VoucherForm, const QString &ifCancelled);

// An ending that must be confirmed by a button first. The
// rule keeps that mark; another KANRIXYOU_DAY takes it away.
void needsConfirming(Voucher &);
bool isConfirmed(const Voucher &);
QWidget *confirmButton(
    VoucherScreen &, const QString &caption, const QString &mark, std::function<void()> check);
QWidget *completionTool(VoucherScreen &, const QString &caption);  // the day, that button, "見込メンテ"
