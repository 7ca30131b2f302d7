// The sales staff's hub for rentals and demos: takes them in, changes and completes them, and finds what is under way.
#include "activity/doors.h"
#include "app/carried.h"
#include "app/masters/doors.h"
#include "claims/monthly/doors.h"
#include "customers/chosen.h"
#include "customers/doors.h"
#include "customers/reading.h"
#include "customers/user.h"
#include "demo/doors.h"
#include "doors.h"
#include "purchasing/doors.h"
#include "rental/delivery/doors.h"
#include "rental/lines/doors.h"
#include "vouchers/voucher.h"

namespace {
const QList<Column> number{{"DEN_NO", Kind::Integer}};
const QList<Column> period{{"FIRST", Kind::Day}, {"LAST", Kind::Day}};
const QList<Column> member{{"SYAIN"}, {"SYAINCODE", Kind::Integer}};
const QList<Column> user{{"HON_CODE", Kind::Integer}, {"NAME"}, {"HIHOKENNNO"}, {"FURIGANA"},
    {"SYISETU_CODE", Kind::Integer}, {"SISETU_NAME"}, {"JIGYOSHANO"}};
const QList<Column> product{{"SYOHIN_CODE", Kind::Integer}, {"HINMEI"}, {"KATASIKI"}, {"SERVICE_NAME"}};

// A list opens only when there is something in it.
void needs(const QString &rows, const Parameters &with, const QString &otherwise) {
  if (!connection->integer("select count(*) from " + rows, with)) throw Refused(otherwise);
}

Parameters within(const Record &days) {
  dmdata.dmDAY11 = display(days["FIRST"]);
  dmdata.dmDAY22 = display(days["LAST"]);
  dmdata.dmKIKAN_DAY2 = days.day("FIRST");  // some lists read the first day here
  dmdata.dmFIRSTDAY = days.day("LAST");
  return {{"FIRST", days["FIRST"]}, {"LAST", days["LAST"]}};
}

Parameters by(const Record &staff, const QString &missing = "担当者が、選択されていません") {
  if (!staff.row().has("SYAIN")) throw Refused(missing);
  dmdata.dmSYAINCODE = staff.integer("SYAINCODE");
  return {{"STAFF", staff["SYAINCODE"]}};
}

Row control() { return connection->row("select * from SERVICEDAY"); }

const QString inPeriod = "DEN_MAIN where KENMEI_F = 1 and NYURIXYOKU_DAY between :FIRST and :LAST";
const QString undelivered = "DEN_MAIN where KENMEI_F = 1 and KANRIXYOU_F = 1";
constexpr auto noRental = "該当する伝票は、レンタル伝票ではありません。";
constexpr auto noUser = "該当する利用者は存在しません";
}  // namespace

class Trentarumainfrm : public Screen {
public:
  explicit Trentarumainfrm(QWidget *owner);

private:
  const Month now = Month::current(), last = now - 1;
  Month month = now;  // whose rentals are changed: this one's, or the last one's as long as its correction is open

  Record demoChange{number}, demoDelivery{number}, demoView{number}, change{number}, delivery{number}, view{number};
  Record report{number}, monitoring{number};
  Record demoDays{period}, switchDays{period}, rentalDays{period}, pickupDays{period}, lateDays{period};
  Record reportDays{period}, monitoringDays{period};
  Record demoStaff{member}, demosOutStaff{member}, rentalStaff{member}, pickupStaff{member}, doneStaff{member};
  Record completingStaff{member};
  Record contract{user}, renting{user}, monitored{user};
  Record rented{product}, counters{{{"HIWARI", Kind::Integer}}};
  QPushButton *changing = nullptr, *listing = nullptr;

  // What the groups are made of
  QWidget *calls(Record &, const QString &caption, void (Trentarumainfrm::*act)(const Row &voucher));
  QWidget *days(Record &, const QString &caption, std::function<void()> search);
  QWidget *staff(Record &, const QString &caption, std::function<void()> search);
  QWidget *finds(Record &, const QString &column, const QString &missing);
  QWidget *readings(Record &);
  QWidget *pickups(Record &completing);
  QWidget *donePickups();
  QWidget *latePickups();
  QWidget *demoPage();
  QWidget *rentalPage();
  QWidget *runningPage();
  QWidget *monitoringPage();

