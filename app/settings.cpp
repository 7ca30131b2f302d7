#include "settings.h"

#include <QCoreApplication>
#include <QDesktopServices>
#include <QDir>
#include <QFileInfo>
#include <QStandardPaths>
#include <QUrl>

#include "platform/database/row_set.h"

static QString own(QStandardPaths::StandardLocation kind) {
  return QStandardPaths::writableLocation(kind) + "/tsue/";
}

QString settingsFile() { return own(QStandardPaths::GenericConfigLocation) + "settings.ini"; }

static Settings defaults() {
  Settings s;
  s.database.database = own(QStandardPaths::GenericDataLocation) + "zemu.fdb";
#ifdef Q_OS_WIN
  s.excelFolder = R"(C:\KOVA\EXCEL\)";
  s.csvFolder = R"(C:\csv\EXCEL\)";
#else
  s.excelFolder = own(QStandardPaths::DocumentsLocation) + "EXCEL/";
  s.csvFolder = own(QStandardPaths::DocumentsLocation) + "csv/";
#endif
  return s;
}

// The file from top to bottom: headings and remarks, and the values with their names.
struct SettingsLine {
  QString text;
  QString *value = nullptr;
};

static QList<SettingsLine> lines(Settings &s) {
  return {
      {"# 変更は、プログラムを開き直すと有効になります。"},
      {""},
      {"[ZEMU]"},
      {"# データベースの場所。サーバーを使う場合は「サーバー名:場所」"},
      {"database", &s.database.database},
      {"user", &s.database.user},
      {"password", &s.database.password},
      {""},
      {"[folders]"},
      {"# 表計算ファイルの保存先"},
      {"excel", &s.excelFolder},
      {"csv", &s.csvFolder},
      {""},
      {"[pages]"},
      {"# オンラインマニュアル（空なら、プログラムに付属のもの）とお問合せのアドレス"},
      {"manual", &s.manualPage},
      {"contact", &s.contactPage},
  };
}

static void write(const QString &path, Settings &s) {
  QDir().mkpath(QFileInfo(path).path());
  QFile f(path);
  if (!f.open(QIODevice::WriteOnly | QIODevice::NewOnly, QFile::ReadOwner | QFile::WriteOwner))
    throw DatabaseError("設定ファイルを作れません。フォルダーに書き込めるか確認してください。\n\n" + path);
  for (const SettingsLine &l : lines(s))
    f.write((l.value ? l.text + " = " + *l.value : l.text).toUtf8() + "\n");
}

Settings readSettings(const QString &path) {
  Settings s = defaults();
  s.file = path;
  if (!QFile::exists(path)) {
    write(path, s);
    return s;
  }
  s.database.database.clear();  // an emptied file must not lead to an old one of this workstation
  QFile f(path);
  if (!f.open(QIODevice::ReadOnly))
    throw DatabaseError("設定ファイルを読めません。読み取りの権限を確認してください。\n\n" + path);
  f.setPermissions(QFile::ReadOwner | QFile::WriteOwner);
  const QList<SettingsLine> known = lines(s);
  int number = 0;
  for (const QString &line : QString::fromUtf8(f.readAll()).split('\n')) {
    ++number;
    const QString text = line.trimmed();
    if (text.isEmpty() || text.startsWith('#') || text.startsWith('[')) continue;
    const qsizetype equals = text.indexOf('=');
    const auto entry = std::find_if(known.begin(), known.end(),
        [&](const SettingsLine &l) { return l.value && l.text == text.left(equals).trimmed(); });
    if (equals < 0 || entry == known.end())
      throw DatabaseError(
          QString("設定ファイルの%1行目が正しくありません。直すか、ファイルの名前を変えてください。"
                  "ファイルがなければ、初めの設定で作り直します。\n\n%2\n%3")
              .arg(number)
              .arg(path, text.left(80)));
    *entry->value = text.mid(equals + 1).trimmed();
  }
  for (QString *folder : {&s.excelFolder, &s.csvFolder})
    if (!folder->endsWith('/') && !folder->endsWith('\\')) *folder += '/';
  if (s.database.database.isEmpty())
    throw DatabaseError(
        QString("設定ファイルに、データベースの場所（database）がありません。\n\n%1\n\n"
                "ほかの端末の設定ファイルから、[ZEMU] の下の行を写してください。1台だけで使う場合は、"
                "次の行を書いてください。\ndatabase = %2")
            .arg(path, defaults().database.database));
  return s;
}

void openPage(const QString &address) {
  if (!QDesktopServices::openUrl(QUrl(address)))
    throw Refused("ブラウザーを開けません。次のページを、ブラウザーで開いてください。\n\n" + address);
}

void openManual() {
  const QString ours = QCoreApplication::applicationDirPath() + "/manual/index.html";
  openPage(settings.manualPage.isEmpty() ? QUrl::fromLocalFile(ours).toString() : settings.manualPage);
}
