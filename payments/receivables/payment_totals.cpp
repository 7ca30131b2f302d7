// A period's payments summed by day and kind, and by the account that they came into.
#include "app/codes.h"
#include "doors.h"
#include "payment_rows.h"
#include "payments/codes.h"

using namespace receivables;

namespace {

// By day

// In the order of their codes, from 0: see kindOfPayment. The first three are money received.
const QStringList kinds{"HOKA", "GENKIN", "FURIKOMI", "VISA", "JCB", "UC", "SONOTA", "SOUSAI", "TEGATA"};

QString dailySums(const QString &business) {
  QStringList sums;
  const auto add = [&](const QString &count, const QString &amount, qsizetype from, qsizetype to) {
    sums << QString("sum(iif(%1, 1, 0)) %2, sum(iif(%1, M_NYUKINGOUKEI, 0)) %3")
                .arg(QString("KIND between %1 and %2").arg(from).arg(to), count, amount);
  };
  for (int i = 0; i < kinds.size(); ++i) add(kinds[i] + "2", kinds[i], i, i);
  add("GOUKEIKENNSUU", "GOUKEIKINGAK", 0, PaidBy::Transfer);
  add("GOUCREKENSUU", "GOUKUREKINGAKU", PaidBy::Transfer + 1, kinds.size() - 1);
  return QString(R"(
      select NYUKIN_DAY2, %1
      from (select NYUKIN_DAY2, M_NYUKINGOUKEI, %2 KIND from "NYUKIN-MASTER" where %3)
      group by 1 order by 1)")
      .arg(sums.join(", "), kindOfPayment, paidInPeriod + business);
}

QList<Field> counted(const QList<std::pair<QString, QString>> &captionsAndKinds) {
  QList<Field> all;
  for (const auto &[caption, kind] : captionsAndKinds)
    all << amount("件", kind + "2", 3)
        << amount(caption, kind, qMax(7, int(caption.toLocal8Bit().size()) * 2 / 3 + 1));
  return all;
}

QList<Field> daySums(const QStringList &captions) {
  return {sumOf(captions[0], "GOUKEIKENNSUU", 2 * int(captions[0].size())),
      sumOf(captions[1], "GOUKEIKINGAK", 10), sumOf(captions[2], "GOUCREKENSUU", 2 * int(captions[2].size())),
      sumOf(captions[3], "GOUKUREKINGAKU", 2 * int(captions[3].size()))};
}

const QList<Field> day{{"入金日", "NYUKIN_DAY2", 10}};

List dailyTotals(const QString &title, const QString &business, Command ofDay, Command ofKind) {
  const auto onDayInRow = [](Command open) -> Command {
    return [=](Screen &s) {
      const QDate paid = static_cast<Listing &>(s).current().day("NYUKIN_DAY2");
      Days{paid, paid}.handing(open)(s);
    };
  };
  const PickedBox kind = kindChoice();
  return {.title = title,
      .rows = dailySums(business),
      .with = Days::handed().with() + paymentCodes(),
      .columns = {},
      .open = [=](Listing &s, const Row &) { onDayInRow(ofDay)(s); },
      .above = menuLine({"種類", kind, {{"入金日+入金種類", given({kind}, onDayInRow(ofKind))}}}),
      .keeps = true};
}

// By account. Each payment belongs to one source: a card company's is not a sale's too.

const QString sourceOf =
    R"(case
    when CRE_F = :FROM_COMPANY then 'CRE'
    when KOKUHO_F = :FEDERATION then 'RENKOKU'
    else decode(KENMEI_F, :RENTAL, 'RENRI', :SALE, 'YOU', :RENOVATION, 'JIXYU') end)";
const QStringList sources{"RENRI", "RENKOKU", "YOU", "JIXYU", "CRE"};

QList<Field> accountColumns(const QString &kindCaption, const QStringList &captions) {
  QList<Field> all{{"銀行名", "GINKOU_NAME", 12}, {"支店名", "SITEN_NAME", 10},
      {kindCaption, "KOUZA_SYURUI", 8}, {"口座名", "KOUZA_NAME", 24}};
  for (int i = 0; i < sources.size(); ++i)
    all << sumOf(captions[2 * i], sources[i] + "KEN", 2 * int(captions[2 * i].size()))
        << sumOf(captions[2 * i + 1], sources[i], i < 2 ? 11 : 10);
  return all << sumOf(captions[10], "GOU_KEN", 6) << sumOf(captions[11], "GOU_GAKU", 11);
}

void openAccount(Listing &s, const Row &a, Days days) {
  dmdata.dmHON_CODE = a.integer("CODE");
  dmdata.dmFURIKOMI_SAKI = a.text("GINKOU_NAME") + a.text("SITEN_NAME") + "(" + a.text("KOUZA_SYURUI") + ")" +
                           a.text("KOUZA_NAME");
  days.handing(opens<Tfurikomi_syousaifrm>)(s);
}

}  // namespace

