// The blocks that the papers of rentals, demos, sales and renovations are made of, on A4 upright or across.
// Each block begins where the one before it ended; what none of them does, the Document does.
//
//   static Pages note(const Printed &v, const Copy &copy) {
//     VoucherPaper p(v, copy);
//     p.parties();
//     p.careManager();
//     p.say("以下の商品を納品いたしました。");
//     p.lines({codeColumn("商品コード"), productColumn(), amountColumn("金額", "M_SEIKYU", Look::Total)},
//     14); p.foot({"査印", "担当", "配送"}); return p;
//   }
//   preview(owner, note(v, {"納品書", "(お客様用)"}) + note(v, {"納品報告", "(ケアマネ報告用)"}));
//
// A paper is for the user (10 points at least, for old eyes), for a supplier's fax or for the firm itself. A
// copy is a title and a mark; copies are added up and shown in one preview. Their menu is declared with
// printMenu: each button with its refusal and what it marks afterwards.
#pragma once
#include "app/letterhead.h"
#include "platform/print/document.h"
#include "printed.h"

struct Copy {
  QString title, mark;
};

struct PaperHead {
  QSizeF paper = A4;
  QString dayCaption = "日付";
  Value day = Clock::today();          // NULL leaves room to write it
  QString numberCaption = "伝票番号";  // empty for a paper that is no single voucher's
};

class VoucherPaper : public Document {
public:
  VoucherPaper(const Printed &, const Copy &, const PaperHead & = {});

  // For the user and the care manager, in type for old eyes.
  void parties(const Row &firm = ownFirm());  // the user at the left, the firm at the right
  void contractParties();                     // the same as 甲 and 乙
  void careManager(const QString &office = "介護支援事業者", const QString &person = "担当ケアマネージャー");
  void say(const QString &sentence);
  // On A4 across, straight after parties(), where they leave room: between the two, and below the user.
  void factsBetween(const QList<Fact> &);
  void sayBesideFirm(const QString &sentence, const Type & = {.size = 11});
  void amounts(const QList<Fact> &);  // large and boxed, side by side; see yen()
  void amountsBetween(const QString &sentence, const QList<Fact> &);  // across: between the user and the firm
  void foot(const QStringList &seals, const QString &notes = {});
  void remarks(
      const QString &caption, const QString &text, const QStringList &seals = {});  // a foot with a box
  static constexpr double stampFootHeight = 33;
  void remarksAndStamp(const QString &caption, const QString &text);  // with room for a revenue stamp, 印紙
  void signature(const QStringList &seals);  // a foot with the place for the user's name and seal

  // For a supplier's fax, on A4 across: his name, the firm,
  // these sections and room for a note, on every page.
  struct Section {
    QString title;
    QList<Fact> facts;  // four make a line
  };
  void toSupplier(const QString &name, const Fact &staff, const QList<Section> &);
  Section building(bool infection = true) const;

  // For the firm itself: ruled sections. What a kind of voucher adds stands at their end.
  void user(const QList<Fact> &more = {});
  void billing(const QList<Fact> &more = {});
  void office();
  void delivery(const QList<Fact> &more = {});
  int across() const { return size.width() > size.height() ? 5 : 3; }  // so many facts make a section's line

  // Empty rows fill the table up to so many; it leaves room for a foot of this height.
  static constexpr double footHeight = 26;
  void lines(const QList<TableColumn> &, int atLeast, double foot = footHeight);

  Fact fact(const QString &caption, const QString &column, int span = 1) const;  // of the header
  Fact figure(const QString &caption, const QString &column) const;              // an amount, for figures()
  Fact yen(const QString &caption, const QString &column) const;                 // "1,200 円"
  QList<Fact> monthlyTotals() const;  // of what is lent, for figures()

private:
  const Printed &v;
  bool inHouse = false;   // the lines are set smaller
  double besideFirm = 0;  // where the addressee ended, while the firm's block goes on beside it
  double partiesTop = 0;
  double addressee(double from);
  Box firmsPlace() const { return {right - 72, y, 72}; }
  double besideSeals(const QStringList &seals) const;
  Box beginFoot(const QStringList &seals, double height = footHeight);  // gives what the seals leave free
};

QString inYen(Yen);

// The columns that most tables of lines have.
TableColumn codeColumn(const QString &caption, const QString &column = "SYOHIN_CODE");  // over the TAIS code
TableColumn productColumn(const QString &caption = "品名・型式");  // takes what the others leave
TableColumn dayColumn(const QString &caption, const QString &column);
TableColumn periodColumn();
TableColumn quantityColumn(const QString &column = "M_SURIXYOU");
TableColumn amountColumn(
    const QString &caption, const QString &column, Look = Look::Amount, double width = 20);

// What a rental costs its user, or would: "利用料金の御見積". Amounts are the user's own.
struct Fee {
  Row line;
  QString remark = {};
  Yen later = 0;  // from the next month on
};
enum class Months { One, ThisAndLater };
Pages feeEstimate(const Printed &, const QList<Fee> &, Months);
