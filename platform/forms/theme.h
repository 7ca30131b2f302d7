// The look of every window: one font, calm colours, a warm ground under the box that has the cursor.
#pragma once
class QApplication;

void dress(QApplication &);