  void goOn(bool (*printMenu)(QWidget *));
  void changeVoucher(const Row &);
  void completeRental(const Row &);
  void viewRental(const Row &);
  void changeDemo(const Row &);
  void completeDemo(const Row &);
  void viewVoucher(const Row &);
  void reportSelection(const Row &);

  void take(Record &);
  void turnTo(Month);
  void handMonth(Month);
  void changeRentals();
  void correctLastMonth();
  void listRentals();
  void countByDay();
};

SCREEN(Trentarumainfrm) { return Trentarumainfrm(owner).exec() == QDialog::Accepted; }

Trentarumainfrm::Trentarumainfrm(QWidget *owner) : Screen(owner, "レンタル営業MENU") {
  const QDate today = Clock::today();
  dmdata.dmTOUGETU_FIRSTDAY = now.first();
  dmdata.dmTOUGETU_ENDDAY = now.last();
  const std::pair<Record *, QDate> searches[]{
      {&demoDays, today.addDays(-3)},
      {&rentalDays, today.addDays(-3)},
      {&switchDays, today.addDays(-7)},
      {&pickupDays, today.addDays(-10)},
      {&monitoringDays, today.addDays(-10)},
      {&reportDays, today.addDays(-20)},
      {&lateDays, last.first()},
  };
  for (const auto &[days, first] : searches) {
    days->set("FIRST", first);
    days->set("LAST", today);
  }
  for (Record *staff : {&demoStaff, &demosOutStaff, &rentalStaff, &pickupStaff, &doneStaff}) {
    staff->set("SYAIN", dmdata.dmKAKU_SYAIN);
    staff->set("SYAINCODE", dmdata.dmKAKU_SYAIN_CODE);
  }
  countByDay();

  const auto mail = [this] {
    dmdata.dmSYAIN = dmdata.dmKAKU_SYAIN;
    dmdata.dmSYAINCODE = dmdata.dmKAKU_SYAIN_CODE;
    show<TMAIL_SOUFRM>(this);
  };
  QTabWidget *pages = tabs({
      {"デモ伝票作成", demoPage()},
      {"レンタル伝票新規･追加作成", rentalPage()},
      {"期間中の変更（休止・引上）", runningPage()},
      {"モニタリングMENU", monitoringPage()},
  });
  pages->setCurrentIndex(1);
  turnTo(now);
  arrange(column({
      row({note(today.toString("yyyy年M月d日　") + dmdata.dmKAKU_SYAIN), nullptr, button("メール", mail),
          closeButton()}),
      pages,
  }));
}

// A box for a voucher's number, and what is done with that voucher
QWidget *Trentarumainfrm::calls(
    Record &typed, const QString &caption, void (Trentarumainfrm::*act)(const Row &voucher)) {
  const auto call = [=, this, &typed] {
    dmdata.dmDEN_NO = typed.integer("DEN_NO");
    if (!dmdata.dmDEN_NO) throw Refused("伝票番号を入力してください。");
    (this->*act)(voucherHeader(dmdata.dmDEN_NO));
  };
  QLineEdit *number = box(typed, "DEN_NO", 8);
  onEnter(number, call);
  return row({number, button(caption, call), nullptr});
}

QWidget *Trentarumainfrm::days(Record &period, const QString &caption, std::function<void()> search) {
  return row(
      {box(period, "FIRST", 10), note("～"), box(period, "LAST", 10), button(caption, std::move(search)), nullptr});
}

QWidget *Trentarumainfrm::staff(Record &member, const QString &caption, std::function<void()> search) {
  return row({staffBox(*this, member), button(caption, std::move(search)), nullptr});
}

// A demo or rental that was just saved is ordered and printed, as it was left.
void Trentarumainfrm::goOn(bool (*printMenu)(QWidget *)) {
  const qint64 left = std::exchange(dmdata.dmHAXTUTYU_INSATU_F, 0);
  if (!left) return;
  const qint64 orders =
      connection->integer("select count(*) from HAXTUTIXYU_T where DEN_NO = :NUMBER", {{"NUMBER", dmdata.dmDEN_NO}});
  if (left == 1 && orders) show<Thaxtutixyufrm2>(this);
  printMenu(this);
}

