// The boxes that the menus of the analyses share.
#include "chosen_month.h"

#include "app/working_dates.h"

namespace analytics {

ChosenMonth::ChosenMonth(Which which, Month preset) : which(which), asked(preset, [](Month) {}) {}

MenuLine ChosenMonth::choice(const QString &button) const {
  const auto set = [*this](Screen &) {
    const Month m = asked.month();
    if (which == Confirmed && !Cycle::read().isClosed(m.first()))
      throw Refused("選択期間の売上は、まだ確定されていません。");
    monthDays.set(m.first(), m.last());
    termDays.set(termStart(m), m.last());
  };
  return {"年月", asked, {{button, set}}};
}

static MenuLine shown(const QString &caption, const PeriodBoxes &days, Typing typing) {
  if (typing == Typing::Yes) return {caption, days};
  return {caption, MenuBoxes{[r = days.typed](Screen &s) {
            QWidget *first = s.fixed(*r, "FIRST", 10);
            return s.row({first, s.note("～"), s.fixed(*r, "LAST", 10)});
          }}};
}

MenuLine ChosenMonth::monthShown(const QString &caption, Typing typing) const {
  return shown(caption, monthDays, typing);
}
MenuLine ChosenMonth::termShown(const QString &caption, Typing typing) const {
  return shown(caption, termDays, typing);
}

static MenuBoxes needed(const PeriodBoxes &days, HandPeriod hand, const QString &missing) {
  return {.give = [=] {
    if (isEmpty((*days.typed)["FIRST"]) || isEmpty((*days.typed)["LAST"])) throw Refused(missing);
    hand(days.typed->day("FIRST"), days.typed->day("LAST"));
    return days.give();
  }};
}

MenuBoxes ChosenMonth::month(HandPeriod hand, const QString &missing) const {
  return needed(monthDays, hand, missing);
}
MenuBoxes ChosenMonth::term(HandPeriod hand, const QString &missing) const {
  return needed(termDays, hand, missing);
}

QList<MenuButton> dayPresets(const QString &captions, std::function<void(QDate)> set) {
  QList<MenuButton> all;
  for (const QString &caption : captions.split(' '))
    all << MenuButton{caption, [set, ago = all.size()](Screen &) { set(Clock::today().addDays(-ago)); }};
  return all;
}

QList<MenuButton> monthPresets(const QList<PeriodBoxes> &boxes) {
  QList<MenuButton> all;
  for (const char *caption : {"当月", "前月", "前々月"})
    all << MenuButton{caption, [boxes, ago = int(all.size())](Screen &) {
                        const Month m = Month::current() - ago;
                        for (const PeriodBoxes &days : boxes)
                          days.set(m.first(), qMin(m.last(), Clock::today()));
                      }};
  return all;
}

DayBox::DayBox(QDate first, QDate &handedIn) {
  const auto r = typed = std::make_shared<Record>(QList<Column>{{"DAY", Kind::Day}});
  set(first);
  make = [r](Screen &s) { return s.box(*r, "DAY", 10); };
  give = [r, &handedIn] {
    if (isEmpty((*r)["DAY"])) throw Refused("日付を入力してください");
    return Parameters{{"DAY", handedIn = r->day("DAY")}};
  };
}

void DayBox::set(QDate day) const { typed->set("DAY", day); }

MenuBoxes alsoHanding(std::function<void()> hand) {
  return {.give = [hand] {
    hand();
    return Parameters{};
  }};
}

}  // namespace analytics
