#include "chosen.h"

#include "app/carried.h"
#include "app/masters/doors.h"
#include "customers/codes.h"
#include "customers/doors.h"

void bindTo(Record &record, const QString &owner, const QStringList &columns) {
  const auto other = std::make_shared<bool>(false);
  record.check(owner, [=](const Row &now, const Value &next) { *other = next != now[owner]; });
  record.rule(owner, [=, &record] {
    if (!std::exchange(*other, false) || isEmpty(record[columns.first()])) return;
    for (const QString &column : columns) record.unchecked([&] { record.set(column, {}); });
  });
}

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
    refuseAny({needs(record, officeCode, officeMissing)});
    dmdata.dmSYSETU_CODE = record.integer(officeCode);
    if (s.show<Tkeathontofrm>(&s))
      take(record, 0, {{code, &dmdata.dmKEAMANECODE}, {name, &dmdata.dmKEAMANENAME}});
  };
  bindTo(record, officeCode, {code, name});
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

Search searchByStaff(const QString &code) {
  return searchByPicker(
      "担当", code, "担当が、選択されていません", show<Tsyainfrm>, dmdata.dmSYAINCODE, dmdata.dmSYAIN);
}

Search searchByOffice(const QString &code) {
  return searchByPicker("事業者", code, "施設が、選択されていません", show<Tsysetutfrm>, dmdata.dmSYSETU_CODE,
      dmdata.dmSYSSETU_NME);
}

Search searchByCareManager(const QString &code) {
  return searchByPicker("ケアマネ", code, "ケアマネが、選択されていません", show<Tkeathonfrm>,
      dmdata.dmKEAMANECODE, dmdata.dmKEAMANENAME);
}

Search searchBySupplier(const QString &code) {
  return searchByPicker("仕入先", code, "仕入先が、選択されていません", show<TSIIRE_TFRM>,
      dmdata.dmSIIRESAKI_CODE, dmdata.dmSIIRESAKI_NAME);
}

Search searchByBusiness() {
  return searchByPicker(
      "件名", "KENMEI_F", "件名が、選択されていません", show<Tkenmeifrm>, dmdata.dmKENMEI_F, dmdata.dmKENMEI);
}
