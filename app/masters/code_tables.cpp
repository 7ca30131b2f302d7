// The office's own codes and their texts, each in a small table that is typed into.
#include "app/code_names.h"
#include "app/codes.h"
#include "app/digits.h"
#include "app/numbers.h"
#include "customers/codes.h"
#include "doors.h"
#include "platform/forms/families.h"

static auto coded(const QString &column) {
  return [=](RowSet &rows, int row) { rows.set(row, column, drawn(newMasterCode)); };
}

static QString repeated(const QString &code) {
  return code + "が重複しています。重複しないコードを入力してください";
}

SCREEN(TNINTEI_MENTE) {
  const TableEditor levels{
      .title = "認定区分単位",
      .table = "NINTEI_T",
      .order = "NINTEI_F",
      .columns = {readOnly({"コード", "NINTEI_F", 8}), {"認定", "NINTEI", 24},
          {"単位数", "KEIKAKU_TANI", 10, Look::Amount}},
      .required = {"NINTEI"},
  };
  return edit(owner, levels);
}

SCREEN(TBIKOUHENFRM) {
  const TableEditor remarks{
      .title = "利用者備考項目",
      .table = "BIKOU_T",
      .order = "CODE",
      .columns = {readOnly({"コード", "CODE", 8}), {"内容", "NAIYOU", 40}},
      .addCaption = "追加",
      .numbered = "CODE",
      // A deleted remark that a card or a voucher still names does not come back with another meaning.
      .highest = R"(select max(C) from (
                      select max(CODE) C from BIKOU_T
                      union all
                      select max(maxvalue(coalesce(BI_CODE1, 0), coalesce(BI_CODE2, 0))) from HON_MASTER
                      union all
                      select max(maxvalue(coalesce(BI_CODE, 0), coalesce(BI_CODE2, 0))) from DEN_MAIN))",
      .deleteQuestion = "選択中の備考を削除します",
      .required = {"NAIYOU"},
  };
  return edit(owner, remarks);
}

SCREEN(Ttenken_mente_frm) {
  const TableEditor sentences{
      .title = "点検報告メンテ",
      .table = "TENKEN_KOMENTO",
      .order = "CODE",
      .columns = {{"点検例文", "KOMENTO", 90}},
      .addCaption = "登録追加",
      .deleteQuestion = "選択中の例分を削除します",
      .required = {"KOMENTO"},
  };
  return edit(owner, sentences);
}

SCREEN(THAISOU_MASTERMENTEFRM) {
  const TableEditor deliveries{
      .title = "配送区分",
      .table = "HAISOU_KUBUNT",
      .order = "CODE",
      .columns = {readOnly({"配送コード", "CODE", 10}), {"配送区分", "HAISOU_KUBUN", 40}},
      .addCaption = "登録追加",
      .added = coded("CODE"),
      .required = {"HAISOU_KUBUN"},
  };
  return edit(owner, deliveries);
}

SCREEN(TKOUMOKU_MENTEFRM) {
  const TableEditor items{
      .title = "項目メンテナンス",
      .table = "KOUMOKU_T",
      .order = "KOUMOKU_CODE",
      .columns = {readOnly({"項目コード", "KOUMOKU_CODE", 10}), {"項目名", "KOUMOKU", 40},
          oneOf({"支給対象", "SIKIXYU_TAI_F", 10}, {{Mark::On, "対象"}, {Mark::Off, "対象外"}})},
      .addCaption = "追加",
      .added = coded("KOUMOKU_CODE"),
      .required = {"KOUMOKU"},
  };
  return edit(owner, items);
}

SCREEN(TMAIL_KENMEMTE) {
  const TableEditor subjects{
      .title = "メール件名",
      .table = "MAIL_KENMEIT",
      .order = "\"NO\"",
      .columns = {readOnly({"NO", "NO", 6}), {"件名", "KENMEI", 50}},
      .addCaption = "登録追加",
      .numbered = "NO",
      .highest = R"(select max("NO") from MAIL_KENMEIT)",
      .required = {"KENMEI"},
  };
  return edit(owner, subjects);
}

SCREEN(TKOUDOU_KEXTUKA_MENTE_FRM) {
  const TableEditor results{
      .title = "日報行動結果メンテ",
      .table = "NIXTUPOU_KEXTUKA_T",
      .order = "KEXTUKA_CODE",
      .columns = {readOnly({"結果コード", "KEXTUKA_CODE", 10}), {"結果内容", "KEXTUKA_NAIYOU", 30}},
      .addCaption = "登録追加",
      .added = coded("KEXTUKA_CODE"),
      .required = {"KEXTUKA_NAIYOU"},
  };
  return edit(owner, results);
}

