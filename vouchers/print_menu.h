// The menu that prints the papers of the voucher dmDEN_NO.
//   return printMenu(owner, "レンタル印刷MENU", {{"", {
//       {"伝票印刷", show<Tsheet>},
//       {"納品書（受領書含）", show<Tnote>, onceCompleted("納品完了処理がされていません."),
//       markDelivered}}}});
#pragma once
#include "platform/database/row_set.h"
class QWidget;

struct PrintButton {
  QString caption;
  std::function<bool(QWidget *owner)> preview;                     // tells whether anything was printed
  std::function<void(const Row &header)> check = {};               // may refuse
  std::function<void(Transaction &, qint64 DEN_NO)> printed = {};  // written once it counts as issued
};
struct PrintGroup {
  QString title;
  QList<PrintButton> buttons;
};
bool printMenu(QWidget *owner, const QString &title, const QList<PrintGroup> &);

std::function<void(const Row &)> onceCompleted(const QString &refusal);
void markDelivered(Transaction &, qint64 DEN_NO);  // the voucher and all its lines
