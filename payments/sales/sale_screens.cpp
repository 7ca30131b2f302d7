// Payments for sales and renovations, and those of the
// card companies: each a run over a list of what is owed.
#include "app/code_names.h"
#include "app/codes.h"
#include "app/dm_data.h"
#include "app/masters/doors.h"
#include "app/open_record.h"
#include "app/user_searches.h"
#include "payments/doors.h"
#include "payments/payment_form.h"
#include "platform/forms/families.h"
#include "sale_payment.h"
#include "sales/doors.h"
#include "vouchers/booking.h"
#include "vouchers/codes.h"

using namespace Payments;

DOOR(TYOUHIN_NYUKINFRM);
DOOR(Tkure_NYUKIN_FRM);

namespace {
constexpr auto nothingOwed = "請求残が、ありません。全額入金処理済です。";
constexpr auto nothingEntered = "入金処理が、実施されていません。";
const Field business =
    oneOf({"件名", "KENMEI_F", 8}, {{Business::Sale, "用品販売"}, {Business::Renovation, "住宅改修"}});
const Search byVoucher{.caption = "伝票番号",
    .column = "DEN_NO",
    .missing = "伝票番号が、入力されていません",
    .meant = [](const Value &number) {
      return awaitsPayment(voucherHeader(std::get<qint64>(number)))["DEN_NO"];
    }};

QList<Field> lastPayment(const QString &discount, const QString &offset, const QString &total) {
  return {{total, "LAST_M_NYUKINGOUKEI", 10, Look::Total}, {"入金番号", "LAST_NYUDEN_NO", 8},
      {"入金額", "LAST_M_NYUKINGAKU", 10, Look::Amount}, {discount, "LAST_M_SYUKINNEBIKI", 7, Look::Amount},
      {offset, "LAST_M_SYUKINNSOUSAI", 7, Look::Amount}};
}

Tone settledAt(const Row &r, const char *owed) { return r.integer(owed) ? Tone::Plain : Tone::Done; }

ListPaper paperOf(const QString &title, const QString &heading, const QList<Field> &between) {
  return {title, "入金処理日　" + display(Clock::today()) + heading,
      QList<Field>{{"入金番号", "NYUDEN_NO", 8}, {"伝票番号", "DEN_NO", 8}, {"コード", "HON_CODE", 6}} +
          between +
          QList<Field>{{"請求額", "GM_ZENSEIKIXYUZAN", 10, Look::Total},
              {"入金額", "M_NYUKINGAKU", 10, Look::Total}, {"値引額", "M_SYUKINNEBIKI", 8, Look::Total},
              {"相殺", "M_SYUKINNSOUSAI", 8, Look::Total}, {"入金合計", "M_NYUKINGOUKEI", 10, Look::Total},
              {"請求残額", "GM_SEIKXYUZAN", 10, Look::Total}}};
}

QList<Entry> balances(Form &f, const QString &reason) {
  return f.amounts() << QList{f.figure("請求額", "GM_ZENSEIKIXYUZAN"), f.figure("請求残額", "GM_SEIKXYUZAN"),
             f.reason(reason), f.memo()};
}

// Of several who have paid, only a person knows who gets this. False when nobody was chosen.
bool choosePayee(Listing &l, const Row &voucher, Payment &p) {
  const Payers payers = payersOf(voucher);
  if (voucher.integer("OWED") >= 0 || connection->rows(payers.rows, payers.with).size() < 2) return true;
  return pick(&l, {.title = "返金先選択",
                      .rows = payers.rows,
                      .with = payers.with,
                      .columns = {{"支払った方", "SNAME", 20}, {"入金額", "PAID", 10, Look::Amount}},
                      .chosen = [&](const Row &payer) { payBackTo(p, payer); },
                      .heading = "返金・相殺する相手を選択してください。"});
}

// Of a paid voucher, only a person knows whether the money came twice or is entered twice.
void payVoucher(Listing &l, const Row &voucher, Run &run) {
  const bool paid = !voucher.integer("OWED");
  if (paid &&
      !l.confirm("入金確認", QString(nothingOwed) + "\nもう一度入金があった場合は、「OK」を押して入力してくだ"
                                                    "さい。\n多い分は、この画面で返金できます。"))
    return;
  Payment p;
  takeVoucher(p, voucher);
  if (!choosePayee(l, voucher, p)) return;
  if (paid) p.set("NEBIKINAIYOU", paidAboveBill);
  if (!enter<TYOUHIN_NYUKINFRM>(&l, p)) return;
  run.enter(l, p);
}

void settle(Listing &l, const Row &owed, Run &run) {
  if (!owed.integer("GM_SEIKXYUZAN")) throw Refused(nothingOwed);
  Payment p;
  takeReceivable(p, owed);
  if (!enter<Tkure_NYUKIN_FRM>(&l, p)) return;
  run.enter(l, p);
}

bool settleCards(QWidget *owner, qint64 company) {
  const QString heading = company ? "クレジット種類　" + paymentKindNames().text(company) : QString();
  Run run{"印刷終了", nothingEntered, bookSettlements,
      paperOf("クレジット入金処理", "　" + heading,
          {{"氏名", "NAME", 20}, {"請求先", "SNAME", 22}, {"入金日", "NYUKIN_DAY2", 10},
              {"入金者", "NYUKIN_SYAIN", 10}}),
      Run::Debts{{"NYUDEN_NO", "NYUDEN_NO2"}, {{"M_NYUKINGOUKEI", "M_NYUKINGOUKEI"}}, "GM_SEIKXYUZAN"}};
  List owed{.title = "クレジット入金処理画面",
      .period = heading,
      .made =
          [=] {
            return openReceivables(company ? "NYUKINSYURUI_F = :COMPANY" : "true", {{"COMPANY", company}});
          },
      .prepare = keepLastPayment,
      .columns =
          QList<Field>{{"伝票番号", "DEN_NO", 10}, {"顧客入金番号", "NYUDEN_NO", 12}, business,
              {"請求先名", "SNAME", 16}, {"クレジット会社", "NYUKINSYURUI", 13},
              {"請求額", "GM_SEIKYUGAKU", 9, Look::Amount}, {"入金合計", "M_NYUKINGOUKEI", 9, Look::Total},
              {"請求残", "GM_SEIKXYUZAN", 9, Look::Total}} +
          lastPayment("値引額", "相殺額", "今回入金額"),
      .tone = [](const Row &r) { return settledAt(r, "GM_SEIKXYUZAN"); },
      .open = [&](Listing &l, const Row &r) { settle(l, r, run); },
      .cellButtons = {{"DEN_NO",
          [](Listing &l, const Row &r) {
            dmdata.dmDEN_NO = r.integer("DEN_NO");
            l.show<Tyohindenfrm>(&l);
          }}},
      .searches = {byVoucher},
      .keeps = true};
  if (company)
    owed.columns = without(owed.columns, {"NYUKINSYURUI"});
  else
    owed.searches << searchByPicker("クレジット種類", "NYUKINSYURUI_F",
        "クレジット種類が、選択されていません", show<Tnyukintfrmc>, dmdata.dmNYUKINSYURUI_F,
        dmdata.dmNYUKINSYURUI);
  return collect(owner, owed, run);
}
}  // namespace

