// The sales staff's hub for rentals and demos: takes them in,
// changes and completes them, and finds what is under way.
#include "app/carried.h"
#include "app/goods.h"
#include "app/masters/doors.h"
#include "app/masters/menu_tools.h"
#include "app/open_record.h"
#include "app/working_dates.h"
#include "claims/codes.h"
#include "claims/monthly/doors.h"
#include "claims/reclaims/doors.h"
#include "customers/menu_boxes.h"
#include "deficiencies.h"
#include "demo/doors.h"
#include "doors.h"
#include "pickup_menu.h"
#include "rental/delivery/doors.h"
#include "rental/lines/changing.h"
#include "rental/lines/doors.h"
#include "rental/lines/running_rentals.h"
#include "rental_lists.h"
#include "vouchers/codes.h"
#include "vouchers/line_rules.h"
#include "vouchers/menu_calls.h"
#include "vouchers/voucher.h"

namespace {
constexpr auto noRental = "該当する伝票は、レンタル伝票ではありません。";
constexpr auto delivered = "該当する伝票は、納品完了済みです。\n内容は、「契約書検索」で確認してください。";
constexpr auto cancelled = "伝票は、中止されています。";
constexpr auto noStaff = "担当者が、選択されていません";
constexpr auto noUser = "利用者を選択してください。";
constexpr auto notRenting = "当月期間のレンタルは、ありません。";

QString notOrdered(const Row &v) {
  const QString its = "該当する伝票は、まだ発注されていません。";
  return isOrdered(v) ? its : its + '\n' + howToOrder(v);  // else it is a demo, and no rental yet
}

// What is counted before a list opens

Wanted entered(const QString &which, qint64 code) {
  return {"DEN_MAIN where KENMEI_F = :RENTAL and NYURIXYOKU_DAY between :FIRST and :LAST and " + which,
      {{"RENTAL", Business::Rental}, {"CODE", code}}};
}

Wanted undelivered(Stage::Code made, Stage::Code ordered) {
  return {"DEN_MIKANRYOU where KENMEI_F = :RENTAL and MITUMORI_F in (:MADE, :ORDERED)",
      {{"RENTAL", Business::Rental}, {"MADE", made}, {"ORDERED", ordered}}};
}

Wanted runningNow(const QString &which) {
  return {"RENTARU_TYU where HAJIME <= :LAST and OWARI >= :FIRST and " + which, daysOf(Month::current())};
}

// A voucher called by its number

bool isOther(const Row &v) { return v.integer("KENMEI_F") != Business::Rental; }
bool isCompleted(const Row &v) { return v.integer("KANRIXYOU_F") == Progress::Completed; }

// What has come after all stays completed.
Row reopenedAt(Stage::Code stage, Screen &s, const Row &called) {
  return isOther(called) || called.integer("MITUMORI_F") != stage ? called : reopened(s, called);
}

void changeRental(Screen &s, const Row &called) {
  const Row v = reopenedAt(Stage::Ordered, s, called);
  const bool switched = v.integer("DK_F") == DemoSwitch::Switched;
  const qint64 stage = v.integer("MITUMORI_F");
  const bool awaitsOrder = stage == Stage::Made || !Goods::ofVoucher(v["DEN_NO"]).areDecided();
  refuseAny({
      {isCompleted(v), "すでに納品完了されています。"},
      {isOther(v), noRental},
      {stage <= Stage::DemoOrdered, "該当する伝票は、デモ伝票です。"},
      {stage == Stage::Cancelled, cancelled},
      {switched && !awaitsOrder, "デモからレンタルに切り替え済み伝票です。納品完了処理を行なってください"},
  });
  changeUndelivered(s, v);
}

void completeRental(Screen &s, const Row &called) {
  const Row v = reopenedAt(Stage::Ordered, s, called);
  refuseAny({{isOther(v), noRental}, {isCompleted(v), delivered},
      {v.integer("MITUMORI_F") != Stage::Ordered, notOrdered(v)}});
  if (show<TRENTARU_KANRIXYOU_FRM>(&s)) opens<Tinsaturenfrm>(s);
}

void viewAny(Screen &s, const Row &v) {
  if (isOther(v)) throw Refused(noRental);
  openRecord(&s, {Link::Rental, v.integer("DEN_NO")});
}

void viewUndelivered(Screen &s, const Row &v) {
  refuseAny({{isOther(v), noRental}, {isCompleted(v), delivered}});
  viewAny(s, v);
}

void changeDemo(Screen &s, const Row &v) {
  const qint64 stage = v.integer("MITUMORI_F");
  refuseAny({
      {isOther(v), noRental},
      {stage == Stage::Cancelled, cancelled},
      {stage > Stage::DemoOrdered, "伝票は、レンタル伝票です。"},
  });
  opens<Tdemohenmenufrm>(s);
}

void completeDemo(Screen &s, const Row &called) {
  const Row v = reopenedAt(Stage::DemoOrdered, s, called);
  const qint64 stage = v.integer("MITUMORI_F");
  refuseAny({
      {isOther(v), "該当する伝票は、デモ伝票ではありません。"},
      {stage == Stage::Cancelled, cancelled},
      {isCompleted(v), "伝票は、納品完了済みです。"},
      {stage > Stage::DemoOrdered, "伝票は、レンタル伝票みです。"},
      {stage == Stage::DemoMade, notOrdered(v)},
  });
  if (show<TDEMO_KANRIXYOUFRM>(&s)) opens<Tinsatufrm2>(s);
}

void reportSelection(Screen &s, const Row &v) {
  refuseAny({
      {isOther(v), noRental},
      {v.integer("MITUMORI_F") != Stage::Ordered, notOrdered(v)},
      {!isCompleted(v), "まだ納品完了処理は、されていません。"},
  });
  const bool written = connection->integer(
      "select count(*) from NINTEI_HOUKOKU where DEN_NO = :NUMBER", {{"NUMBER", v["DEN_NO"]}});
  if (written ? s.show<TSENTEI_HOUKOKU_HEN_FRM>(&s) : s.show<TSENTEI_HOUKOKU_FRM>(&s))
    opens<TSENTEI_IN_MENYU_FRM>(s);
}

MenuPage demoPage(const Pickups &pickups) {
  const NumberBox change = voucherNumber();
  const PeriodBoxes days = lastDays(3, asTexts), switchDays = lastDays(7, asTexts);
  const PickedBox staff = signedInStaffChoice("担当が、選択されていません。"),
                  outBy = signedInStaffChoice(noStaff);
  const Parameters demos{{"DEMO", Stage::DemoOrdered}};

  const Command switched = ifAny({switchDays}, entered("DEMO_KIRIKAE_F = :CODE", DemoSwitch::Switched),
      "該当する伝票は、ありません", opens<Tdemoitirankirikaefrm>);
  const Command open = ifAny({}, undelivered(Stage::DemoMade, Stage::DemoOrdered), "すべて納品完了済みです",
      opens<TDEMO_MIKANRIXYOU_FRM>);
  const Command list = ifAny({days}, entered("MITUMORI_F <= :CODE", Stage::DemoOrdered),
      "期間中伝票は、ありません", filling({change}, opens<Tdemoitiranfrm>));
  const Command listOfStaff =
      ifAny({days, staff}, entered("MITUMORI_F <= :CODE and SYAINCODE = :STAFF", Stage::DemoOrdered),
          "期間中担当者の伝票は、ありません", filling({change}, opens<TDEMO_ITIRAN_TAN_FRM>));
  const Command out = ifAny({}, {"HIKIAGE_MATI where MITUMORI_F = :DEMO", demos}, "現在デモ中は、ありません",
      opens<TDEMOTIXYU_ITIRAN_FRM>);
  const Command outOfStaff =
      ifAny({outBy}, {"HIKIAGE_MATI where MITUMORI_F = :DEMO and SYAIN_CODE = :STAFF", demos},
          "担当者のデモ中伝票は、ありません", opens<TDEMOTIXYU_TAN_FRM>);

  const QList<MenuGroup> left{
      {"デモ伝票",
          {
              {"デモ新規作成", thenOrderAndPrint(opens<Tdemosinkifrm>, opens<Tinsatufrm2>)},
              voucherCall(change, "変更・レンタル切替", changeDemo),
              {"レンタル切替済み", switchDays, {{"伝票検索", switched}}},
          }},
      {"デモ納品完了", {voucherCall(voucherNumber(), "伝票呼出", completeDemo), {"未完了一覧", open}}},
      {"デモ伝票検索",
          {
              voucherCall(voucherNumber(), "伝票検索", viewAny),
              {"期間", days, {{"期間指定", list}}},
              {"担当", staff, {{"期間+担当", listOfStaff}}},
          }},
  };
  QList<MenuGroup> right = pickups.groups(signedInStaffChoice(noStaff), "過去検索", "引上超過確認");
  right.prepend({"デモ中", {{"現在デモ中一覧", out}, {"担当", outBy, {{"担当者検索", outOfStaff}}}}});
  return {.tab = "デモ伝票作成", .columns = {left, right}};
}

MenuPage rentalPage() {
  const NumberBox change = voucherNumber(), report = voucherNumber();
  const PeriodBoxes days = lastDays(3, asTexts), reportDays = lastDays(20, asDays);
  const PickedBox staff = signedInStaffChoice("担当が、選択されていません。");
  const UserFinder user;
  const QString noContract = "選択した利用者の契約書は、ありません";

  const Command open = ifAny({}, undelivered(Stage::Made, Stage::Ordered), "すべて納品完了済みです",
      opens<TRENTARU_MIKANRIXYOU_FRM>);
  Wanted notCompleted = entered("MITUMORI_F > :CODE and KANRIXYOU_F <> :COMPLETED", Stage::DemoOrdered);
  notCompleted.with << Parameter{"COMPLETED", Progress::Completed};
  const Command list =
      ifAny({days}, notCompleted, "期間中伝票は、ありません", filling({change}, opens<Trentaruitiranfrm>));
  const Command listOfStaff =
      ifAny({days, staff}, entered("MITUMORI_F > :CODE and SYAINCODE = :STAFF", Stage::DemoOrdered),
          "期間中担当者伝票は、ありません", filling({change}, opens<Trentaruitiran_TAN_FRM>));
  const Command contracts = given({user.chosen(noContract, "HON_CODE")}, opens<TKEIYAKU_KAKUNINFRM>);
  const Command reports =
      ifAny({reportDays}, {"NINTEI_HOUKOKU where NYURIXYOKU_DAY between :FIRST and :LAST"},
          "期間中に報告は、ありません", filling({report}, opens<TNINTEI_HOUKOKU_KENFRM>));

  const QList<MenuGroup> left{
      {"レンタル伝票",
          {
              {"新規作成", thenOrderAndPrint(opens<Trentarusinkiuketukefrm>, opens<Tinsaturenfrm>)},
              voucherCall(change, "伝票変更", changeRental),
          },
          "※納品完了処理までの間の伝票変更です。\n"
          "納品後のレンタル内容の変更は、期間中の変更で、変更してください。"},
      {"納品完了処理", {voucherCall(voucherNumber(), "伝票呼出", completeRental), {"未完了一覧", open}},
          "※納品完了処理をした時点で、売上に反映されます"},
      {"伝票検索",
          {
              voucherCall(voucherNumber(), "伝票呼出", viewUndelivered),
              {"期間", days, {{"期間検索", list}}},
              {"担当", staff.fixed(), {{"期間+担当", listOfStaff}}},
          }},
  };
  const QList<MenuGroup> right{
      {"契約書検索", {user.byCode(), user.byInsuredNumber(), user.name(), {"契約検索", contracts}}},
      {"選定報告",
          {voucherCall(report, "報告作成・変更", reportSelection),
              {"期間", reportDays, {{"期間検索", reports}}}},
          "※選定報告は、完了処理を行ってから作成してください"},
  };
  return {.tab = "レンタル伝票新規･追加作成", .columns = {left, right}};
}

// Running rentals: this month's, or the last one's as long as its correction is open

void handMonths(Month served) {
  const Month now = Month::current();
  handMonth(now);
  dmdata.dmKIKAN_DAY1 = (now - 1).first();
  dmdata.dmKIKAN_DAY2 = (now - 1).last();
  focusMonth(now);
  dmdata.dmNEN = served.year;
  dmdata.dmTUKI = served.month;
}

void changeThisMonth(Screen &s, const MenuBoxes &user) {
  user.give();
  if (Cycle::read().openMonth() < Month::current()) return opens<Trentarugensyohinfrm>(s);
  RunningRentals(dmdata.dmHON_CODE).requireLines();
  changeRentalsOf(&s, dmdata.dmHON_CODE);
}

// Its records are corrected from the confirmation to the build.
void requireLastMonthOpen() {
  const Cycle c = Cycle::read();
  if (c.isClosed((Month::current() - 1).last()))
    throw Refused("前月提供分修正期間は終了しました。経理に申し出て、再申請で修正してください。");
  c.requireLastMonthConfirmed();
}

void correctLastMonth(Screen &s, const MenuBoxes &user) {
  const Month last = Month::current() - 1;
  const Parameters whose = user.give();
  requireLastMonthOpen();
  handMonths(last);
  dmdata.dmDEN_NO = connection->integer(R"(
      select NO_ID from SERVICE_MASTER
      where HON_CODE = :USER and NEN = :NEN and TUKI = :TUKI and MUKOU_F = :VALID)",
      whose + Parameters{{"NEN", last.year}, {"TUKI", last.month}, {"VALID", Validity::Valid}});
  if (!dmdata.dmDEN_NO) throw Refused("利用者のレンタル実績は、ありません。" + claimedApart);
  opens<TSAISEIKYUFRM>(s);
  if (dmdata.dmSENTAKU_F == Answer::Print) opens<TREN_HIKI_MENU_FRm>(s);
}

