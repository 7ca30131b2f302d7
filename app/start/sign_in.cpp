// The sign-in: who works here today. The start menu opens from it, and the program ends when that closes.
#include "app/codes.h"
#include "app/dm_data.h"
#include "app/masters/doors.h"
#include "app/password.h"
#include "app/settings.h"
#include "doors.h"
#include "platform/forms/families.h"
#include "platform/forms/screen.h"

class TTANTOU_SENTAKU_FRM : public Screen {
public:
  TTANTOU_SENTAKU_FRM(QWidget *owner) : Screen(owner, "ログイン") {
    const Rows first =
        connection->rows("select SYAINCODE, SYAIN from SYAIN_ZAISYOKU where SYAINCODE = :FIRST",
            {{"FIRST", firstStaffMember}});
    if (!first.isEmpty()) staff.copy(first[0], {{"SYAINCODE", "SYAINCODE"}, {"SYAIN", "SYAIN"}});

    auto *firm =
        new QLabel(connection->row("select CAMPANY_NAME from CAMPANY_INF").text("CAMPANY_NAME"), this);
    QFont large = font();
    large.setPointSize(15);
    large.setBold(true);
    firm->setFont(large);
    firm->setAlignment(Qt::AlignCenter);
    firm->setMinimumHeight(60);

    QLineEdit *who = picked(
        staff, "SYAIN", [this] { choose(); }, 24);
    password = new QLineEdit(this);
    password->setEchoMode(QLineEdit::Password);
    onEnter(password, [this] { signIn(); });

    QList<QWidget *> parts{firm, panel("",
                                     {
                                         {"担当者", who},
                                         {"パスワード入力", password},
                                         {"", row({button("ログイン", [this] { signIn(); }), closeButton()})},
                                     },
                                     1)};
    if (!settings.contactPage.isEmpty())
      parts << row({nullptr, button("お問合せ", [] { openPage(settings.contactPage); })});
    arrange(column(parts));
    password->setFocus();
  }

private:
  Record staff{{{"SYAINCODE", Kind::Integer}, {"SYAIN"}}};
  QLineEdit *password = nullptr;

  void choose() {
    if (show<TsyainLOGfrm>(this)) {
      staff.set("SYAINCODE", dmdata.dmSYAINCODE);
      staff.set("SYAIN", dmdata.dmSYAIN);
    }
    password->setFocus();
  }

  void signIn() {
    refuseAny({needs(staff, "SYAINCODE", "担当者を選択してください")});
    const Rows found = connection->rows(
        "select * from SYAIN_ZAISYOKU where SYAINCODE = :CODE", {{"CODE", staff.integer("SYAINCODE")}});
    if (found.isEmpty()) throw Refused("担当者を選択してください");
    const Row &me = found[0];
    if (!me.has("PASSWORD"))
      throw Refused("パスワードが、登録されていません。社員マスタで登録してください。");
    const bool fits = matches(password->text(), me.text("PASSWORD"));
    password->clear();
    if (!fits) {
      password->setFocus();
      throw Refused("パスワードが違います");
    }
    dmdata.signIn(me.text("SYAIN"), me.integer("SYAINCODE"),
        {
            .sales = me.integer("EIGIXYOU_KENGEN"),
            .accounting = me.integer("KEIRI_KENGEN"),
            .management = me.integer("KANRI_KENGEN"),
            .maintenance = me.integer("MENTE_KENGEN"),
        });
    dmdata.dmSYAIN = dmdata.dmLOGIN_SYAIN;
    dmdata.dmSYAINCODE = dmdata.dmLOGIN_SYAINCODE;
    hide();
    show<TstartMENUFRM>(nullptr);
    accept();
  }
};

SCREEN(TTANTOU_SENTAKU_FRM) { return TTANTOU_SENTAKU_FRM(owner).exec() == QDialog::Accepted; }

// Who signs in: the staff members of today, in their own order
SCREEN(TsyainLOGfrm) {
  return pick(owner, {
                         .title = "担当者選択",
                         .rows = "select s.SYAINCODE, s.SYAIN, b.BUMON_NAME from SYAIN_ZAISYOKU s"
                                 " left join BUMON_T b on b.BUMON_CODE = s.BUMOM_CODE order by s.SYAINCODE2",
                         .columns = {{"社員", "SYAIN", 18}, {"部門名", "BUMON_NAME", 18}},
                         .chosen =
                             [](const Row &r) {
                               dmdata.dmSYAINCODE = r.integer("SYAINCODE");
                               dmdata.dmSYAIN = r.text("SYAIN");
                             },
                     });
}