SCREEN(TYOUHIN_NYUKINFRM) {
  Form f(owner, businessName(entering->row()) + "入金処理", *entering);
  f.guardDay(dayIsClosed);
  const auto pickKind = [&] {
    if (f.show<Tnyukintfrm>(&f)) setSaleKind(f.p, dmdata.dmNYUKINSYURUI_F);
  };
  const Row voucher = voucherHeader(f.p.integer("DEN_NO"));
  QWidget *who = f.parties();  // before the amounts, as it stands above them
  QList<Entry> boxes = f.terms();
  boxes << Entry{"入金状況", f.note(voucher.text("SIHARAI_JIXYOUKYOU"))};
  boxes << QList<Entry>{f.day(), f.staff(), {"入金種類", f.picked(f.p, "NYUKINSYURUI", pickKind, 14), 2},
      f.collector(), f.receipt(), f.account()};
  boxes << balances(f, paidAboveBill);
  return f.ask({{f.head({f.shown("伝票番号", "DEN_NO", 10)}), who, f.panel("入金内容", boxes, 4)},
      {f.card(), f.voucher(), f.pastOfVoucher(), f.mail(MailSubject::SalePayment)},
      f.finishing("閉じる", finishSalePayment)});
}

// Money may come before the sale is completed, or after it was called off.
static void refuseUnbilled(const Row &voucher) {
  refuseAny({{voucher.integer("MITUMORI_F") == Stage::Cancelled, "伝票は、すでに取り消しされています。"},
      {voucher.integer("KANRIXYOU_F") != Progress::Completed,
          "完了処理がされていません。納品・改修を完了してから、入金を入力してください。"}});
}

