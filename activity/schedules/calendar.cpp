// A staff member's month: how many schedule items of each kind fall on each day.
#include "activity/codes.h"
#include "activity/doors.h"
#include "activity/schedule.h"
#include "activity/target.h"
#include "app/dm_data.h"
#include "platform/forms/menu.h"
#include "platform/forms/month_grid.h"

namespace {
struct Counted {
  ScheduleKind::Code code;
  QString caption, name, none;
};
const QList<Counted> kinds{
    {ScheduleKind::Delivery, "配引", "配送・引上", "配送引き上げ予定は、ありません"},
    {ScheduleKind::Renovation, "改修", "住宅改修", "改修予定は、ありません"},
    {ScheduleKind::Plan, "実施", "実施計画", "実施計画は、ありません"},
    {ScheduleKind::Inspection, "点検", "レンタル点検", "レンタル点検予定は、ありません"},
    {ScheduleKind::Collection, "集金", "集金", "集金予定は、ありません"},
    {ScheduleKind::Sales, "営業", "営業", "営業予定は、ありません"},
    {ScheduleKind::Other, "その他", "その他", "その他予定は、ありません"},
};

QList<Column> totalColumns() {
  QList<Column> all;
  for (const Counted &k : kinds) all << Column{k.caption, Kind::Integer};
  return all;
}

using Counts = QHash<qint64, qint64>;  // by kind

QStringList cellLines(const Counts &n) {
  qint64 all = 0;
  for (const Counted &k : kinds) all += n[k.code];
  if (!all) return {};
  using namespace ScheduleKind;
  return {QString("合計%1件").arg(all), QString("配引%1,改修%2").arg(n[Delivery]).arg(n[Renovation]),
      QString("実施%1,点検%2").arg(n[Plan]).arg(n[Inspection]),
      QString("集金%1,営業%2,他%3").arg(n[Collection]).arg(n[Sales]).arg(n[Other])};
}
}  // namespace

class TCARENDERFRM : public Screen {
public:
  TCARENDERFRM(QWidget *owner) : Screen(owner, "予定表") {
    QFont large = font();
    large.setPointSize(15);
    heading->setFont(large);
    grid->opened = [this](
                       QDate day) { guarded([=, this] { openList(::show<TSUKE_NYU_HONFRM>, day, day); }); };

    QList<Entry> byKind;
    for (const Counted &k : kinds)
      byKind << Entry{"", row({fixed(totals, k.caption, 5), button(k.caption, [this, &k] { openKind(k); })})};
    const auto openPeriod = [this] {
      refuseAny(
          {needs(days, "FIRST", "期間を入力してください"), needs(days, "LAST", "期間を入力してください")});
      openList(::show<TSUKE_NYU_HONFRM>, days.day("FIRST"), days.day("LAST"));
    };
    QWidget *side = column({
        panel("予定行動別", byKind, 1),
        panel("期間検索・メンテナンス",
            {{"期間", box(days, "FIRST")}, {"～", box(days, "LAST")},
                {"", row({button("全予定", openPeriod),
                         button("メンテナンス", [this] { openList(::show<TSUKE_MENTEFRM>, {}, {}); })})}},
            1),
        nullptr,
    });
    side->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Preferred);
    arrange(column({
        row({heading, nullptr, note("担当　" + staffName(staff) + "　　" + display(Clock::today()))}),
        row({grid, side}),
        row({note("※日付けをダブルクリックすると詳細予定が確認できます。"), nullptr,
            button("翌月", [this] { turnTo(month + 1); }), closeButton()}),
    }));
    turnTo(Month(dmdata.dmSENTAKU_DAY2.isValid() ? dmdata.dmSENTAKU_DAY2 : Clock::today()));
    grid->setFocus();
  }

private:
  const qint64 staff = dmdata.dmTANTOU_SYAINCODE;
  Month month;
  Record totals{totalColumns()}, days{{{"FIRST", Kind::Day}, {"LAST", Kind::Day}}};
  QLabel *heading = new QLabel(this);
  MonthGrid *grid = new MonthGrid(this);

  void turnTo(Month to) {
    month = to;
    heading->setText(QString("%1 年 %2 月 予 定 表").arg(month.year).arg(month.month));
    days.set("FIRST", month.first());
    days.set("LAST", month.last());
    count();
  }

  void count() {
    QHash<QDate, Counts> ofDay;
    Counts ofMonth;
    for (const Row &r :
        connection->rows("select YOTEI_DAY, BUNRUI_F, count(*) N from NIXTUPOU_YOTEI Y"
                         " where SYAIN_CODE = :STAFF and YOTEI_DAY between :FIRST and :LAST and " +
                             isStillNeeded + " group by 1, 2",
            daysOf(month) + neededCodes + Parameters{{"STAFF", staff}})) {
      ofDay[r.day("YOTEI_DAY")][r.integer("BUNRUI_F")] = r.integer("N");
      ofMonth[r.integer("BUNRUI_F")] += r.integer("N");
    }
    grid->turnTo(month, [&](QDate day) { return cellLines(ofDay.value(day)); });
    for (const Counted &k : kinds) totals.set(k.caption, ofMonth.value(k.code));
  }

  void openKind(const Counted &k) {
    if (!totals.integer(k.caption)) throw Refused(k.none);
    dmdata.dmRENDAN_F = k.code;
    dmdata.dmHYOUDAI = k.name;
    openList(::show<TSUKE_NYU_BUNFRM>, month.first(), month.last());
  }

  void openList(bool (*list)(QWidget *), QDate first, QDate last) {
    dmdata.dmTANTOU_SYAINCODE = staff;
    dmdata.dmKIKAN_DAY2 = first;
    dmdata.dmFIRSTDAY = last;
    list(this);
    count();  // the lists lead to cards, where items are added too
  }
};
SCREEN(TCARENDERFRM) { return TCARENDERFRM(owner).exec() == QDialog::Accepted; }
