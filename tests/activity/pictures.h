// The picture of a paper or a chart, by the screen and the buttons that lead to it.
#pragma once
#include "tests/operator/pictures.h"

#define PAPER(name, T, prepare, ...) \
  static const Picture paper_##name( \
      #name, [] { prepare; }, [] { ::show<T>(nullptr); }, {__VA_ARGS__})
