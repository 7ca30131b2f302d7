// The voucher of a rental: new, changed, shown and deleted.
#include <QScopedValueRollback>

#include "app/dm_data.h"
#include "app/goods.h"
#include "doors.h"
#include "rental.h"
#include "rental/delivery/beginning.h"
#include "rental/exchange.h"
#include "rental/lines/doors.h"
#include "vouchers/areas.h"
#include "vouchers/later.h"

// Takes in a rental: a new voucher, for a user who has a card or gets one with it.
SCREEN(Trentarusinkiuketukefrm) {
  const VoucherForm rental{
      .title = "レンタル（新規）",
      .open =
          [](Voucher &v) {
            v.start(Business::Rental, "レンタル");
            v.header.set("HIWARI_F", Proration::None);
          },
      .rules = rentalRules + VoucherRules{assistanceOrSelfPay, startWithDelivery, inspectionsByDelivery,
                                 deliveryNeedsAddress},
      .days = rentalDays() << firstRentalDay(),
      .takesUser = true,
      .header = rentalHeader,
      .lines = lentLines,
      .totals = lentTotals,
      .add = {show<Trensyoufrm>, lineRefusals},
      .change = {show<Trensyoufrm>, changeRefusals},
      .removeCaption = "商品削除",
      .tools = {planWarning},
      .endings = rentalEndings(),
  };
  return editVoucher(owner, rental);
}

// Changes a rental voucher that isn't ordered yet. It stays
// with its user, whose data come afresh from the card.
static void openToChange(Voucher &v) {
  v.open(dmdata.dmDEN_NO);
  bringUpToDate(v);
}

SCREEN(Trenhenf) {
  const VoucherForm rental{
      .title = "レンタル変更（発注前）",
      .open = openToChange,
      .rules = rentalRules + VoucherRules{startWithDelivery, inspectionsByDelivery},
      .days = rentalDays() << firstRentalDay(),
      .header = rentalHeader,
      .lines = lentLines,
      .totals = lentTotals,
      .add = {show<Trensyoufrm>, lineRefusals},
      .change = {show<Trensyoufrm>, changeRefusals},
      .removeCaption = "商品削除",
      .tools = {planWarning},
      .endings = rentalEndings(),
  };
  return editVoucher(owner, rental);
}

// Changes an ordered rental until it is delivered. What was
// ordered is confirmed or taken off, and more is ordered.
static QList<Case> additionRefusals(const Voucher &v) {
  QList<Case> all = lineRefusals(v);
  const QStringList settled{"HAISOU_F", "RENTARU_KAISIDAY", "REN_SYOU_KAISI_DAY"};
  all.removeIf([&](const Case &c) { return settled.contains(c.column); });
  return all;
}

// Its confirmation asks for both. What is added once the others were due comes when it is rented.
static void deliverWithVoucher(Voucher &v, int line) {
  v.lines.copy(line, v.header.row(), {{"NOUHIN_DAY", "NOUHIN_DAY"}, {"NOHIN_TIME", "NOHIN_TIME"}});
  if (const QDate today = Clock::today(); v.lines[line].day("NOUHIN_DAY") < today)
    v.lines.set(line, "NOUHIN_DAY", qMax(today, v.lines[line].day("RENTARU_KAISIDAY")));
  if (v.lines[line]["RENTARU_KAISIDAY"] != v.header["REN_SYOU_KAISI_DAY"])
    v.lines.set(line, "KAKUNIN", "確認");
}

static QWidget *awaitedOks(VoucherScreen &s) {
  auto *l = new QLabel(&s);
  s.follow(s.v.lines, l, [l, &s] {
    const auto marked = std::ranges::count_if(s.v.lines.all(), having("kakunin", LineOk::Awaited));
    l->setText(marked ? QString("確認 %1件").arg(marked) : QString());
  });
  return l;
}

static void firstRentalByStart(Voucher &v) {
  v.header.rule("REN_SYOU_KAISI_DAY", [&v] {
    if (!v.isLoading()) moveFirstRental(v, v.header.day("REN_SYOU_KAISI_DAY"));
  });
}

SCREEN(Trenhenfrm2) {
  dmdata.dmHAXTUTYU_INSATU_F = AfterSave::Nothing;
  const Ending saved{"印刷・終了", [](Transaction &t, Voucher &v) { changeOrdered(t, v, rentalWriting); },
      [] { dmdata.dmHAXTUTYU_INSATU_F = AfterSave::OrderAndPrint; }};
  const VoucherForm rental{
      .title = "レンタル発注済変更",
      .open = openToChange,
      .rules = rentalRules + VoucherRules{assistanceOrSelfPay, firstRentalByStart, askWhatHasCome,
                                 startWithDelivery, inspectionsByDelivery},
      .days = rentalDays(),
      .onlyShown = {"RENTARU_KAISIDAY"},
      .header = rentalHeader,
      .lines = lentLines,
      .totals = lentTotals,
      .add = {.dialog = show<Ttanhaxtutixyuufrmsin>,
          .refusals = additionRefusals,
          .then = deliverWithVoucher},
      .change = {.dialog = show<Ttanhaxtutixyuufrm2>, .refusals = changeRefusals, .starts = startOnceStored},
      .removeCaption = "商品取消",
      .tools = {awaitedOks, planWarning},
      .endings = {saved},
  };
  return editVoucher(owner, rental);
}

