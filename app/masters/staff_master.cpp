// The staff: who picks from which list in which order, with which rights and password.
#include "app/code_names.h"
#include "app/codes.h"
#include "app/new_password.h"
#include "app/numbers.h"
#include "doors.h"
#include "platform/forms/families.h"
#include "vouchers/codes.h"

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

// Whoever leaves has handed over his users: what they rent goes with their cards, and so do their visits.
// What he has sold besides is delivered, built and collected by whoever looks after its user.
static void handOverSales(Transaction &t, const Row &leaver) {
  const Parameters him{{"HIM", leaver["SYAINCODE"]}, {"OPEN", Progress::Open}, {"RENTAL", Business::Rental}};
  if (const qint64 users = t.integer("select count(*) from HON_YUKOU where SYAINCODE = :HIM", him))
    throw Refused(
        QString("%1さんが担当している利用者が、%2名います。先に利用者カードで担当者を変更してください。")
            .arg(leaver.text("SYAIN").trimmed())
            .arg(users));
  const struct {
    QString table, code, which;
  } his[]{{"HAISOU_YOTEI", "SYAIN_CODE", "V.KANRIXYOU_F = :OPEN"}, {"NIXTUPOU_YOTEI", "SYAIN_CODE", "true"},
      {"DEN_SUB", "SYAINCODE", "V.KANRIXYOU_F = :OPEN"}, {"DEN_MAIN", "SYAINCODE", "V.KANRIXYOU_F = :OPEN"}};
  for (const auto &[table, code, which] : his)
    t.run(QString(R"(
        merge into %1 X using (
          select M.DEN_NO, M.KANRIXYOU_F, H.SYAIN, H.SYAINCODE
          from DEN_MAIN M join HON_MASTER H on H.HON_CODE = M.HON_CODE
          where M.SYAINCODE = :HIM and M.KENMEI_F <> :RENTAL) V
        on X.DEN_NO = V.DEN_NO and X.%2 = :HIM and %3
        when matched then update set SYAIN = V.SYAIN, %2 = V.SYAINCODE)")
              .arg(table, code, which),
        him);
}

static const QString retired = "select SYAINCODE, SYAIN from SYAIN where TAISYA_F = :RETIRED";

SCREEN(Tsyain_frm) {
  const Parameters code{{"RETIRED", Employment::Retired}};
  const Rows leftBefore = connection->rows(retired, code);
  const auto written = [&](Transaction &t) {
    keepAMaintainer(t);
    for (const Row &leaver : t.rows(retired, code))
      if (!std::ranges::any_of(leftBefore, having("SYAINCODE", leaver["SYAINCODE"])))
        handOverSales(t, leaver);
  };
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
      .written = written,
  };
  return edit(owner, staff);
}
