// What a review comes to: claim by claim and by insurer, as it was confirmed or as it stands now.
#include "app/user_searches.h"
#include "claims/monthly/doors.h"
#include "customers/codes.h"
#include "platform/forms/progress_window.h"
#include "platform/forms/storing.h"
#include "screens.h"

void viewRecord(Screen &s, const Row &r, const QString &without) {
  if (!r.integer("D_N")) throw Refused(without);
  hand(r, {{"D_N", &dmdata.dmDEN_NO}, {"HON_CODE", &dmdata.dmHON_CODE}});
  s.show<TSERVISE_RIFRMDENWA2>(&s);
}

QList<Search> claimSearches(const QString &byCode, const QString &insuredNumberColumn) {
  return {{byCode, "HON_CODE", codeNotTyped}, searchByInsuredNumber(insuredNumberColumn)};
}

static Choices services() {
  return {{ServiceKind::Care, "福祉用具貸与"}, {ServiceKind::Prevention, "予防福祉用具貸与"}};
}

static List claimList(const QString &title, Month m, const Offer &claims) {
  return {
      .title = title,
      .period = m.text() + "審査決定一覧",
      .rows = claims.rows,
      .with = claims.with,
      .columns = {{"保険者", "HOKENSYA", 10}, {"提供月", "NENTUKI", 16}, {"コード", "HON_CODE", 6},
          {"被保険者番号", "HIHOKENNO", 12}, {"利用者名", "NAME", 13}, {"区分", "BIKOU", 14},
          {"単位", "TANI", 6, Look::Total}, {"日数", "SERVICE_DAY", 4, Look::Total},
          {"増減単位", "KAKUTEI_TANI", 8, Look::Total}, {"審査結果単位", "SINSA_TANI", 12, Look::Total},
          {"国保請求", "KOKUHO_SEIKYU", 8, Look::Total}, {"公費請求", "KOUHI_SEIKYU", 8, Look::Total},
          {"保険者負担額", "HOKENSYA_FUTANGAKU", 12, Look::Total}},
      .tone = [](const Row &r) { return r.has("BIKOU") ? Tone::Notice : Tone::Plain; },
      .open = [](Listing &l, const Row &r) { viewRecord(l, r); },
      .keeps = true,
  };
}

// As it was confirmed

static Month archivedReview() { return Month(dmdata.dmKIKAN2_DAY2); }

static List archive(
    const QString &title, Month m, const QString &condition = "true", const Parameters &with = {}) {
  return claimList(title, m,
      {"select * from SEIKYU_NYUKIN_HOKAN where FIRST_DAY = :M_FIRST and " + condition +
              " order by SIN_KAGO_F, HOKENNO, NEN, TUKI, HON_CODE",
          reviewOf(m) + with});
}

template <class Totals>
static Action byInsurer(Month m) {
  return {"保険者別", [m](Listing &l) {
            handReview(m);
            l.show<Totals>(&l);
          }};
}

SCREEN(TSEIKYU_NYUKIN_KAKUNINFRM) {
  const Month m = monthInFocus();
  const QString title = "国保審査結果確定確認";
  const auto confirm = [&](Transaction &t) { confirmReview(t, m, ProgressWindow(owner).progress); };
  if (!completeRun(owner, title, confirm)) return false;
  List expected = archive(title, m);
  expected.buttons = {byInsurer<TSEIKYU_NYUKIN_HOKENSYAFRM>(m)};
  list(owner, expected);
  return true;
}

SCREEN(TSINSA_KAKUNIN_FRM) {
  List expected = archive("国保審査結果確定確認", archivedReview());
  expected.buttons = {byInsurer<TKOKUHO_SEIKYUKAKUNINHOKEN_FRM>(archivedReview())};
  expected.searches = claimSearches("コード検索", "HIHOKENNO");
  return list(owner, expected);
}

SCREEN(TSINSA_KAKUNIN_HOKENSYA) {
  const auto &d = dmdata;
  List claims = archive("国保審査結果確定確認（保険者内訳）", archivedReview(),
      "SIN_KAGO_F = :CLAIM and coalesce(HOKENNO, '') = :INSURER"
      " and NEN = :NEN and TUKI = :TUKI and coalesce(YOBOU_F, 0) = :KIND",
      {{"CLAIM", Expected::Claim}, {"INSURER", d.dmHOKENNO}, {"NEN", d.dmNEN}, {"TUKI", d.dmTUKI},
          {"KIND", d.dmYOBOU_F}});
  claims.period = "国保審査結果確認" + archivedReview().text() + "審査分　" + services().text(d.dmYOBOU_F);
  claims.columns = without(claims.columns, {"HOKENSYA"});
  return list(owner, claims);
}

