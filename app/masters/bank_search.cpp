// The bank and the branch of an account, found among all banks of Japan.
#include "bank_search.h"

#include "app/carried.h"
#include "app/codes.h"
#include "doors.h"
#include "platform/forms/families.h"
#include "platform/forms/kana.h"

static const QList<Field> bankColumns{
    {"銀行コード", "BANK_CODE", 10}, {"銀行名", "MANK_NAME", 36}, {"振仮名", "FURIKANA", 30}};
static const QList<Carried> bank{
    {"BANK_CODE", &dmdata.dmBANK_CODE},
    {"BANK_CODE2", &dmdata.dmBANK_CODE2},
    {"MANK_NAME", &dmdata.dmGINKOU_NAME},
    {"FURIKANA", &dmdata.dmFURIKANA},
};

SCREEN(TBANK_TFRM) {
  const Picker banks{
      .title = "銀行選択",
      .rows = "select * from BANK_T order by BANK_CODE",
      .columns = bankColumns,
      .chosen = handing(bank),
  };
  return pick(owner, banks);
}

SCREEN(TBANK_FURITFRM) {
  const Picker banks{
      .title = "銀行選択",
      .rows = "select * from BANK_T where FURIKANA starting with :READING order by BANK_CODE",
      .with = {{"READING", bankKana(dmdata.dmFURIKANA)}},
      .columns = bankColumns,
      .chosen = handing(bank),
  };
  return pick(owner, banks);
}

SCREEN(TBANKSITEN_frm) {
  const Picker branches{
      .title = "銀行支店テーブル",
      .rows = "select * from BANK_SITENT where BANK_CODDE2 = :BANK order by SITEN_CODE",
      .with = {{"BANK", dmdata.dmBANK_CODE2}},
      .columns = {{"支店コード", "SITEN_CODE", 10}, {"支店名", "SITEN_NAME", 30},
          {"振り仮名", "FURIKANA", 30}},
      .chosen = handing({{"SITEN_CODE", &dmdata.dmBANK_SITEN_CODE}, {"SITEN_NAME", &dmdata.dmGINKOU_SYITEN}}),
      .heading = dmdata.dmGINKOU_NAME,
  };
  return pick(owner, branches);
}

SCREEN(Tbankkenfrm) {
  const QList<Carried> bankOf{{"BANK_CODE", &dmdata.dmBANK_CODE}, {"GINKOU_NAME", &dmdata.dmGINKOU_NAME}};
  const QList<Carried> branchOf{
      {"SITEN_CODE", &dmdata.dmBANK_SITEN_CODE}, {"SITEN_NAME", &dmdata.dmGINKOU_SYITEN}};
  Record shown({{"FURIKANA"}, {"BANK_CODE"}, {"GINKOU_NAME"}, {"SITEN_CODE"}, {"SITEN_NAME"}});
  take(shown, 0, bankOf + branchOf);

  Screen s(owner, "銀行検索");
  const auto takeBank = [&](bool chosen) {
    if (!chosen) return;
    if (dmdata.dmBANK_CODE != shown.text("BANK_CODE")) {  // another bank's branch is none of this one's
      clear(branchOf);
      take(shown, 0, branchOf);
    }
    take(shown, 0, bankOf + QList<Carried>{{"FURIKANA", &dmdata.dmFURIKANA}});
    s.focus("SITEN_CODE");
  };
  const auto byReading = [&] {
    refuseAny({needs(shown, "FURIKANA", "振り仮名を入力してください")});
    dmdata.dmFURIKANA = shown.text("FURIKANA");
    takeBank(s.show<TBANK_FURITFRM>(&s));
  };
  QLineEdit *code = nullptr;
  QPushButton *close = nullptr;
  const auto branch = [&] {
    bool known = false;  // a name that was typed has no code
    dmdata.dmBANK_CODE2 = shown.text("BANK_CODE").toLongLong(&known);
    if (!known) throw Refused("銀行が選択されていません", "FURIKANA");
    if (!s.show<TBANKSITEN_frm>(&s)) return;
    take(shown, 0, branchOf);
    close->setFocus();
  };
  const auto confirm = [&] {
    hand(shown.row(), branchOf);
    s.accept();
  };
  s.arrange(s.column({
      s.panel("銀行検索",
          {
              {"振り仮名", s.searching(s.box(shown, "FURIKANA", 30), byReading), 2},
              {"銀行コード", s.fixed(shown, "BANK_CODE", 6)},
              {"銀行名", s.picked(
                             shown, "GINKOU_NAME", [&] { takeBank(s.show<TBANK_TFRM>(&s)); }, 30)},
          }),
      s.note("※先に銀行を検索してから支店を検索してください"),
      s.panel("支店検索",
          {
              {"支店コード", code = s.box(shown, "SITEN_CODE", 6)},
              {"支店名", s.withPicker(s.box(shown, "SITEN_NAME", 30), branch)},
          }),
      s.note("※郵便局の場合、支店名、支店コードは、手入力してください"),
      s.row({nullptr, close = s.button("閉じる", confirm)}),
  }));
  s.onEnter(code, [&] {
    if (shown.text("SITEN_CODE").isEmpty())
      branch();
    else
      s.focus("SITEN_NAME");
  });
  return s.exec() == QDialog::Accepted;
}

void searchBank(Screen &s, Record &record, const BankColumns &c) {
  const QList<Carried> account{{c.code, &dmdata.dmBANK_CODE}, {c.name, &dmdata.dmGINKOU_NAME},
      {c.branchCode, &dmdata.dmBANK_SITEN_CODE}, {c.branchName, &dmdata.dmGINKOU_SYITEN}};
  hand(record.row(), account);
  if (s.show<Tbankkenfrm>(&s)) take(record, 0, account);
}
