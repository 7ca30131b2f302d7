// Pages designed in millimetres: contracts, delivery notes, invoices, labels, postcards, envelopes.
//
//   Document d("納品書", A4);
//   d.head("（お客様用）", {{"日付", day}});  // on each of its pages, as is all that d.every gets
//   d.y = d.text({15, 30, 90, 8}, customer + " 様", {.size = 13});
//   d.section("配送", {{"予定日", day}, {"住所", address, 2}}, 3);
//   d.table({
//       .columns = {{"商品コード\nTAISコード", 28, {"CODE", "TAIS"}},
//           {"品名", 0, {"NAME"}},
//           {"金額", 25, {"AMOUNT"}, Look::Total}},
//       .rows = lines.all(),
//       .atLeast = 14,
//   });
//   d.need(30);  // room for what follows, else it stands on a new page
//   d.stamps(195, d.y + 5, {"査印", "担当", "配送"});
//   preview(this, d);            // see preview.h; "copy1 + copy2" shows two documents in one
//
// A table's empty rows never cost a page, and its sums and seals never stand on a page without a row: tell
// it the height of its foot. Every page brings its own paper to the printer. A PDF is named by the title and
// the document's subject, else the day. A preview opens after the commit; inside a save it refuses, because
// everybody would wait until it is closed.
#pragma once
#include <QSizeF>
#include <functional>

#include "../database/row_set.h"
#include "type.h"
class QImage;
class QPagedPaintDevice;
class QPainter;

inline constexpr QSizeF A4{210, 297}, A4Across{297, 210}, Postcard{100, 148}, EnvelopeDL{220, 110};

inline constexpr double cellPadding = 1.4;  // between a rule and the text beside it
inline constexpr double captionGrey = 0.08;

struct Box {  // measured from the paper's top left corner
  double x, y, width;
  double height = 0;
  double right() const { return x + width; }
  double bottom() const { return y + height; }
};

struct Border {
  double line = 0.2;  // how thick; 0: none
  double grey = 0;    // the ground, from 0 white to 1 black
  double round = 0;   // the corners' radius
};

struct Fact {  // a caption and what it says
  QString caption, text;
  int span = 1;
  bool amount = false;  // stands right
};

class Page {
public:
  explicit Page(QSizeF size) : size(size) {}
  QSizeF size;

  // Inside the box, however long it is: the text breaks into lines, then grows smaller. In a box without a
  // height it takes the lines that it needs. Gives where the box ends.
  double text(const Box &, const QString &, const Type & = {});
  double cell(const Box &, const QString &, const Type & = {}, const Border & = {});  // a framed text
  void frame(const Box &, const Border & = {});
  void line(double x1, double y1, double x2, double y2, double thick = 0.2);

  // Captions with their texts, line by line, so many side by side; as a ruled table where the border has a
  // line. The box's height is that of one line. Gives where the last one ends. The captions are as wide as
  // the longest, unless told.
  double facts(const Box &, const QList<Fact> &, int across = 1, const Border & = {.line = 0},
      const Type & = {}, double captions = 0);

  double stamps(double right, double y, const QStringList &captions);  // boxes for seals, ending at the right

  void html(const Box &, const QString &);
  void draw(const Box &, std::function<void(QPainter &, const QRectF &)>);  // a chart; 96 dots to the inch

  void paint(QPainter &, double dotsPerMillimetre) const;
  QString words() const;  // every text on the page, one a line

private:
  struct Item {
    enum Kind { Text, Line, Frame, Drawing } kind;
    Box box;
    QString text = {};
    Type type = {};
    Border border = {};
    std::function<void(QPainter &, const QRectF &)> draw = {};
  };
  QList<Item> ground, items;  // the ground is the same on all pages of a document, but for their numbers
  friend class Document;
};

// What is previewed, printed and saved: the finished pages of one or several documents.
struct Pages : QList<Page> {
  QString title;
  QString subject;  // whose or which it is; with the title it names the file

  QString fileName() const;          // without an ending
  bool says(const QString &) const;  // on any page, however its lines were broken
  QImage picture(int page, int dotsPerInch = 110) const;
  void savePdf(const QString &path) const;  // throws a Japanese message
  void print(QPagedPaintDevice &, int first, int last) const;
  void choosePaper(QPagedPaintDevice &, int page) const;  // that page's size, upright or across
};
Pages operator+(Pages, const Pages &);

struct TableColumn {
  QString
      caption;  // "\n" begins a second line; neighbours with the same first line share it as their heading
  double width = 0;         // 0: what the others leave
  QStringList names;        // of the rows' columns, one below the other
  Look look = Look::Plain;  // amounts stand right; totals are also summed up
  Qt::Alignment align = {};
  Choices choices = {};
};

struct Table {
  QList<TableColumn> columns;
  QList<Row> rows;
  int atLeast = 0;                    // empty rows fill it up to so many
  QString total = "合計";             // before the sums
  QHash<QString, QString> sums = {};  // by column, where adding up won't do: a rate
  Type type = {.size = 8.5};
  bool zeros = false;  // else an amount of 0 leaves its cell empty
  bool ruled = true;   // lines between the columns, too
  std::function<Tone(const Row &)> tone = {};
  double rowsAtLeast = 0;  // their height
  double foot = 0;  // the height of what follows it: empty rows grow lower to leave so much of the page
};

// The page being written, with those before it.
class Document : public Page {
public:
  Document(const QString &title, QSizeF paper);

  Page every;  // what stands on each of its pages
  double left = 15, top = 15, right,
         bottom;             // tables and labels stay between these, 15 mm from the paper's edges
  double furtherBottom = 0;  // of the pages after this one, where it has a foot of its own
  double y = 15;             // where the next table begins; the last one leaves it at its end

  QString subject;  // see Pages

  // The same on all the firm's papers: the title, at the right a mark such as "（社内用）" over the day or a
  // number, and the page's number at the foot. What follows begins below it, on every page.
  void head(const QString &mark, const QList<Fact> &, double size = 14);

  // These write from y on, between left and right, and move y.
  void paragraph(const QString &, const Type & = {});
  void section(const QString &title, const QList<Fact> &, int across, const Type & = {.size = 8.5});  // ruled
  void figures(const QString &title, const QList<Fact> &);  // amounts side by side, each below its caption
  void table(const Table &);                                // goes on to further pages, under its captions
  void need(double height);  // turns to a new page unless so much is left of this one
  void newPage();
  void repeatAbove();                      // what has been written so far stands on every page
  Box label(double width, double height);  // the next free place on a sheet of labels
  void numberPages() { numbered = true; }  // "1 / 3" at the foot

  operator Pages() const;

private:
  QString title;
  QList<Page> before;
  bool numbered = false;
  int labels = 0;
  void subtitle(const QString &, double below);
};
