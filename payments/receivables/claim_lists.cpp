// What was claimed from the federation and what it has paid: by claim and by insurer.
#include "app/carried.h"
#include "app/code_names.h"
#include "app/masters/chosen.h"
#include "app/open_record.h"
#include "app/user_searches.h"
#include "claims/codes.h"
#include "doors.h"
#include "lists.h"
#include "payments/codes.h"
#include "payments/doors.h"

using namespace receivables;

namespace {

const char *const claimRows = R"(
    select C.*, KOKUHO_SEIKYU + KOUHI_SEIKYU SEIKYU, KOKU_NYUKIN + KOUHI_NYUKIN NYUKIN,
      KOKUHO_SEIKYU - KOKU_NYUKIN KOKUHO_ZAN, KOUHI_SEIKYU - KOUHI_NYUKIN KOUHI_ZAN,
      KOKUHO_SEIKYU + KOUHI_SEIKYU - KOKU_NYUKIN - KOUHI_NYUKIN ZAN
    from (select D_N, SAISEI, HON_CODE, HIHOKENNNO, NAME, SISETU_NAME, SYISETU_CODE, SYAIN_CODE,
            NEN, TUKI, M_NEN, M_TUKI, FIRST_DAY, SYUKIN_DAY, HOKENSYA_NAME,
            coalesce(KOKUHO_SEIKYU, 0) KOKUHO_SEIKYU, coalesce(KOUHI_SEIKYU, 0) KOUHI_SEIKYU,
            coalesce(KOKU_NYUKIN, 0) KOKU_NYUKIN, coalesce(KOUHI_NYUKIN, 0) KOUHI_NYUKIN
          from SEIKYU_DATA D left join HOKEN_T I on I.HOKENNO = D.HOKENO where %1) C
    order by FIRST_DAY, HON_CODE)";

const QString ofClaimMonth = "M_NEN = :M_NEN and M_TUKI = :M_TUKI", ofInsurer = " and HOKENO = :INSURER",
              andPaid = " and KOKUKOUNYUKIN_GOUKEI > 0";
const QString claimedAndPaid = " 国保請求 公費請求 請求合計 国保入金 公費入金 入金合計 ",
              nineAmounts = claimedAndPaid + "国保残 公費残 残額合計",
              sevenAmounts = claimedAndPaid + "残額合計";

QList<Field> columns(const QString &captions) {
  static const QList<Field> all{{"伝票", "D_N", 6}, {"伝票番号", "D_N", 7}, {"再請求", "SAISEI", 6},
      {"コード", "HON_CODE", 6}, {"保険者", "HOKENSYA_NAME", 9}, {"被保険者番号", "HIHOKENNNO", 11},
      {"被保険番号", "HIHOKENNNO", 11}, {"氏名", "NAME", 13}, {"事業者名", "SISETU_NAME", 16},
      {"提供月", "SERVED", 14}, {"請求月", "CLAIMED", 14}, {"入金予定日", "SYUKIN_DAY", 10},
      amount("経過日", "KEIKABI", 5), sumOf("国保請求", "KOKUHO_SEIKYU", 7),
      sumOf("公費請求", "KOUHI_SEIKYU", 7), sumOf("請求合計", "SEIKYU", 7),
      sumOf("国保入金", "KOKU_NYUKIN", 7), sumOf("公費入金", "KOUHI_NYUKIN", 7),
      sumOf("入金合計", "NYUKIN", 7), sumOf("国保残", "KOKUHO_ZAN", 7), sumOf("公費残", "KOUHI_ZAN", 6),
      sumOf("残額合計", "ZAN", 7)};
  return fieldsCaptioned(all, captions);
}

Parameters handed() {
  return {{"M_NEN", dmdata.dmM_NEN}, {"M_TUKI", dmdata.dmM_TUKI}, {"NEN", dmdata.dmNEN},
      {"TUKI", dmdata.dmTUKI}, {"INSURER", dmdata.dmHOKENSYA2.trimmed()}, {"OPEN", ClaimPayment::Open},
      {"LAST_MONTH", (Month::current() - 1).first()}};
}

