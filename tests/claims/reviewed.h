// The small firm whose claims the federation reviews and pays.
#pragma once
#include "claims/review/review.h"
#include "payments/federation/federation_payment.h"
#include "tests/claims/firm.h"

namespace claimTests {
using enum ReviewStep;

struct Reviewed : Claim {
  static void write(auto &&what) {
    on(Clock::today(), [&](Transaction &t) { what.write(t); });
  }
  static void sheet(Month m, const Parameters &totals) {
    ReviewSheet s(m);
    put(s, 0, totals + Parameters{{"TOU_SYAIN_CODE", 1}});
    write(s);
  }
  static Rows offered(ReviewStep step, Month m) {
    const Offer o = offeredFor(step, m);
    return connection->rows(o.rows, o.with);
  }
  static void add(Registration &r, User user, const Parameters &decision = {}) {
    DecisionLine line(r.step);
    for (const Row &each : offered(r.step, r.sheet.month))
      if (each.integer("HON_CODE") == user) line.concern(each);
    if (r.step <= UnitChanges) line.set("NAIYOU", "審査");
    if (r.step == Withdrawals) line.set("KAGO_J_CODE", WithdrawalReason::WrongClaim);
    put(line, 0, decision);
    r.put(line);
  }
  static void decide(ReviewStep step, Month m, User user, const Parameters &decision = {}) {
    Registration r(step, m);
    add(r, user, decision);
    write(r);
  }
  static qint64 applyForWithdrawal(QDate day, User user) {  // gives its units
    Record application("SINSA_ZOUGEN_NAIYOU");
    startApplication(application, recordOf(user, may));
    giveReason(application, WithdrawalReason::WrongClaim);
    on(day, [&](Transaction &t) { storeApplication(t, application); });
    return application.integer("TANI");
  }
  static QString confirming(Month m) {
    return refusal(Clock::today(), [&](Transaction &t) { confirmReview(t, m); });
  }
  static qint64 lineOf(User user, Verdict::Code kind) {
    return connection->integer(
        "select max(NO_ID) from SINSA_ZOUGEN_NAIYOU where HON_CODE = :USER and HENREI_F = :KIND",
        {{"USER", user}, {"KIND", kind}});
  }
  static void federationPays(Month reviewed) {
    const QDate day = reviewed.last().addDays(27);
    on(day, reopenSteps);
    on(day, [&](Transaction &t) { Payments::registerBreakdown(t, reviewed); });
    on(day, [&](Transaction &t) { Payments::confirmNotice(t, reviewed + 1); });
    on(day, [&](Transaction &t) { Payments::bookFederationPayment(t, reviewed + 1, day); });
  }
  static QString openCases() {
    return rows("select right(NAME, 1), HENREI_F from SINSA_MIKETU order by 1, 2");
  }
};

}  // namespace claimTests
