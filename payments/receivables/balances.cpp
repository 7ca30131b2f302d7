#include "balances.h"

#include "app/working_dates.h"
#include "claims/codes.h"
#include "claims/monthly/by_hand.h"
#include "claims/monthly/runs.h"
#include "codes.h"
#include "customers/billing.h"
#include "customers/user.h"
#include "payments/invoices/debits.h"

static const QString changedMeanwhile =
    "他の端末で変更されています。開き直してから、もう一度入力してください。";
static const QStringList openingParts{"YOUHIN_JIXYUTAKU_ZAN", "KOKUHO_ZAN", "KOUHI_ZAN", "RIYOU_ZAN"};

OpeningBalance::OpeningBalance(qint64 user) : Record("SYOKI_ZANDAKA") {
  load("select * from SYOKI_ZANDAKA where HON_CODE = :USER", {{"USER", user}});
  if (!size()) add();
  stored = row();
  copy(userCard(user), {{"HON_CODE", "HON_CODE"}, {"NAME", "NAME"}, {"HIHOKENNNO", "HIHOKENNNO"}});
  set("NIXYURIXYOKUDAY", Clock::today());
  for (const QString &part : openingParts)
    rule(part, [this] {
      Yen sum = 0;
      for (const QString &each : openingParts) sum += integer(each);
      set("GOUKEI_ZAN", sum);
    });
}

void OpeningBalance::save(Transaction &t) {
  refuseAny({needs(*this, "GOUKEI_ZAN", "残額が入力されていません", isNew(0)).at(openingParts[0])});
  const QDate closed = Cycle::locked(t).closedUntil();
  const Parameters user{{"USER", integer("HON_CODE")}};
  const Rows now = t.rows("select * from SYOKI_ZANDAKA where HON_CODE = :USER", user);
  for (const QString &part : openingParts) {
    if ((now.isEmpty() ? 0 : now[0].integer(part)) != stored.integer(part)) throw Refused(changedMeanwhile);
    if (integer(part) == stored.integer(part)) continue;
    const qint64 debtor = part.startsWith("KO") ? qint64(Debtor::Federation) : integer("HON_CODE");
    if (t.integer("select first 1 1 from URIKAKE_MASTER where HON_CODE = :DEBTOR and FIRST_DAY <= :CLOSED",
            {{"DEBTOR", debtor}, {"CLOSED", closed}}))
      throw Refused(
          "この残高は、すでに繰り越されています。売掛残高訂正と利用者請求残高訂正で、訂正してください。",
          part);
  }
  apply(t);
}

// A user may have two corrections of a month: one made here,
// and a later one of his stored balance, which then holds.
static const QString correctionOfMonth = R"(
    select first 1 NO_ID from URIKAKE_SYUSEI C where C.HON_CODE = %1 and C.FIRSTDAY = :BEFORE
    order by iif(C.MOTO_SYUSEI_GOUKEI is null, 2, 1))";

Rows computeReceivables(Transaction &t, Month month) {
  const Parameters p = monthsOf(month) + Parameters{{"BEFORE", (month - 1).first()}};
  const QString balances = QString(R"(
      select B.*, ZEN_ZAN + URIAGE_GOUKEI + CRE_URIKAKE - NYUKIN_GOUKEI ZAN from (
        select H.HON_CODE, H.HIHOKENNNO HIHOKENNO, H.NAME, S.SYUSEI_ZAN,
          coalesce(iif(S.SYAIN > '', S.SYUSEI_ZAN, Z.URIZAN), 0) ZEN_ZAN, coalesce(U.SEIKYU, 0) URIAGE_GOUKEI,
          coalesce(N.NYUKIN, 0) NYUKIN, coalesce(N.NEBIKI, 0) NEBIKI, coalesce(N.SOUSAI, 0) SOUSAI,
          coalesce(N.NYUKIN_GOUKEI, 0) NYUKIN_GOUKEI, coalesce(N.CRE_URIKAKE, 0) CRE_URIKAKE
        from HON_MASTER H
          left join TMP_ZAN Z on Z.HON_CODE = H.HON_CODE
          left join TMP_URIAGE U on U.HON_CODE = H.HON_CODE
          left join TMP_NYUKIN N on N.HON_CODE = H.HON_CODE
          left join URIKAKE_SYUSEI S on S.NO_ID = (%1)) B
      where ZEN_ZAN <> 0 or URIAGE_GOUKEI <> 0 or NYUKIN_GOUKEI <> 0)")
                               .arg(correctionOfMonth.arg("H.HON_CODE"));
  Cycle::locked(t);
  t.run("execute procedure URIKAKENYUKIN(:F, :L, :BEFORE)", p);
  t.run("delete from URIKAKE_DATE where FIRSTDAY = :F", p);
  t.run(QString(R"(
      insert into URIKAKE_DATE (HON_CODE, FIRSTDAY, ZAN, NYURIXYOKU_DAY)
      select HON_CODE, :F, ZAN, :TODAY from (%1) where ZAN <> 0)")
            .arg(balances),
      p);
  return t.rows(balances + " order by HON_CODE", p);
}

