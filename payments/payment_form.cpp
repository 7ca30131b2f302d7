#include "payment_form.h"

#include <QPointer>
#include <QPushButton>

#include "activity/mail.h"
#include "app/business_names.h"
#include "app/code_names.h"
#include "app/dm_data.h"
#include "app/masters/chosen.h"
#include "app/masters/doors.h"
#include "app/numbers.h"
#include "app/open_record.h"
#include "doors.h"
#include "payments/receivables/doors.h"
#include "platform/forms/menu.h"
#include "platform/forms/open_list.h"
#include "platform/print/paper.h"
#include "users/user_payment.h"

namespace Payments {

Form::Form(QWidget *owner, const QString &title, Payment &p, Use use) : Screen(owner, title), p(p) {
  onlyShows = use == Reading;
}

void Form::guardDay(const QString &closed) {
  p.check("NYUKIN_DAY2", [closed](const Row &, const Value &day) {
    if (day.index()) requireDay(Cycle::read(), std::get<QDate>(day), closed);
  });
}

QWidget *Form::head(const QList<Entry> &more, const QString &number) {
  return panel(
      "", QList{shown(number, "NYUDEN_NO", 10), shown("入金処理日", "NYURIXYOKU_DAY", 11)} + more, 4);
}

QWidget *Form::party(const QString &title, const QList<Entry> &first, const QString &prefix) {
  const bool isTyped = prefix == "S" && p.integer("CRE_F") != Credit::FromCompany;
  const auto entry = [&](const QString &caption, const QString &column, int width) {
    return isTyped ? Entry{caption, box(p, prefix + column, width)} : shown(caption, prefix + column, width);
  };
  QList<Entry> all = first;
  all << entry("氏名", "NAME", 36);
  all << entry("電話番号", "TEL", 16);
  all << entry("住所", "ADDRESS", 36);
  if (p.integer("KENMEI_F") > Business::Rental) all << entry("建物名", "TATEMONO", 36);
  if (isTyped) bindTo(p, "SNAME", {"SADDRESS", "STATEMONO", "STEL"});
  return panel(title, all, 1);
}

QWidget *Form::parties(const QString &payer) {
  QWidget *codes =
      row({fixed(p, "HON_CODE", 7), captioned("被保険者番号", fixed(p, "HIHOKENNNO", 12)), nullptr});
  return row(
      {party("利用者", {{"コード", codes}}, ""), party(payer, {shown("コード", "SHON_CODE", 7)}, "S")});
}

QWidget *Form::federationParties() {
  return row({panel("利用者",
                  {shown("コード", "HON_CODE", 7), shown("被保険者番号", "HIHOKENNNO", 12),
                      shown("利用者名", "NAME", 28)},
                  1),
      panel("請求先",
          {shown("コード", "SHON_CODE", 7), shown("請求先名", "SNAME", 32),
              {"保険者", fixed(p, "HOKENNO", 20, Look::Plain, insurerNames())}},
          1)});
}

Entry Form::servedMonth() { return {"", note(Month(p.integer("NEN"), p.integer("TUKI")).text() + "提供分")}; }

Entry Form::day() { return {"入金日", box(p, "NYUKIN_DAY2", 11)}; }

Entry Form::amount(const QString &caption, const QString &column) {
  return {caption, box(p, column, 11, Look::Amount)};
}

Entry Form::figure(const QString &caption, const QString &column) {
  return {caption, fixed(p, column, 11, Look::Amount)};
}

Entry Form::shown(const QString &caption, const QString &column, int width) {
  return {caption, fixed(p, column, width)};
}

Entry Form::reason(const QString &further) {
  QStringList usual{"振込手数料", "その他", "端数調整", "集金時値引き"};
  if (!further.isEmpty()) usual << further;
  return {"値引内容", openList(*this, p, "NEBIKINAIYOU", usual, 20), 2};
}

Entry Form::memo() { return {"適用", box(p, "TEKIYOU", 70), 4}; }
Entry Form::receipt() { return askedFor(PaidBy::Collection, {"領収NO", box(p, "RIXYOUSIXYU_NO", 14)}); }

// With another kind of payment Enter passes the box by, and
// no picker opens for nothing. The mouse still reaches it.
Entry Form::askedFor(PaidBy::Code kind, const Entry &e) {
  if (onlyShows) return e;
  const auto follow = [&p = p, kind, box = QPointer(e.widget)] {
    const qint64 chosen = p.integer("NYUKINSYURUI_F");
    if (box) box->setFocusPolicy(!chosen || chosen == kind ? Qt::StrongFocus : Qt::ClickFocus);
  };
  p.rule("NYUKINSYURUI_F", follow);
  follow();
  return e;
}

Entry Form::person(const QString &caption, const QString &column, const QString &codeColumn) {
  const auto pick = [=, this] {
    if (show<Tsyainfrm>(this)) p.put({{column, dmdata.dmSYAIN}, {codeColumn, dmdata.dmSYAINCODE}});
  };
  return {caption, picked(p, column, pick, 16)};
}
Entry Form::staff() { return person("入金者", "NYUKIN_SYAIN", "NYUKIN_SYAINCODE"); }
Entry Form::collector() {
  return askedFor(PaidBy::Collection, person("集金者", "SYUKIN_SYAIN", "SYUKIN_SYAIN_CODE"));
}

Entry Form::account() {
  const auto pick = [this] {
    if (show<Tfrikomitfrm>(this))
      p.setAccount({dmdata.dmFURIKOMI_CODE, dmdata.dmFURIKOMI_SAKI.left(p.column("FURIKOMISAKI").length)});
  };
  return askedFor(PaidBy::Transfer, {"振込口座", picked(p, "FURIKOMISAKI", pick, 70), 4});
}

Entry Form::rentalKind() {
  p.rule("NYUKINSYURUI_F", [&p = p] { setKind(p, p.integer("NYUKINSYURUI_F")); });
  return {"入金種類",
      choice(p, "NYUKINSYURUI_F", choices("select CODE, SYURUI from NYUKIN_SYURUI_T2 order by 1"), 8)};
}

QList<Entry> Form::amounts() {
  return {amount("入金額", "M_NYUKINGAKU"), amount("値引額", "M_SYUKINNEBIKI"),
      amount("相殺", "M_SYUKINNSOUSAI"), figure("入金合計", "M_NYUKINGOUKEI")};
}

QList<Entry> Form::terms() {
  return {shown("請求区分", "KNYUKIN", 14), shown("集金予定日", "SYUKIN_DAY", 11),
      shown("集金予定日2", "SYUKIN_DAY2", 11), shown("集金予定日3", "SYUKIN_DAY3", 11)};
}

QWidget *salePaymentPanel(Form &f) {
  return f.panel("入金内容",
      f.terms() << QList{f.day(), f.shown("入金種類", "NYUKINSYURUI", 14), f.collector(), f.receipt(),
                       f.account()}
                << f.amounts()
                << QList{f.figure("請求額", "GM_ZENSEIKIXYUZAN"), f.figure("請求残額", "GM_SEIKXYUZAN"),
                       f.reason(), f.memo(), f.staff()},
      4);
}

static qint64 userOf(const Payment &p) {
  refuseAny({needs(p, "HON_CODE", "利用者が、検索されていません。")});
  return p.integer("HON_CODE");
}

QPushButton *Form::card(const QString &caption, const std::function<void()> &closed) {
  return aside(caption, [=, this] {
    openRecord(this, {Link::User, userOf(p)});
    closed();
  });
}

constexpr auto noPastPayments = "該当する入金は、ありません.";

QPushButton *Form::pastOfUser(const QString &caption) {
  return aside(caption, [this] {
    dmdata.dmHON_CODE = p.integer("HON_CODE");
    needRows({R"("NYUKIN-MASTER" where HON_CODE = :USER)", {{"USER", dmdata.dmHON_CODE}}}, noPastPayments);
    show<TRENNYUDENFRM12>(this);
  });
}

QPushButton *Form::pastOfVoucher() {
  return aside("過去入金", [this] {
    dmdata.dmDEN_NO = p.integer("DEN_NO");
    needRows({R"("NYUKIN-MASTER" where DEN_NO = :NO and KENMEI_F > :RENTAL)",
                 {{"NO", dmdata.dmDEN_NO}, {"RENTAL", Business::Rental}}},
        noPastPayments);
    show<Tnyukinkensekifrm>(this);
  });
}

QPushButton *Form::voucher() {
  return aside(
      "伝票確認", [this] { openRecord(this, voucherLink(p.integer("KENMEI_F"), p.integer("DEN_NO"))); });
}

QPushButton *Form::record(const QString &caption) {
  return aside(caption, [this] {
    if (!p.integer("DEN_NO")) throw Refused("売上が、ありません");
    dmdata.dmNEN = p.integer("NEN");
    dmdata.dmTUKI = p.integer("TUKI");
    openRecord(this, {Link::ServiceRecord, p.integer("DEN_NO"), p.integer("HON_CODE")});
  });
}

QPushButton *Form::mail(MailSubject::Code subject) {
  return aside("メール", [=, this] {
    userOf(p);
    mailAboutPayment(this, p.row(), subject);
  });
}

// While he has that payment in his hand: the save comes at the end of a run of them.
bool Form::isMeant(const QString &doubt) { return doubt.isEmpty() || confirm("入金確認", doubt); }

QPushButton *Form::finishing(const QString &caption, void (*finish)(Payment &)) {
  return button(caption, [=, this] {
    finish(p);
    if (isMeant(doubtAboutRepeated(p.row()))) accept();
  });
}

bool Form::ask(const Parts &parts) {
  arrange(column(parts.areas + QList{row(parts.asides + QList<QWidget *>{nullptr, parts.closing})}));
  if (p.has("HON_CODE")) focus("NYUKIN_DAY2");
  return exec() == QDialog::Accepted;
}

QString businessName(const Row &r) { return businessNames().text(r["KENMEI_F"]); }

Field servedMonthColumn(const QString &caption) { return {caption, "SERVED", 15}; }

std::function<void(RowSet &)> withServedMonth(const QString &ending) {
  return [ending](RowSet &rows) {
    rows.compute("SERVED", Kind::Text,
        [ending](const Row &r) { return Month(r.integer("NEN"), r.integer("TUKI")).text() + ending; });
  };
}

void drawNumber(Payment &p) { p.set("NYUDEN_NO", drawn(newNumber)); }

Rows asRows(const QList<Row> &payments) { return {payments, Payment().row().columns}; }

namespace {
class RunScreen : public Listing {
public:
  RunScreen(QWidget *owner, const List &l, Run &run) : Listing(owner, l), run(run) {
    run.list = this;
    arrange(body(saving(button(run.finish, [this] { finish(); }))));
    fit();
    grid->setFocus();
    for (QPushButton *b :
        findChildren<QPushButton *>())  // a run without debts to choose from begins at its button
      if (!l.open && b->text() == l.buttons.first().caption) b->setFocus();
  }

private:
  Run &run;

