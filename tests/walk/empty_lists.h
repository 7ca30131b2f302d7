// A list that was only seen empty has shown nothing: a wrong column or a wrong format is found on a row.
#pragma once
#include <QSet>
#include <QStringList>

QStringList listsNeverFilled(const QSet<QString> &notes);  // from what the walkers noted; a sentence for each
