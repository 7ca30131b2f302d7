// The request to draw a claim month's bills from the users' accounts.
#include "debits.h"

#include "app/carried.h"
#include "app/dm_data.h"
#include "app/open_record.h"
#include "app/turns.h"
#include "claims/monthly/runs.h"
#include "customers/billing.h"
#include "customers/codes.h"
#include "payments/doors.h"
#include "platform/database/batch.h"
#include "platform/forms/listing.h"
#include "platform/print/preview.h"
#include "platform/sheets/xls_report.h"
#include "vouchers/papers.h"

namespace Payments {

static const QString ahead = debitDay + " > :TODAY";
static const QString due = drawableOn(debitDay);
static const QString ofMonth = "B.M_NEN = :NEN and B.M_TUKI = :TUKI and B.SIHARAI_F = :DEBIT";

static Parameters monthOf(Month claimed) {
  return {{"NEN", claimed.year}, {"TUKI", claimed.month}, {"DEBIT", PaymentWay::Debit}};
}

Rows debits(Month claimed, Asking asking) {
  return connection->rows(QString(R"(
      select B.HON_CODE, B.NAME, B.SYUKIN_DAY1, B.SIHARAI, H.HIHOKENNNO, H.SNAME, H.SYAIN, H.SISETU_NAME,
        H.BANK_CODE, H.BANK_SITENCODE, H.GINKOU_SYUTENMEI, H.GINKOU_YOKINSYURUI, H.GINKOU_KOUZANO, H.KOZA_NAME,
        (select first 1 MANK_NAME from BANK_T K where K.BANK_CODE = trim(H.BANK_CODE)) BNAME,
        iif(B.HIKIOTOSI_GAKU is null%1, %2, B.HIKIOTOSI_GAKU) HIKIOTOSI, B.HIKIOTOSI_GAKU ASKED,
        B.HIKIOTOSI_SAKI, %3 SAKI, iif(%4, 1, 0) IS_AHEAD, iif(B.HIKIOTOSI_GAKU = 0, %6, 0) UNASKED
      from RIYOU_SEIKYUWORK B left join HON_MASTER H on H.HON_CODE = B.HON_CODE
      where %5 order by B.HON_CODE + 0)")
                              .arg(asking == Asking::Anew ? " or " + ahead : "", due, debitTerms, ahead,
                                  ofMonth, drawableOn("maxvalue(" + debitDay + ", " + tomorrow + ")")),
      monthOf(claimed));
}

static Rows toDraw(Rows debits) {
  debits.removeIf([](const Row &debit) { return debit.integer("HIKIOTOSI") <= 0; });
  return debits;
}

// Who had seemed to have paid is on the list, too: on another day he may be drawn after all.
static Rows toShow(Rows debits) {
  debits.removeIf(
      [](const Row &debit) { return debit.integer("HIKIOTOSI") <= 0 && debit.integer("UNASKED") <= 0; });
  return debits;
}

// The bank doesn't know it yet.
static bool isNews(const Row &debit) {
  const bool isElsewhere = debit.has("HIKIOTOSI_SAKI") && debit["HIKIOTOSI_SAKI"] != debit["SAKI"];
  return !debit.has("ASKED") ||
         (debit.integer("IS_AHEAD") && (debit["ASKED"] != debit["HIKIOTOSI"] || isElsewhere));
}

// Somebody typed another way of payment while it was printed: the bank would draw what is collected, too.
static void tellWhoPaysOtherwise(Transaction &t, Month claimed, const Rows &request) {
  QString names;
  for (const QString &users : numberLists(toDraw(request), "HON_CODE"))
    for (const Row &bill : t.rows("select NAME from RIYOU_SEIKYUWORK where M_NEN = :NEN and M_TUKI = :TUKI"
                                  " and SIHARAI_F is distinct from :DEBIT and HON_CODE in (" +
                                      users + ") order by HON_CODE",
             monthOf(claimed)))
      names += "\n" + bill.text("NAME");
  if (!names.isEmpty())
    t.tell(
        "印刷している間に、支払方法が集金に変わった方がいます。\n"
        "引き落とされないように、銀行に伝えてください。" +
        names);
}

void noteRequest(Transaction &t, Month claimed, const Rows &request) {
  Batch batch;
  for (const Row &debit : request)
    if (isNews(debit))
      batch.add(
          "update RIYOU_SEIKYUWORK B set HIKIOTOSI_GAKU = :ASKED, HIKIOTOSI_SAKI = :SAKI"
          " where B.HON_CODE = :USER and " +
              ofMonth,
          monthOf(claimed) + Parameters{{"USER", debit["HON_CODE"]}, {"ASKED", debit["HIKIOTOSI"]},
                                 {"SAKI", debit["SAKI"]}});
  batch.run(t);
  tellWhoPaysOtherwise(t, claimed, request);
  tellOfDebits(t, request);  // somebody may have paid while it was printed
}

static bool wasRequested(Month claimed) {
  return connection->integer(
      "select count(*) from RIYOU_SEIKYUWORK B where " + ofMonth + " and B.HIKIOTOSI_GAKU is not null",
      monthOf(claimed));
}

static const QString changed = ahead + " and B.HIKIOTOSI_GAKU <> " + due;

bool haveDebitsChanged(Month claimed) {
  return connection->integer(
      "select count(*) from RIYOU_SEIKYUWORK B where " + ofMonth + " and " + changed, monthOf(claimed));
}

// Nothing is left to draw. Another day would only take back what the bank was asked for.
static bool wasDrawn(qint64 HON_CODE, Month claimed) {
  return connection->integer("select count(*) from RIYOU_SEIKYUWORK B where " + ofMonth +
                                 " and B.HON_CODE = :USER and B.HIKIOTOSI_GAKU > 0 and not " + ahead +
                                 " and " + drawableOn(tomorrow) + " = 0",
      monthOf(claimed) + Parameters{{"USER", HON_CODE}});
}

static void tellOf(Transaction &t, const QSet<qint64> &users) {
  Rows found;
  for (const QString &some : numberLists(users.values()))
    found += t.rows(QString(R"(
        select B.NAME, B.M_NEN, B.M_TUKI, B.HIKIOTOSI_GAKU, %1 DUE from RIYOU_SEIKYUWORK B
        where B.HON_CODE in (%2) and B.SIHARAI_F = :DEBIT and %3 order by B.HON_CODE, B.FIRST_DAY)")
                        .arg(due, some, changed),
        {{"DEBIT", PaymentWay::Debit}});
  QStringList all;
  bool isMore = false, isLess = false;
  const Month latest = Cycle::read().serviceMonth();
  for (const Row &debit : found) {
    const Month claimed(int(debit.integer("M_NEN")), int(debit.integer("M_TUKI")));
    const Yen asked = debit.integer("HIKIOTOSI_GAKU"), now = debit.integer("DUE");
    (now > asked ? isMore : isLess) = true;
    all << debit.text("NAME") + "　" +
               (claimed == latest ? QString() : claimed.text() + "請求分（過去引落依頼検索）　") +
               inYen(asked) + "\u00A0→\u00A0" + inYen(now);
  }
  if (all.isEmpty()) return;
  const qsizetype shown = 10, more = all.size() - shown;  // the request lists them all
  if (more > 0) all = all.first(shown) << QString("ほか%1名").arg(more);
  t.tell("銀行に依頼した引落額が、変わりました。\n" + askBankAnew + (isMore ? collectWhatLacks : "") +
         (isLess ? "\n多く引き落とされた分は、次の請求から差し引かれます。" : "") + "\n" + all.join('\n'));
}

void tellOfDebits(Transaction &t, const QList<Row> &owing) {
  static std::weak_ptr<QSet<qint64>> ofThisSave;  // it goes with its transaction
  auto users = ofThisSave.lock();
  if (!users) ofThisSave = users = std::make_shared<QSet<qint64>>();
  for (const Row &r : owing) *users << r.integer("HON_CODE");
  t.lastly(Turn::Debits, 0, [&t, users] {
    if (!users->isEmpty()) tellOf(t, *users);
  });
}

}  // namespace Payments

