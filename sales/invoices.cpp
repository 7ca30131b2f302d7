// Invoices for sales and renovations that are completed and not paid.
#include "invoices.h"

#include "app/dm_data.h"
#include "app/open_record.h"
#include "doors.h"
#include "payments/receivables/owed.h"
#include "platform/database/batch.h"
#include "platform/forms/listing.h"
#include "platform/forms/progress_window.h"
#include "platform/print/paper.h"
#include "vouchers/benefit.h"
#include "vouchers/sold_papers.h"

namespace {
// "八十二" and "八十二銀行" are one bank; a 信用金庫 is none, nor is it where the bank table says "松本信金".
QString withEnding(const QString &name, const QString &ending, const QString &others) {
  const bool has = name.contains(QRegularExpression("(" + ending + "|" + others + ")$"));
  return name.isEmpty() || has ? name : name + ending;
}

QList<Fact> accountOf(const Row &f) {
  return {
      {"（取引銀行）",
          f.text("GINKOU_CODE") + " " + withEnding(f.text("GINKOU_NAME"), "銀行", "金庫|組合|[金組協連]")},
      {"（支店名）", f.text("SITEN_NO") + " " + withEnding(f.text("SITEN_NAME"), "支店", "本店|部|所")},
      {"口座番号", f.text("KOUZA_SYURUI") + " " + f.text("KOUZA_NO")},
      {"口座名", f.text("KOUZA_NAME")},
  };
}

Printed toAddressee(Printed v) {
  v.header.set("DEN_NO", v.paidOn);  // by this number its payment is found
  for (const QString column : {"NAME", "YUBIN", "ADDRESS", "TATEMONO"})
    v.header.values[v.header.columns->at(column)] = v.header["S" + column];
  return v;
}

enum class Issue { First, Again };

const LineChoice asNumbered{.order = "JIXYUN_NO"};

Pages invoice(const Printed &v, Issue issue, const Row &firm) {
  const Printed addressed = toAddressee(asBuilt(v));
  Yen billed = 0;
  for (const Row &line : v.lines) billed += line.integer("M_SEIKYU");
  const Yen before = paidBefore(v.header), paid = v.header.integer("NYUKIN_GOUKEI") + before;

  VoucherPaper p(addressed, {"請求書", "（お客様用）"}, {.paper = A4Across, .dayCaption = "請求書発行日"});
  p.parties(firm);
  p.factsBetween({{"工事先・お届け先", v.sama("NAME")}, {"〒", v.text("YUBIN")}, {"住所", v.text("ADDRESS")},
      {"建物名", v.text("TATEMONO")}});
  p.sayBesideFirm("件名　" + soldKinds.text(v.header["KENMEI_F"]));
  QList<Fact> amounts{{"ご請求額", inYen(billed - paid)}};
  if (issue == Issue::Again || paid) {  // else the lines wouldn't add up to what is asked
    const Yen money = moneyReceived(v) + before;
    amounts << Fact{"請求額", inYen(billed)} << Fact{"ご入金額", inYen(money)};
    if (paid != money) amounts << Fact{"値引・相殺額", inYen(paid - money)};
    amounts << Fact{"請求残額", inYen(billed - paid)};
  }
  p.amounts(amounts);
  const double account = 11;
  p.lines({{"商品名･内容", 0, {"HINMEI"}}, {"品名･詳細", 70, {"KATASIKI"}},
              amountColumn("単価", "M_TANKA", Look::Amount, 26), quantityColumn(),
              amountColumn("請求額\n（税込）", "M_SEIKYU", Look::Total, 30),
              amountColumn("税額", "M_ZEIGAKU", Look::Total, 26)},
      11, account + p.footHeight);
  p.y = p.facts({p.left, p.y + 3, p.right - p.left, account - 3}, accountOf(firm), 4, {}, {.size = 10});
  p.remarks("備考", v.text("TOXTUKI_MEMO"));
  return p;
}

// Tyouhin_seikyu_insatu
Paper issueList(const RowSet &rows) {
  return {
      .title = "請求書発行（用品・住宅改修）",
      .period = {},
      .rows = rows,
      .columns = {{"伝票番号", "DEN_NO", 8}, oneOf({"件名", "KENMEI_F", 8}, soldKinds),
          {"コード", "HON_CODE", 6}, {"氏名", "NAME", 16}, {"電話", "TEL", 13}, {"住所", "ADDRESS", 30},
          {"完了日", "KANRIXYOU_DAY", 10}, {"請求額", "BILLED", 9, Look::Total},
          {"入金額", "NYUKIN_GOUKEI", 9, Look::Total}, {"未収額", "UNPAID", 9, Look::Total},
          {"請求方法", "NYUKIN", 12}, {"集金日", "SYUKIN_DAY", 10}, {"経過日", "OVERDUE", 6},
          {"担当", "SYAIN", 12}},
  };
}

void issueAll(Listing &l) {
  l.reload();  // some may have been paid, cancelled or invoiced since the list was opened
  QList<qint64> vouchers;
  for (const Row &v : l.rows.all()) vouchers << v.integer("DEN_NO");
  if (vouchers.isEmpty()) throw Refused("請求書は、すべて発行済みです");
  if (countAsIssued(&l, preview(&l, firstInvoices(vouchers, ProgressWindow(&l).progress))))
    l.save([&](Transaction &t) { markInvoiced(t, vouchers); }, [&] { preview(&l, issueList(l.rows)); });
}
}  // namespace

