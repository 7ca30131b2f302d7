// A user's rentals of this month on one screen: to change, suspend, resume and end them, or only to look.
#include <QScopedValueRollback>

#include "activity/mail.h"
#include "app/carried.h"
#include "app/code_names.h"
#include "app/masters/chosen.h"
#include "app/open_record.h"
#include "app/working_dates.h"
#include "changing.h"
#include "customers/month_end.h"
#include "customers/user.h"
#include "doors.h"
#include "month_dialogs.h"
#include "platform/forms/soon.h"
#include "platform/print/preview.h"
#include "rentals_paper.h"
#include "vouchers/charge.h"
#include "vouchers/line.h"
#include "vouchers/line_dialog.h"
#include "vouchers/voucher_form.h"

bool decide(QWidget *owner, RunningRentals &r, Decision::What what) {
  refuseAny({{what == Decision::Resume && !r.wasAway(), "休止処理が、されていません。"}});
  r.requireLines();
  const auto dialog = what == Decision::Suspend  ? show<Tnyuinfrm>
                      : what == Decision::Resume ? show<Ttaiinfrm>
                                                 : show<Trensyurixyoufrm1>;
  return decideBy(dialog, owner, r, what);
}

namespace {
enum class Use { Change, Show };

class CurrentRentals : public Screen {
public:
  CurrentRentals(QWidget *owner, Use);

private:
  RunningRentals r{dmdata.dmHON_CODE};
  Record &card = r.card;
  Grid *grid = nullptr;

  QWidget *top();
  QWidget *personPanel();
  QWidget *insurancePanel();
  QWidget *paymentPage();
  QWidget *statePanel();
  QWidget *linesPart();
  QLabel *alarm(std::function<QString()> text);
  QString state() const;

