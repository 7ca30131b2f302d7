// What the code tables call their codes, for boxes, lists and papers. Each is one query.
#pragma once
#include "platform/database/row_set.h"

Choices careLevels();           // NINTEI_F
Choices certificationStates();  // NIN_SINSEI_F
Choices insurerNames();         // HOKENNO
Choices carePlanMakers();       // KEAPLAN_F
Choices payers();               // HIYOU_F
Choices publicAssistance();     // SEIKATUHOGO_F
Choices paymentWays();          // SIHARAI_F
Choices paymentKindNames();     // NYUKINSYURUI_F
Choices sexes();                // SEIBETU_F
Choices yesOrNo();
Choices scheduleKinds();  // BUNRUI_F
Choices deliveryKinds();  // HAISOU_F
Choices userRemarks();    // BI_CODE, and none
