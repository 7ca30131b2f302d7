// Where the time goes: the daily reports of a period by staff member, by kind of target and by action.
#include "activity/doors.h"
#include "activity/standing.h"
#include "app/masters/menu_tools.h"
#include "platform/forms/chart.h"
#include "platform/print/preview.h"
#include "platform/sheets/sheet.h"
#include "workbooks.h"

namespace {
const QString figures = R"(
    nullif(count(*), 0) NYURIXYOKUBI, sum(GOUKEI_FUN) GOUFUN, sum(GOUKEI_KADOU_FUN) GOUKODOUFUN,
    sum(SOUKOU_KIXYORI) KIXYORI, sum(KOUDOU_GOUKENSUU) GOUKOUKEN, sum(HOUMON) GOUHOUKEN,
    sum(MIKOMI_KEN) GOUMIKOMIKEN, sum(MIKOMI_GAKU) GOUMIKOMI, sum(GOUKEI_SEIYAKUGAKU) GOUSEIYAKU)";

void share(RowSet &rows, const QString &name, const QString &part, const QString &whole) {
  rows.compute(
      name, Kind::Integer, [=](const Row &r) { return achievement(r.integer(part), r.integer(whole)); });
}
void workingRate(RowSet &rows) { share(rows, "KADOURITU", "GOUKODOUFUN", "GOUFUN"); }

Field kindColumn() { return oneOf({"対象", "TAISXYOU_CODE", 9}, targetKinds()); }

List byStaff(const ReportScope &scope) {
  return {
      .title = {},
      .rows = QString(R"(
          select row_number() over (order by S.BUMOM_CODE, S.SYAINCODE2, S.SYAINCODE) PLACE, S.SYAIN, R.*
          from (
            select SYAIN_CODE, %1
            from NIXTUPOU_HEADER where NYURIXYOKU_DAY between :FIRST and :LAST group by 1
          ) R join SYAIN_ZAISYOKU S on S.SYAINCODE = R.SYAIN_CODE
          order by 1)")
                  .arg(figures),
      .with = scope.with(),
      .prepare = workingRate,
      .columns = {{"担当", "SYAIN", 14}, sumOf("入力数", "NYURIXYOKUBI"), sumOf("合計時間", "GOUFUN"),
          sumOf("行動時間", "GOUKODOUFUN"), rateOf({"稼働率", "KADOURITU", 7}, "GOUKODOUFUN", "GOUFUN"),
          sumOf("走行距離", "KIXYORI"), sumOf("行動件数", "GOUKOUKEN"), sumOf("訪問件数", "GOUHOUKEN"),
          sumOf("見込件", "GOUMIKOMIKEN"), sumOf("見込額", "GOUMIKOMI"), sumOf("成約", "GOUSEIYAKU")},
      .open =
          [=](Listing &s, const Row &r) {
            ReportScope{r.integer("SYAIN_CODE"), scope.first, scope.last}.hand();
            s.show<TNIXTUPOU_BUNSEKI_SYAIN>(&s);
          },
      .note = "※担当者別の内容を個別に確認したい場合は、ダブルクリックしてください",
      .keeps = true,
  };
}

List byKind(const ReportScope &scope) {
  return {
      .title = {},
      .rows = QString(R"(
          select row_number() over (order by TAISXYOU_CODE) PLACE, K.*, sum(A_KEN) over () ALL_KEN,
            sum(A_FUN) over () ALL_FUN
          from (select TAISXYOU_CODE, count(*) A_KEN, sum("TIME") A_FUN from %1 group by 1) K
          order by 1)")
                  .arg(scope.lines()),
      .with = scope.with(),
      .prepare =
          [](RowSet &rows) {
            share(rows, "KENHIRITU", "A_KEN", "ALL_KEN");
            share(rows, "A_FUNHI", "A_FUN", "ALL_FUN");
          },
      .columns = {kindColumn(), {"件数", "A_KEN", 7, Look::Total},
          {"件構成比率", "KENHIRITU", 10, Look::Amount}, {"時間（分）", "A_FUN", 10, Look::Total},
          {"時間構成比", "A_FUNHI", 10, Look::Amount}},
      .open =
          [=](Listing &s, const Row &r) {
            scope.hand();
            dmdata.dmTAISXYOU_CODE = r.integer("TAISXYOU_CODE");
            if (scope.staff)
              s.show<TNIXTUPOU_BUNSEKI_SYOSYAIN_TAIFRM>(&s);
            else
              s.show<TNIXTUPOU_BUNSEKI_SYOSYAIN_ZENFRM>(&s);
          },
      .keeps = true,
  };
}

