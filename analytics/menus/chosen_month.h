// A month that a menu's button sets once for all its commands, with its term.
#pragma once
#include "analytics/analysis.h"

namespace analytics {

class ChosenMonth {
public:
  enum Which { Confirmed, Any };
  explicit ChosenMonth(Which, Month preset = Month::current() - 1);

  MenuLine choice(const QString &button) const;
  MenuLine monthShown(const QString &caption, Typing = Typing::No) const;
  MenuLine termShown(const QString &caption, Typing = Typing::No) const;

  // They refuse until a month is set, then hand the days over: :FIRST, :LAST.
  MenuBoxes month(HandPeriod, const QString &missing = "集計する期間を選択してください") const;
  MenuBoxes term(HandPeriod, const QString &missing = "集計する期間を選択してください") const;

private:
  Which which;
  MonthBoxes asked;
  PeriodBoxes monthDays{{}, {}, [](QDate, QDate) {}}, termDays{{}, {}, [](QDate, QDate) {}};
};

// Buttons that put today, or so many days or months before it, into the boxes: "本日 前日", "当月 前月".
QList<MenuButton> dayPresets(const QString &captions, std::function<void(QDate)> set);
QList<MenuButton> monthPresets(const QList<PeriodBoxes> &);

struct DayBox : MenuBoxes {  // :DAY
  DayBox(QDate first, QDate &handedIn);
  void set(QDate) const;
};

MenuBoxes alsoHanding(std::function<void()>);  // no box: what else a command hands over

}  // namespace analytics
