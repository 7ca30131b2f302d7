// Finds people by how their name is read, typed in any kana and width, with or without blanks.
#pragma once
#include "platform/forms/screen.h"

// The box for how a name is read. Every kana becomes katakana, so that lists put all names in one order.
QLineEdit *readingBox(Screen &, Record &, const QString &column, int width = 0);

// Hands what was typed to a picker by reading. Refuses when
// nothing was typed, and when nobody in the table is read so.
void handReading(const QString &typed, const QString &table, const QString &column, const QString &nobody);
void handUserReading(const QString &typed);

// Keeps the rows whose reading begins with what was handed over.
std::function<bool(const Row &)> readAsHanded(const QString &column);
QString mayBeReadAsHanded(const QString &column);  // for the query of many thousands, beside it

// A box for a reading, and the way to the whole list. True when what it opened was left with a choice.
struct ReadingSearch {
  QString title;
  std::function<void(const QString &typed)> hand;
  bool (*byReading)(QWidget *owner);
  QString allCaption;
  bool (*all)(QWidget *owner);
};
bool searchByReading(QWidget *owner, const ReadingSearch &);
