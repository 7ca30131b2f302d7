#include "storing.h"

#include <QMessageBox>
#include <QPushButton>

#include "../database/as_typed.h"
#include "../database/receipt.h"
#include "messages.h"
#include "progress_window.h"

static bool waits(QWidget *owner, const QString &title, const QString &why, Typed typed) {
  QMessageBox box(QMessageBox::Warning, title,
      "保存できたかどうか、まだ分かりません。\n" + why.section("\n\n", 0, 0) +
          "\n\n「確認する」を押すと、もう一度サーバーに確かめます。保存されていれば、そのまま先へ進みます。\n"
          "「あとで確かめる」を押すと、" +
          (typed == Typed::Yes ? "入力した内容は残りません。" : "先へは進みません。") +
          "つながってから画面を開き、保存されているか確かめてください。",
      QMessageBox::NoButton, owner);
  auto *again = box.addButton("確認する", QMessageBox::AcceptRole);
  const auto *later = box.addButton("あとで確かめる", QMessageBox::RejectRole);
  box.setDefaultButton(again);
  box.setEscapeButton(again);
  box.exec();
  return box.clickedButton() != later;
}

// What follows a save, and what is typed next, depend on it: nothing goes on before the server has told.
static Fate fateOf(const Receipt &receipt, QWidget *owner, const QString &title, Typed typed) {
  for (;;) try {
      const ProgressIfFelt waiting(owner);
      return receipt.isStored() ? Fate::Stored : Fate::Undone;
    } catch (const DatabaseError &e) {
      if (!waits(owner, title, e.what(), typed)) return Fate::Unknown;
    }
}

Fate storeOrTell(
    QWidget *owner, const QString &title, Typed typed, const std::function<void(Transaction &)> &work) {
  QString failure;
  const Receipt receipt;
  AsTyped before;
  try {
    const ProgressIfFelt waiting(owner);
    Transaction t;
    receipt.leave(t);
    work(t);
    t.commit();
    return Fate::Stored;
  } catch (const Unanswered &e) {
    const Fate fate = fateOf(receipt, owner, title, typed);
    if (fate == Fate::Stored) e.finish();
    if (fate != Fate::Undone) return fate;
    failure = e.what();
  } catch (const Question &) {
    before.restore();
    throw;
  } catch (const Refused &) {
    before.restore();
    throw;
  } catch (const std::exception &e) { failure = e.what(); }
  before.restore();
  // Rolled back by now: nobody waits while this is read.
  tellFailure(owner, title, failure,
      typed == Typed::Yes ? "エラーが、発生しました\n入力した内容は、画面に残っています。"
                          : "処理中にエラーが、発生しました。");
  return Fate::Undone;
}

bool completeRun(QWidget *owner, const QString &title, const std::function<void(Transaction &)> &run) {
  return storeOrTell(owner, title, Typed::No, run) == Fate::Stored;
}
