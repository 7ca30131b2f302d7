// One preview for everything that is printed: turn the pages, zoom, print, save as PDF. It needs no printer.
#pragma once
#include "document.h"
class QWidget;

// Returns when it is closed, and tells whether anything was printed or saved. Refuses to open inside a save.
bool preview(QWidget *owner, const Pages &);

// What it says is stored by now, but nobody hears of it without this paper: asks where nothing was printed.
void previewToSend(QWidget *owner, const Pages &);

// Whether papers count as issued from now on, before that is written. Where nothing was printed, it asks.
bool countAsIssued(QWidget *owner, bool printed);

inline const Pages *previewed = nullptr;  // what the preview shows while it is open, for tests and pictures
