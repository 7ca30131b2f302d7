// The one screen of all corrections: the record and its lines, between what the form puts above and below.
#include <QVBoxLayout>

#include "app/carried.h"
#include "app/code_names.h"
#include "app/masters/chosen.h"
#include "claims/monthly/records.h"
#include "correction_form.h"
#include "customers/doors.h"
#include "customers/user.h"
#include "doors.h"
#include "platform/forms/messages.h"
#include "rental/delivery/doors.h"
#include "rental/lines/changing.h"
#include "rental/lines/doors.h"
#include "rental/lines/month_dialogs.h"
#include "vouchers/line.h"
#include "vouchers/line_dialog.h"
#include "vouchers/voucher_form.h"

CorrectionScreen::CorrectionScreen(QWidget *owner, RecordCorrection &c)
    : Screen(owner, QString(c.form.title).replace("%1", c.month().text())), c(c) {
  c.tell = [this](const QString &what) { message(what); };
  c.asks = [this](const QString &question, const QString &yes, const QString &no) {
    return asks(question, yes, no);
  };
  QList<QWidget *> parts{top()};
  if (form.head) parts << form.head(*this);
  QWidget *person = row({personPanel(), insurancePanel()});
  QList<QWidget *> money;
  for (const auto area : form.money) money << area(*this);
  QWidget *pages = tabs({{"基本情報", person}, {form.words.money, row(money)}});
  pages->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
  parts << pages;
  parts << statePanel();
  QWidget *lines = linesPart(), *all = column(parts << lines);
  static_cast<QVBoxLayout *>(all->layout())->setStretchFactor(lines, 1);
  arrange(all);
  resize(1340, 760);
  if (record.isNew(0))
    focus("NAME");
  else
    grid->setFocus();
}

QWidget *CorrectionScreen::top() {
  const QString details = form.words.details;
  QList<QWidget *> all{
      button(form.words.close, [this] { close(); }),
      button("利用者" + details, [this] { openCard(Link::User, "HON_CODE"); }),
      button("事業者" + details,
          [this] { openCard(Link::Office, "SYISETU_CODE", "施設が、選択されていません。"); }),
      button("ケアマネ" + details,
          [this] { openCard(Link::CareManager, "KEA_KODE", "ケアマネが、選択されていません。"); }),
  };
  for (const auto own : form.buttons) all << own(*this);
  const bool claimed = !form.replaced && record.integer("M_NEN");
  const Month month =
      claimed ? Month(int(record.integer("M_NEN")), int(record.integer("M_TUKI"))) : c.cycle.claimMonth();
  const bool numbered = !form.replaced && !record.isNew(0);  // the black record has no number yet
  return row(all << nullptr
                 << note(month.text() + "請求　日付  " + display(Clock::today()) +
                         (numbered ? "　伝票番号 " + display(record["NO_ID"]) : "")));
}

QWidget *CorrectionScreen::personPanel() {
  return panel(
      "", {
              {"氏名", row({fixed(card, "HON_CODE", 7), fixed(card, "NAME", 18), nullptr})},
              {"担当", staffBox(*this, record, "SYAIN", "SYAIN_CODE")},
              {"生年月日", row({fixed(card, "BIRTHDAY"), fixed(card, "age", 3), note("歳"), nullptr})},
              {"性別", choice(card, "SEIBETU_F", sexes())},
              {"住所", row({postal(card, "YUBIN"), box(card, "ADDRESS", 40), nullptr}), 2},
              {"建物名", box(card, "TATEMONO", 26)},
              {"電話", box(card, "TEL", 14)},
              {"事業者名", officeBox(*this, record, "SISETU_NAME", "SYISETU_CODE")},
              {"ケアマネ", careManagerBox(*this, record, "KEA_NAME", "KEA_KODE", "SYISETU_CODE")},
          });
}

QWidget *CorrectionScreen::insurancePanel() {
  QWidget *all = panel("",
      {
          {"費用負担", choice(record, "HIYOU_F", payers())},
          {"保険負担率", row({box(record, "HOKEN_RITU", 3), note("%"), fixed(record, "YOBOU", 20), nullptr})},
          {"介護認定", choice(record, "NINTEI_F", careLevels())},
          {"区分", choice(record, "NIN_SINSEI_F", certificationStates())},
          {"認定期限",
              row({box(record, "KAIGONINTEI_DAY1"), note("～"), box(record, "KAIGONINTEI_DAY2"), nullptr}),
              2},
          {"保険者", choice(record, "HOKENNO", insurerNames(), 12)},
          {"被保険番号", box(record, "HIHOKENNNO", 11)},
          {"計画単位", box(record, "GENDOTANI", 8, Look::Amount)},
          {"ケアプラン作成", choice(record, "KEAPLAN_SAKUSEI_F", carePlanMakers(), 20)},
      });
  return column({all, note("介護認定、認定期間、介護保険利用状況は、サービス提供時点の内容です。")});
}

