// The office's hub for rentals: the month's steps in their
// order, and the searches and corrections around them.
#include "app/carried.h"
#include "app/codes.h"
#include "app/masters/menu_tools.h"
#include "claims/codes.h"
#include "claims/reclaims/doors.h"
#include "customers/codes.h"
#include "customers/menu_boxes.h"
#include "doors.h"
#include "payments/doors.h"
#include "rental/vouchers/doors.h"
#include "rental/vouchers/pickup_menu.h"
#include "runs.h"
#include "vouchers/codes.h"

namespace {
constexpr auto notReviewed = "国保審査決定処理が、されていません";
constexpr auto noBills = "請求書が、作成されていません。";

// Tables and invoices are named by the month that their buttons print, which stays until the next run.
Month ofTables(const Cycle &c) { return c.done("ZEN_KAKU_F") ? c.lastConfirmed() : c.serviceMonth(); }
Month ofInvoices(const Cycle &c) { return c.done("CSV_F") ? c.serviceMonth() : c.claimMonth(); }

// Where that is still to be done
QString undone(const QString &what, Month m, const QString &step) {
  return what + "\n（" + m.text() + step + "）";
}
QString unbuilt(Month served) {
  return undone("国保伝送データが、作成されていません", served, "提供分の「③ 請求データ作成」");
}

void handClaimMonth(Month claimed) {
  const Month served = claimed - 1, paid = claimed + 1;
  focusMonth(claimed);
  dmdata.dmNEN = served.year;
  dmdata.dmTUKI = served.month;
  dmdata.dmFU_NEN = paid.year;
  dmdata.dmFU_TUKI = paid.month;
  dmdata.dmTOUGETU_FIRSTDAY = dmdata.dmSENTAKU_DAY1 = served.first();
  dmdata.dmSENTAKU_DAY2 = served.last();
  dmdata.dmKIKAN2_DAY2 = claimed.first();
}

void handPaymentMonth(Month paid) {
  handClaimMonth(paid - 1);
  dmdata.dmKIKAN2_DAY2 = paid.first();
}

// Rows of the claim month that was handed over.
Wanted handed(const QString &table, const QString &condition = "true") {
  return {table + " where M_NEN = :M_NEN and M_TUKI = :M_TUKI and " + condition,
      {{"M_NEN", dmdata.dmM_NEN}, {"M_TUKI", dmdata.dmM_TUKI}, {"DONE", CycleStep::Done},
          {"DEBIT", PaymentWay::Debit}}};
}
Command ifHanded(const QString &table, const QString &condition, const QString &otherwise, Command open) {
  return [=](Screen &s) {
    needRows(handed(table, condition), otherwise);
    open(s);
  };
}

Command inProgress(Command open) {
  return [=](Screen &s) {
    handClaimMonth(Cycle::read().claimMonth());
    open(s);
  };
}
Command lastBuilt(Command open) {
  return [=](Screen &s) {
    handClaimMonth(Cycle::read().serviceMonth());
    open(s);
  };
}

bool confirm(Screen &s) {
  const Cycle c = Cycle::read();
  requireConfirmable(c, c.serviceMonth());
  return s.show<Tservice_MASTERSAKU_FRM>(&s);
}

Command untilBuilt(Command open) {
  return inProgress([=](Screen &s) {
    const Cycle c = Cycle::read();
    requireBuildable(c, c.serviceMonth());
    open(s);
  });
}

// Of a month that is built, each user's record has a door of its own: ClaimState::wayOn.
void correctLastMonth(Screen &s) {
  refuseAny({{Cycle::read().serviceMonth() >= Month::current(),
      "今変更できる前月の実績は、ありません。\n"
      "請求データ作成済みの月は、「臨時伝票作成」で利用者と提供月を選び、「自己負担分の訂正」を押すと、"
      "訂正の方法が表示されます。"}});
  untilBuilt(opens<Tservice_HENFRM>)(s);
}

void printTables(Screen &s) {
  const Cycle c = Cycle::read();
  if (!c.done("ZEN_KAKU_F")) requireBuildable(c, c.serviceMonth());
  handClaimMonth(c.lastConfirmed() + 1);
  opens<Tservicefrm_kZEN>(s);
}

void listBills(Screen &s, BillList::Code purpose) {
  needRows(handed("RIYOU_SEIKYUWORK"), noBills);
  dmdata.dmMEISAI_F = Answer::None;
  dmdata.dmSAISEIKYU_KUBUN = purpose;
  opens<TRIYOUSXYA_SEIKYU_INSAIfrm>(s);
}

void invoice(Screen &s) {
  const Cycle c = Cycle::read();
  if (!c.done("CSV_F")) throw Refused(unbuilt(c.serviceMonth()));
  lastBuilt([](Screen &s) { listBills(s, BillList::ToIssue); })(s);
  if (dmdata.dmMEISAI_F == Answer::Print) lastBuilt(opens<TSEIKYU_INMAIN>)(s);
}

void review(Screen &s) {
  const Cycle c = Cycle::read();
  const Month month = c.month("SINSA");
  refuseAny({
      {c.month("MM") == Month::current(), "国保審査通知は、翌月までできません。"},
      {c.done("KOKUHO_SINSA_F"), "国保審査結果は、登録済みです."},
      {month > c.serviceMonth(), unbuilt(month - 1)},
      {c.month("SIHARAI_KEXTUTEI") != month + 1,
          (month - 1).text() + "請求分の「支払決定通知」を先に登録してください。"},
  });
  opens<TKOKUHO_SINSA_MENYUFRM>(s);
}

void notice(Screen &s) {
  const Cycle c = Cycle::read();
  refuseAny({{!c.done("RIYOU_SEIKYU_IN_F"), undone("利用者請求書が、印刷されていません", ofInvoices(c),
                                                "請求分の「④ 請求・領収書発行」")},
      {c.done("SIHARAI_KETU_F"), "支払決定通知は、登録済みです."}});
  const Month paid(c.day("K_MENYU_DAY"));
  handPaymentMonth(paid);
  needRows(handed("SINSA_ZOUGEN_MASTER"), undone(notReviewed, paid - 1, "請求分の「⑤ 国保審査結果」"));
  needRows(handed("SINSA_ZOUGEN_MASTER", "NYUKIN_F is distinct from :DONE"),
      "入金処理は、すでに完了しております。");
  opens<TSIHARAI_TUUTI_MENU_FRM>(s);
}

void federationPayment(Screen &s) {
  const Cycle c = Cycle::read();
  refuseAny({{c.done("KOKU_NYUKIN_F"), "国保入金処理は、完了済みです"},
      {!c.done("TEIKIXYOU_IN_F"),
          undone("当月実績表が、印刷されていません", ofTables(c), "提供分の「② 実績表印刷」")}});
  const Month paid = c.month("KOKU_NYUKIN");
  handPaymentMonth(paid);
  needRows(handed("SINSA_ZOUGEN_MASTER", "SIHARAI_KAKUNIN_F = :DONE"),
      (paid - 1).text() + "請求分の「支払決定通知」を先に登録してください。");
  opens<TKOKU_NYUKIN_MENYU>(s);
}

// Where the month stands, in words; read again after every step.
struct Steps {
  std::shared_ptr<Record> marks = std::make_shared<Record>(
      QList<Column>{{"CONFIRM"}, {"TABLES"}, {"BUILD"}, {"INVOICE"}, {"REVIEW"}, {"NOTICE"}, {"PAYMENT"}});