using namespace Payments;

namespace {
Sheet requestSheet() {
  Sheet s("口座", A4);
  s.heading = "銀行・郵便引落依頼";
  s.put("A1:H1", {}, {.size = 12, .bold = true});
  s.put("J1", "合計", {.align = Qt::AlignRight});
  s.put("K1", {}, {.bold = true}, Look::Amount);
  s.list(
      "A2", {{"コード", "HON_CODE", 7}, {"被保険者番号", "HIHOKENNNO", 13}, {"利用者", "NAME", 14},
                {"銀行コード", "BANK_CODE", 7}, {"銀行名", "BNAME", 14}, {"支店コード", "BANK_SITENCODE", 7},
                {"支店名", "GINKOU_SYUTENMEI", 12}, {"種類", "GINKOU_YOKINSYURUI", 9},
                {"口座番号", "GINKOU_KOUZANO", 11}, {"口座名", "KOZA_NAME", 20},
                {"引落額", "HIKIOTOSI", 11, Look::Amount}, {"引落日", "SYUKIN_DAY1", 12}});
  return s;
}

// The first request holds every day, also one that is over by now. After it nobody is asked for twice, unless
// all days are over: then it is a copy.
QList<Row> notOver(const QList<Row> &debits, Month claimed) {
  QList<Row> ahead = debits;
  ahead.removeIf([=](const Row &debit) {
    return (debit.has("SYUKIN_DAY1") ? debit.day("SYUKIN_DAY1") : claimed.last()) < Clock::today();
  });
  return ahead.isEmpty() ? debits : ahead;
}

Asking asksAnew(Screen &s, Month claimed) {
  const bool anew = haveDebitsChanged(claimed) &&
                    s.asks("前回の印刷後に、引落額が変わっています。新しい引落額で依頼し直しますか。",
                        "新しい引落額で依頼", "前回の依頼のまま印刷");
  return anew ? Asking::Anew : Asking::Once;
}

// A request that nobody has printed reaches no bank, so it is noted afterwards.
void printRequest(Listing &l, Month claimed) {
  const bool isFirst = !wasRequested(claimed);
  const Rows request = debits(claimed, asksAnew(l, claimed));
  const QList<Row> all = toDraw(request), asked = isFirst ? all : notOver(all, claimed);
  Yen sum = 0;
  for (const Row &r : asked) sum += r.integer("HIKIOTOSI");
  const int count = int(asked.size());
  TXlsReport xls({requestSheet()});
  xls.BeginList(count, 34, 4);
  xls.CellByName("A1") = (count ? asked[0].text("SIHARAI") : QString()) + claimed.text() + "請求分";
  xls.CellByName("I1") = QString("合計%1件").arg(count);
  xls.CellByName("K1") = sum;
  xls.Records(asked);
  xls.EndSheet();
  const bool printed = xls.PrintReport(&l);
  if (std::ranges::any_of(request, isNews) && countAsIssued(&l, printed) &&
      l.write([&](Transaction &t) { noteRequest(t, claimed, request); }))
    l.reload();
}

void moveDebit(Transaction &t, Record &bill) {
  for (const Row &asked :
      t.rows("select HIKIOTOSI_GAKU, " + askedTerms + " ASKED from RIYOU_SEIKYUWORK B where " + ofMonth +
                 " and B.HON_CODE = :USER and B.HIKIOTOSI_GAKU > 0 and " + ahead +
                 " and B.SYUKIN_DAY1 is distinct from :DAY",
          monthOf(Month(bill.integer("M_NEN"), bill.integer("M_TUKI"))) +
              Parameters{{"USER", bill["HON_CODE"]}, {"DAY", bill["SYUKIN_DAY1"]}}))
    t.tell("銀行には、次のとおり引落を依頼済みです。\n" + asked.text("ASKED") + "　" +
           inYen(asked.integer("HIKIOTOSI_GAKU")) +
           "\n新しい引落日は、依頼リストをもう一度印刷して、銀行に伝えてください。");
  bill.apply(t);
}

}  // namespace

