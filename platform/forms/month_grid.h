// A month as a calendar, Sunday to Saturday: each day with
// a few lines of text. The cells share the room there is.
#pragma once
#include <QTableWidget>
#include <functional>

#include "../database/month.h"

class MonthGrid : public QTableWidget {
public:
  explicit MonthGrid(QWidget *parent);

  // The first line stands beside the day's number.
  void turnTo(Month, const std::function<QStringList(QDate)> &lines);
  std::function<void(QDate)> opened;  // by a double-click or Enter on a day

  QDate day() const;  // under the cursor; none in a cell outside the month
  void go(QDate);
  QStringList lines(QDate) const;
  QSize sizeHint() const override;

protected:
  void keyPressEvent(QKeyEvent *) override;

private:
  Month month;
  QTableWidgetItem *cellOf(QDate) const;
  void open();
};