void Trentarumainfrm::changeVoucher(const Row &voucher) {
  const qint64 stage = voucher.integer("MITUMORI_F");
  refuseAny({
      {voucher.integer("KANRIXYOU_F") == 2, "すでに納品完了されています。"},
      {voucher.integer("KENMEI_F") != 1, noRental},
      {stage < 3, "該当する伝票は、デモ伝票です。"},
      {voucher.integer("DK_F") == 2, "デモからレンタルに切り替え済み伝票です。納品完了処理を行なってください"},
  });
  dmdata.dmHAXTUTYU_INSATU_F = 0;
  if (stage == 11) show<Trenhenf>(this);
  if (stage == 12) show<Trenhenfrm2>(this);
  goOn(::show<Tinsaturenfrm>);
}

void Trentarumainfrm::completeRental(const Row &voucher) {
  refuseAny({
      {voucher.integer("KENMEI_F") != 1, noRental},
      {voucher.integer("KANRIXYOU_F") == 2, "該当する伝票は、納品完了済みです。"},
      {voucher.integer("MITUMORI_F") != 12, "該当する伝票は、まだ発注されていません。"},
  });
  show<TRENTARU_KANRIXYOU_FRM>(this);
}

void Trentarumainfrm::viewRental(const Row &voucher) {
  refuseAny({
      {voucher.integer("KENMEI_F") != 1, noRental},
      {voucher.integer("KANRIXYOU_F") == 2, "該当する伝票は、納品完了済みです。"},
  });
  viewVoucher(voucher);
}

void Trentarumainfrm::viewVoucher(const Row &voucher) {
  if (voucher.integer("KENMEI_F") != 1) throw Refused(noRental);
  if (!show<Trendenwafrm>(this)) return;
  dmdata.dmDEMOREN_F == 1 ? show<Tinsatufrm2>(this) : show<Tinsaturenfrm>(this);
}

void Trentarumainfrm::changeDemo(const Row &voucher) {
  const qint64 stage = dmdata.dmINSATU_KUBUN = dmdata.dmMATIGAI_F = voucher.integer("MITUMORI_F");
  refuseAny({
      {voucher.integer("KENMEI_F") != 1, noRental},
      {stage == 5, "伝票は、中止されています。"},
      {stage > 2, "伝票は、レンタル伝票です。"},
  });
  dmdata.dmKAKUTEI_F = 0;
  show<Tdemohenmenufrm>(this);
}

void Trentarumainfrm::completeDemo(const Row &voucher) {
  const qint64 stage = dmdata.dmINSATU_KUBUN = voucher.integer("MITUMORI_F");
  refuseAny({
      {voucher.integer("KENMEI_F") != 1, "該当する伝票は、デモ伝票ではありません。"},
      {stage == 5, "伝票は、中止されています。"},
      {voucher.integer("KANRIXYOU_F") == 2, "伝票は、納品完了済みです。"},
      {stage > 2, "伝票は、レンタル伝票みです。"},
      {stage == 1, "該当する伝票は、まだ発注されていません。"},
  });
  dmdata.dmKAKUTEI_F = 0;
  if (show<TDEMO_KANRIXYOUFRM>(this)) show<Tinsatufrm2>(this);
}