QString insurerName() { return insurerNames().text(dmdata.dmHOKENSYA2.trimmed()); }

Command inMonth(Month claimed, Command open) {
  return [=](Screen &s) {
    focusMonth(claimed);
    open(s);
  };
}

void openClaim(Listing &s, const Row &r) {
  openRecord(&s, {Link::ServiceRecord, r.integer("D_N"), r.integer("HON_CODE")});
}

void openPayments(Listing &s, const Row &r) {
  hand(r, {{"HON_CODE", &dmdata.dmHON_CODE}, {"NEN", &dmdata.dmNEN}, {"TUKI", &dmdata.dmTUKI}});
  opens<TKOKUHONYUKINSYOUSAI>(s);
}

List claims(const QString &title, const QString &condition, const QString &captions) {
  const auto addWords = [](RowSet &rows) {
    rows.compute("SERVED", Kind::Text, [](const Row &r) { return monthIn(r, "", "提供"); });
    rows.compute("CLAIMED", Kind::Text, [](const Row &r) { return monthIn(r, "M_", "請求"); });
    addDaysOverdue(rows, "SYUKIN_DAY");
  };
  return {.title = title,
      .rows = QString(claimRows).arg(condition),
      .with = handed(),
      .prepare = addWords,
      .columns = columns(captions),
      .open = openClaim,
      .keeps = true};
}

List claimsOfMonth(
    const QString &title, const QString &condition, const QString &captions, const ListPaper &paper) {
  const Modes modes({{"未入金", [](const Row &r) { return r.integer("ZAN") > 0; }, "未入金分"},
                        {"入金済み", [](const Row &r) { return r.integer("NYUKIN") > 0; }}, {"全表示", {}}},
      "全内容表示");
  List l = claims(
      title, ofClaimMonth + condition, "伝票 再請求 提供月 " + captions + " 被保険者番号 氏名" + nineAmounts);
  l.period = paper.period;
  l.above = modes;
  l.buttons = {{"印刷", [=](Listing &s) { preview(s, paper, {modes.caption()}); }}};
  return l;
}

List paidClaims(
    const QString &title, const QString &condition, const QString &captions, const QString &codeCaption) {
  List l = claims(title, condition + andPaid,
      captions + " 事業者名 公費請求 国保請求 請求合計 国保入金 公費入金 入金合計 残額合計");
  l.open = openPayments;
  l.cellButtons = {{"HON_CODE", openClaim}};
  l.searches = {searchByCode(), searchByInsuredNumber()};
  l.searches[0].caption = codeCaption;
  return l;
}

Action printPaid(const QString &title, const QString &period, const QString &month) {
  return printing(
      {title, period, columns("コード 被保険者番号 氏名 " + month + sevenAmounts), A4}, "印刷終了");
}

List openClaims(const QString &title, const QString &condition, const QString &captions) {
  List l = claims(title, "NYUKIN_F = :OPEN" + condition, captions);
  l.buttons = {printing({"国保・公費過去未入金一覧", {},
      columns("伝票 再請求 コード 被保険者番号 氏名 事業者名 提供月 請求月" + sevenAmounts)})};
  return l;
}

