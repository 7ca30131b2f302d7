// How texts are set on paper, alike on every printer and screen. Lengths are in millimetres.
#pragma once
#include <QFont>
#include <QStringList>

struct Type {
  double size = 9;  // points
  Qt::Alignment align =
      Qt::AlignLeft;  // in the middle of the height, unless Qt::AlignTop or AlignBottom is added
  bool bold = false;
  bool mincho = false;  // the face of letters and contracts
  bool underlined = false;
  int lines = 0;       // at most; 0: as many as the box holds
  bool prose = false;  // breaks into lines where it might fit into one a little smaller

  bool operator==(const Type &) const = default;
  double lineHeight() const { return size * 0.3528 * 1.32; }
  QFont font(double pixelsPerMillimetre) const;
};

double widthOf(const QString &, const Type &);  // of its longest line, were it not broken

// Breaks a text by the rules of Japanese: no line begins with "、" or "」".
QStringList brokenAt(double width, const QString &, const Type &);

// One line for a text that needs only to be set a little smaller, else as many as it breaks into.
int linesOf(const QString &, const Type &, double width);

// A text always stays inside its box: it breaks into lines, then grows smaller, and at last ends in "…".
struct Fitted {
  QStringList lines;
  Type type;
};
Fitted fitted(const QString &, const Type &, double width, double height);