SCREEN(Tnyukinhibetufrm) {
  const QString days = Days::handed().text();
  List l =
      dailyTotals("日別入金一覧（用品・住宅改修）", ofSales, opens<Tnyukinkendayfrm>, opens<TnyukinkenSfrm>);
  l.period = "期間　" + days;
  l.columns =
      day +
      counted({{"現金", "GENKIN"}, {"振込み", "FURIKOMI"}, {"VISA（売掛）", "VISA"}, {"JCB（売掛）", "JCB"},
          {"UC売掛", "UC"}, {"他（カ売掛）", "SONOTA"}, {"相殺", "SOUSAI"}, {"手形", "TEGATA"}}) +
      daySums({"合件", "合計金額", "クレ件数", "クレ金額"});
  const QList<Field> printed =
      day +
      counted({{"現金", "GENKIN"}, {"振込み", "FURIKOMI"}, {"ＪＣＢ", "JCB"}, {"ＵＣ", "UC"},
          {"ＶＩＳＡ", "VISA"}, {"その他カード", "SONOTA"}, {"相殺", "SOUSAI"}, {"手形", "TEGATA"}}) +
      daySums({"合計件数", "合計金額", "クレ件数", "クレ合計売掛"});
  l.buttons = {printing({"日別入金内訳", "入金日期間　" + days, printed}, "印刷終了")};
  return list(owner, l);
}

SCREEN(Tnyukinhibetuzenfrm) {
  const QList<Field> amounts =
      day + QList<Field>{sumOf("現金", "GENKIN", 11), sumOf("振込み", "FURIKOMI", 11),
                sumOf("その他", "HOKA", 9), sumOf("相殺", "SOUSAI", 9), sumOf("手形", "TEGATA", 9)};
  List l = dailyTotals("日 別 入 金 一 覧", {}, opens<Tnyukinkendayzenfrm>, opens<TnyukinkenzenSfrm>);
  l.period = "入金期間　" + Days::handed().text();
  l.columns = amounts + daySums({"合計件数", "合計金額", "クレジット件数", "クレジット売掛合計"});
  l.note = "※入金内容を確認する場合は、ダブルクリックしてください";
  l.buttons = {printing({"日 別 入 金 内 訳", l.period,
                            amounts + daySums({"合計件数", "合計金額", "クレ件数", "クレ合計売掛"}), A4},
      "印刷終了")};
  return list(owner, l);
}

SCREEN(Tfurikomi_itifrm) {
  const Days days = Days::handed();
  QStringList sums;
  for (const QString &source : sources)
    sums << QString("sum(iif(PAYER = '%1', KEN, 0)) %1KEN, sum(iif(PAYER = '%1', GAKU, 0)) %1").arg(source);
  const QString period = "入金期間　" + days.text();
  return list(owner,
      {.title = "振　込　先　別　入　金　内　訳",
          .period = period,
          .rows = QString(R"(
              select CODE, GINKOU_NAME, SITEN_NAME, KOUZA_SYURUI, KOUZA_NAME, %1,
                coalesce(sum(KEN), 0) GOU_KEN, coalesce(sum(GAKU), 0) GOU_GAKU
              from FURIKOMI_KINYU_T left join (
                select FURIKOMI_CODE, PAYER, count(*) KEN, sum(M_NYUKINGAKU) GAKU
                from (
                  select FURIKOMI_CODE, M_NYUKINGAKU, %2 PAYER
                  from "NYUKIN-MASTER" where %3 and CRE_F is distinct from :BY_CARD)
                group by 1, 2) on FURIKOMI_CODE = CODE
              group by 1, 2, 3, 4, 5 order by 1)")
                      .arg(sums.join(", "), sourceOf, paidInPeriod),
          .with = days.with() + paymentCodes(),
          .columns = accountColumns("種類", {"利件", "利金額", "国件", "国金額", "用件", "用品額", "住件",
                                                "住改額", "クレ件", "クレ額", "合計件", "合計入金額"}),
          .open = [=](Listing &s, const Row &account) { openAccount(s, account, days); },
          .buttons = {printing({"振　込　先　別　入　金　一　覧", period,
              accountColumns("預金種類", {"利件", "利入金", "国保件", "国保額", "用品件", "用品額", "住宅件",
                                             "住宅入金", "クレ件", "クレジット", "合計件数", "入金合計"})})},
          .keeps = true});
}

SCREEN(Tfurikomi_syousaifrm) {
  const Days days = Days::handed();
  const QString account = dmdata.dmFURIKOMI_SAKI, amounts = " 入金額 値引額 相殺 入金合計 ";
  const Keep federal = having("KOKUHO_F", Payer::Federation), company = having("CRE_F", Credit::FromCompany);
  const auto customers = [=](Business::Code business) {
    return [=](const Row &r) { return r.integer("KENMEI_F") == business && !federal(r) && !company(r); };
  };
  const Modes modes({{"レンタル（利用）", customers(Business::Rental), "利用者"},
      {"レンタル国保", federal, "国保"}, {"用品", customers(Business::Sale), "用品販売"},
      {"住改", customers(Business::Renovation), "住宅改修"}, {"クレジット", company}, {"全表示", {}}});
  List l =
      paymentList("振　込　入　金　伝　票　一　覧", inALine({{"期間", days.text()}, {"振込先", account}}),
          {paidInPeriod + " and FURIKOMI_CODE = :ACCOUNT and NYUKINSYURUI_F = :TRANSFER" + withCard,
              days.with() + Parameters{{"ACCOUNT", dmdata.dmHON_CODE}}, byDayAndUser},
          "件名 入金番号 伝票番号 備考 区分 コード 被保険者番号 氏名 支払先 期間 入金日" + amounts +
              "クレジット売掛");
  l.above = modes;
  const auto print = [=](Listing &s) {
    preview(s, paymentPaper("振　込　入　金　一　覧",
                   inALine({{"振込先", account}, {"入金期間", days.text()}, {"選択", modes.caption()}}),
                   "件名 入金番号 伝票番号 コード 被保険者番号 支払先=請求先 備考 区分 期間 前請求残=請求残" +
                       amounts + "クレ売掛"));
  };
  l.buttons = {closingAfter({"印刷", print})};
  return list(owner, l);
}