List byAction(const ReportScope &scope, const QString &minutes = "時間(分）") {
  Search kind = searchByTargetKind("TAISXYOU_CODE");
  kind.missing = "対象者が選択されていません。";
  return {
      .title = {},
      .rows = QString(R"(
          select row_number() over (order by TAISXYOU_CODE, KOUDOU_CODE) PLACE, A.*
          from (
            select TAISXYOU_CODE, KOUDOU_CODE, count(KOUDOU_CODE) B_KEN, sum("TIME") B_FUN
            from %1 group by 1, 2
          ) A
          order by 1)")
                  .arg(scope.lines()),
      .with = scope.with(),
      .columns = {kindColumn(), oneOf({"行動", "KOUDOU_CODE", 22}, actionNames()),
          {"件数", "B_KEN", 7, Look::Total}, {minutes, "B_FUN", 10, Look::Total}},
      .open =
          [=](Listing &s, const Row &r) {
            scope.hand();
            hand(r, {{"TAISXYOU_CODE", &dmdata.dmTAISXYOU_CODE}, {"KOUDOU_CODE", &dmdata.dmKOUDOU_CODE}});
            if (scope.staff)
              s.show<TNIXTUPOU_BUNSEKI_SYOSYAIN_FRM>(&s);
            else
              s.show<TNIXTUPOU_BUNSEKI_SYOUSAI_frm>(&s);
          },
      .searches = {kind},
      .keeps = true,
  };
}

class Analysis : public Screen {
protected:
  Analysis(QWidget *owner, const QString &title, qint64 staff) : Screen(owner, title), scope{staff} {}
  const ReportScope scope;

  void arrangeWith(
      QWidget *top, const RowSet &staff, const QStringList &titles, const QString &hint, int rows) {
    Listing *kinds = embed(*this, byKind(scope)), *actions = embed(*this, byAction(scope));
    kinds->grid->rowsWanted = actions->grid->rowsWanted = rows;
    const auto save = [=, this, &staff] {
      message(savedWorkbook((scope.staff ? saveStaffWorkbook : saveCompanyWorkbook)(
          scope, {staff.all(), kinds->rows.all(), actions->rows.all()})));
    };
    arrange(column({note(scope.heading()), top,
        row({panel(titles[0], {{"", kinds}}, 1), panel(titles[1], {{"", actions}}, 1)}),
        row({note(hint), nullptr, button("エクセル", save), closeButton()})}));
  }
};
}  // namespace

