// The pickups that wait and their completion; those that
// were made, those that came late, and the demos still out.
#include "app/carried.h"
#include "app/days.h"
#include "app/masters/chosen.h"
#include "app/open_record.h"
#include "app/user_searches.h"
#include "completion.h"
#include "platform/forms/list_paper.h"
#include "platform/forms/messages.h"
#include "rental/codes.h"
#include "rental/delivery/doors.h"

namespace {
enum class Whose { Everybodys, OneStaffMembers };

// Pickups of this view with their lines.
QString pickups(const QString &view, const QString &condition, const QString &first) {
  return QString(R"(
      select P.NO_ID, P.SUB_NO, P.DEN_NO, P.HON_CODE, P.SYAIN, P.SYAIN_CODE, P.MITUMORI_F, P.HIKI_F, P.KAKUNIN_DAY,
        P.KAKU_SYAIN, P.KAKU_SYAIN_CODE, P.JITU_HIKI_DAY, P.HIKI_TIXYOUKA_DAY, P.TIXYOUKA_F, P.HIKIAGE_YODAY,
        S.M_SURIXYOU, S.M_GENKA, S.M_SIIREGAKU, S.SYOHIN_CODE, S.HINMEI, S.KATASIKI, S.TAISU_CODE,
        S.SIIRESAKI_NAME, S.HIKI_NAME, S.HIKI_ADRESS, S.HIKI_TATEMONO, S.HIKI_TEL, S.RENTARU_SYURIXYOU_DAY,
        S.RENTARU_KAISIDAY, S.NOUHIN_DAY, S.HIKIAGE_DAY, (select trim(BUNRUI) from HIKI_TAN_BUNT where TAN_F = S.HIKI_TAN_F) HIKITANTOU2,
        (select trim(BUNRUI) from HIKI_BUNRUI_T where BUN_F = S.HIKI_BUNRUI_F) HIKINAIYOU2
      from %1 P left join DEN_SUB S on S.NO_ID = P.SUB_NO
      where S.NO_ID + 0 is not null and %2 order by P.%3, P.DEN_NO, P.HON_CODE, P.NO_ID)")
      .arg(view, condition, first);
}

QString of(Whose whose) { return whose == Whose::Everybodys ? "true" : "P.SYAIN_CODE = :STAFF"; }

Parameters asked() {
  return {{"STAFF", dmdata.dmSYAINCODE}, {"FIRST", dmdata.dmKIKAN_DAY2}, {"LAST", dmdata.dmFIRSTDAY},
      {"DEMO", Stage::DemoOrdered}};
}

QString staffName() {
  return choices("select SYAINCODE, SYAIN from SYAIN where SYAINCODE = :STAFF", asked())
      .text(dmdata.dmSYAINCODE);
}
QString staffLine(Whose whose) { return whose == Whose::Everybodys ? QString() : "担当　" + staffName(); }
QString askedDays() { return fromTo(dmdata.dmKIKAN_DAY2, dmdata.dmFIRSTDAY); }

const Choices kinds{{Stage::DemoOrdered, "デモ"}, {Stage::Ordered, "レンタル"}};

const Field ended{"レンタル終了日", "RENTARU_SYURIXYOU_DAY", 14}, planned{"引上予定日", "HIKIAGE_DAY", 11},
    elapsed{"経過日", "KEIKABI", 7, Look::Amount}, fetched{"引上日", "JITU_HIKI_DAY", 11},
    overdue{"超過日", "HIKI_TIXYOUKA_DAY", 7, Look::Amount},
    kind = oneOf({"区分", "MITUMORI_F", 9}, kinds), staff{"担当", "SYAIN", 11},
    voucher{"伝票番号", "DEN_NO", 9}, user{"コード", "HON_CODE", 7}, place{"引上先", "HIKI_NAME", 14},
    product{"商品コード", "SYOHIN_CODE", 10}, name{"品名", "HINMEI", 20}, model{"型式", "KATASIKI", 12},
    quantity{"数量", "M_SURIXYOU", 5, Look::Amount}, cost{"仕入額", "M_SIIREGAKU", 8, Look::Amount},
    supplier{"仕入先", "SIIRESAKI_NAME", 18}, checker{"確認社員", "KAKU_SYAIN", 11},
    recorded{"確認日", "KAKUNIN_DAY", 11};

Field as(const QString &caption, Field f) {
  f.caption = caption;
  return f;
}

QList<Search> byNumbers() {
  return {{"伝票番号", "DEN_NO", "伝票番号が、入力されていません"}, searchByCode(codeNotChosen)};
}
QList<Search> byKinds() {
  return {searchButton("デモ", having("MITUMORI_F", Stage::DemoOrdered)),
      searchButton("レンタル", having("MITUMORI_F", Stage::Ordered))};
}

void countElapsed(RowSet &rows, const QString &plannedColumn) {
  rows.compute("KEIKABI", Kind::Integer, [=](const Row &r) {
    const qint64 days = daysLate(r.day(plannedColumn), Clock::today());
    return days ? Value(days) : Value();
  });
}

// One pickup

class PickupScreen : public Screen {
public:
  PickupScreen(QWidget *owner, const QString &title, const Row &shown) : Screen(owner, title) {
    pickup.take({{shown}, shown.columns});
  }
  Record pickup;

