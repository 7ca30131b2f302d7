// Figures to be taken in at a glance: small tables without
// boxes, rates with a bar, and the cards that hold them.
#pragma once
#include "analysis.h"

namespace analytics {

struct Shown {  // one figure
  enum Style { Amount, Rate, Waiting };
  Value value = {};
  Style style = Amount;

  Shown() = default;
  Shown(qint64 amount) : value(amount) {}
  Shown(Value value, Style style) : value(std::move(value)), style(style) {}
  QString text() const;
};
inline Shown rate(Yen part, Yen whole) { return {achievement(part, whole), Shown::Rate}; }
inline Shown waiting(qint64 count) { return {count, Shown::Waiting}; }  // stands out unless it is 0

struct BoardLine {
  QString caption;
  QList<Shown> figures;
  Tone tone = Tone::Plain;  // or Sum
};
struct Figures {
  QString heads;  // of the columns; blanks part them
  QList<BoardLine> lines;

  Table onPaper(const QString &corner) const;
};

class Board : public QWidget {
public:
  Board(QWidget *parent, const Figures & = {});
  void show(const Figures &);
};

QPushButton *smallButton(Screen &, const MenuButton &);  // no wider than its caption

// A titled box. Its buttons stand at its foot, so that those of neighbours are in line.
QWidget *card(Screen &, const QString &title, const QList<QWidget *> &body, const QList<MenuButton> & = {});
QWidget *evenly(Screen &, const QList<QWidget *> &, const QList<int> &shares = {});  // side by side
QWidget *heading(Screen &, const QString &large, const QString &beside);
QWidget *footnote(Screen &, const QString &);

// The large rate of a month, over a bar: what is sold, in a
// paler colour what is ordered, and a stroke at the target.
QWidget *headline(Screen &, const QString &title, const QString &heads, Yen target, Yen actual, Yen ordered);

void addBars(Grid &, const RowSet &, const QStringList &rateColumns);
// For List::above: bars alone, or bars and no sorting, for rows that stand in blocks.
std::function<QWidget *(Listing &)> withBars(const QStringList &rateColumns);
std::function<QWidget *(Listing &)> keepingOrder(const QStringList &rateColumns);

}  // namespace analytics