const QList<BalancePart> &balanceParts() {
  static const QList<BalancePart> all{
      {"ZEN_YOU_ZAN", "YOU_URIAGE", "YOU_NYUKIN", "YOU_MOTO_SYUSEI", "YOU_SYUSEI", "YOU_ZAN"},
      {"ZEN_RIYOU_ZAN", "RIYOU_URIAGE", "RIYOU_NYUKIN", "RIYOU_MOTO_SYUSEI", "REN_RIYOU_SYUSEI", "RIYOU_ZAN"},
      {"ZEN_KOKU_ZAN", "KOKU_URIAGE", "KOKU_NYUKIN", "KOKU_MOTO_SYUSEI", "KOKU_SYUSEI", "KOKUHO_ZAN"},
      {"ZEN_KOU_ZAN", "KOU_URIAGE", "KOU_NYUKIN", "KOU_MOTO_SYUSEI", "KOU_SYUSEI", "KOUHI_ZAN"},
      {"ZEN_ZAN", "URIAGE_GOUKEI", "NYUKIN_GOUKEI", "MOTO_SYUSEI_GOUKEI", "SYUSEI_ZAN", "ZAN"},
  };
  return all;
}

static QList<BalancePart> fourParts() { return balanceParts().first(4); }

Row balanceToCorrect(qint64 user, Month month) {
  const Rows found = connection->rows(R"(
      select B.*, (select count(*) from URIKAKE_SYUSEI C where C.NO_ID = B.NO_ID) CORRECTIONS
      from URIKAKE_MASTER B
      where HON_CODE = :USER and FIRST_DAY = :FIRST)",
      {{"USER", user}, {"FIRST", month.first()}});
  if (found.isEmpty()) throw Refused("期間中売上、入金は、ありません");
  refuseAny({{found[0].integer("CORRECTIONS") > 0, balanceCorrectedAlready},
      // The build leaves a corrected row alone, so it would miss the rest of the month.
      {!Cycle::read().isClosed(month.last()),
          month.text() + "提供分の「請求データ作成」が、済んでいません。"}});
  return found[0];
}

Row correctedBalance(qint64 correction) {
  const Rows found = connection->rows("select * from URIKAKE_MASTER where NO_ID = :NO", {{"NO", correction}});
  if (found.isEmpty()) throw Refused("この修正は、売掛一覧の「前月残」から変更してください。");
  return found[0];
}

void takeBalance(RowSet &corrections, int row, const Row &balance) {
  corrections.copy(row, balance,
      {{"NO_ID", "NO_ID"}, {"HON_CODE", "HON_CODE"}, {"NAME", "NAME"}, {"FIRST_DAY", "FIRSTDAY"}});
  for (const BalancePart &p : balanceParts())
    corrections.copy(
        row, balance, {{p.carried, p.carried}, {p.sold, p.sold}, {p.paid, p.paid}, {p.stored, p.before}});
  corrections.set(row, "NYURIXYOKU_DAY", Clock::today());
}

void addBalanceRules(RowSet &corrections) {
  const auto derive = [&corrections](int row) {
    const Row r = corrections[row];
    Yen corrected = 0, carried = 0;
    for (const BalancePart &p : fourParts()) {
      const Yen before = r.integer(p.corrected) + r.integer(p.paid) - r.integer(p.sold);
      corrections.set(row, p.carried, before);
      corrected += r.integer(p.corrected);
      carried += before;
    }
    corrections.set(row, "SYUSEI_ZAN", corrected);
    corrections.set(row, "ZEN_ZAN", carried);
  };
  for (const BalancePart &p : fourParts()) corrections.rule(p.corrected, derive);
}

