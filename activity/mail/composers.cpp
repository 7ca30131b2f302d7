// Writing a mail: about a record to one staff member, or from a menu to five, a department or everybody.
#include "activity/doors.h"
#include "app/carried.h"
#include "app/masters/chosen.h"
#include "app/masters/doors.h"
#include "parts.h"

namespace {
class Composer : public Screen {
protected:
  using Screen::Screen;
  Record mail{"MAIL_MASTER"};

  QWidget *head(const QString &sender) {
    return panel("",
        {{"送信日", fixed(mail, "NYURIXYOKU_DAY")}, {sender, staffBox(*this, mail, "SYAIN", "SYAIN_CODE")},
            {"メール件名", choice(mail, "KENMEI_F", mailSubjects(), 34)}},
        3);
  }
  QWidget *deadline() { return panel("返答期限", {{"期限", deadlineBoxes(*this, mail)}}, 1); }
  QWidget *body() { return panel("", {{"メール本文", memo(mail, "NAIYOU", 7)}}, 1); }
  QWidget *foot(std::function<void()> send) {
    return row({nullptr, saving(button("メール送信", send)), closeButton("中止")});
  }

  void checkHead() {
    refuseAny({
        needs(mail, "SYAIN_CODE", "送信者が、選択されていません").at("SYAIN"),
        needs(mail, "KENMEI_F", "件名が、選択されていません"),
    });
  }
};
}  // namespace

class TMAIL_SOUFRM2 : public Composer {
public:
  TMAIL_SOUFRM2(QWidget *owner) : Composer(owner, "メール作成") {
    startHandedMail(mail);
    onlyShown = {"HB_F", "NIXTUPOU_F"};
    arrange(column({head("発信者"), row({recipient(), deadline()}), targetPanel(*this, mail, "対象先情報"),
        link(), body(), foot([this] { send(); })}));
    focus("NAIYOU");
  }

private:
  QWidget *recipient() {
    return panel("送信先", {{"", tick(mail, "HB_F", "担当送信", Addressing::Named)},
                               {"担当", staffBox(*this, mail, "TAISIXYOU_SYAIN", "TAISXYOU_SYAIN_CODE")}});
  }

  QWidget *link() {
    const auto kind = [this](const QString &caption, MailLink::Code code) {
      return Entry{"", tick(mail, "NIXTUPOU_F", caption, code)};
    };
    return panel("メール内容",
        {kind("伝票", MailLink::Voucher),
            {"伝票番号", row({fixed(mail, "DEN_NO", 10), captioned("件名", fixed(mail, "DEN_KEN", 10))})},
            kind("日報", MailLink::DailyReport), {"日報番号", fixed(mail, "NIXTUPOU_NO", 10)},
            kind("入金", MailLink::Payment), {"入金番号", fixed(mail, "NYUKIN_NO", 10)},
            kind("実施計画", MailLink::Plan), {"計画月", fixed(mail, "JIXTUSINENTUKI", 16)}},
        4);
  }

  void send() {
    checkHead();
    refuseAny({needs(mail, "TAISXYOU_SYAIN_CODE", "送信先担当が、選択されていません").at("TAISIXYOU_SYAIN")});
    checkDeadline(mail);
    save([this](Transaction &t) { mail.apply(t); });
  }
};
SCREEN(TMAIL_SOUFRM2) { return TMAIL_SOUFRM2(owner).exec() == QDialog::Accepted; }

class TMAIL_SOUFRM : public Composer {
public:
  TMAIL_SOUFRM(QWidget *owner) : Composer(owner, "メ ー ル 作 成") {
    for (int slot = 1; slot <= lastSlot; ++slot) {
      mail.keep(code(slot), Kind::Integer);
      mail.keep(name(slot), Kind::Text);
    }
    startMail(mail);
    mail.rule("BUKON_F", [this] {
      if (mail.integer("BUKON_F")) mail.set("HB_F", Addressing::Department);
    });
    arrange(column({head("送信者"), recipients(), deadline(), targetPanel(*this, mail, "対象先"), body(),
        foot([this] { send(); })}));
    focus("KENMEI_F");
  }

private:
  static constexpr int lastSlot = 5;
  static QString code(int slot) { return QString("code%1").arg(slot); }
  static QString name(int slot) { return QString("name%1").arg(slot); }

