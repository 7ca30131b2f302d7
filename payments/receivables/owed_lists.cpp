// Collection schedules, overdue lists and lists of what is unpaid, for the firm and for one staff member.
#include "app/code_names.h"
#include "app/masters/chosen.h"
#include "app/masters/menu_tools.h"
#include "app/open_record.h"
#include "app/staff.h"
#include "app/user_searches.h"
#include "codes.h"
#include "doors.h"
#include "lists.h"
#include "owed.h"
#include "platform/forms/progress_window.h"
#include "vouchers/codes.h"

using namespace receivables;

namespace {

const Keep bills = having("SOURCE", OwedOn::Bill), claims = having("SOURCE", OwedOn::Claim),
           vouchers = having("SOURCE", OwedOn::Voucher), cards = having("SOURCE", OwedOn::Card);
const Keep collected = having("SIHARAI_F", PaymentWay::Collection),
           transferred = having("SIHARAI_F", PaymentWay::Debit);

void openOwed(Listing &s, const Row &r) {
  const qint64 number = r.integer("DEN_NO"), user = r.integer("HON_CODE");
  openRecord(&s, bills(r)    ? Link{Link::ClaimMonth, 0, user, Month(r.integer("NEN"), r.integer("TUKI"))}
                 : claims(r) ? Link{Link::ServiceRecord, number, user}
                             : voucherLink(r.integer("KENMEI_F"), number));
}

Value kindOf(const Row &r) {
  if (cards(r)) return r.integer("KENMEI_F") == Business::Sale ? "用品(クレ）" : "住改（クレ）";
  return bills(r) ? "レンタル利用者" : claims(r) ? "レンタル国保" : businessNames().text(r["KENMEI_F"]);
}

QString whose(qint64 staff) { return staff ? "担当　" + staffName(staff) : QString(); }

// Schedules and overdue lists

QList<Field> collectionColumns(const QString &captions) {
  static const QList<Field> all{{"区分", "KUBUN", 14}, {"コード", "HON_CODE", 7}, {"氏名", "NAME", 16},
      {"被保険者番号", "HIHOKENNO"}, {"被保険番号", "HIHOKENNO"}, amount("前回残高", "DUE"),
      amount("入金予定額", "DUE", 10), amount("入金額", "PAID"), amount("入金", "PAID"),
      sumOf("集金予定額", "SEIKYU_ZAN", 10), sumOf("請求残", "SEIKYU_ZAN", 9),
      sumOf("請求額", "SEIKYU_ZAN", 9), {"入金予定日", "SYUKIN_DAY", 10}, {"支払方法", "SIHARAI", 8},
      {"入金種別", "SIHARAI", 8}, {"担当", "SYAIN"}, {"提供月", "NENTUKI", 16}, {"適用", "NENTUKI"},
      {"備考", "HEN2", 8}};
  return fieldsCaptioned(all, captions);
}

List collections(
    const QString &title, qint64 staff, const QString &salesButton, Command twin, const QString &noStaff) {
  const PickedBox chosen = staffChoice(noStaff);
  const Modes modes({{"レンタル国保", claims}, {"レンタル利用者", bills}, {salesButton, vouchers},
      {"振込（全）", transferred}, {"集金（全）", collected}, {"全表示", {}}});
  const auto addWords = [](RowSet &rows) {
    rows.compute("KUBUN", Kind::Text, kindOf);
    rows.compute("SIHARAI", Kind::Text, [](const Row &r) {
      return QString(collected(r)                 ? "集金"
                     : !transferred(r)            ? ""
                     : claims(r) && r.has("HEN2") ? "振込"
                                                  : "振込引落");
    });
  };
  return {.title = title,
      .period = (display(Clock::today()) + "　　" + whose(staff)).trimmed(),
      .prepare = addWords,
      .columns = {},
      .sums = {{"レンタル国保", "SEIKYU_ZAN", claims}, {"レンタル利用者", "SEIKYU_ZAN", bills},
          {"用品・住改", "SEIKYU_ZAN", vouchers}, {"集金", "SEIKYU_ZAN", collected},
          {"振込み", "SEIKYU_ZAN", transferred}},
      .open = openOwed,
      .above = staff ? Above(modes)
                     : sideBySide({modes, menuLine({"担当", chosen, {{"担当選択", given({chosen}, twin)}}})}),
      .keeps = true};
}

bool schedule(QWidget *owner, const QString &title, const QString &paperTitle, qint64 staff) {
  List l = collections(title, staff, "用品・住改", opens<TSYUKIN_ZEN_TANFRM>, "担当者が、選択されていません");
  l.made = [=] { return expectedCollections(staff); };
  l.columns =
      collectionColumns("区分 コード 氏名 被保険者番号 前回残高 入金額 集金予定額 入金予定日 支払方法 担当");
  l.buttons = {printing({paperTitle, whose(staff),
      collectionColumns("コード 区分 氏名 支払方法 入金予定日 集金予定額 入金 前回残高 担当 被保険番号"),
      A4})};
  return list(owner, l);
}

bool overdue(QWidget *owner, const QString &title, const QString &paperTitle, qint64 staff) {
  List l = collections(title, staff, "用品・販売", opens<TSYUKIN_TIEN_TANTOUFRM>, "担当者が、選択できません");
  l.made = [=] { return overdueCollections(staff); };
  l.prepare = [addWords = l.prepare](RowSet &rows) {
    addWords(rows);
    rows.compute("NENTUKI", Kind::Text, overdueLabel);
  };
  l.note = "※レンタル利用者の前月までの請求残は、「振込引落」でも引落依頼に入りません。集金してください。";
  l.columns = collectionColumns(
      "担当 区分 コード 被保険者番号 氏名 入金予定日 入金予定額 請求残 入金種別 提供月 備考");
  l.buttons = {printing({paperTitle, whose(staff),
      collectionColumns("コード 区分 氏名 適用 入金種別 請求額 入金予定日 担当 被保険番号 備考"), A4})};
  return list(owner, l);
}

// Sales and renovations alone

List voucherSchedule(
    const QString &title, const QString &condition, const QString &paperTitle, qint64 staff) {
  const QList<Field> columns{{"伝票番号", "DEN_NO", 7}, oneOf({"件名", "KENMEI_F", 8}, businessNames()),
      {"コード", "HON_CODE", 6}, {"氏名", "NAME", 13}, {"電話", "TEL"}, {"住所", "ADDRESS", 22},
      {"完了日", "KANRIXYOU_DAY", 10}, amount("請求額", "DUE", 8), amount("入金額", "PAID", 7),
      amount("未収額", "SEIKYU_ZAN", 8),
      oneOf({"請求方法", "SYUKIN_F", 7}, {{Collection::InPerson, "集金"}, {Collection::Transfer, "振込"}}),
      {"集金日", "SYUKIN_DAY", 10}, amount("経過日", "KEIKABI", 5), {"担当", "SYAIN", 10}};
  const QString owing = QString(R"(
      select O.*, DUE - PAID SEIKYU_ZAN from (
        select DEN_NO, KENMEI_F, HON_CODE, NAME, TEL, ADDRESS, KANRIXYOU_DAY, SYUKIN_F, SYUKIN_DAY,
          SYUKIN_DAY2, SYUKIN_DAY3, MOTO_DEN_NO, coalesce(NYUKIN_GOUKEI, 0) PAID, %1 DUE,
          (select SYAIN from SYAIN where SYAINCODE = %2) SYAIN
        from %3) O)")
                            .arg(expectedOnVoucher, collector, owingVouchers + condition);
  const Parameters given = owedCodes() + Parameters{{"STAFF", staff}, {"USER", dmdata.dmHON_CODE}};
  List l{.title = title,
      .period = whose(staff),
      .sortedBy = {"SYUKIN_DAY", "DEN_NO"},
      .made = [=] { return byInstalment(connection->rows(owing, given)); },
      .prepare = [](RowSet &rows) { addDaysOverdue(rows, "SYUKIN_DAY"); },
      .columns = columns,
      .sums = {{"合計未収額", "SEIKYU_ZAN"}},
      .open = [](Listing &s,
                  const Row &r) { openRecord(&s, voucherLink(r.integer("KENMEI_F"), r.integer("DEN_NO"))); },
      .keeps = true};
  if (!paperTitle.isEmpty()) l.buttons = {printing({paperTitle, l.period, columns})};
  return l;
}

// Everything

void addParts(RowSet &rows) {
  const auto open = [&](const QString &name, Keep of, const QString &less = {}) {
    rows.compute(name, Kind::Integer, [=](const Row &r) {
      return of(r) ? r.integer("SEIKYU_ZAN") - (less.isEmpty() ? 0 : r.integer(less)) : qint64(0);
    });
  };
  open("KOKUHO_ZAN", claims, "KOUHI_ZAN");
  open("RIYOU_ZAN", bills);
  open("KURE_ZAN", cards);
  rows.compute("KENMEI", Kind::Text, kindOf);
  rows.compute(
      "NENTUKI", Kind::Text, [](const Row &r) { return monthIn(r, "", bills(r) ? "請求" : "提供"); });
  addDaysOverdue(rows, "SYUKIN_DAY");
}

List unpaid(QWidget *owner, const QString &title, const QString &paperTitle, qint64 staff) {
  const Month billed = monthInFocus();
  const Keep sales = having("KENMEI_F", Business::Sale),
             renovations = having("KENMEI_F", Business::Renovation);
  const auto owing = [](const QString &part) { return [=](const Row &r) { return r.integer(part) > 0; }; };
  const auto onVouchers = [](Keep business) {
    return [=](const Row &r) { return vouchers(r) && business(r); };
  };
  QList<Field> columns{{"担当", "SYAIN", 10}, {"集金・入金日", "SYUKIN_DAY", 11},
      amount("経過日", "KEIKABI", 5), {"伝票番号", "DEN_NO", 7}, {"件名", "KENMEI", 13},
      {"年月", "NENTUKI", 14}, {"被保険者番号", "HIHOKENNO", 11}, {"コード", "HON_CODE", 6},
      {"利用者名", "NAME", 15},
      oneOf({"支払", "SIHARAI_F", 4}, {{PaymentWay::Collection, "集金"}, {PaymentWay::Debit, "振込"}}),
      sumOf("国保残", "KOKUHO_ZAN", 7), sumOf("公費残", "KOUHI_ZAN", 6), sumOf("利用者残", "RIYOU_ZAN", 7),
      sumOf("クレジット残", "KURE_ZAN", 11), sumOf("合計請求残額", "SEIKYU_ZAN", 11)};
  const ListPaper paper{paperTitle, whose(staff), columns};
  if (staff) columns.move(0, columns.size() - 1);
  return {.title = title,
      .period = whose(staff),
      .made =
          [=] {
            const ProgressWindow waiting(owner, "処理中");
            return everythingUnpaid(billed, staff);
          },
      .prepare = addParts,
      .columns = columns,
      .sums = {{"用品残", "SEIKYU_ZAN", onVouchers(sales)}, {"住改残", "SEIKYU_ZAN", onVouchers(renovations)},
          {"振込残合計", "SEIKYU_ZAN", transferred}, {"集金残合計", "SEIKYU_ZAN", collected}},
      .open = openOwed,
      .buttons = {printing(paper)},
      .searches = {searchByCode(), searchByInsuredNumber("HIHOKENNO")},
      .above = Modes({{"国保", owing("KOKUHO_ZAN")}, {"公費", owing("KOUHI_ZAN")},
          {"利用者", [](const Row &r) { return bills(r) || vouchers(r); }}, {"用品", sales},
          {"住改", renovations}, {"クレ", cards}, {"集金", collected}, {"振込", transferred}}),
      .keeps = true};
}

void openBill(Listing &s, const Row &r) {
  openRecord(
      &s, {Link::ClaimMonth, 0, r.integer("HON_CODE"), Month(r.integer("M_NEN"), r.integer("M_TUKI"))});
}

}  // namespace

