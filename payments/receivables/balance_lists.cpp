// A month's receivables: as they were stored, computed
// afresh, by part, and the federation's line broken down.
#include <QGridLayout>
#include <QGroupBox>

#include "app/carried.h"
#include "app/codes.h"
#include "app/masters/chosen.h"
#include "app/open_record.h"
#include "app/user_searches.h"
#include "balance_table.h"
#include "claims/codes.h"
#include "claims/monthly/runs.h"
#include "codes.h"
#include "customers/doors.h"
#include "customers/user.h"
#include "doors.h"
#include "lists.h"
#include "payments/codes.h"
#include "platform/forms/progress_window.h"

using namespace receivables;

QWidget *balanceTable(Screen &s, Record &r, const QString &salesCaption, const QList<BalanceLine> &lines) {
  const QStringList captions{salesCaption, "レンタル利用者", "レンタル国保", "レンタル公費"};
  auto *table = new QGroupBox("残高", &s);
  auto *grid = new QGridLayout(table);
  for (int c = 0; c < captions.size(); ++c)
    grid->addWidget(new QLabel(captions[c], table), 0, c + 1, Qt::AlignRight);
  int y = 0;
  for (const BalanceLine &line : lines) {
    grid->addWidget(new QLabel(line.caption, table), ++y, 0, Qt::AlignRight);
    for (int c = 0; c < captions.size(); ++c) {
      const QString column = balanceParts()[c].*line.column;
      QLineEdit *box = line.typed ? s.box(r, column, 14, Look::Amount) : s.fixed(r, column, 14, Look::Amount);
      if (line.typed) box->setAccessibleName(captions[c]);
      grid->addWidget(box, y, c + 1, Qt::AlignRight);
    }
    grid->addWidget(new QLabel(line.sumCaption, table), y, 5, Qt::AlignRight);
    grid->addWidget(s.fixed(r, balanceParts().last().*line.column, 14, Look::Amount), y, 6);
  }
  grid->addWidget(s.note("※レンタル利用者売上には、当月損金分が、含まれています。"), y + 1, 1, 1, 6);
  return table;
}

