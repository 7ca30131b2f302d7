// The operator's desk: the smallest screen in use, and folders that go when the process ends.
#pragma once

void setUpWorkplace();  // before the QApplication
