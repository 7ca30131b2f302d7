#include "document.h"

#include <QAbstractTextDocumentLayout>
#include <QImage>
#include <QPainter>
#include <QPdfWriter>
#include <QRegularExpression>
#include <QTextDocument>

#include "../files.h"
#include "../meanwhile.h"

double Page::text(const Box &box, const QString &text, const Type &type) {
  if (text.isEmpty()) return box.bottom();
  Box place = box;
  Fitted f{{}, type};
  if (box.height > 0)
    f = fitted(text, type, box.width, box.height);
  else {
    f.lines = brokenAt(box.width, text, type);
    place.height = f.lines.size() * type.lineHeight();
  }
  items << Item{Item::Text, place, f.lines.join('\n'), f.type};
  return place.bottom();
}

double Page::cell(const Box &b, const QString &s, const Type &type, const Border &border) {
  frame(b, border);
  text({b.x + cellPadding, b.y, b.width - 2 * cellPadding, b.height}, s, type);
  return b.bottom();
}

void Page::frame(const Box &box, const Border &border) {
  if (border.line > 0 || border.grey > 0) items << Item{Item::Frame, box, {}, {}, border};
}

void Page::line(double x1, double y1, double x2, double y2, double thick) {
  items << Item{Item::Line, {x1, y1, x2 - x1, y2 - y1}, {}, {}, {.line = thick}};
}

double Page::facts(const Box &box, const QList<Fact> &all, int across, const Border &border, const Type &type,
    double caption) {
  const double high = box.height > 0 ? box.height : type.lineHeight() + 1, wide = box.width / across;
  const double edge = border.line > 0 ? cellPadding : 0;
  if (caption == 0)
    for (const Fact &f : all) caption = qMax(caption, widthOf(f.caption, type) + edge + 2.5);
  caption = qMin(caption, wide / 2);
  double y = box.y;
  int c = 0;
  for (const Fact &f : all) {
    const int span = qMin(f.span, across);
    if (c + span > across) {
      c = 0;
      y += high;
    }
    const double x = box.x + c * wide, named = f.caption.isEmpty() ? 0 : caption;
    const Box head{x, y, named, high}, body{x + named, y, span * wide - named, high};
    if (named) frame(head, {border.line, border.line > 0 ? captionGrey : 0});
    if (named) text({x + edge, y, named - 2 * edge, high}, f.caption, type);
    frame(body, border);
    Type set = type;
    if (f.amount) set.align = Qt::AlignRight;
    text({body.x + edge, y, body.width - 2 * edge, high}, f.text, set);
    c += span;
  }
  return y + high;
}

double Page::stamps(double right, double y, const QStringList &captions) {
  const double wide = 18, head = 5;
  double x = right - wide * captions.size();
  for (const QString &caption : captions) {
    cell({x, y, wide, head}, caption, {.size = 8, .align = Qt::AlignHCenter}, {.grey = captionGrey});
    frame({x, y + head, wide, wide});
    x += wide;
  }
  return y + head + wide;
}

void Page::draw(const Box &box, std::function<void(QPainter &, const QRectF &)> f) {
  items << Item{Item::Drawing, box, {}, {}, {}, std::move(f)};
}

void Page::html(const Box &box, const QString &html) {
  QTextDocument plain;
  plain.setHtml(html);
  draw(box, [html](QPainter &p, const QRectF &place) {
    QTextDocument text;
    QFont font("Noto Sans CJK JP");
    font.setPixelSize(14);
    text.setDefaultFont(font);
    text.setDocumentMargin(0);
    text.setHtml(html);
    text.setTextWidth(place.width());
    QAbstractTextDocumentLayout::PaintContext ink;
    ink.palette.setColor(QPalette::Text, Qt::black);
    ink.clip = {{}, place.size()};
    p.translate(place.topLeft());
    text.documentLayout()->draw(&p, ink);
  });
  items.last().text = plain.toPlainText();
}

QString Page::words() const {
  QStringList all;
  for (const Item &i : ground + items)
    if (!i.text.isEmpty()) all << QString(i.text).remove('\n');
  return all.join('\n');
}

static const double unit = 100;  // to the millimetre: sizes of type are whole numbers