  void openCard(Link::To, const QString &column, const QString &missing = {});
  void openLine(int line);
  void decide(Decision::What);
  void print();
  void close();
};

QString titleOf(Use use) {
  return (use == Use::Change ? "レンタル当月変更(" : "レンタル当月確認(") + Month::current().text() +
         "実績分)";
}

CurrentRentals::CurrentRentals(QWidget *owner, Use use) : Screen(owner, titleOf(use)) {
  onlyShows = use == Use::Show;
  r.tell = [this](const QString &what) { message(what); };
  r.asks = [this](const QString &question, const QString &yes, const QString &no) {
    return asks(question, yes, no);
  };
  if (onlyShows && r.days.isNew(0)) r.days.set("NIXTUSUU", {});  // none were recorded
  for (int i = 0; onlyShows && i < r.lines.size(); ++i)
    if (r.lines[i].integer("END_F") == LineEnd::Ended && r.lines[i].has("HIKIAGE_DAY") &&
        r.lines[i].integer("HIKIAGE_F") == PickupNote::Due)
      r.lines.set(i, "KEIZOKUKUBUN", "引上確認");
  QWidget *head = top(), *person = row({personPanel(), insurancePanel()});
  QWidget *pages = tabs({{"基本情報", person}, {"生活保護・支払", paymentPage()}});
  pages->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
  QWidget *dates = statePanel(), *lines = linesPart(), *all = column({head, pages, dates, lines});
  static_cast<QVBoxLayout *>(all->layout())->setStretchFactor(lines, 1);
  arrange(all);
  resize(1340, 760);  // every column of the lines, as far as the screen goes
  grid->selectRow(0);
  grid->setFocus();
  if (const Row typed = dmdata.line; typed.columns && typed.columns->value(0).table == card.table)
    soon(this, [this, typed] {
      guarded([&] {
        for (const Column &c : *typed.columns) card.set(c.name, typed[c.name]);
      });
    });
}

QLabel *CurrentRentals::alarm(std::function<QString()> text) {
  auto *l = new QLabel(this);
  l->setStyleSheet("color: #B3261E");
  for (RowSet *rows : std::initializer_list<RowSet *>{&card, &r.lines})
    follow(*rows, l, [=] { l->setText(text()); });
  return l;
}

QString CurrentRentals::state() const {
  const bool suspended = card.integer("STOP_F") == Suspension::Suspended;
  const bool sinceThisMonth = card.day("RENTARU_KIYUSI_DAY") >= r.month().first();
  if (onlyShows)
    return !suspended ? "" : sinceThisMonth ? "当月休止開始(請求あり）" : "現在休止中(請求なし）";
  if (card.integer("REN_F") == Renting::Ended) return "レンタル終了";
  if (suspended) return sinceThisMonth ? "休止継続中(当月休止開始）" : "休止継続中(当月以前休止開始）";
  const bool resumed =
      card.integer("STOP_F") == Suspension::Resumed && card.day("RENTARU_SAIKAI_DAY") >= r.month().first();
  return resumed ? "レンタル再開" : "";
}

QWidget *CurrentRentals::top() {
  return row({
      onlyShows ? closeButton() : button("閉じる", [this] { close(); }),
      button("印刷", [this] { print(); }),
      button("利用者", [this] { openCard(Link::User, "HON_CODE"); }),
      button("事業者", [this] { openCard(Link::Office, "SYISETU_CODE", "施設が、選択されていません。"); }),
      button("ケアマネ",
          [this] { openCard(Link::CareManager, "KEA_KODE", "ケアマネが、選択されていません。"); }),
      button("メール", [this] { mailAboutRunningRentals(this, concerned(card.row())); }),
      alarm([this] { return state(); }),
      alarm([this] { return onlyShows ? QString() : r.deficiency(); }),
      nullptr,
      fixed(card, "HON_CODE", 7),
      fixed(card, "NAME", 20),
      captioned("担当", staffBox(*this, card)),
  });
}

QWidget *CurrentRentals::personPanel() {
  return panel(
      "利用者", {
                    {"氏名", box(card, "NAME", 22)},
                    {"性別", choice(card, "SEIBETU_F", sexes())},
                    {"生年月日", row({box(card, "BIRTHDAY"), fixed(card, "AGE", 3), note("歳"), nullptr})},
                    {"電話", box(card, "TEL", 14)},
                    {"〒", postal(card, "YUBIN")},
                    {"携帯", box(card, "KEITAITEL", 14)},
                    {"住所", box(card, "ADDRESS", 46), 2},
                    {"建物名", box(card, "TATEMONO", 46), 2},
                    {"事業者名", officeBox(*this, card, "SISETU_NAME", "SYISETU_CODE"), 2},
                    {"ケアマネ", careManagerBox(*this, card, "KEA_NAME", "KEA_KODE", "SYISETU_CODE"), 2},
                });
}

QWidget *CurrentRentals::insurancePanel() {
  const Choices remarks = userRemarks();
  return panel("介護保険",
      {
          {"費用負担", choice(card, "HIYOU_F", payers())},
          {"保険負担率",
              row({box(card, "HOKEN_RITU", 3),
                  note(onlyShows ? "%" : QString("%　変更は%1月分から").arg(r.month().month)), nullptr})},
          {"介護認定", choice(card, "NINTEI_F", careLevels())},
          {"認定区分", choice(card, "NIN_SINSEI_F", certificationStates())},
          {"認定期間",
              row({box(card, "KAIGONINTEI_DAY1"), note("～"), box(card, "KAIGONINTEI_DAY2"), nullptr}), 2},
          {"保険者", choice(card, "HOKENNO", insurerNames(), 14)},
          {"被保険番号", box(card, "HIHOKENNNO", 11)},
          {"計画単位", box(card, "GENDO_TANI", 8, Look::Amount)},
          {"介護・予防", fixed(card, "YOBOU", 20)},
          {"ケアプラン", choice(card, "KEAPLAN_SAKUSEI_F", carePlanMakers()), 2},
          {"備考1", choice(card, "BI_CODE1", remarks, 14)},
          {"備考2", choice(card, "BI_CODE2", remarks, 14)},
      });
}

QWidget *CurrentRentals::paymentPage() {
  QWidget *funds = panel("生活保護",
      {
          {"生活保護", choice(card, "SEIKATUHOGO_F", publicAssistance())},
          {"負担者番号", box(card, "FUTANSYA_NO", 9)},
          {"受給者番号", box(card, "JIXYUKIXYUUSYA_NO", 8)},
          {"公費負担率1", box(card, "KOUHI_RITU1", 3)},
          {"公費負担率2", box(card, "KOUHI_RITU2", 3)},
      },
      1);
  QWidget *payer = panel("支払先",
      {
          {"コード", fixed(card, "SHON_CODE", 7)},
          {"氏名", box(card, "SNAME", 22)},
          {"電話", box(card, "STEL", 14)},
          {"〒", postal(card, "SYUBIN")},
          {"住所", box(card, "SADDRESS", 36)},
          {"建物名", box(card, "STATEMONO", 36)},
      },
      1);
  const auto pickBank = [this] {
    searchBank(*this, card, {"BANK_CODE", "GINKOU_MEI", "BANK_SITENCODE", "GINKOU_SYUTENMEI"});
  };
  const auto bank = [&] {
    QLineEdit *name = picked(card, "GINKOU_MEI", pickBank, 20);
    if (!onlyShows) name->setFocusPolicy(Qt::ClickFocus);
    QPushButton *search = aside("銀行検索", pickBank);
    if (onlyShows) search->hide();
    return row({name, fixed(card, "BANK_CODE", 4), search, nullptr});
  };
  QWidget *payment = panel("利用者支払内容",
      {
          {"支払い方法", choice(card, "SIHARA_F", paymentWays())},
          {"集金日・引落日（翌月）", choice(card, "SYUKIN", paydays(), 5)},
          {"銀行名", bank()},
          {"支店名", row({box(card, "GINKOU_SYUTENMEI", 20),
                         captioned("支店番号", box(card, "BANK_SITENCODE", 4)), nullptr})},
          {"口座種類", row({choice(card, "GINKOU_YOKINSYURUI", texts({"普通", "当座"})),
                           captioned("口座番号", box(card, "GINKOU_KOUZANO", 10)), nullptr})},
          {"口座名", box(card, "KOZA_NAME", 30)},
      },
      1);
  return row({funds, payer, payment});
}

QWidget *CurrentRentals::statePanel() {
  return panel("終了・休止・再開",
      {
          {"開始日", fixed(card, "RENTARU_KAISI_DAY")},
          {"終了日", fixed(card, "RENTARU_END_DAY")},
          {"終了理由", fixed(card, "SYURIYORIYU", 24)},
          {"当月サービス日数", row({box(r.days, "NIXTUSUU", 3), note("日間"), nullptr})},
          {"休止日", fixed(card, "RENTARU_KIYUSI_DAY")},
          {"再開日", fixed(card, "RENTARU_SAIKAI_DAY")},
          {"休止理由", fixed(card, "KIXYUSI_RIYU", 24)},
          {"次回6ヶ月点検日", box(card, "TENKEN_YOTEIDAY")},
      },
      4);
}

QWidget *CurrentRentals::linesPart() {
  static const QList<Field> totals{{"合計単位", "TANI2"}, {"合計売上", "M_KINGAKU"}, {"内税", "UTI_ZEI"},
      {"外税", "SOTO_ZEI"}, {"税額", "M_ZEIGAKU"}, {"税込売上合計", "M_SEIKYU"},
      {"国保請求額", "KOKUHO_SEIKYU"}, {"公費請求額", "KOUHI_SEIKYU"}, {"利用者請求額", "RIYOUSA_SEIKYU"},
      {"仕入合計", "M_SIIREGAKU"}, {"利益合計", "M_RIEKI"}};
  const Choices reasons = texts({"レンタル終了（解約）のため", "レンタル休止のため", "レンタル期間変更のため",
      "レンタル商品変更のため", "レンタル単価変更のため", "レンタル商品終了のため"});
  const auto amount = [](const QString &caption, const QString &column, int width = 7) {
    return Field{caption, RunningRentals::charged + column, width, Look::Amount};
  };
  r.lines.fields = {{"備考", "KEIZOKUKUBUN", onlyShows ? 8 : 4}, {"開始・終了", "DAY2", 14},
      {"期間", RunningRentals::charged + "RENTARU_KIKAN_F", 4, Look::Plain, chargedPeriods},
      {"費用負担", "HIYOU", 8}, {"商コード", "SYOHIN_CODE", 8}, {"サービス名", "SERVICE_NAME", 24},
      {"品名", "HINMEI", 25}, amount("単位", "TANI2", 5), amount("売上", "M_KINGAKU", 6),
      amount("税額", "M_ZEIGAKU", 5), amount("請求額", "M_SEIKYU", 6), amount("利益", "M_RIEKI", 6),
      amount("国保請求", "KOKUHO_SEIKYU", 8), amount("公費請求", "KOUHI_SEIKYU", 8),
      amount("利用者請求", "RIYOUSA_SEIKYU", 10)};
  QList<QWidget *> all;
  if (onlyShows) {
    r.lines.fields.insert(8, {"数量", "M_SURIXYOU", 4, Look::Amount});
    r.lines.fields.insert(5, {"サービスコード", "SERVISE_CODE", 13});
  } else {
    r.lines.fields.insert(3, {"日割", "HIWARI_F", 4, Look::Plain, {{Proration::ByDay, "日割"}}});
    r.lines.fields.prepend({"確認", "kakunin", 4, Look::Plain, lineOks});
    all << row({button("全休止", [this] { decide(Decision::Suspend); }),
        button("全再開", [this] { decide(Decision::Resume); }),
        button("全終了", [this] { decide(Decision::End); }), note(r.endedLastMonth()), nullptr,
        captioned("差額発生理由", choice(r.difference, "RIYUU", reasons))});
  }
  grid = table(r.lines);
  grid->rowsWanted = 5;
  grid->opened = [this](int line) { guarded([&] { openLine(line); }); };
  return column(all << grid << row({nullptr, lineSums(*this, r.lines, totals, RunningRentals::charged)}));
}

void CurrentRentals::openCard(Link::To whose, const QString &column, const QString &missing) {
  refuseAny({needs(card, column, missing)});
  openRecord(this, {whose, card.integer(column)});
  card.catchUp(userCard(card.integer("HON_CODE")));
}

void CurrentRentals::openLine(int line) {
  handLine(r, line);
  if (onlyShows) return void(show<Trentanhenkoudenfrm>(this));
  if (!show<Trentanhenkoufrm>(this)) return;
  r.takeLine(line, dmdata.line);
  goToAwaitingOk(*grid, r);
}

void CurrentRentals::decide(Decision::What what) {
  if (::decide(this, r, what)) goToAwaitingOk(*grid, r);
}

void CurrentRentals::print() {
  if (!onlyShows) card.checkAll();
  preview(this, rentalsPaper(r, onlyShows ? RentalsPaper::View : RentalsPaper::Change));
}

void CurrentRentals::close() {
  goToAwaitingOk(*grid, r);
  refuseAny(
      {{r.awaitingOk() >= 0, "商品の個別OK確認を実施していない商品があります。" + howToConfirm, "kakunin"}});
  save([&](Transaction &t) { r.write(t); });
}
}  // namespace

