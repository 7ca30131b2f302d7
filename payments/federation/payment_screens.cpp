// The federation's payment: the month's as a whole, late ones claim by claim, and those of its result files.
#include "app/carried.h"
#include "app/code_names.h"
#include "app/codes.h"
#include "app/dm_data.h"
#include "app/masters/doors.h"
#include "app/open_record.h"
#include "app/user_searches.h"
#include "claims/codes.h"
#include "claims/review/doors.h"
#include "customers/doors.h"
#include "federation_payment.h"
#include "payments/doors.h"
#include "payments/payment_form.h"
#include "payments/receivables/doors.h"
#include "platform/forms/file_dialog.h"
#include "platform/forms/menu.h"
#include "platform/forms/progress_window.h"
#include "platform/forms/storing.h"
#include "result_files.h"

using namespace Payments;

DOOR(TRENNYUKOKUHO);

namespace {
const QList<Field> paidParts{sumOf("国保入金", "KOKUHO_NYUKIN", 9), sumOf("公費入金", "KOUHI_NYUKIN", 9),
    sumOf("入金合計", "M_NYUKINGOUKEI", 9)};

QList<Field> paymentColumns() {
  return QList<Field>{{"入金番号", "NYUDEN_NO", 8}, {"伝票番号", "DEN_NO", 8}, {"コード", "HON_CODE", 6},
             oneOf({"保険者", "HOKENNO", 12}, insurerNames()), {"被保険番号", "HIHOKENNNO", 11},
             {"氏名", "NAME", 14}, servedMonthColumn("提供年月"), {"入金日", "NYUKIN_DAY2", 10},
             {"適用", "TEKIYOU", 14}} +
         paidParts;
}

Action printPayments(const QString &title, const QString &caption) {
  return {caption, [=](Listing &l) {
            preview(l,
                {title, QString("入金合計%1件").arg(l.rows.size()), without(paymentColumns(), {"HOKENNO"})});
          }};
}

List paymentsOf(const QString &title, const QString &condition, const Parameters &given) {
  return {.title = title,
      .rows =
          R"(select NYUDEN_NO, DEN_NO, HON_CODE, HOKENNO, HIHOKENNNO, NAME, NEN, TUKI, NYUKIN_DAY2, TEKIYOU,
                   KOKUHO_NYUKIN, KOUHI_NYUKIN, M_NYUKINGOUKEI from "NYUKIN-MASTER" where )" +
          condition + " order by HOKENNO, HON_CODE, NYUDEN_NO",
      .with = given,
      .prepare = withServedMonth("提供分"),
      .columns = paymentColumns(),
      .open =
          [](Listing &l, const Row &p) {
            openRecord(&l, {Link::FederationPayment, p.integer("NYUDEN_NO")});
          },
      .keeps = true};
}

bool listMonth(QWidget *owner, Month paid, const QString &title, const QString &paper) {
  List booked = paymentsOf(title + "(" + paid.text() + "入金分)",
      "KN_NEN = :NEN and KN_TUKI = :TUKI and NYUKIN_DAY2 >= :FIRST",
      {{"NEN", paid.year}, {"TUKI", paid.month}, {"FIRST", paid.first()}});
  booked.searches = {{"コード検索", "HON_CODE", codeNotTyped}, searchByInsuredNumber()};
  booked.buttons = {printPayments(paper, "印刷")};
  return list(owner, booked);
}

void openItsRecord(Listing &l, const Row &r, const char *number) {
  dmdata.dmNEN = r.integer("NEN");
  dmdata.dmTUKI = r.integer("TUKI");
  openRecord(&l, {Link::ServiceRecord, r.integer(number), r.integer("HON_CODE")});
}

void payClaim(Listing &l, const Row &claim, Run &run) {
  requireOpen(claim);
  Payment p;
  takeClaim(p, claim, receivingAccount(Payer::Federation));
  if (!enter<TRENNYUKOKUHO>(&l, p)) return;
  run.enter(l, p);
}