QWidget *Trentarumainfrm::demoPage() {
  const auto create = [this] {
    dmdata.dmHAXTUTYU_INSATU_F = 0;
    show<Tdemosinkifrm>(this);
    goOn(::show<Tinsatufrm2>);
  };
  const auto listOpen = [this] {
    needs(undelivered + " and MITUMORI_F = 2", {}, "すべて納品完了済みです");
    show<TDEMO_MIKANRIXYOU_FRM>(this);
  };
  const auto toChange = [this](bool (*list)(QWidget *)) {
    dmdata.dmDEN_NO = 0;
    list(this);
    if (dmdata.dmDEN_NO) demoChange.set("DEN_NO", dmdata.dmDEN_NO);
  };
  const auto listEntered = [=, this] {
    needs(inPeriod + " and MITUMORI_F < 3", within(demoDays), "期間中伝票は、ありません");
    toChange(::show<Tdemoitiranfrm>);
  };
  const auto listOfStaff = [=, this] {
    needs(inPeriod + " and MITUMORI_F < 3 and SYAINCODE = :STAFF",
        within(demoDays) + by(demoStaff, "担当が、選択されていません。"), "期間中担当者の伝票は、ありません");
    toChange(::show<TDEMO_ITIRAN_TAN_FRM>);
  };
  const auto listSwitched = [this] {
    needs(inPeriod + " and DEMO_KIRIKAE_F = 2", within(switchDays), "該当する伝票は、ありません");
    dmdata.dmDEN_NO = 0;
    show<Tdemoitirankirikaefrm>(this);
  };
  const QString out = "HIKIAGE_DATA where HIKI_F = 1 and MITUMORI_F = 2";
  const auto listOut = [=, this] {
    needs(out, {}, "現在デモ中は、ありません");
    show<TDEMOTIXYU_ITIRAN_FRM>(this);
  };
  const auto listOutOfStaff = [=, this] {
    needs(out + " and SYAIN_CODE = :STAFF", by(demosOutStaff), "担当者のデモ中伝票は、ありません");
    show<TDEMOTIXYU_TAN_FRM>(this);
  };
  return row({
      column({
          panel("デモ伝票",
              {
                  {"", button("デモ新規作成", create)},
                  {"伝票番号", calls(demoChange, "変更・レンタル切替", &Trentarumainfrm::changeDemo)},
                  {"レンタル切替済み", days(switchDays, "伝票検索", listSwitched)},
              },
              1),
          panel("デモ納品完了",
              {
                  {"伝票番号", calls(demoDelivery, "伝票呼出", &Trentarumainfrm::completeDemo)},
                  {"", button("未完了一覧", listOpen)},
              },
              1),
          panel("デモ伝票検索",
              {
                  {"伝票番号", calls(demoView, "伝票検索", &Trentarumainfrm::viewVoucher)},
                  {"期間", days(demoDays, "期間指定", listEntered)},
                  {"担当", staff(demoStaff, "期間+担当", listOfStaff)},
              },
              1),
          nullptr,
      }),
      column({
          panel("デモ中",
              {
                  {"", button("現在デモ中一覧", listOut)},
                  {"担当", staff(demosOutStaff, "担当者検索", listOutOfStaff)},
              },
              1),
          pickups(pickupStaff),
          donePickups(),
          latePickups(),
          nullptr,
      }),
      nullptr,
  });
}

QWidget *Trentarumainfrm::pickups(Record &completing) {
  const auto complete = [this] {
    needs("HIKIAGE_DATA where HIKI_F = 1", {}, "引上処理予定は、ありません");
    show<THIKIAGE_KANRIXYOU>(this);
  };
  const auto completeOfStaff = [this, &completing] {
    needs(
        "HIKIAGE_DATA where HIKI_F = 1 and SYAIN_CODE = :STAFF", by(completing), "担当者の引上処理予定は、ありません");
    show<THIKIAGE_KANRIXYOU_TANFRM>(this);
  };
  return panel("引上完了処理",
      {
          {"", button("引上完了処理（全社）", complete)},
          {"担当", staff(completing, "担当者引上完了", completeOfStaff)},
      },
      1);
}

QWidget *Trentarumainfrm::donePickups() {
  const QString done = "HIKIAGE_DATA where HIKI_F = 2 and KAKUNIN_DAY > :FIRST and KAKUNIN_DAY <= :LAST";
  const auto list = [=, this] {
    needs(done, within(pickupDays), "期間中の引上処理は、ありません");
    show<THIKIAGE_RIREKIZEN_FRM>(this);
  };
  const auto listOfStaff = [=, this] {
    needs(done + " and SYAIN_CODE = :STAFF", within(pickupDays) + by(doneStaff),
        "期間中の担当者の引上処理は、ありません");
    show<THIKIAGE_KANRIXYOURIREKITANFRM>(this);
  };
  return panel("過去の引上",
      {
          {"期間", days(pickupDays, "過去検索", list)},
          {"担当", staff(doneStaff, "担当+過去検索", listOfStaff)},
      },
      1);
}

QWidget *Trentarumainfrm::latePickups() {
  const auto list = [this] {
    needs("HIKIAGE_DATA where TIXYOUKA_F = 5 and HIKIAGE_YODAY > :FIRST and HIKIAGE_YODAY < :LAST", within(lateDays),
        "期間中の超過は、ありません。");
    show<TDEMO_RENTARU_TIXYOUKAFRM>(this);
  };
  return panel("引上予定超過", {{"期間", days(lateDays, "引上超過確認", list)}}, 1);
}