SCREEN(TSYUKIN_ZENFRM) { return schedule(owner, "集 金予 定 表", "集金予定表", 0); }
SCREEN(TSYUKIN_ZEN_TANFRM) {
  return schedule(owner, "集 金予 定 表(担当用）", "集金予定表（担当用）", dmdata.dmSYAINCODE);
}
SCREEN(TSYUKIN_TIEN_FRM) { return overdue(owner, "集 金 遅 延 リ ス ト", "集金遅延リスト", 0); }
SCREEN(TSYUKIN_TIEN_TANTOUFRM) {
  return overdue(owner, "集 金 遅 延 リ ス ト(担当用）", "集金遅延リスト（担当）", dmdata.dmSYAINCODE);
}

SCREEN(Tyou_SYUKIN_YOTEI_FRM) {
  const PickedBox staff = staffChoice("担当者を選択してください。");
  const Command twin = ifAny({staff}, {owingVouchers + andCompleted + andOfCollector, owedCodes()},
      "選択した担当者に未集金は、ありません", opens<Tyou_SYUKIN_YOTEI_FRM2>);
  List l =
      voucherSchedule("集金予定表（用品販売・住宅改修）", andCompleted, "集金予定表（用品・住宅改修）", 0);
  l.above = menuLine({"担当者", staff, {{"担当", twin}}});
  return list(owner, l);
}

