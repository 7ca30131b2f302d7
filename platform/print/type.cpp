#include "type.h"

#include <QFontMetricsF>
#include <QTextBoundaryFinder>
#include <array>
#include <memory>

QFont Type::font(double pixelsPerMillimetre) const {
  QFont f(mincho ? "Noto Serif CJK JP" : "Noto Sans CJK JP");
  f.setPixelSize(qMax(1, qRound(size * 0.3528 * pixelsPerMillimetre)));
  f.setBold(bold);
  f.setUnderline(underlined);
  f.setKerning(false);
  f.setHintingPreference(QFont::PreferNoHinting);
  return f;
}

namespace {
// Thousands of rows are measured letter by letter: each letter of a face is asked for once.
class Face {
public:
  explicit Face(const Type &t) : metrics(t.font(1000 / (t.size * 0.3528))) { widths.fill(-1); }

  double width(QChar c) {
    if (c.isLowSurrogate()) return 0;
    if (c.isHighSurrogate()) return 1;
    float &w = widths[c.unicode()];
    if (w < 0) w = float(metrics.horizontalAdvance(c) / 1000);
    return w;
  }

private:
  QFontMetricsF metrics;
  std::array<float, 65536> widths;
};

Face &face(const Type &t) {
  static std::unique_ptr<Face> faces[4];
  auto &f = faces[t.bold + 2 * t.mincho];
  if (!f) f = std::make_unique<Face>(Type{.size = 10, .bold = t.bold, .mincho = t.mincho});
  return *f;
}
}  // namespace

double widthOf(const QString &text, const Type &t) {
  Face &f = face(t);
  double widest = 0, w = 0;
  for (QChar c : text) {
    w = c == '\n' ? 0 : w + f.width(c);
    widest = qMax(widest, w);
  }
  return widest * t.size * 0.3528;
}

QStringList brokenAt(double width, const QString &text, const Type &t) {
  QStringList lines;
  Face &f = face(t);
  const double limit = width / (t.size * 0.3528) + 0.001;
  for (const QString &paragraph : text.split('\n')) {
    if (widthOf(paragraph, t) <= width) {
      lines << paragraph;
      continue;
    }
    QTextBoundaryFinder breaks(QTextBoundaryFinder::Line, paragraph);
    int start = 0, at = 0;
    for (double w = 0; at < paragraph.size(); ++at) {
      w += f.width(paragraph[at]);
      if (w <= limit || at == start || paragraph[at].isSpace()) continue;
      breaks.setPosition(at);
      int end = breaks.isAtBoundary() ? at : int(breaks.toPreviousBoundary());
      if (end <= start) end = at;  // a word longer than the line
      lines << paragraph.mid(start, end - start).trimmed();
      start = at = end;
      w = f.width(paragraph[at]);
    }
    lines << paragraph.mid(start);
  }
  return lines;
}

static const double littleSmaller = 0.85;

int linesOf(const QString &text, const Type &type, double width) {
  return !type.prose && widthOf(text, type) * littleSmaller <= width
             ? int(text.count('\n')) + 1
             : int(brokenAt(width, text, type).size());
}

Fitted fitted(const QString &text, const Type &type, double width, double height) {
  Fitted f{{}, type};
  if (const double wanted = widthOf(text, type);
      !type.prose && wanted > width && wanted * littleSmaller <= width)
    f.type.size *= width / wanted * 0.999;
  const double smallest = qMin(f.type.size, qMax(5.0, type.size * 0.6));
  for (;; f.type.size = qMax(smallest, f.type.size - 0.25)) {
    int room = qMax(1, int((height + 0.3) / f.type.lineHeight()));
    if (type.lines) room = qMin(room, type.lines);
    f.lines = brokenAt(width, text, f.type);
    if (f.lines.size() <= room) return f;
    if (f.type.size > smallest) continue;
    f.lines.resize(room);
    QString &last = f.lines.last();
    while (!last.isEmpty() && widthOf(last + "…", f.type) > width) last.chop(1);
    last += "…";
    return f;
  }
}