static void drawText(QPainter &p, const QRectF &r, const QString &text, const Type &type) {
  const QStringList lines = text.split('\n');
  const double high = type.lineHeight() * unit, em = type.size * 0.3528 * unit,
               spare = r.height() - high * lines.size();
  double y = r.top() + (type.align & Qt::AlignTop ? 0 : type.align & Qt::AlignBottom ? spare : spare / 2);
  p.setPen(Qt::black);
  p.setFont(type.font(unit));
  for (const QString &line : lines) {
    const double left = r.width() - widthOf(line, type) * unit;
    const double x = type.align & Qt::AlignRight ? left : type.align & Qt::AlignHCenter ? left / 2 : 0;
    p.drawText(QPointF(r.left() + x, y + (high - em) / 2 + 0.88 * em), line);
    y += high;
  }
}

void Page::paint(QPainter &p, double dotsPerMillimetre) const {
  p.save();
  p.setRenderHints(QPainter::Antialiasing | QPainter::TextAntialiasing);
  p.scale(dotsPerMillimetre / unit, dotsPerMillimetre / unit);
  const double thinnest = 0.45 * unit / dotsPerMillimetre;  // on the screen, too, a line is seen
  for (const Item &i : ground + items) {
    const QRectF r(i.box.x * unit, i.box.y * unit, i.box.width * unit, i.box.height * unit);
    const Border &b = i.border;
    p.setPen(b.line > 0 ? QPen(Qt::black, qMax(b.line * unit, thinnest)) : Qt::NoPen);
    p.setBrush(b.grey > 0 ? QBrush(QColor::fromHsvF(0, 0, float(1 - b.grey))) : QBrush());
    switch (i.kind) {
      case Item::Text: drawText(p, r, i.text, i.type); break;
      case Item::Line: p.drawLine(r.topLeft(), r.bottomRight()); break;
      case Item::Frame: p.drawRoundedRect(r, b.round * unit, b.round * unit); break;
      case Item::Drawing: {
        const double dot = unit * 25.4 / 96;
        p.save();
        p.scale(dot, dot);
        i.draw(p, {r.topLeft() / dot, r.size() / dot});
        p.restore();
      }
    }
  }
  p.restore();
}

Pages operator+(Pages a, const Pages &b) {
  if (a.isEmpty()) return b;
  a.append(b);
  return a;
}

QString Pages::fileName() const {
  const QString name = title + "_" + (subject.isEmpty() ? Clock::today().toString("yyyyMMdd") : subject);
  return QString(name).remove(QRegularExpression(R"([\\/:*?"<>|\s　]+)"));
}

bool Pages::says(const QString &text) const {
  return std::any_of(begin(), end(), [&](const Page &p) { return p.words().contains(text); });
}

QImage Pages::picture(int page, int dotsPerInch) const {
  const double dots = dotsPerInch / 25.4;
  QImage image((at(page).size * dots).toSize(), QImage::Format_RGB32);
  image.fill(Qt::white);
  QPainter p(&image);
  at(page).paint(p, dots);
  return image;
}

// Not as one layout: a printer refuses that whole for its margins of 0, and stays with upright A4.
void Pages::choosePaper(QPagedPaintDevice &device, int page) const {
  const QSizeF size = at(page).size;
  const bool across = size.width() > size.height();
  device.setPageSize(QPageSize(across ? size.transposed() : size, QPageSize::Millimeter));
  device.setPageOrientation(across ? QPageLayout::Landscape : QPageLayout::Portrait);
}

void Pages::print(QPagedPaintDevice &device, int first, int last) const {
  QPainter p;
  for (int i = first; i <= last; ++i) {
    choosePaper(device, i);
    if (!(p.isActive() ? device.newPage() : p.begin(&device)))
      throw std::runtime_error("印刷できません。プリンターの状態を確かめてから、もう一度印刷してください。");
    at(i).paint(p, device.logicalDpiX() / 25.4);
    meanwhile(i + 1 - first, last + 1 - first);
  }
}

void Pages::savePdf(const QString &path) const {
  writeFile(path, [&](QIODevice &file) {
    QPdfWriter pdf(&file);
    pdf.setTitle(title);
    pdf.setResolution(600);
    pdf.setPageMargins({});
    print(pdf, 0, int(size()) - 1);
  });
}

