#include "password.h"

#include <QPasswordDigestor>
#include <QRandomGenerator>
#include <QStringList>

// Blanks around a password don't count, nor does the width of
// its characters: nobody sees what the input method makes.
static QByteArray digest(const QString &password, const QByteArray &salt, int rounds) {
  const QByteArray plain = password.normalized(QString::NormalizationForm_KC).trimmed().toUtf8();
  return QPasswordDigestor::deriveKeyPbkdf2(QCryptographicHash::Sha256, plain, salt, rounds, 32);
}

// The rounds stand in the hash: raising them leaves the stored ones valid.
QString hashed(const QString &password) {
  constexpr int rounds = 100'000;
  QByteArray salt(16, 0);
  QRandomGenerator::system()->generate(
      reinterpret_cast<quint32 *>(salt.begin()), reinterpret_cast<quint32 *>(salt.end()));
  return QString("pbkdf2 %1 %2 %3")
      .arg(rounds)
      .arg(salt.toBase64(), digest(password, salt, rounds).toBase64());
}

bool matches(const QString &password, const QString &hash) {
  const QStringList parts = hash.split(' ');
  const int rounds = parts.value(1).toInt();
  if (parts.size() != 4 || parts[0] != "pbkdf2" || rounds < 1) return false;
  const QByteArray kept = QByteArray::fromBase64(parts[3].toLatin1());
  const QByteArray given = digest(password, QByteArray::fromBase64(parts[2].toLatin1()), rounds);
  if (kept.size() != given.size()) return false;
  int difference = 0;  // looks at every byte, so that the time it takes tells nothing
  for (int i = 0; i < given.size(); ++i) difference |= given[i] ^ kept[i];
  return difference == 0;
}
