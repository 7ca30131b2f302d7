// The office's menu for sales and renovations: cancellations and corrections, invoices, payments.
#include "app/masters/menu_tools.h"
#include "app/working_dates.h"
#include "cancellation.h"
#include "customers/menu_boxes.h"
#include "doors.h"
#include "menu_parts.h"
#include "payments/codes.h"
#include "payments/doors.h"
#include "payments/receivables/owed.h"
#include "renovation/doors.h"
#include "vouchers/benefit.h"
#include "vouchers/booking.h"

namespace {
constexpr auto isSale = "該当する伝票は、用品販売です。";
constexpr auto noSuchPayment = "入力された入金番号に該当するものは、ありません。";
const QString orderedBeforeNote =
    "届いている商品は、新しい伝票では「発注なし」にしてください。発注すると、仕入が二重になります。";
const QString paidNote =
    "入金が、完了している伝票は、削除できません。削除する場合は、入金伝票の削除を行なってください。";

// Vouchers

void cancel(Screen &s, const Row &v) {
  refusePaid(v);
  if (v.integer("MITUMORI_F") == Stage::Cancelled) throw Refused("伝票は、すでに取り消しされています。");
  if (!inClosedMonth(v)) {
    refuseFollowed(v);
    return opens<Tyohin_sakujiyu_frm>(s);
  }
  refuseReversed(v);
  if (show<Tyohin_SAKUJIXYO_AKAFRM>(&s)) showPrintMenu(&s);
}

void correctWorks(Screen &s, const Row &v) {
  refuseAny({
      {v.integer("MITUMORI_F") == Stage::Cancelled, "伝票は取り消しされています。"},
      {v.integer("MITUMORI_F") == Stage::Made,
          "発注が、されていません。営業MENUの伝票変更で、変更してください。"},
      {v.integer("KANRIXYOU_F") != Progress::Completed,
          "工事完了処理が、されていません。営業MENUの工事完了で、変更してください。"},
  });
  refuseReversed(v);
  if (inClosedMonth(v) ? show<TJIXYUKAI_henkou_AKAKURO_FRM>(&s) : show<TJIXYUTAKU_KANHEN_FRM>(&s))
    opens<TJYUTAKU_INFRM>(s);
}

PickedBox anyStaff() { return staffChoice("担当者を選択してください。"); }

MenuPage salesPage() {
  const NumberBox toCancel = voucherNumber();
  const MenuGroup cancelling{"用品販売伝票取り消し",
      {voucherCall(
          toCancel, "伝票取り消し", onlyOf(Business::Sale, "該当する伝票は、住宅改修です。", cancel))},
      "※用品販売で、納品後に変更が発生した場合伝票の取り消しを行なった後新たに伝票を作成してください。\n" +
          orderedBeforeNote + "\n" + paidNote};
  const MenuGroup finding{"用品販売伝票検索",
      searchLines({Business::Sale, "伝票検索", "レンタル伝票です。", "住宅改修伝票です。", "期間指定",
          "期間検索", Month::current().first(), "担当者", anyStaff(), {toCancel}})};
  return {.tab = "用品伝票変更", .columns = {{cancelling, finding}}};
}

MenuPage worksPage() {
  const NumberBox toCorrect = voucherNumber(), toCancel = voucherNumber();
  const MenuGroup correcting{"住宅改修伝票変更",
      {voucherCall(toCorrect, "改修完了内容変更", onlyOf(Business::Renovation, isSale, correctWorks))},
      "改修完了変更では、売上、請求額の変更は、できません。\n"
      "売上、請求が、変わる場合は、伝票を取り消して新しい伝票を作成してください。\n" +
          orderedBeforeNote};
  const MenuGroup cancelling{"伝票番号取り消し",
      {voucherCall(toCancel, "伝票取り消し", onlyOf(Business::Renovation, isSale, cancel))}, paidNote};
  const MenuGroup finding{"住宅改修伝票検索",
      searchLines({Business::Renovation, "伝票番号検索", "レンタル伝票です。", "用品販売伝票です。",
          "期間指定", "期間検索", Month::current().first(), "担当", anyStaff(), {toCorrect, toCancel}})};
  return {.tab = "住宅改修変更", .columns = {{correcting, cancelling, finding}}};
}

// Invoices

void findInvoice(Record &found) {
  found.load(R"(
      select DEN_NO, KENMEI_F, MITUMORI_F, AKA_KURO_F, MOTO_DEN_NO, NYUKIN_F, NYUKIN_GOUKEI, NOUHIN_INF,
        HON_CODE, NAME, ADDRESS, SYAIN, (select sum(M_SEIKYU) from DEN_SUB where DEN_NO = M.DEN_NO) BILLED,
        (select DEN_NO from DEN_KANRYOU where MOTO_DEN_NO = M.DEN_NO and NYUKIN_F is not null) TAKEN_BACK
      from DEN_KANRYOU M where DEN_NO = :NUMBER)",
      {{"NUMBER", dmdata.dmDEN_NO}});
  if (!found.size()) return void(found.add());
  const Row awaiting = awaitsPayment(found.row());
  found.set("NYUKIN_F", awaiting["NYUKIN_F"]);
  found.set("NYUKIN_GOUKEI", awaiting.integer("NYUKIN_GOUKEI") + paidBefore(found.row()));
}

