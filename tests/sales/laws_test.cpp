// Goods are sold and homes renovated, corrected, paid and taken back, in whatever order and on whatever day
// people type it: all that tells the same in the end comes to the same.
//
// What is corrected after the closing is booked in the month of the correction: then only the sums count. A
// purchase that was inspected stays as its supplier has billed it.
#include <QScopedValueRollback>

#include "activity/doors.h"
#include "activity/reports/report.h"
#include "activity/schedule.h"
#include "activity/standing.h"
#include "analytics/doors.h"
#include "app/masters/doors.h"
#include "app/numbers.h"
#include "claims/monthly/runs.h"
#include "customers/handover.h"
#include "payments/corrections/payment_correction.h"
#include "payments/receivables/balances.h"
#include "payments/receivables/ledger.h"
#include "payments/receivables/owed.h"
#include "payments/sales/sale_payment.h"
#include "payments/users/user_payment.h"
#include "purchasing/order.h"
#include "purchasing/orders/voucher_order.h"
#include "renovation/checks.h"
#include "renovation/codes.h"
#include "renovation/profit.h"
#include "renovation/renovation.h"
#include "sales/cancellation.h"
#include "sales/invoices.h"
#include "sales/sale.h"
#include "tests/laws/months.h"
#include "tests/laws/stories.h"
#include "tests/year/windows.h"
#include "vouchers/booking.h"
#include "vouchers/charge.h"
#include "vouchers/later.h"
#include "vouchers/purchase.h"
#include "vouchers/save.h"
#include "vouchers/trips.h"

using namespace laws;

namespace {
QDate june(int d) { return {2026, 6, d}; }
QDate july(int d) { return {2026, 7, d}; }
const QDate closing = july(8);  // of June: from then on red and black vouchers correct it

struct Fact {
  QString name;
  std::function<bool(Story &)> tell;  // false where nobody could say so
  std::function<void(qint64 user, const Story &now)> type;
  QList<QDate> on;
  enum When { Ordered, Completed, Any } when = Any;
  bool books = false;   // it corrects what was booked, or pays it back
  bool spread = false;  // over several months: only their sums are the same
};

// Vouchers

bool works = false;  // else a sale
void bind(Voucher &v, const VoucherRules &rules) {
  for (const auto rule : rules) rule(v);
}

// The one that stands: not cancelled, and not reversed
qint64 standing(qint64 user) {
  const qint64 number = connection->integer(
      "select max(DEN_NO) from DEN_MAIN V where HON_CODE = :USER and KENMEI_F = :KIND and MITUMORI_F <> 5"
      " and AKA_KURO_F is distinct from 3"
      " and not exists (select 1 from DEN_KANRYOU where MOTO_DEN_NO = V.DEN_NO and MITUMORI_F <> 5)",
      {{"USER", user}, {"KIND", works ? Business::Renovation : Business::Sale}});
  if (!number) throw Refused("伝票が、ありません");
  return dmdata.dmDEN_NO = number;
}
bool isCompleted(qint64 user) {
  return voucherHeader(standing(user)).integer("KANRIXYOU_F") == Progress::Completed;
}

void takeTerms(Voucher &v, const Story &s) {
  const QDate due = dayIn(s, "集金日");
  put(v.header, 0,
      {{"NYUKIN", "掛売1回"}, {"SYUKIN_F", s["集金"] == "振込" ? Collection::Transfer : Collection::InPerson},
          {"SEIKYU_F", s["請求書"] == "不要" ? InvoiceWish::None : InvoiceWish::Wanted}, {"SYUKIN_DAY", due},
          {"SYUKIN_DAY2", {}}});
  if (s.contains("2回目")) put(v.header, 0, {{"NYUKIN", "掛売2回"}, {"SYUKIN_DAY2", dayIn(s, "2回目")}});
  if (s.contains("請求先")) put(v.header, 0, {{"SNAME", s["請求先"]}, {"SADDRESS", "松本市大手"}});
}

const QString discount = "値引";
const QStringList goods{"椅子", "台", "杖", discount};

void addLine(Voucher &v, const Story &s, const QString &name) {
  const qint64 product = name == discount ? 491 : works ? 412 : 302;
  const int i = year::addProduct(
      v, connection->row("select * from SYOHIN_T where SYOCODE = :CODE", {{"CODE", product}}));
  put(v.lines, i,
      {{"HINMEI", name}, {"M_TANKA", s[name + "の単価"].toLongLong()},
          {"M_GENKA", s[name + "の原価"].toLongLong()}, {"M_SURIXYOU", s[name + "の数量"].toLongLong()},
          {"HOKEN_TAI_F", s.contains("限度額") ? Cover::Insured : Cover::Uninsured}});
  if (const qint64 supplier = s[name + "の仕入先"].toLongLong())
    put(v.lines, i, {{"SIIRESAKI_CODE", supplier}, {"SIIRESAKI_NAME", supplierName(supplier)}});
  if (s.contains(name + "の税")) put(v.lines, i, {{"ZEI_F", TaxClass::None}, {"ZEIRITU", {}}});
  chargeSale(v.lines, i);
}

void decideOrder(qint64 number, Ordering::Code how) {
  VoucherOrder order(number);
  for (int i = 0; i < order.lines.size(); ++i) {
    if (order.lines[i].integer("H_F") == how) continue;
    put(order.lines, i,
        {{"H_F", how}, {"HAISOU_F", Shipping::ToUser}, {"NYUKA_YO_DAY", order.neededOn(order.lines[i])}});
    order.confirm(i);
  }
  committed([&](Transaction &t) { order.write(t, true); });
}

void enter(qint64 user, const Story &s, Ordering::Code how = Ordering::Ordered, qint64 copyOf = 0) {
  Voucher v;
  if (copyOf) {
    bind(v, works ? copiedWorksRules : copiedSaleRules);
    dmdata.dmDEN_NO = copyOf;
    works ? copyWorks(v) : copySale(v);
  } else {
    bind(v, works ? newWorksRules : newSaleRules);
    works ? startWorks(v) : startSelling(v, Business::Sale);
  }
  year::startVoucher(v, user);
  const QDate day = qMax(dayIn(s, "日"), Clock::today().addDays(-5));
  put(v.header, 0,
      {{"HAISOU_F", 1}, {"NOUHIN_DAY", day}, {"KANRIXYOU_DAY", day}, {"SIHARAI_JIXYOUKYOU", "未入金"}});
  if (s.contains("限度額"))
    put(v.header, 0, {{"HOKEN_F", Cover::Insured}, {"GM_SIKIXYU_GEND", s["限度額"].toLongLong()}});
  if (s.contains("給付率")) v.header.set("HOKEN_RITU", s["給付率"].toLongLong());
  if (works)
    put(v.header, 0,
        {{"KOUJI_DAY1", day}, {"KOUJI_DAY2", day}, {"KOUJI_HOUHOU", "外注施工"}, {"HONNIN_KANKEI", "本人"},
            {"TATE_SYOYU_NAME", v.header["NAME"]}, {Work::tick(Work::Handrail), Mark::On}});
  takeTerms(v, s);
  for (const QString &name : goods)
    if (!copyOf && s.contains(name + "の数量")) addLine(v, s, name);
  const Writing &writing = works ? worksWriting : copyOf ? copiedSaleWriting : saleWriting;
  refuseAny((works ? worksOrderChecks : saleOrderChecks)(v));
  committed([&](Transaction &t) { writeVoucher(t, v, writing, writing.ordered); });
  decideOrder(v.header.integer("DEN_NO"), how);
}

void changeOrdered(qint64 user, const std::function<void(Voucher &)> &what) {
  Voucher v;
  bind(v, works ? changedWorksRules : VoucherRules{askWhatHasCome} + orderedSaleRules);
  standing(user);
  reopenSelling(v);
  what(v);
  refuseAny((works ? worksOrderChecks : saleOrderChecks)(v));
  committed([&](Transaction &t) {
    if (works)
      changeOrderedWorks(t, v);
    else
      writeAndTellSuppliers(t, v, saleWriting);
  });
  decideOrder(v.header.integer("DEN_NO"), Ordering::Ordered);
}

void complete(qint64 user, const Story &s) {
  Voucher v;
  bind(v, works ? finishingRules : completionRules);
  standing(user);
  if (works)
    openToFinish(v);
  else {
    openToComplete(v);
    takeWhatHasCome(v);
  }
  put(v.header, 0,
      {{"KANRIXYOU_DAY", dayIn(s, "日")}, {"confirmed", "完了"},
          {"SIHARAI_JIXYOUKYOU", s.contains("_入金完了") ? "入金完了" : "通常指定どうり"}});
  for (int i = 0; works && i < v.lines.size(); ++i) {
    put(v.lines, i, {{"SIYOU", Use::Used}, {"kakunin", LineOk::Given}});
    if (const QString used = s[v.lines[i].text("HINMEI").trimmed() + "の実使用数"]; !used.isEmpty())
      v.lines.set(i, "M_SURIXYOU", used.toLongLong());
    settleLine(v.lines, i);
  }
  refuseAny((works ? finishedWorksChecks : saleCompletionChecks)(v));
  committed([&](Transaction &t) { (works ? finishWorks : completeSale)(t, v); });
}

void takeBack(qint64 number) {
  const Row h = voucherHeader(number);
  const qint64 red = inClosedMonth(h) ? drawn(newNumber) : 0;
  committed([&](Transaction &t) {
    if (red)
      cancelByRed(t, h, red);
    else
      deleteSold(t, h);
  });
}

// It has come, so nothing is ordered anew. What was paid is taken off first, and booked again: without what
// he was let off, where that is in the price by now.
bool isInPrice = false;
void pay(qint64 user, Yen amount, QDate day, qint64 kind = PaidBy::Transfer, const Parameters &more = {});
void cancelPayment(qint64 user);
Rows payments(qint64 user) {
  return connection->rows(
      R"(select NYUKIN_DAY2, M_NYUKINGAKU, M_NYUKINGOUKEI, NYUKINSYURUI_F from "NYUKIN-MASTER" where HON_CODE = :USER
         and coalesce(AKAKURO_F, 1) not in (2, 4) and AKA_HENKOUZUMI_F is distinct from 2 order by NYUDEN_NO)",
      {{"USER", user}});
}
void enterAnew(qint64 user, const Story &s) {
  const bool closed = inClosedMonth(voucherHeader(standing(user)));
  const Rows paid = payments(user);
  for (int i = 0; i < paid.size(); ++i) cancelPayment(user);
  takeBack(standing(user));
  Story now = s;
  if (closed || Cycle::read().isClosed(dayIn(s, "日"))) now["日"] = display(Clock::today());
  enter(user, now, Ordering::NotOrdered);
  complete(user, now);
  for (const Row &p : paid) {
    const QDate day = p.day("NYUKIN_DAY2");
    pay(user, p.integer(isInPrice ? "M_NYUKINGAKU" : "M_NYUKINGOUKEI"),
        Cycle::read().isClosed(day) ? Clock::today() : day, p.integer("NYUKINSYURUI_F"));
  }
}