  QWidget *recipients() {
    QWidget *ways = addressingBoxes(*this, mail);
    QList<Entry> named;
    for (int slot = 1; slot <= lastSlot; ++slot) {
      QLineEdit *box = picked(
          mail, name(slot), [this, slot] { pick(slot); }, 16);
      follow(
          mail, box, [=, this] {  // Enter asks for one after the other, and only when the mail goes to names
            const bool asked =
                mail.integer("HB_F") == Addressing::Named && (slot == 1 || mail.has(code(slot - 1)));
            box->setFocusPolicy(asked ? Qt::StrongFocus : Qt::ClickFocus);
          });
      named << Entry{QString("送信先%1").arg(slot), box};
    }
    return panel("送信先", {{"", ways}, {"", panel("担当送信先", named, 3)}}, 1);
  }

  void pick(int slot) {  // closing the picker without a choice empties the slot
    const QString earlier =
        QString("送信先%1が入力されていません。先に送信先%1を入力してください").arg(slot - 1);
    if (slot > 1) refuseAny({needs(mail, code(slot - 1), earlier)});
    const bool chosen = show<Tsyainfrm>(this);
    mail.set(code(slot), chosen ? Value(dmdata.dmSYAINCODE) : Value());
    mail.set(name(slot), chosen ? dmdata.dmSYAIN : QString());
    if (chosen) mail.set("HB_F", Addressing::Named);
  }

  Choices addressed(Transaction &t) const {
    const QString colleagues = "select SYAINCODE, SYAIN from SYAIN_ZAISYOKU where SYAINCODE <> :SENDER";
    const Parameters with{{"SENDER", mail["SYAIN_CODE"]}};
    if (mail.integer("HB_F") == Addressing::Everybody) return Choices(t.rows(colleagues, with));
    if (mail.integer("HB_F") == Addressing::Department)
      return Choices(
          t.rows(colleagues + " and BUMOM_CODE = :BUMON", with + Parameters{{"BUMON", mail["BUKON_F"]}}));
    Choices named;
    for (int slot = 1; slot <= lastSlot; ++slot)
      if (mail.has(code(slot))) named << std::pair(mail[code(slot)], mail.text(name(slot)));
    return named;
  }

  void send() {
    checkHead();
    const qint64 way = mail.integer("HB_F");
    refuseAny({
        {!way, "送信先チェックが、されていません", "HB_F"},
        needs(mail, "BUKON_F", "送信先部門が、選択されていません", way == Addressing::Department),
        needs(mail, code(1), "送信先担当が、選択されていません", way == Addressing::Named).at(name(1)),
    });
    checkDeadline(mail);
    mail.set("NYURIXYOKU_DAY", Clock::today());
    mail.set("NYURIXYOKU_TIME", Clock::now().time());
    save([this](Transaction &t) {
      const Choices all = addressed(t);
      if (all.isEmpty()) throw Refused("送信先に該当する担当が、いません");
      RowSet copies(mail.table);
      copies.clear();
      const Row typed = mail.row();
      for (const auto &[staffCode, staff] : all) {
        const int row = copies.add();
        for (const Column &c : *typed.columns)
          if (c.table == mail.table) copies.set(row, c.name, typed[c.name]);
        put(copies, row, {{"TAISXYOU_SYAIN_CODE", staffCode}, {"TAISIXYOU_SYAIN", staff}});
      }
      copies.apply(t);
      mail.written(t);
    });
  }
};
SCREEN(TMAIL_SOUFRM) { return TMAIL_SOUFRM(owner).exec() == QDialog::Accepted; }
