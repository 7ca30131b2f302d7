// The suppliers. Their two dialogs only hand values back; the list writes them all when it is closed.
#include "app/carried.h"
#include "app/numbers.h"
#include "app/working_dates.h"
#include "doors.h"
#include "platform/forms/families.h"

static const QList<Carried> supplier{
    {"SIIRESAKICODE", &dmdata.dmSIIRESAKI_CODE},
    {"SIIRESAKI_NAME", &dmdata.dmSIIRESAKI_NAME},
    {"SIIRE_ADDRESS", &dmdata.dmADDRESS},
    {"SIIRE_TEL", &dmdata.dmSHISETUTEL},
    {"SIIRE_TANTOU", &dmdata.dmSYAIN},
    {"SIME_DAY", &dmdata.dmSAISEIKYU_KUBUN},
    {"KIGEN", &dmdata.dmKIGEN},
    {"SIHARAI_DAY", &dmdata.dmTAN_H_F},
};

Kept supplierCard() { return kept(supplier); }

static bool enter(QWidget *owner, const QString &title, Record &entered) {
  Screen s(owner, title);
  const auto close = [&] {
    refuseAny({
        needs(entered, "SIIRESAKI_NAME", "仕入先を入力してください"),
        needs(entered, "SIIRE_ADDRESS", "仕入先住所を入力してください"),
        needs(entered, "SIIRE_TEL", "仕入先電話番号を入力してください"),
        needs(entered, "SIIRE_TANTOU", "仕入先担当を入力してください"),
        needs(entered, "SIME_DAY", "閉め日を入力してください"),
        needs(entered, "KIGEN", "期限を入力してください"),
        needs(entered, "SIHARAI_DAY", "支払日を入力してください"),
    });
    hand(entered.row(), supplier);
    s.accept();
  };
  s.arrange(s.column({
      s.panel("",
          {
              {"仕入先コード", s.fixed(entered, "SIIRESAKICODE", 8)},
              {"仕入先名", s.box(entered, "SIIRESAKI_NAME")},
              {"住所", s.box(entered, "SIIRE_ADDRESS", 60)},
              {"電話番号", s.box(entered, "SIIRE_TEL", 18)},
              {"仕入先担当", s.box(entered, "SIIRE_TANTOU", 24)},
              {"閉め日", s.choice(entered, "SIME_DAY", numberChoices(1, 31), 6)},
              {"期限", s.choice(entered, "KIGEN", numberChoices(1, 30), 6)},
              {"支払日", s.choice(entered, "SIHARAI_DAY", numberChoices(1, 31), 6)},
          },
          1),
      s.row({nullptr, s.button("閉じる", close)}),
  }));
  s.focus("SIIRESAKI_NAME");
  return s.exec() == QDialog::Accepted;
}

SCREEN(TSIIRE_MASTER_SINFRM) {
  Record entered("SIIRE_T");
  entered.start();
  entered.set("SIIRESAKICODE", drawn(newCode));
  return enter(owner, "仕入先新規登録", entered);
}

SCREEN(TSIIRE_MASTER_HENFRM) {
  Record entered("SIIRE_T");
  entered.start();
  take(entered, 0, supplier);
  return enter(owner, "仕入先内容変更", entered);
}

SCREEN(TSIIRE_MASTER_FRM) {
  Screen s(owner, "仕入先マスタ-登録");
  RowSet rows("SIIRE_T");
  rows.fields = {{"仕入コード", "SIIRESAKICODE", 10}, {"仕入先名", "SIIRESAKI_NAME", 30},
      {"仕入先住所", "SIIRE_ADDRESS", 40}, {"電話", "SIIRE_TEL", 15}, {"仕入担当", "SIIRE_TANTOU", 16},
      {"閉日", "SIME_DAY", 5}, {"期限", "KIGEN", 5}, {"支払日", "SIHARAI_DAY", 7},
      {"最新閉め日", "SAISIN_SIME_DAY", 11}};
  rows.load("select * from SIIRE_T order by SIIRESAKICODE");
  // What is still open for the others is open for a new one. Later closings are the purchasing's.
  const Row open = connection->row("select HON_SIME_NEN, HON_SIME_TUKI from KAIGAKE_DAY");
  const Month before = Month(open.integer("HON_SIME_NEN"), open.integer("HON_SIME_TUKI")) - 1;
  rows.rule("SIME_DAY", [&](int row) {
    if (rows.isNew(row)) rows.set(row, "SAISIN_SIME_DAY", closingDay(rows[row].integer("SIME_DAY"), before));
  });
  Grid *grid = s.table(rows);
  const auto add = [&] {
    if (!s.show<TSIIRE_MASTER_SINFRM>(&s)) return;
    const int row = rows.add();
    take(rows, row, supplier);
    grid->go(row);
  };
  const auto change = [&](int row) {
    hand(rows[row], supplier);
    if (s.show<TSIIRE_MASTER_HENFRM>(&s)) take(rows, row, supplier);
  };
  grid->opened = [&](int row) { s.guarded([&] { change(row); }); };
  s.arrange(s.column({
      s.note("仕入先内容を変更する場合は、ダブルクリックをしてください"),
      grid,
      s.row({s.button("追加", add), s.totals(rows), nullptr,
          s.button("閉じる", [&] { s.save([&](Transaction &t) { rows.apply(t); }); })}),
  }));
  s.resize(s.sizeHint().width() + 20, 520);
  grid->setFocus();
  return s.exec() == QDialog::Accepted;
}
