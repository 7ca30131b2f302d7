// A password is set on purpose: typed twice, and never shown.
#pragma once
#include <QString>
#include <QWidget>
#include <optional>
class Transaction;

// Gives its hash; nothing when the screen is closed without one.
std::optional<QString> askNewPassword(
    QWidget *owner, const QString &title, const QString &whose, const QString &note);

// Ends every save of rights and passwords: without a maintainer, nobody could give them again.
void keepAMaintainer(Transaction &);