void listMonth(Screen &s, Month month) {
  if (const Cycle c = Cycle::read(); c.day("DAY") < (Month::current() - 1).last())
    c.requireLastMonthConfirmed();
  handMonths(month);
  if (month != Month::current()) return opens<Tservice_HENFRM>(s);
  opens<Tservice_mainFRM>(s);
}

MenuGroup rentalsOfUser() {
  const UserFinder user;
  const Month now = Month::current(), last = now - 1;
  const auto turned = std::make_shared<Record>(QList<Column>{{"BACK", Kind::Integer}});
  const auto back = [turned] { return turned->integer("BACK") != 0; };
  const auto toLastMonth = [turned](Screen &) {
    requireLastMonthOpen();
    turned->set("BACK", 1);
  };
  const auto monthButton = [=](const QString &ofThis, const QString &ofLast, Command open) {
    return MenuLine("", MenuBoxes{[=](Screen &s) {
      QPushButton *b = s.button("当月", [=, &s] { open(s); });
      s.follow(*turned, b,
          [=] { b->setText(back() ? "前月" + last.text() + ofLast : "当月" + now.text() + ofThis); });
      return b;
    }});
  };
  const MenuBoxes whose = user.chosen(noUser);
  return {"利用者のレンタル内容",
      {
          user.byOffice(),
          user.byCode(),
          user.byInsuredNumber(),
          user.byReading("振り仮名", userSuspended),
          user.name(),
          {"", MenuBoxes(),
              {{"当月", [turned](Screen &) { turned->set("BACK", 0); }}, {"前月", toLastMonth}}},
          monthButton("実績分　レンタル内容変更", "提供分　レンタル内容変更",
              [=](Screen &s) {
                if (back())
                  correctLastMonth(s, whose);
                else
                  changeThisMonth(s, whose);
              }),
          monthButton(
              "実績一覧　現在レンタル中", "提供一覧", [=](Screen &s) { listMonth(s, back() ? last : now); }),
      }};
}

