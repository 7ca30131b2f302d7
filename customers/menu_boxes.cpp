#include "menu_boxes.h"

#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "app/masters/reading.h"
#include "codes.h"
#include "doors.h"
#include "user.h"

PickedBox officeChoice(const QString &missing) {
  return {"OFFICE", show<Tsysetuitifrm>, dmdata.dmSYSETU_CODE, dmdata.dmSYSSETU_NME, missing, 26};
}

PickedBox userChoice(const QString &missing) {
  return {"USER", show<Thonzenkenfrm>, dmdata.dmHON_CODE, dmdata.dmHON_NAME, missing, 26};
}

QWidget *userLookupBox(Screen &s, Record &typed, const QString &column, const QString &missing,
    std::function<void(const Row &)> found, const QString &table) {
  Lookup l{column, table, missing, "該当する利用者は存在しません", found, "SAKUJIXYO_F, HON_CODE"};
  if (column == "HIHOKENNNO") l.typed = insuredNumber;
  if (column == "TEL") {  // with hyphens or without
    l.stored = "replace(TEL, '-', '')";
    l.typed = [](QString number) { return number.remove('-'); };
  }
  return lookupBox(s, typed, l);
}

static QList<Column> foundColumns() {
  return {{"HON_CODE", Kind::Integer}, {"NAME"}, {"HIHOKENNNO"}, {"FURIGANA"}, {"ADDRESS"}, {"TATEMONO"},
      {"TEL"}, {"SYISETU_CODE", Kind::Integer}, {"SISETU_NAME"}, {"JIGYOSHANO"}};
}

static void fillUser(Record &user, const Row &card) {
  for (const Column &c : foundColumns()) user.set(c.name, card[c.name]);
}

template <class Picker>
static bool pickUser(Screen &s, Record &user) {
  if (!s.show<Picker>(&s)) return false;
  fillUser(user, userCard(dmdata.dmHON_CODE));
  return true;
}

UserFinder::UserFinder() : user(std::make_shared<Record>(foundColumns())) {
  user->rule(
      "HON_CODE", [r = user.get()] { r->set("NAME", {}); });  // somebody else, until it is searched for
}

MenuLine UserFinder::byOffice() const {
  const auto pick = [user = user](Screen &s) {
    refuseAny({needs(*user, "SYISETU_CODE", "先に施設を選択してください").at("SISETU_NAME")});
    dmdata.dmSYSETU_CODE = user->integer("SYISETU_CODE");
    dmdata.dmSYSSETU_NME = user->text("SISETU_NAME");
    pickUser<ThonTfrm>(s, *user);
  };
  const auto box = [user = user](Screen &s) { return officeBox(s, *user, "SISETU_NAME", "SYISETU_CODE"); };
  return {"事業者", MenuBoxes{box}, {{"利用者選択", pick}}};
}

MenuLine UserFinder::lookup(const QString &caption, const QString &column, const QString &missing) const {
  return {caption, MenuBoxes{[=, user = user](Screen &s) {
            return userLookupBox(
                s, *user, column, missing, [user](const Row &card) { fillUser(*user, card); });
          }}};
}

MenuLine UserFinder::byCode() const { return lookup("コード", "HON_CODE", "コードを入力してください。"); }

MenuLine UserFinder::byInsuredNumber() const {
  return lookup("被保険者番号", "HIHOKENNNO", "被保険者番号を入力してください");
}

MenuLine UserFinder::byReading(const QString &caption, const QString &ifSuspended) const {
  const auto boxes = [ifSuspended, user = user](Screen &s) {
    QLineEdit *box = s.box(*user, "FURIGANA", 20);
    return s.searching(box, [=, &s] {
      box->setFocus();
      try {
        handUserReading(user->text("FURIGANA"));
      } catch (const Refused &e) {
        throw Refused(e.what());
      }  // the cursor stays here, whatever other tabs have
      if (!pickUser<THON_FURI_SEKIFRM>(s, *user)) return;
      if (dmdata.dmSTOP_F == Suspension::Suspended && !ifSuspended.isEmpty()) s.message(ifSuspended);
    });
  };
  return {caption, MenuBoxes{boxes}};
}

MenuLine UserFinder::name() const {
  MenuLine line = shown("氏名", "NAME", 20);
  line.buttons << MenuButton{"利用者一覧", [user = user](Screen &s) { pickUser<Thonzenkenfrm>(s, *user); }};
  return line;
}

MenuLine UserFinder::shown(const QString &caption, const QString &column, int width) const {
  return {caption, MenuBoxes{[=, user = user](Screen &s) { return s.fixed(*user, column, width); }}};
}

MenuBoxes UserFinder::chosen(const QString &missing, const QString &needed) const {
  return {.give = [=, user = user] {
    if (isEmpty((*user)[needed])) throw Refused(missing);
    dmdata.dmHON_CODE = user->integer("HON_CODE");
    return Parameters{{"USER", dmdata.dmHON_CODE}};
  }};
}