void importFiles(Screen &s) {
  const QStringList paths = chooseFiles(&s, "国保データ読込");
  if (paths.isEmpty()) return;
  ResultFiles files(paths);
  if (!s.write([&](Transaction &t) { files.store(t); })) return;
  if (!files.skipped.isEmpty()) s.message(files.skippedNotice());
  focusMonth(files.claimed);
  opens<TKOKUHENFRM>(s);
}

void bookImported(Screen &s) {
  needRows({"SEIKYU_DATA where J_DAY = :FIRST and NYUKIN_F = :OPEN",
               {{"FIRST", (Month::current() - 1).first()}, {"OPEN", ClaimPayment::Open}}},
      "入金処理は、完了済みです");
  opens<TKOKU_csvfrm>(s);
}
}  // namespace

SCREEN(TKOKU_NYUKIN_MENYU) {
  const Month paid = Cycle::read().month("KOKU_NYUKIN");
  Record typed(
      {{"KOKU_NYUKIN_DAY", Kind::Day}, {"DECIDED", Kind::Integer}, {"JITU_NYUKINGAKU", Kind::Integer}});
  typed.set("KOKU_NYUKIN_DAY", qMin(paid.last(), Clock::today()));
  for (const Row &sheet : sheetOf(paid - 1)) typed.set("DECIDED", sheet["SIHARAI_KEXTUTEI_GAKU"]);
  Screen s(owner, "国保入金処理（" + paid.text() + "入金分）");
  const auto book = [&] {
    requireReceipt(paid, typed.integer("JITU_NYUKINGAKU"), typed.day("KOKU_NYUKIN_DAY"));
    dmdata.dmFU_NEN = paid.year;
    dmdata.dmFU_TUKI = paid.month;
    dmdata.dmKIJUN_DAY = typed.day("KOKU_NYUKIN_DAY");
    if (s.show<TKOKUHO_NYUKINFRM>(&s)) s.accept();
  };
  s.arrange(s.column({s.panel("国保・公費入金",
                          {{"入金日", s.box(typed, "KOKU_NYUKIN_DAY", 13)},
                              {"支払決定額", s.fixed(typed, "DECIDED", 13, Look::Amount)},
                              {"入金額", s.box(typed, "JITU_NYUKINGAKU", 13, Look::Amount)}},
                          1),
      s.note("※実際に入金があった後に入金額を入力して確認をクリックしてください。"),
      s.row({nullptr, saving(s.button("確認", book)), s.closeButton()})}));
  return s.exec() == QDialog::Accepted;
}

SCREEN(TKOKUHO_NYUKINFRM) {
  const Month paid(dmdata.dmFU_NEN, dmdata.dmFU_TUKI);
  const QString title = "国保入金処理";
  const auto book = [&](Transaction &t) {
    bookFederationPayment(t, paid, dmdata.dmKIJUN_DAY, ProgressWindow(owner).progress);
  };
  if (!completeRun(owner, title, book)) return false;
  listMonth(owner, paid, title, "国保・公費入金処理");
  return true;
}

SCREEN(Tkoku_NYUKIN_KAKUNINFRM) {
  return listMonth(owner, Month(dmdata.dmFU_NEN, dmdata.dmFU_TUKI), "国保入金確認", "国保・公費入金確認処理");
}

SCREEN(TRENNYUKOKUHO) {
  Form f(owner, "レンタル国保・公費入金", *entering);
  f.guardDay("閉め日以前の日付けは、入力できません。");
  return f.ask({{f.head({f.servedMonth()}), f.federationParties(),
                    f.panel("入金内容",
                        {f.day(), f.staff(), f.account(), f.figure("国保請求", "KOKUHO_SEIKYU"),
                            f.amount("国保入金", "KOKUHO_NYUKIN"), f.figure("国保請求残", "KOKUHO_ZAN"),
                            f.figure("公費請求", "KOUHI_SEIKYU"), f.amount("公費入金", "KOUHI_NYUKIN"),
                            f.figure("公費請求残", "KOUHI_ZAN"), f.figure("請求額", "GM_ZENSEIKIXYUZAN"),
                            f.figure("入金合計", "M_NYUKINGOUKEI"), f.figure("請求残額", "GM_SEIKXYUZAN"),
                            f.memo()},
                        3)},
      {f.pastOfUser(), f.card("利用者情報"), f.record("該当月実績"), f.mail(MailSubject::FederationPayment)},
      f.finishing("閉じる", finishClaimPayment)});
}

