// The one editor of service records. Its members differ in their head, their title and what they hand back.
#include <QVBoxLayout>

#include "activity/mail.h"
#include "app/carried.h"
#include "app/code_names.h"
#include "app/masters/chosen.h"
#include "app/open_record.h"
#include "claims/monthly/records.h"
#include "correction.h"
#include "customers/doors.h"
#include "customers/user.h"
#include "deadline.h"
#include "doors.h"
#include "payments/doors.h"
#include "rental/delivery/doors.h"
#include "rental/lines/doors.h"
#include "vouchers/line.h"
#include "vouchers/line_dialog.h"
#include "vouchers/voucher_form.h"

using enum Correcting;

namespace {
class Editor : public Screen {
public:
  Editor(QWidget *owner, RecordCorrection &, const QString &title);

private:
  RecordCorrection &c;
  Record &record = c.record, &card = c.card;
  const bool showsPayment = c.isVoucher() || c.kind == FreshHold;
  Grid *grid = nullptr;

  QWidget *top();
  QWidget *head();
  QWidget *verdictPanel();
  QWidget *holdPanel();
  QWidget *personPanel();
  QWidget *insurancePanel();
  QWidget *billingPage();
  QWidget *paymentPanel();
  QWidget *federationPanel();
  QWidget *statePanel();
  QWidget *linesPart();

