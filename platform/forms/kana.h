// Japanese text typed in any width, for searches and readings.
#pragma once
#include <QString>

QString halfWidthKana(const QString &);  // "ミズホ", "みずほ" -> "ﾐｽﾞﾎ"; the rest keeps its half-width form
QString fullWidthKana(const QString &);  // "ﾐｽﾞﾎ", "みずほ" -> "ミズホ"
QString bankKana(const QString &);  // half-width without small letters, as banks write their readings: "ﾕｳﾁﾖ"
QString folded(const QString &);  // one form for all widths, kana and cases, to compare by
