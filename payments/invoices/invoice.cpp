#include "invoice.h"

#include "activity/schedule.h"
#include "app/codes.h"
#include "app/letterhead.h"
#include "app/masters/addresses.h"
#include "claims/monthly/runs.h"
#include "customers/billing.h"
#include "payments/codes.h"
#include "vouchers/codes.h"
#include "vouchers/papers.h"

namespace Payments {
namespace {

constexpr qint64 moneyReceived = 3;  // PLACE of a payment's money; its discount stands below

// What the build summed up for the bills, line by line. RECEIVED is what a receipt is for: a correction of an
// earlier payment counts only if it raises that, since what it takes back was never paid. PAYER is whoever
// paid it: the bill may be another's by now.
QHash<qint64, QList<Row>> linesByUser(const QString &whose, const Parameters &given) {
  const Rows all = connection->rows(QString(R"(
      select HON_CODE, coalesce(FIRST_DAY, RIYOU_SEIKYU_DAY) FIRST_DAY, 1 PLACE, NO_ID, SERVICE_NAME,
        trim(decode(AKA_KURO_F, :BLACK, '(黒伝)', :RED, '(赤伝)')) AKA, HINMEI, KATASIKI,
        NEN || '年' || TUKI || '月分' NENTUKI,
        trim(iif(HIWARI_F = :BY_DAY, '(' || RENTARU_DAY || '日分)',
          decode(RENTARU_KIKAN_F, :FULL, '(１か月分)', :HALF, '(半月分)'))) KIKAN,
        cast(M_SURIXYOU as numeric(18, 4)) M_SURIXYOU, RIYOUSA_SEIKYU, cast(null as bigint) NYUKIN_GAKU,
        cast(null as bigint) RECEIVED, cast(null as varchar(80)) PAYER
      from SERVICE_TEIKYOU where RIYOU_SEIKYU_DAY between :F and :L and RIYOUSA_SEIKYU <> 0 and %1
      union all
      select HON_CODE, FIRSTDAY, 2, NO_ID, '当社サービス', null, null, null, NEN || '年' || TUKI || '月分',
        null, 1, SON_SEIKYU, null, null, null
      from RENTARU_URIAGE
      where FIRSTDAY between :F and :L
        and KENMEI_F = :WRITE_OFF
        and SON_SEIKYU <> 0
        and %1
      union all
      select HON_CODE, NYUKIN_DAY2, :MONEY, 0, '入金', replace(NYUKIN_DAY2, '-', '/'), null, null, null, null,
        null, null, M_NYUKINGAKU,
        iif(AKA_KURO_MTNYUDEN_NO is null or sum(M_NYUKINGAKU) over (partition by AKA_KURO_MTNYUDEN_NO) > 0,
          M_NYUKINGAKU, 0),
        iif(SNAME = NAME, (select H.NAME from HON_MASTER H where H.HON_CODE = N.HON_CODE), SNAME)
      from "NYUKIN-MASTER" N
      where KENMEI_F = :RENTAL
        and KOKUHO_F is distinct from :FEDERATION
        and NYUKIN_DAY2 between :F and :L
        and M_NYUKINGAKU <> 0
        and %1
      union all
      select HON_CODE, NYUKIN_DAY2, 4, 0, '値引・相殺', replace(NYUKIN_DAY2, '-', '/'), null, null, null,
        null, null, null, M_NYUKINGOUKEI - M_NYUKINGAKU, null, null
      from RIYOU_NYUKIN where NYUKIN_DAY2 between :F and :L and M_NYUKINGOUKEI <> M_NYUKINGAKU and %1)")
                                        .arg(whose),
      given + Parameters{{"BLACK", Colour::Black}, {"RED", Colour::Red}, {"FULL", Period::Full},
                  {"HALF", Period::Half}, {"BY_DAY", Proration::ByDay}, {"WRITE_OFF", Business::WriteOff},
                  {"MONEY", moneyReceived}, {"RENTAL", Business::Rental}, {"FEDERATION", Payer::Federation}});
  RowSet lines;
  lines.compute("M_TANKA", Kind::Integer, [](const Row &r) {
    const Decimal quantity = r.decimal("M_SURIXYOU");
    return quantity == 0 ? Value() : Value((Decimal(r.integer("RIYOUSA_SEIKYU")) / quantity).rounded());
  });
  lines.take(all);
  QHash<qint64, QList<Row>> byUser;
  for (const Row &line : lines.all()) byUser[line.integer("HON_CODE")] << line;
  const auto place = [](const Row &r) {
    return std::tuple(r.day("FIRST_DAY"), r.integer("PLACE"), r.integer("NO_ID"));
  };
  for (QList<Row> &ofUser : byUser)
    std::stable_sort(
        ofUser.begin(), ofUser.end(), [&](const Row &a, const Row &b) { return place(a) < place(b); });
  return byUser;
}

enum class Issue { First, Again };
constexpr double receiptTop = 236, firmsWidth = 72, signsWidth = 6;

struct Figure {
  QString sign, caption;
  Yen amount;
};

// Its sign stands before it.
void figure(Document &d, double x, double width, const Figure &f, bool heavy) {
  const double line = heavy ? 0.5 : 0.2;
  d.text({x - signsWidth, d.y + 7, signsWidth, 12}, f.sign,
      {.size = 13, .align = Qt::AlignHCenter, .bold = true});
  d.cell({x, d.y, width, 7}, f.caption, {.size = 11, .align = Qt::AlignHCenter, .bold = heavy},
      {line, captionGrey});
  d.cell({x, d.y + 7, width, 12}, inYen(f.amount),
      {.size = heavy ? 19.0 : 13.0, .align = Qt::AlignRight, .bold = heavy}, {line});
}

// Writes one invoice after another on the two forms, whose fixed parts are set once.
class Invoicing {
public:
  explicit Invoicing(Issue issue)
      : issue(issue), plain(form("ご利用料金領収のお知らせ")), receipted(form("ご利用料金・領収のお知らせ")) {
    receiptForm(receipted);
  }