SCREEN(TKOKUHo_NYUKIN3) {
  const Offer overdue = overdueClaims();
  needRows({overdue.rows, overdue.with}, "該当月以前に未入金は、ありません");
  Run run{"印刷終了", "入金処理が、されていません", bookClaimPayments,
      {"過去請求分国保・公費入金処理", "入金処理日　" + display(Clock::today()),
          QList<Field>{{"氏名", "NAME", 12}, {"被保険者番号", "HIHOKENNNO", 12}, {"入金番号", "NYUDEN_NO", 8},
              {"入金日", "NYUKIN_DAY2", 10}, servedMonthColumn("提供月"),
              sumOf("国保請求", "KOKUHO_SEIKYU", 9), sumOf("公費請求", "KOUHI_SEIKYU", 9),
              sumOf("合計請求額", "GM_ZENSEIKIXYUZAN", 9)} +
              paidParts +
              QList<Field>{sumOf("国保請求残", "KOKUHO_ZAN", 9), sumOf("公費請求残", "KOUHI_ZAN", 9),
                  sumOf("請求残額", "GM_SEIKXYUZAN", 9), {"入金者", "NYUKIN_SYAIN", 10}}},
      Run::Debts{{"D_N", "DEN_NO"},
          {{"KOKU_NYUKIN", "KOKUHO_NYUKIN"}, {"KOUHI_NYUKIN", "KOUHI_NYUKIN"},
              {"KOKUKOUNYUKIN_GOUKEI", "M_NYUKINGOUKEI"}},
          "KOKUKOUHI_ZAN"}};
  return collect(owner,
      {.title = "過去請求分国保・公費入金処理",
          .rows = "select D.*, M_NEN || '年' || M_TUKI || '月請求' CLAIMED from " + overdue.rows +
                  " order by FIRST_DAY, HON_CODE",
          .with = overdue.with,
          .prepare = withServedMonth("提供"),
          .columns = {{"伝票番号", "D_N", 8}, {"再請求", "SAISEI", 6}, {"コード", "HON_CODE", 8},
              {"被保険番号", "HIHOKENNNO", 11}, {"氏名", "NAME", 12}, servedMonthColumn("提供月"),
              {"請求月", "CLAIMED", 14}, sumOf("国保請求", "KOKUHO_SEIKYU", 9),
              sumOf("公費請求", "KOUHI_SEIKYU", 9), sumOf("請求合計", "KOKUKOUHI_SEIKYU", 9),
              {"国保入金", "KOKU_NYUKIN", 9, Look::Amount}, {"公費入金", "KOUHI_NYUKIN", 9, Look::Amount},
              {"入金合計", "KOKUKOUNYUKIN_GOUKEI", 9, Look::Amount}, sumOf("残額合計", "KOKUKOUHI_ZAN", 9),
              {"事業者名", "SISETU_NAME", 24}},
          .tone = [](const Row &r) { return r.integer("KOKUKOUHI_ZAN") > 0 ? Tone::Plain : Tone::Done; },
          .open = [&](Listing &l, const Row &claim) { payClaim(l, claim, run); },
          .cellButtons = {{"HON_CODE", [](Listing &l, const Row &claim) { openItsRecord(l, claim, "D_N"); }}},
          .searches = {searchByCode(), searchByInsuredNumber(),
              searchByPicker("事業者検索", "SYISETU_CODE", "事業者が、入力されていません",
                  show<Tsysetuitifrm>, dmdata.dmSYSETU_CODE, dmdata.dmSYSSETU_NME),
              searchByPicker("担当", "SYAIN_CODE", "担当者が、入力されていません", show<Tsyainfrm>,
                  dmdata.dmSYAINCODE, dmdata.dmSYAIN)},
          .keeps = true},
      run);
}