void correctWorks(qint64 user, const std::function<void(Voucher &)> &what) {
  const QStringList said{isInPrice ? "同じ内容" : "別の内容"};
  const Row h = voucherHeader(standing(user));
  Voucher v;
  if (inClosedMonth(h)) {
    RedAndBlack pair;
    bind(v, blackVoucherRules);
    pair.open(v);
    what(v);
    put(v.header, 0, {{"SAGAKU_RIYU", "訂正"}});
    refuseAny(blackVoucherChecks(v));
    committed([&](Transaction &t) { pair.write(t, v); }, said);
    return;
  }
  bind(v, correctionRules);
  reopenSelling(v);
  what(v);
  put(v.header, 0, {{"SAGAKU_RIYU", "訂正"}});
  refuseAny(correctionChecks(v));
  committed([&](Transaction &t) { correctWorks(t, v); }, said);
}

// Payments

using namespace Payments;

// On the voucher that asks for it
const QString billNeighbour = "「隣人」に請求";  // who pays for him by now
bool byFormerInvoice = false;                    // he has paid by the one that he got first
void pay(qint64 user, Yen amount, QDate day, qint64 kind, const Parameters &more) {
  const Rows open = unpaidVouchers("V.HON_CODE = :USER and V.KANRIXYOU_F = 2", {{"USER", user}});
  const Rows settled = open.isEmpty() ? paidVoucher(standing(user)) : open;
  if (settled.isEmpty()) throw Refused("未入金の伝票が、ありません");
  Row v = settled[0];
  const Value asked = awaitsPayment(voucherHeader(standing(user)))["DEN_NO"];
  for (const Row &each : open)
    if (each["DEN_NO"] == (byFormerInvoice ? open[0]["DEN_NO"] : asked)) v = each;
  Payment p;
  takeVoucher(p, v);
  p.put({{"NYUKIN_DAY2", day}, {"M_NYUKINGAKU", amount}, {"NYUKIN_SYAIN", dmdata.dmKAKU_SYAIN}});
  if (amount > v.integer("OWED")) p.put({{"NEBIKINAIYOU", paidAboveBill}});
  p.setAccount(receivingAccount(Payer::User));
  setSaleKind(p, kind);
  if (kind == PaidBy::Collection) p.put({{"SYUKIN_SYAIN", dmdata.dmKAKU_SYAIN}, {"SYUKIN_SYAIN_CODE", 1}});
  p.put(more);
  committed([&](Transaction &t) { bookSalePayments(t, {p.row()}); }, {billNeighbour});
}

void cancelPayment(qint64 user) {
  const qint64 number = connection->integer(
      R"(select max(NYUDEN_NO) from "NYUKIN-MASTER" where HON_CODE = :USER
         and coalesce(AKAKURO_F, 1) not in (2, 4) and AKA_HENKOUZUMI_F is distinct from 2 and coalesce(M_SYUKINNSOUSAI, 0) = 0)",
      {{"USER", user}});
  const Row p = stored(number);
  const bool red = p.integer("CRE_F") != Credit::ByCard && Cycle::read().isClosed(p.day("NYUKIN_DAY2"));
  committed([&](Transaction &t) { cancelSalePayment(t, p, red ? newNumber(t) : 0); }, {billNeighbour});
}

// Facts

const QList<QDate> ordered{june(16), june(18)}, afterwards{june(30), july(6), july(15)};

Fact putOff(QDate day) {
  return {"配送日を" + display(day), [=](Story &s) { return becomes(s, "日", display(day)); },
      [=](qint64 user, const Story &) {
        changeOrdered(user, [=](Voucher &v) { v.header.set(works ? "KOUJI_DAY1" : "NOUHIN_DAY", day); });
      },
      ordered, Fact::Ordered};
}

// Before the order is delivered, its line goes and another comes.
Fact figures(const QString &name, const QString &key, const QString &is) {
  return {name + "の" + key + "を" + is,
      [=](Story &s) { return s.contains(name + "の数量") && becomes(s, name + "の" + key, is); },
      [=](qint64 user, const Story &s) {
        changeOrdered(user, [=](Voucher &v) {
          v.remove(v.lines.find("HINMEI", name));
          addLine(v, s, name);
        });
      },
      ordered, Fact::Ordered};
}