SCREEN(Tyou_SYUKIN_YOTEI_FRM2) {
  return list(owner, voucherSchedule("担当者集金予定表（用品販売・住宅改修）", andCompleted + andOfCollector,
                         "担当者集金予定表（用品・住宅改修）", dmdata.dmSYAINCODE));
}

SCREEN(Tyou_SYUKIN_YOTEI_SUKE_frm) {
  return list(owner, voucherSchedule("集金予定表（用品販売・住宅改修）", andOfCollector,
                         "集金予定表（用品・住宅改修）", dmdata.dmSYAINCODE));
}

SCREEN(TYOU_SYUKINRIYOU_FRM) {
  return list(owner, voucherSchedule("用品販売・住宅改修集金予定表", " and HON_CODE = :USER", {}, 0));
}

SCREEN(TKIXYOUTUSYUKIN_YOTEIITIFRM) {
  const PickedBox staff = staffChoice("担当者が、選択されていません");
  const Command twin = [billed = monthInFocus()](Screen &s) {
    focusMonth(billed);
    opens<TKIXYOUTUSYUKIN_YOTEIITISYAINFRM>(s);
  };
  List l = unpaid(owner, "全 社 共 通 未 入 金 入 金 一 覧", "全 社 未 入 金 一 覧", 0);
  l.above = sideBySide({l.above, menuLine({"担当者", staff, {{"担当", given({staff}, twin)}}})});
  return list(owner, l);
}