class TNIXTUPOU_BUNSEKI_SYAIN : public Analysis {
public:
  TNIXTUPOU_BUNSEKI_SYAIN(QWidget *owner) : Analysis(owner, "日 報 内 容 分 析（担当）", dmdata.dmSYAINCODE) {
    workingRate(sums);
    sums.load(QString(R"(
        select 1 PLACE, %1
        from NIXTUPOU_HEADER where NYURIXYOKU_DAY between :FIRST and :LAST and SYAIN_CODE = :STAFF)")
                  .arg(figures),
        scope.with());
    const auto of = [this](const char *column) { return fixed(sums, column, 10, Look::Amount); };
    QWidget *top = panel("",
        {{"入力日数", of("NYURIXYOKUBI")}, {"合計時間", of("GOUFUN")}, {"稼働時間", of("GOUKODOUFUN")},
            {"稼働率", row({of("KADOURITU"), note("％")})}, {"走行距離", of("KIXYORI")},
            {"行動件数", of("GOUKOUKEN")}, {"訪問件数", of("GOUHOUKEN")}, {"見込件数", of("GOUMIKOMIKEN")},
            {"見込み額", of("GOUMIKOMI")}, {"成約額", of("GOUSEIYAKU")}},
        5);
    arrangeWith(top, sums, {"対象別件数・時間", "対象行動別件数・時間"},
        "内容を確認したい場合は、ダブルクリックしてください。", 12);
  }

private:
  Record sums;
};
SCREEN(TNIXTUPOU_BUNSEKI_SYAIN) { return TNIXTUPOU_BUNSEKI_SYAIN(owner).exec() == QDialog::Accepted; }

class TNIXTUPOU_BUNSEKI_ZEN : public Analysis {
public:
  TNIXTUPOU_BUNSEKI_ZEN(QWidget *owner) : Analysis(owner, "全　社 日 報 内 容 分 析", 0) {
    Listing *staff = embed(*this, byStaff(scope));
    staff->grid->rowsWanted = 5;
    arrangeWith(panel("担当者別日報分析", {{"", staff}}, 1), staff->rows,
        {"全社日報分析　対象先別集計", "全社日報分析　対象先別・行動内容別集計"},
        "※個別の入力内容を確認する場合は、ダブルクリック", 6);
  }
};
SCREEN(TNIXTUPOU_BUNSEKI_ZEN) { return TNIXTUPOU_BUNSEKI_ZEN(owner).exec() == QDialog::Accepted; }

class TNIXTUPOU_BUNSEKI_FRM : public Screen {
public:
  TNIXTUPOU_BUNSEKI_FRM(QWidget *owner) : Screen(owner, "全 社 日 報 行 動  分 析") {
    follow(actions->rows, view, [this] { draw(); });
    connect(&actions->rows, &RowSet::layoutChanged, view, [this] { draw(); });
    const auto turnTo = [this](bool minutes) {
      return [=, this] {
        showsMinutes = minutes;
        draw();
      };
    };
    const auto openStaff = [this] {
      scope.hand();
      given({staff}, opens<TNIXTUPOU_BUNSEKI_SYAIN>)(*this);
    };
    arrange(column({note(scope.heading()), row({actions, view}),
        row({captioned("担当", staff.make(*this)), button("担当者選択", openStaff), nullptr,
            button("件数グラフ", turnTo(false)), button("時間グラフ", turnTo(true)),
            button("グラフ印刷", [this] { print(); }), closeButton()})}));
  }

private:
  const ReportScope scope{};
  const PickedBox staff = staffChoice("担当者を選択してください");
  Listing *actions = embed(*this, byAction(scope, "時間（分）"));
  ChartView *view = new ChartView(this);
  bool showsMinutes = false;

  void draw() {
    Chart bars{.shape = Chart::Bars,
        .title = showsMinutes ? "全社行動集計（時間（分））" : "全社行動集計（件数）",
        .unit = showsMinutes ? "分" : "件",
        .shares = true};
    const Choices &names = actions->rows.fields[1].choices;
    for (const Row &r : actions->rows.all())
      bars.parts.append({names.text(r["KOUDOU_CODE"]), r.integer(showsMinutes ? "B_FUN" : "B_KEN")});
    view->setChart(bars);
  }

  void print() {
    Chart bars = view->chart();
    bars.title += "　期間" + scope.days();
    preview(this, bars.pages());
  }
};
SCREEN(TNIXTUPOU_BUNSEKI_FRM) { return TNIXTUPOU_BUNSEKI_FRM(owner).exec() == QDialog::Accepted; }