namespace {

Days handedDays() { return {dmdata.dmKIKAN_DAY1, dmdata.dmKIKAN_DAY2}; }

const QList<Field> &columns() {
  static const QList<Field> all{{"コード", "HON_CODE", 7}, {"被保険番号", "HIHOKENNO", 11},
      {"氏名", "NAME", 16}, sumOf("前月残", "ZEN_ZAN", 11), sumOf("当月売上（税込）", "URIAGE_GOUKEI", 15),
      sumOf("当月売上", "URIAGE_GOUKEI", 9), sumOf("クレジット売掛", "CRE_URIKAKE", 13),
      sumOf("クレ売掛", "CRE_URIKAKE", 9), sumOf("入金額", "NYUKIN", 11), sumOf("値引", "NEBIKI", 7),
      sumOf("相殺", "SOUSAI", 7), sumOf("入金合計", "NYUKIN_GOUKEI", 11), sumOf("請求残額", "ZAN", 11),
      amount("修正残額", "SYUSEI_ZAN", 11), oneOf({"訂正", "SYUSEI_F", 4}, {{Amended::Yes, "訂正"}})};
  return all;
}

List balances(const QString &captions) {
  const QString period = "期間　" + handedDays().text();
  return {
      .title = "共　通　売　掛　一　覧　画　面",
      .period = period,
      .columns = fieldsCaptioned(columns(), "コード 被保険番号 氏名 前月残 当月売上（税込） " + captions),
      .buttons = {printing({"売　掛　一　覧", period,
          fieldsCaptioned(
              columns(), "コード 氏名 前月残 当月売上 入金額 値引 相殺 入金合計 クレ売掛 請求残額 訂正"),
          A4})},
      .searches = {searchByCode(), searchByInsuredNumber("HIHOKENNO")},
      .keeps = true,
  };
}

const QString storedBalances = "select * from URIKAKE_MASTER where FIRST_DAY = :FIRST order by HON_CODE";

void correctCarried(Listing &s, const Row &r, Month month) {
  dmdata.dmFIRSTDAY = (month - 1).first();
  hand(r, {{"HON_CODE", &dmdata.dmHON_CODE}, {"ZEN_ZAN", &dmdata.dmZAN}});
  if (!s.show<TURIKAKE_ZANSYUSEI_FRM>(&s)) return;
  s.set("ZAN", r.integer("ZAN") - r.integer("ZEN_ZAN") + dmdata.dmZAN);
  s.set("ZEN_ZAN", dmdata.dmZAN);
  s.set("SYUSEI_ZAN", dmdata.dmZAN);
}

void openDebtor(Listing &s, const Row &r, Month month) {
  if (!r.integer("URIAGE_GOUKEI") && !r.integer("NYUKIN_GOUKEI"))
    throw Refused("期間中は、請求、入金がありません");
  dmdata.dmHON_CODE = r.integer("HON_CODE");
  dmdata.dmKIKAN_DAY1 = month.first();
  dmdata.dmKIKAN_DAY2 = month.last();
  if (dmdata.dmHON_CODE == Debtor::Federation)
    opens<TKOKUHO_UTIWAKEFRM>(s);
  else
    opens<TDEIRI_ITIRANN_frm>(s);
}

void addServiceMonth(RowSet &rows) {
  rows.compute("NENTUKI", Kind::Text, [](const Row &r) { return monthIn(r, "", "実績"); });
}

// Without reductions, as in the federation's balance.
List federationPayments(Days days) {
  const QList<Field> all{{"入金番号", "NYUDEN_NO", 8}, {"名前", "NAME", 16}, {"氏名", "NAME"},
      {"コード", "HON_CODE", 7}, {"年月", "NENTUKI", 15}, {"被保険者番号", "HIHOKENNNO"},
      {"入金日", "NYUKIN_DAY2", 10}, {"処理日", "NYURIXYOKU_DAY", 10}, {"入金処理日", "NYURIXYOKU_DAY"},
      {"入金担当", "NYUKIN_SYAIN"}, sumOf("国保入金", "KOKUHO_NYUKIN", 9),
      sumOf("公費入金", "KOUHI_NYUKIN", 9), sumOf("入金合計", "M_NYUKINGOUKEI", 9)};
  QList<Field> shown = fieldsCaptioned(
      all, "入金番号 名前 コード 年月 被保険者番号 入金日 処理日 入金担当 国保入金 公費入金 入金合計");
  shown.insert(2, {"入金番号", "NYUDEN_NO2", 8});
  return {
      .title = "国　保　・公　費　入　金",
      .period = "期間　" + days.text(),
      .rows = R"(
          select NYUDEN_NO, NYUDEN_NO2, HON_CODE, NAME, HIHOKENNNO, NEN, TUKI, NYUKIN_DAY2, NYURIXYOKU_DAY,
            NYUKIN_SYAIN, KOKUHO_NYUKIN, KOUHI_NYUKIN, M_NYUKINGOUKEI from "NYUKIN-MASTER"
          where SHON_CODE + 0 = :FEDERATION
            and NYUKIN_DAY2 between :FIRST and :LAST
            and AKAKURO_F is distinct from :REDUCTION
          order by NYUKIN_DAY2, NYUDEN_NO)",
      .with =
          days.with() + Parameters{{"FEDERATION", Debtor::Federation}, {"REDUCTION", PaymentKind::Reduction}},
      .prepare = addServiceMonth,
      .columns = shown,
      .open =
          [](Listing &s, const Row &r) {
            openRecord(&s, {Link::FederationPayment, r.integer("NYUDEN_NO")});
          },
      .buttons = {printing({"当月国保・公費入金", "期間　" + days.text(),
          fieldsCaptioned(
              all, "入金番号 コード 年月 氏名 被保険者番号 入金日 入金処理日 国保入金 公費入金 入金合計"),
          A4})},
      .keeps = true,
  };
}

}  // namespace

SCREEN(TURIKAKE_SIN_FRM) {
  List l = balances("クレジット売掛 入金額 値引 相殺 入金合計 請求残額 訂正");
  l.rows = storedBalances;
  l.with = handedDays().with();
  l.open = [](Listing &s, const Row &r) {
    hand(
        r, {{"SYUSEI_F", &dmdata.dmRENDAN_F}, {"HON_CODE", &dmdata.dmHON_CODE}, {"NO_ID", &dmdata.dmMNO_ID}});
    opens<TURIAKKE_YOUSAI_MENU>(s);
  };
  return list(owner, l);
}