  void requireUser() const;
  void openCard(Link::To, const QString &column, const QString &missing = {});
  void changeRunningRentals();
  void addLine();
  void openLine(int line);
  void removeLine();
  void goToUnconfirmed();
  void decide(Decision::What, bool (*dialog)(QWidget *));
  void suspend();
  void resume();
  void close();
  void handResults(qint64 NO_ID, bool ended);
};

Editor::Editor(QWidget *owner, RecordCorrection &c, const QString &title) : Screen(owner, title), c(c) {
  c.tell = [this](const QString &what) { message(what); };
  QList<QWidget *> parts{top()};
  if (QWidget *own = head()) parts << own;
  onlyShows = c.kind == FreshHold;
  QWidget *person = row({personPanel(), insurancePanel()});
  QWidget *pages = tabs(
      {{"基本情報", person}, {showsPayment ? "生活保護・支払" : "生活保護・請求先・入金", billingPage()}});
  pages->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
  parts << pages;
  if (!onlyShows) parts << statePanel();
  QWidget *lines = linesPart(), *all = column(parts << lines);
  static_cast<QVBoxLayout *>(all->layout())->setStretchFactor(lines, 1);
  arrange(all);
  resize(1340, 760);
  c.kind == NewTemporary ? focus("NAME") : grid->setFocus();
}

QWidget *Editor::top() {
  const QString more = showsPayment ? "" : "詳細";
  QList<QWidget *> all{
      button(c.isVoucher() ? "終了" : "閉じる", [this] { close(); }),
      button("利用者" + more, [this] { openCard(Link::User, "HON_CODE"); }),
      button("事業者" + more,
          [this] { openCard(Link::Office, "SYISETU_CODE", "施設が、選択されていません。"); }),
      button("ケアマネ" + more,
          [this] { openCard(Link::CareManager, "KEA_KODE", "ケアマネが、選択されていません。"); }),
  };
  if (c.kind != FreshHold)
    all << button("メール", [this] {
      requireUser();
      mailAboutServiceRecord(this, concerned(record.row()), record.integer("NO_ID"));
    });
  if (c.kind == Returned || c.kind == Reclaim)
    all << button("当月レンタル内容変更", [this] { changeRunningRentals(); });
  const bool own = c.kind == Reclaim && record.integer("M_NEN");
  const Month claimed =
      own ? Month(int(record.integer("M_NEN")), int(record.integer("M_TUKI"))) : c.cycle.claimMonth();
  const QString number = c.isRedAndBlack() ? "" : display(record["NO_ID"]);  // the black record has none yet
  return row(all << nullptr
                 << new QLabel(claimed.text() + (c.kind == FreshHold ? "請求分" : "請求") + "　日付  " +
                                   display(Clock::today()) + "　伝票番号 " + number,
                        this));
}

QWidget *Editor::head() {
  if (c.answersVerdict()) return verdictPanel();
  if (c.kind == LastMonth || c.kind == FreshHold) return holdPanel();
  if (c.kind == HeldMonth)
    return row({button("請求確認", [this] { c.typed.set("chosen", "請求確認"); }),
        fixed(c.typed, "chosen", 10), nullptr});
  if (c.kind != NewTemporary) return nullptr;
  const auto pickUser = [this] {
    if (show<THONKENMAINFRM>(this)) c.chooseUser(dmdata.dmHON_CODE);
  };
  QWidget *user = picked(record, "NAME", pickUser, 24);
  return row({captioned("利用者名", user), captioned("提供月", month(record, "NEN", "TUKI")), nullptr});
}

QWidget *Editor::verdictPanel() {
  static const Choices kinds{{Verdict::Returned, "返戻"}, {Verdict::Held, "保留"},
      {Verdict::UnitsChanged, "増減"}, {Verdict::TakenBack, "過誤調整"}, {Verdict::AppliedFor, "過誤申請"}};
  Record &v = c.verdict;
  QList<QWidget *> decided{captioned("区分", fixed(v, "HENREI_F", 9, Look::Plain, kinds)),
      captioned("単位", fixed(v, "TANI", 7, Look::Amount))};
  if (c.kind == TakenBack)
    decided << captioned("申し立て事由", fixed(v, "MOUSITATE_JIKOU", 40))
            << button("再請求", [this] { c.chooseReclaim(); }) << fixed(c.typed, "chosen", 8);
  else
    decided << captioned("単位(減）", fixed(v, "KAKUTEI_TANI", 7, Look::Amount))
            << captioned("過誤内容", fixed(v, "NAIYOU", 56)) << fixed(v, "BIKOU", 12);
  const auto pickContent = [this, &v] {
    if (show<TTAISYO_FRM>(this))
      take(v, 0, {{"TEI_NAIYOU", &dmdata.dmKOUDOU_NAIYOU}, {"TEI_TAIOU", &dmdata.dmMIKOMI_NAIYOU}});
  };
  return column(
      {row(decided << nullptr), row({captioned("原因", fixed(v, "GENIN", 9)),
                                    captioned("訂正内容", withPicker(box(v, "TEI_NAIYOU", 32), pickContent)),
                                    captioned("訂正処理", box(v, "TEI_TAIOU", 40)),
                                    captioned("入金予定日", box(v, "NYUKIN_YO_DAY")), nullptr})});
}

QWidget *Editor::holdPanel() {
  const auto hold = [this] {
    c.hold();
    if (c.kind == LastMonth) message("保留にした場合は、売上･利用者分の請求は、発生します");
  };
  QList<QWidget *> all{
      captioned(c.kind == FreshHold ? "保留期間変更" : "保留期限", heldUntilBoxes(*this, c.typed))};
  if (c.kind == LastMonth) all << captioned("保留理由", box(c.typed, "FB_MESSAGE", 30));
  all << button(c.kind == FreshHold ? "保留" : "国保保留", hold)
      << button("請求", [this] { c.typed.set("chosen", "請求"); }) << fixed(c.typed, "chosen", 6);
  if (c.kind == LastMonth && record.integer("HORIXYU_F") == Hold::Held)
    all << note("保留中です。続ける場合は「国保保留」を押してください。");
  return row(all << nullptr);
}

QWidget *Editor::personPanel() {
  return panel(
      "", {
              {"氏名", row({fixed(card, "HON_CODE", 7), fixed(card, "NAME", 18), nullptr})},
              {"担当", staffBox(*this, record, "SYAIN", "SYAIN_CODE")},
              {"生年月日", row({fixed(card, "BIRTHDAY"), fixed(card, "age", 3), note("歳"), nullptr})},
              {"性別", choice(card, "SEIBETU_F", sexes())},
              {"住所", row({postal(card, "YUBIN"), box(card, "ADDRESS", 40), nullptr}), 2},
              {"建物名", box(card, "TATEMONO", 26)},
              {"電話", box(card, "TEL", 14)},
              {"事業者名", officeBox(*this, card, "SISETU_NAME", "SYISETU_CODE")},
              {"ケアマネ", careManagerBox(*this, card, "KEA_NAME", "KEA_KODE", "SYISETU_CODE")},
          });
}

QWidget *Editor::insurancePanel() {
  QWidget *all = panel("",
      {
          {"費用負担", choice(record, "HIYOU_F", payers())},
          {"保健負担率", row({box(record, "HOKEN_RITU", 3), note("%"), fixed(record, "YOBOU", 16), nullptr})},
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

QWidget *Editor::billingPage() {
  QList<Entry> funds{
      {"生活保護", choice(record, "SEIKATUHOGO_F", publicAssistance())},
      {"受給者番号", box(record, "JIXYUKIXYUUSYA_NO", 8)},
      {"負担者番号", box(record, "FUTANSYA_NO", 9)},
      {"公負担率", row({box(record, "KOUHI_RITU", 3), captioned("公費負担2", box(record, "KOUHI_RITU2", 3)),
                       nullptr})},
  };
  if (showsPayment) {
    const Choices remarks = userRemarks();
    funds << Entry{
        "備考", row({choice(card, "BI_CODE1", remarks, 10), choice(card, "BI_CODE2", remarks, 10)})};
  }
  QList<QWidget *> all{panel("生活保護", funds, 1)};
  if (!c.isVoucher())
    onlyShown << "SNAME"
              << "STEL"
              << "SYUBIN"
              << "SADDRESS"
              << "STATEMONO";
  const auto billHimself = [this] {
    record.copy(card.row(), {{"NAME", "SNAME"}, {"HON_CODE", "SHON_CODE"}, {"ADDRESS", "SADDRESS"},
                                {"TATEMONO", "STATEMONO"}, {"YUBIN", "SYUBIN"}, {"TEL", "STEL"}});
  };
  QList<QWidget *> code{fixed(record, "SHON_CODE", 7)};
  if (c.isVoucher()) code << aside("請求先同一", billHimself);
  all << panel(c.kind == FreshHold ? "支払先" : "請求先",
      {{"コード", row(code << nullptr)}, {"氏名", box(record, "SNAME", 22)},
          {"〒", row({postal(record, "SYUBIN"), captioned("電話", box(record, "STEL", 14)), nullptr})},
          {"住所", box(record, "SADDRESS", 34)}, {"建物名", box(record, "STATEMONO", 34)}},
      1);
  if (c.kind != HeldMonth) all << (showsPayment ? paymentPanel() : federationPanel());
  return row(all);
}

QWidget *Editor::paymentPanel() {
  const auto pickBank = [this] {
    searchBank(*this, record, {"BANK_CODE", "GINKOU_MEI", "BANK_SITENCODE", "GINKOU_SYUTENMEI"});
  };
  const auto bank = [&] {
    QList<QWidget *> all{fixed(record, "BANK_CODE", 4), fixed(record, "GINKOU_MEI", 18)};
    if (!onlyShows) all << aside("銀行検索", pickBank);
    return row(all << nullptr);
  };
  return panel("利用者支払・引落口座",
      {
          {"支払方法", row({choice(record, "SIHARA_F", paymentWays()),
                           captioned("集金・引落日", choice(record, "SYUKIN", paydays(), 5)), nullptr})},
          {"銀行名", bank()},
          {"支店名",
              row({fixed(record, "BANK_SITENCODE", 4), fixed(record, "GINKOU_SYUTENMEI", 18), nullptr})},
          {"口座種類", row({choice(record, "GINKOU_YOKINSYURUI", texts({"普通", "当座"})),
                           captioned("口座番号", box(record, "GINKOU_KOUZANO", 10)), nullptr})},
          {"口座名", box(record, "KOZA_NAME", 30)},
      },
      1);
}

QWidget *Editor::federationPanel() {
  const auto yen = [this](const QString &column) { return fixed(c.claim, column, 9, Look::Amount); };
  QList<Entry> all{{"国保入金", yen("KOKU_NYUKIN")}, {"国保残額", yen("KOKUHO_ZAN")},
      {"公費入金", yen("KOUHI_NYUKIN")}, {"公費残額", yen("KOUHI_ZAN")},
      {"入金額合計", yen("KOKUKOUNYUKIN_GOUKEI")}, {"合計残額", yen("KOKUKOUHI_ZAN")}};
  const auto payments = [this] {
    if (!c.claim.integer("KOKUKOUNYUKIN_GOUKEI")) throw Refused("入金は、ありません");
    c.handTerms();
    show<TKOKUHONYUKINSYOUSAI>(this);
  };
  if (c.kind != TakenBack) all << Entry{"", row({aside("国保・公費入金確認", payments), nullptr}), 2};
  return panel("国保・公費入金確認", all);
}

QWidget *Editor::statePanel() {
  return panel("終了・休止・再開",
      {
          {c.isVoucher() ? "初回レンタル開始日" : "利用者レンタル開始日", box(record, "RENTARU_KAISI_DAY")},
          {"終了日", fixed(record, "RENTARU_END_DAY")},
          {"終了理由", fixed(record, "SYURIYORIYU", 24), 2},
          {"月サービス日数", box(record, "SERVICE_DAY", 3)},
          {"休止日", fixed(record, "RENTARU_KIYUSI_DAY")},
          {"休止理由", fixed(record, "KIXYUSI_RIYU", 24)},
          {"再開日", fixed(record, "RENTARU_SAIKAI_DAY")},
      },
      4);
}

QWidget *Editor::linesPart() {
  static const QList<Field> totals{{"単位合計", "TANI2"}, {"売上合計", "M_KINGAKU"}, {"内税", "UTI_ZEI"},
      {"外税", "SOTO_ZEI"}, {"消費税", "M_ZEIGAKU"}, {"税込売上合計", "M_SEIKYU"},
      {"国保額", "KOKUHO_SEIKYU"}, {"公費額", "KOUHI_SEIKYU"}, {"利用者額", "RIYOUSA_SEIKYU"},
      {"仕入合計", "M_SIIREGAKU"}, {"利益合計", "M_RIEKI"}};
  const auto amount = [](const QString &caption, const QString &column, int width = 6) {
    return Field{caption, column, width, Look::Amount};
  };
  c.lines.fields = {{"確認", "kakunin", 4}, {"費用区分", "HIYOU", 8}, {"期間", "RENTARU_KIKAN", 4},
      amount("日数", "RENTARU_DAY", 4), {"区分", "KEIZOKUKUBUN", 4}, {"サービス名", "SERVICE_NAME", 12},
      {"商コード", "SYOHIN_CODE", 8}, {"品名", "HINMEI", 18}, amount("単位", "TANI2", 5),
      amount("売上", "M_KINGAKU"), amount("税額", "M_ZEIGAKU", 4), amount("請求額", "M_SEIKYU"),
      amount("国保請求", "KOKUHO_SEIKYU", 8), amount("公費請求", "KOUHI_SEIKYU", 8),
      amount("利用者請求", "RIYOUSA_SEIKYU", 10), amount("仕入額", "M_SIIREGAKU"),
      amount("利益額", "M_RIEKI"), {"生保", "SEIKATUHOGO", 8}, {"サービスコード", "SERVISE_CODE", 14}};
  c.lines.tone = [](const Row &line) { return line.text("kakunin") == "確認" ? Tone::Notice : Tone::Plain; };
  QList<QWidget *> actions;
  if (onlyShows)
    actions << note(
        "※伝票内容の変更は、できません内容を変更する場合は請求をした後にレンタル経理MENUの臨時・再請求伝票の"
        "変更で、内容を変更してください");
  else
    actions = {button(c.kind == NewTemporary ? "追加商品" : "商品追加", [this] { addLine(); }),
        button("商品削除", [this] { removeLine(); }), button("休止", [this] { suspend(); }),
        button("再開", [this] { resume(); }),
        button("全終了", [this] { decide(Decision::End, ::show<TRENSYURIXYOUFRM>); })};
  actions << nullptr;
  if (c.kind == LastMonth || c.kind == Temporary || c.kind == Reclaim)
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

void Editor::requireUser() const {
  refuseAny({needs(record, "HON_CODE", "利用者を選択してください。").at("NAME")});
}

void Editor::openCard(Link::To whose, const QString &column, const QString &missing) {
  requireUser();
  refuseAny({needs(card, column, missing)});
  openRecord(this, {whose, card.integer(column)});
  c.rereadCard();
}

void Editor::changeRunningRentals() {
  Cycle::read().requireLastMonthConfirmed();
  const Month now = Month::current();
  if (!connection->integer(
          "select count(*) from RENTARU_TYU where HON_CODE = :USER and HAJIME <= :LAST and OWARI >= :FIRST",
          {{"USER", record["HON_CODE"]}, {"FIRST", now.first()}, {"LAST", now.last()}}))
    throw Refused("当月期間のレンタルは、ありません。");
  dmdata.dmHON_CODE = record.integer("HON_CODE");
  if (!show<Trentarugensyohinfrm>(this)) return;
  c.rereadCard();
  show<TRIYOURIXYOUKINFRM>(this);
}

void Editor::addLine() {
  requireUser();
  startLine();
  c.handTerms();
  handColumns(record.row(), {{"HIYOU_F", "HIYOU_F"}, {"SERVICE_DAY", "RENTARU_NISUU"}});
  if (show<Trentanhenkoufrm_T>(this)) c.addLine();
}

void Editor::openLine(int line) {
  handRecordLine(c.lines[line]);
  if (onlyShows) return void(show<Trentanhenkoudenfrm>(this));
  c.handTerms();
  if (!show<Trentanhenkoufrm_k>(this)) return;
  c.takeLine(line);
  goToUnconfirmed();
}

void Editor::removeLine() {
  if (grid->row() < 0) throw Refused("削除する商品を選択してください。");
  if (!c.isVoucher() || confirm("削除確認", "選択中の商品を削除します")) c.removeLine(grid->row());
}

void Editor::goToUnconfirmed() {
  const int line = c.lines.find("kakunin", "確認");
  if (line < 0) return;
  grid->selectRow(line);
  grid->setFocus();
}

void Editor::decide(Decision::What what, bool (*dialog)(QWidget *)) {
  requireUser();
  startLine();
  c.handTerms();
  handColumns(
      record.row(), {{"RENTARU_KAISI_DAY", "RENTARU_KAISIDAY"}, {"RENTARU_KIYUSI_DAY", "NYUIN_DAY"},
                        {"KIXYUSI_RIYU", "KIXYUSI_RIYU"}, {"KIXYUSI_CODE", "KIXYUSI_CODE"},
                        {"RENTARU_SAIKAI_DAY", "TAIIN_DAY"}, {"RENTARU_END_DAY", "RENTARU_SYURIXYOU_DAY"},
                        {"SYURIYORIYU", "SYURIYOURIYU"}, {"SYURIYORIYU_CODE", "SYURIYOU_CODE"}});
  if (c.lines.find("STOP_F", Suspension::Suspended) >= 0) dmdata.line.set("STOP_F", Suspension::Suspended);
  if (!dialog(this)) return;
  c.decide(decisionTaken(what));
  goToUnconfirmed();
}

void Editor::suspend() {
  refuseAny({
      {c.isVoucher() && card.integer("RENTARU_END_F") == LineEnd::Ended, "終了処理が、されております。"},
      {c.isVoucher() && (!c.lines.size() || !c.lines[qMax(grid->row(), 0)].has("RENTARU_KIKAN")),
          "請求期間を選択してください."},
  });
  decide(Decision::Suspend, c.kind == LastMonth ? ::show<Tnyuinfrm> : ::show<Tnyuinfrm2>);
}

void Editor::resume() {
  const QDate suspended = record.day("RENTARU_KIYUSI_DAY");
  const bool stopped =
      card.integer("STOP_F") == Suspension::Suspended || c.lines.find("STOP_F", Suspension::Suspended) >= 0;
  refuseAny({
      {c.isVoucher() && !stopped && record.day("RENTARU_SAIKAI_DAY") <= c.month().first(),
          "休止処理されていません。"},
      {!c.isVoucher() && (!suspended.isValid() || suspended >= c.month().last()), "休止されていません"},
  });
  decide(Decision::Resume, ::show<Ttaiinfrm2>);
}

void Editor::close() {
  goToUnconfirmed();
  c.check();
  const bool ended = c.kind == LastMonth && c.endsRental();
  qint64 valid = 0;
  save([&](Transaction &t) { valid = c.write(t); }, [&] { handResults(valid, ended); });
}

void Editor::handResults(qint64 NO_ID, bool ended) {
  auto &m = dmdata;
  m.dmDEN_NO = NO_ID;
  m.dmHON_CODE = record.integer("HON_CODE");
  m.dmSENTAKU_F = ended                              ? qint64(Answer::Print)
                  : c.kind == Reclaim && c.reduces() ? EditorResult::Reduced
                                                     : EditorResult::Saved;
  if (c.kind != FreshHold) return;
  hand(c.typed.row(), {{"KIGEN_NEN", &m.dmKIGEN_NEN}, {"KIGEN_TUKI", &m.dmKIGEN_TUKI}});
  m.dmKAKUNIN = c.holds() ? "保留" : "当月請求";
  m.dmINSATU_KUBUN = c.holds() ? HoldResult::Kept : HoldResult::Claimed;
}

// "%1" in the title is the service month.
bool correct(QWidget *owner, Correcting kind, QString title) {
  auto &m = dmdata;
  const bool answers = kind == Returned || kind == TakenBack;
  RecordCorrection c(kind, m.dmDEN_NO, answers ? m.dmMNO_ID : 0);
  if (answers && m.dmFUBI_GEN_CODE) c.verdict.set("FUBI_GEN_CODE", m.dmFUBI_GEN_CODE);
  return Editor(owner, c, title.replace("%1", c.month().text())).exec() == QDialog::Accepted &&
         m.dmSENTAKU_F != EditorResult::Reduced;
}
}  // namespace

SCREEN(TSAISEIKYUFRM) { return correct(owner, LastMonth, "前月提供内容変更（%1提供分）"); }
SCREEN(TRINJI_DENFRM) { return correct(owner, NewTemporary, "臨時伝票作成"); }
SCREEN(TSAISEIKYU_TEISEIFRM) { return correct(owner, Temporary, "臨時・再請求訂正（%1提供分）"); }
SCREEN(TSAISEIKYUGENFRM) { return correct(owner, Returned, "返戻・査定・保留(%1実績分）"); }
SCREEN(TSAISEIKYUGENKAGO_FRM) { return correct(owner, TakenBack, "過 誤 再 請 求(%1提供分）"); }
SCREEN(TSAISEIKYUGEN_TEISEIFRM) {
  return correct(owner, Reclaim, "返戻・査定・保留・過誤再請求変更(%1提供分）");
}
SCREEN(TSAISEIKYUFRM2) { return correct(owner, FreshHold, "保留内容再請求・保留期限変更"); }
SCREEN(TSAISEIKYUHORIXYU_FUXTUKIFRM) { return correct(owner, HeldMonth, "保留請求（赤黒）"); }

SCREEN(TTAISYO_FRM) {
  return pick(owner,
      {.title = "訂正内容",
          .rows = "select NAIYOU, TAIOU from TAISYO_NAIYOU_T order by CODE",
          .columns = {{"内容", "NAIYOU", 60}},
          .chosen = handing({{"NAIYOU", &dmdata.dmKOUDOU_NAIYOU}, {"TAIOU", &dmdata.dmMIKOMI_NAIYOU}})});
}