SCREEN(TKOUDOUSAKI_MENTEFRM) {
  const TableEditor targets{
      .title = "日報行動先メンテナンス",
      .table = "NIPOU_HOUMON_T",
      .order = "HOUMON_CODE",
      .columns = {{"訪問コード", "HOUMON_CODE", 10}, {"訪問先", "HOUMON_BUNRUI", 40}},
      .addCaption = "追加",
      .unique = "HOUMON_CODE",
      .duplicate = repeated("訪問コード"),
      .lasting = true,
      .required = {"HOUMON_CODE", "HOUMON_BUNRUI"},
  };
  return edit(owner, targets);
}

SCREEN(TKOUDOU_NAIYOU_MENTE_FRM) {
  const auto incomplete = [](const Row &r) { return isEmpty(r["KOUDOU_NAIYOU"]) || isEmpty(r["HOUMON_T"]); };
  const TableEditor actions{
      .title = "日報行動内容メンテ",
      .table = "NIXTUPOU_KOUDOU_T",
      .order = "KOUDOU_CODE",
      .columns = {oneOf({"区分", "BUNRUI_F", 16}, scheduleKinds()),
          readOnly({"行動コード", "KOUDOU_CODE", 10}),
          oneOf({"対象先", "HOUMON_T", 14},
              choices("select HOUMON_CODE, HOUMON_BUNRUI from NIPOU_HOUMON_T order by HOUMON_CODE")),
          {"行動内容", "KOUDOU_NAIYOU", 34}, {"訪問", "HOUMON_F", 6}},
      .note =
          "区分、対象先を参照テーブルより選択し行動内容を入力してください。\n"
          "訪問にカウントする場合は訪問に1を入力してください。",
      .addCaption = "登録追加",
      .added =
          [&](RowSet &rows, int row) {
            if (row && incomplete(rows[row - 1]))
              throw Refused("行動内容もしくは、行動内容が、入力されていません");
            coded("KOUDOU_CODE")(rows, row);
          },
      .required = {"HOUMON_T", "KOUDOU_NAIYOU"},
  };
  return edit(owner, actions);
}

SCREEN(THOKEN_MEMTE_FRM) {
  const TableEditor insurers{
      .title = "保険者登録",
      .table = "HOKEN_T",
      .order = "HOKENNO",
      .columns = {{"保険者番号", "HOKENNO", 14}, {"保険者名", "HOKENSYA_NAME", 40}},
      .note = "保険番号と保険者名は、必須項目です。",
      .addCaption = "追加",
      .unique = "HOKENNO",
      .duplicate = repeated("保険者番号"),
      .required = {"HOKENNO", "HOKENSYA_NAME"},
      .typed = [](Transaction &t,
                   const RowSet &insurers) { confirmDigits(t, "保険者番号", 6, insurers, "HOKENNO"); },
  };
  return edit(owner, insurers);
}

SCREEN(Tservice_mente_frm) {
  const TableEditor services{
      .title = "サービスコードメンテ",
      .table = "SERVICE_T",
      .order = "SERVICE_CODE",
      .columns = {{"サービスコード", "SERVICE_CODE", 14}, {"サービス名", "SERVICE_NAME", 40},
          oneOf({"予防", "YOBOU_F", 22},
              {{ServiceKind::Care, "福祉用具貸与"}, {ServiceKind::Prevention, "介護予防福祉用具貸与"},
                  {ServiceKind::SelfPay, "自己負担貸与"}})},
      .note =
          "サービスコードとサービス名は必須項目です。"
          "サービスコードは、重複しない番号（数字）を入力してください。",
      .addCaption = "追加",
      .unique = "SERVICE_CODE",
      .duplicate = repeated("サービスコード"),
      .required = {"SERVICE_CODE", "SERVICE_NAME"},
  };
  return edit(owner, services);
}

SCREEN(TMEKER_MENTE_FRM) {
  const TableEditor makers{
      .title = "メーカーメンテナンス",
      .table = "MAKER_T",
      .order = "MAKER_NAME",
      .columns = {{"メーカーコード", "MAKER_CODE", 14}, {"メーカー名", "MAKER_NAME", 40}},
      .addCaption = "登録追加",
      .added = [](RowSet &rows,
                   int row) { rows.set(row, "MAKER_CODE", QString::number(drawn(newMasterCode))); },
      .unique = "MAKER_CODE",
      .duplicate = repeated("メーカーコード"),
      .required = {"MAKER_CODE", "MAKER_NAME"},
  };
  return edit(owner, makers);
}
