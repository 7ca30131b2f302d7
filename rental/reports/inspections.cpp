// The inspections that the daily reports record: those of
// a period for the care managers, and those of one user.
#include <map>

#include "app/dm_data.h"
#include "app/letterhead.h"
#include "app/masters/addresses.h"
#include "app/masters/chosen.h"
#include "customers/codes.h"
#include "customers/inspections.h"
#include "platform/forms/menu.h"
#include "platform/print/paper.h"
#include "rental/delivery/doors.h"
#include "reports.h"

namespace {
Pages report(const QList<Row> &inspections, const QString &period) {
  Document d("レンタル点検報告書", A4Across);
  d.head("（ケアマネ用）", {{"日付", display(Clock::today())}}, 18);
  const double firm = letterhead(d, {d.right - 72, d.y, 72}, {}, false);
  const QList<Fact> to{{"事業者名", inspections[0].text("SISETU_NAME")},
      {"ケアーマネージャー", sama(inspections[0].text("KEA_NAME"))}, {"点検期間", period}};
  d.y = d.facts({d.left, d.y, 170, 7}, to, 1, {.line = 0}, {.size = 11}) + 2;
  d.y = qMax(firm, d.text({d.left, d.y, 170, 7}, "レンタル点検内容を報告いたします。", {.size = 11})) + 2;
  d.repeatAbove();
  d.table(
      {.columns = {{"被保険者番号", 26, {"HIHOKENNNO"}}, {"利用者名", 34, {"NAME"}},
           {"点検種類", 30, {"KOUDOU_CODE"}, Look::Plain, {}, inspectionKinds},
           {"点検報告", 0, {"KOUDOU_NAIYOU"}}, {"点検日", 23, {"NYURIXYOKU_DAY"}}, {"担当", 26, {"SYAIN"}}},
          .rows = inspections,
          .type = {.size = 9.5}});
  return d;
}

// One for each care manager of each office: no office reads of another's users.
Pages reports(const Rows &inspections, const QString &period, const Keep &wanted) {
  std::map<std::pair<qint64, qint64>, QList<Row>> byReader;
  for (const Row &r : inspections)
    if (wanted(r)) byReader[{r.integer("SISETU_CODE"), r.integer("KEA_CODE")}] << r;
  Pages all;
  for (const auto &[reader, rows] : byReader) all = all + report(rows, period);
  return all;
}

// The print buttons ask what the search has chosen.
Search noting(Search search, const QString &missing, Value &chosen) {
  search.missing = missing;
  search.pick = [pick = search.pick, &chosen](Screen &s) {
    const auto choice = pick(s);
    if (choice) chosen = choice->first;
    return choice;
  };
  return search;
}
}  // namespace