QWidget *CorrectionScreen::statePanel() {
  return panel("終了・休止・再開",
      {
          {form.words.rentalStart, box(record, "RENTARU_KAISI_DAY")},
          {"終了日", fixed(record, "RENTARU_END_DAY")},
          {"終了理由", fixed(record, "SYURIYORIYU", 24), 2},
          {"月サービス日数", box(record, "SERVICE_DAY", 3)},
          {"休止日", fixed(record, "RENTARU_KIYUSI_DAY")},
          {"休止理由", fixed(record, "KIXYUSI_RIYU", 24)},
          {"再開日", fixed(record, "RENTARU_SAIKAI_DAY")},
      },
      4);
}

QWidget *CorrectionScreen::linesPart() {
  static const QList<Field> totals{{"単位合計", "TANI2"}, {"売上合計", "M_KINGAKU"}, {"内税", "UTI_ZEI"},
      {"外税", "SOTO_ZEI"}, {"消費税", "M_ZEIGAKU"}, {"税込売上合計", "M_SEIKYU"},
      {"国保額", "KOKUHO_SEIKYU"}, {"公費額", "KOUHI_SEIKYU"}, {"利用者額", "RIYOUSA_SEIKYU"},
      {"仕入合計", "M_SIIREGAKU"}, {"利益合計", "M_RIEKI"}};
  const auto amount = [](const QString &caption, const QString &column, int width = 6) {
    return Field{caption, column, width, Look::Amount};
  };
  c.lines.fields = {{"確認", "kakunin", 4, Look::Plain, lineOks}, {"費用区分", "HIYOU", 8},
      {"期間", "RENTARU_KIKAN_F", 4, Look::Plain, chargedPeriods}, amount("日数", "RENTARU_DAY", 4),
      {"区分", "KEIZOKUKUBUN", 4}, {"サービス名", "SERVICE_NAME", 12}, {"商コード", "SYOHIN_CODE", 8},
      {"品名", "HINMEI", 18}, amount("単位", "TANI2", 5), amount("売上", "M_KINGAKU"),
      amount("税額", "M_ZEIGAKU", 4), amount("請求額", "M_SEIKYU"), amount("国保請求", "KOKUHO_SEIKYU", 8),
      amount("公費請求", "KOUHI_SEIKYU", 8), amount("利用者請求", "RIYOUSA_SEIKYU", 10),
      amount("仕入額", "M_SIIREGAKU"), amount("利益額", "M_RIEKI"), {"生保", "SEIKATUHOGO", 8},
      {"サービスコード", "SERVISE_CODE", 14}};
  QList<QWidget *> actions{button(form.words.addLine, [this] { addLine(); }),
      button("商品削除", [this] { removeLine(); }),
      button("休止", [this] { changeState(Decision::Suspend); }),
      button("再開", [this] { changeState(Decision::Resume); }),
      button("全終了", [this] { changeState(Decision::End); })};
  actions << nullptr;
  if (form.noted && !record.isNew(0))
    actions << captioned("差額発生理由",
        choice(c.typed, "RIYUU",
            texts({"レンタル終了（解約）のため", "レンタル休止のため", "レンタル期間変更のため",
                "レンタル商品変更のため", "レンタル単価変更のため", "レンタル商品終了のため",
                "レンタル商品追加のため", "レンタル商品期間変更のため"})));
  QWidget *above = row(actions);
  grid = table(c.lines);
  grid->rowsWanted = 3;
  grid->opened = [this](int line) { guarded([&] { openLine(line); }); };
  return column({above, grid, row({nullptr, lineSums(*this, c.lines, totals)})});
}

static void requireUserOf(const RecordCorrection &c) {
  if (!c.record.integer("HON_CODE")) throw Refused("利用者を選択してください。", "NAME");
}
void CorrectionScreen::requireUser() const { requireUserOf(c); }

void CorrectionScreen::openCard(Link::To whose, const QString &column, const QString &missing) {
  requireUser();
  refuseAny({needs(record, column, missing)});
  openRecord(this, {whose, record.integer(column)});
  c.rereadCard();
}

