// Users' payments, entered one after another and booked as a run.
#include "activity/mail.h"
#include "app/code_names.h"
#include "app/dm_data.h"
#include "customers/codes.h"
#include "customers/doors.h"
#include "customers/user.h"
#include "payments/doors.h"
#include "payments/payment_form.h"
#include "platform/forms/families.h"
#include "user_payment.h"

using namespace Payments;

DOOR(TRENNYUFRM);
DOOR(TRIYOU_ZAN_T_FRM, gives(dmHON_CODE));  // a user who owes something

SCREEN(TRIYOU_ZAN_T_FRM) {
  return list(owner, {.title = "利用者請求残",
                         .made = [] { return debtors("Z.V_ZAN > 0"); },
                         .columns = {{"コード", "HON_CODE", 7},
                             oneOf({"種類", "SIHARAI_F", 11},
                                 {{PaymentWay::Collection, "集金"}, {PaymentWay::Debit, "振込・引落"}}),
                             {"被保険者番号", "HIHOKENNNO", 12}, {"振り仮名", "FURIGANA", 22},
                             {"氏名", "NAME", 18}, {"入金予定額", "EXPECTED", 11, Look::Amount},
                             {"入金額", "PAID", 10, Look::Amount}, {"請求残", "OWED", 10, Look::Total}},
                         .open =
                             [](Listing &l, const Row &user) {
                               dmdata.dmHON_CODE = user.integer("HON_CODE");
                               l.accept();
                             },
                         .keeps = true});
}

namespace {
class UserEntry : public Form {
public:
  explicit UserEntry(QWidget *owner) : Form(owner, "レンタル利用者負担入金処理", *entering) {
    guardDay("入金日が、閉め日以前です。");
  }

  bool run() {
    QWidget *who = users();
    QWidget *what = panel("入金内容",
        QList{day(), rentalKind(), collector(), receipt(), account()}
            << amounts()
            << QList{figure("前回請求残", "GM_ZENSEIKIXYUZAN"), figure("現在請求残", "GM_SEIKXYUZAN"),
                   reason(), memo()},
        4);
    QPushButton *close = button("終了", [this] { finish(); });
    return ask({{head({shown("入金担当", "NYUKIN_SYAIN", 16)}), who, what},
        {card("利用者", [this] { takeAgain(); }), pastOfUser(), mail(MailSubject::RentalPayment)}, close});
  }

private:
  QWidget *users() {
    QWidget *code = searching(box(p, "HON_CODE", 12), [this] { byCode(); });
    QWidget *insured = searching(box(p, "HIHOKENNNO", 12), [this] { byInsuredNumber(); });
    QWidget *lists = row({aside("振り仮名検索", [this] { byReading(); }),
        aside("利用者残高一覧", [this] { byBalance(); }), nullptr});
    return row({party("利用者", {{"コード", code}, {"被保険者番号", insured}, {"", lists}}, ""),
        party("請求先", {shown("コード", "SHON_CODE", 7)}, "S")});
  }

  Value number, payer;  // of whom he has searched for
  void take(const Row &debtor) {
    takeUser(p, debtor);
    number = p["HIHOKENNNO"];
    payer = p["SNAME"];
  }
  // His card may name another payer by now. One that was typed here stays.
  void takeAgain() {
    if (p["SNAME"] == payer) take(debtor(p.integer("HON_CODE")));
  }
  void found(const Row &debtor) {
    take(debtor);
    if (debtor.has("SIHARAI_F"))
      p.set("NYUKINSYURUI_F", debtor["SIHARAI_F"]);  // not as whoever paid before him
    if (p.integer("NYUKINSYURUI_F") == PaidBy::Transfer && !p.has("FURIKOMISAKI"))
      p.setAccount(receivingAccount(Payer::User));
    focus("NYUKIN_DAY2");
  }
  void byCode() {
    refuseAny({needs(p, "HON_CODE", "コードが入力されていません.")});
    found(debtor(p.integer("HON_CODE")));
  }
  void byInsuredNumber() {
    refuseAny({needs(p, "HIHOKENNNO", "被保険者番号が入力されていません.")});
    const Rows all =
        debtors("H.HIHOKENNNO = :NUMBER", {{"NUMBER", insuredNumber(p.text("HIHOKENNNO").trimmed())}});
    if (all.isEmpty()) throw Refused("入力されたコードの利用者は、見つかりません", "HIHOKENNNO");
    if (const qint64 user = oneOfInsurers(all)) found(debtor(user));
  }
  // Two insurers may give the same number. Where one of them has his card twice, the active one stands first.
  qint64 oneOfInsurers(const Rows &all) {
    QMap<QString, qint64> users;
    for (const Row &user : all)
      if (!users.contains(user.text("HOKENNO"))) users[user.text("HOKENNO")] = user.integer("HON_CODE");
    qint64 chosen = users.size() > 1 ? 0 : all[0].integer("HON_CODE");
    if (!chosen)
      pick(this, {.title = "利用者選択",
                     .rows = "select HON_CODE, NAME, HOKENNO, ADDRESS from HON_MASTER where HON_CODE in (" +
                             numberLists(users.values())[0] + ") order by HON_CODE",
                     .columns = {{"コード", "HON_CODE", 7}, {"氏名", "NAME", 18},
                         oneOf({"保険者", "HOKENNO", 16}, insurerNames()), {"住所", "ADDRESS", 36}},
                     .chosen = [&](const Row &user) { chosen = user.integer("HON_CODE"); },
                     .heading = "同じ被保険者番号の利用者が、ほかの保険者にもいます。"});
    return chosen;
  }
  void byReading() {
    if (pickAnyUser(this)) found(debtor(dmdata.dmHON_CODE));
  }
  void byBalance() {
    if (!show<TRIYOU_ZAN_T_FRM>(this)) return;
    found(debtor(dmdata.dmHON_CODE));
  }

