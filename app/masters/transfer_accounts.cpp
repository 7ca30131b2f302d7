// The firm's own bank accounts, on which the federation and the users pay.
#include "app/codes.h"
#include "app/dm_data.h"
#include "bank_search.h"
#include "doors.h"
#include "platform/forms/families.h"

namespace {
class AccountForm : public Screen {
public:
  AccountForm(QWidget *owner, const QString &title, Record &account);

private:
  Record &account;
  void save();
  QCheckBox *receiver(const QString &column, const QString &caption);
  bool elsewhere(const QString &column) const;
};

AccountForm::AccountForm(QWidget *owner, const QString &title, Record &account)
    : Screen(owner, title), account(account) {
  const auto bank = [&] {
    searchBank(*this, account, {"GIKOU_CODE", "GINKOU_NAME", "SITENCODE", "SITEN_NAME"});
  };
  arrange(column({
      panel("金融機関・口座名",
          {
              {"", row({button("銀行検索", bank), nullptr}), 2},
              {"金融機関コード", box(account, "GIKOU_CODE", 8)},
              {"金融機関名", box(account, "GINKOU_NAME", 30)},
              {"支店コード", box(account, "SITENCODE", 8)},
              {"支店名", box(account, "SITEN_NAME", 30)},
              {"種類",
                  choice(account, "KOUZA_SYURUI", {{"当座預金", "当座預金"}, {"普通預金", "普通預金"}}, 12)},
              {"口座番号", box(account, "KOUZABANGOU", 14)},
              {"口座名義", box(account, "KOUZA_NAME", 40), 2},
              {"",
                  row({receiver("RENTARUKOKUHO_F", "国保振込み"), receiver("RENTARU_RIYOU_F", "利用者振込み"),
                      nullptr}),
                  2},
          }),
      row({nullptr, button("閉じる", [this] { save(); })}),
  }));
}

// Only one account receives each kind of payment: the box is offered while no other one has it.
QCheckBox *AccountForm::receiver(const QString &column, const QString &caption) {
  auto *box = tick(account, column, caption);
  box->setVisible(!elsewhere(column));
  return box;
}

bool AccountForm::elsewhere(const QString &column) const {
  return connection->integer(
      "select count(*) from FURIKOMI_YUKOU where " + column + " = :RECEIVES and CODE is distinct from :CODE",
      {{"RECEIVES", Mark::On}, {"CODE", account["CODE"]}});
}

void AccountForm::save() {
  refuseAny({
      needs(account, "GINKOU_NAME", "金融機関名が未入力です"),
      needs(account, "GIKOU_CODE", "金融機関コードが未入力です"),
      needs(account, "SITEN_NAME", "金融機関支店が未入力です"),
      needs(account, "SITENCODE", "金融機関支店コードが未入力です"),
      needs(account, "KOUZA_SYURUI", "口座種類を選択してください"),
      needs(account, "KOUZA_NAME", "口座名義を入力してください"),
      needs(account, "KOUZABANGOU", "口座番号を入力してください"),
  });
  refuseAny({
      {account.integer("RENTARUKOKUHO_F") && elsewhere("RENTARUKOKUHO_F"),
          "国保振込みは、他の口座に指定されています"},
      {account.integer("RENTARU_RIYOU_F") && elsewhere("RENTARU_RIYOU_F"),
          "利用者振込みは、他の口座に指定されています"},
  });
  Screen::save([this](Transaction &t) { account.apply(t); });
}
}  // namespace

SCREEN(TfurikomiKINYUTOUROKU) {
  Record account("FURIKOMI_KINYU_T");
  account.start();
  account.set("RENTARUKOKUHO_F", Mark::Off);
  account.set("RENTARU_RIYOU_F", Mark::Off);
  account.set("SAKUJIXYO_F", Card::Active);
  return AccountForm(owner, "振込金融機関登録", account).exec() == QDialog::Accepted;
}

SCREEN(TfurikomiKINYUHENKOUFRM) {
  Record account("FURIKOMI_KINYU_T");
  account.load("select * from FURIKOMI_KINYU_T where SAKUJIXYO_F = :ACTIVE and CODE = :CODE",
      {{"ACTIVE", Card::Active}, {"CODE", dmdata.dmHON_CODE}});
  if (!account.size()) throw Refused("この口座は、他の端末で削除されています。");
  return AccountForm(owner, "振込金融機関変更", account).exec() == QDialog::Accepted;
}

static void removeAccount(Listing &s) {
  const Row account = s.current();
  refuseAny({
      {account.integer("RENTARU_RIYOU_F") == Mark::On,
          "レンタル利用者分の入金口座になっている為削除できません"},
      {account.integer("RENTARUKOKUHO_F") == Mark::On,
          "レンタル国保分の入金口座になっている為削除できません"},
  });
  s.write([&](Transaction &t) {
    t.confirm("削除確認", "選択中の口座を削除します");
    // Since the list was read, somebody may have made it the one that payments go to.
    if (!t.run("delete from FURIKOMI_KINYU_T where CODE = :CODE and RENTARU_RIYOU_F is distinct from 1"
               " and RENTARUKOKUHO_F is distinct from 1",
            {{"RECEIVES", Mark::On}, {"CODE", account["CODE"]}}))
      throw DatabaseError("この口座は、他の端末で変更または削除されています。");
  });
  s.reload();
}

SCREEN(Tfurikomi_KINYU_frm) {
  const List accounts{
      .title = "振込先金融機関メンテナンス",
      .period = "※口座内容を変更する場合は、ダブルクリック",
      .rows = "select * from FURIKOMI_YUKOU order by CODE",
      .columns =
          {
              {"コード", "CODE", 7},
              {"銀行名", "GINKOU_NAME", 22},
              {"支店名", "SITEN_NAME", 18},
              {"種類", "KOUZA_SYURUI", 10},
              {"口座番号", "KOUZABANGOU", 12},
              {"口座名", "KOUZA_NAME", 36},
              oneOf({"国保", "RENTARUKOKUHO_F", 10}, {{Mark::On, "国保入金"}}),
              oneOf({"利用", "RENTARU_RIYOU_F", 12}, {{Mark::On, "利用者入金"}}),
          },
      .open =
          [](Listing &s, const Row &r) {
            dmdata.dmHON_CODE = r.integer("CODE");
            s.show<TfurikomiKINYUHENKOUFRM>(&s);
          },
      .buttons = {{"口座追加",
                      [](Listing &s) {
                        if (s.show<TfurikomiKINYUTOUROKU>(&s)) s.reload();
                      }},
          {"口座削除", removeAccount}},
  };
  return list(owner, accounts);
}