void CorrectionScreen::addLine() {
  requireUser();
  {
    Transaction t;
    c.requireCorrectable(t);  // before the line is typed
  }
  startLine();
  handTerms(c);
  handColumns(record.row(), {{"HIYOU_F", "HIYOU_F"}, {"SERVICE_DAY", "RENTARU_NISUU"}});
  if (show<Trentanhenkoufrm_T>(this)) c.addLine(dmdata.line);
}

void CorrectionScreen::openLine(int line) {
  handLine(c, line);
  if (!show<Trentanhenkoufrm_k>(this)) return;
  c.takeLine(line, dmdata.line);
  goToAwaitingOk(*grid, c);
}

void CorrectionScreen::removeLine() {
  if (grid->row() < 0) throw Refused("削除する商品を選択してください。");
  const QString question = form.words.removeQuestion;
  if (question.isEmpty() || confirm("削除確認", question)) c.removeLine(grid->row());
}

bool changeState(QWidget *owner, RecordCorrection &c, Decision::What what) {
  const StateWork work = what == Decision::Suspend  ? c.form.suspend
                         : what == Decision::Resume ? c.form.resume
                                                    : StateWork{show<TRENSYURIXYOUFRM>};
  if (work.refusals) refuseAny(work.refusals(c));
  requireUserOf(c);
  return decideBy(work.dialog, owner, c, what);
}

void CorrectionScreen::changeState(Decision::What what) {
  if (!::changeState(this, c, what)) return;
  goToAwaitingOk(*grid, c);
}

// Its own save is through by now, so that none of these questions has a "キャンセル".

// The next claim would come back for it again.
void CorrectionScreen::offerToCard() {
  QStringList words;
  Parameters corrected;
  for (const auto &[word, values] : c.leftOnCard()) {
    words << word;
    corrected << values;
  }
  if (words.isEmpty()) return;
  const qint64 user = record.integer("HON_CODE");
  const QString next =
      mayChangeRentals(user) ? "\n変更する場合は、次の画面で確認し、「閉じる」で保存してください。" : "";
  if (agrees(this, windowTitle(),
          c.month().text() + "提供分の" + words.join("・") +
              "を訂正しました。利用者カードも、同じ内容に変更しますか。" + next,
          "利用者カードも変更", "この月だけ"))
    correctCard(*this, user, corrected, c.month());
}

// They follow at once. What he never rented, somebody has to end.
void CorrectionScreen::offerToRentals(const QList<WrongRental> &left) {
  const qint64 user = record.integer("HON_CODE");
  const QString open = Cycle::read().openMonth().text();
  QStringList goods, neverRented;
  for (const WrongRental &each : left) (each.figures.isEmpty() ? neverRented : goods) << each.goods;
  if (!goods.isEmpty() && agrees(this, windowTitle(),
                              c.month().text() + "提供分の「" + goods.join("」「") + "」を訂正しました。" +
                                  open + "分からのレンタルも、同じ内容に変更しますか。",
                              "レンタルも変更", "この月だけ"))
    write([&](Transaction &t) { correctAtOnce(t, user, left); });
  if (neverRented.isEmpty()) return;
  const QString goesOn = "「" + neverRented.join("」「") + "」のレンタルは、続いています。\n";
  if (!mayChangeRentals(user))
    return message(goesOn + open + "分もちがう場合は、確定された後に「前月提供内容変更」で直してください。");
  if (agrees(this, windowTitle(), goesOn + "終了する場合は、次の画面で商品の行を開いてください。",
          "レンタルも変更", "この月だけ"))
    changeRentalsOf(this, user);
}

// Its own save offers the running rentals. Whoever leaves it as it is leaves them so, too.
bool CorrectionScreen::correctsNext(qint64 next) {
  if (!next || !agrees(this, windowTitle(),
                   c.cycle.lastConfirmed().text() + "提供分の実績も、訂正前のままです。\n"
                                                    "このまま請求すると、同じ訂正がまた必要になります。",
                   "続けて訂正", "このまま請求"))
    return next;
  const qint64 corrected = std::exchange(dmdata.dmDEN_NO, next);
  const bool done = show<TSAISEIKYUFRM>(this);
  dmdata.dmDEN_NO = corrected;
  return done;
}

void CorrectionScreen::close() {
  goToAwaitingOk(*grid, c);
  QList<WrongRental> rentals;
  qint64 next = 0;
  save(
      [&](Transaction &t) {
        dmdata.dmDEN_NO = c.write(t);
        rentals = c.leftOnRentals();
        next = c.leftOnNextRecord();
      },
      [&] {
        dmdata.dmHON_CODE = record.integer("HON_CODE");
        guarded([&] { offerToCard(); });
        guarded([&] {
          if (!correctsNext(next)) offerToRentals(rentals);
        });
      });
}
