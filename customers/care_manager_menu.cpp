// The start menu's way to the care managers: register one, find one, list them.
#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "app/masters/reading.h"
#include "doors.h"
#include "platform/forms/menu.h"

namespace {
class CareManagerMenu : public Screen {
public:
  explicit CareManagerMenu(QWidget *owner);

private:
  Record found{{
      {"KEAMANECODE", Kind::Integer},
      {"KEAFURIGANA"},
      {"SYSETU_CODE", Kind::Integer},
      {"SYSETUNAME"},
      {"JIGYOSHANO"},
      {"KEAMANENAME"},
  }};
  QPushButton *card = button("ケアマネカード検索・変更", [this] { openCard(); });

  void fill(const Row &manager);
  void findReading();
  void openCard();
};

CareManagerMenu::CareManagerMenu(QWidget *owner) : Screen(owner, "ケアマネカード") {
  found.rule(
      "KEAMANECODE", [this] { found.set("KEAMANENAME", {}); });  // somebody else, until it is searched for
  const Lookup byCode{"KEAMANECODE", "KEAMANETABLE", "ケアマネコードを入力してください",
      "該当するケアマネは、ありません", [this](const Row &manager) { fill(manager); }};
  arrange(column({
      row({nullptr, closeButton()}),
      row({
          menuGroup(*this, {"新規登録", {{"新規登録", opens<Tkeasinki2frm>}}}),
          panel("検索・変更",
              {
                  {"振り仮名", searching(box(found, "KEAFURIGANA", 40), [this] { findReading(); })},
                  {"ケアコード", lookupBox(*this, found, byCode)},
                  {"事業者名", officeBox(*this, found, "SYSETUNAME", "SYSETU_CODE")},
                  {"ケアマネ名", careManagerBox(*this, found, "KEAMANENAME", "KEAMANECODE", "SYSETU_CODE",
                                     "先に事業者を選択してください。")},
                  {"", card},
              },
              1),
          menuGroup(*this, {"一覧", {{"ケアマネ一覧", opens<Tkeaitiranzenfrm>}}}),
      }),
  }));
  focus("KEAFURIGANA");
}

void CareManagerMenu::findReading() {
  refuseAny({needs(found, "KEAFURIGANA", "ふり仮名が入力されていません。")});
  handReading(found.text("KEAFURIGANA"), "KEAMANETABLE", "KEAFURIGANA", "該当するケアマネは存在しません");
  show<Tkeaitiranzenfrifrm>(this);
}

void CareManagerMenu::fill(const Row &manager) {
  for (const char *each : {"KEAFURIGANA", "SYSETU_CODE", "SYSETUNAME", "KEAMANECODE", "KEAMANENAME"})
    found.set(each, manager[each]);
  card->setFocus();
}

void CareManagerMenu::openCard() {
  if (isEmpty(found["KEAMANENAME"])) throw Refused("ケアマネを先に選択してください");
  dmdata.dmKEAMANECODE = found.integer("KEAMANECODE");
  if (show<Tkeahenkoufrm>(this))
    fill(connection->row(
        "select * from KEAMANETABLE where KEAMANECODE = :CODE", {{"CODE", found["KEAMANECODE"]}}));
}
}  // namespace

SCREEN(Tkeamane_menuFRM) { return CareManagerMenu(owner).exec() == QDialog::Accepted; }