MenuGroup reissuing() {
  const auto found = std::make_shared<Record>();
  found->compute("REST", Kind::Integer,
      [](const Row &v) { return Value(v.integer("BILLED") - v.integer("NYUKIN_GOUKEI")); });
  const auto forget = [found] {
    dmdata.dmDEN_NO = 0;
    findInvoice(*found);
  };
  forget();
  const auto find = [=](Screen &) {
    findInvoice(*found);
    QScopeGuard refused(forget);
    refuseAny({
        {!found->has("DEN_NO"), "該当する伝票は、ありません。"},
        {found->integer("KENMEI_F") == Business::Rental, "該当する伝票は、レンタルです。"},
        {found->integer("NYUKIN_F") == Settlement::Paid, "入金処理済みです。"},
        {found->integer("MITUMORI_F") == Stage::Cancelled, "伝票は取消済みです。"},
        {found->integer("AKA_KURO_F") == Colour::Red && !found->has("NYUKIN_F"),
            "該当する伝票は、赤伝票です。"},
        {found->integer("AKA_KURO_F") != Colour::Red && found->has("TAKEN_BACK"),
            "該当する伝票の請求は、赤伝票（伝票番号 " + display((*found)["TAKEN_BACK"]) +
                "）で取り消されています。"},
        {found->integer("REST") <= 0, "ご請求する金額が、ありません。"},
    });
    refused.dismiss();
  };
  const auto print = [=](Screen &s) {
    dmdata.dmDEN_NO = found->integer("DEN_NO");
    if (!dmdata.dmDEN_NO) throw Refused("伝票番号を入力し、伝番検索ボタンをクリックしてください。");
    find(s);  // it may have been paid or cancelled since
    opens<Tyouhin_seikyu_saiinfrm>(s);
  };
  const NumberBox number = voucherNumber();
  QList<MenuLine> lines{{"伝票番号", number, {{"伝番検索①", given({number}, find)}}}};
  for (const Field &f : QList<Field>{{"コード", "HON_CODE", 8}, {"氏名", "NAME", 24}, {"住所", "ADDRESS", 50},
           oneOf({"件名", "KENMEI_F"}, soldKinds), {"担当", "SYAIN", 16},
           oneOf({"請求書発行", "NOUHIN_INF"}, {{Invoice::Issued, "請求書発行済"}}),
           {"請求額", "BILLED", 12, Look::Amount}, {"入金合計", "NYUKIN_GOUKEI", 12, Look::Amount},
           {"請求残", "REST", 12, Look::Amount}})
    lines << MenuLine{
        f.caption, MenuBoxes{[=](Screen &s) { return s.fixed(*found, f.name, f.width, f.look, f.choices); }}};
  return {"請求書再発行", lines << MenuLine{"請求書再印刷②", print},
      "※伝票番号を入力して再印刷ボタンを押してください。"};
}

