#include "kana.h"

#include <QHash>

QString fullWidthKana(const QString &text) {
  QString s = text.normalized(QString::NormalizationForm_KC);
  for (QChar &c : s)
    if (c >= u'ぁ' && c <= u'ゖ') c = QChar(c.unicode() + 0x60);
  return s;
}

static QString withoutSmall(QString s) {
  static const QString small = "ァィゥェォッャュョヮ", large = "アイウエオツヤユヨワ";
  for (QChar &c : s)
    if (const int i = small.indexOf(c); i >= 0) c = large[i];
  return s;
}

QString folded(const QString &text) { return withoutSmall(fullWidthKana(text)).remove(' ').toUpper(); }
QString bankKana(const QString &text) { return halfWidthKana(withoutSmall(fullWidthKana(text))); }

QString halfWidthKana(const QString &text) {
  static const QHash<QChar, QString> narrow = [] {
    QHash<QChar, QString> all;
    for (ushort c = 0xFF61; c <= 0xFF9D; ++c) {
      const QString half(1, QChar(c));
      all.insert(half.normalized(QString::NormalizationForm_KC)[0], half);
      for (ushort mark : {0xFF9E, 0xFF9F}) {  // ｶﾞ is one character in full width
        const QString marked = half + QChar(mark), whole = marked.normalized(QString::NormalizationForm_KC);
        if (whole.size() == 1) all.insert(whole[0], marked);
      }
    }
    return all;
  }();
  QString out;
  for (QChar c : fullWidthKana(text)) out += narrow.value(c, QString(c));
  return out;
}
