#include "comma_text.h"

#include <iconv.h>

#include <QFile>
#include <QFileInfo>
#include <QScopeGuard>

#include "database/row_set.h"

QStringList commaFields(const QString &line) {
  QStringList fields;
  qsizetype at = 0;
  const auto is = [&](QChar c) { return at < line.size() && line[at] == c; };
  const auto skipBlanks = [&] {
    while (at < line.size() && line[at] <= ' ') ++at;
  };
  for (skipBlanks(); at < line.size();) {
    QString field;
    if (is('"')) {
      for (++at; !is('"') || (++at, is('"')); field += line[at++])
        if (at == line.size()) throw Refused("引用符が、閉じられていません。");
    } else {
      while (at < line.size() && line[at] > ' ' && !is(',')) field += line[at++];
    }
    fields << field;
    skipBlanks();
    if (!is(',')) continue;
    ++at;
    skipBlanks();
    if (at == line.size()) fields << QString();
  }
  return fields;
}

static QString decoded(iconv_t decoder, QByteArray bytes) {
  QByteArray text(3 * bytes.size(), 0);
  char *from = bytes.data(), *to = text.data();
  size_t left = bytes.size(), room = text.size();
  if (bytes.contains('\0') || iconv(decoder, &from, &left, &to, &room) == size_t(-1))
    throw Refused("シフトJISとして読めない文字があります。");
  return QString::fromUtf8(text.constData(), text.size() - qsizetype(room));
}

void readCommaText(const QString &path, const std::function<void(const QStringList &)> &take) {
  const QString name = "「" + QFileInfo(path).fileName() + "」";
  QFile file(path);
  const QByteArray all = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
  if (file.error())
    throw Refused(name + "を読み込めません。ファイルがあるか、読み取りが許されているかを確かめてください。");
  const iconv_t decoder = iconv_open("UTF-8", "CP932");
  if (decoder == iconv_t(-1)) throw std::runtime_error("この端末には、シフトJISの変換表がありません。");
  const auto close = qScopeGuard([=] { iconv_close(decoder); });
  int number = 0;
  for (const QByteArray &line : all.split('\n')) try {
      ++number;
      const QStringList fields = commaFields(decoded(decoder, line));
      if (!fields.isEmpty()) take(fields);
    } catch (const Refused &e) {
      throw Refused(QString("%1の%2行目：%3").arg(name, QString::number(number), e.what()));
    }
}