// Red rows count in the sums. A corrected payment is counted
// once, by its black row; a reduction is no payment.
const char *const insurerRows = R"(
    select I.*, KOKUSEIKYU + KOUSEIKYU SEIKYUGOUKEI, KOKUHO + KOUHI GAKU,
      KOKUSEIKYUKEN - KOKU_KEN KOKUHOZANKEN, KOKUSEIKYU - KOKUHO KOKUHOZAN,
      KOUSEIKYUKEN - KOUHI_KEN KOUHIZANKEN, KOUSEIKYU - KOUHI KOUHIZANGAKU,
      KOKUSEIKYU + KOUSEIKYU - KOKUHO - KOUHI ZANGOUKEI
    from (
      select HOKENNO, max(HOKENSYA_NAME) HOKENSYA_NAME,
        sum(iif(KOKU_CLAIMED > 0, 1, 0)) KOKUSEIKYUKEN, sum(KOKU_CLAIMED) KOKUSEIKYU,
        sum(iif(KOU_CLAIMED > 0, 1, 0)) KOUSEIKYUKEN, sum(KOU_CLAIMED) KOUSEIKYU,
        sum(iif(KOKU_PAID > 0, STANDS, 0)) KOKU_KEN, sum(KOKU_PAID) KOKUHO,
        sum(iif(KOU_PAID > 0, STANDS, 0)) KOUHI_KEN, sum(KOU_PAID) KOUHI
      from (
        select HOKENNO, HOKENSYA_NAME, 0 KOKU_CLAIMED, 0 KOU_CLAIMED, 0 KOKU_PAID, 0 KOU_PAID, 0 STANDS
        from HOKEN_T
        union all
        select HOKENO, null, KOKUHO_SEIKYU, KOUHI_SEIKYU, 0, 0, 0
        from SEIKYU_DATA where M_NEN = :M_NEN and M_TUKI = :M_TUKI
        union all
        select HOKENNO, null, 0, 0, KOKUHO_NYUKIN, KOUHI_NYUKIN,
          iif(AKAKURO_F in (:RED, :CANCELLED) or AKA_HENKOUZUMI_F = :TAKEN_BACK, 0, 1)
        from "NYUKIN-MASTER"
        where M_NEN = :M_NEN and M_TUKI = :M_TUKI
          and KOKUHO_F = :FEDERATION
          and AKAKURO_F is distinct from :REDUCTION)
      group by HOKENNO having max(HOKENSYA_NAME) is not null) I
    order by HOKENNO)";

List insurers(const QString &title, const QList<Field> &figures, const QString &needed,
    const QString &otherwise, Command open) {
  const Month month = monthInFocus();
  return {.title = title + "（" + month.text() + "請求分）",
      .rows = insurerRows,
      .with = handed() + Parameters{{"RED", PaymentKind::Red}, {"CANCELLED", PaymentKind::Cancelled},
                             {"REDUCTION", PaymentKind::Reduction}, {"TAKEN_BACK", PaymentMark::TakenBack},
                             {"FEDERATION", Payer::Federation}},
      .columns = QList<Field>{{"保険者", "HOKENSYA_NAME", 10}} + figures,
      .open =
          [=](Listing &s, const Row &r) {
            if (r.integer(needed) <= 0) throw Refused(otherwise);
            dmdata.dmHOKENSYA2 = r.text("HOKENNO").trimmed();
            inMonth(month, open)(s);
          },
      .keeps = true};
}

}  // namespace

SCREEN(TSEIKYU_DATA_FRM) {
  const Month month = monthInFocus();
  List l = claimsOfMonth("国保公費請求・入金一覧（" + month.text() + "請求）", " and KOKUKOUHI_SEIKYU > 0",
      "保険者",
      {"国保・公費請求一覧", month.text() + "請求分",
          columns("伝票 提供月 保険者 コード 被保険者番号 氏名" + nineAmounts)});
  l.buttons.prepend(doing("保険者別", inMonth(month, opens<ThokenSYA_SEIKYU_NYUKINFRm>)));
  return list(owner, l);
}

SCREEN(TSEIKYU_DATA_HOKENSYAFRM) {
  const QString month = monthInFocus().text();
  return list(
      owner, claimsOfMonth("国保公費請求入金（保険者" + month + "提供分）", ofInsurer, "コード",
                 {"国保・公費請求一覧（保険者）", "保険者　" + insurerName() + "　　" + month + "請求分",
                     columns("伝票 提供月 コード 被保険者番号 氏名" + nineAmounts)}));
}

SCREEN(TKOKUHo_NYUKIN2) {
  const Month month = monthInFocus();
  List l = paidClaims("国保公費入金検索（" + month.text() + "請求分）", ofClaimMonth,
      "コード 保険者 被保険番号 氏名 提供月", "コード検索");
  l.buttons = {doing("保険者別", inMonth(month, opens<ThokenSYA_NYUKINITIFRM>)),
      closingAfter(printPaid("過去国保・公費入金検索（請求月）", month.text() + "請求分入金", "提供月"))};
  return list(owner, l);
}

