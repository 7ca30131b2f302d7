#include "user_sheet.h"

#include "platform/print/preview.h"

Pages userSheet(const Record &user) {
  Document d("利用者情報", A4);
  d.subject = display(user["HON_CODE"]) + "_" + user.text("NAME");
  d.head("（社内用）（個人情報）", {}, 18);
  d.paragraph("担当　" + user.text("SYAIN"), {.size = 10});

  const auto section = [&](const QString &title, const QList<Fact> &facts) {
    d.section(title, facts, 3, {.size = 9});
    d.y += 2;
  };
  const auto say = [&](const QString &caption, const QString &column, int span = 1) {
    return Fact{caption, display(user[column]), span};
  };
  const auto aged = [&](const QString &birthday, const QString &years) {
    const QString age = user[years].index() ? "　" + display(user[years]) + "歳" : QString();
    return Fact{"生年月日", display(user[birthday]) + age};
  };
  section("利用者情報",
      {say("コード", "HON_CODE"), say("氏名", "NAME"), say("振り仮名", "FURIGANA"), aged("BIRTHDAY", "AGE"),
          say("電話番号", "TEL"), say("携帯", "KEITAITEL"), say("保険者", "insurer"),
          say("被保険者番号", "HIHOKENNNO"), say("介護認定", "care level"), say("〒", "YUBIN"),
          say("住所", "ADDRESS", 2), say("FAX番号", "FAX"), say("建物名", "TATEMONO", 2)});
  section("建築・建物",
      {say("所有形態", "SIXYOYUU"), say("建物", "TATE"), say("構造", "KOUZOU"), say("メーカー", "MERKER"),
          say("駐車場", "TYUSIXYAJIXYOU"), say("エレベーター", "EREBETER")});
  section("所属事業者・担当ケアマネ", {say("事業者名", "SISETU_NAME", 2), say("ケアマネ名", "KEA_NAME")});
  section(
      "相談者", {say("利用者との関係", "KANNKEI"), say("氏名", "NAME_SOU"), say("振り仮名", "FURIGANA_SOU"),
                    say("電話", "TEL_SOU"), say("携帯", "KITAI_SOU", 2), say("メモ", "MEMO_SOU", 3)});
  section("介助者", {say("利用者との関係", "KAIJIYO_KANKEI"), say("介助者", "KAIJIXYOSIXYA"),
                        aged("KAIJIXYO_BIRTH", "KAIJIXYO_AGE"), say("メモ", "MEMO_KAIJIXYO", 3)});
  section(
      "利用病院", {say("病院名", "HOSPITAL", 3), say("医者1", "DOCTOR1"), say("電話1", "TEL_DOC", 2),
                      say("医者2", "DOCTOR2"), say("電話2", "TEL_DOC2", 2), say("メモ", "MEMO_HOSPITAL", 3)});

  const double width = d.right - d.left, y = d.text({d.left, d.y, width, 5}, "メモ", {.bold = true});
  d.frame({d.left, y, width, d.bottom - y});
  d.text({d.left, d.bottom + 3, width, 5}, "（個人情報取り扱い厳重注意）", {.align = Qt::AlignHCenter});
  return d;
}

void printUserSheet(Screen &s, const Record &user) {
  if (s.confirm("個人情報", "この印刷は、個人情報です。取り扱いには、厳重に注意してください"))
    preview(&s, userSheet(user));
}
