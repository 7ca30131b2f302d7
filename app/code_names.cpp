#include "code_names.h"

Choices careLevels() { return choices("select NINTEI_F, NINTEI from NINTEI_T order by 1"); }
Choices certificationStates() { return choices("select CODE, SINSEI from SINSEI_T order by 1"); }
Choices insurerNames() { return choices("select HOKENNO, HOKENSYA_NAME from HOKEN_T order by 1"); }
Choices carePlanMakers() { return choices("select CODE, KEA_PLAN from KEA_PLAN_T order by 1"); }
Choices payers() { return choices("select RIYOU_CODE, RIYOU from RIYOU_T order by 1"); }
Choices publicAssistance() { return choices("select RIYOU_CODE, RIYOU from SEIKATUHOGO_T order by 1"); }
Choices paymentWays() { return choices("select SIHARAI_F, SIHARAI from SIHARAI_T order by 1"); }
Choices paymentKindNames() { return choices("select KNYUKIN_F, NYUKINSYURUI from NYUKIN_T order by 1"); }
Choices sexes() { return choices("select SEIBETU_F, SEIBETU from SEIBETU_T order by 1"); }
Choices yesOrNo() { return choices("select ARICODE, ARINASI from ARINASI_T order by 1"); }
Choices scheduleKinds() { return choices("select BUNRUI_F, BUNRUI from YOTEI_BUNRUI order by 1"); }
Choices deliveryKinds() { return choices("select CODE, HAISOU_KUBUN from HAISOU_KUBUNT order by 1"); }

Choices userRemarks() {
  Choices all = choices("select CODE, NAIYOU from BIKOU_T order by 1");
  all.prepend({Value(), {}});  // a remark that no longer holds is taken back
  return all;
}