SCREEN(TKOKUHo_NYUKINHOKENSYA) {
  const QString month = monthInFocus().text() + "請求分";
  List l = paidClaims("国保公費入金保険者（" + month + "）", ofClaimMonth + ofInsurer,
      "コード 被保険番号 氏名 提供月", "コード検索");
  l.period = "保険者　" + insurerName();
  l.buttons = {printPaid("過去国保・公費入金（保険者・請求月）", l.period + "　　" + month, "提供月")};
  return list(owner, l);
}

SCREEN(TKOKUHo_NYUKINTEI_FRM) {
  const QString month = Month(dmdata.dmNEN, dmdata.dmTUKI).text() + "提供分";
  List l = paidClaims("国保公費入金検索（" + month + "）", "NEN = :NEN and TUKI = :TUKI",
      "コード 被保険番号 氏名 請求月", "コード");
  l.buttons = {closingAfter(printPaid("過去国保・公費入金検索（提供月）", month + "入金", "請求月"))};
  return list(owner, l);
}

SCREEN(TKOKUHo_MINYUKINFRM) {
  List l = openClaims("国保・公費過去未入金一覧", " and J_DAY < :LAST_MONTH",
      "伝票番号 再請求 コード 被保険番号 氏名 事業者名 提供月 請求月 入金予定日 経過日" + sevenAmounts);
  Search office = searchByOffice("SYISETU_CODE"), staff = searchByStaff("SYAIN_CODE");
  office.caption = "事業者検索";
  office.missing = "事業者が、入力されていません";
  staff.missing = "担当者が、入力されていません";
  l.cellButtons = {{"HON_CODE", openClaim}};
  l.searches = {searchByCode(), searchByInsuredNumber(), office, staff};
  return list(owner, l);
}

SCREEN(TKOKUHO_MINYUFRM) {
  return list(
      owner, openClaims("国保・公費未入金一覧", {},
                 "伝票 再請求 提供月 請求月 保険者 被保険者番号 氏名 入金予定日 経過日" + nineAmounts));
}

SCREEN(ThokenSYA_SEIKYU_NYUKINFRm) {
  List l = insurers("保険者別請求入金確認",
      {sumOf("国請件", "KOKUSEIKYUKEN", 6), sumOf("国請求額", "KOKUSEIKYU", 11),
          sumOf("公請件", "KOUSEIKYUKEN", 6), sumOf("公費請求", "KOUSEIKYU", 10),
          sumOf("請求合計", "SEIKYUGOUKEI", 11), sumOf("国入金件", "KOKU_KEN", 7),
          sumOf("国保入金額", "KOKUHO", 11), sumOf("公入金権", "KOUHI_KEN", 7),
          sumOf("公費入金額", "KOUHI", 9), sumOf("合計入金額", "GAKU", 11),
          sumOf("国残数", "KOKUHOZANKEN", 6), sumOf("国保残額", "KOKUHOZAN", 11),
          sumOf("公費残数", "KOUHIZANKEN", 7), sumOf("公費残額", "KOUHIZANGAKU", 10),
          sumOf("合計請求残", "ZANGOUKEI", 11)},
      "SEIKYUGOUKEI", "請求が、ありません", opens<TSEIKYU_DATA_HOKENSYAFRM>);
  l.buttons = {printing({"保険者別請求・入金", monthInFocus().text() + "請求", l.columns, A4Across, {}})};
  return list(owner, l);
}

SCREEN(ThokenSYA_NYUKINITIFRM) {
  List l = insurers("保険者別入金集一覧",
      {sumOf("国保件数", "KOKU_KEN", 9), sumOf("国保入金額", "KOKUHO", 12), sumOf("公費件数", "KOUHI_KEN", 9),
          sumOf("公費入金額", "KOUHI", 12), sumOf("合計入金額", "GAKU", 12)},
      "GAKU", "入金額が、ありません", opens<TKOKUHo_NYUKINHOKENSYA>);
  l.buttons = {doing("詳細一覧", inMonth(monthInFocus(), opens<TKOKUHo_NYUKIN2>))};
  return list(owner, l);
}
