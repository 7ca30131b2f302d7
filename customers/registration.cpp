#include "registration.h"

#include "app/codes.h"
#include "user.h"
#include "user_fields.h"

void addRegistrationRules(Record &user) {
  bindTerms(user);
  limitNumbers(user);
  const auto rentalFollows = [&user] {  // from the care level and who pays
    const auto kind = rentalKind(user.text("NINTEI_F"));
    if (!kind || user.integer("HIYOU_F") !=
                     (kind->YOBOU_F == ServiceKind::SelfPay ? CostClass::SelfPay : CostClass::Insured))
      return;
    user.set("YOBOU_F", kind->YOBOU_F);
    user.set("YOBOU", kind->YOBOU);
  };
  user.rule("NINTEI_F", rentalFollows);
  user.rule("HIYOU_F", rentalFollows);
  user.rule("NINTEI_F", [&user] { user.set("GENDO_TANI", unitLimit(user.text("NINTEI_F"))); });
}

void finishRegistration(Record &user) {
  checkUser(user, true);
  user.set("HIHOKENNNO", insuredNumber(user.text("HIHOKENNNO")));
}
