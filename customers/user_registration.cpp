// Registers a new user: his codes are his as soon as the screen opens.
#include "app/code_names.h"
#include "app/codes.h"
#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "app/numbers.h"
#include "app/postal.h"
#include "codes.h"
#include "customer.h"
#include "doors.h"
#include "handover.h"
#include "registration.h"
#include "user.h"
#include "user_fields.h"

namespace {
class Registration : public Screen {
public:
  explicit Registration(QWidget *owner);

private:
  Record user{"HON_MASTER"};

  void start();
  QWidget *paymentPage();
  void close();
};

Registration::Registration(QWidget *owner) : Screen(owner, "利用者カード登録") {
  nameCodes(user);
  start();
  addRegistrationRules(user);

  QWidget *person = personPage(*this, user, true), *condition = conditionPage(*this, user);
  arrange(column({userHead(*this, user, [this] { close(); }),
      userTabs(*this, user,
          {{"本人基本情報", person}, {"身体状況", condition}, {"支払・請求先情報", paymentPage()}})}));
  focus("NAME");
}

void Registration::start() {
  user.start();
  for (const char *code : {"HON_CODE", "SHON_CODE"}) user.set(code, drawn(newCode));
  user.set("SYAINCODE", dmdata.dmSYAINCODE);
  user.set("SYAIN", dmdata.dmSYAIN);
  user.set("SYISETU_CODE", dmdata.dmSYSETU_CODE);
  user.set("SISETU_NAME", dmdata.dmSYSSETU_NME);
  user.set("JIGYOSHANO", dmdata.dmJIGYOSHANO);
  user.set("NYURIXYOKU_DAY", Clock::today());
}

QWidget *Registration::paymentPage() {
  QWidget *conditions = panel("介護保険・生活保護適用内容",
      {
          {"介護保険", choice(user, "HIYOU_F", payers())},
          {"保険負担率", row({box(user, "HOKEN_RITU", 4), note("％"), nullptr})},
          {"区分", fixed(user, "YOBOU", 24)},
          {"生活保護", choice(user, "SEIKATUHOGO_F", publicAssistance())},
          {"公費負担率", row({box(user, "KOUHI_RITU1", 4), note("％"), nullptr})},
          {"公費負担率2", row({box(user, "KOUHI_RITU2", 4), note("％"), nullptr})},
          {"受給者番号", box(user, "JIXYUKIXYUUSYA_NO", 8)},
          {"負担者番号", box(user, "FUTANSYA_NO", 9)},
      },
      3);
  QWidget *billing = billingFields(*this, user, true);
  QWidget *payment =
      panel("レンタル利用者負担分支払", {
                                            {"支払い方法", choice(user, "SIHARA_F", paymentWays())},
                                            {"請求者メモ", memo(user, "SMEMO", 2), 2},
                                        });
  return column({conditions, billing, payment, accountFields(*this, user), nullptr});
}

void Registration::close() {
  save([&](Transaction &t) { saveCard(t, user); }, [&] { handUser(user.row()); });
}
}  // namespace

SCREEN(Ttourokufrm) { return Registration(owner).exec() == QDialog::Accepted; }
