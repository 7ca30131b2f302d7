// The codes of the customers' cards. Vouchers, their lines and the claims copy them.
#pragma once
#include <QtGlobal>

namespace CostClass {  // HIYOU_F: who bears the cost
enum Code : qint64 { Insured = 1, AppliedFor = 2, SelfPay = 3 };
}
namespace ServiceKind {  // YOBOU_F
enum Code : qint64 { Care = 1, Prevention = 2, SelfPay = 3 };
}
namespace Assistance {  // SEIKATUHOGO_F: public funds pay nothing, what the insurance leaves, or all
enum Code : qint64 { None = 1, BesideInsurance = 2, Alone = 3 };
}
namespace Target {  // TAISXYOU_CODE, TAISYOU_CODE, TAISYOU: whom a visit, a prospect or a mail is about
enum Code : qint64 { User = 1, Office = 2, CareManager = 3, InHouse = 4, Supplier = 5, Other = 6 };
}
namespace Suspension {  // STOP_F of a user
enum Code : qint64 { None = 0, Suspended = 1, Resumed = 2 };
}
namespace Renting {  // REN_F of a user
enum Code : qint64 { Ended = 1, Running = 2 };
}
namespace Certification {  // NIN_SINSEI_F
enum Code : qint64 { Certified = 1, Pending = 2 };
}
namespace PaymentWay {  // SIHARA_F, elsewhere SIHARAI_F; a transfer counts as a debit
enum Code : qint64 { Collection = 1, Debit = 2 };
}
namespace BillingMode {  // TUDOTEIKI_F
enum Code : qint64 { EachTime = 1, Periodic = 2 };
}
namespace Infection {  // KANSEN_F
enum Code : qint64 { Present = 1, None = 2 };
}
namespace UserList {  // dmINSATU_KUBUN: whom the list of users shows
enum Code : qint64 { All = 1, OfStaff = 2, WithRemark = 3 };
}
namespace CareLevel {  // NINTEI_F as a number; the levels of support begin at Support
enum Code : qint64 { None = 1, Support = 11, Care1 = 21 };
}