// One of the goods that are sold is left out, or a discount comes beside them.
Fact withoutLine(const QString &name, const QList<QDate> &on = ordered, Fact::When when = Fact::Ordered) {
  return {name + "をやめる", [=](Story &s) { return !s.take(name + "の数量").isEmpty(); },
      [=](qint64 user, const Story &s) {
        if (when == Fact::Completed) return enterAnew(user, s);
        changeOrdered(user, [=](Voucher &v) { v.remove(v.lines.find("HINMEI", name)); });
      },
      on, when, when == Fact::Completed};
}
Fact discounted(Yen by, const QList<QDate> &on = ordered, Fact::When when = Fact::Ordered) {
  return {QString("%1円値引").arg(by),
      [=](Story &s) {
        s[discount + "の原価"] = "0";
        const bool isNew = becomes(s, discount + "の数量", "1");
        return becomes(s, discount + "の単価", QString::number(-by)) || isNew;
      },
      [=](qint64 user, const Story &s) {
        const auto put = [&](Voucher &v) {
          if (const int was = v.lines.find("HINMEI", discount); was >= 0) v.remove(was);
          addLine(v, s, discount);
        };
        if (when != Fact::Completed)
          changeOrdered(user, put);
        else if (works)
          correctWorks(user, put);
        else
          enterAnew(user, s);
      },
      on, when, when == Fact::Completed};
}

// The user wants one more thing.
Fact oneMore(const QString &name, const QString &price, const QString &cost) {
  return {name + "も注文",
      [=](Story &s) {
        s[name + "の単価"] = price;
        s[name + "の原価"] = cost;
        return becomes(s, name + "の数量", "1");
      },
      [=](qint64 user, const Story &s) { changeOrdered(user, [=](Voucher &v) { addLine(v, s, name); }); },
      ordered, Fact::Ordered};
}

Fact terms(const QString &key, const QString &is) {
  return {key + "を" + is, [=](Story &s) { return becomes(s, key, is); },
      [=](qint64 user, const Story &s) { changeOrdered(user, [=](Voucher &v) { takeTerms(v, s); }); },
      ordered, Fact::Ordered};
}

// Whoever has sold it. A colleague has his users, also where one is entered anew: then it is hers.
Fact sellerLeft(const QList<QDate> &on) {
  return {"担当が退社", [](Story &s) { return becomes(s, "退社", "済"); },
      [](qint64 user, const Story &) {
        Record card("HON_MASTER");
        card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}});
        card.set("SYAINCODE", 1);
        committed([&](Transaction &t) { saveCard(t, card); });
        operate({cell("担当" + QString::number(user), "退社", "退社"), press("閉じる")});
        show<Tsyain_frm>(nullptr);
        if (!allDone()) throw Refused("退社にできません");
      },
      on};
}

Fact orderedAnew(bool isCopied = false) {
  return {isCopied ? "COPYして、前の伝票を取消" : "取消して再度受注",
      [=](Story &s) { return !s.contains("_台の日"); },
      [=](qint64 user, const Story &s) {
        const qint64 former = standing(user);
        if (isCopied) enter(user, s, Ordering::Ordered, former);
        takeBack(former);
        if (!isCopied) enter(user, s);
      },
      ordered, Fact::Ordered};
}

// Two people have entered it, and one of the vouchers goes.
Fact enteredTwice(const QList<QDate> &on, Fact::When when, bool keepsFirst) {
  return {keepsFirst ? "二重に入力して、後の伝票を取消" : "二重に入力して、前の伝票を取消",
      [=](Story &s) {
        return keepsFirst ||
               std::ranges::none_of(s.keys(), [](const QString &k) { return k.startsWith("入金"); });
      },
      [=](qint64 user, const Story &s) {
        const qint64 first = standing(user);
        Story now = s;
        if (Cycle::read().isClosed(dayIn(s, "日"))) now["日"] = display(Clock::today());
        enter(user, now, when == Fact::Completed ? Ordering::NotOrdered : Ordering::Ordered);
        if (when == Fact::Completed) complete(user, now);
        takeBack(keepsFirst ? standing(user) : first);
      },
      on, when, when == Fact::Completed};
}

Fact completedLate(int days) {
  return {QString("完了は%1日後に入力").arg(days),
      [=](Story &s) { return becomes(s, "_完了入力", QString::number(days)); }, [](qint64, const Story &) {},
      {june(16)}, Fact::Ordered};
}

Fact paid(Yen amount, QDate day, const QList<QDate> &on) {
  const QString key = "入金" + display(day);
  return {QString("%1に%2円入金").arg(display(day)).arg(amount),
      [=](Story &s) {
        s[key] = QString::number(s[key].toInt() + amount);
        s["_最後"] = key + " " + QString::number(amount);
        return true;
      },
      [=](qint64 user, const Story &) { pay(user, amount, day); }, on, Fact::Completed};
}

Fact paymentCancelled(const QList<QDate> &on) {
  return {"最後の入金を取消",
      [=](Story &s) {
        const QString last = s.take("_最後");
        if (last.isEmpty()) return false;
        const QString key = last.section(' ', 0, 0);
        const int left = s[key].toInt() - last.section(' ', 1).toInt();
        if (left)
          s[key] = QString::number(left);
        else
          s.remove(key);
        return true;
      },
      [](qint64 user, const Story &) { cancelPayment(user); }, on, Fact::Completed, true};
}

// A black voucher of this month goes with its red one, and the source is corrected once more.
void blackAnew(qint64 user, const Story &s) {
  const Row black = voucherHeader(standing(user));
  const Rows paid = black.integer("NYUKIN_GOUKEI") ? payments(user) : Rows();
  for (int i = 0; i < paid.size(); ++i) cancelPayment(user);
  const Value red = black["MOTO_DEN_NO"];
  for (const Value &number : {black["DEN_NO"], red})
    committed([h = voucherHeader(std::get<qint64>(number))](Transaction &t) { deleteSold(t, h); });
  correctWorks(user, [&](Voucher &v) {
    takeTerms(v, s);
    for (int i = 0; i < v.lines.size(); ++i)
      for (const auto &[column, key] : {std::pair{"M_TANKA", "の単価"}, {"M_GENKA", "の原価"}}) {
        v.lines.set(i, column, s[v.lines[i].text("HINMEI").trimmed() + key].toLongLong());
        chargeSale(v.lines, i);
      }
    if (s.contains(discount + "の数量") && v.lines.find("HINMEI", discount) < 0) addLine(v, s, discount);
  });
  for (const Row &p : paid)
    pay(user, p.integer("M_NYUKINGOUKEI"), qMax(p.day("NYUKIN_DAY2"), Cycle::read().firstOpenDay()),
        p.integer("NYUKINSYURUI_F"));
}

// Once it is completed: the works' closed month gets a red and a black voucher, all else is entered anew.
Fact priceCorrected(const QString &name, const QString &is, const QList<QDate> &on = afterwards) {
  return {"完了後に" + name + "の単価を" + is,
      [=](Story &s) {
        s["_前"] = on[0] < closing || s.contains("_前") ? "" : name + "の単価=" + s[name + "の単価"];
        return becomes(s, name + "の単価", is);
      },
      [=](qint64 user, const Story &s) {
        const Row h = voucherHeader(standing(user));
        if (works && !inClosedMonth(h) && h.integer("AKA_KURO_F") == Colour::Black) return blackAnew(user, s);
        if (!works || !inClosedMonth(h)) return enterAnew(user, s);
        correctWorks(user, [=](Voucher &v) {
          const int i = v.lines.find("HINMEI", name);
          v.lines.set(i, "M_TANKA", is.toLongLong());
          chargeSale(v.lines, i);
        });
      },
      on, Fact::Completed, true};
}

// Until its supplier has billed it
Fact goodsCorrected(const QString &name, const QString &key, const QString &is) {
  return {"完了後に" + name + "の" + key + "を" + is,
      [=](Story &s) { return becomes(s, name + "の" + key, is); }, enterAnew, {june(30), july(6)},
      Fact::Completed, true};
}

