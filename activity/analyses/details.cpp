// The actions behind a row of an analysis, and all that were ever reported of one customer.
#include "activity/doors.h"
#include "app/open_record.h"
#include "app/user_searches.h"
#include "platform/forms/list_paper.h"
#include "scope.h"

namespace {
const QString columnsRead =
    R"(select NO_ID, CODE, HIHOKENNO, NAME, KOUDOU_CODE, KOUDOU_NAIYOU, KEXTUKA_T, KEXTUKA_NAIYOU, SYAIN,
    NYURIXYOKU_DAY, "TIME" from )";
const QString inOrder = " order by NYURIXYOKU_DAY, KAISI_TIME";
const Field day{"入力日", "NYURIXYOKU_DAY", 10};

QList<Field> whatCameOfIt() {
  return {{"行動内容", "KOUDOU_NAIYOU", 40}, oneOf({"結果", "KEXTUKA_T", 6}, resultNames()),
      {"結果内容", "KEXTUKA_NAIYOU", 12}, {"担当", "SYAIN", 12}};
}

List actions(const QString &title, const QString &heading, const QList<Field> &columns) {
  return {
      .title = title,
      .period = heading,
      .columns = columns,
      .open =
          [](Listing &s, const Row &line) {
            openRecord(&s, {Link::DailyReport, line.integer("NO_ID")});
          },
      .keeps = true,
      .closeCaption = "終了",
  };
}

Action printingActions(const QString &title, const QString &heading, QList<Field> columns) {
  columns.last().caption = "時間（分）";
  return printing({title, heading, columns});
}

List details(const QString &title, qint64 staff, bool ofAction) {
  const ReportScope scope{staff};
  const QString action = ofAction ? "行動　" + actionNames().text(dmdata.dmKOUDOU_CODE) + "　　" : "";
  const QString heading =
      "対象先　" + targetKinds().text(dmdata.dmTAISXYOU_CODE) + "　　" + action + scope.heading();
  QList<Field> columns{{"コード", "CODE", 7}, {"被保険者番号", "HIHOKENNO", 12}, {"氏名", "NAME", 22}};
  columns << whatCameOfIt() << day << Field{"時間（分）", "TIME", 8, Look::Total};
  const bool companyAction = ofAction && !staff;
  List l = actions(title, heading, companyAction ? without(columns, {"KEXTUKA_NAIYOU"}) : columns);
  l.rows = columnsRead + scope.lines() + " and TAISXYOU_CODE = :KIND" +
           (ofAction ? " and KOUDOU_CODE = :ACTION" : "") + inOrder;
  l.with = scope.with() + Parameters{{"KIND", dmdata.dmTAISXYOU_CODE}, {"ACTION", dmdata.dmKOUDOU_CODE}};
  l.searches = {{"コード", "CODE", "コードが、選択されていません"}, searchByInsuredNumber("HIHOKENNO")};
  if (!companyAction) columns = without(columns, {"KEXTUKA_NAIYOU", staff ? "SYAIN" : ""});
  l.buttons = {printingActions(companyAction ? "全 社 日 報 行 動 詳 細" : "日報行動詳細", heading, columns)};
  return l;
}
}  // namespace

SCREEN(TNIXTUPOU_BUNSEKI_SYOSYAIN_TAIFRM) {
  return list(owner, details("日 報 行 動　詳　細", dmdata.dmSYAINCODE, false));
}
SCREEN(TNIXTUPOU_BUNSEKI_SYOSYAIN_FRM) {
  return list(owner, details("日 報 行 動　詳　細", dmdata.dmSYAINCODE, true));
}
SCREEN(TNIXTUPOU_BUNSEKI_SYOSYAIN_ZENFRM) {
  return list(owner, details("全　社　日 報 行 動　詳　細", 0, false));
}
SCREEN(TNIXTUPOU_BUNSEKI_SYOUSAI_frm) { return list(owner, details("全　社　日 報 行  動 詳 細", 0, true)); }

SCREEN(TNIXTUPOU_BUNSEKI_SYOSI_TAI_FRM) {
  const QString ofCustomer = "NIXTUPOU_MASTER where CODE = :CODE",
                code = QString("コード　%1　　").arg(dmdata.dmHON_CODE);
  const Parameters with{{"CODE", dmdata.dmHON_CODE}};
  const Rows latest = connection->rows(
      "select first 1 NAME, HIHOKENNO from " + ofCustomer + " order by NYURIXYOKU_DAY desc", with);
  const auto of = [&](const char *column) { return latest.isEmpty() ? QString() : latest[0].text(column); };
  QList<Field> columns{{"日報番号", "NO_ID", 8}, day, oneOf({"行動", "KOUDOU_CODE", 20}, actionNames())};
  columns << whatCameOfIt() << Field{"時間（分）", "TIME", 8, Look::Amount};
  List l = actions("過 去 日 報 行 動 履 歴", code + "対象先　" + of("NAME"), columns);
  l.rows = columnsRead + ofCustomer + inOrder;
  l.with = with;
  l.searches = {searchByPeriod("日付指定", "NYURIXYOKU_DAY")};
  l.buttons = {printingActions("過去日報行動履歴",
      code + "氏名・事業者名　" + of("NAME") + "　　被保険者番号（利用者）　" + of("HIHOKENNO"), columns)};
  return list(owner, l);
}
