// The staff: who picks from which list in which order, with which rights and password.
#include "app/code_names.h"
#include "app/codes.h"
#include "app/new_password.h"
#include "app/numbers.h"
#include "doors.h"
#include "platform/forms/families.h"

static void arrangeStaff(Screen &, RowSet &staff, int) {
  staff.order("SYAINCODE2");
  staff.order("BUMOM_CODE");
}

static void setPassword(Screen &s, RowSet &staff, int row) {
  if (row < 0 || !staff[row].has("SYAIN")) throw Refused("氏名を入力した社員を選択してください");
  const auto hash = askNewPassword(&s, "パスワード設定", staff[row].text("SYAIN"),
      "15文字まで。社員マスタを「閉じる」で終了したときに登録されます。");
  if (hash) staff.set(row, "PASSWORD", *hash);
}

SCREEN(Tsyain_frm) {
  const QStringList rights{"EIGIXYOU_KENGEN", "KEIRI_KENGEN", "KANRI_KENGEN", "MENTE_KENGEN"};
  const Choices answers = yesOrNo();
  const TableEditor staff{
      .title = "社員マスタ-メンテナンス",
      .table = "SYAIN",
      .order = "BUMOM_CODE, SYAINCODE2",
      .columns =
          {
              readOnly({"社員コード", "SYAINCODE", 10}),
              {"社員コード2", "SYAINCODE2", 11},
              {"氏名", "SYAIN", 20},
              oneOf({"部門", "BUMOM_CODE", 14},
                  choices("select BUMON_CODE, BUMON_NAME from BUMON_T order by BUMON_CODE")),
              oneOf({"営業権限", rights[0], 9}, answers),
              oneOf({"経理権限", rights[1], 9}, answers),
              oneOf({"管理権限", rights[2], 9}, answers),
              oneOf({"メンテ権限", rights[3], 10}, answers),
              oneOf({"退社", "TAISYA_F", 8},
                  choices("select TAISYA_CODE, TAISYXA from TAISYA_T order by TAISYA_CODE")),
              {.caption = "パスワード", .name = "PASSWORD", .fixed = true, .secret = true},
          },
      .note = "社員コード2は、表示される参照テーブルの表示順番をつけてください",
      .addCaption = "登録追加",
      .added =
          [&](RowSet &rows, int row) {
            rows.set(row, "SYAINCODE", drawn(newMasterCode));
            rows.set(row, "TAISYA_F", Employment::Employed);
            for (const QString &right : rights)
              rows.set(row, right, Access::Denied);  // none but those that are given
          },
      .unique = "SYAINCODE",
      .duplicate = "社員コードが重複しています。重複しないコードを入力してください",
      .required = {"SYAIN"},
      .buttons = {{"並べ替え", arrangeStaff}, {"パスワード設定", setPassword}},
      .written = keepAMaintainer,
  };
  return edit(owner, staff);
}
