// The order of the month's steps.
#include "app/codes.h"
#include "claims/codes.h"
#include "platform/database/row_set.h"
#include "runs.h"

Parameters monthsOf(Month served) {
  const Month claimed = served + 1;
  return {{"NEN", served.year}, {"TUKI", served.month}, {"F", served.first()}, {"L", served.last()},
      {"M_NEN", claimed.year}, {"M_TUKI", claimed.month}, {"M_FIRST", claimed.first()},
      {"M_LAST", claimed.last()}};
}

static QString nextStep(const Cycle &c) {
  const QString month = c.serviceMonth().text();
  const QString afterwards = awaitsTables(c, c.serviceMonth()) ? "実績表印刷" : "請求データ作成";
  if (c.confirmed()) return "次の処理は、" + month + "提供分の「" + afterwards + "」です。";
  const QString from = Month::current() < c.claimMonth() ? "（" + c.claimMonth().text() + "1日から）" : "";
  return "次の処理は、" + month + "提供分の「レンタル実績確定」です" + from + "。";
}

void requireConfirmable(const Cycle &c, Month served) {
  refuseAny({
      {served <= c.lastConfirmed(), served.text() + "提供分は、確定済みです。\n" + nextStep(c)},
      {served > c.serviceMonth() || served >= Month::current(),
          served.text() + "提供分は、まだ確定できません。\n" + nextStep(c)},
  });
}

void requireBuildable(const Cycle &c, Month served) {
  refuseAny({
      {served < c.serviceMonth(), served.text() + "提供分の請求データは、作成済みです。\n" + nextStep(c)},
      {served > c.lastConfirmed(), served.text() + "提供分は、確定されていません。\n" + nextStep(c)},
  });
}

static bool reviewed(Transaction &t, Month claimed) {
  return t.integer(
      "select count(*) from SINSA_ZOUGEN_MASTER"
      " where M_NEN = :NEN and M_TUKI = :TUKI and S_KAKUNIN_F = :DONE",
      {{"NEN", claimed.year}, {"TUKI", claimed.month}, {"DONE", CycleStep::Done}});
}

void reopenSteps(Transaction &t) {
  const Cycle c = Cycle::locked(t);
  const Month built = c.serviceMonth(), review = c.month("SINSA"),
              shown = qMax(c.month("MM"), qMin(review, built));
  const Parameters given{{"PENDING", CycleStep::Pending}, {"OPEN", PaymentRound::Open}, {"NEN", shown.year},
      {"TUKI", shown.month}};
  if (review <= built) t.run("update SERVICEDAY set KOKUHO_SINSA_F = :PENDING", given);
  t.run("update SERVICEDAY set MM_NEN = :NEN, MM_TUKI = :TUKI", given);
  if (c.integer("CHAN_F") == PaymentRound::Over && reviewed(t, Month(c.day("K_MENYU_DAY")) - 1))
    t.run("update SERVICEDAY set SIHARAI_KETU_F = :PENDING, KOKU_NYUKIN_F = :PENDING, CHAN_F = :OPEN", given);
}

bool awaitsTables(const Cycle &c, Month served) {
  return c.done("ZEN_KAKU_F") && served == c.lastConfirmed() && !c.done("TEIKIXYOU_IN_F");
}

void noteTablesPrinted(Transaction &t, Month served) {
  if (awaitsTables(Cycle::locked(t), served))
    t.run("update SERVICEDAY set TEIKIXYOU_IN_F = :DONE", {{"DONE", CycleStep::Done}});
}