static void applyBalanceCorrections(Transaction &t, Month month) {
  QString set;
  for (const BalancePart &p : balanceParts())
    set += QString(", %1 = C.%1, %2 = coalesce(C.%3, 0)").arg(p.carried, p.stored, p.corrected);
  t.run(
      "merge into URIKAKE_MASTER B using"
      " (select * from URIKAKE_SYUSEI where FIRSTDAY = :FIRST) C on B.NO_ID = C.NO_ID"
      " when matched then update set SYUSEI_F = :AMENDED" +
          set,
      {{"FIRST", month.first()}, {"AMENDED", Amended::Yes}});
}

// A colleague may have been faster.
static void refuseStored(
    Transaction &t, const RowSet &corrections, const QStringList &key, const QString &message) {
  for (int i = 0; i < corrections.size(); ++i) {
    if (!corrections.isNew(i)) continue;
    const Row r = corrections[i];
    Parameters its;
    QStringList same;
    for (const QString &column : key) {
      its << Parameter{column, r[column]};
      same << column + " = :" + column;
    }
    if (t.integer("select count(*) from " + corrections.table + " where " + same.join(" and "), its))
      throw Refused(r.text("NAME") + "：" + message);
  }
}

void storeBalanceCorrections(Transaction &t, RowSet &corrections, Month month) {
  Cycle::locked(t);
  refuseStored(t, corrections, {"NO_ID"}, balanceCorrectedAlready);
  corrections.apply(t);
  applyBalanceCorrections(t, month);
  Payments::tellOfDebits(t, corrections.all());
}

CarriedBalance::CarriedBalance(qint64 user, Month month, Yen uncorrected) : Record("URIKAKE_SYUSEI") {
  load(QString("select * from URIKAKE_SYUSEI where NO_ID = (%1)").arg(correctionOfMonth.arg(":USER")),
      {{"USER", user}, {"BEFORE", month.first()}});
  if (!size()) {
    add();
    copy(userCard(user), {{"HON_CODE", "HON_CODE"}, {"NAME", "NAME"}});
    set("FIRSTDAY", month.first());
    set("NYURIXYOKU_DAY", Clock::today());
    set("SYUSEI_ZAN", uncorrected);
  }
  stored = integer("SYUSEI_ZAN");
  addBalanceRules(*this);
}

void CarriedBalance::save(Transaction &t) {
  refuseAny({needs(*this, "SYAIN", "修正社員名が選択されていません"),
      needs(*this, "SYUSEIRIYU", "修正理由が、入力されていません")});
  Cycle::locked(t);
  // A colleague may have corrected the month, or its stored balance: that holds, and this would be lost.
  const Rows holds =
      t.rows(correctionOfMonth.arg(":USER"), {{"USER", integer("HON_CODE")}, {"BEFORE", day("FIRSTDAY")}});
  if (!holds.isEmpty() && holds[0]["NO_ID"] != (*this)["NO_ID"]) throw Refused(balanceCorrectedAlready);
  set("SYUSEI_ZAN", integer("SYUSEI_ZAN"));
  if (isNew(0)) set("NO_ID", t.integer("select next value for URIKAKE_MASTER_ID from rdb$database"));
  if (has("MOTO_SYUSEI_GOUKEI")) {  // its parts must still add up
    const QString part = integer("HON_CODE") == Debtor::Federation ? "KOKU_SYUSEI" : "REN_RIYOU_SYUSEI";
    const Yen more = integer("SYUSEI_ZAN") - stored;
    set(part, integer(part) + more);
  }
  apply(t);
  applyBalanceCorrections(t, Month(day("FIRSTDAY")));
}

Row billToCorrect(qint64 user, Month served) {
  const Rows found = connection->rows(R"(
      select HON_CODE, FIRST_DAY, NAME, SEIKYU_GOUKEI, NYUKIN_GOUKEI, ZAN_GAKU, TEISEI_F from RIYOU_SEIKYUWORK
      where HON_CODE = :USER and FIRST_DAY = :FIRST)",
      {{"USER", user}, {"FIRST", served.first()}});
  if (found.isEmpty()) throw Refused("期間中請求は、ありません");
  if (found[0].integer("TEISEI_F") == Amended::Yes) throw Refused(billCorrectedAlready);
  return found[0];
}

void takeBill(RowSet &corrections, int row, const Row &bill) {
  for (const QString column : {"HON_CODE", "FIRST_DAY", "NAME", "SEIKYU_GOUKEI", "NYUKIN_GOUKEI", "ZAN_GAKU"})
    corrections.set(row, column, bill[column]);
  corrections.set(row, "TEISEI_NO", 1);
  corrections.set(row, "MOTO_ZAN_GAKU", bill["ZAN_GAKU"]);
  corrections.set(row, "NYURIXYOKU_DAY", Clock::today());
}

