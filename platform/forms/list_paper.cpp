#include "list_paper.h"

#include "platform/print/paper.h"

void preview(Listing &list, const ListPaper &p, const QStringList &notes) {
  preview(&list, Paper{.title = p.title,
                     .period = p.period,
                     .rows = list.rows,
                     .notes = notes,
                     .mark = p.mark,
                     .paper = p.paper,
                     .columns = p.columns});
}

Action printing(const ListPaper &p, const QString &caption) {
  return {caption, [p](Listing &list) { preview(list, p); }};
}

QList<Field> fieldsCaptioned(const QList<Field> &all, const QString &captions) {
  QList<Field> chosen;
  for (const QString &caption : captions.split(' ', Qt::SkipEmptyParts)) {
    const auto found = std::find_if(
        all.begin(), all.end(), [&](const Field &f) { return QString(f.caption).remove('\n') == caption; });
    if (found == all.end()) throw std::logic_error(("no column " + caption).toStdString());
    chosen << *found;
  }
  return chosen;
}

QList<Field> untotalled(QList<Field> all) {
  for (Field &f : all)
    if (f.look == Look::Total) f.look = Look::Amount;
  return all;
}
