// A password is set on purpose: typed twice, and never shown.
#pragma once
#include <QString>
#include <QWidget>
#include <optional>

// Gives its hash; nothing when the screen is closed without one.
std::optional<QString> askNewPassword(
    QWidget *owner, const QString &title, const QString &whose, const QString &note);
