// The stages of the walk. With WALK_PART=2/4 a process
// walks that part of each, and leaves notes for the others.
#pragma once
#include "walker.h"

void walkFromTheSignIn(Walker &);
void walkFromThePictures(Walker &);     // and from the screens that no button leads to
const QSet<QString> &notesOfTheWalk();  // of both stages and all parts
QStringList screensNotReached();