QWidget *Trentarumainfrm::rentalPage() {
  const auto create = [this] {
    dmdata.dmHAXTUTYU_INSATU_F = 0;
    show<Trentarusinkiuketukefrm>(this);
    goOn(::show<Tinsaturenfrm>);
  };
  const auto listOpen = [this] {
    needs(undelivered + " and MITUMORI_F = 12", {}, "すべて納品完了済みです");
    show<TRENTARU_MIKANRIXYOU_FRM>(this);
  };
  const auto toChange = [this](bool (*list)(QWidget *)) {
    dmdata.dmDEN_NO = 0;
    list(this);
    if (dmdata.dmDEN_NO) change.set("DEN_NO", dmdata.dmDEN_NO);
  };
  const auto listEntered = [=, this] {
    needs(inPeriod + " and MITUMORI_F > 10", within(rentalDays), "期間中伝票は、ありません");
    toChange(::show<Trentaruitiranfrm>);
  };
  const auto listOfStaff = [=, this] {
    needs(inPeriod + " and MITUMORI_F > 3 and SYAINCODE = :STAFF", within(rentalDays) + by(rentalStaff),
        "期間中担当者伝票は、ありません");
    toChange(::show<Trentaruitiran_TAN_FRM>);
  };
  const auto listContracts = [this] {
    dmdata.dmHON_CODE = contract.integer("HON_CODE");
    needs("DEN_MAIN where HON_CODE = :USER and KENMEI_F = 1 and KANRIXYOU_F = 2", {{"USER", dmdata.dmHON_CODE}},
        "選択した利用者の契約書は、ありません");
    show<TKEIYAKU_KAKUNINFRM>(this);
  };
  const auto listReports = [this] {
    needs("NINTEI_HOUKOKU where NYURIXYOKU_DAY between :FIRST and :LAST", within(reportDays),
        "期間中に報告は、ありません");
    dmdata.dmDEN_NO = 0;
    show<TNINTEI_HOUKOKU_KENFRM>(this);
    if (dmdata.dmDEN_NO) report.set("DEN_NO", dmdata.dmDEN_NO);
  };
  return row({
      column({
          panel("レンタル伝票",
              {
                  {"", button("新規作成", create)},
                  {"伝票番号", calls(change, "伝票変更", &Trentarumainfrm::changeVoucher)},
                  {"",
                      note("※納品完了処理までの間の伝票変更です。\n納品後のレンタル内容の変更は、期間中の変更で、変更し"
                           "てください。")},
              },
              1),
          panel("納品完了処理",
              {
                  {"伝票番号", calls(delivery, "伝票呼出", &Trentarumainfrm::completeRental)},
                  {"", button("未完了一覧", listOpen)},
                  {"", note("※納品完了処理をした時点で、売上に反映されます")},
              },
              1),
          panel("伝票検索",
              {
                  {"伝票番号", calls(view, "伝票呼出", &Trentarumainfrm::viewRental)},
                  {"期間", days(rentalDays, "期間検索", listEntered)},
                  {"担当", row({fixed(rentalStaff, "SYAIN", 16), button("期間+担当", listOfStaff), nullptr})},
              },
              1),
          nullptr,
      }),
      column({
          panel("契約書検索",
              {
                  {"コード", finds(contract, "HON_CODE", "コードを入力してください。")},
                  {"被保健者番号", finds(contract, "HIHOKENNNO", "被保健者番号を入力してください")},
                  {"氏名", row({fixed(contract, "NAME", 20),
                               button("利用者一覧",
                                   [this] {
                                     if (show<Thonzenkenfrm>(this)) take(contract);
                                   }),
                               nullptr})},
                  {"", button("契約検索", listContracts)},
              },
              1),
          panel("選定報告",
              {
                  {"伝票番号", calls(report, "報告作成・変更", &Trentarumainfrm::reportSelection)},
                  {"期間", days(reportDays, "期間検索", listReports)},
                  {"", note("※選定報告は、完了処理を行ってから作成してください")},
              },
              1),
          nullptr,
      }),
      nullptr,
  });
}