Fact costCorrected(const QString &name, const QString &is) {
  return {"完了後に" + name + "の原価を" + is, [=](Story &s) { return becomes(s, name + "の原価", is); },
      [=](qint64 user, const Story &) {
        const bool closed = inClosedMonth(voucherHeader(standing(user)));
        correctWorks(user, [=](Voucher &v) {
          const int i = v.lines.find("HINMEI", name);
          v.lines.set(i, "M_GENKA", is.toLongLong());
          closed ? chargeSale(v.lines, i) : settleLine(v.lines, i);
        });
      },
      afterwards, Fact::Completed, true};
}

// Less was needed than was planned. It costs less, and sells for the same.
Fact usedCorrected(const QString &name, const QString &is) {
  return {"完了後に" + name + "の実使用数を" + is,
      [=](Story &s) { return becomes(s, name + "の実使用数", is == s[name + "の数量"] ? "" : is); },
      [=](qint64 user, const Story &) {
        correctWorks(user, [=](Voucher &v) {
          const int i = v.lines.find("HINMEI", name);
          v.lines.set(i, "M_SURIXYOU", is.toLongLong());
          settleLine(v.lines, i);
        });
      },
      {june(30), july(6)}, Fact::Completed, true};
}

Fact termsCorrected(const QString &key, const QString &is) {
  return {"完了後に" + key + "を" + is, [=](Story &s) { return becomes(s, key, is); },
      [=](qint64 user, const Story &s) {
        if (!works) return enterAnew(user, s);
        correctWorks(user, [=](Voucher &v) { takeTerms(v, s); });
      },
      afterwards, Fact::Completed, true};
}

Fact dayCorrected(QDate day) {
  return {"完了日を" + display(day) + "に訂正",
      [=](Story &s) { return dayIn(s, "日") < closing && becomes(s, "日", display(day)); },
      [=](qint64 user, const Story &s) {
        if (!works) return enterAnew(user, s);
        correctWorks(user, [=](Voucher &v) {
          put(v.header, 0, {{"KOUJI_DAY1", day}, {"KOUJI_DAY2", day}, {"KANRIXYOU_DAY", day}});
        });
      },
      {june(30), july(6)}, Fact::Completed, true};
}

const Story oneSale{{"日", "2026/06/24"}, {"椅子の単価", "22000"}, {"椅子の原価", "13800"},
    {"椅子の数量", "1"}, {"台の単価", "10000"}, {"台の原価", "6000"}, {"台の数量", "2"},
    {"集金日", "2026/07/20"}, {"集金", "集金"}, {"給付率", "90"}};

// The card gets another payer, who takes over what is open on sales, too.
Fact payerOnCard(const QString &name, const QList<QDate> &on) {
  return {"台帳の請求先を" + name + "（販売も）", [=](Story &s) { return becomes(s, "請求先", name); },
      [=](qint64 user, const Story &) {
        Record card("HON_MASTER");
        card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", user}});
        put(card, 0, {{"SNAME", name}, {"SADDRESS", "松本市大手"}});
        committed([&](Transaction &t) { saveCard(t, card); }, {billNeighbour});
      },
      on};
}

QList<Fact> ofOrders() {
  return {putOff(june(29)), putOff(july(3)), putOff(june(24)), figures("椅子", "単価", "20000"),
      figures("椅子", "単価", "22000"), figures("椅子", "数量", "2"), figures("椅子", "数量", "1"),
      figures("台", "原価", "7000"), terms("請求先", "隣人"), terms("集金日", "2026/07/31"),
      terms("集金日", "2026/07/20"), terms("集金", "振込"), terms("集金", "集金"), orderedAnew(),
      payerOnCard("隣人", ordered), completedLate(2), completedLate(8), terms("2回目", "2026/08/10"),
      figures("台", "仕入先", "302"), sellerLeft(ordered), figures("椅子", "税", "非課税"), discounted(1000),
      discounted(500), withoutLine(discount), withoutLine("台"), oneMore("杖", "3500", "2000"),
      withoutLine("杖"), terms("請求書", "不要"), enteredTwice(ordered, Fact::Ordered, true),
      enteredTwice(ordered, Fact::Ordered, false)};
}

// One of the goods comes next month. The benefit has the same limit, and all the same is sold.
Fact partlyNextMonth() {
  Fact f{"台の予定日を7/3", [](Story &s) { return becomes(s, "_台の日", "2026/07/03"); },
      [](qint64 user, const Story &) {
        const qint64 number = standing(user);
        const Row line = connection->row(
            "select NO_ID from DEN_SUB where DEN_NO = :NO and HINMEI = '台'", {{"NO", number}});
        committed([&](Transaction &t) { moveTrips(t, number, {line.integer("NO_ID")}, july(3)); });
      },
      ordered, Fact::Ordered};
  f.spread = true;
  return f;
}

Fact shared(const QString &percent) {
  return {"給付率を" + percent, [=](Story &s) { return becomes(s, "給付率", percent); },
      [=](qint64 user, const Story &) {
        changeOrdered(user, [=](Voucher &v) { v.header.set("HOKEN_RITU", percent.toLongLong()); });
      },
      ordered, Fact::Ordered};
}

Fact limited(const QString &limit) {
  return {"支給限度額を" + limit, [=](Story &s) { return becomes(s, "限度額", limit); },
      [=](qint64 user, const Story &) {
        changeOrdered(user, [=](Voucher &v) { v.header.set("GM_SIKIXYU_GEND", limit.toLongLong()); });
      },
      ordered, Fact::Ordered};
}

// Nothing was sold after all.
Fact takenBack() {
  return {"完了後に取消",
      [=](Story &s) {
        for (const auto &[what, is] : s.asKeyValueRange())
          if (what.startsWith("入金")) return false;
        return becomes(s, "取消", "全部");
      },
      [](qint64 user, const Story &) { takeBack(standing(user)); }, afterwards, Fact::Completed, true};
}
Fact soldAfterAll() {
  return {"取消を取消", [](Story &s) { return !s.take("取消").isEmpty(); },
      [](qint64 user, const Story &s) {
        const qint64 red = connection->integer(
            "select max(DEN_NO) from DEN_MAIN where HON_CODE = :USER and "
            "AKA_KURO_F = 3 and KANRIXYOU_F = 2",
            {{"USER", user}});
        if (red) return committed([h = voucherHeader(red)](Transaction &t) { deleteSold(t, h); });
        Story now = s;
        if (Cycle::read().isClosed(dayIn(s, "日"))) now["日"] = display(Clock::today());
        enter(user, now, Ordering::NotOrdered);
        complete(user, now);
      },
      {july(6), july(15), july(17)}, Fact::Completed, true};
}

// The last red and black voucher were a mistake.
Fact correctionTakenBack() {
  return {"赤黒を削除",
      [](Story &s) {
        const QString before = s.take("_前");
        if (before.isEmpty()) return false;
        s[before.section('=', 0, 0)] = before.section('=', 1);
        return true;
      },
      [](qint64 user, const Story &) {
        const Row black = voucherHeader(standing(user));
        committed([&](Transaction &t) { deleteSold(t, black); });
        committed([h = voucherHeader(black.integer("MOTO_DEN_NO"))](Transaction &t) { deleteSold(t, h); });
      },
      {july(15), july(17)}, Fact::Completed, true};
}

