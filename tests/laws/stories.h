// Courses by what they tell: whatever is true in the end has one outcome, and all that tell the same are held
// against the shortest.
#pragma once
#include <set>

#include "laws.h"

namespace laws {

using Story = QMap<QString, QString>;  // what begins with _ only helps to tell it
inline QDate dayIn(const Story &s, const QString &what) {
  return QDate::fromString(s.value(what), "yyyy/MM/dd");
}
inline bool becomes(Story &s, const QString &what, const QString &is) {
  return std::exchange(s[what], is) != is;
}
inline QString toldBy(const Story &s) {
  QStringList all;
  for (const auto &[what, is] : s.asKeyValueRange())
    if (!what.startsWith('_') && !is.isEmpty()) all << what + "=" + is;
  return all.join(' ');
}

template <class Fact>
struct Typed {
  const Fact *fact;
  QDate on;
};
template <class Fact>
struct Tale {
  Story story;                          // in the end
  QList<QList<Typed<Fact>>> courses{};  // the shortest first
};

// All courses of so many facts. Each says on which days it may be typed; tells(typed, story) changes the
// story, or is false where nobody could say so.
template <class Fact, class Tells>
QList<Tale<Fact>> tales(const QList<Fact> &facts, const Story &begin, int longest, const Tells &tells) {
  QMap<QString, Tale<Fact>> all;
  QList<std::pair<QList<Typed<Fact>>, Story>> known{{{}, begin}};
  for (qsizetype i = 0; i < known.size(); ++i) {
    const auto [course, story] = known[i];
    Tale<Fact> &tale = all[toldBy(story)];
    if (tale.courses.isEmpty()) tale.story = story;
    tale.courses << course;
    if (course.size() == longest) continue;
    for (const Fact &f : facts)
      for (const QDate on : f.on)
        if (Story next = story;
            (course.isEmpty() || course.last().on <= on) && tells(Typed<Fact>{&f, on}, next))
          known << std::pair(course + QList{Typed<Fact>{&f, on}}, next);
  }
  return all.values();
}

}  // namespace laws
