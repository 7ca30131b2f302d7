// One transaction for a person, who is told when it fails. When the answer to its commit is lost, nothing
// goes on before the server has said what became of it, or he gives up waiting.
#pragma once
#include "../database/database.h"
class QWidget;

enum class Fate { Stored, Undone, Unknown };

// What was typed stays on screen after a failure, and is gone if he gives up waiting.
enum class Typed { Yes, No };

Fate storeOrTell(QWidget *owner, const QString &title, Typed, const std::function<void(Transaction &)> &work);

// A run with which a screen begins, before there is anything to show. Unless it is stored, none opens.
bool completeRun(QWidget *owner, const QString &title, const std::function<void(Transaction &)> &run);