// Shows a rental or demo voucher; nothing in it can be changed.
static void openToShow(Voucher &v) {
  v.lines.compute("kind", Kind::Text, [](const Row &line) -> Value {
    const qint64 stage = line.integer("MITUMORI_F");
    return stage >= Stage::Made ? "レンタル" : stage && stage <= Stage::DemoOrdered ? "デモ" : "";
  });
  v.open(dmdata.dmDEN_NO);
  readUnits(v);
  if (v.header.integer("KANRIXYOU_F") != Progress::Completed)
    v.header.set("KANRIXYOU_DAY", {});  // planned, not done
}

static QList<Field> lines() {
  QList<Field> all = lentLines;
  all.insert(4, {"数量", "M_SURIXYOU", 5, Look::Amount});
  all.insert(1, {"商品コード", "SYOHIN_CODE", 10});
  all.prepend({"区分", "kind", 8});
  return all;
}

static QWidget *header(VoucherScreen &s) {
  Record &h = s.v.header;
  QWidget *dates = s.panel("",
      {
          {"納品完了日", s.box(h, "KANRIXYOU_DAY")},
          {"引上予定日", s.row({s.box(h, "HIKIAGE_DAY"), s.box(h, "HIKIAGE_TIME", 8)})},
          {"認定開始", s.row({s.box(h, "NINTEI_NEN", 4), s.note("年"), s.box(h, "NINTEI_TUKI", 2),
                           s.note("月"), nullptr})},
      },
      3);
  return s.column({rentalHeader(s), dates});
}

static VoucherForm view(const QString &title, const QString &stage) {
  return {
      .title = title,
      .stage = stage,
      .open = openToShow,
      .onlyShows = true,
      .header = header,
      .lines = lines(),
      .totals = lentTotals,
      .change = {show<TrensyouDENfrm>},
      .endings = {{"印刷・終了"}},
  };
}

SCREEN(Trendenwafrm) {
  const Row voucher = voucherHeader(dmdata.dmDEN_NO);
  const qint64 stage = voucher.integer("MITUMORI_F");
  const bool demo = stage <= Stage::DemoOrdered,
             completed = voucher.integer("KANRIXYOU_F") == Progress::Completed;
  static const QHash<qint64, QString> stages{
      {Stage::DemoMade, "デモ見積中"},
      {Stage::DemoOrdered, "デモ発注済み"},
      {Stage::Made, "レンタル見積中"},
      {Stage::Ordered, "レンタル発注済み"},
      {Stage::Cancelled, "中止"},
  };
  dmdata.dmDEMOREN_F = demo ? LastShown::Demo : LastShown::Rental;

  const QString title = stage == Stage::Cancelled ? "デモ・レンタル伝票確認用"
                        : demo                    ? "デモ伝票内容確認"
                                                  : "レンタル伝票内容確認";
  return editVoucher(
      owner, view(title, stage == Stage::Ordered && completed ? "納品完了済み" : stages.value(stage)));
}

SCREEN(TKEIYAKUDENWA) {
  VoucherForm contract = view("レンタル契約内容確認", {});
  contract.open = [](Voucher &v) {
    openToShow(v);
    v.lines.load("select * from DEN_SUB_KEIYAKU where DEN_NO = :NUMBER order by SUBINDEX",
        {{"NUMBER", v.header["DEN_NO"]}});
  };
  contract.lines.removeIf([](const Field &f) { return f.name == "kakunin"; });
  contract.tools = {[](VoucherScreen &s) { return s.note("この内容は、納品完了時点の内容です。"); }};
  return editVoucher(owner, contract);
}

// Deletes a rental or demo that was not completed, in two steps.
static QWidget *confirmation(VoucherScreen &s) {
  QPushButton *confirm = s.button("削除確認", [&s] {
    s.v.header.set("confirmation", "削除確認");
    s.end->setFocus();
  });
  const bool out = Goods::ofVoucher(s.v.header["DEN_NO"]).areOut();
  const QScopedValueRollback typed(s.onlyShows, false);
  return s.row({confirm, s.box(s.v.header, "confirmation", 9),
      s.note(out ? "デモ商品が、利用者宅にあります。削除すると、デモ引上予定に戻ります。" : "")});
}

SCREEN(Trendenwasakujixyofrm) {
  const Row voucher = voucherHeader(dmdata.dmDEN_NO);
  refuseDelivered(voucher);
  const qint64 stage = voucher.integer("MITUMORI_F");
  const bool demo = stage == Stage::DemoMade || stage == Stage::DemoOrdered;
  const bool rental =
      stage == Stage::Made || (stage == Stage::Ordered && voucher.integer("KANRIXYOU_F") == Progress::Open);
  if (demo || rental) dmdata.dmDEMOREN_F = demo ? LastShown::Demo : LastShown::Rental;
  const QString title = demo ? "デモ伝票削除" : rental ? "レンタル伝票削除" : "デモ・レンタル伝票削除";
  const bool made = stage == Stage::DemoMade || stage == Stage::Made;
  VoucherForm deletion = view(title, made ? "作成中" : demo || rental ? "発注済" : "");
  deletion.open = [](Voucher &v) {
    v.header.keep("confirmation", Kind::Text);
    openToShow(v);
  };
  deletion.tools = {confirmation};
  deletion.startsAt = "confirmation";
  const auto unconfirmed = [](const Voucher &v) -> QList<Case> {
    return {needs(v.header, "confirmation", "削除確認ボタンを押してください")};
  };
  deletion.endings = {{.caption = "削除", .write = deleteRental, .refusals = unconfirmed}};
  return editVoucher(owner, deletion);
}
