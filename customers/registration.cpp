#include "registration.h"

#include "app/codes.h"
#include "user.h"
#include "user_fields.h"

void addRegistrationRules(Record &user) {
  bindTerms(user);
  limitNumbers(user);
  followRentalKind(user);
  user.rule("NINTEI_F", [&user] { user.set("GENDO_TANI", unitLimit(user.text("NINTEI_F"))); });
}

void finishRegistration(Record &user) {
  checkUser(user, true);
  user.set("HIHOKENNNO", insuredNumber(user.text("HIHOKENNNO")));
}
