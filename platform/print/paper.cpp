#include "paper.h"
#include <QPainter>
#include <QPrintPreviewDialog>
#include <QPrinter>

void print(QPagedPaintDevice &device, const Paper &paper) {
  const RowSet &rows = paper.rows;
  QPainter p(&device);
  const double mm = device.logicalDpiX() / 25.4, line = 5.5 * mm;
  const QRectF page = p.viewport();
  const QFont text("Noto Sans CJK JP", 8), head("Noto Sans CJK JP", 14, QFont::Bold);

  double wanted = 0;
  for (const Field &f : rows.fields) wanted += f.width;
  const double scale = page.width() / wanted, top = 16 * mm;
  const int perPage = int((page.height() - top - 8 * mm) / line) - 2;  // less the captions and the totals
  const int pages = qMax(1, (rows.size() + perPage - 1) / perPage);

  const auto cells = [&](double y, auto &&content) {
    double x = 0;
    for (int c = 0; c < rows.fields.size(); ++c) {
      const Field &f = rows.fields[c];
      const QRectF cell(x, y, f.width * scale, line), inner = cell.adjusted(mm, 0, -mm, 0);
      const QString s = p.fontMetrics().elidedText(content(c), Qt::ElideRight, int(inner.width()));
      p.drawText(inner, Qt::AlignVCenter | (f.look == Look::Plain ? Qt::AlignLeft : Qt::AlignRight), s);
      x += cell.width();
    }
    p.drawLine(QPointF(0, y + line), QPointF(page.width(), y + line));
  };

  p.setPen(QPen(Qt::black, 0.1 * mm));
  for (int n = 0; n < pages; ++n) {
    if (n) device.newPage();
    p.setFont(head);
    p.drawText(QRectF(0, 0, page.width(), 8 * mm), Qt::AlignCenter, paper.title);
    p.setFont(text);
    p.drawText(QRectF(0, 8 * mm, page.width(), 6 * mm), Qt::AlignLeft | Qt::AlignVCenter, paper.period);
    p.drawText(QRectF(0, page.height() - 6 * mm, page.width(), 6 * mm), Qt::AlignCenter,
        QString("%1 / %2").arg(n + 1).arg(pages));
    double y = top;
    p.fillRect(QRectF(0, y, page.width(), line), QColor(230, 230, 230));
    cells(y, [&](int c) { return rows.fields[c].caption; });
    for (int r = n * perPage; r < qMin(rows.size(), (n + 1) * perPage); ++r)
      cells(y += line, [&](int c) { return rows.index(r, c).data().toString(); });
    if (n == pages - 1)
      cells(y += line, [&](int c) {
        const Field &f = rows.fields[c];
        return f.look == Look::Total ? display(rows.total(f.name).rounded(), f.look)
               : c                   ? QString()
                                     : QString("合計 %1件").arg(rows.size());
      });
  }
}

void preview(QWidget *owner, const Paper &paper) {
  QPrinter printer(QPrinter::HighResolution);
  QPrintPreviewDialog dialog(&printer, owner);
  QObject::connect(&dialog, &QPrintPreviewDialog::paintRequested, [&](QPrinter *p) { print(*p, paper); });
  dialog.exec();
}
