// Searches of a list by the staff member, office or care manager that was chosen in its picker.
#pragma once
#include "app/dm_data.h"
#include "app/doors.h"
#include "doors.h"
#include "platform/forms/families.h"

using Choice = std::optional<std::pair<Value, QString>>;

inline Search searchByStaff(const QString &column = "SYAINCODE") {
  return {"担当", column, "担当が、選択されていません", [](Screen &s) {
            return s.show<Tsyainfrm>(&s) ? Choice({dmdata.dmSYAINCODE, dmdata.dmSYAIN}) : Choice();
          }};
}

inline Search searchByOffice(const QString &column = "SYSETU_CODE") {
  return {"事業者", column, "施設が、選択されていません", [](Screen &s) {
            return s.show<Tsysetutfrm>(&s) ? Choice({dmdata.dmSYSETU_CODE, dmdata.dmSYSSETU_NME}) : Choice();
          }};
}

inline Search searchByCareManager(const QString &column = "KEAMANECODE") {
  return {"ケアマネ", column, "ケアマネが、選択されていません", [](Screen &s) {
            return s.show<Tkeathonfrm>(&s) ? Choice({dmdata.dmKEAMANECODE, dmdata.dmKEAMANENAME}) : Choice();
          }};
}