SCREEN(TKIXYOUTUSYUKIN_YOTEIITISYAINFRM) {
  return list(
      owner, unpaid(owner, " 共 通 未 入 金 入 金 一 覧（担当）", "未 入 金 一 覧", dmdata.dmSYAINCODE));
}

SCREEN(TRIYOPU_MINYUKINFRM) {
  const Month month = monthInFocus();
  const Choices ways = paymentWays();
  const QList<Field> printed{{"コード", "HON_CODE"}, {"被保険者番号", "HIHOKENNNO"}, {"請求先", "SNAME"},
      {"集金予定日", "SYUKIN_DAY1"}, oneOf({"集金方法", "SIHARAI_F"}, ways),
      sumOf("前月請求算残", "CARRIED", 9), sumOf("赤黒調整額", "ADJUSTED", 9),
      sumOf("当月売上", "TOU_SEIKYU", 9), sumOf("入金額", "M_NYUKINGOUKEI", 9),
      sumOf("請求額", "M_SEIKYUZAN", 9), {"担当者", "SYAIN"}};
  const auto print = [=](Listing &s) {
    preview(s, {"レンタル利用者未入金一覧", month.text() + "請求分", printed, A4},
        {"合計請求残　" + display(s.rows.total("M_SEIKYUZAN"), Look::Amount)});
  };
  // The staff member is the one picked last; the way to pay is that of the row with the cursor.
  const auto picked = std::make_shared<Value>();
  Search staff = searchByStaff("SYAIN_CODE");
  staff.missing = "担当者が、選択されていません";
  staff.pick = [picked, pick = staff.pick](Screen &s) {
    const Sought chosen = pick(s);
    if (chosen) *picked = chosen->first;
    return chosen;
  };
  const auto addOpen = [](RowSet &rows) {
    addBilled(rows);
    rows.compute(
        "BEFORE", Kind::Integer, [](const Row &r) { return r.integer("TOTAL") - r.integer("TOU_SEIKYU"); });
    rows.compute("M_SEIKYUZAN", Kind::Integer,
        [](const Row &r) { return r.integer("TOTAL") - r.integer("M_NYUKINGOUKEI"); });
  };
  const auto sameWay = [](Listing &s) { return having("SIHARAI_F", s.current()["SIHARAI_F"]); };
  const auto sameWayAndStaff = [=](Listing &s) {
    if (isEmpty(*picked)) throw Refused("担当が、選択されていません");
    s.search(
        [way = sameWay(s), his = having("SYAIN_CODE", *picked)](const Row &r) { return way(r) && his(r); });
  };
  return list(owner,
      {.title = "レ　ン　タ　ル　利　用　者　未　入　金　一　覧",
          .period = "利用者未入金一覧(" + month.text() + "請求分）",
          .rows =
              "select HON_CODE, HIHOKENNNO, NAME, SNAME, SIHARAI_F, SYUKIN_DAY1, SYAIN, SYAIN_CODE, M_NEN,"
              " M_TUKI, M_NYUKINGOUKEI, " +
              billed + " from RIYOU_SEIKYUWORK where M_NEN = :NEN and M_TUKI = :TUKI",
          .with = {{"NEN", month.year}, {"TUKI", month.month}},
          .sortedBy = {"HON_CODE"},
          .prepare = addOpen,
          .columns = {{"被保険者番号", "HIHOKENNNO"}, {"コード", "HON_CODE", 7}, {"利用者名", "NAME", 16},
              {"支払先", "SNAME", 16}, oneOf({"支払方法", "SIHARAI_F", 10}, ways),
              {"集金日", "SYUKIN_DAY1", 10}, amount("前請求残額", "BEFORE", 10),
              amount("当月請求", "TOU_SEIKYU"), amount("入金合計", "M_NYUKINGOUKEI"),
              sumOf("請求残額", "M_SEIKYUZAN", 9), {"担当", "SYAIN"}},
          .tone = [](const Row &r) { return r.integer("M_SEIKYUZAN") ? Tone::Plain : Tone::Done; },
          .open = openBill,
          .buttons = {{"集金方法", [=](Listing &s) { s.search(sameWay(s)); }},
              {"担当者＋集金方法", sameWayAndStaff}, closingAfter({"印刷・終了", print})},
          .searches = {searchByCode(), searchByInsuredNumber(), staff},
          .above =
              [picked](Listing &s) {
                s.clearing << [picked] { *picked = {}; };
                return nullptr;
              },
          .keeps = true});
}