void Trentarumainfrm::reportSelection(const Row &voucher) {
  refuseAny({
      {voucher.integer("KENMEI_F") != 1, noRental},
      {voucher.integer("MITUMORI_F") != 12, "該当する伝票は、まだ発注されていません。"},
      {voucher.integer("KANRIXYOU_F") != 2, "まだ納品完了処理は、されていません。"},
  });
  dmdata.dmINSATU_KUBUN = 0;
  const bool written =
      connection->integer("select count(*) from NINTEI_HOUKOKU where DEN_NO = :NUMBER", {{"NUMBER", dmdata.dmDEN_NO}});
  written ? show<TSENTEI_HOUKOKU_HEN_FRM>(this) : show<TSENTEI_HOUKOKU_FRM>(this);
  if (dmdata.dmINSATU_KUBUN == 6) show<TSENTEI_IN_MENYU_FRM>(this);
}

// The user that a picker has left in the data module
void Trentarumainfrm::take(Record &into) {
  const Row card = userCard(dmdata.dmHON_CODE);
  for (const Column &c : user) into.set(c.name, card[c.name]);
}

QWidget *Trentarumainfrm::finds(Record &typed, const QString &column, const QString &missing) {
  const auto find = [=, this, &typed] {
    if (!typed.row().has(column)) throw Refused(missing, column);
    dmdata.dmHON_CODE = connection->integer(
        "select first 1 HON_CODE from HON_MASTER where " + column + " = :WANTED", {{"WANTED", typed[column]}});
    if (!dmdata.dmHON_CODE) throw Refused(noUser, column);
    take(typed);
  };
  return searching(box(typed, column, 12), find);
}

QWidget *Trentarumainfrm::readings(Record &typed) {
  const auto find = [this, &typed] {
    handUserReading(typed.text("FURIGANA"));
    if (!show<THON_FURI_SEKIFRM>(this)) return;
    take(typed);
    if (dmdata.dmSTOP_F == 1) message(userSuspended);
  };
  return searching(box(typed, "FURIGANA", 20), find);
}

QWidget *Trentarumainfrm::runningPage() {
  const auto ofOffice = [this] {
    dmdata.dmSYSETU_CODE = renting.integer("SYISETU_CODE");
    dmdata.dmSYSSETU_NME = renting.text("SISETU_NAME");
    if (!dmdata.dmSYSETU_CODE) throw Refused("先に施設を選択してください", "SISETU_NAME");
    if (show<ThonTfrm>(this)) take(renting);
  };
  const auto resume = [this] {
    handMonth(now);
    needs("HON_MASTER where STOP_F = 1", {}, "休止中の利用者は、いません.");
    show<THON_KIXYUSIFRM>(this);
  };
  const auto toLastMonth = [this] {
    const Row cycle = control();
    refuseAny({
        {cycle.integer("SIME_F") == 2, "前月提供分修正期間は終了しました。経理に申出を行再申請で修正してください"},
        {cycle.integer("ZEN_KAKU_F") != 2, "前月提供内容は確定されていません。"},
    });
    turnTo(last);
  };
  const auto listByDay = [this] {
    if (!counters.integer("HIWARI")) throw Refused("日割は、ありません");
    show<THIWARI_KAKUNIN_FRM>(this);
    countByDay();
  };
  const auto pickProduct = [this] {
    static_cast<ProductBlock &>(dmdata) = {};
    dmdata.dmSENTAKU_F = 0;
    dmdata.dmKENMEI_F = 1;
    show<Tservise_tfrm>(this);
    if (dmdata.dmSENTAKU_F != 1) return;
    ::take(rented, 0,
        {{"SYOHIN_CODE", &dmdata.dmSYOHIN_CODE}, {"HINMEI", &dmdata.dmHINMEI}, {"KATASIKI", &dmdata.dmKATASIKI},
            {"SERVICE_NAME", &dmdata.dmSERVICE_NAME}});
  };
  const auto listRenting = [this] {
    if (!rented.integer("SYOHIN_CODE")) throw Refused("先に商品を選択してください");
    handMonth(now);
    dmdata.dmTAN_H_F = 1;
    dmdata.dmSENTAKU_F = 3;
    dmdata.dmSYOHIN_CODE = rented.integer("SYOHIN_CODE");
    needs("RENTARU_TYU where SYOHIN_CODE = :PRODUCT and HAJIME <= :LAST and OWARI >= :FIRST",
        {{"PRODUCT", rented["SYOHIN_CODE"]}, {"FIRST", now.first()}, {"LAST", now.last()}},
        "選択した商品は、現在レンタルされていません");
    show<TGENZAIRENTARUSYOUHIN_FRM>(this);
  };
  return row({
      column({
          panel("利用者のレンタル内容",
              {
                  {"事業者",
                      row({officeBox(*this, renting, "SISETU_NAME", "SYISETU_CODE"), button("▼", ofOffice), nullptr})},
                  {"コード", finds(renting, "HON_CODE", "コードを入力してください。")},
                  {"被保健者番号", finds(renting, "HIHOKENNNO", "被保健者番号を入力してください")},
                  {"振り仮名", readings(renting)},
                  {"氏名", row({fixed(renting, "NAME", 20),
                               button("利用者一覧",
                                   [this] {
                                     if (show<Thonzenkenfrm>(this)) take(renting);
                                   }),
                               nullptr})},
                  {"", row({button("当月", [this] { turnTo(now); }), button("前月", toLastMonth), nullptr})},
                  {"", changing =
                           button("レンタル内容変更", [this] { month == now ? changeRentals() : correctLastMonth(); })},
                  {"", listing = button("現在レンタル中一覧", [this] { listRentals(); })},
              },
              1),
          panel("休止・日割",
              {
                  {"", button("レンタル休止中再開", resume)},
                  {"日割", row({fixed(counters, "HIWARI", 5), button("日割確認", listByDay), nullptr})},
              },
              1),
          nullptr,
      }),
      column({
          pickups(completingStaff),
          donePickups(),
          latePickups(),
          panel("レンタル中の商品",
              {
                  {"商品", row({fixed(rented, "SYOHIN_CODE", 8), button("商品検索", pickProduct), nullptr})},
                  {"品名", fixed(rented, "HINMEI", 34)},
                  {"型式", fixed(rented, "KATASIKI", 34)},
                  {"サービス名", fixed(rented, "SERVICE_NAME", 34)},
                  {"", button("利用者検索･変更", listRenting)},
              },
              1),
          nullptr,
      }),
      nullptr,
  });
}

