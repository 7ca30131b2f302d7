// Japanese text that is not yet confirmed goes to its own box, once, before the cursor leaves it.
#pragma once
class QApplication;

void watchInputMethod(QApplication &);
