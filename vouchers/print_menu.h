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
  std::function<void(QWidget *owner)> preview;
  std::function<void(const Row &header)> check = {};               // may refuse
  std::function<void(Transaction &, qint64 DEN_NO)> printed = {};  // written when the preview is closed
};
struct PrintGroup {
  QString title;
  QList<PrintButton> buttons;
};
bool printMenu(QWidget *owner, const QString &title, const QList<PrintGroup> &);

std::function<void(const Row &)> onceCompleted(const QString &refusal);
void markDelivered(Transaction &, qint64 DEN_NO);  // the voucher and all its lines