  void finish() try {
    if (run.entered.isEmpty()) throw Refused(run.none);
    QList<Row> booked;
    if (!write([&](Transaction &t) { booked = run.book(t, run.entered); })) return;
    run.entered.clear();
    const auto close = qScopeGuard([this] { accept(); });  // booked, whatever becomes of the paper
    RowSet printed;
    withServedMonth("提供分")(printed);
    printed.take(asRows(booked));
    printed.order("HON_CODE");
    const ListPaper &p = run.paper;
    preview(this,
        Paper{.title = p.title, .period = p.period, .rows = printed, .paper = p.paper, .columns = p.columns});
  } catch (const Unbookable &one) {  // it doesn't cost the whole run
    if (!confirm("入金確認", one.what() + QString("\n\nこの入金を、今回の処理から外します。"))) return;
    run.entered.removeIf(having("NYUDEN_NO", one.number));
    run.reread();
  }

  bool holdsWork() const override { return !run.entered.isEmpty(); }
};
}  // namespace

bool collect(QWidget *owner, const List &l, Run &run) {
  return RunScreen(owner, l, run).exec() == QDialog::Accepted;
}

static const QStringList ofLastPayment{
    "NYUDEN_NO", "M_NYUKINGAKU", "M_SYUKINNEBIKI", "M_SYUKINNSOUSAI", "M_NYUKINGOUKEI"};

void keepLastPayment(RowSet &rows) {
  for (const QString &column : ofLastPayment) rows.keep("LAST_" + column, Kind::Integer);
}

void Run::enter(Listing &l, const Payment &p) {
  entered << p.row();
  show(l, p.row());
  l.grid->fitColumns();  // they were fitted while its amounts were empty
}

void Run::show(Listing &l, const Row &p) const {
  const int row = debts ? l.rows.find(debts->number.first, p[debts->number.second]) : -1;
  if (row < 0) return;
  const Row debt = l.rows[row];
  for (const auto &[sum, part] : debts->paid) l.rows.set(row, sum, debt.integer(sum) + p.integer(part));
  l.rows.set(row, debts->open, debt.integer(debts->open) - p.integer("M_NYUKINGOUKEI"));
  for (const QString &last : ofLastPayment)
    if (debt.columns->byName.contains("LAST_" + last)) l.rows.set(row, "LAST_" + last, p[last]);
}

void Run::reread() const {
  list->search({});
  list->reload();
  for (const Row &p : entered) show(*list, p);
}

}  // namespace Payments