  Pages of(const Row &bill, const QList<Row> &lines) const {
    const Paid paid(lines);
    const bool withReceipt = paid.received > 0;
    Document d = withReceipt ? receipted : plain;
    d.subject = bill.text("NAME");
    parties(d, bill);
    const Yen due = bill.integer("ZAN_GAKU");
    if (!withReceipt || due < 0) d.paragraph(greeting(due), {.size = 10.5, .prose = true});
    amounts(d, bill, paid);
    if (withReceipt) receipt(d, bill, paid);  // once, on the first page
    changedSince(d, bill);
    d.table({.columns = columns(paid.any), .rows = lines, .atLeast = 9, .type = {.size = 10}});
    return d;
  }

private:
  const Issue issue;
  const Month latest{Cycle::read().closedUntil()};
  Document plain, receipted;

  static Document form(const QString &title) {
    Document d(title, A4);
    d.head("（お客様用）", {{"発行日", display(Clock::today())}}, 18);
    d.y = letterhead(d.every, {d.right - firmsWidth, d.top + 2, firmsWidth}, {});
    return d;
  }

  static QString comesBack(Yen sum) {
    return inYen(sum) + " は、次回のご請求から差し引くか、お返しいたします。";
  }

  static QString greeting(Yen due) {
    const QString said = due > 0
                             ? "を下記のとおりご請求させていただきますので、"
                             : "は下記のとおりで、" + (due ? comesBack(-due) : "今回のご請求はありません。");
    return "昨月のレンタル利用分の利用者御負担分" + said + "よろしくお願い申し上げます。";
  }

  static QString addressee(const Row &bill) {
    const QString name = bill.text("SNAME").trimmed();
    return sama(name.isEmpty() ? bill.text("NAME") : name);
  }

  static void parties(Document &d, const Row &bill) {
    Page &p = d.every;
    const double wide = 98, from = d.top + 2, staff = d.right - firmsWidth;
    const QString address =
        bill.text(bill.has("SADRESS") ? "SADRESS" : "ADRESS") + "\n" + bill.text("STATEMONO");
    p.text({d.left, from, wide, 5.5}, "〒" + bill.text("SYUBIN"), {.size = 11});
    p.text({d.left, from + 5.5, wide, 11}, address.trimmed(), {.size = 11, .align = Qt::AlignTop});
    const double named = p.text({d.left, from + 17, wide, 10}, addressee(bill), {.size = 17});
    p.line(d.left, named, d.left + wide, named, 0.3);
    const double end = p.text({d.left, named + 1, wide, 5},
        "ご利用者　" + bill.text("NAME") + " 様　（お客様コード " + display(bill["HON_CODE"]) + "）",
        {.size = 10});
    const Month claimed(bill.integer("M_NEN"), bill.integer("M_TUKI"));
    const double dated = p.text({d.left, end + 1, wide, 6},
        claimed.text() + "請求分（" + (claimed - 1).text() + "締め）", {.size = 12, .bold = true});
    p.text({staff, d.y, 19, 4.4}, "担当");
    d.top = d.y = qMax(dated, p.text({staff + 19, d.y, firmsWidth - 19, 4.4}, bill.text("SYAIN"))) + 4;
  }