  void arrangeAround(QWidget *checker, QWidget *day, QWidget *foot) {
    const auto amount = [this](const QString &column) { return fixed(pickup, column, 10, Look::Amount); };
    const auto text = [this](const QString &column, int width) { return fixed(pickup, column, width); };
    QWidget *confirmation = panel("引き上げ確認",
        {{"区分", fixed(pickup, "MITUMORI_F", 10, Look::Plain, kinds)}, {"伝票番号", text("DEN_NO", 10)},
            {"確認担当", checker}, {"引上予定日", text("HIKIAGE_DAY", 0)}, {"引上日", day},
            {"超過日", amount("HIKI_TIXYOUKA_DAY")}, {"引上依頼", text("HIKITANTOU2", 22)},
            {"引上内容", text("HIKINAIYOU2", 22), 2}},
        3);
    QWidget *address =
        panel("引上先", {{"コード", text("HON_CODE", 10)}, {"担当", text("SYAIN", 16)},
                            {"氏名", text("HIKI_NAME", 30)}, {"電話番号", text("HIKI_TEL", 16)},
                            {"住所", text("HIKI_ADRESS", 44)}, {"建物名", text("HIKI_TATEMONO", 26)}});
    QWidget *goods = panel("引き上げ商品",
        {{"商品コード", text("SYOHIN_CODE", 10)}, {"品名", text("HINMEI", 44), 2},
            {"TAISUコード", text("TAISU_CODE", 16)}, {"型式", text("KATASIKI", 44), 2},
            {"仕入先名", text("SIIRESAKI_NAME", 44), 3}, {"数量", amount("M_SURIXYOU")},
            {"原価", amount("M_GENKA")}, {"仕入額", amount("M_SIIREGAKU")}},
        3);
    arrange(column({confirmation, address, goods, foot}));
  }
};

void showPickup(Listing &l, const Row &row) {
  PickupScreen s(&l, "レンタル・デモ引上確認", row);
  s.setObjectName("THIKIAGE_RIREKI_NAIFRM");
  const auto reopen = [&] { s.save([&](Transaction &t) { takePickupBack(t, row.integer("SUB_NO")); }); };
  const bool isDone = row.integer("HIKI_F") == PickupState::Completed;
  s.arrangeAround(s.fixed(s.pickup, "KAKU_SYAIN", 16), s.fixed(s.pickup, "JITU_HIKI_DAY"),
      s.row({s.button(isDone ? "引上完了取消" : "引上待ちに戻す", reopen), nullptr, s.closeButton()}));
  if (s.exec() == QDialog::Accepted) l.reload();
}

constexpr auto calledOff = "取消";

// Nothing is stored before the list is closed.
void confirmPickup(Listing &l, const Row &row, Whose whose) {
  PickupScreen s(&l, "レンタル・デモ引上内容確認", row);
  s.setObjectName(whose == Whose::Everybodys ? "THIKIAGE_MAISAI_FRM" : "THIKIAGE_MAISAI_TANFRM");
  Record &p = s.pickup;
  if (!p.has("KAKU_SYAIN_CODE"))
    put(p, 0, {{"KAKU_SYAIN", dmdata.dmKAKU_SYAIN}, {"KAKU_SYAIN_CODE", dmdata.dmKAKU_SYAIN_CODE}});
  limitDay(p, actualDay("JITU_HIKI_DAY"));
  p.rule("JITU_HIKI_DAY",
      [&] { p.set("HIKI_TIXYOUKA_DAY", daysLate(p.day("HIKIAGE_DAY"), p.day("JITU_HIKI_DAY"))); });
  const auto check = [&] {
    refuseAny({needs(p, "KAKU_SYAIN_CODE", "確認社員が選択されていません").at("KAKU_SYAIN"),
        needs(p, "JITU_HIKI_DAY", "引き上げ日を入力してください")});
    refuseBeforeItCame(p.row(), p.day("JITU_HIKI_DAY"));
  };
  QPushButton *closing = nullptr;
  const auto complete = [&] {
    check();
    p.set("KANRIXYOU", "完了");
    closing->setFocus();
  };
  const auto callOff = [&] {
    refuseToKeepGoods(p.row());
    p.set("KANRIXYOU", calledOff);
    closing->setFocus();
  };
  const auto close = [&] {
    if (!p.has("KANRIXYOU")) throw Refused("引上完了が、されていません");
    if (p.text("KANRIXYOU") != calledOff) check();
    s.accept();
  };
  QWidget *checker = staffBox(s, p, "KAKU_SYAIN", "KAKU_SYAIN_CODE"), *day = s.box(p, "JITU_HIKI_DAY");
  s.arrangeAround(checker, day,
      s.row({s.button("引上完了", complete), s.button("引上取消", callOff), s.fixed(p, "KANRIXYOU", 6),
          nullptr, closing = s.button("閉じる", close)}));
  s.focus("JITU_HIKI_DAY");
  if (s.exec() != QDialog::Accepted) return;
  if (p.text("KANRIXYOU") == calledOff) return l.set("KANRIXYOU", calledOff);
  for (const char *column :
      {"KAKU_SYAIN", "KAKU_SYAIN_CODE", "JITU_HIKI_DAY", "HIKI_TIXYOUKA_DAY", "KANRIXYOU"})
    l.set(column, p[column]);
  l.set("KAKUNIN_DAY", Clock::today());
  l.set("HIKI_F", PickupState::Completed);
}

// The lists

List waiting(Whose whose, QStringList &leftOut) {
  const bool all = whose == Whose::Everybodys;
  const QList<Field> first =
      all ? QList<Field>{planned, elapsed, kind, staff, voucher, user, as("引き上げ先", place)}
          : QList<Field>{planned, elapsed, as("レン終了日", ended), kind, voucher, user, as("氏名", place)};
  const QList<Field> rest{
      as("商コード", product), name, model, quantity, cost, supplier, as("確認担当", checker), recorded};
  return {
      .title = "レ ン タ  ル デ モ 引 上 完 了 処 理",
      .period = staffLine(whose),
      .rows = pickups("HIKIAGE_MATI", of(whose), "HIKIAGE_YODAY"),
      .with = asked(),
      .prepare =
          [](RowSet &rows) {
            rows.keep("KANRIXYOU", Kind::Text);
            countElapsed(rows, "HIKIAGE_DAY");
          },
      .columns = {ended, planned, elapsed, as("実引上日", fetched), overdue, kind, staff, voucher, place,
          name, model, quantity, cost, supplier, checker, recorded, {"完了", "KANRIXYOU", 5}},
      .tone =
          [](const Row &r) {
            return r.has("KANRIXYOU") ? Tone::Done : r.has("KEIKABI") ? Tone::Notice : Tone::Plain;
          },
      .open = [whose](Listing &l, const Row &r) { confirmPickup(l, r, whose); },
      .buttons = {printing({"レンタル・デモ引き上げ完了処理", staffLine(whose), first + rest})},
      .searches = byNumbers() + (all ? QList{searchByStaff("SYAIN_CODE")} : QList<Search>()) + byKinds(),
      .note = "※ダブルクリックで引上を完了または取り消し、「終了」で登録します。",
      .write =
          [&leftOut](Transaction &t, const Edited &r) {
            const bool stood = r.text("KANRIXYOU") == calledOff
                                   ? callOffPickup(t, r.integer("NO_ID"))
                                   : completePickup(t, r.integer("NO_ID"),
                                         {r.day("JITU_HIKI_DAY"), r.day("KAKUNIN_DAY"), r.text("KAKU_SYAIN"),
                                             r.integer("KAKU_SYAIN_CODE")});
            if (!stood) leftOut << r.text("HIKI_NAME") + "　" + r.text("HINMEI");
          },
      .closeCaption = "終了",
  };
}

bool completePickups(QWidget *owner, Whose whose) {
  QStringList leftOut;
  const bool saved = list(owner, waiting(whose, leftOut));
  leftOut.removeDuplicates();  // of a save that failed, and was tried again
  if (saved && !leftOut.isEmpty())
    tellNotice(owner, "引上完了",
        "他の端末で、完了または取り消された引上です。それ以外を登録しました。\n" + leftOut.join('\n'));
  return saved;
}

QList<Field> madeOnPaper() {
  return {as("引き上げ日", fetched), overdue, kind, voucher, as("レン終了日", ended), user, place,
      as("商コード", product), name, model, quantity, cost, supplier, staff};
}

// Also what was called off: its goods may have to be fetched after all.
List history(Whose whose) {
  const Field state =
      oneOf({"完了", "HIKI_F", 5}, {{PickupState::Completed, "完了"}, {PickupState::CalledOff, "取消"}});
  const bool all = whose == Whose::Everybodys;
  const QString period = "確認日　" + askedDays() + "まで" + (all ? QString() : "　担当者　" + staffName());
  return {
      .title = all ? "レ ン タ  ル デ モ 引 上履歴" : "レ ン タ  ル デ モ 引 上履歴(担当）",
      .period = period,
      .rows =
          pickups("HIKIAGE_DATA", of(whose) + " and P.KAKUNIN_DAY between :FIRST and :LAST", "KAKUNIN_DAY"),
      .with = asked(),
      .columns = {state, ended, planned, kind, fetched, overdue, place, voucher, product, name, model,
          quantity, cost, supplier, staff},
      .open = showPickup,
      .buttons = {printing({all ? "レンタル・デモ引き上げ履歴" : "レンタル・デモ引き上げ履歴（担当）", period,
          QList{state} + madeOnPaper()})},
      .searches = byNumbers() + byKinds() << searchButton("超過分", having("TIXYOUKA_F", Lateness::Late)),
      .keeps = true,
      .closeCaption = "終了",
  };
}

List demosOut(Whose whose) {
  const bool all = whose == Whose::Everybodys;
  const QString suffix = all ? "" : "（担当）";
  const Field delivered{"納品日", "NOUHIN_DAY", 11}, due{"引上予定日", "HIKIAGE_YODAY", 11},
      late{"引上経過日", "KEIKABI", 11, Look::Amount};
  const QList<Field> goods{user, {"氏名", "NAME", 14}, {"商品コード", "SYOUHIN_CODE", 10},
      {"TAISUコード", "TAISU_CODE", 14}, name, model, {"数量", "M_SUURIXYOU", 5, Look::Amount}};
  QList<Field> shown = QList<Field>{voucher, delivered, due, late, staff} + goods;
  QList<Field> printed = QList<Field>{voucher, delivered, as("引上日", due), late, staff} + goods << cost
                                                                                                  << supplier;
  if (!all) {
    shown << cost;
    printed = without(printed, {staff.name});
  }
  return {
      .title = "現　在　デ　モ　中　一　覧" + suffix,
      .period = staffLine(whose),
      .rows =
          "select P.*, S.SIIRESAKI_NAME from HIKIAGE_MATI P left join DEN_SUB S on S.NO_ID = P.SUB_NO"
          " where P.MITUMORI_F = :DEMO and " +
          of(whose) + " order by P.HIKIAGE_YODAY, P.DEN_NO, P.HON_CODE",
      .with = asked(),
      .prepare = [](RowSet &rows) { countElapsed(rows, "HIKIAGE_YODAY"); },
      .columns = shown << supplier,
      .tone = [](const Row &r) { return r.has("KEIKABI") ? Tone::Notice : Tone::Plain; },
      .open =
          [](Listing &l, const Row &r) {
            openRecord(&l, {Link::Rental, r.integer("DEN_NO")});
          },
      .buttons = {printing({"現　在　デ　モ　中" + suffix, staffLine(whose), printed})},
      .searches = byNumbers(),
      .closeCaption = "終了",
  };
}
}  // namespace

