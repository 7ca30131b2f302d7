// Daily reports of a period, the actions behind a plan's line, and the sentences for inspections.
#include "activity/doors.h"
#include "activity/target.h"
#include "app/codes.h"
#include "composition.h"
#include "line.h"
#include "platform/forms/families.h"
#include "platform/forms/list_paper.h"
#include "report.h"

namespace {
Field total(const QString &caption, const QString &column, int width = 0) {
  return sumOf(caption, column, qMax(width, 2 * int(caption.size())));
}
Field rate(const QString &caption) {
  return rateOf({caption, "KADOU_RITU", 11}, "GOUKEI_KADOU_FUN", "GOUKEI_FUN");
}

const QList<Field> days{{"日報日", "NYURIXYOKU_DAY", 10}, {"入力日", "TOUROKU_DAY", 10}};
const QList<Field> times{{"開始時間", "KAISI_TIME", 8}, {"終了時間", "END_TIME", 8}};
const QList<Field> worked{total("合計時間", "GOUKEI_FUN"), total("稼動時間", "GOUKEI_KADOU_FUN")};

QList<Field> minutes(const QString &supplier) {
  QList<Field> all;
  for (const TimeSpent &with : timesSpent())
    all << total(with.name == "仕入先" ? supplier : with.name, with.column, 5);
  return all;
}

// Too wide for a small screen: the checks stand in front, where they are seen without scrolling.
QList<Field> onScreen(const QList<Field> &checks) {
  QList<Field> all = days;
  all << Field{"担当名", "SYAIN", 10} << checks << times << total("成約額", "GOUKEI_SEIYAKUGAKU", 8)
      << total("見込額", "MIKOMI_GAKU", 8) << total("走行距離", "SOUKOU_KIXYORI") << worked
      << rate("稼働率（%）") << total("行動数", "KOUDOU_GOUKENSUU") << total("訪問数", "HOUMON")
      << minutes("仕入");
  return all;
}

QList<Field> onPaper(const QString &visits) {
  QList<Field> all = days;
  all << Field{"担当", "SYAIN"} << total("成約額", "GOUKEI_SEIYAKUGAKU") << total("見込み額", "MIKOMI_GAKU")
      << times << worked << rate("稼働率％") << total("行動数", "KOUDOU_GOUKENSUU") << total(visits, "HOUMON")
      << minutes("仕入先") << Field{"上司1検", "SYATIXYOU_KENIN"} << Field{"上司2検", "BUTIXYOU_KENIN"};
  return all;
}

// Of one staff member, or everybody's
List reports(const QString &title, qint64 staff, const QList<Field> &checks, bool (*screen)(QWidget *)) {
  const QString period = fromTo(dmdata.dmKIKAN2_DAY1, dmdata.dmKIKAN2_DAY2),
                name = staff ? staffName(staff) : "";
  const QString heading = "期間　" + period + (staff ? "　　担当　" + name : "");
  const auto chart = [=](Listing &s) {
    showComposition(&s, staff ? show<TNIXTUPOUCHART2frm> : show<TNIXTUPOU_CHARTZENFRM>,
        "期間" + period + (staff ? "  担当者" + name : "全社員"),
        [&](const QString &column) { return s.rows.total(column).rounded(); });
  };
  const auto print = [=](Listing &s) {
    preview(
        s, {.title = staff ? "　日　報　チ　ェ　ッ　ク　一　覧（担当）" : "　日　報　チ　ェ　ッ　ク　一　覧",
               .period = heading + (staff ? QString("　　%1日分").arg(s.rows.size()) : ""),
               .columns = onPaper(staff ? "訪問数" : "訪問")});
  };
  return {
      .title = title,
      .period = heading,
      .rows = QString("select * from NIXTUPOU_HEADER where NYURIXYOKU_DAY between :FIRST and :LAST%1"
                      " order by NYURIXYOKU_DAY, SYAIN_CODE")
                  .arg(staff ? " and SYAIN_CODE = :STAFF" : ""),
      .with = {{"FIRST", dmdata.dmKIKAN2_DAY1}, {"LAST", dmdata.dmKIKAN2_DAY2}, {"STAFF", staff}},
      .columns = onScreen(checks),
      .open =
          [=](Listing &s, const Row &report) {
            dmdata.dmDEN_NO = report.integer("NO_ID");
            if (screen(&s)) s.show<TNIXTUPOU_INFRM>(&s);
          },
      .buttons = {{"時間配分分析", chart}, {"印刷", print}},
      .note = "※日報詳細を確認する場合は、該当入力日をダブルクリックしてください。",
      .closeCaption = "終了",
  };
}
}  // namespace

SCREEN(TNIXTUPOU_KAKOITI_FRM) {
  List l = reports("過　去　日　報　一　覧", dmdata.dmSYAINCODE,
      {{"上司1", "SYATIXYOU_KENIN", 5}, {"上司2検", "BUTIXYOU_KENIN", 7}, {"上司3検", "JIXYOUSI_KENIN", 7}},
      show<TNYIXTUPOU_DENWA_FRM>);
  l.period += QString("　　合計日数　%1日分").arg(countOf(l));
  return list(owner, l);
}

SCREEN(TNIXTUPOU_CHECK_FRM) {
  return list(owner,
      reports("　日　報　チ　ェ　ッ　ク　一　覧", 0,
          {{"社長", "SYATIXYOU_KENIN", 4}, {"専務", "JIXYOUSI_KENIN", 4}, {"部長", "BUTIXYOU_KENIN", 4}},
          show<TNYIXTUPOU_DENWA_FRM1>));
}

SCREEN(TJIXTUSI_NIXTUPOU) {
  List l{
      .title = "実　施　計　画　日　報　確　認",
      .rows = "select * from NIXTUPOU_MASTER where J_NO = :LINE order by NYURIXYOKU_DAY, KAISI_TIME",
      .with = {{"LINE", dmdata.dmJ_NO}},
      .columns = {{"日報日", "NYURIXYOKU_DAY", 10}, oneOf({"行動", "KOUDOU_CODE", 18}, actionNames()),
          {"行動内容", "KOUDOU_NAIYOU", 30}, oneOf({"結果", "KEXTUKA_T", 6}, resultNames()),
          total("成約額", "SEIYAKU_GAKU", 9), total("見込み額", "MIKOMI_GAKU", 9),
          {"予定日", "YOTEI_DAY", 10}, oneOf({"予定内容", "YOTEI_COUDOU_CODE", 16}, actionNames()),
          {"見込内容", "MIKOMI_NAIYOU", 24}},
      .open =
          [](Listing &s, const Row &line) {
            dmdata.line = line;
            s.show<TNIXTUPOU_NAIYOU_DENWAFRM>(&s);
          },
      .note = "※日報入力内容を表示する場合は、ダブルクリック",
  };
  if (const Rows all = connection->rows(l.rows, l.with); !all.isEmpty())
    l.period = QStringList{"コード", display(all[0]["CODE"]), targetKinds().text(all[0]["TAISXYOU_CODE"]),
        all[0].text("NAME")}
                   .join("　");
  return list(owner, l);
}

SCREEN(Ttenken_reibun_FRM) {
  return pick(owner, {.title = "点検例文",
                         .rows = "select KOMENTO from TENKEN_KOMENTO order by CODE",
                         .columns = {{"点検例文", "KOMENTO", 90}},
                         .chosen = handing({{"KOMENTO", &dmdata.dmKOUDOU_NAIYOU}})});
}
