// A spreadsheet page designed in code, then filled by name or
// place. Printed or saved as a workbook it looks the same.
//
// A list:
//   Sheet s("入金", A4Across);
//   s.heading = "入金一覧";
//   s.put("A1:D1", {}, {.size = 12, .bold = true});
//   s.list("A2", {{"件名", "KENMEI", 8}, {"氏名", "NAME", 16}, {"税込額", "M_SEIKYU", 12, Look::Amount}});
// A form:
//   Sheet s("RENTARU", A4Across);
//   s.widths("A", {2, 12, 10, 10});
//   s.put("B1:D1", "利用料金の御見積", {.size = 18, .align = Qt::AlignHCenter});
//   s.field("B3:D3", "NAME", {.size = 12});  // a named cell, filled later
//   s.grid("B5:D20");
//
// A text stays inside its cell: the row grows with it, but where a height is set the text grows smaller.
#pragma once
#include "../print/document.h"

class Sheet {
public:
  explicit Sheet(const QString &name, QSizeF paper = A4) : name(name), paper(paper) {}

  QString name;
  QSizeF paper;
  QString heading;        // above every printed page, with the day; the page's number then stands at the foot
  bool numbered = false;  // "1 / 3" at the foot of every page
  QString area;           // what is printed: "B1:M30", or "A:N" for whole columns; else everything
  // A list too wide for one page: the columns of the pages
  // that lie side by side, such as "A:N" and "A,I,O:" (to the last one).
  QStringList sides;
  double left = 10, right = 10, top = 14, bottom = 14, head = 10, foot = 10;  // margins in millimetres
  int repeated = 0;    // rows from the top, on every page
  QList<int> breaks;   // a new page begins below these rows, counted from 1
  int pages = 0;       // the print grows smaller to fit on so many; 0: as many as it takes
  double largest = 1;  // how far it may grow to fill the paper's width

  void widths(const QString &firstColumn, const QList<double> &);  // in half-width characters
  void height(int firstRow, int lastRow, double millimetres);      // counted from 1

  // A range becomes one merged cell.
  void put(const QString &range, const Value &, const Type & = {}, Look = Look::Plain);
  void field(const QString &range, const QString &name, const Type & = {}, Look = Look::Plain);

  void grid(const QString &range, double line = 0.2);   // around each of its cells
  void frame(const QString &range, double line = 0.4);  // around all of them
  void ground(const QString &range, double grey = captionGrey);

  // Captions from this cell on, which every page repeats. Records come below them: of the list that was put
  // last, at a place that counts from 0.
  void list(const QString &cell, const QList<Field> &);
  void record(int place, const Row &);

  // Places count from 0. A row below the designed ones looks like the last of them.
  Value &at(int column, int row);
  Value &at(const QString &name);  // in capitals or not, or "B3"; an unknown one is refused
  void copyLook(int fromRow, int toRow);

private:
  friend class SheetPrint;
  friend class Workbook;

  struct Style {
    Type type = {};
    Look look = Look::Plain;
    double grey = 0, above = 0, below = 0, before = 0, after = 0;  // the ground, the lines around the cell
    bool operator==(const Style &) const = default;
  };
  struct Cell {
    Value value = {};
    int style = 0;
    int across = 1, down = 1;  // more: merged; 0: covered by a merged one
  };
  struct Line {
    double height = 0;  // 0: what its texts need
    QList<Cell> cells = {};
  };
  struct Range {
    int column, row, lastColumn, lastRow;
  };
  QList<Line> lines;
  QList<double> columns;
  QList<Style> styles{Style()};
  QHash<QString, Range> names;
  QList<Field> fields;  // of the list, whose first record begins here
  Range first{};

  static Range range(const QString &);
  static QString letters(int column);
  Cell &cell(int column, int row);
  void merge(const Range &, const Type &, Look);
  void restyle(
      const QString &range, const std::function<void(Style &, const Range &cell, const Range &all)> &);
  double widthOf(int column) const;  // in millimetres
  double heightOf(const Line &) const;
};

Pages pagesOf(const Sheet &);
// .xlsx, whole or not at all; throws a Japanese message. A workbook that is there stays, and the new one
// takes the next number. Gives its path.
QString saveWorkbook(const QString &path, const QList<Sheet> &);
QString savedWorkbook(const QString &path);  // tells the person where it lies
