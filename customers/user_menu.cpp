// The start menu's way to the users' cards: register a user,
// find one, list those of a staff member or with a remark.
#include "app/codes.h"
#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "app/masters/reading.h"
#include "codes.h"
#include "doors.h"
#include "menu_boxes.h"
#include "platform/forms/menu.h"
#include "user.h"

SCREEN(TBIKOU_TFRM) {
  const Picker remarks{
      .title = "備考内容",
      .rows = "select * from BIKOU_T order by CODE",
      .columns = {{"内容", "NAIYOU", 40}},
      .chosen =
          [](const Row &r) {
            dmdata.dmBI_CODE1 = r.integer("CODE");
            dmdata.dmKOUDOU_NAIYOU = r.text("NAIYOU");
          },
  };
  return pick(owner, remarks);
}

namespace {
class UserMenu : public Screen {
public:
  explicit UserMenu(QWidget *owner);

private:
  Record found{{
      {"HON_CODE", Kind::Integer},
      {"HIHOKENNNO"},
      {"TEL"},
      {"FURIGANA"},
      {"NAME"},
      {"ADDRESS"},
      {"SYISETU_CODE", Kind::Integer},
      {"SISETU_NAME"},
      {"JIGYOSHANO"},
      {"SYAINCODE", Kind::Integer},
      {"SYAIN"},
      {"BI_CODE", Kind::Integer},
      {"remark"},
  }};
  QPushButton *card = button("利用者カード検索・変更", [this] { openCard(); });

  QWidget *finding();
  QWidget *listing();
  void pickOfOffice();
  void fill(const Row &user);
  void openCard();
  void openList(UserList::Code mode, const QString &where, const Value &wanted);
};

UserMenu::UserMenu(QWidget *owner) : Screen(owner, "利用者カード") {
  found.rule("HON_CODE", [this] {  // another code is somebody else, until it is searched for
    for (const char *shown : {"NAME", "ADDRESS"}) found.set(shown, {});
  });
  const auto registerUser = [](Screen &s) {
    static_cast<StaffBlock &>(dmdata) = {};
    static_cast<OfficeBlock &>(dmdata) = {};
    dmdata.dmHON_CODE = 0;
    s.show<Ttourokufrm>(&s);
  };
  const auto listAll = [](Screen &s) {
    dmdata.dmINSATU_KUBUN = UserList::All;
    s.show<ThonzenkenITIFRM>(&s);
  };
  arrange(column({
      row({nullptr, closeButton()}),
      row({
          menuGroup(*this, {"新規登録", {{"新規登録", registerUser}}, "※利用者新規カード作成"}),
          finding(),
          column(
              {menuGroup(*this, {"利用者一覧", {{"利用者一覧", listAll}}, "※利用者カード一覧（宛名印刷）"}),
                  listing()}),
      }),
  }));
  focus("FURIGANA");
}

QWidget *UserMenu::finding() {
  const auto by = [this](const QString &column, const QString &table, const QString &missing) {
    return userLookupBox(
        *this, found, column, missing, [this](const Row &user) { fill(user); }, table);
  };
  const auto findReading = [this] {
    handUserReading(found.text("FURIGANA"));
    show<THON_FURI_FRM>(this);
  };
  return panel("検索・変更",
      {
          {"振り仮名", searching(box(found, "FURIGANA", 30), findReading)},
          {"コード", by("HON_CODE", "HON_YUKOU", "コードを入力してください。")},
          {"被保険番号", by("HIHOKENNNO", "HON_YUKOU", "被保険番号を入力してください。")},
          {"電話番号", by("TEL", "HON_MASTER", "電話番号を入力してください。")},
          {"事業者", officeBox(*this, found, "SISETU_NAME", "SYISETU_CODE")},
          {"氏名", row({picked(
                            found, "NAME", [this] { pickOfOffice(); }, 26),
                       note("※事業者を先に選択"), nullptr})},
          {"住所", fixed(found, "ADDRESS", 50)},
          {"", card},
      },
      1);
}

QWidget *UserMenu::listing() {
  const auto pickRemark = [this] {
    if (!show<TBIKOU_TFRM>(this)) return;
    found.set("BI_CODE", dmdata.dmBI_CODE1);
    found.set("remark", dmdata.dmKOUDOU_NAIYOU);
  };
  const auto listStaff = [this] {
    refuseAny({needs(found, "SYAIN", "担当者を選択してください")});
    dmdata.dmSYAINCODE = found.integer("SYAINCODE");
    dmdata.dmSYAIN = found.text("SYAIN");
    openList(UserList::OfStaff, "SYAINCODE = :WANTED", found["SYAINCODE"]);
  };
  const auto listRemark = [this] {
    refuseAny({needs(found, "remark", "備考内容を選択してください")});
    dmdata.dmBI_CODE1 = found.integer("BI_CODE");
    dmdata.dmKOUDOU_NAIYOU = found.text("remark");
    openList(UserList::WithRemark, ":WANTED in (BI_CODE1, BI_CODE2)", found["BI_CODE"]);
  };
  return panel("担当・備考検索",
      {
          {"担当", row({staffBox(*this, found), button("担当検索", listStaff), nullptr})},
          {"備考内容",
              row({picked(found, "remark", pickRemark, 26), button("備考検索", listRemark), nullptr})},
          {"", note("利用者カードの備考1もしくは、備考2に登録した利用者カードを検索します。")},
      },
      1);
}

void UserMenu::fill(const Row &user) {
  for (const char *column :
      {"HON_CODE", "HIHOKENNNO", "TEL", "FURIGANA", "NAME", "ADDRESS", "SYISETU_CODE", "SISETU_NAME"})
    found.set(column, user[column]);
  card->setFocus();
}

void UserMenu::pickOfOffice() {
  refuseAny({needs(found, "SYISETU_CODE", "先に施設を選択してください").at("SISETU_NAME")});
  dmdata.dmSYSETU_CODE = found.integer("SYISETU_CODE");
  dmdata.dmSYSSETU_NME = found.text("SISETU_NAME");
  if (show<ThonTfrm>(this)) fill(userCard(dmdata.dmHON_CODE));
}

void UserMenu::openCard() {
  refuseAny({needs(found, "NAME", "利用者を先に選択してください。").at("FURIGANA")});
  dmdata.dmHON_CODE = found.integer("HON_CODE");
  if (userCard(dmdata.dmHON_CODE).integer("SAKUJIXYO_F") == Card::Deleted)
    throw Refused("該当する利用者カードは、削除されています。");
  if (show<Thenkoufrm>(this)) fill(userCard(found.integer("HON_CODE")));
}

void UserMenu::openList(UserList::Code mode, const QString &where, const Value &wanted) {
  needRows({"HON_YUKOU where " + where, {{"WANTED", wanted}}}, "該当する利用者は、いません");
  dmdata.dmINSATU_KUBUN = mode;
  show<ThonzenkenITIFRM>(this);
}
}  // namespace

SCREEN(Triyou_CARDMAINFRM) { return UserMenu(owner).exec() == QDialog::Accepted; }
