// A built month is never closed on all sides: the door that a refusal would name opens.
#include "claims/balance.h"
#include "claims/codes.h"
#include "claims/reclaims/correction.h"
#include "claims/review/review.h"
#include "payments/federation/federation_payment.h"
#include "year.h"

namespace year {

static bool opens(const std::function<void()> &door) try {
  door();
  return true;
} catch (const Refused &) { return false; }

static void correct(const CorrectionForm &form, const Row &claim) {
  RecordCorrection(form, claim.integer("D_N"));
}

static void openHold(const Row &claim) {
  const bool fresh = servedIn(claim) == Cycle::read().serviceMonth();
  correct(fresh ? Correcting::FreshHold : Correcting::HeldMonth, claim);
}

// A temporary voucher may stand in the place of a re-claim that came to nothing.
static void openUnsent(const Row &claim) {
  const qint64 record = recordOfMonth(claim.integer("HON_CODE"), servedIn(claim));
  const bool temporary =
      read("select SAI_GEN_F from SERVICE_MASTER where NO_ID = :NO", {{"NO", record}})[0].integer(
          "SAI_GEN_F") == Correction::Temporary;
  RecordCorrection(temporary ? Correcting::Temporary : Correcting::Reclaim, record);
}

static void answer(const Row &claim) {
  const Rows cases =
      read("select NO_ID, HENREI_F from SINSA_MIKETU where HON_CODE = :USER and NEN = :NEN and TUKI = :TUKI",
          {{"USER", claim["HON_CODE"]}, {"NEN", claim["NEN"]}, {"TUKI", claim["TUKI"]}});
  if (!std::ranges::any_of(cases, [](const Row &open) { return opens([&] { correctionOf(open); }); }))
    throw Refused("");
}

static void apply(const Row &claim) {
  Transaction t;
  withdrawableClaim(t, claim.integer("HON_CODE"), servedIn(claim));
}

static void pay(const Row &claim) {
  const Offer overdue = overdueClaims();
  if (connection
          ->rows("select * from " + overdue.rows + " and D.NO_ID = :CLAIM",
              overdue.with + Parameters{{"CLAIM", claim["NO_ID"]}})
          .isEmpty())
    throw Refused("");
  Payments::requireOpen(claim);
}

// Whose voucher was deleted has none; then a new one is made there.
static void claimAnew(const Row &claim) {
  const qint64 user = claim.integer("HON_CODE");
  if (opens([&] { RecordCorrection(Correcting::PaidAlone, recordOfMonth(user, servedIn(claim))); })) return;
  RecordCorrection c(Correcting::NewTemporary);
  c.chooseUser(user);
  set(c.record, 0,
      {{"NEN", claim["NEN"]}, {"TUKI", claim["TUKI"]}, {"RENTARU_KAISI_DAY", servedIn(claim).first()}});
  Transaction t;
  c.requireCorrectable(t);
}

// By how the sentence begins. Whoever has to wait finds another one later.
static const std::pair<QString, void (*)(const Row &)> doors[]{{"「保留中 再請求」", openHold},
    {"「前月提供内容変更」", [](const Row &claim) { correct(Correcting::LastMonth, claim); }},
    {"「臨時・再請求伝票訂正」", openUnsent}, {"「国保未決請求進捗」の「実績修正」", answer},
    {"「国保未決請求進捗」の「過誤申請追加」", apply}, {"国保連が支払いを決定しています", pay},
    {"「臨時伝票作成」の「自己負担分の訂正」", claimAnew}};

// Only of claims that have changed since they were seen last
void checkDoors(Year &y) {
  const Cycle c = Cycle::read();
  const QString now = Month::current().text() + c.month("SINSA").text() + c.month("KOKU_NYUKIN").text() +
                      c.serviceMonth().text();
  for (const Row &claim : read(R"(
      select D.*, (
        select list(L.NO_ID || '-' || L.AKA_KURO_F || L.NYUKIN_F || L.KAKUNIN_F || coalesce(L.KAGO_KANRIXYOU_F, ''))
        from SINSA_ZOUGEN_NAIYOU L where L.HON_CODE = D.HON_CODE and L.NEN = D.NEN and L.TUKI = D.TUKI) CASES, (
        select count(*) from HORIXYU_RIST where D_N = D.D_N) HOLDS
      from SEIKYU_DATA D order by D.NO_ID)")) {
    QString state = now;
    for (const char *column :
        {"D_N", "NYUKIN_F", "KOKUKOUHI_ZAN", "KOKUKOUNYUKIN_GOUKEI", "M_TUKI", "CASES", "HOLDS"})
      state += ' ' + display(claim[column]);
    if (std::exchange(y.claimsSeen[monthOf(claim)], state) == state) continue;
    Transaction t;
    const QString way = standingOf(t, claim).wayOn();
    for (const auto &[sentence, door] : doors)
      if (way.startsWith(sentence)) {
        Year::happened.add("(a way on) " + sentence, 1);
        if (!opens([&] { door(claim); }))
          throw std::runtime_error((monthOf(claim) + " is closed: " + way).toStdString());
      }
  }
}

}  // namespace year