void addBillRules(RowSet &corrections) {
  corrections.rule("ZAN_GAKU", [&corrections](int row) {
    const Row r = corrections[row];
    corrections.set(
        row, "ZEN_ZAN", r.integer("ZAN_GAKU") + r.integer("NYUKIN_GOUKEI") - r.integer("SEIKYU_GOUKEI"));
  });
}

bool mayHaveAnotherReason(const Row &correction, const Row &typed) {
  const Yen before = correction.integer("MOTO_ZAN_GAKU"), was = correction.integer("ZAN_GAKU"),
            now = typed.integer("ZAN_GAKU");
  if (now == was || was == before) return false;  // its amount stays, or it had none
  const bool reasonStands = typed["TEISEI_RIYU"] == correction["TEISEI_RIYU"];
  if (reasonStands && (now == before || correction.day("NYURIXYOKU_DAY") == Clock::today())) return false;
  return !connection->integer(
      "select count(*) from RIYOU_SEIKYUWORK where HON_CODE = :USER and FIRST_DAY > :FIRST",
      {{"USER", correction["HON_CODE"]}, {"FIRST", correction["FIRST_DAY"]}});
}

void startNext(Record &correction, const Row &before) {
  correction.set("TEISEI_NO", before.integer("TEISEI_NO") + 1);
  correction.set("MOTO_ZAN_GAKU", before["ZAN_GAKU"]);
}

// One that a colleague has changed or followed up meanwhile
static void requireInOrder(Transaction &t, Month served) {
  for (const Row &r : t.rows(R"(
      select first 1 N.NAME from RIYOU_SEIKYU_TEISEI N join RIYOU_SEIKYU_TEISEI C
        on C.HON_CODE = N.HON_CODE and C.FIRST_DAY = N.FIRST_DAY and C.TEISEI_NO = N.TEISEI_NO - 1
      where N.FIRST_DAY = :FIRST and N.MOTO_ZAN_GAKU <> C.ZAN_GAKU)",
           {{"FIRST", served.first()}}))
    throw Refused(r.text("NAME") + "：" + changedMeanwhile);
}

void storeBillCorrections(Transaction &t, RowSet &corrections, Month served) {
  Cycle::locked(t);
  refuseStored(t, corrections, {"HON_CODE", "FIRST_DAY", "TEISEI_NO"}, billCorrectedAlready);
  corrections.apply(t);
  requireInOrder(t, served);
  const QString latest = R"( (
      select * from RIYOU_SEIKYU_TEISEI C where FIRST_DAY = :FIRST and not exists (
        select 1 from RIYOU_SEIKYU_TEISEI
        where HON_CODE = C.HON_CODE and FIRST_DAY = C.FIRST_DAY and TEISEI_NO > C.TEISEI_NO)) C
      on B.HON_CODE = C.HON_CODE and B.FIRST_DAY = C.FIRST_DAY )";
  const Parameters given{{"FIRST", served.first()}, {"AMENDED", Amended::Yes}};
  // What the next bill has carried on already changes nothing that he owes.
  const Rows changed = t.rows("select B.HON_CODE, C.ZAN_GAKU - B.ZAN_GAKU MORE from RIYOU_SEIKYUWORK B join" +
                                  latest + R"(where C.ZAN_GAKU <> B.ZAN_GAKU and not exists (
          select 1 from RIYOU_SEIKYUWORK where HON_CODE = B.HON_CODE and FIRST_DAY > B.FIRST_DAY))",
      given);
  t.run("merge into RIYOU_SEIKYUWORK B using" + latest +
            "when matched then update set ZEN_ZAN = C.ZEN_ZAN, ZAN_GAKU = C.ZAN_GAKU, TEISEI_F = :AMENDED",
      given);
  for (const Row &bill : corrections.all()) counterAgain(t, bill);
  for (const Row &bill : changed)
    if (const Yen more = bill.integer("MORE"); more < 0)
      askWhatHeWasLetOff(t, bill["HON_CODE"], served, -more);
    else {
      letOffAgain(t, bill["HON_CODE"], served);
      collectRentalsAgain(t, bill["HON_CODE"]);
    }
  Payments::tellOfDebits(t, corrections.all());
}