SCREEN(TSAISEI_SINSA_FRM) {
  List decisions = archive(dmdata.dmSIN_KAGO_F == Expected::Rereview ? "再審査決定確認" : "過誤決定確認",
      archivedReview(), "SIN_KAGO_F = :GROUP", {{"GROUP", dmdata.dmSIN_KAGO_F}});
  decisions.columns = without(decisions.columns, {"HOKENSYA", "SERVICE_DAY", "KAKUTEI_TANI", "SINSA_TANI"});
  decisions.tone = {};
  return list(owner, decisions);
}

static void handInsurer(Month m, const Row &group) {
  handReview(m);
  hand(group, {{"HOKENNO", &dmdata.dmHOKENNO}, {"NEN", &dmdata.dmNEN}, {"TUKI", &dmdata.dmTUKI}});
}

SCREEN(TKOKUHO_SEIKYUKAKUNINHOKEN_FRM) {
  const Month m = archivedReview();
  const Parameters with =
      reviewOf(m) + Parameters{{"CLAIM", Expected::Claim}, {"REREVIEW", Expected::Rereview},
                        {"WITHDRAWAL", Expected::Withdrawal}};
  Record sums;
  sums.load(R"(
      select count(iif(SIN_KAGO_F = :REREVIEW, 1, null)) REREVIEWS,
        sum(iif(SIN_KAGO_F = :REREVIEW, YEN, 0)) REREVIEW_YEN,
        count(iif(SIN_KAGO_F = :WITHDRAWAL, 1, null)) WITHDRAWALS,
        sum(iif(SIN_KAGO_F = :WITHDRAWAL, YEN, 0)) WITHDRAWAL_YEN,
        iif(sum(iif(SIN_KAGO_F = :CLAIM, YEN, 0)) > 0, sum(YEN), null) TOTAL
      from (select SIN_KAGO_F, HOKENSYA_FUTANGAKU YEN from SEIKYU_NYUKIN_HOKAN where FIRST_DAY = :M_FIRST)
      where SIN_KAGO_F <> :CLAIM or YEN > 0)",
      with);
  const auto decisions = [&](const QString &caption, const char *count, Expected::Code group) {
    return Action{caption, [&sums, m, caption, count, group](Listing &l) {
                    if (!sums.integer(count)) throw Refused(caption + "は、ありません");
                    handReview(m);
                    dmdata.dmSIN_KAGO_F = group;
                    l.show<TSAISEI_SINSA_FRM>(&l);
                  }};
  };
  const auto beside = [&](Listing &l) {
    const auto figure = [&](const char *column, int width) {
      return l.fixed(sums, column, width, Look::Amount);
    };
    QWidget *figures = l.panel("",
        {{"再審査決定 件数", figure("REREVIEWS", 4)}, {"金額", figure("REREVIEW_YEN", 10)},
            {"過誤決定 件数", figure("WITHDRAWALS", 4)}, {"金額", figure("WITHDRAWAL_YEN", 10)},
            {"保険者負担合計", figure("TOTAL", 12)}},
        5);
    figures->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
    return figures;
  };
  return list(owner, {
                         .title = "審査決定一覧保険者別" + m.text() + "審査分",
                         .rows = R"(
          select HOKENNO, max(HOKENSYA) HOKENSYA, NEN, TUKI, YOBOU_F,
            NEN || '年' || TUKI || '月実績分' NENTUKI, count(*) KEN, sum(SERVICE_DAY) DAYS, sum(TANI) TANI,
            sum(SINSA_TANI) SINSA_TANI, sum(TANI) * 10 KINGAKU, sum(HOKENSYA_FUTANGAKU) YEN
          from SEIKYU_NYUKIN_HOKAN
          where FIRST_DAY = :M_FIRST
            and SIN_KAGO_F = :CLAIM
            and HOKENSYA_FUTANGAKU > 0
          group by HOKENNO, NEN, TUKI, YOBOU_F)",
                         .with = with,
                         .columns = {{"保険者番号", "HOKENNO", 11}, {"保険者", "HOKENSYA", 16},
                             oneOf({"サービス", "YOBOU_F", 18}, services()), {"実績月", "NENTUKI", 17},
                             {"件数", "KEN", 6, Look::Total}, {"日数", "DAYS", 8, Look::Total},
                             {"単位", "SINSA_TANI", 10, Look::Amount}, {"金額", "KINGAKU", 11, Look::Total},
                             {"保険者負担額", "YEN", 13, Look::Total}},
                         .sums = {{"請求単位", "TANI"}},
                         .open =
                             [m](Listing &l, const Row &group) {
                               handInsurer(m, group);
                               dmdata.dmYOBOU_F = group.integer("YOBOU_F");
                               l.show<TSINSA_KAKUNIN_HOKENSYA>(&l);
                             },
                         .buttons = {decisions("再審査決定", "REREVIEWS", Expected::Rereview),
                             decisions("過誤決定", "WITHDRAWALS", Expected::Withdrawal)},
                         .above = beside,
                         .keeps = true,
                     });
}

