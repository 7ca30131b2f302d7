#include "chosen.h"

#include "app/carried.h"
#include "app/masters/doors.h"
#include "codes.h"
#include "doors.h"

QLineEdit *staffBox(Screen &s, Record &record, const QString &name, const QString &code) {
  const auto pick = [=, &s, &record] {
    if (s.show<Tsyainfrm>(&s)) take(record, 0, {{code, &dmdata.dmSYAINCODE}, {name, &dmdata.dmSYAIN}});
  };
  return s.picked(record, name, pick, 16);
}

QLineEdit *officeBox(Screen &s, Record &record, const QString &name, const QString &code) {
  const auto pick = [=, &s, &record] {
    if (!s.show<Tsysetuitifrm>(&s)) return;
    take(record, 0,
        {{code, &dmdata.dmSYSETU_CODE}, {name, &dmdata.dmSYSSETU_NME}, {"JIGYOSHANO", &dmdata.dmJIGYOSHANO}});
  };
  return s.picked(record, name, pick, 34);
}

QLineEdit *careManagerBox(Screen &s, Record &record, const QString &name, const QString &code,
    const QString &officeCode, const QString &officeMissing) {
  const auto pick = [=, &s, &record] {
    dmdata.dmSYSETU_CODE = record.integer(officeCode);
    if (!dmdata.dmSYSETU_CODE) throw Refused(officeMissing);
    if (s.show<Tkeathontofrm>(&s)) take(record, 0, {{code, &dmdata.dmKEAMANECODE}, {name, &dmdata.dmKEAMANENAME}});
  };
  return s.picked(record, name, pick, 20);
}

QWidget *bankBoxes(Screen &s, Record &record, const BankColumns &c, const QString &payment) {
  const auto pick = [=, &s, &record] { searchBank(s, record, c); };
  const auto takeOff = [=, &record] {
    for (const QString &column : {c.code, c.name, c.branchCode, c.branchName}) record.set(column, {});
  };
  QWidget *code = s.fixed(record, c.code, 5);
  QLineEdit *name = s.picked(record, c.name, pick, 24);
  s.follow(record, name, [=, &record] {
    name->setFocusPolicy(record.integer(payment) == PaymentWay::Debit ? Qt::StrongFocus : Qt::ClickFocus);
  });
  return s.row({code, name, s.fixed(record, c.branchCode, 4), s.fixed(record, c.branchName, 20),
      s.aside("銀行検索", pick), s.aside("銀行取消", takeOff), nullptr});
}

using Choice = std::optional<std::pair<Value, QString>>;

Search searchByStaff(const QString &code) {
  return {"担当", code, "担当が、選択されていません", [](Screen &s) {
            return s.show<Tsyainfrm>(&s) ? Choice({dmdata.dmSYAINCODE, dmdata.dmSYAIN}) : Choice();
          }};
}

Search searchByOffice(const QString &code) {
  return {"事業者", code, "施設が、選択されていません", [](Screen &s) {
            return s.show<Tsysetutfrm>(&s) ? Choice({dmdata.dmSYSETU_CODE, dmdata.dmSYSSETU_NME}) : Choice();
          }};
}

Search searchByCareManager(const QString &code) {
  return {"ケアマネ", code, "ケアマネが、選択されていません", [](Screen &s) {
            return s.show<Tkeathonfrm>(&s) ? Choice({dmdata.dmKEAMANECODE, dmdata.dmKEAMANENAME}) : Choice();
          }};
}

Search searchBySupplier(const QString &code) {
  return {"仕入先", code, "仕入先が、選択されていません", [](Screen &s) {
            return s.show<TSIIRE_TFRM>(&s) ? Choice({dmdata.dmSIIRESAKI_CODE, dmdata.dmSIIRESAKI_NAME}) : Choice();
          }};
}

Search searchByBusiness() {
  return {"件名", "KENMEI_F", "件名が、選択されていません", [](Screen &s) {
            return s.show<Tkenmeifrm>(&s) ? Choice({dmdata.dmKENMEI_F, dmdata.dmKENMEI}) : Choice();
          }};
}
