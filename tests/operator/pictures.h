// Pictures of screens by name, filled from the sample firm: build/tests --pictures FOLDER [NAME …]
//   PICTURE(Thenkoufrm, dmdata.dmHON_CODE = 3);
//   PICTURE(Trentarusinkiuketukefrm, {}, {press("利用者"), choose("山田 花子")});
// A screen with tabs gives a picture a tab, a print one a page.
#pragma once
#include "app/doors.h"
#include "operator.h"

struct Scene {  // the way to a picture, which the walk takes too
  QString name;
  std::function<void()> prepare, open;
  QList<Step> steps = {};
  void set()
      const;  // the sample firm as it was made, its first staff member signed in, then what is to be prepared
};
QList<Scene> &scenes();

struct Picture {
  Picture(
      const char *name, std::function<void()> prepare, std::function<void()> open, QList<Step> steps = {});
};
int takePictures(const QString &folder, QStringList names);  // all without a name; gives the exit code

#define PICTURE(T, prepare, ...)    \
  static const Picture picture_##T( \
      #T, [] { prepare; }, [] { ::show<T>(nullptr); } __VA_OPT__(, ) __VA_ARGS__)
