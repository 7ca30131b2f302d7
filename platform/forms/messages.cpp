#include "messages.h"

#include <QGridLayout>
#include <QMessageBox>
#include <QRegularExpression>

#include "fitting.h"

// A sentence that is only a little too long widens the box: no syllable stands on a line of its own.
int ask(QMessageBox &box) {
  box.ensurePolished();
  auto *all = static_cast<QGridLayout *>(box.layout());
  const int sentence = all->totalMinimumSize().width(), atMost = 620;
  const int width = qMax(widthOfTitle(&box), sentence > atMost ? 0 : sentence);
  all->addItem(new QSpacerItem(width, 0), all->rowCount(), 0, 1, all->columnCount());
  return box.exec();
}

static void tell(QWidget *owner, QMessageBox::Icon sign, const QString &title, const QString &text,
    const QString &detail = {}) {
  QMessageBox box(sign, title, text, QMessageBox::Ok, owner);
  box.setTextFormat(Qt::PlainText);
  box.setDetailedText(detail);
  box.setDefaultButton(QMessageBox::Ok);
  box.setEscapeButton(QMessageBox::Ok);
  ask(box);
}

void tellNotice(QWidget *owner, const QString &title, const QString &text) {
  tell(owner, QMessageBox::Information, title, text);
}

void tellRefusal(QWidget *owner, const QString &title, const QString &text) {
  tell(owner, QMessageBox::Warning, title, text);
}

bool agrees(QWidget *owner, const QString &title, const QString &question, const QString &button,
    const QString &other) {
  QMessageBox box(QMessageBox::Question, title, question, QMessageBox::NoButton, owner);
  const auto *agreed = box.addButton(button, QMessageBox::AcceptRole);
  box.setDefaultButton(box.addButton(other, QMessageBox::RejectRole));
  ask(box);
  return box.clickedButton() == agreed;
}

bool forStaff(const QString &text) {
  static const QRegularExpression japanese("[ぁ-んァ-ン一-龠]");
  return text.section("\n\n", 0, 0).contains(japanese);
}

void tellFailure(QWidget *owner, const QString &title, const QString &why, const QString &heading) {
  // A paragraph of words, or one word and its causes; not a file's name, nor a list of workstations.
  static const QRegularExpression english("\n\n(?=[A-Za-z][\\w/]*([ ,]|\n-))");
  QString text = why, detail;
  if (!forStaff(why)) {
    text =
        "プログラムの内部で問題が起きたため、この操作を完了できませんでした。\n"
        "もう一度実行しても同じ場合は、行った操作と「詳細」の内容を、システムの担当者にお知らせください。";
    detail = why;
  } else if (const auto at = why.indexOf(english); at >= 0) {
    text = why.left(at);
    detail = why.mid(at + 2);
  }
  tell(owner, QMessageBox::Critical, title, heading.isEmpty() ? text : heading + "\n\n" + text, detail);
}
