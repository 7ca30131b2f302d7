#include "new_password.h"

#include "codes.h"
#include "password.h"
#include "platform/forms/screen.h"

std::optional<QString> askNewPassword(
    QWidget *owner, const QString &title, const QString &whose, const QString &note) {
  Record typed({{"PASSWORD", Kind::Text, {}, longestPassword}, {"AGAIN", Kind::Text, {}, longestPassword}});
  Screen s(owner, title);
  const auto hidden = [&](const QString &column) {
    QLineEdit *b = s.box(typed, column);
    b->setEchoMode(QLineEdit::Password);
    return b;
  };
  const auto keep = [&] {
    refuseAny({
        needs(typed, "PASSWORD", "パスワードを入力してください"),
        {typed.text("PASSWORD") != typed.text("AGAIN"), "パスワードが一致しません。もう一度入力してください",
            "AGAIN"},
    });
    s.accept();
  };
  s.arrange(s.column({
      s.note(note),
      s.panel(whose, {{"パスワード", hidden("PASSWORD")}, {"もう一度", hidden("AGAIN")}}),
      s.row({nullptr, s.button("登録", keep), s.closeButton()}),
  }));
  s.focus("PASSWORD");
  if (s.exec() != QDialog::Accepted) return {};
  return hashed(typed.text("PASSWORD"));
}

void keepAMaintainer(Transaction &t) {
  t.run(R"(update MENTE_CODE set "NO" = "NO")");  // two who take each other's right come one after the other
  if (!t.integer("select count(*) from SYAIN_ZAISYOKU where MENTE_KENGEN is distinct from :DENIED"
                 " and PASSWORD is not null",
          {{"DENIED", Access::Denied}}))
    throw Refused("メンテ権限とパスワードのある在職中の社員が、1人は必要です");
}
