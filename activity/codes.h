// The codes of the schedule, the daily reports and the mail.
#pragma once
#include <QtGlobal>

namespace ScheduleKind {  // BUNRUI_F
enum Code : qint64 {
  Delivery = 1,
  Renovation = 2,
  Inspection = 3,
  Collection = 4,
  Sales = 5,
  Other = 6,
  Plan = 7
};
}
namespace Activity {  // KOUDOU_CODE, YOTEI_COUDOU_CODE: those that the program itself plans or looks for
enum Code : qint64 {
  RentalDelivery = 1,
  RentalPickup = 2,
  DemoDelivery = 3,
  DemoPickup = 4,
  HalfYearInspection = 7,
  RentalCollection = 8,
  SaleDelivery = 35,
  WorksStart = 37,
  FirstInspection = 38,
  SaleCollection = 45,
  RenovationCollection = 46
};
}
namespace ScheduleSource {  // RENDAN_F of a schedule item; empty when it was entered by hand
enum Code : qint64 { Voucher = 1, RunningRental = 2, Claim = 3 };
}
namespace Planned {  // J_F of a schedule item; a daily report's line has No in place of Ordinary
enum Code : qint64 { No = 0, ByActionPlan = 1, Ordinary = 2 };
}
namespace ScheduleItem {  // N_F
enum Code : qint64 { Standing = 1 };
}
namespace InspectionTie {  // TENKEN_F: whether TENKEN_NO names an inspection
enum Code : qint64 { None = 1, Tied = 2 };
}
namespace Mail {  // DOKU_F
enum Code : qint64 { Unread = 1, Read = 2 };
}
namespace MailSubject {  // KENMEI_F of a mail; for the composer in dmMAIL_KENMEI_F
enum Code : qint64 {
  Voucher = 8,
  User = 11,
  Office = 12,
  CareManager = 13,
  DailyReport = 27,
  SalePayment = 28,  // or a renovation's
  RentalPayment = 29,
  FederationPayment = 30,
  CreditPayment = 31,
  MonthStart = 32,
  MidMonth = 33,
  MonthEnd = 34,
  PlanProgress = 35,
  PriceChanged = 36,
  WrongProduct = 37
};
}
namespace MailTurn {  // HEN_F
enum Code : qint64 { New = 1, Reply = 2 };
}
namespace Addressing {  // HB_F of a mail
enum Code : qint64 { Everybody = 1, Department = 2, Named = 3 };
}
namespace PlanStage {  // DAN_F of a plan's saved lines, DEN_DAN_F of a mail about a plan
enum Code : qint64 { MonthStart = 1, MidMonth = 2, MonthEnd = 3, Progress = 4 };
}
namespace PlanState {  // SYOUNIN_F, SYOUHIN_F2, SYOUNIN_F3: of a plan and its two later reports
enum Code : qint64 { Draft = 1, Requested = 2, RequestedAgain = 4, SentBack = 5, Approved = 6 };
}
namespace PlanTarget {  // dmCRE_F for a plan's new line: where its target comes from
enum Code : qint64 { Card = 0, Prospect = 5 };
}
namespace MailLink {  // NIXTUPOU_F; for the composer in dmRENDAN_F
enum Code : qint64 { DailyReport = 1, Voucher = 2, Payment = 3, Plan = 4, Card = 5 };
}
namespace MailSource {  // DEN_DAN_F of a mail about a voucher or a payment; for the composer in dmBUNRUI_F
enum Code : qint64 { Voucher = 1, ServiceRecord = 3, ClaimMonth = 4, RunningRental = 5 };
}
namespace MailPayment {  // NYU_KEN_F
enum Code : qint64 { SaleOrRenovation = 1, Rental = 2, Federation = 3 };
}
namespace ProspectScope {  // dmSYOUNIN_F for the analysis by item: whose prospects, and whether of one month
enum Code : qint64 { Company = 2, CompanyMonth = 3, Staff = 4, StaffMonth = 5 };
}