  struct Paid {
    bool any = false;
    QDate last;
    QStringList payers;
    Yen received = 0, discount = 0;
    explicit Paid(const QList<Row> &lines) {
      for (const Row &line : lines) {
        const qint64 place = line.integer("PLACE");
        if (place < moneyReceived) continue;
        any = true;
        if (place > moneyReceived) discount += line.integer("NYUKIN_GAKU");
        received += line.integer("RECEIVED");
        if (line.integer("RECEIVED") <= 0) continue;  // some was paid back
        last = line.day("FIRST_DAY");
        payers << line.text("PAYER").trimmed();
      }
      payers.removeDuplicates();
      payers.removeAll("");
    }
  };

  // They add up to the last, also where the office has corrected the bill or an earlier payment.
  void amounts(Document &d, const Row &bill, const Paid &paid) const {
    const Yen carried = bill.integer("ZEN_ZAN"), charged = bill.integer("SEIKYU_GOUKEI"),
              due = bill.integer("ZAN_GAKU");
    const bool again = issue == Issue::Again;
    QList<Figure> all{{"", paid.any ? "前回残高" : "前月請求額", carried}};
    if (paid.any || again) all.append({"－", "ご入金額", paid.received});
    if (paid.discount) all.append({"－", "値引・相殺額", paid.discount});
    all.append({"＋", !paid.any ? "当月請求分" : again ? "請求額" : "当月売上額", charged});
    if (const Yen corrected = due - (carried - paid.received - paid.discount + charged))
      all.append({"＋", "調整額", corrected});
    const double last = 46, step = (d.right - d.left - last) / all.size();
    for (int i = 0; i < all.size(); ++i) figure(d, d.left + i * step, step - signsWidth, all[i], false);
    const QString asked = paid.any ? "請求合計額" : again ? "請求額合計" : "今回ご請求額";
    figure(d, d.right - last, last, {"＝", asked, due}, true);
    d.y += 23;
  }

  // What was taken back since, he had never paid.
  bool wasMistyped(const Row &bill) const {
    return connection->integer(R"(
        select count(*) from "NYUKIN-MASTER" where HON_CODE = :USER and NYUKIN_DAY2 >= :SINCE
          and KENMEI_F = :RENTAL and KOKUHO_F is distinct from :FEDERATION and AKAKURO_F = :RED)",
        {{"USER", bill["HON_CODE"]}, {"SINCE", (latest + 1).first()}, {"RENTAL", Business::Rental},
            {"FEDERATION", Payer::Federation}, {"RED", PaymentKind::Red}});
  }

  // Else he pays also what has come in since the month ended, or was written off or deleted, to the collector
  // at the latest. He may have been paid back, too.
  void changedSince(Document &d, const Row &bill) const {
    const Yen received = bill.integer("RECEIVED_SINCE"), owed = bill.integer("M_SEIKYUZAN"),
              less = bill.integer("ZAN_GAKU") - owed;
    if (!less || bill.day("FIRST_DAY") != latest.first()) return;
    const bool money = less == received;
    const QString in = money      ? "ご入金"
                       : received ? "ご入金・減額"
                                  : "減額",
                  back = !money              ? "増額"
                         : wasMistyped(bill) ? "ご入金の訂正"
                                             : "ご返金";
    const QString today =
        owed < 0 ? "結果、" + comesBack(-owed) : "本日のご請求残高は、" + inYen(owed) + " です。";
    d.paragraph(QString("※%1以降の%2 %3 を%4%5")
                    .arg(display((latest + 1).first()), less > 0 ? in : back, inYen(qAbs(less)),
                        less > 0 ? "差し引いた" : "加えた", today),
        {.size = 10.5, .prose = true});
  }

  static QList<TableColumn> columns(bool withPayments) {
    QList<TableColumn> all{{"サービス内容", 36, {"SERVICE_NAME", "AKA"}},
        {"商品名", 0, {"HINMEI", "KATASIKI"}}, {"レンタル期間", 27, {"NENTUKI", "KIKAN"}},
        {"単価", 17, {"M_TANKA"}, Look::Amount},
        {"数量", 11, {"M_SURIXYOU"}, withPayments ? Look::Amount : Look::Total},
        {"金額", 19, {"RIYOUSA_SEIKYU"}, Look::Total}};
    if (withPayments) all.append({"入金額", 19, {"NYUKIN_GAKU"}, Look::Total});
    return all;
  }

  static void receiptForm(Document &d) {
    const Row firm = ownFirm();
    Page &p = d;
    d.furtherBottom = std::exchange(d.bottom, receiptTop - 4);
    p.frame({d.left, receiptTop, d.right - d.left, 47}, {.line = 0.3});
    p.text({75, receiptTop + 2, 60, 9}, "領収書", {.size = 17, .align = Qt::AlignHCenter, .bold = true});
    p.line(20, receiptTop + 21, 112, receiptTop + 21);
    p.cell({20, receiptTop + 24, 20, 12}, "金額", {.size = 12, .align = Qt::AlignHCenter},
        {.grey = captionGrey});
    p.text({20, receiptTop + 38, 92, 6}, "上記正に領収いたしました。", {.size = 11});
    p.cell({95, receiptTop + 24, 17, 20}, "印紙", {.align = Qt::AlignHCenter}, {.line = 0.1});
    p.text({120, receiptTop + 18, 72, 7}, firm.text("CAMPANY_NAME"), {.size = 12, .bold = true});
    p.text({120, receiptTop + 25, 72, 12},
        (firm.text("CAMPANY_ADDRESS") + "\n" + firm.text("CAMPAMY_TATEMONO")).trimmed(),
        {.size = 9.5, .align = Qt::AlignTop});
  }

