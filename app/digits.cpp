#include "digits.h"

#include <QRegularExpression>

void confirmDigits(Transaction &t, const QString &name, int digits, const Value &typed, const Value &before,
    const QString &column) {
  const QString number = display(typed).trimmed();
  const QRegularExpression whole(QString("^[0-9]{%1}$").arg(digits));
  if (typed == before || number.isEmpty() || whole.match(number).hasMatch()) return;
  t.confirm(name + "確認",
      QString("%1は、%2桁の数字です。「%3」で請求すると、国保連から返戻されます。\nこのまま登録しますか。")
          .arg(name)
          .arg(digits)
          .arg(number),
      column);
}

void confirmDigits(
    Transaction &t, const QString &name, int digits, const RowSet &rows, const QString &column) {
  for (int i = 0; i < rows.size(); ++i)
    if (rows.isNew(i)) confirmDigits(t, name, digits, rows[i][column], {}, column);
  for (const Edited &row : rows.edited())
    confirmDigits(t, name, digits, row[column], row.was[column], column);
}