MenuPage invoicesPage() {
  const MenuGroup issuing{"請求書発行", {{"用品・住改請求書", opens<Tyouhin_nouhin_itiranFRM>}},
      "...納品済み、入金前の伝票を一覧で表示し任意で請求書を印刷します。"};
  return {"請求書発行", {issuing, reissuing()}};
}

// Payments

NumberBox paymentNumber() { return {dmdata.dmNYUDEN_NO, "入金番号を入力してください。"}; }

MenuLine paymentCall(const QString &button, const QString &none, VoucherAction act) {
  const NumberBox number = paymentNumber();
  const Command open = [=](Screen &s) {
    const Rows found =
        connection->rows(R"(select * from "NYUKIN-MASTER" where NYUDEN_NO = :NUMBER and KENMEI_F > :RENTAL)",
            {{"NUMBER", dmdata.dmNYUDEN_NO}, {"RENTAL", Business::Rental}});
    if (found.isEmpty()) throw Refused(none);
    act(s, found[0]);
  };
  return {"入金番号", number, {{button, given({number}, open)}}};
}

bool isClosed(const Row &payment) { return Cycle::read().isClosed(payment.day("NYUKIN_DAY2")); }

void cancelOrdinary(Screen &s, const Row &payment) {
  const qint64 way = payment.integer("CRE_F");
  refuseAny({{way == Credit::ByCard, "入力された入金番号は、クレジット売掛です。"},
      {way != Credit::None, noSuchPayment}});
  if (isClosed(payment))
    opens<TnyukindensakUAKAFRM>(s);
  else
    opens<Tnyukindensakufrm>(s);
}

void cancelByCard(Screen &s, const Row &payment) {
  const qint64 way = payment.integer("CRE_F");
  const Yen settled =
      connection->integer(R"(select M_NYUKINGOUKEI from "CREJIT-MASTER" where NYUDEN_NO = :NUMBER)",
          {{"NUMBER", payment["NYUDEN_NO"]}});
  refuseAny({
      {way == Credit::None, "入力された入金番号は、通常入金です。"},
      {way != Credit::ByCard, noSuchPayment},
      {settled > 0,
          "クレジット会社からの入金が済んでいます。取り消す場合は先にクレジット入金をとりけしてください"},
  });
  opens<TnyukindensakuKUREURIfrm>(s);
}

constexpr auto noSettlement =
    "入力された入金番号に該当するものがない、もしくはクレジット入金伝票では、ありません。";

void cancelSettlement(Screen &s, const Row &payment) {
  if (payment.integer("CRE_F") != Credit::FromCompany) throw Refused(noSettlement);
  dmdata.dmNO_ID = payment.integer("NYUDEN_NO2");
  if (isClosed(payment))
    opens<TKLnyukindensakuAKAFRM>(s);
  else
    opens<TKLnyukindensakufrm>(s);
}

MenuPage paymentsPage() {
  const Wanted unpaid{owingVouchers, owedCodes()};
  const MenuGroup booking{"入金処理",
      {{"用品・住改入金処理",
          ifAny({}, unpaid, "入金処理は、すべて終了しております。", opens<Tnyukinitiranfrm>)}},
      "※利用者からの入金処理（クレジット手続含）"};
  const Wanted owed{owingCards, owedCodes()};
  const PickedBox company("COMPANY", show<Tnyukintfrmc>, dmdata.dmNYUKINSYURUI_F, dmdata.dmNYUKINSYURUI,
      "クレジット種類を選択してください。", 20);
  const Command all =
      ifAny({}, owed, "クレジット入金処理は、すべて終了しております。", opens<Tklnyukinitiranfrm>);
  const Command ofCompany = ifAny({company}, {owed.rows + " and NYUKINSYURUI_F = :COMPANY", owed.with},
      "選択したクレジット種類の入金は、すべて終了しております。", opens<Tklnyukinitiranfrm2>);
  const MenuGroup cards{
      "クレジット入金処理", {{"全クレジット会社", {}, {{"クレジット入金処理", all}}},
                                {"クレジット会社選択", company, {{"クレジット種類入金処理", ofCompany}}}}};
  const MenuGroup cancelling{"入金処理取り消し",
      {
          paymentCall("通常入金取消", noSuchPayment, cancelOrdinary),
          paymentCall("クレジット売掛取消", noSuchPayment, cancelByCard),
          paymentCall("クレジット入金取消", noSettlement, cancelSettlement),
      },
      "※現金・利用者からの振込入金取り消し：通常入金取消\n"
      "※利用者クレジット手続の取り消し：クレジット売掛取消\n"
      "※クレジット会社からの入金取り消し：クレジット入金取消"};
  return {.tab = "入金処理", .columns = {{booking}, {cards, cancelling}}};
}