  static void receipt(Page &p, const Row &bill, const Paid &paid) {
    p.text(
        {135, receiptTop + 4, 56, 6}, "集金日　" + display(paid.last), {.size = 11, .align = Qt::AlignRight});
    p.text({20, receiptTop + 12, 92, 9},
        paid.payers.isEmpty() ? addressee(bill) : sama(paid.payers.join("・")), {.size = 14});
    p.cell({40, receiptTop + 24, 50, 12}, inYen(paid.received),
        {.size = 17, .align = Qt::AlignRight, .bold = true});
    p.text({120, receiptTop + 38, 72, 6}, "担当　" + bill.text("SYAIN"), {.size = 10});
  }
};

// A correction has rewritten what was carried in. The user knows it from the bill before.
Rows billsOf(const QString &whose, const Parameters &given) {
  return connection->rows(R"(
      select HON_CODE, NAME, HIHOKENNNO, SNAME, SYUBIN, SADRESS, STATEMONO, ADRESS, SYAIN, SYAIN_CODE,
        SYUKIN_DAY1, coalesce(MOTO_ZAN_GAKU + NYUKIN_GOUKEI - SEIKYU_GOUKEI, ZEN_ZAN) ZEN_ZAN,
        SEIKYU_GOUKEI, NYUKIN_GOUKEI, ZAN_GAKU, M_NEN, M_TUKI, FIRST_DAY, RECEIVED_SINCE, M_SEIKYUZAN
      from (
        select B.*, (select MOTO_ZAN_GAKU from RIYOU_SEIKYU_TEISEI C
                     where C.HON_CODE = B.HON_CODE and C.FIRST_DAY = B.FIRST_DAY and C.TEISEI_NO = 1) MOTO_ZAN_GAKU,
          (select sum(M_NYUKINGAKU) from RIYOU_NYUKIN N
           where N.HON_CODE = B.HON_CODE
             and N.NYUKIN_DAY2 + 0 >= dateadd(1 month to B.FIRST_DAY)) RECEIVED_SINCE
        from RIYOU_SEIKYUWORK B)
      where FIRST_DAY = :F and )" +
                              whose + " order by HON_CODE + 0",
      given);
}
}  // namespace

Pages invoices(Month claimed, const Watcher &progress) {
  const Parameters month = monthsOf(claimed - 1);
  const Rows bills = billsOf("true", month);
  if (bills.isEmpty()) throw Refused("請求書が、作成されていません。");
  progress(0, int(bills.size()));
  const auto lines = linesByUser("true", month);
  const Invoicing invoicing(Issue::First);
  Pages all;
  all.title = "利用者請求書";
  all.subject = claimed.text() + "請求";
  for (int i = 0; i < bills.size(); ++i) {
    all.append(invoicing.of(bills[i], lines.value(bills[i].integer("HON_CODE"))));
    progress(i + 1, int(bills.size()));
  }
  return all;
}

Pages reissuedInvoice(Month claimed, qint64 HON_CODE) {
  const QString his = "HON_CODE = :USER";
  const Parameters given = monthsOf(claimed - 1) + Parameters{{"USER", HON_CODE}};
  const Rows bills = billsOf(his, given);
  if (bills.isEmpty())
    throw Refused(connection->integer("select count(*) from RIYOU_SEIKYUWORK where " + his, given)
                      ? "該当請求月の請求は、ありません"
                      : "利用者の請求は、ありません");
  return Invoicing(Issue::Again).of(bills[0], linesByUser(his, given).value(HON_CODE));
}

void completeInvoices(Transaction &t, Month claimed, Visits visits) {
  const Month due = Cycle::locked(t).serviceMonth();
  if (due != claimed) throw Refused("発行できるのは、" + due.text() + "請求分の請求書です。");
  if (visits == Visits::Planned) planRentalCollections(t, claimed);
  unscheduleOldRentalCollections(t, claimed);
  t.run("update SERVICEDAY set S_DAY = :TODAY, M_NEN = :M_NEN, M_TUKI = :M_TUKI, RIYOU_SEIKYU_IN_F = :DONE",
      monthsOf(claimed - 1) + Parameters{{"DONE", CycleStep::Done}});
}

}  // namespace Payments
