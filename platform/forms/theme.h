// The look of every window: one font, calm colours, a warm ground under the box that has the cursor.
#pragma once
class QApplication;
class QPushButton;

void dress(QApplication &);
bool dense();  // the screen is a laptop's: boxes stand closer together

// Screen::button knows the usual captions ("登録", "終了", "…削除"); these are for the others.
QPushButton *saving(QPushButton *);    // filled with the house's green
QPushButton *deleting(QPushButton *);  // red letters