// What is open on one voucher and to be paid back on another of his is set off.
void setOff(qint64 user) {
  const auto all = [&] {
    return unpaidVouchers("V.HON_CODE = :USER and V.KANRIXYOU_F = 2", {{"USER", user}});
  };
  const auto half = [&](const Row &v, Yen amount) {
    Payment p;
    takeVoucher(p, v);
    p.put({{"NYUKIN_DAY2", Clock::today()}, {"M_SYUKINNSOUSAI", amount}, {"NEBIKINAIYOU", "その他"},
        {"NYUKIN_SYAIN", dmdata.dmKAKU_SYAIN}});
    setSaleKind(p, PaidBy::SetOff);
    committed([&](Transaction &t) { bookSalePayments(t, {p.row()}); });
  };
  for (int n = 0; n < 4; ++n) {
    const Rows open = all();
    const auto back = std::ranges::find_if(open, [](const Row &v) { return v.integer("OWED") < 0; });
    const auto due = std::ranges::find_if(open, [](const Row &v) { return v.integer("OWED") > 0; });
    if (back == open.end() || due == open.end()) return;
    const Yen amount = qMin(-back->integer("OWED"), due->integer("OWED"));
    half(*back, -amount);
    half(*due, amount);
  }
}
Fact settled(const QList<QDate> &on) {
  return {"相殺", [](Story &) { return true; }, [](qint64 user, const Story &) { setOff(user); }, on,
      Fact::Completed, true};
}

Fact paidByFormer(Yen amount, QDate day) {
  Fact f = paid(amount, day, {day});
  f.name += "（前の請求書で）";
  f.type = [type = f.type](qint64 user, const Story &s) {
    byFormerInvoice = true;
    type(user, s);
    byFormerInvoice = false;
  };
  return f;
}

// It was typed among the payments for rentals first.
Fact paidByDetour(Yen amount, QDate day) {
  Fact f = paid(amount, day, {day});
  f.name += "（誤ってレンタルに入力後、訂正）";
  f.type = [=, type = f.type](qint64 user, const Story &s) {
    Payment p;
    takeUser(p, debtor(user));
    p.put({{"NYUKIN_DAY2", day}, {"M_NYUKINGAKU", amount}, {"NYUKIN_SYAIN", dmdata.dmKAKU_SYAIN}});
    p.setAccount(receivingAccount(Payer::User));
    setKind(p, PaidBy::Transfer);
    finishUserPayment(p);
    committed([&](Transaction &t) { bookUserPayments(t, {p.row()}); });
    PaymentCorrection c(connection->integer(
        R"(select max(NYUDEN_NO) from "NYUKIN-MASTER" where HON_CODE = :USER)", {{"USER", user}}));
    c.cancel();
    committed([&](Transaction &t) { c.write(t); });
    type(user, s);
  };
  return f;
}

// It is why he was let off as much when he paid.
Fact sameAsLetOff(Fact f) {
  f.name += "（入金時の値引と同じ）";
  f.type = [type = f.type](qint64 user, const Story &s) {
    const QScopedValueRollback same(isInPrice, true);
    type(user, s);
  };
  return f;
}

// By card, which the company pays at once or never
Fact paidByCard(Yen amount, QDate day, const QList<QDate> &on) {
  Fact f = paid(amount, day, on);
  f.name = "カードで" + f.name;
  f.tell = [tell = f.tell, day](Story &s) {
    s["カード" + display(day)] += "有";
    return tell(s);
  };
  f.type = [=](qint64 user, const Story &) { pay(user, amount, day, 3); };
  return f;
}

// Whoever collects it lets him off a part.
Fact letOff(Yen amount, Yen rest, QDate day, const QList<QDate> &on) {
  Fact f = paid(amount, day, on);
  f.name += QString("、うち値引%1円").arg(rest);
  f.tell = [tell = f.tell](Story &s) {
    return !s.contains("_最後") && tell(s);  // nobody lets him off what is paid
  };
  f.type = [=](qint64 user, const Story &) {
    pay(user, amount - rest, day, PaidBy::Collection,
        {{"M_SYUKINNEBIKI", rest}, {"NEBIKINAIYOU", "集金時値引き"}});
  };
  return f;
}

QList<Fact> ofBooks(bool ofWorks) {
  const QList<QDate> atOnce{june(30), july(6)};
  QList<Fact> all{priceCorrected("椅子", "20000"), priceCorrected("椅子", "22000"),
      priceCorrected("椅子", "25000"), termsCorrected("請求先", "隣人"),
      termsCorrected("集金日", "2026/07/31"), termsCorrected("集金日", "2026/07/20"), dayCorrected(june(26)),
      dayCorrected(june(24)), paid(10000, june(30), atOnce), paid(20000, june(30), atOnce),
      paid(10000, july(15), {july(15), july(17)}), paymentCancelled({july(6), july(15), july(17)}),
      payerOnCard("隣人", afterwards), takenBack(), soldAfterAll(), settled({july(15), july(17)}),
      paid(42000, june(30), atOnce), paid(50000, july(15), {july(15)}), paid(-8000, july(17), {july(17)}),
      paidByCard(10000, june(30), atOnce), paidByDetour(10000, june(30)), paidByDetour(10000, july(15))};
  all << termsCorrected("2回目", "2026/08/10") << discounted(1000, afterwards, Fact::Completed)
      << letOff(10000, 500, june(30), atOnce);
  all << sellerLeft(afterwards) << termsCorrected("集金", "振込") << termsCorrected("集金", "集金")
      << termsCorrected("請求書", "不要") << enteredTwice(afterwards, Fact::Completed, true)
      << enteredTwice(afterwards, Fact::Completed, false);
  if (!ofWorks)
    all << goodsCorrected("椅子", "数量", "2") << goodsCorrected("椅子", "数量", "1")
        << goodsCorrected("椅子", "税", "非課税") << withoutLine("台", atOnce, Fact::Completed);
  if (ofWorks)
    all << paidByFormer(10000, july(15)) << paidByFormer(42000, july(17)) << paid(42000, july(17), {july(17)})
        << correctionTakenBack() << priceCorrected("椅子", "23000", {july(15), july(16)})
        << priceCorrected("台", "9000", {july(15), july(16)});
  if (ofWorks)
    all << costCorrected("椅子", "15000") << costCorrected("椅子", "13800") << costCorrected("台", "5000")
        << usedCorrected("台", "1") << usedCorrected("台", "2");
  return all;
}

QList<Fact> ofBenefits() {
  return {shared("80"), shared("90"), partlyNextMonth(), limited("40000"), limited("30000"), limited("20000"),
      figures("椅子", "単価", "20000"), figures("台", "単価", "9000"), figures("椅子", "単価", "22000"),
      figures("台", "数量", "1"), putOff(june(26)), putOff(june(24)), orderedAnew(), terms("請求先", "隣人")};
}
QList<Fact> ofBenefitsOfWorks() {
  return {shared("80"), shared("90"), limited("40000"), limited("30000"), figures("椅子", "単価", "20000"),
      figures("椅子", "単価", "22000"), priceCorrected("椅子", "20000"), priceCorrected("椅子", "22000"),
      termsCorrected("請求先", "隣人"), costCorrected("椅子", "15000"),
      paid(10000, june(30), {june(30), july(6)})};
}

// The firm

std::map<qint64, Story> billed;  // by the suppliers: what is true in the end

struct TradeLaws : testing::Test, Firm {
  Outcomes seen;  // what somebody sees on a day: who drives there, and what the owner expects

  TradeLaws() {
    first = testDay;
    last = {2026, 8, 14};
  }
  void found() override {
    billed.clear();
    startEmpty();
  }
  void TearDown() override { Clock::set(testDay); }

  // Each has a seller of his own, for the owner's figures.
  void settle(const QList<qint64> &all) override {
    const auto seller = [](qint64 user) { return "担当" + QString::number(user); };
    for (const qint64 user : all)
      run("insert into SYAIN (SYAINCODE, SYAIN, TAISYA_F) values (:USER, :NAME, 1)",
          {{"USER", user}, {"NAME", seller(user)}});
    copyFor(all, "HON_MASTER", connection->row("select * from HON_MASTER where HON_CODE = 1010"),
        [&](qint64 user) {
          return Parameters{{"HON_CODE", user}, {"SYAINCODE", user}, {"SYAIN", seller(user)}};
        });
  }

