#include "registration.h"

#include "app/codes.h"
#include "user.h"

void addRegistrationRules(Record &user) {
  bindTerms(user);
  limitNumbers(user);
  followRentalKind(user);
  user.rule("NINTEI_F", [&user] { user.set("GENDO_TANI", unitLimit(user.text("NINTEI_F"))); });
}
