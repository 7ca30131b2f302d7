// The staff: who picks from which list in which order, with which rights and password.
#include "app/numbers.h"
#include "app/password.h"
#include "doors.h"
#include "platform/forms/families.h"

SCREEN(Tsyain_frm) {
  const QStringList rights{"EIGIXYOU_KENGEN", "KEIRI_KENGEN", "KANRI_KENGEN", "MENTE_KENGEN"};
  const Choices yesOrNo = choices("select ARICODE, ARINASI from ARINASI_T order by ARICODE");
  Field password{"パスワード", "PASSWORD", 12};
  password.secret = hashed;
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
              oneOf({"営業権限", rights[0], 9}, yesOrNo),
              oneOf({"経理権限", rights[1], 9}, yesOrNo),
              oneOf({"管理権限", rights[2], 9}, yesOrNo),
              oneOf({"メンテ権限", rights[3], 10}, yesOrNo),
              oneOf({"退社", "TAISYA_F", 8}, choices("select TAISYA_CODE, TAISYXA from TAISYA_T order by TAISYA_CODE")),
              password,
          },
      .note = "社員コード2は、表示される参照テーブルの表示順番をつけてください",
      .addCaption = "登録追加",
      .added =
          [&](RowSet &rows, int row) {
            rows.set(row, "SYAINCODE", drawn(newMasterCode));
            rows.set(row, "TAISYA_F", 1);
            for (const QString &right : rights) rows.set(row, right, 2);  // none but those that are given
          },
      .unique = "SYAINCODE",
      .duplicate = "社員コードが重複しています。重複しないコードを入力してください",
      .required = {"SYAIN"},
      .buttons = {{"並べ替え",
          [](RowSet &rows) {
            rows.order("SYAINCODE2");
            rows.order("BUMOM_CODE");
          }}},
  };
  return edit(owner, staff);
}