// As it stands now

static Rows insurerTotals(Month m) {
  const Offer claims = evaluationOf(m);
  Transaction t;
  t.run("execute procedure HOKENSYA(:M_NEN, :M_TUKI, :FU_NEN, :FU_TUKI)", claims.with);
  const Rows totals = t.rows(QString(R"(
      select G.HOKENNO, I.HOKENSYA_NAME, G.NEN, G.TUKI, G.NEN || '年' || G.TUKI || '月提供分' NENTUKI, S.ZKEN,
        S.ZTANI, S.HKEN, S.HTANI, S.ZOUGEN, S.FKEN, S.FTANI, S.ZKEN + S.FKEN - S.HKEN KEN, S.DAYS, S.TANI,
        S.TANI * 10 KINGAKU, S.KOKUHO, S.KOUHI, S.KOKUHO + S.KOUHI YEN
      from (
        select HOKENNO, NEN, TUKI, count(nullif(HENREI_F, :REVIVED)) ZKEN, sum(CLAIMED_TANI) ZTANI,
          count(iif(HENREI_F in (:RETURNED, :HELD), 1, null)) HKEN,
          sum(iif(HENREI_F in (:RETURNED, :HELD), CLAIMED_TANI, 0)) HTANI,
          sum(iif(HENREI_F = :CHANGED, SINSA_TANI - TANI, 0)) ZOUGEN,
          count(iif(HENREI_F = :REVIVED, 1, null)) FKEN, sum(iif(HENREI_F = :REVIVED, TANI, 0)) FTANI,
          sum(SERVICE_DAY) DAYS, sum(SINSA_TANI) TANI, sum(KOKUHO_SEIKYU) KOKUHO, sum(KOUHI_SEIKYU) KOUHI
        from (%1) group by HOKENNO, NEN, TUKI
      ) S
        join TMP_HOKEN_KAKUNIN G
          on G.HOKENNO is not distinct from S.HOKENNO and G.NEN = S.NEN and G.TUKI = S.TUKI
        left join HOKEN_T I on I.HOKENNO = G.HOKENNO
      order by G.HOKENNO, G.NEN, G.TUKI)")
                                 .arg(claims.rows),
      claims.with);
  t.commit();
  return totals;
}

SCREEN(TSEIKYU_NYUKIN_HOKENSYAFRM) {
  const Month m = monthInFocus();
  return list(
      owner, {
                 .title = m.text() + "審査決定一覧保険者別",
                 .made = [m] { return insurerTotals(m); },
                 .columns = {{"保険者", "HOKENSYA_NAME", 10}, {"提供月", "NENTUKI", 16},
                     sumOf("請求件", "ZKEN", 6), sumOf("請求単位", "ZTANI", 8), sumOf("返保件", "HKEN", 6),
                     sumOf("返保単位", "HTANI", 8), sumOf("増減", "ZOUGEN", 5), sumOf("復帰件", "FKEN", 6),
                     sumOf("復帰単位", "FTANI", 8), sumOf("件数", "KEN", 4), sumOf("日数", "DAYS", 5),
                     sumOf("単位", "TANI", 7), sumOf("金額", "KINGAKU", 9), sumOf("国保", "KOKUHO", 9),
                     sumOf("公費", "KOUHI", 7), sumOf("合計", "YEN", 9)},
                 .open =
                     [m](Listing &l, const Row &group) {
                       handInsurer(m, group);
                       l.show<TSEIKYU_NYUKIN_KAKUNINHOKENFRM>(&l);
                     },
                 .note = "「返保」は、返戻と保留です。「件数」から右が、差引の決定分です。",
                 .keeps = true,
             });
}

SCREEN(TSEIKYU_NYUKIN_KAKUNINHOKENFRM) {
  const Month m = monthInFocus();
  const Offer all = evaluationOf(m);
  return list(owner, claimList("審査決定内訳（保険者・提供月）", m,
                         {QString(R"(
                             select * from (%1)
                             where coalesce(HOKENNO, '') = :INSURER and NEN = :NEN and TUKI = :TUKI
                             order by HON_CODE)")
                                 .arg(all.rows),
                             all.with + Parameters{{"INSURER", dmdata.dmHOKENNO}, {"NEN", dmdata.dmNEN},
                                            {"TUKI", dmdata.dmTUKI}}}));
}
