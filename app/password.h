// Passwords are kept as salted hashes: SYAIN.PASSWORD can't be turned back.
#pragma once
#include <QString>

constexpr int longestPassword = 15;

QString hashed(const QString &password);
bool matches(const QString &password, const QString &hash);  // never with an empty hash