Pages firstInvoices(const QList<qint64> &numbers, const Watcher &progress) {
  const Row firm = ownFirm();
  const QList<Printed> vouchers = printedVouchers(numbers,
      "KENMEI_F, AKA_KURO_F, HON_CODE, NAME, YUBIN, ADDRESS, TATEMONO, SNAME, SYUBIN, SADDRESS, STATEMONO, "
      "SYAIN,"
      " NYUKIN_GOUKEI, TOXTUKI_MEMO",
      asNumbered);
  Pages all = invoice(vouchers[0], Issue::First, firm);
  for (int i = 1; i < vouchers.size(); ++i) {
    progress(i, int(vouchers.size()));
    all = std::move(all) + invoice(vouchers[i], Issue::First, firm);
  }
  if (vouchers.size() > 1) all.subject.clear();
  return all;
}

void markInvoiced(Transaction &t, const QList<qint64> &vouchers) {
  for (const QString &some : numberLists(vouchers))
    t.run(QString("update DEN_MAIN set NOUHIN_INF = :ISSUED where DEN_NO in (%1)").arg(some),
        {{"ISSUED", Invoice::Issued}});
}

SCREEN(Tyouhin_nouhin_itiranFRM) {
  const List waiting{
      .title = "用品・住改請求書発行一覧",
      .rows = QString(R"(
          select V.*, nullif(BILLED - UNPAID, 0) NYUKIN_GOUKEI,
            iif(SYUKIN_DAY < :TODAY, cast(:TODAY as date) - SYUKIN_DAY, null) OVERDUE
          from (
            select DEN_NO, KENMEI_F, KANRIXYOU_DAY, HON_CODE, NAME, TEL, ADDRESS, NYUKIN, SYUKIN_DAY, SYAIN,
              TOXTUKI_MEMO, %1 BILLED, %2 UNPAID
            from %3
          ) V
          order by SYUKIN_DAY, DEN_NO)")
                  .arg(billedOnVoucher, openWithCorrected("V"), invoicesDue),
      .columns = {{"完了日", "KANRIXYOU_DAY", 10}, {"伝票番号", "DEN_NO", 8},
          oneOf({"件名", "KENMEI_F", 8}, soldKinds), {"コード", "HON_CODE", 6}, {"氏名", "NAME", 12},
          {"住所", "ADDRESS", 20}, {"請求額", "BILLED", 8, Look::Total},
          {"入金合計", "NYUKIN_GOUKEI", 8, Look::Total}, {"未収額", "UNPAID", 8, Look::Total},
          {"請求方法", "NYUKIN", 12}, {"集金予定日", "SYUKIN_DAY", 10}, {"経過日", "OVERDUE", 6},
          {"担当", "SYAIN", 10}, {"特記事項", "TOXTUKI_MEMO", 12}},
      .open = [](Listing &l,
                  const Row &v) { openRecord(&l, voucherLink(v.integer("KENMEI_F"), v.integer("DEN_NO"))); },
      .buttons = {{"請求書印刷", issueAll}},
      .nothing = "請求書は、すべて発行済みです",
  };
  return list(owner, waiting);
}

SCREEN(Tyouhin_seikyu_saiinfrm) {
  preview(owner, invoice(printedVoucher(dmdata.dmDEN_NO, asNumbered), Issue::Again, ownFirm()));
  return true;
}
