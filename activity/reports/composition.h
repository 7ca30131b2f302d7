// How working time splits over the kinds of targets, as a pie.
#pragma once
#include <QString>
#include <functional>

#include "app/doors.h"

// Opened only by showComposition()
DOOR(TNIXTUPOUCHARTSINFRM);   // of a new report
DOOR(TNIXTUPOUCHARTHENFRM);   // of a changed one
DOOR(TNIXTUPOUDENCHARTFRM);   // of one that is shown
DOOR(TNIXTUPOUJIXYOUCHFRM);   // of one that is checked, with per cent
DOOR(TNIXTUPOUCHART2frm);     // of a staff member's period
DOOR(TNIXTUPOU_CHARTZENFRM);  // of the firm's, with per cent

// The minutes are asked for by the columns of a report's header.
void showComposition(QWidget *owner, bool (*chart)(QWidget *), const QString &title,
    const std::function<qint64(const QString &)> &minutes);