SCREEN(TURIAKKE_YOUSAI_MENU) {
  Record r;
  r.load("select * from URIKAKE_MASTER where NO_ID = :NO", {{"NO", dmdata.dmMNO_ID}});
  if (!r.size()) throw Refused("期間中売上、入金は、ありません");
  Screen s(owner, "売掛詳細確認");
  const auto leadsTo = [&](const QString &caption, Command open) {
    return s.button(caption, [&, open] {
      hand(r.row(), {{"HON_CODE", &dmdata.dmHON_CODE}, {"NO_ID", &dmdata.dmMNO_ID}});
      open(s);
    });
  };
  QList<QWidget *> foot{nullptr, leadsTo("元帳", opens<TDEIRI_ITIRANN_frm>),
      leadsTo("カード", opens<Thenkoufrm>), s.closeButton()};
  if (r.integer("SYUSEI_F") == Amended::Yes)
    foot = QList<QWidget *>{s.note("残高訂正"), leadsTo("残高訂正確認", opens<TZANTOU_DENFRM>)} + foot;
  s.arrange(s.column({
      s.panel("", {{"コード", s.fixed(r, "HON_CODE", 8)}, {"氏名", s.fixed(r, "NAME", 24)}}),
      balanceTable(s, r, "用品販売・住宅改修",
          {{"前月残", "前月残合計", &BalancePart::carried}, {"当月売上", "当月売上合計", &BalancePart::sold},
              {"当月入金", "当月入金合計", &BalancePart::paid},
              {"請求残高", "請求残高合計", &BalancePart::stored}}),
      s.row(foot),
  }));
  return s.exec() == QDialog::Accepted;
}

SCREEN(TURIKAKE_FRM) {
  const Month month(dmdata.dmKIKAN_DAY1);
  List l = balances("入金額 値引 相殺 入金合計 クレジット売掛 請求残額 修正残額");
  l.made = [=] {
    const ProgressWindow waiting(owner, "処理中");
    Transaction t;
    const Rows rows = computeReceivables(t, month);
    t.commit();
    return rows;
  };
  l.prepare = [](RowSet &rows) {
    rows.compute("SYUSEI_F", Kind::Integer,
        [](const Row &r) { return r.has("SYUSEI_ZAN") ? Value(Amended::Yes) : Value(); });
  };
  l.open = [=](Listing &s, const Row &r) { openDebtor(s, r, month); };
  l.cellButtons = {{"ZEN_ZAN", [=](Listing &s, const Row &r) { correctCarried(s, r, month); }}};
  l.note =
      "※前月残高を修正する間合いは、"
      "該当する前月残項目をクリックして売掛請求残修正画面を売り出して残高を修正してください。";
  return list(owner, l);
}

SCREEN(TURIKAKE_ZANSYUSEI_FRM) {
  CarriedBalance c(dmdata.dmHON_CODE, Month(dmdata.dmFIRSTDAY), dmdata.dmZAN);
  Record user;
  user.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", dmdata.dmHON_CODE}});
  Screen s(owner, "売　掛　残　高　修　正");
  const auto handBack = [&] { dmdata.dmZAN = c.integer("SYUSEI_ZAN"); };
  s.arrange(s.column({
      s.panel(
          "利用者", {{"コード", s.fixed(user, "HON_CODE", 8)},
                        {"被保険番号", s.fixed(user, "HIHOKENNNO", 14)}, {"氏名", s.fixed(user, "NAME", 24)},
                        {"電話", s.fixed(user, "TEL", 14)}, {"住所", s.fixed(user, "ADDRESS", 56), 2}}),
      s.panel("修正",
          {{"請求残額", s.box(c, "SYUSEI_ZAN", 12, Look::Amount)},
              {"修正社員名", staffBox(s, c, "SYAIN", "SYAIN_CODE")},
              {"修正理由", s.box(c, "SYUSEIRIYU", 52)}},
          1),
      s.row({nullptr,
          saving(s.button("修正確定", [&] { s.save([&](Transaction &t) { c.save(t); }, handBack); }))}),
  }));
  return s.exec() == QDialog::Accepted;
}

