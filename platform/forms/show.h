// A screen is opened by its name alone. Which names there are, and what goes in and out, the rooms above say.
#pragma once
class QWidget;

template <class T>
bool show(QWidget *owner) = delete;  // true when the person chose or confirmed
