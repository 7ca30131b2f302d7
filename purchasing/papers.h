// What the lists of orders, purchases and payments need for their papers.
#pragma once
#include "app/staff.h"
#include "platform/forms/list_paper.h"

inline QString supplierName(qint64 code) {
  return choices("select SIIRESAKICODE, SIIRESAKI_NAME from SIIRE_T").text(code);
}