SCREEN(Tyubinitifrm) {
  const Month claimed = monthInFocus();
  const auto moveDay = [=](Listing &l, const Row &bill) {
    dmdata.dmHON_CODE = bill.integer("HON_CODE");
    focusMonth(claimed);
    l.show<TFURIKAEDAYHEN_FRM>(&l);
  };
  return list(owner,
      {.title = "銀行・郵便引落依頼リスト",
          .period = claimed.text() + "請求分",
          .made = [=] { return toShow(debits(claimed)); },
          .columns = {{"コード", "HON_CODE", 6}, {"被保険者番号", "HIHOKENNNO", 12}, {"請求者", "SNAME", 12},
              {"銀行コード", "BANK_CODE", 9}, {"銀行名", "BNAME", 12}, {"支店コード", "BANK_SITENCODE", 9},
              {"支店名", "GINKOU_SYUTENMEI", 10}, {"口座種類", "GINKOU_YOKINSYURUI", 8},
              {"口座番号", "GINKOU_KOUZANO", 8}, {"口座名", "KOZA_NAME", 16}, {"引落日", "SYUKIN_DAY1", 13},
              {"引落額", "HIKIOTOSI", 8, Look::Amount}, {"担当", "SYAIN", 10},
              {"事業者名", "SISETU_NAME", 24}},
          .sums = {{"金額合計", "HIKIOTOSI"}},
          .open =
              [](Listing &l, const Row &bill) {
                openRecord(&l, {Link::User, bill.integer("HON_CODE")});
              },
          .cellButtons = {{"SYUKIN_DAY1", moveDay}},
          .buttons = {{"印刷", [=](Listing &l) { printRequest(l, claimed); }}}});
}