  void runOn(QDate today) override {
    runMonth(today, [&](Inspection &p) {
      const QString cost = billed[p.integer("HON_CODE")][p.text("HINMEI2").trimmed() + "の原価"];
      if (!cost.isEmpty()) p.set("M_GENKA2", cost.toLongLong());
    });
    for (const Row &r : connection->rows(neededItems("YOTEI_DAY = :TODAY and CODE >= :FIRST"),
             neededCodes + Parameters{{"FIRST", firstOne}}))
      note(seen[r.integer("CODE")],
          display(today) + " 訪問 " + r.text("YOTEI").trimmed() + " " + r.text("PAYER").trimmed() +
              (r["SYAIN_CODE"] == r["CODE"] ? "" : " " + r.text("SYAIN").trimmed()));
    if (today != june(23) && today != june(30) && today != july(2)) return;
    Transaction t;  // what is still to come of his orders
    for (const Standing &each : standings(t, today))
      if (each.staff >= firstOne && (each.backlog.sales || each.backlog.profit))
        note(seen[each.staff], display(today) + " 受注残",
            {"売上 " + display(each.backlog.sales), "利益 " + display(each.backlog.profit)});
  }

  void readAnalyses() {
    std::map<qint64, Figure> all;
    const auto figures = [](const Figure &f) {
      return QStringList{"売上 " + display(f.sales), "利益 " + display(f.profit)};
    };
    for (const QDate last : {june(30), july(31), QDate(2026, 8, 31)}) {
      Transaction t;
      for (const Standing &each : standings(t, last)) {
        if (each.staff < firstOne || each.month.total == Figure()) continue;
        all[each.staff] += each.month.total;
        note(seen[each.staff], QString("担当月 %1").arg(last.month()), figures(each.month.total));
      }
    }
    for (const auto &[user, figure] : all)
      if (!(figure == Figure())) note(seen[user], "担当計", figures(figure));
    dmdata.dmSENTAKU_DAY1 = june(1);
    dmdata.dmSENTAKU_DAY2 = QDate(2026, 8, 31);
    const QStringList columns{"M_SURIXYOU", "M_KINGAKU", "M_SIIREGAKU", "M_RIEKI"};
    for (const auto &[product, kind] : {std::pair{302, Business::Sale}, {412, Business::Renovation}}) {
      dmdata.dmSYOHIN_CODE = product;
      dmdata.dmKENMEI_F = kind;
      std::map<qint64, QList<Yen>> sums;
      for (const Row &r : year::listed([] { show<TYOUHIN_SYOUSAIFRM>(nullptr); })) {
        QList<Yen> &sum = sums[r.integer("HON_CODE")];
        sum.resize(4);
        for (int i = 0; i < 4; ++i) sum[i] += r.integer(columns[i]);
      }
      for (const auto &[user, sum] : sums) {
        QStringList values;
        for (int i = 0; i < 4; ++i) values << columns[i] + ' ' + display(sum[i]);
        if (sum != QList<Yen>(4)) note(seen[user], "商品別", values);
      }
    }
  }

  Outcomes outcomes() override {
    readAnalyses();
    Outcomes all = std::exchange(seen, {});
    const QString sold =
        ", sum(M_URIAGE) URIAGE, sum(M_SEIKYU) SEIKYU, sum(M_SIIRE) SIIRE, sum(M_RIEKI) RIEKI"
        " from RENTARU_URIAGE where KENMEI_F in (2, 3) and HON_CODE > 500000 group by 1, 2";
    read(all, "売上計", "select HON_CODE, ''" + sold);
    read(all, "売上月", "select HON_CODE, extract(month from FIRSTDAY)" + sold);
    read(all, "給付", R"(
        select HON_CODE, '', sum(GM_HO_SIKIXYUGAKU) KYUFU, sum(RIYOU_GOUKEI) FUTAN from DEN_MAIN
        where HON_CODE > 500000 and KANRIXYOU_F = 2 group by 1)");
    const QString received =
        R"(, sum(M_NYUKINGOUKEI) YEN from "NYUKIN-MASTER" where HON_CODE > 500000 group by 1, 2)";
    read(all, "入金計", "select HON_CODE, ''" + received);
    read(all, "入金日", "select HON_CODE, NYUKIN_DAY2" + received);
    const QString bought =
        " || HINMEI2 || ' ' || SIIRESAKI_CODE2, sum(M_ZEIKOMI_SIIRE2) YEN, sum(M_SUURIXYOU2) SU"
        " from KAIGAKE_URIAGE_MASTER where HON_CODE > 500000 group by 1, 2";
    read(all, "仕入計", "select HON_CODE, ''" + bought);
    read(all, "仕入日", "select HON_CODE, FIRST_DAY || ' '" + bought);
    read(all, "売掛月", "select HON_CODE, FIRST_DAY, YOU_ZAN from URIKAKE_MASTER where HON_CODE > 500000");
    read(all, "請求書",
        "select HON_CODE, SNAME, " + openWithCorrected("V") + " YEN, 1 SHOWN from " + invoicesDue +
            " and HON_CODE > 500000");
    read(all, "残高",
        "select HON_CODE, '', sum(coalesce(" + billedOnVoucher +
            ", 0) - coalesce(NYUKIN_GOUKEI, 0)) YEN from DEN_MAIN V"
            " where HON_CODE > 500000 and KANRIXYOU_F = 2 group by 1");
    read(all, "カード残", R"(
        select HON_CODE, '', sum(GM_SEIKXYUZAN) YEN from "CREJIT-MASTER" where HON_CODE > 500000 group by 1)");
    read(all, "便", R"(
        select S.HON_CODE, Y.C_F || ' ' || Y.YOTEI_DAY, count(*) N from HAISOU_YOTEI Y
          join DEN_SUB S on S.NO_ID = Y.SUB_NO where S.HON_CODE > 500000 group by 1, 2)");
    for (const auto &[list, rows] :
        {std::pair{"遅延", overdueCollections(0)}, {"予定", expectedCollections(0)}}) {
      std::map<std::pair<qint64, QString>, Yen> open;
      for (const Row &r : rows)
        open[{r.integer("HON_CODE"), display(r["SYUKIN_DAY"])}] += r.integer("SEIKYU_ZAN");
      for (const auto &[whose, yen] : open)
        all[whose.first][list + (' ' + whose.second)] = {"YEN " + display(yen)};
    }
    static const QRegularExpression something(" -?[1-9]");
    for (auto &[user, his] : all)
      std::erase_if(his,
          [](const auto &row) { return !row.second.isEmpty() && row.second.filter(something).isEmpty(); });
    return all;
  }

  QList<Law> scene(const QString &name, bool ofWorks, const QList<Fact> &, const Story &begin);
};

// Courses

using Said = Typed<Fact>;

QDate completionOf(const Story &s) {
  const QDate day = dayIn(s, "日");
  return day.isValid() ? day.addDays(s["_完了入力"].toInt()) : day;
}

// Whatever it was typed for: before or after the goods have come
bool tells(const Said &t, Story &s) {
  if (s.contains("取消") && t.fact->name != "取消を取消") return false;
  const QDate completed = completionOf(s);
  if (t.fact->when == Fact::Ordered && t.on >= completed) return false;
  if (t.fact->when == Fact::Completed && t.on <= completed) return false;
  return t.fact->tell(s) && (t.fact->when != Fact::Ordered || t.on <= dayIn(s, "日"));
}

Story after(const QList<Said> &said, Story s) {
  for (const Said &t : said) t.fact->tell(s);
  return s;
}

