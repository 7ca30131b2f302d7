// A pie or bars, drawn alike on screen and on paper. Every part
// is named and hatched, so no colour is needed to read it.
#pragma once
#include <QWidget>

#include "../print/document.h"

struct Chart {
  enum Shape { Pie, Bars } shape = Pie;
  QString title;
  QList<std::pair<QString, qint64>> parts = {};  // only those above 0 are drawn
  QString unit = {};
  bool shares = false;  // each mark tells its per cent, too

  QStringList marks() const;  // of the parts that are drawn
  void paint(QPainter &, const QRectF &) const;
  Pages pages() const;
};

class ChartView : public QWidget {
public:
  using QWidget::QWidget;
  const Chart &chart() const { return shown; }
  void setChart(const Chart &);
  QSize sizeHint() const override { return {720, 460}; }
  QSize minimumSizeHint() const override { return {480, 300}; }

protected:
  void paintEvent(QPaintEvent *) override;

private:
  Chart shown;
};

void showChart(QWidget *owner, const QString &title, const Chart &);  // on a screen of its own, with "印刷"