SCREEN(TRENTARU_HOUKOKU_FRM) {
  const QString period = fromTo(dmdata.dmSENTAKU_DAY1, dmdata.dmSENTAKU_DAY2);
  const QString noOffice = "事業者が、選択されていません";
  const Rows inspections =
      connection->rows("select * from TMP_RENTARU_TENKEN order by NYURIXYOKU_DAY, HON_CODE");
  Value office, manager;
  const auto print = [&](Listing &l, const Keep &wanted) {
    const Pages pages = reports(inspections, period, wanted);
    if (!pages.isEmpty()) preview(&l, pages);
    return !pages.isEmpty();
  };
  const auto toManager = [&](Listing &l) {
    if (isEmpty(manager)) throw Refused("ケアマネ名が、選択されていません");
    if (!print(l, having("KEA_CODE", manager)))
      throw Refused("該当するケアマネに報告するレポートは、ありません");
  };
  const auto toOffice = [&](Listing &l) {
    if (isEmpty(office)) throw Refused(noOffice);
    print(l, having("SISETU_CODE", office));
  };
  const List declared{
      .title = "レ　ン　タ　ル　点　検 報　告　一　覧",
      .period = "期間　" + period,
      .made = [&] { return inspections; },
      .columns = {{"点検日", "NYURIXYOKU_DAY", 11}, {"事業所名", "SISETU_NAME", 26},
          {"ケアマネ名", "KEA_NAME", 13}, {"コード", "HON_CODE", 7}, {"被保険番号", "HIHOKENNNO"},
          {"氏名", "NAME", 14}, oneOf({"項目", "KOUDOU_CODE", 15}, inspectionKinds),
          {"内容", "KOUDOU_NAIYOU", 36}, {"担当", "SYAIN"}},
      .buttons = {{"ケアマネ印刷", toManager}, {"事業者印刷", toOffice},
          {"全印刷", [&](Listing &l) { print(l, [](const Row &) { return true; }); }}},
      .searches = {noting(searchByOffice("SISETU_CODE"), noOffice, office),
          noting(searchByCareManager("KEA_CODE"), "ケアマネが、選択されていません", manager)},
  };
  Listing s(owner, declared);
  s.arrange(s.body(s.closeButton()));
  s.clearing.clear();  // the names stay for the print buttons
  s.fit();
  s.grid->setFocus();
  return s.exec() == QDialog::Accepted;
}

SCREEN(Trentaru_tenken_rirekifrm) {
  const Parameters given{{"USER", dmdata.dmHON_CODE}, {"TARGET", Target::User},
      {"FIRST", Activity::FirstInspection}, {"LATER", Activity::HalfYearInspection}};
  const Row user = connection->row("select NAME, HIHOKENNNO from HON_MASTER where HON_CODE = :USER", given);
  const QString whose =
      QString("コード　%1　　被保険者番号　%2　　氏名　%3")
          .arg(QString::number(dmdata.dmHON_CODE), user.text("HIHOKENNNO"), user.text("NAME"));
  const auto columns = [](const QString &details) {
    const Choices kinds{{Activity::FirstInspection, "初回点検"}, inspectionKinds[1]};
    return QList<Field>{{"点検日", "NYURIXYOKU_DAY"}, oneOf({"内容", "KOUDOU_CODE"}, kinds),
        {details, "KOUDOU_NAIYOU", 70}, {"結果", "KEXTUKA_NAIYOU", 16}, {"点検者", "SYAIN", 14}};
  };
  const auto print = [&](Listing &l) {
    preview(&l, Paper{.title = "過去レンタル点検",
                    .period = whose,
                    .rows = l.rows,
                    .paper = A4Across,
                    .columns = columns("報告詳細")});
  };
  const List past{
      .title = "過　去　レ　ン　タ　ル　点　検",
      .period = whose,
      .rows = R"(select N.NYURIXYOKU_DAY, N.KOUDOU_CODE, N.KOUDOU_NAIYOU, K.KEXTUKA_NAIYOU, N.SYAIN
                 from NIXTUPOU_MASTER N left join NIXTUPOU_KEXTUKA_T K on K.KEXTUKA_CODE = N.KEXTUKA_T
                 where N.CODE = :USER
                   and N.TAISXYOU_CODE = :TARGET
                   and N.KOUDOU_CODE in (:FIRST, :LATER)
                 order by 1)",
      .with = given,
      .columns = columns("点検詳細"),
      .buttons = {{"印刷", print}},
      .closeCaption = "終了",
  };
  return list(owner, past);
}

void openInspectionReports(Screen &s) {
  const bool read = s.write([](Transaction &t) {
    t.run("execute procedure RENTARU_HOUKOKU(:FIRST, :LAST)",
        {{"FIRST", dmdata.dmSENTAKU_DAY1}, {"LAST", dmdata.dmSENTAKU_DAY2}});
  });
  if (!read) return;
  needRows({"TMP_RENTARU_TENKEN"}, "期間中に点検報告は、ありません");
  opens<TRENTARU_HOUKOKU_FRM>(s);
}