  void refresh() const {
    Transaction t;
    reopenSteps(t);
    t.commit();
    const Cycle c = Cycle::read();
    const Month served = c.confirmed() || c.serviceMonth() < Month::current() || !c.done("ZEN_KAKU_F")
                             ? c.serviceMonth()
                             : c.lastConfirmed();
    const auto mark = [&](const char *step, Month month, const QString &of, bool done) {
      marks->set(step, month.text() + of + (done ? "　済" : ""));
    };
    const auto markNext = [&](const char *step, Month next, const char *flag) {
      mark(step, next - c.done(flag), "請求分", c.done(flag));
    };
    mark("CONFIRM", served, "提供分", served <= c.lastConfirmed());
    mark("TABLES", ofTables(c), "提供分", c.done("TEIKIXYOU_IN_F"));
    mark("BUILD", served, "提供分", served < c.serviceMonth());
    mark("INVOICE", ofInvoices(c), "請求分", c.done("RIYOU_SEIKYU_IN_F"));
    markNext("REVIEW", c.month("SINSA"), "KOKUHO_SINSA_F");
    markNext("NOTICE", c.month("SIHARAI_KEXTUTEI") - 1, "SIHARAI_KETU_F");
    markNext("PAYMENT", c.month("KOKU_NYUKIN") - 1, "KOKU_NYUKIN_F");
  }
  MenuLine line(const QString &number, const QString &mark, const QString &caption, Command open) const {
    const MenuBoxes shown{
        [marks = marks, mark](Screen &s) -> QWidget * { return s.fixed(*marks, mark, 22); }};
    return {number, shown, {{caption, [steps = *this, open](Screen &s) {
                               open(s);
                               steps.refresh();
                             }}}};
  }
};

void showMonth(const MonthBoxes &boxes, Month m) {
  boxes.typed->set("NEN", m.year);
  boxes.typed->set("TUKI", m.month);
}

MenuPage monthPage(const MonthBoxes &claimed) {
  const Steps steps;
  steps.refresh();
  const NumberBox temporary(dmdata.dmDEN_NO, "伝票が、入力されていません。");
  const Command holds = ifAny(
      {}, {"HORIXYU_RIST where SEIKYU_F is null"}, "保留中の請求は、ありません。", opens<Tsaiseikixyufrm>);
  const MonthBoxes served(Cycle::read().lastConfirmed(), [](Month m) { handClaimMonth(m + 1); });
  const Command confirmation = [=](Screen &s) {
    if (!confirm(s)) return;
    const Month confirmed = Cycle::read().lastConfirmed();  // whose tables are asked for next
    showMonth(served, confirmed);
  };
  const Command build = [=](Screen &s) {
    const Month before = Cycle::read().serviceMonth();
    untilBuilt(opens<Tkokuhofrm>)(s);
    if (const Month built = Cycle::read().serviceMonth(); built != before) showMonth(claimed, built);
  };
  const MenuGroup order{
      "毎月の処理", {steps.line("①", "CONFIRM", "レンタル実績確定", confirmation),
                        steps.line("②", "TABLES", "実績表印刷", printTables),
                        steps.line("③", "BUILD", "請求データ作成", build),
                        steps.line("④", "INVOICE", "請求・領収書発行", invoice),
                        steps.line("⑤", "REVIEW", "国保審査結果", review),
                        steps.line("⑥", "NOTICE", "支払決定通知", notice),
                        steps.line("⑦", "PAYMENT", "国保・公費入金処理", federationPayment)}};
  const MenuGroup corrections{"請求データ作成の前に",
      {{"前月提供内容変更", correctLastMonth}, {"臨時伝票作成", inProgress(opens<TRINJI_DENFRM>)},
          {"臨時・再請求伝票訂正", inProgress(opens<Tservice_SAISEI_FRM>)},
          {"保留中 再請求", inProgress(holds)}, {"国保未決請求進捗", opens<TKOKUHO_MIKETU_FRM>}}};
  const MenuGroup deletion{"臨時伝票削除",
      {{"伝票番号", temporary, {{"臨時伝票呼出", given({temporary}, opens<TSERVISE_DEN_SAKU>)}}}}};
  const PickedBox office = officeChoice("事業者が、選択されていません");
  const Command table =
      ifAny({served, office}, {"TEIKYOU_YUKOU where NEN = :NEN and TUKI = :TUKI and SYISETU_CODE = :OFFICE"},
          "選択された月で、該当データは、ありません。", opens<TSERVICE_JIGIXYOUFRM>);
  const MenuGroup tables{
      "事業者別の実績表", {{"提供月", served}, {"事業者", office, {{"事業者別実績表", table}}}}};
  return {.tab = "月次処理", .columns = {{order, tables}, {corrections, deletion}}};
}

MenuPage federationPage(Month built, const MonthBoxes &claimed) {
  const MonthBoxes reviewed(built - 1, handClaimMonth), paid(built - 1, handPaymentMonth);
  const auto ofClaims = [&](Command open) {
    return given(
        {claimed}, ifHanded("SEIKYU_DATA", "KOKUKOUHI_SEIKYU > 0", "請求データが、ありません", open));
  };
  const Command decisions =
      ifAny({reviewed}, {"SINSA_ZOUGEN_NAIYOU where SINSA_NEN = :NEN and SINSA_TUKI = :TUKI"},
          "選択した期間の審査内容は、ありません", opens<TSINSA_KEXTUTEI_KENFRM>);
  const Command notices = ifHanded("SINSA_ZOUGEN_MASTER", "SIHARAI_KAKUNIN_F = :DONE",
      "支払い通知は、まだ確定されていません", opens<TNYUKIN_KAKUNIN_YO_FRM>);
  const Command payments = ifHanded("SINSA_ZOUGEN_MASTER", "true", notReviewed,
      ifHanded("SINSA_ZOUGEN_MASTER", "NYUKIN_F = :DONE", "入金処理は、されていません。",
          opens<Tkoku_NYUKIN_KAKUNINFRM>));
  return {.tab = "国保",
      .columns = {{{"審査結果", {{"審査月", reviewed,
                                    {{"過去審査結果検索", given({reviewed}, opens<TSINSA_KAKUNIN_FRM>)},
                                        {"国保審査結果検索", decisions}}}}},
                      {"請求", {{"請求月", claimed,
                                   {{"利用者検索", ofClaims(opens<TSEIKYU_DATA_FRM>)},
                                       {"保険者別検索", ofClaims(opens<ThokenSYA_SEIKYU_NYUKINFRm>)}}}}},
                      {"通知・入金", {{"入金月", paid,
                                         {{"過去支払通知検索", given({paid}, notices)},
                                             {"過去入金検索", given({paid}, payments)}}}}}},
          {{"国保入金",
              {{"入金検索", opens<TNYUKINKEN_MAINFRM>}, {"国保入金訂正", opens<TNYUKIN_HENKOUFRM2>}}}}}};
}

MenuPage userPage(Month built) {
  const MonthBoxes past(built - 1, handClaimMonth);
  const Command debits = ifHanded("RIYOU_SEIKYUWORK", "SIHARAI_F = :DEBIT",
      "選択された月で、該当データは、ありません。", opens<Tyubinitifrm>);
  const Command pastDebits = [=](Screen &s) {
    if (past.month() == Cycle::read().serviceMonth())
      throw Refused("当月分は当月振り替えデータで実施してください。");
    debits(s);
  };
  const NumberBox user(dmdata.dmHON_CODE, "利用者が選択されていません。"),
      pastUser(dmdata.dmHON_CODE, "利用者が選択されていません。");
  const MenuGroup current{
      "当月", {{"当月引落依頼作成", lastBuilt(debits)}, {"利用者入金", opens<TRENTARU_RIYOU_NYUKIN_FRM>},
                  {"利用者入金検索", opens<TNYUKINKEN_MAINFRM>}, {"利用者入金修正", opens<TNYUKIN_HENKOUFRM>},
                  {"利用者請求残高訂正", lastBuilt(opens<TRIYOU_SEIKYU_ZANTEI_MENU>)},
                  {"損金登録・承認", opens<TSONKIN_MENYU_FRM>}}};
  const MenuGroup again{"当月請求書再発行",
      {{"利用者コード", user, {{"再発行", given({user}, lastBuilt(opens<TSEIKYU_SAIINSATUfrm>))}}}}};
  const MenuGroup earlier{"過去請求書発行検索",
      {{"請求月", past,
           {{"全検索", given({past}, [](Screen &s) { listBills(s, BillList::Past); })},
               {"過去引落依頼検索", given({past}, pastDebits)}}},
          {"利用者コード", pastUser, {{"再発行", given({pastUser, past}, opens<TSEIKYU_SAIINSATUfrm>)}}}}};
  return {.tab = "利用者請求・入金", .columns = {{current}, {again, earlier}}};
}

void deleteVoucher(Screen &s) {
  needRows({"DEN_MAIN where DEN_NO = :NO and KENMEI_F = :RENTAL",
               {{"NO", dmdata.dmDEN_NO}, {"RENTAL", Business::Rental}}},
      "該当する伝票は、存在しないもしくは、レンタルデモ伝票では、ありません。");
  opens<Trendenwasakujixyofrm>(s);
}

MenuPage voucherPage() {
  const NumberBox number(dmdata.dmDEN_NO, "伝票が、入力されていません。");
  const PeriodBoxes entered = lastDays(10, asTexts);
  const Command demos = ifAny({}, {"HIKIAGE_MATI where MITUMORI_F = :DEMO", {{"DEMO", Stage::DemoOrdered}}},
      "現在デモ中は、ありません", opens<TDEMOTIXYU_ITIRAN_FRM>);
  const MenuGroup deletion{"伝票削除",
      {{"伝票番号", number, {{"伝票呼出", given({number}, deleteVoucher)}}},
          {"期間", entered, {{"伝票検索", given({entered}, filling({number}, opens<Trentaruitiranfrm>))}}}}};
  const Pickups pickups{.captions = {"引上完了処理", "担当者引上担当", "担当検索"}};
  return {.tab = "伝票・引上",
      .columns = {{deletion, {"デモ", {{"現在デモ中一覧", demos}}}},
          pickups.groups(staffChoice("担当者が、選択されていません"), "過去検索", "超過検索").mid(0, 2)}};
}
}  // namespace

SCREEN(Trentaru_kmainfrm) {
  const Month built = Cycle::read().serviceMonth();
  const MonthBoxes claimed(built, handClaimMonth);  // the claim that was built last, also right after ③
  return menu(owner,
      {.title = "レンタル事務MENU",
          .heading = menuHeading(),
          .corner = {{"メール", writeMail}},
          .pages = {monthPage(claimed), federationPage(built, claimed), userPage(built), voucherPage()}});
}