SCREEN(Tkokuho_nyukin_inyufrm) {
  const Month claimed = Month::current() - 1;
  const MonthBoxes checked(claimed, focusMonth), past(claimed - 1, focusMonth);
  const MenuGroup steps{
      claimed.text() + "請求分", {{"①国保データ読込", importFiles}, {"②国保・公費入金処理", bookImported}}};
  const MenuGroup check{"確認",
      {{"請求月", checked, {{"④国保・公費入金内容確認", given({checked}, opens<TKOKU_CSVTEISEI_FRM>)}}}}};
  const MenuGroup earlier{
      "過去取り込み内容確認", {{"請求月", past, {{"検索", given({past}, opens<TKOKUHENFRM>)}}}}};
  return menu(owner, {.title = "国保・公費入金データ取込（自動入金処理）",
                         .pages = {{"取込", {steps, check}}, {"過去取り込み内容確認", {earlier}}}});
}

SCREEN(TKOKU_csvfrm) {
  const QString title = "国保・公費入金処理";
  Rows booked;
  const auto book = [&](Transaction &t) {
    booked = asRows(bookFromResults(t, ProgressWindow(owner).progress));
  };
  if (!completeRun(owner, title, book)) return false;
  list(owner,
      {.title = title,
          .made = [&] { return booked; },
          .prepare = withServedMonth(""),
          .columns =
              fieldsCaptioned(paymentColumns(), "入金番号 伝票番号 保険者 被保険番号 氏名 提供年月 適用") +
              QList{sumOf("国保請求", "KOKUHO_SEIKYU", 9), paidParts[0], sumOf("国保残", "KOKUHO_ZAN", 9),
                  sumOf("公費請求", "KOUHI_SEIKYU", 9), paidParts[1], sumOf("公費残", "KOUHI_ZAN", 9),
                  sumOf("合計請求額", "GM_ZENSEIKIXYUZAN", 9), paidParts[2]},
          .open = [](Listing &l, const Row &p) { openItsRecord(l, p, "DEN_NO"); },
          .buttons = {printPayments("国保・公費入金処理", "一覧印刷")},
          .keeps = true});
  return true;
}

SCREEN(TKOKU_CSVTEISEI_FRM) {
  const Month claimed = monthInFocus();
  const Parameters given{{"NEN", claimed.year}, {"TUKI", claimed.month}, {"AUTOMATIC", Automatic::Claim},
      {"CLAIMED", FederationTotal::Claimed}};
  const QString ofMonth = "M_NEN = :NEN and M_TUKI = :TUKI and ";
  List booked =
      paymentsOf("国保・公費入金確認（" + claimed.text() + "請求）", ofMonth + "J_F = :AUTOMATIC", given);
  for (const Row &r :
      connection->rows("select * from KOKUHONYUKIN_UTIWAKE where " + ofMonth + "SYURUI_F = :CLAIMED", given))
    booked.period += QString("申請分　%1件　%2単位　%3円　")
                         .arg(display(r["KEN"]), display(r["TANI"], Look::Amount),
                             display(r["KOKUHOKINGAKU"], Look::Amount));
  const auto ofClaims = [=](Command open) {
    return [=](Listing &l) {
      focusMonth(claimed);
      open(l);
    };
  };
  booked.buttons = {{"利用者別", ofClaims(opens<TSEIKYU_DATA_FRM>)},
      {"保険者別", ofClaims(opens<ThokenSYA_SEIKYU_NYUKINFRm>)}};
  return list(owner, booked);
}