Document::Document(const QString &title, QSizeF paper)
    : Page(paper), every(paper), right(paper.width() - 15), bottom(paper.height() - 15), title(title) {}

void Document::head(const QString &mark, const QList<Fact> &facts, double size) {
  const double corner = 42, line = 4.4;
  const Type small{.size = size > 14 ? 9.0 : 8.0, .align = Qt::AlignRight};
  const Type large{.size = size, .align = Qt::AlignHCenter, .bold = true};
  const double titled =
      every.text({left + corner, 10, right - left - 2 * corner, large.lineHeight() + 1}, title, large);
  y = every.text({right - corner, 9, corner, line}, mark, small);
  for (const Fact &f : facts) {
    if (!f.caption.isEmpty()) every.text({right - 36, y, 17, line}, f.caption, {.size = small.size});
    y = every.text({right - 19, y, 19, line}, f.text, small);
  }
  top = y = qMax(y, titled) + 1.5;
  numberPages();
}

void Document::paragraph(const QString &words, const Type &type) {
  need(brokenAt(right - left, words, type).size() * type.lineHeight());
  y = text({left, y, right - left}, words, type) + 1.5;
}

// It stays on the page of what stands below it.
void Document::subtitle(const QString &words, double below) {
  need(below + 5);
  if (!words.isEmpty()) y = text({left, y, right - left, 5}, words, {.bold = true});
}

void Document::section(const QString &words, const QList<Fact> &given, int across, const Type &type) {
  QList<Fact> all;
  int lines = 1, c = 0;
  for (const Fact &f : given) {  // the last of each line reaches its end
    if (c + f.span > across) {
      all.last().span += across - c;
      c = 0;
      ++lines;
    }
    all << f;
    c += f.span;
  }
  all.last().span += across - c;
  const double high = type.lineHeight() + 1.6;
  subtitle(words, lines * high);
  // All sections' captions are seven letters wide, so that their rules stand below each other.
  y = facts({left, y, right - left, high}, all, across, {}, type,
          widthOf("一二三四五六七", type) + 2 * cellPadding) +
      1.5;
}

void Document::figures(const QString &words, const QList<Fact> &all) {
  const double wide = (right - left) / all.size(), high = 5.4;
  subtitle(words, 2 * high);
  for (int i = 0; i < all.size(); ++i) {
    const double x = left + i * wide;
    cell({x, y, wide, high}, all[i].caption, {.size = 8, .align = Qt::AlignHCenter}, {.grey = captionGrey});
    cell({x, y + high, wide, high}, all[i].text, {.align = Qt::AlignRight});
  }
  y += 2 * high + 2.5;
}

void Document::newPage() {
  meanwhile();
  before << *this;
  items.clear();
  labels = 0;
  if (furtherBottom) bottom = furtherBottom;
  y = top;
}

void Document::repeatAbove() {
  every.items += std::exchange(items, {});
  top = y;
}

void Document::need(double height) {
  if (y + height > bottom + 0.01) newPage();
}

Box Document::label(double width, double height) {
  const double slack = 1;  // the last labels end at the sheet's edge
  const int across = qMax(1, int((right - left + slack) / width)),
            down = qMax(1, int((bottom - top + slack) / height));
  if (labels == across * down) newPage();
  const Box place{left + labels % across * width, top + labels / across * height, width, height};
  ++labels;
  return place;
}

Document::operator Pages() const {
  Pages all;
  all.title = title;
  all.subject = subject;
  all.append(before);
  if (!items.isEmpty() || (before.isEmpty() && !every.items.isEmpty())) all << *this;
  for (int i = 0; i < all.size(); ++i) {
    Page under = every;
    const Box foot{left, size.height() - 12, right - left, 5};
    if (numbered)
      under.text(foot, QString("%1 / %2").arg(i + 1).arg(all.size()), {.size = 8, .align = Qt::AlignRight});
    if (i) under.text(foot, QString(subject).replace('_', u'　'), {.size = 10});  // the first has it above
    all[i].ground = under.items;
  }
  return all;
}