MenuGroup rentalsOfProduct() {
  const auto product = std::make_shared<Record>(
      QList<Column>{{"SYOHIN_CODE", Kind::Integer}, {"HINMEI"}, {"KATASIKI"}, {"SERVICE_NAME"}});
  const auto shown = [product](const QString &column, int width) {
    return MenuBoxes{[=](Screen &s) { return s.fixed(*product, column, width); }};
  };
  const auto pick = [product](Screen &s) {
    if (!s.show<Tservise_tfrm>(&s)) return;
    take(*product, 0,
        {{"SYOHIN_CODE", &dmdata.dmSYOHIN_CODE}, {"HINMEI", &dmdata.dmHINMEI},
            {"KATASIKI", &dmdata.dmKATASIKI}, {"SERVICE_NAME", &dmdata.dmSERVICE_NAME}});
  };
  const MenuBoxes chosen{.give = [product] {
    if (isEmpty((*product)["SYOHIN_CODE"])) throw Refused("先に商品を選択してください");
    handMonths(Month::current());
    dmdata.dmTAN_H_F = RunningList::ToChange;
    dmdata.dmSYOHIN_CODE = product->integer("SYOHIN_CODE");
    return Parameters{{"PRODUCT", dmdata.dmSYOHIN_CODE}};
  }};
  return {"レンタル中の商品", {
                                  {"商品", shown("SYOHIN_CODE", 8), {{"商品検索", pick}}},
                                  {"品名", shown("HINMEI", 34)},
                                  {"型式", shown("KATASIKI", 34)},
                                  {"サービス名", shown("SERVICE_NAME", 34)},
                                  {"利用者検索･変更", ifAny({chosen}, runningNow("SYOHIN_CODE = :PRODUCT"),
                                                          "選択した商品は、現在レンタルされていません",
                                                          opens<TGENZAIRENTARUSYOUHIN_FRM>)},
                              }};
}