SCREEN(TFURIKAEDAYHEN_FRM) {
  Record bill("RIYOU_SEIKYUWORK");
  bill.load(
      "select HON_CODE, M_NEN, M_TUKI, NAME, SYUKIN_DAY1, HIKIOTOSI_GAKU from RIYOU_SEIKYUWORK"
      " where HON_CODE = :USER and M_NEN = :NEN and M_TUKI = :TUKI",
      {{"USER", dmdata.dmHON_CODE}, {"NEN", dmdata.dmM_NEN}, {"TUKI", dmdata.dmM_TUKI}});
  if (!bill.size()) throw Refused("該当請求月の請求は、ありません");
  if (wasDrawn(dmdata.dmHON_CODE, monthInFocus()))
    throw Refused("該当月の請求は、引落済みです。引落日は、変更できません。");
  bill.check("SYUKIN_DAY1", [](const Row &b, const Value &typed) {
    const Month claimed(b.integer("M_NEN"), b.integer("M_TUKI"));
    const QDate day = typed.index() ? std::get<QDate>(typed) : QDate();
    if (day < claimed.first() || day > (claimed + 1).last())
      throw Refused("引落日は、請求月か翌月の日付を入力してください。", "SYUKIN_DAY1");
    if (day < Clock::today() && !b.integer("HIKIOTOSI_GAKU"))
      throw Refused("銀行に依頼していないため、過ぎた日には、引き落とされません。", "SYUKIN_DAY1");
  });
  Screen s(owner, "口座振替変更引落日変更");
  s.arrange(s.column({s.panel("",
                          {{"コード", s.fixed(bill, "HON_CODE", 8)}, {"氏名", s.fixed(bill, "NAME", 26)},
                              {"引落日", s.box(bill, "SYUKIN_DAY1", 11)}},
                          1),
      s.row({nullptr, s.button("閉じる", [&] { s.save([&](Transaction &t) { moveDebit(t, bill); }); })})}));
  return s.exec() == QDialog::Accepted;
}