// The order comes first, and somebody completes it when all has come.
Course typed(const QList<Said> &said, const QString &name, bool ofWorks, const Story &begin) {
  Course all;
  const Story end = after(said, begin);
  Story now = begin;
  const auto add = [&](QDate day, const QString &what,
                       const std::function<void(qint64, const Story &)> &type) {
    all << Deed{day, what, [=](qint64 user) {
                  works = ofWorks;
                  type(user, now);
                }};
  };
  add(testDay, name, [=](qint64 user, const Story &s) {
    billed[user] = end;
    enter(user, s);
  });
  bool isCompleted = false;
  for (QDate day = testDay; day <= july(31); day = day.addDays(1)) {
    for (const Said &t : said)
      if (t.on == day) {
        t.fact->tell(now);
        add(day, t.fact->name, t.fact->type);
      }
    if (isCompleted && dayIn(now, "_台の日") == day)
      add(day, {}, [=](qint64 user, Story s) {
        if (::isCompleted(user)) throw Refused("台は、7/3を待たずに完了しています");
        s["日"] = display(day);
        complete(user, s);
      });
    if (!isCompleted && completionOf(now) <= day) {
      isCompleted = true;
      add(day, {}, complete);
    }
  }
  return all;
}

QList<Law> TradeLaws::scene(const QString &name, bool ofWorks, const QList<Fact> &facts, const Story &begin) {
  static const QRegularExpression ofMonths("^(売上月|入金日|仕入日|売掛月|便|担当月)"), invoice("^請求書"),
      ofADay("^\\d");
  QList<Law> all;
  for (const Tale<Fact> &tale : tales(facts, begin, 2, tells)) {
    const auto isLate = [](const QList<Said> &c) {
      return std::ranges::any_of(
          c, [](const Said &t) { return t.fact->spread || (t.fact->books && t.on >= closing); });
    };
    const auto inTime = std::ranges::find_if_not(tale.courses, isLate);
    for (const QList<Said> &is : tale.courses) {
      const bool late = isLate(is),
                 spread = std::ranges::any_of(is, [](const Said &t) { return t.fact->spread; });
      const QList<Said> &should = late ? tale.courses[0] : *inTime;
      if (&should == &is) continue;
      QDate since =
          qMax(completionOf(after(should, begin)), completionOf(after(is, begin)));  // then all know
      for (const Said &t : should + is) since = qMax(since, t.on);
      all << Law{
          "same story", typed(should, name, ofWorks, begin), typed(is, name, ofWorks, begin), [=](Outcome o) {
            std::erase_if(o, [&](const auto &row) {
              const QString &what = row.first;
              if (tale.story.contains("退社") && what.contains("担当")) return true;
              if (what.contains(ofADay)) return spread || what.left(10) <= display(since);
              return (late && what.contains(ofMonths)) || (spread && what.contains(invoice));
            });
            return o;
          }};
    }
  }
  return all;
}

// Doors: each fact with all that takes it

void foundNobody(qint64 user, QDate again) {
  DailyReport report(drawn(newNumber), user, Clock::today());
  put(report.header, 0,
      {{"KAISI_TIME", QTime(9, 0)}, {"END_TIME", QTime(18, 0)}, {"KAISI_KIXYORI", 800},
          {"SYURIXYOU_KIXYORI", 900}});
  const Row visit = connection->row(
      "select first 1 NO_ID, NAME, YOTEI, YOTEI_COUDOU_CODE from NIXTUPOU_YOTEI"
      " where CODE = :USER and BUNRUI_F = :COLLECTION order by YOTEI_DAY, NO_ID desc",
      {{"USER", user}, {"COLLECTION", ScheduleKind::Collection}});
  put(report.lines, report.addLine(),
      {{"TAISXYOU_CODE", Target::User}, {"CODE", user}, {"NAME", visit["NAME"]},
          {"KOUDOU_CODE", visit["YOTEI_COUDOU_CODE"]}, {"YOTEI_NOID", visit["NO_ID"]},
          {"KEXTUKA_T", ActionResult::Absent}, {"YOTEI_COUDOU_CODE", visit["YOTEI_COUDOU_CODE"]},
          {"YOTEI", visit["YOTEI"]}, {"YOTEI_BUNRUI_F", ScheduleKind::Collection}, {"YOTEI_DAY", again},
          {"YOTEI__NAIYOU", "再訪"}});
  committed([&](Transaction &t) { report.write(t); });
}

struct At {
  Fact fact;
  QDate on;
};
QList<Law> atDoors(bool ofWorks, QDate known, const QList<QList<At>> &doors) {
  QList<Course> all;
  for (const QList<At> &door : doors) {
    QList<Said> said;
    for (const At &a : door) said << Said{&a.fact, a.on};
    all << typed(said, ofWorks ? "工事" : "販売", ofWorks, oneSale);
  }
  return atEachDoor(all, [=](Outcome o) {  // from then on
    static const QRegularExpression ofMonths("^(売上月|入金日|入金計|仕入日|売掛月|担当月|便)"),
        ofADay("^\\d");
    std::erase_if(o, [&](const auto &row) {
      return row.first.contains(ofMonths) ||
             (row.first.contains(ofADay) && row.first.left(10) <= display(known));
    });
    return o;
  });
}

const Fact saysPaid{"完了時に「入金完了」", [](Story &s) { return becomes(s, "_入金完了", "済"); },
    [](qint64, const Story &) {}, {}, Fact::Ordered};
const Fact invoiced{"請求書を発行", [](Story &) { return true; },
    [](qint64 user, const Story &) {
      const qint64 voucher = standing(user);
      committed([=](Transaction &t) { markInvoiced(t, {voucher}); });
    },
    {}, Fact::Completed};

QList<Law> ofDoors(bool ofWorks) {
  const auto pays = [](Yen amount, QDate day) { return At{paid(amount, day, {}), day}; };
  const Yen price = ofWorks ? 46200 : 42000, less = 1000;  // works are taxed beside it
  const At all = pays(price, june(30)), invoice{invoiced, june(25)},
           lessThen{letOff(price, less, june(30), {}), june(30)};
  QList<Law> laws = atDoors(ofWorks, june(24), {{pays(price, june(25))}, {{saysPaid, june(16)}}});
  for (const QDate day : {july(1), july(6), july(15), july(25)}) {
    const At cancelled{paymentCancelled({}), day},
        cheaper{sameAsLetOff(discounted(1000, {}, Fact::Completed)), day},
        ofNeighbour{payerOnCard("隣人", {}), day};
    laws +=
        atDoors(ofWorks, day, {{all, cancelled}, {all, pays(-price, day)}}) +
        atDoors(ofWorks, day, {{all, cancelled, pays(price - 12000, day)}, {all, pays(-12000, day)}}) +
        atDoors(ofWorks, day, {{pays(price - less, june(30)), cheaper}, {lessThen, cheaper}}) +
        atDoors(ofWorks, day, {{invoice, ofNeighbour}, {invoice, {termsCorrected("請求先", "隣人"), day}}}) +
        atDoors(ofWorks, day,
            {{invoice, all, cancelled, ofNeighbour}, {invoice, all, ofNeighbour, cancelled},
                {invoice, all, ofNeighbour, pays(-price, day)}});
  }
  return laws;
}

// What the suppliers are owed is told by the voucher, or by its inspection.
Fact billedAs(const QString &name, const QString &what, const Parameters &is) {
  return {name + "の検収で" + what, [](Story &) { return true; },
      [=](qint64 user, const Story &) {
        Inspection p(purchaseRow(connection->integer(
            "select max(NO_ID) from KAIGAKE_URIAGE_MASTER where HON_CODE = :USER and HINMEI = :NAME",
            {{"USER", user}, {"NAME", name}})));
        put(p, 0, is);
        p.confirm();
        committed([&](Transaction &t) { saveInspections(t, {{p.result()}}); });
      },
      {}, Fact::Completed};
}
const Fact fromStock{"台は発注なし", [](Story &) { return true; },
    [](qint64 user, const Story &) {  // 発注伝票呼出
      VoucherOrder order(standing(user));
      const int line = order.lines.find("HINMEI", "台");
      put(order.lines, line, {{"H_F", Ordering::NotOrdered}, {"NYUKA_YO_DAY", {}}});
      order.confirm(line);
      committed([&](Transaction &t) { order.write(t, true); });
    },
    {}, Fact::Ordered};