SCREEN(Trentarugensyohinfrm) {
  const Cycle cycle = Cycle::read();
  if (cycle.openMonth() < Month::current())
    if (const List starts = startsToCorrect(dmdata.dmHON_CODE); countOf(starts)) return list(owner, starts);
  cycle.requireLastMonthConfirmed();
  return CurrentRentals(owner, Use::Change).exec() == QDialog::Accepted;
}

bool mayChangeRentals(qint64 HON_CODE) {
  return Cycle::read().openMonth() == Month::current() && RunningRentals(HON_CODE).lines.size();
}

void correctCard(Screen &owner, qint64 HON_CODE, const Parameters &corrected, Month since) {
  if (!mayChangeRentals(HON_CODE))
    return void(owner.write([&](Transaction &t) { correctAtOnce(t, HON_CODE, corrected, since); }));
  Record card("HON_MASTER");
  card.load("select * from HON_MASTER where HON_CODE = :USER", {{"USER", HON_CODE}});
  QList<Column> columns;
  QList<Value> values;
  for (const auto &[column, value] : corrected) {
    columns << card.column(column);
    values << value;
  }
  const QScopedValueRollback typed(dmdata.line, rowsOf(columns, {values})[0]);
  dmdata.dmHON_CODE = HON_CODE;
  if (show<Trentarugensyohinfrm>(&owner))
    owner.write([&](Transaction &t) { correctKept(t, card, corrected, since); });
}

SCREEN(Trentarugen_DENFRM) {
  CurrentRentals(owner, Use::Show).exec();
  return false;
}