Wanted payments(const QString &which) {
  return {R"("NYUKIN-MASTER" where KENMEI_F > :RENTAL and )" + which, {{"RENTAL", Business::Rental}}};
}

void inOrder(QDate first, QDate last) {
  if (first > last) throw Refused("検索期間に誤りがあります。");
  asTexts(first, last);
}

MenuLine paymentsBy(const QString &caption, const QString &day, HandPeriod hand, const MenuButton &list) {
  const PeriodBoxes days(Month::current().first(), Clock::today(), hand);
  const Wanted paid = payments(day + " between :FIRST and :LAST");
  return {
      caption, days, {{list.caption, ifAny({days}, paid, "該当する期間中に入金は、ありません", list.open)}}};
}

MenuGroup paymentSearches() {
  const NumberBox voucher = voucherNumber();
  const Command ofVoucher = given({voucher}, [](Screen &s) {
    Wanted paid = payments("DEN_NO = :NUMBER");
    paid.with << Parameter{"NUMBER", awaitsPayment(voucherHeader(dmdata.dmDEN_NO))["DEN_NO"]};
    needRows(paid, "入力された伝票番号に該当するものは、ありません。");
    opens<Tnyukinkensekifrm>(s);
  });
  return {"用品・住改入金検索",
      {
          paymentsBy("入金日", "NYUKIN_DAY2", inOrder, {"入金日検索", opens<Tnyukinkenfrm2>}),
          paymentsBy("入金処理日検索", "NYURIXYOKU_DAY", inOrder, {"処理日検索", opens<Tnyukinkensyorifrm>}),
          paymentsBy("日別", "NYUKIN_DAY2", asTexts, {"日別入金内訳", opens<Tnyukinhibetufrm>}),
          paymentCall(
              "入金番号検索", noSuchPayment, [](Screen &s, const Row &) { opens<Tnyukindenwafrm>(s); }),
          {"伝票番号", voucher, {{"伝票番号検索", ofVoucher}}},
      }};
}

MenuGroup ledger() {
  const UserFinder user;
  const MenuBoxes chosen = user.chosen("利用者を先に検索してください。");
  const Command paid = ifAny({chosen}, payments("HON_CODE = :USER"),
      "選択された利用者に該当する入金は、ありません。", opens<Tnyukinkenhonfrm>);
  const Wanted sales{
      "RENTARU_URIAGE where HON_CODE = :USER and KENMEI_F > :RENTAL", {{"RENTAL", Business::Rental}}};
  const Command sold =
      ifAny({chosen}, sales, "用品販売、住宅改修の売上実績はありません", opens<TYOHIN_DEIRI_FRM>);
  return {"用品・住改出入帳",
      {user.byCode(), user.byReading("振り仮名"), user.name(), user.shown("住所", "ADDRESS", 40),
          {"", {}, {{"利用者入金検索", paid}, {"出入帳", sold}}}}};
}
}  // namespace

SCREEN(TYOUHIN_MAIN) {
  const Menu office{
      .title = "用品販売・住宅改修(事務)",
      .heading = menuHeading(),
      .corner = {{"メール", writeMail}},
      .pages = {salesPage(), worksPage(), invoicesPage(), paymentsPage(),
          {.tab = "入金検索", .columns = {{paymentSearches(), ledger()}}}},
  };
  return menu(owner, office);
}