SCREEN(THIKIAGE_KANRIXYOU) { return completePickups(owner, Whose::Everybodys); }
SCREEN(THIKIAGE_KANRIXYOU_TANFRM) { return completePickups(owner, Whose::OneStaffMembers); }
SCREEN(THIKIAGE_RIREKIZEN_FRM) { return list(owner, history(Whose::Everybodys)); }
SCREEN(THIKIAGE_KANRIXYOURIREKITANFRM) { return list(owner, history(Whose::OneStaffMembers)); }
SCREEN(TDEMOTIXYU_ITIRAN_FRM) { return list(owner, demosOut(Whose::Everybodys)); }
SCREEN(TDEMOTIXYU_TAN_FRM) { return list(owner, demosOut(Whose::OneStaffMembers)); }

SCREEN(TDEMO_RENTARU_TIXYOUKAFRM) {
  Search byStaff = searchByStaff("SYAIN_CODE");
  byStaff.missing = "担当を選択してください";
  const QString period = "引上予定日　" + askedDays();
  const List late{
      .title = "レ ン タ  ル デ モ 引 上予定日超過",
      .period = period,
      .rows = pickups("HIKIAGE_TYOUKA", "P.HIKIAGE_YODAY between :FIRST and :LAST", "KAKUNIN_DAY"),
      .with = asked(),
      .columns = {fetched, overdue, ended, planned, kind, place, voucher, product, name, model, quantity,
          cost, supplier, staff},
      .open = showPickup,
      .buttons = {printing({"引上超過履歴確認", period, madeOnPaper()})},
      .searches = (byNumbers() << byStaff) + byKinds(),
      .keeps = true,
      .closeCaption = "終了",
  };
  return list(owner, late);
}
