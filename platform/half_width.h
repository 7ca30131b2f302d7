// What an input method left in full width, as it is kept: １２ー３ is a number like any other, ² is none.
#pragma once
#include <QString>

inline QString halfWidth(QString s) {
  for (QChar &c : s) c = c == u'　' ? u' ' : c >= u'！' && c <= u'～' ? QChar(c.unicode() - u'！' + u'!') : c;
  return s;
}
