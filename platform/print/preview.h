// One preview for everything that is printed: turn the pages, zoom, print, save as PDF. It needs no printer.
#pragma once
#include "document.h"
class QWidget;

void preview(QWidget *owner, const Pages &);  // returns when it is closed; refuses to open inside a save

inline const Pages *previewed = nullptr;  // what the preview shows while it is open, for tests and pictures
