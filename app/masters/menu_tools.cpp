#include "menu_tools.h"

#include "activity/doors.h"
#include "app/codes.h"
#include "doors.h"

QString menuHeading() {
  return "担当　" + dmdata.dmKAKU_SYAIN + "　　" + Clock::today().toString("yyyy年M月d日");
}

void focusSignedIn() {
  dmdata.dmSYAIN = dmdata.dmTANTOU_SYAIN = dmdata.dmKAKU_SYAIN;
  dmdata.dmSYAINCODE = dmdata.dmTANTOU_SYAINCODE = dmdata.dmKAKU_SYAIN_CODE;
}

void writeMail(Screen &s) {
  focusSignedIn();
  s.show<TMAIL_SOUFRM>(&s);
}

const MenuBoxes myself{.give = [] {
  focusSignedIn();
  return Parameters{{"STAFF", dmdata.dmKAKU_SYAIN_CODE}};
}};

Command allowed(Right right, Command open) {
  return [=](Screen &s) {
    const auto lacks = [right](Right which, qint64 held) { return right == which && held == Access::Denied; };
    refuseAny({
        {lacks(Right::Sales, dmdata.dmEIGIXYOU_KENGEN),
            "営業マネージメントMENUのアクセス権限が、ありません。"},
        {lacks(Right::Accounting, dmdata.dmKEIRI_KENGEN), "経理内容アクセス権限が、ありません。"},
        {lacks(Right::Management, dmdata.dmKANRI_KENGEN), "管理内容アクセス権限が、ありません。"},
        {lacks(Right::Maintenance, dmdata.dmMENTE_KENGEN), "メンテナンス権限が、ありません。"},
    });
    open(s);
  };
}

PickedBox staffChoice(const QString &missing) {
  return {"STAFF", show<Tsyainfrm>, dmdata.dmSYAINCODE, dmdata.dmSYAIN, missing, 16};
}

PickedBox signedInStaffChoice(const QString &missing) {
  const PickedBox staff = staffChoice(missing);
  staff.set(dmdata.dmKAKU_SYAIN_CODE, dmdata.dmKAKU_SYAIN);
  return staff;
}

PickedBox supplierChoice(const QString &missing) {
  return {"SUPPLIER", show<TSIIRE_TFRM>, dmdata.dmSIIRESAKI_CODE, dmdata.dmSIIRESAKI_NAME, missing, 30};
}

PeriodBoxes lastDays(int days, HandPeriod hand) {
  return {Clock::today().addDays(-days), Clock::today(), hand};
}

PeriodBoxes monthUpToToday(HandPeriod hand) { return {Clock::today().addMonths(-1), Clock::today(), hand}; }

void asTexts(QDate first, QDate last) {
  dmdata.dmDAY11 = display(first);
  dmdata.dmDAY22 = display(last);
}
