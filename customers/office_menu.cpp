// The start menu's way to the care-support offices: register one, find one, list them.
#include "app/codes.h"
#include "app/dm_data.h"
#include "app/masters/reading.h"
#include "doors.h"
#include "platform/forms/menu.h"

namespace {
class OfficeMenu : public Screen {
public:
  explicit OfficeMenu(QWidget *owner);

private:
  Record found{{
      {"FRIGANA"},
      {"JIGYOSHANO"},
      {"SYSETU_CODE", Kind::Integer},
      {"SYSSETU_NME"},
      {"JUUSHO"},
  }};
  QPushButton *card = button("事業者カード検索・変更", [this] { openCard(); });

  void findReading();
  void fill(const Row &office);
  void openCard();
};

OfficeMenu::OfficeMenu(QWidget *owner) : Screen(owner, "事業者カード") {
  found.rule("SYSETU_CODE", [this] {  // another code is somebody else, until it is searched for
    for (const char *shown : {"SYSSETU_NME", "JUUSHO"}) found.set(shown, {});
  });
  const auto by = [this](const QString &column, const QString &missing) {
    return lookupBox(*this, found,
        {column, "SISETU_T", missing, "該当する事業者は、ありません", [this](const Row &r) { fill(r); }});
  };
  arrange(column({
      row({nullptr, closeButton()}),
      row({
          menuGroup(*this, {"新規登録", {{"新規登録", opens<Tsysetusinkifrm>}}}),
          panel("検索・変更",
              {
                  {"振り仮名", searching(box(found, "FRIGANA", 40), [this] { findReading(); })},
                  {"事業者番号", by("JIGYOSHANO", "事業者番号を入力してください")},
                  {"コード", by("SYSETU_CODE", "事業者コードを入力してください")},
                  {"事業者名", fixed(found, "SYSSETU_NME", 50)},
                  {"住所", fixed(found, "JUUSHO", 50)},
                  {"", card},
              },
              1),
          menuGroup(*this, {"一覧", {{"事業者一覧", opens<TJIGIXYOU_ITIRANFRM>}}}),
      }),
  }));
  focus("FRIGANA");
}

void OfficeMenu::findReading() {
  handReading(found.text("FRIGANA"), "SISETU_T", "FRIGANA", "該当する事業者は存在しません");
  show<TsysetuitiFURI_FRM>(this);
}

void OfficeMenu::fill(const Row &office) {
  for (const char *each : {"FRIGANA", "JIGYOSHANO", "SYSETU_CODE", "SYSSETU_NME", "JUUSHO"})
    found.set(each, office[each]);
  card->setFocus();
}

void OfficeMenu::openCard() {
  dmdata.dmSYSETU_CODE = found.integer("SYSETU_CODE");
  if (isEmpty(found["SYSSETU_NME"])) throw Refused("事業者が、選択されておりません。");
  const auto stored = [office = found["SYSETU_CODE"]] {
    return connection->row("select * from SISETU_T where SYSETU_CODE = :CODE", {{"CODE", office}});
  };
  if (stored().integer("SAKUJIXYO_F") == Card::Deleted) throw Refused("事業者カードは、削除されています");
  if (show<Tsysetuhenfrm>(this)) fill(stored());
}
}  // namespace

SCREEN(TSISETU_CARDMAINFRM) { return OfficeMenu(owner).exec() == QDialog::Accepted; }
