// The operator's desk: the smallest screen in use, and folders that go when the process ends.
#pragma once

void setUpWorkplace();  // before the QApplication
void beginAnew();       // the firm as it was made, on the test day, nobody signed in, nothing handed over
