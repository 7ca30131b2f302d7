// Screens that others open before they exist. Building one takes its line out; when none is left, the house is
// finished. The linker objects to a name that is built and still here, or neither.
#include <QMessageBox>

#include "activity/doors.h"
#include "analytics/doors.h"
#include "app/masters/doors.h"
#include "claims/monthly/doors.h"
#include "claims/reclaims/doors.h"
#include "customers/doors.h"
#include "payments/doors.h"
#include "purchasing/doors.h"
#include "renovation/doors.h"
#include "rental/delivery/doors.h"
#include "rental/lines/doors.h"
#include "rental/vouchers/doors.h"
#include "sales/doors.h"

static bool tell(QWidget *owner) {
  QMessageBox::information(owner, "お知らせ", "この画面は、まだ使用できません。");
  return false;
}

#define NOT_BUILT(T)              \
  template <>                     \
  bool show<T>(QWidget * owner) { \
    return tell(owner);           \
  }

// app

// customers

// rental/vouchers

// rental/lines

// rental/delivery

// payments

// sales

// renovation

// purchasing

// activity

// analytics

// claims/monthly