QList<Law> ofPurchases(bool ofWorks) {
  const Fact other = billedAs(
                 "台", "他社から", {{"SIIRESAKI_CODE2", 302}, {"SIIRESAKI_NAME2", supplierName(302)}}),
             dearer = billedAs("台", "7000円", {{"M_GENKA2", 7000}}), lower = priceCorrected("椅子", "20000"),
             free = billedAs("台", "0円", {{"M_GENKA2", 0}});
  QList<Law> all = atDoors(ofWorks, july(6),
      {{{fromStock, june(16)}}, {{fromStock, june(18)}}, {{free, june(30)}}, {{free, july(6)}}});
  for (const auto &[inspected, key, is] : {std::tuple{other, "仕入先", "302"}, {dearer, "原価", "7000"}}) {
    for (const QDate day : {june(30), july(6)})
      all += atDoors(ofWorks, day, {{{figures("台", key, is), june(16)}}, {{inspected, day}}});
    all += atDoors(ofWorks, july(6),
        {{{inspected, june(30)}, {lower, july(6)}}, {{lower, june(30)}, {inspected, july(6)}}});
  }
  for (Law &l : all)
    l.seen = [](Outcome o) {
      std::erase_if(
          o, [](const auto &row) { return !row.first.startsWith("仕入") || row.second[0] == "YEN -"; });
      return o;
    };
  return all;
}

// What was charged to a card is paid by its company: later, in parts, or less its fee.
Fact companyPays(Yen amount, Yen fee, QDate day) {
  return {QString("カード会社から%1円、手数料%2円").arg(amount).arg(fee), [](Story &) { return true; },
      [=](qint64 user, const Story &) {
        const Rows open = openReceivables("V.HON_CODE = :USER", {{"USER", user}});
        if (open.isEmpty()) throw Refused("カードの売掛が、ありません");
        Payment p;
        takeReceivable(p, open[0]);
        p.put({{"NYUKIN_DAY2", day}, {"M_NYUKINGAKU", amount}, {"M_SYUKINNEBIKI", fee},
            {"NEBIKINAIYOU", fee ? Value("手数料") : Value()}, {"NYUKIN_SYAIN", dmdata.dmKAKU_SYAIN}});
        p.setAccount(receivingAccount(Payer::User));
        committed([&](Transaction &t) { bookSettlements(t, {p.row()}); });
      },
      {}, Fact::Completed};
}
QList<Law> ofCards(bool ofWorks) {
  const Yen price = ofWorks ? 46200 : 42000;
  const At byCard{paidByCard(price, june(30), {}), june(30)}, byTransfer{paid(price, june(30), {}), june(30)};
  QList<Law> all;
  for (const QDate day : {july(6), july(15), july(25)}) {
    const auto pays = [=](Yen amount, Yen fee = 0) { return At{companyPays(amount, fee, day), day}; };
    const At takenBack{paymentCancelled({}), day}, paidThen{paid(price, day, {}), day};
    all += atDoors(ofWorks, day,
               {{byCard, pays(price)}, {byCard, pays(20000), pays(price - 20000)},
                   {byCard, pays(price - 1000, 1000)}, {byCard, pays(20000), takenBack, pays(price)}}) +
           atDoors(ofWorks, day, {{byTransfer}, {byCard, takenBack, paidThen}}) +
           atDoors(ofWorks, day,
               {{byTransfer, takenBack}, {byCard, takenBack}, {byCard, pays(price), takenBack, takenBack}});
  }
  return all;
}

// What is found out later was so from the beginning.
QList<Law> ofLaterDoors(bool ofWorks) {
  QList<Law> all;
  const auto found = [&](const Fact &before, const Fact &after, const QList<QDate> &on) {
    for (const QDate day : on) all += atDoors(ofWorks, day, {{{before, june(16)}}, {{after, day}}});
  };
  const QList<QDate> inTime{june(30), july(6)}, any = inTime + QList<QDate>{july(15), july(25)};
  for (const auto &[key, is] : {std::pair{"請求先", "隣人"}, {"集金日", "2026/07/31"},
           {"集金日", "2026/07/10"}, {"集金", "振込"}, {"2回目", "2026/08/10"}, {"請求書", "不要"}})
    found(terms(key, is), termsCorrected(key, is), any);
  found(payerOnCard("隣人", {}), termsCorrected("請求先", "隣人"), any);
  found(terms("請求先", "隣人"), payerOnCard("隣人", {}), any);
  found(figures("台", "単価", "12000"), priceCorrected("台", "12000"), any);
  found(discounted(1000), discounted(1000, {}, Fact::Completed), any);
  found(putOff(june(26)), dayCorrected(june(26)), inTime);
  if (ofWorks) found(figures("台", "原価", "7000"), costCorrected("台", "7000"), inTime);
  for (const QDate day : ordered)
    for (const Fact &before :
        {terms("請求先", "隣人"), figures("椅子", "数量", "2"), discounted(1000), putOff(june(29)),
            figures("台", "仕入先", "302"), figures("椅子", "税", "非課税"), terms("集金", "振込")}) {
      const At first{before, june(16)};
      all += atDoors(ofWorks, day, {{first, {orderedAnew(), day}}, {first, {orderedAnew(true), day}}});
    }
  return all;
}

// On which day somebody collects it: he says so in his own schedule, or in the report that nobody was there.
// The customer is late by the day that his voucher names.
Fact collectedOn(QDate from, QDate to, bool inVain) {
  return {display(from) + (inVain ? "に不在、集金は" : "の集金を自分の予定で") + display(to),
      [](Story &) { return true; },
      [=](qint64 user, const Story &) {
        if (inVain) return foundNobody(user, to);
        dmdata.dmTANTOU_SYAINCODE = user;
        year::visit([] { show<TSUKE_MENTEFRM>(nullptr); },
            {choose(display(from)), type("予定日", to.toString("yyyyMMdd")), press("閉じる"), press("終了")});
      },
      {}, Fact::Completed};
}
QList<Law> ofCollections(bool ofWorks) {
  const QDate due = july(20);
  QList<Law> all;
  for (const QDate to : {july(27), QDate(2026, 8, 3)})
    all += atDoors(ofWorks, due, {{{collectedOn(due, to, false), due}}, {{collectedOn(due, to, true), due}}});
  return all;
}

TEST_F(TradeLaws, holdAtEachDoor) {
  judge("doors of trade",
      ofDoors(false) + ofDoors(true) + ofLaterDoors(false) + ofLaterDoors(true) + ofCollections(false) +
          ofCollections(true) + ofPurchases(false) + ofPurchases(true) + ofCards(false) + ofCards(true),
      {}, 20);
}

TEST_F(TradeLaws, hold) {
  Story insured = oneSale;
  insured["限度額"] = "30000";
  const auto orders = ofOrders(), ofSales = ofBooks(false), ofWorks = ofBooks(true), benefits = ofBenefits(),
             benefitsOfWorks = ofBenefitsOfWorks();
  judge("trade",
      scene("販売", false, orders, oneSale) + scene("工事", true, orders, oneSale) +
          scene("販売", false, ofSales, oneSale) + scene("工事", true, ofWorks, oneSale) +
          scene("給付のある販売", false, benefits, insured) +
          scene("給付のある工事", true, benefitsOfWorks, insured),
      {{"What is not sold after all stays bought, on its day.", "台をやめる, ./\\d+ 完了日を", "^仕入日"},
          {"It goes with what is sold of that product next, from stock.",
              "(6/30|7/6) 台をやめる, (6/30|7/6) 二重に", "^仕入"}});
}
}  // namespace