// A paid voucher has left the list. Whoever looks for it has more money for it.
static Search byAnyVoucher(const Run &run, Rows &paid) {
  Search s = byVoucher;
  s.meant = [&](const Value &number) {
    refuseUnbilled(voucherHeader(std::get<qint64>(number)));
    const Value DEN_NO = byVoucher.meant(number);
    const Rows its = paidVoucher(DEN_NO);
    if (!its.isEmpty() && !std::ranges::any_of(paid, having("DEN_NO", DEN_NO))) {
      paid.append(its);
      run.reread();
    }
    return DEN_NO;
  };
  return s;
}

SCREEN(Tnyukinitiranfrm) {
  Run run{"印刷終了", nothingEntered, bookSalePayments,
      paperOf("用品販売・住宅改修入金処理", {},
          {{"被保険者番号", "HIHOKENNNO", 12}, {"氏名", "NAME", 14}, {"入金者", "NYUKIN_SYAIN", 10},
              {"入金日", "NYUKIN_DAY2", 10}, {"入金種類", "NYUKINSYURUI", 10}}),
      Run::Debts{{"DEN_NO", "DEN_NO"}, {{"PAID", "M_NYUKINGOUKEI"}}, "OWED"}};
  Rows paid;
  const auto payable = [&] {
    Rows all = unpaidVouchers();
    all.append(paid);
    return all;
  };
  return collect(owner,
      {.title = "用品・住改入金処理",
          .made = payable,
          .prepare = keepLastPayment,
          .columns =
              QList<Field>{oneOf({"赤黒", "AKA_KURO_F", 5},
                               {{Colour::Ordinary, ""}, {Colour::Black, "黒伝"}, {Colour::Red, "赤伝"}}),
                  {"伝票番号", "DEN_NO", 10}, business, {"完了日", "KANRIXYOU_DAY", 10},
                  {"コード", "HON_CODE", 6}, {"氏名", "NAME", 12}, {"請求先名", "SNAME", 12},
                  {"集金予定日", "SYUKIN_DAY", 10}, {"入金状況", "SIHARAI_JIXYOUKYOU", 9},
                  {"請求額", "BILLED", 9, Look::Total}, {"入金合計", "PAID", 9, Look::Total},
                  {"請求残", "OWED", 9, Look::Total}} +
              lastPayment("値引", "相殺", "今回入金") +
              QList<Field>{
                  {"担当者", "SYAIN", 10}, {"被保険者番号", "HIHOKENNNO", 12}, {"振仮名", "FURIGANA", 18}},
          .tone = [](const Row &r) { return settledAt(r, "OWED"); },
          .open = [&](Listing &l, const Row &r) { payVoucher(l, r, run); },
          .cellButtons = {{"DEN_NO",
              [](Listing &l, const Row &r) {
                openRecord(&l, voucherLink(r.integer("KENMEI_F"), r.integer("DEN_NO")));
              }}},
          .searches = {byAnyVoucher(run, paid), searchByInsuredNumber(),
              searchByPicker("件名", "KENMEI_F", "件名が、選択されていません", show<Tkenmeifrm>,
                  dmdata.dmKENMEI_F, dmdata.dmKENMEI),
              searchByPicker("担当者", "SYAINCODE", "担当が、選択されていません", show<Tsyainfrm>,
                  dmdata.dmSYAINCODE, dmdata.dmSYAIN),
              {.caption = "件名+担当者", .column = {}, .missing = {}, .together = {"SYAINCODE", "KENMEI_F"}}},
          .keeps = true},
      run);
}

SCREEN(Tkure_NYUKIN_FRM) {
  Form f(owner, "クレジット入金処理", *entering);
  f.guardDay(dayIsClosed);
  QList boxes{f.day(), f.staff(), f.shown("入金種類", "NYUKINSYURUI", 11), f.account()};
  boxes << balances(f, "クレジット手数料");
  return f.ask(
      {{f.head({f.shown("伝票番号", "DEN_NO", 10)}), f.parties("支払い先"), f.panel("入金内容", boxes, 4)},
          {f.card(), f.voucher(), f.pastOfVoucher(), f.mail(MailSubject::CreditPayment)},
          f.finishing("閉じる", finishSettlement)});
}

SCREEN(Tklnyukinitiranfrm) { return settleCards(owner, 0); }
SCREEN(Tklnyukinitiranfrm2) { return settleCards(owner, dmdata.dmNYUKINSYURUI_F); }