SCREEN(TRIYOPU_MINYUKIN_FRM) {
  return list(
      owner, {.title = "利用者未入金一覧画面",
                 .period = monthInFocus().text() + "請求分",
                 .rows = R"(select B.*, 0 KONKAI from RENTARU_SEIKYU B
                     where HON_CODE = :USER and M_NEN = :NEN and M_TUKI = :TUKI and M_NYUKINGOUKEI = 0)",
                 .with = {{"USER", dmdata.dmHON_CODE}, {"NEN", dmdata.dmM_NEN}, {"TUKI", dmdata.dmM_TUKI}},
                 .columns = {oneOf({"集金方法", "SIHARAI_F", 10}, paymentWays()), {"終了日", "END_DAY", 10},
                     amount("請求残額", "RIYOUSYA_ZENZANGAKU"),
                     amount("赤黒請求残", "AKAKURO_SEIKIXYUZAN", 10), amount("減額金額", "GENGAKU_KINGAKU"),
                     amount("調整合計", "GOUKEI_TYOUSEI"), amount("当月売上", "RIYOUSA_SEIKYU"),
                     amount("請求額", "RIYOUSYA_GOUKEISEIKYU"), amount("今回入金", "KONKAI"),
                     amount("入金合計", "M_NYUKINGOUKEI"), sumOf("現請求残額", "GM_SEIKXYUZAN", 10)},
                 .open = openBill,
                 .closeCaption = "終了"});
}