void Trentarumainfrm::turnTo(Month m) {
  month = m;
  const QString which = (m == now ? "当月" : "前月") + m.text();
  changing->setText(which + (m == now ? "実績分　レンタル内容変更" : "提供分　レンタル内容変更"));
  listing->setText(which + (m == now ? "実績一覧　現在レンタル中" : "提供一覧"));
}

void Trentarumainfrm::handMonth(Month month) {
  dmdata.dmKAIGONINTEI_DAY1 = now.first();
  dmdata.dmKAIGONINTEI_DAY2 = now.last();
  dmdata.dmKIKAN_DAY1 = last.first();
  dmdata.dmKIKAN_DAY2 = last.last();
  dmdata.dmM_NEN = now.year;
  dmdata.dmM_TUKI = now.month;
  dmdata.dmNEN = month.year;
  dmdata.dmTUKI = month.month;
}

void Trentarumainfrm::changeRentals() {
  refuseAny({
      {control().day("DAY") < now.first(),
          "経理MENUで前月分レンタル内容が、確定されていません経理の方で前月内容を確定してください。"},
      {!renting.row().has("NAME"), "利用者を選択してください。", "FURIGANA"},
  });
  dmdata.dmHON_CODE = renting.integer("HON_CODE");
  needs("RENTARU_TYU where HON_CODE = :USER and HAJIME <= :LAST and OWARI >= :FIRST",
      {{"USER", dmdata.dmHON_CODE}, {"FIRST", now.first()}, {"LAST", now.last()}},
      "当月期間のレンタルは、ありません。");
  dmdata.dmSENTAKU2_F = 0;
  show<Trentarugensyohinfrm>(this);
  if (dmdata.dmSENTAKU2_F == 1) show<TRIYOURIXYOUKINFRM>(this);
}