SCREEN(TKOKUHO_UTIWAKEFRM) {
  const Days days = handedDays();
  const QList<Field> all{{"伝票番号", "DEN_NO", 8}, {"伝番", "DEN_NO"}, {"保険者", "HOKENSYA_NAME"},
      {"被保険者番号", "HIHOKENNNO"}, {"利用者名", "NAME", 16}, {"実績月", "NENTUKI", 15},
      {"完了日", "FIRSTDAY", 10}, sumOf("国保請求", "KOKUHO_SEIKYU", 9), sumOf("公費請求", "KOUHI_SEIKYU", 9),
      sumOf("合計請求", "GOUKEI_SEIKIYU", 9), sumOf("請求合計", "GOUKEI_SEIKIYU", 9),
      {"事業者名", "SISETU_NAME", 28}, {"事業者", "SISETU_NAME"}};
  const Command paid = [=](Screen &s) {
    if (!countOf(federationPayments(days))) throw Refused("期間中の入金は、ありません");
    into(dmdata.dmKIKAN_DAY1, dmdata.dmKIKAN_DAY2)(days.first, days.last);
    opens<TKOKUHO_NYUKIN_KIKANFRM>(s);
  };
  return list(owner,
      {.title = "国　保　・公　費　請　求",
          .period = "期間　" + days.text(),
          .rows = R"(
              select DEN_NO, KENMEI_F, HON_CODE, HOKENSYA_NAME, HIHOKENNNO, NAME, NEN, TUKI, FIRSTDAY,
                SISETU_NAME, KOKUHO_SEIKYU, KOUHI_SEIKYU,
                coalesce(KOKUHO_SEIKYU, 0) + coalesce(KOUHI_SEIKYU, 0) GOUKEI_SEIKIYU
              from RENTARU_URIAGE U left join HOKEN_T I on I.HOKENNO = U.HOKENNO
              where FIRSTDAY between :FIRST and :LAST and KENMEI_F = :RENTAL order by FIRSTDAY, DEN_NO)",
          .with = days.with() + Parameters{{"RENTAL", Business::Rental}},
          .prepare = addServiceMonth,
          .columns = fieldsCaptioned(
              all, "伝票番号 保険者 被保険者番号 利用者名 実績月 完了日 国保請求 公費請求 合計請求 事業者名"),
          .open = [](Listing &s, const Row &r) { openRecord(&s, salesLink(r)); },
          .buttons = {doing("入金", paid),
              printing({"当月国保・公費請求", "期間　" + days.text(),
                  fieldsCaptioned(all,
                      "伝番 保険者 被保険者番号 利用者名 実績月 完了日 国保請求 公費請求 請求合計 事業者"),
                  A4})},
          .keeps = true});
}

SCREEN(TKOKUHO_NYUKIN_KIKANFRM) { return list(owner, federationPayments(handedDays())); }

SCREEN(TZANDAKA_SAKUSEI_WORKFRM) {
  const MonthBoxes typed(Cycle::read().serviceMonth() - 1, [](Month m) {
    dmdata.dmNEN = m.year;
    dmdata.dmTUKI = m.month;
  });
  const Command build = [=](Screen &s) {
    const Parameters month = typed.give();
    const auto store = [&](Transaction &t) {
      const ProgressWindow waiting(&s, "処理中");
      Cycle::locked(t);
      storeReceivables(t, typed.month());
    };
    if (s.write(store)) static_cast<Listing &>(s).load(storedBalances, month);
  };
  QList<Field> shown = fieldsCaptioned(
      columns(), "コード 被保険番号 氏名 前月残 当月売上 入金額 値引 相殺 入金合計 クレ売掛 請求残額");
  const QStringList parts{"用品", "利用者", "国保", "公費"};
  for (int i = 0; i < parts.size(); ++i) {
    const BalancePart &p = balanceParts()[i];
    shown << amount(parts[i] + "前月残", p.carried, 12) << amount(parts[i] + "売上", p.sold, 11)
          << amount(parts[i] + "入金", p.paid, 11) << amount(parts[i] + "残", p.stored, 11);
  }
  return list(owner, {.title = "売掛残高作成",
                         .rows = "select first 0 * from URIKAKE_MASTER",
                         .columns = shown,
                         .above = menuLine({"年月", typed, {{"残高作成", build}}})});
}