  void finish() {
    // One that was typed since, and never searched for, may mean somebody else.
    refuseAny({{p["HIHOKENNNO"] != number, "利用者が、検索されていません。", "HIHOKENNNO"}});
    finishUserPayment(p);
    if (isMeant(doubtAbout(p.row()))) accept();
  }
};

// The next payment of a run starts like the one before it.
void addPayment(Listing &l, Run &run, Row &before) {
  Payment p;
  p.put({{"NYUKIN_SYAIN", dmdata.dmKAKU_SYAIN}, {"NYUKIN_SYAINCODE", dmdata.dmKAKU_SYAIN_CODE},
      {"KENMEI_F", Business::Rental}});
  if (before.columns)
    p.take(before,
        "NYUKIN_DAY2 SYUKIN_SYAIN SYUKIN_SYAIN_CODE NYUKINSYURUI_F NYUKINSYURUI FURIKOMI_CODE FURIKOMISAKI");
  if (const Account usual = receivingAccount(Payer::User);
      usual.code && p.integer("NYUKINSYURUI_F") == PaidBy::Transfer)
    p.setAccount(usual);
  if (!enter<TRENNYUFRM>(&l, p)) return;
  before = p.row();
  if (l.rows.find("HON_CODE", p["HON_CODE"]) >= 0)
    throw Refused(
        "入力した利用者は、すでに今回入金処理済みです。"
        "入金を修正したい場合は、入金伝票を取り消してから再度入金してください。\n"
        "ほかにも入金があった場合は、「印刷・終了」で保存してから、入力してください。");
  run.entered << p.row();
  l.reload();
  l.grid->selectRow(l.rows.find("HON_CODE", p["HON_CODE"]));
}

void removePayment(Listing &l, Run &run) {
  if (!l.rows.size()) return;
  const Keep chosen = having("NYUDEN_NO", l.current()["NYUDEN_NO"]);
  if (!l.confirm("取り消し確認", "選択している利用者の入金を削除します")) return;
  run.entered.removeIf(chosen);
  l.reload();
}
}  // namespace

SCREEN(TRENNYUFRM) { return UserEntry(owner).run(); }

SCREEN(TRENTARU_RIYOU_NYUKIN_FRM) {
  const QList<Field> columns{{"入金番号", "NYUDEN_NO", 8}, {"被保険者番号", "HIHOKENNNO", 12},
      {"コード", "HON_CODE", 6}, {"利用者名", "NAME", 14}, {"入金日", "NYUKIN_DAY2", 10},
      {"入金種類", "NYUKINSYURUI", 8}, {"入金額", "M_NYUKINGAKU", 9, Look::Total},
      {"値引額", "M_SYUKINNEBIKI", 7, Look::Total}, {"相殺額", "M_SYUKINNSOUSAI", 7, Look::Total},
      {"入金合計", "M_NYUKINGOUKEI", 9, Look::Total}, {"振込先", "FURIKOMISAKI", 20},
      {"集金者", "SYUKIN_SYAIN", 10}, {"領収書番号", "RIXYOUSIXYU_NO", 10}};
  QList<Field> printed = fieldsCaptioned(
      columns, "入金日 コード 入金番号 利用者名 入金種類 入金額 値引額 相殺額 入金合計 集金者");
  printed << Field{"領収NO", "RIXYOUSIXYU_NO", 10} << Field{"振込口座", "FURIKOMISAKI", 28}
          << Field{"被保険番号", "HIHOKENNNO", 11};
  Run run{.finish = "印刷・終了",
      .none = "入金処理が1件もされていません",
      .book = bookUserPayments,
      .paper = {"利用者入金処理一覧", "入金者　" + dmdata.dmKAKU_SYAIN, printed}};
  Row before;
  return collect(owner,
      {.title = "利用者入金処理",
          .period = display(Clock::today()),
          .made = [&] { return asRows(run.entered); },
          .columns = columns,
          .buttons = {{"入金処理", [&](Listing &l) { addPayment(l, run, before); }},
              {"入金取消", [&](Listing &l) { removePayment(l, run); }}},
          .note = "※入金処理が、完了したら必ず印刷終了してください。"},
      run);
}