void Trentarumainfrm::correctLastMonth() {
  const Row cycle = control();
  refuseAny({
      {cycle.day("M_DAY") > now.first(),
          "前月提供分修正期間は終了しました。経理に申出て再申請で修正内容を変更してください"},
      {!renting.row().has("NAME"), "利用者を選択してください。", "FURIGANA"},
      {cycle.day("DAY") < now.first(),
          "前月レンタル内容が、確定されていません。経理に前月内容を確定してもらってください"},
  });
  handMonth(month);
  dmdata.dmHON_CODE = renting.integer("HON_CODE");
  dmdata.dmDEN_NO = connection->integer(R"(
      select NO_ID from SERVICE_MASTER
      where HON_CODE = :USER and NEN = :NEN and TUKI = :TUKI and M_NEN = :M_NEN and M_TUKI = :M_TUKI)",
      {{"USER", dmdata.dmHON_CODE}, {"NEN", last.year}, {"TUKI", last.month}, {"M_NEN", now.year},
          {"M_TUKI", now.month}});
  if (!dmdata.dmDEN_NO) throw Refused("利用者のレンタル実績は、ありません");
  dmdata.dmSENTAKU_F = 0;
  show<TSAISEIKYUFRM>(this);
  if (dmdata.dmSENTAKU_F == 5) show<TREN_HIKI_MENU_FRm>(this);
}

void Trentarumainfrm::listRentals() {
  if (control().day("DAY") < now.first().addDays(-1))
    throw Refused("経理MENUで前月分レンタル内容が、確定されていません経理の方で前月内容を確定してください。");
  handMonth(month);
  if (month != now) return void(show<Tservice_HENFRM>(this));
  dmdata.dmSAISEIKYU_KUBUN = 2;
  dmdata.dmTAN_H_F = 1;
  dmdata.dmSENTAKU_F = 3;
  show<Tservice_mainFRM>(this);
}

void Trentarumainfrm::countByDay() {
  counters.set("HIWARI",
      connection->integer(
          "select count(distinct HON_CODE) from RENTARU_TYU where HIWARI_F = 2 and HAJIME <= :LAST and OWARI >= :FIRST",
          {{"FIRST", now.first()}, {"LAST", now.last()}}));
}

QWidget *Trentarumainfrm::monitoringPage() {
  const auto create = [this] {
    dmdata.dmHON_CODE = monitored.integer("HON_CODE");
    if (!dmdata.dmHON_CODE) throw Refused("利用者を選択してください。", "HON_CODE");
    needs("RENTARU_TYU where HON_CODE = :USER and HAJIME <= :LAST and OWARI >= :FIRST",
        {{"USER", dmdata.dmHON_CODE}, {"FIRST", now.first()}, {"LAST", now.last()}},
        "当月期間のレンタルは、ありません。");
    dmdata.dmSENTAKU2_F = 0;
    show<TMONITARING_MASTER_FRM>(this);
    if (dmdata.dmSENTAKU2_F == 5) show<TMONITARING_INFRM>(this);
  };
  const auto changeRecord = [this] {
    dmdata.dmDEN_NO = monitoring.integer("DEN_NO");
    needs("MONITARING_MASTER where NO_ID = :NUMBER", {{"NUMBER", dmdata.dmDEN_NO}},
        "該当する番号のモニタリング記録は、ありません");
    dmdata.dmSENTAKU2_F = 0;
    show<TMONITARING_MASTER_HEN_FRM>(this);
    if (dmdata.dmSENTAKU2_F == 5) show<TMONITARING_INFRM>(this);
  };
  const auto list = [this] {
    within(monitoringDays);
    show<TMONITARING_KEN_FRM>(this);
  };
  return row({
      column({
          panel("モニタリング作成",
              {
                  {"コード", finds(monitored, "HON_CODE", "コードを入力してください。")},
                  {"振り仮名", readings(monitored)},
                  {"氏名", row({fixed(monitored, "NAME", 20),
                               button("利用者一覧",
                                   [this] {
                                     if (show<Thonzenkenfrm>(this)) take(monitored);
                                   }),
                               nullptr})},
                  {"被保険者番号", fixed(monitored, "HIHOKENNNO", 12)},
                  {"", button("モニタリング作成", create)},
                  {"", note("※現在レンタルしている利用者のみモニタリングが、作成できます")},
              },
              1),
          nullptr,
      }),
      column({
          panel("変更・検索",
              {
                  {"番号", row({box(monitoring, "DEN_NO", 8), button("モニタリング変更", changeRecord), nullptr})},
                  {"期間", days(monitoringDays, "モニタリング検索", list)},
              },
              1),
          nullptr,
      }),
      nullptr,
  });
}
