// No window is larger than the screen: what has no room scrolls, between the buttons above and below it.
#pragma once
#include <QSize>
class QWidget;

QSize roomFor(const QWidget *window);     // inside its frame
int widthOfTitle(const QWidget *window);  // with the frame's buttons
void fitToScreen(QWidget *window);        // of a window that was arranged