MenuPage runningPage(const Pickups &pickups) {
  const Counter byDay(usersChargedByDay);
  byDay.recount();
  const auto resume = [](Screen &s) {
    handMonths(Month::current());
    needRows({"HON_MASTER where STOP_F = :STOPPED", {{"STOPPED", Suspension::Suspended}}},
        "休止中の利用者は、いません.");
    opens<THON_KIXYUSIFRM>(s);
  };
  const MenuGroup pauses{"休止・日割",
      {
          {"レンタル休止中再開", resume},
          {"日割", byDay, {{"日割確認", ifCounted(byDay, "日割は、ありません", opens<THIWARI_KAKUNIN_FRM>)}}},
      }};
  const QList<MenuGroup> left{rentalsOfUser(), pauses};
  QList<MenuGroup> right = pickups.groups(staffChoice(noStaff), "過去引上確認検索", "引上予定超過確認");
  return {.tab = "期間中の変更（休止・引上）", .columns = {left, right << rentalsOfProduct()}};
}

template <class Editor>
void monitor(Screen &s) {
  if (s.show<Editor>(&s)) opens<TMONITARING_INFRM>(s);
}

MenuPage monitoringPage() {
  const UserFinder user;
  const QString noRecord = "該当する番号のモニタリング記録は、ありません";
  const NumberBox number(dmdata.dmDEN_NO, noRecord);
  const PeriodBoxes days = lastDays(10, asDays);
  const Command create = ifAny({user.chosen(noUser, "HON_CODE")}, runningNow("HON_CODE = :USER"), notRenting,
      monitor<TMONITARING_MASTER_FRM>);
  const Command change = ifAny(
      {number}, {"MONITARING_MASTER where NO_ID = :NUMBER"}, noRecord, monitor<TMONITARING_MASTER_HEN_FRM>);
  return {"モニタリングMENU",
      {
          {"モニタリング作成",
              {user.byCode(), user.byReading("振仮名検索", userSuspended), user.name(),
                  user.shown("被保険者番号", "HIHOKENNNO", 12), {"モニタリング作成", create}},
              "※現在レンタルしている利用者のみモニタリングが、作成できます"},
          {"変更・検索",
              {
                  {"番号", number, {{"モニタリング変更", change}}},
                  {"期間", days, {{"モニタリング検索", given({days}, opens<TMONITARING_KEN_FRM>)}}},
              }},
      }};
}
}  // namespace

SCREEN(Trentarumainfrm) {
  dmdata.dmTOUGETU_FIRSTDAY = Month::current().first();
  const Pickups pickups;
  const Menu hub{
      .title = "レンタル営業MENU",
      .heading = menuHeading(),
      .corner = {{"メール", writeMail}},
      .pages = {demoPage(pickups), rentalPage(), runningPage(pickups), monitoringPage()},
      .firstPage = 1,
  };
  return menu(owner, hub);
}
